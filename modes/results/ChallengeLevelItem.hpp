#pragma once
#include <string>
#include <vector>

#include "engine/core.hpp"

class Image;
class Text;

/// A level's button in the list of a challenge or of penalty practice.
class ChallengeLevelItem : public Component {
public:
    /// Whose list: a challenge's, the penalties'.
    enum ManagerType { MANAGER_EXTENDED = 0, MANAGER_INGAMESCRIPT = 1 };
    static constexpr int kClosed = 0, kOpen = 1, kChosen = 2;

    void UpdateFrame(int tipe);              ///< one of those three
    void UpdateStar(int numOfAchievement);   ///< a star for each win; no places at all before the first
    void OnClick();

    ManagerType managerType = MANAGER_EXTENDED;
    int id = 0;   ///< the level, from 0
    Ref<Image> frame;
    std::string frameDone = "frameDone", frameCurrent = "frameCurrent", frameFuture = "frameFuture";   ///< drawings
    Ref<Text> label;
    std::vector<Ref<Image>> starArr;
    std::string starAktif = "starAktif", starInaktif = "starInaktif";
    Ref<Object> padlock;

private:
    Routine Flash();
    void InkLabel();
    Run flash;
    int frameShown = kClosed;
};

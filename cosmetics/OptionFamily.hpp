#pragma once
#include <string>

#include "engine/core.hpp"
#include "engine/ui/paint.hpp"

/// What dances, celebrations, goal effects and fireballs share: a list to choose from, for each competition apart.
class OptionFamily : public Component {
public:
    void Load(int gameId) { activeGameId = gameId; }          ///< takes the choice for what is played next
    void Klik_Open() {}                                       ///< the list
    std::string getAktifInfo() const { return firstLabel; }   ///< of the first chosen row
    PicturePtr getAktifInfo_Image() const { return {}; }      ///< its icon, or none
    int activeGameId = 1203;

protected:
    explicit OptionFamily(const char* firstDefault) : firstLabel(firstDefault) {}

private:
    const char* firstLabel;
};

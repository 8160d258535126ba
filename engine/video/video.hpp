#pragma once
#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/core.hpp"
#include "engine/ui/paint.hpp"

class Progress;
class Reel;
class Source;
class Widget;

/// Plays a film on a widget, with its sound, in real time. Workers decode it. Switched off, it forgets the film.
class VideoPlayer : public Component {
public:
    enum class State { Empty, Preparing, Ready, Ended, Failed };

    void prepareShipped(const std::string& name);   ///< a file that came with the game
    void prepareFile(const std::string& path);
    void prepareLink(const std::string& link);   ///< http or https. It is fetched whole before it starts
    void play();                                 ///< as soon as it is ready
    void pause();
    State state() const { return state_; }
    float time() const { return time_s_; }
    int picturesShown() const { return picturesShown_; }

    void onUpdate() override;
    void onDisable() override;

    // ---- of the scene
    Ref<Widget> screen;   ///< 16 by 9; hidden until the first picture is there
    Ref<Progress> progress;
    Ref<Source> speaker;

private:
    void forget();
    Routine fetch(std::string link);
    Routine load(std::function<std::string()> bytes);
    Routine project();
    void show(const std::vector<uint8_t>& rgba);

    State state_ = State::Empty;
    bool playing_ = false, sounding_ = false;
    float time_s_ = 0;
    int picturesShown_ = 0;
    std::shared_ptr<Reel> reel_;
    std::array<PicturePtr, 2> pictures_;   // by turns: one is drawn while the other is filled
    Run work_;
};

/*
 * Checks how input is queued, offered to takers and ended, for pointers, keys, texts and game
 * controllers. The tests send events, frame() delivers one frame's worth, and the takers write
 * what they got into one shared string, which is compared as a whole, so order counts as much as
 * content. Input and GamePad keep their state between tests: the fixture clears the first, while
 * tests that use a controller must put the second back themselves.
 */
#include "engine/input/input.hpp"

#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/core.hpp"
#include "engine/input/pad.hpp"

namespace {
std::string seen;   // what the takers got, in order

struct Events : testing::Test {
    void SetUp() override {
        Input::clear();
        seen.clear();
        // The lower number is asked first: the button at 0 gets its chance before the pitch at
        // 100, which takes whatever is left.
        Input::pointers(100, [](const PointerEvent& e) { return take("pitch", e, true); });
        Input::pointers(0, [](const PointerEvent& e) { return take("button", e, e.at.x < 100); });
        Input::keys(0, [](const KeyEvent& e) {
            seen += text(e.key, e.repeat ? " again, " : e.down ? " down, " : " up, ");
            return e.key != "F1";
        });
    }
    void TearDown() override { Input::clear(); }
    static bool take(const char* who, const PointerEvent& event, bool wants) {
        constexpr const char* kinds[] = {"down", "move", "up", "cancel", "wheel"};
        // A refused press is not written down; other kinds are, even when refused, so the strings
        // show who was asked.
        if (wants || event.kind != PointerEvent::Down) seen += text(who, " ", kinds[event.kind], event.pointer, ", ");
        return wants;
    }
    static void pointer(PointerEvent::Kind kind, float x, int pointer = 0) {
        Input::send(PointerEvent{kind, pointer, {x, 0}, {}});
    }
    static std::string frame() {
        seen.clear();
        Input::deliver();
        return seen;
    }
};
}   // namespace

TEST_F(Events, WhoTakesAPressKeepsThePointerUntilItsRelease) {
    pointer(PointerEvent::Down, 50);
    pointer(PointerEvent::Move, 70);
    pointer(PointerEvent::Move, 300);   // over the pitch; only the last place counts
    pointer(PointerEvent::Down, 400, 1);
    // The two moves melt into one at 300. It still goes to the button, which took the press,
    // although 300 is outside its own area.
    EXPECT_EQ(frame(), "button down0, button move0, pitch down1, ");
    pointer(PointerEvent::Up, 10, 1);
    pointer(PointerEvent::Up, 300);
    pointer(PointerEvent::Move, 300);
    // Once released, pointer 0 belongs to nobody, so its move is offered to the button, which
    // refuses it, and then to the pitch.
    EXPECT_EQ(frame(), "pitch up1, button up0, button move0, pitch move0, ");
}

TEST_F(Events, AControllersButtonsPressKeysAndItsStickLeansAsFarAsItIsPushed) {
    // Gives the key a controller button stands for; an empty text means none.
    GamePad::keys([](std::string_view button) {
        return text(button == "a"              ? "Space"
                    : button == "stickleft"    ? "Left"
                    : button == "righttrigger" ? "Left Shift"
                                               : "");
    });
    const auto button = [](Uint32 type, SDL_GameControllerButton which) {
        SDL_Event event{};
        event.type = type;
        event.cbutton.button = which;
        EXPECT_TRUE(GamePad::take(event));
    };
    const auto axis = [](SDL_GameControllerAxis which, double way) {
        SDL_Event event{};
        event.type = SDL_CONTROLLERAXISMOTION;
        event.caxis.axis = which;
        event.caxis.value = Sint16(way * 32767);
        EXPECT_TRUE(GamePad::take(event));
    };
    button(SDL_CONTROLLERBUTTONDOWN, SDL_CONTROLLER_BUTTON_A);
    button(SDL_CONTROLLERBUTTONDOWN, SDL_CONTROLLER_BUTTON_Y);   // it stands for nothing
    EXPECT_EQ(frame(), "Space down, ");
    EXPECT_TRUE(GamePad::isUsed());
    button(SDL_CONTROLLERBUTTONUP, SDL_CONTROLLER_BUTTON_A);
    axis(SDL_CONTROLLER_AXIS_TRIGGERRIGHT, 0.9);
    axis(SDL_CONTROLLER_AXIS_TRIGGERRIGHT, 0.1);
    // The trigger was pressed and let go before this frame, so its release has to wait for the
    // next one.
    EXPECT_EQ(frame(), "Space up, Left Shift down, ");
    EXPECT_EQ(frame(), "Left Shift up, ");

    axis(SDL_CONTROLLER_AXIS_LEFTX, 0.1);
    EXPECT_EQ(length(GamePad::stick()), 0) << "worn sticks never stand quite in the middle";
    axis(SDL_CONTROLLER_AXIS_LEFTX, -0.6);
    // The lean is measured from the edge of the dead middle, not from zero, so 0.6 gives a little
    // less.
    EXPECT_GT(GamePad::stick().x, -0.6f);
    EXPECT_LT(GamePad::stick().x, -0.4f);
    axis(SDL_CONTROLLER_AXIS_LEFTY, -1);
    // Pushed to (-0.6, -1) the stick would have length 1.17; it is cut to 1, which leaves about
    // 0.86 upwards. SDL's axis grows downwards, so the sign turns.
    EXPECT_NEAR(length(GamePad::stick()), 1, 0.01f);
    EXPECT_GT(GamePad::stick().y, 0.8f) << "up";
    EXPECT_EQ(frame(), "Left down, ");
    EXPECT_EQ(frame(), "Left up, ") << "it leans more upwards now";
    // Controller state outlives this test, so the stick is centred, the key names are removed and
    // the keyboard is in use again.
    axis(SDL_CONTROLLER_AXIS_LEFTX, 0), axis(SDL_CONTROLLER_AXIS_LEFTY, 0);
    GamePad::keys(nullptr);
    GamePad::keyboardUsed();
}

TEST_F(Events, AControllerIsPluggedInAndPulledOutWhileItIsHeld) {
    GamePad::keys([](std::string_view button) { return text(button == "a" ? "Space" : ""); });
    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER), 0);
    int waits = 0;
    Input::whenLeft([&] { ++waits; });
    // The second round shows that a controller can come back after it was pulled out.
    for (int round = 0; round < 2; ++round) {
        const int place = SDL_JoystickAttachVirtual(
            SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX, SDL_CONTROLLER_BUTTON_MAX, 0);
        ASSERT_GE(place, 0) << SDL_GetError();
        // A handle of the test's own is needed to move the virtual controller; the new values
        // reach the game with the next poll().
        SDL_Joystick* hand = SDL_JoystickOpen(place);
        Input::poll();
        SDL_JoystickSetVirtualButton(hand, SDL_CONTROLLER_BUTTON_A, 1);
        SDL_JoystickSetVirtualAxis(hand, SDL_CONTROLLER_AXIS_LEFTX, -32768);
        Input::poll();
        EXPECT_EQ(frame(), "Space down, ");
        EXPECT_NEAR(GamePad::stick().x, -1, 0.01f);
        SDL_JoystickClose(hand);
        SDL_JoystickDetachVirtual(place);
        // Nobody lets go of the button: pulling the controller out must itself end the key, centre
        // the stick and call whenLeft once.
        Input::poll();
        EXPECT_EQ(frame(), "Space up, ");
        EXPECT_EQ(length(GamePad::stick()), 0);
        EXPECT_FALSE(GamePad::isUsed()) << "the keyboard's keys are shown again";
        EXPECT_EQ(waits, round + 1);
    }
    // The callback refers to the local counter and must go before the counter does.
    Input::whenLeft(nullptr);
    SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
    GamePad::keys(nullptr);
}

TEST_F(Events, AClickShorterThanAFrameIsHeldForOne) {
    // Two whole clicks arrive before the first frame. A release never shares a frame with its own
    // press, so they spread over three frames.
    for (bool down : {true, false, true, false}) Input::send(KeyEvent{"Space", down});
    EXPECT_EQ(frame(), "Space down, ");
    EXPECT_TRUE(Input::held("Space"));
    EXPECT_EQ(frame(), "Space up, Space down, ");
    EXPECT_EQ(frame(), "Space up, ");
    EXPECT_FALSE(Input::held("Space"));
    EXPECT_EQ(frame(), "");
}

TEST_F(Events, KeysAreNamedByTheirPlace) {
    struct Case {
        SDL_Scancode place;
        SDL_Keycode letter;   // of a French, a French and an Arabic keyboard
        const char *key, *shortcut;
    };
    // A French keyboard has Z where W is elsewhere: the game's key stays W, but the shortcut is
    // Ctrl+Z as printed. The Arabic letter gives no shortcut.
    constexpr Case kCases[] = {
        {SDL_SCANCODE_W, SDLK_z, "W", "Z"}, {SDL_SCANCODE_Q, SDLK_a, "Q", "A"}, {SDL_SCANCODE_C, 0x0624, "C", ""}};
    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_EVENTS), 0);
    for (const Case& one : kCases) {
        std::string key, letter;
        // Removes the fixture's takers and the one of the round before, whose strings no longer
        // exist.
        Input::clear();
        Input::keys(0, [&](const KeyEvent& e) {
            key = e.key, letter = e.letter;
            return true;
        });
        SDL_Event event{};
        event.type = event.key.type = SDL_KEYDOWN;
        event.key.keysym = {one.place, one.letter, KMOD_CTRL, 0};
        SDL_PushEvent(&event);
        Input::poll();
        Input::deliver();
        EXPECT_EQ(key, one.key);
        EXPECT_EQ(letter, one.shortcut);
    }
    SDL_QuitSubSystem(SDL_INIT_EVENTS);
}

TEST_F(Events, EveryPressEndsExactlyOnce) {
    pointer(PointerEvent::Down, 50);
    Input::send(KeyEvent{"A", true});
    EXPECT_EQ(frame(), "button down0, A down, ");
    pointer(PointerEvent::Down, 300);   // down already
    Input::send(KeyEvent{"B", true});   // not seen by the game when the focus goes
    Input::releaseAll();
    // B was never delivered, so its press comes first and its end a frame later; two frames are
    // joined to see both.
    EXPECT_EQ(frame() + frame(), "B down, button cancel0, A up, B up, ");
    pointer(PointerEvent::Up, 50);   // what the window reports afterwards ends nothing again
    Input::send(KeyEvent{"A", false});
    EXPECT_EQ(frame(), "");
}

TEST_F(Events, AKeyThatNobodyTookIsStillHeldAndItsRepeatsGoNowhere) {
    Input::send(KeyEvent{"F1", true});
    EXPECT_EQ(frame(), "F1 down, ");
    // The third value marks a repeat. Its press was refused, so there is no taker to send it to.
    Input::send(KeyEvent{"F1", true, true});
    EXPECT_EQ(frame(), "");
    EXPECT_TRUE(Input::held("F1"));
    // While a text is typed, keys do not count as held for the game.
    Input::typing(true);
    EXPECT_FALSE(Input::held("F1"));
}

TEST_F(Events, TextsComeOnlyWhileTypingIsOn) {
    Input::texts([](const TextEvent& e) { seen += e.composing ? "(" + e.text + ")" : e.text; });
    // Sent before typing is switched on, so it must be dropped and not kept for later.
    Input::send(TextEvent{"lost"});
    frame();
    Input::typing(true);
    Input::send(TextEvent{"に", true, 1});
    Input::send(TextEvent{"日本"});
    EXPECT_EQ(frame(), "(に)日本");
}

TEST_F(Events, AFaultInOneTakerLosesNoOtherEvent) {
    // At -1 this taker is asked before the fixture's two, so its fault strikes before they see the
    // event.
    Input::pointers(
        -1, [](const PointerEvent& e) -> bool { return e.at.x == 7 ? throw std::runtime_error("broken") : false; });
    // Silences the expected reports; the former log comes back at the end.
    const auto before = logTo([](std::string_view) {});
    pointer(PointerEvent::Down, 7);
    pointer(PointerEvent::Up, 7);
    Input::send(KeyEvent{"A", true});
    frame();
    // The key arrives in the second frame: the fault may delay it but not lose it.
    EXPECT_EQ(frame(), "A down, ");
    logTo(before);
}

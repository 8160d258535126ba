// The pad: keys, fingers and the mouse on the real stick and buttons, items, and the squad's power.
#include <SDL.h>
#include <gtest/gtest.h>

#include <set>

#include "app/Program.hpp"
#include "core/GlobalClass.hpp"
#include "engine/input/input.hpp"
#include "engine/input/pad.hpp"
#include "engine/render/lens.hpp"
#include "engine/ui/probe.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/Sphere.hpp"
#include "match/control/PerformanceClass.hpp"
#include "match/control/PowerManager_Script.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/CameraManager_Script.hpp"
#include "match/presentation/Camera_Script.hpp"
#include "tests/matches/MatchBench.hpp"

namespace {

/// A match in which the computer's men leave the ball alone.
class Pad : public testing::Test {
protected:
    // The attacks are switched off only after the kick-off has settled. Tests that need real
    // opponents switch them on again themselves.
    void SetUp() override {
        bench.KickOff();
        bench.Run(3);
        match().DISABLE_SERANGAN_LAWAN = true;
    }
    // A fault logged anywhere in a test fails it, even when its own expectations hold.
    void TearDown() override { EXPECT_EQ(faultsLogged(), 0); }

    static InGameState_Script& match() { return *InGameState_Script::instance; }
    static Sphere& ball() { return *match().sphere; }
    static Player_Script& ours(int no) { return *match().playersScript[size_t(no)]; }
    // The widget must exist, shown or hidden, because the result of the search is dereferenced
    // unchecked.
    static bool IsShown(std::string_view widget) { return Probe::find(widget)->shown(); }
    static std::string TextOn(std::string_view widget) { return Probe::text(*Probe::find(widget)); }

    // Steps an exact number of frames, for checks that depend on when input is read. bench.Run
    // counts in seconds instead.
    static void Frames(int count) {
        while (count-- > 0) world.frame();
    }
    static void Key(const std::string& key, bool down) { Input::send(KeyEvent{key, down}); }
    // The key stays down for at least one frame even with `seconds` at 0, and the last frame lets
    // the release take effect before the caller looks.
    void Press(const std::string& key, float seconds = 0) {
        Key(key, true);
        Frames(1);
        bench.Run(seconds);
        Key(key, false);
        Frames(1);
    }
    // This only sends the event; callers step frames afterwards to see its effect. The finger
    // number ties a later move or release to its press.
    static void Touch(PointerEvent::Kind kind, int finger, Vec2 at) { Input::send(PointerEvent{kind, finger, at, {}}); }
    // A failed tap ends this helper but not the test that called it, so later expectations may
    // fail as a consequence.
    void Tap(std::string_view widget) {
        bench.Run(0.3f);   // a popup has come to rest
        ASSERT_TRUE(Hands::Tap(widget)) << Probe::reach(widget).problem;
        Frames(3);
    }

    // Puts a man on the pitch with the ball at his feet, whatever went on before. The height in
    // `place` is replaced by the standing height, and `for_s` is how long the match runs before he
    // is checked to hold the ball.
    Player_Script& GiveBall(Player_Script& man, Vec3 place, float yaw_deg = 0, float for_s = 0.6f) {
        ball().Free();
        ball().Stop();
        ball().kickFlagTime = 0;
        // He is placed before the ball, whose position half a metre ahead is worked out from his
        // new place and facing.
        man.object().place(atHeight(place, kStandingHeight), turnAbout({0, 1, 0}, yaw_deg));
        ball().SetPosition(man.position() + man.forward() * 0.5f);
        ball().GiveTo(man);
        man.HandBack();
        bench.Run(for_s);
        EXPECT_TRUE(man.HoldsBall());
        return man;
    }
    // It is our man 5 each time, so a reference kept from an earlier call still names the man who
    // has the ball now.
    Player_Script& Attack(Vec3 place = {0, 0, -10}, float yaw_deg = 0) { return GiveBall(ours(5), place, yaw_deg); }
    // An opponent gets the ball facing our goal, and the man the match then lets the user control
    // is returned, whoever that is.
    Player_Script& Defend() {
        GiveBall(*match().oponentsScript[5], {0, 0, 20}, 180, 0.3f);
        return *match().ControlledPlayer();
    }
    void SetStock(int each) {
        // The wallet is emptied by subtracting its own totals, so only the match stock of `each`
        // is left. The buttons are told last, when all the counts are final.
        match().modalBanana = match().modalInstantKick = match().modalAssist = match().modalStyle = each;
        store().SubBanana(GlobalClass::TOTAL_BANANA), store().SubInstantKick(GlobalClass::TOTAL_INSTANT_KICK);
        store().SubAssist(GlobalClass::TOTAL_ASSIST), store().SubStyle(GlobalClass::TOTAL_STYLE);
        match().UpdateControlStatusAvailability();
    }
    void WinCorner(float side = 1) {
        ball().Free();
        ball().SetPosition({15 * side, 0.3f, 54});
        ball().rgBody->velocity({0, 0, 12});
        match().SetLastTouched(&match().oponentsScript[1]->object());
        ASSERT_TRUE(bench.RunUntil(InGameState::CORNER_WAITING, 10));
        bench.Run(0.5f);
    }

    MatchBench bench;
};

// Sends raw SDL events through GamePad, so that the stick, the buttons, the menus and the key
// labels are all checked from the device's side.
TEST_F(Pad, AControllerSteersShootsAndShowsItsButtons) {
    const auto send = [](const SDL_Event& event) { EXPECT_TRUE(GamePad::take(event)); };
    const auto lean = [&](SDL_GameControllerAxis axis, float way) {
        SDL_Event event{};
        event.type = SDL_CONTROLLERAXISMOTION;
        // `way` runs from -1 to 1 and is scaled to the 16-bit range of an SDL axis.
        event.caxis.axis = Uint8(axis), event.caxis.value = Sint16(way * 32767);
        send(event);
    };
    const auto button = [&](SDL_GameControllerButton which, bool down) {
        SDL_Event event{};
        event.type = down ? SDL_CONTROLLERBUTTONDOWN : SDL_CONTROLLERBUTTONUP;
        event.cbutton.button = Uint8(which);
        send(event);
    };
    Player_Script& man = Attack();
    const auto wayOfRun = [&](float x, float y) {
        const Vec3 from = man.position();
        // SDL counts a stick pushed away from the player as negative, so y is turned round here
        // and 1 means up.
        lean(SDL_CONTROLLER_AXIS_LEFTX, x), lean(SDL_CONTROLLER_AXIS_LEFTY, -y);
        bench.Run(1);
        return normalised(flat(man.position() - from));
    };
    const Vec3 ahead = wayOfRun(0, 1), between = wayOfRun(0.38f, 0.92f);   // no arrow leads there
    // The pair 0.38 and 0.92 is the sine and cosine of 22.5 degrees. A stick that snapped to the
    // next diagonal would give a dot product of 0.71 instead of 0.92 and fail.
    EXPECT_NEAR(dot(ahead, between), std::cos(22.5f * 3.14159f / 180), 0.08f);
    lean(SDL_CONTROLLER_AXIS_LEFTX, 0), lean(SDL_CONTROLLER_AXIS_LEFTY, 0);

    Attack();
    button(SDL_CONTROLLER_BUTTON_A, true);
    bench.Run(0.2f);
    EXPECT_TRUE(match().isOnShootCounting);
    button(SDL_CONTROLLER_BUTTON_A, false);
    bench.Run(0.2f);
    EXPECT_FALSE(match().isOnShootCounting);
    // The label of a key follows the device used last: the pad's letter now, and the keyboard's
    // own again after keyboardUsed below.
    EXPECT_EQ(Ui::translated("key", {"Space"}), "A");

    const auto press = [&](SDL_GameControllerButton which) {
        button(which, true), bench.Run(0.1f);
        button(which, false), bench.Run(0.4f);
    };
    press(SDL_CONTROLLER_BUTTON_START);
    EXPECT_TRUE(IsShown("hud/paused/go-on"));
    press(SDL_CONTROLLER_BUTTON_A);
    EXPECT_FALSE(IsShown("hud/paused/go-on"));
    EXPECT_FALSE(match().isOnShootCounting) << "the press that ends a pause is no shot";
    press(SDL_CONTROLLER_BUTTON_BACK);
    ASSERT_TRUE(IsShown("game-menu/tab-1"));
    press(SDL_CONTROLLER_BUTTON_DPAD_DOWN);
    // The focus is remembered after the first step, so the second step has to move it and not
    // merely create it.
    const Widget* first = Ui::focused();
    press(SDL_CONTROLLER_BUTTON_DPAD_DOWN);
    EXPECT_TRUE(first && Ui::focused() && Ui::focused() != first) << "the same device walks through menus";
    press(SDL_CONTROLLER_BUTTON_B);
    EXPECT_FALSE(IsShown("game-menu/tab-1"));
    GamePad::keyboardUsed();
    EXPECT_NE(Ui::translated("key", {"Space"}), "A");
}

TEST_F(Pad, TheManAnswersWithinTwoFramesOfAKey) {
    // The check before the press makes sure that the answer is caused by the key. Down and up are
    // sent without a frame between them, so a control that only looks at keys held during a frame
    // would miss the press.
    const auto answers = [](const std::string& key, const std::function<bool()>& hasAnswered) {
        ASSERT_FALSE(hasAnswered()) << key;
        Key(key, true), Key(key, false);   // the shortest press there is
        Frames(2);
        EXPECT_TRUE(hasAnswered()) << key;
    };
    Player_Script& man = Attack();
    answers("Right", [&, from = man.position()] { return man.position().z > from.z; });
    answers("Left Shift", [&] { return man.specialSprintNew > 0; });
    answers("S", [&] { return man.state == Player_State::PASSING; });
    // The kick is played out before he gets the ball again, or his old state could pass for the
    // next answer.
    bench.Run(3);
    Attack();
    answers("Space", [&] { return man.state == Player_State::SHOOTING; });
    bench.Run(1.5f);
    Attack();
    answers("E", [&] { return man.isHindariTackle; });
    bench.Run(3);

    // Without the ball the same keys mean other things: S changes the man and Space makes the
    // newly chosen one tackle.
    const Player_Script* first = &Defend();
    answers("S", [&] { return match().ControlledPlayer() != first; });
    answers("Space", [] { return match().ControlledPlayer()->state == Player_State::TACKLE; });
}

TEST_F(Pad, TheReceiverRunsOnWhenTheStickIsHeldAsThePassArrives) {
    Player_Script& receiver = Attack({0, 0, -25});
    Key("Right", true);
    Frames(2);
    // The order is given after the stick is already held, so his waiting has to yield to the
    // stick. He must cover more than 2 metres in 1.5 seconds.
    receiver.SetLawanJemputBolaAssist();   // he still waits for the ball that is at his foot
    const Vec3 from = receiver.position();
    bench.Run(1.5f);
    EXPECT_GT(flatDistance(receiver.position(), from), 2);
}

TEST_F(Pad, ACornerThatTheMenuInterruptsIsStillTaken) {
    WinCorner();
    Tap("corner-cross");
    // Five frames let the cross begin, so that the menu interrupts a kick already under way.
    Frames(5);
    Press("Escape", 1);
    ASSERT_EQ(match().state, InGameState::MENU_GAME);
    Tap("game-menu/resume");
    // The ball lies near the flag until it is kicked, so x below 30 shows that the cross has left.
    EXPECT_TRUE(bench.RunUntil([] { return ball().position().x < 30; }, 2.5f));
}

TEST_F(Pad, ACornerThatHalfTimeCutsShortDoesNotSpoilTheKickOff) {
    WinCorner();
    // The clock is set just past 45 minutes of shown time. The division by the multiplier turns
    // shown seconds into those the clock counts: with 10, 2706 would become 270.6.
    ScorerTimeHUD::instance->timeMatch = 45.1f * 60 / ScorerTimeHUD::instance->multiplier_effect;
    Tap("corner-cross");
    ASSERT_TRUE(bench.RunUntil(InGameState::ISTIRAHAT_BABAK, 1));
    bench.KickOff();
    // Neither the ball's kinematic state nor a man's part as the taker may outlive the corner that
    // was cut short.
    EXPECT_FALSE(ball().isKinematicState);
    match().ForEachMan([](Player_Script& man) { EXPECT_FALSE(man.isOnAssistPengumpan); });
}

TEST_F(Pad, TheStickSendsHimWhereThePictureShowsWithEveryCamera) {
    using Mode = CameraManager_Script::CameraMode;
    const std::pair<Mode, int> cameras[] = {
        {Mode::MODE_MAIN, 0},        {Mode::MODE_MAIN, 1},   {Mode::MODE_KIPER_KITA, 0},
        {Mode::MODE_KIPER_LAWAN, 0}, {Mode::MODE_PEMAIN, 1}, {Mode::MODE_STADIUM, 0}};
    // The second component grows downwards as on the screen, so Up is -1.
    const std::pair<const char*, Vec2> arrows[] = {
        {"Right", {1, 0}}, {"Left", {-1, 0}}, {"Up", {0, -1}}, {"Down", {0, 1}}};
    for (const auto& [mode, preset] : cameras) {
        // The preset is set before the mode is chosen, so it is in place when the camera changes.
        Camera_Script::instance->settingKamera = preset;
        CameraManager_Script::instance->Klik_ChangeMode(mode);
        const Player_Script& man = Attack({0, 0, 0});
        bench.Run(2);
        for (const auto& [key, onScreen] : arrows) {
            Key(key, true);
            Frames(1);
            // One step towards the wanted target is projected through the camera, which tests the
            // direction itself and not how far he has run.
            const Vec3 step = normalised(match().controDirectionTarget - man.position());
            const Vec2 seen = *Ui::onScreen(man.position() + step) - *Ui::onScreen(man.position());
            // The quotient is the cosine between the step seen and the arrow. Above 0.7 the two
            // differ by less than about 45 degrees, so no other arrow would fit better.
            EXPECT_GT((seen.x * onScreen.x + seen.y * onScreen.y) / length(seen), 0.7f)
                << key << ", camera " << int(mode) << ", preset " << preset;
            Key(key, false);
            Frames(1);
        }
    }
}

TEST_F(Pad, WhoRunsIntoHisOwnKeeperStillObeys) {
    // He stands level with the keeper and faces his own goal, so the second of Left takes him into
    // the keeper.
    const Player_Script& man = GiveBall(ours(2), {match().keeper->position().x, 0, -46}, 180, 0.3f);
    Press("Left", 1);
    Key("Right", true);
    // Getting back in front of z -48 shows that he is not stuck against the keeper.
    EXPECT_TRUE(bench.RunUntil([&] { return man.position().z > -48; }, 1.5f)) << man.position().z;
    Key("Right", false);
}

TEST_F(Pad, WhoStandsStillWithTheBallIsSoonRobbed) {
    match().DISABLE_SERANGAN_LAWAN = false;
    for (const float z : {-38.0f, -22.0f, 0.0f, 22.0f, 42.0f}) {
        SCOPED_TRACE(z);
        // No time runs inside GiveBall here, so the opponents' 20 seconds are counted from the
        // moment he gets the ball. He gets no key and has to stand there.
        const Player_Script& man = GiveBall(ours(7), {15, 0, z}, 0, 0);
        EXPECT_TRUE(bench.RunUntil([&] { return !man.HoldsBall(); }, 20));
    }
}

// The two looks, 0.4 and 0.6 seconds after the release, enclose the half second. The second round
// shows that the time is counted afresh and not used up by the first.
TEST_F(Pad, HeRunsOnForHalfASecondEachTimeTheStickIsLetGo) {
    Attack();
    for (int time = 0; time < 2; ++time) {
        Press("Right", 0.2f);
        bench.Run(0.4f);
        EXPECT_NE(match().controDirectionTarget, Vec3{});
        bench.Run(0.2f);
        EXPECT_EQ(match().controDirectionTarget, Vec3{});
    }
}

TEST_F(Pad, KeysOfHiddenButtonsDoNothingAndALostFocusEndsEveryPress) {
    SetStock(1);
    Defend();
    // While the others have the ball these keys belong to buttons that are hidden, so they may not
    // spend an item. The sum of 4 below, one of each kind, confirms it.
    for (const char* key : {"W", "A", "E"}) Press(key);
    Key("D", true);
    Frames(2);
    EXPECT_TRUE(match().isOnAutoRebutKita);

    Attack();   // the steal key is still down, and repeats, where the instant shot's button now stands
    Input::send(KeyEvent{"D", true, true});
    Frames(2);
    Key("D", false);
    Frames(2);
    EXPECT_FALSE(match().isOnAutoRebutKita);
    EXPECT_TRUE(ours(5).HoldsBall());
    EXPECT_EQ(match().modalBanana + match().modalInstantKick + match().modalAssist + match().modalStyle, 4);

    for (const char* key : {"Right", "Up", "Left Shift", "Space"}) Key(key, true);
    Frames(3);
    // The shot being charged has stopped the clock. releaseAll must end it together with the run
    // and the sprint, or time would stand still for good.
    EXPECT_EQ(Clock::scale, 0);
    Input::releaseAll();
    Frames(2);
    EXPECT_EQ(Clock::scale, 1);
    EXPECT_FALSE(match().isPressBtnSprint || match().isPressBtnDirection || match().isOnShootCounting);
}

TEST_F(Pad, AKeyThatIsDownWhenTheBallGoesOutStillOpensItsWindow) {
    struct Case {
        const char* key;
        Vec3 ball;
        const char* opens;
    };
    // One ball goes wide at x 12 and one goes into the goal, so both ways of ending play are tried
    // while a key is down.
    for (const Case& out : {Case{"P", {12, 1, 57}, "hud/paused"}, {"F1", {0, 1, 56}, "help/list"}}) {
        // In the second round this waits until the match is running again after the first ball
        // went out.
        ASSERT_TRUE(bench.RunUntil(InGameState::PLAYING, 20));
        bench.Run(1);
        Key(out.key, true);
        Frames(2);
        ball().Free();
        ball().SetPosition(out.ball);
        ASSERT_TRUE(bench.RunUntil([] { return match().state != InGameState::PLAYING; }, 1));
        Frames(2);
        // The key went down during play and comes up in another state; the window must be open all
        // the same, and the next press must close it.
        Key(out.key, false);
        Frames(2);
        EXPECT_TRUE(IsShown(out.opens)) << out.key;
        Press(out.key);
        bench.Run(0.5f);
        EXPECT_FALSE(IsShown(out.opens)) << out.key;
    }
}

TEST_F(Pad, EachKeyClosesTheListOfControlsAndAPauseOutlastsIt) {
    // The pause comes first and the list is opened on top of it, so closing the list has to leave
    // the clock at 0 until P is pressed again.
    Press("P");
    for (const char* key : {"Space", "Return", "F1", "Escape"}) {
        Press("F1");
        bench.Run(0.5f);
        EXPECT_TRUE(IsShown("help/list")) << key;
        Press(key);
        bench.Run(0.5f);
        EXPECT_FALSE(IsShown("help/list")) << key;
        EXPECT_EQ(Clock::scale, 0) << key;
    }
    Press("P");
    Frames(2);
    EXPECT_EQ(Clock::scale, 1);
}

TEST_F(Pad, TheMatchWaitsForAPlayerWhoLeavesWhileHeChargesAShot) {
    for (const char* key : {"", "Space", "D"}) {
        Attack();
        if (*key) {
            Key(key, true);
            Frames(3);
            ASSERT_TRUE(match().isOnShootCounting) << key;
        }
        // Releasing all input first drops the charge, which also held the clock at 0. The pause
        // must then keep it there by itself, until P ends it.
        Input::releaseAll();
        Program::WaitForPlayer();
        Frames(5);
        EXPECT_FALSE(match().isOnShootCounting) << key;
        EXPECT_TRUE(match().gamePause) << key;
        EXPECT_EQ(Clock::scale, 0) << key;
        Press("P");
        Frames(2);
        EXPECT_EQ(Clock::scale, 1) << "he is back, " << key;
    }
}

TEST_F(Pad, TwoFingersRunAndPassInBothLayouts) {
    for (const char* layout : {"2", "1"}) {
        const Player_Script& man = Attack();
        // The match starts with layout 2, and the tap at the end of each round leads to the next
        // one, so the order of this list matters.
        EXPECT_EQ(TextOn("layout-number"), layout);
        Touch(PointerEvent::Down, 1, Probe::stick()->pixelFor({1, 0}));
        bench.Run(1);
        // He started at z -10 and must have run at least 1.5 metres under the first finger, which
        // stays down while the second one passes.
        EXPECT_GT(man.position().z, -8.5f);
        const Vec2 pass = Probe::reach("controls/pass").at;
        Touch(PointerEvent::Down, 2, pass);
        bench.Run(0.2f);
        Touch(PointerEvent::Up, 2, pass);
        Frames(2);
        EXPECT_EQ(man.state, Player_State::PASSING);
        EXPECT_EQ(man.passType, 2) << "a long press is a high pass";
        Touch(PointerEvent::Up, 1, {});
        bench.Run(1);
        Tap("controls/layout");
    }
}

TEST_F(Pad, AKickAskedForTooLateIsNotMadeWhenHeNextHasTheBall) {
    Player_Script& man = Attack();
    // The first press kicks the ball away and the second comes too late for it. It must be
    // forgotten, not kept until he has the ball again.
    Press("S"), Press("S");
    bench.Run(1.5f);
    GiveBall(ours(3), {10, 0, -20});
    Attack();
    bench.Run(1);
    EXPECT_TRUE(man.HoldsBall());
}

TEST_F(Pad, AChargeStopsTimeAndGoesOffByItselfForOneItem) {
    SetStock(2);
    const Player_Script& man = Attack({0, 0, 20});
    Key("D", true);
    bench.Run(0.3f);
    EXPECT_EQ(Clock::scale, 0);
    // The charge grows although the match clock stands still, and has reached about half after 0.3
    // seconds.
    EXPECT_NEAR(match().skalaShoot, 0.49f, 0.05f);
    EXPECT_TRUE(IsShown("popupShootCounter"));
    // After 3.15 seconds in all the shot has gone off at full power with the key still down. The
    // release that follows may not shoot again or cost a second item: 2 becomes 1.
    bench.Run(2.85f);
    EXPECT_EQ(man.state, Player_State::SHOOTING);
    EXPECT_EQ(match().skalaShoot, 1);
    Key("D", false);
    Frames(2);
    EXPECT_EQ(match().modalInstantKick, 1);
    EXPECT_FALSE(match().isPressBtnShootHigh);
    EXPECT_TRUE(bench.RunUntil([] { return ball().position().z > 35; }, 3));
}

TEST_F(Pad, TheShotButtonDoesNotMakeARunningCurledChargeFree) {
    Attack({0, 0, 25});
    SetStock(1);
    Key("W", true);
    Frames(5);
    // The plain shot's key joins a curled charge that is already running. The curl must still be
    // paid for, so the banana goes from 1 to 0 and the instant kick stays at 1.
    Key("Space", true);
    Frames(5);
    Key("W", false), Key("Space", false);
    Frames(2);
    EXPECT_EQ(match().modalBanana, 0);
    EXPECT_EQ(match().modalInstantKick, 1);
}

TEST_F(Pad, TheShotAfterACurledOneFliesStraight) {
    SetStock(9);
    // Both kinds of straight shot have to clear the mark of the curl, and neither may take a
    // banana from the nine.
    for (const char* button : {"Space", "D"}) {
        Attack({0, 0, -30});
        match().isOnKickBanana = true;   // neither keeper nor ball have ended it
        Press(button, 0.1f);
        EXPECT_FALSE(match().isOnKickBanana) << button;
        bench.Run(3);
    }
    EXPECT_EQ(match().modalBanana, 9);
}

TEST_F(Pad, TheWalletIsSpentFirstAndAnEmptyItemStopsTheGameUntilAPackComes) {
    SetStock(1);
    // The wallet holds one banana besides the one in the match stock, which makes two curls before
    // the third finds nothing.
    store().AddBanana(1);
    const auto curl = [this] {
        Attack({0, 0, -30});
        Press("W", 0.1f);
        bench.Run(1.5f);
    };
    curl();
    // The first number is the match stock and the second the wallet. After one curl 1 + 1 has
    // become 1 + 0, so the wallet paid.
    EXPECT_EQ(TextOn("controlModeKita_v2/curl-left"), "[ 1 + 0 ]");
    curl();
    EXPECT_EQ(TextOn("controlModeKita_v1/curl-left"), "[ 0 + 0 ]");
    curl();
    // The third try must be refused before anything begins: he keeps the ball and no curl is
    // marked, while the offer of a pack holds the clock.
    EXPECT_TRUE(IsShown("item-empty/pack"));
    EXPECT_EQ(Clock::scale, 0);
    EXPECT_TRUE(ours(5).HoldsBall());
    EXPECT_FALSE(match().isOnKickBanana);

    match().Klik_PaketBanana_Success();
    bench.Run(0.5f);
    EXPECT_FALSE(IsShown("item-empty"));
    EXPECT_EQ(Clock::scale, 1);
    EXPECT_EQ(TextOn("controlModeKita_v2/curl-left"), "[ 7 + 0 ]");

    SetStock(0);
    // Another item that has run out stops the game in the same way, and closing the offer without
    // buying starts it again.
    Press("E");
    EXPECT_EQ(Clock::scale, 0);
    Tap("item-empty/close");
    EXPECT_EQ(Clock::scale, 1);
}

TEST_F(Pad, ItemsComeBackWithTimeWhereThatIsSwitchedOn) {
    Attack();
    MatchReloads::ENABLE_RELOAD_BYTIME = true;
    match().reloadSpeed_Style = 400;   // 60 % a second
    SetStock(0);
    bench.Run(1);
    EXPECT_TRUE(IsShown("style-reload"));
    EXPECT_EQ(match().modalStyle, 0);
    // After 1.8 seconds the style has reached 108 %, past full, and gives 2 pieces. At 60 % after
    // the first second it had given none, and the curl at its own speed is still loading.
    bench.Run(0.8f);
    EXPECT_EQ(match().modalStyle, 2);
    EXPECT_FALSE(IsShown("style-reload"));
    EXPECT_TRUE(IsShown("curl-reload"));
}

TEST_F(Pad, SwitchingWalksRoundTheWholeTeam) {
    Defend();
    std::set<int> chosen;
    // Fourteen presses are more than the ten men expected, so the choice has to come round again
    // without stopping at anyone or finding an eleventh.
    for (int press = 0; press < 14; ++press) {
        const Player_Script* before = match().ControlledPlayer();
        Press("S");
        EXPECT_NE(match().ControlledPlayer(), before);
        chosen.insert(match().ControlledPlayer()->no);
    }
    EXPECT_EQ(chosen.size(), 10);
}

TEST_F(Pad, HoldingStealFollowsTheCarrierWheneverTheOthersHaveTheBall) {
    Defend();
    Key("D", true);
    // The ball must have a man here, as the pointer to him is followed unchecked; the opponent was
    // given it just before.
    EXPECT_TRUE(bench.RunUntil([] { return ball().inputPlayerScript->distanceToBola < 3_m; }, 10));
    GiveBall(*match().playersScript[5], {0, 0, -20}, 0, 0.2f);
    EXPECT_TRUE(bench.RunUntil([] { return !match().isOnAutoRebutKita; }, 5)) << "the ball is his";
    GiveBall(*match().oponentsScript[5], {0, 0, 20}, 180, 0.2f);   // before he can pass it on
    // No new key event was sent, so the stealing must resume from the key's held state and not
    // from a fresh press.
    EXPECT_TRUE(match().isOnAutoRebutKita) << "the key has been down all the time";
    Key("D", false);
    Frames(1);
    EXPECT_FALSE(match().isOnAutoRebutKita);
}

TEST_F(Pad, ATapOnThePitchIsAPassThere) {
    const Player_Script& man = Attack();
    bench.Run(2);
    const Vec3 place{-6, 0, -2};
    // Down and up come at the same point without a frame between them, which makes it a tap and
    // not a drag.
    Touch(PointerEvent::Down, 0, *Ui::onScreen(place)), Touch(PointerEvent::Up, 0, *Ui::onScreen(place));
    Frames(2);
    EXPECT_EQ(man.state, Player_State::PASSING);
    // The target must be the place touched to within 0.3 metres, so the screen point has been
    // traced back to the pitch correctly. The ball itself has more room, 3 metres.
    EXPECT_LT(distance(man.sasaranPassingTouch, place), 0.3f);
    EXPECT_TRUE(bench.RunUntil([&] { return flatDistance(ball().position(), place) < 3; }, 4));
}

TEST_F(Pad, ADragOrdersASlideAndItsSlowMotionEndsWithThePlay) {
    Attack();
    bench.Run(2);
    Press("3");
    // Puts our man 2 under the finger, drags along `way` and returns the end point with the finger
    // still down, so that the caller decides how the drag ends. Time runs at 0.3 meanwhile.
    const auto dragFromOurMan = [](Vec3 way) {
        const Vec3 from{-5, 0, -14};
        ours(2).object().place(atHeight(from, kStandingHeight));
        Touch(PointerEvent::Down, 0, *Ui::onScreen(from));
        Frames(1);
        const Vec2 to = *Ui::onScreen(from + way);
        Touch(PointerEvent::Move, 0, to);
        Frames(2);
        EXPECT_FLOAT_EQ(Clock::scale, 0.3f);
        return to;
    };
    // The whole drag runs while the argument is worked out, so the release is sent last and at the
    // point the drag reached.
    Touch(PointerEvent::Up, 0, dragFromOurMan({0, 0, 8}));
    Frames(2);
    EXPECT_EQ(Clock::scale, 1);
    EXPECT_TRUE(ours(2).isOnSlidingDrag);
    EXPECT_EQ(match().segmentsToCreate, 6);
    EXPECT_TRUE(ours(5).HoldsBall()) << "a drag is no tap";

    Touch(PointerEvent::Up, 0, dragFromOurMan({0, 0, 1.5f}));
    Frames(2);
    EXPECT_FALSE(ours(2).isOnSlidingDrag) << "a short one calls it off";

    // This finger is not lifted. The change to a goal kick alone has to end the drag and bring
    // time back to 1.
    dragFromOurMan({0, 0, 8});
    match().StartChain(InGameState::GOAL_KICK, 2);
    Frames(2);
    EXPECT_EQ(Clock::scale, 1);
}

TEST_F(Pad, TheSightShowsWhereAShotAlongHisFacingWouldGo) {
    Attack({-2, 0, 40});
    EXPECT_TRUE(IsShown("popupTargetShoot"));
    EXPECT_EQ(TextOn("sight-label"), "ON TARGET");
    // A shot straight ahead from x -2 shows at -24 in the sight's own units, about 12 to the
    // metre. From x 5 it passes outside the post, and turned by 90 degrees he has no sight at all.
    EXPECT_NEAR(match().popupTargetShoot_PosisiBola->local().position.x, -24, 3);
    Attack({5, 0, 40});
    EXPECT_EQ(TextOn("sight-label"), "OFF TARGET");
    Attack({0, 0, 40}, 90);
    EXPECT_FALSE(IsShown("popupTargetShoot"));
}

TEST_F(Pad, ACornerIsCrossedOrCurledForNothingEvenWhenTheReleaseIsLost) {
    SetStock(1);
    WinCorner();
    const Ref<Player_Script> first = match().assistCornerKick_Penerima;
    Press("D");
    // At a corner D picks another receiver instead of charging a shot, and S sends the cross to
    // him.
    EXPECT_NE(match().assistCornerKick_Penerima, first);
    Press("S");
    EXPECT_TRUE(bench.RunUntil([] { return std::fabs(ball().position().x) < 20; }, 6));
    bench.Run(0.3f);
    match().assistCornerKick_Pengumpan->object().place({0, kStandingHeight, 20});   // out of the next corner's way

    WinCorner();
    // The key is not let go in this corner. After 2.5 seconds the charge still holds the clock,
    // and then it must go off by itself.
    Key("Space", true);
    bench.Run(2.5f);
    EXPECT_EQ(Clock::scale, 0);
    EXPECT_TRUE(bench.RunUntil([] { return std::fabs(ball().position().x) < 20; }, 6));
    // One banana and one assist were there at the start, and both are left after the cross and the
    // curl.
    EXPECT_EQ(match().modalBanana + match().modalAssist, 2);
}

TEST_F(Pad, ThePictureStaysWithTheBoxWhileACornerFlies) {
    // A goal out of view counts as the corner of the screen, so a camera that turned away from it
    // shows up as a large shift.
    const auto goalOnScreen = [] { return Ui::onScreen({0, 1, 54}).value_or(Vec2{}); };
    for (const float side : {-1.f, 1.f}) {
        WinCorner(side);
        bench.Run(2);
        const Vec2 before = goalOnScreen();
        Press("S");
        ASSERT_TRUE(bench.RunUntil([] { return std::fabs(ball().position().x) < 20; }, 6));
        // The goal may move by at most 5 % of the screen's height between the waiting and the
        // ball's arrival in the box.
        EXPECT_LT(length(goalOnScreen() - before), 0.05f * Ui::size().y) << side;
        bench.Run(0.5f);
        // The taker is moved back to the middle, or he would stand in the way of the next round's
        // corner.
        match().assistCornerKick_Pengumpan->object().place({0, kStandingHeight, 20});
    }
}

TEST_F(Pad, ACornersTargetIsMarkedFromTheStartAndItsHintHidesNobody) {
    const auto isMarked = [] { return match().selectedPemainPenandaCorder->shown(); };
    for (const float side : {1.0f, -1.0f}) {
        WinCorner(side);
        bench.Run(2);   // the camera is there
        EXPECT_TRUE(isMarked());
        const Rect hint = find<Widget>("corner-hint")->placeOnScreen();
        // A hint without any width would cover nobody and make the check below pass for nothing.
        EXPECT_GT(hint.w, 0);
        match().ForEachMan([&](const Player_Script& man) {
            // A point one metre above each man's position stands for him. Men outside the picture
            // have no screen point and cannot be hidden by the hint.
            const auto seen = Ui::onScreen(man.position() + Vec3{0, 1, 0});
            EXPECT_FALSE(seen && hint.holds(*seen)) << man.nama;
        });
        Press("S");
        EXPECT_FALSE(isMarked());
        EXPECT_TRUE(bench.RunUntil([] { return std::fabs(ball().position().x) < 20; }, 6));
        match().assistCornerKick_Pengumpan->object().place({0, kStandingHeight, 20});
    }
    WinCorner();
    // The menu takes the mark away, and it has to come back after the return, because the corner
    // is still to be taken.
    Press("Escape", 1);
    EXPECT_FALSE(isMarked());
    Tap("game-menu/resume");
    EXPECT_TRUE(bench.RunUntil(isMarked, 3));
}

TEST_F(Pad, AWornOutTeamMayNotPlayUntilItIsToppedUp) {
    match().avgPowerMinimum = 20;   // the scene refuses nobody
    PerformanceClass& squad = *PerformanceClass::instance;
    // The levels are dealt in no fixed order, so they are compared as a multiset.
    std::multiset<int> dealt(squad.performanceKitaArr_Old.begin(), squad.performanceKitaArr_Old.end());
    EXPECT_EQ(dealt, std::multiset({2, 2, 2, 2, 3, 3, 3, 3, 3, 3, 4}));
    const int before = squad.PerformancePlayerView(0, 4);
    // The first match costs nothing, the second a level, the third nothing and the fourth another
    // one, counted from the level before them all.
    for (const int lost : {0, 1, 1, 2}) {   // every second match costs a level
        squad.PerformancePlayerSubstractAll(7);
        EXPECT_EQ(ours(3).power, before - lost);
    }
    // Nine is more than any man has, so this brings everyone down to the lowest level before the
    // check refuses the team.
    for (int entry = 0; entry < squad.kEntries; ++entry) squad.PerformancePlayerSubstract(0, entry, 9);
    match().CekStamina();
    // The wallet is emptied first, so that it holds exactly the 12 to be spent by the top-up.
    store().SubStamina(GlobalClass::TOTAL_STAMINA);
    store().AddStamina(12);

    Tap("power-too-low/recharge");
    bench.Run(1);
    Tap("squad/top-up");
    bench.Run(1);
    // The 12 pieces are spread evenly over entries 1 to 10: each gets one and the last two a
    // second. The 24 % fits 12 of 50, ten men with five levels each.
    EXPECT_EQ(squad.performanceKitaArr_Old, (std::array{0, 1, 1, 1, 1, 1, 1, 1, 1, 2, 2}));
    EXPECT_EQ(TextOn("squad/percent"), "24%");
    EXPECT_EQ(GlobalClass::TOTAL_STAMINA, 0);

    store().AddStamina(5);
    // Three taps raise the last man from 2 to 5, the top level, where his button goes. That leaves
    // 2 of the 5 pieces, and AddPower on a full man may not take them.
    for (int level = 3; level <= 5; ++level) Tap("man-10/add");
    EXPECT_FALSE(IsShown("man-10/add"));
    PowerManager_Script::instance->AddPower(10);
    EXPECT_EQ(GlobalClass::TOTAL_STAMINA, 2);
    squad.PerformancePlayerSubstract(0, 10, 1);
    // After the loss of a level the squad screen is brought up to date by this call, and the
    // button is offered again.
    PowerManager_Script::instance->ApplyToTimPemain();
    EXPECT_TRUE(IsShown("man-10/add"));

    Press("Escape");
    bench.Run(1.5f);
    EXPECT_EQ(match().state, InGameState::PLAYING);
    EXPECT_FALSE(match().playerLogicOff || IsShown("power-too-low"));
}

// ---- whole matches, with nothing but the keys or nothing but the mouse

TEST_F(Pad, AWholeMatchIsPlayedWithTheKeysAlone) {
    match().DISABLE_SERANGAN_LAWAN = false;
    // The limit on the glances ends a match that has got stuck, and the check after the loop then
    // fails instead of waiting for ever.
    for (int glance = 0; glance < 4000 && match().OnGameMode; ++glance) {
        const bool plays = match().state == InGameState::PLAYING && Clock::scale > 0;
        const bool attacks = plays && match().sphereState == match().SPHERE_STATE_HOLD_KITA;
        // Each glance sends the present state of every key, so a key is let go as soon as its
        // reason ends. The arrow changes with the half, while the shot below is taken beyond z 15
        // in both.
        Key("Right", attacks && match().bFirstHalf == 0), Key("Left", attacks && match().bFirstHalf == 1);
        Key("D", plays && !attacks);
        // Close to the goal he shoots, elsewhere he passes at every eighth glance. When play
        // rests, every third glance presses a key to go on, Return at 0, Space at 3, Return at 6.
        if (attacks && ball().position().z > 15) Press("Space", 0.4f);
        else if (attacks && glance % 8 == 0) Press("S");
        else if (!plays && glance % 3 == 0) Press(glance % 2 ? "Space" : "Return");
        bench.Run(0.25f);
    }
    EXPECT_FALSE(match().OnGameMode) << "stopped in state " << int(match().state) << " before "
                                     << exposed::json(Probe::tappable());
    // Passes and shots must have been counted for our side, so the match was played and did not
    // merely run out.
    EXPECT_GT(bench.notes->figures.passes[0], 5);
    EXPECT_GT(bench.notes->figures.shots[0], 0);
}

TEST_F(Pad, AWholeMatchIsPlayedWithTheMouseAlone) {
    match().DISABLE_SERANGAN_LAWAN = false;
    bench.user->setEnabled(true);   // he only taps what the game waits for
    const auto hold = [this](Vec2 at, float seconds) {
        Touch(PointerEvent::Down, 0, at);
        bench.Run(seconds);
        Touch(PointerEvent::Up, 0, at);
    };
    for (int glance = 0; glance < 4000 && match().OnGameMode; ++glance) {
        bench.Run(0.25f);   // the way of the mouse
        // What can be reached on the screen decides the move: the steal button means the others
        // have the ball, and without a shot button there is nothing to do at this glance. With the
        // ball he shoots beyond z 15, passes at every third glance and otherwise runs with the
        // stick.
        if (const auto steal = Probe::reach("controls/steal"); steal.problem.empty()) hold(steal.at, 0.8f);
        else if (!Probe::reach("controls/shot").problem.empty()) continue;
        else if (ball().position().z > 15) hold(Probe::reach("controls/shot").at, 0.4f);
        else if (glance % 3 == 0) hold(Probe::reach("controls/pass").at, 0.05f);
        else hold(Probe::stick()->pixelFor({match().bFirstHalf == 0 ? 1.0f : -1.0f, 0}), 1);
    }
    EXPECT_FALSE(match().OnGameMode);
    EXPECT_GT(bench.notes->figures.passes[0], 5);
    EXPECT_GT(bench.notes->figures.shots[0], 0);
}

}   // namespace

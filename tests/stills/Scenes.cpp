/*
 * Plays matches into chosen situations and saves what they look like, as single pictures or as
 * sheets of small ones. Each scene waits for a state of the match, or brings it about through the
 * clock, the ball or a click, chooses a look and then takes pictures while the match runs on. Most
 * of it works on the one match behind Match(). Where the test's user would press on too early he
 * is disabled, and enabled again before play has to go on.
 */
#include "tests/stills/Scenes.hpp"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <map>
#include <set>

#include "app/AppManager_Script.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "competitions/MatchSchedule.hpp"
#include "competitions/PialaDuniaManager_Script.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleTeam.hpp"

#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/animation/animator.hpp"
#include "engine/render/capture.hpp"
#include "engine/render/lens.hpp"
#include "engine/render/renderer.hpp"
#include "engine/ui/stage.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/Camera_Script.hpp"
#include "scenery/figures/figure.hpp"
#include "tests/matches/PenaltyHands.hpp"
#include "tests/stills/Goals.hpp"
#include "tests/stills/Looks.hpp"
#include "tests/stills/Sheet.hpp"

namespace {

InGameState_Script& Match() { return *InGameState_Script::instance; }

void Shoot(const std::string& into, std::string_view name) { Looks::Shoot(text(into, "/", name, ".png")); }

/// From the broadcast's side, at a height and distance of his own. Names find their places in this picture first.
void CloseUp(MatchBench& match, const std::string& into, std::string_view name, const Object& man, Vec3 from,
             float view_deg) {
    constexpr int kFrames = 24;
    Object& eye = world.create("eye");
    Lens& lens = eye.add<Lens>();
    for (int i = 0; i < kFrames; ++i) {
        // The eye is set anew in each frame, since the match goes on and the man moves. It aims at
        // a point 1 m above his place.
        lens.cut(atHeight(man.position(), 1) + from, lookAlong(-from), view_deg);
        match.Run(0.001f);
    }
    Shoot(into, name);
    // Only after the shot, which is still taken through this lens.
    destroy(eye);
}

// Searches both teams; of two equally near the first found stays. There must be at least one man,
// as the result is a reference.
Player_Script& NearestToBall() {
    const Vec3 ball = Match().sphere->position();
    Player_Script* nearest = nullptr;
    for (const auto& team : {Match().playersScript, Match().oponentsScript})
        for (const auto& man : team)
            if (!nearest || distance(man->position(), ball) < distance(nearest->position(), ball)) nearest = man.get();
    return *nearest;
}

/// An opponent plays the ball out there, again if something else comes of it.
void PutOut(MatchBench& match, Vec3 place, InGameState wanted) {
    constexpr int kTries = 5, kFarFromBreaks_min = 20;
    // Each try puts the clock back and waits up to 20 s for the wanted state. If the match is
    // already in it nothing is done. The outcome is not reported, so the caller has to look at the
    // state.
    for (int i = 0; i < kTries && Match().state != wanted; ++i) {
        MatchBench::SetClock(kFarFromBreaks_min);
        check(match.RunUntil(InGameState::PLAYING, 120), "play does not go on");
        match.Run(2);
        Match().sphere->Free();
        Match().SetLastTouched(Match().oponentsScript[5]->object());
        Match().sphere->SetPosition(place);
        (void)match.RunUntil(wanted, 20);
    }
}

/// What has begun, some seconds later. Nobody presses on meanwhile.
void ShootIn(MatchBench& match, const std::string& into, std::string_view name, InGameState state, float later_s) {
    match.user->setEnabled(false);
    match.Run(later_s);
    // Checked after the wait, because the state may have passed by then and the picture would show
    // something else.
    check(Match().state == state, "no picture of this came: ", name);
    Shoot(into, name);
    match.user->setEnabled(true);
}

}   // namespace

void Scenes::Remember(MatchBench& match, const std::string& into) {
    Match().goalEffectEnable = false;   // who has not chosen one sees a fault in a melted frame
    int stadium = 0;
    // Each call moves on to another look: 0/0, 1/1, 2/2, 3/0, 4/1, 0/2 and so on. A pair of
    // stadium and mood comes again only after 15 calls.
    const auto next = [&] { Looks::Choose(stadium % 5, stadium % 3), ++stadium; };
    for (const char* name : {"a", "b", "c"}) {
        next();
        // Runs 4 s in any case, then in steps of 4 s until play is open.
        do match.Run(4);
        while (Match().state != InGameState::PLAYING);
        CloseUp(match, into, text("close-", name), NearestToBall().object(), {6, 0.8f, -2}, 28);
        // The nearest man is sought again, as CloseUp has let the match run and the ball may be
        // with another.
        CloseUp(match, into, text("near-", name), NearestToBall().object(), {14, 3, 6}, 32);
    }
    constexpr float kBehindGoalLine_z = 56, kBehindTouchline_x = 39;
    next(), PutOut(match, {14, 0.3f, kBehindGoalLine_z}, InGameState::CORNER_WAITING);
    ShootIn(match, into, "corner", InGameState::CORNER_WAITING, 1);
    next(), PutOut(match, {kBehindTouchline_x, 0.3f, 6}, InGameState::THROW_IN_DOING);
    ShootIn(match, into, "throw-in", InGameState::THROW_IN_DOING, 0);
    for (const bool ours : {true, false}) {
        next(), Goals::ScoreFor(ours, match);
        // The picture comes before the step, so the first shows the goal itself and the fourteenth
        // is 14.3 s later.
        for (int moment = 10; moment < 24; ++moment)   // two digits each: the files stand in order
            Shoot(into, text(ours ? "goal-ours-" : "goal-theirs-", moment)), match.Run(1.1f);
        Match().Click_Celebration_Skip();
    }
    // The half has to come first, as the second round plays on from it. Both ends are awaited as
    // the same state, ISTIRAHAT_BABAK.
    for (const auto& [name, minute] : {std::pair{"half-time", 45}, {"full-time", 90}}) {
        check(match.RunUntil(InGameState::PLAYING, 120), "play does not go on");
        next(), MatchBench::SetClock(minute);
        check(match.RunUntil(InGameState::ISTIRAHAT_BABAK, 60), "there is no ", name);
        ShootIn(match, into, name, InGameState::ISTIRAHAT_BABAK, 3.5f);
    }
}

namespace {
/// Waits for a man who begins what was not shown yet: a clip, or a sharp turn.
class Moves {
public:
    // Looks through the men in sight in each frame and returns the first with something new, or
    // null if 90 s bring nothing. What was shown is kept in the object, so one Moves must serve a
    // whole series.
    Object* next(MatchBench& match) {
        constexpr float kWaits_s = 90;
        constexpr int kTurns = 6;
        constexpr float kSharp_deg = 30;
        Object* found = nullptr;
        (void)match.RunUntil(
            [&] {
                for (const auto& man : findAll<Animator>()) {
                    if (!Lens::filming()->sees(man->object().position())) continue;
                    Vec3& faced = faced_[man.get()];
                    // Stores his direction now and takes the one from when he was last looked at.
                    // This happens only while he is in sight.
                    const Vec3 before = std::exchange(faced, man->object().forward());
                    const bool turns = man->current(Animator::kHub) && angleBetween(before, faced) > kSharp_deg;
                    const auto* figure = man->object().get<Figure>();
                    const std::string move = figure && figure->instead().share > 0 ? "a leap" : man->stateName();
                    // Turns and clips are told apart: up to 6 turns are let through over the
                    // object's life, while a clip counts only the first time its name is inserted.
                    // A turning man does not use up a name.
                    if (turns ? ++turns_ > kTurns : !shown_.insert(move).second) continue;
                    std::printf("%s%s\n", move.c_str(), turns ? ", turning" : "");
                    return found = &man->object(), true;
                }
                return false;
            },
            kWaits_s);
        return found;
    }

private:
    // The hub is there from the start, so that merely being in it is nothing new; only a sharp
    // turn brings it up.
    std::set<std::string> shown_{Animator::kHub};
    std::map<const Animator*, Vec3> faced_;
    int turns_ = 0;
};
}   // namespace

// Makes two sheets of all players at one moment: the match does not run between the pictures, so
// whole figures and heads show the same postures.
void Scenes::Introduce(MatchBench& match, const std::string& into) {
    constexpr int kWide = 180, kHigh = 360, kColumns = 11;
    struct View {
        const char* name;
        int middle;   // a bone; who leans has his head beside his feet
        float height_m, shown_m;
    };
    const auto stands = [](const Ref<Animator>& man) {
        return man->active() && man->current(Animator::kHub) && man->blendPosition() <= 0;
    };
    constexpr int kManyStand = 9;
    (void)match.RunUntil([&] { return std::ranges::count_if(findAll<Animator>(), stands) >= kManyStand; }, 60);
    match.Run(0.5f);
    Looks::Choose(0, 0);
    for (const View& view : {View{"men", bone::Hips, 1.05f, 2.5f}, View{"heads", bone::Head, 1.85f, 0.95f}}) {
        // Two rows of 11 places, so both teams together may have no more than 22 men.
        Bitmap all(kWide * kColumns, kHigh * 2);
        int place = 0;
        for (const auto& team : {Match().playersScript, Match().oponentsScript})
            for (const auto& man : team) {
                Object& eye = world.create("eye");
                Lens& lens = eye.add<Lens>();
                const auto shown = man->animator->shown(1);
                // A little aside from his front, about 19 degrees, so that the face has some
                // depth.
                const Vec3 faces = flat(shown.object.turn * Vec3{0.35f, 0, 1});
                const Vec3 at = shown.object * jointsOf(shown.posture).at[size_t(view.middle)];
                const Vec3 middle = atHeight(at, view.height_m), from = normalised(faces) * 5;
                // Only a strip 360 pixels high is kept, so the whole picture must show more. At a
                // height of 1080 pixels 2.5 m become 7.5 m, and from 5 m away that is an angle of
                // about 74 degrees.
                const float picture_m = view.shown_m * Renderer::size().y / kHigh;
                lens.cut(middle + from, lookAlong(-from), 2 * std::atan(picture_m / 2 / length(from)) / kDegree);
                Looks::Draw();
                const Bitmap picture = capture::window();
                // The place is cut from the middle of the window, which must be at least 180 by
                // 360 pixels.
                const int left = (picture.width - kWide) / 2, top = (picture.height - kHigh) / 2;
                // Copied row by row, for the two pictures differ in width. Place 13 is row 1,
                // column 2, so its corner lies at 360, 360.
                for (int y = 0; y < kHigh; ++y)
                    std::copy_n(
                        &picture.pixels[size_t((top + y) * picture.width + left)], kWide,
                        &all.pixels[size_t((place / kColumns * kHigh + y) * all.width + place % kColumns * kWide)]);
                ++place;
                destroy(eye);
            }
        check(writePng(all, text(into, "/", view.name, ".png")), into, " cannot be written");
    }
}

namespace {
constexpr int kColumns = 12, kRows = 6;   // of a sheet

// Asks for a tiny time once per frame, so pictures can be spaced by frames instead of seconds.
void RunFrames(MatchBench& match, int frames) {
    for (int frame = 0; frame < frames; ++frame) match.Run(0.001f);
}
}   // namespace

void Scenes::Follow(MatchBench& match, const std::string& into, int rows) {
    constexpr int kWide = 160, kHigh = 200;
    constexpr float kShown_m = 2.9f;
    Moves moves;
    // Only full sheets are begun: 20 rows asked for give 3 sheets with 18 rows, and fewer than 6
    // give none.
    for (int sheet = 0; sheet < rows / kRows; ++sheet) {
        Sheet pictures(kWide * kColumns, kHigh * kRows);
        for (int row = 0; row < kRows; ++row) {
            Object* man = moves.next(match);
            // Nobody came in time. The sheet ends here but is still written with the rows it has.
            if (!man) break;
            for (int column = 0; column < kColumns; ++column) {
                // His position is read anew for each picture, so the view goes along with him
                // through 12 pictures, 3 frames apart.
                pictures.Put(Sheet::Picture(kWide, kHigh, atHeight(man->position(), 1), {16, 5, 0}, kShown_m),
                             column * kWide, row * kHigh);
                RunFrames(match, 3);
            }
        }
        pictures.Write(text(into, "/motion-", sheet, ".png"));
    }
}

namespace {
/// Whom a shot reaches next.
GoalKeeper_Script* AwaitShot(MatchBench& match) {
    constexpr float kWaits_s = 600, kComesIn_s = 0.3f, kNear_m = 4;
    GoalKeeper_Script* found = nullptr;
    (void)match.RunUntil(
        [&] {
            if (Match().state != InGameState::PLAYING || !GoalKeeper_Script::afterShoot) return false;
            for (const auto& keeper : findAll<GoalKeeper_Script>()) {
                const Vec3 ball = Match().sphere->position(), velocity = Match().sphere->rgBody->velocity();
                // Turned by the side he stands on, so that a ball on the pitch's side of him is
                // ahead at either end: keeper at -48 and ball at -40 give 8 m, as do 48 and 40.
                const float ahead_m = (keeper->position().z - ball.z) * (keeper->position().z < 0 ? -1.0f : 1.0f);
                const Vec3 crosses = ball + velocity * kComesIn_s;
                // A ball 8 m ahead at 30 m/s covers 9 m in 0.3 s and counts; at 20 m/s it covers 6
                // m and does not yet. Sideways it must come within 4 m of him.
                if (ahead_m > 0 && std::fabs(velocity.z) * kComesIn_s > ahead_m &&
                    std::fabs(crosses.x - keeper->position().x) < kNear_m)
                    found = keeper.get();
            }
            return found != nullptr;
        },
        kWaits_s);
    return found;
}
}   // namespace

void Scenes::FollowShots(MatchBench& match, const std::string& into, int rows) {
    constexpr int kWide = 210, kHigh = 170;
    constexpr float kShown_m = 5;
    Looks::Choose(0, 2);
    Match().goalEffectEnable = false;
    for (int sheet = 0; sheet < rows / kRows; ++sheet) {
        Sheet pictures(kWide * kColumns, kHigh * kRows);
        for (int row = 0; row < kRows; ++row) {
            const GoalKeeper_Script* keeper = AwaitShot(match);
            if (!keeper) break;
            // Kept from the start of the shot. All pictures of a row look at this place, so that
            // his way to the ball can be seen against it.
            const Vec3 place = keeper->position();
            // The eye's 13 m along the pitch need this sign: it stands towards the middle at
            // either end and looks to the goal.
            const float out_m = kGoalLine_z - std::fabs(place.z), upThePitch = place.z < 0 ? 1.0f : -1.0f;
            std::printf("sheet %d, row %d, minute %d: %s, %.1f m before his line, %s; the shot from %.0f m", sheet, row,
                        ScorerTimeHUD::instance->minutes, keeper->isGoalKeeperKita ? "the user's" : "the computer's",
                        out_m, keeper->state == GoalKeeper_State::STOLE_BALL ? "coming out" : "at home",
                        flatDistance(place, GoalKeeper_Script::afterShootPosition));
            // Taken before the shot is played out, to be compared after the row.
            const int goals = Match().score_kita + Match().score_lawan;
            for (int column = 0; column < kColumns; ++column) {
                pictures.Put(Sheet::Picture(kWide, kHigh, atHeight(place, 1), {7, 4, 13 * upThePitch}, kShown_m),
                             column * kWide, row * kHigh);
                RunFrames(match, 2);
            }
            // Gives the shot 3 s more to be decided. The line printed above has no end yet; the
            // result completes it.
            match.Run(3);
            std::puts(Match().score_kita + Match().score_lawan > goals ? ": a goal" : "");
        }
        pictures.Write(text(into, "/saves-", sheet, ".png"));
    }
}

// Photographs open play through two camera settings, then the celebration on the podium in three
// moods. The podium is first reached by playing to the end, later by a direct click.
void Scenes::Celebrate(MatchBench& match, const std::string& into) {
    constexpr float kMoments_s[] = {0.6f, 1.4f, 2, 3, 4, 5, 6, 6};   // between them
    for (const int camera : {0, 1}) {
        Looks::Choose(camera, camera % 3);
        Camera_Script::instance->settingKamera = camera;
        check(match.RunUntil(InGameState::PLAYING, 120), "play does not go on");
        match.Run(4);
        Shoot(into, text("camera-", camera));
    }
    // The running match is made a final here, before its end is reached, because the podium is
    // awaited after it.
    ClassRuntime& final = *ClassRuntime::instance;
    final.tipe = GlobalClass::SOCCER_TIPE_ROAD_TO_PIALA_DUNIA;
    final.putaran = PialaDuniaManager_Script::PUTARAN_16, final.level = PialaDuniaManager_Script::LEVEL_FINAL;
    for (const int mood : {0, 1, 2}) {
        // Set again for each mood, so that the user's team has won 2 to 0 each time.
        Match().score_kita = 2, Match().score_lawan = 0;
        if (mood == 0) {
            // Which half is being played depends on what ran before. In the second one there is no
            // pause to wait for.
            if (Match().bFirstHalf)
                MatchBench::SetClock(45), check(match.RunUntil(InGameState::ISTIRAHAT_BABAK, 60), "");
            check(match.RunUntil(InGameState::PLAYING, 120), "there is no second half");
            MatchBench::SetClock(90);
            check(match.RunUntil(InGameState::PODIUM_SELEBRASI, 60), "nobody is on the podium");
            match.user->setEnabled(false);   // he would leave it at once
        } else {
            Match().Klik_Simulasi_SelebrasiPanggung();
        }
        // Moods 0, 1 and 2 go with stadiums 0, 2 and 4.
        Looks::Choose(mood * 2, mood);
        int moment = 0;
        // The pictures come 0.6, 2, 4, 7, 11, 16, 22 and 28 s on.
        for (const float later_s : kMoments_s)
            match.Run(later_s), Shoot(into, text("podium-", Looks::kMoods[mood], "-", moment++));
    }
}

// Follows the ceremony for 36 s in 24 pictures, then takes four of the first seconds of play, the
// first at once.
void Scenes::Open(MatchBench& match, const std::string& into) {
    constexpr int kPictures = 24;
    check(match.RunUntil(InGameState::OPENING_CEREMONY, 120), "the match does not open");
    match.user->setEnabled(false);   // he would skip it
    for (int i = 10; i < 10 + kPictures; ++i) match.Run(1.5f), Shoot(into, text("opening-", i));
    // From here he is needed again, as the kick-off has to come within 60 s.
    match.user->setEnabled(true);
    check(match.RunUntil(InGameState::PLAYING, 60), "the match was not kicked off");
    for (int i = 0; i < 4; ++i) Shoot(into, text("play-", i)), match.Run(1);
}

void Scenes::Light(MatchBench& match, const std::string& into) {
    // Takes 15 pictures, each stadium in each mood. The match does not run meanwhile, so they show
    // one moment and differ only in their look.
    const auto all = [&](const char* name) {
        for (int stadium = 0; stadium < 5; ++stadium)
            for (const int mood : {0, 1, 2}) {
                Looks::Choose(stadium, mood);
                Shoot(into, text(name, "-", Looks::kStadiums[stadium], "-", Looks::kMoods[mood]));
            }
    };
    check(match.RunUntil(InGameState::OPENING_CEREMONY, 120), "the match does not open");
    match.user->setEnabled(false);   // he would skip it
    match.Run(4), all("opening");
    match.user->setEnabled(true);
    constexpr float kBehindGoalLine_z = 56;
    check(match.RunUntil(InGameState::PLAYING, 60), "the match was not kicked off");
    Ui::hands(Ui::Hands::Keys);
    match.Run(8), all("play");
    PutOut(match, {14, 0.3f, kBehindGoalLine_z}, InGameState::CORNER_WAITING);
    // Disabled only after the ball is out, so that he takes part while PutOut waits for play, but
    // does not take the corner during the pictures.
    match.user->setEnabled(false);
    match.Run(1), all("corner");
}

// Begins at the hub and not in a match: it waits for the schedule and the teams, chooses the first
// two teams, and goes through the menus to the penalties.
void Scenes::Penalties(MatchBench& bench, const std::string& into) {
    check(bench.RunUntil([] { return !MatchSchedule::listSchedule.empty(); }, 90), "the hub does not open");
    bench.wayIn->object().setActive(false);
    MatchManager_Script::instance->HideAll();
    // Must come before the list of teams is used below.
    check(bench.RunUntil([] { return Match().AreTeamsReady(); }, 20), "no teams");
    const auto& teams = BundleManager_Script::instance->listTeam;
    ClassRuntime::instance->SetPropsKita(teams[0]->id);
    ClassRuntime::instance->SetPropsLawan(teams[1]->id);
    AppManager_Script::instance->_Click_Pinalti();
    bench.Tap("challenge-form/start", 9, 0.1f);
    bench.Tap("challenge-levels/penalty/next", 9, 0.1f);
    PenaltyHands hands(bench, PenaltyHands::kWell);
    if (Match().pinaltiTips->active()) hands.GoOnAt("tips");
    for (int kick = 0; kick < 4; ++kick) {
        // Stadiums 0 to 3 in turn, the first two kicks at noon and the other two by night.
        Looks::Choose(kick, kick < 2 ? 2 : 1);
        hands.AwaitControls();
        bench.Run(0.8f);
        Shoot(into, text("penalty-", kick, "-before"));
        hands.Kick();
        Shoot(into, text("penalty-", kick, "-struck"));
        bench.Run(1);
        Shoot(into, text("penalty-", kick, "-after"));
        // The controls of the next round belong to a new kick, so this one has to be over first.
        hands.AwaitNextKick();
    }
}

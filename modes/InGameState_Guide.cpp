// The guide through the controls: five lessons, each of which waits in a new player's training for its moment.
#include "community/chat/ExpressoManager.hpp"
#include "engine/render/lens.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/CameraManager_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "monetisation/AdsManager_Script.hpp"

// Leads a player through the pass button, the tapped pass, the steal, the curled shot and the
// bubble, in that order, within the coroutine Klik_Help_ControlMode. For each lesson it waits for
// a fitting moment in live play, calls a Teach function that shows the panel, and then polls until
// a result flag is set or, for the steal, until the ball has an owner. Close takes down whatever
// is shown and gives up lessonHold, the one hold on the game's speed that the lessons share. The
// normal end and the skip button both leave through LeavePlayerToHimself and EndControlGuide.
#define LESSON(name) FIELD(name).FIELD(name##_Title).FIELD(name##_Content)
// Each LESSON exposes three fields: the panel, and the _Title and _Content texts that
// Update_UIText fills.
static auto guideExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .LESSON(HelpContentPassingButton)
        .LESSON(HelpContentPassingTap)
        .LESSON(HelpContentStyle)
        .LESSON(HelpContentSteal)
        .LESSON(HelpContentKickBanana)
        .LESSON(HelpContentExpresso)
        .FIELD(parentTrainingHelper_Skip)
        .FIELD(popupControlModeHelp)
        .FIELD(lessonKey)
        .FIELD(isOnTrainingGuideBeforeMatch_Started)
        .HANDLER(AnswerLessonByKey)
        .HANDLER(Klik_Training_HelperSkip);
#undef LESSON

namespace {
namespace lesson {
using Match = InGameState_Script;

constexpr float kAfterPass_s = 2.5f, kAfterTap_s = 1, kAfterLesson_s = 5.1f, kBubbleExplained_s = 2.1f, kBlink_s = 0.1f;
constexpr float kSlowBall_mps = 8, kCurlFrom_m = 18;
constexpr SquaredDistance kAwayFromBall = rootOf(10);   // 3.2 m

// ---- the moments that they wait for

/// The emblem of a missed shot would stand still over a lesson.
bool IsLive(const Match& match) {
    // Asks for exactly normal speed, so that no lesson begins in slow motion or during a pause.
    return Clock::scale == 1 && match.state == InGameState::PLAYING && !match.popupSplashInGame->activeSelf();
}

bool HasSettledCarrier(const Match& match, const Sphere& ball) {
    // A loose ball has no owner, hence the null check before his states are asked.
    const auto carrier = ball.getOwnerScript();
    return carrier && (carrier->isOnRestingState() || carrier->isOnRunningState()) && IsLive(match);
}

bool UserCarries(const Match& match, const Sphere& ball) {
    // A settled carrier may be anyone's man; the ball's state narrows it down to the user's team.
    return HasSettledCarrier(match, ball) && match.sphereState == Match::SPHERE_STATE_HOLD_KITA;
}

bool IsBallLeftLying(const Match& match, const Sphere& ball) {
    const auto& man = ball.inputPlayerScript;
    // Nobody owns the ball, it rolls at 8 m/s or less, and the user's man stands still at a
    // distance: the steal is then still to be done.
    return !ball.getOwnerScript() && match.sphereState == Match::SPHERE_STATE_FREE && IsLive(match) &&
           ball.kecepatanBola <= kSlowBall_mps && man && man->distanceToBola >= kAwayFromBall &&
           man->isOnRestingState();
}

/// Ahead of the carrier, and further on when a team-mate stands there.
Vec3 SpotToPassTo(const MatchPitch& match) {
    // With the carrier at x 10, z 0 the first choice is x 15, z 5. A team-mate at x 16, z 7 is
    // less than 3 m off on both axes, so the spot moves on to x 15, z 12. Without a carrier the
    // ball's own place is the start.
    const auto carrier = match.sphere->getOwnerScript();
    const Vec3 from = carrier ? carrier->position() : match.sphere->position();
    const auto ahead = [from](float along_m) {
        // The clamps keep the spot within reach at the edges: from z 30 both distances end at z
        // 32.
        return Vec3{std::clamp(from.x + 5, -30.0f, 30.0f), from.y, std::clamp(from.z + along_m, -32.0f, 32.0f)};
    };
    const bool taken = std::ranges::any_of(match.playersScript, [spot = ahead(5)](const auto& man) {
        return std::abs(man->position().x - spot.x) < 3 && std::abs(man->position().z - spot.z) < 3;
    });
    return ahead(taken ? 12 : 5);
}

// ---- showing them

void ShowPad(const MatchPitch& match, bool attacking) {
    // The two pads are switched together, so that one goes on as the other goes off.
    match.inGameExtended->EnableGameControlKita(attacking);
    match.inGameExtended->EnableGameControlLawan(!attacking);
}

void Show(Match& match, const Ref<Object>& panel) {
    match.MoveInArr({panel, match.HelpPenandaLingkaranMerah, match.parentTrainingHelper_Skip});
}

/// The button moves with the window's size and with the pad's layout.
void KeepRingOnButton(Match& match, const std::vector<Ref<Object>>& byLayout) {
    // The list has one button for each pad layout, indexed by modeControlMode; at() throws if the
    // layout has no entry.
    match.PutRingAround(*byLayout.at(size_t(match.modeControlMode))->get<Widget>());
}

void ShowAtButton(Match& match, const Ref<Object>& panel, const std::vector<Ref<Object>>& byLayout) {
    // The ring is placed before it is shown, so that it does not appear at the last lesson's
    // button first.
    KeepRingOnButton(match, byLayout);
    Show(match, panel);
}

/// Whichever is shown; play goes on.
void Close(Match& match) {
    // Takes down all the panels without asking which is open, because EndControlGuide also calls
    // it between lessons.
    match.DisableArr({match.HelpContentPassingButton, match.HelpContentPassingTap, match.HelpContentStyle,
                      match.HelpContentSteal, match.HelpContentKickBanana, match.HelpContentExpresso,
                      match.HelpPenandaLingkaranMerah, match.parentTrainingHelper_Skip, match.lessonKey});
    match.lessonHold.release();
}

void TeachPassButton(Match& match) {
    match.lessonHold = match.slowTo(0);
    // Hides the assist, style, banana and instant buttons for the first lessons; TeachSteal brings
    // them back.
    match.EnableButtonExtra(false);
    ShowPad(match, true);
    ShowAtButton(match, match.HelpContentPassingButton, match.HelpPosisiPassingButtonArr);
    match.isHelp_WaitingForResponse_Passing_Button = true;
}

void TeachTappedPass(Match& match) {
    ShowPad(match, true);
    match.lessonHold = match.slowTo(0);
    // Chosen once, while the game stands. The ring marks this spot and AnswerLessonByKey passes to
    // it, so both agree.
    match.lessonSpot = SpotToPassTo(match);
    Show(match, match.HelpContentPassingTap);
    match.MoveInArr({match.lessonKey});
    match.isHelp_WaitingForResponse_Passing_Tap = true;
}

/// The camera still settles while the game stands.
void KeepRingOnSpot(Match& match) {
    const Vec3 pixel = CameraManager_Script::instance->CameraMainScript->toScreen(match.lessonSpot);
    match.PutRingAt({pixel.x, pixel.y});
}

void TeachSteal(Match& match) {
    // No hold is taken here, unlike in the other lessons: the ball has to be won in running play.
    ShowPad(match, false);
    match.EnableButtonExtra(true);
    ShowAtButton(match, match.HelpContentSteal, match.BtnStealArr);
    match.isHelp_WaitingForResponse_Steal = true;
}

void TeachCurledShot(Match& match) {
    ShowPad(match, true);
    // The last lesson waits for this flag, so a bubble from before this point does not set it off.
    match.isOnBubblePassingShow = false;
    match.lessonHold = match.slowTo(0);
    ShowAtButton(match, match.HelpContentKickBanana, match.BtnBananatArr);
    match.isHelp_WaitingForResponse_Kick_Banana = true;
}

/// From here on the camera keeps its eye and the ring on the man who calls.
void TeachBubble(Match& match) {
    AdsManager_Script::instance->HideBannerAll();
    CameraManager_Script::instance->CameraMain->lookAt(match.currentBubbleShown_Player->position());
    // The camera has just been turned to the caller, which is why the ring belongs in the middle
    // of the window.
    match.PutRingAt(Ui::size() * 0.5f);
    Show(match, match.HelpContentExpresso);
    match.MoveInArr({match.lessonKey});
    match.lessonHold = match.slowTo(0);
    match.isHelp_WaitingForResponse_Passing_Expresso = true;
}

void LeavePlayerToHimself(Match& match) {
    match.EndControlGuide();
    match.Klik_CameraMode_Show();
    AdsManager_Script::instance->HideBannerAll();
}
}   // namespace lesson
}   // namespace

// The lessons share one shape: wait for the moment, teach, follow the target frame by frame,
// close, pause. The pauses count real seconds, as most lessons hold the game's speed at 0.
Routine InGameState_Script::Klik_Help_ControlMode() {
    using namespace lesson;
    const auto userCarries = [this] { return UserCarries(*this, *sphere); };
    co_await Until([this] { return HasSettledCarrier(*this, *sphere); });
    co_await RealSeconds(0.1f);

    co_await Until(userCarries);
    TeachPassButton(*this);
    // Off, on, off, on at 0.1 s each. The last value has to be true, since the ring stays for the
    // rest of the lesson.
    for (const bool shown : {false, true, false, true}) {
        co_await RealSeconds(kBlink_s);
        HelpPenandaLingkaranMerah->setActive(shown);
    }
    for (; !isHelp_WaitingForResponse_Passing_Button_Result; co_await NextFrame())
        KeepRingOnButton(*this, HelpPosisiPassingButtonArr);
    Close(*this);
    co_await RealSeconds(kAfterPass_s);

    co_await Until(userCarries);
    TeachTappedPass(*this);
    for (; !isHelp_WaitingForResponse_Passing_Tap_Result; co_await NextFrame()) KeepRingOnSpot(*this);
    Close(*this);
    co_await RealSeconds(kAfterTap_s);

    co_await Until([this] { return IsBallLeftLying(*this, *sphere); });
    TeachSteal(*this);
    // Ends as soon as anyone has the ball, an opponent included.
    for (; !sphere->getOwnerScript(); co_await NextFrame()) KeepRingOnButton(*this, BtnStealArr);
    Close(*this);
    co_await RealSeconds(kAfterLesson_s);

    co_await Until([this] { return UserCarries(*this, *sphere) && sphere->position().z > kCurlFrom_m; });
    TeachCurledShot(*this);
    for (; !isHelp_WaitingForResponse_Kick_Banana_Result; co_await NextFrame()) KeepRingOnButton(*this, BtnBananatArr);
    Close(*this);
    co_await RealSeconds(kAfterLesson_s);

    co_await Until([this] { return isOnBubblePassingShow && currentBubbleShown && IsLive(*this); });
    TeachBubble(*this);
    const auto tapped = [this] { return isHelp_WaitingForResponse_Passing_Expresso_Result; };
    (void)co_await Until(tapped, kBubbleExplained_s);
    // Reached by the tap or after 2.1 s, whichever comes first. Only the panel goes; ring, key and
    // hold stay until the tap.
    DisableArr({HelpContentExpresso});
    co_await Until(tapped);
    // Has to stay the last statement, because it ends guideRun.
    LeavePlayerToHimself(*this);
}

void InGameState_Script::EndControlGuide() {
    // Without a running guide nothing is touched, so LeavePlayerToHimself can call this in either
    // case.
    if (!guideRun.running()) return;
    // The run ends before the screen is cleared, or it could go on to open its next lesson.
    guideRun.end();
    lesson::Close(*this);
    DisableArr({popupControlModeHelp});
    isOnTrainingGuideBeforeMatch_Started = false;
    isHelp_WaitingForResponse_Passing_Expresso = false;   // or the camera would turn to every bubble
    SetTrainingGUIEnable(false);
    // A skip during the first two lessons would otherwise leave the pad without the buttons that
    // TeachPassButton hid.
    EnableButtonExtra(true);
}

void InGameState_Script::Klik_Training_HelperSkip() {
    // The first press finds 0 and skips the guide; later ones find 1 and only release the hold.
    if (std::exchange(trainingHelperSkipStep, 1) != 0) return lessonHold.release();
    isOnTrainingGuideBeforeMatch = false;
    lesson::LeavePlayerToHimself(*this);
}

void InGameState_Script::AnswerLessonByKey() {
    // The key is shown in two lessons, the tapped pass and the bubble; this flag tells which one
    // it answers.
    if (isHelp_WaitingForResponse_Passing_Tap) SetSasaranBaru(lessonSpot);
    else ExpressoManager::instance->Klik_Small_FromBubbleTap();
}

void InGameState_Script::Update_UIText() {
    // A lesson added to the LESSON list needs its two rows here as well.
    const std::pair<Ref<Text>, std::string_view> texts[] = {
        {HelpContentPassingButton_Title, "HELP_TEKNIK_PASSING_TITLE_1"},
        {HelpContentPassingButton_Content, "HELP_TEKNIK_PASSING_CONTENT_1"},
        {HelpContentPassingTap_Title, "HELP_TEKNIK_PASSING_TITLE_2"},
        {HelpContentPassingTap_Content, "HELP_TEKNIK_PASSING_CONTENT_2"},
        {HelpContentStyle_Title, "HELP_TEKNIK_STYLE_TITLE"},
        {HelpContentStyle_Content, "HELP_TEKNIK_STYLE_CONTENT"},
        {HelpContentSteal_Title, "STEAL_BALL_TITLE"},
        {HelpContentSteal_Content, "STEAL_BALL_INFO"},
        {HelpContentKickBanana_Title, "HELP_TEKNIK_BANANA_TITLE"},
        {HelpContentKickBanana_Content, "HELP_TEKNIK_BANANA_CONTENT"},
        {HelpContentExpresso_Title, "HELP_EXPRESSO_TITLE"},
        {HelpContentExpresso_Content, "HELP_EXPRESSO_CONTENT"},
    };
    for (const auto& [widget, key] : texts) widget->translate(key);
}

// ---- the red ring, which rests in the middle of the window

void InGameState_Script::PutRingAt(Vec2 pixel) {
    Widget& ring = *HelpPenandaLingkaranMerah->get<Widget>();
    // The offset from the window's middle in unscaled units: in a window of 1920 by 1080 at scale
    // 2, pixel (1160, 440) gives (100, -50).
    const Vec2 way = (pixel - Ui::size() * 0.5f) * (1 / Ui::scale());
    ring.stay();
    ring.set("dx", text(way.x));
    ring.set("dy", text(way.y));
}

void InGameState_Script::PutRingAround(const Widget& target) { PutRingAt(target.placeOnScreen().centre()); }

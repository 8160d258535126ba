/*
 * Chooses the pictures for the sheets over the four stands and runs their show. The load methods
 * give a layout of ours and theirs, LayOut turns it into a texture for each stand, and
 * ApplyToKoreo puts these on the sheets. The show is a small state machine: Begin sets it to its
 * start, and onUpdate takes it through scroll, hold and finale. After that CountDownToHide takes
 * the sheets away and tells the crowd so. Both parts share stands and tipeKoreo, and koreoLogo
 * must hold its four sheets in the order of StandName.
 */
#include "cosmetics/KoreoManager_Script.hpp"

#include "content/BundleManager_Script.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassRuntime.hpp"
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/device/machine.hpp"
#include "engine/render/surface.hpp"
#include "engine/ui/picture.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/presentation/CameraManager_Script.hpp"
#include "scenery/stadium/crowd_mood.hpp"

namespace {

constexpr Vec2 kKoreoRate{0, -0.05f}, kKoreoBegins{0, 0.5f};
constexpr float kKoreoHeld_s = 18, kKoreoLongerAtGoal_s = 12, kKoreoLonger_s = 2, kKoreoPreviewFinale_s = 5;
// StopKoreoForce starts the count at 10, already past the limit of 9, so the next countdown hides
// the sheets. The second value has to stay the larger one.
constexpr float kKoreoStays_s = 9, kKoreoGoneAtOnce_s = 10;
constexpr float kKoreoOpeningSpeed = 3, kKoreoHoldSpeedWhenWeak = 3;
constexpr int kKoreoFullLengthFrom_MB = 2000;

Ref<BundleTeam> RecordOfSupporters(bool ours) {
    const ClassRuntime& runtime = *ClassRuntime::instance;
    if (const Ref<BundleTeam>& set = ours ? runtime.teamBundleKita : runtime.teamBundleLawan) return set;
    const auto& teams = BundleManager_Script::instance->mapTeam;
    const auto found = teams.find(ours ? runtime.teamKitaId : runtime.teamLawanId);
    return found != teams.end() ? found->second : nullptr;
}

bool IsGoalCelebrated() { return InGameState_Script::instance->state == InGameState::GOAL; }

/// A sheet shows one half of a team's picture at a time, but the whole of the player's own, side by side.
Vec2 RepeatOfOwnPicture(const std::string& file) {
    // A picture of 1024 by 512 gives 2 * 512 / 1024 = 1, a square one 2. A file whose size cannot
    // be read counts as square.
    const auto size = imageSize(file);
    return {size ? 2 * float(size->height) / float(size->width) : 2, 2};
}

/// The smallest stadium's stands are half as deep as a sheet.
Pose OnSmallStand(Pose sheet) {
    constexpr float kNearer_m = 3.4f, kHeight_m = 4.1f;
    // The ground position is scaled towards the origin, so a sheet moves straight inwards: at 34 m
    // the factor is 1 - 3.4 / 34 = 0.9, which leaves 30.6 m. Height is taken out first, or it
    // would count in the distance.
    const Vec3 outwards = atHeight(sheet.position, 0);
    sheet.position = atHeight(outwards * (1 - kNearer_m / distance(outwards, Vec3{})), kHeight_m);
    sheet.scale = {kSmallSheets, kSmallSheets, kSmallSheets};
    return sheet;
}

void FitToStands(KoreoManager_Script& koreo) {
    const bool small = StadiumManager_Script::instance->IsSmallestShown();
    for (size_t i = 0; i < koreo.stands.size(); ++i) {
        Object& sheet = koreo.koreoLogo[i]->object();
        auto& full = koreo.stands[i].onFullStand;
        // Recorded once, before the first move. This function runs in each frame while the sheets
        // are shown, and a fresh reading would shift a shifted sheet inwards again.
        if (!full) full = sheet.pose();
        sheet.placeLocal(small ? OnSmallStand(*full) : *full);
    }
}

/// A sheet changes from one half of its picture to the other. It rests before and after, and is quick in between: on
/// the way its words are cut.
Vec2 Pulled(Vec2 offset) {
    constexpr float kWay = 0.5f, kRests = 0.16f;
    return {offset.x, kWay * smooth(kRests, kWay - kRests, offset.y)};
}

}   // namespace

// ---- whose pictures

void KoreoManager_Script::ResetLoadState() {
    loadLoadIsKita = false;
    loadLoadIsKitaPrev = loadLoadIsLawanPrev = -1;
    StopKoreoForce();
}

// Does nothing while ours already lie on all four, which also leaves a running show alone. The
// textures chosen here are kept, because the loads for the two halves only rearrange them.
void KoreoManager_Script::LoadOnStartGame() {
    if (IsOursOnAllFour()) return;
    selectedTextureKita = TextureOf(kOurs);
    selectedTextureLawan = TextureOf(kTheirs);
    LayOut({kOurs, kTheirs, kTheirs, kOurs}, selectedTextureLawan, kOurs);
    RememberOurs(false);
    StopKoreoForce();
}

// Uses the textures that an earlier load has chosen and, unlike LoadOnStartGame, lets a running
// show go on.
void KoreoManager_Script::LoadOnBabakPertama() {
    LayOut({kTheirs, kOurs, kOurs, kTheirs}, selectedTextureLawan, kOurs);
    RememberOurs(false);
}

void KoreoManager_Script::LoadOnBabakKedua() {
    LayOut({kOurs, kTheirs, kOurs, kTheirs}, selectedTextureLawan, kOurs);
    RememberOurs(false);
}

void KoreoManager_Script::LoadOnKitaMenang() {
    if (IsOursOnAllFour()) return;
    selectedTextureKita = TextureOf(kOurs);
    LayOut({kOurs, kOurs, kOurs, kOurs}, selectedTextureLawan, kOurs);
    RememberOurs(true);
    StopKoreoForce();
}

void KoreoManager_Script::LoadOnLawanMenang() {
    const int opponent = ClassRuntime::instance->teamLawanId;
    if (!loadLoadIsKita && loadLoadIsLawanPrev == opponent) return;
    LayOut({kTheirs, kTheirs, kTheirs, kTheirs}, TextureOf(kTheirs), kTheirs);
    loadLoadIsKita = false;
    loadLoadIsLawanPrev = opponent;
    StopKoreoForce();
}

// The team is compared too: after a change of team the flag alone would keep the former team's
// pictures up.
bool KoreoManager_Script::IsOursOnAllFour() const {
    return loadLoadIsKita && loadLoadIsKitaPrev == ClassRuntime::instance->teamKitaId;
}

void KoreoManager_Script::RememberOurs(bool onAllFour) {
    loadLoadIsKita = onAllFour;
    loadLoadIsKitaPrev = ClassRuntime::instance->teamKitaId;
}

std::string KoreoManager_Script::TextureOf(Team team) const {
    const Ref<BundleTeam> record = RecordOfSupporters(team == kOurs);
    const PicturePtr picture = record ? record->GetKoreoSprite() : nullptr;
    return picture && !picture->path.empty() ? picture->path : koreoDefault;
}

/// `lead`: the team whose way of scrolling counts.
void KoreoManager_Script::LayOut(const Layout& layout, const std::string& theirs, Team lead) {
    for (size_t i = 0; i < stands.size(); ++i) {
        const std::string& teams = layout[i] == kOurs ? selectedTextureKita : theirs;
        // The player's own picture wins over every layout, so its stand shows it whichever team
        // the layout names there.
        stands[i].texture = stands[i].customTexture.empty() ? teams : stands[i].customTexture;
    }
    const Ref<BundleTeam> record = RecordOfSupporters(lead == kOurs);
    tipeKoreo = record ? record->koreo_tipe : KOREO_NORMAL;
    ApplyToKoreo();
}

void KoreoManager_Script::ApplyToKoreo() {
    if (koreoLogo.empty()) return;
    for (size_t i = 0; i < stands.size(); ++i) {
        const Stand& stand = stands[i];
        if (stand.texture.empty()) continue;
        koreoLogo[i]->picture = stand.texture;
        koreoLogo[i]->repeat = stand.texture == stand.customTexture ? RepeatOfOwnPicture(stand.texture) : Vec2{1, 1};
    }
    koreoLogo[kLeft]->object().setActive(showHideBendera1 == 1);
    koreoLogo[kRight]->object().setActive(showHideBendera2 == 1);
}

// ---- motion

void KoreoManager_Script::Klik_Animate() {
    if (isAnimateLogo) {
        logLine("Klik_Animate Cancelled");
        return StopKoreoForce();
    }
    Begin();
    // Set after Begin, which clears it. The hold becomes 18 + 2 = 20 s, or 18 + 12 = 30 s when the
    // show starts during a goal celebration.
    additionalTimeOnGoal = IsGoalCelebrated() ? kKoreoLongerAtGoal_s : kKoreoLonger_s;
    logLine("Klik_Animate Started");
}

void KoreoManager_Script::Klik_Animate_OnStartup() {
    logLine("Klik_Animate_OnStartup");
    Klik_Animate();
    // This too must follow the start, since Begin puts the factor back to 1.
    pengaliKecepatan = kKoreoOpeningSpeed;
}

// Hides nothing itself: the next countdown in onUpdate finds the count past its limit and takes
// the sheets away.
void KoreoManager_Script::StopKoreoForce() {
    isAnimateLogo = false;
    isStopAnimation = true;
    timeToStopAnimation = kKoreoGoneAtOnce_s;
}

/// Nothing of an earlier run or preview is left over.
void KoreoManager_Script::Begin() {
    koreoAnimateStep = kStepStart;
    pengaliKecepatan = 1;
    uvAnimateRateKoreo = kKoreoRate;
    posisiKameraLast.reset();
    additionalTimeOnGoal = koreoAnimateRotateTime = timeToStopAnimation = timeToPreview = 0;
    isStopAnimation = isPreview = false;
    isAnimateLogo = true;
    ShowSheets();
}

void KoreoManager_Script::ShowSheets() {
    FitToStands(*this);
    koreoOnStadium->setActive(true);
    crowdMood.holdsSheets = true;
}

void KoreoManager_Script::onUpdate() {
    if (std::exchange(isLoadingLogo, false)) reloading.restart(LoadLogo());
    if (koreoOnStadium && koreoOnStadium->active()) FitToStands(*this);   // the player may have chosen another stadium
    const float dt_s = isPreview ? Clock::realDelta : Clock::delta;       // the match stands still under its menu
    if (!isAnimateLogo) return CountDownToHide(dt_s);
    // The start step lasts one frame. It puts the offsets at their beginning, and the scroll sets
    // out from there in the next frame.
    if (koreoAnimateStep == kStepStart) {
        ShowSheets();
        koreoAnimateStep = kStepShow;
        Resete();
    } else if (koreoAnimateStep == kStepShow) {
        ScrollOrHold(dt_s);
    } else {
        RunFinale();
    }
}

// The two offsets start at opposite ends, 0.5 and 0, and ScrollOrHold moves them by equal amounts
// in opposite directions, so their sum stays 0.5. With KOREO_DUO the long and the short stands
// thus swap halves.
void KoreoManager_Script::Resete() {
    uvOffsetKoreoNormal = kKoreoBegins;
    uvOffsetKoreoDuo = {};
    SlideSheets();
}

void KoreoManager_Script::SlideSheets() {
    koreoLogo[kFront]->offset = koreoLogo[kBack]->offset = Pulled(uvOffsetKoreoNormal);
    koreoLogo[kLeft]->offset = koreoLogo[kRight]->offset =
        Pulled(tipeKoreo == KOREO_DUO ? uvOffsetKoreoDuo : uvOffsetKoreoNormal);
    // The player's own picture comes to rest whole, on whichever stand it lies.
    for (const StandName side : {kLeft, kRight})
        if (!stands[side].customTexture.empty()) koreoLogo[side]->offset = Pulled(uvOffsetKoreoNormal);
}

void KoreoManager_Script::ScrollOrHold(float dt_s) {
    // Below 2000 MB the show is shorter: it scrolls at 0.15 instead of 0.05 a second, and the hold
    // counts three seconds for one, so 20 s pass in about 6.7.
    const bool weak = Machine::memory_MB() < kKoreoFullLengthFrom_MB;
    // Scrolls until the offset falls below 0, which from 0.5 at 0.05 a second takes 10 s. From
    // then on this branch is closed and the hold begins.
    if (uvOffsetKoreoNormal.y >= 0) {
        const Vec2 way = (weak ? uvAnimateRateKoreoFaster : uvAnimateRateKoreo) * (dt_s * pengaliKecepatan);
        uvOffsetKoreoNormal = uvOffsetKoreoNormal + way;
        uvOffsetKoreoDuo = uvOffsetKoreoDuo - way;
        return SlideSheets();
    }
    koreoAnimateRotateTime += weak ? kKoreoHoldSpeedWhenWeak * dt_s : dt_s;
    if (koreoAnimateRotateTime <= additionalTimeOnGoal + kKoreoHeld_s) return;
    timeToPreview = 0;
    koreoAnimateStep = kStepFinale;
    logLine("Koreo Done");
}

void KoreoManager_Script::RunFinale() {
    if (posisiKameraLast) CameraManager_Script::instance->CameraMain->place(*posisiKameraLast);
    // A preview's finale lasts 5 s of real time, a match's until the celebration is over, so
    // without a goal it ends in its first frame. The preview's timer advances inside this
    // condition.
    if (isPreview ? (timeToPreview += Clock::realDelta) <= kKoreoPreviewFinale_s : IsGoalCelebrated()) return;
    StopKoreoForce();
    // Must come after StopKoreoForce, to undo its 10: from 0 the sheets stay for another 9 s.
    timeToStopAnimation = 0;
}

void KoreoManager_Script::CountDownToHide(float dt_s) {
    // Time is added only while isStopAnimation is set. Once the sheets are hidden the flag is off,
    // and each later frame returns here.
    if (!isStopAnimation || (timeToStopAnimation += dt_s) <= kKoreoStays_s) return;
    isStopAnimation = false;
    timeToStopAnimation = 0;
    koreoOnStadium->setActive(false);
    crowdMood.holdsSheets = false;
}

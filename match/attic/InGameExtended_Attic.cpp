/*
 * Sets up team shapes and test layouts, and drives parts of the challenge screens for the
 * InGameExtended that this object is part of. Shape methods read marks or authored places and move
 * men or store corrected offsets. Challenge methods set a mode or draw dots and then hand over to
 * the controller. The routines wait in game time between their steps, and the connection status
 * they share is static, hence common to every instance.
 */
#include <algorithm>

#include "backend/client/FirebaseManagement.hpp"
#include "engine/ui/widgets.hpp"
#include "match/tactics/Tactics.hpp"
#include "modes/ChallengeLevel_Script.hpp"
#include "modes/ChallengeModelManager.hpp"
#include "modes/ClassChallengeBarvekResult.hpp"

static auto extendedAtticExposed =
    Exposed<InGameExtended>("InGameExtended")
        .FIELD(pathHindarParent)
        .FIELD(pathHindarArr)
        .FIELD(pathHindarKitaParent)
        .FIELD(pathHindarKitaArr)
        .FIELD(posisiFormasiTestControlling)
        .FIELD(challengeRendererParent)
        .FIELD(challengeScoreDotsParent)
        .FIELD(efekTanganKanan)
        .HANDLER(ATestPlacePosisiFormasiTestControlling)
        .HANDLER(Klik_Challenge_Latihan)
        .HANDLER(Klik_Challenge_Video_Replay)
        .HANDLER(Klik_RefreshChallengeBarvekResult)
        .HANDLER(testDotsInit);

// Valid only while this object is the base part of an InGameExtended, since the cast checks
// nothing.
InGameExtended& ExtendedAttic::extended() { return static_cast<InGameExtended&>(*this); }
const InGameExtended& ExtendedAttic::extended() const { return static_cast<const InGameExtended&>(*this); }

// ---- team shape

void ExtendedAttic::ResetFormasiOnGoalKick() {
    // The marks must be reset first, because the loop below copies their positions into the men.
    // The offsets have opposite signs as the teams face opposite ways along z.
    extended().ResetFormasiSeranganKita(10);
    extended().ResetFormasiSeranganLawan(-10);
    extended().inGame->ForEachMan([this](Player_Script& man) {
        const auto& marks = man.isPlayerKita ? extended().formasiKitaSeranganArr : extended().formasiLawanSeranganArr;
        // A man's number is his index into the marks, so each array needs an entry for every
        // number in play.
        man.initialPosition = marks[man.no]->position();
        man.ChangePlayerState(Player_State::GO_ORIGIN);
    });
}

// Finds the z range of a formation and limits the offset so that the shifted set stays within 50
// either side of the centre. The set must not be empty, and its range must not exceed 100, or the
// clamp's bounds would cross.
static void MeasureDepth(const std::vector<Vec3>& authored, float offset, float& least, float& most, float& corrected) {
    constexpr float kDeepest = 50;
    const auto [back, front] = std::ranges::minmax(authored, {}, &Vec3::z);
    least = back.z;
    most = front.z;
    // For men from z = -40 to 20 the bounds are -10 and 30, so an offset of 35 becomes 30 and one
    // of 12 stays.
    corrected = std::clamp(offset, -kDeepest - least, kDeepest - most);
}

void ExtendedAttic::UpdateTerkiriDanTerkananKita(float zDist) {
    MeasureDepth(extended().formasiKitaResetSeranganArr, zDist, terkiriKita, terkananKita, zDistUpdatedKita);
}

void ExtendedAttic::UpdateTerkiriDanTerkananLawan(float zDist) {
    MeasureDepth(extended().formasiLawanResetSeranganArr, zDist, terkiriLawan, terkananLawan, zDistUpdatedLawan);
}

void ExtendedAttic::clearPosisiKickOffPemain(std::string_view tag) {
    constexpr float kClearance = 5;
    for (const auto& man : TeamTagged(*extended().inGame, tag)) {
        Vec3 place = man->position();
        // The user's half is negative z. His man at z = 2 goes to -5, while one at -12 stays where
        // he is.
        place.z = man->isPlayerKita ? std::min(place.z, -kClearance) : std::max(place.z, kClearance);
        man->object().place(place);
    }
}

std::vector<PlayerInfo> ExtendedAttic::GetOrderedPlayerByFreeNum(std::string_view tag) const {
    std::vector<PlayerInfo> rows = extended().GetOrderedPlayerByDistanceToBola(tag);
    // The trigger value decides and the number breaks ties, so the order by distance in which the
    // rows arrive is lost.
    std::ranges::sort(rows, {}, [](const PlayerInfo& row) { return std::pair(row.valueable_posisi_trigger, row.no); });
    return rows;
}

void ExtendedAttic::PlacePemainPinggirLapangan() {
    constexpr int kInARow = 6;
    for (int no = 0; no < kOutfieldPlayers; ++no) {
        // Six men stand 12 apart from x = -30 to 30, and later numbers form a second row nearer
        // the halfway line. Number 7 gets x = -18 and depth 25.
        const float x = -30 + 12.0f * (no % kInARow), depth = no < kInARow ? 35 : 25;
        extended().inGame->players[no]->place({x, 0, -depth});
        extended().inGame->oponents[no]->place({x, 0, depth});
    }
}

void ExtendedAttic::ATestPlacePosisiFormasiTestControlling() {
    // This has to come first, as it moves man 3 as well and would undo his placing below.
    PlacePemainPinggirLapangan();
    Sphere& ball = *extended().sphere;
    ball.Free();
    ball.setKinematic(false);
    // Entry 0 is the ball's place and entry 1 the man's; at() throws if the list is shorter.
    ball.rgBody->place(posisiFormasiTestControlling.at(0)->position());
    extended().inGame->players[3]->place(posisiFormasiTestControlling.at(1)->position());
}

// ---- challenges

void ExtendedAttic::Klik_Challenge_Latihan() {
    extended().challengeGameId = InGameExtended::CHALLENGE_MODE_BARVEK;
    extended().Klik_Challenge_Open();
}

void ExtendedAttic::DrawSimulasiPath(std::span<const Vec3> listData) {
    const auto& dots = extended().challengeRenderArr;
    // The number of dots sets the limit: surplus dots are hidden, and points beyond the last dot
    // are not drawn. With 5 points and 20 dots, dots 0 to 4 show.
    for (size_t i = 0; i < dots.size(); ++i) {
        dots[i]->object().setActive(i < listData.size());
        if (i >= listData.size()) continue;
        dots[i]->object().place(listData[i]);
        dots[i]->index = int(i);
    }
}

void ExtendedAttic::EnableEfekTanganKanan(bool val) {
    // exchange stores the new value and returns the old one, so the object is touched only on a
    // change. A first call with false does nothing.
    if (std::exchange(efekTanganKanan_Val, val) != val) efekTanganKanan->setActive(val);
}

void ExtendedAttic::MoveInArr(std::span<const Ref<Popup>> arrKomponen) {
    for (const auto& panel : arrKomponen)
        if (panel) panel->open();
}

void ExtendedAttic::testDotsInit() {
    extended().InitKesempatanDots(testDotsInitCounter);
    // The counter runs 0, 1, 2 up to 10 and then back to 1, so 0 is used only for the first row.
    testDotsInitCounter = testDotsInitCounter % 10 + 1;
}

void ExtendedAttic::PopulateModelManager(int mode) { extended().modelManager->InitAll(mode); }
void ExtendedAttic::Klik_Challenge_Video_Replay() { extended().inGame->Klik_Challenge_Video_Play_Last(); }

Routine ExtendedAttic::AnimateSkorNambah() { return AnimateSkorNambahWin(50); }

Routine ExtendedAttic::AnimateSkorNambahWin(int skor) {
    constexpr int kPointsAtOnce = 3;
    co_await GameSeconds(0.1f);
    // Only the caption counts here, while challengeSkor keeps its old value as the base. For 50
    // points the loop shows 0, 3, and so on to 48, which is 17 steps or about 1.2 s.
    for (int counted = 0; counted < skor; counted += kPointsAtOnce) {
        extended().challengeResultLawanText->text(text(extended().challengeSkor + counted));
        co_await GameSeconds(0.07f);
    }
    // Adds the points once and shows the exact total, which steps of three can miss. A routine
    // stopped before this leaves the score unchanged.
    extended().challengeResultLawanText->text(text(extended().challengeSkor += skor));
}

// ---- the bicycle kick's board

Routine ExtendedAttic::SendChallengeBarvekResultSuper(int level, int score) {
    co_await GameSeconds(0.1f);
    FirebaseManagement::instance->SendChallengeBarvekSuper(BicycleResultOfNow(level, score));
    // The send itself is not awaited; this fixed pause only keeps the routine running, whatever
    // the outcome.
    co_await GameSeconds(3.1f);
}

Routine ExtendedAttic::reinitChallengeBarvekFirebaseStatusCheckControl() {
    co_await GameSeconds(10);
    // Only a status still pending becomes a timeout, so a result that came during the ten seconds
    // is kept.
    if (reinitChallengeBarvekFirebaseStatus == 0) reinitChallengeBarvekFirebaseStatus = -1;
}

bool ExtendedAttic::reinitChallengeBarvekFirebaseStatusCheck() { return reinitChallengeBarvekFirebaseStatus != 0; }

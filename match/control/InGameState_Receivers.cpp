// Which team-mate should get the ball, and what is remembered and marked of the pass under way.
#include "core/Utiliti.hpp"
#include "match/player/KickParts.hpp"

static auto receiversExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(sasaranPassingKita)
        .FIELD(sasaranPassingLawan)
        .FIELD(sasaranPassOvalKita)
        .FIELD(sasaranPassOvalLawan)
        .FIELD(sasaranShootingKita)
        .FIELD(objectTester);

// ---- the lines of a team

void InGameState_Script::initRole(std::string_view tag, std::string_view formasi) {
    const bool kita = tag == tags::kPlayerKita;
    const Team& team = TeamOf(*this, kita);
    const std::array lines = kita ? std::array{&roleDefenderKita, &roleMiddleKita, &roleAttackerKita}
                                  : std::array{&roleDefenderLawan, &roleMiddleLawan, &roleAttackerLawan};
    // A formation that cannot be split leaves no counts, so the loop does not run and lines and
    // types stay as they were.
    const auto counts = Utiliti::splitToIntArr(formasi, "-").value_or(std::vector<int>());
    int no = 0;
    for (size_t line = 0; line < std::min(counts.size(), lines.size()); ++line) {
        lines[line]->clear();
        // The numbers run on from line to line: "4-3-3" puts 0 to 3 in the first, 4 to 6 in the
        // second and 7 to 9 in the third. The test against kOutfieldPlayers keeps team[no] in
        // range when the counts add up to more than there are men.
        for (int left = counts[line]; left > 0 && no < kOutfieldPlayers; --left, ++no) {
            team[no]->PlayerIdentity::type = arrType[line];
            lines[line]->push_back(no);
        }
    }
}

// ---- receivers

/// Of those who fit, the passer apart, the one nearest to the goal he attacks; -1 when none fits.
template <class Fits>
static int FurthestForward(const Team& team, int passer, Fits fits) {
    // The comparison is strict, so of two men equally near to the goal the one who comes first in
    // the team is kept.
    const Player_Script* best = nullptr;
    for (const auto& man : team)
        if (man->no != passer && fits(*man) && (!best || man->distanceToGawangLawan < best->distanceToGawangLawan))
            best = man.get();
    return best ? best->no : -1;
}

/// The same within reach of a pass, then of a long one, then anywhere.
static int FurthestForwardInReach(const Team& team, int passer) {
    // The reaches are tried from the shortest, so a man 20 m from the ball is taken before one 28
    // m away, even if the second stands nearer to the goal. The infinite last reach takes in
    // everyone else, however far from the ball.
    for (const SquaredDistance reach : {25_m, 30_m, rootOf(INFINITY)})
        if (const int found =
                FurthestForward(team, passer, [&](const Player_Script& man) { return man.distanceToBola < reach; });
            found >= 0)
            return found;
    return -1;
}

// Draws one of at most three men: the first two resting ones, counted from the highest number
// down, and the foremost of the others. The result is therefore not the same from call to call,
// and is -1 when nobody fits.
int InGameState_Script::GetSasaranPassingMode2(std::string_view tag, int no) const {
    constexpr size_t kRestingCandidates = 2;
    const Team& team = TeamTagged(*this, tag);
    std::vector<int> candidates;
    const Player_Script* foremost = nullptr;
    for (int place = kOutfieldPlayers - 1; place > 0; --place) {   // never number 0, who stays back
        const Player_Script& man = *team[place];
        // A man with anything in mapTriggerLain does not count as free and is passed over, as is
        // the passer.
        if (man.no == no || !man.mapTriggerLain.empty()) continue;
        // Once two resting men are in, a third falls through to the next branch and competes for
        // the place of the foremost man like anybody else.
        if (man.state == Player_Script::RESTING && candidates.size() < kRestingCandidates) candidates.push_back(man.no);
        else if (!foremost || man.distanceToGawangLawan < foremost->distanceToGawangLawan) foremost = &man;
    }
    if (foremost) candidates.push_back(foremost->no);
    return candidates.empty() ? -1 : chance.pick(candidates);
}

// With the passer beyond z = 25 it looks for a man before the goal, band by band; from elsewhere,
// or when the bands are empty, it falls back on the search by reach, which sets no least distance
// from the ball.
int InGameState_Script::GetPlayerTerdekatGawangLawan(int no) const {
    /// Before the goal, widening: the first with a man in it wins.
    constexpr struct {
        // A man at z = 32, x = 4 and 7 m from the ball fails the first band, which wants more than
        // 10 m, and is found by the second. The order matters: a later band admits men whom an
        // earlier one refuses.
        float beyond_z, halfWidth_m;
        SquaredDistance fromBall;
    } kBands[] = {{30, 10, 10_m}, {30, 10, 5_m}, {25, 15, 5_m}, {25, 20, 5_m}};
    // The number is tested first because it is used as an index right after.
    if (kicks::IsNumber(no) && playersScript[no]->position().z > 25)
        for (const auto& band : kBands) {
            const int found = FurthestForward(playersScript, no, [&](const Player_Script& man) {
                return man.position().z > band.beyond_z && std::abs(man.position().x) <= band.halfWidth_m &&
                       man.distanceToBola > band.fromBall;
            });
            if (found >= 0) return found;
        }
    return FurthestForwardInReach(playersScript, no);
}

/// Any other of the computer's men in the user's box, rather one who stands well to the side of the passer.
static int DrawManInBox(const Team& team, const Player_Script& passer) {
    // The box here is z below -35 and x within 16 m of the middle. With the passer at x = 8, a man
    // at x = 5 is only in inBox, while one at x = -3 is 11 m across and goes into both lists; the
    // draw is then made from across alone.
    std::vector<int> inBox, across;
    for (const auto& man : team) {
        const Vec3 at = man->position();
        if (man->no == passer.no || at.z >= -35 || std::abs(at.x) > 16) continue;
        inBox.push_back(man->no);
        if (std::abs(at.x - passer.position().x) > 6) across.push_back(man->no);
    }
    if (!inBox.empty()) return chance.pick(across.empty() ? inBox : across);
    // Nobody is in the box: any team-mate will do, and the foremost is taken without a draw.
    return FurthestForward(team, passer.no, [](const Player_Script&) { return true; });
}

// The counterpart for the computer's team, whose attack runs towards negative z. Here a number
// that is no man's gives -1 at once.
int InGameState_Script::GetPlayerTerdekatGawangKita(int no) const {
    if (!kicks::IsNumber(no)) return -1;
    if (oponentsScript[no]->position().z < -35) return DrawManInBox(oponentsScript, *oponentsScript[no]);
    // Outside the box the first choice is a man within 25 m of the ball and more than 6 m from the
    // keeper he attacks. If there is none, the search by reach drops the condition about the
    // keeper.
    const int clearOfKeeper = FurthestForward(oponentsScript, no, [](const Player_Script& man) {
        return man.distanceToBola < 25_m && man.distanceToKiperLawan > 6_m;
    });
    return clearOfKeeper >= 0 ? clearOfKeeper : FurthestForwardInReach(oponentsScript, no);
}

// There is no limit on the distance from the ball and no wider second search, so -1 is a normal
// answer when no other man is that far forward. The number is only compared, never used as an
// index.
int InGameState_Script::GetOponentTerdekatGawangKita(int no) const {
    constexpr SquaredDistance kFinalThird = rootOf(1000);   // 31.6 m
    return FurthestForward(
        oponentsScript, no, [&](const Player_Script& man) { return man.distanceToGawangLawan < kFinalThird; });
}

// Besides sorting by the distance to the ball, this clears isAfterGoalKicker on every man of the
// team, so it is no mere query. The sorting is done on a list of its own; the order of the team,
// on which the numbers rest, stays.
std::vector<Ref<Player_Script>> InGameState_Script::GetPemainTerdekatZero(Outfield team) {
    std::vector<Ref<Player_Script>> men(team.begin(), team.end());
    for (const auto& man : men) man->isAfterGoalKicker = false;
    std::ranges::stable_sort(men, {}, [](const Ref<Player_Script>& man) { return man->distanceToBola; });
    return men;
}

// ---- the pass under way

void InGameState_Script::SetSasaranPassing(Player_Script& target) {
    (target.isPlayerKita ? sasaranPassKita : sasaranPassLawan) = target;
}

// Clears both teams at once, whichever was passing. The marks set by setTargetPassingKita and
// setTargetPassingLawan are not touched; they go by their own clock.
void InGameState_Script::SetSasaranPassingOff() {
    sasaranPassKita = sasaranPassLawan = nullptr;
    sasaranPassOvalKita->setActive(false);
    sasaranPassOvalLawan->setActive(false);
}

// The mark is put where the receiver stands at this moment and does not follow him afterwards.
static void MarkReceiver(Object& mark, const Player_Script& receiver) {
    mark.place(receiver.position());
    mark.setActive(true);
}

// Each call starts the mark's time afresh, so a new pass shows it for its full time. A number that
// is no man's leaves the former receiver and his mark in place.
void InGameState_Script::setTargetPassingKita(int no) {
    if (!kicks::IsNumber(no)) return;
    sasaranPassingKitaFinal = no, sasaranPassingKitaFinalElapsed = 0;
    MarkReceiver(*sasaranPassingKita, *playersScript[no]);
}

void InGameState_Script::setTargetPassingLawan(int no) {
    if (!kicks::IsNumber(no)) return;
    sasaranPassingLawanFinal = no, sasaranPassingLawanFinalElapsed = 0;
    MarkReceiver(*sasaranPassingLawan, *oponentsScript[no]);
}

// The clock runs only while the mark is shown, and is not set back here: whoever shows the mark
// again must zero it, or it would vanish at the next update.
static void AgeReceiverMark(Object& mark, float& shown_s) {
    constexpr float kShown_s = 3;
    if (!mark.activeSelf() || (shown_s += Clock::delta) < kShown_s) return;
    mark.place({});
    mark.setActive(false);
}

// Only the marks go out; the numbers in sasaranPassingKitaFinal and sasaranPassingLawanFinal stay
// until the next pass of that team.
void InGameState_Script::UpdateSasaranPassingPosition() {
    AgeReceiverMark(*sasaranPassingKita, sasaranPassingKitaFinalElapsed);
    AgeReceiverMark(*sasaranPassingLawan, sasaranPassingLawanFinalElapsed);
}

// The last passer is kept for each team apart, so a pass by one side does not overwrite that of
// the other.
void InGameState_Script::SetOnAfterPassing(Player_Script& passer) {
    isAfterPassingTouch = false;
    isAfterPassingKita = passer.isPlayerKita;
    (passer.isPlayerKita ? isAfterPassingKitaLast : isAfterPassingLawanLast) = passer;
}

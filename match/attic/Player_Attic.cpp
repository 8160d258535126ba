/*
 * Gives a footballer further decisions: where to aim, whom to pass to, when to shoot, how to go
 * round a man in front and which clip to play. The methods reach the player's own fields through
 * man() and combine them with the shared match, ball and avoidance paths. Both sides use this
 * code: the user's men attack towards positive z and the computer's towards negative z, which is
 * why signs and comparisons are mirrored. Several answers are drawn by chance, so asking twice in
 * the same situation can give two results.
 */
#include <algorithm>
#include <cmath>

#include "core/LogManager_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/KickParts.hpp"
#include "match/tactics/ComputerCarrier.hpp"
#include "modes/InGameExtended.hpp"

static auto playerAtticExposed = Exposed<Player_Script>("Player_Script").FIELD(sub_type);

// The cast is not checked at run time: the object has to be a whole Player_Script, and a
// PlayerAttic standing alone would be undefined behaviour.
Player_Script& PlayerAttic::man() { return static_cast<Player_Script&>(*this); }
const Player_Script& PlayerAttic::man() const { return static_cast<const Player_Script&>(*this); }

void PlayerAttic::LogWrite(std::string_view pesan) const {
    // Without a log manager the message is dropped silently.
    if (LogManager_Script::instance) LogManager_Script::instance->LogPlayerWrite(text(man().tag, "_", man().no), pesan);
}

std::string PlayerAttic::getInfo() const { return text(man().tag, ":", man().nama, "[", man().no, "]"); }

void PlayerAttic::SetStateOnGuard() {
    man().prevIsStoleGuard = true;
    prevIsStoleGuardPosition = man().position();
    // The user's men count as level 0 and get 1.5 s; the computer's get 1.5, 1 or 0.7 s as the
    // revenge level rises.
    const int level = man().isPlayerKita ? 0 : man().inGame->GetLevelOfRevengeLawan();
    man().prevIsStoleGuardTime = level == 0 ? 1.5f : level == 1 ? 1 : 0.7f;
}

// ---- clips

void PlayerAttic::PlayAnimator_RunningV2(float /*distance*/) { man().PlayAnimator_Running(); }
void PlayerAttic::PlayAnimator_RunningSlow() { man().PlayAnimator_Custom("running_slow_30us"); }
void PlayerAttic::PlayAnimator_RunningFast() { man().PlayAnimator_Custom("running_fast_30us"); }

void PlayerAttic::PlayAnimator_PauseOn(float time) {
    // Jumps to the moment first and then stops the clip there; it stays frozen until the speed is
    // raised again, as PlayAnimator_Resume does.
    man().animator->seek(time);
    man().animator->speed(0);
}
void PlayerAttic::PlayAnimator_Resume() { man().animator->speed(1); }

Routine PlayerAttic::AnimasiSlower(std::string animasi, float brenti) {
    // Checked only before the wait: whatever clip starts in the meantime is replaced when the wait
    // ends. The name is taken by value because the routine goes on after the caller's statement is
    // over.
    if (man().IsPlaying_Animator(animasi)) co_return;
    co_await GameSeconds(brenti);
    man().PlayAnimator_Custom(animasi);
}

Routine PlayerAttic::AnimasiSlowerAfter(std::string animasi, float brenti) {
    if (man().IsPlaying_Animator(animasi)) co_return;
    // Here the clip starts at once and the wait follows, so a routine that awaits this one goes on
    // only after the pause.
    man().PlayAnimator_Custom(animasi);
    co_await GameSeconds(brenti);
}

void PlayerAttic::SetStateAnimateRunningBlend_ForceUrgent(RUNNING_STATE val) { man().SetStateAnimateRunningBlend(val); }
void PlayerAttic::animateRunningNormal(Vec3 sasaran) { man().animateRunning(0, sasaran); }
void PlayerAttic::animateRunningNormalSooner(Vec3 sasaran) { man().animateRunning(0, sasaran); }

void PlayerAttic::animateRunningMiring() {
    const Vec3 place = man().position();
    man().PlayAnimator_Custom(place.x < man().sphere->position().x ? "mxx_run_samping_kiri" : "mxx_run_samping_kanan");
    man().Speed = 1;
    // The advance is that of one physics step, whatever the frame time, so calling this more often
    // moves him faster.
    object().position(place + man().forward() * (man().inGame->runFactor * Physics::kStep_s * 1.5f * man().Speed));
}

void PlayerAttic::animateRest() { man().PlayAnimator_Custom(man().animRestSelected); }

void PlayerAttic::animateVestrano() {
    constexpr float kRunUp_s = 3;
    const auto [run, jump] = arrAnimasi;
    // The state goes from 0 (start the run) to 1 (count 3 s of running), 2 (jump) and 3
    // (finished). It is meant to be called every frame, and neither the state nor the elapsed time
    // is set back here.
    if (animateVestranoState == 0 && !man().IsPlaying_Animator(run)) {
        man().PlayAnimator_Custom(run);
        animateVestranoState = 1;
    } else if (animateVestranoState == 1 && (animateVestranoElapsed += Clock::delta) > kRunUp_s) {
        man().PlayAnimator_Custom(jump);
        animateVestranoState = 2;
    } else if (animateVestranoState == 2) {
        // The last tenth of the clip counts as landed, and so does any other clip taking over;
        // either one ends the turning.
        const bool inTheAir = man().IsPlaying_Animator(jump) && man().GetNormalizedTime_Animator(jump) < 0.9f;
        if (!inTheAir) {
            animateVestranoState = 3;
            return;
        }
        const Vec3 place = man().position();
        // Aims at the centre of the pitch at his own height, so that he turns without tilting.
        man().lookAtSasaran = {0, place.y, 0};
        object().turn(slerp(object().turn(), lookAlong(man().lookAtSasaran - place), man().m_Speed * Clock::delta));
    }
}

Routine PlayerAttic::PlayShurikenOnShoot_Async() {
    // The effect is lit from 0.3 s to 3.3 s after the call.
    co_await GameSeconds(0.3f);
    man().inGame->shurikenOnShoot->setActive(true);   // its effect starts with it
    co_await GameSeconds(3);
    man().inGame->shurikenOnShoot->setActive(false);
}

// ---- whom he passes to

/// The three of these men, without the holder, who are first by that measure; `limit` and above does not count.
template <class Limit, class Measure>
static std::vector<Ref<Player_Script>> FirstThreeBy(InGameState_Script::Outfield team, const Object& holder,
                                                    Limit limit, Measure measure) {
    // The limit is strict, so a man at exactly that value is left out. The measure is taken again
    // while sorting and must give the same answer each time; men with equal values keep their team
    // order.
    std::vector<Ref<Player_Script>> men;
    for (const auto& man : team)
        if (&man->object() != &holder && measure(man) < limit) men.push_back(man);
    std::ranges::stable_sort(men, {}, measure);
    if (men.size() > 3) men.resize(3);
    return men;
}

std::vector<Ref<Player_Script>> PlayerAttic::GetSasaranKitaBerarah(const Object& holder) const {
    return FirstThreeBy(man().inGame->playersScript, holder, 90.0f, [&](const auto& man) {
        return Player_Script::GetArah(holder, man->position());
    });
}

std::vector<Ref<Player_Script>> PlayerAttic::GetSasaranKitaCoreTerdekatLawan(const Object& holder) const {
    return FirstThreeBy(
        man().inGame->playersScript, holder, rootOf(INFINITY), [](const auto& man) { return man->distanceToLawan; });
}

void PlayerAttic::GetNoTargetKita(const Object& holder) {
    listTargetKita = GetSasaranKitaBerarah(holder);
    // Direction comes first; only when nobody lies under 90 degrees does the distance to the
    // opponents decide, smallest first. If that list is empty too, noTargetKita keeps its former
    // value.
    if (listTargetKita.empty()) listTargetKita = GetSasaranKitaCoreTerdekatLawan(holder);
    if (!listTargetKita.empty()) man().noTargetKita = listTargetKita.front()->no;
}

void PlayerAttic::StopAfterPassing() { man().isAfterPassing = false; }

bool PlayerAttic::CekPenghalangByPosition(std::span<Player_Script* const> listCalon, Vec3 pos) {
    return tactics::IsLineBlocked(man(), listCalon, pos, "CekPenghalangByPosition");
}

bool PlayerAttic::ValidateShootingOrAssist() {
    using namespace tactics;
    constexpr Vec3 kGoalMiddle{0, 0.3f, -54};
    // The aim is the goal at negative z, the one the computer's men attack. A clear line from
    // within 15 m of the middle settles on a shot; otherwise the result is whether an assist was
    // found.
    if (std::abs(man().position().x) <= 15 && !CekPenghalangByPosition(OpponentsNear(man()), kGoalMiddle)) {
        man().SetOponentAction(OPO_ACTION::SHOOTING);
        return true;
    }
    return AssistsOneOf(man(), MatesWho(man(), WaitsBeforeGoal));
}

// ---- lists of aims to draw from: the more of them lie inside the goal, the better the shooter

std::vector<Vec3> PlayerAttic::CopyListTo(std::span<const Ref<Object>> marks) {
    std::vector<Vec3> places;
    for (const auto& mark : marks) places.push_back(mark->position());
    return places;
}

/// All of `most`, and so many of `few`: a draw never repeats the first.
static std::vector<Vec3> MixAims(const std::vector<Ref<Object>>& most, const std::vector<Ref<Object>>& few, int count) {
    std::vector<Vec3> aims = PlayerAttic::CopyListTo(most);
    // With 1 as the first draw, a later 1 becomes 2. Later draws are compared with the first
    // alone, so the second and third may be equal. The few must hold a mark for each number that
    // can come up, as at() throws otherwise.
    for (int first = -1; count > 0; --count) {
        int drawn = chance.whole(0, 3);
        if (drawn == first) ++drawn;
        if (first < 0) first = drawn;
        aims.push_back(few.at(drawn)->position());
    }
    return aims;
}

std::vector<Vec3> PlayerAttic::GetGoalTargetLawan(int accuracy) {
    InGameState_Script& match = *man().inGame;
    // The marks are made on first use, and this has to happen before the lists are read.
    if (match.goalTargetLawanAkuratArr.empty()) match.InitGoalTarget();
    const auto &inside = match.goalTargetLawanAkuratArr, &wide = match.goalTargetLawanNyarisArr;
    // The nearer the ball is to the goal line, the better the mix. Beyond 38 m from the halfway
    // line, or at accuracy 3, all the inside marks come with one wide one; beyond 30 with two wide
    // ones. Beyond 25 it turns round: all the wide marks with three inside ones.
    const float depth_m = std::abs(man().sphere->position().z);
    if (accuracy == 3 || depth_m > 38) return MixAims(inside, wide, 1);
    if (depth_m > 30) return MixAims(inside, wide, 2);
    if (depth_m > 25) return MixAims(wide, inside, 3);
    std::vector<Vec3> aims = MixAims(wide, inside, 1);
    // The one inside aim is listed twice, which doubles its chance in an even draw: with four wide
    // marks it is 2 in 6 instead of 1 in 5.
    aims.push_back(aims.back());
    return aims;
}

std::vector<Vec3> PlayerAttic::GetGoalTargetLawanPrev(int accuracy) {
    InGameState_Script& match = *man().inGame;
    if (match.goalTargetLawanAkuratArr.empty()) match.InitGoalTarget();
    const auto &inside = match.goalTargetLawanAkuratArr, &wide = match.goalTargetLawanNyarisArr;
    // Accuracy 1 or 2 is also the number of inside marks added to the wide ones. A value outside 1
    // to 3 gives an empty list, which the caller must expect before drawing.
    if (accuracy == 1 || accuracy == 2) return MixAims(wide, inside, accuracy);
    return accuracy == 3 ? MixAims(inside, wide, 2) : std::vector<Vec3>();
}

/// Three boxes before the goal: the further out, the wider, and the widest only for a free man.
static bool IsInShootingArea(const Player_Script& man, float sign, float from_m) {
    // The place of the ball decides, not that of the man. The sign makes depth positive for both
    // sides: at sign -1 a ball at z -50 counts as 50.
    const Vec3 ball = man.sphere->position();
    const auto inside = [&](float wide_m, float nearest_m, float deepest_m) {
        return std::abs(ball.x) <= wide_m && man.isInBatas(ball.z * sign, nearest_m, deepest_m);
    };
    return inside(4, 40, 55) || inside(10, from_m, 53) || (inside(16, from_m, 45) && man.mapTriggerLain.empty());
}
bool PlayerAttic::isLawanOnAreaKickLangsungKita() const {
    // The near edge is drawn anew on each call, from 29 upwards, so a ball near that edge may be
    // inside on one call and outside on the next.
    return IsInShootingArea(man(), -1, float(25 + chance.whole(4, 15)));
}
bool PlayerAttic::isKitaOnAreaKickLangsungLawan() const { return IsInShootingArea(man(), 1, 30); }

// ---- a way round the man in front

/// Of the opponents before him, the one straight ahead counts first, then the one to his left.
static const Object* ManInTheWay(Player_Script& man) {
    if (man.mapTriggerLain.empty()) return nullptr;
    // The contains test comes before the subscript because a map would add an empty entry for a
    // missing sector. A man in any other sector is not in the way.
    for (const int sector : {1, 8, 2})
        if (man.mapMataAngin.contains(sector)) return man.mapMataAngin[sector].get();
    return nullptr;
}

static void LayWayRound(Object& path, const Object& detector, const Player_Script& man) {
    // Lays the path on the man in the way and turns it to face this player.
    path.place(detector.position());
    path.lookAt(man.position());
}

static void TakeWayRound(PlayerSpare& man, const std::vector<Ref<Object>>& points) {
    man.directionHindarOn = true;
    // The path must have been laid before this, since its first point is read as it stands now.
    // The list needs at least one point.
    man.directionHindar = points.at(0)->position();
    man.directionHindarTime = 1.5f;
}

void PlayerAttic::AdjustLookAtKita() {
    const Object* detector = ManInTheWay(man());
    if (!detector) return;
    // The path belongs to the match and not to the player, so it is moved afresh for each man just
    // before its point is taken.
    UpdatePathHindarKita(*detector);
    TakeWayRound(*this, InGameExtended::instance->pathHindarKitaArr);
}

void PlayerAttic::AdjustLookAt() {
    const Object* detector = ManInTheWay(man());
    if (!detector) return;
    UpdatePathHindar(*detector);
    TakeWayRound(*this, InGameExtended::instance->pathHindarArr);
}

void PlayerAttic::UpdatePathHindarKita(const Object& detector) {
    LayWayRound(*InGameExtended::instance->pathHindarKitaParent, detector, man());
}
void PlayerAttic::UpdatePathHindar(const Object& item) {
    LayWayRound(*InGameExtended::instance->pathHindarParent, item, man());
}

// ---- the user's men

void PlayerAttic::UpdateTargetControlling(Vec3 target) {
    // Keeps a target for 0.3 s against flicker: a new one is ignored at 0.2 s and taken at 0.4 s.
    // A zero vector means that there is none yet, so the first target is taken at once.
    if (man().targetControllingElapsed <= 0.3f && targetControllingValidated != Vec3{}) return;
    targetControllingValidated = target;
    man().targetControllingElapsed = 0;
}

void PlayerAttic::updateTargetKejarKitaValidate(Vec3 target) {
    // A target is taken only while the timer is negative. Setting it to 0 shuts the gate until the
    // timer is made negative again.
    if (man().timeToUpdateTargetKejarKitaValidate >= 0) return;
    updateTargetKejarKitaValidated = target;
    man().timeToUpdateTargetKejarKitaValidate = 0;
}

float PlayerAttic::GetJangkauanAdderMaks() const {
    constexpr float kByLevel[] = {5, 7, 4, 14, 12, 16};
    // Held as unsigned, so a negative level turns into a huge number and gets the fallback of 2,
    // like a level past the table.
    const size_t level = man().inGame->currentLevel;
    return level < std::size(kByLevel) ? kByLevel[level] : 2;
}

float PlayerAttic::GetStaminaTambahanKitaOnTikiTaka() const {
    const int powerClass = man().inGame->GetTeamPowerClass();
    return powerClass == 3 ? 0.5f : powerClass == 2 ? 0.3f : 0.1f;
}

bool PlayerAttic::IsCaseKitaBerkuasa() const {
    if (man().inGame->sphereState == InGameState_Script::SPHERE_STATE_HOLD_KITA) return true;
    const Sphere& ball = *man().sphere;
    // A free ball still counts as the user's while its last owner was one of his men; a ball
    // nobody has owned does not.
    return !ball.owner && ball.prevOwner && ball.prevOwner->tag == tags::kPlayerKita;
}

// ---- the computer's men

OPO_ACTION PlayerAttic::GetOponentAction() const { return man().oponentAction; }

float PlayerAttic::GetStaminaTambahanLawan() {
    constexpr Vec2 kRanges[] = {{0.3f, 0.7f}, {0.4f, 1}, {0.2f, 0.5f}, {0.8f, 1.2f}, {0.7f, 1.1f}, {0.9f, 1.1f}};
    const size_t level = man().inGame->currentLevel;
    // The extra is drawn only in the last stretch before the user's goal and for a level in the
    // table; otherwise it is 0.
    return man().position().z < -30 && level < std::size(kRanges) ? chance.real(kRanges[level].x, kRanges[level].y) : 0;
}

void PlayerAttic::DefineTimeToPassLawan() {
    constexpr Vec2 kRanges_s[] = {{1.1f, 3}, {1, 2}, {1.5f, 3.5f}, {0.5f, 2}, {1, 1}, {0, 1}};   // by level
    // A level outside the table leaves timeToPass as it was.
    if (const size_t level = man().inGame->currentLevel; level < std::size(kRanges_s))
        timeToPass = chance.real(kRanges_s[level].x, kRanges_s[level].y);
    // Overrides the level in the first five minutes of every quarter of an hour, such as 0 to 4
    // and 15 to 19, when the pass comes within half a second.
    if (ScorerTimeHUD::instance->minutes % 15 <= 4) timeToPass = chance.real(0, 0.5f);
}

// In his own frame positive z is ahead, so a man far to the side still counts as long as he is not
// level or behind.
bool PlayerAttic::isExactlyInFront(const Object& other) const { return object().toOwn(other.position()).z > 0; }

bool PlayerAttic::NoOneInFront(std::span<const Ref<Object>> others) {
    return std::ranges::any_of(others, [this](const auto& other) { return isExactlyInFront(*other); });
}

bool PlayerAttic::BerhadapanLangsungKiperOnLawan(Object& lawan) {
    const float z = lawan.position().z;
    const auto behind =
        std::ranges::count_if(man().inGame->players, [z](const auto& man) { return man->position().z < z; });
    // Counts the user's men between him and their goal and allows one more of them close in: with
    // three behind, z -45 passes and z -35 does not.
    return behind < (z < -40 ? 4 : 3);
}

bool PlayerAttic::isLawanHalangiGawang(Object& penendang, Object& gawang, std::span<const Ref<Object>>) {
    const float z = penendang.position().z, goal_deg = Player_Script::GetArah(penendang, gawang.position());
    return z < -30 && std::ranges::any_of(
                          man().inGame->players,
                          [&](const auto& man) {
                              const float man_deg = Player_Script::GetArah(penendang, man->position());
                              return man->position().z < z && std::abs(man_deg) > 90 && goal_deg - man_deg < 10;
                          });
}

bool PlayerAttic::IsBolaDiantaraDanDekatGawangSendiri() {
    const Sphere& ball = *man().sphere;
    if (!ball.owner) return false;
    // Turned so that depth grows towards his own goal. He must stand deeper than the ball, and the
    // ball deeper than its owner: for a user's man at z -30, a ball at -25 and an owner at -20
    // give 30, 25 and 20, which passes.
    const float home = -man().AttackSign();
    const float own_m = man().position().z * home, ball_m = ball.position().z * home;
    return own_m > 20 && own_m > ball_m && ball_m > ball.owner->position().z * home;
}

bool PlayerAttic::IsCaseLawanBerkuasa() const {
    const InGameState_Script& match = *InGameState_Script::instance;
    const auto& before = match.sphere->prevOwner;
    return match.sphereState == 2 || (match.sphereState == 0 && before && before->tag == tags::kPlayerLawan);
}

static std::vector<Ref<Object>> ComputerMen() {
    const auto& men = InGameState_Script::instance->oponents;
    // A list of its own, so callers can erase from it without touching the match's men.
    return {men.begin(), men.end()};
}

static float ZOf(const Ref<Object>& man) { return man->position().z; }

std::vector<Ref<Object>> PlayerAttic::GetSasaranLawanCore() const {
    std::vector<Ref<Object>> men = ComputerMen();
    std::erase_if(men, [](const Ref<Object>& man) { return ZOf(man) >= 5; });
    return men;
}

std::vector<Ref<Object>> PlayerAttic::GetSasaranLawanCoreTerdekat(const Object* excluded) const {
    std::vector<Ref<Object>> rest = ComputerMen(), foremost;
    std::erase_if(rest, [excluded](const Ref<Object>& man) { return man.get() == excluded; });
    // Takes the three men with the lowest z, those nearest to the user's goal; fewer when the team
    // runs out.
    while (foremost.size() < 3 && !rest.empty()) {
        const auto next = std::ranges::min_element(rest, {}, ZOf);
        foremost.push_back(*next);
        rest.erase(next);
    }
    Ref<Object> fourth;
    // The fourth is partly luck: each man further forward than the last choice replaces him, and
    // then the search stops at even odds. With z 3, -2 and -6 left in that order, the chances are
    // 1/2, 1/4 and 1/4.
    for (const auto& man : rest) {
        if (fourth && ZOf(man) >= ZOf(fourth)) continue;
        fourth = man;
        if (chance.odds(0.5f)) break;
    }
    if (fourth) foremost.push_back(fourth);
    return foremost;
}

bool PlayerAttic::isOnPosisiIdealOnShoot() const {
    const Vec3 place = man().position();
    if (std::abs(place.x) >= 16) return false;
    // A clear way ahead, a user's man or a place beyond z -38 is enough. Anybody else needs to
    // have no user's man deeper than himself.
    if (!tactics::IsOccupied(man(), tactics::kAhead) || man().isPlayerKita || place.z < -38) return true;
    return std::ranges::none_of(man().inGame->players, [&](const auto& other) { return ZOf(other) < place.z; });
}

/// Once in a possession he squares the ball to a team-mate who is level or ahead, if possible a wide one.
static bool MustSquareTheBall(Player_Script& man) {
    if (man.isAlreadyWajibPass || man.distanceToKiperLawan >= 10_m) return false;
    const Vec3 place = man.position();
    // Level reaches 10 m behind him: from z -40 a mate at -31 counts and one at -29 does not.
    const auto level = tactics::MatesWho(man, [&](auto& mate) { return mate.position().z < place.z + 10; });
    if (level.empty()) return false;
    const auto wide =
        std::ranges::find_if(level, [&](auto* mate) { return std::abs(mate->position().x - place.x) > 10; });
    // Marked only once a receiver is found, so a search without result leaves the chance open for
    // a later call.
    man.isAlreadyWajibPass = true;
    man.noTargetLawan = (*(wide == level.end() ? level.begin() : wide))->no;
    return true;
}

int PlayerAttic::isLawanOnAreaKickLangsungKickDerajat() {
    using namespace tactics;
    Player_Script& carrier = man();
    const Vec3 ball = carrier.sphere->position();
    const float wide = std::abs(ball.x), z = ball.z;
    const bool open = !IsFrontBlocked(carrier);
    constexpr float kShootsFrom_z = -30;
    // The cases run from clearest to most doubtful and the first match wins, so their order is
    // part of the rule. This one takes a central ball with an open front, or one very close in
    // with nobody straight ahead.
    if (wide <= 15 && ((z <= kShootsFrom_z && open) || (z <= -41 && !IsOccupied(carrier, kAhead))))
        return CASE_OPO_LANGSUNG_SHOOT;
    const bool beforeKeeper = carrier.distanceToKiperLawan < 5_m;
    if (OpponentsAround(carrier) <= 1 && std::min(carrier.distanceToKiperLawan, carrier.distanceToGawangLawan) < 15_m) {
        // Asked before the shot because it can also set the receiver and use up the forced pass of
        // this possession.
        if (MustSquareTheBall(carrier)) return CASE_OPO_WAJIB_PASS;
        const bool keeperIsOut = beforeKeeper && GetJarakX_ToKiperLawan() < 2 && std::abs(carrier.position().z) < 38;
        return keeperIsOut ? CASE_OPO_FRONTER_PASS_OR_SHOOT : CASE_OPO_LANGSUNG_SHOOT;
    }
    if (beforeKeeper) return Percent() > 49 ? CASE_OPO_FRONTER_PASS_OR_SHOOT : CASE_OPO_LANGSUNG_SHOOT;
    // Above adaptive level 1 he shoots from here even with his front blocked.
    if (z < kShootsFrom_z && (open || AdaptiveLevel(carrier) > 1)) return CASE_OPO_LANGSUNG_SHOOT;

    // One draw moves the outer edge of both zones below: at -9 the first reaches only to z -34, at
    // 0 to z -25.
    const float daring = float(chance.whole(-9, 2));   // how far out he tries
    if (wide <= 10 && Within(z, -55, -40)) return CASE_OPO_LANGSUNG_SHOOT;
    if (wide <= 20 && Within(z, -40, daring - 25)) return CASE_OPO_FRONTER_PASS_OR_SHOOT;
    const bool leftAlone = wide <= 22 && Within(z, -45, daring - 30) && OpponentsAround(carrier) == 0;
    return leftAlone ? CASE_OPO_LANGSUNG_SHOOT : CASE_OPO_SHOOT_NO;
}

bool PlayerAttic::CekIsDepanAdaOther_Shooting(Vec3 targetShoot) {
    return man().isPlayerKita ? man().CekIsDepanAdaOther_Passing() : tactics::IsDirectionCovered(man(), targetShoot);
}

bool PlayerAttic::isOnKotakPinalti_Other() const {
    const Vec3 place = man().position();
    // The attack sign makes the depth positive for either side, so one test serves both penalty
    // areas.
    return std::abs(place.x) <= 19 && place.z * man().AttackSign() >= 38;
}

bool PlayerAttic::isOnAreaWajibKickAssist(int number) const {
    // A negative number means no man and must be turned away before the lookup. The minute is
    // taken within its half, so 18 and 63 both pass and 30 fails.
    if (number < 0 || !tactics::Within(tactics::Minute() % 45, 15, 22)) return false;
    const Vec3 place = man().inGame->oponents.at(number)->position();
    const float widening = 2.5f * tactics::AdaptiveLevel(man());
    // The area grows with the level up to a cap. Level 0 gives 15 m to each side and z up to -36,
    // level 2 gives 20 m and -31, and level 3 stays at 20 m and stops at -30.
    return std::abs(place.x) <= 15 + std::min(widening, 5.0f) && place.z <= std::min(widening - 36, -30.0f);
}

/// The active man nearest to the user's goal.
static void MarkForemost(const Team& team) {
    // Men who are not active are passed over, and with none active nobody is marked.
    Player_Script* foremost = nullptr;
    for (const auto& man : team)
        if (man->object().active() && (!foremost || man->position().z < foremost->position().z)) foremost = man.get();
    if (foremost) foremost->isLawanPalingDekatMusuh = true;
}

int PlayerAttic::GetFronter() {
    using tactics::MatesWho;
    const float z = man().position().z;
    if (man().isPlayerKita) {
        // A user's man gets the first mate in the list who is ahead and more than 3 m from the
        // ball, not the most advanced one.
        const auto ahead =
            MatesWho(man(), [z](auto& mate) { return mate.position().z > z && mate.distanceToBola > 3_m; });
        return ahead.empty() ? -1 : (*ahead.begin())->no;
    }
    // Old marks are wiped first, so that at most one man carries the mark afterwards. It is given
    // only when nobody is ahead; when a mate is found, all stay unmarked.
    for (const auto& mate : OwnTeam(man())) mate->isLawanPalingDekatMusuh = false;
    const auto ahead = MatesWho(man(), [z](auto& mate) { return mate.position().z < z && mate.distanceToBola >= 5_m; });
    if (!ahead.empty()) return (*std::ranges::min_element(ahead, {}, &Player_Script::distanceToOrigin))->no;
    MarkForemost(OwnTeam(man()));
    return -1;
}

float PlayerAttic::GetJarakX_ToKiperLawan() const {
    const InGameState_Script& match = *man().inGame;
    // Sideways distance to the keeper of the other side, whichever team he plays for.
    return std::abs(man().position().x - (man().isPlayerKita ? match.keeper_oponent : match.keeper)->position().x);
}

Vec3 PlayerAttic::GetBuangBolaLawan() const {
    const InGameState_Script& match = *InGameState_Script::instance;
    const Vec3 ball = match.sphere->position();
    // Keeps the clearance on the side where the ball is; a ball exactly in the middle goes to
    // positive x.
    const float side = ball.x < 0 ? -1 : 1;
    // With the ball at x -3, a keeper at z 45 gives x -20 and z 58, and a keeper at z 30 gives x
    // -60 and z 22.
    return ZOf(match.keeper_oponent) > 40 ? Vec3{20 * side, ball.y, 58} : Vec3{60 * side, ball.y, 22};
}

Vec3 PlayerAttic::GetRunAmanLawan(const Object* runner) {
    const InGameState_Script& match = *InGameState_Script::instance;
    // Without a man under the user's control the answer is the zero vector, and kitaTerdekat5m
    // keeps its former value.
    if (!match.sphere->inputPlayer) return {};
    kitaTerdekat5m = nullptr;
    for (const auto& man : match.playersScript)
        if (man->distanceToBola < 5_m) kitaTerdekat5m = man->object();
    const auto fromBall = [&](const Ref<Object>& man) {
        // The runner counts as infinitely far, so the place returned is that of the other opponent
        // nearest to the ball.
        return man.get() == runner ? rootOf(INFINITY) : squaredDistance(man->position(), match.sphere->position());
    };
    return std::ranges::min(match.oponents, {}, fromBall)->position();
}

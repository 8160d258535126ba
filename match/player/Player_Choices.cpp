// Which tackle and which trick a man chooses, the box round his home spot, and small questions about his place.
#include "app/AudioManager_Script.hpp"
#include "match/player/KickParts.hpp"
#include "modes/InGameExtended.hpp"

using namespace kicks;

// ---- tackles

std::string Player_Script::GetTackleAnimasi() {
    const Player_Script* carrier = sphere->owner_script.get();
    tackleAnimasiSelected = carrier && carrier->isOnRunningState() && !carrier->isOnRestingState() ? 1 : 0;
    if (tackleAnimasiSelected == 0) return tackleAnimasiArr_v2[0];
    DefineTackeKananKiriOnMoving();
    return arahTackleViaGeserKiri ? "sliding_depan_kiri" : "sliding_depan_kanan";
}

/// From behind the carrier he slides to one side, from before the ball to the other; level with them he keeps his last.
void Player_Script::DefineTackeKananKiriOnMoving() {
    const Player_Script* carrier = sphere->owner_script.get();
    if (!carrier) return;
    const Vec3 facing = carrier->forward();
    const Vec3 way = std::abs(facing.x) > std::abs(facing.z) ? Vec3{std::copysign(1.0f, facing.x), 0, 0}
                                                             : Vec3{0, 0, std::copysign(1.0f, facing.z)};
    const Vec3 fromCarrier = position() - carrier->position();
    const float toHisRight_m = dot(fromCarrier, {way.z, 0, -way.x});
    const bool behind = dot(fromCarrier, way) < 0, beforeBall = dot(position() - sphere->position(), way) > 0;
    if (behind) arahTackleViaGeserKiri = toHisRight_m > 0;
    if (beforeBall) arahTackleViaGeserKiri = toHisRight_m < 0;
    const bool outwards = way.x + way.z > 0;
    Trace(*this,
          "DefineTackleKananKiriOnMoving tag {0} | nama {1} | no {2} | kondisi1 {3} | kondisi1_lawanArah {4} | "
          "kondisi2 {5} | kondisi2_lawanArah {6}",
          tag, nama, no, behind && !outwards, beforeBall && !outwards, behind && outwards, beforeBall && outwards);
}

Vec3 Player_Script::GetTargetTackle() {
    constexpr float kLead_m = 0.6f;
    const Player_Script* carrier = sphere->owner_script.get();
    const bool runs =
        inGame->sphereState != InGameState_Script::SPHERE_STATE_FREE && carrier && carrier->isOnRunningState();
    const Vec3 aim = runs ? carrier->position() + carrier->forward() * kLead_m : sphere->position();
    if (carrier)
        Trace(*this, "Tackle TARGET targetTackle {0} | Owner {1} | sphere {2} | isOnRunning {3} ", aim,
              carrier->position(), sphere->position(), runs);
    else Trace(*this, "Tackle TARGET targetTackle FREE {0} | sphere {1}", aim, sphere->position());
    return aim;
}

void Player_Script::PlayAudioTackle() const {
    if (isPlayerKita) AudioManager_Script::instance->PlayAudioEa_Asynced();
    else AudioManager_Script::instance->PlayAudioEi_Asynced();
}

// ---- tricks

std::string_view Player_Script::GetLokasiAmanLari() const {
    const bool ahead = mapMataAngin.contains(1), right = mapMataAngin.contains(2), left = mapMataAngin.contains(8);
    const bool first = chance.whole(0, 99) > 49;
    if (right && left) return isPlayerKita ? "" : ahead && first ? "3D_180_turn" : "style_rolling_depan";
    if (!ahead) return "";
    if (right) return first ? "3D_trick_00_roulette_kiri" : "3D_trick_02_scissors_kiri";
    if (left) return first ? "3D_trick_00_roulette_kanan" : "3D_trick_02_scissors_kanan";
    return first ? "3D_trick_02_scissors_kanan" : "3D_trick_02_scissors_kiri";
}

bool Player_Script::isStyleJumpAvalaibleFromMax() const { return hindariTackleCounter < hindariTackleCounterMax; }

/// Of the opponents before him, the one straight ahead counts first, then the one to his left.
static const Object* ManInTheWay(Player_Script& man) {
    if (man.mapTriggerLain.empty()) return nullptr;
    for (const int sector : {1, 8, 2})
        if (man.mapMataAngin.contains(sector)) return man.mapMataAngin[sector].get();
    return nullptr;
}

static void LayWayRound(Object& path, const Object& detector, const Player_Script& man) {
    path.place(detector.position());
    path.lookAt(man.position());
}

static void TakeWayRound(Player_Script& man, const std::vector<Ref<Object>>& points) {
    man.directionHindarOn = true;
    man.directionHindar = points.at(0)->position();
    man.directionHindarTime = 1.5f;
}

void Player_Script::AdjustLookAtKita() {
    const Object* detector = ManInTheWay(*this);
    if (!detector) return;
    UpdatePathHindarKita(*detector);
    TakeWayRound(*this, InGameExtended::instance->pathHindarKitaArr);
}

void Player_Script::AdjustLookAt() {
    const Object* detector = ManInTheWay(*this);
    if (!detector) return;
    UpdatePathHindar(*detector);
    TakeWayRound(*this, InGameExtended::instance->pathHindarArr);
}

void Player_Script::UpdatePathHindarKita(const Object& detector) {
    LayWayRound(*InGameExtended::instance->pathHindarKitaParent, detector, *this);
}

void Player_Script::UpdatePathHindar(const Object& item) {
    LayWayRound(*InGameExtended::instance->pathHindarParent, item, *this);
}

// ---- the box round his home spot

void Player_Script::initBound() {
    xStart = initialPosition.x - boundPadding, xEnd = initialPosition.x + boundPadding;
    zStart = initialPosition.z - boundPadding, zEnd = initialPosition.z + boundPadding;
}

void Player_Script::AdjustBound(Vec3 point) {
    constexpr float kMarginLasts_s = 0.5f;
    constexpr SquaredDistance kSamePoint = 1.5_m;
    if (squaredDistance(point, posisiLastAdjust) < kSamePoint) return;
    posisiLastAdjust = point;
    if (timeToAdjustBoundExtra > kMarginLasts_s) adjustPadding = timeToAdjustBoundExtra = 0;
    const auto push = [this](float value, float& start, float& end) {
        if (value < start) start = value - adjustPadding, end = start + 2 * boundPadding;
        else if (value > end) end = value + adjustPadding, start = end - 2 * boundPadding;
    };
    push(point.x, xStart, xEnd);
    push(point.z, zStart, zEnd);
}

bool Player_Script::InsideBound(Vec3 point) const {
    return isInBatas(point.x, xStart, xEnd) && isInBatas(point.z, zStart, zEnd);
}

// ---- chase targets that change only now and then

void Player_Script::UpdateTargetControlling(Vec3 target) {
    if (targetControllingElapsed <= 0.3f && targetControllingValidated != Vec3{}) return;
    targetControllingValidated = target;
    targetControllingElapsed = 0;
}

void Player_Script::updateTargetKejarKitaValidate(Vec3 target) {
    if (timeToUpdateTargetKejarKitaValidate >= 0) return;
    updateTargetKejarKitaValidated = target;
    timeToUpdateTargetKejarKitaValidate = 0;
}

// ---- questions

/// Three boxes before the goal: the further out, the wider, and the widest only for a free man.
static bool IsInShootingArea(const Player_Script& man, float sign, float from_m) {
    const Vec3 ball = man.sphere->position();
    const auto inside = [&](float wide_m, float nearest_m, float deepest_m) {
        return std::abs(ball.x) <= wide_m && man.isInBatas(ball.z * sign, nearest_m, deepest_m);
    };
    return inside(4, 40, 55) || inside(10, from_m, 53) || (inside(16, from_m, 45) && man.mapTriggerLain.empty());
}
bool Player_Script::isLawanOnAreaKickLangsungKita() const {
    return IsInShootingArea(*this, -1, float(25 + chance.whole(4, 15)));
}
bool Player_Script::isKitaOnAreaKickLangsungLawan() const { return IsInShootingArea(*this, 1, 30); }

float Player_Script::GetJangkauanAdderMaks() const {
    constexpr float kByLevel[] = {5, 7, 4, 14, 12, 16};
    return size_t(inGame->currentLevel) < std::size(kByLevel) ? kByLevel[inGame->currentLevel] : 2;
}

float Player_Script::GetStaminaTambahanKitaOnTikiTaka() const {
    const int powerClass = inGame->GetTeamPowerClass();
    return powerClass == 3 ? 0.5f : powerClass == 2 ? 0.3f : 0.1f;
}

bool Player_Script::IsCaseKitaBerkuasa() const {
    if (inGame->sphereState == InGameState_Script::SPHERE_STATE_HOLD_KITA) return true;
    return !sphere->owner && sphere->prevOwner && sphere->prevOwner->tag == tags::kPlayerKita;
}

bool Player_Script::isExactlyInFront(const Object& other) const { return object().toOwn(other.position()).z > 0; }

bool Player_Script::IsAboutToKick() const {
    return isOnAssistPengumpan || paramAdjust || isOnRunningPre || isOnRunningSmoothing || passingKitaPre ||
           state == PASSING || state == SHOOTING;
}

/*
 * Keeps the record of who has the ball, who kicked it and whose bodies touch it. setOwner is the
 * guarded way to change the carrier: it hands the ball over or frees it, and tells the match 0 for
 * nobody, 1 for kPlayerKita and 2 for kPlayerLawan. setOwnerUrgently does the same without guards
 * or history. A kick restarts the clocks that hold off the next owner, and the trigger's enter and
 * exit keep the lists of bodies near the ball.
 */
#include "app/AudioManager_Script.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/Camera_Script.hpp"

namespace {
constexpr float kHoldAfterRelease_s = 2, kHoldAfterKick_s = 1.3f;
constexpr float kLoudBounce_mps = 10, kBetweenBounceSounds_s = 3;

// A carrier with neither tag leaves the published state as it was.
void PublishPossession(const Object& carrier) {
    if (carrier.tag == tags::kPlayerKita) InGameState_Script::instance->SetSphereState(1);
    if (carrier.tag == tags::kPlayerLawan) InGameState_Script::instance->SetSphereState(2);
}

// The comparisons with the previous man and his tag must come before those fields are overwritten.
void HandOver(Sphere& ball, Object& player, Ref<Player_Script> script) {
    InGameState_Script& match = *InGameState_Script::instance;
    // The tag outlives the freeing of the ball, so a loose ball last held by the other side counts
    // as won too.
    if (player.tag == tags::kPlayerKita && ball.owner_script_prev_tag == tags::kPlayerLawan)
        match.ballWon_s = Clock::now;
    // A man who loses the ball and picks it up again himself keeps his first time: given at 10 s,
    // freed at 12 s, retaken at 13 s, it is still 10 here.
    if (ball.owner_script_prev != script) ball.ownedSince_s = Clock::now;
    ball.currentOwner = ball.owner = player;
    ball.owner_script = ball.owner_script_prev = script;
    ball.owner_current_is_null = false;
    ball.owner_script_prev_tag = player.tag;
    PublishPossession(player);
    ball.isBananaStarted = false;
    match.SetLastTouched(&player);
    if (match.isDebugOwnershipSphere) logLine("SetOwner Case Normal tag ", player.name());
}

// `owner_script_prev` and its tag are left alone, as HandOver needs them to tell whether the ball
// changes sides or men.
void TakeFromOwner(Sphere& ball) {
    InGameState_Script& match = *InGameState_Script::instance;
    ball.prevOwner = ball.currentOwner;
    ball.currentOwner = ball.owner = nullptr;
    ball.owner_script = nullptr;
    ball.owner_current_is_null = true;
    match.SetSphereState(0);
    if (match.isDebugOwnershipSphere) logLine("SetOwner EMPTY Case Normal tag");
}

using NamesInTrigger = OrderedMap<std::string, std::string>;

// Rebuilt whole from the map after a change, so that list and map agree.
void ListNames(const NamesInTrigger& map, std::vector<std::string>& list) {
    list.clear();
    for (const auto& [key, name] : map) list.push_back(name);
}

/// False when the name was there already.
bool AddName(NamesInTrigger& map, std::vector<std::string>& list, const std::string& name) {
    if (map.contains(name)) return false;
    map[name] = name;
    ListNames(map, list);
    return true;
}

/// In the curled-shot challenge the wall takes the pace off the ball, and its bend.
void BrakeAtTheWall(Sphere& ball) {
    if (ball.inGame->state != InGameState::CHALLENGE) return;
    if (ClassRuntime::instance->gameId != GlobalClass::GAME_ID_CHALLENGE_BANANA) return;
    constexpr float kThroughTheWall_mps = 20, kTouched_mps = 10;
    // The direction is kept: a ball at 25 m/s goes on at 20, one at 15 keeps its pace.
    if (ball.kecepatanBola > kThroughTheWall_mps)
        ball.rgBody->velocity(normalised(ball.rgBody->velocity()) * kThroughTheWall_mps);
    // Still tests the speed measured before the braking. At 15 m/s the ball loses just its bend,
    // at 8 m/s nothing.
    if (ball.kecepatanBola > kTouched_mps) ball.isSudahKepegangOrang = true;
}

void SoundBounce(Sphere& ball) {
    // Measured in real time, so slowed game time does not stretch the pause between two sounds.
    if (ball.kecepatanBola <= kLoudBounce_mps || Clock::real - ball.mendalLast <= kBetweenBounceSounds_s) return;
    if (ball.inGame->state == InGameState::OPENING_CEREMONY) return;
    ball.mendalLast = Clock::real;
    AudioManager_Script::instance->PlayAudioKick_Asynced(AudioManager_Script::KICK_TIPE_PASS);
}
}   // namespace

// Puts one question to both keepers; a side without a keeper counts as no.
static bool IsTrueOfAKeeper(bool (GoalKeeper_Script::*is)() const) {
    const InGameState_Script& match = *InGameState_Script::instance;
    return (match.keeper_script && (match.keeper_script.get()->*is)()) ||
           (match.keeper_oponent_script && (match.keeper_oponent_script.get()->*is)());
}

bool Sphere::IsHeldByKeeper() const { return IsTrueOfAKeeper(&GoalKeeper_Script::isOnPegangBola); }
bool Sphere::IsSecuredByKeeper() const { return IsTrueOfAKeeper(&GoalKeeper_Script::HasSecuredBall); }

// No player means that the ball is freed. Otherwise the request is dropped without a word while a
// keeper holds the ball, while the kick clock runs, or when this man has it already; then the
// clocks stay untouched too.
void Sphere::setOwner(Ref<Object> player, Ref<Player_Script> script) {
    if (player) {
        const bool hasItAlready = currentOwner == player && owner_script == script;
        if (IsHeldByKeeper() || kickFlagTime > 0 || hasItAlready) return;
        HandOver(*this, *player, script);
    } else {
        // A second freeing just publishes the state again. Going through TakeFromOwner twice would
        // overwrite `prevOwner` with nobody.
        if (owner_current_is_null && !owner) return InGameState_Script::instance->SetSphereState(0);
        TakeFromOwner(*this);
    }
    // Reached after a real change in either direction, so both a new carrier and a freed ball
    // restart the 2 s clock.
    setOwner_Pencegahan();
}

void Sphere::GiveTo(Player_Script& player) { setOwner(player.object(), player); }

// Skips the checks of setOwner and leaves `prevOwner`, the previous man, his tag and
// `owner_current_is_null` as they were. Both hold clocks start afresh.
void Sphere::setOwnerUrgently(Ref<Object> player, Ref<Player_Script> script) {
    currentOwner = owner = player;
    owner_script = player ? script : nullptr;
    if (player) PublishPossession(*player);
    else InGameState_Script::instance->SetSphereState(0);
    delayHold_OnFree = kHoldAfterRelease_s;
    delayHold_OnOwned = maxHoldBolaDefault;
}

void Sphere::setOwner_Pencegahan() {
    delayHold_OnFree = kHoldAfterRelease_s;
    InGameState_Script::instance->MatikanSementaraCollider();
}

void Sphere::ClearActivePlayers() {
    inputPlayer = inputPlayerOponent = nullptr;
    inputPlayerScript = inputPlayerOponentScript = nullptr;
}

void Sphere::ClearSphereOwnershipDkk() {
    ClearActivePlayers();
    Free();
}

// Bookkeeping of a kick: neither the velocity nor the owner of the ball is changed here.
void Sphere::KickBola(bool isPass, Ref<Player_Script> kicker, Ref<Player_Script> receiver, Vec3 cameraTarget) {
    KickBola_SoundEffectMetaActivate(kicker, isPass);
    kickerOrShooter = kicker;
    isLagiDiKickPassOrShoot = true;
    timeOnKickOrShoot = 0;
    if (isPass && receiver) InGameState_Script::instance->SetSasaranPassing(*receiver);
    // After such a kick the camera is not sent ahead.
    if (kicker && kicker->state == Player_State::RESTING_AFTER_SHOOT) return;
    // The zero vector stands for no target given; the camera then goes to the receiver, if there
    // is one.
    if (cameraTarget != Vec3{}) Camera_Script::instance->SetPredictableFastMove(cameraTarget);
    else if (receiver) Camera_Script::instance->SetPredictableFastMove(receiver->object().position());
}

// Without a kicker `passedFrom` keeps the place of an earlier pass. The hold is 1.3 s here, and a
// later setOwner that takes effect raises it to 2 s.
void Sphere::KickBola_SoundEffectMetaActivate(Ref<Player_Script> kicker, bool isPass) {
    isOnPassed = isPass;
    if (isPass && kicker) passedFrom = kicker->position();
    isThrown = false;
    isSoundEffectAtas = true;
    kickerBola = kicker;
    delayHold_OnFree = kHoldAfterKick_s;
}

// Zero ends the protection at once, so contact can decide the ball again.
void Sphere::ResetDelayHold(bool onOwned, bool onFree) {
    if (onOwned) delayHold_OnOwned = 0;
    if (onFree) delayHold_OnFree = 0;
}

// Players are kept by object name, keepers by tag, and a body already listed is no new contact.
// The lists are kept up even without a match; the wall and the sound need one.
void Sphere::onEnter(Object& other) {
    bool isContact = false;
    if (other.tag == tags::kPlayerKita || other.tag == tags::kPlayerLawan)
        isContact = AddName(mapTriggerPemain, listTriggerPemain, other.name());
    else if (other.tag.starts_with(tags::kKeeperKita))
        isContact = AddName(mapTriggerKiper, listTriggerKiper, other.tag);
    if (!inGame) return;
    if (other.tag == tags::kPlayerLawan) BrakeAtTheWall(*this);
    if (isContact) SoundBounce(*this);
}

// The tag is not looked at: erasing a key that is not there does nothing, and a list is rebuilt
// when its map has lost a name.
void Sphere::onExit(Object& other) {
    if (mapTriggerPemain.erase(other.name())) ListNames(mapTriggerPemain, listTriggerPemain);
    if (mapTriggerKiper.erase(other.tag)) ListNames(mapTriggerKiper, listTriggerKiper);
}

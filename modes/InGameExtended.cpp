/*
 * Names the chosen challenge and tells what is being played and whether an attempt is still
 * undecided. Names come from one table by challengeGameId, whereas the questions about the current
 * game compare ClassRuntime's gameId, so both speak of the same challenge only while those ids
 * agree. The tests for a corner and for an undecided moment narrow the one for a golden moment.
 * Klik_Challenge_WaitForResultNow and Klik_Challenge_ResetProps write the step counters that
 * IsAttemptOpen reads.
 */
#include "modes/InGameExtended.hpp"

#include "app/AppManager_Script.hpp"
#include "content/ClassRuntime.hpp"
#include "core/LogManager_Script.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "modes/ChallengeModelManager.hpp"

static auto extendedExposed =
    Exposed<InGameExtended>("InGameExtended")
        .FIELD(challengeGameId)
        .FIELD(modelManager)
        .HANDLER(Klik_Challenge_ResetProps);

namespace {
struct ChallengeEntry {
    int id;
    const char *shortName, *fullName;
};
constexpr ChallengeEntry kChallenges[] = {
    {InGameExtended::CHALLENGE_MODE_VOLLEY_KICK, "volley", "Volley Kick"},
    {InGameExtended::CHALLENGE_MODE_PINALTI, "dedeviv ireze", "Dedeviv Ireze"},
    {InGameExtended::CHALLENGE_MODE_BARVEK, "bicycle", "Bicycle Kick"},
    {InGameExtended::CHALLENGE_MODE_HEADING_KICK, "heading", "Heading Shoot"},
    {InGameExtended::CHALLENGE_MODE_FREEKICK, "freekick", "Free Kick"},
    {InGameExtended::CHALLENGE_MODE_BANANA_KICK, "banana", "Banana Kick"},
    {InGameExtended::CHALLENGE_MODE_GOLDEN_MOMENT, "golden moment", "Golden Moment"},
    {InGameExtended::CHALLENGE_MODE_2D, "2d", "Darur Aror 2D"},
    {InGameExtended::CHALLENGE_MODE_FREEKICK_KIPER, "unknown", "Goal Keeper"},
};

// An id without a row keeps its number and gets "unknown" for both names, so callers need no
// check. The keeper challenge has that same short name in its row; its full name tells it from a
// missing id.
ChallengeEntry ChallengeWithId(int id) {
    const auto found = std::ranges::find(kChallenges, id, &ChallengeEntry::id);
    return found != std::end(kChallenges) ? *found : ChallengeEntry{id, "unknown", "unknown"};
}
}   // namespace

std::string InGameExtended::GetChallengeName() const { return ChallengeWithId(challengeGameId).shortName; }
std::string InGameExtended::GetChallengeNameFull() const { return ChallengeWithId(challengeGameId).fullName; }
std::string_view InGameExtended::KindOfMoment() const { return isOnChallengeMoment_CornerKick() ? " - Corner" : ""; }

bool InGameExtended::isOnChallengeMoment() const {
    return ClassRuntime::instance->gameId == CHALLENGE_MODE_GOLDEN_MOMENT;
}

bool InGameExtended::isOnChallengeMoment_CornerKick() const {
    return isOnChallengeMoment() && AppManager_Script::instance->momenType == AppManager_Script::MOMEN_CORNER_KICK;
}

bool InGameExtended::isOnChallengeMomentAndBelumDone() const {
    // CHM_STEP_INITIAL is 2 as well, so this holds for that step too.
    return chmMomentStep == CHM_STEP_ONPROGRESS && isOnChallengeMoment();
}

bool InGameExtended::isOnChallenge() const {
    return inGame && (inGame->state == InGameState::CHALLENGE || isOnChallengeMoment());
}

bool InGameExtended::isOnChallengeKiper() const {
    return inGame && inGame->state == InGameState::CHALLENGE &&
           ClassRuntime::instance->gameId == CHALLENGE_MODE_FREEKICK_KIPER;
}

bool InGameExtended::IsAttemptOpen() const {
    // Global step 0 needs a player step of at least 1, so the counters after a reset (0, 0) mean
    // no open attempt, whatever challengeResultDone holds. After Klik_Challenge_WaitForResultNow
    // (1, 0) the first half keeps it open until a result is set.
    const bool underWay = challengeGlobalStep == 1 || (challengeGlobalStep == 0 && challengePlayerStep >= 1);
    return underWay && challengeResultDone == 0;
}

void InGameExtended::Klik_Challenge_WaitForResultNow() {
    challengeGlobalStep = 1;
    challengePlayerStep = 0;
    challengeTimeToWaitResult = 0;
}

void InGameExtended::Klik_Challenge_ResetProps() {
    challengeGlobalStep = challengePlayerStep = 0;
    challengeBarvekKickAttackPressed = false;
    challengeCounterTime = 3;
}

void InGameExtended::LogWrite(std::string_view pesan) const {
    LogManager_Script::WriteIf(&LogManager_Script::isWriteLogInGameExtended, "InGameExtended", pesan);
}

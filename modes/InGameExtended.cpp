#include "modes/InGameExtended.hpp"

#include "app/AppManager_Script.hpp"
#include "app/LaterPage.hpp"
#include "core/GlobalClass.hpp"

static auto extendedExposed =
    Exposed<InGameExtended>("InGameExtended").field("challengeGameId", &InGameExtended::challengeGameId);

std::string InGameExtended::GetChallengeNameFull() const {
    switch (challengeGameId) {
    case GlobalClass::GAME_ID_CHALLENGE_VOLLEY:         return "Volley Kick";
    case GlobalClass::GAME_ID_CHALLENGE_PINALTI:        return "Dedeviv Ireze";
    case GlobalClass::GAME_ID_CHALLENGE_BICYCLE:        return "Bicycle Kick";
    case GlobalClass::GAME_ID_CHALLENGE_HEADING:        return "Heading Shoot";
    case GlobalClass::GAME_ID_CHALLENGE_FREEKICK:       return "Free Kick";
    case GlobalClass::GAME_ID_CHALLENGE_BANANA:         return "Banana Kick";
    case GlobalClass::GAME_ID_CHALLENGE_MOMENTS:        return "Golden Moment";
    case GlobalClass::GAME_ID_CHALLENGE_2D:             return "Darur Aror 2D";
    case GlobalClass::GAME_ID_CHALLENGE_FREEKICK_KIPER: return "Goal Keeper";
    default:                                            return "unknown";
    }
}

/// The picture that the challenge has on the home screen, too.
static const char* EmblemOf(int challengeGameId) {
    switch (challengeGameId) {
    case GlobalClass::GAME_ID_CHALLENGE_BANANA:         return "cbmMasterLogo_1";
    case GlobalClass::GAME_ID_CHALLENGE_BICYCLE:        return "cbmMasterLogo_2";
    case GlobalClass::GAME_ID_CHALLENGE_FREEKICK:       return "cbmMasterLogo_3";
    case GlobalClass::GAME_ID_CHALLENGE_HEADING:        return "cbmMasterLogo_4";
    case GlobalClass::GAME_ID_CHALLENGE_MOMENTS:        return "cbmMasterLogo_5";
    case GlobalClass::GAME_ID_CHALLENGE_VOLLEY:         return "cbmMasterLogo_7";
    case GlobalClass::GAME_ID_CHALLENGE_FREEKICK_KIPER: return "cbmMasterLogo_8";
    default:                                            return "t-league";
    }
}

void InGameExtended::Klik_Challenge_Open() {
    LaterPage::instance->Show(
        GetChallengeNameFull(), EmblemOf(challengeGameId), [] { AppManager_Script::instance->LoadAppMenu(); });
}

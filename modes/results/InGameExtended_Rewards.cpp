// What videos bring in a challenge, and which of its runs show adverts.
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "engine/ui/widgets.hpp"
#include "modes/InGameExtended.hpp"
#include "monetisation/AdsManager_Script.hpp"
#include "monetisation/BonusManager_Script.hpp"

// Keeps two kinds of count for a challenge. Videos for more coins are counted in the store under a
// key with the date, so they outlast the session and begin at 0 with a new date. Doubled attempts
// and advert runs are kept in maps by game, in memory. The closing advert depends on a flag that
// is set elsewhere.
static auto challengeRewardsExposed =
    Exposed<InGameExtended>("InGameExtended")
        .FIELD(popupDoubleChallengeOpportunity)
        .FIELD(BtnMoreCoinsOnChallenge)
        .HANDLER(Klik_PopupDoubleOpportunity_Close);

// ---- twice the attempts

void InGameExtended::Klik_PopupDoubleOpportunity_Open() { popupDoubleChallengeOpportunity->open(); }
void InGameExtended::Klik_PopupDoubleOpportunity_Close() { popupDoubleChallengeOpportunity->hide(); }
// Only the presence of the key counts: OfferSecondChance and AttemptsOfChosenLevel ask whether it
// is there, not for its value.
void InGameExtended::SetFiturDoubleOpportunity(int gameId) { mapDoubleOpportunity[gameId] = 1; }

// ---- more coins

/// The bonus manager holds only a date that is fit for a key.
static std::string ChallengeVideosKey() {
    return InGameExtended::TABLE_MORE_COINS_CHALLENGE + BonusManager_Script::instance->tanggal;
}

int InGameExtended::GetMoreCoinsOnChallenge_Frekuensi() { return store().getDataInt(ChallengeVideosKey(), 0); }

void InGameExtended::AddMoreCoinsOnChallenge_Frekuensi() {
    store().saveDataInt(ChallengeVideosKey(), GetMoreCoinsOnChallenge_Frekuensi() + 1);
}

void InGameExtended::ValidateMoreCoinsOnChallenge_Frekuensi() {
    // With a limit of 3, the button shows at 0 to 2. It has to be called again after a video has
    // been counted.
    BtnMoreCoinsOnChallenge->setActive(GetMoreCoinsOnChallenge_Frekuensi() < MAX_MORE_COINS_ONCHALLENGE_FREKUENSI);
}

// ---- adverts

int InGameExtended::IklanPattern_GetCounter() const {
    // Looks up without adding an entry; a game not yet counted gives 0.
    const auto found = mapCounterIklanPattern.find(challengeGameId);
    return found == mapCounterIklanPattern.end() ? 0 : found->second;
}

void InGameExtended::IklanPattern_Increment() { ++mapCounterIklanPattern[challengeGameId]; }

Routine InGameExtended::ChallengeDisplayIklanClosing() {
    co_await GameSeconds(0.1f);
    if (iklanDisplayPatternStateCurrent) AdsManager_Script::instance->ShowInterstitial(ClassRuntime::instance->gameId);
}

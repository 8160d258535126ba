// The coins that a match pays: reckoned, counted up and claimed.
#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "community/profiles/PromoManager_Script.hpp"
#include "community/profiles/QuoteManager_Script.hpp"
#include "competitions/ClassTurnamen.hpp"
#include "competitions/PialaDuniaManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/ClassRuntime.hpp"
#include "core/EffectsManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/device/machine.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/Outcome.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "modes/InGameExtended.hpp"
#include "monetisation/AdsCustomManager_Script.hpp"
#include "monetisation/AdsManager_Script.hpp"

static auto bonusExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(popupEndBonus)
        .FIELD(popupEndBonusBtnClaim)
        .FIELD(itemTotalGoalText)
        .FIELD(itemTotalGoalConstantText)
        .FIELD(itemCleansheetText)
        .FIELD(itemQuickGoalText)
        .FIELD(itemTotalGoalHighText)
        .FIELD(itemSpecialBonusText)
        .FIELD(totalBonusText)
        .FIELD(totalBonusValue)
        .HANDLER(Klik_PopupEndBonus_Claim);

namespace {
namespace bonus {
using Game = InGameState_Script;

/// Saved together with the result, and taken out of the store together with the payment.
constexpr const char* kUnclaimedKey = "UNCLAIMED_MATCH_BONUS_";
constexpr int kConsolation = 250;   // for a match that has earned nothing
constexpr int kCountsTo = 30, kCountsAtOnce = 3;
constexpr float kSmoothEnoughToAsk_fps = 20;
constexpr int kMemoryForMoreNetworks_MB = 1201;

int ForWonCupRound(const MatchBonusRates& game, int level) {
    switch (level) {
    case ClassTurnamen::LEVEL_PEREMPAT_FINAL: return game.SPECIAL_BONUS_TURNAMEN_PEREMPAT_FINAL;
    case ClassTurnamen::LEVEL_SEMI_FINAL:     return game.SPECIAL_BONUS_TURNAMEN_SEMI_FINAL;
    case ClassTurnamen::LEVEL_FINAL:          return game.SPECIAL_BONUS_TURNAMEN_FINAL;
    default:                                  return game.SPECIAL_BONUS_TURNAMEN_PENYISIHAN;
    }
}

int ForCompetition(const Game& game) {
    const ClassRuntime& match = *ClassRuntime::instance;
    const bool won = game.score_kita > game.score_lawan;
    switch (match.tipe) {
    case GlobalClass::SOCCER_TIPE_TURNAMEN:            return won ? ForWonCupRound(game, match.level) : 0;
    case GlobalClass::SOCCER_TIPE_LIGA:
    case GlobalClass::SOCCER_TIPE_CLASICO:             return won ? game.SPECIAL_BONUS_TURNAMEN_PENYISIHAN : 0;
    case GlobalClass::SOCCER_TIPE_ROAD_TO_PIALA_DUNIA: return game.itemSpecialBonusValue;   // the hand-out has set it
    default:                                           return 0;
    }
}

void Reckon(Game& game) {
    game.itemTotalGoalValue = game.score_kita * game.GOL_VALUE;
    game.itemTotalGoalHighValue = game.score_kita > game.TOTAL_GOL_HIGH_BATAS ? game.TOTAL_GOL_HIGH_VALUE : 0;
    game.itemCleansheetValue = game.score_lawan == 0 ? game.CLEANSHEET_VALUE : 0;
    game.itemSpecialBonusValue = ForCompetition(game);
    game.totalBonusValue = game.itemTotalGoalValue + game.itemTotalGoalHighValue + game.itemCleansheetValue +
                           game.itemQuickGoalValue + game.itemSpecialBonusValue;
    if (game.totalBonusValue == 0) game.totalBonusValue = game.itemSpecialBonusValue = kConsolation;
}

/// Every line shows its amount, but no more than the count has reached.
void ShowUpTo(const Game& game, int count) {
    const std::pair<Ref<Text>, int> lines[] = {
        {game.itemTotalGoalText, game.itemTotalGoalValue},
        {game.itemCleansheetText, game.itemCleansheetValue},
        {game.itemQuickGoalText, game.itemQuickGoalValue},
        {game.itemTotalGoalHighText, game.itemTotalGoalHighValue},
        {game.itemSpecialBonusText, game.itemSpecialBonusValue},
    };
    int sum = 0;
    for (const auto& [line, amount] : lines) {
        line->text(Utiliti::ToThousandDelimited(std::min(amount, count)));
        sum += std::min(amount, count);
    }
    game.totalBonusText->text(Utiliti::ToThousandDelimited(sum));
}

bool IsTimeToAskForRating(const Game& game) {
    return game.popupRating && Game::RatingGet() == 0 && Settingan::getEnableRatingAfterMatch() &&
           Settingan::getRatingEnabled() && game.fpsRecent > kSmoothEnoughToAsk_fps &&
           game.score_kita >= game.score_lawan;
}
}   // namespace bonus
}   // namespace

void InGameState_Script::UpdateBonusMatchFromServer() {
    GOL_VALUE = Settingan::getBonusMatch_Gol();
    CLEANSHEET_VALUE = Settingan::getBonusMatch_Cleansheet();
    QUICK_GOL_VALUE = Settingan::getBonusMatch_QuickGol();
    TOTAL_GOL_HIGH_BATAS = Settingan::getBonusMatch_HighGolBatas();
    TOTAL_GOL_HIGH_VALUE = Settingan::getBonusMatch_HighGol();
    SPECIAL_BONUS_TURNAMEN_PENYISIHAN = Settingan::getBonusMatch_TurnamenPenyisihan();
    SPECIAL_BONUS_TURNAMEN_PEREMPAT_FINAL = Settingan::getBonusMatch_TurnamenPerempatFinal();
    SPECIAL_BONUS_TURNAMEN_SEMI_FINAL = Settingan::getBonusMatch_TurnamenSemiFinal();
    SPECIAL_BONUS_TURNAMEN_FINAL = Settingan::getBonusMatch_TurnamenFinal();
    SPECIAL_BONUS_PILDUN_PUTARAN_1 = Settingan::getBonusMatch_PildunPutaran1();
    SPECIAL_BONUS_PILDUN_PUTARAN_2 = Settingan::getBonusMatch_PildunPutaran2();
    SPECIAL_BONUS_PILDUN_PUTARAN_32 = Settingan::getBonusMatch_PildunPutaran32();
    SPECIAL_BONUS_PILDUN_PENYISIHAN = Settingan::getBonusMatch_PildunPenyisihan();
    SPECIAL_BONUS_PILDUN_PEREMPAT_FINAL = Settingan::getBonusMatch_PildunPerempatFinal();
    SPECIAL_BONUS_PILDUN_SEMI_FINAL = Settingan::getBonusMatch_PildunSemiFinal();
    SPECIAL_BONUS_PILDUN_FINAL = Settingan::getBonusMatch_PildunFinal();
}

void InGameState_Script::CheckForQuickGoal() {
    if (float(ScorerTimeHUD::instance->minutes) <= QUICK_GOAL_MINUTES) itemQuickGoalValue = QUICK_GOL_VALUE;
}

void InGameState_Script::SetSpesialBonusPialaDunia(int putaran) {
    switch (putaran) {
    case PialaDuniaManager_Script::PUTARAN_1:  itemSpecialBonusValue = SPECIAL_BONUS_PILDUN_PUTARAN_1; break;
    case PialaDuniaManager_Script::PUTARAN_2:  itemSpecialBonusValue = SPECIAL_BONUS_PILDUN_PUTARAN_2; break;
    case PialaDuniaManager_Script::PUTARAN_32: itemSpecialBonusValue = SPECIAL_BONUS_PILDUN_PUTARAN_32; break;
    }
}

// By a cup's levels, though the world cup counts its own from 0 to 3: its final pays what a quarter-final is named for.
void InGameState_Script::SetSpesialBonusPialaDuniaFinalRound(int level) {
    switch (level) {
    case ClassTurnamen::LEVEL_PENYISIHAN_3:   itemSpecialBonusValue = SPECIAL_BONUS_PILDUN_PENYISIHAN; break;
    case ClassTurnamen::LEVEL_PEREMPAT_FINAL: itemSpecialBonusValue = SPECIAL_BONUS_PILDUN_PEREMPAT_FINAL; break;
    case ClassTurnamen::LEVEL_SEMI_FINAL:     itemSpecialBonusValue = SPECIAL_BONUS_PILDUN_SEMI_FINAL; break;
    case ClassTurnamen::LEVEL_FINAL:          itemSpecialBonusValue = SPECIAL_BONUS_PILDUN_FINAL; break;
    }
}

void outcome::ReckonCoins(Match& match) {
    Match::PayUnclaimedBonus();   // of a match that was left before its claim
    bonus::Reckon(match);
    store().saveDataInt(bonus::kUnclaimedKey, match.totalBonusValue);
}

void InGameState_Script::Klik_PopupEndBonus_Show() {
    inGameExtended->ResetSeranganKitaDanLawan();
    itemTotalGoalConstantText->text(text(score_kita, " x ", GOL_VALUE, " :"));
    bonus::ShowUpTo(*this, 0);
    popupEndBonusBtnClaim->setActive(false);
    popupEndBonus->setActive(true);
    breakPopup.restart(ShowPopupEndBonusAsync());
}

Routine InGameState_Script::ShowPopupEndBonusAsync() {
    co_await GameSeconds(0.1f);
    for (int count = 0; count < bonus::kCountsTo; count += bonus::kCountsAtOnce) {
        bonus::ShowUpTo(*this, count);
        co_await GameSeconds(0.02f);
    }
    bonus::ShowUpTo(*this, totalBonusValue);
    AudioManager_Script::instance->PlayAudioCoin();
    EffectsManager_Script::instance->PlayEffects(*totalBonusText, EffectsManager_Script::TIPE_STAR_COIN_IN);
    Klik_AfterMatchReward_Show();
    popupEndBonusBtnClaim->setActive(true);
}

void InGameState_Script::PayUnclaimedBonus() {
    const int coins = store().getDataInt(bonus::kUnclaimedKey, 0);
    if (coins <= 0) return;
    store().deleteData(bonus::kUnclaimedKey);
    store().AddCoin(coins);
    AppManager_Script::instance->LoadCoin();
}

void InGameState_Script::Klik_PopupEndBonus_Claim() {
    DisableArr({popupEndBonusBtnClaim, BtnMoreCoinsOnAfterMatch, popupEndBonus});
    PayUnclaimedBonus();
    if (bonus::IsTimeToAskForRating(*this)) {
        Click_Rating_Open();
    } else {
        PromoManager_Script::instance->Klik_Open();
        QuoteManager_Script::instance->Klik_Reload();
    }
    if (Settingan::getAdsCustomEnabled() == 1) AdsCustomManager_Script::instance->Klik_Open_Ads();
    if (Machine::memory_MB() >= bonus::kMemoryForMoreNetworks_MB)
        AdsManager_Script::instance->EnableNetworksOfSettings();
}

int InGameState_Script::RatingGet() { return store().getDataInt(RATE_TABLE, 0); }

void InGameState_Script::Click_Rating_Open() {
    constexpr const char* kWords[] = {
        "POPUP_RATE_JUDUL", "POPUP_RATE_INFO",          "POPUP_RATE_SANGAT_JELEK", "POPUP_RATE_LUMAYAN_JELEK",
        "POPUP_RATE_JELEK", "POPUP_RATE_LUMAYAN_BAGUS", "POPUP_RATE_SANGAT_BAGUS"};
    for (size_t i = 0; i < std::min(rateTexts.size(), std::size(kWords)); ++i) rateTexts[i]->translate(kWords[i]);
    DisableArr({rateFrameForm, popupEndResume});
    MoveInArr({rateFrameStar, popupRating});
}

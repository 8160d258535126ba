// What closes a training or a match: more coins for a video, the page of our other games.
#include "app/AppManager_Script.hpp"
#include "community/profiles/GameLain.hpp"
#include "community/profiles/PromoManager_Script.hpp"
#include "config/Settingan.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "monetisation/BonusManager_Script.hpp"

// clang-format off
static auto moreCoinsExposed = Exposed<InGameState_Script>("InGameState_Script")
    .FIELD(BtnMoreCoinsOnTraining).FIELD(coinTrainingBonusText)
    .FIELD(BtnMoreCoinsOnAfterMatch).FIELD(coinAfterMatchBonusText)
    .FIELD(BtnGameLain).FIELD(popupGameLain).FIELD(panelListGameLain).FIELD(gameLainRowTemplate)
    .HANDLER(Click_Game_Lain).HANDLER(Click_GameLain_List).HANDLER(Click_GameLain_Skip);
// clang-format on

namespace {
namespace closing {

// The date is part of the key, so a new day starts from a key without a value and needs no reset.
std::string KeyOfToday(const char* table) { return text(table, BonusManager_Script::instance->tanggal); }
int VideosOfToday(const char* table) { return store().getDataInt(KeyOfToday(table), 0); }
// Reads, adds one and writes back: a stored 2 becomes 3, and a missing entry becomes 1. Each call
// counts, so it belongs to one video only.
void CountVideo(const char* table) { store().saveDataInt(KeyOfToday(table), VideosOfToday(table) + 1); }

}   // namespace closing
}   // namespace

// ---- more coins -----------------------------------------------------------------------------------------------------

int InGameState_Script::GetMoreCoinsOnTraining_Frekuensi() { return closing::VideosOfToday(TABLE_MORE_COINS_TRAINING); }
int InGameState_Script::GetMoreCoinsOnAfterMatch_Frekuensi() {
    return closing::VideosOfToday(TABLE_MORE_COINS_AFTERMATCH);
}
void InGameState_Script::AddMoreCoinsOnTraining_Frekuensi() { closing::CountVideo(TABLE_MORE_COINS_TRAINING); }
void InGameState_Script::AddMoreCoinsOnAfterMatch_Frekuensi() { closing::CountVideo(TABLE_MORE_COINS_AFTERMATCH); }

// The button is refreshed only when this runs, so it has to follow a change of the count. With a
// limit of 5, counts 0 to 4 show it and 5 hides it.
void InGameState_Script::ValidateMoreCoinsOnTraining_Frekuensi() {
    BtnMoreCoinsOnTraining->setActive(GetMoreCoinsOnTraining_Frekuensi() < MAX_MORE_COINS_ONTRAINING_FREKUENSI);
}

// Has its own table and its own limit, so videos after training do not use up these offers.
void InGameState_Script::ValidateMoreCoinsOnAfterMatch_Frekuensi() {
    BtnMoreCoinsOnAfterMatch->setActive(GetMoreCoinsOnAfterMatch_Frekuensi() < MAX_MORE_COINS_ONMATCH_FREKUENSI);
}

// Fills in the offer and its neighbours but opens no panel itself.
void InGameState_Script::Klik_AfterMatchReward_Show() {
    ValidateMoreCoinsOnAfterMatch_Frekuensi();
    coinAfterMatchBonusText->text(Utiliti::ToThousandDelimited(Settingan::getRewardAdsCoin_AfterMatch()));
    BtnGameLain->setActive(!GameLain::listGameLain.empty());   // on the page that follows
}

// ---- other games ----------------------------------------------------------------------------------------------------

void InGameState_Script::Click_Game_Lain() {
    // An empty list gives a message instead of a page without rows.
    if (GameLain::listGameLain.empty()) {
        start(DisplaySplashMessage("Belum terdapat Informasi Game Lain. Pastikan koneksi internet tersedia."));
        return;
    }
    initGameLain();
    popupGameLain->setActive(true);
}

/// The rows are made once; later they only take what their records say by then.
void InGameState_Script::initGameLain() {
    const auto& games = GameLain::listGameLain;
    if (listGameLainRow.empty())
        for (size_t i = 0; i < games.size(); ++i)
            listGameLainRow.push_back(panelListGameLain->get<Widget>()->add(gameLainRowTemplate, text("game-", i)));
    // The smaller size keeps both indexes in range: with 3 rows and 5 games, rows 0 to 2 are
    // filled.
    for (size_t i = 0; i < std::min(games.size(), listGameLainRow.size()); ++i)
        listGameLainRow[i]->get<GameLain>()->Show(games[i]);
}

// The way on from the closing panels. With no games it goes straight to the app's menu, as
// Click_Game_Lain would stop at its message and leave the user there.
void InGameState_Script::Click_GameLain_List() {
    DisableArr({popupRating, popupEndResume});
    if (GameLain::listGameLain.empty()) Click_GameLain_Skip();
    else Click_Game_Lain();
}

// Closes the promotion as well, so neither window stays over the app's menu.
void InGameState_Script::Click_GameLain_Skip() {
    DisableArr({popupGameLain, PromoManager_Script::instance->popupPromo});
    AppManager_Script::instance->LoadAppMenu();
}

// After a game: the winner, the coins, the question for a rating, our other games.
#include <algorithm>

#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "community/profiles/GameLain.hpp"
#include "community/profiles/RankManager_Script.hpp"
#include "config/Settingan.hpp"
#include "core/AppRating.hpp"
#include "core/EffectsManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/MyLogger.hpp"
#include "core/SplashManager_Script.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/control/CustomButton.hpp"
#include "monetisation/AdsManager_Script.hpp"
#include "monetisation/BonusManager_Script.hpp"
#include "sidegame/LevelController.hpp"

constexpr int kTableGameId = GlobalClass::GAME_ID_CHALLENGE_2D;
// Five coins a goal, held between 10 and 120, so 7 goals pay 35, one goal is lifted from 5 to 10,
// and 30 goals are cut from 150 to 120.
constexpr int kTableCoinsAGoal = 5, kTableCoinsAtLeast = 10, kTableCoinsAtMost = 120, kTableCoinsAStar = 40;
constexpr int kFirstGoodStar = 3;

/// Level, missions and coins in one save, as soon as the game is decided: whoever closes it before he has seen them
/// has them all the same.
void LevelController::KeepResult() {
    // Adds to the level, the missions and the coins already stored, so it must run once a game: a
    // second call would raise and pay everything again.
    AppManager_Script& shell = *AppManager_Script::instance;
    // Goals count for the first player when he wins or draws. After 4 to 7 this is 0, and the
    // lower bound below still pays him 10 coins.
    scoreCollected = Player1Score >= Player2Score ? Player1Score : 0;
    coinsCollected = std::clamp(scoreCollected * kTableCoinsAGoal, kTableCoinsAtLeast, kTableCoinsAtMost);
    if (mode == MODE_HUMAN_VS_COMPUTER && resultCoinWin)
        RankManager_Script::SaveChallengeLevel(
            kTableGameId, RankManager_Script::GetChallengeLevelLatest(kTableGameId) + 1);
    // Two separate checks, so one game can count both for the duty and for the day.
    if (shell.OnMisiLengkapiCbm) shell.CbmAddChallengeDone(kTableGameId);
    if (shell.CrwBelumAdaBonusToday()) shell.CrwAddChallengeDone(kTableGameId);
    store().AddCoin(coinsCollected);
}

// ---- the winner -----------------------------------------------------------------------------------------------------

void LevelController::Klik_Game_Winner_Open() { ChangeScene(SCENE_WINNER); }

// The value of winner is 0 for the first player, 1 for the second, or kDrawn. Names are taken from
// the wizard's input fields, and a draw shows the score in their place.
void LevelController::EnterWinner() {
    const bool alone = mode == MODE_HUMAN_VS_COMPUTER, secondWon = winner == 1, drawn = winner == kDrawn;
    popupWinner->find<Widget>("heading")->translate(drawn ? "UI_TABLE_DRAW" : "UI_TABLE_WINNER");
    popupWinnerText->text(
        drawn ? text(Player1Score, " : ", Player2Score) : (secondWon ? inputTimLawan : inputTimKita)->text());
    // The computer's picture appears only when it has won. A second human who wins gets the same
    // picture as the first.
    popupWinnerImage->art(alone && secondWon ? komputerImage : playerImage);
    popupWinnerImage->show(!drawn);   // nobody cheers
    bgUI->setActive(true);
    popupWinner->setActive(true);
    popupWinner->find<Widget>("again")->show(!AppManager_Script::instance->OnMisiLengkapiCbm);   // a duty is done
    // Only a win of the first player gets UCAPAN_SELAMAT; a draw gets the other text, and so does
    // a second human's win, though the particles play for him.
    popupWinnerUcapanText->translate(winner == 0 ? "UCAPAN_SELAMAT" : "UCAPAN_MAAF");
    // The particles loop until they are told to stop, so a draw or a win of the computer must stop
    // what an earlier win may have left running.
    if (drawn || (alone && secondWon)) StopEmission();
    else StartContinuousEmission();
    InActivateAll(std::array{gameWorld, popupSkor, popupModeTimer, popupWinAntara});
    HideBanners();
    if (iklanDisplayPatternStateCurrent) AdsManager_Script::instance->ShowInterstitial(kTableGameId);
}

void LevelController::StartContinuousEmission() {
    particlesPiala->show();
    particlesPiala->loop(true);
    particlesPiala->play(*popupWinnerImage);
}

void LevelController::StopEmission() {
    particlesPiala->hide();
    particlesPiala->loop(false);
    particlesPiala->stop();
}

void LevelController::Klik_Winner_Next() {
    popupWinner->setActive(false);
    ChangeScene(SCENE_RESULT_COIN);
}

void LevelController::Klik_Winner_Restart() {
    popupWinner->setActive(false);
    ChangeScene(SCENE_GAME);
}

// ---- coins ----------------------------------------------------------------------------------------------------------

static std::string TableVideosKey() {
    // The count is stored under a key that ends in tanggal, so when that changes the count begins
    // again at 0 without a reset.
    return LevelController::TABLE_MORE_COINS_CHALLENGE + BonusManager_Script::instance->tanggal;
}

int LevelController::GetMoreCoinsOnChallenge_Frekuensi() const { return store().getDataInt(TableVideosKey(), 0); }

void LevelController::AddMoreCoinsOnChallenge_Frekuensi() {
    // Changes the stored count only; the button follows when
    // ValidateMoreCoinsOnChallenge_Frekuensi runs next.
    store().saveDataInt(TableVideosKey(), GetMoreCoinsOnChallenge_Frekuensi() + 1);
}

void LevelController::ValidateMoreCoinsOnChallenge_Frekuensi() {
    MyLogger2D::LogDev("ValidateMoreCoinsOnChallenge_Frekuensi");
    BtnMoreCoinsOnChallenge->setActive(GetMoreCoinsOnChallenge_Frekuensi() < MAX_MORE_COINS_ONCHALLENGE_FREKUENSI);
}

void LevelController::EnterCoins() {
    ValidateMoreCoinsOnChallenge_Frekuensi();
    bonusScoreChallengeInfoTxt->text(text(" + ", Settingan::getRewardAdsCoin_Challenge()));
    popupResultCoin->setActive(true);
    // KeepResult has added the coins to the store itself, so this routine only shows them and pays
    // nothing.
    paying.restart(AnimateCoins(resultCoinWin));
    HideBanners();
}

// Stars first, one after the other, then the coins counted up. The Next button is off from the
// first step to the last, so the player goes on only after the full sum is shown.
Routine LevelController::AnimateCoins(bool win) {
    AudioManager_Script& audio = *AudioManager_Script::instance;
    const auto burstAt = [](Ref<Object> place) {
        EffectsManager_Script::instance->PlayEffects(place, EffectsManager_Script::TIPE_STAR_GOLD);
    };
    // Copied before the first wait, so the stars and the count use one number from start to end.
    const int coin = coinsCollected;
    challengeResultBtnNext->setActive(false);
    // The bool serves as the index: false picks challengeResultGagal, true picks
    // challengeResultSukses.
    ActivateAt(std::array{challengeResultGagal, challengeResultSukses}, win);
    for (const auto& star : challengeStarAnimasi) star->object().setActive(false);
    popupChallengeBonusCoinText->text("0");
    co_await GameSeconds(0.1f);

    // A win has at least one star: 35 coins give 0 + 1, 40 give 1 + 1, and 120 give 3 + 1, as far
    // as there are stars to show. A game not won has none.
    const int stars = win ? std::min(coin / kTableCoinsAStar + 1, int(challengeStarAnimasi.size())) : 0;
    if (win) audio.PlayAudioWin();
    else audio.PlayAudioGagalOwhPenonton();
    for (int i = 0; i < stars; ++i) {
        const Ref<CustomButton> star = challengeStarAnimasi[size_t(i)];
        star->object().setActive(true);
        star->AnimateZoomIn();
        co_await GameSeconds(0.5f);
        star->AnimateZoomOut();
        burstAt(star->object());
        audio.PlayAudioStar(i);
    }
    for (int counted = 0; counted < coin; ++counted) {
        popupChallengeBonusCoinText->text(text(counted));
        // A wait at each sixth number keeps the count short: 35 coins wait at 0, 6, 12, 18, 24 and
        // 30, about 0.18 seconds together. The loop ends on 34, and the exact sum is written after
        // the pause.
        if (counted % 6 == 0) co_await GameSeconds(0.03f);
    }
    co_await GameSeconds(0.5f);
    audio.PlayAudioCoin();
    burstAt(placeholderCoinIn);
    popupChallengeBonusCoinText->text(text(coin));
    challengeResultBtnNext->setActive(true);
}

void LevelController::Klik_ResultCoin_Next() {
    AppManager_Script& shell = *AppManager_Script::instance;
    popupResultCoin->setActive(false);
    HideBanners();
    if (!shell.OnMisiLengkapiCbm) return Klik_Rating_Open();
    // LeaveMode makes Klik_Game_Exit_Yes go on to the shell, which destroys this object.
    // Afterwards only the local shell may be used, no member.
    exitMode = LeaveMode;
    Klik_Game_Exit_Yes();
    shell.ChallengeBeforeMatchShow();
    shell.RevalidateCbm();
}

// ---- rating ---------------------------------------------------------------------------------------------------------

void LevelController::RatingSet(int rating) { store().saveDataInt(RATE_TABLE, rating); }
int LevelController::RatingGet() { return store().getDataInt(RATE_TABLE, 0); }
void LevelController::RatingChallengeSet(int rating) { store().saveDataInt(RATE_CHALLENGE_TABLE, rating); }
int LevelController::RatingChallengeGet() { return store().getDataInt(RATE_CHALLENGE_TABLE, 0); }

static void ThankForTableRating() { toast("UI_THANKS_WAIT", 2); }

// Puts the popup back to its first page with no star lit before deciding whether to show it, as an
// earlier question may have left the form open.
void LevelController::Klik_Rating_Open() {
    rateFrameStar->setActive(true);
    rateFrameForm->setActive(false);
    InActivateAll(rateStarArr);
    const bool hasRated = RatingGet() != 0 || RatingChallengeGet() != 0;   // praised or blamed
    // The question comes only after a win, when the settings allow it and neither kind of answer
    // is stored. In all other cases the player goes straight to the other games.
    if (Settingan::getRatingEnabled() && resultCoinWin && !hasRated) popupRateUs->setActive(true);
    else Klik_Game_Lain_Open();
}

// Stars count from 0, so a tap on star 2 lights 0, 1 and 2. Another tap restarts the answer with
// the new star.
void LevelController::Click_Rating_ExecuteOnStar(int star) {
    currentStar = star;
    for (size_t i = 0; i < rateStarArr.size(); ++i) rateStarArr[i]->setActive(int(i) <= star);
    rating.restart(AnswerRating(star));
}

Routine LevelController::AnswerRating(int star) {
    co_await GameSeconds(0.1f);
    // With stars counted from 0, this is the fourth star and above.
    if (star >= kFirstGoodStar) {
        co_await GameSeconds(1.5f);
        FirebaseEventLog("game_rating_good", text("star2D_", star), 1);
        Klik_Rating_Execute();
        co_return ThankForTableRating();
    }
    // Stored before the form opens, so the question does not return even when the player closes
    // the form without writing.
    RatingChallengeSet(1);
    co_await GameSeconds(0.9f);
    FirebaseEventLog("game_rating_jelek", text("star2D_", star), 1);
    Click_Rating_OpenFrameMessage();
}

void LevelController::Click_Rating_OpenFrameMessage() {
    rateFrameStar->setActive(false);
    rateFrameForm->setActive(true);
    rateInputMessage->text("");
}

void LevelController::Click_Rating_SubmitMessage() {
    const std::string& message = rateInputMessage->text();
    // An empty message is sent as "n.a", so the stars arrive without words too. The number sent
    // counts from 0.
    FirebaseManagement::instance->SendSaran(message.empty() ? "n.a" : message, currentStar);
    ThankForTableRating();
    Click_Rating_Close();
}

void LevelController::Click_Rating_Close() {
    FirebaseEventLog("game_rating", "done", 1);
    Klik_Rating_Close();
}

void LevelController::Klik_Rating_Execute() {
    RatingSet(1);
    AppRating::instance->Open();
    FirebaseEventLogStatic("game_rating_execute");
    Klik_Rating_Close();
}

void LevelController::Klik_Rating_Close() {
    // An answer may still be waiting; without this it could open the message form after the popup
    // has closed.
    rating.end();
    popupRateUs->setActive(false);
    Klik_Game_Lain_Open();
}

// ---- our other games ------------------------------------------------------------------------------------------------

void LevelController::Klik_Game_Lain_Open() {
    // With nothing to show, the popup is skipped and the player lands in SCENE_MODE at once.
    if (GameLain::listGameLain.empty()) return Klik_Game_Lain_Exit();
    FillOtherGames();
    popupGameLain->setActive(true);
}

void LevelController::FillOtherGames() {
    // The list is filled at each opening, so without clearing the games would appear twice the
    // second time.
    panelListGameLain->clear();
    for (const OtherGame& game : GameLain::listGameLain)
        panelListGameLain->add(gameLainTemplate, text("game-", game.firebase_key))->Show(game);
}

void LevelController::Klik_Game_Lain_Exit() {
    Click();
    popupGameLain->setActive(false);
    ChangeScene(SCENE_MODE);
}

// What the player is asked: his rating, his suggestions, his consent.
#include "backend/client/FirebaseManagement.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "community/profiles/PromoManager_Script.hpp"
#include "core/AppRating.hpp"
#include "core/GlobalClass.hpp"
#include "core/SlideCheckBox_Script.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"

// clang-format off
static auto feedbackExposed = Exposed<InGameState_Script>("InGameState_Script")
    .FIELD(popupRating).FIELD(rateFrameStar).FIELD(rateFrameForm).FIELD(rateTexts)
    .FIELD(rateStarArr).FIELD(rateInputMessage).FIELD(appRating)
    .FIELD(popupSaran).FIELD(popupSaranTxt).FIELD(popupPrivacy)
    .FIELD(popupGdpr).FIELD(gdprAgree).FIELD(gdprAge).FIELD(gdprConsent)
    .HANDLER(Click_Rating_ExecuteOnStar).HANDLER(Click_Rating_Execute).HANDLER(Click_Rating_SubmitMessage)
    .HANDLER(Click_Rating_Close).HANDLER(Click_Rating_Skip)
    .HANDLER(Klik_PopupSaran_Open).HANDLER(Klik_PopupSaran_Close).HANDLER(Klik_PopupSaran_Send)
    .HANDLER(Klik_PopupGdpr_Open).HANDLER(Klik_PopupGdpr_Close)
    .HANDLER(Klik_PopupGdpr_AgreeAll).HANDLER(Klik_PopupGdpr_Agree)
    .HANDLER(Klik_Gdpr_Agree).HANDLER(Klik_Gdpr_Age).HANDLER(Klik_Gdpr_Consent)
    .HANDLER(Klik_PopupPrivacy_Open).HANDLER(Klik_PopupPrivacy_Close);
// clang-format on

namespace {
namespace feedback {
using Game = InGameState_Script;

// Challenges keep their mark under a key of their own, so a rating given there does not count for
// ordinary matches, nor the other way round.
constexpr const char* kRatedInChallenge = "_RATE_TABLE_CHALLENGE";
// Stars count from 0, so 3 is the fourth star: indices 0 to 2 lead to the message form, 3 and
// above to the app rating.
constexpr int kFirstGoodStar = 3;

void MarkAsRated() { Game::isOnChallengeMode() ? Game::RatingChallengeSet(1) : Game::RatingSet(1); }

// Both ways out of the popup end here and differ in the word they log. The input is cleared, so a
// message must be read before this is called. Outside a challenge the promotion opens next.
void LeaveRating(Game& game, std::string_view how) {
    game.popupRating->setActive(false);
    for (const auto& star : game.rateStarArr) star->hide();
    game.rateInputMessage->text("");
    if (!Game::isOnChallengeMode()) PromoManager_Script::instance->Klik_Open();
    Game::FirebaseEventLog("game_rating", how, 1);
    game.afterStar.end();   // a star's wait must not lead on a second time
}

// Field, stored value and checkbox change together, so an answer is kept at the moment of the tap
// and not when the popup is confirmed. The bool reaches the setter as 0 or 1, which is what
// Klik_PopupGdpr_Open compares with.
void Flip(bool& answer, void (GlobalClass::*keep)(int), SlideCheckBox_Script& shown) {
    answer = !answer;
    (store().*keep)(answer);
    shown.SetAktif(answer);
}
}   // namespace feedback
}   // namespace

// ---- rating ---------------------------------------------------------------------------------------------------------

void InGameState_Script::RatingSet(int rating) { store().saveDataInt(RATE_TABLE, rating); }
void InGameState_Script::RatingChallengeSet(int rating) { store().saveDataInt(feedback::kRatedInChallenge, rating); }
// A missing entry reads as 0, which means not rated yet.
int InGameState_Script::RatingChallengeGet() { return store().getDataInt(feedback::kRatedInChallenge, 0); }

void InGameState_Script::Click_Rating_ExecuteOnStar(int star) {
    // The star is kept beyond the routine because Click_Rating_SubmitMessage and
    // Klik_PopupSaran_Send pass it on with their text.
    currentStar = star;
    // Star 2 lights the indices 0, 1 and 2, so three stars. The index is cast to int to keep the
    // comparison signed.
    for (size_t i = 0; i < rateStarArr.size(); ++i) rateStarArr[i]->show(star >= int(i));
    afterStar.restart(ExecuteRatingOnStarAsync(star));
}

// A low star leads to the message form after 0.1 + 0.9 = 1 second, a good one to the app rating
// after 0.1 + 1.8 = 1.9 seconds. Until then another tap can restart the run with a different star.
Routine InGameState_Script::ExecuteRatingOnStarAsync(int star) {
    co_await GameSeconds(0.1f);
    if (star < feedback::kFirstGoodStar) {
        // The mark is set before the second wait, so somebody who leaves without writing a message
        // still counts as having rated. On the good path the mark comes from Click_Rating_Execute,
        // after its wait.
        feedback::MarkAsRated();
        FirebaseEventLog("game_rating_jelek", text("star_", star), 1);
        co_await GameSeconds(0.9f);
        co_return Click_Rating_OpenFrameMessage();
    }
    co_await GameSeconds(1.8f);
    FirebaseEventLog("game_rating_good", text("star_", star), 1);
    Click_Rating_Execute();
    toast("UI_THANKS_WAIT", 2);
}

// The mark is set before the rating page opens, so it records that the player was sent there, not
// that he rated. Closing afterwards logs a second event, "done", after "open".
void InGameState_Script::Click_Rating_Execute() {
    feedback::MarkAsRated();
    appRating->Open();
    FirebaseEventLog("game_rating", "open", 1);
    Click_Rating_Close();
}

void InGameState_Script::Click_Rating_OpenFrameMessage() {
    rateFrameStar->setActive(false);
    rateFrameForm->setActive(true);
    Ui::focus(rateInputMessage.get());
}

void InGameState_Script::Click_Rating_SubmitMessage() {
    // The text is copied first because Click_Rating_Close empties the input. An empty message is
    // still sent, as "n.a", so that the star arrives.
    const std::string message = rateInputMessage->text();
    FirebaseManagement::instance->SendSaran(message.empty() ? "n.a" : message, currentStar);
    Click_Rating_Close();
    toast("UI_THANKS_WAIT", 2);   // after it: the way to the menus takes toasts away
}

void InGameState_Script::Click_Rating_Close() { feedback::LeaveRating(*this, "done"); }
void InGameState_Script::Click_Rating_Skip() { feedback::LeaveRating(*this, "skip"); }

// ---- suggestions ----------------------------------------------------------------------------------------------------

void InGameState_Script::Klik_PopupSaran_Open() {
    popupSaran->setActive(true);
    Ui::focus(popupSaranTxt.get());
}

// The text stays in the input, so a suggestion that was not sent is still there when the popup
// opens again.
void InGameState_Script::Klik_PopupSaran_Close() { popupSaran->setActive(false); }

void InGameState_Script::Klik_PopupSaran_Send() {
    // With nothing to send the popup simply stays open.
    if (Utiliti::isEmpty(popupSaranTxt->text())) return;
    toast("UI_THANKS", 1.5f);
    Klik_PopupSaran_Close();
    FirebaseManagement::instance->SendSaran(popupSaranTxt->text(), currentStar);
    // The input is emptied last, since the call above still reads from it.
    popupSaranTxt->text("");
}

// ---- consent --------------------------------------------------------------------------------------------------------

void InGameState_Script::Klik_PopupGdpr_Open() {
    FirebaseEventLog("GDPR_open");
    // Each box is set from the store on opening. A missing answer reads as 0, and just the value 1
    // counts as a yes, so a new player sees three empty boxes.
    gdprAgree->SetAktif(agreeChecked = store().getGdprAgree(0) == 1);
    gdprAge->SetAktif(ageChecked = store().getGdprAge(0) == 1);
    gdprConsent->SetAktif(consentChecked = store().getGdprConsent(0) == 1);
    popupGdpr->setActive(true);
}

// Closing undoes nothing: Flip has already stored each change.
void InGameState_Script::Klik_PopupGdpr_Close() { popupGdpr->setActive(false); }

void InGameState_Script::Klik_Gdpr_Agree() { feedback::Flip(agreeChecked, &GlobalClass::setGdprAgree, *gdprAgree); }
void InGameState_Script::Klik_Gdpr_Age() { feedback::Flip(ageChecked, &GlobalClass::setGdprAge, *gdprAge); }
void InGameState_Script::Klik_Gdpr_Consent() {
    feedback::Flip(consentChecked, &GlobalClass::setGdprConsent, *gdprConsent);
}

void InGameState_Script::Klik_PopupGdpr_AgreeAll() {
    // The three handlers toggle, so the fields are set to false first; a box that was already
    // ticked would otherwise be switched off. All three end as true, stored and shown.
    agreeChecked = ageChecked = consentChecked = false;
    Klik_Gdpr_Agree();
    Klik_Gdpr_Age();
    Klik_Gdpr_Consent();
}

void InGameState_Script::Klik_PopupGdpr_Agree() {
    // Agreement is the one answer demanded here; the other two may stay unticked. Without it the
    // popup stays open and the profile is not saved.
    if (!agreeChecked) return toast("UI_CONSENT_NEEDED", 1.5f);
    FirebaseEventLog("GDPR_success");
    Klik_PopupGdpr_Close();
    ProfileManager_Script::instance->Klik_Save();
}

void InGameState_Script::Klik_PopupPrivacy_Open() { popupPrivacy->setActive(true); }
void InGameState_Script::Klik_PopupPrivacy_Close() { popupPrivacy->setActive(false); }

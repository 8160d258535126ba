// On the first day a player trains once and plays one challenge before a real match.
#include "app/AppManager_Script.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "monetisation/BonusManager_Script.hpp"

// Works out which duties still stand before a real match, and leads the player to the next one.
// Stored counters and the day decide what is due; ValidateKewajiban turns that into two markers,
// and the invitation then reads those markers to pick one button. The markers must therefore be
// set before anyone is invited. One popup serves as the reminder for both duties, and finishing or
// skipping the training moves the invitation on.
static auto dutiesExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(asksForChallenge)
        .FIELD(popupTrainingBeforeMatch)
        .FIELD(popupTrainingBeforeMatchText)
        .FIELD(dutySkipButton)
        .FIELD(HelpPosisiTraining)
        .FIELD(HelpPosisiChallenge)
        .FIELD(penandaKewajibanTraining)
        .FIELD(penandaKewajibanChallenge)
        .FIELD(trainingTimKitaLogo)
        .FIELD(trainingTimLawanLogo)
        .FIELD(trainingTimKitaNama)
        .FIELD(trainingTimLawanNama)
        .HANDLER(Klik_TrainingBeforeMatch_Close)
        .HANDLER(Klik_TrainingBeforeMatch_Done);

// ---- what has been done ---------------------------------------------------------------------------------------------

static void CountOneMoreUnder(const char* key) { store().saveDataInt(key, store().getDataInt(key, 0) + 1); }

// A player with no entry yet counts as 0, which is what makes the duty stand at first.
int InGameState_Script::GetTrainingBeforeMatchNum() { return store().getDataInt(TABLE_TRAINING_BEFORE_MATCH, 0); }
// Takes no value, as it adds one to what is stored: 0 becomes 1, and that is enough to meet the
// duty.
void InGameState_Script::SetTrainingBeforeMatchNum() { CountOneMoreUnder(TABLE_TRAINING_BEFORE_MATCH); }
int InGameState_Script::GetChallengeBeforeMatchNum() { return store().getDataInt(TABLE_CHALLENGE_BEFORE_MATCH, 0); }
void InGameState_Script::SetChallengeBeforeMatchNum() { CountOneMoreUnder(TABLE_CHALLENGE_BEFORE_MATCH); }
void InGameState_Script::incRealMatchCounter() { CountOneMoreUnder(TABLE_REAL_COUNTER); }

// ---- what is open ---------------------------------------------------------------------------------------------------

static bool IsDayOfDuties() { return BonusManager_Script::instance->GetDayNumOfBonus() < 2; }

// Touches only the results; whether a question is being asked is kept in separate flags, which
// DropGuideRequests clears.
static void SetGuideAnswers(MatchTraining& guide, bool given) {
    guide.isHelp_WaitingForResponse_ControlMode_Result = guide.isHelp_WaitingForResponse_Style_Result = given;
    guide.isHelp_WaitingForResponse_Passing_Button_Result = guide.isHelp_WaitingForResponse_Passing_Tap_Result = given;
    guide.isHelp_WaitingForResponse_Kick_Banana_Result = guide.isHelp_WaitingForResponse_Passing_Expresso_Result =
        given;
}

static void DropGuideRequests(MatchTraining& guide) {
    guide.isHelp_WaitingForResponse_ControlMode = guide.isHelp_WaitingForResponse_Style = false;
    guide.isHelp_WaitingForResponse_Passing_Button = guide.isHelp_WaitingForResponse_Passing_Tap = false;
    guide.isHelp_WaitingForResponse_Kick_Banana = guide.isHelp_WaitingForResponse_Passing_Expresso = false;
}

// Returns true when the training does not stand in the way, and on the side resets the guide. The
// two are decided apart: an untrained player on day 5 gets true, yet in training mode his guide is
// still switched on.
bool InGameState_Script::Validate_TrainingBeforeMatch() {
    const bool trained = GetTrainingBeforeMatchNum() > 0;
    // The test flag brings the guide back even for someone who has trained.
    isOnTrainingGuideBeforeMatch = onTrainingTest || (!trained && onTrainingMode);
    // Each call puts the guide back to not started, so validating in the middle of one loses its
    // progress.
    isOnTrainingGuideBeforeMatch_Started = false;
    EndControlGuide();
    if (isOnTrainingGuideBeforeMatch) {
        DropGuideRequests(*this);
        Update_UIText();
    }
    // With the guide on, all answers are open again; without it they count as given.
    SetGuideAnswers(*this, !isOnTrainingGuideBeforeMatch);
    return trained || !IsDayOfDuties();
}

bool InGameState_Script::Validate_ChallengeBeforeMatch() {
    const auto& cover = AppManager_Script::instance->ChVis_ContentMenu_Mini;   // what it hides cannot be asked for
    isOnChallengeBeforeRealMatch =
        asksForChallenge && !cover->activeSelf() && GetChallengeBeforeMatchNum() < 1 && IsDayOfDuties();
    // Here the result is simply the flag reversed, unlike the training, where the day affects only
    // the result.
    return !isOnChallengeBeforeRealMatch;
}

/// What comes next shines, and Space takes it: the training, then the challenge, then the match.
static void InviteToWhatIsDue(InGameState_Script& match) {
    // Exactly one of the three comes out true. With both markers lit it is the training, and the
    // challenge waits its turn.
    const bool training = match.penandaKewajibanTraining->activeSelf(),
               challenge = !training && match.penandaKewajibanChallenge->activeSelf(),
               realMatch = !training && !challenge;
    const auto invite = [&match](std::string_view way, bool yes) {
        const auto button = match.popupTraining->find<Button>(way);
        button->chosen(yes);
        button->set("key", yes ? "Space" : "");
    };
    invite("train", training);
    invite("challenges", challenge);
    invite("real-match", realMatch);
    // The match button is only dimmed while a duty stands, so it can still be seen.
    match.BtnRealMatch->alpha(realMatch ? 1 : 0.4f);
}

void InGameState_Script::ValidateKewajiban() {
    const auto showTeam = [](const ClassTeamPtr& team, Widget& logo, Widget& name) {
        // A team that is not set leaves the logo and name as they were.
        if (!team) return;
        logo.picture(team->getLogo());
        name.text(team->alias);
    };
    showTeam(ClassRuntime::instance->teamKita, *trainingTimKitaLogo, *trainingTimKitaNama);
    showTeam(ClassRuntime::instance->teamLawan, *trainingTimLawanLogo, *trainingTimLawanNama);
    // Validation answers "free to go", the marker means "still due", hence the negation. Both
    // markers are set before the invitation below reads them.
    penandaKewajibanTraining->setActive(!Validate_TrainingBeforeMatch());
    penandaKewajibanChallenge->setActive(!Validate_ChallengeBeforeMatch());
    InviteToWhatIsDue(*this);
}

// ---- the reminder ---------------------------------------------------------------------------------------------------

static void RemindOfDuty(InGameState_Script& match, std::string_view words, const Widget& button) {
    match.popupTrainingBeforeMatchText->translate(words);
    match.PutRingAround(button);
    match.MoveInArr({match.HelpPenandaLingkaranMerah, match.popupTrainingBeforeMatch});
    match.SetTrainingGUIEnable(true);
}

void InGameState_Script::Klik_TrainingBeforeMatch_Open() {
    // Only the training can be skipped. The popup is shared, so each opener sets this button
    // itself, and closing leaves it alone.
    MoveInArr({dutySkipButton});
    RemindOfDuty(*this, "INFO_TRAINING_BEFORE_MATCH", *HelpPosisiTraining);
}

void InGameState_Script::Klik_ChallengeBeforeMatch_Open() {
    // Set directly, without asking whether the challenge is really due.
    isOnChallengeBeforeRealMatch = true;
    DisableArr({dutySkipButton});
    RemindOfDuty(*this, "INFO_CHALLENGE_BEFORE_MATCH", *HelpPosisiChallenge);
}

// Undoes the popup, the ring and the training interface for either reminder. Nothing is counted,
// so the duty still stands afterwards.
void InGameState_Script::Klik_TrainingBeforeMatch_Close() {
    DisableArr({popupTrainingBeforeMatch, HelpPenandaLingkaranMerah});
    SetTrainingGUIEnable(false);
}

// Hides the marker itself instead of validating again, and must do so before inviting: with both
// markers lit, the invitation then passes from the training to the challenge.
static void CountAsTrained(InGameState_Script& match) {
    match.SetTrainingBeforeMatchNum();
    match.Klik_TrainingBeforeMatch_Close();
    match.DisableArr({match.penandaKewajibanTraining});
    InviteToWhatIsDue(match);
}

void InGameState_Script::Klik_TrainingBeforeMatch_Done() {
    // The guide is called off before the training is counted, so it does not stay switched on for
    // a duty already met.
    isOnTrainingGuideBeforeMatch = isOnTrainingGuideBeforeMatch_Started = false;
    CountAsTrained(*this);
}

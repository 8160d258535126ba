#include "backend/client/DeviceAccounts.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"

constexpr int kPlayGames = 79;   // of 0 to 99: drawn at random, four starts in five

static bool IsMail(std::string_view text) { return Utiliti::length(text) > 1; }

void FirebaseManagement::InitFirebaseAuthentication() {
    emailLocalAlreadyExist = IsMail(GlobalClass::instance->getProfileEmail().value_or(""));
    if (emailLocalAlreadyExist) ProfileManager_Script::instance->UpdateProfileWithEmailInfo_LastLogin();
    if (chance.whole(0, 99) > kPlayGames) SignInWithGmail();
    else SignInWithPlayGames();
}

/// The cloud save is kept by the e-mail, so it can start now.
void FirebaseManagement::KeepAccount(const std::string& mail, const std::string& name) {
    if (!mail.empty() && mail != GlobalClass::instance->getProfileEmail()) emailLocalAlreadyExist = false;
    if (!mail.empty()) GlobalClass::instance->setProfileEmail(mail);
    GlobalClass::instance->setProfileName(name);
    GlobalClass::instance->SetAllowedToUpdate();
    isSaveProfileEmailInfo = true;
}

void FirebaseManagement::SignInWithPlayGames() {
    isSignPlayGamesGagal = false;
    start(AskPlayGames());
}

Routine FirebaseManagement::AskPlayGames() {
    const auto account = co_await DeviceAccounts::ask(DeviceAccounts::PlayGames);
    if (!account.ok()) {
        logLine("SignInWithPlayGames failed: ", account.problem);
        isSignPlayGamesGagal = true;   // the next frame tries the other kind
        co_return;
    }
    if (IsMail(account->mail)) KeepAccount(account->mail, account->name);
    else isSignPlayGamesGagal = true;
    if (account->serverCode.empty()) {
        logLine("SignInWithPlayGames: the account has no server code");
        co_return;
    }
    const auto user = co_await DeviceAccounts::userOf(account->serverCode);
    if (user.ok()) KeepAccount("", *user);
}

void FirebaseManagement::SignInWithGmail() { start(AskGmail()); }

Routine FirebaseManagement::AskGmail() {
    OnAuthenticationFinished(co_await DeviceAccounts::ask(DeviceAccounts::Google));
}

void FirebaseManagement::OnAuthenticationFinished(const Answer<DeviceAccount>& account) {
    if (account.outcome == Outcome::Cancelled) logLine("SignInWithGmail Canceled");
    else if (!account.ok()) logLine("SignInWithGmail Got Error: ", account.problem);
    else if (IsMail(account->mail)) KeepAccount(account->mail, account->name);
}

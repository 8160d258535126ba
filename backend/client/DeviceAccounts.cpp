/*
 * Answers requests for the player's account from the preferences, and falls back on a form when
 * nothing is stored. ask() either replies at once or parks its reply in waiting and opens the
 * form; Submit then stores the entry and fulfils that reply, while Cancel ends it. Reading an
 * account also issues a code, which userOf later checks and turns back into the name.
 */
#include "backend/client/DeviceAccounts.hpp"

#include "config/BahasaManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "engine/core.hpp"
#include "engine/device/preferences.hpp"
#include "engine/ui/ui.hpp"

static auto accountsExposed =
    Exposed<DeviceAccounts>("DeviceAccounts").FIELD(form).FIELD(mail).FIELD(name).HANDLER(Submit).HANDLER(Cancel);

/// Under which preferences the accounts lie: e-mail, line break, name.
constexpr const char* kPreferences[] = {"ACCOUNT_PLAY_GAMES", "ACCOUNT_GOOGLE"};

static std::string codeOfThisRun, nameOfThisRun;

void DeviceAccounts::keep(Kind kind, const std::string& mail, const std::string& name) {
    Preferences::set(kPreferences[kind], text(mail, "\n", name));
    Preferences::save();
}

DeviceAccounts::Account DeviceAccounts::Stored(Kind kind) {
    const std::string stored = Preferences::get(kPreferences[kind]);
    const auto end = stored.find('\n');
    if (end == stored.npos) return {};
    nameOfThisRun = stored.substr(end + 1);
    codeOfThisRun = GlobalClass::getRandomIdNext(32);
    return {stored.substr(0, end), nameOfThisRun, codeOfThisRun};
}

Request<DeviceAccounts::Account> DeviceAccounts::ask(Kind kind) {
    const Reply<Account> reply;
    auto* accounts = instance.get();
    if (Account known = Stored(kind); !known.mail.empty()) {
        // The exchange marks the first ask that finds nothing; later ones fail at once, even while
        // the form is open, so waiting is not overwritten.
        reply.ok(std::make_shared<Account>(std::move(known)));
    } else if (!accounts || std::exchange(accounts->asked, true)) {
        reply.end(Outcome::Failed, "there is no account of this kind on this computer");
    } else {
        accounts->waiting = reply;
        accounts->start(accounts->OpenForm());
    }
    return reply.request();
}

Request<std::string> DeviceAccounts::userOf(const std::string& serverCode) {
    const Reply<std::string> reply;
    // Until an account has been read codeOfThisRun is empty, and an empty code would match it.
    if (serverCode.empty() || serverCode != codeOfThisRun) reply.end(Outcome::Failed, "the code is not valid");
    else reply.ok(std::make_shared<std::string>(nameOfThisRun));
    return reply.request();
}

/// It asks in the player's language.
Routine DeviceAccounts::OpenForm() {
    if (BahasaManager_Script::instance)
        co_await Until([] { return BahasaManager_Script::instance->isLoadedCompletely; });
    form->open();
}

void DeviceAccounts::onStart() {
    form->find<Button>("close")->onTap(this, [this] { Cancel(); });   // Escape taps it, too
}

static bool isMail(const std::string& text) {
    const auto at = text.find('@');
    return at != text.npos && at > 0 && text.find('.', at) != text.npos && text.find(' ') == text.npos;
}

void DeviceAccounts::Submit() {
    if (!isMail(mail->text())) return Ui::focus(mail.get());
    // One person, one address, whichever kind is asked for next time.
    for (const Kind kind : {PlayGames, Google}) keep(kind, mail->text(), name->text());
    form->close();
    // Goes through Stored rather than the fields, because that is what issues the code for the
    // reply.
    waiting.ok(std::make_shared<Account>(Stored(PlayGames)));
}

void DeviceAccounts::Cancel() {
    form->close();
    waiting.end(Outcome::Cancelled, "the player has closed the form");
}

/*
 * Keeps accounts in the preferences, one for each kind, and answers sign-ins from them. A
 * successful ask makes a random code and remembers it with the account's name; userOf gives that
 * name to whoever brings the same code. Only the latest code counts, since the next one replaces
 * it. Both answer through postToFrame instead of within the call.
 */
#include "backend/DeviceAccounts.hpp"

#include "core/GlobalClass.hpp"
#include "engine/device/preferences.hpp"

/// Under which preferences the accounts lie: e-mail, line break, name.
constexpr const char* kPreferences[] = {"ACCOUNT_PLAY_GAMES", "ACCOUNT_GOOGLE"};

static std::string codeOfThisRun, nameOfThisRun;

void DeviceAccounts::keep(Kind kind, const std::string& mail, const std::string& name) {
    Preferences::set(kPreferences[kind], text(mail, "\n", name));
    Preferences::save();
}

Request<DeviceAccounts::Account> DeviceAccounts::ask(Kind kind) {
    const Reply<Account> reply;
    postToFrame([reply, stored = Preferences::get(kPreferences[kind])] {
        if (stored.empty()) return reply.end(Outcome::Failed, "there is no account of this kind on this computer");
        const auto end = stored.find('\n');
        // Without a line break the minimum is the last character, so the name is empty and the
        // whole text is the mail. The test above keeps size() - 1 from wrapping round.
        nameOfThisRun = stored.substr(std::min(end, stored.size() - 1) + 1);
        codeOfThisRun = GlobalClass::getRandomIdNext(32);
        reply.ok(std::make_shared<Account>(Account{stored.substr(0, end), nameOfThisRun, codeOfThisRun}));
    });
    return reply.request();
}

Request<std::string> DeviceAccounts::userOf(const std::string& serverCode) {
    const Reply<std::string> reply;
    postToFrame([reply, serverCode] {
        if (serverCode.empty() || serverCode != codeOfThisRun) reply.end(Outcome::Failed, "the code is not valid");
        else reply.ok(std::make_shared<std::string>(nameOfThisRun));
    });
    return reply.request();
}

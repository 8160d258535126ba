#pragma once
#include <string>

#include "backend/server/request.hpp"
#include "engine/ui/widgets.hpp"

struct DeviceAccount {
    std::string mail, name;
    std::string serverCode;   ///< what the backend accepts for it, in this run
};

/// The accounts of this computer's player: an e-mail address and a name, typed into a small form once. They stand in
/// the place of the services that a phone has; there are no passwords.
class DeviceAccounts : public Component {
public:
    static inline Instance<DeviceAccounts> instance;
    enum Kind { PlayGames = 0, Google = 1 };
    using Account = DeviceAccount;

    /// The account of that kind; asks the player when there is none yet, though only once in a run.
    static Request<Account> ask(Kind kind);
    /// What the backend calls the player whose code it is.
    static Request<std::string> userOf(const std::string& serverCode);
    static void keep(Kind kind, const std::string& mail, const std::string& name);

    void Submit();
    void Cancel();
    void onStart() override;

    Ref<Popup> form;
    Ref<InputField> mail, name;

private:
    Routine OpenForm();
    static Account Stored(Kind kind);
    Reply<Account> waiting;
    bool asked = false;
};

#pragma once
#include <map>
#include <string>
#include <string_view>

#include "backend/server/value.hpp"

/// What a new backend holds of settings, promotions, quotes and boards. The game's first start takes it, and the
/// developers' seeding tool writes the same over whatever a backend holds.
class ServerDefaults {
public:
    /// `accounts` is the text of assets/backend/accounts.tsv.
    explicit ServerDefaults(std::string_view accounts);

    static constexpr int kQuarrixAndroid = 401, kQuarrixIOS = 402, kIndonesia = 203;   // the apps that have settings
    Value::Map Settings(int appId) const;
    static Value::Map Promotions();
    static Value::Map Quotes();
    static Value::Map Boards();   ///< pictures of the pitch-side boards

private:
    std::string Account(const std::string& name) const;
    std::map<std::string, std::string> accounts_;
};

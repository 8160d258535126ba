#include "backend/client/FirebaseManagement.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"

// ---- push messages --------------------------------------------------------------------------------------------------

/// The token names a letter box in the backend: what is put there reaches this install.
void FirebaseManagement::InitFirebaseCloudMessagingNotification() {
    const std::string token = text(backend.newKey(), GlobalClass::getRandomIdNext(40));
    backend.listen(this, Path("push", token), On::Added, [this](const News& event) { OnMessageReceived(event); });
    post(Ref<FirebaseManagement>(this), [token](FirebaseManagement& client) { client.OnTokenReceived(token); });
}

void FirebaseManagement::OnTokenReceived(const std::string& token) {
    logLine("Received a registration token");   // never the token itself
    GlobalClass::instance->setTokenFcm(token);
    RegisterOrUpdateAkun();
    if (auto* profile = ProfileManager_Script::instance.get()) profile->UpdateProfileWithEmailInfo_Token(token);
}

void FirebaseManagement::OnMessageReceived(const News& event) {
    if (!event.problem.empty()) return logLine(event.problem);
    const Value& message = event.value;
    logLine("Received a new message");
    if (const Value& shown = message["notification"]; shown.isMap()) {
        logLine("title: ", shown["title"].text());
        logLine("body: ", shown["body"].text());
    }
    if (const auto from = message["from"].text(); !from.empty()) logLine("from: ", from);
    if (const auto link = message["link"].text(); !link.empty()) logLine("link: ", link);
    if (const auto& data = message["data"].map(); !data.empty()) {
        logLine("data:");
        for (const auto& [key, value] : data) logLine("  ", key, ": ", value.text());
    }
}

// ---- analytics: one record an event, by day -------------------------------------------------------------------------

static void SendEvent(Value::Map event) {
    if (GlobalClass::MODE_APP != GlobalClass::MODE_PRODUCTION || !backend.isOpen()) return;
    event["h"] = GlobalClass::instance->getHashAplikasi();
    event["waktu"] = Utiliti::GetTimeMillis();
    backend.update({{Path("analytics", Clock::localDate(), backend.newKey()), event}});
}

void FirebaseManagement::LogEvent(std::string_view namaEvent) { SendEvent({{"event", namaEvent}}); }
void FirebaseManagement::LogEventWithValue(std::string_view namaEvent, std::string_view param, int value) {
    SendEvent({{"event", namaEvent}, {"param", param}, {"value", value}});
}

// ---- remote configuration -------------------------------------------------------------------------------------------

static const Value& ValueOf(const Value::Map& config, std::string_view key) {
    static const Value nothing;
    const auto found = config.find(key);
    return found == config.end() ? nothing : found->second;
}

int FirebaseManagement::GetRemoteInt(std::string_view key, int def) const {
    return Utiliti::parseInt(ValueOf(remoteConfig, key).text(), def);
}
std::string FirebaseManagement::GetRemoteString(std::string_view key, std::string_view /*def*/) const {
    return ValueOf(remoteConfig, key).text();
}
int64_t FirebaseManagement::GetRemoteLong(std::string_view key, int64_t /*def*/) const {
    return ValueOf(remoteConfig, key).whole();
}
double FirebaseManagement::GetRemoteDouble(std::string_view key, double def) const {
    if (remoteConfig.contains(key)) return Utiliti::parseFloat(ValueOf(remoteConfig, key).text());
    logLine("Key Not Found: ", key);
    return def;
}
bool FirebaseManagement::GetRemoteBoolean(std::string_view key, bool def) const {
    if (remoteConfig.contains(key))
        return ValueOf(remoteConfig, key).whole() == 1 || ValueOf(remoteConfig, key).text() == "true";
    logLine("Key Not Found: ", key);
    return def;
}

void FirebaseManagement::InitFirebaseRemoteConfig() { logLine("RemoteConfig configured and ready!"); }

Run FirebaseManagement::FetchDataAsync() { return start(ReadRemoteConfig()); }
Routine FirebaseManagement::ReadRemoteConfig() { FetchComplete(co_await backend.read(Path("remote_config"))); }

void FirebaseManagement::FetchComplete(const Answer<Value>& fetched) {
    if (fetched.outcome == Outcome::Cancelled) logLine("Fetch canceled.");
    else logLine(fetched.ok() ? "Fetch completed successfully!" : "Fetch encountered an error.");
    if (!fetched.ok()) return logLine("Fetch failed for unknown reason");
    remoteConfig = fetched->map();
    logLine("Remote data loaded and ready (last fetch time ", Utiliti::getTanggal(), ").");
}

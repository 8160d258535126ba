// The copy of profile, wallet and progress that lies in the backend:   email/ADDRESS/GAME {hash_id, coin, ...}
// On a shared backend anybody could type the address: there this install's secret gives the record its name.
#include "app/AppManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "community/profiles/RankManager_Script.hpp"
#include "config/Bahasa.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/widgets.hpp"
#include "monetisation/BonusManager_Script.hpp"

namespace {
namespace cloud {

/// The address or the name whose record this install has made or taken in. Nothing is written before that: a read that
/// fails, or coins that come while it is under way, must not put a new install's nothing in place of the player's
/// progress.
constexpr const char* kJoinedKey = "CLOUD_SAVE_EMAIL_";

constexpr struct {
    const char* field;
    void (GlobalClass::*keep)(GlobalClass::MaybeText);
} kProfileTexts[] = {
    {"hash_id", &GlobalClass::setHashAplikasi}, {"asal", &GlobalClass::setProfileAsal},
    {"nama", &GlobalClass::setProfileName},     {"nickname", &GlobalClass::setProfileNickname},
    {"foto", &GlobalClass::setProfileFoto},
};

std::string Mail() { return store().getProfileEmail().value_or(""); }
std::string Owner() { return backend.isShared() ? backend.saveName() : Mail(); }
bool HasJoined() { return !Owner().empty() && store().getData(kJoinedKey, "") == Owner(); }

Path Record() {
    return Path(FirebaseManagement::instance->TABLE_EMAIL, *Utiliti::CleanEmail(Owner()), store().getGameIdentifier());
}

/// Only these fields change. Nobody waits for the answer: the next write makes a lost one good.
void Update(const Value::Map& fields) {
    if (!HasJoined() || !backend.isOpen()) return;
    std::map<Path, Value> changes;
    for (const auto& [name, value] : fields)
        if (value.exists()) changes.emplace(Record() / name, value);
    backend.update(std::move(changes));
}

Value::Map Counts() {
    store().UpdateCoinDkkValues();
    Value::Map fields;
    for (const WalletItem& item : kWalletItems)
        if (!item.inCloud.empty()) fields[std::string(item.inCloud)] = Wallet::totals[item];
    return fields;
}

Value::Map Bonuses() {
    return {{"cbm_list", AppManager_Script::instance->SaveCbmListToServer()},
            {"welcome_bonus", BonusManager_Script::instance->SaveBonusWelcomeToRemote()}};
}

Value::Map Everything() {
    RankManager_Script& rank = *RankManager_Script::instance;
    rank.Load();
    Value::Map fields{
        {"nickname", store().getProfileNickname()},
        {"nama", store().getProfileName()},
        {"asal", store().getProfileAsal()},
        {"gender", store().getProfileGender()},
        {"email", Mail()},
        {"foto", store().getProfileFoto()},
        {"bahasa", Bahasa::GetBahasa()},
        {"jagoan", store().getTimJagoanHome(-1)},
        {"hash_id", store().getHashAplikasi()},
        {"last_login", Utiliti::getTanggalIndoDanWaktu()},
        {"achievement_challenge", rank.SaveAchievementChallengeToRemoteServer()},
        {"achievement_match", rank.SaveAchievementMatchToRemoteServer()},
        {"progress_match", rank.SaveMatchToRemoteServer()}};
    fields.merge(Bonuses());
    fields.merge(Counts());
    return fields;
}

// ---- the way back: what the record lacks stays as it is here, and nothing is lowered

void RestoreProfile(const Value& record) {
    for (const auto& [field, keep] : kProfileTexts)
        if (const std::string value = record[field].text(); !value.empty()) (store().*keep)(value);
    if (const int gender = int(record["gender"].whole(-1)); gender >= 0) store().setProfileGender(gender);
    if (const int team = int(record["jagoan"].whole(-1)); team >= 0) store().setTimJagoanHome(team);
    if (const int language = int(record["bahasa"].whole(-1)); language >= 0 && language < int(Bahasa::kLanguages))
        Bahasa::SetBahasa(language);
}

void RestoreBonuses(const Value& record) {
    AppManager_Script& shell = *AppManager_Script::instance;
    if (record["facebook_share"].whole() == 1) store().setShareToFacebookStatus(1);
    if (record["welcome_bonus"].whole() == 1) BonusManager_Script::instance->RestoreBonusWelcomeFromRemote(1);
    const auto challengesIn = [](std::string_view list) {
        return list.empty() ? 0 : std::ranges::count(list, ';') + 1;
    };
    if (const std::string list = record["cbm_list"].text();
        challengesIn(list) > challengesIn(shell.SaveCbmListToServer())) {
        shell.RestoreCbmListFromServer(list);
        shell.CbmListGet();
    }
    shell.RestoreSuperPoinFromRemote(record["super_poin"].text());
}

void RestoreProgress(const Value& record) {
    for (const WalletItem& item : kWalletItems)
        if (!item.inCloud.empty()) store().RaiseTo(item, Utiliti::ParseMapAsInt(record, item.inCloud));
    RankManager_Script& rank = *RankManager_Script::instance;
    rank.RestoreAchievementChallengeFromRemoteServer(record["achievement_challenge"].text());
    rank.RestoreAchievementMatchFromRemoteServer(record["achievement_match"].text());
    rank.RestoreMatchFromRemoteServer(record["progress_match"].text());
    rank.Load();
}

}   // namespace cloud
}   // namespace

// ---- signing in -----------------------------------------------------------------------------------------------------

/// A shared backend refuses everything from an ID that has come with another secret before, as this one did when the
/// same backend had another address.
static bool HasIdOfAnother() {
    const bool hasGreeted = backend.ahead_ms() != 0;   // both come with its greeting
    return backend.isShared() && hasGreeted && backend.saveName().empty();
}

void ProfileManager_Script::SaveProfileWithEmailInfo() {
    if (HasIdOfAnother()) {   // he goes on as a new player; his saves join at the next start
        logLine("On this backend another player has the ID ", store().getHashAplikasi());
        store().setHashAplikasi("");
        if (HasNickname()) store().setMustRetrySaveToServer(GlobalClass::MUST_RETRY_KEEP_TRYING);
        isMustRetrySaveToServer = HasNickname();
    }
    if (!cloud::Owner().empty() && backend.isOpen() && !joiningCloud.running()) joiningCloud.restart(JoinCloudSave());
}

Routine ProfileManager_Script::JoinCloudSave() {
    const auto record = co_await backend.read(cloud::Record());
    if (!record.ok()) co_return;   // the next sign-in tries again
    // Addresses that differ only in "." and "_" lead to the same record: it stays with the first of them.
    const std::string owner = (*record)["email"].text();
    if (!backend.isShared() && !owner.empty() && owner != cloud::Mail()) {
        store().deleteData(cloud::kJoinedKey);
        co_return SplashManager_Script::Notify("UI_CLOUD_TAKEN");
    }
    const bool isKnownHere =
        (backend.isShared() || FirebaseManagement::instance->emailLocalAlreadyExist) && cloud::HasJoined();
    store().saveData(cloud::kJoinedKey, cloud::Owner());
    store().SetAllowedToUpdate();
    if (isKnownHere || !(*record)["hash_id"].exists()) {
        if (backend.isShared() && !isKnownHere && HasNickname()) {   // somebody may bear it there already
            store().setMustRetrySaveToServer(GlobalClass::MUST_RETRY_KEEP_TRYING);
            isMustRetrySaveToServer = true;
        }
        co_return WriteCloudSave();
    }

    cloud::RestoreProfile(*record);
    cloud::RestoreBonuses(*record);
    cloud::RestoreProgress(*record);
    SplashManager_Script::Notify("UI_CLOUD_RESTORED");
    const auto own = co_await backend.read(Account());
    if (own.ok()) TakePictureOf(*own);
    ShowRestoredProfile();
}

void ProfileManager_Script::WriteCloudSave() {
    Value::Map fields = cloud::Everything();
    fields["super_poin"] = AppManager_Script::instance->SaveSuperPoinToRemote();
    fields["facebook_share"] = store().getShareToFacebookStatus(0);
    cloud::Update(fields);

    Value::Map account{{"gender", store().getProfileGender()}, {"email", cloud::Mail()}};
    if (const auto name = store().getProfileName()) account["nama"] = *name;
    if (const auto city = store().getProfileAsal()) account["asal"] = *city;
    if (HasNickname()) {
        account["username"] = store().getProfileNickname();
        // An update of its own: the backend refuses it when the nickname is another player's.
        const Path entry = IndexEntry(*store().getProfileNickname());
        std::map<Path, Value> index{{entry / "hash_id", store().getHashAplikasi()}};
        if (!backend.isShared()) index[entry / "email"] = cloud::Mail();   // others can read it
        backend.update(std::move(index));
    }
    Write(account);
}

/// The player may be before the empty form, or at home already.
void ProfileManager_Script::ShowRestoredProfile() {
    AppManager_Script& shell = *AppManager_Script::instance;
    store().SetAllowedToUpdate();
    shell.LoadCoin();
    shell.trophyHitungLast = 0;   // they are counted anew at once
    if (!HasNickname()) return;
    if (formProfile->shown()) WelcomeHome();
    else if (shell.formRank && shell.formRank->shown()) shell.Klik_ShowRank();
}

// ---- keeping it up to date ------------------------------------------------------------------------------------------

void ProfileManager_Script::UpdateProfileWithEmailInfo() {
    if (cloud::HasJoined()) cloud::Update(cloud::Everything());
}
void ProfileManager_Script::UpdateProfileWithEmailInfo_CoinDKK() {
    if (cloud::HasJoined()) cloud::Update(cloud::Counts());
}
void ProfileManager_Script::UpdateProfileWithEmailInfo_CbmAndBonus() {
    if (cloud::HasJoined()) cloud::Update(cloud::Bonuses());
}
void ProfileManager_Script::UpdateProfileWithEmailInfo_LastLogin() {
    cloud::Update({{"last_login", Utiliti::getTanggalIndoDanWaktu()}, {"country", store().getCountry()}});
}
void ProfileManager_Script::UpdateProfileWithEmailInfo_Bahasa() { cloud::Update({{"bahasa", Bahasa::GetBahasa()}}); }
void ProfileManager_Script::UpdateProfileWithEmailInfo_Token(std::string_view token) {
    cloud::Update({{"token", token}});
}
void ProfileManager_Script::UpdateProfileWithEmailInfo_Jagoan() {
    cloud::Update({{"jagoan", store().getTimJagoanHome(-1)}});
}
void ProfileManager_Script::UpdateProfileWithEmailInfo_SuperPoin() {
    if (cloud::HasJoined()) cloud::Update({{"super_poin", BonusManager_Script::instance->tanggal}});
}
void ProfileManager_Script::UpdateProfileWithEmailInfo_FacebookShare() {
    cloud::Update({{"facebook_share", store().getShareToFacebookStatus(0)}});
}
void ProfileManager_Script::UpdateProfileWithEmailInfo_Instagram() {
    if (cloud::Owner().empty()) return;
    cloud::Update({{"instagram", 1}});
    store().setInstagram(1);
}

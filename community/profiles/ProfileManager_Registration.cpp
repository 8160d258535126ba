#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "config/Bahasa.hpp"
#include "config/Settingan.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/texts.hpp"
#include "engine/device/folders.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"

constexpr float kPatience_s = 15;   // on a bad line
constexpr float kNews_s = 8;

// In the backend:   username/NICKNAME {hash_id}   and   akun/INSTALL {username, asal, gender, avatar, ...}

static bool IsConnected() {
    const auto* client = FirebaseManagement::instance.get();
    return client && client->isConnectedReal && client->mDatabaseRefUsername;
}
Path ProfileManager_Script::IndexEntry(const std::string& nickname) {
    return *FirebaseManagement::instance->mDatabaseRefUsername / Path::name(nickname);
}
/// An entry of this install is free: a save may have been sent before its answer was lost.
static bool IsTaken(const Value& indexEntry) {
    const Value& owner = indexEntry["hash_id"];
    return owner.exists() && owner.text() != store().getHashAplikasi();
}

Path ProfileManager_Script::ModeratorsRight() {
    return Path(text(FirebaseManagement::DB_PRE, kModeratorsTable), store().getHashAplikasi());
}

bool ProfileManager_Script::IsModeratorsName(std::string_view nickname) {
    const std::string prefix = Settingan::getModeratorNicknamePrefix();
    return !prefix.empty() && nickname.starts_with(prefix);
}

// ---- records --------------------------------------------------------------------------------------------------------

Path ProfileManager_Script::Account() const {
    return *FirebaseManagement::instance->mDatabaseRefAkun / store().getHashAplikasi();
}

/// Other parts of the game write into the same account: only the given fields change.
void ProfileManager_Script::Write(const Value::Map& accountFields) {
    const auto* client = FirebaseManagement::instance.get();
    if (!client || !client->mDatabaseRefAkun) return;
    std::map<Path, Value> changes;
    for (const auto& [name, value] : accountFields) changes.emplace(Account() / name, value);
    backend.update(std::move(changes));
}

/// Index and account in one update: the backend refuses both when somebody has taken the nickname meanwhile.
std::map<Path, Value> ProfileManager_Script::Records(const std::string& nickname,
                                                     const Value::Map& accountFields) const {
    std::map<Path, Value> records{{IndexEntry(nickname) / "hash_id", store().getHashAplikasi()}};
    for (const auto& [name, value] : accountFields) records.emplace(Account() / name, value);
    return records;
}

Value::Map ProfileManager_Script::AccountFields(const Entry& entry) {
    Value::Map fields{{"username", entry.nickname}, {"nickname", entry.nickname}, {"nama", entry.nickname},
                      {"asal", entry.city},         {"gender", entry.gender},     {"useAvatar", !entry.avatar.empty()}};
    if (!entry.avatar.empty()) fields["avatar"] = entry.avatar;
    return fields;
}

void ProfileManager_Script::UpdateProfile_LastLogin() { Write({{"last_login", Utiliti::GetTimeMillis()}}); }

// ---- nicknames that he has left -------------------------------------------------------------------------------------

/// What the index may hold for a player who goes by another name: those before a rename, and those that were sent but
/// never confirmed. Kept in the store until a nickname has arrived, which can take until a later run.
constexpr const char* kFormerNicknamesKey = "NICKNAME_BEFORE_";
constexpr std::string_view kBetweenNicknames = "/";   // none contains it

static void NoteNickname(const std::string& nickname) {
    const std::string noted = store().getData(kFormerNicknamesKey, "");
    if (nickname.empty() || Utiliti::isIn(nickname, Utiliti::split(noted, kBetweenNicknames))) return;
    store().saveData(kFormerNicknamesKey, noted.empty() ? nickname : text(noted, kBetweenNicknames, nickname));
}

/// The backend refuses this where a name has never been this player's.
void ProfileManager_Script::FreeFormerNicknames() {
    const std::string noted = store().getData(kFormerNicknamesKey, "");
    store().deleteData(kFormerNicknamesKey);
    for (const std::string& former : Utiliti::split(noted, kBetweenNicknames))
        if (!former.empty() && former != store().getProfileNickname()) backend.update({{IndexEntry(former), Value()}});
}

/// A text with nicknames in it, which the player should not miss.
static void tell(std::string_view key, const std::vector<std::string>& nicknames) {
    SplashManager_Script::instance->Show(Ui::translated(key, nicknames), kNews_s);
}

// ---- a nickname of one's own ----------------------------------------------------------------------------------------

void ProfileManager_Script::ValidateAndSave(std::string_view typed) {
    const std::string nickname = *CleansingNickname(Utiliti::ToLowerCase(typed));
    inputNickname->text(nickname);
    retrying.end();   // an earlier name counts no longer
    if (IsConnected()) saving.restart(RegisterInTime(Typed(nickname)));
    else RegisterLater(Typed(nickname));
}

/// Nickname and city cannot change meanwhile. Without an answer the player goes on, and his name is sent later.
Routine ProfileManager_Script::RegisterInTime(Entry entry) {
    toast("PLEASE_WAIT", kPatience_s);
    LetWrite(false);
    registering.restart(Register(entry));
    const bool answered = co_await Until([this] { return registering.over(); }, kPatience_s);
    LetWrite(true);
    if (!answered) {
        registering.end();
        RegisterLater(entry);
    } else if (store().getProfileNickname() != entry.nickname && formProfile->shown()) {
        Ui::focus(inputNickname.get());   // it was refused: the player can type another one
    }
}

void ProfileManager_Script::LetWrite(bool yes) {
    BtnSave->interactable(yes);
    inputNickname->interactable(yes);
    inputAsal->interactable(yes);
}

Routine ProfileManager_Script::Register(Entry entry) {
    const auto known = co_await backend.read(IndexEntry(entry.nickname));
    bool isReserved = IsModeratorsName(entry.nickname);
    if (isReserved) {
        const auto right = co_await backend.read(ModeratorsRight());
        isReserved = right->whole() != 1;
    }
    if (isReserved || IsTaken(*known)) {
        toast("WARNING_NICKNAME_EXIST", 5);
        EnableForm();
        co_return;
    }
    Answer<void> written;
    if (known.ok()) {
        NoteNickname(entry.nickname);   // it may arrive though no answer comes
        written = co_await backend.update(Records(entry.nickname, AccountFields(entry)));
    }
    if (!written.ok()) {
        logLine("The profile was not saved: ", known.problem, written.problem);
        toast("UI_PROFILE_NOT_SAVED");
        co_return;   // the form stays as it is
    }
    const bool isNew = !HasNickname();
    NoteNickname(store().getProfileNickname().value_or(""));
    Keep(entry);
    FreeFormerNicknames();
    store().setMustRetrySaveToServer(GlobalClass::MUST_RETRY_DONE_KELAR);
    isInsertProfileInfoToRemote = true;
    if (!isNew) {
        ChangesSaved();
        co_return;
    }
    toast("UI_PROFILE_CREATED");
    isCreateProfileSuccessful = true;
    InGameState_Script::FirebaseEventLog("login_success");
}

void ProfileManager_Script::RegisterLater(const Entry& entry) {
    if (IsModeratorsName(entry.nickname)) return toast("UI_RECLAIM_OFFLINE", 5);
    tell("UI_NICKNAME_LATER", {entry.nickname});
    NoteNickname(store().getProfileNickname().value_or(""));
    Keep(entry);
    store().setMustRetrySaveToServer(GlobalClass::MUST_RETRY_KEEP_TRYING);
    isCreateProfileSuccessful = isMustRetrySaveToServer = isInsertProfileInfoToRemote = true;
    InGameState_Script::FirebaseEventLog("login_success_sementara");
}

// ---- made without a connection, sent later --------------------------------------------------------------------------

void ProfileManager_Script::RetrySaveToServer() {
    if (store().getMustRetrySaveToServer() != GlobalClass::MUST_RETRY_KEEP_TRYING || !IsConnected()) return;
    if (!retrying.running() && !registering.running()) retrying.restart(Retry());
}

/// No longer than the profile form takes.
static std::string WithDigits(std::string_view nickname) {
    const std::string digits = text("_", chance.whole(1000, 9999));
    for (int kept = utf8::characters(nickname);; --kept)
        if (std::string name = text(utf8::firstCharacters(nickname, kept), digits);
            kept == 0 || utf8::letters(name) <= ProfileKeys::LONGEST_NICKNAME)
            return name;
}

Routine ProfileManager_Script::Retry() {
    const auto chosen = store().getProfileNickname();
    const std::string wanted = CleansingNickname(chosen).value_or("");
    if (wanted.empty()) co_return;
    std::string nickname = wanted;
    while (true) {
        const auto known = co_await backend.read(IndexEntry(nickname));
        if (!known.ok()) co_return;   // the next try comes by itself
        if (!IsTaken(*known)) break;
        nickname = WithDigits(wanted);
    }

    const std::string own = store().getProfileAvatar().value_or("");
    Value::Map fields = AccountFields({nickname, store().getProfileAsal().value_or(""), store().getProfileGender(),
                                       own.empty() ? GetUseAvatarName().value_or("") : own});
    fields["useAvatar"] = GetInfoUploadPictureDone() != 1;
    NoteNickname(nickname);
    const auto written = co_await backend.update(Records(nickname, fields));
    if (!written.ok() || store().getProfileNickname() != chosen) co_return;   // a cloud save has brought another one

    if (nickname != wanted) tell("UI_NICKNAME_CHANGED", {wanted, nickname});
    store().setProfileNickname(nickname);
    FreeFormerNicknames();
    store().setMustRetrySaveToServer(GlobalClass::MUST_RETRY_DONE_KELAR);
    store().SetAllowedToUpdate();
    isMustRetrySaveToServer = false;
    isCreateProfileSuccessful = isInsertProfileInfoToRemote = true;
    InGameState_Script::FirebaseEventLog("login_success_retrial");
}

// ---- a nickname from another install --------------------------------------------------------------------------------

void ProfileManager_Script::Klik_ExistingUsernameForm_Open() {
    validateExistingUserMessageText->text("");
    // A shared backend knows a player by a secret among his saved games.
    const auto folder = validateExistingUsernameWindow->find<Widget>("folder");
    folder->text(Ui::translated("UI_RECLAIM_FOLDER", {Folders::data()}));
    folder->show(backend.isShared());
    validateExistingUsernameWindow->open();
}
void ProfileManager_Script::Klik_ExistingUsernameForm_Close() { validateExistingUsernameWindow->close(); }

void ProfileManager_Script::Klik_ValidateAndUseExisting() {
    if (Utiliti::isEmpty(existingUsernameInputText->text()) || Utiliti::isEmpty(existingHashIdInputText->text()))
        validateExistingUserMessageText->text(Bahasa::Translate("UI_RECLAIM_FILL"));
    else ValidateAndUseExisting(existingUsernameInputText->text());
}

void ProfileManager_Script::ValidateAndUseExisting(std::string_view typed) {
    if (!IsConnected()) return validateExistingUserMessageText->text(Bahasa::Translate("UI_RECLAIM_OFFLINE"));
    const std::string nickname = *CleansingNickname(AsNickname(typed));
    takingBack.restart(TakeBack(nickname, std::string(Utiliti::trimmed(existingHashIdInputText->text()))));
}

/// The backend compares the ids, and slows down whoever guesses.
Routine ProfileManager_Script::TakeBack(std::string nickname, std::string typedId) {
    const auto found = co_await backend.takeBack(IndexEntry(nickname), typedId);
    if (!found.ok() || !found->exists()) {
        validateExistingUserMessageText->text(
            Bahasa::Translate(backend.isShared() ? "UI_RECLAIM_ELSEWHERE" : "UI_RECLAIM_WRONG"));
        co_return;
    }
    account = *found;
    if (!account["username"].exists()) account.makeMap()["username"] = nickname;
    isProcessingRemoteAkun = true;
}

void ProfileManager_Script::TakeOverAccount() {
    validateExistingUserMessageText->text(Bahasa::Translate("UI_RECLAIM_FOUND"));
    for (Run* sent : {&saving, &registering, &retrying}) sent->end();   // he goes by the old name now
    LetWrite(true);
    takingBack.restart(UpdateFromRemoteAkun());
}

void ProfileManager_Script::TakePictureOf(const Value& akun) {
    if (akun["useAvatar"].whole() && akun["avatar"].exists()) {
        SetUseAvatar(1);
        SetUseAvatarName(akun["avatar"].text());
        store().setProfileAvatar(akun["avatar"].text());
    } else {
        store().saveDataInt(TABLE_PROFILE_UPLOAD, 1);   // a photo may lie in the cloud
    }
}

Routine ProfileManager_Script::UpdateFromRemoteAkun() {
    co_await RealSeconds(0.3f);
    store().setHashAplikasi(account["hash_id"].text());
    store().setProfileNickname(account["username"].text());
    store().setProfileAsal(account["asal"].text());
    store().setProfileGender(int(account["gender"].whole(-1)));
    TakePictureOf(account);
    store().SetAllowedToUpdate();
    if (auto* shell = AppManager_Script::instance.get()) {
        shell->isNicknameAndHashIdReady = true;
        shell->subHome = AppManager_Script::SHOW_HOME_MATCH;
    }
    AudioManager_Script::instance->PlayAudioMenu_Asynced();
    toast("UI_PROFILE_UPDATED");
    isUpdateRemoteProfileSuccess = true;
}

/*
 * Runs the profile form: fills it from the store, switches it between reading and typing, checks
 * what was typed and hands it on for saving. Labels and input fields are separate widgets, so
 * values go from the store into the labels, from there into the fields, and from the fields
 * through Typed into an Entry. Klik_Save checks consent, nickname, city and, for a new player, the
 * picture, in that order. With an unchanged nickname the entry is kept and queued in the Outbox; a
 * new nickname goes through ValidateAndSave, which deals with the backend's index of names.
 */
#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "backend/client/Outbox.hpp"
#include "backend/server/names.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "config/Bahasa.hpp"
#include "config/BahasaManager_Script.hpp"
#include "config/Settingan.hpp"
#include "config/Wordings.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/texts.hpp"
#include "engine/device/machine.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "monetisation/BonusManager_Script.hpp"

// Counted in characters by Utiliti::length for nicknames, but in bytes for cities.
constexpr size_t kShortest = 3;

// A negative gender means none chosen and gives an empty text, which copy() then skips. Any
// positive number reads as FEMALE.
static std::string GenderText(int gender) {
    return gender < 0 ? "" : Bahasa::Translate(gender == 0 ? "MALE" : "FEMALE");
}

// ---- opening and closing --------------------------------------------------------------------------------------------

void ProfileManager_Script::Show() {
    infoVersion->text(Machine::version);
    pilihanGenderMaleTxt->text(GenderText(0));
    pilihanGenderFemaleTxt->text(GenderText(1));
    formProfile->open();
    LoadProfile();
    DisableForm();
    auto* bonus = BonusManager_Script::instance.get();
    // Must follow DisableForm, which hides this button along with the other controls for typing.
    // It comes back only from the second bonus day on, while no picture upload is done yet;
    // without a bonus manager it stays hidden.
    BtnUpload->show(GetInfoUploadPictureDone() != 1 && Settingan::getGalleryAfterDay2Enabled() == 1 && bonus &&
                    bonus->GetDayNumOfBonus() > 1);
    SetInfoButtonProfileShowDone();
    infoBahasaUsed_Text->text(Wordings::Language(Bahasa::GetBahasa()));
}

void ProfileManager_Script::Edit() {
    pilihanGenderMaleTxt->text(GenderText(0));
    pilihanGenderFemaleTxt->text(GenderText(1));
    formProfile->open();
    LoadProfile();
    EnableForm();
    infoBahasaUsed_Text->text(Wordings::Language(Bahasa::GetBahasa()));
}

void ProfileManager_Script::Hide() {
    formProfile->close();
    if (auto* shell = AppManager_Script::instance.get()) shell->Klik_ShowRank();
}

// Looks at the stored nickname, not the typed one. Much hangs on it: whether the form may be left,
// whether BtnReclaim is offered, and whether a save is a first registration or a change.
bool ProfileManager_Script::HasNickname() const { return !Utiliti::isEmpty(store().getProfileNickname()); }

void ProfileManager_Script::Klik_Close() {
    const std::string nickname = store().getProfileNickname().value_or("");
    // Stricter than Klik_Back: the stored nickname must also have three characters once blanks at
    // its ends are gone, so " ab " keeps the form open here.
    if (HasNickname() && Utiliti::length(Utiliti::trimmed(nickname)) >= kShortest) Hide();
    else toast("WARN_PROFILE_REQUEST_COMPLETE");
}
void ProfileManager_Script::Klik_Back() {
    if (HasNickname()) Hide();
    else toast("UI_PROFILE_INCOMPLETE", 5);
}

// ---- reading and editing --------------------------------------------------------------------------------------------

static void read(ProfileForm& form, bool yes) {
    // Fields and labels get opposite values, so the player sees one or the other for each entry,
    // never both.
    for (const auto& part : {form.inputNicknameWrap, form.inputGenderWrap, form.inputAsalWrap}) part->show(!yes);
    for (const auto& part : {form.textNickname, form.textGender, form.textAsal}) part->show(yes);
    for (const auto& mark : form.requiredMarks) mark->show(!yes);
    form.BtnSave->show(!yes);
    form.BtnUpload->show(!yes);
    form.BtnEdit->show(yes);
}
void ProfileManager_Script::DisableForm() {
    if (!formProfile) return;
    read(*this, true);
    BtnReclaim->hide();
    faces->hide();
}
// Also called by Register when a nickname is refused, with the form already open, so it must bear
// being repeated.
void ProfileManager_Script::EnableForm() {
    read(*this, false);
    Klik_Hide_Ddl_Gender();
    BtnReclaim->show(!HasNickname());
    OfferFaces();
    if (!HasNickname() && !Ui::focused())   // a new player can begin to type; the form may open twice
        Ui::focus(inputNickname.get());
}

void ProfileManager_Script::LoadProfile() {
    const std::string nickname = store().getProfileNickname().value_or(""),
                      city = store().getProfileAsal().value_or("");
    indexGender = store().getProfileGender();
    namaAvatar = store().getProfileAvatar().value_or("");
    // An empty nickname or city leaves the label's present text standing, whereas the gender label
    // is overwritten even with an empty text.
    if (!nickname.empty()) textNickname->text(nickname);
    textGender->text(GenderText(indexGender));
    if (!city.empty()) textAsal->text(city);
    textHashId->text(store().getHashAplikasi());
    // The fields are filled from the labels, not from the store, so this has to come after the
    // labels are set.
    CopyTextToInputField();
    popupWarningImageUpload->hide();
    ShowChosenAvatar();
    // The avatar is already on show by now; the photo replaces it once it is loaded.
    if (store().getDataInt(TABLE_PROFILE_UPLOAD, 0) == 1) loadingPhoto.restart(LoadProfileImageAsync());
    UpdateUI_Localization();
}

void ProfileManager_Script::UpdateUI_Localization() {
    const std::pair<const Ref<Widget>&, const char*> labels[] = {
        {labelJudul, "LABEL_YOUR_PROFILE"},
        {labelNickname, "LABEL_NICKNAME"},
        {labelGender, "LABEL_GENDER"},
        {labelCity, "LABEL_CITY"},
        {labelID, "LABEL_ID"},
        {labelVersion, "LABEL_VERSION"}};
    for (const auto& [label, key] : labels) label->text(Bahasa::Translate(key));
}

// An empty source never wipes the target. A field the player has cleared therefore leaves the
// label's old text in place.
static void copy(const Widget& from, Widget& to) {
    if (!from.text().empty()) to.text(from.text());
}
void ProfileManager_Script::CopyTextToInputField() {
    copy(*textNickname, *inputNickname);
    copy(*textAsal, *inputAsal);
    copy(*textGender, *textGenderInfo);
}
void ProfileManager_Script::CopyInputToTextField() {
    copy(*inputNickname, *textNickname);
    copy(*inputAsal, *textAsal);
    copy(*textGenderInfo, *textGender);
}

void ProfileManager_Script::Klik_Show_Ddl_Gender() {
    formDdlGender->show();
    copy(*textGender, *textGenderInfo);
}
void ProfileManager_Script::Klik_Hide_Ddl_Gender() { formDdlGender->hide(); }
void ProfileManager_Script::Klik_Select_Ddl_Gender(int pilihan) {
    // Held in memory until Keep writes it to the store. LoadProfile reads the stored gender again,
    // so a choice that was not saved is lost when the form is next opened.
    indexGender = pilihan;
    Klik_Hide_Ddl_Gender();
    textGender->text(GenderText(pilihan));
    textGenderInfo->text(GenderText(pilihan));
}

// ---- the language ---------------------------------------------------------------------------------------------------

/// The chooser comes back here.
void ProfileManager_Script::Klik_PopupBahasa_Open() { BahasaManager_Script::instance->Open(); }
void ProfileManager_Script::Klik_PopupBahasa_Close() { popupBahasa->close(); }

/// Texts follow at the next start.
void ProfileManager_Script::Klik_Popup_Bahasa_Pilih(int index) {
    // Any other index changes nothing, yet the popup still closes and the label shows the language
    // in force.
    if (index == Bahasa::BAHASA_INDONESIA || index == Bahasa::BAHASA_INGGRIS) Bahasa::SetBahasa(index);
    Klik_PopupBahasa_Close();
    infoBahasaUsed_Text->text(Wordings::Language(Bahasa::GetBahasa()));
}

// ---- saving ---------------------------------------------------------------------------------------------------------

std::optional<std::string> ProfileManager_Script::CleansingNickname(std::optional<std::string_view> nickname) {
    if (!nickname) return std::nullopt;
    // The triple dots go first, as the loop below would turn them into "___". So "a...b.c" becomes
    // "ab.c" and then "ab_c".
    std::string clean = Utiliti::replace(*nickname, "...", "");
    // Firebase keys cannot contain these signs, and the nickname becomes a key of the index.
    // FreeFormerNicknames also relies on the missing "/", which separates the names it has noted.
    for (char& sign : clean)
        if (std::string_view(".#[]$/").find(sign) != std::string_view::npos) sign = '_';
    return clean;
}

std::string ProfileManager_Script::AsNickname(std::string_view typed) {
    // "Ani Putri" becomes "aniputri", so spellings that differ in capitals or blanks claim the
    // same index entry.
    return Utiliti::replace(Utiliti::ToLowerCase(utf8::visible(typed)), " ", "");
}

/// What is left of a name counts, too: "......" would become an empty one, and the backend takes "###" for a blank.
/// Readers count two letters in गीता, which say as much as four of ours.
static bool IsNickname(std::string_view typed) {
    const auto fits = [](std::string_view name) {
        return Utiliti::length(name) >= kShortest && utf8::letters(name) <= ProfileKeys::LONGEST_NICKNAME &&
               !isBlankName(name);
    };
    // Both forms must fit: "ab..." has five characters as typed but only "ab" is left after
    // cleansing, so it is refused. The result can be dereferenced because CleansingNickname
    // returns nullopt only when it is given no name.
    return fits(typed) && fits(*ProfileManager_Script::CleansingNickname(typed));
}
/// The store keeps it without "...": something must be left. Bytes count, as one sign of 大阪 or 서울 says as much as
/// several letters.
static bool IsCity(std::string_view typed) {
    // "..." has three bytes but leaves nothing, so it fails; "a..." passes, as "a" is left.
    return typed.size() >= kShortest && !Utiliti::isEmpty(Utiliti::replace(typed, "...", ""));
}

/// The player can go on typing where something is missing.
static void AskAgain(InputField& field, const char* why) {
    Ui::focus(&field);
    toast(why);
}

void ProfileManager_Script::Klik_Save() {
    // A registration waiting for its answer must not be started a second time by another click.
    if (saving.running()) return;
    AudioManager_Script::instance->PlayAudioKlik();
    // Stands before the checks, so nothing is changed or sent until the player has agreed.
    if (store().getGdprAgree(0) == 0 && Settingan::getGdprFormEnabled() == 1)
        return InGameState_Script::instance->Klik_PopupGdpr_Open();   // it calls again once the player agrees

    const std::string nickname = AsNickname(inputNickname->text());
    // Shows the player the form that is really checked and saved.
    inputNickname->text(nickname);
    if (!IsNickname(nickname)) return AskAgain(*inputNickname, "WARNING_NICKNAME_LENGTH");
    if (!IsCity(inputAsal->text())) return AskAgain(*inputAsal, "WARNING_CITY_LENGTH");
    popupWarningImageUpload->hide();

    // A player with a stored nickname is not asked for a picture again; only a first registration
    // insists on one.
    if (HasNickname()) return SaveChanges(Typed(nickname));
    if (!HasPicture()) return AskForPicture();
    ValidateAndSave(nickname);
}

void ProfileManager_Script::Klik_NicknameDone() {
    if (inputAsal->text().empty()) Ui::focus(inputAsal.get());
    else Klik_Save();
}

ProfileManager_Script::Entry ProfileManager_Script::Typed(std::string nickname) const {
    // Outside avatar mode the avatar stays empty. Keep then leaves the stored avatar alone, and
    // AccountFields sends useAvatar as false.
    return {std::move(nickname), inputAsal->text(), indexGender, isOnAvatarMode ? AvatarOnShow() : ""};
}

void ProfileManager_Script::Keep(const Entry& entry) {
    store().setProfileNickname(entry.nickname);
    store().setProfileAsal(entry.city);
    store().setProfileGender(entry.gender);
    if (!entry.avatar.empty()) {
        store().setProfileAvatar(entry.avatar);
        SetUseAvatar(1);
        SetUseAvatarName(entry.avatar);
    }
    store().SetAllowedToUpdate();
}

bool ProfileManager_Script::HasPicture() const {
    // The second condition holds as soon as a photo is cut, before its upload ends, so registering
    // need not wait for the upload. If the upload fails, Execute_SaveImage takes it back.
    return isOnAvatarMode || profileImageValidated || !store().getProfileFoto().value_or("").empty();
}
void ProfileManager_Script::AskForPicture() {
    popupWarningImageUploadText->text(Bahasa::Translate("WARNING_PROFILE_PICTURE"));
    popupWarningImageUpload->show();
}

/// A new nickname goes the way of a registration; else the account takes what has changed.
void ProfileManager_Script::SaveChanges(const Entry& entry) {
    // A rename also concerns the index of nicknames, which the separate sends below do not touch.
    // ValidateAndSave collects the entry again from the form.
    if (entry.nickname != store().getProfileNickname()) return ValidateAndSave(entry.nickname);
    Keep(entry);
    // Each is kept until the backend has taken it.
    for (const auto& [name, value] : AccountFields(entry))
        Outbox::Send(Path(FirebaseManagement::instance->TABLE_AKUN, store().getHashAplikasi(), name), value);
    ChangesSaved();
}

// Shared by SaveChanges and by Register after a rename. The form is set back to reading before it
// closes, and subHome is set before Hide calls the shell.
void ProfileManager_Script::ChangesSaved() {
    DisableForm();
    toast("UI_PROFILE_UPDATED");
    if (auto* shell = AppManager_Script::instance.get()) shell->subHome = AppManager_Script::SHOW_HOME_MATCH;
    Hide();
}

/*
 * Runs the form in which the player renames teams and their players and gives a team a crest of
 * his own. selectedTim, selectedPemain and the two maps of own names are the shared state;
 * Klik_Select_Tim loads the players' map for the new team, and the save handlers change a map,
 * store it and then redraw. A change goes out in three directions: to this form's rows, to the
 * objects in the team registry, and to the selection, home and match screens. Begin has to wait
 * for the game's services before the stored names are applied.
 */
#include <algorithm>
#include <filesystem>

#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "backend/picker/ImagePickerManager_Script.hpp"
#include "community/leaderboards/KlasemenManager_Script.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "config/Bahasa.hpp"
#include "config/Wordings.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassRuntime.hpp"
#include "content/ClassTeam.hpp"
#include "content/PemainNamaManager_Script.hpp"
#include "content/PilihTimManager_Script.hpp"
#include "content/PilihTimUmumManager_Script.hpp"
#include "content/TeamList.hpp"
#include "core/EffectsManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/base/files.hpp"
#include "engine/base/texts.hpp"
#include "engine/device/folders.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"

using Editor = PemainNamaManager_Script;

// Least lengths, measured on the trimmed name; two characters do for a player but not for a team.
constexpr size_t kShortestPlayer = 2, kShortestTeam = 3;
constexpr int kLogoQuality = 75;   // of the JPEG

static auto teamRowExposed = Exposed<TimNamaItem_Script>("TimNamaItem_Script").HANDLER(Klik);

static auto playerRowExposed = Exposed<PemainNamaItem_Script>("PemainNamaItem_Script").HANDLER(Klik);

static auto editorExposed =
    Exposed<Editor>("PemainNamaManager_Script")
        .FIELD(form)
        .FIELD(parentUI)
        .FIELD(scrollbar)
        .FIELD(itemTim)
        .FIELD(listPemainUI)
        .FIELD(pageNamaPemain)
        .FIELD(formNamaTim)
        .FIELD(formLogoTim)
        .FIELD(formNamaPemain)
        .FIELD(helpEditPemain)
        .FIELD(selectedTimTxt)
        .FIELD(logoTimSelected)
        .FIELD(inputNamaTim)
        .FIELD(inputNamaPemain)
        .FIELD(selectedTim)
        .HANDLER(Klik_Open)
        .HANDLER(Klik_Open_TimKita)
        .HANDLER(Klik_Open_TimLawan)
        .HANDLER(Klik_OpenHome)
        .HANDLER(Klik_Close)
        .HANDLER(SetReloadMatchKlasemenOnClose)
        .HANDLER(Klik_SaveFormNamaPemain)
        .HANDLER(Klik_ResetFormNamaPemain)
        .HANDLER(Klik_EditFormNamaTim)
        .HANDLER(Klik_CloseFormNamaTim)
        .HANDLER(Klik_SaveFormNamaTim)
        .HANDLER(Klik_ResetFormNamaTim)
        .HANDLER(Klik_EditFormLogoTim)
        .HANDLER(Klik_UploadFormLogoTim)
        .HANDLER(Klik_ResetFormLogoTim)
        .HANDLER(Klik_Test_ApplyLogo);

void TimNamaItem_Script::Klik() { Editor::instance->Klik_Select_Tim(*this); }
void TimNamaItem_Script::SetEnabled(bool yes) { Row().chosen(yes); }
Widget& TimNamaItem_Script::Row() const { return *object().get<Widget>(); }
void PemainNamaItem_Script::Klik() { Editor::instance->Klik_Select_Pemain(*this); }
void PemainNamaItem_Script::SetEnabled(bool yes) { Row().chosen(yes); }
Widget& PemainNamaItem_Script::Row() const { return *object().get<Widget>(); }

static void Toast(const std::string& message, float seconds) { SplashManager_Script::instance->Show(message, seconds); }
static void ToastTooShort(size_t least) { Toast(text(Bahasa::Translate("MINIMAL_LENGTH_KARAKTER"), ' ', least), 2); }

/// What is seen of a name, without what parts the entries of stored lists and match records.
static std::string Storable(std::string_view typed) {
    constexpr std::string_view kDividers[] = {
        ";",
        "xCDKCx",
        Editor::DelimiterTimInner,
        Editor::DelimiterTimOuter,
        Editor::DelimiterPemainInner,
        Editor::DelimiterPemainOuter};
    std::string name = utf8::visible(typed);
    // What stood around one that has gone may make another.
    for (bool clean = false; !clean;) {
        clean = true;
        // Consider "xCDxCDKCxKCx": taking out the middle leaves "xCDKCx", a divider again, which
        // the next search finds. A round without a find ends the loop, and it must end since a
        // find shortens the name.
        for (const auto divider : kDividers)
            if (name.find(divider) != name.npos) name = Utiliti::replace(name, divider, ""), clean = false;
    }
    return name;
}

// ---- life -----------------------------------------------------------------------------------------------------------

void Editor::onStart() {
    // The position in the list is the player's number: it is the key in mapPemainData and the
    // index in the roster.
    for (size_t i = 0; i < listPemainUI.size(); ++i) listPemainUI[i]->no = int(i);
    start(Begin());
}

Routine Editor::Begin() {
    co_await GameSeconds(0.5f);
    co_await Until([] { return GlobalClass::ready; });
    co_await Until([] { return FirebaseManagement::instance && FirebaseManagement::instance->firebaseReady; });
    co_await Until([] { return ClassTeam::isInitTimDone; });
    co_await Until([] { return InGameState_Script::initDone; });
    GetTimData();
    ApplyUITim();
    ApplyNamaPemainReal();
}

/// Teams come bit by bit: the list follows them, more and more rarely.
void Editor::onUpdate() {
    timeToUpdate += Clock::delta;
    // batas is the waiting time and also what ends the filling: at 30 the rows are filled once
    // more than 30 has gathered, and the next wait is 40. From 100 on the filling stops.
    if (timeToUpdate > batas && batas < 100) {
        timeToUpdate = 0;
        batas += 10;
        ApplyUITim();
    }
    if (timeToUpdate > 200) timeToUpdate = 0;
}

// ---- teams ----------------------------------------------------------------------------------------------------------

/// By their recorded names, so that a renamed team stays where it is. The first list comes before the player's
/// language.
const std::vector<Ref<BundleTeam>>& Editor::GetListBundleTeam() {
    const auto& teams = BundleManager_Script::instance->listTeam;
    // exchange stores the present language and hands back the former one, so this is true once
    // after a change.
    const bool inOtherLanguage = std::exchange(languageOfOrder, Bahasa::selectedBahasa) != Bahasa::selectedBahasa;
    // The number of teams is what is compared; a team that changes in place does not cause a new
    // sorting.
    if (inOtherLanguage || listTimExisting.size() != teams.size()) {
        listTimExisting = teams;
        // Empty rows make ApplyUITim build them anew in the new order.
        listTimUI.clear();
        std::ranges::stable_sort(
            listTimExisting, TeamList::Before, [](const auto& team) { return Wordings::Shown(team->nama); });
    }
    return listTimExisting;
}

// Rows are built when their number differs from that of the teams and otherwise filled in place.
// Row i must belong to team i, which holds because both follow listTimExisting.
void Editor::ApplyUITim() {
    const auto& teams = GetListBundleTeam();
    if (listTimUI.size() != teams.size()) {
        listTimUI.clear();
        parentUI->clear();
        for (const auto& team : teams) {
            listTimUI.push_back(parentUI->add(itemTim, text("team-", team->id)));
            listTimUI.back()->idTim = team->id;
            listTimUI.back()->SetEnabled(team->id == selectedTim);
        }
    }
    for (size_t i = 0; i < teams.size(); ++i) TeamList::Fill(listTimUI[i]->Row(), *teams[i]);
    ApplyNamaTimReal();
}

// The callers use the result without a test, so a team of the cache has to be selected before
// them.
Ref<BundleTeam> Editor::SelectedRecord() const {
    return BundleManager_Script::instance->ReadSimpleTeamFromCache(selectedTim);
}

void Editor::ShowSelectedTeam() {
    const auto team = SelectedRecord();
    selectedTimTxt->text(team->getNamaTim());
    if (const auto crest = BundleManager_Script::instance->GetLogoTeam(team->logo)) logoTimSelected->picture(crest);
}

// Order matters here: selectedTim is the key for the calls below it. The player form is reset so
// that a number chosen in the former team cannot be saved into this one, and mapPemainData is
// replaced because saving writes the whole map under selectedTim.
void Editor::Klik_Select_Tim(TimNamaItem_Script& row) {
    selectedTim = row.idTim;
    for (const auto& other : listTimUI) other->SetEnabled(other->idTim == selectedTim);
    pageNamaPemain->show();
    ShowSelectedTeam();
    ResetFormNamaPemain();
    mapPemainData = GetPemainData(selectedTim);
    ApplyUIPemain();
    ApplyPlayerNames();
    // Klik_SaveFormNamaTim compares the field with this same text to see whether he has changed
    // it.
    inputNamaTim->text(Wordings::Shown(SelectedRecord()->getNamaTim()));
}

void Editor::SelectTeam(int tim, bool scrollThere) {
    const auto row = std::ranges::find(listTimUI, tim, [](const auto& row) { return row->idTim; });
    // A team without a row, such as one that has not loaded, leaves the selection as it was.
    if (row == listTimUI.end()) return;
    Klik_Select_Tim(**row);
    if (scrollThere) scrollbar->reveal((*row)->Row());
}

// ---- opening and closing --------------------------------------------------------------------------------------------

void Editor::Klik_Open() {
    // The rows have to exist before one is selected; a selection from an earlier opening stays.
    ApplyUITim();
    if (selectedTim == -1 && !listTimUI.empty()) Klik_Select_Tim(*listTimUI.front());
    helpEditPemain->show();
    form->open();
    AudioManager_Script::instance->PlayAudioOpenPage_Asynced();
    EffectsManager_Script::instance->StopEffects(EffectsManager_Script::TIPE_STAR_WHITE);
}
void Editor::Klik_Open_TimKita() {
    Klik_Open();
    SelectTeam(ClassRuntime::instance->teamKitaId, true);
}
void Editor::Klik_Open_TimLawan() {
    Klik_Open();
    SelectTeam(ClassRuntime::instance->teamLawanId, false);
}
void Editor::Klik_OpenHome() {
    Klik_Open();
    SelectTeam(GlobalClass::instance->getTimJagoanHome(-1), true);
}

void Editor::Klik_Close() {
    form->close();
    // exchange clears the request as it reads it, so the home screen is shown once for it.
    if (std::exchange(AppManager_Script::instance->isEarlyOpeningMatch, false)) AppManager_Script::instance->ShowHome();
    if (!std::exchange(reloadMatchKlasemenOnClose, false)) return;
    auto& hub = *MatchManager_Script::instance;
    if (hub.statLigaKlasemen) hub.statLigaKlasemen->UpdateUI_IfAvailable();
    hub.ShowUI(hub.step);
}

// ---- players --------------------------------------------------------------------------------------------------------

void Editor::ApplyUIPemain() {
    const auto team = SelectedRecord();
    const auto roster = ValidateCustomNamaPemain(selectedTim);
    const auto photo = team->GetFotoSprite();
    for (size_t i = 0; i < listPemainUI.size(); ++i) {
        const Widget& row = listPemainUI[i]->Row();
        row.find<Widget>("title")->text(i < roster.size() ? Utiliti::trimmed(roster[i]) : "");
        if (photo) row.find<Widget>("photo")->picture(photo);
    }
}

void Editor::ResetFormNamaPemain() {
    inputNamaPemain->text("");
    // -1 makes the save and reset handlers answer with a message instead of writing.
    selectedPemain = -1;
    for (const auto& row : listPemainUI) row->SetEnabled(false);
}

/// What he types takes the place of the old name.
static void LetWrite(InputField& field) {
    Ui::focus(&field);
    field.select(0, field.text().size());
}

void Editor::Klik_Select_Pemain(PemainNamaItem_Script& row) {
    for (const auto& other : listPemainUI) other->SetEnabled(other->no == row.no);
    formNamaPemain->show();
    inputNamaPemain->text(row.Row().find<Widget>("title")->text());
    selectedPemain = row.no;
    // Last, since LetWrite marks the text that the field holds by now.
    LetWrite(*inputNamaPemain);
}

/// To everybody who shows them: registry, men on the pitch, scoreboard.
void Editor::ApplyPlayerNames() {
    ApplyNamaPemainReal();
    InGameState_Script::instance->ApplyNameToPlayer();
    InGameState_Script::instance->Click_Setting_TeamName_Apply();
}

void Editor::Klik_SaveFormNamaPemain() {
    if (selectedPemain < 0) return Toast(Bahasa::Translate("PILIH_PEMAIN_DULU"), 2);
    const std::string name = Storable(inputNamaPemain->text());
    // The trimmed name is measured but the untrimmed one is stored; ApplyUIPemain trims when it
    // shows it.
    if (Utiliti::length(Utiliti::trimmed(name)) < kShortestPlayer) return ToastTooShort(kShortestPlayer);
    mapPemainData[selectedPemain] = name;
    // Saved before the rows are drawn, as these get their names through ValidateCustomNamaPemain
    // and not straight from mapPemainData.
    SavePemainData(mapPemainData, selectedTim);
    ApplyUIPemain();
    ApplyPlayerNames();
    Toast(Bahasa::Translate("SUCCESS"), 1.5f);
}

void Editor::Klik_ResetFormNamaPemain() {
    if (selectedPemain < 0) return Toast(Bahasa::Translate("PILIH_PEMAIN_DULU"), 2);
    // Erasing does nothing for a player without an own name. The number is used before
    // ResetFormNamaPemain sets it to -1.
    mapPemainData.erase(selectedPemain);
    SavePemainData(mapPemainData, selectedTim);
    ResetFormNamaPemain();
    ApplyUIPemain();
    ApplyPlayerNames();
}

// ---- team name ------------------------------------------------------------------------------------------------------

void Editor::RefreshOtherScreens() {
    // For name and crest alike: the two team pickers, the home screen's team and the match.
    PilihTimManager_Script::instance->UpdateTeams();
    PilihTimUmumManager_Script::instance->UpdateTeams();
    AppManager_Script::instance->LoadTeamJagoanHome();
    InGameState_Script::instance->Click_Setting_TeamName_Apply();
}

void Editor::Klik_EditFormNamaTim() {
    inputNamaTim->text(Wordings::Shown(SelectedRecord()->getNamaTim()));
    formLogoTim->hide();
    formNamaTim->show();
    LetWrite(*inputNamaTim);
}
void Editor::Klik_CloseFormNamaTim() { formNamaTim->hide(); }

void Editor::Klik_SaveFormNamaTim() {
    const std::string name = Storable(inputNamaTim->text());
    // An unchanged name skips the length test and is not stored, so a name he merely confirmed
    // does not become a choice of his own.
    if (name != Wordings::Shown(SelectedRecord()->getNamaTim())) {   // "中国" is short, but not his choice
        if (Utiliti::length(Utiliti::trimmed(name)) < kShortestTeam) return ToastTooShort(kShortestTeam);
        mapTimData[selectedTim] = name;
        SaveTimData();
    }
    formNamaTim->hide();
    ApplyUITim();
    ShowSelectedTeam();
    RefreshOtherScreens();
    Toast(Bahasa::Translate("SUCCESS"), 0.5f);
}

void Editor::Klik_ResetFormNamaTim() {
    mapTimData.erase(selectedTim);
    SaveTimData();
    const auto record = SelectedRecord();
    // The registered object holds copies made when it was built, so the recorded name and alias
    // are put back into it by hand; a team that is not registered has none to mend.
    if (const auto team = ClassTeam::arrTeam.find(selectedTim); team != ClassTeam::arrTeam.end())
        team->second->nama = record->getNamaTim(), team->second->alias = record->alias;
    ApplyUITim();
    ShowSelectedTeam();
    inputNamaTim->text("");
    RefreshOtherScreens();
}

// ---- team logo ------------------------------------------------------------------------------------------------------

void Editor::Klik_EditFormLogoTim() {
    formNamaTim->hide();
    formLogoTim->show();
}
void Editor::Klik_UploadFormLogoTim() {
    formLogoTim->show();
    ImagePickerManager_Script::instance->Klik_Show(LOGO_TIM);
}

// Where a team's own crest lies: under the crest's local name and again with "thumb50_" before it.
struct LogoFiles {
    std::string full, small;
};
static LogoFiles OwnLogo(const BundleTeam& team) {
    const std::string name = StorageManager_Script::LocalName(team.logo);
    return {pathIn(Folders::files(), name), pathIn(Folders::files(), "thumb50_" + name)};
}

// Encodes once and writes the same bytes to both files, so the small one is a copy, not a reduced
// picture. The small one also tells Klik_ResetFormLogoTim that the crest is his own.
void Editor::SaveLogoTim(const Bitmap& texture) {
    check(selectedTim >= 0, "no team is selected");
    const std::string bytes = jpegBytes(texture, kLogoQuality);
    const LogoFiles own = OwnLogo(*SelectedRecord());
    for (const std::string& file : {own.full, own.small})
        check(!bytes.empty() && !file.empty() && writeFile(file, bytes), "the logo could not be written to ", file);
    ApplyLogoTim();
}

void Editor::Klik_ResetFormLogoTim() {
    // Downloaded crests stay: only the player's own logo has a small copy here.
    const LogoFiles own = OwnLogo(*SelectedRecord());
    // The overloads with an error code report a failure instead of throwing, so a file that cannot
    // be removed is logged and the screens are still refreshed.
    std::error_code problem;
    if (std::filesystem::exists(own.small, problem))
        for (const std::string& file : {own.full, own.small})
            if (!std::filesystem::remove(file, problem)) logLine("The own logo ", file, " stays: ", problem.message());
    ApplyLogoTim();
    formLogoTim->show();
}

void Editor::ApplyLogoTim() {
    const auto record = SelectedRecord();
    // The crest is taken from the record first, then put into the registry's object, so the
    // screens refreshed below find the new one.
    const auto crest = record->GetLogoSpriteAndReset();
    if (const auto team = ClassTeam::arrTeam.find(selectedTim); team != ClassTeam::arrTeam.end())
        team->second->logo = crest;
    ApplyUITim();
    ShowSelectedTeam();
    RefreshOtherScreens();
    MatchManager_Script::instance->UpdateMatLogoKitaLawan();
}

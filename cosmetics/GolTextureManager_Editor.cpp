/*
 * Runs the popup in which the player adds, edits, deletes and previews goal texts. Opening a tab
 * sets tipeSelected and rebuilds the rows after a short wait; while rowsComing is not over, the
 * rows on screen may belong to the previous list. A row's buttons pass the row itself to the
 * manager, which finds the entry by the row's place in the list. Changes to a list raise
 * isUpdateOnGameScript, so the match takes the new pictures later, from the frame update.
 */
#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "cosmetics/GolTextureManager_Script.hpp"
#include "engine/base/texts.hpp"
#include "engine/render/effect.hpp"
#include "engine/render/lens.hpp"
#include "engine/ui/picture.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/presentation/CameraManager_Script.hpp"
#include "match/presentation/Camera_Script.hpp"

using GoalTexts = GolTextureManager_Script;

static auto goalTextRowExposed =
    Exposed<ParticleGol_Script>("ParticleGol_Script")
        .FIELD(text)
        .FIELD(picture)
        .FIELD(bg)
        .HANDLER(Klik_Edit)
        .HANDLER(Klik_Preview)
        .HANDLER(Klik_Delete);
static auto goalTextsExposed =
    Exposed<GoalTexts>("GolTextureManager_Script")
        .FIELD(popupParticleGol)
        .FIELD(formIsian)
        .FIELD(arrButtonTop)
        .FIELD(titleText)
        .FIELD(parentParticleGol)
        .FIELD(inputParticleGol)
        .FIELD(rowTemplate)
        .FIELD(exploderTester)
        .HANDLER(Klik_Button)
        .HANDLER(Klik_Setting_ParticleGol_Open)
        .HANDLER(Klik_Setting_ParticleGol_New)
        .HANDLER(Klik_Setting_ParticleGol_Update)
        .HANDLER(Klik_Setting_ParticleGol_Close);

namespace {
// Indexed by the TIPE_ values 0 to 2, as are the event names below, so both must keep the order of
// those constants.
constexpr const char* titleArr[] = {
    "EXPRESSION_MAKE_GOAL_TITLE", "EXPRESSION_OPONENT_GOAL_TITLE", "EXPRESSION_SUICIDE_GOAL_TITLE"};
constexpr const char* kGoalTextOpenEvents[] = {
    "game_ekspresi_gol_open", "game_ekspresi_kegolan_open", "game_ekspresi_gol_sendiri_open"};
constexpr int kShortestGoalText = 3;
constexpr float kGoalTextRowsCome_s = 0.1f, kBurstComes_s = 0.2f, kBurstLasts_s = 3.5f, kGoalTextRowPicture_w = 96;
}   // namespace

void ParticleGol_Script::Klik_Edit() { GoalTexts::instance->Klik_Setting_ParticleGol_PilihDanEdit(*this); }
void ParticleGol_Script::Klik_Preview() { GoalTexts::instance->Klik_Setting_ParticleGol_Preview(*this); }
void ParticleGol_Script::Klik_Delete() { GoalTexts::instance->Klik_Setting_ParticleGol_Delete(*this); }

// ---- opening and closing

void GoalTexts::Klik_Setting_ParticleGol_Open() {
    OpenList(TIPE_GOL);
    inputParticleGol->text("");
    AudioManager_Script::instance->PlayAudioOpenPage_Asynced();
}
void GoalTexts::Klik_Setting_ParticleKeGolAn_Open() { OpenList(TIPE_KEGOLAN); }
void GoalTexts::Klik_Setting_ParticleGolBunuhDiri_Open() { OpenList(TIPE_BUNUH_DIRI); }

// A value other than the three types does nothing. That matters because OpenList uses its argument
// as an array index without checking it.
void GoalTexts::Klik_Button(int selected) {
    if (selected == TIPE_GOL) Klik_Setting_ParticleGol_Open();
    if (selected == TIPE_KEGOLAN) Klik_Setting_ParticleKeGolAn_Open();
    if (selected == TIPE_BUNUH_DIRI) Klik_Setting_ParticleGolBunuhDiri_Open();
}

/// At home there is none: a preview would fly through the dark, and no match is on for which to pick a picture.
static bool IsInStadium() { return InGameState_Script::instance->OnGameMode; }

void GoalTexts::OpenList(int tipe) {
    InGameState_Script::FirebaseEventLog(kGoalTextOpenEvents[tipe]);
    popupParticleGol->setActive(true);
    // Set before RebuildRows, because the routine started there reads tipeSelected only after its
    // wait.
    tipeSelected = tipe;
    HideForm();   // it spoke of a row of another list
    RebuildRows();
    for (size_t i = 0; i < arrButtonTop.size(); ++i) arrButtonTop[i]->chosen(int(i) == tipe);
    titleText->translate(titleArr[tipe]);
    popupParticleGol->find<Widget>("open-pictures")->show(IsInStadium());
}

void GoalTexts::Klik_Setting_ParticleGol_Close() {
    preview.end();
    popupParticleGol->setActive(false);
    store().SetAllowedToUpdate();
    InGameState_Script::instance->ApplySetting();
}

// After this one wait the rows are built in a single go, so no other code sees listParticleUI half
// filled. The list is also read after the wait, which means changes made in the meantime are
// included.
Routine GoalTexts::LoadParticleAsyncUI() {
    co_await RealSeconds(kGoalTextRowsCome_s);
    parentParticleGol->clear();
    listParticleUI.clear();
    for (const ParticleGol& entry : ListOf(tipeSelected)) {
        // Taken before the row is appended, so the ids run 0, 1, 2 in step with the list. Editing
        // and deleting use them as indexes into it.
        const int place = int(listParticleUI.size());
        const Ref<ParticleGol_Script> row = parentParticleGol->add(rowTemplate, text("text-", place));
        row->id = place;
        row->isi = entry.isi;
        row->filename = entry.filename;
        row->text->text(entry.isi);
        row->bg->find<Widget>("look")->show(IsInStadium());
        const PicturePtr picture = entry.GetGambar();
        row->picture->picture(picture);
        // Keeps the proportions at a width of 96, with the height capped at 60: a 550 x 325
        // picture gets about 56.7, a square one 60 instead of 96. A picture without width would
        // divide by zero, so the row then keeps the template's height.
        if (picture->size.x > 0)
            row->picture->set("h", text(std::min(60.f, kGoalTextRowPicture_w * picture->size.y / picture->size.x)));
        listParticleUI.push_back(row);
    }
}

// ---- the form

void GoalTexts::ShowForm(int index, std::string_view isi) {
    // With -1, for a new text, no row matches in the loop below and none is marked.
    particleGolIndex = index;
    formIsian->setActive(true);
    inputParticleGol->text(isi);
    Ui::focus(inputParticleGol.get());
    for (const auto& row : listParticleUI) row->bg->chosen(row->id == index);
}

void GoalTexts::HideForm() {
    particleGolIndex = -1;
    formIsian->setActive(false);
}

void GoalTexts::Klik_Setting_ParticleGol_New() { ShowForm(-1, ""); }
void GoalTexts::Klik_Setting_ParticleGol_PilihDanEdit(const ParticleGol_Script& row) {
    if (rowsComing.over()) ShowForm(row.id, row.isi);   // else it may be a row of the list before
}

void GoalTexts::Klik_Setting_ParticleGol_Update() {
    const std::string isi = inputParticleGol->text();
    if (utf8::units(isi) < kShortestGoalText) return SplashManager_Script::instance->Show("Minimum 3 Characters.", 3);
    // Checked before the branch because both ways write the text to the store, where a delimiter
    // inside it would break the entry apart on loading.
    if (!CanBeStored(isi)) return toast("UI_TEXT_REFUSED");
    if (particleGolIndex < 0) {
        InGameState_Script::FirebaseEventLog("game_ekspresi_gol_baru");
        AddParticleGol(tipeSelected, isi);
    } else {
        InGameState_Script::FirebaseEventLog("game_ekspresi_gol_update");
        // An edited entry keeps its file name even though the text differs, so the new picture is
        // made under the old name and no second file is left behind. at() throws if the index no
        // longer fits the list.
        ParticleGol& entry = ListOf(tipeSelected).at(size_t(particleGolIndex));
        entry.isi = isi;
        GenerateParticleTexture(entry.filename, isi);
        Store(tipeSelected);
    }
    RebuildRows();
    HideForm();
    isUpdateOnGameScript = true;
}

void GoalTexts::Klik_Setting_ParticleGol_Delete(ParticleGol_Script& row) {
    if (!rowsComing.over()) return;   // the rows are still those of the list before
    InGameState_Script::FirebaseEventLog("game_ekspresi_gol_delete");
    // DeleteAt refuses the last entry as well, but silently; this check is what tells the player.
    if (ListOf(tipeSelected).size() < 2) return SplashManager_Script::instance->Show("Minimal ada 1.", 2);
    DeleteAt(tipeSelected, row.id);
    std::erase(listParticleUI, Ref<ParticleGol_Script>(&row));
    destroy(row.object());
    HideForm();
    // Until the rebuild is done the remaining ids are out of step: deleting row 1 of 0, 1, 2
    // leaves rows 0 and 2 for entries 0 and 1. Restarting rowsComing makes the edit and delete
    // handlers ignore presses in that time.
    RebuildRows();
    isUpdateOnGameScript = true;   // the match may be throwing this one
}

// ---- the preview

void GoalTexts::Klik_Setting_ParticleGol_Preview(const ParticleGol_Script& row) {
    InGameState_Script::FirebaseEventLog("game_ekspresi_gol_preview");
    // Needs no check of rowsComing, since it uses the row's own copies of name and text and no
    // list index. If the file is missing, this press only has it made; a later press can show it.
    const std::string file = StorageManager_Script::FindImage(false, row.filename);
    if (!file.empty()) return preview.restart(ShowBurst(file));
    logLine("File Not Exist ", row.filename);
    GenerateParticleTexture(row.filename, row.isi);
}

// The path is taken by value because the routine outlives the caller's local string.
Routine GoalTexts::ShowBurst(std::string picture) {
    co_await RealSeconds(kBurstComes_s);
    const Ref<Lens> lens = CameraManager_Script::instance->CameraMainScript;
    const Ref<Camera_Script> broadcast = lens->object().get<Camera_Script>();
    const Vec3 goal = InGameState_Script::instance->gawangKitaPosisi, place{38.8f, 7, goal.z + 7.5f};
    // Read before the cut below; it is the only record of where the camera has to return.
    const Pose before = lens->object().pose();
    AppManager_Script::instance->Klik_CanvasMain_Toggle(false);
    popupParticleGol->setActive(false);
    exploderTester->picture = picture;
    exploderTester->realTime = true;   // the match stands still under its menu
    exploderTester->object().place(goal);
    exploderTester->object().setActive(true);
    broadcast->isPending = true;
    // The goal is raised to the camera's height of 7 before subtracting, so the view is level
    // instead of tilting down at the ground. isPending is set before this cut and cleared only
    // after the one that leads back.
    lens->cut(place, lookAlong(atHeight(goal, place.y) - place), lens->view);

    co_await RealSeconds(kBurstLasts_s);
    exploderTester->stop();
    exploderTester->object().setActive(false);
    lens->cut(before.position, before.turn, lens->view);
    broadcast->isPending = false;
    AppManager_Script::instance->Klik_CanvasMain_Toggle(true);
    popupParticleGol->setActive(true);
}

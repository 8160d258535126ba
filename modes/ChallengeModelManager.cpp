/*
 * Lets the user pick and name the figure for a challenge, shows it before a separate camera and
 * hands the choice on to the running challenge. Entries, figures and names run in parallel, so one
 * index serves them all. Browsing moves a temporary index; using the choice copies it to the
 * lasting one and closes the picker. Opening uses a random figure first and so closes the picker
 * once, after which the opening code restores what that has undone. The entries must be prepared
 * before anything can be picked.
 */
#include "modes/ChallengeModelManager.hpp"

#include "app/AudioManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "config/Settingan.hpp"
#include "content/ClassRuntime.hpp"
#include "content/ClassTeam.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/CameraManager_Script.hpp"
#include "modes/ChallengeLevel_Script.hpp"
#include "modes/challenge/ChallengeSteps.hpp"

// clang-format off
static auto challengeModelsExposed = Exposed<ChallengeModelManager>("ChallengeModelManager")
    .FIELD(ENABLE_MODEL_COLLECTION_MENU).FIELD(listModel).FIELD(cameraChallenge).FIELD(posisiSelected)
    .FIELD(posisiLihat).FIELD(lokasiPengasingan).FIELD(listParent).FIELD(itemTemplate).FIELD(inputNameText)
    .FIELD(selectedModelText)
    .HANDLER(AktifkanModel)
    .HANDLER(SaveCustomNama);
static auto modelEntryExposed = Exposed<ListScrollItem>("ListScrollItem")
    .FIELD(frame).FIELD(frameInactive)
    .FIELD(label).HANDLER(OnClick);
static auto modelSceneExposed = Exposed<ChallengeModelScript>("ChallengeModelScript")
    .HANDLER(Selesai);
static auto modelPickerExposed = Exposed<InGameExtended>("InGameExtended")
    .FIELD(challengePopup).FIELD(challengePopupModel).FIELD(mainCamera).FIELD(challengeModelCamera).FIELD(isOnPause)
    .HANDLER(Klik_ChallengeModel_Open).HANDLER(Klik_ChallengeModel_Close).HANDLER(Klik_ChallengeModel_Pilih);
// clang-format on

constexpr int kModelEntries = 14, kRosterEntryOfModel = 9;

void ListScrollItem::OnClick() {
    pulse.restart(Pulse());
    manager->PilihModel(id);
}

// Both scales are absolute, so another click during the 0.15 s does not make the entry grow
// further.
Routine ListScrollItem::Pulse() {
    object().localScale({1.3f, 1.3f, 1.3f});
    co_await GameSeconds(0.15f);
    object().localScale({1, 1, 1});
}

void ChallengeModelScript::Selesai() {
    if (const auto scene = find<Object>("ChallengeModel")) destroy(scene);
}

// ---- preparing ------------------------------------------------------------------------------------------------------

void ChallengeModelManager::SetInGameExtended(InGameExtended& ext) { inGameExtended = ext; }

// At least five seconds of game time pass before this builds the entries. InitAll may do it
// sooner, and Prepare then returns at once here.
Routine ChallengeModelManager::PrepareWhenReady() {
    co_await GameSeconds(0.5f);
    co_await Until(FirebaseManagement::IsReady);
    co_await GameSeconds(4.5f);
    Prepare();
}

void ChallengeModelManager::Prepare() {
    // Filled entries mark the work as done. Without this test a second call would add fourteen
    // more.
    if (!listScrollItems.empty()) return;
    for (const auto& model : listModel) model->isPlayerTotalOff = true;   // they take no part in play
    enableRendano = Settingan::getModelEnableRendano();
    enableVestrano = Settingan::getModelEnableVestrano();
    // A figure that is not on offer gives its slot to one from the end: of fourteen, the last
    // takes slot 1 and the last but one slot 2. That figure is then held twice, which the loops
    // over listModel have to bear.
    if (!enableRendano) listModel[1] = listModel.back();
    if (!enableVestrano) listModel[2] = listModel[listModel.size() - 2];
    initScroll();
    adjustModelNameCustom();
}

void ChallengeModelManager::initScroll() {
    for (int id = 0; id < kModelEntries; ++id) {
        const Ref<ListScrollItem> entry = listParent->add(itemTemplate, text("model-", id + 1));
        entry->manager = this;
        entry->id = id;
        // The default goes into the map too, so a later save writes a name for each entry, not
        // just for the renamed one.
        entry->label->text(mapModelNameCustom[id] = text("Player ", id + 1));
        listScrollItems.push_back(entry);
    }
}

// ---- names ----------------------------------------------------------------------------------------------------------

std::string ChallengeModelManager::GetSelectedModelName() { return store().getData(TABLE_SELECTED_MODEL_NAME, ""); }

void ChallengeModelManager::adjustModelNameCustom() {
    // Reads pairs such as 1xpSMPMSpxAce, with xSMPMSx between them: entry 1 is called Ace. Pieces
    // without both halves are skipped, and a negative id becomes huge as size_t and fails the
    // range test.
    for (const std::string& pair : Utiliti::split(GetSelectedModelName(), MODEL_NAME_SEPARATOR)) {
        const auto parts = Utiliti::split(pair, MODEL_NAME_SEPARATOR_PAIR);
        if (parts.size() < 2) continue;
        const size_t id = Utiliti::parseInt(parts[0]);
        if (id < listScrollItems.size()) listScrollItems[id]->label->text(mapModelNameCustom[int(id)] = parts[1]);
    }
    // Backwards, so that the lowest slot writes last: if 1 and 13 hold the same figure, the name
    // of 1 replaces that of 13.
    for (size_t id = std::min(listModel.size(), listScrollItems.size()); id-- > 0;)
        listModel[id]->nama = mapModelNameCustom[int(id)];   // a figure in two entries is named by the first
}

/// Also what would form a separator together with the signs that stand before and behind a stored name.
static std::string WithoutModelSeparators(std::string name) {
    // Repeats until a pass leaves the length unchanged, as a removal can join the rest into a new
    // separator: SMSMPMSPMS loses its middle and becomes SMPMS, which the next pass takes out. An
    // empty name ends the loop at once.
    for (size_t before = 0; std::exchange(before, name.size()) != name.size();)
        for (const std::string_view part : {ChallengeModelManager::MODEL_NAME_SEPARATOR_PAIR,
                                            ChallengeModelManager::MODEL_NAME_SEPARATOR, std::string_view("SMPMS")})
            name = Utiliti::replace(name, part, "");
    return name;
}

// Writes all names anew, since the store holds them as one string. The name is stripped first, or
// it could split its own pair when read back.
void ChallengeModelManager::SetSelectedModelName(int id, std::string_view val) {
    mapModelNameCustom[id] = WithoutModelSeparators(std::string(val));
    std::string stored;
    for (const auto& [entry, name] : mapModelNameCustom)
        stored += text(entry, MODEL_NAME_SEPARATOR_PAIR, name, MODEL_NAME_SEPARATOR);
    store().saveData(TABLE_SELECTED_MODEL_NAME, stored);
}

// Needs an earlier PilihModel, which sets selectedModel and the temporary index. An empty name is
// shown but not stored: the map and the store keep the old one.
void ChallengeModelManager::SaveCustomNama() {
    const std::string name = WithoutModelSeparators(inputNameText->text());
    if (!name.empty()) SetSelectedModelName(selectedModelIndexTemp, name);
    selectedModel->nama = name;
    selectedModel->SetPlayerName(name);
    listScrollItems[selectedModelIndexTemp]->label->text(name);
    selectedModelText->text(name);
}

void ChallengeModelManager::EnablePlayerName(bool val) {
    // exchange hands back the old value, so the figures are touched only on a change. Switching on
    // reaches only those that are active at that moment.
    if (std::exchange(EnablePlayerName_val, val) == val) return;
    for (const auto& model : listModel) model->EnablePlayerName(val && model->active());
}

// ---- picking --------------------------------------------------------------------------------------------------------

int ChallengeModelManager::GetSelectedModel() { return looks.whole(0, 2); }

// The argument is not used: the figure in use is put on the viewing spot, and the others are
// switched off.
Player_Script& ChallengeModelManager::GetSelectedModel(int) {
    DisableAllAndEnableSelected(selectedModelIndex);
    return *listModel[selectedModelIndex];
}

void ChallengeModelManager::SetSelectedModel(int val) const {
    store().saveDataInt(text(TABLE_SELECTED_MODEL, challengeMode), val);
}

// More than a query: it draws a figure anew and makes it the one in use. Index 1 with the name Ace
// gives "2 - Ace".
std::string ChallengeModelManager::getAktifInfo(int mode) {
    challengeMode = mode;
    selectedModelIndex = GetSelectedModel();
    const std::string& name = listModel[selectedModelIndex]->nama;
    return text(selectedModelIndex + 1, " - ", name.empty() ? "No Name" : name);
}

// Prepares at once, in case the delayed start has not done so yet. The mode must be set before
// picking, because TakeModel stores the choice under it.
void ChallengeModelManager::InitAll(int mode) {
    Prepare();
    challengeMode = mode;
    selectedModelIndex = GetSelectedModel();
    PilihDanGunakan();
}

void ChallengeModelManager::PilihDanGunakan() {
    PilihModel(selectedModelIndex);
    AktifkanModel();
}

void ChallengeModelManager::TakeModel(int index) {
    SetSelectedModel(index);
    selectedModel = listModel[index];
    selectedModel->nama =
        ENABLE_MODEL_COLLECTION_MENU ? listScrollItems[index]->label->text()
                                     : ClassRuntime::instance->teamKita->arrPemain.at(kRosterEntryOfModel);
    AudioManager_Script::instance->PlayAudioKlik();
}

void ChallengeModelManager::PilihModel(int index) {
    // The cast turns a negative index into a huge one, so a single test rejects both ends.
    if (size_t(index) >= std::min(listModel.size(), listScrollItems.size())) return;
    selectedModelIndexTemp = index;
    selectedModelText->text(listScrollItems[index]->label->text());
    inputNameText->text(selectedModelText->text());
    for (const auto& entry : listScrollItems) entry->frame->show(entry->id == index);
    DisableAllAndEnableSelected(index);
    // Must come before the next two calls, which turn and animate selectedModel.
    TakeModel(index);
    FaceViewer();
    TestKick();
}

void ChallengeModelManager::AktifkanModel() {
    TakeModel(selectedModelIndex = selectedModelIndexTemp);
    inGameExtended->ApplyChangeModel();
    inGameExtended->Klik_ChallengeModel_Close();
    inGameExtended->UpdateQuickSettingGUI();
    InGameState_Script::instance->Update_QuickSetting_GUI();
}

void ChallengeModelManager::TestKick() {
    selectedModel->SetPlayAnimationModelChallenge();
    selectedModel->animator->play(arrAnimasi[urutanTest]);
    // Wraps at the number of clips; with a single one it stays at 0, as (0 + 1) % 1 is 0.
    urutanTest = (urutanTest + 1) % int(std::size(arrAnimasi));
}

void ChallengeModelManager::OpenPopupChallenge() {
    // Picks again because InitAll ended in Close, which parked all figures and switched them off.
    PilihModel(selectedModelIndex);
    cameraChallenge->setActive(true);
    CameraManager_Script::instance->CameraMain->setActive(false);
}

void ChallengeModelManager::Close() {
    cameraChallenge->setActive(false);
    CameraManager_Script::instance->CameraMain->setActive(true);
    DisableAllAndEnableSelected(-1);   // the viewing spot lies on the pitch
}

// ---- where they stand -----------------------------------------------------------------------------------------------

void ChallengeModelManager::onUpdate() {
    if (isOnMenuMode && selectedModel) FaceViewer();
}

void ChallengeModelManager::FaceViewer() {
    InGameState_Script::LookAtCustom(selectedModel->object(), posisiLihat->position());
}

void ChallengeModelManager::DisableModelAll() {
    constexpr float kFirstAside_m = -20, kApart_m = 3, kStanding_m = 0.255f;
    const Vec3 park = lokasiPengasingan->position();
    // They line up along x, from 20 m before the parking place: index 0 at -20, 1 at -17, 13 at
    // +19. A figure held in two slots ends up at the place of the later one.
    for (size_t i = 0; i < listModel.size(); ++i)
        listModel[i]->object().place({park.x + kFirstAside_m + kApart_m * float(i), kStanding_m, park.z});
}

// Switches all off before one goes on; otherwise a figure held in two slots could be switched off
// again by its second slot. An index outside the list, such as -1, leaves none on.
void ChallengeModelManager::DisableAllAndEnableSelected(int selected) {
    DisableModelAll();
    for (const auto& model : listModel) {
        model->EnablePlayerName(false);
        model->object().setActive(false);
    }
    if (size_t(selected) >= listModel.size()) return;
    listModel[selected]->object().place(posisiSelected->position());
    listModel[selected]->object().setActive(true);
}

// ---- the challenge's side of it -------------------------------------------------------------------------------------

void InGameExtended::Klik_ChallengeModel_Open() {
    if (challengeOnExecution) return toast("PLEASE_WAIT", 2);   // clips would run on unwatched, and the kick never come
    if (challengePause) Klik_Challenge_Pause();                 // the figures move in game time
    // On its way this closes the picker, which ends menu mode and brings the challenge popup and
    // the main camera back. The calls below must therefore follow it.
    modelManager->InitAll(challengeGameId);
    modelManager->OpenPopupChallenge();
    modelManager->SetOnMenuMode(true);
    challengePopup->setActive(false);
    bodyKananChallenge->setActive(false);
    challengePopupModel->setActive(true);
    OpenSceneModel();
    isOnPause = true;   // last: using the first figure has closed the picker once
}

void InGameExtended::Klik_ChallengeModel_Close() {
    isOnPause = false;
    modelManager->SetOnMenuMode(false);
    challengePopup->setActive(true);
    bodyKananChallenge->setActive(challengeInitDone && !challengeReadyToStart);   // it goes with the start button
    // The number is ignored; the call hides the picker's popup and swaps the cameras back.
    Klik_ChallengeModel_Pilih(0);
    modelManager->Close();
}

void InGameExtended::Klik_ChallengeModel_Pilih(int) {
    challengePopupModel->setActive(false);
    CloseSceneModel();
}

void InGameExtended::OpenSceneModel() {
    mainCamera->setActive(false);
    challengeModelCamera->setActive(true);
}

void InGameExtended::CloseSceneModel() {
    challengeModelCamera->setActive(false);
    mainCamera->setActive(true);
}

/// Only one who still waits for his pass: elsewhere the kicker is another man, or stands at another place.
void InGameExtended::ApplyChangeModel() {
    const bool waits = attempts::IsPassedBall(challengeGameId) && challengeInitDone && !challengeOnExecution &&
                       challengeGlobalStep == 0;
    if (!waits || listExecutorChallenge.empty()) return;
    // Two turns on from the counter, wrapped: counter 3 with four kickers gives 5 % 4 = 1. An
    // empty list was turned away above, as a remainder by zero is undefined.
    const size_t turn = size_t(challengeExecutionCounter + 2) % listExecutorChallenge.size();
    challengeExecutor = inGame->playersScript[listExecutorChallenge[turn]];
    challengeExecutorObject = challengeExecutor->object();
    challengeExecutor->state = Player_State::CHALLENGE;
    // A formation may lack the shooter's place; he then stays where he is, but still turns to the
    // passing point.
    if (challengePosisiFormasi && challengePosisiFormasi->owner)
        challengeExecutorObject->place(challengePosisiFormasi->owner->position());
    InGameState_Script::LookAtCustom(*challengeExecutorObject, challengeTitikPassBola->position());
}

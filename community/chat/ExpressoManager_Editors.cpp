// The three editors share one window; the game's time stands while it is open.
#include "app/AudioManager_Script.hpp"
#include "community/chat/ExpressoManager.hpp"
#include "config/Bahasa.hpp"
#include "config/Wordings.hpp"
#include "content/BundleMatch.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/SlideCheckBox_Script.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/InGameExtended.hpp"

// clang-format off
static auto phrasesExposed = Exposed<ExpressoManager>("ExpressoManager")
    .FIELD(aktif).FIELD(popup).FIELD(popupContent_Wide).FIELD(popupContent_Short)
    .FIELD(popupContent_Kiper).FIELD(formEntry).FIELD(btnForm).FIELD(editText)
    .FIELD(inputSmallForm).FIELD(kiperInputForm).FIELD(kategoriTabs).FIELD(kategoriTextTabs)
    .FIELD(parentContent).FIELD(itemTemplate).FIELD(bahasaText).FIELD(gameIdNameText)
    .FIELD(aktifText).FIELD(checker)
    .HANDLER(Open).HANDLER(Klik_Open_FromTraining).HANDLER(Klik_Close).HANDLER(PilihTab)
    .HANDLER(AddItem).HANDLER(CancelItem).HANDLER(SaveOrUpdateItem).HANDLER(Aktifkan)
    .HANDLER(Klik_Small_FromBubbleTap).HANDLER(Klik_Simpan_Small).HANDLER(Klik_Simpan_Small_Next)
    .HANDLER(Klik_Skip_Small).HANDLER(Klik_Bubble_Kiper).HANDLER(Klik_Kiper_Open)
    .HANDLER(Klik_Kiper_Simpan).HANDLER(Klik_Kiper_Close);
// clang-format on
static auto phraseLineExposed =
    Exposed<ExpressoItem>("ExpressoItem").FIELD(teks).HANDLER(edit).handler("delete", &ExpressoItem::erase);

// Indexed by kind, so the order is that of TIPE_GAGAL, TIPE_SUKSES and TIPE_OPERAN. Open reads one
// entry for each text tab, so there may be three of those at most.
constexpr const char* kPhraseKinds[] = {"EXPRESO_FAILED", "EXPRESO_SUCCESS", "EXPRESO_PASSING"};
constexpr float kBetweenPreviews_s = 2;

void ExpressoItem::edit() { ExpressoManager::instance->EditItem(*this); }
void ExpressoItem::erase() { ExpressoManager::instance->DeleteItem(*this); }

// ---- the window -----------------------------------------------------------------------------------------------------

void ExpressoManager::ShowWindow(const Ref<Widget>& content) {
    // One content is shown and the other two are hidden, so a second call while the window is open
    // swaps the editor, as Klik_Small_FromBubbleTap does after Open.
    for (const auto& one : {popupContent_Wide, popupContent_Short, popupContent_Kiper}) one->show(one == content);
    popup->show();
    editing = slowTo(0);
}

void ExpressoManager::HideWindow() {
    editing.release();
    popup->hide();
    // With these flags down onUpdate stops the previews, Simpan_Pelaku and Simpan_Pelaku_Kiper
    // accept the next speaker, and EditedTeam is the user's team again. Whatever still needs the
    // flags has to run before this.
    isOpenFromSmall = isKiperOpen = false;
}

// Closes without the click sound, the refresh of the settings or the way back to training that
// Klik_Close brings.
void ExpressoManager::Klik_Reset() {
    HideWindow();
    for (const auto& content : {popupContent_Wide, popupContent_Short, popupContent_Kiper}) content->hide();
}

void ExpressoManager::Klik_Close() {
    HideWindow();
    AudioManager_Script::instance->PlayAudioKlik();
    InGameExtended::instance->UpdateQuickSettingGUI();
    InGameExtended::instance->Klik_ChallengeExpresso_Close();
    InGameState_Script::instance->Update_QuickSetting_GUI();
    // The flag is cleared as it is read, so one visit from training leads back there once.
    if (std::exchange(isFromTraining, false)) InGameState_Script::instance->Klik_Training_Open();
}

static void BeginTyping(InputField& form) {
    Ui::focus(&form);
    // The whole text is selected, so the first key typed replaces it.
    form.select(0, form.text().size());
}

// ---- the full editor ------------------------------------------------------------------------------------------------

static std::string TitleOfPhrases(const ClassRuntime& match) {
    if (Utiliti::GetGameTipe(match.gameId) == GlobalClass::SOCCER_TIPE_CHALLENGE)
        return InGameExtended::instance->GetChallengeName();
    return match.currentMatch ? match.currentMatch->Name() : "";
}

void ExpressoManager::Open() {
    const ClassRuntime& match = *ClassRuntime::instance;
    isFromTraining = false;
    if (bahasaText) bahasaText->text(Wordings::Language(Bahasa::GetBahasa()));
    for (size_t tab = 0; tab < kategoriTextTabs.size(); ++tab) kategoriTextTabs[tab]->translate(kPhraseKinds[tab]);
    // Load ends up in PilihTab, which lists the phrases of EditedTeam; isOpenFromSmall must
    // therefore be right before Open is called.
    Load(match.gameId);
    gameIdNameText->text(Utiliti::ToUpperCase(TitleOfPhrases(match)));
    ShowWindow(popupContent_Wide);
    // A tap on a man's bubble also comes through here, but does not count as having opened the
    // full editor.
    if (isOpenFromSmall) return;
    for (const int tipe : {TIPE_GAGAL, TIPE_SUKSES, TIPE_OPERAN}) store().saveDataInt(OpenedKey(tipe), 1);
}

void ExpressoManager::Klik_Open_FromTraining() {
    Open();
    // Set after Open, which clears it.
    isFromTraining = true;
}

std::string_view ExpressoManager::EditedTeam() const {
    return isOpenFromSmall && playerSmall ? std::string_view(playerSmall->tag) : Player_Script::TAG_PLAYER_KITA;
}

void ExpressoManager::PilihTab(int tipe) {
    // editTipe has to be set before the lines are made, since AddLine copies it into each of them.
    tabActive = editTipe = tipe;
    for (size_t tab = 0; tab < kategoriTabs.size(); ++tab) kategoriTabs[tab]->chosen(int(tab) == tipe);
    editText->text("");
    editId = -1;
    initAllDataToMap();
    parentContent->clear();
    listExpressoContentUI.clear();
    // The ids are the list's size before each line is added, so three phrases get 0, 1 and 2.
    // AddLine leaves the map alone, which keeps the list valid during the loop.
    for (const std::string& phrase : PhrasesOf(EditedTeam(), tipe)) AddLine(phrase, int(listExpressoContentUI.size()));
    // Comes last, because ValidateMaxNum counts the lines to decide whether a new phrase may be
    // asked for.
    ShowForm(false);
}

void ExpressoManager::AddLine(std::string phrase, int id) {
    const auto line = parentContent->add(itemTemplate, text("line-", id));
    line->id = id;
    line->tipe = editTipe;
    line->teks->text(line->isi = std::move(phrase));
    listExpressoContentUI.push_back(line);
}

void ExpressoManager::ShowForm(bool typing) {
    formEntry->show(typing);
    // Shown first and then perhaps hidden again by ValidateMaxNum, which can hide the button but
    // does not bring it back.
    btnForm->show(!typing);
    if (typing) BeginTyping(*editText);
    else ValidateMaxNum();
}

void ExpressoManager::ValidateMaxNum() {
    if (listExpressoContentUI.size() >= MaxNum) btnForm->hide();
}

void ExpressoManager::AddItem() {
    editTipe = tabActive;
    editId = -1;
    editText->text("");
    ShowForm(true);
}

void ExpressoManager::EditItem(const ExpressoItem& item) {
    editTipe = item.tipe;
    editId = item.id;
    editText->text(item.isi);
    ShowForm(true);
}

void ExpressoManager::CancelItem() { ShowForm(false); }

void ExpressoManager::SaveOrUpdateItem() {
    const std::string phrase = Storable(editText->text());
    if (Utiliti::isEmpty(phrase)) return toast("FORM_NOT_EMPTY");
    // The new id follows the last line's and not the size: once 1 is deleted from 0, 1 and 2, the
    // size is 2, which is still taken, while the last id gives 3.
    if (editId < 0) AddLine(phrase, listExpressoContentUI.empty() ? 0 : listExpressoContentUI.back()->id + 1);
    // For a new phrase editId is -1, which matches no line, as ids start at 0; the line was
    // already filled by AddLine.
    for (const auto& line : listExpressoContentUI)
        if (line->id == editId) line->teks->text(line->isi = phrase);
    SaveData(editTipe);
    editText->text("");
    ShowForm(false);
}

void ExpressoManager::DeleteItem(ExpressoItem& item) {
    // One line has to stay, so a kind that has phrases cannot be emptied here.
    if (listExpressoContentUI.size() < 2) return toast("MINIMUM_SATU_ISI", 2.3f);
    // The line leaves the list before SaveData, which writes what the list holds. The item itself
    // is destroyed last, as its kind is still read.
    std::erase_if(listExpressoContentUI, [&](const auto& line) { return line.get() == &item; });
    SaveData(item.tipe);
    destroy(&item.object());
    ShowForm(false);
}

// Writes the whole list in the order on the screen, so an edit, an addition and a deletion all
// replace the stored text of that kind.
void ExpressoManager::SaveData(int tipe) {
    Phrases phrases;
    for (const auto& line : listExpressoContentUI) phrases.push_back(line->isi);
    SetData(phrases, tipe);
}

void ExpressoManager::Aktifkan() {
    aktif = !aktif;
    store().saveDataInt(SwitchKey(), aktif);
    ApplyAktifGUI();
}

void ExpressoManager::ApplyAktifGUI() {
    aktifText->translate(aktif ? "UI_PHRASES_ON" : "UI_PHRASES_OFF");
    checker->SetAktif(aktif);
}

// ---- a man's bubble -------------------------------------------------------------------------------------------------

void ExpressoManager::Simpan_Pelaku(int tipe, std::string_view isian, Player_Script& pl) {
    if (isOpenFromSmall) return;   // another man must not take over what is being typed
    tipeSmall = tipe;
    playerSmall = &pl;
    // The form and lastStr get the same words, so IsPreviewDue sees no change until the user
    // types.
    inputSmallForm->text(lastStr = isian);
}

static void TellGuideOfBubbleTap(InGameState_Script& match) {
    // The guide's question is answered by the first tap after it was asked; the flag falls with
    // it, and later taps leave the training step as it is.
    if (!std::exchange(match.isHelp_WaitingForResponse_Passing_Expresso, false)) return;
    match.DisableArr({match.HelpPenandaLingkaranMerah});
    match.isHelp_WaitingForResponse_Passing_Expresso_Result = true;
    match.isOnTrainingBeforeMatch_Step = 2;
}

void ExpressoManager::Klik_Small_FromBubbleTap() {
    if (!playerSmall) return;
    // Raised before Open, so that Load lists this man's team and the full editor is not marked as
    // opened. Open shows the wide content, which ShowWindow then swaps for the short one.
    isOpenFromSmall = true;
    Open();
    ShowWindow(popupContent_Short);
    BeginTyping(*inputSmallForm);
    TellGuideOfBubbleTap(*InGameState_Script::instance);
}

void ExpressoManager::Klik_Simpan_Small() {
    const std::string phrase = Storable(inputSmallForm->text());
    if (Utiliti::isEmpty(phrase)) return;
    // Saved before Klik_Close, which clears isOpenFromSmall and with it the team that the phrase
    // is meant for. playerSmall outlasts the closing, so his bubble can still be updated.
    SaveData_Small(phrase);
    Klik_Close();
    playerSmall->UpdateContentBubble(lastStr = phrase);
}

void ExpressoManager::Klik_Skip_Small() { Klik_Close(); }

void ExpressoManager::Klik_Simpan_Small_Next() {
    // isOpenFromSmall stays up, so the full editor lists that man's team. Load picks the tab for
    // misses, hence the second PilihTab with the kind of his bubble.
    Open();
    PilihTab(tipeSmall);
}

// ---- a keeper's bubble ----------------------------------------------------------------------------------------------

void ExpressoManager::LetKeeperSpeak(GoalKeeper_Script& keeper, int tipe, std::string_view usual, int posisi,
                                     float durasi) {
    // The usual words serve as the store's default, so they are shown as long as nothing is saved
    // under this keeper's tag and kind.
    const std::string phrase = store().getData(KeeperKey(keeper.object().tag, tipe), usual);
    keeper.ShowBubbleExpreso(phrase, posisi, durasi);
    Simpan_Pelaku_Kiper(tipe, phrase, keeper);   // he has reported only the bubble's place, not the phrase's kind
}

void ExpressoManager::Simpan_Pelaku_Kiper(int tipe, std::string_view isian, GoalKeeper_Script& pl) {
    // While his editor is open the keeper and kind stay put, since Klik_Kiper_Simpan builds its
    // key from them.
    if (isKiperOpen) return;
    kiperActive = &pl;
    kiperTipeBubble = tipe;
    kiperInputForm->text(kiperLastWords = isian);
}

void ExpressoManager::Klik_Kiper_Open() {
    if (!kiperActive) return;
    isKiperOpen = true;
    // Does not go through Open, so nothing is loaded: the key uses the gameId of the last Load.
    ShowWindow(popupContent_Kiper);
    BeginTyping(*kiperInputForm);
}

void ExpressoManager::Klik_Kiper_Simpan() {
    // Taken as typed, without Storable: a keeper's phrase is stored alone and is not split when
    // read.
    const std::string phrase = kiperInputForm->text();
    if (Utiliti::isEmpty(phrase)) return;
    SaveData_Kiper(phrase);
    Klik_Kiper_Close();
    kiperActive->UpdateContentBubble(kiperLastWords = phrase);
}

void ExpressoManager::SaveData_Kiper(std::string_view phrase) {
    store().saveData(KeeperKey(kiperActive->object().tag, kiperTipeBubble), phrase);
    store().SetAllowedToUpdate();
}

void ExpressoManager::Klik_Kiper_Close() {
    HideWindow();
    AudioManager_Script::instance->PlayAudioKlik();
}

// ---- the bubble follows the typing ----------------------------------------------------------------------------------

bool ExpressoManager::IsPreviewDue(const InputField& form, std::string& shown) {
    // Counted in real time, because the game's time stands while an editor is open. A first change
    // shows at once; one made 0.5 s later waits until 2 s have passed. Both editors share this
    // counter.
    timeToCheckOpenSmallInput -= Clock::realDelta;
    if (timeToCheckOpenSmallInput > 0 || form.text() == shown) return false;
    timeToCheckOpenSmallInput = kBetweenPreviews_s;
    shown = form.text();
    return true;
}

void ExpressoManager::onUpdate() {
    // The flag is tested first, so the counter runs only with an editor open. It is raised only
    // after playerSmall was found to be set, so he needs no test here; the same goes for the
    // keeper.
    if (isOpenFromSmall && IsPreviewDue(*inputSmallForm, lastStr)) playerSmall->UpdateContentBubble(lastStr);
    if (isKiperOpen && IsPreviewDue(*kiperInputForm, kiperLastWords)) kiperActive->UpdateContentBubble(kiperLastWords);
}

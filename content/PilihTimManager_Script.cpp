/*
 * Shows a sorted list of teams, previews the tapped one with its anthem and effects, and stores
 * the choice for one competition or for the home screen. Opening builds and sorts the list, then
 * marks the stored favourite or taps a suggestion. A tap sets only selectedTeamTmp; Klik_Next
 * turns it into selectedTeamJagoan and writes it to the store, while Klik_Back leaves the store as
 * it was. sumber, set at opening, selects the list, the store entry and the screen that follows.
 * The routines held in preview and sparkle run on after the call that starts them, so leaving has
 * to end them.
 */
#include "content/PilihTimManager_Script.hpp"

#include <algorithm>
#include <cmath>

#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "community/leaderboards/KontribusiTerbaikManager_Script.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "config/Bahasa.hpp"
#include "config/Wordings.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassRuntime.hpp"
#include "content/ClassTeam.hpp"
#include "content/TeamList.hpp"
#include "core/EffectsManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"

constexpr int kSparkle = 0;                                   // of the interface effects
constexpr float kUnderAnthem = 0.2f, kAnthemUnknown_s = 10;   // loudness of the menu music; a length

static auto itemExposed = Exposed<PilihTimItem_Script>("PilihTimItem_Script").HANDLER(Klik);

static auto chooserExposed =
    Exposed<PilihTimManager_Script>("PilihTimManager_Script")
        .FIELD(contentJagoan)
        .FIELD(btnNext)
        .FIELD(listPilihTim)
        .FIELD(scroll)
        .FIELD(itemPilihTim)
        .FIELD(selectedTeamImage)
        .FIELD(selectedTeamText)
        .FIELD(selectedTeamFoto)
        .FIELD(nothingSelected)
        .FIELD(purpose)
        .FIELD(particles)
        .FIELD(selectedTeamJagoan)
        .HANDLER(ShowFromHome)
        .HANDLER(Show_FromInsideMatch)
        .HANDLER(Show_FromOutsideMatch)
        .HANDLER(Klik_Next)
        .HANDLER(Klik_Back);

void PilihTimItem_Script::Klik() { PilihTimManager_Script::instance->Klik_Jagoan_Pilih(index); }
Widget& PilihTimItem_Script::Row() const { return *object().get<Widget>(); }

void PilihTimManager_Script::onStart() {
    btnNext->hide();
    contentJagoan->hide();
    // FavouriteClub() dereferences this pointer, so it must be set before the first effect is
    // played.
    InGameState_Script::instance->btnClubJagoan = selectedTeamImage->object();
}

// ---- opening --------------------------------------------------------------------------------------------------------

void PilihTimManager_Script::Open(Sumber from) {
    AudioManager_Script::instance->StopAudioMenu();
    sumber = from;
    ShowExecute();
}

void PilihTimManager_Script::ShowExecute() {
    auto& store = *GlobalClass::instance;
    if (sumber == HOME) {
        selectedTeamJagoan = store.getTimJagoanHome(-1);
        PrepareTeamListBebas();
        purpose->text(Bahasa::Translate("LABEL_FAVOURITE_TEAM"));
    } else {
        const auto& runtime = *ClassRuntime::instance;
        // A copy is kept so that Klik_Next saves under the competition whose teams were listed,
        // even if the runtime has moved to another one by then.
        gameId = runtime.gameId;
        selectedTeamJagoan = store.getTimJagoan(gameId, -1);
        PrepareTeamList(gameId);
        purpose->text(runtime.currentMatch ? runtime.currentMatch->Name() : "");
    }
    // Rows get their index and their parent here, so this has to come before MarkChosen scrolls to
    // one of them and before Suggest uses an index.
    ShufflePosisiTimScroller();
    // Without a stored favourite Next stays hidden until a row is tapped, by the player or by
    // Suggest. With an empty list it stays hidden.
    btnNext->show(selectedTeamJagoan != -1);
    contentJagoan->open();
    MarkChosen(selectedTeamJagoan);
    if (selectedTeamJagoan >= 0) preview.restart(ApplyPilihJagoanEffect(selectedTeamJagoan));
    UpdateSelectedUI();
    // Must come after UpdateSelectedUI, which resets selectedTeamTmp to -1 and would wipe out the
    // suggestion. The home screen suggests a team by country, a competition suggests the home
    // favourite.
    if (selectedTeamJagoan < 0) Suggest(sumber == HOME ? TeamOfPlayersCountry() : store.getTimJagoanHome(-1));
}

/// Indonesia's where his own country is unknown or has none: the game has its heart there.
int PilihTimManager_Script::TeamOfPlayersCountry() const {
    for (const std::string& country : {GlobalClass::instance->getCountry(), std::string("ID")}) {
        const auto found = std::ranges::find_if(listTeamArrDataAndUI, [&](const auto& item) {
            // The check for an empty country keeps an unknown one from matching a team whose name
            // yields an empty code. If neither pass finds a team the result is -1, and Suggest
            // falls back to the first row.
            return !country.empty() && Wordings::CodeOfCountry(item->namaTim) == country;
        });
        if (found != listTeamArrDataAndUI.end()) return (*found)->idTim;
    }
    return -1;
}

/// At the first visit one key takes this team, or the list's first one where it does not play.
void PilihTimManager_Script::Suggest(int team) {
    // With no rows, index 0 would make at() throw in Klik_Jagoan_Pilih.
    if (listTeamArrDataAndUI.empty()) return;
    const auto found = std::ranges::find(listTeamArrDataAndUI, team, [](const auto& item) { return item->idTim; });
    Klik_Jagoan_Pilih(found == listTeamArrDataAndUI.end() ? 0 : (*found)->index);
}

// Closes the window and stops the effects already playing, but does not end preview and sparkle;
// Leave does that.
void PilihTimManager_Script::Hide() {
    contentJagoan->close();
    for (const int effect : {kSparkle, EffectsManager_Script::TIPE_STAR_WHITE})
        EffectsManager_Script::instance->StopEffects(effect);
}

// ---- the list -------------------------------------------------------------------------------------------------------

void PilihTimManager_Script::BeginList() {
    // Both the references and the rows go, so opening again does not add to the earlier list.
    listTeamArrDataAndUI.clear();
    listPilihTim->clear();
}

// The clone is not yet placed in the list widget. That waits for ShufflePosisiTimScroller, when
// the order is known.
void PilihTimManager_Script::AddItem(int team, std::string name) {
    if (!TeamList::Shows(team)) return;
    const Ref<PilihTimItem_Script> item = clone(itemPilihTim, object());
    item->idTim = team;
    item->namaTim = std::move(name);
    listTeamArrDataAndUI.push_back(item);
}

/// The teams of one competition.
void PilihTimManager_Script::PrepareTeamList(int gameId) {
    BundleManager_Script::instance->InitTeamAllDistinctFromBundle();
    ClassTeam::init(1);
    ClassTeam::activateTim(gameId);
    BeginList();
    // An active team without an entry in arrTeam gets no row. Using find() also avoids adding an
    // empty entry, as operator[] would.
    for (const int team : ClassTeam::teamListActive)
        if (const auto known = ClassTeam::arrTeam.find(team); known != ClassTeam::arrTeam.end())
            AddItem(team, known->second->getNamaTim());
}

/// Every team that plays anywhere.
void PilihTimManager_Script::PrepareTeamListBebas() {
    BeginList();
    for (const auto& team : BundleManager_Script::instance->InitTeamAllDistinctFromCache())
        AddItem(team->id, team->getNamaTim());
}

void PilihTimManager_Script::ShufflePosisiTimScroller() {
    // Sorts by the name as shown, not as recorded. Teams that compare equal keep the order in
    // which they were added.
    std::ranges::stable_sort(
        listTeamArrDataAndUI, TeamList::Before, [](const auto& item) { return Wordings::Shown(item->namaTim); });
    for (int place = 0; place < int(listTeamArrDataAndUI.size()); ++place) {
        auto& item = *listTeamArrDataAndUI[size_t(place)];
        // A row passes this number to Klik_Jagoan_Pilih, which uses it as a position in the list.
        // Any later change of order has to number the rows again.
        item.index = place;
        item.object().name(text("team-", item.idTim));
        item.object().parent(listPilihTim->object());
        item.object().setActive(true);
    }
    UpdateTeams();
}

void PilihTimManager_Script::UpdateTeams() {
    // Rows are refilled in place. namaTim and the order stay as they were at opening, so the index
    // of each row remains valid.
    for (const auto& item : listTeamArrDataAndUI) TeamList::Fill(item->Row(), item->idTim);
}

void PilihTimManager_Script::MarkChosen(int team) {
    // The loop visits every row, not just the wanted one, because it also removes the earlier
    // mark. A team that has no row simply leaves nothing marked.
    for (const auto& item : listTeamArrDataAndUI) {
        item->Row().chosen(item->idTim == team);
        if (item->idTim == team) scroll->reveal(item->Row());
    }
}

// ---- the chosen team ------------------------------------------------------------------------------------------------

void PilihTimManager_Script::ShowCard(int team) {
    for (const auto& part : {selectedTeamImage, selectedTeamText, selectedTeamFoto}) part->show(team >= 0);
    nothingSelected->show(team < 0);
    // -1 has no record to read, so only the placeholder remains visible.
    if (team < 0) return;
    const auto record = BundleManager_Script::instance->ReadSimpleTeamFromCache(team);
    if (const auto crest = BundleManager_Script::instance->GetLogoTeam(record->logo)) selectedTeamImage->picture(crest);
    if (const auto photo = record->GetFotoSprite()) selectedTeamFoto->picture(photo);
    selectedTeamText->text(record->getNamaTim());
}

void PilihTimManager_Script::UpdateSelectedUI() {
    // Forgets an earlier tap. Otherwise Klik_Next could store a team tapped during a previous
    // visit.
    selectedTeamTmp = -1;
    ShowCard(selectedTeamJagoan);
    if (selectedTeamJagoan >= 0) return sparkle.restart(PlayParticleEffect());
    particles->hide();
    EffectsManager_Script::instance->StopEffects(kSparkle);
}

void PilihTimManager_Script::Klik_Jagoan_Pilih(int index) {
    // at() throws for an index outside the list. selectedTeamJagoan is left alone, so that going
    // back changes nothing.
    selectedTeamTmp = listTeamArrDataAndUI.at(size_t(index))->idTim;
    btnNext->show();
    ShowCard(selectedTeamTmp);
    MarkChosen(selectedTeamTmp);
    // One run is restarted instead of adding another, so that the wait for an earlier anthem does
    // not raise the menu music in the middle of this one.
    preview.restart(ApplyPilihJagoanEffect(selectedTeamTmp));
}

/// Where the effects of the favourite club burst.
Object& PilihTimManager_Script::FavouriteClub() const { return *InGameState_Script::instance->btnClubJagoan; }

/// The team's anthem over the menu music, which is quiet for as long.
Routine PilihTimManager_Script::ApplyPilihJagoanEffect(int tim) {
    co_await GameSeconds(0.01f);
    auto& audio = *AudioManager_Script::instance;
    audio.audioSourceBackground->volume(kUnderAnthem);
    audio.PlayPenontonIntro_Asynced(tim);
    EffectsManager_Script::instance->PlayEffects(FavouriteClub(), EffectsManager_Script::TIPE_STAR_WHITE);
    const SoundPtr anthem = audio.audioSourceIntro->clip();
    // The length is rounded down to whole seconds: an anthem of 42.7 s keeps the menu music at 0.2
    // for 42 s. Without a clip the wait is 10 s.
    co_await GameSeconds(anthem ? std::floor(length(*anthem)) : kAnthemUnknown_s);
    audio.audioSourceBackground->volume(1);
}

Routine PilihTimManager_Script::PlayParticleEffect() {
    co_await GameSeconds(0.5f);
    EffectsManager_Script::instance->PlayEffects(FavouriteClub(), kSparkle);
    const SoundPtr anthem = AudioManager_Script::instance->audioIntroClip;
    // Runs ten seconds past the anthem's length: a clip of 12.5 s gives 22.5 s here, 23 s after
    // the routine began. Without a clip it is 10 s.
    co_await GameSeconds(10 + (anthem ? length(*anthem) : 0));
    StopEmission();
}

void PilihTimManager_Script::StartContinuousEmission() {
    particles->show();
    particles->loop(true);
    particles->play();
}
void PilihTimManager_Script::StopEmission() {
    particles->hide();
    particles->loop(false);
    particles->stop();
}

// ---- leaving --------------------------------------------------------------------------------------------------------

/// No competition waits for its team any more. The menu music begins anew at its own loudness: what waited to raise it
/// after the anthem is over.
void PilihTimManager_Script::Leave() {
    Hide();
    AppManager_Script::instance->isEarlyOpeningMatch = false;
    preview.end();
    // Left running, sparkle could still burst after the chooser has closed, for instance when the
    // player leaves within its first half second.
    sparkle.end();
    auto& audio = *AudioManager_Script::instance;
    audio.StopPenontonIntro_Asynced();
    audio.PlayAudioMenu_Asynced(false);
}

void PilihTimManager_Script::Klik_Next() {
    // Without a tap since opening, the stored favourite is simply saved again. Next is hidden
    // while there is neither, so a press does not store -1.
    if (selectedTeamTmp != -1) selectedTeamJagoan = selectedTeamTmp;
    auto& store = *GlobalClass::instance;
    if (sumber == HOME) {
        store.setTimJagoanHome(selectedTeamJagoan);
        AppManager_Script::instance->LoadTeamJagoanHome();
        AppManager_Script::instance->NameNextMatch();
        ProfileManager_Script::instance->UpdateProfileWithEmailInfo_Jagoan();
    } else {
        store.setTimJagoan(gameId, selectedTeamJagoan);
        auto& hub = *MatchManager_Script::instance;
        // The hub may have no such panel. Where it exists it is reloaded after the new favourite
        // is stored and before the hub is shown.
        if (hub.statLigaKontribusiTerbaik) hub.statLigaKontribusiTerbaik->Reload();
        hub.Show();
    }
    store.SetAllowedToUpdate();
    Leave();
}

void PilihTimManager_Script::Klik_Back() {
    StopEmission();
    // Comes before the switch because its cases return. It also clears isEarlyOpeningMatch before
    // another screen is opened.
    Leave();
    auto& shell = *AppManager_Script::instance;
    switch (sumber) {
    case TURNAMEN_UMUM_GAME_ID:
    case MATCH_OUTSIDE:         return shell.ShowHome_Shortcut(AppHome::SHOW_HOME_MATCH);
    case HOME:
        shell.Klik_ShowRank();
        // Asks the store, not the card. On a first visit a suggested team is on display, but until
        // Next is pressed the store still answers -1 and the message appears.
        if (GlobalClass::instance->getTimJagoanHome(-1) == -1)   // the chooser is open again: say why
            SplashManager_Script::instance->Show(Bahasa::Translate("PILIH_ITEM_DAHULU"), 2);
        return;
    // Nothing else is opened here; closing the chooser is all that Back does inside a match.
    case MATCH_INSIDE: return;
    }
}

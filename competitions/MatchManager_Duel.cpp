// The hub's form of a duel: both teams, the favourite duel they came from, and the player's own tally.
#include "community/leaderboards/DuelFavoritManager_Script.hpp"
#include "community/leaderboards/SupporterRow.hpp"
#include "competitions/KontribusiManagerLocal_Script.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "engine/ui/widgets.hpp"

// Covers the hub's duel form only; the launcher lists other fields and its play button under the
// same component name.
static auto duelFormExposed =
    Exposed<MatchManager_Script>("MatchManager_Script")
        .FIELD(formTimClasicoLogoKita)
        .FIELD(formTimClasicoLogoLawan)
        .FIELD(formTimClasicoNamaKita)
        .FIELD(formTimClasicoNamaLawan)
        .FIELD(formTimClasicoTitle)
        .FIELD(formTimClasicoTitle2)
        .FIELD(formClasico_DetailFavorit)
        .FIELD(formClasico_DetailFavorit_NamaTimKita)
        .FIELD(formClasico_DetailFavorit_NamaTimLawan)
        .FIELD(formClasico_DetailFavorit_SkorTimKita)
        .FIELD(formClasico_DetailFavorit_SkorTimLawan)
        .FIELD(formClasico_DetailFavorit_LogoTimKita)
        .FIELD(formClasico_DetailFavorit_LogoTimLawan)
        .FIELD(kontribusiTitle)
        .FIELD(kontribusiTimLogo)
        .FIELD(kontribusiTimNama)
        .FIELD(kontribusiPoin)
        .HANDLER(Klik_Show_Switch)
        .HANDLER(Klik_Show_Next_Clasico_Empty)
        .HANDLER(Klik_Play_Clasico);

// ---- what it shows --------------------------------------------------------------------------------------------------

void MatchManager_Script::Show_Clasico_Favorit_Detail() {
    // The panel follows the flag alone, while its texts are filled only if the picked match also
    // carries a duel score. Switching the flag off therefore hides the panel without clearing it.
    formClasico_DetailFavorit->show(isShowClasicoViaFavorite);
    const auto picked = statClasicoDuelFavorit->selectedMatch;
    if (!isShowClasicoViaFavorite || !picked || !picked->scoreDuelFavorit) return;
    const auto show = [](int id, int goals, Widget& name, Widget& score, const Ref<Widget>& crest) {
        name.text(ClassTeam::Registered(id)->nama);
        score.text(text(goals));
        board_rows::ShowCrest(crest, id);
    };
    // The goals are those stored with the favourite duel, not the player's own, which
    // LoadKontribusiClasicoLokal shows. Both ids must belong to registered teams.
    const ScoreDuelFavorit& duel = *picked->scoreDuelFavorit;
    show(duel.tim_kita, duel.score_kita, *formClasico_DetailFavorit_NamaTimKita, *formClasico_DetailFavorit_SkorTimKita,
         formClasico_DetailFavorit_LogoTimKita);
    show(duel.tim_lawan, duel.score_lawan, *formClasico_DetailFavorit_NamaTimLawan,
         *formClasico_DetailFavorit_SkorTimLawan, formClasico_DetailFavorit_LogoTimLawan);
}

// Fills both sides from the match context. A side without a team gets the prompt to choose one and
// the default crest, so a team that was reset does not linger on the form.
void MatchManager_Script::ShowFormTimClasico() {
    const ClassRuntime& match = *ClassRuntime::instance;
    const auto show = [](const Ref<BundleTeam>& team, Widget& name, Widget& crest) {
        if (team) name.text(team->getNamaTim()), crest.picture(BundleManager_Script::instance->GetLogoTeam(team->logo));
        else name.translate("UI_CHOOSE_A_TEAM"), crest.art(spriteTeamDefault);
    };
    show(match.teamBundleKita, *formTimClasicoNamaKita, *formTimClasicoLogoKita);
    show(match.teamBundleLawan, *formTimClasicoNamaLawan, *formTimClasicoLogoLawan);
    // Either title may be missing from the scene, and without a current match both keep their
    // text.
    for (const auto& title : {formTimClasicoTitle, formTimClasicoTitle2})
        if (title && match.currentMatch) title->text(match.currentMatch->Name());
}

// Shows the player's tally for the two teams in the match context. It goes by the ids, where a
// negative one means that a side is open; then only the title stays, asking for a team.
void MatchManager_Script::LoadKontribusiClasicoLokal() {
    using Book = KontribusiManagerLocal_Script;
    const ClassRuntime& match = *ClassRuntime::instance;
    const bool paired = match.teamKitaId >= 0 && match.teamLawanId >= 0;
    for (const auto& part : {kontribusiTimLogo, kontribusiTimNama, kontribusiPoin}) part->show(paired);
    kontribusiTitle->translate(paired ? "KONTRIBUSI_TITLE" : "PILIH_TIM_WAJIB");
    if (!paired) return;
    if (match.teamKita) {
        kontribusiTimLogo->picture(match.teamKita->getLogo());
        kontribusiTimNama->text(match.teamKita->getNamaTim());
    }
    // Has to pass the same game, kind and teams as SaveKontribusi did, since the store's key is
    // built from them.
    const auto stored = Book::GetKontribusi(match.gameId, match.tipe, match.teamKitaId, match.teamLawanId);
    // A dash says that nothing is stored yet, as opposed to a tally of three zeros.
    if (!stored) return kontribusiPoin->text("-");
    const auto [wins, draws, points] = Book::Tally::Read(*stored);
    kontribusiPoin->translate("UI_DUEL_TALLY", wins, draws, points);
}

// Brings the whole form up to date for a duel that did not come from the favourites. The flag must
// fall first, because Show_Clasico_Favorit_Detail reads it to hide its panel.
void MatchManager_Script::ShowOtherDuel() {
    isShowClasicoViaFavorite = false;
    Show_Clasico_Favorit_Detail();
    ShowFormTimClasico();
    LoadKontribusiClasicoLokal();
}

// ---- buttons --------------------------------------------------------------------------------------------------------

void MatchManager_Script::Klik_Show_Switch() {
    ClassRuntime& match = *ClassRuntime::instance;
    if (match.tipe == GlobalClass::SOCCER_TIPE_CLASICO) {
        // Both ids are copied before anything is reset, as the calls below change the context they
        // come from. With 3 against 8, our side is set to 8 and the other to 3. Kinds other than
        // duels skip the exchange and only go to step 2.
        const int ours = match.teamKitaId, theirs = match.teamLawanId;
        if (!match.teamBundleLawan) return toast("PILIH_ITEM_DAHULU", 2);
        match.ResetTimLawan();   // else, with our side still open, one team would stand on both
        match.SetPropsKita(theirs);
        match.SetPropsLawan(ours);
    }
    ShowUI(step = 2);
}

// Starts an empty duel: both sides are reset and the favourite flag falls, so the form no longer
// refers to the duel picked before.
void MatchManager_Script::Klik_Show_Next_Clasico_Empty() {
    ClassRuntime::instance->ResetTimKita();
    ClassRuntime::instance->ResetTimLawan();
    isShowClasicoViaFavorite = false;
    ShowUI(step = 2);
}

void MatchManager_Script::Klik_Play_Clasico() {
    ClassRuntime& match = *ClassRuntime::instance;
    // Tells the user what is missing, where Klik_Play would fail its check.
    if (!match.teamKita || !match.teamLawan) return toast("PILIH_TIM_WAJIB", 5);
    // The context has to be complete before Klik_Play, which takes teams, level and names from
    // there.
    match.SetProps(match.teamKitaId, match.teamLawanId, -1, 999, -1);
    Klik_Play();
}

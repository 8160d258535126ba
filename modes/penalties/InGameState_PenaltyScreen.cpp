// What is on the screen during penalties: the score, whose turn it is, tips, and two small choices.
#include "community/leaderboards/TopManager_Script.hpp"
#include "config/Bahasa.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "modes/PenaltyTables.hpp"
#include "modes/penalties/PenaltyRules.hpp"

// Runs the panels of a shoot-out, from the popup before it to the small choices beside it.
// Klik_PinaltiTanding_Open leads to Klik_PinaltiTanding_Start, which puts the match into the
// PINALTI state and shows the tips; closing these starts the turn banner and the help as two timed
// routines. ShowKicksTaken copies the counts and results of the match into the score panel, and
// PinantiHideScoreAfter shows that panel big for a moment, shrinks it and hands over to the user's
// kick or keeper. The celebration and goal effect popups change fields of the match that outlast
// the popup.
static auto penaltyScreenExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(popupPinalti)
        .FIELD(pinaltiMenuLeft)
        .FIELD(pinaltiMenuRight)
        .FIELD(pinaltiMenuBottom)
        .FIELD(pinaltiMenuBottomTitle)
        .FIELD(pinaltiBtnExit)
        .FIELD(popupPinaltiTanding)
        .FIELD(popupPinaltiTandingText)
        .FIELD(pinaltiTips)
        .FIELD(pinaltiTipsText)
        .FIELD(pinaltiHelp)
        .FIELD(popupPinaltiSkorAll)
        .FIELD(pinaltiContentSkor)
        .FIELD(posisiSkorBig)
        .FIELD(posisiSkorSmall)
        .FIELD(posisiSkorSmallTop)
        .FIELD(pinaltiTimKitaText)
        .FIELD(pinaltiTimKitaImage)
        .FIELD(pinaltiTimLawanText)
        .FIELD(pinaltiTimLawanImage)
        .FIELD(pinaltiCounterKita)
        .FIELD(pinaltiCounterLawan)
        .FIELD(pinaltiCounterText)
        .FIELD(pinaltiResultKitaText)
        .FIELD(pinaltiResultLawanText)
        .FIELD(pinaltiKickerResultKitaText)
        .FIELD(pinaltiKickerResultLawanText)
        .FIELD(pinaltiResultImageKitaArr)
        .FIELD(pinaltiResultImageLawanArr)
        .FIELD(pinantiInfoGiliran)
        .FIELD(pinaltiGiliranText)
        .FIELD(pinaltiPenandaGiliranKita)
        .FIELD(pinaltiPenandaGiliranLawan)
        .FIELD(pinaltiGameControl)
        .FIELD(pinaltiGameControlDirection)
        .FIELD(pinaltiGameControlDirectionChild)
        .FIELD(popupPinaltiKiperKita)
        .FIELD(popupPinaltiKiperKitaControlAtas)
        .FIELD(penaltyGoOn)
        .FIELD(pinaltiPopupSelebrasi)
        .FIELD(pinaltiPopupEfekGawang)
        .FIELD(pinaltiSelebrasiTextArr)
        .FIELD(pinaltiEfekGawangText)
        .HANDLER(GoOnToNextKick)
        .HANDLER(Klik_PinaltiTanding_Start)
        .HANDLER(_Click_Pinalti_Tips_Close)
        .HANDLER(_Click_PinaltiSelebrasi_Open)
        .HANDLER(_Click_PinaltiSelebrasi_Close)
        .HANDLER(_Click_PinaltiSelebrasi_Change)
        .HANDLER(_Click_PinaltiEfekGawang_Open)
        .HANDLER(_Click_PinaltiEfekGawang_Close)
        .HANDLER(_Click_PinaltiEfekGawang_Change);
static auto penaltyBoardExposed = Exposed<InGameExtended>("InGameExtended").FIELD(topGlobalStatPinalti);

// ---- the score

namespace penalty {
namespace {
/// One team's lamps and takers from that kick on.
void ShowKicks(std::span<const Ref<Image>> lamps, std::span<const Ref<Text>> takers, size_t first,
               const std::vector<int>& results, const std::vector<std::string>& names) {
    for (size_t slot = 0; slot < lamps.size(); ++slot) {
        const size_t kick = first + slot;
        // Slots past the last result stay open: with first at 5 and seven results, slots 0 and 1
        // show kicks 5 and 6, and the other three of five are blank.
        const int result = kick < results.size() ? results[kick] : kOpen;
        lamps[slot]->art(result == kScored   ? "pinaltiResult_scored"
                         : result == kMissed ? "pinaltiResult_missed"
                                             : "pinaltiResult_open");
        // A name is looked up only for a kick that has a result, so names may be shorter than the
        // row, but at() throws if such a kick has no name.
        takers[slot]->text(result == kOpen ? "" : names.at(kick));
        takers[slot]->chosen(result == kScored);
    }
}
}   // namespace

void PutScorePanel(MatchPenaltyScreen& match, ScorePlace place) {
    const bool big = place == ScorePlace::Big;
    Object& panel = *match.popupPinaltiSkorAll;
    panel.parent(*(big                          ? match.posisiSkorBig
                   : place == ScorePlace::Small ? match.posisiSkorSmall
                                                : match.posisiSkorSmallTop));
    panel.get<Widget>()->set("zoom", big ? "1" : "0.4");
    panel.setActive(true);
    match.pinaltiContentSkor->setActive(big);   // too small to be read
}

void ShowKicksTaken(Match& match) {
    // The user's kick opens each pair, and so each new row of five.
    const size_t lamps = match.pinaltiResultImageKitaArr.size(), taken = match.pinaltiKickerKitaResultList.size();
    // Five kicks give 4 / 5 * 5 = 0, six give 5 / 5 * 5 = 5. No kick at all needs its own case,
    // since 0 - 1 wraps round in size_t.
    const size_t first = taken == 0 ? 0 : (taken - 1) / lamps * lamps;
    ShowKicks(match.pinaltiResultImageKitaArr, match.pinaltiKickerResultKitaText, first,
              match.pinaltiKickerKitaResultList, match.pinaltiKickerKitaList);
    // The opponents' row uses the user's first, so both show the same pairs: after the user's
    // sixth kick theirs is blank until they answer.
    ShowKicks(match.pinaltiResultImageLawanArr, match.pinaltiKickerResultLawanText, first,
              match.pinaltiKickerLawanResultList, match.pinaltiKickerLawanList);
    match.pinaltiResultKitaText->text(text(match.pinaltiSkorKita));
    match.pinaltiResultLawanText->text(text(match.pinaltiSkorLawan));
    match.pinaltiCounterKita->text(text(match.pinaltiExecutionKitaCounter));
    match.pinaltiCounterLawan->text(text(match.pinaltiExecutionLawanCounter));
}
}   // namespace penalty

Routine InGameState_Script::PinantiHideScoreAfter() {
    using namespace penalty;
    pinaltiMenuBottomTitle->setActive(true);
    PutScorePanel(*this, ScorePlace::Big);
    // exchange clears pressedOn as it is read, so a press shortens one pause only, from 3 to 1.5
    // s.
    co_await GameSeconds(std::exchange(pressedOn, false) ? 1.5f : 3);
    pinaltiMenuBottomTitle->setActive(false);
    PutScorePanel(*this, pinaltiTimKita ? ScorePlace::Small : ScorePlace::SmallTop);
    Klik_Challenge_Control_Open(pinaltiTimKita && !pinaltiStarted);
    // On the user's turn nothing more is needed; the rest readies the keeper for the opponents'
    // kick.
    if (pinaltiTimKita) co_return;
    popupPinaltiKiperKita->setActive(true);
    EnablepopupPinaltiKiperKitaControlAtas(false);
    pinaltyLawanReady = true;
    pinaltiPlayerStep = 0;
}

// ---- before the first kick, and whose turn it is

void InGameState_Script::Klik_PinaltiTanding_Open() {
    popupPinaltiTandingText->translate("CONTINUE_TO_PINALTI");
    popupPinaltiTanding->setActive(true);
}

void InGameState_Script::Klik_PinaltiTanding_Start() {
    popupPinaltiTanding->setActive(false);
    popupPinalti->setActive(true);
    DisplayPinaltiTips();
    state = PINALTI;
}

void InGameState_Script::DisplayPinaltiTips() {
    // The translation spells its line breaks as a backslash and an n; they become real ones here.
    pinaltiTipsText->text(Utiliti::replace(Bahasa::Translate("PETUNJUK_SWIPE_PINALTI"), "\\n", "\n"));
    pinaltiTips->setActive(true);
}

void InGameState_Script::_Click_Pinalti_Tips_Close() {
    pinaltiTips->setActive(false);
    // Both start only now, so their times run from the closing of the tips.
    turnBanner.restart(PinantiDisplayInfoGiliran());
    shotHelp.restart(PinantiDisplayHelp());
}

Routine InGameState_Script::PinantiDisplayInfoGiliran() {
    pinantiInfoGiliran->setActive(true);
    inGameExtended->EnablePlayerNameParent(true);
    co_await GameSeconds(1.5f);
    pinantiInfoGiliran->setActive(false);
    inGameExtended->EnablePlayerNameParent(false);
}

Routine InGameState_Script::PinantiDisplayHelp() {
    // As long as the banner of PinantiDisplayInfoGiliran, so the help follows it instead of
    // covering it. pinaltiHelpDone is read after this wait: set in the meantime, it still keeps
    // the help away.
    co_await GameSeconds(1.5f);
    if (pinaltiHelpDone) co_return;
    pinaltiHelp->setActive(true);
    co_await GameSeconds(5.5f);
    pinaltiHelp->setActive(false);
}

// ---- celebrations and the goal's effect

void InGameState_Script::pinaltiSelebrasiApply() {
    // With nothing chosen, each celebration is drawn at even odds and the first is always on. The
    // list built below is thus never empty, which _Click_PinaltiSelebrasi_Change relies on;
    // switching off the last one brings a new draw.
    if (std::ranges::none_of(pinaltiSelebrasi, std::identity())) {
        for (bool& on : pinaltiSelebrasi) on = chance.whole(0, 99) < 50;
        pinaltiSelebrasi[0] = true;
    }
    pinaltiSelebrasiActivated.clear();
    for (size_t i = 0; i < pinaltiSelebrasi.size(); ++i) {
        pinaltiSelebrasiTextArr.at(i)->text(pinaltiSelebrasi[i] ? "ON" : "OFF");
        pinaltiSelebrasiTextArr.at(i)->chosen(pinaltiSelebrasi[i]);
        if (pinaltiSelebrasi[i]) pinaltiSelebrasiActivated.emplace_back(pinaltiResultSuksesArr[i]);
    }
}

void InGameState_Script::_Click_PinaltiSelebrasi_Open() {
    pinaltiPopupSelebrasi->setActive(true);
    pinaltiSelebrasiApply();
}

void InGameState_Script::_Click_PinaltiSelebrasi_Close() { pinaltiPopupSelebrasi->setActive(false); }

void InGameState_Script::_Click_PinaltiSelebrasi_Change(int index) {
    // at() throws on an index outside the switches, a negative one too, as it turns into a huge
    // size_t.
    pinaltiSelebrasi.at(size_t(index)) ^= true;
    pinaltiSelebrasiApply();
    const auto& clips = pinaltiSelebrasiActivated;
    // Both bounds can be drawn, hence the - 1: three clips give an index from 0 to 2. The list has
    // just been rebuilt, so a clip switched off can't be picked.
    pinaltiAnimasiResultSukses = clips[size_t(chance.whole(0, int(clips.size()) - 1))];
}

static void ChoosePenaltyGoalEffect(InGameState_Script& match, int choice) {
    // The step past the last effect wraps round: of four, 3 + 1 gives 0. choice must not be
    // negative, as the remainder would be too.
    match.pinaltiEfekGawangChoice = choice % int(pinaltiEfekGawangArr.size());
    match.pinaltiEfekGawangText->text(pinaltiEfekGawangArr[size_t(match.pinaltiEfekGawangChoice)]);
}

void InGameState_Script::_Click_PinaltiEfekGawang_Open() {
    pinaltiPopupEfekGawang->setActive(true);
    ChoosePenaltyGoalEffect(*this, pinaltiEfekGawangChoice);
}

void InGameState_Script::_Click_PinaltiEfekGawang_Change() {
    ChoosePenaltyGoalEffect(*this, pinaltiEfekGawangChoice + 1);
}

void InGameState_Script::_Click_PinaltiEfekGawang_Close() { pinaltiPopupEfekGawang->setActive(false); }

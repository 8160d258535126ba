/*
 * Shows what the cup screens have in common: the user's team, the next match, the bracket, the
 * results of the other teams and the trophies. The methods read the user's team and competition
 * from ClassRuntime, so ShowFavourite, which sets that team, belongs before the ones that draw
 * matches. CURRENT_LEVEL decides which tie is active and which are hidden, so KeepLevelWithin
 * should have bounded it by then. Teams handed to the drawing methods must be loaded, since most
 * look them up and use them without a check.
 */
#include "competitions/CupScreen.hpp"

#include <algorithm>

#include "competitions/ClassHistori.hpp"
#include "competitions/CupRows.hpp"
#include "competitions/MatchSchedule.hpp"
#include "content/ClassRuntime.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/chance.hpp"
#include "engine/base/spelling.hpp"
#include "engine/ui/widgets.hpp"

constexpr size_t kLeastTrophySlots = 7;

void CupScreen::ShowProgress() { progress->show(); }
void CupScreen::HideProgress() { progress->hide(); }
void CupScreen::Klik_Restart_Confirm() { popupRestart->open(); }
void CupScreen::Klik_Restart_Confirm_No() { popupRestart->close(); }
void CupScreen::Klik_Popup_Piala_Open() { popupPiala->open(); }
void CupScreen::Klik_Popup_Piala_Close() { popupPiala->close(); }

// Seen from the user's side, as skorKita comes first.
int CupScreen::PointsOf(const ClassMatch& played) {
    return MatchSchedule::PointsFor(played.skorKita, played.skorLawan);
}

void CupScreen::KeepLevelWithin(int matches) {
    // With six matches a level of 6 becomes 5. There must be at least one match, since clamp needs
    // its upper bound not to lie below the lower.
    const int level = std::clamp(CURRENT_LEVEL, 0, matches - 1);
    // The exchange stores the bounded level and gives back the old one, so the history is written
    // only when the level really changed.
    if (level == std::exchange(CURRENT_LEVEL, level)) return;
    ClassHistori::SetActiveLevel(ClassRuntime::instance->gameId, ClassRuntime::instance->teamKitaId, level);
}

// ---- the team and its next match ------------------------------------------------------------------------------------

int CupScreen::ShowFavourite() {
    ClassRuntime& match = *ClassRuntime::instance;
    const ClassTeamPtr team = ClassTeam::Registered(store().getTimJagoan(match.gameId, -1));
    // Without a favourite that is loaded, neither the match settings nor the widgets are touched.
    if (!team) return -1;
    match.SetPropsKita(team->id);
    txtTimKita->text(team->getNamaTim());
    for (const auto& crest : {txtTimKitaLogo, txtTimKitaLogo2}) crest->picture(team->getLogo());
    return team->id;
}

// The user's side is cleared too, and ShowNextMatch does not fill it in again; the caller has to.
void CupScreen::ForgetNextMatch() {
    btnPlay->interactable(false);
    for (const char* words : {"ours/team", "theirs/team", "number", "stadium"})
        nextMatch->find<Widget>(words)->text("");
    for (const char* crest : {"ours/crest", "theirs/crest"}) nextMatch->find<Widget>(crest)->art("spriteTeamDefault");
}

// The play button is the only record of whether a match is waiting: ForgetNextMatch disables it
// and ShowNextMatch enables it.
bool CupScreen::HasNextMatch() const { return btnPlay->interactable(); }

void CupScreen::ShowNextMatch(int opponent, std::string_view stage, std::string_view stadium) {
    const ClassTeam& team = *ClassTeam::Registered(opponent);
    nextMatch->find<Widget>("theirs/team")->text(team.getNamaTim());
    nextMatch->find<Widget>("theirs/crest")->picture(team.getLogo());
    nextMatch->find<Widget>("number")->text(stage);
    nextMatch->find<Widget>("stadium")->text(stadium);
    // Enabled last, when the card is complete.
    btnPlay->interactable(true);
}

// turnamenTimArr and both lists of crests need an entry for each tie, as at() throws otherwise.
// Results are looked up by level, and a missing one shows "-".
void CupScreen::ShowBracket(const std::vector<Ref<TurnamenItem_Script>>& ties, const Results& results) {
    for (int level = 0; level < int(ties.size()); ++level) {
        TurnamenItem_Script& tie = *ties[level];
        tie.level = level;
        tie.kita = ClassRuntime::instance->teamKita, tie.lawan = ClassTeam::Registered(turnamenTimArr.at(level));
        tie.SetUI();
        tie.ShowResult(results.contains(level) ? results.at(level).get() : nullptr);
        tie.SetAktif(level == CURRENT_LEVEL);
        // At level 2 the lines of ties 0 and 1 are lit and tie 2 is the active one.
        tie.ShowWayOn(level < CURRENT_LEVEL);
        arrKitaImage.at(level)->picture(tie.kita->getLogo());
        arrLawanImage.at(level)->picture(tie.lawan->getLogo());
    }
}

void CupScreen::HideComingOpponents(const std::vector<Ref<TurnamenItem_Script>>& ties, int firstOfKnockOut) {
    // With the knock-out starting at 3 and six ties, level 0 hides ties 3 to 5, and level 3 hides
    // 4 and 5. Run it after ShowBracket, which writes the same widgets.
    for (int level = std::max(CURRENT_LEVEL + 1, firstOfKnockOut); level < int(ties.size()); ++level) {
        ties[size_t(level)]->txtLawan->text("?");
        ties[size_t(level)]->ShowResult(nullptr);   // who was sent back plays it again
        arrLawanImage.at(size_t(level))->art("spriteTeamDefault");
    }
}

// ---- the other teams ------------------------------------------------------------------------------------------------

void CupScreen::ShowGroupTable(const std::vector<others::Place>& table) {
    // The shorter of the two sets the limit; rows beyond the table are left as they are.
    for (size_t i = 0; i < std::min(table.size(), groupRows.size()); ++i) {
        Widget& row = *groupRows[i];
        row.chosen(table[i].team == ClassRuntime::instance->teamKitaId);
        row.find<Widget>("crest")->picture(ClassTeam::Registered(table[i].team)->getLogoThumb());
        row.find<Widget>("team")->text(ClassTeam::getTeamName(table[i].team));
        row.find<Widget>("points")->text(text(table[i].points));
    }
}

void CupScreen::ShowOtherResults(const std::vector<others::Tie>& ties) {
    // Each panel gets the same list, and a panel without results is hidden.
    for (const auto& panel : otherMatches) {
        panel->show(!ties.empty());
        const auto results = panel->find<Widget>("results");
        // Without this the rows of an earlier call would stay above the new ones.
        results->clear();
        int number = 0;
        for (const others::Tie& tie : ties) {
            const auto row = results->add(otherResultTemplate, text("result-", ++number));
            row->find<Widget>("first")->text(ClassTeam::Registered(tie.first)->alias);
            row->find<Widget>("score")->text(text(tie.goalsOfFirst, "-", tie.goalsOfSecond));
            row->find<Widget>("second")->text(ClassTeam::Registered(tie.second)->alias);
        }
    }
}

/// The group's second has come on with the user, the others of the group have not.
CupScreen::Teams CupScreen::RestOfKnockOut(const Teams& opponents, const Teams& strong,
                                           const std::vector<others::Place>& group) const {
    constexpr size_t kThrough = 2;
    const int user = ClassRuntime::instance->teamKitaId;
    // Seeded from the stored draw, so that the same draw gives the same order each time the screen
    // asks; a fresh chance would change the other teams' fate between visits.
    Chance lots(fingerprint(StoredDraw(user)));
    Teams rest, out;
    // Expects the table in order of rank, with the best first.
    for (size_t i = 0; i < group.size(); ++i) (i < kThrough ? rest : out).push_back(group[i].team);
    // The strong teams go ahead of the remaining ones. The loop works on copies, so shuffling does
    // not disturb the pools.
    for (Teams teams : {strong, arrTeam}) {
        lots.shuffle(teams);
        for (const int team : teams)
            if (!Utiliti::isIn(team, rest) && !Utiliti::isIn(team, out)) rest.push_back(team);
    }
    // For a group of user, 7, 4, 9 the list so far starts with user and 7; now 4 and 9 go to the
    // very end, behind all other teams.
    rest.insert(rest.end(), out.begin(), out.end());
    // Removed last, because until here the user and the opponents still had to count as already
    // listed.
    std::erase_if(rest, [&](int team) { return team == user || Utiliti::isIn(team, opponents); });
    return rest;
}

// ---- trophies -------------------------------------------------------------------------------------------------------

void CupScreen::ShowTrophies(int team) {
    // This also replaces ClassPiala::listPialaAll.
    const auto won = ClassPiala::ReadAll(ClassRuntime::instance->gameId, team);
    noTrophyYet->show(won.empty());
    if (!won.empty()) return LoadPialaUI(won);
    // Without a trophy the shelf is left bare, with no empty places, and only the notice shows.
    // The slots go along with it, so that none refers to a card that was cleared.
    shelf->clear();
    trophySlots.clear();
}

void CupScreen::LoadPialaUI(const std::vector<ClassPiala>& listPiala) {
    shelf->clear();
    trophySlots.clear();
    // Two trophies give seven places, five of them empty; nine trophies give nine.
    for (size_t i = 0; i < std::max(listPiala.size(), kLeastTrophySlots); ++i) {
        const auto slot = shelf->add(trophySlotTemplate, text("trophy-", i + 1));
        slot->index = int(i);
        if (i < listPiala.size()) slot->piala = listPiala[i];
        // A place counts as filled only if it was given a trophy just above.
        slot->SetAktif(slot->piala.has_value());
        trophySlots.push_back(slot);
    }
}

/// Rounds that were played again show the match that counted: the last one.
void CupScreen::ShowTrophysBracket(const ClassPiala& piala, const std::vector<ClassMatchPtr>& matches) {
    popupPiala->find<Widget>("won-on")->text(piala.tanggal);
    if (const ClassTeamPtr team = ClassTeam::Registered(piala.jagoan))
        popupPiala->find<Widget>("watermark")->picture(team->getLogo());
    for (int level = 0; level < int(arrTurnamenItemPiala.size()); ++level) {
        // Searched from the back, so the matches must come in the order they were played. Had
        // level 3 been lost and then won, the card shows the win.
        const auto last = std::find_if(matches.rbegin(), matches.rend(), [&](auto& m) { return m->level == level; });
        arrTurnamenItemPiala[level]->level = level;
        // A level without a match becomes an empty card, which also wipes what the previous trophy
        // left there.
        arrTurnamenItemPiala[level]->ShowRecord(last == matches.rend() ? nullptr : last->get());
    }
}

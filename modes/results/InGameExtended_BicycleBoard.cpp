// The bicycle kick's board of results, and the name that the player gives its kicker.
#include "backend/client/FirebaseManagement.hpp"
#include "config/Bahasa.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/ClassChallengeBarvekResult.hpp"
#include "modes/InGameExtended.hpp"
#include "modes/results/GridChallengeBarvek.hpp"

// clang-format off
static auto bicycleRowExposed = Exposed<GridChallengeBarvek>("GridChallengeBarvek")
    .FIELD(noText).FIELD(namaText).FIELD(asalText).FIELD(scoreText).FIELD(tanggalText);
static auto bicycleBoardExposed = Exposed<InGameExtended>("InGameExtended")
    .FIELD(contentGridChallengeBarvek).FIELD(panelListGridChallengeBarvek).FIELD(challengeTopScoreTitle)
    .FIELD(gridChallengeBarvekTemplate).FIELD(challengeBarvekName).FIELD(challengeBarvekExecutorNameText)
    .HANDLER(Klik_Challenge_Barvek_Terbaik).HANDLER(Klik_Challenge_Barvek_Terbaik_Close)
    .HANDLER(Klik_ChallengeBarvek_Next).HANDLER(Klik_ChallengeBarvek_Prev)
    .HANDLER(Klik_Test_SendChallengeBarvekResult).HANDLER(Klik_ChallengeBarvek_Name_Open)
    .HANDLER(Klik_ChallengeBarvek_Name_Close).HANDLER(Klik_ChallengeBarvek_Name_Save);
// clang-format on

// ---- the board ------------------------------------------------------------------------------------------------------

const std::vector<ClassChallengeBarvekResult>& InGameExtended::getChallengeBarvekResultCurrent() const {
    // The lists are shared static ones and returned by reference, so callers ask for the size anew
    // each time instead of keeping it.
    switch (challengeBarvekResultType) {
    case CHALLENGE_BARVEK_RESULT_TYPE_TOP:   return ClassChallengeBarvekResult::listClassChallengeBarvekResultTop;
    case CHALLENGE_BARVEK_RESULT_TYPE_SUPER: return ClassChallengeBarvekResult::listClassChallengeBarvekResultSuper;
    default:                                 return ClassChallengeBarvekResult::listClassChallengeBarvekResultLatest;
    }
}

void InGameExtended::Klik_Challenge_Barvek_Terbaik(int mode) {
    // Set before anything else, as getChallengeBarvekResultCurrent picks the list by it. An empty
    // list ends in a message, and the board isn't opened.
    challengeBarvekResultType = mode;
    challengeTopScoreTitle->translate(
        mode == CHALLENGE_BARVEK_RESULT_TYPE_TOP      ? "TOP_SCORE"
        : mode == CHALLENGE_BARVEK_RESULT_TYPE_LATEST ? "LATEST_SCORE"
                                                      : "CHALLENGE_RESULT_TITLE_SUPER_BARVEK");
    if (getChallengeBarvekResultCurrent().empty()) {
        start(inGame->DisplaySplashMessage(Bahasa::Translate("INFO_BELUM_TERSEDIA")));
        return;
    }
    // Rows have to exist before they are filled, and each opening starts at page 0.
    initGridChallengeBarvek();
    listChallengeBarvekWithOffset(challengeBarvekPage = 0);
    contentGridChallengeBarvek->setActive(true);
}

void InGameExtended::Klik_Challenge_Barvek_Terbaik_Close() { contentGridChallengeBarvek->setActive(false); }

void InGameExtended::initGridChallengeBarvek() {
    Widget& list = *panelListGridChallengeBarvek->get<Widget>();
    // Only missing rows are made: with a page of ten the first opening adds row-1 to row-10, a
    // later one none.
    for (int row = int(listGridChallengeBarvekRow.size()); row < challengeBarvekPageLineNum; ++row)
        listGridChallengeBarvekRow.push_back(list.add(gridChallengeBarvekTemplate, text("row-", row + 1)));
}

void InGameExtended::listChallengeBarvekWithOffset(int start) {
    const auto& results = getChallengeBarvekResultCurrent();
    // start is a page, not a row: page 2 of ten lines begins at place 20.
    size_t place = size_t(start) * challengeBarvekPageLineNum;
    for (const auto& row : listGridChallengeBarvekRow) {
        row->object().setActive(place < results.size());
        if (place >= results.size()) continue;
        // The list is read from its end, so its last entry comes first. place is raised here to
        // serve both as index and as the number shown: with 25 results, page 2 of ten lines goes
        // from results[4] as 21 to results[0] as 25, and the other five rows are hidden.
        const ClassChallengeBarvekResult& result = results[results.size() - ++place];
        row->noText->text(text(place, ". "));
        row->namaText->text(result.nama);
        row->asalText->text(result.asal);
        row->scoreText->text(text(result.score, "/", result.level));
        row->tanggalText->text(result.tanggal);
    }
}

void InGameExtended::Klik_ChallengeBarvek_Next() {
    const int results = int(getChallengeBarvekResultCurrent().size());
    if (results == 0) return;
    // Worked out at each press, as the list may have grown. 20 results on pages of ten give 19 /
    // 10 = 1, so a full last page isn't followed by an empty one; min then holds the page there.
    challengeBarvekPageTotal = (results - 1) / challengeBarvekPageLineNum;   // the last page that has a row
    listChallengeBarvekWithOffset(challengeBarvekPage = std::min(challengeBarvekPageTotal, challengeBarvekPage + 1));
}

void InGameExtended::Klik_ChallengeBarvek_Prev() {
    if (getChallengeBarvekResultCurrent().empty()) return;
    // At page 0 max keeps the page, and the same rows are filled again.
    listChallengeBarvekWithOffset(challengeBarvekPage = std::max(0, challengeBarvekPage - 1));
}

// ---- the kicker's name ----------------------------------------------------------------------------------------------

void InGameExtended::Klik_ChallengeBarvek_Name_Open() {
    // Kept in a member because it must outlast this handler; Klik_ChallengeBarvek_Name_Close
    // releases it.
    typingKickersName = slowTo(0);
    challengeBarvekName->setActive(true);
    challengeBarvekExecutorNameText->text(challengeBarvekExecutorName);
    Ui::focus(challengeBarvekExecutorNameText.get());
}

void InGameExtended::Klik_ChallengeBarvek_Name_Close() {
    // Closing stores nothing: text that wasn't saved is replaced at the next opening.
    typingKickersName.release();
    challengeBarvekName->setActive(false);
}

void InGameExtended::Klik_ChallengeBarvek_Name_Save() {
    // The name is kept even when there is no kicker. An empty one is stored as empty, but the
    // kicker then gets his own nama back.
    challengeBarvekExecutorName = challengeBarvekExecutorNameText->text();
    if (!challengeExecutor) return;
    challengeExecutor->SetPlayerName(
        challengeBarvekExecutorName.empty() ? challengeExecutor->nama : challengeBarvekExecutorName);
}

// ---- records --------------------------------------------------------------------------------------------------------

ClassChallengeBarvekResult BicycleResultOfNow(int level, int score) {
    // nama and asal aren't set here.
    ClassChallengeBarvekResult result;
    result.level = level;
    result.score = score;
    result.tanggal = Utiliti::getTanggalIndoDanWaktu();
    result.waktu = Utiliti::getTime();
    return result;
}

Routine InGameExtended::SendChallengeBarvekResult(int level, int score) {
    co_await GameSeconds(0.1f);
    // The record is made after the wait, so its date and time are those of the sending.
    FirebaseManagement::instance->SendChallengeBarvek(BicycleResultOfNow(level, score));
}

void InGameExtended::Klik_Test_SendChallengeBarvekResult() {
    if (world.development) start(Test_SendChallengeBarvekResult());
}

Routine InGameExtended::Test_SendChallengeBarvekResult() {
    constexpr int kResults = 30;
    co_await GameSeconds(0.1f);
    for (int k = 0; k < kResults; ++k) {
        // Started rather than awaited, so the second below is counted from the start of each
        // sending. k serves as level and score: the results read 0/0 to 29/29.
        start(SendChallengeBarvekResult(k, k));
        co_await GameSeconds(1);
    }
}

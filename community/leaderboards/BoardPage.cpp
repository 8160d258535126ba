#include "community/leaderboards/Board.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "engine/ui/widgets.hpp"

/// The hub's page of boards, the same for every kind of competition: a tab for each board that the kind has.
class BoardPage : public Component {
public:
    void onEnable() override;
    void Klik_Tab(const std::string& name);

private:
    std::string chosen;
    int chosenFor = 0;   // the competition: another one begins with its first board
};

static auto boardPageExposed = Exposed<BoardPage>("BoardPage").HANDLER(Klik_Tab);

constexpr unsigned kOfLeagues = 1 << GlobalClass::SOCCER_TIPE_LIGA, kOfDuels = 1 << GlobalClass::SOCCER_TIPE_CLASICO;
constexpr unsigned kOfCups = 1 << GlobalClass::SOCCER_TIPE_TURNAMEN | 1 << GlobalClass::SOCCER_TIPE_ROAD_TO_PIALA_DUNIA;
constexpr struct {
    std::string_view name;   // of the board in the screen; its tab is "tab-NAME"
    unsigned kinds;
} kBoardsOfPage[] = {
    {"duels", kOfDuels},
    {"standings", kOfLeagues},
    {"supporters", kOfLeagues | kOfDuels},
    {"champions", kOfLeagues | kOfCups},
    {"latest", kOfLeagues | kOfCups | kOfDuels},
    {"best", kOfLeagues | kOfCups | kOfDuels},
    {"active", kOfLeagues | kOfCups | kOfDuels}};

void BoardPage::onEnable() {
    const ClassRuntime& match = *ClassRuntime::instance;
    // A duel's page is also where it is picked, so it always opens there.
    const bool isDuel = match.tipe == GlobalClass::SOCCER_TIPE_CLASICO;
    if (std::exchange(chosenFor, match.gameId) != match.gameId || isDuel) chosen.clear();
    for (const auto& [name, kinds] : kBoardsOfPage) {
        const bool belongs = kinds >> match.tipe & 1;
        object().find<Widget>(text("tab-", name))->show(belongs);
        if (belongs && chosen.empty()) chosen = name;
    }
    Klik_Tab(chosen);
}

void BoardPage::Klik_Tab(const std::string& name) {
    chosen = name;
    for (const auto& board : kBoardsOfPage) {
        object().find<Widget>(text("tab-", board.name))->chosen(board.name == chosen);
        object().find<Widget>(board.name)->show(board.name == chosen);
    }
}

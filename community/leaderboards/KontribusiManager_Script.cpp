/*
 * Shows two records of the player, his points and his rank, which lie in two tables under
 * otherwise equal paths. LoadData() builds both paths and starts one Read() for each, and the two
 * run independently. Each takes its record from the cache or the backend and keeps it only if the
 * board still wants that path. Draw() then puts whatever has arrived on the screen, with
 * placeholders for the rest.
 */
#include "community/leaderboards/KontribusiManager_Script.hpp"

#include "app/AppManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "config/Wordings.hpp"
#include "content/ClassTeam.hpp"
#include "core/GlobalClass.hpp"
#include "engine/ui/widgets.hpp"

static auto contributionExposed =
    ExposedBoard<KontribusiManager_Script>("KontribusiManager_Script")
        .FIELD(kontribusiPoinText)
        .FIELD(kontribusiRankText)
        .FIELD(namaTimText)
        .FIELD(logoTimImage)
        .FIELD(namaLoyality);
static auto contributionRowExposed = ExposedSupporterRow<KontribusiItem_Script>("KontribusiItem_Script");

KontribusiManager_Script::KontribusiManager_Script()
    : Board({.whenEmpty = LoadRules::Retries, .followsCompetition = true}) {
    // The year is also the one period that TellHome() passes on.
    periode = YEARLY;
}

// ---- loading --------------------------------------------------------------------------------------------------------

std::string KontribusiManager_Script::PathIn(const std::string& table) const {
    // Both tables share this layout, so points and rank belong to the same competition, team and
    // period.
    return text(table, "/", gameId, "/", SupportedTeamPath(), "/", PeriodPath());
}

std::string KontribusiManager_Script::BuildDataPath() const {
    return PathIn(FirebaseManagement::instance->TABLE_SOCCER_KONTRIBUSI);
}

void KontribusiManager_Script::LoadData() {
    const std::string own = Path::name(store().getHashAplikasi());   // it keeps its capitals
    // dataPath must be built by now, since the points lie directly below it.
    dataPathPoin = text(dataPath, "/", own);
    // This is the player's own entry in the list that KontribusiTerbaikManager_Script reads.
    dataPathRank = text(PathIn(FirebaseManagement::instance->TABLE_SOCCER_KONTRIBUSI_TERBAIK), "/", own);
    // Without this, values of the former path would stay on show if the new path has no record.
    scorePoin.reset(), scoreRank.reset();
    start(LoadDataPoin());
    start(LoadDataRank());
}

/// Only the points decide the state: a board without a rank is still worth showing.
Routine KontribusiManager_Script::Read(Record which, std::string path) {
    co_await RealSeconds(kBeforeRead_s);
    std::optional<ScoreKontribusi> score;
    bool failed = false, fresh = false;
    // A cached record leaves fresh false, so the home screen is told only of answers from the
    // backend.
    const std::any kept = Cached(path, GlobalClass::MINIMUM_DURASI_RELOAD);
    if (const auto* known = std::any_cast<ScoreKontribusi>(&kept)) {
        score = *known;
    } else {
        const auto answer = co_await backend.read(PlaceOf(path));
        fresh = answer.ok() && answer->isMap();
        // A record that does not exist is no failure: the points then show "-" and the state is
        // still a success. One that exists but is no map counts as failed.
        failed = !answer.ok() || (answer->exists() && !fresh);
        // Cached before the path is compared, so an answer that comes too late for this board is
        // still kept for the next visit.
        if (fresh) Cache(path, *(score = ScoreKontribusi::FromRecord(*answer)));
    }
    // The board may have moved on or been cleared during the waits; a late answer must not
    // overwrite the values of another path.
    if (path != (which == Record::Points ? dataPathPoin : dataPathRank)) co_return;
    if (fresh) TellHome(which, *score);
    if (score) (which == Record::Points ? scorePoin : scoreRank) = score;
    if (which == Record::Points) state = failed ? LOAD_DATA_FAILED : LOAD_DATA_SUCCESS;
}

/// The home screen shows the player's year in his league.
void KontribusiManager_Script::TellHome(Record which, const ScoreKontribusi& score) const {
    if (tipe != GlobalClass::SOCCER_TIPE_LIGA || periode != YEARLY) return;
    if (which == Record::Points) AppManager_Script::instance->SaveInfoPoinLeague(score);
    else AppManager_Script::instance->SaveInfoRankLeague(score);
}

// ---- what it shows --------------------------------------------------------------------------------------------------

void KontribusiManager_Script::InitBahasa() {
    const ClassTeamPtr team = ClassTeam::Registered(SupportedTeam());
    namaTimText->text(team ? team->getNamaTim() : "");
    if (const PicturePtr crest = team ? team->getLogo() : nullptr) logoTimImage->picture(crest);
    else logoTimImage->art("spriteTeamDefault");
    // In duels a missing team means that no match has been chosen, so the caption asks for one.
    if (!IsOfDuels()) namaLoyality->translate("UI_BOARD_LOYALTY", store().getProfileNickname().value_or(""));
    else if (team) namaLoyality->translate("UI_BOARD_CONTRIBUTION_TO", Wordings::Shown(team->getNamaTim()));
    else namaLoyality->translate("SELECT_MATCH_FIRST");
}

void KontribusiManager_Script::Clear() {
    // A drawing that still waits would otherwise set drawn after the board was cleared.
    drawing.end();
    // With empty paths, reads under way fail their comparison in Read() and change nothing here.
    dataPathPoin.clear(), dataPathRank.clear();
    scorePoin.reset(), scoreRank.reset();
    ShowValues();
}

void KontribusiManager_Script::ShowProgressUI() {
    kontribusiPoinText->text("...");
    kontribusiRankText->text("...");
}

Routine KontribusiManager_Script::Draw() {
    co_await RealSeconds(kBeforeDrawing_s);
    ShowValues();
    drawn = true;
}

void KontribusiManager_Script::ShowValues() {
    kontribusiRankText->text(scoreRank ? text(scoreRank->rank) : "~");
    // Duels show two numbers, jumlah and nilai; elsewhere nilai stands alone.
    if (scorePoin && IsOfDuels()) kontribusiPoinText->translate("UI_BOARD_WINS", scorePoin->jumlah, scorePoin->nilai);
    else kontribusiPoinText->text(scorePoin ? text(scorePoin->nilai) : "-");
}

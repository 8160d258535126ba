/*
 * Fetches the rows of a leaderboard and keeps them up to date, as a state machine that onUpdate
 * moves on once a frame. Restart fixes the subject and builds the path, and INITIAL makes the next
 * frame start a read, whose answer shows up as a change of state. Rows are drawn, while a failed
 * or empty read is tried again, looked for in a wider period or given up, depending on the rules.
 * The counter trial is shared by retries and widenings, and Restart and onEnable set it back. On a
 * shared backend a watch on the path starts further reads when others change the rows.
 */
#include "community/leaderboards/Board.hpp"

#include "backend/client/FirebaseManagement.hpp"
#include "backend/server/backend.hpp"
#include "community/leaderboards/DuelFavoritManager_Script.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/widgets.hpp"

constexpr float kBoardPatience_s = 20;
constexpr int kBoardRetries = 3, kBoardWidenings = 4;

// InitDataPath indexes this by periode, so the entries must keep the order of the enum. "all" is
// filed under the year's key and "none" under the day's.
constexpr struct {
    const char* name;
    std::string (*key)();
} kBoardPeriods[] = {   // in the order of JENIS_PERIODE
    {"daily", Utiliti::getTanggal_DailyStatistik},     {"weekly", Utiliti::getTanggal_WeeklyStatistik},
    {"monthly", Utiliti::getTanggal_MonthlyStatistik}, {"yearly", Utiliti::getTanggal_YearlyStatistik},
    {"all", Utiliti::getTanggal_YearlyStatistik},      {"none", Utiliti::getTanggal_DailyStatistik}};

// ---- when it loads --------------------------------------------------------------------------------------------------

void Board::onEnable() {
    trial = 0, timeOnWaiting = 0;
    periodIsChosen = false;
    // Before ValidateRepetisi, which compares subjects, and a subject may depend on the
    // competition.
    TakeCompetition();
    if (tipe_data == STATIC || ValidateRepetisi()) return Restart();
    InitBahasa();
    if (!drawn) LoadUI();
}

void Board::Refresh() {
    if (active() && CurrentSubject() != loaded) Restart();
}

void Board::TakeCompetition() {
    if (rules.followsCompetition && tipe_data == DYNAMIC) gameId = ClassRuntime::instance->gameId;
    if (gameId != 0) tipe = Utiliti::GetGameTipe(gameId);
}

/// False while the rows that the board has are good enough.
bool Board::ValidateRepetisi() const {
    constexpr int64_t kMinute_ms = 60'000;
    // Whole minutes, rounded down: 119,999 ms count as 1.
    const int64_t age_min = (Utiliti::GetTimeMillis() - accessLast) / kMinute_ms;
    return forceReload || state != DONE || !HasSubject() || CurrentSubject() != loaded || resultsSeen != resultsSent ||
           age_min >= GlobalClass::MINIMUM_DURASI_RELOAD;
}

void Board::Restart() {
    trial = 0, timeOnWaiting = 0;
    forceReload = tellsLostLine = false;
    // Noted before anything is read, so ValidateRepetisi can later tell whether the subject, the
    // age or the results sent have moved on since.
    loaded = CurrentSubject(), accessLast = Utiliti::GetTimeMillis(), resultsSeen = resultsSent;
    Clear();
    if (!HasSubject()) {
        // An empty path also keeps FollowOthers from watching anything.
        dataPath.clear();
        state = DONE;
        InitBahasa();
        return GiveUp();
    }
    if (periode == NONE) periode = DAILY;   // nothing is ever found there
    InitDataPath();
    state = INITIAL;
    InitBahasa();
}

void Board::ResultSent() {
    ++resultsSent;
    // The cached rows lack the new result, and a board that reloads because of the counter would
    // be given them again.
    if (auto* hub = MatchManager_Script::instance.get()) hub->mapStatistikCache.clear();
}

void Board::Klik_Period(JENIS_PERIODE chosen) {
    periode = chosen;
    // Keeps Widen from leaving the period that the user asked for, even if it is empty; onEnable
    // lifts this.
    periodIsChosen = true;
    Restart();
}

void Board::Klik_TryAgain() { Restart(); }

void Board::DoUpdater() {
    const float maxLoadRepetisi = tipe_data == STATIC ? 60 : 30;
    // Adds a frame's time, so it has to be called once a frame. It asks for a new read without
    // Restart, so the rows stay up until the read begins.
    if ((lastLoad += Clock::realDelta) > maxLoadRepetisi) state = INITIAL, lastLoad = 0;
}

// ---- each frame -----------------------------------------------------------------------------------------------------

void Board::onUpdate() {
    FollowOthers();
    // Before the switch, so an answer that is there at once is handled in this same frame.
    if (state == INITIAL) StartRead();   // and waits from this frame on
    switch (state) {
    case LOAD_DATA_WAITING: return AwaitAnswer(Clock::realDelta);
    // DONE is set first, so that a state set by LoadUI is not overwritten.
    case LOAD_DATA_SUCCESS: state = DONE; return LoadUI();
    case LOAD_DATA_FAILED:
        if (!Retry()) Rest();
        return;
    case LOAD_DATA_EMPTY:
        if (!(rules.whenEmpty == LoadRules::Retries ? Retry() : Widen())) Rest();
        return;
    case OFF:
    case INITIAL:
    case DONE:    return;
    }
}

/// Among other players an open board goes on: it reads again when its rows have changed, once a second at most. An
/// empty one waits for its first row.
void Board::FollowOthers() {
    constexpr double kBetweenReads_s = 1;
    // Goes on only if the board is done or has given up; a read still under way is left to finish.
    if (!backend.isShared() || (state != DONE && restsAt == OFF) || dataPath.empty()) return;
    if (!others.alive() || followedPath != dataPath) {
        followedPath = dataPath;
        others = backend.watch(PlaceOf(dataPath), [this] { othersPlayed = true; });
        // Changes made between the last read and the start of the watch were not reported, so
        // older rows are read again.
        othersPlayed = Clock::real - readAt > kBetweenReads_s;   // rows from before
    }
    // The mark stays until the second is over, so no change is lost: read at 10.0 s and changed at
    // 10.3 s, the rows are read again at 11.0 s.
    if (!othersPlayed || Clock::real - readAt < kBetweenReads_s) return;
    othersPlayed = false;
    Uncache(dataPath);
    state = INITIAL;
}

void Board::StartRead() {
    // Set before LoadData, which may put the answer's state in its place right away.
    state = LOAD_DATA_WAITING;
    readAt = Clock::real;
    restsAt = OFF;
    drawn = false;
    if (!tellsLostLine) ShowProgressUI();
    LoadData();
}

// If no read ever answers, the first and three retries take 20 s each, so the board gives up after
// about 80 s.
void Board::AwaitAnswer(float dt_s) {
    FollowLine();
    if ((timeOnWaiting += dt_s) <= kBoardPatience_s) return;
    timeOnWaiting = 0;
    if (!Retry()) state = LOAD_DATA_FAILED;
}

/// Over a lost line the board goes on trying, but asks nobody to wait for it.
void Board::FollowLine() {
    constexpr double kBeforeTelling_s = 1;   // rows that need no line are there sooner
    // Once told, the loss needs no further second of waiting; otherwise each retry, which sets
    // readAt anew, would bring the progress display back for a moment.
    const bool isLost =
        !FirebaseManagement::instance->isConnectedReal && (tellsLostLine || Clock::real - readAt > kBeforeTelling_s);
    if (std::exchange(tellsLostLine, isLost) == isLost) return;
    if (isLost) ShowNoConnection();
    else ShowProgressUI();
}

bool Board::Retry() {
    if (trial >= kBoardRetries) return false;
    ++trial;
    state = INITIAL;
    return true;
}

bool Board::Widen() {
    if (rules.whenEmpty == LoadRules::Rests || periodIsChosen || periode == rules.widest) return false;
    if (rules.whenEmpty == LoadRules::Widens) {
        if (trial >= kBoardWidenings) return false;
        ++trial;
    }
    // Goes day, week, month, year and then jumps to the widest period, which makes four steps, as
    // many as kBoardWidenings allows. It stops earlier if the widest is reached before.
    periode = periode < YEARLY ? JENIS_PERIODE(periode + 1) : rules.widest;
    InitDataPath();
    state = INITIAL;
    return true;
}

/// Told once, and again when a read that was given up still answers.
void Board::Rest() {
    // onUpdate comes here each frame while the state stays failed or empty; restsAt remembers
    // which of them was told. StartRead sets it back to OFF.
    if (std::exchange(restsAt, state) != state) GiveUp();
}

// ---- paths ----------------------------------------------------------------------------------------------------------

void Board::InitDataPath() {
    // Has to precede BuildDataPath, since PeriodPath puts this date into the path.
    tanggal = kBoardPeriods[periode].key();
    dataPath = Utiliti::ToLowerCase(BuildDataPath());
    const int marked = periode == NONE ? YEARLY : periode;   // the last one that was looked through
    for (size_t i = 0; i < periodTabs.size(); ++i) periodTabs[i]->chosen(int(i) == marked);
}

std::string Board::PeriodPath() const { return text(kBoardPeriods[periode].name, "/", tanggal); }

std::string Board::PathOfYear() const {
    const auto& year = kBoardPeriods[YEARLY];
    // Takes off the last two parts, period and date, so the path has to end in them: a/b/daily/D
    // becomes a/b/yearly/Y.
    return (PlaceOf(dataPath).parent().parent() / year.name / year.key()).text();
}

std::string Board::SupportedTeamPath() const {
    const auto duel = CurrentDuel();
    return duel ? text(Utiliti::GetDuelKey(duel->timKita, duel->timLawan), "/", duel->timKita) : text(Favourite());
}

int Board::SupportedTeam() const {
    const auto duel = CurrentDuel();
    // Among duels, -1 stands for no duel found; the favourite team is not used in its place.
    return duel ? duel->timKita : IsOfDuels() ? -1 : Favourite();
}

Board::Subject Board::SupportedSubject() const {
    const auto duel = CurrentDuel();
    return duel ? Subject{gameId, -1, duel->timKita, duel->timLawan} : Subject{gameId, Favourite()};
}

int Board::Favourite() const { return gameId == 0 ? -1 : store().getTimJagoan(gameId, 0); }

bool Board::IsOfDuels() const { return tipe == GlobalClass::SOCCER_TIPE_CLASICO; }

/// The duel that is marked among the favourite ones, else that of the match context, which also tells the player's
/// side.
std::optional<Board::Duel> Board::CurrentDuel() const {
    if (!IsOfDuels()) return {};
    const ClassRuntime& match = *ClassRuntime::instance;
    const Duel played{match.teamKitaId, match.teamLawanId};
    const auto duels = MatchManager_Script::instance->statClasicoDuelFavorit;
    if (const ScoreDuelFavorit* marked = duels ? duels->Marked(gameId) : nullptr)
        if (std::minmax(marked->tim_kita, marked->tim_lawan) != std::minmax(played.timKita, played.timLawan))
            return Duel{marked->tim_kita, marked->tim_lawan};
    const auto takesPart = [&](int team) { return match.currentMatch && match.currentMatch->isContainsTeam(team); };
    if (takesPart(played.timKita) && takesPart(played.timLawan)) return played;
    return {};
}

/// What is no path must not read the whole backend: it asks where nothing lies.
Path Board::PlaceOf(const std::string& path) {
    const auto place = Path::fromText(path);
    return place && !place->isRoot() ? *place : Path("Blebleb");
}

// Rows are filed by path alone and come back as std::any, so the reader has to cast to the very
// type that was put in.
std::any Board::Cached(const std::string& path, int64_t minutes) {
    return MatchManager_Script::instance->GetStatistikCache(path, minutes);
}
void Board::Cache(const std::string& path, std::any rows) {
    MatchManager_Script::instance->AddToStatistikCache(path, std::move(rows));
}
void Board::Uncache(const std::string& path) { MatchManager_Script::instance->RemoveStatistikCache(path); }

#pragma once
#include <any>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core.hpp"

class Path;
class Widget;

/// The one loader of all boards: it reads when the board is switched on, gives up a read that takes too long, reads
/// again, and widens a period that is empty. Boards differ in their LoadRules and in the steps they put in.
/// All its times are real time: a board also loads over a game that stands still.
class Board : public Component {
public:
    enum LoadStatus {
        OFF = -1,
        INITIAL,
        LOAD_DATA_WAITING,
        LOAD_DATA_SUCCESS,
        LOAD_DATA_FAILED,
        LOAD_DATA_EMPTY,
        DONE
    };
    enum JENIS_PERIODE { DAILY, WEEKLY, MONTHLY, YEARLY, ALL, NONE };
    enum DATA_TYPE {
        STATIC,    ///< the rows go into slots of the screen, and are loaded whenever the board is switched on
        DYNAMIC,   ///< each row gets a copy of a template, and they stay for a while
    };

    /// A result of the player is on its way to the backend: what the boards have read so far is out of date.
    static void ResultSent();
    void Klik_Period(JENIS_PERIODE chosen);   ///< that period and no other, even when it is empty
    void Klik_TryAgain();
    void Refresh();     ///< loads, if the board has come to be about something else
    void DoUpdater();   ///< a frame of a board that is to reload by the clock

    void onEnable() override;
    void onDisable() override { others.end(); }
    void onUpdate() override;

    LoadStatus state = OFF;
    int gameId = 0;   ///< the competition or challenge; 0: none yet
    int tipe = 0;     ///< its kind
    JENIS_PERIODE periode = DAILY;
    DATA_TYPE tipe_data = DYNAMIC;
    std::string tanggal;    ///< which day, week, month or year
    std::string dataPath;   ///< of the rows: in the backend, in the hub's cache and among the shipped files
    int trial = 0;          ///< one budget for failures, time-outs and widenings
    std::vector<Ref<Widget>> periodTabs;   ///< by period

protected:
    struct LoadRules {
        enum { Rests, Retries, Widens, WidensFreely } whenEmpty = Rests;   ///< freely: it costs no trial
        JENIS_PERIODE widest = YEARLY;
        bool followsCompetition = false;   ///< it takes the game id from the match context
    };
    /// What the rows are about: they are kept only while this stays the same.
    struct Subject {
        int gameIdLast = -1, jagoanLast = -1, timKitaLast = -1, timLawanLast = -1;
        bool operator==(const Subject&) const = default;
    };
    static constexpr float kBeforeRead_s = 0.1f, kBeforeDrawing_s = 0.5f;
    explicit Board(LoadRules rules) : rules(rules) {}

    // ---- what each board does in its own way
    virtual Subject CurrentSubject() const { return {gameId}; }
    virtual bool HasSubject() const { return gameId != 0; }
    virtual std::string BuildDataPath() const = 0;
    virtual void InitBahasa() {}   ///< the texts round the rows
    virtual void Clear() = 0;      ///< rows of another subject or period go
    virtual void LoadData() = 0;   ///< starts the read, whose end sets the state
    virtual void LoadUI() = 0;     ///< starts the drawing, whose end sets `drawn`
    virtual void ShowProgressUI() = 0;
    virtual void ShowNoConnection() {}
    virtual void GiveUp() {}   ///< no further read follows: it failed, was empty, or there is no subject

    void InitDataPath();
    void Restart();                   ///< anew, with a full budget
    bool Widen();                     ///< goes on with the next longer period, unless the player has chosen one
    std::string PeriodPath() const;   ///< "weekly/2026_12_3"
    std::string PathOfYear() const;   ///< the board's rows of this year, whatever period it shows
    int Favourite() const;
    bool IsOfDuels() const;
    // for boards about the player's team: his favourite, or his side of a duel
    int SupportedTeam() const;   ///< -1 for none
    bool HasSupportedTeam() const { return gameId != 0 && (!IsOfDuels() || CurrentDuel()); }
    Subject SupportedSubject() const;
    std::string SupportedTeamPath() const;   ///< "7", in a duel "7_12/7"
    static Path PlaceOf(const std::string& path);
    /// The hub keeps what was read, for these minutes.
    static std::any Cached(const std::string& path, int64_t minutes);
    static void Cache(const std::string& path, std::any rows);
    static void Uncache(const std::string& path);

    bool forceReload = false;   ///< whatever the reload gate says
    bool drawn = false;         ///< the rows of the last read are on the screen

private:
    struct Duel {
        int timKita, timLawan;
    };
    std::optional<Duel> CurrentDuel() const;
    void TakeCompetition();
    bool ValidateRepetisi() const;
    void StartRead();
    void AwaitAnswer(float dt_s);
    void FollowLine();
    bool Retry();
    void Rest();
    void FollowOthers();

    static inline int resultsSent = 0;
    LoadRules rules;
    Subject loaded;
    int64_t accessLast = 0;   // when that was, ms since 1970
    int resultsSeen = 0;
    float timeOnWaiting = 0;   // s, over all reads since the last time-out
    float lastLoad = 0;        // s
    bool periodIsChosen = false;
    LoadStatus restsAt = OFF;     // failed or empty, when no further read follows
    bool tellsLostLine = false;   // in place of its progress
    Subscription others;          // tells that somebody's result has changed the rows
    std::string followedPath;
    bool othersPlayed = false;
    double readAt = 0;   // s
};

/// What screen files and the test channel reach of every board.
template <class T>
Exposed<T> ExposedBoard(const char* name) {
    return Exposed<T>(name)
        .FIELD(state)
        .FIELD(gameId)
        .FIELD(periode)
        .FIELD(dataPath)
        .FIELD(trial)
        .FIELD(periodTabs)
        .HANDLER(Klik_Period);
}

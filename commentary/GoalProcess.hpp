#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

/// One goal of a match.
struct ClassGoal {
    int team = 0;
    std::string teamVal;   ///< name of the team that scored
    std::string pemain;    ///< the scorer, with the blank that follows him in the log
    int menit = 0, detik = 0;
    int64_t millis = 0;   ///< by which goals are ordered: the minute in seconds
    std::string ToString() const;
};

/// What the newspaper knows of a match, and what it writes. Fill in the stage, then let GoalGenerator write the
/// headline and after it the story.
class GoalProcess {
public:
    using Names = std::vector<std::string>;
    using Lines = std::vector<std::string>;
    using Goals = std::vector<ClassGoal>;

    GoalProcess(std::string goalerKitaVal, std::string goalerLawanVal, std::string teamKita, std::string teamLawan,
                std::string pertandinganVal, Names arrPemainKita, Names arrPemainLawan);

    /// The newspaper counts the knockout rounds from 4, the campaign from 3.
    static int StageOfCampaignLevel(int level) { return level < 3 ? level : level + 1; }
    /// A roster that is too short has a man without a name there.
    static std::string NameAt(const Names& roster, int place);
    /// Adds the goals of a scorer log. A damaged one has none.
    static Goals& convertGoalItem(Goals& allGoal, std::string_view goal, std::string_view team);
    static Goals sort(Goals goals);   ///< by minute; those of one minute keep their order
    static void Debug(const Goals& goals);
    void setSoccerProp(int level);   ///< sample names of teams and stadiums

    // ---- the match
    int level = 0;   ///< up to 3 the group, then quarter-final, semi-final and final
    int poin = 0;
    bool reset = false;                    ///< the campaign has just been lost for good
    std::string goalerKita, goalerLawan;   ///< scorer logs: "Slamet : 12;Heru : 80"
    Lines goalerKitaArr, goalerLawanArr;   ///< their entries
    Goals allGoal;                         ///< of both teams, by minute
    std::array<std::string, 2> allTeam;    ///< ours, theirs
    int goalKita = 0, goalLawan = 0;
    std::string pertandingan;        ///< the match's title
    Names playerKita, playerLawan;   ///< the keeper first
    Names playerKitaOri, playerLawanOri;
    std::string stadion, timKita, timLawan, stadionKita, stadionLawan;
    Names arrStadion;

    // ---- what is written
    std::string judul, narasi;   ///< headline and story
    Lines scenarioAll;           ///< the play between the goals: opening, middle and end
    Lines scenarioAwal, scenarioMiddle, scenarioAkhir;
    Lines scenarioMiddleTime;   ///< the minutes of the latest middle lines
};

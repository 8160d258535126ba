#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "backend/server/path.hpp"
#include "backend/server/value.hpp"
#include "engine/core.hpp"
#include "tools/authoring/catalogue.hpp"
#include "tools/authoring/snapshots.hpp"

class BundleMatch;

/// The developers' tool that writes all content: packages, competitions and teams, as files and, when asked, into the
/// backend with their versions, by which running games notice that they must fetch a record again.
/// It works while its object is active; no code of the game starts it.
class BundleGeneratorManager_Script : public Component {
public:
    static inline Instance<BundleGeneratorManager_Script> instance;

    bool isEnableUpdateToServer = false;   ///< also writes the backend
    std::string assets, shipped;           ///< folders of the tables and of the record files
    bool done = false;                     ///< all records are written, and the backend has taken its part

    static constexpr int FAV_QUARTER = 8, FAV_SEMIFINAL = 4, FAV_FINAL = 2;   ///< which pool of a cup
    static constexpr int LEVEL_FINAL = 5, LEVEL_SEMI_FINAL = 4, LEVEL_QUARTER_FINAL = 3, LEVEL_PENYISIHAN = 2;
    static constexpr int FRIENDLY_TIPE_COMMON = 0, FRIENDLY_TIPE_PREDIKSI_FINAL = 1;
    enum JENIS_PERIODE { DAILY, WEEKLY, MONTHLY, YEARLY, ALL };

    Routine UpdateContent();
    void SaveBundle_Paket(), SaveBundle_Match(), SaveBundle_Team();
    /// One writer by its name, also those that no run calls: "SaveBundle_Match_BrazilVitorel".
    void Save(std::string_view writer);

    void SimpanKeFile(const authoring::Record& map, std::string namaFile) const;
    void SimpanKeFile(const std::vector<std::string>& listData, std::string namaFile) const;
    static std::vector<int> GetAllChallenge() { return authoring::AllChallenges(); }

    /// Ten pairs for the board of favourite duels.
    void InitEarlyData();
    static Value GenerateItemMap(int gameId, int timPertama, int timKedua, int peringkat);

    // ---- snapshots of the backend for the shipped folder (board_snapshots.cpp, settings_snapshot.cpp)
    /// Each starts its snapshot in the next frame.
    bool isGenerateCache_KontribusiTerbaik = false, isGenerateCache_Klasemen = false, isGenerateCache_Top = false,
         isGenerateCache_Settingan = false;
    Routine GenerateCache_Klasemen(), GenerateCache_Klasemen_Clasico(), GenerateCache_KontribusiTerbaik(),
        GenerateCache_Top();
    Routine GenerateCache_Settingan();
    bool IsMakingSnapshots() const;   ///< a board is asked for, or a read or photo is on its way
    void LoadProfileImageAsync(std::string_view info,
                               std::string_view hash_id);                     ///< a supporter's photo is shipped, too
    static std::vector<Ref<BundleMatch>> GetMatchLiga(), GetMatchClasico();   ///< of those that are loaded
    std::string datapathCacheKlasemen, datapathCacheTop, datapathCacheKontribusi;   ///< of the latest reads
    int snapshotsFailed = 0;

    void onEnable() override { run.restart(UpdateContent()); }
    void onUpdate() override;

private:
    void SavePackages(std::string_view writer);
    void SaveMatches(std::string_view writer);
    void SaveTeams(std::string_view writer);
    // The files of records; their versions go to the backend together with them.
    void SaveMetaDataPaket(const authoring::RecordBook& mapPaketAll) const;
    void SaveMetaDataMatch(const authoring::RecordBook& mapTeamAll) const;
    void SaveMetaDataTim(const authoring::RecordBook& mapTeamAll) const;
    void SaveToServer(const std::string& table, const std::string& kind, const authoring::RecordBook& book);

    // ---- board_snapshots.cpp
    template <class Row>
    Routine CopyCompetitions(std::string name, std::string logged, std::string table, int kind);
    template <class Row>
    void CopyBoard(std::string logged, const Path& board, int most = 0);

    Run run;
    std::vector<Run> snapshots;                  // walks and reads
    std::map<std::string, Run> photoDownloads;   // by the file they write
    std::map<Path, Value> changes;               // for the backend, all in one
};

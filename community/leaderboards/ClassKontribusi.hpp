#pragma once
#include <optional>

#include "community/leaderboards/BoardRows.hpp"

/// What one match has brought a team. The store keeps a list of them for each kind of competition and team.
class ClassKontribusi {
public:
    using List = std::vector<ClassKontribusi>;
    static constexpr std::string_view DELIMITER_KONTRIBUSI = "xKTRRTKx", DELIMITER_KOMPONEN = "xKCDKCKx",
                                      TABLE_KONTRIBUSI = "TABLE_KONTRIBUSI_";
    static List listKontribusiAll;   ///< as last read

    static std::optional<List> RetrieveAll(int tipe, int jagoan);
    static void SaveKontribusi(const ClassKontribusi& entry);   ///< behind the others of its kind and team
    static void updateKontribusiAll(const List& list);          ///< under the kind and team of the last one
    static void ResetAll(int jagoan);
    static std::string toString(ClassKontribusi entry);
    static std::optional<ClassKontribusi> toObject(std::string_view line);

    int kita = 0, lawan = 0;   ///< teams
    int kontribusi = 0;        ///< points
    int status = 1;
    int skorKita = 0, skorLawan = 0;
    std::string tanggal;
    int64_t waktu = 0;
    int tipe = 0;
    std::string goalerKita, goalerLawan;   ///< the scorers

private:
    RowFields Fields();
};

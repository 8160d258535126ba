#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

/// A recent winner of a tournament, and the list of them all.
class PialaSardovanTerbaru {
public:
    using List = std::vector<PialaSardovanTerbaru>;
    static constexpr const char *TABLE = "piala_sardovan", *DELIMITER_ROW = "xRRx", *DELIMITER_COL = "xCCx";

    std::string GetString() const;   ///< delimiters and line ends within its texts become blanks
    static void save();
    static void Load();                   ///< damaged records are passed over
    static List getListPialaSardovan();   ///< those of the chosen tournament

    static List listPialaSardovanTerbaru;
    static inline int totalPrev = 0;   ///< its size when it was last grouped
    static std::map<int, List> mapListPiala;

    std::string firebase_key, hash_id;
    int jagoan = 0;
    std::string tanggal;
    int64_t waktu = 0;
    std::string nama, asal, info;
    int turnamen = 1;

private:
    static void splitPialaSardovan();
};

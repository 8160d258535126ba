#pragma once
#include <array>
#include <span>
#include <string>
#include <string_view>

/// The last sentence of the newspaper's story: the final score in words, in a form that fits the margin.
class HasilAkhir {
public:
    using Teams = std::array<std::string, 2>;
    using Score = std::array<int, 2>;   ///< in the order of the teams

    static std::string hasilAkhir(const Teams& namaTim, Score score);      ///< begins with a line break
    static Teams getKalahMenangTeam(const Teams& namaClub, Score score);   ///< winner, loser; both empty after a draw

    // ---- for all that the newspaper writes
    static int rand(int range);                                                      ///< from 0 to range - 1
    static std::string_view getRandString(std::span<const std::string_view> rows);   ///< empty when there are none
    static std::string Collapsed(std::string_view words);   ///< one blank for every two, in one pass
};

#pragma once
#include <array>
#include <string_view>

#include "modes/ChallengeTables.hpp"

// What the user is told after a shoot-out, lost (Gagal) or won (Sukses), in Indonesian and in English.
// NAMA_TIM stands for his team, NAMA_PEMAIN for his nickname.

// A lost one has the sayings of a lost challenge, a few in other words.
inline constexpr auto arrPinaltiGagalUcapan = [] {
    auto sayings = arrChallengeGagalUcapan;
    sayings[3] = "Anda adalah 'Juara' meski Tanpa Gelar Juara, karena ini Sepak Bola!";
    return sayings;
}();

inline constexpr auto arrPinaltiGagalUcapanEn = [] {
    auto sayings = arrChallengeGagalUcapanEn;
    sayings[1] = "Every Big Team, Every Big Player Has Felt Defeat";
    sayings[4] = "Sorry, but thank you for your total performance";
    sayings[6] = "Failure is not the End of Everything, the Ball is about Taste, Enjoy the Process!";
    return sayings;
}();

inline constexpr std::array<std::string_view, 7> arrPinaltiSuksesUcapan{
    "Selamat atas penampilan yang mengesankan!",
    "Selamat telah menyelesaikan Drama Pinalti dengan sangat baik!",
    "Selamat dan Terima Kasih atas totalitas perjuangan untuk NAMA_TIM!",
    "Selamat kepada tim kebanggaanmu, NAMA_TIM!",
    "Selamat dan Sukses NAMA_PEMAIN, Fans Sejati NAMA_TIM!",
    "Selamat! Sukses lahir dari kesungguhan, totalitas, dan doa!",
    "Selamat telah melewati Drama Pinalti yang mendebarkan dengan sangat apik!",
};

inline constexpr std::array<std::string_view, 7> arrPinaltiSuksesUcapanEn{
    "Congrats on your impressive performance!",
    "Congratulations on completing the Penalty Drama very well!",
    "Congrats and Thanks for giving your all for NAMA_TIM!",
    "Congratulations to the team of your pride, NAMA_TIM!",
    "Congratulations and Success NAMA_PEMAIN, True Fan of NAMA_TIM!",
    "Congratulations! Success is born of sincerity, dedication, and prayer!",
    "Congratulations on passing the thrilling Penalty Drama very nicely!",
};

// Clips of the man who has taken a penalty.
inline constexpr std::array<std::string_view, 10> pinaltiResultSuksesArr{
    "sujud_new",
    "praying_2020_standard",
    "hormat",
    "victory",
    "mx_celebrate_semangat2",
    "mx_celebrate_flipkick",
    "mx_celebrate_front_flip_gaya",
    "atraksi_cartwheel",
    "mx_kick_cool",
    "mx2_atraksi_backflip_v2"};
inline constexpr std::array<std::string_view, 2> pinaltiResultGagalArr{"nyesel_gol_gagal", "pingsan"};

/// What a scored penalty does to the goal frame.
inline constexpr std::array<std::string_view, 2> pinaltiEfekGawangArr{"TANPA EFEK", "MELEDUK"};

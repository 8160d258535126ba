/*
 * Holds fixed sentences in two languages, for use by index. Those for a win address the user
 * through a placeholder that must be replaced before display; those for a loss contain none. The
 * lists for a loss differ in length, so an index has to be drawn from the size of the very list
 * that is read. Sizes are written out by hand: a sentence too many does not compile, while a size
 * too large leaves empty texts at the end.
 */
#pragma once
#include <array>
#include <string_view>

// What the user is told after a level of a challenge, won (Sukses) or lost (Gagal), in Indonesian and in English.
// NAMA_PEMAIN stands for his nickname.

inline constexpr std::array<std::string_view, 4> arrChallengeSuksesUcapan{
    "Uh Yes, Akhirnya Pemirsa! Selamat untuk NAMA_PEMAIN, Terima kasih atas mentalitas juang tinggi dan pantang "
    "berputus asa!",
    "Mengesankan Sekali! Selamat untuk NAMA_PEMAIN!",
    "Hebat! Selamat bro/sis NAMA_PEMAIN!",
    "Mantab Jiwa! Selamat dan Sukses untuk NAMA_PEMAIN!",
};

// Keeps the order of the Indonesian list, so an index means the same message in both.
inline constexpr std::array<std::string_view, 4> arrChallengeSuksesUcapanEn{
    "Oh, Finally! Congratulations NAMA_PEMAIN, Thanks for keeping up the fight!",
    "Very Good! Congratulations NAMA_PEMAIN!",
    "Great! Congratulations NAMA_PEMAIN!",
    "Awesome! Congratulations NAMA_PEMAIN!",
};

// Indices run from 0 to 18. Entry 9, "Kemenangan Bukan Segalanya", has no English counterpart;
// before it the two lists agree entry by entry.
inline constexpr std::array<std::string_view, 19> arrChallengeGagalUcapan{
    "Tidak ada Kata Menyerah dalam Sepak Bola!",
    "Tiap Tim Besar, Pemain Besar... Pun Pernah Merasakan Kekalahan",
    "Jangan Pernah Bosan Bermimpi Mengejar Prestasi",
    "Anda adalah 'Juara' meski Tanpa Gelar, karena ini Sepak Bola!",
    "Terima kasih atas suguhan Penampilan Totalitasmu",
    "Jadikan tiap kekalahan sebagai jalan menuju kemenangan",
    "Kegagalan bukan Akhir dari Segalanya, Bola adalah tentang Cita Rasa, Nikmatilah Prosesnya!",
    "Kekalahan hanya butuh dipelajari, tak perlu diratapi",
    "Mohon Bersabar, Ini Ujian!",
    "Kemenangan Bukan Segalanya, tetap Berusaha!",
    "Kalah Menang itu BIASA namun bangkit setelah jatuh itu LUAR BIASA",
    "Tetap Berusaha Kawan, Perjalanan Masih Panjang",
    "Bersabar! Ambil 1 langkah mundur, lalu maju dan lompat yang jauh ke depan",
    "Kekalahan hanyalah efek permainan, bermainlah dengan Bahagia",
    "Bukan masalah menang atau kalah, melainkan bagaimana menikmati permainan.",
    "Kekalahan hanya masa lalu, tatap terus kemenangan di masa hadapan",
    "Persiapkan kemenangan dengan mempelajari setiap kekalahan",
    "Kekalahan akan menjadikan Kemenangan di Masa Depan lebih berarti",
    "Kekalahan memang menyakitkan, Namun hidup bukan hanya tentang Sepak Bola gaes",
};

// Indices run from 0 to 17. From 9 on, an entry matches the Indonesian one a place later: 9 here
// is 10 there, and 17 is 18. An index drawn for the other list can thus name a different message,
// or with 18 lie past the end.
inline constexpr std::array<std::string_view, 18> arrChallengeGagalUcapanEn{
    "There is no 'SURRENDER' in Soccer!",
    "Every big team, every big player has felt defeat",
    "Never Tire of Dreaming of the Title",
    "You are the 'Champion' even without a title, because this is Soccer!",
    "Sorry that you lost, but your total effort is great",
    "Make every defeat a path to victory",
    "Failure is not the end of everything, soccer is about taste, enjoy the process!",
    "Defeat only needs to be learned from, no need to mourn",
    "Please be patient, it's a life test!",
    "Defeat or Winning is Typical but keep rising after falling is OUTSTANDING",
    "Keep Fighting, The Journey is Still Long",
    "Be patient, take 1 step back, then go forward and jump far ahead",
    "A loss is OK, keep playing happily!",
    "It's not a matter of winning or losing, it's how to enjoy the game.",
    "Defeat is in the past, grab victory in the future",
    "Prepare for victory by learning from every defeat",
    "Defeat will make Victory in the Future more meaningful",
    "Defeat is painful, but life is not just about Football, bro!",
};

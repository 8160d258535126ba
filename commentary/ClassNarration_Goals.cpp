// Sentences for the goals after the first.
#include "commentary/ClassNarration.hpp"
#include "commentary/OneOf.hpp"
#include "core/Utiliti.hpp"

namespace {
// Words in capitals are places to fill: TIM and PEMAIN have scored, OTHER has conceded.
const OneOf arrGoalTambahan{
    "NAMA_PEMAIN mampu menambah gol dengan memaksimalkan kans yang didapatnya di menit ke-MENIT. Tembakannya "
    "dari luar kotak penalti melesat masuk ke gawang NAMA_TIM_OTHER.",
    "NAMA_PEMAIN mampu menambah gol dengan memaksimalkan kans yang didapatnya di menit ke-MENIT. Tembakannya "
    "dari luar kotak penalti melesat masuk ke gawang NAMA_TIM_OTHER.",
    "Di menit ke-MENIT, NAMA_PEMAIN mendapatkan peluang untuk membawa NAMA_TIM unggul lagi. Gol! Sontekan tepat "
    "ke pojok jala gawang NAMA_TIM_OTHER.",
    "Di menit MENIT serangan NAMA_TIM membebaskan NAMA_PEMAIN di pertahanan NAMA_TIM_OTHER dan dengan leluasa "
    "membuatnya cetak gol!",
    "NAMA_PEMAIN! NAMA_TIM berhasil menjebol jala NAMA_TIM_OTHER di menit MENIT ketika sepakan bebas NAMA_PEMAIN "
    "dari sisi kanan meluncur deras ke tiang jauh dan melesak mulus tanpa bisa dihadang kiper NAMA_TIM_OTHER. ",
    "Dominasi NAMA_TIM akhirnya berbuah gol di menit MENIT ketika serangan di sayap kanan yang dibangun tim "
    "NAMA_TIM diakhiri crossing mendatar, NAMA_PEMAIN dengan mudah mengirimkan bola ke jala NAMA_TIM_OTHER.",
    "Beberapa menit setelahnya NAMA_TIM menambah skor lewat gol NAMA_PEMAIN meneruskan umpan tarik dari sisi "
    "kanan. Tembakan NAMA_PEMAIN di dekat gawang tak mampu dihadang kiper NAMA_TIM_OTHER.",
};

// Only the first row names a beaten man through NAMA_PEMAIN_OTHER; in the others the name passed
// for him goes unused. A new row may use the same five places as GoalSentence fills, in any order
// and number.
const OneOf arrGoalGantian{
    "Blunder dari NAMA_TIM_OTHER pada menit MENIT berbuah fatal. NAMA_PEMAIN menggiring bola yang gagal dikuasai "
    "NAMA_TIM_OTHER dan kemudian mengecoh NAMA_PEMAIN_OTHER sebelum menjebol gawang NAMA_TIM_OTHER.",
    "Dari serangan balik cepat menit MENIT, NAMA_TIM kemudian memantapkan kemenangan. NAMA_PEMAIN melakukan "
    "penetrasi dan mengecoh pemain bertahan NAMA_TIM_OTHER sebelum melepaskan umpan matang tepat ke gawang "
    "NAMA_TIM_OTHER.",
    "Kerja keras NAMA_TIM akhirnya membuahkan hasil pada menit ke-MENIT. Memanfaatkan crossing bek dari sisi "
    "kanan, NAMA_PEMAIN melompat tinggi dan mengirim bola ke gawang dengan kepalanya.",
    "Di menit MENIT, NAMA_TIM tak menyia-nyiakan peluang. Tembakan keras kaki kiri NAMA_PEMAIN tak mampu ditepis "
    "kiper NAMA_TIM_OTHER. Gol!.",
    "Tuan rumah membalas gol di menit MENIT lewat NAMA_PEMAIN yang tembakannya dari jarak dekat tidak mampu "
    "diblok.",
    "Beberapa menit setelahnya NAMA_TIM bergantian menambah skor lewat gol NAMA_PEMAIN meneruskan umpan tarik "
    "dari sisi kanan. Tembakan NAMA_PEMAIN di dekat gawang tak mampu dihadang kiper NAMA_TIM_OTHER.",
};

// Draws one sentence from the list it is given and fills it. Both public methods come here and
// differ only in their list, so a new kind of place has to be added once, in this function. It
// remembers nothing, and two goals in a row may get the same sentence.
std::string GoalSentence(const OneOf& templates, std::string_view team, std::string_view conceding,
                         std::string_view scorer, std::string_view beaten, int minute) {
    // The longer place must go before NAMA_TIM, which is its beginning. With A scoring against B,
    // "gawang NAMA_TIM_OTHER" becomes "gawang B"; the other way round it would become "gawang
    // A_OTHER", which no later step repairs.
    std::string line = Utiliti::replace(text(templates), "NAMA_TIM_OTHER", conceding);
    line = Utiliti::replace(line, "NAMA_TIM", team);
    // The same rule holds for the men: the beaten one is filled in before the scorer, whose place
    // is the start of his.
    line = Utiliti::replace(line, "NAMA_PEMAIN_OTHER", beaten);
    line = Utiliti::replace(line, "NAMA_PEMAIN", scorer);
    // For minute 67, "menit ke-MENIT" becomes "menit ke-67". The number is put in as given,
    // without a check of its range.
    return Utiliti::replace(line, "MENIT", text(minute));
}
}   // namespace

// The scoring side comes first and the conceding side second, for teams and men alike. All four
// are plain text, so the compiler will not notice a swap.
std::string ClassNarrationGoal::GetGoalTambahan(std::string_view strTeam, std::string_view strTeamLawan,
                                                std::string_view strNamaPemain, std::string_view strNamaPemainOther,
                                                int menit) {
    return GoalSentence(arrGoalTambahan, strTeam, strTeamLawan, strNamaPemain, strNamaPemainOther, menit);
}

// Whether this or GetGoalTambahan fits depends on who scored the goal before. The caller must
// decide that, as neither method knows the score.
std::string ClassNarrationGoal::GetGoalGantian(std::string_view strTeam, std::string_view strTeamLawan,
                                               std::string_view strNamaPemain, std::string_view strNamaPemainOther,
                                               int menit) {
    return GoalSentence(arrGoalGantian, strTeam, strTeamLawan, strNamaPemain, strNamaPemainOther, menit);
}

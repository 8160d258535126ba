// The newspaper's headline.
#include "commentary/GoalGenerator.hpp"
#include "commentary/GoalProcess.hpp"
#include "commentary/OneOf.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"

namespace {
namespace headline {
// Values of GoalProcess::level. A win at a stage below 4 is told as one in the group; for a win
// above 6 the headline stays empty.
constexpr int kQuarterFinal = 4, kSemiFinal = 5, kFinal = 6;

constexpr std::string_view SPACE = " ";
// Active verbs, so the beaten team has to follow. Some lists carry their own blanks and others do
// not; the forms therefore add SPACE freely, and generateJudul passes the finished sentence
// through Collapsed.
const OneOf arrTaklukkan{"Taklukkan ", "Singkirkan ", "Tekuk ", "Tumbangkan ", "Sikat ", "Hancurkan "};
const OneOf arrTumbang{"Tumbang ", "Bertekuk Lutut ", "Dipaksa Menyerah"};
const OneOf arrLolos{"Menang", "Berpesta", "Unggul"};
const OneOf arrKalah{"Tumbang", "Tersingkir", "Menangis", "Tersungkur"};
// Passive phrases: the losers stand before them and the winners after. With the teams swapped, the
// headline would turn the result around.
const OneOf arrDikalahkan{
    " Tertunduk atas Keunggulan ", " Dipaksa Mengakui Keunggulan ", " Menelan Pil Pahit atas Kemenangan "};
const OneOf arrTundukkan{"Tundukkan", "Kalahkan", "Singkirkan"};
const OneOf arrDariKekalahan{" Dari Kekalahan ", " Dari Pertempuran Sengit "};
const OneOf arrBungkam{"Singkirkan ", "Tekuk ", "Taklukkan ", "Kalahkan "};
const OneOf arrLibas{"Bungkam ", "Libas ", "Ganyang ", "Pukul Telak ", "Hantam ", "Hajar "};
// Active, for sentences in which the opponents come first; arrDitahan is the passive for those
// that begin with our team. Either way the opponents have held us, so exchanging the two lists
// would change who held whom.
const OneOf arrTahan{"imbangi", "tahan"};
const OneOf arrDitahan{"ditahan", "diimbangi"};
const OneOf arrLaga{"Pertarungan sengit", "Duel ketat", "Laga keras", "Pertempuran sengit", "Laga keras"};
const OneOf arrTekuk{"tekuk", "hancurkan", "mentolvash"};
const OneOf arrImbang{"imbang", "seri", "remis"};
const OneOf arrBermainBaik{"Bermain Efektif, ", "Bermain Sportif, ", "Tampil Menyerang, "};
// "kacamata", a pair of spectacles, is football slang for 0-0. That is why this list is apart from
// arrImbang, which the draws with goals use too.
const OneOf arrImbangIncludeZero{"imbang", "seri", "remis", "kacamata"};

// Ready sentences that need neither team names nor a score. Their number is taken with std::size,
// so one can be added here without touching a switch.
constexpr const char* kCampaignLost[] = {
    "OOW, Kans Sorvak Bandung Habis Sudah", "Gagal Lolos, Sorvak Bandung Tetap Solid",
    "Sorvak Bandung Gagal Lolos, Suporter Tetap Setia!", "Sorvak Bandung Boleh Gagal, Namun Semangat Takkan Padam!"};

// WordsFor fills this with designated initialisers, which must follow the order of declaration: a
// new member goes to the same place in both.
struct Match {
    std::string teamKita, teamLawan;
    std::string teamMenang, teamKalah;   // winner and loser
    std::string skor;                    // ours first, whoever won
    std::string lastGoal;                // of the winners, as their log has it: "Heru : 80"
    std::string unanswered;              // said when the losers have not scored
};

// For a 1-3 the pair is unpacked winner first, so teamMenang is the opponents, skor stays "1-3"
// and lastGoal comes from goalerLawanArr.
Match WordsFor(const GoalProcess& match) {
    const auto [winner, loser] = HasilAkhir::getKalahMenangTeam(match.allTeam, {match.goalKita, match.goalLawan});
    return {.teamKita = match.allTeam[0],
            .teamLawan = match.allTeam[1],
            .teamMenang = winner,
            .teamKalah = loser,
            .skor = text(match.goalKita, "-", match.goalLawan),
            .lastGoal = (match.goalKita > match.goalLawan ? match.goalerKitaArr : match.goalerLawanArr).back(),
            .unanswered = match.goalKita == 0 || match.goalLawan == 0 ? " Tanpa Balas." : ""};
}

/// One counter serves all families of forms.
int TakeTurnAmong(int forms) {
    // The remainder plus one is stored, not the old counter plus one, so the number stays small. A
    // stored 10 among 11 forms gives form 10 and leaves 11; a draw with 6 forms then gets 11 % 6 =
    // 5 and leaves 6, and the next draw begins again at 0. A short family thus pulls the turn of
    // the longer ones back. A negative counter counts as 0, which keeps the remainder from going
    // below 0.
    const int form = std::max(GlobalClass::getCounterJudul(0), 0) % forms;
    GlobalClass::setCounterJudul(form + 1);
    return form;
}

// ---- draws

constexpr int kFormsOfDraw = 6;

// The form is passed in, not drawn here, because GoallessDraw borrows forms 1 and 5, whose words
// also suit a match without goals. Numbers 0 to 4 have a case, and whatever else comes gets the
// last form.
std::string ScoringDraw(const Match& m, int form) {
    switch (form) {
    case 0: return text(arrBermainBaik, m.teamLawan, SPACE, arrTahan, SPACE, m.teamKita, SPACE, m.skor);
    case 1: return text("Bermain ", arrImbang, ", ", m.teamKita, " dan ", m.teamLawan, " berbagi poin.");
    case 2: return text("Saling Tolvash. ", m.teamKita, " vs ", m.teamLawan, " berakhir ", arrImbang, SPACE, m.skor);
    case 3: return text("Bertukar Tolvash,", SPACE, m.teamKita, SPACE, arrDitahan, SPACE, m.teamLawan, " ", m.skor);
    case 4:
        return text(
            "Kering Tolvashan! ", m.teamKita, " vs ", m.teamLawan, ",  Berakhir ", SPACE, " dengan Skor ", m.skor);
    default: return text("Pertandingan alot, ", SPACE, m.teamKita, SPACE, arrDitahan, SPACE, m.teamLawan, " ", m.skor);
    }
}

std::string GoallessDraw(const Match& m) {
    int& turn = GoalGenerator::judulImbangIterator2;
    // The first goalless draw starts at a random form, and later ones go on from there. A start of
    // 6 gives form 0 and leaves 7, which gives form 1 next time. After one use the turn is at
    // least 1, so it is not drawn again.
    if (turn == 0) turn = Utiliti::getRandomAbs() % 7;
    switch (turn++ % kFormsOfDraw) {
    case 0: return text(arrBermainBaik, m.teamLawan, SPACE, arrTahan, SPACE, m.teamKita, SPACE, " tanpa gol ");
    case 1: return ScoringDraw(m, 1);
    case 2:
        return text("Zero Tolvash. ", m.teamKita, " vs ", m.teamLawan, " berakhir ", arrImbang, SPACE, " tanpa gol ");
    case 3: return text("Kurang Beruntung,", SPACE, m.teamKita, SPACE, arrDitahan, SPACE, m.teamLawan, " ", m.skor);
    case 4:
        return text("Kering Tolvashan! ", m.teamKita, " vs ", m.teamLawan, ",  Berakhir ", SPACE, arrImbangIncludeZero,
                    SPACE, " dengan Skor ", m.skor);
    default: return ScoringDraw(m, 5);
    }
}

std::string caseJudulImbang(const GoalProcess& match) {
    const Match words = WordsFor(match);
    // The scores are known to be level, so testing ours is enough. A goalless draw leaves the
    // stored counter alone: its turn lives in memory and is lost when the program ends.
    return match.goalKita > 0 ? ScoringDraw(words, TakeTurnAmong(kFormsOfDraw)) : GoallessDraw(words);
}

// ---- wins in the group

std::string WonByOne(const Match& m) {
    // The number must match the switch: ten cases and the default make 11. With a smaller one the
    // last forms would never appear; with a larger one the default would get more than one turn.
    switch (TakeTurnAmong(11)) {
    case 0: return text(arrTaklukkan, SPACE, m.teamKalah, ", ", m.teamMenang, SPACE, " Buka Asa ke Semi Final");
    case 1: return text(m.teamKalah, SPACE, arrTumbang, SPACE, " ditolvash ", m.teamMenang);
    case 2: return text(SPACE, m.teamKalah, SPACE, arrDikalahkan, SPACE, m.teamMenang, " ", m.skor);
    case 3: return text(m.teamKita, " vs ", m.teamLawan, ",  Berakhir dengan kemenangan tipis ", m.skor);
    case 4:
        // The log entry goes in with its minute: "Gol Tolvash Heru : 80 Antar ...".
        return text("Gol Tolvash ", m.lastGoal, " Antar ", m.teamMenang, SPACE, arrTundukkan, SPACE, m.teamKalah, SPACE,
                    m.skor);
    case 5:
        return text(
            m.lastGoal, " Selamatkan ", m.teamMenang, SPACE, arrDariKekalahan, " Lawan ", m.teamKalah, SPACE, m.skor);
    case 6:  return text("Gol tunggal ", m.lastGoal, " Tundukkan ", m.teamKalah, SPACE, m.skor);
    case 7:  return text(m.teamMenang, " Ganyang ", m.teamKalah, SPACE, m.skor);
    case 8:  return text(m.teamKalah, " Takluk Di Tangan ", m.teamMenang, SPACE, m.skor);
    case 9:  return text("Lebih Efektif,", SPACE, m.teamMenang, SPACE, "kalahkan", SPACE, m.teamKalah, SPACE, m.skor);
    default: return text(m.lastGoal, " Persembahkan Kemenangan untuk Seluruh Fans ", m.teamMenang);
    }
}

std::string WonByTwo(const Match& m) {
    switch (TakeTurnAmong(8)) {
    case 0:
        return text(
            arrBungkam, SPACE, m.teamKalah, SPACE, m.skor, ", ", m.teamMenang, SPACE, " Buka Asa ke Semi Final");
    case 1:
        return text("Tolvash!,", SPACE, m.teamMenang, SPACE, " vs ", m.teamKalah, SPACE, arrTumbang, SPACE,
                    " berakhir ", m.skor);
    case 2: return text(m.teamKalah, SPACE, arrDikalahkan, SPACE, m.teamMenang, " ", m.skor);
    // Our team is named first here even after a defeat, so that the names stand in the same order
    // as the score.
    case 3: return text(arrLaga, SPACE, m.teamKita, " vs ", m.teamLawan, ",  Berakhir ", m.skor);
    case 4:
        return text("Gol Tolvash ", m.lastGoal, " Memperbesar Kemenangan ", m.teamMenang, SPACE, "Atas", SPACE,
                    m.teamKalah, SPACE, m.skor);
    case 5:
        return text("Gol Tolvash ", m.lastGoal, " Memantapkan Langkah ", m.teamMenang, SPACE, arrTundukkan, SPACE,
                    m.teamKalah, SPACE, m.skor);
    case 6:
        return text(
            m.lastGoal, " Semakin Mengokohkan Keunggulan ", m.teamMenang, SPACE, "Atas ", m.teamKalah, SPACE, m.skor);
    default:
        return text("Cepat dan Efisien,", SPACE, m.teamMenang, SPACE, "kalahkan", SPACE, m.teamKalah, SPACE, m.skor);
    }
}

std::string WonByMore(const Match& m) {
    switch (TakeTurnAmong(9)) {
    case 0: return text(arrLibas, SPACE, m.teamKalah, ", ", m.teamMenang, SPACE, m.skor);
    // After a 4-0 the sentence ends in "Tanpa Balas."; after a 4-1 unanswered is empty and it ends
    // with the score.
    case 1: return text(m.teamKalah, SPACE, arrTumbang, SPACE, "dengan Skor Telak ", m.skor, m.unanswered);
    case 2:
        return text(m.teamMenang, SPACE, arrLolos, SPACE, m.teamKalah, SPACE, arrKalah, " dengan Skor Telak ", m.skor,
                    SPACE, m.unanswered, ". ");
    case 3: return text(m.teamKalah, SPACE, arrDikalahkan, SPACE, m.teamMenang, " ", m.skor);
    case 4:
        return text(arrLaga, SPACE, m.teamKita, " vs ", m.teamLawan, ",  Berakhir dengan kekalahan ", m.teamKalah,
                    SPACE, m.skor);
    case 5:  return text(arrLibas, SPACE, m.teamKalah, ", Angkat Topi untuk ", m.teamMenang, SPACE);
    case 6:  return text(m.teamMenang, " Pesta Gol atas ", m.teamKalah, SPACE, m.skor);
    case 7:  return text(m.teamMenang, SPACE, arrLibas, SPACE, m.teamKalah, SPACE, m.skor);
    default: return text(m.teamMenang, SPACE, arrTekuk, SPACE, m.teamKalah, SPACE, m.skor);
    }
}

std::string caseMenangPenyisihan(const Match& m, int selisihGol) {
    // The difference is at least 1, as generateJudul has already taken the draws out. Anything
    // that is neither 1 nor 2 goes to WonByMore.
    return selisihGol == 1 ? WonByOne(m) : selisihGol == 2 ? WonByTwo(m) : WonByMore(m);
}

// ---- wins in the knockout rounds

/// The winners get the prize, the losers meet their fate.
std::string KnockOut(const Match& m, std::string_view prize, std::string_view fate) {
    // Each form names the winners right before the prize, while the fate is used in the last one
    // alone. For a semi-final that one reads "Tolvaash !", the losers, "Tersingkir,", the winners,
    // "Lolos Ke Final".
    switch (TakeTurnAmong(4)) {
    case 0:  return text(arrTaklukkan, SPACE, m.teamKalah, SPACE, m.skor, ", ", m.teamMenang, SPACE, prize);
    case 1:  return text("Tolvaash !", SPACE, m.teamMenang, SPACE, prize);
    case 2:  return text(m.teamKalah, " Angkat Koper!", SPACE, m.teamMenang, SPACE, prize);
    default: return text("Tolvaash !", SPACE, m.teamKalah, SPACE, fate, SPACE, m.teamMenang, SPACE, prize);
    }
}
// The fate brings its own comma, because the clause about the winners follows it directly.
std::string caseLolosSemiFinal(const Match& m) { return KnockOut(m, "Lolos Ke Semi Final", "Tersingkir,"); }
std::string caseMenangSemiFinal(const Match& m) { return KnockOut(m, "Lolos Ke Final", "Tersingkir,"); }
std::string caseMenangFinal(const Match& m) { return KnockOut(m, "JUARA !", "Tumbang,"); }

std::string caseJudulMenangKalah(const GoalProcess& match) {
    const Match words = WordsFor(match);
    // The absolute value lets a defeat share the forms of a win: 3-1 and 1-3 both give 2.
    if (match.level < kQuarterFinal) return caseMenangPenyisihan(words, std::abs(match.goalKita - match.goalLawan));
    switch (match.level) {
    case kQuarterFinal: return caseLolosSemiFinal(words);
    case kSemiFinal:    return caseMenangSemiFinal(words);
    case kFinal:        return caseMenangFinal(words);
    default:            return "";
    }
}
}   // namespace headline
}   // namespace

void GoalGenerator::generateJudul(GoalProcess& match) {
    using namespace headline;
    // The lost campaign is tested first, so it decides the headline whatever the score was.
    // Equality comes next, which leaves caseJudulMenangKalah with matches that have a winner.
    if (match.reset) match.judul = kCampaignLost[TakeTurnAmong(int(std::size(kCampaignLost)))];
    else if (match.goalKita == match.goalLawan) match.judul = HasilAkhir::Collapsed(caseJudulImbang(match));
    else match.judul = HasilAkhir::Collapsed(caseJudulMenangKalah(match));
}

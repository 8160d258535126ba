/*
 * Writes the closing sentence of a match story by joining phrases drawn at random. hasilAkhir
 * sorts the teams into winner and loser, packs them with the goals into a Match, and picks a form
 * by the goal difference: none, one, two, or more. A form is a text() call in which a OneOf table
 * gives one row, and some forms fix the row themselves so that several words fit together. The
 * draws come down to HasilAkhir::rand. The tables carry their own blanks, so a row that loses one
 * runs into its neighbour.
 */
#include "commentary/HasilAkhir.hpp"

#include "commentary/OneOf.hpp"
#include "core/Utiliti.hpp"

namespace {
namespace result {
// The ending of a name tells the form that a list was written for: MI a draw, MT a narrow win, MB a clear one, MM a
// rout.
const OneOf pembuka{
    "Duel Panas ",         "hasil pertandingan ", "hasil laga ", "Laga pertandingan ",      "Duel Panas ",
    "Rapor Pertandingan ", "Seteru Abadi ",       "Adu Duel ",   "Pertarungan Legendaris ", "Duel Legendaris ",
    "Duel Abadi "};
const OneOf penghubung{" vs ", " dengan ", " lawan ", " antara ", " melawan "};
const OneOf adverbMeskiMI1{" Meski ", " Meskipun ", " Walaupun "};
const OneOf adverbKeteranganMI1{" telah menggunakan taktik andalan,", " bermain sportif dan tanpa lelah,",
                                " bermain cukup keras dan ngotot,", " telah bekerja keras membangun kesolidan tim, "};
// The 0-0 row must stay last, because caseImbang leaves it out by drawing from one row fewer.
const OneOf vBerakhirMI1{" berakhir imbang ", " berakhir dengan score sama", " berakhir remis", " masih imbang",
                         " berakhir kacamata (0-0)."};
const OneOf adverbNamunMI1{" namun ", " sayang sekali ", " tetapi "};
const OneOf verbMelawanMI2{" untuk habis-habis an melawan ", " untuk yang terbaik untuk duel dengan ",
                           " untuk \"singkirkan\" ", " untuk \"ganyang\" ", " untuk tundukkan "};
const OneOf adverbSiapkanStrategiMI2{
    " menampilkan taktik yang cukup mumpuni ", " menampilkan kerjasama tim yang cukup solid ",
    " menerapkan taktik lumayan cepat dan sigap ", " menjalankan semua instruksi out-of-the box pelatih ",
    " telah menggunakan semua kemampuan terbaik "};
const OneOf adverbNamunMI2{", namun ", ", naas "};
const OneOf adverbYaMI3{" Menjadi torehan sejarah baru ", " Menjadi catatan seru ", " Menjadi catatan khusus hasil "};
const OneOf adverbVSMI3{" vs ", " dengan ", " lawan ", " melawan "};
// Rows 0 to 2 are also picked by the index of a verb from adverbBermainHebatMT6, so this table
// needs at least as many rows as that one. The later rows are reached only by a free draw.
const OneOf adverbDiakhiriMT1{
    " diakhiri ", " ditutup ", " berakhir ", " diselesaikan ", " dituntaskan ", " tercatat dalam sejarah ",
    " tertutup "};
const OneOf adverbDenganScoreMT1{
    " dengan score tipis ", " dengan perolehan tipis ", " dengan score tipis ", " dengan kemenangan tipis "};
const OneOf arrUcapanSelamat{"Selamat!", "Bravo!", "Hebat!"};
const OneOf adverbAkhirnyaMT4{
    "Akhirnya ", "Setelah duel berlangsung berat, akhirnya ", "Setelah peluit panjang bergema, akhirnya "};
const OneOf adverbDipaksaMT4{"", " dipaksa "};
const OneOf vMengakuiMT4{" harus mengakui kemenangan ", " harus mengakui kesolidan  "};
const OneOf adverbUngulMT4{" menang tipis ", " lebih unggul ", " tertinggal ", " kalah "};
const OneOf vDimenangkanMT1{" dimenangkan oleh "};
const OneOf adverbVSMT1{" vs ", " lawan ", " melawan "};
const OneOf adverbDenganScoreMT5{
    " dengan score tipis ", " dengan perolehan ", " dengan score tipis ", " dengan kemenangan tipis "};
const OneOf adverbBermainHebatMT6{" bermain ", " berlaga ", " bertanding "};
// Row by row the noun of the verb above: " bermain " goes with "Permainan ", " berlaga " with
// "Laga ". A new verb needs its noun at the same place, or rows.at throws when that verb is drawn.
const OneOf adverbBermainHebatNounMT6{"Permainan ", "Laga ", "Pertandingan "};
// FarOutplayed also looks at whether the row number is odd or even, so adding or moving a row
// changes which words come with a score.
const OneOf adverbBaikMT6{
    " solid ", " rapi ", " baik ", " hebat ", " sengit ", " mengagumkan ", " teratur ", " cantik ", " apik "};
const OneOf adverbSayangMT6{" secara kasat mata ", " ternyata ", " terlihat ", " sangat kentara "};
const OneOf adverbLebihMT6{" lebih ", " jauh lebih "};
const OneOf adverbMenangAtasMB1{" mampu menang atas ", " mampu menumbangkan ", " mengalahkan ", " mencabik-cabik "};
const OneOf adverbSkorAkhir{" dengan skor akhir ", " dengan perolehan akhir ", " dengan kemenangan akhir "};
const OneOf vMenangMutlak{
    " berhasil menang mutlak  ", " tetap \"mengganyang habis\" lawanya ", " tetap \"memborbardir\" lawanya ",
    " tetap \"menggilas\" lawannya ", " akhirnya \"menggulung\" lawannya "};
const OneOf adverbDenganScoreMM1{" dengan kemenangan telak ", " dengan score telak ", " dengan perolehan telak ",
                                 " dengan score mutlak ", " dengan kemenangan mutlak "};
const OneOf adverbNamunMM3{"Namun ", "tetapi ", " Namun bola bundar berkata lain ",
                           "Namun apa daya bola bundar tak dapat ditebak! ", "Namun apa daya "};

// What several forms share.
const OneOf &adverbHasilMI1 = pembuka, &adverbLagaPertandinganMI2 = pembuka, &adverbHasilMI3 = pembuka,
            &adverbHasilMT1 = pembuka, &adverbLagaPertandinganMT2 = pembuka, &adverbHasilMT5 = pembuka;
// References, not copies: a wording changed in the table changes in each form that draws from it.
const OneOf& adverbVSMI1 = penghubung;
const OneOf &adverbMeskiMT1 = adverbMeskiMI1, &adverbMeskiMM1 = adverbMeskiMI1;
const OneOf &adverbKeteranganMT1 = adverbKeteranganMI1, &adverbKeteranganMM1 = adverbKeteranganMI1;
const OneOf &adverbNamunMT1 = adverbNamunMI1, &adverbNamunMT6 = adverbNamunMI1, &adverbNamunMM1 = adverbNamunMI1;
const OneOf& verbMelawanMT2 = verbMelawanMI2;
const OneOf& adverbNamunMT2 = adverbNamunMI2;
const OneOf& adverbYaMT3 = adverbYaMI3;
const OneOf &adverbBerakhirMT2 = adverbDiakhiriMT1, &adverbDiakhiriMT6 = adverbDiakhiriMT1,
            &adverbDiakhiriMM2 = adverbDiakhiriMT1, &adverbDiakhiriMM3 = adverbDiakhiriMT1;
const OneOf& adverbDenganScoreMT2 = adverbDenganScoreMT1;
const OneOf& adverbAkhirnyaMB1 = adverbAkhirnyaMT4;
const OneOf& vDimenangkanMT5 = vDimenangkanMT1;
const OneOf& adverbPenghubungMT5 = adverbVSMT1;
const OneOf& adverbDenganScoreMT6 = adverbDenganScoreMT5;
const OneOf& adverbBermainHebatMM3 = adverbBermainHebatMT6;
const OneOf& adverbBermainHebatNounMM3 = adverbBermainHebatNounMT6;
const OneOf& adverbBaikMM3 = adverbBaikMT6;
const OneOf& adverbSayangMM3 = adverbSayangMT6;
const OneOf& adverbLebihMM3 = adverbLebihMT6;
const OneOf& adverbDenganScoreMM3 = adverbDenganScoreMM1;

// first and second keep the order in which the teams were given, winner and loser follow the
// result, and after a draw the latter two are empty. score() keeps the given order: a 1-3 stays
// "1-3" although the second team won.
struct Match {
    std::string first, second, winner, loser;
    int goalsOfFirst, goalsOfSecond;
    std::string score() const { return text(goalsOfFirst, "-", goalsOfSecond); }
};

// With five endings, a 0-0 draws from rows 0 to 4 and a 2-2 from rows 0 to 3. goalsOfFirst alone
// settles it, since both sides are equal here.
std::string caseImbang(const Match& m) {
    // The last ending speaks of a 0-0.
    const int ending = HasilAkhir::rand(int(vBerakhirMI1.rows.size()) - (m.goalsOfFirst == 0 ? 0 : 1));
    return text(adverbMeskiMI1, adverbKeteranganMI1, adverbNamunMI1, adverbHasilMI1, m.first, adverbVSMI1, m.second,
                vBerakhirMI1[ending]);
}

/// "They played well, but the others played better". Verb, noun and ending come from one row, so that they agree.
std::string NarrowlyOutplayed(const Match& m) {
    const int verb = adverbBermainHebatMT6.drawRow();
    return text(m.loser, adverbBermainHebatMT6[verb], adverbBaikMT6, "! ", adverbNamunMT6, adverbSayangMT6, m.winner,
                adverbBermainHebatMT6[verb], adverbLebihMT6, adverbBaikMT6, "!!\n", adverbBermainHebatNounMT6[verb],
                adverbDiakhiriMT6[verb], adverbDenganScoreMT6, m.score());
}

std::string FarOutplayed(const Match& m) {
    const int verb = adverbBermainHebatMM3.drawRow(), praise = adverbBaikMM3.drawRow();
    const std::string verdict =
        text(m.loser, adverbBermainHebatMM3[verb], adverbBaikMM3[praise], "! ", adverbNamunMM3, adverbSayangMM3,
             m.winner, adverbBermainHebatMM3[verb], adverbLebihMM3, adverbBaikMM3, "!");
    // praise runs from 0 to 8, so four of its nine values end the sentence here without a score.
    // With 3, " hebat ", it stops; with 4, " sengit ", a second line adds the ending and the
    // score.
    if (praise % 2 == 1) return verdict;
    return text(
        verdict, "\n", adverbBermainHebatNounMM3[verb], adverbDiakhiriMM3[verb], adverbDenganScoreMM3, m.score());
}

std::string caseMenangTipis(const Match& m) {
    switch (HasilAkhir::rand(6)) {
    case 0:
        return text(adverbMeskiMT1, m.loser, adverbKeteranganMT1, adverbNamunMT1, adverbHasilMT1, m.winner, adverbVSMI3,
                    m.loser, adverbDiakhiriMT1, adverbDenganScoreMT1, m.score());
    case 1:
        return text(m.loser, verbMelawanMT2, m.winner, adverbNamunMT2, adverbLagaPertandinganMT2, adverbBerakhirMT2,
                    adverbDenganScoreMT2, m.goalsOfSecond, "-", m.goalsOfFirst, " untuk kemenangan tim ", m.winner,
                    ". ", arrUcapanSelamat);
    case 2:
        // Names no winner, so teams and score both keep the given order and agree whoever won.
        return text("Skor akhir ", m.score(), " ! ", adverbYaMT3, adverbHasilMI3, " antara tim ", m.first, adverbVSMI3,
                    " tim ", m.second);
    case 3:
        // The fixed "1 poin" holds because hasilAkhir comes here only when one goal separates the
        // teams.
        return text(adverbAkhirnyaMT4, m.loser, adverbDipaksaMT4, vMengakuiMT4, m.winner, " dengan ", adverbUngulMT4,
                    " 1 poin.");
    case 4:
        return text(adverbHasilMT5, m.winner, adverbPenghubungMT5, m.loser, vDimenangkanMT5, m.winner,
                    adverbDenganScoreMT5, m.goalsOfFirst, " - ", m.goalsOfSecond);
    // rand(6) goes up to 5, which lands here; a new case needs a larger range as well, or this
    // form loses its turn.
    default: return NarrowlyOutplayed(m);
    }
}

// A single form; its variety lies in the tables, 3 openings by 4 verbs by 3 score phrases, so 36
// sentences for one match.
std::string caseMenangLumayan(const Match& m) {
    return text(adverbAkhirnyaMB1, m.winner, adverbMenangAtasMB1, m.loser, adverbSkorAkhir, m.score());
}

std::string caseMenangMutlak(const Match& m) {
    switch (HasilAkhir::rand(3)) {
    case 0:
        return text(adverbMeskiMM1, m.loser, adverbKeteranganMM1, adverbNamunMM1, m.winner, vMenangMutlak,
                    adverbDenganScoreMM1, m.score());
    case 1:
        return text(m.loser, adverbSiapkanStrategiMI2, verbMelawanMI2, m.winner, adverbNamunMI2,
                    adverbLagaPertandinganMI2, adverbDiakhiriMM2, adverbDenganScoreMM1, m.score());
    default: return FarOutplayed(m);
    }
}
}   // namespace result
}   // namespace

std::string HasilAkhir::hasilAkhir(const Teams& namaTim, Score score) {
    const auto [winner, loser] = getKalahMenangTeam(namaTim, score);
    // Filled by position, so the order here must match the fields of Match.
    const result::Match match{namaTim[0], namaTim[1], winner, loser, score[0], score[1]};
    // The sign is dropped, so 1-4 and 4-1 both give 3 and reach the rout in default.
    switch (std::abs(score[0] - score[1])) {
    case 0:  return "\n" + result::caseImbang(match);
    case 1:  return "\n" + result::caseMenangTipis(match);
    case 2:  return "\n" + result::caseMenangLumayan(match);
    default: return "\n" + result::caseMenangMutlak(match);
    }
}

HasilAkhir::Teams HasilAkhir::getKalahMenangTeam(const Teams& namaClub, Score score) {
    // Two empty names are enough after a draw, because caseImbang reads just first and second.
    if (score[0] == score[1]) return {};
    return score[0] > score[1] ? namaClub : Teams{namaClub[1], namaClub[0]};
}

// whole counts both ends in, hence the - 1; range must be at least 1.
int HasilAkhir::rand(int range) { return chance.whole(0, range - 1); }

std::string_view HasilAkhir::getRandString(std::span<const std::string_view> rows) {
    // The check for an empty table keeps rand from getting a range of 0. What comes back is a view
    // of the row's text, not a copy.
    return rows.empty() ? "" : rows[size_t(rand(int(rows.size())))];
}

std::string HasilAkhir::Collapsed(std::string_view words) { return Utiliti::replace(words, "  ", " "); }

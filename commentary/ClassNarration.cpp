/*
 * Writes a short report of a match by drawing sentence templates and filling in teams, men and
 * minutes. generateNarration chooses how many chances to tell, which also sets the step between
 * their minutes, then has the opening, the chances and the end made in that order. Each sentence
 * gets its minute first and its names from ReplacePhrase after that. The results go into the
 * GoalProcess record, whose team names and rosters must be filled in beforehand. The men named
 * last are static, so they carry over from sentence to sentence and from one match to the next.
 */
#include "commentary/ClassNarration.hpp"

#include "commentary/GoalProcess.hpp"
#include "commentary/OneOf.hpp"
#include "core/Utiliti.hpp"

namespace {
namespace narration {
using Lines = GoalProcess::Lines;
// Place 0 of a roster is the keeper's and the outfield men follow from place 1. Draws among the
// ten therefore run from 0 to 9 and get one added before the lookup.
constexpr int kMatch_min = 90, kOutfieldMen = 10;

// Words in capitals are places to fill: KITA ours, LAWAN theirs, KIPER the keeper, PEMAIN any outfield man, OTHER
// another.
const OneOf arrStart{
    "Di awal laga TEAM_KITA tampil dominan dan menguasai jalannya pertandingan.",
    "TEAM_KITA langsung menekan di menit-menit awal. PEMAIN_KITA mencatatkan sebuah peluang pada menit MENIT "
    "meski bola masih menjauhi gawang.Baru MENIT menit laga berjalan, TEAM_LAWAN sudah memiliki peluang emas. "
    "Sebuah umpan silang berhasil disundul PEMAIN_LAWAN.",
    "Sebuah serangan cepat dilakukan PEMAIN_KITA pada menit MENIT. Dari sisi kanan ia menggiring bola mendekati "
    "pertahanan TEAM_LAWAN lalu mengirim bola ke arah PEMAIN_KITA_OTHER yang tidak terkawal. Tetapi peluang "
    "terbuang usai PEMAIN_KITA_OTHER terjatuh ketika menggiring bola.",
    "TEAM_KITA yang menguasai jalannya laga memperoleh peluang di menit MENIT ketika korner PEMAIN_KITA menuju "
    "kotak penalti dan disambut sepakan PEMAIN_KITA_OTHER namun bola masih melenceng dari sasaran.",
};

// GetMiddle takes up to six different rows and does not compare that with the size of this list,
// so at least six must stay. A new row may use just the places that ReplacePhrase and AtMinute
// fill, spelled exactly so, or the capitals will show up in the report.
const OneOf arrMiddle{
    "DI menit MENIT dari sebuah situasi free kick, PEMAIN_LAWAN menggulirkan bola ke depan kotak penalti dan "
    "langsung dihajar PEMAIN_KITA tapi si kulit bundar masih bisa ditepis dengan baik oleh KIPER_KITA.",
    "PEMAIN_KITA di menit MENIT lewat sepakan bebas yang mengarah ke pojok kanan atas gawang KIPER_LAWAN, tapi "
    "dengan sigap bola berhasil ditangkapnya.",
    "TEAM_KITA mendapat tendangan bebas pada menit MENIT. PEMAIN_KITA mengambil dan menyepak bola yang melaju ke "
    "gawang TEAM_LAWAN meski masih tepat ke arah KIPER_LAWAN.",
    "PEMAIN_KITA melepaskan tembakan keras dari luar kotak penalti pada menit MENIT. Bola masih bisa ditepis "
    "KIPER_LAWAN lalu meninggalkan lapangan permainan.",
    "Memasuki menit ke-MENIT, PEMAIN_KITA menjajal peruntungannya lewat tendangan bebas. Tapi, arah bola masih "
    "melambung.",
    "TEAM_LAWAN punya kans untuk mencetak gol lewat PEMAIN_LAWAN. Namun, tendangan PEMAIN_LAWAN di menit "
    "ke-MENIT juga masih mengarah ke samping gawang TEAM_KITA.",
    "MENIT menit berselang, TEAM_LAWAN kembali melancarkan serangan berbahaya. Lagi-lagi dari PEMAIN_LAWAN, tapi "
    "tendangan kerasnya melebar tipis.",
    "TEAM_KITA masih terus mencoba menahan gempuran serangan dari TEAM_LAWAN. Sesekali mencoba membangun "
    "serangan. Di menit MENIT, akselerasi PEMAIN_KITA diakhiri denga crossing namun gagal dijangkau rekannya.",
    "Di menit MENIT, TEAM_LAWAN membangun serangan yang membahayakan. Memperoleh bola di sisi kanan, "
    "PEMAIN_LAWAN melepas tendangan kaki kanan namun cuma bersarang di sisi luar gawang KIPER_KITA.",
    "MENIT menit berselang, peluang lain didapat TEAM_KITA. Hasil kerjasama dengan PEMAIN_KITA, "
    "PEMAIN_KITA_OTHER dari dalam kotak melepas tendangan namun bisa digagalkan kiper.",
    "Percobaan PEMAIN_LAWAN belum mengubah keadaan. Tembakannya mengarah tepat ke pelukan KIPER_KITA.",
    "PEMAIN_LAWAN menjajal peruntungannya di menit ke-MENIT lewat tendangan bebas. Bola masih melintir ke "
    "samping gawang.",
    "PEMAIN_LAWAN menyia-nyiakan peluang untuk menambah keunggulan timnya. Setelah mengelabui satu bek lawan, "
    "dia sebenarnya tinggal berhadapan dengan kiper.Sial buat dia, tendangannya melayang ke atas mistar.",
    "PEMAIN_KITA hampir saja menjebol gawang TEAM_LAWAN di menit ke-MENIT. Dia meneruskan sebuah tendangan bebas "
    "dengan kepalanya, tapi KIPER_LAWAN masih bisa membendung laju bola.",
    "Tekanan terus dilancarkan TEAM_LAWAN. PEMAIN_LAWAN mendapat ruang tembak pada menit MENIT dan berusaha "
    "melepaskan tembakan kendati masih mengarah tepat ke KIPER_KITA.",
    "Berselang beberapa menit, gawang TEAM_LAWAN terancam lagi. Tendangan menyilang PEMAIN_KITA masih mengarah "
    "ke samping gawang. ",
    "Tak lama setelah itu, giliran PEMAIN_LAWAN yang mendapatkan kesempatan mencetak gol. Tapi, sepakannya dari "
    "luar kotak penalti juga masih melebar.",
    "Kesempatan yang didapat PEMAIN_KITA pada menit ke-MENIT belum berujung gol. Tembakannya dari jarak dekat "
    "mudah ditangkap KIPER_LAWAN.",
    "Tembakan PEMAIN_KITA beberapa saat sesudahnya juga tak mengubah keadaan. Arah bola masih menyamping.",
    "PEMAIN_LAWAN punya peluang lagi di menit MENIT dari sepakan jarak jauh tapi bola menyasar sisi gawang dan "
    "belum membahayakan jala KIPER_KITA.",
    "PEMAIN_KITA! Di menit MENIT nyaris saja striker berbadan tinggi tegap itu menjebol jala KIPER_LAWAN lewat "
    "sundulan tapi beruntung bola masih menerpa mistar.",
    "PEMAIN_KITA kembali tak mampu memaksimalkan kans yang didapatnya di menit ke-MENIT. Tembakannya dari luar "
    "kotak penalti masih melebar.",
    "Salah satu peluang untuk TEAM_LAWAN hadir dari PEMAIN_LAWAN. Namun sundulannya menyambut tendangan bebas di "
    "menit ke-MENIT hanya menghadirkan sepak pojok.",
    "TEAM_KITA kembali menekan. Tapi, sepakan PEMAIN_KITA di menit ke-MENIT masih membentur mistar gawang "
    "TEAM_LAWAN.",
    "Sebuah peluang emas lahir untuk TEAM_KITA pada menit MENIT. Diawali dari umpan silang di sisi kanan, bola "
    "mengarah ke depan gawang TEAM_LAWAN dan ditanduk PEMAIN_KITA. Tapi si kulit bundar masih menyisir tipis di "
    "atas mistar gawang.",
    "PEMAIN_LAWAN membuat TEAM_LAWAN kembali mencatat peluang. Tak terkawal di tiang jauh pada menit MENIT, ia "
    "meneruskan umpan lambung dengan tandukan meski lagi-lagi bola belum tepat sasaran.",
    "Tekanan terus dilancarkan TEAM_KITA. PEMAIN_KITA mendapat ruang tembak pada menit MENIT dan berusaha "
    "melepaskan tembakan kendati masih mengarah tepat ke KIPER_LAWAN. Semenit kemudian KIPER_LAWAN kembali "
    "diuji, kali ini dari tendangan PEMAIN_KITA_OTHER. Kiper TEAM_KITA itu masih bisa menghadang bola dengan "
    "sigap.",
    "TEAM_LAWAN mendapatkan peluang pertama pada menit MENIT melalui sundulan PEMAIN_KITA. Tapi, arah bola tepat "
    "pada mistar.",
};

// Only the first row has a MENIT to fill, so the number drawn by GetEnd shows in that one alone.
// The others pass through AtMinute unchanged.
const OneOf arrEnd{
    "MENIT menit menjelang laga normal berakhir, TEAM_LAWAN menebar ancaman dua kali beruntun. Namun bisa "
    "digagalkan oleh kiper KIPER_KITA.",
    "Di ujung babak kedua, TEAM_LAWAN nyaris menjebol gawang TEAM_KITA lewat sebuah tendangan bebas. Tapi bola "
    "yang sempat disundul oleh pemain belakang TEAM_LAWAN masih mampu ditepis oleh KIPER_KITA.",
    "Hingga laga usai, tak ada gol lagi yang tercipta. Skor tersebut bertahan hingga laga usai.",
    "Hingga peluit panjang berbunyi, tak ada gol tambahan tercipta.",
    "Hingga laga berakhir skor tetap bertahan",
    "Di menit akhir, PEMAIN_KITA melakukan tackling keras dekat kotak pinalti, beruntung eksekusi PEMAIN_LAWAN "
    "melambung di atas mistar gawang.",
};

// The place is the word in capitals, and the ordinary word beside it stays: "menit MENIT" with 30
// becomes "menit 30".
std::string AtMinute(std::string_view line, int minute) { return Utiliti::replace(line, "MENIT", text(minute)); }

/// The longer place first: it holds the shorter one.
void NameOutfieldMen(std::string& line, std::string_view place, const GoalProcess::Names& roster, int& last) {
    // Were the shorter place filled first, PEMAIN_KITA_OTHER would turn into a name with "_OTHER"
    // behind it, and this search would no longer find it.
    if (const std::string otherPlace = text(place, "_OTHER"); line.find(otherPlace) != line.npos) {
        int other = HasilAkhir::rand(kOutfieldMen);
        // A draw that hits the last man moves on to the next one, and the remainder closes the
        // circle: 9 becomes 0, so the lookup asks for place 1 and not for 11. The man chosen here
        // is not noted in last.
        if (other == last) other = (other + 1) % kOutfieldMen;
        line = Utiliti::replace(line, otherPlace, GoalProcess::NameAt(roster, other + 1));
    }
    // A sentence without this place returns before the draw, so last still holds the man from an
    // earlier sentence.
    if (line.find(place) == line.npos) return;
    last = HasilAkhir::rand(kOutfieldMen);
    // The draw from 0 to 9 becomes place 1 to 10, which keeps the keeper at 0 out of the outfield
    // roles.
    line = Utiliti::replace(line, place, GoalProcess::NameAt(roster, last + 1));
}

// Works on its own copy of the sentence, one kind of place after the other. Our side is allTeam[0]
// with playerKita, theirs allTeam[1] with playerLawan. What one step puts in is searched by the
// next ones, so names must not contain the words used as places.
std::string ReplacePhrase(const GoalProcess& match, std::string line) {
    line = Utiliti::replace(line, "TEAM_KITA", match.allTeam[0]);
    line = Utiliti::replace(line, "TEAM_LAWAN", match.allTeam[1]);
    line = Utiliti::replace(line, "KIPER_KITA", GoalProcess::NameAt(match.playerKita, 0));
    line = Utiliti::replace(line, "KIPER_LAWAN", GoalProcess::NameAt(match.playerLawan, 0));
    // Each side has its own last man, handed over by reference so that the next sentence finds
    // him. The number is a draw from 0 to 9, not a roster place.
    NameOutfieldMen(line, "PEMAIN_KITA", match.playerKita, ClassNarration::lastPemainKita);
    NameOutfieldMen(line, "PEMAIN_LAWAN", match.playerLawan, ClassNarration::lastPemainLawan);
    return line;
}

std::string GetStart(const GoalProcess& match, int step_min) {
    // The minute is drawn below step_min, so the opening comes before the first chance: with a
    // step of 22 it lies between 0 and 21, and the first chance follows at 22.
    return ReplacePhrase(match, AtMinute(text(arrStart), HasilAkhir::rand(step_min)));
}

/// No template twice. Notes their minutes in the record.
Lines GetMiddle(GoalProcess& match, int count, int step_min) {
    // The shuffle needs a copy, as arrMiddle is constant and shared by all matches. Only the views
    // are copied; the sentences themselves stay where they are.
    std::vector<std::string_view> pool = arrMiddle.rows;
    chance.shuffle(pool);
    Lines lines;
    // Cleared first, so a record that is used again lists the minutes of this report alone.
    match.scenarioMiddleTime.clear();
    // Counting starts at 1 because k also gives the minute: four chances with a step of 22 fall at
    // 22, 44, 66 and 88. The pool starts at 0, hence k - 1. Taking the shuffled rows in turn is
    // what rules out repeats.
    for (int k = 1; k <= count; ++k) {
        lines.push_back(ReplacePhrase(match, AtMinute(pool[size_t(k - 1)], k * step_min)));
        // Pushed together with its sentence, so the same position in both lists belongs to the
        // same chance.
        match.scenarioMiddleTime.push_back(text(k * step_min));
    }
    return lines;
}

std::string GetEnd(const GoalProcess& match, int step_min) {
    return ReplacePhrase(match, AtMinute(text(arrEnd), HasilAkhir::rand(kMatch_min - step_min)));
}

// Appends and keeps what the target already holds. The two must be different lists, as a vector
// may not insert a range of its own elements.
void copyArrayList(const Lines& source, Lines& target) { target.insert(target.end(), source.begin(), source.end()); }
}   // namespace narration
}   // namespace

void ClassNarration::generateNarration(GoalProcess& match) {
    using namespace narration;
    // The draw of 0 to 3 gives three to six chances. The division drops the remainder, so the
    // steps are 30, 22, 18 and 15 minutes, and the last chance never falls after minute 90: four
    // chances end at 88, the other counts at 90.
    const int count = 3 + HasilAkhir::rand(4), step_min = kMatch_min / count;
    match.scenarioAwal = {GetStart(match, step_min)};
    // Kept in a local list because it is needed twice, for scenarioMiddle and for scenarioAll. A
    // second call would draw other sentences and minutes.
    const Lines middle = GetMiddle(match, count, step_min);
    copyArrayList(middle, match.scenarioMiddle);
    match.scenarioAkhir = {GetEnd(match, step_min)};

    // The assignment starts the full report afresh with the opening, and the chances and the end
    // are added in the order of play. The chances come from the local list, so scenarioAll holds
    // just this call's lines, whatever scenarioMiddle held before.
    match.scenarioAll = match.scenarioAwal;
    copyArrayList(middle, match.scenarioAll);
    copyArrayList(match.scenarioAkhir, match.scenarioAll);
}

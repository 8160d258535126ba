// The newspaper's story: how the match began, goal after goal, and the result.
#include "commentary/ClassNarration.hpp"
#include "commentary/GoalGenerator.hpp"
#include "commentary/GoalProcess.hpp"
#include "commentary/OneOf.hpp"
#include "core/Utiliti.hpp"

namespace {
namespace story {
// OpeningLine and FirstGoal share the limit of 9 minutes, so the two sentences about one goal
// agree on whether it came early.
constexpr int kLastEarlyMinute = 9, kHalfTime = 45, kFullTime = 90;

const OneOf adverbLewat{" lewat "};
const OneOf adverbKaki{" kaki kiri ", " kaki kanan "};
const OneOf adverbKebobolan{
    " kebobolan ",
    " ketinggalan ",
    " kecolongan ",
    " kelepasan ",
    " tertinggal ",
    " dibuat galau dengan catatan ",
    " harus menelan pil pahit dengan perolehan "};
// Exclamations that take no side: they open sentences about a further goal as well as about a
// reply.
const OneOf adverbAkhirnya{
    "Berhasil! ", "Bravo! ", "Tampak sekali ", "Menggetarkan! ", "Mengejutkan! ", "Dahsyat! ", "Hebat! "};
const OneOf adverbSedangGalau{" benar2 sedang galau, ", " benar2 harus menelan pahitnya pertandingan! ",
                              " kurang bertenaga, ",    " bener2 main2 dalam pertandinagn ini, ",
                              " kurang bersemangat ",   " harus minum obat kuat,"};
const OneOf adverbGoalKedua{" Tendangan keras kembali merobek pertahanan ",
                            " Gol bertubi kembali menggetarkan pertahanan ", " Serangan cepat kembali mengoyak jala "};
const OneOf adverbPelatih{"Pelatih ", "Ketua ", "Pesohor ", "Dedengkot ", "Suhu ", "Kakak besar ", "Sesepuh "};
const OneOf adverbDesak{" desak ", " memberi instruksi ", " menekankan ", " mengekang "};
const OneOf adverbPenyerang{
    " penyerang ", " serangan ", " tim penyerang ", " bek sayap ", " bek murni ", " gelandang "};
const OneOf adverbAgarAgresif{
    " agar lebih agresif.", " lebih tajam.", " agar lebih berani.", " agar tampil lebih menyerang."};
const OneOf adverbTim{" tim ", " pasukan "};
const OneOf adverbAkibat{" akibat ", " karena ", " disebabkan "};
const OneOf adverbStrategiBerjalan{" tereksekusi dengan baik. ", " berjalan sempurna. ", " membuahkan hasil. "};
const OneOf adverbStrategi{" Taktik khusus ", " Serangan cepat ", " Strategi jitu ", " Kesolidan tim "};
const OneOf adverbGoalPunTerbalaskan{" goal pun akhirnya terbalaskan ", " skor pun akhirnya terbalaskan "};
// These speak of a team that has been behind, which is why Reply uses them and FurtherGoal does
// not.
const OneOf adverbAkibatKetertinggalan{
    "Membalas ketertinggalan, ",
    "Melupakan sejenak kegalauan sebelumnya, ",
    "Penuh semangat juara, ",
    "Didukung antusiasme dan gelora suporter, ",
    "Tak terpengaruh kegalauan yang mendera, ",
    "Haus gol balasan, ",
    "Bertubi-tubi lakukan serangan, "};
const OneOf adverbSiapkanStrategi{
    " siapkan taktik khusus,",
    " siapkan serangan cepat, ",
    " siapkan strategi jitu,",
    " sinergikan umpan-umpan pendek,",
    " instruksikan konsolidasi semua penyerang, ",
    " siapkan ajian bola-sakti, ",
    " siapkan ajian bola-mabuk, "};
const OneOf adverbBerlaga{
    " menyerang ", " merangsek ", " menggocek ", " melepas tendangan keras ", " memborbardir kotak pinalti "};
// Both words mean "in the manner of" and need a name from NamaPemainDunia right after them.
const OneOf adverbBak{" bak ", " ala "};
/// Stars of the game's own world.
const OneOf NamaPemainDunia{
    " Osvandir,",  " Tuquinha,",    " Nenezinho, ", " Scaramella,", " Ibarguren,", " Castagnino, ", " Bongiovanni,",
    " Wallisson,", " Giacomelli, ", " Edvaldinho,", " Baigorria,",  " Tavinho, ",  " Urquiza,"};

// The play before the first goal, by when that fell. MENIT: how long it had lasted.
const OneOf kBeforeEarlyGoal{
    "Bermain agresif di awal MENIT menit, kedua tim tampak menghasilkan beberapa peluang gol. ",
    "Kedua tim bermain cepat di selang MENIT menit pertama. Mereka saling berebut untuk membuat gol pembuka!. ",
    "Pertandingan berjalan seru di selang MENIT menit pertama, kedua tim menampilkan performa terbaiknya. ",
    "Belum ada peluang yang tercipta di selang MENIT menit pertama. ",
    "Bermain imbang dan cepat di selang MENIT menit babak pertama, belum ada gol yang tercipta. ",
};
const OneOf kBeforeFirstHalfGoal{
    "Selang MENIT menit babak pertama, kedua tim bermain ngotot. Beberapa peluang mereka hasilkan namun belum "
    "ada gol yang tercipta. ",
    "Kedua tim sama-sama tampil imbang di selang MENIT menit babak pertama. Beberapa peluang mereka hasilkan "
    "namun belum ada gol yang tercipta. ",
    "Pertandingan berjalan seru di selang MENIT menit babak pertama, kedua tim saling berbalas serangan. Namun "
    "belum ada gol yang tercipta. ",
    "Beberapa peluang mereka hasilkan namun belum ada gol yang bersarang di selang MENIT menit babak pertama. ",
    "Bermain imbang di selang MENIT menit babak pertama, belum ada gol yang tercipta. ",
};
const OneOf kBeforeGoalNearBreak{
    "Selang MENIT menit babak pertama, kedua tim bermain ngotot. Beberapa peluang mereka hasilkan namun belum "
    "ada gol yang tercipta. ",
    "Kedua tim bermain imbang di selang MENIT menit babak pertama. Beberapa peluang mereka hasilkan namun belum "
    "ada gol yang tercipta. ",
    "Pertandingan berjalan alot di selang MENIT menit babak pertama, kedua tim saling berbalas serangan. Namun "
    "belum ada gol yang tercipta. ",
    "Beberapa peluang mereka hasilkan namun belum ada gol yang bersarang di selang MENIT menit babak pertama. ",
    "Bermain imbang di selang MENIT menit babak pertama, belum ada gol yang tercipta. ",
    "Bermain imbang di selang MENIT menit babak pertama, belum ada gebrakan yang berarti. ",
};
// No MENIT in these: they speak of the whole first half, and the replacement in OpeningLine finds
// nothing to change.
const OneOf kBeforeSecondHalfGoal{
    "Di babak pertama, kedua tim bermain ngotot. Beberapa peluang mereka hasilkan namun belum ada gol yang "
    "tercipta. ",
    "Kedua tim bermain imbang di babak pertama. Beberapa peluang mereka hasilkan namun belum ada gol yang "
    "tercipta. ",
    "Permainan berjalan seru di babak pertama, kedua tim saling berbalas serangan. Namun belum ada gol yang "
    "tercipta. ",
    "Beberapa peluang mereka hasilkan namun belum ada gol yang bersarang di babak pertama. ",
    "Bermain imbang di babak pertama, belum ada gol yang tercipta. ",
};

// WithGoals fills this by position, and the first four members are all strings: changing their
// order here alone would still compile and mix up the teams and the men.
struct Goal {
    std::string team, scorer;
    std::string conceding, beaten;   // the other team, and one of its men
    int minute;
    std::string score;   // with this goal, ours first
};

std::string Tidied(std::string_view words) { return std::string(Utiliti::trimmed(HasilAkhir::Collapsed(words))); }
std::string Paragraph(const GoalProcess::Lines& lines) {
    return std::string(Utiliti::trimmed(Utiliti::listToString(lines, "\n")));
}

// Minutes up to 9 take the early forms, 10 to 40 those of the first half, 41 to 44 those near the
// break, and 46 onwards those of the second half. Minute 45 itself gets the ordinary first-half
// forms.
std::string OpeningLine(int minute) {
    const bool nearBreak = minute > 40 && minute < kHalfTime;
    const OneOf& forms =
        minute <= kLastEarlyMinute ? kBeforeEarlyGoal
        : minute > kHalfTime       ? kBeforeSecondHalfGoal
        : nearBreak                ? kBeforeGoalNearBreak
                                   : kBeforeFirstHalfGoal;
    // The sentence tells of the time before the goal, hence one minute less: a goal in minute 9
    // follows 8 minutes of play. A goal in minute 0 or 1 gives 0, never a negative number.
    return Utiliti::replace(text(forms), "MENIT", text(std::max(minute - 1, 0)));
}

std::string HowItWasScored(const Goal& g) {
    switch (HasilAkhir::rand(3)) {
    case 0:
        return text("Memanfaatkan sebuah sepak pojok, tendangan cepat ", g.scorer, " mengarah ke pojok kanan gawang ",
                    g.conceding, ". ");
    case 1: return text(adverbLewat, " tendangan keras ", adverbKaki, g.scorer, ". ");
    default:
        return text(
            g.scorer, " yang tak terkawal dengan sempurna melesatkan tendangan menukik ke gawang ", g.conceding, ". ");
    }
}

std::string FirstGoal(const Goal& g) {
    // Up to minute 9 the goal has "already" fallen (sudah), from 10 to 29 it has "just" fallen
    // (baru), and from 30 on it falls "at last" (akhirnya).
    const char* when = g.minute <= kLastEarlyMinute ? " sudah " : g.minute < 30 ? " baru " : " akhirnya ";
    return text(g.team, when, " membuka skor di menit-", g.minute, ". ", HowItWasScored(g));
}

std::string CoachUrges(const Goal& g) {
    const std::string urging = text(adverbPelatih, adverbTim, g.team, adverbDesak, adverbPenyerang, adverbAgarAgresif);
    return HasilAkhir::rand(4) % 2 == 0 ? text(urging, adverbAkibat, adverbKebobolan, g.score) : urging;
}

/// The team of the goal before has scored again.
std::string FurtherGoal(const Goal& g) {
    // Values 0 and 1 are worded here, and every other one goes to ClassNarrationGoal. The first
    // form names just the conceding team and the minute, so the scorer is not mentioned in it.
    switch (HasilAkhir::rand(5)) {
    case 0:
        return text(adverbAkhirnya, g.conceding, adverbSedangGalau, adverbGoalKedua, " tim ", g.conceding, " dimenit ",
                    g.minute, ". ");
    case 1:  return CoachUrges(g);
    default: return ClassNarrationGoal::GetGoalTambahan(g.team, g.conceding, g.scorer, g.beaten, g.minute);
    }
}

/// Near the end the time that is left, as long as there is any.
std::string MinuteTail(int minute) {
    const int left = kFullTime - minute;
    // Minute 76 leaves 14 and is told as time remaining; minute 75 leaves 15 and is told as the
    // minute itself. Stoppage time such as 92 gives -2 and also falls back to the minute.
    return left > 14 || left < 0 ? text(" di menit ke-", minute, ".") : text(" disisa waktu ", left, " menit ini.");
}

std::string Reply(const Goal& g) {
    // Chosen whenever the scoring team differs from that of the goal before, so it need not be an
    // equaliser: it also tells the goal that turns 3-0 into 3-1.
    switch (HasilAkhir::rand(5)) {
    case 0:
        return text(adverbAkhirnya, adverbStrategi, "tim ", g.team, adverbStrategiBerjalan, adverbGoalPunTerbalaskan,
                    g.score, " lewat tendangan ", g.scorer, ".");
    case 1:
        return text(adverbAkibatKetertinggalan, " tim ", g.team, adverbSiapkanStrategi, adverbGoalPunTerbalaskan,
                    MinuteTail(g.minute));
    case 2:
        return text(adverbAkibatKetertinggalan, g.scorer, adverbBerlaga, adverbBak, NamaPemainDunia,
                    adverbGoalPunTerbalaskan, MinuteTail(g.minute));
    default: return ClassNarrationGoal::GetGoalGantian(g.team, g.conceding, g.scorer, g.beaten, g.minute);
    }
}

/// The middle lines between two minutes, each with its line break. With a `menitNext` below 1, all after the first.
std::string GetSelipan(const GoalProcess& match, int menit, int menitNext) {
    // Lines are matched to minutes from the end: with 5 lines and 3 minutes, stale is 2 and the
    // first minute belongs to the third line. There must be at least as many lines as minutes,
    // since the unsigned difference would wrap around otherwise.
    const size_t stale = match.scenarioMiddle.size() - match.scenarioMiddleTime.size();   // of earlier narrations
    std::string lines;
    for (size_t i = 0; i < match.scenarioMiddleTime.size(); ++i) {
        const int minute = Utiliti::parseInt(match.scenarioMiddleTime[i]);
        // Both limits are exclusive: a line from the very minute of either goal is left out.
        if (minute > menit && (menitNext < 1 || minute < menitNext)) lines += match.scenarioMiddle[stale + i] + "\n";
    }
    return lines;
}

/// What else happened between a goal and the next, or the end.
std::string PlayAfterGoal(const GoalProcess& match, size_t goal) {
    // 0 tells GetSelipan that there is no next goal. A next goal in minute 0 is therefore raised
    // to 1, or it would be taken for an open end.
    const int next = goal + 1 < match.allGoal.size() ? std::max(match.allGoal[goal + 1].menit, 1) : 0;
    const std::string lines = GetSelipan(match, match.allGoal[goal].menit, next);
    // The line break is added only when there are lines, so a quiet spell leaves no blank
    // paragraph.
    return lines.empty() ? "" : text("\n", Utiliti::trimmed(lines));
}

// Goals are told in the order of allGoal, and each is worded by comparing it with the one before.
// Two goals of ours and then one of theirs give FirstGoal, FurtherGoal with 2-0 and Reply with
// 2-1.
std::string WithGoals(const GoalProcess& match) {
    HasilAkhir::Score score{};
    std::string told;
    for (size_t i = 0; i < match.allGoal.size(); ++i) {
        const ClassGoal& entry = match.allGoal[i];
        // Counted before the Goal is built, because its score has to include this goal. Teams are
        // told apart by name, and whatever is not allTeam[0] counts for the opponents.
        ++score[entry.teamVal == match.allTeam[0] ? 0 : 1];
        const std::string conceding = GoalGenerator::getTeamLawanName(match.allTeam, entry.teamVal);
        const Goal goal{entry.teamVal, entry.pemain,
                        conceding,     GoalGenerator::getNamaPemainOther(match, conceding),
                        entry.menit,   text(score[0], "-", score[1])};
        if (i == 0) {
            told = text(OpeningLine(goal.minute), "\n", Tidied(FirstGoal(goal)));
        } else {
            const bool again = goal.team == match.allGoal[i - 1].teamVal;
            told += text("\n", HasilAkhir::Collapsed(again ? FurtherGoal(goal) : Reply(goal)), PlayAfterGoal(match, i));
        }
    }
    const std::string result = HasilAkhir::hasilAkhir(match.allTeam, score);
    // With a single goal the middle lines are not sorted by minute: all of them follow in one
    // paragraph, and the result gets a line of its own.
    if (match.allGoal.size() == 1) return text(told, "\n", Paragraph(match.scenarioMiddle), "\n", Tidied(result));
    return told + HasilAkhir::Collapsed(result);
}

std::string Goalless(const GoalProcess& match) {
    // Without a goal there is nothing to divide the match by, so the whole scenario is told in one
    // piece, followed by the 0-0.
    return text(Paragraph(match.scenarioAll), "\n", Tidied(HasilAkhir::hasilAkhir(match.allTeam, {0, 0})));
}
}   // namespace story
}   // namespace

void GoalGenerator::generateNarasi(GoalProcess& match) {
    // This comes first, before the goals and scenario lists of the match are read for the story.
    ClassNarration::generateNarration(match);
    // The pieces from PlayAfterGoal and Paragraph are merely trimmed, so the whole story goes
    // through Collapsed once more. Its paragraphs rely on the line breaks surviving that.
    match.narasi = match.allGoal.empty() ? story::Goalless(match) : HasilAkhir::Collapsed(story::WithGoals(match));
}

std::string GoalGenerator::getTeamLawanName(const std::array<std::string, 2>& allTeam, std::string_view team) {
    // A name that is neither of the two gets allTeam[0].
    return allTeam[0] != team ? allTeam[0] : allTeam[1];
}

std::string GoalGenerator::getNamaPemainOther(const GoalProcess& match, std::string_view team) {
    // The 1 added steps over the first man of the list, who is thus never named as a beaten
    // outfield player. Any name other than allTeam[0] selects the opponents' list.
    return GoalProcess::NameAt(
        team == match.allTeam[0] ? match.playerKitaOri : match.playerLawanOri, 1 + HasilAkhir::rand(9));
}

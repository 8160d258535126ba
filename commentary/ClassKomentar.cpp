/*
 * Chooses what the commentator says, as lists of clip names. A typical method returns nothing if
 * ENABLE_SOUND_KOMENTAR is off, takes the next line from its list by a counter of its own, puts
 * player names around it and hands the result to PushKomentarTarselSound with an urgency. The
 * counters live in the one shared instance, so lines rotate across calls. Throw-ins, corners,
 * stadium sounds and whistles skip that last step and return their clips directly.
 */
#include "commentary/ClassKomentar.hpp"

#include "match/engine/InGameState_Script.hpp"

using Phrases = ClassKomentar::Phrases;

namespace {
// Picked by position: 0 for the throw-in, 1 for the corner.
const Phrases arrMomenKhusus{"xverb_lemparan_ke_dalam", "xverb_tendangan_pojok"};
const Phrases arrkomentarKegoalanNew{"Tolvash-Gagal-Oww", "Tolvash-Gagal-Oww-Oww"};
const Phrases arrNasihatKeGoalAn{"nasihat_kita_harus_memberikan_dukungan_pemuda_indonesia", "nasihat_kita_pasti_bisa",
                                 "nasihat_kita_perlu_ketenangan", "nasihat_tidak_akan_mengendurkan_keyakinan_kita"};
const Phrases arrkomentarGagalNew{"Tolvash-Gagal-Permirsa", "Tolvash-Gagal-Oww-Sayang"};
const Phrases arrkomentarGoal{
    "Tolvash-Sukses-Yes-Huh-Tolvash", "Tolvash-Sukses-Owh-Tolvash-Gol", "Tolvash-Sukses-Single"};
const Phrases arrNasihatGoal{"Tolvash-Sukses-Pidato-Berikan", "motivasi_mari_kita_bermimpi_setinggi_langit"};
const Phrases arrMotivasi{
    "motivasi_mari_saudara_sebangsa", "motivasi_mimpi_velmira", "motivasi_dukungan_keluarga_rakyat_indonesia",
    "motivasi_dukungan_doa", "motivasi_ayo_beri_dukungan"};
const Phrases arrClosingKalah{"closing_kalah_1", "closing_kalah_2", "closing_kalah_3"};
const Phrases arrClosingMenang{"closing_menang_1", "closing_menang_2", "closing_menang_3"};
// Order matters: the last line, at 3, is spoken without a team after it.
const Phrases arrInfoSerangan{"info_masih_dikuasai_oleh", "info_serangan_kaki_ke_kaki", "info_serangan_demi_serangan",
                              "info_pertandingan_masih_berjalan_seru"};
// Order matters: the line at 2 comes before the player's name, the others after it.
const Phrases arrKomentarIntercept{
    "xverb_lakukan_sebuah_intercept", "xverb_mampu_mencuri_bola", "xverb_pressing_yang_baik", "xverb_coba_kuasai_bola"};
const Phrases arrKomentarKejarBola{"xverb_coba_kejar_kali_ini"};
const Phrases arrKomentarOperanNew{"xverb_berikan_kepada", "xverb_kepada", "xverb_melihat_rekannya_disana_ada",
                                   "xverb_memberikan_umpan_kepada", "xverb_siapa_rekannya_disana_yang_dituju"};
// Order matters: the lines at 0, 2 and 3 lead up to a name, the others follow one.
// PushKomentarTarselOperAlt holds these positions as numbers.
const Phrases arrkomentarOperanAltNew{
    "xverb_yak_kali_ini_pemain", "xverb_pemain_kali_ini", "xverb_masih_pemain", "xverb_masih_ada", "xverb_lagi",
    "xverb_pemain_kembali"};
const Phrases arrKomentarOperKritis{"xverb_berikan_kepada", "xverb_kepada"};
const Phrases arrkomentarBerbahaya{"warning_berbahaya_berbahaya_pemirsa", "warning_ow_berbahaya_berbahaya_pemirsa"};
const Phrases arrSoundStadionIndonesia{"_gemuruh_indonesia"};
const Phrases arrSoundStadion{"_stadion_1345"};
// Picked by position by the three whistle methods at the end: short, long, moment.
const Phrases arrSoundPrit{"sound_prit_short", "sound_prit_panjang", "sound_prit_momen"};
/// The opponents by level; then our own country, and its nickname.
const Phrases arrNegara{
    "negara_brunei",      "negara_myanmar", "negara_vietnam",   "negara_thailand", "negara_malaysia",
    "negara_timor_leste", "negara_vietnam", "negara_indonesia", "garuda19"};
// Only the first of these clips is followed by a name.
constexpr ClassKomentar::Clip arrOperanMantap[] = {
    ClassKomentar::VERB_SEBUAH_UMPAN_YANG_BAIK_TADI_DIBERIKAN_KEPADA, ClassKomentar::VERB_CANTIK_SEKALI,
    ClassKomentar::INFO_SERANGAN_KAKI_KE_KAKI};

/// From the stream of looks: a match goes the same way whether he speaks or not.
int DrawStart() { return looks.whole(0, 999); }

/// The place whose turn it is among so many; the counter moves on.
size_t TakeTurn(int& counter, size_t places) {
    // -1 stands for a counter not yet started. With 5 places and a draw of 487, the turn is 487 %
    // 5 = 2 and the counter is left at 3. It may be left equal to `places`; the remainder is taken
    // before use, so that wraps to 0, and a list of another length is no problem either. `places`
    // must not be 0.
    if (counter == -1) counter = DrawStart();
    counter %= int(places);
    return size_t(counter++);
}
/// The match can keep him to the first of his alternatives.
size_t Window(size_t places) {
    // A larger variasiKomentator means fewer lines: of 5 places, 1 leaves all 5, 2 leaves the
    // first 2, and 9 would leave none but is raised to 1. Zero and negative values count as 1.
    return std::max<size_t>(places / size_t(std::max(InGameState_Script::variasiKomentator, 1)), 1);
}
// Goes through the whole list, whatever variasiKomentator says. The reference stays good because
// the lists are constants of this file.
const std::string& Next(const Phrases& list, int& counter) { return list[TakeTurn(counter, list.size())]; }
const std::string& NextInWindow(const Phrases& list, int& counter) {
    return list[TakeTurn(counter, Window(list.size()))];
}

// The excited take of a clip has the same key with "_hi" at its end.
std::string Take(const std::string& key, bool excited) { return excited ? key + "_hi" : key; }

/// Nothing for a man without a name.
Phrases Name(std::string_view player, bool excited = false) {
    // An empty list rather than an empty key, so a sentence simply closes up around a missing
    // name.
    return player.empty() ? Phrases() : Phrases{Take(ClassKomentar::getSoundNamaPemain(player), excited)};
}
Phrases joinArray(Phrases first, const Phrases& second) {
    first.insert(first.end(), second.begin(), second.end());
    return first;
}
/// A line with the names that come before and after it.
Phrases Sentence(std::string_view before, const std::string& line, std::string_view after = {}) {
    // Names are asked for in their calm take here, even when the line itself is an excited one.
    return joinArray(joinArray(Name(before), {line}), Name(after));
}
}   // namespace

ClassKomentar& ClassKomentar::getInstance() {
    static ClassKomentar instance;
    return instance;
}

// ---- open play ------------------------------------------------------------------------------------------------------

Phrases ClassKomentar::PushKomentarTarselOper(std::string_view inputPlayer, std::string_view /*owner*/,
                                              std::string_view sasaran) {
    // Leaving this early also keeps the counter and the stream of looks untouched while he is
    // silent.
    if (!ENABLE_SOUND_KOMENTAR) return {};
    const std::string& line = NextInWindow(arrKomentarOperanNew, komentarOperCounter);
    return PushKomentarTarselSound(Urgency::Normal, Sentence(inputPlayer, line, sasaran));
}

Phrases ClassKomentar::PushKomentarTarselOperKritis(std::string_view inputPlayer, std::string_view /*owner*/,
                                                    std::string_view sasaran) {
    if (!ENABLE_SOUND_KOMENTAR) return {};
    // A copy, unlike the reference in PushKomentarTarselOper, because the suffix makes a new key.
    const std::string line = NextInWindow(arrKomentarOperKritis, komentarOperKritisCounter) + "_hi";
    return PushKomentarTarselSound(Urgency::Normal, Sentence(inputPlayer, line, sasaran));
}

Phrases ClassKomentar::PushKomentarTarselOperAlt(std::string_view inputPlayer) {
    if (!ENABLE_SOUND_KOMENTAR) return {};
    const size_t turn = TakeTurn(komentarOperAltCounter, arrkomentarOperanAltNew.size());
    const std::string& line = arrkomentarOperanAltNew[turn];
    // Turn 3 gives "xverb_masih_ada" and then the name; turn 4 gives the name and then
    // "xverb_lagi".
    const bool nameFollows = turn == 0 || turn == 2 || turn == 3;
    return PushKomentarTarselSound(
        Urgency::Normal, nameFollows ? Sentence({}, line, inputPlayer) : Sentence(inputPlayer, line));
}

Phrases ClassKomentar::PushKomentarTarselSuksesOper(std::string_view inputPlayer, std::string_view /*owner*/,
                                                    std::string_view sasaran) {
    if (!ENABLE_SOUND_KOMENTAR) return {};
    // Here 0 also counts as not started. TakeTurn leaves the counter at 1 or more, so the rotation
    // itself does not bring a new draw.
    if (komentarSuksesOperCounter == 0) komentarSuksesOperCounter = DrawStart();
    const size_t turn = TakeTurn(komentarSuksesOperCounter, Window(std::size(arrOperanMantap)));
    // Without a target the praise goes to the player himself.
    const std::string_view receiver = sasaran.empty() ? inputPlayer : sasaran;
    return PushKomentarTarselSound(
        Urgency::Normal, Sentence({}, getSound(arrOperanMantap[turn]), turn == 0 ? receiver : ""));
}

Phrases ClassKomentar::PushKomentarTarselIntercept(std::string_view inputPlayer, bool kritis) {
    if (!ENABLE_SOUND_KOMENTAR) return {};
    // The full list is used, since the test for turn 2 below relies on positions in it.
    const size_t turn = TakeTurn(komentarInterceptCounter, arrKomentarIntercept.size());
    const std::string line = Take(arrKomentarIntercept[turn], kritis);
    return PushKomentarTarselSound(
        Urgency::Normal, turn == 2 ? Sentence({}, line, inputPlayer) : Sentence(inputPlayer, line));
}

Phrases ClassKomentar::PushKomentarTarselKejarBola(std::string_view inputPlayer, bool kritis) {
    if (!ENABLE_SOUND_KOMENTAR) return {};
    const std::string line = Take(Next(arrKomentarKejarBola, komentarKejarBolaCounter), kritis);
    return PushKomentarTarselSound(Urgency::Normal, Sentence(inputPlayer, line));
}

Phrases ClassKomentar::PushKomentarTarselNamaPemain(std::string_view inputPlayer, bool kritis) {
    if (!ENABLE_SOUND_KOMENTAR) return {};
    // Without a player the list handed over is empty.
    return PushKomentarTarselSound(Urgency::Normal, Name(inputPlayer, kritis));
}

Phrases ClassKomentar::PushKomentarTarselInfoSerangan(bool kritis, bool kita, int level) {
    if (!ENABLE_SOUND_KOMENTAR) return {};
    const size_t turn = TakeTurn(InfoSeranganCounter, Window(arrInfoSerangan.size()));
    Phrases list{Take(arrInfoSerangan[turn], kritis)};
    const bool namesTeam = turn != 3;
    // Draws 0 to 29 of 0 to 99 name the country, so about 30 in 100; the rest use the nickname.
    // For the opponent, level 2 gives "negara_vietnam". A negative level turns into a huge
    // unsigned number, fails the bound and leaves the team out, like one past the end.
    if (namesTeam && kita) list.push_back(looks.whole(0, 99) < 30 ? "negara_indonesia" : "garuda19");
    else if (namesTeam && size_t(level) < arrNegara.size()) list.push_back(arrNegara[size_t(level)]);
    return PushKomentarTarselSound(Urgency::Normal, std::move(list));
}

Phrases ClassKomentar::PushKomentarTarselBerbahaya(bool onShoot) {
    if (!ENABLE_SOUND_KOMENTAR) return {};
    // A shot always gets the second line. The counter then stands at 2, so the next warning
    // without a shot wraps to the first.
    if (onShoot) komentarBerbahayaCounter = 1;
    return PushKomentarTarselSound(Urgency::Urgent, {Next(arrkomentarBerbahaya, komentarBerbahayaCounter)});
}

Phrases ClassKomentar::PushKomentarTarselGagal(bool afterShoot) {
    if (!ENABLE_SOUND_KOMENTAR) return {};
    // Without a shot before it, the first line is forced and no random start is drawn. The counter
    // is left at 1, so a miss after a shot goes on from there, if the window is wide enough.
    if (!afterShoot) komentarGagalCounter = 0;
    return PushKomentarTarselSound(Urgency::Urgent, {NextInWindow(arrkomentarGagalNew, komentarGagalCounter)});
}

// ---- stoppages ------------------------------------------------------------------------------------------------------

Phrases ClassKomentar::PushKomentarTarselGoal() {
    if (!ENABLE_SOUND_KOMENTAR) return {};
    // Two clips with separate counters: the cry keeps to the window, the words after it use their
    // whole list. With all 3 cries and 2 endings, six goals pass before a pair returns. Braces
    // evaluate from left to right, which fixes the order of any first draws.
    return PushKomentarTarselSound(
        Urgency::Urgent,
        {NextInWindow(arrkomentarGoal, komentarGoalCounter), Next(arrNasihatGoal, nasihatGoalCounter)});
}

Phrases ClassKomentar::PushKomentarTarselKeGoalAn() {
    if (!ENABLE_SOUND_KOMENTAR) return {};
    // Built like the goal, but the third clip is the same each time.
    return PushKomentarTarselSound(
        Urgency::Urgent,
        {NextInWindow(arrkomentarKegoalanNew, komentarKegoalanCounter),
         Next(arrNasihatKeGoalAn, nasihatKeGoalAnCounter), "motivasi_mari_kita_bermimpi_setinggi_langit"});
}

Phrases ClassKomentar::PushKomentarTarselLemparanDalam() {
    // The clip is only returned, not passed to PushKomentarTarselSound; the corner below does the
    // same.
    return ENABLE_SOUND_KOMENTAR ? Phrases{arrMomenKhusus[0]} : Phrases();
}
Phrases ClassKomentar::PushKomentarTarselTendanganPojok() {
    return ENABLE_SOUND_KOMENTAR ? Phrases{arrMomenKhusus[1]} : Phrases();
}

Phrases ClassKomentar::PushKomentarTarselMotivasi() {
    if (!ENABLE_SOUND_KOMENTAR) return {};
    return PushKomentarTarselSound(Urgency::Normal, {NextInWindow(arrMotivasi, motivasiCounter)});
}

Phrases ClassKomentar::PushKomentarTarselClosingMenang() {
    if (!ENABLE_SOUND_KOMENTAR) return {};
    // All three closings take their turn, whatever variasiKomentator says; the same holds after a
    // defeat.
    return PushKomentarTarselSound(Urgency::Urgent, {Next(arrClosingMenang, closingMenangCounter)});
}

Phrases ClassKomentar::PushKomentarTarselClosingKalah() {
    if (!ENABLE_SOUND_KOMENTAR) return {};
    return PushKomentarTarselSound(Urgency::Urgent, {Next(arrClosingKalah, closingKalahCounter)});
}

// ---- stands and whistles --------------------------------------------------------------------------------------------

Phrases ClassKomentar::PushSoundStadionIndonesia() { return arrSoundStadionIndonesia; }
// The sounds of this section do not ask ENABLE_SOUND_KOMENTAR, so they are returned even when the
// commentator is off.
Phrases ClassKomentar::PushSoundStadionAlt() { return {Next(arrSoundStadion, soundStadionCounter)}; }
Phrases ClassKomentar::PushSoundPritPendek() { return {arrSoundPrit[0]}; }
Phrases ClassKomentar::PushSoundPritPanjang() { return {arrSoundPrit[1]}; }
Phrases ClassKomentar::PushSoundPritMomen() { return {arrSoundPrit[2]}; }

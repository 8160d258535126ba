// The commentator's clips by number and by name.
#include "app/commentary_phrases.hpp"
#include "commentary/ClassKomentar.hpp"
#include "core/MyLogger.hpp"
#include "core/Utiliti.hpp"

// The spelling is part of each key: ver_berikan_kepada and verb_berikan_kepada are two entries,
// and some keep capitals that AsClipKey would fold to lower case.
const ClassKomentar::Phrases ClassKomentar::arrKomentarTolvashAlias{
    "ver_berikan_kepada",
    "verb_berikan_kepada",
    "verb_siapa_rekannya_disana_yang_dituju",
    "verb_memberikan_umpan_kepada",
    "verb_PEMAIN_0_melihat_rekannya_ada_siapa_PEMAIN_1",
    "verb_PEMAIN_kepada_PEMAIN_2",
    "verb_ow_umpan_yang_sangat_cantik",
    "verb_masih_ada_PEMAIN",
    "verb_coba_kuasai_bola",
    "nasihat_dukungan_keluarga_rakyat_indonesia",
    "nasihat_kita_pasti_bisa",
    "nasihat_mari_kita_bermimpi_setinggi_langit",
    "nasihat_mari_saudara_sebangsa",
    "nasihat_mimpi_velmira",
    "nasihat_kita_perlu_ketenangan",
    "verb_PEMAIN_membuka_harapan_indonesia",
    "indonesia",
    "vietnam",
    "hi_vietnam",
    "info_pertandingan_masih_berjalan_seru",
    "info_serangan_kaki_ke_kaki",
    "verb_lemparan_ke_dalam",
    "verb_masih_dikuasai_oleh",
    "verb_tolvash",
    "verb_tolvash_ow_ow",
    "verb_apa_yang_terjadi_tendangan_langsung_ow",
    "verb_tendangan_langsung",
    "verb_ow_berbahaya_berbahaya_pemirsa",
    "verb_langsung_ke_depan_tidak_offset_berbahaya",
    "verb_coba_kejar_kali_ini",
    "verb_PEMAIN_mampu_mencuri_bola",
    "verb_PEMAIN_melakukan_sebuah_intercept",
    "verb_serangan_demi_serangan_TEAM_INA",
    "verb_coba_dilakukan_serangan2_kali_ini_oleh",
    "verb_coba_lewati_satu_pemain",
    "verb_peluang_untuk",
    "verb_peluang_lagi_untuk_indonesia",
    "verb_maksudnya_tadi_kepada",
    "verb_melebar_ke_sebelah_kanan",
    "verb_masih_melebar_tadi_sebuah_tendangan_dari_PEMAIN",
    "verb_masih_melebar_tadi",
    "verb_gagal_sayang_sekali_pemirsa",
    "_stadion_1345",
    "verb_oow",
    "verb_peluang_lagi_momen_lagi_kali_ini_dari_pemain",
    "verb_lagi",
    "nasihat_kita_harus_memberikan_dukungan_pemuda_indonesia",
    "nasihat_kita_berharap_bisa_berikan_terbaik",
    "verb_masih_berduel_dia_masih_bisa_dikuasai_tadi",
    "verb_pressing_yang_baik_dari_pemain",
    "verb_pemain_melihat_rekannya_disana_ada_pemain",
    "verb_tolvash_2",
    "nasihat_tidak_akan_mengendurkan_keyakinan_kita",
    "verb_sebuah_umpan_yang_baik_tadi_diberikan_kepada",
    "verb_aw_berbahaya",
    "verb_cantik_sekali",
    "verb_masih_pemain",
    "verb_pemain_kali_ini",
    "verb_pemain_kembali",
    "verb_yak_kali_ini_pemain",
    "verb_pemain_apakah_mampu_dihadang",
    "verb_pemain_kepada_pemain_normal"};

// The position is the index that PlayNamaPemain takes, from 0 to 13, so a man put in the middle
// shifts all those after him. His name must turn into his clip's key once AsClipKey has changed
// its blanks.
const ClassKomentar::Phrases ClassKomentar::arrPemainKita{
    "Raka Wiratama",     "Dimas Sasmita",    "Gilang Pranawa", "Yoga Mahardika", "Fajar Lesmana",
    "Bayu Kertajaya",    "Rendi Suhanda",    "Arif Wicaksana", "Tegar Nugraha",  "Ilham Setiaji",
    "Satria Danurwenda", "Bagas Wiranegara", "Damar Kusumaji", "Panji Sukmaraga"};

// The enum Clip is built from the same list, so the number of a clip is also its row here. Both
// follow together when the list changes, but numbers kept elsewhere would then mean other clips.
constexpr std::string_view kClipNames[] = {
#define CLIP(NAME) #NAME,
#include "commentary/clip_constants.inc"
#undef CLIP
};

/// A squad is a list with commas: its names keep the blank that follows one.
static std::string AsClipKey(std::string_view name) {
    // Trimming has to come before the blanks are replaced: " Ab Cd" gives "ab_cd", where the other
    // order would give "_ab_cd". A finished key passes through unchanged.
    return Utiliti::replace(Utiliti::ToLowerCase(Utiliti::trimmed(name)), " ", "_");
}

std::string ClassKomentar::getSound(int constant) {
    // The cast makes a negative number huge, so this one comparison guards both ends: -1 fails
    // just as the number after the last row does.
    if (size_t(constant) < std::size(kClipNames)) return AsClipKey(kClipNames[constant]);
    MyLogger::LogError(text("no clip has the number ", constant));
    return "";
}

// Takes a plain name or a finished key alike, so "A B" and "a_b" both give "pemain_a_b".
// PlayNamaPemain relies on this when it passes in what getSound returned.
std::string ClassKomentar::getSoundNamaPemain(std::string_view name) { return "pemain_" + AsClipKey(name); }
std::string ClassKomentar::getSoundNamaNegara(std::string_view name) { return "negara_" + AsClipKey(name); }

// The order of the list is the order of the sentence: the passer, the words for the pass, the
// receiver.
std::vector<SoundPtr> ClassKomentar::PlayNamaPemain(int index) {
    if (!ENABLE_SOUND_KOMENTAR) return {};
    // An index outside the line-up, negative ones included, makes at() throw std::out_of_range.
    // While the commentary is off the index is not looked at.
    return {CommentaryPhrase(AsClipKey(arrPemainKita.at(size_t(index)))),
            CommentaryPhrase(getSound(VER_BERIKAN_KEPADA)),
            CommentaryPhrase(getSoundNamaPemain(getSound(SATRIA_DANURWENDA)))};
}

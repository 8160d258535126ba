/*
 * Keeps the celebration clips as an option family and picks the clip for a scored or a missed
 * attempt. Load decides whether several rows may be on; ApplyToGame copies the chosen rows to
 * listAktif and draws the two clips of grief. getAnimasiSukses draws anew from listAktif on each
 * call, while the clips of grief stay until the next ApplyToGame.
 */
#include "cosmetics/CelebrationManager_Script.hpp"

#include <array>

#include "app/AudioManager_Script.hpp"
#include "modes/InGameExtended.hpp"

static auto celebrationsExposed =
    ExposeFamily<CelebrationManager_Script>("CelebrationManager_Script", "popupCelebration").HANDLER(Klik_Tester_Dance);

/// Clip, price, label.
constexpr OptionEntry kCelebrations[] = {
    {"mx_celebrate_semangat2", 0, "Keep Spirit - Mode"},
    {"3D_yess", 0, "Yes - Mode!"},
    {"victory", 0, "Im Strong - Mode"},
    {"sujud_new", 0, "Pray Mode 1"},
    {"praying_2020_standard", 0, "Pray Mode 2"},
    {"clapping_4", 0, "Hand Clap Big"},
    {"clapping_2", 0, "Hand Clap"},
    {"gaya_tough", 0, "Tough Style"},
    {"salute", 0, "Respect! - Mode"},
    {"kalah_marah", 0, "Yes 2 - Mode"},
    {"mx_celebrate_front_flip_jauh", 0, "Front Flip Style"},
    {"nmu_jumping_jacks", 0, "Jump-Jump"},
    {"atraksi_cartwheel", 0, "Cartwheel"},
    {"mx_kick_cool", 0, "Stylish"},
    {"nmu_victory", 0, "Deep Yess"},
    {"mx2_atraksi_backflip_v2", 0, "BackFlip"},
    {"action_moonwalk", 0, "Moon Walker"},
    {"action_taichi", 0, "Kungfu Style"},
};

/// After a miss, the more common ones more than once; after a lost challenge.
constexpr std::array animasiGagal{
    "nyesel_gol_gagal", "iddle_defeat",          "iddle_kneel",           "kalah_marah",        "kalah_marah",
    "kalah_marah",      "mx_celeb_nyesel_geram", "mx_celeb_nyesel_geram", "duduk_lemas_bersila"};
constexpr std::array animasiGagalEnd{"ekspresi_gagal", "duduk_lemas_merenung", "iddle_kneel", "duduk_lemas_santai"};

// firstChoice names rows by their place in the table, alwaysOwned by their clip, so moving a row
// affects the first choice alone.
CelebrationManager_Script::CelebrationManager_Script()
    : OptionFamily({.table = "CELEBRATION_",
                    .rowName = "celebration",
                    .entries = kCelebrations,
                    .firstChoice = "0-1",
                    .alwaysOwned = "mx_celebrate_semangat2;3D_yess;sujud_new;praying_2020_standard;clapping_4"}) {}

void CelebrationManager_Script::Load(int gameId) {
    const auto* modes = InGameExtended::instance.get();
    // Without a modes object it counts as no challenge, and several rows may be on.
    modeMulti = !modes || !modes->isOnChallenge();
    OptionFamily::Load(gameId);
}

void CelebrationManager_Script::ApplyToGame() {
    OptionFamily::ApplyToGame();
    listAktif = mapActiveData;
    // One draw serves both clips: pose 6 gives "mx_celeb_nyesel_geram" and, as 6 % 4 = 2,
    // "iddle_kneel".
    const auto pose = size_t(looks.whole(0, int(animasiGagal.size()) - 1));
    challengeAnimasiGagal = animasiGagal[pose];
    challengeAnimasiResultGagalEnd = animasiGagalEnd[pose % animasiGagalEnd.size()];
}

void CelebrationManager_Script::Toggle(int index) {
    OptionFamily::Toggle(index);
    AudioManager_Script::instance->PlayAudioKlik();
}

// With no row chosen, any of the table may come. Otherwise a draw from 0 to 99 is reduced to the
// count: with three rows, 50 % 3 = 2 takes the third.
std::string CelebrationManager_Script::getAnimasiSukses() const {
    const int row =
        listAktif.empty() ? looks.whole(0, Rows() - 1) : listAktif[size_t(looks.whole(0, 99)) % listAktif.size()];
    return std::string(Entry(row).content);
}

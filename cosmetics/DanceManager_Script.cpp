/*
 * Chooses the clip that each team dances after a goal, and offers the dances as a family of rows,
 * some of them priced. For the user's team ApplyToGame steps through the chosen rows and leaves
 * the clip in selectedDanceAnimasi_v2. For the computer's team getDanceAnimasiLawan draws from the
 * clips tied to its id and holds the draw while the same goal is celebrated. A tap during a goal
 * goes through Toggle to ShowOnPitch, which overwrites the clip in force and gives it to the
 * dancers.
 */
#include "cosmetics/DanceManager_Script.hpp"

#include "app/AudioManager_Script.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/Camera_Script.hpp"

static auto dancesExposed =
    ExposeFamily<DanceManager_Script>("DanceManager_Script", "popupDance")
        .FIELD(selectedDanceAnimasi_v2)
        .HANDLER(Klik_Tester_Dance);

namespace {

/// Clip, price, label. Who buys one of two rows with the same clip owns both.
constexpr OptionEntry kDances[] = {
    {"capoeira_macaco", 0, "Capoeira Dance"},
    {"nuw_dance_samba_2", 0, "Samba Dance"},
    {"dance_hakka", 9000, "Haka Dance"},
    {"sujud_new", 0, "Praying 1"},
    {"praying_2020_standard", 0, "Praying 2"},
    {"12_04_oke_taichi", 9000, "Taichi Master"},
    {"94_13_oke_hindi_dance", 9000, "India Dance"},
    {"capoeira_martelo", 9000, "Capoeira Dance 2"},
    {"mx_dance_samba_dangdut", 8000, "Samba Dangdut"},
    {"shopping_cart", 9000, "Shopping Dance"},
    {"mx_dance_breakdance_gaya", 4000, "Super Dance 1"},
    {"capoeira_kick2", 8000, "Power Dance 1"},
    {"celeb_dance_marvo", 6000, "Marvo Dance"},
    {"mx_dance_chicken", 8000, "Chicken Dance"},
    {"celeb_dance_despacito", 7000, "Happy Dance"},
    {"celeb_dance_menang_jantan", 6000, "Super Dance 2"},
    {"mx_dance_silly_hadrik_molten", 8000, "Asyik Dance"},
    {"celeb_dance_kpop2", 9000, "Maju Mundur Cantik"},
    {"celeb_dance_keren", 9000, "Win Dance"},
    {"celeb_dance_minang", 8000, "Minang Dance"},
    {"mx_dance_breakdance_gaya", 8000, "Swing Breakdance"},
    {"capoeira_kick_putar", 8000, "Circlo Capoeira"},
    {"celeb_dance_menang_jantan", 9000, "Super KPOP"},
    {"capoeira_kick", 7000, "Capoeira Kick"},
    {"breakdance_freeze", 7000, "Super Dance 3"},
    {"breakdance_northern_combo", 8000, "Super Power Dance"},
    {"breakdance_ending_cool", 8000, "Super Dance 4"},
    {"breakdance_flair", 9000, "Power Circle Swing"},
    {"mxn_dangdut", 8000, "Simple Dangdut"},
};

constexpr int64_t kDancePickHolds_ms = 6000;

using DanceClips = std::vector<std::string_view>;
const DanceClips arrBreakdanceLawan{"breakdance_swing", "mx_dance_chicken", "breakdance_freeze", "mxn_dangdut"};

/// The first line that fits decides.
DanceClips DancesOfTeam(int team) {
    if (team == 121) return {"capoeira_kick", "nuw_dance_samba_2"};
    if (team == 122 || team == 143) return {"celeb_dance_despacito"};
    if (team == 119) return {"dance_hakka", "breakdance_ending_cool"};
    if (team == 140 || team == 176) return {"celeb_dance_kpop2", "breakdance_ending_cool", "shopping_cart"};
    if (team == 102 || team == 103) return {"capoeira_martelo"};
    if (Utiliti::isInIslamTeam(team)) return {"sujud_new", "praying_2020_standard"};
    if (team == 141 || team == 153 || team == 154) return {"94_13_oke_hindi_dance", "celeb_dance_minang"};
    if (team == 152 || team == 178 || team == 151) return {"12_04_oke_taichi", "celeb_dance_menang_jantan"};
    // Reached by teams that no list above names; those outside Europe and America share the common
    // clips, the others get the four below.
    if (!Utiliti::isInEropaTeam(team) && !Utiliti::isInAmericaStatesTeam(team)) return arrBreakdanceLawan;
    return {"dance_hakka", "celeb_dance_marvo", "praying_2020_standard", "breakdance_ending_cool"};
}

/// Empty for a country without one.
std::string_view DanceOfCountry(const std::string& country) {
    // An empty country leaves here, before the continent tests are asked about it.
    if (country.empty()) return {};
    if (country == "BR") return "capoeira_kick";
    if (country == "AR" || country == "MX") return "celeb_dance_despacito";
    if (country == "JP") return "dance_hakka";
    if (country == "KR" || country == "KP") return "breakdance_ending_cool";
    if (country == "TH") return "capoeira_martelo";
    if (country == "IN" || country == "PK" || country == "BD") return "94_13_oke_hindi_dance";
    return Utiliti::isInEropa(country) || Utiliti::isInAmericaStates(country) ? "dance_hakka" : "";
}

// The list must hold at least one clip, or the upper bound would be -1. The result may outlive a
// temporary list, since it points at the literal and not into the list.
std::string_view AnyDanceOf(const DanceClips& clips) { return clips[size_t(looks.whole(0, int(clips.size()) - 1))]; }

bool IsFreshDancePick(int64_t picked_ms) {
    // 0 stands for no pick yet. A pick at 10000 ms holds up to 15999 and has run out at 16000.
    return picked_ms != 0 && Utiliti::GetTimeMillis() - picked_ms < kDancePickHolds_ms;
}

}   // namespace

DanceManager_Script::DanceManager_Script()
    : OptionFamily({.table = "DANCE_",
                    .rowName = "dance",
                    .entries = kDances,
                    .firstChoice = "0-3-4",
                    .alwaysOwned = "capoeira_macaco;nuw_dance_samba_2"}) {}

void DanceManager_Script::ApplyToGame() {
    OptionFamily::ApplyToGame();
    const int count = int(mapActiveData.size());
    int& turn = selectedDanceAnimasiIndex;
    // turn refers to the member, so the count goes on from call to call; -1 asks for a random
    // start.
    if (count > 0) turn = turn == -1 ? looks.whole(0, count - 1) : turn + 1;
    // turn can grow past the count, and the count can shrink, so the remainder keeps it in range.
    // With rows 0, 3 and 4 chosen, turn 2 gives row 4 and turn 3 gives row 0 again.
    selectedDanceAnimasi_v2 = Entry(count > 0 ? mapActiveData[size_t(turn % count)] : AnyChosenRow()).content;
}

void DanceManager_Script::Toggle(int index) {
    OptionFamily::Toggle(index);
    AudioManager_Script::instance->PlayAudioKlik();
    if (InGameState_Script::instance->state == InGameState::GOAL) ShowOnPitch(Entry(index).content);
}

void DanceManager_Script::ShowOnPitch(std::string_view clip) {
    const InGameState_Script& match = *InGameState_Script::instance;
    const bool theirGoal = match.startedByKitaKegolan;
    // Each dancer asks for his team's clip in every frame: he would go back to the old one.
    (theirGoal ? selectedDanceAnimasiLawanNew : selectedDanceAnimasi_v2) = clip;
    // Just the men who are celebrating change their clip; the rest of the team keep what they do.
    for (const auto& man : theirGoal ? match.oponentsScript : match.playersScript)
        if (man->state == Player_State::GOL_CELEBRATE) man->PlayAnimator_Custom(clip);
    Camera_Script::instance->isReplayGoalDance_Focus = true;
    Camera_Script::instance->isReplayGoalDance_FocusStart = 0;
}

const std::string& DanceManager_Script::getDanceAnimasiLawan() {
    const int minute = ScorerTimeHUD::instance->minutes;
    // minutesScorerLast starts at 0, so without the test for a first pick a goal in minute 0 would
    // pass for one already answered and keep the default clip.
    const bool sameGoal = pilihanDanceLawanLast != 0 && minute == minutesScorerLast;
    // Two tests, because either alone can end too soon: the minute may turn during a dance, and a
    // dance may last over 6 s within one minute. A pick made late in minute 12 thus holds in
    // minute 13 until its 6 s are over.
    if (sameGoal || IsFreshDancePick(pilihanDanceLawanLast)) return selectedDanceAnimasiLawanNew;
    minutesScorerLast = minute;
    pilihanDanceLawanLast = Utiliti::GetTimeMillis();
    return selectedDanceAnimasiLawanNew = AnyDanceOf(DancesOfTeam(ClassRuntime::instance->teamLawanId));
}

std::string_view DanceManager_Script::getDanceAnimasiSendiri() {
    if (IsFreshDancePick(pilihanDanceKitaLast)) return "breakdance_swing";
    // A country with its own dance leaves before a time is noted: "BR" gets "capoeira_kick"
    // without a draw.
    if (const std::string_view own = DanceOfCountry(store().getCountry()); !own.empty()) return own;
    pilihanDanceKitaLast = Utiliti::GetTimeMillis();
    return AnyDanceOf(arrBreakdanceLawan);
}

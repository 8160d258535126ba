// The men on the places of a challenge's level.
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/ChallengeLevel_Script.hpp"
#include "modes/InGameExtended.hpp"

// Puts the men of both teams on the pitch, either on the places of a challenge's level or at
// random around the middle, and finds the man nearest the ball. For a challenge the old flags are
// wiped, the level is loaded, and each man is matched to a place by using his number as the index.
static auto challengePlacesExposed =
    Exposed<InGameExtended>("InGameExtended")
        .FIELD(parentCornerKick_OnLokasiKita)
        .FIELD(parentCornerKick_OnLokasiLawan)
        .FIELD(challengeTitikPassBola)
        .FIELD(challengeTitikPengumpan)
        .FIELD(challengeTitikPemain)
        .FIELD(challengeTitikPutih)
        .FIELD(challengeTitikPemainFreekick)
        .FIELD(challengeTitikBlockerFreekick)
        .FIELD(challengePosisiInitialKita)
        .FIELD(challengePosisiInitialLawan)
        .FIELD(sasaranKickGawangKita_Pinalti_Lv1)
        .FIELD(sasaranKickGawangKita_Pinalti_Lv2)
        .FIELD(sasaranKickGawangKita_Pinalti_Lv3)
        .FIELD(sasaranKickGawangKita_Pinalti_Lv4)
        .FIELD(sasaranKickGawangKita_Pinalti_Lv5);

/// On the place that has his number. False when there is none: he is somewhere in midfield then.
static bool PutOnOwnPlace(Player_Script& man, const std::vector<Ref<ChallengePosisi>>& places) {
    // A negative number turns into a huge one in the cast, so one comparison guards both ends.
    // With 5 places, number 4 gets the last one, while 5 and -1 go to midfield.
    if (size_t(man.no) < places.size()) {
        places[size_t(man.no)]->Put(man);
        return true;
    }
    man.object().place({float(chance.whole(-20, 19)), kStandingHeight, float(chance.whole(-10, 9))});
    return false;
}

void InGameExtended::PlaceChallengePlayerKitaAndLawan() {
    inGame->ForEachMan([](Player_Script& man) {
        man.isOnChallengeAksi = man.isPlayerTotalOff = false;
        man.isOnChallengeAksiTarget = nullptr;
    });
    ChallengeLevel_Script& level = *challengePosisiFormasi;
    level.Load();

    for (const auto& man : inGame->playersScript) {
        // The passer is known by his number, not by his reference, and this loop leaves him where
        // he is.
        const bool passes = challengePengumpan && challengePengumpan->no == man->no;
        // Without places for this team nobody is moved; the random spots are only for men whose
        // number lies beyond a list that has entries.
        if (level.posisiKitaArr.empty() || passes) continue;
        // Only a man without a place changes state here, whereas each opponent does so below,
        // placed or not.
        if (!PutOnOwnPlace(*man, level.posisiKitaArr)) man->ChangePlayerState(Player_State::GO_ORIGIN);
    }
    for (const auto& man : inGame->oponentsScript) {
        if (level.posisiLawanArr.empty()) break;
        PutOnOwnPlace(*man, level.posisiLawanArr);
        man->ChangePlayerState(Player_State::GO_ORIGIN);
    }
    if (challengePengumpan) challengePengumpan->isOnChallengeAksi = false;
    // Comes after the loops, so it overrides any place they gave the executor.
    if (isOnChallengeKiper()) level.owner->Put(*challengeExecutor);
}

void InGameExtended::PlacePemainTengahLapangan() {
    inGame->ForEachMan([](Player_Script& man) {
        man.object().place({chance.real(-30, 30), kStandingHeight, chance.real(-10, 10)});
    });
}

void InGameExtended::PlacePemainIstirahatSemua() {
    inGame->ForEachMan([](Player_Script& man) { man.PlayAnimator_Rest(); });
}

Player_Script* InGameExtended::GetPlayerTerdekatBola(std::string_view tag) const {
    constexpr SquaredDistance kOutOfReach = 1000_m;
    // Any other tag than the user's means the opponents.
    const auto& team = tag == tags::kPlayerKita ? inGame->playersScript : inGame->oponentsScript;
    // The team must have at least one man, as the result is dereferenced at once. On a tie the
    // first in the list wins.
    const auto nearest = *std::ranges::min_element(team, {}, [](const auto& man) { return man->distanceToBola; });
    // At the limit or beyond it nobody counts as near, so callers must expect null.
    return nearest->distanceToBola < kOutOfReach ? nearest.get() : nullptr;
}

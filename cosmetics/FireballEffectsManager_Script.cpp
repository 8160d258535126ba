/*
 * Offers the fireballs as an option family in which a tap leaves two rows on at most, and lets a
 * tester shoot them one after the other. Klik_Tester_Fireball makes a single row the whole choice,
 * has the ball apply its effects and sends it off from a fixed spot; fireballIndex remembers which
 * row comes next.
 */
#include "cosmetics/FireballEffectsManager_Script.hpp"

#include "content/ClassRuntime.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"

static auto fireballsExposed =
    ExposeFamily<FireballEffectsManager_Script>("FireballEffectsManager_Script", "popupFireballEffects")
        .HANDLER(Klik_Tester_Fireball);

/// Name and price, in the order of the ball's `arrEffects`.
constexpr OptionEntry kFireballs[] = {
    {"Red Fireball", 0},
    {"White Fireball", 0},
    {"Eagle Attack", 7000},
    {"Black Fire", 5500},
    {"Super Red Fireball", 5000},
    {"Super Yellow Fireball", 5000},
    {"Super Green Fireball", 5000},
    {"Super Blue Fireball", 5000},
    {"Super Orange Fireball", 5000},
    {"Wind Storm Fireball", 9000},
    {"Rasen Shuriken", 5500},
    {"Rasen Shuriken v2", 9000},
    {"Super Tiger Claw", 7000},
    {"Super Black Fireball", 6000},
};
constexpr size_t kMostFireballs = 2;

FireballEffectsManager_Script::FireballEffectsManager_Script()
    : OptionFamily({.table = "FIREBALL_EFFECTS_",
                    .rowName = "fireball",
                    .entries = kFireballs,
                    .firstChoice = "0-1",
                    .alwaysOwned = "Red Fireball;White Fireball",
                    .waitsForTeams = false}) {}

void FireballEffectsManager_Script::Klik_Open() { OpenFor(ClassRuntime::instance->gameId); }

void FireballEffectsManager_Script::Toggle(int index) {
    // With rows 0 and 1 on, a tap on 4 clears both and leaves 4 alone; a tap on 1 skips the
    // clearing, so the base can switch just that row off.
    if (!IsChosen(index) && mapActiveData.size() >= kMostFireballs) mapActiveData.clear();
    OptionFamily::Toggle(index);
}

void FireballEffectsManager_Script::Klik_Tester_Fireball() {
    constexpr Vec3 kFrom{0, 0.255f, -30}, kTowards{0, 5.025f, 40};
    InGameState_Script& match = *InGameState_Script::instance;
    AnnounceTest(fireballIndex, Entry(fireballIndex).label);
    match.isOnTestModeCamera = true;
    mapActiveData = {fireballIndex};
    Sphere& ball = *match.sphere;
    ball.ApplySpecialEffects();
    const Vec3 way = kTowards - kFrom;
    ball.object().place(kFrom);
    // way is (0, 4.77, 70), so the ball leaves at (0, 9, 63): the upward speed is a fixed 9 and
    // not taken from way.
    ball.rgBody->velocity({way.x, 9, 0.9f * way.z});
    // After the last row, 13, the remainder leads back to 0.
    fireballIndex = (fireballIndex + 1) % Rows();
}

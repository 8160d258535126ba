/*
 * Puts both teams into their behaviour after the match and takes them out of it again.
 * SetOnEndGameState flags the match and all men, SetOnEndGameEkspresi picks a gesture for each man
 * from the score, and SetOnEndGameState_Off clears the flags and sends the men to their places.
 * The user's team may give thanks instead of clapping, which depends on the stored country and is
 * left out in training.
 */
#include <span>

#include "core/GlobalClass.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/InGameExtended.hpp"

namespace {

constexpr const char* kClapping[] = {"clapping_1", "clapping_2", "clapping_3", "clapping_4"};
constexpr const char* kDowncast[] = {
    "iddle_kneel", "duduk_lemas_santai", "pingsan", "duduk_lemas_bersila", "duduk_lemas_merenung"};
constexpr const char *kProstration = "sujud_new", *kPrayer = "praying_2020_standard";
constexpr const char* kDevoutMix[] = {kPrayer, "clapping_2", kProstration, "clapping_4", kProstration, "clapping_3"};

constexpr std::string_view kDevoutCountries[] = {
    "ID", "MY", "IR", "IQ", "BN", "TR", "TM", "UZ", "AE", "TN", "LK", "SA", "QA", "OM", "MC",
    "KW", "AF", "BH", "BD", "EG", "GH", "JO", "LY", "MA", "PK", "PS", "SD", "SY", "YE"};

/// Every list is drawn from with five lots, whatever its length.
const char* DrawGesture(std::span<const char* const> gestures) {
    // With four clapping gestures lot 4 wraps to index 0, so the first comes up twice in five.
    // With six entries the last is not reached. The list must not be empty, as its size is the
    // divisor.
    return gestures[size_t(chance.whole(0, 4)) % gestures.size()];
}

/// Five of a team prostrate themselves and two pray; the others draw.
struct Thanksgiving {
    int prostrations = 5, prayers = 2;

    const char* Next() {
        const bool inclined = chance.whole(0, 99) <= 79;
        // About 80 draws in 100 favour a prostration while any are left, and the rest take a
        // prayer. Once one kind is used up the other follows, so the first seven calls give
        // exactly five and two, in varying order; from the eighth call on the mixed list is drawn
        // from.
        if (prostrations > 0 && (inclined || prayers == 0)) return --prostrations, kProstration;
        if (prayers > 0) return --prayers, kPrayer;
        return DrawGesture(kDevoutMix);
    }
};

}   // namespace

bool InGameState_Script::isReligiusState() { return std::ranges::count(kDevoutCountries, store().getCountry()) > 0; }

void InGameState_Script::SetOnEndGameState() {
    isOnEndGame = true;
    for (const auto& team : {playersScript, oponentsScript})
        for (const auto& man : team) man->SetOnEndGame(true);
}

void InGameState_Script::SetOnEndGameEkspresi() {
    // A draw is not a loss: at 1-1 the user's men celebrate and the opponents are downcast.
    const bool lost = score_kita < score_lawan, devout = !onTrainingMode && isReligiusState();
    // One object serves the whole team, because it counts down what is left; a new one for each
    // man would start again at five and two.
    Thanksgiving thanks;
    for (const auto& man : playersScript)
        man->PlayAnimator_Custom(lost ? DrawGesture(kDowncast) : devout ? thanks.Next() : DrawGesture(kClapping));
    for (const auto& man : oponentsScript)
        man->PlayAnimator_Custom(lost ? DrawGesture(kClapping) : DrawGesture(kDowncast));
}

void InGameState_Script::SetOnEndGameState_Off() {
    const auto sendBack = [](const auto& team, const std::vector<Vec3>& places) {
        for (const auto& man : team) {
            man->SetOnEndGame(false);
            man->state = Player_State::MOVE_AUTOMATIC;
            // The man's number is the index into the places, and at() throws if the list is too
            // short for it.
            man->initialPosition = places.at(size_t(man->no));
        }
    };
    isOnEndGame = false;
    sendBack(playersScript, InGameExtended::instance->formasiKitaResetSeranganArr);
    sendBack(oponentsScript, InGameExtended::instance->formasiLawanResetSeranganArr);
}

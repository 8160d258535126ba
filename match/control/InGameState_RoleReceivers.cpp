// A receiver chosen by the lines of a team: always a free man nearer to the goal. Matches do not use it.
#include <optional>

#include "match/player/KickParts.hpp"

namespace {

using Outlets = std::vector<const Player_Script*>;

/// The free team-mates who are nearer to the goal than the man `no`, of one line or of all.
Outlets OutletsOf(const MatchPitch& match, std::string_view tag, int no, std::optional<TypePlayer> line = {}) {
    // Guards the use of the number as an index below. The empty list turns into -1 in every search
    // built on it.
    if (!kicks::IsNumber(no)) return {};
    const kicks::Team team = tag == tags::kPlayerKita ? match.playersScript : match.oponentsScript;
    // The strict comparison of distances also keeps the passer himself out, as he is not nearer
    // than himself. The foremost man of a team therefore has no outlets at all.
    Outlets outlets;
    for (const auto& man : team)
        if (man->mapTriggerLain.empty() && man->distanceToGawangLawan < team[no]->distanceToGawangLawan &&
            (!line || man->PlayerIdentity::type == line))
            outlets.push_back(man.get());
    return outlets;
}

// The measure may be a member or a function of the man; the least value wins, and the first of
// equals.
template <class Measure>
int OutletWithLeast(const Outlets& outlets, Measure measure) {
    return outlets.empty() ? -1 : std::ranges::min(outlets, {}, measure)->no;
}

// The numbers are all worked out before the call, so a later choice costs its search even when the
// first one is good.
int FirstFound(std::initializer_list<int> numbers) {
    const auto found = std::ranges::find_if(numbers, kicks::IsNumber);
    return found == numbers.end() ? -1 : *found;
}

}   // namespace

// Near the goal under attack the foremost free man gets the ball. Elsewhere the passer's line
// decides, together with a table for each team that alternates bold and careful choices. A result
// of -1 means that no free man stands ahead.
int InGameState_Script::GetSasaranPassing(TypePlayer type, std::string_view tag, int no) {
    // The table is read in a circle: with five entries, a count of 6 reads entry 1. The count
    // moves on at every call, even one that the critical area then decides.
    const auto next = [](const auto& table, size_t& made) { return table[made++ % table.size()] == 1; };
    const bool bold = tag == tags::kPlayerKita ? next(altPilihSasaranKitaArr, altPilihSasaranKita)
                                               : next(altPilihSasaranLawanArr, altPilihSasaranLawan);
    if (isOnOtherAreaKritis(tag)) return GetSasaranPassingTerdekatGawangLawanAndFree(tag, no);
    if (type == TypePlayer::ATTACKER)
        return bold ? GetSasaranPassingMode3(tag, no) : GetSasaranPassingTerdekat(tag, no);
    // A bold pass goes to the attack only if a free attacker is ahead of the passer; otherwise the
    // choice is made as for a careful one.
    if (bold && GetInfoKesiapanSerangan(tag, no)) return GetSasaranPassingAttacker(tag, no);
    if (type == TypePlayer::DEFENDER) return GetSasaranPassingSantai(tag, no);
    return FirstFound({GetClosestRoleToOrigin(TypePlayer::MIDDLER, tag, no), GetSasaranPassingTerdekat(tag, no)});
}

// The measure is the distance to the ball, not to the passer.
int InGameState_Script::GetSasaranPassingTerdekat(std::string_view tag, int no) const {
    return OutletWithLeast(OutletsOf(*this, tag, no), &Player_Script::distanceToBola);
}

int InGameState_Script::GetSasaranPassingMode3(std::string_view tag, int no) const {
    const Outlets outlets = OutletsOf(*this, tag, no);
    return outlets.empty() ? -1 : chance.pick(outlets)->no;
}

int InGameState_Script::GetSasaranPassingTerdekatGawangLawanAndFree(std::string_view tag, int no) const {
    return OutletWithLeast(OutletsOf(*this, tag, no), &Player_Script::distanceToGawangLawan);
}

// Prefers the attacker with the most room from the keeper, then the midfielder nearest to the
// goal.
int InGameState_Script::GetSasaranPassingAttacker(std::string_view tag, int no) const {
    return FirstFound({GetRoleFarFromKiperLawan(TypePlayer::ATTACKER, tag, no),
                       GetRoleClosestToGawangLawan(TypePlayer::MIDDLER, tag, no)});
}

// The careful choice: the midfielder furthest back, though still ahead of the passer, or else
// whoever is nearest to the ball.
int InGameState_Script::GetSasaranPassingSantai(std::string_view tag, int no) const {
    return FirstFound({GetClosestRoleToGawang(TypePlayer::MIDDLER, tag, no), GetSasaranPassingTerdekat(tag, no)});
}

// ---- within one line

int InGameState_Script::GetClosestRoleToGawang(TypePlayer role, std::string_view tag, int no) const {
    return OutletWithLeast(OutletsOf(*this, tag, no, role), &Player_Script::distanceToGawangSendiri);
}

int InGameState_Script::GetClosestRoleToOrigin(TypePlayer role, std::string_view tag, int no) const {
    return OutletWithLeast(OutletsOf(*this, tag, no, role), &Player_Script::distanceToOrigin);
}

int InGameState_Script::GetRoleClosestToGawangLawan(TypePlayer role, std::string_view tag, int no) const {
    return OutletWithLeast(OutletsOf(*this, tag, no, role), &Player_Script::distanceToGawangLawan);
}

int InGameState_Script::GetRoleFarFromKiperLawan(TypePlayer role, std::string_view tag, int no) const {
    // The sign turns the search for the least into one for the greatest: 9 m gives -81 and 4 m
    // gives -16, so the man at 9 m is taken.
    return OutletWithLeast(OutletsOf(*this, tag, no, role), [](auto* man) { return -man->distanceToKiperLawan.m2(); });
}

// Gives the lowest number among the outlets of that line.
int InGameState_Script::GetRolePerimeterEmpty(TypePlayer role, std::string_view tag, int no) const {
    return OutletWithLeast(OutletsOf(*this, tag, no, role), &Player_Script::no);
}

// ---- the state of an attack

bool InGameState_Script::GetInfoKesiapanSerangan(std::string_view tag, int no) const {
    // Number 0 is a man too, so the test is for 0 or more.
    return GetRolePerimeterEmpty(TypePlayer::ATTACKER, tag, no) >= 0;
}

/// The areas are numbered in pairs, from the user's goal on.
bool InGameState_Script::isOnOtherAreaKritis(std::string_view tag) const {
    // The two ends are not mirrored in the numbers: the user's team attacks towards 7 and up, the
    // computer's towards 1 and 2.
    return tag == tags::kPlayerKita ? sphereArea >= 7 : sphereArea == 1 || sphereArea == 2;
}

int InGameState_Script::GetPlayerTerdekatGawangLawan_OnAssist(int no) const {
    return GetSasaranPassingTerdekatGawangLawanAndFree(tags::kPlayerKita, no);
}

// The order is that of distance to the ball, nearest first, and the team itself is not reordered.
std::vector<Ref<Player_Script>> InGameState_Script::GetOponentsSortedTerdekatGawangKita() const {
    std::vector men(oponentsScript.begin(), oponentsScript.end());
    std::ranges::stable_sort(men, {}, [](const auto& man) { return man->distanceToBola; });
    return men;
}

// The state follows from the ball's carrier alone, so it must be run again after the ball changes
// hands.
void InGameState_Script::UpdateSphereState() {
    const auto& carrier = sphere->owner_script;
    if (!carrier) return SetSphereState(SPHERE_STATE_FREE);
    SetSphereState(carrier->isPlayerKita ? SPHERE_STATE_HOLD_KITA : SPHERE_STATE_HOLD_LAWAN);
}

// A receiver chosen by the lines of a team: always a free man nearer to the goal. Matches do not use it.
#include <optional>

#include "match/player/KickParts.hpp"

namespace {

using Outlets = std::vector<const Player_Script*>;

/// The free team-mates who are nearer to the goal than the man `no`, of one line or of all.
Outlets OutletsOf(const MatchPitch& match, std::string_view tag, int no, std::optional<TypePlayer> line = {}) {
    // The number is used as an index into the team below. One that is no valid number gives an
    // empty list, which the callers turn into -1.
    if (!kicks::IsNumber(no)) return {};
    const Team& team = TeamTagged(match, tag);
    Outlets outlets;
    // The comparison is strict, which also keeps the passer himself out, as he is not nearer than
    // himself. A man is free when his mapTriggerLain is empty. Without a line, men of any type
    // pass.
    for (const auto& man : team)
        if (man->mapTriggerLain.empty() && man->distanceToGawangLawan < team[no]->distanceToGawangLawan &&
            (!line || man->PlayerIdentity::type == line))
            outlets.push_back(man.get());
    return outlets;
}

template <class Measure>
int OutletWithLeast(const Outlets& outlets, Measure measure) {
    // The empty list is caught first because min needs at least one element. Between equals the
    // first in team order wins.
    return outlets.empty() ? -1 : std::ranges::min(outlets, {}, measure)->no;
}

// The numbers in the list are worked out before the call, so a fallback search runs even when the
// first one succeeds. {-1, 7} gives 7, and {-1, -1} gives -1.
int FirstFound(std::initializer_list<int> numbers) {
    const auto found = std::ranges::find_if(numbers, kicks::IsNumber);
    return found == numbers.end() ? -1 : *found;
}

}   // namespace

// Role 1 is the middle and 2 the attack; any other number gives the defenders. The list is a copy,
// and an unknown tag gives an empty one.
std::vector<int> MatchAttic::GetRoleList(int role, std::string_view tag) const {
    const MatchPassScene& lines = match();
    if (tag == tags::kPlayerKita)
        return role == 1 ? lines.roleMiddleKita : role == 2 ? lines.roleAttackerKita : lines.roleDefenderKita;
    if (tag == tags::kPlayerLawan)
        return role == 1 ? lines.roleMiddleLawan : role == 2 ? lines.roleAttackerLawan : lines.roleDefenderLawan;
    return {};
}

int MatchAttic::GetSasaranPassing(TypePlayer type, std::string_view tag, int no) {
    // Steps through a fixed table of bold and plain choices and starts again at its end: in a
    // table of four, the count 5 reads entry 1. A count is kept for each side.
    const auto next = [](const auto& table, size_t& made) { return table[made++ % table.size()] == 1; };
    // Drawn before any branch, so the table moves on with each call, even when the area or the
    // type settles the matter without it.
    const bool bold = tag == tags::kPlayerKita ? next(altPilihSasaranKitaArr, altPilihSasaranKita)
                                               : next(altPilihSasaranLawanArr, altPilihSasaranLawan);
    // Close to the goal the type and the table no longer matter: the free man nearest to the goal
    // gets the ball.
    if (isOnOtherAreaKritis(tag)) return GetSasaranPassingTerdekatGawangLawanAndFree(tag, no);
    if (type == TypePlayer::ATTACKER)
        return bold ? GetSasaranPassingMode3(tag, no) : GetSasaranPassingTerdekat(tag, no);
    // A bold pass needs a free attacker ahead of the passer. Without one the choice falls through
    // to the calmer rules below.
    if (bold && GetInfoKesiapanSerangan(tag, no)) return GetSasaranPassingAttacker(tag, no);
    if (type == TypePlayer::DEFENDER) return GetSasaranPassingSantai(tag, no);
    // Whoever is neither attacker nor defender looks for a middle man near his origin, then for
    // any free man near the ball.
    return FirstFound({GetClosestRoleToOrigin(TypePlayer::MIDDLER, tag, no), GetSasaranPassingTerdekat(tag, no)});
}

// Nearest means nearest to the ball, which stands for the passer as long as he has it.
int MatchAttic::GetSasaranPassingTerdekat(std::string_view tag, int no) const {
    return OutletWithLeast(OutletsOf(match(), tag, no), &Player_Script::distanceToBola);
}

int MatchAttic::GetSasaranPassingMode3(std::string_view tag, int no) const {
    const Outlets outlets = OutletsOf(match(), tag, no);
    return outlets.empty() ? -1 : chance.pick(outlets)->no;
}

int MatchAttic::GetSasaranPassingTerdekatGawangLawanAndFree(std::string_view tag, int no) const {
    return OutletWithLeast(OutletsOf(match(), tag, no), &Player_Script::distanceToGawangLawan);
}

int MatchAttic::GetSasaranPassingAttacker(std::string_view tag, int no) const {
    // Prefers the attacker with the most room from the keeper and falls back on the middle man
    // nearest to the goal.
    return FirstFound({GetRoleFarFromKiperLawan(TypePlayer::ATTACKER, tag, no),
                       GetRoleClosestToGawangLawan(TypePlayer::MIDDLER, tag, no)});
}

int MatchAttic::GetSasaranPassingSantai(std::string_view tag, int no) const {
    return FirstFound({GetClosestRoleToGawang(TypePlayer::MIDDLER, tag, no), GetSasaranPassingTerdekat(tag, no)});
}

// ---- within one line

int MatchAttic::GetClosestRoleToGawang(TypePlayer role, std::string_view tag, int no) const {
    // Measured to the team's own goal, so among the men ahead of the passer this picks the one
    // farthest back.
    return OutletWithLeast(OutletsOf(match(), tag, no, role), &Player_Script::distanceToGawangSendiri);
}

int MatchAttic::GetClosestRoleToOrigin(TypePlayer role, std::string_view tag, int no) const {
    return OutletWithLeast(OutletsOf(match(), tag, no, role), &Player_Script::distanceToOrigin);
}

int MatchAttic::GetRoleClosestToGawangLawan(TypePlayer role, std::string_view tag, int no) const {
    return OutletWithLeast(OutletsOf(match(), tag, no, role), &Player_Script::distanceToGawangLawan);
}

int MatchAttic::GetRoleFarFromKiperLawan(TypePlayer role, std::string_view tag, int no) const {
    // The sign is turned so that the least value belongs to the farthest man: 20 m gives -400 and
    // 10 m gives -100. Squares keep the order of the distances.
    return OutletWithLeast(
        OutletsOf(match(), tag, no, role), [](auto* man) { return -man->distanceToKiperLawan.m2(); });
}

// Takes the lowest number among those found; GetInfoKesiapanSerangan uses it just to learn whether
// there is one.
int MatchAttic::GetRolePerimeterEmpty(TypePlayer role, std::string_view tag, int no) const {
    return OutletWithLeast(OutletsOf(match(), tag, no, role), &Player_Script::no);
}

// ---- the state of an attack

bool MatchAttic::GetInfoKesiapanSerangan(std::string_view tag, int no) const {
    return GetRolePerimeterEmpty(TypePlayer::ATTACKER, tag, no) >= 0;
}

/// The areas are numbered in pairs, from the user's goal on.
bool MatchAttic::isOnOtherAreaKritis(std::string_view tag) const {
    // The user attacks towards the high numbers, so areas from 7 on are critical for him, and
    // areas 1 and 2 for the opponents. An area of 0 counts for neither.
    return tag == tags::kPlayerKita ? match().sphereArea >= 7 : match().sphereArea == 1 || match().sphereArea == 2;
}

int MatchAttic::GetPlayerTerdekatGawangLawan_OnAssist(int no) const {
    return GetSasaranPassingTerdekatGawangLawanAndFree(tags::kPlayerKita, no);
}

std::vector<Ref<Player_Script>> MatchAttic::GetOponentsSortedTerdekatGawangKita() const {
    // Sorts a copy, so the squad keeps its order and numbers still work as indices there. The
    // order goes by distance to the ball, and men at equal distance stay in squad order.
    std::vector men(match().oponentsScript.begin(), match().oponentsScript.end());
    std::ranges::stable_sort(men, {}, [](const auto& man) { return man->distanceToBola; });
    return men;
}

// Derives the state afresh from the carrier: nobody means free, otherwise his side decides. Call
// it after the owner has changed, or the state will describe the previous one.
void MatchAttic::UpdateSphereState() {
    InGameState_Script& game = match();
    const auto& carrier = game.sphere->owner_script;
    if (!carrier) return game.SetSphereState(game.SPHERE_STATE_FREE);
    game.SetSphereState(game.HeldBy(carrier->isPlayerKita));
}

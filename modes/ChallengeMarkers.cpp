// What level files are made of.
#include "core/MyLogger.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/ChallengeLevel_Script.hpp"
#include "modes/MomenGol_Script.hpp"

static auto challengePlaceExposed =
    Exposed<ChallengePosisi>("ChallengePosisi")
        .FIELD(aksiPemain)
        .FIELD(aksiPemainTarget)
        .optional()   // only some actions have one
        .FIELD(aksiPemainTargetDuo1)
        .optional()   // only some actions have one
        .FIELD(aksiPemainTargetDuo2)
        .optional()   // only some actions have one
        .FIELD(tipePosisi);
static auto challengeLevelExposed =
    Exposed<ChallengeLevel_Script>("ChallengeLevel_Script")
        .FIELD(pengumpan)
        .optional()   // only where a ball is passed
        .FIELD(owner)
        .optional()   // not at restarts
        .FIELD(sphere)
        .optional()   // not at restarts
        .FIELD(kita)
        .FIELD(lawan)
        .FIELD(passYDistMin)
        .FIELD(passYDistMax)
        .FIELD(tipeArahBola);
static auto shotTargetsExposed = Exposed<Challenge_Posisi_Shoot>("Challenge_Posisi_Shoot").FIELD(posisiParent);
static auto momentLabelExposed = Exposed<ChallengeMoment_Script>("ChallengeMoment_Script").FIELD(tipe).FIELD(nama);
static auto flightDotExposed = Exposed<CustomChild>("CustomChild").FIELD(index);
static auto momentPlaceExposed = Exposed<MomenPosisi>("MomenPosisi").FIELD(tipePosisi);
static auto momentExposed =
    Exposed<MomenGol_Script>("MomenGol_Script")
        .FIELD(owner)
        .FIELD(sphere)
        .FIELD(kita)
        .optional()   // else nobody is placed
        .FIELD(lawan)
        .optional();   // else nobody is placed

// An unset holder yields an empty list instead of a null access, so a level without one simply has
// no places for that team.
template <class Place>
static std::vector<Ref<Place>> PlacesUnder(Ref<Object> holder) {
    return holder ? findAll<Place>(*holder) : std::vector<Ref<Place>>();
}

// Starts the action from its first step. A target that this place lacks is left on the man as it
// was, so a target found on him may stem from an earlier place.
void ChallengePosisi::GiveActionTo(Player_Script& man) const {
    man.isOnChallengeAksi = true;
    man.isOnChallengeAksiStep = 0;
    man.timeToRetryAksi = man.timeOnRestDynamic = 0;   // or his clip would come a second later than the time before
    man.isOnChallengeAksiTipe = aksiPemain;
    if (aksiPemainTarget) man.isOnChallengeAksiTarget = aksiPemainTarget;
    if (aksiPemainTargetDuo1) man.isOnChallengeAksiTargetDuo1 = aksiPemainTargetDuo1;
    if (aksiPemainTargetDuo2) man.isOnChallengeAksiTargetDuo2 = aksiPemainTargetDuo2;
}

void ChallengePosisi::Put(Player_Script& man) const {
    man.object().place(position());
    GiveActionTo(man);
}

// Replaces both lists, so running it on enabling and again from Load adds no duplicates.
void ChallengeLevel_Script::CollectPlaces() {
    posisiKitaArr = PlacesUnder<ChallengePosisi>(kita);
    posisiLawanArr = PlacesUnder<ChallengePosisi>(lawan);
}

void ChallengeLevel_Script::Load() {
    CollectPlaces();
    // nextafter gives the largest float below 11.5, which keeps 11.5 itself out of the range. The
    // timer restarts with each draw, so time from an earlier try does not count towards the new
    // one.
    timeToKick = chance.real(1.1f, std::nextafter(11.5f, 0.0f));
    timeToKickTimer = 0;
}

void Challenge_Posisi_Shoot::Load() { posisiShootArr = PlacesUnder<ChallengePosisi>(posisiParent); }

// Fills the list if it is still empty. An empty result is not remembered: without places under
// posisiParent, each call searches again. The caller gets a reference to the component's own list,
// so a later Load changes what he sees, and he must not keep it longer than the component lives.
const std::vector<Ref<ChallengePosisi>>& Challenge_Posisi_Shoot::GetData() {
    if (posisiShootArr.empty()) Load();
    return posisiShootArr;
}

void MomenGol_Script::Load() {
    posisiKitaArr = PlacesUnder<MomenPosisi>(kita);
    posisiLawanArr = PlacesUnder<MomenPosisi>(lawan);
}

// Knows the ball by its object's name alone, so renaming that object would silence the log.
void CustomChild::onEnter(Object& other) {
    if (other.name() == "Ball") MyLogger::Log(text("Trigger Disentuh Bola ", index));
}

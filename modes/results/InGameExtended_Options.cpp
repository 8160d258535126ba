// What the player chooses during a challenge: camera, looks, phrases and songs.
#include "app/AudioManager_Script.hpp"
#include "community/chat/ExpressoManager.hpp"
#include "content/ClassRuntime.hpp"
#include "cosmetics/CelebrationManager_Script.hpp"
#include "cosmetics/DanceManager_Script.hpp"
#include "cosmetics/FireballEffectsManager_Script.hpp"
#include "cosmetics/GoalEffectsManager_Script.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "engine/render/lens.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/presentation/CameraManager_Script.hpp"
#include "modes/ChallengeModelManager.hpp"
#include "modes/challenge/ChallengeSteps.hpp"

// clang-format off
static auto challengeOptionsExposed = Exposed<InGameExtended>("InGameExtended")
    .FIELD(btnMenuChallengeModel).FIELD(btnMenuChallengeCamera).FIELD(btnMenuChallengeDance)
    .FIELD(btnMenuChallengeCoreography).FIELD(chQuickSetting_Fireball).FIELD(chQuickSetting_Selebrasi)
    .FIELD(chQuickSetting_Dance).FIELD(chQuickSetting_GoalEffects).FIELD(chQuickSetting_Model)
    .FIELD(chQuickSetting_Expresso).FIELD(chQuickSettingImage_Fireball).FIELD(chQuickSettingImage_GoalEffects)
    .FIELD(chQuickSettingImage_Selebrasi).FIELD(chQuickSetting_ModelObject).FIELD(challengePopupExpresso)
    .FIELD(challengePopupExpressoText).FIELD(btnChallengeBarvekBoard).FIELD(challengeTestPanel)
    .FIELD(challengeKameraPosisiCurrent)
    .HANDLER(Klik_Challenge_Kamera).HANDLER(Klik_Challenge_Kamera_Distance)
    .HANDLER(Klik_Challenge_Setting_Coreography).HANDLER(Klik_Challenge_Setting_Dance)
    .HANDLER(Klik_Challenge_Setting_Celebration).HANDLER(Klik_Challenge_Setting_Fireball)
    .HANDLER(Klik_Challenge_Setting_GoalEffects).HANDLER(Klik_ChallengeExpresso_Open)
    .HANDLER(Klik_ChallengeExpresso_Close).HANDLER(Klik_AudioPlay_Intro).HANDLER(Klik_AudioPlay_Yel);
// clang-format on

// ---- the camera -----------------------------------------------------------------------------------------------------

/// From the kicker: to his right, up, ahead.
constexpr Vec3 kCameraPlacesAtKicker[] = {
    {-13, 10, -25}, {-10, 8, -15}, {0, 10, -25}, {0, 13, -25}, {13, 10, -25}, {10, 8, -15}};
/// From behind the goal; then his own eyes, in whose place the second stands.
constexpr Vec3 kCameraPlacesAtKeeper[] = {
    {0, 6, -62.5f}, {0.1f, 1.9f, -52}, {-2.15f, 1.6f, -56.7f}, {2.15f, 1.5f, -57}};

/// The camera stands behind the man who goes for goal: so far to his left, and so high.
struct CameraWay {
    // Both are degrees. aside_deg is added to the yaw of the line from the goal to the shooter, so
    // a negative one stands on his other side. FilmShooterAndGoal negates up_deg to get the pitch
    // that lifts the camera.
    float aside_deg, up_deg;
};
// PopulateKameraOptions reads places 0 to 5 of the list that is filled from here, so at least six
// entries must stay; with fewer it would index past the end of the vector.
constexpr CameraWay kCameraWays[] = {{38, 20}, {20, 15}, {0, 17}, {0, 30}, {-20, 15}, {-38, 20}};

// Turns the point into the camera's own axes, where z runs ahead, and compares it with half the
// picture's height and width at that depth. view_deg is the full vertical angle: at 60 degrees and
// 20 m ahead, half the height is 20 * tan 30 = 11.5 m, of which 0.72, about 8.3 m, may be used. On
// a screen twice as wide as high, 0.88 of 23.1 m, about 20.3 m, is left to each side.
bool IsInPicture(Vec3 thing, Vec3 camera, Vec3 lookedAt, float view_deg) {
    constexpr float kUsedWidth = 0.88f, kUsedHeight = 0.72f;   // the rest lies under signs and buttons
    const Vec3 own = lookAlong(lookedAt - camera).inverse() * (thing - camera);
    const float reach = own.z * std::tan(view_deg / 2 * kDegree), widthOfHeight = Ui::size().x / Ui::size().y;
    return own.z > 0 && std::abs(own.x) < reach * widthOfHeight * kUsedWidth && std::abs(own.y) < reach * kUsedHeight;
}

/// As near as it can be with the whole goal, the pass, if there is one, and the men in the picture.
void FilmShooterAndGoal(InGameExtended& self) {
    // The goal is framed from x -4.2 to 4.2 and up to 2.8, so its middle is taken to lie at x 0.
    // The last two values bound the search for the distance below.
    constexpr float kHead_m = 1.9f, kPost_m = 4.2f, kBar_m = 2.8f, kNearest_m = 14, kFarthest_m = 70;
    const bool passed = attempts::IsPassedBall(self.challengeGameId);
    // The caller has checked that there is a kicker, but a passed ball needs the passer's object,
    // too. Without a pass the shooter stands in for him, which only puts two points into the list
    // twice and changes nothing in the result.
    const Vec3 goal = self.inGame->gawangKitaPosisi, shooter = self.challengeExecutorObject->position(),
               passer = passed ? self.challengePengumpanObject->position() : shooter;
    const Vec3 things[] = {
        shooter,
        shooter + Vec3{0, kHead_m, 0},
        passer,
        passer + Vec3{0, kHead_m, 0},
        {-kPost_m, 0, goal.z},
        {kPost_m, 0, goal.z},
        {-kPost_m, kBar_m, goal.z},
        {kPost_m, kBar_m, goal.z}};
    Vec3 least = things[0], most = things[0];
    for (const Vec3 thing : things) {
        least = {std::min(least.x, thing.x), 0, std::min(least.z, thing.z)};
        most = {std::max(most.x, thing.x), 0, std::max(most.z, thing.z)};
    }
    // The centre of the box round all the points on the ground, raised by 1 m. Without a pass, a
    // shooter at x 10, z 20 and a goal at z -50 give x (-4.2 + 10) / 2 = 2.9 and z (-50 + 20) / 2
    // = -15.
    const Vec3 middle = self.challengeSceneMiddle = mix(least, most, 0.5f) + Vec3{0, 1, 0};
    // The direction from the goal's middle to the shooter. A pass halves it, so 30 degrees off the
    // goal's axis become 15, and the camera stands nearer to the line straight out of the goal.
    const float behind_deg = yawOf(flat(shooter - Vec3{0, 0, goal.z})) * (passed ? 0.5f : 1);
    // Drops the places round the kicker that PopulateKameraOptions has just put in.
    self.challengeKameraPosisiArr.clear();
    for (const auto [aside_deg, up_deg] : kCameraWays) {
        // Points from the middle out to the camera, against the direction in which it looks.
        const Vec3 way = fromAngles({-up_deg, behind_deg + aside_deg, 0}) * Vec3{0, 0, 1};
        // Starts at 14 m and backs off metre by metre until every point is in the picture. If that
        // has not happened by 70 m, the camera is put there all the same.
        float away_m = kNearest_m;
        const auto showsAll = [&](Vec3 thing) {
            // The distance is fitted to the first view angle only; the others that
            // Klik_Challenge_Kamera_Distance switches to may show more or less.
            return IsInPicture(thing, middle + way * away_m, middle, float(self.arrKameraFieldOfView.front()));
        };
        while (away_m < kFarthest_m && !std::ranges::all_of(things, showsAll)) ++away_m;
        self.challengeKameraPosisiArr.push_back(middle + way * away_m);
    }
}

// Has to run before the places are worked out, because those round the kicker are turned with him.
// In a golden moment he keeps the direction he has.
static void TurnKickerToWhatComes(InGameExtended& self) {
    if (self.challengeGameId == InGameExtended::CHALLENGE_MODE_GOLDEN_MOMENT) return;
    InGameState_Script::LookAtCustom(
        *self.challengeExecutorObject,
        attempts::IsPassedBall(self.challengeGameId) ? self.challengePengumpanObject->position()
                                                     : self.inGame->gawangKitaPosisi);
}

// Does its work once, until populateKameraOptionsDone is cleared again. Without a kicker it
// returns before the flag is set, so that a later call can still fill the list.
void InGameExtended::PopulateKameraOptions() {
    if (populateKameraOptionsDone || !challengeExecutorObject) return;
    TurnKickerToWhatComes(*this);
    auto& places = challengeKameraPosisiArr;
    places.clear();
    // The offsets are in the kicker's own axes, hence the turn before his position is added.
    for (const Vec3 way : kCameraPlacesAtKicker)
        places.push_back(challengeExecutorObject->position() + challengeExecutorObject->turn() * way);
    if (attempts::IsPassedBall(challengeGameId) || attempts::IsStillBall(challengeGameId)) FilmShooterAndGoal(*this);
    // The single fields take places 0, 1, 2, 4 and 5; place 3 can be reached through the list
    // only.
    challengeKameraPosisi1FK = places[0], challengeKameraPosisi2FK = places[1], challengeKameraPosisi3FK = places[2];
    challengeKameraPosisi4FK = places[4], challengeKameraPosisi5FK = places[5];
    // Comes after the single fields: the keeper's list has four entries, so places[4] and
    // places[5] would no longer exist. Those fields keep the places worked out before.
    if (challengeGameId == CHALLENGE_MODE_FREEKICK_KIPER) PopulateKameraOptionsChallengeKiper();
    populateKameraOptionsDone = true;
}

// These are fixed points on the pitch, not offsets, so neither the kicker's position nor his turn
// counts.
void InGameExtended::PopulateKameraOptionsChallengeKiper() {
    challengeKameraPosisiArr.assign(std::begin(kCameraPlacesAtKeeper), std::end(kCameraPlacesAtKeeper));
}

void InGameExtended::Klik_Challenge_Kamera() {
    AudioManager_Script::instance->PlayAudioKlik();
    // Goes round: with six places, 5 is followed by 0. The list must have been filled, since an
    // empty one would mean a remainder by zero.
    challengeKameraPosisiCurrent = (challengeKameraPosisiCurrent + 1) % int(challengeKameraPosisiArr.size());
    // In a golden moment one press changes the view angle together with the place.
    if (isOnChallengeMoment()) Klik_Challenge_Kamera_Distance();
}

// Golden moments have their own view angles and their own chosen index, so stepping through them
// leaves the choice for the other challenges alone. The index is stepped through a reference and
// thus kept for the next press.
void InGameExtended::Klik_Challenge_Kamera_Distance() {
    AudioManager_Script::instance->PlayAudioKlik();
    const bool moment = isOnChallengeMoment();
    int& chosen = moment ? kameraFieldOfView_ChallengeMoment : kameraFieldOfView;
    const std::vector<int>& views_deg = moment ? arrKameraFieldOfView_ChallengeMoment : arrKameraFieldOfView;
    chosen = (chosen + 1) % int(views_deg.size());
    CameraManager_Script::instance->CameraMainScript->view = float(views_deg[chosen]);
    inGame->Klik_ZoomInfo_Show(float(views_deg[chosen]));
}

// ---- quick settings -------------------------------------------------------------------------------------------------

static void ShowChosenOption(OptionFamily& family, int gameId, Text& label, Image* icon = nullptr) {
    // The choice of this challenge is loaded before its text and picture are asked for.
    family.Load(gameId);
    label.text(family.getAktifInfo());
    // Without an icon no picture is asked for, and if the family has none to give, the old one
    // stays.
    if (const PicturePtr picture = icon ? family.getAktifInfo_Image() : nullptr) icon->picture(picture);
}

void InGameExtended::UpdateQuickSettingGUI() {
    if (!isOnChallenge()) return;
    const int id = challengeGameId;
    CelebrationManager_Script& celebrations = *CelebrationManager_Script::instance;
    ShowChosenOption(
        *FireballEffectsManager_Script::instance, id, *chQuickSetting_Fireball, chQuickSettingImage_Fireball.get());
    ShowChosenOption(celebrations, id, *chQuickSetting_Selebrasi, chQuickSettingImage_Selebrasi.get());
    ShowChosenOption(*DanceManager_Script::instance, id, *chQuickSetting_Dance);
    ShowChosenOption(
        *GoalEffectsManager_Script::instance, id, *chQuickSetting_GoalEffects, chQuickSettingImage_GoalEffects.get());
    // Read only after ShowChosenOption has loaded the celebrations of this challenge.
    challengeAnimasiSukses = celebrations.getAnimasiSukses();
    challengeAnimasiGagal = celebrations.challengeAnimasiGagal;
    chQuickSetting_Model->text(modelManager->getAktifInfo(id));

    ExpressoManager& phrases = *ExpressoManager::instance;
    phrases.Load(id);
    const std::string glad = phrases.getUngkapan(ExpressoManager::TIPE_SUKSES);
    chQuickSetting_Expresso->text(text(glad, " | ", phrases.getUngkapan(ExpressoManager::TIPE_GAGAL)));
    btnChallengeBarvekBoard->setActive(id == CHALLENGE_MODE_BARVEK);
    challengeTestPanel->setActive(world.development);
}

void InGameExtended::Klik_Challenge_Setting_Coreography() { KoreoManager_Script::instance->Klik_Open(); }
void InGameExtended::Klik_Challenge_Setting_Dance() { DanceManager_Script::instance->Klik_Open(); }
void InGameExtended::Klik_Challenge_Setting_Celebration() { CelebrationManager_Script::instance->Klik_Open(); }
void InGameExtended::Klik_Challenge_Setting_Fireball() { FireballEffectsManager_Script::instance->Klik_Open(); }
void InGameExtended::Klik_Challenge_Setting_GoalEffects() { GoalEffectsManager_Script::instance->Klik_Open(); }

void InGameExtended::Klik_ChallengeExpresso_Open() {
    // Holds the game's time at zero while the popup is open; Klik_ChallengeExpresso_Close lets it
    // go.
    choosingPhrases = slowTo(0);
    challengePopupExpressoText->text(GetChallengeName());
    challengePopupExpresso->setActive(true);
}

// CloseScreens calls this whether or not the popup is open, so it must stay harmless when nothing
// is held.
void InGameExtended::Klik_ChallengeExpresso_Close() {
    choosingPhrases.release();
    InGameState_Script::DisableArr({challengePopupExpresso});
}

// ---- songs ----------------------------------------------------------------------------------------------------------

static int TeamWhoseTurnToSing(int& presses) {
    // The counter is raised after it is read: press 0 gives teamKitaId, press 1 teamLawanId, press
    // 2 the first again. Intro and Yel pass counters of their own and so take turns independently.
    return presses++ % 2 == 0 ? ClassRuntime::instance->teamKitaId : ClassRuntime::instance->teamLawanId;
}

void InGameExtended::Klik_AudioPlay_Intro() {
    AudioManager_Script::instance->PlayPenontonIntro_Asynced(TeamWhoseTurnToSing(playAudioIntroCounter));
}

void InGameExtended::Klik_AudioPlay_Yel() {
    AudioManager_Script::instance->PlayPenontonYel2_Asynced(TeamWhoseTurnToSing(playAudioYelCounter));
}

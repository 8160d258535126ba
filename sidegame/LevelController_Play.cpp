// One game, from the first serve to the notice of its end.
#include "core/GlobalClass.hpp"
#include "engine/flat/flat_particles.hpp"
#include "engine/flat/flat_touch.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "monetisation/AdsManager_Script.hpp"
#include "monetisation/AdvertPlayer.hpp"
#include "sidegame/Bat.hpp"
#include "sidegame/LevelController.hpp"
#include "sidegame/Puck.hpp"
#include "sidegame/TableHud.hpp"

// Runs a game from its set-up to the screen with the result. EnterGame shows the table and
// StartGame clears what the last game left, then picks paddles, controls and pucks; RunGame
// advances the clock and watches for idle pucks each frame. A goal raises a score and starts
// ResetBoard, which waits and then serves again. A game by time ends from RunGame and one by score
// from UpdateGolScore, both through EndGame. Routines that wait compare gameNumber before and
// after where a new game must not feel them.
constexpr float kPuckMayIdle_s = 6;
constexpr float kLiesStill = 1;   // below so many units a second

// ---- the start ------------------------------------------------------------------------------------------------------

void LevelController::EnterGame() {
    batsAll->setActive(true);
    bgUI->setActive(false);
    MoveOutArr({popupWizard});
    for (const auto& part : {gameWorld, popupSkor, popupMenuTop}) part->setActive(true);
    Ui::focus(nullptr);   // from here on keys steer
    StartGame();
    HideBanners();
}

void LevelController::StartGame() {
    // Raised before anything else, so that a ResetBoard or UpdateGolScore still waiting from an
    // earlier game finds another number and stops.
    ++gameNumber;
    skorKita->text("0");
    skorLawan->text("0");
    timKita->text(inputTimKita->text());
    timLawan->text(inputTimLawan->text());
    for (const auto& zone : {BoundDepanObjectOne, BoundBelakangObjectOne, BoundDepanObjectTwo, BoundBelakangObjectTwo})
        zone->setActive(pair == PAIR_DOUBLE);
    Player1Score = Player2Score = 0;
    timeOnPlay = timeOnCheckDelay = 0;

    // Nothing begins where the last game has left it.
    RepositionBats();
    // The main puck stays off while paddles and controls are being set up, and comes on again once
    // Init is done.
    mPuck->object().setActive(false);
    PlacePuck(Player::None);
    ShowExtraPucks(0);
    for (const auto& puck : multiBallAvailable) puck->ResetPosition();

    Init();
    ApplyEffectsBola();
    mPuck->object().setActive(true);
    ApplyMultiBall();
    popupModeTimer->setActive(winRuleSelected == WIN_RULE_TIME);
    // Shows the full time at once, without waiting for the first frame.
    if (winRuleSelected == WIN_RULE_TIME) UpdateTimer(winRuleValue);
}

// Player one's three come first, each side with its paddle against the computer ahead of its two
// others. RepositionBats pairs this order with its marks, so change both together.
std::array<Ref<Bat>, 6> LevelController::AllBats() const {
    return {BatPlayer, BatPlayer1, BatPlayer2, BatOponent, BatOponent1, BatOponent2};
}

// Turns all six paddles off and resets them, then turns on those that this game uses, so none
// stays on from a game with another mode or pair.
void LevelController::Init() {
    for (const auto& bat : AllBats()) {
        const bool ours = bat == BatPlayer || bat == BatPlayer1 || bat == BatPlayer2;
        bat->object().setActive(false);
        bat->OwnedBy = ours ? Player::PlayerOne : Player::PlayerTwo;
        bat->Area = ours ? PlayerOneArea : PlayerTwoArea;
        bat->Controller = this;
        bat->CalculateBounding();
        bat->TargetPointTouch = {};
        bat->timeToRest = 0;
    }
    // The mode is asked first: against the computer there is one paddle a side, whatever pair
    // holds. Front paddles must lead the lists, because HandOutControls places the keys' pointer
    // on the first.
    if (mode == MODE_HUMAN_VS_COMPUTER) ListBatsKita = {BatPlayer}, ListBatsLawan = {BatOponent};
    else if (pair == PAIR_SINGLE) ListBatsKita = {BatPlayer1}, ListBatsLawan = {BatOponent1};
    else ListBatsKita = {BatPlayer1, BatPlayer2}, ListBatsLawan = {BatOponent1, BatOponent2};
    Bats = ListBatsKita;
    Bats.insert(Bats.end(), ListBatsLawan.begin(), ListBatsLawan.end());
    for (const auto& bat : Bats) bat->object().setActive(true);
    HandOutControls();
    // The first serve is an ordinary reset: after RespawnDelay paddles and puck are set on their
    // marks once more and the sound plays.
    start(ResetBoard(Player::None));
    BatsSpawnedEvent.Raise(*this);
}

/// Alone, the player has the mouse and both sets of keys. Two share them: letters on the left, arrows on the right, and
/// the mouse where it is pressed. With two paddles a side the keys' pointer is seen and stays, to be taken to either.
void LevelController::HandOutControls() {
    const bool alone = mode == MODE_HUMAN_VS_COMPUTER;
    halves[0]->followsMouse = alone;
    for (size_t i = 0; i < keyPointers.size(); ++i) {
        // Alone, both sets get side 0. With two people, set 0 steers the left and set 1 the right.
        const size_t side = alone ? 0 : i;
        const auto& bats = side == 0 ? ListBatsKita : ListBatsLawan;
        KeyPointer& keys = *keyPointers[i];
        keys.touch = halves[side];
        // With a single paddle the pointer rests on it and its sprite is hidden; with two it has
        // nothing to rest on, and the sprite shows where it is.
        keys.restsOn = bats.size() == 1 ? &bats.front()->object() : nullptr;
        keys.object().place(bats.front()->object().position());
        keys.object().get<FlatSprite>()->setEnabled(!keys.restsOn);
    }
}

// ---- each frame -----------------------------------------------------------------------------------------------------

void LevelController::RunGame(float dt_s) {
    timeOnPlay += dt_s;
    ValidateDelayCurang(dt_s);
    BringBackDeadPucks(dt_s);
    if (winRuleSelected != WIN_RULE_TIME) return;
    // The cast drops fractions: with 90 s to play, the first frame already shows 89, and 0 stands
    // during the last second. The game ends when the time has passed 90, not when 0 appears.
    UpdateTimer(int(float(winRuleValue) - timeOnPlay));
    if (timeOnPlay > float(winRuleValue)) EndGame();
}

/// Nobody may keep the main puck to himself.
void LevelController::ValidateDelayCurang(float dt_s) {
    const float x = mPuck->object().position().x;
    // Left of 0.8 is zone 0, from 0.8 to 3.8 the middle, -1, and beyond it 1. The middle counts as
    // a zone too, so a puck stuck there is also served again.
    const int zone = x < 0.8f ? 0 : x <= 3.8f ? -1 : 1;
    // exchange stores the new zone and yields the old one in a single step. Same zone adds the
    // frame's time; a change starts again from 0.
    timeOnCheckDelay = zone == std::exchange(checkDelayCurangPosisiPrev, zone) ? timeOnCheckDelay + dt_s : 0;
    if (timeOnCheckDelay <= kPuckMayIdle_s) return;
    TellOfIdlePuck();
    PlacePuck(Player::None);
    timeOnCheckDelay = 0;
}

/// The computer leaves an extra puck behind it alone, where the player cannot reach it: on the middle line he can.
void LevelController::BringBackDeadPucks(float dt_s) {
    for (const auto& puck : multiBallListActive) {
        const float before_s = puck->liesStill_s;
        puck->liesStill_s = puck->Speed() < kLiesStill ? before_s + dt_s : 0;
        // Acts just in the frame that crosses the limit. With frames of 0.5 s, going from 6 to 6.5
        // moves the puck; next time before_s is 6.5 and it is skipped. Speed of 1 or more sets the
        // count to 0 and arms it again.
        if (before_s > kPuckMayIdle_s || puck->liesStill_s <= kPuckMayIdle_s) continue;   // once, until it is played
        TellOfIdlePuck();
        // Only x changes to the middle; y and z are the puck's own starting ones.
        puck->object().place({NeutralPuckSopawn->position().x, puck->InitialPosition.y, puck->InitialPosition.z});
    }
}

void LevelController::TellOfIdlePuck() { SplashManager2D_Script::instance->Show(Ui::translated("UI_TABLE_IDLE"), 1); }

void LevelController::UpdateTimer(int sisa) {
    // The text is set only when the whole second changes, not in each frame.
    if (std::exchange(timerLastUpdate, sisa) != sisa) popupModeTimerText->text(text(sisa));
}

// ---- goals ----------------------------------------------------------------------------------------------------------

int LevelController::GetPlayerScore(Player _p) const {
    return _p == Player::PlayerOne ? Player1Score : _p == Player::PlayerTwo ? Player2Score : 0;
}

// The argument is the owner of the goal that was hit, so the other side scores: a puck in player
// two's goal raises Player1Score. The owner then gets the puck, as ResetBoard is given the same
// side. Listeners, in contrast, are told who scored.
void LevelController::PlayerGoal1_GoalScoredEvent(Player _goalOwner) {
    if (_goalOwner == Player::PlayerTwo) ++Player1Score;
    if (_goalOwner == Player::PlayerOne) ++Player2Score;
    if (_goalOwner != Player::None) start(ResetBoard(_goalOwner));
    PlayOnTable(myAudio, GoalSound);
    PlayerScoredEvent.Raise(_goalOwner == Player::PlayerTwo ? Player::PlayerOne : Player::PlayerTwo);
}

Routine LevelController::ResetBoard(Player _p) {
    // Noted before the wait; if the game has been left or begun anew meanwhile, the board is not
    // touched.
    const int game = gameNumber;
    co_await GameSeconds(RespawnDelay);
    if (game != gameNumber) co_return;
    RepositionBats();
    PlacePuck(_p);
    PlayOnTable(myAudio, RespawnSound);
    BoardResetEvent.Raise(*this);
}

// Moves the unused paddles as well; mark and paddle share an index.
void LevelController::RepositionBats() {
    const std::array marks{StartPlayer, StartPlayer1, StartPlayer2, StartOponent, StartOponent1, StartOponent2};
    const auto bats = AllBats();
    for (size_t i = 0; i < bats.size(); ++i) bats[i]->object().place(marks[i]->position());
}

void LevelController::PlacePuck(Player _p) {
    const auto mark = _p == Player::PlayerOne   ? Player1PuckSPawn
                      : _p == Player::PlayerTwo ? Player2PuckSPawn
                                                : NeutralPuckSopawn;
    mPuck->object().place(mark->position());
}

Routine LevelController::PlayGolEffect(int tipe, int posisi) {
    struct Explosion {
        Ref<Object> object;
        Ref<FlatParticles> particles;
        const std::vector<Ref<Object>>& places;
    };
    const Explosion kinds[] = {
        {explodeBatu, explodeBatuParticle, explodeBatuPosisi},
        {explodeAir, explodeAirParticle, explodeAirPosisi},
        {explodeFire, explodeFireParticle, explodeFirePosisi},
        {explodeSimple, explodeSimpleParticle, explodeSimplePosisi},
        {explodeKartun, explodeKartunParticle, explodeKartunPosisi}};
    // Numbers out of range end at the last kind: 7 becomes 4, and so does -1, which turns into a
    // huge size_t. explodeSounds needs a sound for each of the five kinds, as it is indexed
    // unchecked.
    const size_t kind = std::min(size_t(tipe), std::size(kinds) - 1);
    const Explosion& explosion = kinds[kind];
    const Ref<Object> goal = posisi == 0 ? gawangKita : gawangLawan;

    goal->setActive(false);
    explosion.object->setActive(true);
    const Object& mark = *explosion.places[size_t(posisi % 2)];
    explosion.particles->object().place(mark.position(), mark.turn());
    // Without this the burst would go on repeating if the effect was set to loop.
    explosion.particles->loops = false;
    explosion.particles->play();
    PlayOnTable(myAudio, explodeSounds[kind]);
    co_await GameSeconds(1.5f);
    // Done whatever gameNumber says: the goal was hidden above and must come back even if the game
    // was left during the 1.5 s.
    goal->setActive(true);
}

Routine LevelController::UpdateGolScore(int scoredBy) {
    const int game = gameNumber;
    skorKita->text(text(Player1Score));   // at once: the news of the goal lies over them only until the puck is back
    skorLawan->text(text(Player2Score));
    particleGolStar->object().place(
        (scoredBy == 1 ? particleGolStarPosisiLawan : particleGolStarPosisiKita)->position());
    co_await GameSeconds(0.5f);
    particleGolStar->play();
    co_await GameSeconds(1.2f);
    // Stopped before the game number is checked, so the stars do not play on after a game that was
    // left.
    particleGolStar->stop();
    if (game != gameNumber) co_return;
    // Asked 1.7 s after the goal (0.5 + 1.2). With several pucks more goals can fall in that time,
    // so a score may pass the target, say 6 with a target of 5; hence >= and not ==.
    if (winRuleSelected == WIN_RULE_SCORE && std::max(Player1Score, Player2Score) >= winRuleValue) EndGame();
}

// ---- the end --------------------------------------------------------------------------------------------------------

void LevelController::EndGame() {
    if (scene != SCENE_GAME) return;   // a goal just before has ended it
    // Equal scores give kDrawn, which can happen when time runs out. A 3 to 5 gives 1, player two.
    winner = Player1Score == Player2Score ? kDrawn : Player1Score > Player2Score ? 0 : 1;
    // Only a win of player one counts here; a draw is no win.
    resultCoinWin = winner == 0;
    KeepResult();
    start(ResetGame());
    PlayOnTable(myAudio, WinSound);
    ChangeScene(SCENE_WIN_ANTARA);
}

void LevelController::PlayerVictory(Player _p) {
    start(ResetGame());
    PlayOnTable(myAudio, WinSound);
    PlayerWonEvent.Raise(_p);
}

// Clears the table for whatever follows: after GameResetDelay the paddles return to their marks
// and the puck to the neutral one, and listeners are told.
Routine LevelController::ResetGame() {
    co_await GameSeconds(GameResetDelay);
    RepositionBats();
    PlacePuck(Player::None);
    GameResetEvent.Raise(*this);
}

void LevelController::EnterNotice() {
    // The puck's object is wrapped in a Ref because std::array deduces its type only when all
    // elements have the same one.
    InActivateAll(std::array{batsAll, popupWinAntaraBtn, popupMenuTop, Ref<Object>(mPuck->object())});
    popupWinAntaraText->translate(
        winRuleSelected == WIN_RULE_SCORE ? "UI_TABLE_SCORE_REACHED" : "UI_TABLE_TIME_REACHED");
    popupWinAntaraText->show();
    popupWinAntara->setActive(true);
    isWinAntaraDone = false;
    ShowExtraPucks(0);
    // Switched off one by one besides batsAll, so that turning batsAll on in EnterGame brings none
    // back before Init has picked.
    for (const auto& bat : AllBats()) bat->object().setActive(false);
}

// The notice stands for 1.7 s, then score and clock go. If an advert is due and ready, its square
// is shown and another 5.3 s pass, 7 s in all; otherwise the result follows at once.
Routine LevelController::LeadToWinner() {
    co_await GameSeconds(1.7f);
    InActivateAll(std::array{popupSkor, popupModeTimer});
    HideBanners();
    if (iklanDisplayPatternStateCurrent && AdvertPlayer::Has(AdvertFormat::SquareBanner)) {
        AdsManager_Script::instance->ShowBannerSquare(AdsManager_Script::CENTER, GlobalClass::GAME_ID_CHALLENGE_2D);
        co_await GameSeconds(5.3f);
    }
    ShowHowItEnded();
    popupWinAntaraText->hide();
}

/// Above the button that leads on: the score has left the table.
void LevelController::ShowHowItEnded() {
    const auto show = [this](const char* part, const std::string& words) {
        popupWinAntaraBtn->find<Widget>(part)->text(words);
    };
    // Names come from the labels that StartGame filled, not from the input fields, so they are
    // those the game was played under.
    show("name-one", timKita->text());
    show("goals-one", text(Player1Score));
    show("goals-two", text(Player2Score));
    show("name-two", timLawan->text());
    // Shown last, when all four texts are in place, so that the previous game's result does not
    // flash up.
    popupWinAntaraBtn->setActive(true);
}

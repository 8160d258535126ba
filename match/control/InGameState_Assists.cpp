// Who starts an assist, and between which two men: the user's buttons, corners, and the computer's carrier.
#include "engine/ui/widget.hpp"
#include "match/control/AssistSteps.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/KickParts.hpp"

using namespace assists;
using assist_kind::HighBall;

static auto assistsExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(assistImajiner)
        .FIELD(selectedPemainPenandaCorder)
        .FIELD(assistMode)
        .FIELD(isAssistHeadingOff)
        .FIELD(assistModeTestEnable)
        .FIELD(assistModeTest)
        .HANDLER(Click_Control_Assist_Pure)
        .HANDLER(Click_Control_Assist_Pure_OnCornerKick)
        .HANDLER(Click_Control_Assist_Pure_OnCornerKick_Select);

// ---- what all assists share

static assist_kind::Pair PairOf(const Player_Script& passer, const Player_Script& receiver) {
    // The attack direction is the receiver's, and the match's own minimum for headers replaces the
    // default of 15 m.
    return {passer.position(), receiver.position(), receiver.AttackSign(), receiver.mapTriggerLain.size() >= 3,
            receiver.inGame->Assist_DistanceMinimumHeading_v2};
}

// Either man may be missing. Both stay recorded as the pair; just their part in the assist ends.
void assists::StopAssistPair(MatchAssists& match) {
    if (match.assistPenerima) match.assistPenerima->StopAssistPenerima();
    if (match.assistPengumpan) match.assistPengumpan->StopAssistPengumpan();
}

// The kind must be stored before GetAssistAnimasi, which reads it, and `assistPenerima` must be
// set. The kind is also the index into the tables of animations and times, so a new kind needs an
// entry in both.
static void SetAssistKind(InGameState_Script& match, int kind, Vec3 source) {
    match.assistMode = kind;
    match.GetAssistAnimasi(source, *match.assistPenerima);
    match.assistTimeOn = match.assistTimeOnArr_v2.at(kind);
}

void assists::StartAssist(InGameState_Script& match, Player_Script& passer, Player_Script& receiver, int kind) {
    // Comes before the pair is replaced: afterwards the former men could no longer be reached, and
    // a man who is in both pairs would be stopped right after his start.
    StopAssistPair(match);
    match.assistLast = float(Clock::real);
    match.assistPengumpan = passer;
    match.assistPenerima = receiver;
    passer.StartAssistAsPengumpan(receiver);
    receiver.StartAssistAsPenerima();
    // Last, since it reads the new receiver from the match.
    SetAssistKind(match, kind, passer.position());
}

int assists::WithoutHeader(const MatchAssistKinds& match, int kind) {
    return kind == match.ASSIST_MODE_HEADING && match.isAssistHeadingOff ? match.ASSIST_MODE_BICYCLE : kind;
}

// Callers put this outermost, so the kind under test also wins over the rule that turns headers
// into bicycle kicks.
static int OrKindUnderTest(const MatchAssistKinds& match, int kind) {
    if (!match.assistModeTestEnable) return kind;
    if (match.isTracePengumpanAssist) logLine("AssitMode Enabled assistMode ", match.assistModeTest);
    return match.assistModeTest;
}

void InGameState_Script::GetAssistAnimasi(Vec3 posSumber, const Player_Script& penerima) {
    const Vec3 at = penerima.position();
    // The side is mirrored with the half of the pitch. A receiver at x 2, z -35 with the ball
    // coming from x 8 uses the left foot; at z 35 he does not. Of the kinds, the volley alone has
    // an animation for the left.
    const bool leftFoot = (at.x < posSumber.x) == (at.z < 0);
    assistAnimasi =
        assistMode == ASSIST_MODE_VOLLEY && leftFoot ? "3D_volley_kiri" : arrAnimasiAssistNew_v3.at(assistMode);
}

// ---- the user's buttons

Player_Script* assists::AssistPasser(const Sphere& ball, const Ref<Player_Script>& active) {
    return (ball.owner_script ? ball.owner_script : active).get();
}

Player_Script* assists::PredictUserReceiver(InGameState_Script& match, const Player_Script& passer) {
    // The number is kept in the match even when no receiver is returned; a negative one means that
    // nobody was found.
    const int number = match.prediksiPassingNo = match.GetPlayerTerdekatGawangLawan(passer.no);
    return number >= 0 && match.sphereState == match.SPHERE_STATE_HOLD_KITA
               ? match.playersScript[number].get()
               : nullptr;
}

// The kind is asked for through a function because it depends on the receiver, who is known only
// after the checks. The press effect plays even for a refused press.
bool assists::PressAssistButton(InGameState_Script& match, const std::function<int(const assist_kind::Pair&)>& kindOf) {
    match.PlayPressEffect(match.BtnAssistArr);
    if (!match.AllowItem("assist"_item)) return false;
    Player_Script* passer = AssistPasser(*match.sphere, match.sphere->inputPlayerScript);
    if (!passer) return false;
    // Without a receiver the item is not spent, yet the press still counts and the result is true.
    if (Player_Script* receiver = PredictUserReceiver(match, *passer)) {
        StartAssist(match, *passer, *receiver, kindOf(PairOf(*passer, *receiver)));
        match.SpendItem("assist"_item);
    }
    match.UpdateControlStatusAvailability();
    return true;
}

void InGameState_Script::Click_Control_Assist_Pure() {
    const auto kindOf = [this](const assist_kind::Pair& pair) {
        // The order matters: first the kind by position, then the ban on headers, then the kind
        // under test.
        return OrKindUnderTest(*this, WithoutHeader(*this, ForUser(pair, HighBall::ByAngle)));
    };
    if (PressAssistButton(*this, kindOf)) isAssistPure = true;
}

// ---- the user's corner

static void ChooseCornerTarget(MatchAssists& match, int place) {
    const auto& targets = match.listCornerKickSasaran;
    // Steps past the taker, who cannot pass to himself. With five targets, place 5 wraps to 0; if
    // the taker is there, place 6 gives 1. The list must not be empty, as its size is the divisor.
    if (targets[place % targets.size()] == match.assistCornerKick_Pengumpan) ++place;
    // Stored already wrapped, so the next choice can simply add 1.
    match.selectedCornerKickSasaran = place % int(targets.size());
    Player_Script& target = *(match.assistCornerKick_Penerima = targets[match.selectedCornerKickSasaran]);
    // He takes up his part while the corner is still being aimed, before any kick.
    target.StartAssistAsPenerima();
    target.isOnAssistSasaran_CornerKick = true;
    target.DrawPenandaCornerKick_AssistSasaran();
}

void InGameState_Script::InitAssistOnCornerKick(std::vector<Ref<Player_Script>> targets, Player_Script& pengumpan) {
    listCornerKickSasaran = std::move(targets);
    assistCornerKick_Pengumpan = pengumpan;
    // Cleared first, so with an empty list no target of an earlier corner is left and the kick
    // button does nothing.
    assistCornerKick_Penerima = nullptr;
    if (!listCornerKickSasaran.empty())
        ChooseCornerTarget(*this, chance.whole(0, int(listCornerKickSasaran.size()) - 1));
}

void InGameState_Script::Click_Control_Assist_Pure_OnCornerKick_Select() {
    if (listCornerKickSasaran.empty()) return;
    // The former target must be released before the next is chosen, or two men would be waiting
    // for the same ball.
    if (assistCornerKick_Penerima) assistCornerKick_Penerima->StopAssistPenerima();
    ChooseCornerTarget(*this, selectedCornerKickSasaran + 1);
    ShowHidePenandaCornerKick(true);
}

void InGameState_Script::Click_Control_Assist_Pure_OnCornerKick() {
    // The marker goes even when there is no pair to play the corner.
    ShowHidePenandaCornerKick(false);
    if (!assistCornerKick_Pengumpan || !assistCornerKick_Penerima) return;
    Player_Script &taker = *assistCornerKick_Pengumpan, &target = *assistCornerKick_Penerima;
    // In front of goal this is a header without any draw: from a taker at x 30, z 50 to a target
    // at x 3, z 44 the ball travels about 28 m, well over a minimum of 15. With headers off it
    // becomes a bicycle kick below.
    const int kind = ForUser(PairOf(taker, target), HighBall::Headed);
    kicks::Trace(taker, "Assist Corner Kick distance {0}", squaredDistance(taker.position(), target.position()).m2());
    kicks::Trace(taker, "Assist Corner Kick assistMode Awal {0}", kind);
    StartAssist(*this, taker, target, OrKindUnderTest(*this, WithoutHeader(*this, kind)));
    taker.isOnAssistKickCorner_AsPengumpan = isAssistPure = true;
    state = PLAYING;
    EnablepopupCornerHelp(false);
}

void InGameState_Script::ShowHidePenandaCornerKick(bool val) {
    // The marker is touched on a change alone, so repeated calls cost nothing.
    if (std::exchange(ShowHidePenandaCornerKick_Val, val) != val) selectedPemainPenandaCorder->show(val);
}

// ---- the computer's

static void TraceComputerAssist(const MatchAssists& match, int foreseen) {
    kicks::Trace(*match.assistPengumpan,
                 "Do ASSIST PURE LAWAN prediksiPassingNo {0} | Posisi {1} | assistMode {2} | assistAnimasi {3} | "
                 "assistTimeOn {4}",
                 foreseen, match.assistPenerima->position(), match.assistMode, match.assistAnimasi, match.assistTimeOn);
}

void InGameState_Script::Click_Control_Assist_Pure_AsLawan() {
    constexpr int kVolleysFromMinute = 26;   // of each half
    // Done before the checks, so a call that finds no passer or receiver still ends the assist
    // that was running.
    StopAssistPair(*this);
    Player_Script* passer = AssistPasser(*sphere, sphere->inputPlayerOponentScript);
    if (!passer) return;
    // Set before a receiver is looked for: play goes on even when no assist comes of it.
    state = PLAYING;
    prediksiPassingNo = GetPlayerTerdekatGawangKita(passer->no);
    if (prediksiPassingNo < 0 || sphereState != SPHERE_STATE_HOLD_LAWAN) return;

    Player_Script& foremost = *oponentsScript[prediksiPassingNo];
    Player_Script& open = passer->CekIsDepanAdaOther_Passing_v2(foremost);
    // The alternative man counts only within the computer's range. At z -30 he is too far out and
    // the foremost gets the ball; at z -35 he keeps it.
    Player_Script& receiver = open.position().z > -assist_kind::kComputersRange_z ? foremost : open;
    // The minute is taken within the half: 30 allows volleys, while 50 is minute 5 of the second
    // half and gives headers.
    const HighBall highBall =
        ScorerTimeHUD::instance->minutes % 45 >= kVolleysFromMinute ? HighBall::ByAngle : HighBall::Headed;
    // The computer's kind is used as it is; neither the user's ban on headers nor the kind under
    // test applies here.
    StartAssist(*this, *passer, receiver, ForComputer(PairOf(*passer, receiver), highBall));
    passer->isOnAssistKickCorner_AsPengumpan = isAssistPure = true;
    if (!isTraceOponentAction) return;
    kicks::Trace(*passer, "AssistPureLawan {0} -> {1} || Posisi Pengumpan {2} | distance ke penerima {3}", passer->nama,
                 receiver.nama, passer->position(), squaredDistance(passer->position(), receiver.position()).m2());
    TraceComputerAssist(*this, prediksiPassingNo);
}

void InGameState_Script::Click_Control_Assist_Pure_AsLawan_OnCorner(Player_Script& pengumpan, Player_Script* penerima) {
    StopAssistPair(*this);
    assistPengumpan = pengumpan;
    // Without a receiver the taker is still recorded as passer, but no assist starts and
    // `isAssistPure` is left alone.
    if (!penerima) return;
    StartAssist(*this, pengumpan, *penerima,
                OrKindUnderTest(*this, ForComputer(PairOf(pengumpan, *penerima), HighBall::Headed)));
    isAssistPure = true;
    kicks::Trace(pengumpan, "Assist Pure Lawan Posisi Pengumpan {0} -> Penerima {1} | pos {2} -> {3} | dist {4} ",
                 pengumpan.nama, penerima->nama, pengumpan.position(), penerima->position(),
                 squaredDistance(pengumpan.position(), penerima->position()).m2());
    TraceComputerAssist(*this, prediksiPassingNo);
}

void InGameState_Script::Do_Assist_Lawan(Player_Script* passer, Player_Script& target) {
    // No passer given means the computer's active man. If there is none either, the running assist
    // is ended.
    if (!passer) passer = sphere->inputPlayerOponentScript.get();
    if (!passer) return StopAssistPair(*this);
    prediksiPassingNo = target.no;
    const assist_kind::Pair pair = PairOf(*passer, target);
    kicks::Trace(*passer, "!!!!!!! OPONENT ASSIST wajibBicycle {0} distance {1} zDistance {2}", IsWide(pair),
                 squaredDistance(pair.passer, pair.receiver).m2(), std::abs(pair.receiver.z - pair.passer.z));
    // StartAssist stops the former pair itself, so this way needs no stop of its own.
    StartAssist(*this, *passer, target, ForComputerCarrier(pair));
}

// ---- a receiver without a passer

static void StartReceiverAlone(InGameState_Script& match, Player_Script& receiver, int kind) {
    // Just the receiver is replaced. A passer from an earlier assist stays recorded, and
    // `assistLast` keeps its time.
    if (match.assistPenerima) match.assistPenerima->StopAssistPenerima();
    match.assistPenerima = receiver;
    receiver.StartAssistAsPenerima();
    // With no passer the ball's own position decides from which side he is served, and so the foot
    // of a volley.
    SetAssistKind(match, kind, match.sphere->position());
}

void InGameState_Script::Do_Assist_Lawan_As_Penerima(Player_Script& target) {
    // The -1 selects the computer's end and its range of 33, which counts as reached at exactly z
    // -33.
    StartReceiverAlone(*this, target, assist_kind::ForReceiverAlone(target.position(), -1));
}

void InGameState_Script::Do_Assist_Kita_As_Penerima(Player_Script& target) {
    // The user's man must be beyond 27, and the ban on headers applies to him as it does to the
    // button.
    StartReceiverAlone(*this, target, WithoutHeader(*this, assist_kind::ForReceiverAlone(target.position(), 1)));
}

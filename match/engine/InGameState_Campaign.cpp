// The built-in campaign: three group matches, quarter-final, semi-final and final, with its news and its coupon.
#include "commentary/GameHistory.hpp"
#include "commentary/GoalGenerator.hpp"
#include "commentary/GoalProcess.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "engine/device/machine.hpp"
#include "engine/device/web.hpp"
#include "engine/ui/ui.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/presentation/Camera_Script.hpp"

static auto campaignExposed = Exposed<InGameState_Script>("InGameState_Script").FIELD(couponService);

namespace {
namespace campaign {
using Game = InGameState_Script;

void RestartClosingSweep() {
    Camera_Script::closingKameraAdderTime = Camera_Script::closingKameraAdder = Camera_Script::closingKameraAdderSign =
        1;
    Camera_Script::closingKameraKiriKanan = -54;
    Camera_Script::closingKameraCounter = 0;
    Camera_Script::intXPos = 20;
}

void GoOnAt(int level) {
    store().setCurrentLevel(level);
    store().setCurrentLevelStatus(level, GlobalClass::BABAK_STATUS_INIT);
}

void Lose(MatchCampaign& game) {
    game.MUST_RESET = true;
    GameHistory::SaveGameHistory(true, false);
    GameScore::ResetAll();
    GoOnAt(0);
}

void AfterGroupMatch(MatchCampaign& game, int level) {
    int& points = game.levelStatistikPoin = 0;
    for (int played = 0; played <= level; ++played)
        if (const auto match = GameScore::getGameScore(played)) points += match->poin;
    const int matchesLeft = GlobalClass::BABAK_PENYISIHAN_END - level;
    if (game.MUST_RESET || points + 3 * matchesLeft < GameScore::MINIMAL_POIN) return Lose(game);
    if (matchesLeft == 0) {
        game.LOLOS_GROUP = true;
        GlobalClass::setSpeechUnlocked(1);
    }
    GoOnAt(level + 1);
    GameScore::saveSemiFinalGagal(0);
}

/// A quarter-final or a semi-final. Gives how often it has been lost now.
int AfterKnockOutMatch(MatchCampaign& game, int level, bool won, int defeats, int defeatsAllowed) {
    if (won) {
        store().setCurrentLevel(level + 1);
        return 0;
    }
    if (defeats >= defeatsAllowed) {
        Lose(game);
        return defeats;
    }
    GoOnAt(level);
    return defeats + 1;
}

void AfterFinal(MatchCampaign& game, bool won) {
    if (won) {
        GameHistory::SaveGameHistory(true, true);
        store().setCurrentLevel(0);
        GameScore::ResetAll();
    } else if (const int defeats = GameScore::getFinalGagal(); defeats < GameScore::FINAL_GAGAL_MAKS) {
        GameScore::saveFinalGagal(defeats + 1);
        GoOnAt(GlobalClass::BABAK_FINAL);
    } else {
        game.MUST_RESET = true;
        GameScore::ResetToSemiFinal();
        GameScore::saveSemiFinalGagal(1);
        GoOnAt(0);
    }
}

void MoveOn(MatchCampaign& game, int level, bool won) {
    if (level <= GlobalClass::BABAK_PENYISIHAN_END) return AfterGroupMatch(game, level);
    switch (level) {
    case GlobalClass::BABAK_PEREMPAT_FINAL:
        game.LOLOS_PEREMPAT_FINAL = won;
        return GameScore::savePerempatFinalGagal(AfterKnockOutMatch(
            game, level, won, GameScore::getPerempatFinalGagal(), GameScore::PEREMPAT_FINAL_GAGAL_MAKS));
    case GlobalClass::BABAK_SEMI_FINAL:
        game.LOLOS_SEMI_FINAL = won;
        return GameScore::saveSemiFinalGagal(
            AfterKnockOutMatch(game, level, won, GameScore::getSemiFinalGagal(), GameScore::SEMI_FINAL_GAGAL_MAKS));
    case GlobalClass::BABAK_FINAL: game.LOLOS_FINAL = won; return AfterFinal(game, won);
    }
}

// ---- news

/// A competition can have more levels than the campaign has names for.
size_t NamedLevel(const MatchFlow& game) { return size_t(std::clamp(game.currentLevel, 0, GlobalClass::BABAK_FINAL)); }

GoalProcess WriteNews(Game& game, std::string title, GoalProcess::Names ours, GoalProcess::Names theirs) {
    game.counterJudul = GlobalClass::getCounterJudul(0);
    const GameScore match = game.currentGameScore.value_or(game.GetGameScoreCurrent());
    GoalProcess news(match.goalerKita, match.goalerLawan, GameScore::GetNamaTeamKita(),
                     GlobalClass::arrNamaTim[NamedLevel(game)], std::move(title), std::move(ours), std::move(theirs));
    news.arrStadion = {GlobalClass::arrStadion[NamedLevel(game)]};
    news.poin = game.levelStatistikPoin;
    news.level = GoalProcess::StageOfCampaignLevel(match.level);
    news.reset = game.MUST_RESET;
    GoalGenerator::generateJudul(news);
    store().setGameStory(game.currentLevel, news.judul);
    GoalGenerator::generateNarasi(news);
    store().setGameStoryContent(game.currentLevel, news.narasi);
    return news;
}

// ---- coupon

std::string CouponLink(const MatchCampaign& game, int level) {
    const int round = game.LOLOS_GROUP ? 0 : game.LOLOS_SEMI_FINAL ? 1 : game.LOLOS_FINAL ? 2 : 0;
    return text(game.couponService, "/ticker/kupon?hash_aplikasi=", inLink(store().getHashAplikasi()),
                "&width=", int(Ui::size().x), "&height=", int(Ui::size().y), "&versi=", inLink(Machine::version),
                "&level=", level, "&nama=", inLink(game.kuponNama), "&asal=", inLink(game.kuponAsal),
                "&phone=", inLink(game.kuponPhone), "&tipe=", round);
}
}   // namespace campaign
}   // namespace

void InGameState_Script::ReInitBabak() {
    timeToKickOff = 8;
    isHitungPoin = false;
    campaign::RestartClosingSweep();
    timeToKomentarSerangan = 15;
    timeToShowStatistikNext = 0;

    const bool halfTime = bFirstHalf == 1;
    GameScore match = GetGameScoreCurrent();
    match.level = store().getCurrentLevel();
    match.status = halfTime ? GlobalClass::BABAK_STATUS_SETENGAH : GlobalClass::BABAK_STATUS_TUNTAS;
    match.saveGameScore(match.level);
    store().setCurrentLevelStatus(match.level, match.status);
    GameHistory::SaveGameHistory(false, false);
    if (halfTime) return;

    levelStatistik = match.level;
    currentGameScore = match;
    campaign::MoveOn(*this, match.level, score_kita > score_lawan);
}

GameScore InGameState_Script::GetGameScoreCurrent() const {
    GameScore match;
    match.skorKita = score_kita, match.skorLawan = score_lawan;
    match.tolvashKita = tolvashKita, match.tolvashLawan = tolvashLawan;
    match.possKita = PossessionPercentKita(), match.possLawan = 100 - match.possKita;
    match.goalerKita = goalerKita, match.goalerLawan = goalerLawan;
    match.story = "-";
    match.poin = match.hitungPoin();
    match.level = currentLevel;
    return match;
}

std::string InGameState_Script::GenerateBuletinJudul() {
    const ClassRuntime& match = *ClassRuntime::instance;
    return campaign::WriteNews(
               *this, ClassRuntime::getMatchTitle(), match.teamKita->arrPemain, match.teamLawan->arrPemain)
        .judul;
}

std::string InGameState_Script::GenerateBuletinStory() {
    const auto &ours = GlobalClass::getNamaPemainKitaAt(0), &theirs = GlobalClass::getNamaPemainLawanAt(currentLevel);
    return campaign::WriteNews(*this, GlobalClass::arrPertandingan[campaign::NamedLevel(*this)],
                               {ours.begin(), ours.end()}, {theirs.begin(), theirs.end()})
        .narasi;
}

Routine InGameState_Script::kirimHasilPertandingan() {
    // The link carries name, town and phone number: it goes nowhere unencrypted, and into no log.
    bool arrived = false;
    if (couponService.starts_with("https://")) {
        const WebAnswer answer = co_await WebRequest({campaign::CouponLink(*this, currentLevel)});
        arrived = answer.ok();
    }
    showProgressPengirimanKuponDone = arrived;
    pesanKirimKupon = arrived ? "Data Sudah Dikirim" : "Data Gagal Dikirim";
    showProgressPengirimanKupon = false;
}

// The built-in campaign's newspaper and its prize coupon: no form leads here.
#include "commentary/GoalGenerator.hpp"
#include "commentary/GoalProcess.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "engine/device/machine.hpp"
#include "engine/device/web.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"

// Writes the newspaper piece about a campaign match and sends in the prize coupon. Both news calls
// go through WriteNews, which fills a GoalProcess from the match, has GoalGenerator write into it
// and stores headline and story before the caller picks one of them. For the coupon, kirimKupon
// waits for kirimHasilPertandingan, which builds the link, sends it and leaves the outcome in the
// progress fields. The campaign flags LOLOS_... decide both the stage wording and the number in
// the link.
static auto couponExposed = Exposed<InGameState_Script>("InGameState_Script").FIELD(couponService).FIELD(bgGreen);

// ---- news

/// A competition can have more levels than the campaign has names for.
static size_t NamedLevel(const MatchFlow& game) {
    // Keeps the level usable as an index into the name tables: -1 becomes 0, and a level past
    // BABAK_FINAL gets the name of the final.
    return size_t(std::clamp(game.currentLevel, 0, GlobalClass::BABAK_FINAL));
}

// Either caller overwrites both the stored headline and the stored story of the level, because the
// two are written together here. The lists of names are taken by value and moved on into the news.
static GoalProcess WriteNews(InGameState_Script& game, std::string title, GoalProcess::Names ours,
                             GoalProcess::Names theirs) {
    game.counterJudul = GlobalClass::getCounterJudul(0);
    // A score already fixed in currentGameScore wins over the running one. Note that value_or
    // evaluates its argument in both cases, so GetGameScoreCurrent is called even when its result
    // is dropped.
    const GameScore match = game.currentGameScore.value_or(game.GetGameScoreCurrent());
    GoalProcess news(match.goalerKita, match.goalerLawan, GameScore::GetNamaTeamKita(),
                     GlobalClass::arrNamaTim[NamedLevel(game)], std::move(title), std::move(ours), std::move(theirs));
    news.arrStadion = {GlobalClass::arrStadion[NamedLevel(game)]};
    news.poin = game.levelStatistikPoin;
    news.level = GoalProcess::StageOfCampaignLevel(match.level);
    news.reset = game.MUST_RESET;
    GoalGenerator::generateJudul(news);
    // The store gets the plain level, not the clamped one, so matches past the last named level
    // keep separate stories although they share a stadium and a team name.
    store().setGameStory(game.currentLevel, news.judul);
    GoalGenerator::generateNarasi(news);
    store().setGameStoryContent(game.currentLevel, news.narasi);
    return news;
}

std::string MatchAttic::GenerateBuletinJudul() {
    const ClassRuntime& teams = *ClassRuntime::instance;
    return WriteNews(match(), ClassRuntime::getMatchTitle(), teams.teamKita->arrPemain, teams.teamLawan->arrPemain)
        .judul;
}

std::string MatchAttic::GenerateBuletinStory() {
    // The names come from GlobalClass here and from ClassRuntime for the headline. The ranges are
    // copied into the news, so nothing in it points back at these lists.
    const auto &ours = GlobalClass::getNamaPemainKitaAt(0),
               &theirs = GlobalClass::getNamaPemainLawanAt(match().currentLevel);
    return WriteNews(match(), GlobalClass::arrPertandingan[NamedLevel(match())], {ours.begin(), ours.end()},
                     {theirs.begin(), theirs.end()})
        .narasi;
}

// ---- the coupon

namespace {
struct Stage {
    // Both point at string literals, so a Stage can be returned by value and owns nothing.
    const char *name, *prize;
};
// The flags are tested from the group upwards and the first one set wins, so LOLOS_GROUP hides any
// later flag. With none set, the last line gives the group stage.
Stage StageReached(const MatchCampaign& game) {
    if (game.LOLOS_GROUP) return {" Menuju Babak Perempat Final", " Kategori D"};
    if (game.LOLOS_PEREMPAT_FINAL) return {" Menuju Babak Semi Final", " Kategori C"};
    if (game.LOLOS_SEMI_FINAL) return {" Menuju Babak Final", " Kategori B"};
    if (game.LOLOS_FINAL) return {" Menjuarai Piala Sardovan", " Kategori A"};
    return {"Kalahkan Vietnam di Fase Grup.", " Kategori D"};
}
}   // namespace

std::string MatchAttic::getTipe() const { return StageReached(match()).name; }
std::string MatchAttic::getKategoriMerchandise() const { return StageReached(match()).prize; }

void MatchAttic::showProgressPengirimanKuponGUI() {
    pesanKirimKupon = "Mengirim Form... Mohon Tunggu..";
    bgGreen->text(pesanKirimKupon);
    bgGreen->show();
}

// The panel goes away when the sending has ended, whether it succeeded or not; the outcome stays
// in pesanKirimKupon.
Routine MatchAttic::kirimKupon() {
    co_await start(kirimHasilPertandingan());
    bgGreen->hide();
}

static std::string CouponLink(const InGameState_Script& game) {
    // LOLOS_GROUP is tested first here as well, so it gives 0 even when LOLOS_FINAL is set.
    // LOLOS_FINAL without the flags before it gives 2.
    const int round = game.LOLOS_GROUP ? 0 : game.LOLOS_SEMI_FINAL ? 1 : game.LOLOS_FINAL ? 2 : 0;
    return text(game.couponService, "/ticker/kupon?hash_aplikasi=", inLink(store().getHashAplikasi()),
                "&width=", int(Ui::size().x), "&height=", int(Ui::size().y), "&versi=", inLink(Machine::version),
                "&level=", game.currentLevel, "&nama=", inLink(game.kuponNama), "&asal=", inLink(game.kuponAsal),
                "&phone=", inLink(game.kuponPhone), "&tipe=", round);
}

Routine MatchAttic::kirimHasilPertandingan() {
    // The link carries name, town and phone number: it goes nowhere unencrypted, and into no log.
    bool arrived = false;
    // With any other beginning no request is made at all; arrived stays false and the user reads
    // the same message as after a failed sending.
    if (couponService.starts_with("https://")) {
        const WebAnswer answer = co_await WebRequest({CouponLink(match())});
        arrived = answer.ok();
    }
    showProgressPengirimanKuponDone = arrived;
    pesanKirimKupon = arrived ? "Data Sudah Dikirim" : "Data Gagal Dikirim";
    showProgressPengirimanKupon = false;
}

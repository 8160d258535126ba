/*
 * Keeps the player's league standing, daily bonus and small switches in the saved data of
 * GlobalClass, and copies some of them onto widgets. A standing travels from a backend record
 * through a ScoreKontribusi into one dash-joined string, which ReadStanding takes apart again. The
 * super points hang on one flag: ValidateSuperPoin sets it by comparing days, SaveSuperPoin uses
 * it up and stores the day, so ValidateSuperPoin has to run first.
 */
#include "app/AppManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "community/leaderboards/ScoreKontribusi.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "monetisation/BonusManager_Script.hpp"

/// "7-12-340": team, rank, points.
static std::optional<std::array<int, 3>> ReadStanding(const char* key) {
    const std::string stored = GlobalClass::instance->getData(key, "");
    if (stored.find('-') == stored.npos) return {};
    const auto parts = Utiliti::splitToIntArr(stored, "-");
    // Three numbers or nothing: "7-12" has a dash but gives two parts and is refused, so callers
    // can index 0 to 2 without a check.
    if (!parts || parts->size() != 3) return {};
    return std::array{(*parts)[0], (*parts)[1], (*parts)[2]};
}
std::optional<std::array<int, 3>> AppManager_Script::GetInfoRankLeague() const {
    return ReadStanding(TABLE_RANK_LEAGUE);
}
std::optional<std::array<int, 3>> AppManager_Script::GetInfoPoinLeague() const {
    return ReadStanding(TABLE_POIN_LEAGUE);
}

// The order must stay team, rank, points, since ReadStanding tells the parts apart by position
// alone.
void AppManager_Script::SaveInfoRankLeague(const ScoreKontribusi& score) {
    GlobalClass::instance->saveData(TABLE_RANK_LEAGUE, text(score.tim, "-", score.rank, "-", score.nilai));
}
// rankDefault only fills the middle place so that ReadStanding still finds three parts; it is not
// the rank of this score.
void AppManager_Script::SaveInfoPoinLeague(const ScoreKontribusi& score) {
    GlobalClass::instance->saveData(TABLE_POIN_LEAGUE, text(score.tim, "-", rankDefault, "-", score.nilai));
}

/// Those in which he has chosen a team.
static std::vector<int> OwnLeagues() {
    std::vector<int> ids;
    // -1 stands for no choice, so team 0 counts as chosen.
    for (const auto& competition : BundleManager_Script::instance->listMatch)
        if (competition->GetTipe() == GlobalClass::SOCCER_TIPE_LIGA && store().getTimJagoan(competition->id, -1) >= 0)
            ids.push_back(competition->id);
    return ids;
}

/// The boards hand it over, too, but he may have played since he last opened them.
Routine AppManager_Script::UpdateInfoRankLeague() {
    std::optional<ScoreKontribusi> latest;   // of the league that he played last
    const Path supporters(FirebaseManagement::instance->TABLE_SOCCER_KONTRIBUSI_TERBAIK);
    // Taken once, before the first wait: every league is read for the same year, even if the year
    // turns during the loop.
    const std::string year = Utiliti::getTanggal_YearlyStatistik(), own = Path::name(store().getHashAplikasi());
    for (const int id : OwnLeagues()) {
        const auto record =
            co_await backend.read(supporters / id / store().getTimJagoan(id, -1) / "yearly" / year / own);
        // A failed read or a record of another shape drops this league alone; the others still
        // compete.
        if (!record.ok() || !record->isMap()) continue;
        const auto score = ScoreKontribusi::FromRecord(*record);
        // Strictly later wins: with updates at 100, 250 and 250 the second record is kept and the
        // third does not replace it.
        if (!latest || score.last_update > latest->last_update) latest = score;
    }
    // With no record at all, the standing saved earlier stays untouched.
    if (!latest) co_return;
    SaveInfoRankLeague(*latest);
    ShowRankIfAvailable();
}

// ---- super points: once for each day of the server ------------------------------------------------------------------

void AppManager_Script::ValidateSuperPoin() {
    if (SuperPoinInfoTxt)
        SuperPoinInfoTxt->text(text(": : ", Utiliti::Retranslate(Ui::translated(
                                                "INFO_SUPER_POIN", {text(Settingan::getBonusMatch_SuperPoinWin()),
                                                                    text(Settingan::getBonusMatch_SuperPoinDraw())}))));
    const std::string today = BonusManager_Script::Today();
    // An empty day has to block the bonus, since it would differ from a saved day and pass for a
    // new one.
    IsSuperPoinTodayAvailable = !today.empty() && today != SaveSuperPoinToRemote();
    if (BtnSuperPoin) BtnSuperPoin->setActive(IsSuperPoinTodayAvailable);
}

/// It would cover what stands on the champions' podium.
static Routine TellOfSuperPoints(AppManager_Script&, int amount) {
    co_await Until([] {
        // Looked up afresh at each check, because the match can go away while this waits.
        const auto* match = InGameState_Script::instance.get();
        return !match || match->state != InGameState::PODIUM_SELEBRASI;
    });
    SplashManager_Script::instance->Show(
        Utiliti::Retranslate(Ui::translated("SUPER_POIN_CONGRATULATION", {text(amount)})), 7);
}

int AppManager_Script::SaveSuperPoin(bool win) {
    // Reads and lowers the flag in one step, so a second call gets 0 without waiting for
    // ValidateSuperPoin to compare days again.
    if (!std::exchange(IsSuperPoinTodayAvailable, false)) return 0;
    const int amount = win ? Settingan::getBonusMatch_SuperPoinWin() : Settingan::getBonusMatch_SuperPoinDraw();
    // Runs on its own: the caller gets the amount at once, while the message may still wait for
    // the podium to end.
    start(TellOfSuperPoints(*this, amount));
    if (auto* profile = ProfileManager_Script::instance.get()) profile->UpdateProfileWithEmailInfo_SuperPoin();
    GlobalClass::instance->saveData(TABLE_SUPER_POIN, BonusManager_Script::Today());
    return amount;
}

void AppManager_Script::RestoreSuperPoinFromRemote(std::string_view data) {
    // The day saved here wins. A remote one only fills the gap, as an older day written over
    // today's would make the bonus available twice.
    if (SaveSuperPoinToRemote().empty()) GlobalClass::instance->saveData(TABLE_SUPER_POIN, data);
}
std::string AppManager_Script::SaveSuperPoinToRemote() const {
    return GlobalClass::instance->getData(TABLE_SUPER_POIN, "");
}

// ---- counters and switches ------------------------------------------------------------------------------------------

void AppManager_Script::LoadCoin() {
    GlobalClass::instance->UpdateCoinDkkValues();
    // The totals are statics that the call above refreshes, so it has to come before both labels.
    if (textCoin) textCoin->text(Utiliti::ToThousandDelimited(GlobalClass::TOTAL_COIN));
    if (textPotion) textPotion->text(text(GlobalClass::TOTAL_STAMINA));
}

/// An item of earlier versions lives on as another. Once for each saved game: today's shop sells it again.
void AppManager_Script::MigrasiStyle_KeAssist() {
    constexpr const char* kDoneKey = "STYLE_CONVERTED_";
    auto& wallet = *GlobalClass::instance;
    if (wallet.getDataInt(kDoneKey, 0) == 1) return;
    // Marked before the stock is looked at, so a player with none is finished too. With 3 styles,
    // the lines below take away 3 and add 3 assists.
    wallet.saveDataInt(kDoneKey, 1);
    const int old = wallet.GetStyle();
    if (old <= 0) return;
    wallet.SubStyle(old);
    wallet.AddAssist(old);
}

void AppManager_Script::ApplyPengaturanStatistik() {
    statistikMenu_Challenge = Settingan::getStatistikMenu_Challenge() == 1;
    for (const auto& button : {BtnStat_Challenge, BtnStat_Pinalti})
        if (button) button->setActive(statistikMenu_Challenge);
}

void AppManager_Script::SetIsOpenInterstitialOnStartup() {
    GlobalClass::instance->saveDataInt(TABLE_INTERSTITIAL_STARTUP, 1);
}
int AppManager_Script::GetIsOpenInterstitialOnStartup() const {
    return GlobalClass::instance->getDataInt(TABLE_INTERSTITIAL_STARTUP, 0);
}

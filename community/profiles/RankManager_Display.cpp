// The rank on the home screen, the list of its levels, and the presentation of a new one.
#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "community/profiles/RankManager_Script.hpp"
#include "content/ClassTeam.hpp"
#include "core/CustomButtonUI_Script.hpp"
#include "core/EffectsManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/widgets.hpp"
#include "match/control/PerformanceClass.hpp"

static auto rankExposed =
    Exposed<RankManager_Script>("RankManager_Script")
        .FIELD(currentRank)
        .FIELD(rankLabel)
        .FIELD(rankImage)
        .FIELD(achievementLigaTxt)
        .FIELD(achievementChampionshipTxt)
        .FIELD(achievementClasicoTxt)
        .FIELD(achievementChallengeFreekickTxt)
        .FIELD(achievementChallengeBananaTxt)
        .FIELD(achievementChallengeVolleyTxt)
        .FIELD(achievementChallengeBicycleTxt)
        .FIELD(achievementChallengeHeadingTxt)
        .FIELD(achievementChallengePinaltiTxt)
        .FIELD(achievementChallengeMomentTxt)
        .FIELD(achievementChallenge2DTxt)
        .FIELD(achievementChallengeKiperTxt)
        .FIELD(popupRankInfo)
        .FIELD(rankParent)
        .FIELD(rankItemTemplate)
        .FIELD(rankInfoSelectedImage)
        .FIELD(rankInfoSelectedLabel)
        .FIELD(reqLiga)
        .FIELD(reqTurnamen)
        .FIELD(reqClasico)
        .FIELD(reqChallenge)
        .FIELD(rankInfoAwardGoalCelebration)
        .FIELD(rankInfoAwardDanceCelebration)
        .FIELD(rankInfoAwardGoalsEffect)
        .FIELD(rankInfoAwardFireballType)
        .FIELD(arrTabMenu)
        .FIELD(rankInfoTabs)
        .FIELD(popupRankIncrement)
        .FIELD(popupRankIncrementValue)
        .FIELD(popupRankIncrementBonus)
        .FIELD(popupRankIncrementBonusValue)
        .HANDLER(Klik_RankInfo_Open)
        .HANDLER(Klik_RankInfo_Close)
        .HANDLER(Klik_InfoRank_Tabs)
        .HANDLER(Klik_Rank_Increment_Close);
static auto rankItemExposed =
    Exposed<RankItem_Script>("RankItem_Script").FIELD(icon).FIELD(label).FIELD(aktif).HANDLER(Klik);

namespace {
// The position in the table is the level's number. The requirements are for display: the rank
// itself comes from RankPointSum and does not look at this table.
struct RankLevel {
    std::string_view name;
    int leaguePoints, duelPoints, finalsWon, challengeLevel, stars;   // what it asks for
    int award;                                                        // items of each of the four kinds
};
// clang-format off
constexpr std::array<RankLevel, 9> kRankLevels{{
    {"Beginner",       0,   0,  0,  1, 0, 0},
    {"Trained",        3,   3,  0,  1, 1, 1},
    {"Elite",         15,   9,  1,  2, 1, 1},
    {"Ultimate",      30,  15,  2,  3, 2, 1},
    {"Master",        45,  35,  3,  5, 2, 1},
    {"Grand Master",  60,  45,  4,  8, 1, 1},
    {"Legend",        90,  75,  5, 10, 2, 1},
    {"Supreme",      120,  95,  7, 15, 3, 1},
    {"Super",        150, 130, 10, 15, 3, 1},
}};
// clang-format on
constexpr int kRankOfAFinal = 25, kCoinsForATen = 1000;

// Level 3 gives "arrLevelImage_3"; there must be a picture for every row of the table.
std::string BadgeOfLevel(int level) { return text("arrLevelImage_", level); }
}   // namespace

void RankManager_Script::onStart() { start(StartAsync()); }

// initDone is set after Load, so whoever waits for it finds the rank worked out. Until both
// conditions have been met the routine keeps waiting and sets nothing.
Routine RankManager_Script::StartAsync() {
    co_await GameSeconds(0.5f);
    co_await Until([] { return FirebaseManagement::HasBeenOnLine() && ClassTeam::isInitTimDone; });
    Load();
    initDone = true;
    Klik_InfoRank_Tabs(0);
}

// ---- the rank view --------------------------------------------------------------------------------------------------

int RankManager_Script::GetCurrentRank() { return store().getRank(0); }
void RankManager_Script::SaveCurrentRank(int rank) { store().setRank(rank); }

void RankManager_Script::Load() {
    LoadFromDatabase();
    ActivateRank_v2();
}

// Compares the rank worked out from the points with the stored one; a lower or equal one is not
// presented. The test for a running presentation keeps a second visit from starting it over
// halfway.
void RankManager_Script::ShowOnHome() {
    Load();
    if (currentRank > currentRankOnDB && popupRankIncrement && !presenting.running())
        presenting.restart(Show_Rank_Increment());
}

// Duel points count once, each final 25, and the challenge points are added: 9 duel points, 2
// finals and 4 challenge points give 9 + 50 + 4 = 63. League points are displayed but do not enter
// the sum.
int RankManager_Script::RankPointSum() const {
    int sum = GetSoccerPoint(RANK_SCORE_TIPE_CLASICO) + kRankOfAFinal * GetSoccerPoint(RANK_SCORE_TIPE_TURNAMEN);
    for (const int id : challengeIdArr) sum += GetChallengePoints(id);
    return sum;
}

void RankManager_Script::ActivateRank_v2() {
    currentRankOnDB = GetCurrentRank();
    currentRank = RankPointSum();
    // Both ranks are set before this return, so they are valid in such a scene too.
    if (!rankLabel) return;   // a scene without the home screen
    // The stored rank, not the new one: the label must not give away the rise before
    // Show_Rank_Increment has presented it.
    rankLabel->text(text(currentRankOnDB));
    rankImage->art(rankLevelDefault);
    achievementLigaTxt->text(text(GetSoccerPoint(RANK_SCORE_TIPE_LIGA)));
    achievementChampionshipTxt->text(text(GetSoccerPoint(RANK_SCORE_TIPE_TURNAMEN)));
    achievementClasicoTxt->text(text(GetSoccerPoint(RANK_SCORE_TIPE_CLASICO)));
    const auto levelOf = [](int id) { return text("Lv ", GetChallengeLevelLatestAsGUI(id)); };
    achievementChallengeFreekickTxt->text(levelOf(RANK_SCORE_TIPE_CHALLENGE_FREEKICK));
    achievementChallengeBananaTxt->text(levelOf(RANK_SCORE_TIPE_CHALLENGE_BANANA));
    achievementChallengeVolleyTxt->text(levelOf(RANK_SCORE_TIPE_CHALLENGE_VOLLEY));
    achievementChallengeBicycleTxt->text(levelOf(RANK_SCORE_TIPE_CHALLENGE_BICYCLE));
    achievementChallengeHeadingTxt->text(levelOf(RANK_SCORE_TIPE_CHALLENGE_HEADING));
    achievementChallengePinaltiTxt->text(levelOf(RANK_SCORE_TIPE_CHALLENGE_PINALTI));
    achievementChallengeMomentTxt->text(levelOf(RANK_SCORE_TIPE_CHALLENGE_GOLDEN));
    achievementChallengeKiperTxt->text(levelOf(RANK_SCORE_TIPE_CHALLENGE_KIPER));
    // This one shows the plain number as wins, without the conversion that the levels above go
    // through.
    achievementChallenge2DTxt->text(text("Win ", GetChallengeLevelLatest(RANK_SCORE_TIPE_CHALLENGE_2D)));
}

// ---- the list of levels ---------------------------------------------------------------------------------------------

void RankItem_Script::Klik() { RankManager_Script::instance->Klik_SelectRank(index); }

void RankManager_Script::Klik_RankInfo_Open() {
    // Starts at the number of items already made: the first opening adds nine, later ones add
    // none.
    for (size_t level = listRankOptions.size(); level < kRankLevels.size(); ++level) {
        const auto item = rankParent->add(rankItemTemplate, text("level-", level));
        item->index = int(level);
        item->icon->art(BadgeOfLevel(item->index));
        item->label->text(kRankLevels[level].name);
        listRankOptions.push_back(item);
    }
    Klik_SelectRank(selectedRank);
    popupRankInfo->setActive(true);
    const auto show = [this](std::string_view figure, const std::string& value) {
        popupRankInfo->find<Text>(figure)->text(value);
    };
    // The figure for a final uses the constant that RankPointSum multiplies by, so the two agree.
    // The other two are fixed texts and must be changed by hand if the points change.
    show("by-duel", "+1"), show("by-final", text("+", kRankOfAFinal)), show("by-level", "+1");
    show("league-points", text(GetSoccerPoint(RANK_SCORE_TIPE_LIGA)));
    show("goals", Utiliti::ToThousandDelimited(PerformanceClass::GolView()));
}

void RankManager_Script::Klik_RankInfo_Close() { popupRankInfo->setActive(false); }

void RankManager_Script::Klik_SelectRank(int selected) {
    // Throws for a number outside 0 to 8. A negative one becomes a huge size_t through the cast
    // and is caught in the same way.
    const RankLevel& level = kRankLevels.at(size_t(selected));
    for (const auto& item : listRankOptions) item->SetSelected(item->index == selected);
    rankInfoSelectedImage->art(BadgeOfLevel(selected));
    rankInfoSelectedLabel->text(level.name);
    reqLiga->text(text(level.leaguePoints, " (Points)"));
    reqTurnamen->text(text(level.finalsWon, " (Throphy)"));
    reqClasico->text(text(level.duelPoints, " (Points)"));
    reqChallenge->text(text("Lv ", level.challengeLevel, " - (Stars : ", level.stars, ")"));
    // One number serves all four kinds, so the four labels read alike.
    for (const auto& award : {rankInfoAwardGoalCelebration, rankInfoAwardDanceCelebration, rankInfoAwardGoalsEffect,
                              rankInfoAwardFireballType})
        award->text(text(level.award, " Special Item"));
}

// Switches every tab on each call, so exactly one is left active, or none if the number fits no
// tab.
void RankManager_Script::Klik_InfoRank_Tabs(int selected) {
    selectedTabs = selected;
    for (size_t tab = 0; tab < arrTabMenu.size(); ++tab) {
        arrTabMenu[tab]->SetAktif(int(tab) == selected);
        // Buttons and pages belong together by position; fewer pages than buttons makes at()
        // throw.
        rankInfoTabs.at(tab)->setActive(int(tab) == selected);
    }
}

// ---- a new rank -----------------------------------------------------------------------------------------------------

int RankManager_Script::IsLewat10(int awalVal, int akhirVal) {
    // Gives 0 unless a multiple of ten has been reached, and otherwise the whole tens of the gain,
    // but at least 1. From 21 to 28 is 0; from 18 to 21 is 1, though the gain is just 3; from 18
    // to 45 is 27 / 10 = 2.
    return akhirVal / 10 > awalVal / 10 ? std::max((akhirVal - awalVal) / 10, 1) : 0;
}

void RankManager_Script::Klik_Rank_Increment_Close() { popupRankIncrement->setActive(false); }

Routine RankManager_Script::Show_Rank_Increment() {
    // The rank form must have finished appearing, or the popup would start too early.
    co_await Until([] { return AppManager_Script::instance->showFormRankDone; });
    co_await GameSeconds(1);
    // The player may have left during the waits. Nothing has been paid or stored up to here, so
    // the stored rank is still the lower one and ShowOnHome starts the presentation again.
    if (!AppManager_Script::instance->formRank->shown()) co_return;   // it comes at the next visit

    // Older games let the rank fall: only tens above the highest so far are paid.
    const int rank = currentRank, highest = std::max(currentRankOnDB, store().getDataInt(RANK_HIGHEST, 0));
    // With a highest rank of 18 and a new one of 21 this is 1000 coins. If no new ten was reached
    // it is 0, and the part about the bonus below is passed over.
    const int bonus = kCoinsForATen * IsLewat10(highest, rank);
    // Begins with the old rank; the new one replaces it after the sound and the stars.
    popupRankIncrementValue->text(text(currentRankOnDB));
    // May still be visible from an earlier presentation that paid a bonus.
    popupRankIncrementBonus->setActive(false);
    popupRankIncrement->setActive(true);
    co_await GameSeconds(1);

    AudioManager_Script::instance->PlayAudioWin();
    EffectsManager_Script::instance->PlayEffects(*popupRankIncrementValue, EffectsManager_Script::TIPE_STAR_WHITE);
    co_await GameSeconds(0.5f);
    popupRankIncrementValue->text(text(rank));
    if (bonus > 0) {
        popupRankIncrementBonusValue->text("Extra Bonus : 0");
        popupRankIncrementBonus->setActive(true);
        co_await GameSeconds(0.3f);
        EffectsManager_Script::instance->PlayEffects(
            *popupRankIncrementBonusValue, EffectsManager_Script::TIPE_STAR_COIN_IN);
        AudioManager_Script::instance->PlayAudioCoin();
        popupRankIncrementBonusValue->text("Extra Bonus : " + Utiliti::ToThousandDelimited(bonus));
        // From here until the rank is saved there must be no wait. If the routine ended between
        // paying and storing the new highest rank, the next presentation would pay the same tens
        // again.
        store().AddCoin(bonus);
        AppManager_Script::instance->LoadCoin();
    }
    store().saveDataInt(RANK_HIGHEST, std::max(highest, rank));
    // Stores the rank that was presented, not currentRank, which a Load during the waits may have
    // raised; such a further rise is then presented at a later visit.
    SaveCurrentRank(currentRankOnDB = rank);
    // The popup closes by itself after this time; coins and rank are already stored.
    co_await GameSeconds(2.1f);
    Klik_Rank_Increment_Close();
    // The label has shown the old rank since ActivateRank_v2 and catches up only now.
    rankLabel->text(text(currentRankOnDB));
}

/*
 * Opens the home screen on one of its two tabs or on the rank view, and refreshes what is seen
 * there. ShowHome opens the panel named by subHome; Klik_ShowRank closes the panels, shows
 * formRank within the same home form and renews the cards, captions and claim buttons. The rank
 * view leaves subHome alone, which is how the player can be brought back to his tab. Work that
 * waits for a drawn frame, the cloud or a pause is started as a routine, so the screen opens first
 * and fills in afterwards.
 */
#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "backend/server/backend.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "community/profiles/RankManager_Script.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "config/Bahasa.hpp"
#include "config/Settingan.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/PilihTimManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "engine/input/input.hpp"
#include "engine/ui/theme.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "monetisation/BonusManager_Script.hpp"
#include "monetisation/networks/GoogleMobileAdsDemoScript.hpp"

constexpr float kTabGlow = 110;              // units that the light runs along under a tab
constexpr int64_t kLargestPhoto = 3145728;   // bytes

// The two lists may differ in length. An index outside them leaves all captions white and all
// backgrounds off.
static void mark(const std::vector<Ref<Widget>>& captions, const std::vector<Ref<Object>>& backgrounds, int open) {
    for (int i = 0; i < int(captions.size()); ++i) captions[i]->ink(colour(i == open ? "gold" : "white"));
    for (int i = 0; i < int(backgrounds.size()); ++i) backgrounds[i]->setActive(i == open);
}
static void show(const Ref<Object>& part, bool yes = true) {
    if (part) part->setActive(yes);
}
static void say(const Ref<Widget>& label, std::string_view words) {
    if (label) label->text(words);
}
// Without a bonus manager the day is 0, which counts as a first day for the startup advert and as
// too early for the photo help.
static int DayNumber() {
    auto* bonus = BonusManager_Script::instance.get();
    return bonus ? bonus->GetDayNumOfBonus() : 0;
}

// ---- tabs -----------------------------------------------------------------------------------------------------------

void AppManager_Script::Klik_ShowHome() {
    // Raises a flag and leaves the opening to the next frame, on the tab last used; the form with
    // an index opens at once.
    OptimizeUnusedObjectOnPlaying(true);
    showHomeFlag = true;
    MatchManager_Script::instance->isOnGameSquare = false;
}

void AppManager_Script::Klik_ShowHome(int index) {
    // The check for an unpaid Cbm bonus waits 1.1 s, so the tab is already open when its popup
    // comes.
    if (index == SHOW_HOME_MATCH) start(RevalidateCbm_Async());
    subHome = index;
    ShowHome();
    AudioManager_Script::instance->PlayAudioOpenPage_Asynced();
    isAlreadyLoadGUI = true;
    if (DayNumber() <= 1 && Settingan::getAdsInterstitial_OnStartup() == 1 && isOpenInterstitialOnStartup) {
        // Cleared before the advert is requested, so one attempt uses up the chance even when no
        // advert manager is there.
        isOpenInterstitialOnStartup = false;
        if (auto* adverts = GoogleMobileAdsDemoScript::instance.get()) adverts->ShowInterstitial();
        SetIsOpenInterstitialOnStartup();
    }
}

void AppManager_Script::ShowHome() {
    if (formRank) formRank->hide();
    show(formRankAktif, false);
    // Reads and clears the request in one step: the competition buttons are taken over once, not
    // at each opening of a tab.
    if (std::exchange(isReInitTeamDistinct, false)) {
        BundleManager_Script::instance->SetParentToHome();
        BundleManager_Script::instance->InitTeamAllDistinctFromBundle();
    }
    if (formHome) formHome->open();
    NameNextMatch();
    mark(subHomeArrText, subHomeArrBackground, subHome);
    if (subHome == SHOW_HOME_CHALLENGE) {
        UpdateChallengeAchievementLevel();
        if (helperShowHomeChallenge) helperShowHomeChallenge->setActive(false);
    } else if (subHome == SHOW_HOME_MATCH) {
        // The captions wait 1.2 s, by which time an advert added just below is in the list and
        // gets its lock with the others.
        showingAchievements.restart(UpdateMatchAchievement_Async());
        FadeOutAllChallenge();
        ValidateIklanBundleMatch();
    }
    // Written as exclusions so that each tab lights its own glow, while any other value of subHome
    // lights both.
    show(glowMenuUtama, subHome != SHOW_HOME_CHALLENGE);
    show(glowMenuChallenge, subHome != SHOW_HOME_MATCH);
    DisableAllExcept(subHomeArr, subHome);
    ShowHomeAnimate();
    if (auto* match = InGameState_Script::instance.get())
        match->DisableArr({match->parentGameControlMain, match->popupGameControlDirection});
}

// Opens a tab without the bonus check, sound and startup advert that come with a tap.
void AppManager_Script::ShowHome_Shortcut(int subHomeVal) {
    subHome = subHomeVal;
    ShowHome();
}
void AppManager_Script::ShowHomeAnimate() {
    if (animSubMenu) animSubMenu->open();
}
void AppManager_Script::HideHome() {
    if (formHome) formHome->hide();
}

// ---- rank view ------------------------------------------------------------------------------------------------------

void AppManager_Script::Klik_ShowRank() {
    OptimizeUnusedObjectOnPlaying(true);
    // Has to precede CheckButtonClaim_Async, whose progress such as "2 / 5" would otherwise be
    // overwritten by the word for claiming.
    UpdateUI_Localization();
    // -1 matches no panel, so both tabs close.
    DisableAllExcept(subHomeArr, -1);
    mark(subHomeArrText, subHomeArrBackground, SHOW_HOME_RANK);
    if (formHome) formHome->open();
    NameNextMatch();
    show(formRankAktif);
    if (formRank) formRank->open();
    showFormRankDone = true;
    if (auto* rank = RankManager_Script::instance.get()) rank->ShowOnHome();
    isAlreadyLoadGUI = true;

    auto* profile = ProfileManager_Script::instance.get();
    // Shows what is known now; the reading started next fetches newer standings.
    ShowRankIfAvailable();
    readingRank.restart(UpdateInfoRankLeague());
    if (profile) profile->ShowOnHome();
    start(CheckButtonClaim_Async());
    fillingCard.restart(LoadJagoanHomeAndTheme_Async());
    AudioManager_Script::instance->PlayAudioOpenPage_Asynced();
    FadeOutAllChallenge();
    ValidateSuperPoin();
    auto& store = *GlobalClass::instance;
    show(popupInfoCustomTheme, store.getCustomThemeOpenedStatus(0) == 0);
    start(ValidateHomeSize());
    MatchManager_Script::instance->isOnGameSquare = false;
    ValidateHelpCustomPhoto();
    // Without a home favourite the view leads straight on to choosing a team.
    if (store.getTimJagoanHome(-1) == -1) PilihTimManager_Script::instance->ShowFromHome();
    UpdateTrophy();
    show(glowMenuUtama);
    show(glowMenuChallenge);
}

/// The player stays on his tab.
void AppManager_Script::ShowInNewLanguage() {
    // Must be read first, because Klik_ShowRank opens the rank view. That call is made in either
    // case for the translated captions it writes, and ShowHome then returns to the tab in subHome.
    const bool isOnRank = formRank && formRank->shown();
    Klik_ShowRank();
    if (!isOnRank) ShowHome();
}

void AppManager_Script::Klik_UpdateRank() { start(CheckButtonClaim_Async()); }
void AppManager_Script::EditProfile() {
    if (auto* profile = ProfileManager_Script::instance.get()) profile->Edit();
}

/// A light that runs along behind the tabs, faster and faster, and begins slowly again.
void AppManager_Script::UpdateGlowState() {
    constexpr double kNobodyLooks_s = 10;   // then it rests between two sweeps, and no picture needs drawing
    if (glowMenuUtama_xOffset_v2 == glowMenu_xOffset_Start_v2 && Input::quiet_s() > kNobodyLooks_s) return;
    glowMenu_Adder += Clock::realDelta * glowMenu_PengaliDelta_v2;
    // The step is the growing adder times 3 and is taken per call, not scaled by time: the first
    // is a little over 3 of the 520 units from -220 to 300. At the end both offset and adder start
    // over.
    glowMenuUtama_xOffset_v2 += glowMenu_Adder * glowMenu_Pengali;
    if (glowMenuUtama_xOffset_v2 >= glowMenu_xOffset_End) {
        glowMenuUtama_xOffset_v2 = glowMenu_xOffset_Start_v2;
        glowMenu_Adder = 1;
    }
    // The share of the way, 0 to 1, is centred and scaled to -55 to 55. An offset of 40 is (40 +
    // 220) / 520 = 0.5, which puts the light in the middle.
    const float way =
        (glowMenuUtama_xOffset_v2 - glowMenu_xOffset_Start_v2) / (glowMenu_xOffset_End - glowMenu_xOffset_Start_v2);
    for (const auto& glow : {glowMenuUtama, glowMenuChallenge})
        if (glow && glow->active()) glow->get<Widget>()->set("dx", text((way - 0.5f) * kTabGlow));
}

void AppManager_Script::UpdateUI_Localization() {
    const struct {
        const Ref<Widget>& label;
        const char* key;
    } labels[] = {
        {labelFavoriteTeam, "LABEL_FAVOURITE_TEAM"},
        {labelProfile, "LABEL_YOUR_PROFILE"},
        {labelRewards, "LABEL_REWARDS"},
        {labelVirtualCoins, "LABEL_VIRTUAL_COINS"},
        {labelDailySuperPoin, "DAILY_EXTRA_POIN"},
        {labelAddCoins, "LABEL_ADD"},
        {labelMatch, "LABEL_MATCH"},
        {labelChallenge, "LABEL_CHALLENGE"},
        {labelCity, "LABEL_CITY"}};
    for (const auto& [label, key] : labels) say(label, Bahasa::Translate(key));
    for (const auto& claim : labelClaim) say(claim, Bahasa::Translate("LABEL_CLAIM"));
    const std::string nickname = GlobalClass::instance->getProfileNickname().value_or("");
    say(labelWelcome, text(Bahasa::Translate("SELAMAT_DATANG"), " ", nickname));
    say(labelWelcome_UsernameOnly, nickname);
}

/// Popups shrink a little in windows so narrow that the button for more coins is cut off.
Routine AppManager_Script::ValidateHomeSize() {
    // Corners on screen mean something after a frame has been laid out.
    co_await Drawn();
    // The flag is set on the first pass whether or not the button exists. If it does not, the
    // visible flag stays false and the smaller sizes apply for the rest of the run.
    if (!std::exchange(ValidationDoneOnce, true) && BtnAddVirtualCoinTransform) {
        const Corners corners = BtnAddVirtualCoinTransform->cornersOnScreen();
        const Vec2 window = Ui::size();
        BtnAddVirtualCoinsVisible = corners.topLeft.x >= 0 && corners.topLeft.y >= 0 &&
                                    corners.bottomRight.x <= window.x && corners.bottomRight.y <= window.y;
    }
    const struct {
        const Ref<Widget>& popup;
        float whole, cut;
    } sizes[] = {
        {popupHome, 0.7f, 0.6f},           {popupMatch, 0.73f, 0.7f},          {popupCustomTheme, 0.8f, 0.7f},
        {popupHomeMatch, 0.65f, 0.65f},    {popupHomeChallenge, 0.84f, 0.84f}, {popupPilihTimUmum, 0.72f, 0.68f},
        {popupPilihTimManager, 0.7f, 0.6f}};
    // Zoom is relative to the normal size: 1 when the button fits, otherwise 0.6 / 0.7, about
    // 0.86, for popupHome. Pairs with equal numbers, such as 0.65 and 0.65, do not shrink.
    for (const auto& [popup, whole, cut] : sizes)
        if (popup) popup->set("zoom", text((BtnAddVirtualCoinsVisible ? whole : cut) / whole));
}

// ---- the player's picture -------------------------------------------------------------------------------------------

void AppManager_Script::ValidateHelpCustomPhoto() {
    const auto* profile = ProfileManager_Script::instance.get();
    show(HelpCustomPhoto, Settingan::getGalleryAfterDay2Enabled() == 1 && DayNumber() >= 2 &&
                              !(profile && profile->GetInfoButtonProfileShowDone() == 1));
}

/// A player without avatar or uploaded photo is asked for one; only when the cloud really has none.
Routine AppManager_Script::ValidatePhoto() {
    co_await RealSeconds(0.1f);
    const auto* profile = ProfileManager_Script::instance.get();
    if (!profile || profile->GetUseAvatar() == 1 || profile->GetInfoUploadPictureDone() == 1) {
        revalidatePhoto = false;
        co_return;
    }
    const std::string install = GlobalClass::instance->getHashAplikasi();
    // Offline or without a usable install id the cloud cannot be asked, so an earlier answer in
    // revalidatePhoto stands.
    if (isPlayOffline || install.size() < 3) co_return;
    const auto photo = co_await backend.fileBytes(
        text(GlobalClass::FOLDER_PROFILE, install, "/", GlobalClass::FILE_PHOTO_PROFILE_THUMB_100), kLargestPhoto);
    // A failed connection is a different outcome from a missing file and does not bring up the
    // profile form. When the file is missing, the stored photo is cleared too, so that device and
    // cloud agree.
    revalidatePhoto = photo.outcome == Outcome::Missing;
    if (revalidatePhoto) GlobalClass::instance->setProfileFoto("");
}

/*
 * Builds the starting contents of a backend as maps of texts: settings for one app, a promotion,
 * quotes and pitch-side boards. The constructor turns the accounts text into a map from name to
 * value, which is all the state an object has; no later method changes it. Settings() reads that
 * map and lays its sources over each other in a fixed order: the table, wallet prices, account
 * values, then the share link. The other public methods are static and work from constants in the
 * code. Nothing is written to a store here; the caller gets a new map from each call.
 */
#include "backend/server/ServerDefaults.hpp"

#include "config/Settingan.hpp"

// All values are texts, as the game's settings are.

namespace {
// Recognised by its address, not by its text: Settings() compares pointers. A row must name this
// constant itself, since the same characters written out again may lie elsewhere and would then
// pass for a real value.
constexpr const char* kNotWritten = "\x01";   // that app keeps what its node holds, or the built-in default

// One row of the table, with a column for each app that may differ. CACHE_DB_VERSION, for example,
// gives "25" to app 401, "6" to 402 and "20" to 203.
struct Setting {
    const char* key;
    // Also what an appId gets that is neither 402 nor 203.
    const char* value;             ///< for this game
    const char* onIOS = nullptr;   ///< none: the same
    // When null, falls back to `value` and not to `onIOS`, so a row that differs on iOS alone
    // needs no third text.
    const char* inIndonesia = nullptr;
};
// Rows go into a map in this order, so of two rows with the same key the later one would win.
constexpr Setting kSettings[] = {
    // prices and bonuses, in coins
    {Settingan::HARGA_STADIUM, "15000"},
    {Settingan::HARGA_APPLY_STADIUM, "50"},
    {Settingan::BONUS_SUPER_POIN_WIN, "7"},
    {Settingan::BONUS_SUPER_POIN_DRAW, "3"},
    {Settingan::BONUS_GOL, "500"},
    {Settingan::BONUS_CLEANSHEET, "500"},
    {Settingan::BONUS_QUICK_GOAL, "500"},
    {Settingan::BONUS_HIGHGOL_BATAS, "5"},
    {Settingan::BONUS_HIGHGOL, "250"},
    {Settingan::BONUS_TURNAMEN_PENYISIHAN, "550"},
    {Settingan::BONUS_TURNAMEN_PEREMPAT_FINAL, "750"},
    {Settingan::BONUS_TURNAMEN_SEMI_FINAL, "1500"},
    {Settingan::BONUS_TURNAMEN_FINAL, "5000"},
    {Settingan::BONUS_PILDUN_PUTARAN_1, "3000"},
    {Settingan::BONUS_PILDUN_PUTARAN_2, "6000"},
    {Settingan::BONUS_PILDUN_PUTARAN_32, "10000"},
    {Settingan::BONUS_PILDUN_PENYISIHAN, "10000"},
    {Settingan::BONUS_PILDUN_PEREMPAT_FINAL, "12000"},
    {Settingan::BONUS_PILDUN_SEMI_FINAL, "15000"},
    {Settingan::BONUS_PILDUN_FINAL, "20000"},
    {Settingan::COIN_TRAINING, "100"},
    {Settingan::COIN_CHALLENGE, "100"},
    {Settingan::BONUS_CHALLENGE_COIN, "100"},
    {Settingan::BONUS_CHALLENGE_STAMINA, "0"},
    {Settingan::BONUS_DAILY_COIN, "1000"},
    {Settingan::BONUS_DAILY_STAMINA, "0"},
    {Settingan::BONUS_DAILY_DIAMOND, "0"},
    {Settingan::TURNAMEN_MAX_FAILED_PEREMPAT, "0"},
    {Settingan::TURNAMEN_MAX_FAILED_SEMIFINAL, "0"},
    {Settingan::TURNAMEN_MAX_FAILED_FINAL, "0"},
    // rewarded videos
    {Settingan::REWARD_ADS_COIN_AFTERMATCH, "2000"},
    {Settingan::REWARD_ADS_COIN_TRAINING, "500"},
    {Settingan::REWARD_ADS_COIN_CHALLENGE, "500"},
    {Settingan::REWARD_ADS_COIN_HOURLY, "1000"},
    {Settingan::REWARD_ADS_COIN_DAILY, "2500"},
    {Settingan::REWARD_ADS_COIN_WELCOME, "3000"},
    {Settingan::REWARD_ADS_COIN_CHALLENGE_DAILY, "2000"},
    {Settingan::REWARD_MOTIVATIONAL_COIN, "1500"},
    {Settingan::REWARD_MOTIVATIONAL_STAMINA, "0"},
    {Settingan::REWARD_MOTIVATIONAL_DIAMOND, "0"},
    {Settingan::MAX_ADS_DAILY_FREKUENSI, "3"},
    {Settingan::VID_ADS_REWARD_ENABLE, "1"},
    {Settingan::VID_ADS_REWARD_DELAY_INTER_MINUTES, "120"},
    {Settingan::VID_MOTIVATIONAL_CUSTOM_ENABLE, "0"},
    {Settingan::VID_MOTIVATIONAL_CUSTOM_DELAY_INTER_MINUTES, "10"},
    {Settingan::SHARE_FACEBOOK_COIN, "17000"},
    // adverts
    {Settingan::ADS_INTERSTITIAL_ON_STARTUP, "0"},
    {Settingan::ADS_ROLLING_ENABLE, "1"},
    {Settingan::ADS_ROLLING_INTERSTITIAL_ENABLE, "1"},
    {Settingan::ADS_ROLLING_REWARD_ENABLE, "1"},
    {Settingan::ADS_PROVIDER_VIDORAADS_ENABLE, "0"},
    {Settingan::ADS_PROVIDER_APPLOVIN_ENABLE, "0"},
    {Settingan::ADS_PROVIDER_SMAATO_ENABLE, "0"},
    {Settingan::ADS_PROVIDER_INMOBI_ENABLE, "0"},
    {Settingan::ADS_PROVIDER_FACEBOOK_ENABLE, "0"},
    {Settingan::BANNER_CHALLENGE_MIN_FPS, "15"},
    {Settingan::BANNER_GAME_BABAK_1_ENABLE, "0"},
    {Settingan::BANNER_GAME_BABAK_2_ENABLE, "0"},
    {Settingan::BANNER_MENU_ENABLE, "0"},
    {Settingan::BABAK_CONTINUE_WITH_INTERSTITIAL, "1"},
    {Settingan::FITUR_WITH_INTERSTITIAL, "1"},
    {Settingan::IKLAN_PATTERN_ENABLE, "1"},
    {Settingan::CUSTOM_ADMOB, "0"},
    // chat
    {Settingan::CHAT_LATEST_WIDE_MAX, "15"},
    {Settingan::CHAT_LATEST_MAX, "30"},
    {Settingan::CHAT_LATEST_DELAY, "1800"},
    {Settingan::CHAT_SEND_DELAY, "180"},
    {Settingan::CHAT_SEND_ENABLE, "1"},
    {Settingan::MODERASI_CHAT, "1"},
    {Settingan::AVATAR_CHAT_FROM_JAGOAN, "1"},
    // what is switched on
    {Settingan::GMAIL_AUTH_ENABLED, "0"},
    {Settingan::GDPR_FORM_ENABLED, "0"},
    {Settingan::CBM_ENABLED, "0"},
    {Settingan::ENABLE_RATING, "0"},
    {Settingan::ENABLE_RATING_AFTER_MATCH, "0"},
    {Settingan::ENABLE_MODEL_RENDANO, "0"},
    {Settingan::ENABLE_MODEL_VESTRANO, "1"},
    {Settingan::ENABLE_SOUND_MENU, "1"},
    {Settingan::ENABLE_SOUND_YEL, "1"},
    {Settingan::ENABLE_SOUND_TOLVASH_STANDARD, "0"},
    {Settingan::ABOUT_US_DETAIL_ENABLED, "0"},
    {Settingan::ENABLE_TEAM_NAMA_NYREMPET, "1"},
    {Settingan::KOMENTATOR_DEFAULT_ENABLED, "0"},
    {Settingan::CHALLENGE_DOWNLOAD_ENABLE, "0"},
    {Settingan::STATISTIK_SEND_CHALLENGE, "0"},
    {Settingan::STATISTIK_MENU_CHALLENGE, "0"},
    {Settingan::STATISTIK_SEND_TURNAMEN, "1"},
    {Settingan::STATISTIK_MENU_TURNAMEN, "1"},
    {Settingan::STATISTIK_SEND_CLASICO, "1"},
    {Settingan::STATISTIK_MENU_CLASICO, "1"},
    {Settingan::STATISTIK_MENU_TERBARU_USER_IMAGE, "0"},
    {Settingan::GALLERY_ENABLED, "0"},
    {Settingan::GALLERY_AFTER_DAY2_ENABLED, "1"},
    {Settingan::CLASICO_STEP1_DISABLED, "1"},
    {Settingan::SEND_FCM_TOKEN_ENABLED, "0"},
    // caches, lists and versions
    {Settingan::MINIMUM_DURASI_RELOAD_SETTING, "20"},
    {Settingan::CACHE_TEAM_ENABLE, "0"},
    {Settingan::CACHE_MATCH_ENABLE, "0"},
    {Settingan::NUM_MATCH, "8"},
    {Settingan::ENABLE_KLASEMEN_CLASICO_OFFLINE, "0"},
    {Settingan::SUPPORTED_VERSION, "2020.01.0101"},
    // different in the three apps
    {Settingan::CACHE_DB_VERSION, "25", "6", "20"},
    {Settingan::ADS_ROLLING, "1-1-4-6-4-1-5-1-1-4-1-5", "1-1-4-6-4-1-6", "1-1-4-1-4-1"},
    {Settingan::ADS_ROLLING_INTERSTITIAL, "1-1-1-4-6-4-1-2-5-1-4-1-5", "1-1-4-1-1-4-6", "1-1-4-4-4-1"},
    {Settingan::ADS_ROLLING_REWARD, "1-1-1-4-1-4-5", "1-1-4-1-4", "1-1-4-1-4"},
    {Settingan::ADS_PROVIDER_APPNEXT_ENABLE, "0", "0", "1"},
    {Settingan::BANNER_CHALLENGE_ENABLE, "1", "1", "0"},
    {Settingan::BANNER_GAME_ENABLE, "1", "1", "0"},
    {Settingan::BANNER_TRAINING_ENABLE, "1", "1", "0"},
    {Settingan::SHARE_FACEBOOK_ENABLE, "1", "0", "1"},
    {Settingan::IKLAN_PATTERN_NUM, "1-1-0-0-1-0-0-0-1-0-0-1-0-0", "1-1-0-0-1-0-0-0-1-0-0-1-0-0",
     "1-1-1-1-1-0-1-0-1-0-1-0-1-0-0-1-0-0-1-0-0-1"},
    {Settingan::ENABLE_KLASEMEN_OFFLINE, "0", "0", "1"},
    {Settingan::ADS_CUSTOM_ENABLED, "0", "0", "1"},
    {Settingan::ENABLE_SUPORTER_TERBAIK_OFFLINE, "0", "0", "1"},
    {Settingan::CLASICO_STEP1_DISABLED_V2, "0", kNotWritten, kNotWritten},
    {Settingan::USE_NAMA_TIM_CRITICAL, kNotWritten, kNotWritten, "0"},
};

/// Settings whose values belong to the operator's accounts.
struct AccountSetting {
    const char* key;
    // Name to look up in the accounts text. Two keys may share one: FB_BANNER_ID and
    // FB_BANNER_IOS_ID both take what stands under "FB_BANNER_ID".
    const char* account;
};
constexpr AccountSetting kAccountSettings[] = {
    {Settingan::LINK_SOSMED, "LINK_SOSMED"},
    {Settingan::LINK_YOUTUBE, "LINK_YOUTUBE"},
    {Settingan::VID_MOTIVATIONAL_CUSTOM_URL, "VID_MOTIVATIONAL_CUSTOM_URL"},
    {Settingan::CUSTOM_ADMOB_CONTENT, "CUSTOM_ADMOB_CONTENT"},
    {Settingan::FB_BANNER_ID, "FB_BANNER_ID"},
    {Settingan::FB_BANNER_IOS_ID, "FB_BANNER_ID"},
    {Settingan::FB_INTERSTITIAL_ID, "FB_INTERSTITIAL_ID"},
    {Settingan::FB_INTERSTITIAL_IOS_ID, "FB_INTERSTITIAL_ID"},
    {Settingan::FB_REWARDS_ID, "FB_REWARDS_ID"},
    {Settingan::FB_REWARDS_IOS_ID, "FB_REWARDS_ID"},
    {Settingan::CHALLENGE_DOWNLOAD_ANDROID, "CHALLENGE_DOWNLOAD_ANDROID"},
    {Settingan::CHALLENGE_DOWNLOAD_IOS, "CHALLENGE_DOWNLOAD_IOS"},
};

/// The game shows the last enabled quote for the player's country, else the last one for "US", else any but the last:
/// those for "ALL" take turns. Each language has its own words for them.
struct Quote {
    // Rows fill these by position and all have the same type, so two texts in the wrong order
    // still compile. Numbers and switches are texts as well.
    const char *key, *country, *judul, *deskripsi, *sumber, *image_url, *enabled, *urutan;
};
// Quotes with enabled "0" are stored like the others and only marked as off; here these are the
// first three.
constexpr Quote kQuotes[] = {
    {"QUOTE_0", "US", "Quote Text 2019-05-08",
     "Bola itu bundar, tetapi kerja keras selalu punya arah.\nLatihan hari ini adalah gol pada akhir pekan ini.",
     "R. S. W.", "", "0", "0"},
    {"QUOTE_1", "US", "Quote Image 2019-05-08", "", "", "quote/quote_1.png", "0", "1"},
    {"QUOTE_2", "ID", "Quote Text 2019-05-28",
     "Sebelas orang bisa berlari sendiri-sendiri, satu tim bisa menang bersama.\nOper dulu bolanya, tepuk tangan pasti "
     "datang belakangan.",
     "Admin.", "", "0", "2"},
    {"QUOTE_3", "ALL", "Patience", "The goal does not move.\nTake the time to look up before you shoot.", "Quarrix", "",
     "1", "3"},
    {"QUOTE_4", "ALL", "Passing", "A good pass is half a goal.\nLook for a free team-mate.", "Quarrix", "", "1", "4"},
    {"QUOTE_5", "ALL", "Courage", "Even the best miss sometimes.\nShoot again.", "Quarrix", "", "1", "5"},
    {"QUOTE_6", "ALL", "Speed", "The ball is faster than any player.\nPass it before they reach you.", "Quarrix", "",
     "1", "6"},
    {"QUOTE_7", "ALL", "Endurance", "A match ends with the whistle.\nNot a minute sooner.", "Quarrix", "", "1", "7"},
};
}   // namespace

// Reads one "name, tab, value" entry per line. Lines without a tab and lines that begin with # are
// passed over, and a name that comes twice keeps its later value.
ServerDefaults::ServerDefaults(std::string_view accounts) {
    while (!accounts.empty()) {
        // Without a newline, find() gives npos and substr() takes all that is left, so the last
        // line needs no line end.
        const auto line = accounts.substr(0, accounts.find('\n'));
        // The 1 is for the newline. The last line may have none, and removing more than there is
        // would be undefined: for "a", tab, "b" the line has 3 characters, and min(4, 3) removes
        // 3.
        accounts.remove_prefix(std::min(line.size() + 1, accounts.size()));
        const auto tab = line.find('\t');
        // Only the first tab divides the line; further ones belong to the value.
        if (tab != line.npos && !line.starts_with('#'))
            accounts_[std::string(line.substr(0, tab))] = line.substr(tab + 1);
    }
}

// An unknown name gives an empty text instead of a fault, so a backend can be filled although the
// accounts text lacks some entries.
std::string ServerDefaults::Account(const std::string& name) const {
    const auto found = accounts_.find(name);
    return found == accounts_.end() ? "" : found->second;
}

// Later steps overwrite earlier ones where a key is the same, so their order decides which source
// wins. An unknown appId is no fault: it gets the common column.
Value::Map ServerDefaults::Settings(int appId) const {
    Value::Map settings;
    for (const Setting& setting : kSettings) {
        const char* other = appId == kQuarrixIOS ? setting.onIOS : appId == kIndonesia ? setting.inIndonesia : nullptr;
        const char* value = other ? other : setting.value;
        // Leaves the key out altogether, which differs from storing an empty text.
        // CLASICO_STEP1_DISABLED_V2 is thus written as "0" for 401 and is absent for 402 and 203.
        if (value != kNotWritten) settings[setting.key] = value;
    }
    // An item with price 0 gets no setting at all, not one that says "0".
    for (const WalletItem& item : kWalletItems)
        if (item.price) settings[std::string(item.priceSetting)] = text(item.price);
    // These keys are present in each result; where the account is unknown, the value is an empty
    // text.
    for (const AccountSetting& setting : kAccountSettings) settings[setting.key] = Account(setting.account);
    // App 203 has a link of its own. The others, 402 among them, take the one under
    // "SHARE_LINK_ANDROID".
    settings[Settingan::SHARE_LINK_ANDROID] =
        Account(appId == kIndonesia ? "SHARE_LINK_INDONESIA" : "SHARE_LINK_ANDROID");
    return settings;
}

/// None that is shown: the operator adds his own.
Value::Map ServerDefaults::Promotions() {
    return {{"PROMO_1", Value::Map{{"judul", "Promo Pandiq App v1.0.0"},
                                   {"deskripsi", ""},
                                   {"image_url", "promo/thumb400_pandiq.jpg"},
                                   {"link", "https://pandiq.example/"},
                                   {"enabled", "0"},
                                   {"urutan", "1"}}}};
}

// Turns each row into a map under its key. "link" has no column in the table and is empty for each
// quote, so that the entries have the same fields as a promotion and more.
Value::Map ServerDefaults::Quotes() {
    Value::Map quotes;
    for (const Quote& q : kQuotes)
        quotes[q.key] = Value::Map{
            {"country", q.country},     {"judul", q.judul}, {"deskripsi", q.deskripsi}, {"sumber", q.sumber},
            {"image_url", q.image_url}, {"link", ""},       {"enabled", q.enabled},     {"urutan", q.urutan}};
    return quotes;
}

Value::Map ServerDefaults::Boards() {
    Value::Map boards;
    // Counts from 1, not 0: "mat_url_1" holds "banner/iklan-1.png", and the last is "mat_url_7"
    // with "banner/iklan-7.png".
    for (int n = 1; n <= 7; ++n) boards[text("mat_url_", n)] = text("banner/iklan-", n, ".png");
    return boards;
}

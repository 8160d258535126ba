/*
 * Offers the languages in an order that suits the player's country, loads the texts of the one
 * chosen and brings the screens up to date. On waking it speaks the likely language, so that texts
 * exist before any choice; the buttons follow once the country can be asked for. A tap ends in
 * Klik_Pilih_Bahasa, which stores the choice and loads its dictionaries. At the first opening
 * onUpdate then closes the chooser and lets the start of the game go on; later the tap itself
 * closes it.
 */
#include "config/BahasaManager_Script.hpp"

#include <algorithm>
#include <cstdlib>
#include <cstring>

#include "app/AppManager_Script.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "config/Bahasa.hpp"
#include "config/BahasaItem_Script.hpp"
#include "config/Wordings.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/scene/world.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"

using Manager = BahasaManager_Script;

// The row to copy is registered by hand because its name in the scene, "template", is a keyword of
// C++ and cannot be a member's name.
static auto managerExposed =
    Exposed<Manager>("BahasaManager_Script")
        .FIELD(isLoadedCompletely)
        .FIELD(popupBahasa)
        .FIELD(parent)
        .FIELD(back)
        .FIELD(nameInSettings)
        .field("template", &Manager::itemTemplate)
        .FIELD(popupExitTitle)
        .FIELD(popupExitMessage)
        .FIELD(popupExitYes)
        .FIELD(popupExitNo)
        .FIELD(popupExitTitleOnChallenge)
        .FIELD(popupExitMessageOnChallenge)
        .FIELD(popupExitYesOnChallenge)
        .FIELD(popupExitNoOnChallenge)
        .FIELD(homeRankTitle)
        .FIELD(homeAchievementTitle)
        .FIELD(profileTitle)
        .FIELD(formChallengeSelectTeam1)
        .FIELD(formChallengeSelectTeam2)
        .HANDLER(Open)
        .HANDLER(Close)
        .HANDLER(Klik_Pilih_Bahasa);

// ---- which languages are offered, and in which order ----------------------------------------------------------------

using Order = std::vector<int>;

struct CountryOrder {
    const char* country;
    Order languages;
};
// A region is a test on the country, not a code to compare.
struct RegionOrder {
    bool (*isIn)(Utiliti::MaybeText country);
    Order languages;
};

// Ids as in Bahasa, in the order of the buttons. Each list here and below starts with 1, English,
// and holds the same twenty ids. 13 to 17 are in none of them and so get no button.
static const Order kUsual{1, 0, 2, 3, 4, 7, 12, 5, 11, 8, 9, 10, 23, 18, 6, 22, 21, 19, 20, 24};
static const CountryOrder kByCountry[] = {
    {"ID", {1, 0, 11, 5, 2, 3, 10, 4, 7, 12, 23, 8, 9, 18, 6, 22, 21, 19, 20, 24}},
    {"MY", {1, 23, 0, 2, 3, 4, 7, 12, 5, 11, 8, 9, 10, 18, 6, 22, 21, 19, 20, 24}},
    {"TH", {1, 18, 0, 2, 3, 4, 7, 12, 5, 11, 8, 9, 10, 23, 6, 22, 21, 19, 20, 24}},
    {"VN", {1, 24, 0, 18, 5, 2, 3, 4, 7, 12, 11, 8, 9, 10, 23, 6, 22, 21, 19, 20}},
    {"PH", {1, 19, 0, 5, 18, 24, 2, 3, 4, 7, 12, 11, 8, 9, 10, 23, 6, 22, 21, 20}},
    {"ES", {1, 2, 0, 5, 18, 24, 3, 19, 4, 7, 12, 11, 8, 9, 10, 23, 6, 22, 21, 20}},
    {"IT", {1, 22, 0, 2, 3, 9, 5, 18, 24, 19, 4, 7, 12, 11, 8, 10, 23, 6, 21, 20}},
    {"BR", {1, 3, 0, 2, 9, 22, 5, 18, 24, 19, 4, 7, 12, 11, 8, 10, 23, 6, 21, 20}},
    {"DE", {1, 8, 0, 2, 9, 22, 3, 5, 18, 24, 19, 4, 7, 12, 11, 10, 23, 6, 21, 20}},
    {"FR", {1, 9, 0, 2, 8, 22, 3, 5, 18, 24, 19, 4, 7, 12, 11, 10, 23, 6, 21, 20}},
    {"TR", {1, 12, 0, 2, 8, 22, 3, 5, 18, 24, 19, 4, 7, 9, 11, 10, 23, 6, 21, 20}},
    {"RU", {1, 7, 0, 2, 8, 22, 3, 5, 18, 24, 19, 12, 4, 9, 11, 10, 23, 6, 21, 20}},
    {"SG", {1, 23, 5, 7, 0, 2, 8, 22, 3, 18, 24, 19, 12, 4, 9, 11, 10, 6, 21, 20}},
};
static const RegionOrder kByRegion[] = {
    // some countries lie in two: the first one counts
    {Utiliti::isInAsiaTengah, {1, 0, 11, 2, 3, 4, 7, 12, 5, 8, 9, 10, 23, 18, 6, 22, 21, 19, 20, 24}},
    {Utiliti::isInAsiaTimur, {1, 0, 10, 4, 5, 2, 3, 7, 12, 11, 8, 9, 23, 18, 6, 22, 21, 19, 20, 24}},
    {Utiliti::isInAsiaSelatan, {1, 0, 6, 21, 2, 3, 4, 7, 12, 5, 11, 8, 9, 10, 23, 18, 22, 19, 20, 24}},
    {Utiliti::isInQuelva, {1, 0, 2, 3, 22, 4, 7, 12, 5, 11, 8, 9, 10, 23, 18, 6, 21, 19, 20, 24}},
    {Utiliti::isInAfrica, {1, 0, 9, 2, 3, 4, 7, 12, 5, 11, 8, 10, 23, 18, 6, 22, 21, 19, 20, 24}},
    {Utiliti::isInAmericaStates, {1, 0, 2, 3, 9, 5, 4, 7, 12, 11, 8, 10, 23, 18, 6, 22, 21, 19, 20, 24}},
    {Utiliti::isInEropa, {1, 0, 9, 2, 3, 7, 12, 8, 22, 20, 5, 11, 4, 10, 23, 18, 6, 21, 19, 24}},
};

// A country's own list goes before that of its region: "FR" gets the one with French second, not
// the European one. The reference is to a table above, so it outlives the country passed in.
static const Order& OrderFor(const std::string& country) {
    for (const auto& [code, languages] : kByCountry)
        if (country == code) return languages;
    for (const auto& [isIn, languages] : kByRegion)
        if (isIn(country)) return languages;
    return kUsual;
}

// ---- before the first choice ----------------------------------------------------------------------------------------

/// "de" of a computer that is set to "de_DE.UTF-8". Headless runs are equal everywhere.
static std::string CodeOfMachine() {
    // The usual precedence of these variables: LC_ALL overrules the others and LANG comes last.
    // One that is empty counts as not set.
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* locale = world.headless ? nullptr : std::getenv(name);
        if (locale && *locale) return std::string(locale, std::strcspn(locale, "_.@"));
    }
    return {};
}

/// That of the last time; before the first time the computer's own.
static int LikelyLanguage() {
    const int last = Bahasa::GetBahasa(-1);
    // A stored id outside the tables is treated like none at all.
    if (last >= 0 && last < int(Bahasa::kLanguages)) return last;
    // "pt_BR" is cut to "pt" and gives 3. An empty code or "C" is not in the table and gives
    // English.
    const auto code = std::ranges::find(Bahasa::codes, CodeOfMachine());
    return code == Bahasa::codes.end() ? Bahasa::BAHASA_INGGRIS : int(code - Bahasa::codes.begin());
}

// ---- the chooser ----------------------------------------------------------------------------------------------------

void Manager::onWake() {
    object().keep = true;
    // The dictionaries are loaded before Ui is told where to ask for texts.
    Speak(LikelyLanguage());
    // Ui may ask when the manager is gone; it then gets an empty text.
    Ui::texts(
        [](std::string_view key) { return instance ? Bahasa::Translate(key) : std::string(); }, Utiliti::Retranslate);
    Ui::wordings(Wordings::Shown, Wordings::Capitals);
}

// Changes the language of this run without storing it. The index must lie within the tables:
// LikelyLanguage sees to that, and Klik_Pilih_Bahasa checks it. English is loaded beside the
// chosen language for the keys that one lacks.
void Manager::Speak(int index) {
    Bahasa::selectedBahasa = index;
    LoadDictionaryCustom(Bahasa::arrLangFile[size_t(index)]);
    LoadDictionaryDefault(Bahasa::arrLangFile[Bahasa::BAHASA_INGGRIS]);
    Ui::language(Bahasa::codes[size_t(index)]);
}

void Manager::onStart() { start(StartAsync()); }

Routine Manager::StartAsync() {
    // The country decides the order of the buttons, so none is made before this flag is set.
    co_await Until([] { return AppManager_Script::isIpAddressExist; });
    isOnFirstOpen = true;
    for (const int id : OrderFor(GlobalClass::instance->getCountry())) AddButton(size_t(id));
}

void Manager::AddButton(size_t id) {
    static constexpr const char* dyes[] = {"indigo", "mengkudu", "leaf", "soga"};   // one for each column
    // Counts the buttons made so far: the fifth finds four, 4 % 4 is 0, and it is indigo like the
    // first. Hence the new item joins the list at the very end.
    const std::string dye = dyes[listBahasaUI.size() % std::size(dyes)];
    const auto item = clone(itemTemplate, parent->object());
    item->id = int(id);
    item->object().name(text("language-", Bahasa::codes[id]));
    // The label table has "Japan" here, a country among languages.
    const bool isCalledAsItsCountry = id == Bahasa::BAHASA_JAPAN;
    item->label->text(isCalledAsItsCountry ? "Japanese" : Bahasa::arrLangLabel[id]);
    item->ownName->text(Bahasa::ownNames[id]);
    item->goalShout->text(Bahasa::goalShouts[id]);
    item->dye->set("fill", dye);
    item->dye->set("fill2", dye + "2");
    item->object().setActive(true);
    listBahasaUI.push_back(item);
}

/// Space takes the likely language, which is marked.
void Manager::Open() {
    popupBahasa->setActive(true);
    back->show(!isOnFirstOpen);
    // Opened before the buttons exist, the popup has nothing to mark.
    if (listBahasaUI.empty()) return;
    const auto last = std::ranges::find(listBahasaUI, LikelyLanguage(), &BahasaItem_Script::id);
    // The likely language may have no button, as with 13 on a computer set to "jv"; the first one,
    // English, is marked instead.
    const auto& likely = last == listBahasaUI.end() ? listBahasaUI.front() : *last;
    for (const auto& item : listBahasaUI) {
        item->SetAktif(item == likely);
        // The key is also taken from the others, since an earlier opening may have given it to one
        // of them.
        item->object().get<Button>()->set("key", item == likely ? "Space" : "");
    }
}
void Manager::Close() { popupBahasa->setActive(false); }

// "Jo" is too short, "Joe" will do; a missing name counts as none.
static bool HasNickname() {
    const auto name = GlobalClass::instance->getProfileNickname();
    return !Utiliti::isEmpty(name) && Utiliti::length(*name) >= 3;
}

void Manager::Klik_Pilih_Bahasa(int index) {
    check(index >= 0 && index < int(Bahasa::kLanguages), index, " is no language");
    Bahasa::SetBahasa(index);
    Speak(index);
    // Releases onUpdate, which has been holding back the start of the game.
    isLoadedCompletely = true;
    for (const auto& item : listBahasaUI) item->SetAktif(item->id == index);
    if (nameInSettings) nameInSettings->text(Bahasa::ownNames[size_t(index)]);

    auto* profile = ProfileManager_Script::instance.get();
    if (profile) profile->UpdateProfileWithEmailInfo_Bahasa();
    // Not at the first opening, where onUpdate closes the chooser. Later the player returns to
    // where the choice was made: to the settings of a match if they are open, else to the profile,
    // or to its form while there is no proper nickname.
    if (!isOnFirstOpen) {
        Close();
        auto* match = InGameState_Script::instance.get();
        if (match && match->popupMenuSettingNew && match->popupMenuSettingNew->active()) {
            AppManager_Script::instance->ShowInNewLanguage();
            match->OpenSettingsAtHome();
        } else if (profile) {
            HasNickname() ? profile->Show() : profile->Edit();
        }
    }
    ApplyToUI();
}

/// The start of the game waits here until the player has tapped a language.
void Manager::onUpdate() {
    auto* shell = AppManager_Script::instance.get();
    // Acts once: the step set below is no longer 0, so later frames end here.
    if (!shell || shell->openingStep != 0 || !isLoadedCompletely) return;
    shell->openingStep = 1;
    isOnFirstOpen = false;
    ApplyToUI();
    Close();
}

// These widgets hold finished texts, not keys, so they are written anew after each choice. Those
// the scene does not supply are passed over.
void Manager::ApplyToUI() {
    const std::pair<Ref<Text>, const char*> texts[] = {
        {popupExitTitle, "KONFIRMASI"},
        {popupExitMessage, "EXIT_MESSAGE"},
        {popupExitYes, "YES"},
        {popupExitNo, "NO"},
        {popupExitTitleOnChallenge, "KONFIRMASI"},
        {popupExitMessageOnChallenge, "EXIT_CHALLENGE_MESSAGE"},
        {popupExitYesOnChallenge, "YES"},
        {popupExitNoOnChallenge, "NO"},
        {homeRankTitle, "YOUR_RANK"},
        {homeAchievementTitle, "YOUR_ACHIEVEMENT"},
        {profileTitle, "YOUR_PROFILE"},
    };
    for (const auto& [widget, key] : texts)
        if (widget) widget->text(Bahasa::Translate(key));
    for (const auto& widget : {formChallengeSelectTeam1, formChallengeSelectTeam2})
        if (widget) widget->text(text("...", Bahasa::Translate("SELECT_TEAM"), "..."));
}

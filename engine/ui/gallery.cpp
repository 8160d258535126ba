/*
 * Fills a screen of sample widgets and answers what is done on it. Switching on builds the
 * language buttons and a table of made-up teams, then loads English; after that the handlers
 * exposed at the end react, finding their widgets by name below this object. The class has no
 * fields, so the names in scene and code must agree.
 */
#include <fstream>
#include <map>

#include "engine/core.hpp"
#include "engine/scene/loader.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"

/// Development only: shows every widget in any language. Also a first lesson in writing a screen.
class Gallery : public Component {
public:
    void onEnable() override;
    void Language(const std::string& file);
    void Page(const std::string& button);
    void Volume(float share);
    void Submit(const std::string& name);
    void Spark();
    void Ask();

private:
    void FillLanguages();
    void FillTable();
};

namespace {

struct LanguageFile {
    // The file part is the key: it completes the path of the text file, names the button and marks
    // the choice. The code could not, since indonesia and betawi share "id".
    const char *file, *name, *code;
};
constexpr LanguageFile kLanguages[] = {
    {"english", "English", "en"},    {"indonesia", "Bahasa Indonesia", "id"},
    {"arabic", "العربية", "ar"},     {"india", "हिन्दी", "hi"},
    {"thai", "ไทย", "th"},           {"bengali", "বাংলা", "bn"},
    {"china", "中文", "zh"},         {"jepang", "日本語", "ja"},
    {"korea", "한국어", "ko"},       {"rusia", "Русский", "ru"},
    {"jerman", "Deutsch", "de"},     {"belanda", "Nederlands", "nl"},
    {"perancis", "Français", "fr"},  {"spanyol", "Español", "es"},
    {"portugis", "Português", "pt"}, {"italia", "Italiano", "it"},
    {"turki", "Türkçe", "tr"},       {"vietnam", "Tiếng Việt", "vi"},
    {"filipina", "Filipino", "fil"}, {"malaysia", "Bahasa Melayu", "ms"},
    {"jawa", "Basa Jawa", "jv"},     {"sunda", "Basa Sunda", "su"},
    {"madura", "Madhurâ", "mad"},    {"minang", "Baso Minang", "min"},
    {"betawi", "Betawi", "id"},
};

/// Lines like "KEY_UI_PLAY ==> Play".
std::map<std::string, std::string, std::less<>> readLanguage(std::string_view name) {
    constexpr std::string_view arrow = " ==> ";
    std::map<std::string, std::string, std::less<>> texts;
    std::ifstream file(text(SceneFile::assetsFolder(), "/languages/lang_", name, ".txt"));
    // A line without the arrow is skipped, and only the first arrow splits, so a text may contain
    // another. Of a key that comes twice the later line wins; a file that cannot be opened gives
    // an empty map.
    for (std::string line; std::getline(file, line);)
        if (const auto at = line.find(arrow); at != line.npos)
            texts[line.substr(0, at)] = line.substr(at + arrow.size());
    return texts;
}

}   // namespace

void Gallery::onEnable() {
    // The buttons must exist before Language runs, which looks each one up by name to mark the
    // chosen one.
    FillLanguages();
    FillTable();
    Language("english");
    object().find<Text>("coins/amount")->countTo(12450, 1.5f);
}

void Gallery::FillLanguages() {
    const auto list = object().find<Scroll>("languages");
    const auto row = object().find<Button>("templates/language");
    list->clear();
    for (const auto& language : kLanguages) {
        const auto button = list->add(row, text("language-", language.file));
        button->find<Text>("title")->text(language.name);
        button->value(language.file);
    }
}

void Gallery::FillTable() {
    const auto list = object().find<Scroll>("rows");
    const auto row = object().find<Widget>("templates/team-row");
    list->clear();
    for (int place = 1; place <= 60; ++place) {
        const auto line = list->add(row, text("row-", place));
        line->find<Text>("place")->text(text(place));
        line->find<Image>("crest")->art(text("crest-", place % 13));
        line->find<Text>("team")->text(text("Garuda Selatan ", place));
        // Falls from 177 in row 1 to 0 in row 60; further rows would go below zero.
        line->find<Text>("points")->text(text(180 - 3 * place));
        line->chosen(place == 2);
    }
}

void Gallery::Language(const std::string& file) {
    auto own = readLanguage(file), english = readLanguage("english");
    // merge takes over only keys that the chosen language lacks, so its own texts stay. An unknown
    // file name gives English texts and no chosen button.
    own.merge(english);   // what has no translation yet
    Ui::texts([texts = std::move(own)](std::string_view key) {
        const auto found = texts.find(key);
        return found == texts.end() ? std::string() : found->second;
    });
    for (const auto& language : kLanguages) {
        if (file == language.file) Ui::language(language.code);
        object().find<Button>(text("language-", language.file))->chosen(file == language.file);
    }
}

void Gallery::Page(const std::string& button) {
    for (const char* page : {"buttons", "form", "table", "texts", "game"}) {
        const auto panel = object().find<Popup>(page);
        // "page-form" opens "form" and hides the other four; a name that fits none hides all five.
        if (button == text("page-", page)) panel->open();
        else panel->hide();
    }
}

void Gallery::Volume(float share) { object().find<Progress>("bar")->value(share); }

void Gallery::Submit(const std::string& name) { object().find<Text>("told")->text(name); }

// Inside the class, Spark alone means this method, so the widget type needs the leading colons.
void Gallery::Spark() { object().find<::Spark>("stars")->play(*object().find<Button>("spark")); }

void Gallery::Ask() { object().find<Popup>("ask")->open(); }

static auto galleryExposed =
    Exposed<Gallery>("Gallery").HANDLER(Language).HANDLER(Page).HANDLER(Volume).HANDLER(Submit).HANDLER(Spark).HANDLER(
        Ask);

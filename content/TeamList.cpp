/*
 * Holds the rules that lists of teams share: which teams appear, how names are ordered and how a
 * row is filled. Before compares through an ICU collator of the selected language, with Japanese
 * names first swapped for their reading by Sound. Fill takes name and crest from the team's
 * record, so by id it works after the records are in mapTeam.
 */
#include "content/TeamList.hpp"

#include <unicode/coll.h>

#include <algorithm>
#include <map>
#include <memory>

#include "config/Bahasa.hpp"
#include "config/Settingan.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassTeam.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widget.hpp"

bool TeamList::Shows(int team) {
    if (team != ClassTeam::TEAM_NAS_ISRAIL) return true;
    // The conditions add up: the general setting must be 1, and some countries need a second one
    // as well. For "MY" with the general setting 1 and getEnableVisibleConfInd 0, the team is left
    // out.
    if (Settingan::getEnableVisibleConf() != 1) return false;
    const std::string country = GlobalClass::instance->getCountry();
    if (Utiliti::isIn(country, {"ID", "MY", "PK"}) && Settingan::getEnableVisibleConfInd() != 1) return false;
    return !Utiliti::isInAsiaTengah(country) || Settingan::getEnableVisibleConfAra() == 1;
}

/// Japanese lists go by sound, which kanji do not tell.
static std::string Sound(std::string_view name) {
    static constexpr std::pair<std::string_view, std::string_view> kSounds[] = {
        {"韓国", "かんこく"},
        {"北朝鮮", "きたちょうせん"},
        {"中国", "ちゅうごく"},
        {"日本", "にほん"},
        {"東ティモール", "ひがしティモール"},
        {"香港", "ほんこん"},
        {"南アフリカ", "みなみアフリカ"}};
    // Whole names are matched, not parts of them; a name outside the table is compared as it is
    // written.
    const auto known = std::ranges::find(kSounds, name, &std::pair<std::string_view, std::string_view>::first);
    const bool japanese = Bahasa::selectedBahasa == Bahasa::BAHASA_JAPAN;
    return std::string(japanese && known != std::end(kSounds) ? known->second : name);
}

bool TeamList::Before(std::string_view name, std::string_view other) {
    // One collator per language, made at first use and kept, since a sort calls this for many
    // pairs.
    static std::map<int, std::unique_ptr<icu::Collator>> orders;
    // The new place starts out null. If no collator can be made it stays null and isNew is false
    // from then on, so creation is not tried again for that language.
    const auto [place, isNew] = orders.try_emplace(Bahasa::selectedBahasa);
    const auto& order = place->second;
    if (isNew) {
        const icu::Locale locale(Bahasa::codes[size_t(Bahasa::selectedBahasa)].c_str());
        UErrorCode problem = U_ZERO_ERROR;
        std::unique_ptr<icu::Collator> made(icu::Collator::createInstance(locale, problem));
        if (U_SUCCESS(problem)) place->second = std::move(made);
    }
    if (!order) return name < other;   // without its tables the library knows no order
    UErrorCode problem = U_ZERO_ERROR;
    // True for strictly less, false for equal names, as sorting algorithms demand of a comparison.
    return order->compareUTF8(Sound(name), Sound(other), problem) == UCOL_LESS;
}

void TeamList::Fill(Widget& row, BundleTeam& team) {
    row.find<Widget>("title")->text(team.getNamaTim());
    // Small crests are as large as rows show them in the usual window; fetched ones come in one size only.
    const auto small = Ui::scale() > 1 ? nullptr : team.GetLogoSpriteThumb();
    // Without a small crest the full one is used; without either, the row keeps the picture it
    // has.
    if (const auto crest = small ? small : team.GetLogoSprite()) row.find<Widget>("logo")->picture(crest);
}

void TeamList::Fill(Widget& row, int team) {
    const auto& records = BundleManager_Script::instance->mapTeam;
    // A team without a record leaves its row untouched.
    if (const auto record = records.find(team); record != records.end()) Fill(row, *record->second);
}

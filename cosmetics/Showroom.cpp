/*
 * Puts one row of a family in motion on a stage of its own: a dance by the dancer, or a copy of an
 * effect that the match uses, with the dancer clapping. Klik_Open sets family, which marks the
 * show as open, and goes by way of ShowNext to Show; from then on onUpdate keeps the exhibit
 * moving and watches for a purchase or a hidden popup. The competition in ClassRuntime may be
 * exchanged meanwhile, so each way out must pass through End, which puts the player's own back.
 */
#include "cosmetics/Showroom.hpp"

#include <cmath>

#include "app/AppManager_Script.hpp"
#include "competitions/OnFromHere.hpp"
#include "content/BundleMatch.hpp"
#include "content/ClassRuntime.hpp"
#include "core/Utiliti.hpp"
#include "cosmetics/Beli_Script.hpp"
#include "cosmetics/OptionFamily.hpp"
#include "engine/animation/animator.hpp"
#include "engine/scene/loader.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "monetisation/CoinManager_Script.hpp"

static auto showroomExposed = Exposed<Showroom>("Showroom").FIELD(shopButtons).HANDLER(Klik_Open).HANDLER(Klik_Buy);

namespace {
namespace showroom {
// Seconds between two looks at the exhibit: a burst is then started afresh, a dance is repeated if
// it has ended.
constexpr float kExhibitRuns_s = 3.5f;
constexpr Vec3 kBurstsAt{0, 0.2f, 9};

/// To and fro behind the man: it draws its tail after it.
Vec3 WayOfFireball(double at_s) { return {4.5f * float(std::sin(1.7 * at_s)), 2.2f, 9}; }

// The name begins the widget paths in WritePrices, such as "dances/costs" and "dances/next-price".
struct Offer {
    Showroom::Kind kind;
    const char* button;   // in the shop
};
constexpr Offer kOffers[] = {{OptionalSimple_Script::DANCE_MANAGER, "dances"},
                             {OptionalSimple_Script::GOAL_EFFECTS_MANAGER, "goal-effects"},
                             {OptionalSimple_Script::FIREBALL_EFFECTS_MANAGER, "fireballs"}};

/// What the match switches on for that row. A dance has none.
Ref<Object> EffectOf(const OptionalSimple_Script& row) {
    // A negative index becomes a huge one here, so at() throws for it just as for one past the
    // end.
    const size_t index = size_t(row.index);
    if (row.sumber == OptionalSimple_Script::GOAL_EFFECTS_MANAGER)
        return InGameExtended::instance->arrExplosion.at(index);
    if (row.sumber == OptionalSimple_Script::FIREBALL_EFFECTS_MANAGER)
        return InGameState_Script::instance->sphere->arrEffects.at(index);
    return nullptr;
}
}   // namespace showroom
}   // namespace

// ---- in the shop ----------------------------------------------------------------------------------------------------

void Showroom::WritePrices() {
    shopButtons->show(!InGameState_Script::instance->OnGameMode);   // the show needs the pitch for itself
    for (const auto& [kind, button] : showroom::kOffers) {
        // Without a next price the costs are hidden; the text behind them is then written as 0.
        const auto price = OptionalSimple_Script::FamilyOf(kind)->PriceOfNext();
        shopButtons->find<Widget>(text(button, "/costs"))->show(price.has_value());
        shopButtons->find<Text>(text(button, "/next-price"))->text(Utiliti::ToThousandDelimited(price.value_or(0)));
    }
}

// ---- the show -------------------------------------------------------------------------------------------------------

void Showroom::Klik_Open(Kind kind) {
    Beli_Script::instance->Klik_ConfirmNo();   // closes the shop too
    if (family) End();                         // for want of coins the shop has been opened over another show
    // Must follow End: a show that was still open may have put another competition in place, and
    // reading gameId before it was set back would take that one for the player's own.
    ownCompetition = ClassRuntime::instance->gameId;
    if (const auto competition = OnFromHere::Competition()) ClassRuntime::instance->SetGameId(competition->id);
    if (!stage) stage = SceneFile::load("scenes/showroom.xml", object());
    AppManager_Script::instance->HideMenu();
    stage->setActive(true);
    family = OptionalSimple_Script::FamilyOf(kind);
    family->Klik_Open();
    ShowNext();
}

// When the family has no next row to buy, the first row is shown instead.
void Showroom::ShowNext() {
    const auto next = family->NextToBuy();
    Show(*family->listUI.at(size_t(next.value_or(0))));
    Ui::focus(shown->object().get<Widget>());   // arrows begin there
}

// The row may be null, as at the first Show after an opening, when nothing was in motion yet.
static void MarkRow(const Ref<OptionalSimple_Script>& row, bool inMotion) {
    if (row) row->object().get<Widget>()->find<Widget>("in-motion")->show(inMotion);
}

// The old row loses its mark before shown changes, and the old exhibit goes before a new one is
// cloned, so a single row is in motion at a time.
void Showroom::Show(OptionalSimple_Script& row) {
    MarkRow(shown, false);
    shown = row;
    MarkRow(shown, true);
    since_s = 0;
    if (exhibit) destroy(exhibit);
    const Ref<Object> effect = showroom::EffectOf(row);
    const auto dancer = stage->find<Animator>("dancer");
    // No effect means a dance, which the dancer performs himself from the row's content.
    dancer->play(effect ? "clapping_2" : family->ContentOf(row.index));
    if (effect) {
        const bool bursts = row.sumber == OptionalSimple_Script::GOAL_EFFECTS_MANAGER;
        exhibit = clone(effect, *stage->find<Object>("exhibits"));
        // A fireball starts at the point of its path for the present moment. onUpdate uses the
        // same clock, so it flies on from there without a jump.
        exhibit->place(bursts ? showroom::kBurstsAt : showroom::WayOfFireball(Clock::real));
        exhibit->setActive(true);
    }
    if (auto* list = row.object().getAbove<Scroll>()) list->reveal(*row.object().get<Widget>());
    ShowPrice();
}

// Remembers the lock that it has drawn. onUpdate compares this with the row and calls again once
// they differ, which is how the buy button disappears after a purchase.
void Showroom::ShowPrice() {
    sellsShown = shown->lockedByPremium;
    const auto list = family->popup;
    list->find<Widget>("buy")->show(sellsShown);
    list->find<Text>("buy/price")->text(Utiliti::ToThousandDelimited(shown->harga));
    list->find<Text>("about")->text(shown->label->text());
}

void Showroom::Klik_Buy() { Beli_Script::instance->Open(shown->sumber, shown->index, shown); }

void Showroom::onUpdate() {
    if (!family) return;
    // Whoever hides the popup ends the show; the rest of the clearing up follows from here.
    if (!family->popup->activeSelf()) return Leave();
    if (sellsShown != shown->lockedByPremium) ShowPrice();   // it has been bought
    const bool flies = shown->sumber == OptionalSimple_Script::FIREBALL_EFFECTS_MANAGER;
    if (flies) exhibit->position(showroom::WayOfFireball(Clock::real));
    // A fireball returns before the time is counted, since it has no end to wait for. For the
    // others about 210 frames pass at 60 a second.
    if (flies || (since_s += Clock::realDelta) < showroom::kExhibitRuns_s) return;
    since_s = 0;
    if (exhibit) {   // bursts begin anew
        exhibit->setActive(false);
        exhibit->setActive(true);
    } else if (const auto dancer = stage->find<Animator>("dancer"); !dancer->playing(dancer->stateName())) {
        // A dance still running at the check is left alone: one of 5 s is found playing after 3.5
        // s and begun again at 7 s.
        dancer->play(family->ContentOf(shown->index));
    }
}

// Also called by Klik_Open alone, when one show follows another; the menu and the shop therefore
// come back in Leave and not here.
void Showroom::End() {
    family->popup->find<Widget>("buy")->hide();
    family->popup->setActive(false);
    MarkRow(shown, false);
    // From here on IsOpen is false and onUpdate returns at once, so whatever needs the family or
    // the row has to come before.
    family = nullptr, shown = nullptr;
    if (exhibit) destroy(exhibit);
    stage->setActive(false);
    ClassRuntime::instance->SetGameId(ownCompetition);
}

void Showroom::Leave() {
    End();
    AppManager_Script::instance->ShowMenu();
    CoinManager_Script::instance->Klik_Open();   // that is where the player came from
}

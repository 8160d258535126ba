/*
 * Holds the quotes that are switched on in the backend and shows them in two places: a popup with
 * one quote picked for the player's country, and a one-line bar with one drawn by lot. Keep
 * receives the records and fills listQuote, and LoadUI then puts the popup's choice into its card.
 * A successful Keep also raises a flag, on which the next onUpdate may start a listener; a change
 * reported there sets the state back to INITIAL, so that the list is read anew. The cards work on
 * their own copies of a quote.
 */
#include "community/profiles/QuoteManager_Script.hpp"

#include "backend/client/FirebaseManagement.hpp"
#include "backend/server/backend.hpp"
#include "core/GlobalClass.hpp"
#include "core/LogManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/widgets.hpp"

static auto quotesExposed =
    Exposed<QuoteManager_Script>("QuoteManager_Script")
        .FIELD(ENABLE_LISTENER_QUOTE)
        .FIELD(popupQuote)
        .FIELD(popupQuoteUI)
        .FIELD(popupQuoteLine)
        .FIELD(popupQuoteLineUI);
static auto quoteExposed =
    Exposed<QuoteItem_Script>("QuoteItem_Script")
        .FIELD(kategoriImage)
        .FIELD(profileImage)
        .FIELD(kategoriTulisan)
        .FIELD(deskripsiTxt)
        .FIELD(sumberTxt)
        .FIELD(linkObject)
        .FIELD(linkText)
        .HANDLER(Klik);

// Both are lower bounds on a length: a text of 10 is left out of the bar and one of 11 stays, and
// an address shorter than 4 counts as none.
constexpr size_t kShortestQuoteLine = 11, kShortestQuoteAddress = 4;

/// The clock draws it: a lot from `looks` would change the celebrations that follow.
static size_t ByLot(size_t count) { return size_t(Utiliti::GetTimeMillis()) % count; }

QuoteItem::QuoteItem(const Value& record)
    : PromotedRecord(record),
      country(record["country"].text()),
      sumber(record["sumber"].text()),
      link_label(record["link_label"].text()) {}

// ---- popup and bar --------------------------------------------------------------------------------------------------

void QuoteManager_Script::Klik_Open() {
    LogWrite(text("The quote is for country ", store().getCountry()));
    // The card was filled earlier by LoadUI; with an empty list this hides the popup instead of
    // showing a blank card.
    if (popupQuote) popupQuote->setActive(IsAvailable());
}

void QuoteManager_Script::Klik_Close() {
    if (popupQuote) popupQuote->setActive(false);
}

void QuoteManager_Script::Klik_Open_Line() {
    // A copy, because the erasing below must not take the short quotes away from the popup's
    // choice.
    std::vector<QuoteItem> fitting = listQuote;
    std::erase_if(fitting, [](const auto& quote) { return Utiliti::length(quote.deskripsi) < kShortestQuoteLine; });
    // ByLot divides by the count, so an empty list must not reach it.
    if (fitting.empty()) return;
    popupQuoteLineUI->quoteData = fitting[ByLot(fitting.size())];
    popupQuoteLineUI->ApplyUI();
    popupQuoteLine->setActive(true);
}

void QuoteManager_Script::Klik_Close_Line() {
    if (popupQuoteLine) popupQuoteLine->setActive(false);
}

// ---- the list -------------------------------------------------------------------------------------------------------

Path QuoteManager_Script::Node() const {
    return Path(FirebaseManagement::instance->TABLE_SOCCER_QUOTE, GlobalClass::APP_ID);
}

void QuoteManager_Script::onUpdate() {
    PromotedList::onUpdate();
    // The order of the tests matters: while listening is switched off the flag stays raised, so
    // switching it on later still works. Each reload raises the flag again, and isListening then
    // prevents a second listener.
    if (ENABLE_LISTENER_QUOTE && std::exchange(isAddListenerQuote, false) && !std::exchange(isListening, true))
        backend.listen(this, Node(), On::Changed, [this](const News&) { FirePerubahanInfo(); });
}

void QuoteManager_Script::FirePerubahanInfo() {
    logLine("Ada Perubahan Quote.. Reload");
    Klik_Reload();
}

void QuoteManager_Script::Keep(const std::vector<Value>& records) {
    // Emptied first, so that a reload replaces the quotes instead of adding them a second time.
    listQuote.clear();
    for (const Value& record : records)
        if (QuoteItem quote(record); quote.enabled == 1) listQuote.push_back(std::move(quote));
    isAddListenerQuote = true;
}

// Ignores upper and lower case, and the later record wins when several name the same country. The
// pointer leads into listQuote and is void once Keep refills it.
const QuoteItem* QuoteManager_Script::LastFor(std::string_view country) const {
    const QuoteItem* last = nullptr;
    for (const QuoteItem& quote : listQuote)
        if (Utiliti::ToUpperCase(quote.country) == Utiliti::ToUpperCase(country)) last = &quote;
    return last;
}

void QuoteManager_Script::LoadUI() {
    if (listQuote.empty()) return;
    const QuoteItem* quote = LastFor(store().getCountry());
    if (!quote) quote = LastFor("US");
    // For a single quote the size less 1 would be 0, by which ByLot cannot divide; the 1 makes it
    // draw index 0.
    if (!quote) quote = &listQuote[ByLot(std::max<size_t>(listQuote.size() - 1, 1))];
    popupQuoteUI->quoteData = *quote;
    popupQuoteUI->ApplyUI();
}

void QuoteManager_Script::NoteEmptyRecord() const {
    LogWrite("Data Quote item is Kosong. Silakan cek kembali semua data dan setting2-an");
}

void QuoteManager_Script::LogWrite(std::string_view message) {
    logLine(message);
    LogManager_Script::WriteIf(&LogManager_Script::isWriteLogQuoteManager, "QuoteManager", message);
}

// ---- one quote ------------------------------------------------------------------------------------------------------

void QuoteItem_Script::ApplyUI() {
    // Decided by the address alone, before any picture has been fetched.
    const bool hasPicture = Utiliti::length(quoteData.image_url) >= kShortestQuoteAddress;
    kategoriImage->setActive(hasPicture);
    kategoriTulisan->setActive(!hasPicture);
    deskripsiTxt->text(quoteData.deskripsi);
    sumberTxt->text(quoteData.sumber);
    linkObject->setActive(Utiliti::length(quoteData.link) >= kShortestQuoteAddress);
    linkText->text(Utiliti::isEmpty(quoteData.link_label) ? "View" : quoteData.link_label);
    isLoadImage = true;
}

void QuoteItem_Script::LogWrite(std::string_view message) const {
    LogManager_Script::WriteIf(&LogManager_Script::isWriteLogQuoteItem, "QuoteItem", message);
}

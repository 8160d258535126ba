#pragma once
#include "community/profiles/PromotedList.hpp"

struct QuoteItem : PromotedRecord {
    QuoteItem() = default;
    explicit QuoteItem(const Value& record);

    std::string country;   ///< for whose players it is meant; "US": for all others
    std::string sumber;    ///< who has said it
    std::string link_label;
};

/// Shows a quote: its picture, or else its words.
class QuoteItem_Script : public PromotedCard {
public:
    void ApplyUI();
    void Klik() { OpenLink("Quote_klik"); }

    QuoteItem quoteData;
    Ref<Object> kategoriImage, kategoriTulisan;   ///< the two layouts
    Ref<Object> linkObject;
    Ref<Widget> sumberTxt, linkText;

private:
    const PromotedRecord& Record() const override { return quoteData; }
    void LogWrite(std::string_view message) const override;
};

/// Sayings, shown before a match and in challenges.
class QuoteManager_Script : public PromotedList {
public:
    static inline Instance<QuoteManager_Script> instance;

    void Klik_Open();   ///< the popup with the one that was chosen for the player's country
    void Klik_Close();
    void Klik_Open_Line();   ///< the bar of one line
    void Klik_Close_Line();
    void Klik_Reload() { state = INITIAL; }
    bool IsAvailable() const { return !listQuote.empty(); }
    void FirePerubahanInfo();   ///< a quote has changed in the backend
    static void LogWrite(std::string_view message);

    void onUpdate() override;
    void onDisable() override { isListening = false; }

    bool ENABLE_LISTENER_QUOTE = false;   ///< changes in the backend are followed while the game runs
    Ref<Object> popupQuote, popupQuoteLine;
    Ref<QuoteItem_Script> popupQuoteUI, popupQuoteLineUI;
    std::vector<QuoteItem> listQuote;   ///< those that are enabled

private:
    Path Node() const override;
    void Keep(const std::vector<Value>& records) override;
    void LoadUI() override;
    void NoteEmptyRecord() const override;
    const QuoteItem* LastFor(std::string_view country) const;

    bool isAddListenerQuote = false;   // a read has succeeded: the next frame listens
    bool isListening = false;
};

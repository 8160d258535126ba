#pragma once
#include "community/profiles/PromotedList.hpp"

using PromoItem = PromotedRecord;

/// The card of a promotion.
class PromoItem_Script : public PromotedCard {
public:
    void ApplyUI();
    void Klik() { OpenLink("promo_klik"); }

    PromoItem promo;
    Ref<Object> deskripsiWrapper;   ///< around the words

private:
    const PromotedRecord& Record() const override { return promo; }
    void LogWrite(std::string_view message) const override;
};

/// Promotions, shown after a match.
class PromoManager_Script : public PromotedList {
public:
    static inline Instance<PromoManager_Script> instance;
    PromoManager_Script() { state = INITIAL; }

    void Klik_Open();    ///< an advert first, then the promotions when there are any
    void Klik_Close();   ///< back to the menus
    void Klik_Reload() { starting.restart(StartAsync()); }
    bool IsAvailable() const { return !listPromoUI.empty(); }
    static void LogWrite(std::string_view message);

    Ref<Object> popupPromo;
    Ref<Widget> parentPromo;
    Ref<PromoItem_Script> cardTemplate;
    std::vector<PromoItem> listPromo;
    std::vector<Ref<PromoItem_Script>> listPromoUI;   ///< of those that are enabled

private:
    Path Node() const override;
    void Keep(const std::vector<Value>& records) override;
    void LoadUI() override;
    void NoteEmptyRecord() const override;
};

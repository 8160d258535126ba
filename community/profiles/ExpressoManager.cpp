/*
 * Picks the words for a speech bubble: translated defaults after a miss or a success, and for the
 * user's own calls for the ball one of two fixed phrases.
 */
#include "community/profiles/ExpressoManager.hpp"

#include "config/Bahasa.hpp"

static auto phrasesExposed =
    Exposed<ExpressoManager>("ExpressoManager")
        .field("aktif", &ExpressoManager::aktif)
        .handler("Klik_Small_FromBubbleTap", &ExpressoManager::Klik_Small_FromBubbleTap)
        .handler("Klik_Bubble_Kiper", &ExpressoManager::Klik_Bubble_Kiper);

std::string ExpressoManager::getUngkapan(int tipe) {
    if (tipe != TIPE_OPERAN) return getUngkapanPerTag("PlayerTeam1", tipe);
    // Drawn at the first call and then kept: 37 is odd and gives "Over Here!" from then on.
    if (selectedTipeOperan < 0) selectedTipeOperan = looks.whole(0, 99);
    return selectedTipeOperan % 2 == 0 ? "Here Bro!" : "Over Here!";
}

std::string ExpressoManager::getUngkapanPerTag(std::string_view tag, int tipe) {
    if (tipe != TIPE_OPERAN)
        return Bahasa::Translate(tipe == TIPE_SUKSES ? "EXPRESI_DEFAULT_YES" : "EXPRESI_DEFAULT_NO");
    return tag == "OponentTeam" ? Bahasa::Translate("EXPRESI_DEFAULT_LAWAN_NO") : std::string();
}

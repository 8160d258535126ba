#pragma once
#include <string>
#include <string_view>
#include <vector>

/// Chooses the commentator's phrases for what happens in a match. An empty list: he says nothing.
class ClassKomentar {
public:
    using Phrases = std::vector<std::string>;           ///< keys of sounds under Audio/
    static inline bool ENABLE_SOUND_KOMENTAR = false;   ///< while off, the audio manager's own lines are all there is
    static ClassKomentar& getInstance() {
        static ClassKomentar selector;
        return selector;
    }

    // ---- open play; kritis: near a goal
    Phrases PushKomentarTarselOper(std::string_view /*inputPlayer*/, std::string_view /*owner*/,
                                   std::string_view /*sasaran*/) {
        return {};
    }
    Phrases PushKomentarTarselOperKritis(std::string_view /*inputPlayer*/, std::string_view /*owner*/,
                                         std::string_view /*sasaran*/) {
        return {};
    }
    Phrases PushKomentarTarselIntercept(std::string_view /*inputPlayer*/, bool /*kritis*/) { return {}; }
    Phrases PushKomentarTarselNamaPemain(std::string_view /*inputPlayer*/, bool /*kritis*/) { return {}; }
    Phrases PushKomentarTarselBerbahaya(bool /*onShoot*/) { return {}; }   ///< danger
    Phrases PushKomentarTarselGagal(bool /*afterShoot*/) { return {}; }    ///< a missed chance

    // ---- stoppages
    Phrases PushKomentarTarselLemparanDalam() { return {}; }    ///< throw-in
    Phrases PushKomentarTarselTendanganPojok() { return {}; }   ///< corner
    Phrases PushKomentarTarselMotivasi() { return {}; }
    Phrases PushKomentarTarselClosingMenang() { return {}; }
    Phrases PushKomentarTarselClosingKalah() { return {}; }
};

#pragma once
#include "engine/core.hpp"

class Widget;

/// Fields of the competition hub: the form of a duel.
struct DuelForm {
    static constexpr const char* spriteTeamDefault = "spriteTeamDefault";   ///< the crest of a side not yet chosen
    Ref<Widget> formTimClasicoLogoKita, formTimClasicoLogoLawan, formTimClasicoNamaKita, formTimClasicoNamaLawan;
    Ref<Widget> formTimClasicoTitle, formTimClasicoTitle2;   ///< the competition's name; may be missing

    Ref<Widget>
        formClasico_DetailFavorit;   ///< the favourite duel that was picked, with the goals of all who played it
    Ref<Widget> formClasico_DetailFavorit_NamaTimKita, formClasico_DetailFavorit_NamaTimLawan;
    Ref<Widget> formClasico_DetailFavorit_SkorTimKita, formClasico_DetailFavorit_SkorTimLawan;
    Ref<Widget> formClasico_DetailFavorit_LogoTimKita, formClasico_DetailFavorit_LogoTimLawan;

    Ref<Widget> kontribusiTitle, kontribusiTimLogo, kontribusiTimNama, kontribusiPoin;   ///< the player's own tally
};

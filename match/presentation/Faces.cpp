#include "engine/animation/animator.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "scenery/figures/figure.hpp"

namespace {

/// What the men's faces show: joy after their goal and on the podium, sorrow after the other team's. Bodies answer the
/// ball.
class Faces : public Component {
public:
    void onLate() override {
        const auto* match = InGameState_Script::instance.get();
        if (!match || !match->OnGameMode || !match->AreTeamsReady()) return;
        const Feeling ours = OfTeam(*match, true), theirs = OfTeam(*match, false);
        for (const auto& team : {match->playersScript, match->oponentsScript})
            for (const auto& man : team) Show(man->object(), OfMan(*man, man->isPlayerKita ? ours : theirs));
        Show(*match->keeper, ours);
        Show(*match->keeper_oponent, theirs);
        StirWhoTouched(match->sphere->owner_script);
    }

private:
    /// Who gets or gives the ball while he stands does not go on standing like a statue.
    void StirWhoTouched(const Ref<Player_Script>& owner) {
        if (owner.get() == owner_.get()) return;
        for (const auto& man : {owner, std::exchange(owner_, owner)})
            if (man) man->object().get<Animator>()->stir();
    }
    static void Show(Object& man, Feeling feeling) {
        if (auto* figure = man.get<Figure>()) figure->feels = feeling;
    }
    static Feeling OfTeam(const InGameState_Script& match, bool user) {
        if (match.state == InGameState::PODIUM_SELEBRASI) return user ? Feeling::Joy : Feeling::Sorrow;
        if (match.state != InGameState::GOAL) return Feeling::Calm;
        return match.startedByOponentKegolan == user ? Feeling::Joy : Feeling::Sorrow;
    }
    static Feeling OfMan(const Player_Script& man, Feeling teams) {
        return man.sedihMassal ? Feeling::Sorrow : man.bahagiaMassal ? Feeling::Joy : teams;
    }

    Ref<Player_Script> owner_;
};

auto facesExposed = Exposed<Faces>("Faces");

}   // namespace

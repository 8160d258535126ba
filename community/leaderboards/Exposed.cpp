// The boards that have no source of their own, as screen files name them.
#include "community/leaderboards/DuelFavoritManager_Script.hpp"
#include "community/leaderboards/KlasemenManager_Script.hpp"
#include "community/leaderboards/KontribusiTerbaikManager_Script.hpp"
#include "community/leaderboards/SangJuaraManager_Script.hpp"
#include "community/leaderboards/TerbaruManager_Script.hpp"
#include "community/leaderboards/TopManager_Script.hpp"

// Each line registers a class under the name that screen files use, so the text must stay equal to
// the name there. The constructors do the work during static initialisation. Being static, the
// variables are private to this source, and another may use the same names.
static auto duelsExposed = Exposed<DuelFavoritManager_Script>("DuelFavoritManager_Script");
static auto standingsExposed = Exposed<KlasemenManager_Script>("KlasemenManager_Script");
static auto supportersExposed = Exposed<KontribusiTerbaikManager_Script>("KontribusiTerbaikManager_Script");
static auto championsExposed = Exposed<SangJuaraManager_Script>("SangJuaraManager_Script");
static auto latestExposed = Exposed<TerbaruManager_Script>("TerbaruManager_Script");
static auto topExposed = Exposed<TopManager_Script>("TopManager_Script");

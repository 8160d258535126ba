#include "match/engine/ScorerTimeHUD.hpp"

static auto clockExposed = Exposed<ScorerTimeHUD>("ScorerTimeHUD").field("minutes", &ScorerTimeHUD::minutes);

#include "match/engine/ScorerTimeHUD.hpp"

static auto clockExposed = Exposed<ScorerTimeHUD>("ScorerTimeHUD").field("minutes", &ScorerTimeHUD::minutes);

void ScorerTimeHUD::onStart() {}
void ScorerTimeHUD::onUpdate() {}
void ScorerTimeHUD::Reset() { timeMatch = 0, minutes = seconds = 0; }

#include "competitions/ClassPiala.hpp"

#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"

int ClassPiala::ReadAll_Count(int gameId, int team) {
    const std::string stored = GlobalClass::instance->getData(text("TABLE_PIALA_", gameId, "_", team), "");
    return stored.empty() ? 0 : int(Utiliti::split(stored, "xKTRRTKx").size());
}

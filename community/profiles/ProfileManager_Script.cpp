#include "community/profiles/ProfileManager_Script.hpp"

#include "core/GlobalClass.hpp"

std::optional<std::string> ProfileManager_Script::GetUseAvatarName() const { return GlobalClass::instance->getData("USE_AVT_NM"); }
int ProfileManager_Script::GetInfoUploadPictureDone() const { return GlobalClass::instance->getDataInt("TBL_PICDONE", 0); }

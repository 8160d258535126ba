/*
 * Registers the loader's sound slots by name, so that a file name given as text ends up in the
 * matching SoundPtr.
 */
#include "app/AudioLoaderMenu_Script.hpp"

static Exposed<AudioLoaderMenu_Script> expose() {
    using Loader = AudioLoaderMenu_Script;
    Exposed<Loader> exposed("AudioLoaderMenu_Script");
    const auto slot = [&](const std::string& name, auto clip) {
        // The clip getter is captured by value, as the handler outlives this function.
        exposed.text(name.c_str(), [clip](Loader& loader, std::string_view file) { return parse(file, clip(loader)); });
    };
    for (size_t i = 0; i < Loader::kPlaces.size(); ++i) {
        // The reference return type matters: without it parse would fill a copy.
        slot(text("INTRO_", Loader::kPlaces[i]), [i](Loader& loader) -> SoundPtr& { return loader.introArr[i]; });
        slot(text("YEL_YEL_", Loader::kPlaces[i]), [i](Loader& loader) -> SoundPtr& { return loader.yel2Arr[i]; });
    }
    slot("INTRO_COMMON", [](Loader& loader) -> SoundPtr& { return loader.INTRO_COMMON; });
    slot("YEL_YEL_COMMON", [](Loader& loader) -> SoundPtr& { return loader.YEL_YEL_COMMON; });
    return exposed;
}
static auto loaderExposed = expose();

/// Which key a button of the game controller stands for: one of the pad on the screen, or one that walks through menus.
#include "engine/input/pad.hpp"
#include "engine/ui/stage.hpp"

namespace ui {
namespace {
struct PadButton {
    std::string_view name, label;
    const char *inPlay, *inPlayToo;   ///< the second where no button has the first
    const char* inMenus;
};
// clang-format off
constexpr PadButton kPadButtons[] = {
    // button         its label  in play                   in menus
    {"a",             "A",       "Space",      nullptr,    "Return"},
    {"b",             "B",       "D",          nullptr,    "Escape"},
    {"x",             "X",       "S",          nullptr,    nullptr},
    {"y",             "Y",       "W",          nullptr,    nullptr},
    {"leftshoulder",  "LB",      "A",          nullptr,    "PageUp"},
    {"rightshoulder", "RB",      "E",          nullptr,    "PageDown"},
    {"lefttrigger",   "LT",      "Q",          nullptr,    nullptr},
    {"righttrigger",  "RT",      "Left Shift", nullptr,    nullptr},
    {"start",         "START",   "P",          "Escape",   "Escape"},
    {"back",          "BACK",    "Escape",     nullptr,    "Escape"},
    {"dpup",          "",        nullptr,      nullptr,    "Up"},
    {"dpdown",        "",        nullptr,      nullptr,    "Down"},
    {"dpleft",        "",        nullptr,      nullptr,    "Left"},
    {"dpright",       "",        nullptr,      nullptr,    "Right"},
    {"stickup",       "",        nullptr,      nullptr,    "Up"},
    {"stickdown",     "",        nullptr,      nullptr,    "Down"},
    {"stickleft",     "",        nullptr,      nullptr,    "Left"},
    {"stickright",    "",        nullptr,      nullptr,    "Right"},
};
// clang-format on
}   // namespace

std::string Stage::keyOfPad(std::string_view name) {
    const auto* button = std::ranges::find(kPadButtons, name, &PadButton::name);
    if (button == std::end(kPadButtons)) return {};
    if (name.starts_with("stick") && isSteering()) return {};    // the stick on the screen follows it by itself
    const bool choosing = focusSeen && focus && !isSteering();   // what is marked in a menu comes first
    for (const char* key : {button->inPlay, button->inPlayToo})
        if (key && !(choosing && name == "a") && buttonOf(key)) return key;
    if (name == "a" && !choosing && !isSteering() && !buttonOf("Return")) return "Tab";   // marks the first thing there
    return button->inMenus ? button->inMenus : "";
}

std::string Stage::padLabelOf(std::string_view key) {
    for (const PadButton& button : kPadButtons)
        if (button.inPlay && std::string_view(button.inPlay).ends_with(key)) return std::string(button.label);
    return {};
}
}   // namespace ui

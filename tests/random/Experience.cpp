#include "tests/random/Experience.hpp"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/ui/widgets.hpp"

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Experience, spent_s, counts, windows, buttons, shown, pressed, promise, finds,
                                   favourite)

std::string NameOfWidget(const Widget& widget) {
    std::string name = widget.object().name(), path = name;
    for (const Object* around = widget.object().parent(); around; around = around->parent()) {
        if (!around->name().empty() && around->name() != "window") path = text(around->name(), "/", path);
        if (around->get<Widget>()) name = path;
    }
    return name;
}

std::string FamilyOf(std::string_view name) {
    std::string family;
    for (const char letter : name)
        if (letter < '0' || letter > '9') family += letter;
        else if (!family.ends_with('#')) family += '#';
    return family;
}

std::string_view KindOfPlace(std::string_view place) {
    if (place == "menus" || place == "table-soccer") return place;
    return place == "match" || place == "training" || place == "shoot-out" ? "matches" : "challenges";
}

void Experience::NoteShownWindows() {
    for (const Component* window : typeOf<Popup>().living)
        if (!window->gone() && window->active())
            shown.insert(FamilyOf(NameOfWidget(*static_cast<const Popup*>(window))));
}

void Experience::NoteAllWidgets() {
    for (const auto& widget : findAll<Widget>()) {
        const Object& object = widget->object();
        const bool isWindow = object.get<Popup>();
        const bool isButton = object.get<Button>() || object.get<Slider>() || object.get<InputField>();
        if (!(isWindow || isButton) || object.path().find("/templates/") != std::string::npos) continue;
        const std::string family = FamilyOf(NameOfWidget(*widget));
        const bool isSample =
            family.find('/') == family.npos || family.ends_with("/row");   // only its copies are shown
        if (isWindow || !isSample) (isWindow ? windows : buttons).insert(family);
    }
}

void Experience::Add(const Experience& other) {
    for (const auto& [place, seconds] : other.spent_s) spent_s[place] += seconds;
    for (const auto& [what, count] : other.counts) counts[what] += count;
    for (const auto& [button, count] : other.pressed) pressed[button] += count;
    windows.insert(other.windows.begin(), other.windows.end());
    buttons.insert(other.buttons.begin(), other.buttons.end());
    shown.insert(other.shown.begin(), other.shown.end());
    finds.insert(finds.end(), other.finds.begin(), other.finds.end());
}

double Experience::Total_s() const {
    double total_s = 0;
    for (const auto& [place, seconds] : spent_s) total_s += seconds;
    return total_s;
}

std::string Experience::Shares() const {
    std::map<std::string_view, double> kinds_s;
    for (const auto& [place, seconds] : spent_s) kinds_s[KindOfPlace(place)] += seconds;
    std::string line = "shares:";
    for (const auto& [kind, seconds] : kinds_s)
        line += text(" ", kind, " ", std::lround(seconds / Total_s() * 100), "%,");
    line.back() = '\n';
    return line;
}

std::string Experience::Summary() const {
    const auto minutes = [](double seconds) { return std::round(seconds / 6) / 10; };
    std::string lines = text(minutes(Total_s()), " minutes:");
    for (const auto& [place, seconds] : spent_s) lines += text(" ", place, " ", minutes(seconds), ",");
    lines.back() = '\n';
    lines += Shares();
    for (const auto& [what, count] : counts) lines += text(count, " ", what, ", ");
    const auto opened = std::ranges::count_if(windows, [this](const auto& window) { return shown.contains(window); });
    const auto tried = std::ranges::count_if(buttons, [this](const auto& button) { return pressed.contains(button); });
    return text(lines, opened, " of ", windows.size(), " windows, ", tried, " of ", buttons.size(), " buttons, ",
                finds.size(), " finds\n");
}

std::string Experience::Unreached() const {
    std::map<std::string, std::string> lines;
    for (const std::string& window : windows)
        if (!shown.contains(window)) lines[window] = " never shown";
    for (const std::string& button : buttons) {
        if (pressed.contains(button)) continue;
        std::string window = button.substr(0, button.find('/'));
        for (size_t end = button.find('/'); end != button.npos; end = button.find('/', end + 1))
            if (windows.contains(button.substr(0, end))) window = button.substr(0, end);
        if (!windows.contains(window) || shown.contains(window))
            lines[window] += text(" ", button.substr(std::min(window.size() + 1, button.size())));
    }
    std::string all;
    for (const auto& [window, missed] : lines) all += text("  ", window, ":", missed, "\n");
    return all;
}

nlohmann::ordered_json Experience::ToJson() const { return nlohmann::json(*this); }
Experience Experience::FromJson(const nlohmann::ordered_json& json) { return nlohmann::json(json); }

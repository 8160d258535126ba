#pragma once
#include <map>
#include <nlohmann/json_fwd.hpp>
#include <set>
#include <string>
#include <vector>

class Widget;

/// "game-menu/page/tabs/tab-1": the widget's path within its screen, without what only arranges it.
std::string NameOfWidget(const Widget& widget);
/// "game-menu/page/tabs/tab-#": the rows of a list are one button.
std::string FamilyOf(std::string_view name);
/// "menus", "matches", "challenges" or "table-soccer".
std::string_view KindOfPlace(std::string_view place);

/// What a random player has seen and done. It goes with him from one sitting to the next.
struct Experience {
    std::map<std::string, double> spent_s;    ///< by place
    std::map<std::string, int> counts;        ///< of presses, finished matches and the like
    std::set<std::string> windows, buttons;   ///< the families that the game has
    std::set<std::string> shown;              ///< of those windows
    std::map<std::string, int> pressed;       ///< by name, and by family
    std::map<std::string, float> promise;     ///< by name: how much that was new to him lay behind it
    std::vector<std::string> finds;           ///< what was wrong
    int favourite = 0;                        ///< his competition, by its place on the home screen

    void NoteShownWindows();
    void NoteAllWidgets();   ///< also those that are switched off
    void Add(const Experience& other);
    double Total_s() const;

    std::string Shares() const;   ///< of the kinds of places in his time
    std::string Summary() const;
    std::string Unreached() const;   ///< a line for each window

    nlohmann::ordered_json ToJson() const;
    static Experience FromJson(const nlohmann::ordered_json& json);
};

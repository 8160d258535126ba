#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/object.hpp"

namespace pugi {
class xml_node;
class xml_document;
}   // namespace pugi

/// Scene and screen files: XML in the assets folder.
///
///     <object name="Controller" pos="0 0 0" turn="0 90 0">   also: scale tag active keep
///       <InGameState_Script scoreThin_Time="hud/clock" sphere="Main/Ball"/>
///     </object>
///
/// An element with a capital letter is a component of the element around it; <include file="screens/hud.xml"/> puts
/// another file here. Attributes of components are fields: references are paths, a "*" fills a list in scene order.
/// A path that begins with "./" leads below the component's own object.
///
///     <include file="scenes/match/player.xml" no="4"/>             each {no} in that file becomes 4
///     <fields of="InGameState_Script" popupPause="hud/paused"/>   more fields of the one component of that class
class SceneFile {
public:
    /// Builds the file's objects below `parent`. All fields are set before the first onWake.
    static Ref<Object> load(std::string_view file, Object& parent);
    /// The same from a text, for tests and for screens made by tools; `name` stands in reports.
    static Ref<Object> loadText(std::string_view name, std::string_view xml, Object& parent);

    /// Unknown components, fields, paths and wrong types since the last call, each with file and object.
    static std::vector<std::string> reports();
    static void report(std::string_view file, const Object* at, std::string_view problem);

    /// How elements in small letters become objects (engine/ui has row, text, button...): the maker adds components to
    /// the new object and reads the element's attributes. Children follow, unless it returns false.
    using Maker = std::function<bool(Object&, const pugi::xml_node&, std::string_view file)>;
    static void element(std::string name, Maker maker);
    /// Runs over every file before anything is built: templates of screens.
    static void prepare(std::function<void(pugi::xml_document&, std::string_view file)> step);

    static void assetsFolder(std::string folder);
    static const std::string& assetsFolder();
};

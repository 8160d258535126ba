/*
 * Parses a manifest into a pugixml tree, edits it in memory and writes it back as indented UTF-8.
 * Loading also finds the prefix bound to Android's namespace, and the later queries and attribute
 * names are built from that prefix, because pugixml compares names as plain text and resolves no
 * namespaces. The setters pick an element and pass it to CreateAndroidAttribute, where a null node
 * ends the change quietly. Nothing reaches the disk before SaveAs.
 */
#include "legacy/samples/AndroidManifest.hpp"

#include <sstream>

#include "engine/base/files.hpp"
#include "engine/base/log.hpp"
#include "engine/device/machine.hpp"

AndroidXmlDocument::AndroidXmlDocument(std::string path) : m_Path(std::move(path)) {
    const std::string xml = requireFile(m_Path);
    // pugi's default flags drop comments and processing instructions; without the two extra flags
    // a load and save would lose them. The tree keeps its own copy of the text, so `xml` may go.
    const auto loaded =
        load_buffer(xml.data(), xml.size(), pugi::parse_default | pugi::parse_comments | pugi::parse_pi);
    check(bool(loaded), m_Path, ": ", loaded.description());
    constexpr std::string_view kDeclares = "xmlns:";
    // An attribute xmlns:a with Android's address as its value makes the prefix "a". With several
    // such declarations the last one wins, with none "android" stays.
    for (const pugi::xml_attribute attribute : document_element().attributes())
        if (const std::string_view name = attribute.name();
            name.starts_with(kDeclares) && std::string_view(attribute.value()) == AndroidXmlNamespace)
            androidPrefix = name.substr(kDeclares.size());
}

std::string AndroidXmlDocument::SaveAs(const std::string& path) const {
    std::ostringstream xml;
    save(xml, "  ", pugi::format_indent, pugi::encoding_utf8);
    check(writeFile(path, xml.str()), path, " could not be written");
    return path;
}

AndroidManifest::AndroidManifest(std::string path)
    : AndroidXmlDocument(std::move(path)), ApplicationElement(child("manifest")) {}

pugi::xml_node AndroidManifest::GetActivityWithLaunchIntent() const {
    // The two conditions are tested apart, so action and category may stand in different intent
    // filters of one activity. No match gives a null node.
    const std::string query =
        ::text("/manifest/application/activity[intent-filter/action/@", androidPrefix,
               ":name='android.intent.action.MAIN' and intent-filter/category/@", androidPrefix,
               ":name='android.intent.category.LAUNCHER']");
    return select_node(query.c_str()).node();
}

pugi::xml_node AndroidManifest::PushPermission(const char* element) const {
    const std::string permission = ::text(Machine::packageId, ".permission.C2D_MESSAGE");
    return ApplicationElement.find_child_by_attribute(element, (androidPrefix + ":name").c_str(), permission.c_str());
}

void AndroidManifest::RemoveAndroidAttributex() {
    for (pugi::xml_node permission : {GetPermissionKampret(), GetPermissionKampret2()}) {
        permission.remove_attributes();
        permission.remove_children();
    }
}

void AndroidManifest::SetApplicationTheme(const std::string& appTheme) {
    CreateAndroidAttribute(ApplicationElement, "theme", appTheme);
}

void AndroidManifest::SetStartingActivityName(const std::string& activityName) {
    CreateAndroidAttribute(GetActivityWithLaunchIntent(), "name", activityName);
}

void AndroidManifest::SetHardwareAcceleration() {
    CreateAndroidAttribute(GetActivityWithLaunchIntent(), "hardwareAccelerated", "true");
}

void AndroidManifest::SetMicrophonePermission() {
    CreateAndroidAttribute(
        ApplicationElement.append_child("uses-permission"), "name", "android.permission.RECORD_AUDIOX");
}

void AndroidManifest::CreateAndroidAttribute(pugi::xml_node element, const char* key, const std::string& value) {
    if (!element) return;
    const std::string declaration = "xmlns:" + androidPrefix, qualified = ::text(androidPrefix, ":", key);
    if (!ApplicationElement.attribute(declaration.c_str()))
        ApplicationElement.append_attribute(declaration.c_str()) = AndroidXmlNamespace;
    // append_attribute does not look for an existing name, so the old one goes first and the
    // element keeps a single value.
    element.remove_attribute(qualified.c_str());
    element.append_attribute(qualified.c_str()) = value.c_str();
}

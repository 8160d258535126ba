#pragma once
#include <pugixml.hpp>
#include <string>

/// An XML file with attributes in Android's namespace. Entities that it declares are never resolved. What cannot be
/// read or written throws.
class AndroidXmlDocument : public pugi::xml_document {
public:
    static constexpr const char* AndroidXmlNamespace = "http://schemas.android.com/apk/res/android";

    explicit AndroidXmlDocument(std::string path);
    std::string Save() const { return SaveAs(m_Path); }
    std::string SaveAs(const std::string& path) const;

protected:
    std::string androidPrefix = "android";   ///< as this file calls the namespace

private:
    std::string m_Path;
};

/// Changes the manifest of a phone's build, in memory until it is saved. A change whose element is missing does
/// nothing.
class AndroidManifest : public AndroidXmlDocument {
public:
    explicit AndroidManifest(std::string path);

    pugi::xml_node GetActivityWithLaunchIntent() const;
    pugi::xml_node GetPermissionKampret() const { return PushPermission("permission"); }
    pugi::xml_node GetPermissionKampret2() const { return PushPermission("uses-permission"); }
    void RemoveAndroidAttributex();   ///< empties those two
    void SetApplicationTheme(const std::string& appTheme);
    void SetStartingActivityName(const std::string& activityName);
    void SetHardwareAcceleration();
    void SetMicrophonePermission();

private:
    pugi::xml_node PushPermission(const char* element) const;
    void CreateAndroidAttribute(pugi::xml_node element, const char* key, const std::string& value);
    pugi::xml_node ApplicationElement;   // the root
};

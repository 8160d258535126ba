#pragma once
#include <optional>
#include <string>
#include <string_view>

class GlobalClass;

/// A small store beside the game's: each value is an encrypted preference of its own, written at once.
/// Its password is the setting KUNCI_DATA of this computer (--set).
class GlobalClass2D {
public:
    using Key = std::optional<std::string_view>;
    enum MODE_TYPE { MODE_DEVELOPMENT = 0, MODE_PRODUCTION = 1 };
    static inline MODE_TYPE MODE_APP = MODE_DEVELOPMENT;
    static constexpr const char* VERSION_APP = "Version 1.0.0";
    static constexpr const char *KOREO_FILE = "KOREO_FILE_", *HASH_APLIKASI = "HASH_APLIKASI_",
                                *USER_BARU = "USER_BARU_";

    static inline GlobalClass* instance = nullptr;   ///< stands in no scene and has loaded nothing
    static GlobalClass& getInstanceStatic();
    GlobalClass& getInstance() const { return getInstanceStatic(); }

    void saveData(std::string_view key, std::string_view data);
    void saveDataInt(std::string_view key, int data);
    void deleteData(std::string_view key);
    std::string getData(Key key, std::string_view def) const;   ///< the default also for what cannot be read
    int getDataInt(Key key, int def) const;

    std::string getKoreoFile(std::string_view def) const { return getData(KOREO_FILE, def); }
    void setKoreoFile(std::string_view gp) { saveData(KOREO_FILE, gp); }
    std::string getHashAplikasi();   ///< names this install; made at the first call
    static std::string getRandomId();
    bool isUserBaru();   ///< true once on a computer

private:
    static std::string KUNCI_DATA();
};

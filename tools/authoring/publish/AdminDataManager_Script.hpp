#pragma once
#include <initializer_list>
#include <string>

#include "backend/server/ServerDefaults.hpp"
#include "engine/core.hpp"

/// The developers' tool that puts the default settings, promotions, boards and quotes of all our apps into a backend,
/// over whatever it holds. It works while its object is active; no code of the game starts it.
class AdminDataManager_Script : public Component {
public:
    static inline Instance<AdminDataManager_Script> instance;
    bool done = false;   ///< the backend has answered everything

    Routine UpdateContent();

    void SaveSetting();
    void SaveSetting_Quarrix_Android(), SaveSetting_Quarrix_IOS(), SaveSetting_Indonesia_New();
    void SavePromo();
    void SavePromo_Quelvara(), SavePromo_Indonesia(), SavePromo_Quarrix_Android(), SavePromo_Quarrix_IOS();
    void SaveBanner();
    void SaveBanner_Quelvara(), SaveBanner_Indonesia(), SaveBanner_Quarrix_Android(), SaveBanner_Quarrix_IOS();
    void SaveQuote();
    void SaveQuote_Quelvara(), SaveQuote_Indonesia(), SaveQuote_Quarrix_Android(), SaveQuote_Quarrix_IOS();
    void SaveToFirebaseRemoteConfig(int appId, const Value::Map& map);
    void cetak(const Value::Map& map);

    void onEnable() override { run.restart(UpdateContent()); }

private:
    void SaveSettings(int appId, const Value::Map& settings);
    void SaveForApps(const std::string& table, std::initializer_list<int> appIds, const Value::Map& content);
    static ServerDefaults Defaults();
    Run run;
};

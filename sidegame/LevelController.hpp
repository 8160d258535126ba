#pragma once
#include "engine/core.hpp"

/// A level of table soccer: still to be built.
class LevelController : public Component {
public:
    static inline Instance<LevelController> instance;
    Ref<Object> BtnMoreCoinsOnChallenge;                      ///< offers a video for coins
    void AddMoreCoinsOnChallenge_Frekuensi() {}               ///< counts one for today
    static inline std::vector<std::string> listFirebaseLog;   ///< analytics events of this mode
    static void FirebaseEventLogStatic(std::string_view nama) { listFirebaseLog.emplace_back(nama); }
};

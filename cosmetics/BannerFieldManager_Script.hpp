#pragma once
#include <array>
#include <string>
#include <vector>

#include "content/ContentRecord.hpp"
#include "engine/core.hpp"

class Surface;

/// Puts on the seven kinds of boards round the pitch the pictures that the backend names.
class BannerFieldManager_Script : public Component, public Loading {
public:
    static inline Instance<BannerFieldManager_Script> instance;

    void onStart() override;
    void onUpdate() override;

    std::vector<Ref<Surface>> matBanner;   ///< matBanner1 to matBanner7
    std::array<std::string, 7> mat_url;    ///< where their pictures lie among the cloud files
    LoadStatus state_nu = NONE;
    float last_executed = 0;       ///< s waited for the next try
    int empty_trial = 1;           ///< empty answers, and one more
    bool isLoadingImage = false;   ///< the pictures are due

private:
    Routine StartAsync();
    Routine LoadData();
    Routine LoadImageAll();
    Routine LoadMatBanner(size_t board, std::string path);
};

#pragma once
#include <string>

#include "engine/core.hpp"

/// The game's own page in the app store: to rate it, to update it, and to share its link.
class AppRating : public Component {
public:
    static inline Instance<AppRating> instance;
    static constexpr const char* AndroidRatingURI = "https://apps.quarrix.example/store/apps/details?id={0}";

    void Open();
    const std::string& getUrl() const { return url; }

    void onWake() override { object().keep = true; }
    void onStart() override;

private:
    std::string url;   // empty until the start
};

#pragma once
#include <set>
#include <string>

#include "engine/core.hpp"

/// Runs the sponsors' strip of the match screen while the ball is in play. Without sponsors there is none.
class SponsorStrip : public Component {
public:
    void Klik();   ///< opens the page of the sponsor on show
    void onUpdate() override;

private:
    void FetchPictures();
    void Refresh(float passed_s);

    bool inMatch = false;
    float sinceRefresh_s = 0;
    std::set<std::string> fetched;   // addresses of pictures
};

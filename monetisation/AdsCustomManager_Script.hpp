#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/core.hpp"
#include "engine/sound/sound.hpp"

class BundleMatch;
class VideoPlayer;
class Widget;

/// The house's own advert for another game: a window at the pauses of play, and a card among the competitions.
class AdsCustomManager_Script : public Component {
public:
    static inline Instance<AdsCustomManager_Script> instance;
    static constexpr int MODE_IKLAN_VIDEO = 0, MODE_IKLAN_RAW = 1;   ///< a film; two pictures with sound
    static constexpr int NumFreqMax = 3;                             ///< from this count on it never comes again
    static constexpr const char *NUM_FREQ = "NUM_FREQ_", *ADS_CUSTOM_LAST_PLAY = "ADS_CUSTOM_LAST_PLAY";

    bool Klik_Open_Ads();   ///< when it is due
    void Klik_Play_Ads();
    void Klik_Download(), Klik_Close();
    void Klik_Cancel_Video();   ///< closes it without counting
    void Klik_Close_Done_Video();
    void Klik_Card();                                                   ///< opens the other game's page
    static std::string LanguageOfCountry(const std::string& country);   ///< as that page wants it

    int getNumFreq() const;        ///< 1 for each close, 5 for a download
    void setNumFreq();             ///< one more
    int64_t GetLastPlay() const;   ///< ms: when it was last opened
    void SetLastPlay();

    void onStart() override;
    void onUpdate() override;

    bool isPlayVideo = false;             ///< it starts in the next frame
    bool isAlreadyKlikDownload = false;   ///< its coins have been paid in this run

    // ---- of the scene
    bool ENABLE_CUSTOM_ADS = false;
    bool isOnTesting = false;        ///< opens it once, due or not
    bool isSpecificCountry = true;   ///< only for players there
    std::string specificCountry = "ID";
    int modeIklan = MODE_IKLAN_RAW;
    std::string url;
    std::string video;   ///< a shipped file
    SoundPtr audioIntro, audioChants;
    std::vector<std::string> arrIklan;   ///< drawings: one for each of the two sounds
    Ref<Object> popupAdsCustomWindow, contentVideo, contentRaw, BtnDownload, BtnClose;
    Ref<Widget> rawImage;
    Ref<Source> audioPlayer;
    Ref<VideoPlayer> videoController;
    bool enableIklanBundleMatch = true;   ///< the card stands among the competitions
    Ref<BundleMatch> iklan;

private:
    bool IsReady() const;
    Routine PlayRaw();
    Routine PlayVideo();
    void ShowPicture(size_t index, const SoundPtr& sound);

    Run playing;
};

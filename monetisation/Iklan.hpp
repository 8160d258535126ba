#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/ui/paint.hpp"

/// A sponsor's advert, and which of them are on show now (Iklan_Schedule.cpp).
class Iklan {
public:
    static inline const std::string TABLE = "iklan";   ///< in the backend and in the store
    static std::vector<Iklan> listIklan;
    /// Positions in listIklan by the way of showing them: 0 at breaks, 1 by hours, 2 once daily, 3 in turns.
    static inline std::vector<int> listIklanBreakEvent, listIklanTimeBased, listIklanOnceDaily, listIklanPeriodic;

    static void save();   ///< an empty list leaves the stored one alone
    static void Load();
    static void Reindex();   ///< after each change of listIklan: makes the positions anew, and ends what is on show

    // ---- the strip: its adverts are shown in turns until all are done, then others are enlisted
    static constexpr int DISPLAY_MODE_BREAK_EVENT = 0, DISPLAY_MODE_TIME_BASED = 1, DISPLAY_MODE_ONCE_DAILY = 2,
                         DISPLAY_MODE_PERIODIC = 3;
    static constexpr int DISPLAY_STATE_INITIAL = 0, DISPLAY_STATE_ONGOING = 1, DISPLAY_STATE_DONE = 2;
    static constexpr float kLongestTurn_s = 5;
    static inline std::vector<int> listIklanForDisplay;   ///< positions in listIklan
    static inline int iklanDisplayIterasi = 0;            ///< whose turn it is
    static inline Iklan* currentIklan = nullptr;
    /// By the hour of the day: shown as a batch, times shown in turns, times shown by hours.
    static inline std::map<int, float> kuotaSekaliPerJam, kuotaJam, kuotaJamTertentu;
    static bool IsIklanAllDisplayedDoneOrEmpty();
    static void EnlistIklanCustom();
    static void GetOrCheckCurrentIklan();   ///< the next one when the turn is over
    static void RefreshIklanImage();        ///< takes the pictures that are on this machine by now
    static void setSekaliPerJam(), setKuotaPerJam(), setKuotaPerJamTertentu();
    static void Klik_Iklan();   ///< opens the current advert's link
    void initForDisplay();
    bool isGambarLokal() const { return gambarLokalSprite != nullptr; }
    PicturePtr getGambarLokalSprite() const { return gambarLokalSprite; }
    int display_state = DISPLAY_STATE_INITIAL;
    float timeToDisplay = 0;   ///< s that it has been the current one
    PicturePtr gambarLokalSprite;

    std::string firebase_key, pesan, gambar, video, link, start_date, end_date, last_update_str;
    int display_mode = 0, start_time = 0, end_time = 0, status = 0, periodic = 0;
    int64_t last_update = 0;

    std::string GetString() const;   ///< as the store keeps it
};
inline std::vector<Iklan> Iklan::listIklan;

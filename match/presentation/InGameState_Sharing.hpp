#pragma once
#include <string>

#include "engine/core.hpp"

class Image;
class Picture;

/// Fields of the match controller: inviting friends, and the links to the game's own pages.
struct MatchSharing {
    /// + date: the coins that were paid for sharing on that day.
    static constexpr const char* TABLE_BONUS_SHARELINK = "TABLE_BONUS_SHARELINK_";
    Ref<Object> popupShareLink, popupShareLinkConfirm;   ///< the ways to share; asks whether he has done it
    Run askingWhetherShared;
    static inline std::string shareLink;                    ///< of the post at half time; from the settings
    std::string shareTitle, shareDescription, shareImage;   ///< of that post; its picture is a link
    std::string LastResponse, Status;                       ///< the service's last answer, for diagnosis

    static constexpr int PILIHAN_SOSMED_YOUTUBE = 0, PILIHAN_SOSMED_INSTAGRAM = 1;   ///< the two links
    /// Where they stand in a challenge.
    enum class PosisiTutorialChallenge { POSISI_MID_BOTTOM = 0, POSISI_RIGHT_BOTTOM = 1, POSISI_LEFT_TOP = 2 };
    Ref<Object> popupLinkSosmed, popupLinkSosmed_Challenge;   ///< hold them: in a match, in a challenge
    Ref<Object> popupLinkSosmed_ChallengeMidBottom, popupLinkSosmed_ChallengeRightBottom,
        popupLinkSosmed_ChallengeLeftTop;
};

/// Screenshots and recordings.
struct MatchCaptures {
    /// Stored: the numbers of the next files.
    static constexpr const char *DB_VIDEO_COUNTER = "_vid_counter", *DB_SCREENSHOT_COUNTER = "_scr_counter";
    std::string alamatSimpanScreenCapture, lastPath;   ///< where the last ones were saved

    // ---- screenshots
    std::string ScreenshotName = "screenshot.png";
    float xCapture = 0, yCapture = 0, wCapture = 0, hCapture = 0;   ///< units: the part of the screen that is taken
    bool isCaptureScreenProgress = false;                           ///< one is being written
    bool isNotifyCaptureDone = false;                               ///< the notice that it has been is due
    float timeToNotifyCaptureDone = 0;                              ///< s left of that notice

    // ---- recordings
    /// Whole paths of the larger ones below a folder, each with "file://".
    static std::vector<std::string> RecordingsIn(std::string_view folder, uintmax_t largerThan_bytes);
    bool isAlreadyKlikVideoPlay = false;    ///< a match's replay button works once
    Ref<Object> popupVideoContent;          ///< the video's page
    Ref<Image> popupCelebrationBtnReplay;   ///< black once it has been pressed
    Run awaitingRecord, givingUpRecord;
    TimeHold videoHold;
};

#pragma once
#include <cstdint>
#include <vector>

#include "engine/core.hpp"

class MatchSchedule;
class MatchScheduleManager_Script;
class Popup;
class Scroll;
class Widget;

/// One week in the list of a season.
class MatchScheduleItem_Script : public Component {
public:
    void Klik();
    void SetAktif(bool on);   ///< it is the selected one
    void Show(const MatchSchedule& match, bool locked);
    Widget& Row() const;

    Ref<MatchScheduleManager_Script> manager;
    int weekIndex = 0;

    // ---- from the scene
    Ref<Widget> timKita, timLawan, logoKita, logoLawan, poinKita, poinLawan, week;
    Ref<Widget> lockImage, aktif;
    Ref<Widget> score, nextUp;   ///< the plate of both scores; what stands in its place in the week to be played
};

/// The screen with the weeks of a league season: the list, the selected match, and the way into it.
class MatchScheduleManager_Script : public Component {
public:
    static inline Instance<MatchScheduleManager_Script> instance;

    void LoadLabel();
    void LoadUI();     ///< the season from the store, and a row for each week
    void UpdateUI();   ///< what the rows show
    void SetSelectedMatch(int index);
    void Klik_Play();
    void Klik_Liga_Restart_Confirm(), Klik_Liga_Restart_Confirm_Yes(), Klik_Liga_Restart_Confirm_No();
    void Klik_Play_Test();   ///< for developers: the teams of the open week, but no match
    void Test_Reload();

    void onEnable() override;

    std::vector<Ref<MatchScheduleItem_Script>> listPrefabUI;
    int selectedMatchIndex = 0;
    int gameId = -2, tipe = -2;             ///< the competition when the screen last came up
    int gameIdLast = -1, jagoanLast = -1;   ///< competition and team of the last reload
    int64_t accessLast = 0;                 ///< its time, ms since 1970

    // ---- from the scene
    Ref<Widget> headerText, weeksPlayed;
    Ref<Scroll> scrollbar;
    Ref<Widget> prefabParent;
    Ref<MatchScheduleItem_Script> prefab;
    Ref<Widget> weekSelected, timKitaSelected, timLawanSelected, logoKitaSelected, logoLawanSelected;
    Ref<Widget> stadiumSelected, btnPlay;
    Ref<Popup> popupLigaRestart;

private:
    bool AreRowsFresh(int favourite) const;
    void AddRow(int index);
    void ShowSelected(const MatchSchedule& match, int index);
    bool SetUpSelectedMatch();
    Routine ScrollToSelected();

    int shownRevision = -1;   // of the season that the rows were made for
    Run scrolling;
};

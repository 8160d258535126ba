#pragma once
#include <string_view>
#include <vector>

#include "competitions/ClassPiala.hpp"
#include "competitions/CupDraw.hpp"
#include "competitions/OtherMatches.hpp"
#include "engine/core.hpp"

class PialaItem_Script;
class Popup;
class Progress;
class TurnamenItem_Script;
class Widget;

/// What the screens of a cup and of the world cup have alike: the team, its next match, a bracket, the trophies.
class CupScreen : public Component, public CupDraw {
public:
    void ShowProgress(), HideProgress();
    void Klik_Restart_Confirm(), Klik_Restart_Confirm_No();
    void LoadPialaUI(const std::vector<ClassPiala>& listPiala);   ///< fills the shelf
    void Klik_Popup_Piala_Open(), Klik_Popup_Piala_Close();

    int CURRENT_LEVEL = 0;   ///< the match to be played next
    Teams turnamenTimArr;    ///< the opponents in the bracket, by level
    std::vector<Ref<PialaItem_Script>> trophySlots;

    // ---- from the scene
    Ref<Widget> txtTimKita, txtTimKitaLogo, txtTimKitaLogo2;   ///< the team's name, and its crest twice
    std::vector<Ref<Widget>> arrKitaImage, arrLawanImage;      ///< both crests in the bracket, by level
    Ref<Widget> progress;                                      ///< covers the bracket while it loads
    Ref<Widget> nextMatch, btnPlay;
    Ref<Progress> pointsBar;   ///< how many of the points needed have been won
    Ref<Popup> popupRestart;
    Ref<Widget> shelf, noTrophyYet;
    Ref<PialaItem_Script> trophySlotTemplate;
    std::vector<Ref<Widget>> groupRows;      ///< the group's table, from the first
    std::vector<Ref<Widget>> otherMatches;   ///< panels, shown once something has been played
    Ref<Widget> otherResultTemplate;
    Ref<Popup> popupPiala;                                        ///< the way to one trophy
    std::vector<Ref<TurnamenItem_Script>> arrTurnamenItemPiala;   ///< its bracket

    /// These fields and their buttons, as scene files name them for a screen.
    template <class Screen>
    static auto ExposeScreen(const char* name) {
        return Exposed<Screen>(name)
            .FIELD(CURRENT_LEVEL)
            .FIELD(txtTimKita)
            .FIELD(txtTimKitaLogo)
            .FIELD(txtTimKitaLogo2)
            .FIELD(arrKitaImage)
            .FIELD(arrLawanImage)
            .FIELD(progress)
            .FIELD(nextMatch)
            .FIELD(btnPlay)
            .FIELD(pointsBar)
            .FIELD(popupRestart)
            .FIELD(shelf)
            .FIELD(noTrophyYet)
            .FIELD(trophySlotTemplate)
            .FIELD(groupRows)
            .FIELD(otherMatches)
            .FIELD(otherResultTemplate)
            .FIELD(popupPiala)
            .FIELD(arrTurnamenItemPiala)
            .HANDLER(Klik_Play)
            .HANDLER(Klik_Restart_Confirm)
            .HANDLER(Klik_Restart_Confirm_No)
            .HANDLER(Klik_Restart_Confirm_Yes)
            .HANDLER(Klik_Popup_Piala_Close);
    }

protected:
    using Results = others::OwnMatches;   ///< by level

    /// Nothing can be played until ShowNextMatch.
    void ForgetNextMatch();
    bool HasNextMatch() const;
    void ShowNextMatch(int opponent, std::string_view stage, std::string_view stadium);
    int ShowFavourite();   ///< the competition's team, also into the match context; -1 when it has none
    void ShowBracket(const std::vector<Ref<TurnamenItem_Script>>& ties, const Results& results);
    /// Of the knock-out, which begins with that match: who waits in the next but one round is not known yet.
    void HideComingOpponents(const std::vector<Ref<TurnamenItem_Script>>& ties, int firstOfKnockOut);
    void ShowGroupTable(const std::vector<others::Place>& table);
    void ShowOtherResults(const std::vector<others::Tie>& ties);
    /// Who may be in the knock-out besides the user and those whom he meets there, the likeliest first.
    Teams RestOfKnockOut(const Teams& opponents, const Teams& strong, const std::vector<others::Place>& group) const;
    void ShowTrophies(int team);
    void ShowTrophysBracket(const ClassPiala& piala, const std::vector<ClassMatchPtr>& matches);
    void KeepLevelWithin(int matches);   ///< a stored level that the draw does not have becomes its last
    static int PointsOf(const ClassMatch& played);
};

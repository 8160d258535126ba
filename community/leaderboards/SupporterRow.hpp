#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/core.hpp"

class Widget;

/// A row of a board that shows a player: it fetches his picture by itself, so that no board waits for one.
class SupporterRow : public Component {
public:
    /// Whose row it is. The player's own stands out.
    void SetSupporter(std::string_view installId);
    void LoadProfileImage() { loadProfileImageFlag = true; }   ///< the photo he has uploaded
    void LoadProfileImage_Avatar(std::string_view name);
    void LoadAvatarOrPhoto(int use_avatar, std::string_view avatar_img);
    /// By the settings: his team's crest, and then (true) his own picture is due; or the crests of both teams.
    [[nodiscard]] bool ShowPlayerOrTeams(int team, int opponent);
    static std::string PhotoOf(std::string_view installId);   ///< its place among the backend's files, or empty
    void SetWaktu();                                          ///< "5 3 2026 9:7"
    void onUpdate() override;

    Ref<Widget> profileImage;
    Ref<Widget> place;                        ///< its number on the board; may be missing, as all below
    Ref<Widget> frame;                        ///< behind every other row
    Ref<Widget> nama, asal, waktu, logoTim;   ///< nickname, home town, when, the crest of his team
    std::string hash_id;                      ///< his install id
    int64_t time = 0;                         ///< of the row, ms since 1970

protected:
    virtual void LackPhoto() {}    ///< it could not be downloaded
    virtual void LackAvatar() {}   ///< the game has none of that name

private:
    Routine LoadProfileImageAsync();
    bool loadProfileImageFlag = false;
    Run loading;
};

template <class T>
Exposed<T> ExposedSupporterRow(const char* name) {
    return Exposed<T>(name)
        .FIELD(profileImage)
        .FIELD(place)
        .FIELD(frame)
        .FIELD(nama)
        .FIELD(asal)
        .FIELD(waktu)
        .FIELD(logoTim);
}

// ---- what the rows of several boards show alike. Parts that a row does not have are passed over.
namespace board_rows {
void Write(const Ref<Widget>& label, std::string_view words);   ///< as they are: other people's names are no markup
void WritePlace(const Ref<Widget>& label, int place);           ///< the first three stand out
void ShowCrest(const Ref<Widget>& image, int team);
void Stripe(const Ref<Widget>& frame, int rowsBefore);
bool AreKnown(int team, int opponent);
std::string TeamName(int team);
std::string Pairing(int team, int opponent);   ///< "Brazil vs Chile"
std::string Goals(int ours, int theirs);       ///< "3-1"
std::string Stage(int level);                  ///< week, round or level, by the kind of the current competition
bool GoalsStandForStage();                     ///< on the copied rows of leagues and duels
}   // namespace board_rows

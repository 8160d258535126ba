#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core.hpp"
#include "engine/ui/paint.hpp"

class Widget;

/// Another game of ours, as the backend describes it.
struct OtherGame {
    std::string firebase_key;            ///< names it in the statistics
    std::string pesan;                   ///< a few words about it
    std::string gambar;                  ///< address of its picture
    std::string link;                    ///< its page
    int urutan = 0;                      ///< its place in the list
    PicturePtr gambarLokalSprite = {};   ///< none until the picture has come

    std::string GetString() const;   ///< as the store keeps it
    bool operator==(const OtherGame&) const = default;
};

/// The list of our other games, and a row that shows one of them.
class GameLain : public Component, public OtherGame {
public:
    static inline const std::string TABLE = "game_lain";   ///< node of the backend, and key of the store
    static constexpr std::string_view DELIMITER_ROW = "xRRx", DELIMITER_COL = "xCCx";
    static inline std::vector<OtherGame> listGameLain;
    static void save();
    static void Load();   ///< up to the first damaged record

    void Show(const OtherGame& game);
    void Klik_Link();
    void RefreshImage();   ///< from the player's files; one that is not there is fetched
    Routine getImageServer2(std::string imageUrl);
    bool isGambarLokal() const { return gambarLokal != nullptr; }
    PicturePtr getGambarLokal() const { return gambarLokal; }
    PicturePtr getGambarLokalSprite() const { return gambarLokalSprite; }

    Ref<Widget> image, deskripsi;

private:
    bool ShowLocalPicture();
    PicturePtr gambarLokal;   // found among the player's files
    Run fetching;
};

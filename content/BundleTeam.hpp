#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "content/RecordCache.hpp"
#include "engine/core.hpp"
#include "engine/sound/sound.hpp"
#include "engine/ui/paint.hpp"

/// The record of one team: names, colours, stadium, eleven players, and where its pictures and sounds lie. There is one
/// object a team, shared by all competitions.
class BundleTeam : public Component, public Loading {
public:
    // ---- what the record says, under its own keys
    int level = 3;   ///< strength, 2 to 5: see assets/content/README.md
    std::string nama, alias, nickname;
    int warna = 0;   ///< colour index of the home kit: equal ones clash on the pitch
    std::string warna_theme, warna_text_theme, bg_theme;   ///< of the home screen's team card
    std::string stadium, yel, intro;
    std::string logo, foto, koreo, penonton;
    int koreo_tipe = 0;   ///< 1: the side stands show the other half of the picture
    std::string seragam_baju, seragam_celana, seragam_kaoskaki, seragam_sepatu;
    std::string seragam_baju_tandang, seragam_celana_tandang, seragam_kaoskaki_tandang, seragam_sepatu_tandang;
    std::string pemain;
    std::vector<std::string> arrPemain;   ///< the goalkeeper first

    // ---- loading
    int id = 0;
    void Load(int idVal) { id = idVal, state_nu = INITIAL; }
    void SetState(LoadStatus state) { state_nu = state; }
    LoadStatus state_nu = NONE;
    bool isLoadedCompletely = false;      ///< the record has been read, and all files are there if they were asked for
    bool loadResourceOnline = false;      ///< also fetch missing pictures and sounds from the backend
    bool forceReloadFromServer = false;   ///< fetch the record whatever its version
    SoundPtr yel_audio, intro_audio;      ///< once somebody has loaded them from disk

    // ---- files of the record that are on this machine; each is fetched from the backend when it is missing
    bool isLoadLogo = false, isLoadFoto = false, isLoadBgTheme = false, isLoadKoreo = false, isLoadPenonton = false,
         isLoadBaju = false, isLoadCelana = false, isLoadSepatu = false, isLoadKaosKaki = false,
         isLoadBajuTandang = false, isLoadCelanaTandang = false, isLoadSepatuTandang = false,
         isLoadKaosKakiTandang = false;

    // ---- display
    /// What the player calls the team, else a fixed name while the server asks for those, else the record's.
    std::string getNamaTim(int tim) const;
    static std::string DisplayName(int tim, const std::string& otherwise);   ///< the same rule for all who name teams
    std::string getNamaTim() const { return getNamaTim(id); }
    std::vector<std::string> GetPemainNamaOriginal() const;   ///< without the player's own names
    PicturePtr GetLogoSprite(), GetLogoSpriteThumb(), GetBgThemeSprite(), GetKoreoSprite(), GetFotoSprite();
    PicturePtr GetLogoSpriteAndReset();   ///< after the player has changed the logo
    // Files of pictures that are worn or hung up; empty when there is none.
    std::string getPenontonTexture() const, getBajuTexture() const, getCelanaTexture() const,
        getKaoskakiTexture() const, getSepatuTexture() const, getBajuTandangTexture() const,
        getCelanaTandangTexture() const, getKaoskakiTandangTexture() const, getSepatuTandangTexture() const;
    /// Of the number and name on a shirt, and of their edge.
    struct NumberColours {
        Colour fill, edge;
    };
    static NumberColours ColoursOfNumbers(const std::string& seragam_baju);

    // ---- cache: the record as a text in the store, with its version beside it
    static inline bool ENABLE_CACHE = false;                       ///< team records stay in the store when it is saved
    static inline bool ENABLE_CACHE_READ = false;                  ///< and are taken from there
    static inline std::string TABLE_CACHE = "TABLE_CACHE_TEAM_";   ///< with the app's version once a team has started
    static std::optional<ContentRecord> ReadFromCache(int id);
    void SaveToCache(int id, const ContentRecord& record);
    static BundleTeam& ReadSimpleTeamFromCache(int id, BundleTeam& team);
    void InitCache();   ///< a newer record file replaces what the cache holds

    void onStart() override;
    void onUpdate() override;

private:
    struct Resource {
        std::string BundleTeam::* path;
        bool BundleTeam::* here;   // none: the team does not wait for it
        bool mayBeMissing;         // a record without it counts as having it
    };
    static void LogWrite(std::string_view message);
    static const Resource kResources[];
    static RecordCache Cache();
    Routine LoadTeam();
    Routine LoadResource(const Resource& resource);
    void LoadResources();
    void ReadRecord(const ContentRecord& record);
    void ValidateContent();
    bool IsNewerOnServer() const;

    Run loading;
    PicturePtr logoSprite, logoSpriteThumb, bg_themeSprite, koreoSprite, fotoSprite;   // kept once they are found
    float last_executed = 0;                                                           // s since the last failure
    float timeToCheckLoadComplete = 0;                                                 // s since the last look
};

/*
 * Fills the parts of a board row that shows a player and fetches his picture in the background.
 * SetSupporter comes first, because the photo is looked up by the id it stores. A built-in avatar
 * is set at once from local files, while an uploaded photo merely raises a flag; onUpdate sees the
 * flag and starts the routine, which tries the cache before the backend. The functions in
 * board_rows write labels, crests and stripes for several boards and pass over widgets that a row
 * lacks.
 */
#include "community/leaderboards/SupporterRow.hpp"

#include "app/AppManager_Script.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "backend/server/backend.hpp"
#include "community/chat/ChatRoom.hpp"
#include "competitions/ClassTurnamen.hpp"
#include "config/Settingan.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/ui/widgets.hpp"

/// The player's own rows stand out among those of others; where he plays alone, all are his.
void SupporterRow::SetSupporter(std::string_view installId) {
    hash_id = installId;
    // A fetch still running belongs to the former player, and his photo must not land on this row.
    // The flag is left alone, so a picture that is still due is fetched for the new id.
    loading.end();
    if (auto* row = object().get<Widget>()) row->chosen(backend.isShared() && hash_id == store().getHashAplikasi());
}

void SupporterRow::SetWaktu() {
    using namespace std::chrono;
    // The two clocks differ by the local offset plus the moment between the two readings. Rounding
    // to minutes removes that moment: 25,200,003 ms becomes 420 minutes.
    const auto offset = round<minutes>(Utiliti::now().time_since_epoch() - milliseconds(Utiliti::GetTimeMillis()));
    const Utiliti::DateTime local{milliseconds(time) + offset};
    const year_month_day day{floor<days>(local)};
    const hh_mm_ss clock{local - floor<days>(local)};
    waktu->text(text(unsigned(day.day()), " ", unsigned(day.month()), " ", int(day.year()), " ", clock.hours().count(),
                     ":", clock.minutes().count()));
}

// ---- pictures -------------------------------------------------------------------------------------------------------

bool SupporterRow::ShowPlayerOrTeams(int team, int opponent) {
    // With the setting at 1, logoTim gets the crest of `team` and profileImage stays free for the
    // player. Otherwise profileImage shows `team` and logoTim the opponent, and the caller must
    // not load a picture over it.
    const bool showsPlayer = Settingan::getStatistik_Terbaru_UserImage() == 1;
    board_rows::ShowCrest(logoTim, showsPlayer ? team : opponent);
    if (!showsPlayer) board_rows::ShowCrest(profileImage, team);
    return showsPlayer;
}

void SupporterRow::LoadAvatarOrPhoto(int use_avatar, std::string_view avatar_img) {
    // An avatar without a name falls back to the uploaded photo.
    if (use_avatar == 1 && !avatar_img.empty()) LoadProfileImage_Avatar(avatar_img);
    else LoadProfileImage();
}

void SupporterRow::LoadProfileImage_Avatar(std::string_view name) {
    const StorageManager_Script& files = *StorageManager_Script::instance;
    // The thumbnail is preferred; the picture under its plain name is the second choice, and
    // LackAvatar is told when both are absent.
    PicturePtr avatar = files.GetImageTextureFromLocal(text(AppManager_Script::AVATAR_THUMB, name));
    if (!avatar) avatar = files.GetImageTextureFromLocal(name);
    if (avatar) profileImage->picture(avatar);
    else LackAvatar();
}

void SupporterRow::onUpdate() {
    // The flag stays until the picture is settled: a row that was switched off meanwhile asks again.
    if (loadProfileImageFlag && !loading.running()) loading.restart(LoadProfileImageAsync());
}

/// Ids come from other people's rows: one that is no plain name leads nowhere.
std::string SupporterRow::PhotoOf(std::string_view installId) {
    constexpr size_t kShortestId = 3;
    if (installId.size() < kShortestId) return {};
    // One closing slash is taken off before the test, so "abc12/" leads to the same photo as
    // "abc12".
    if (installId.ends_with('/')) installId.remove_suffix(1);
    if (!Path::isName(installId)) return {};
    return text(GlobalClass::FOLDER_PROFILE, installId, "/", GlobalClass::FILE_PHOTO_PROFILE_THUMB_50);
}

Routine SupporterRow::LoadProfileImageAsync() {
    // A row that gets another player within this tenth of a second ends the routine before any
    // download has begun.
    co_await RealSeconds(0.1f);
    const std::string photo = PhotoOf(hash_id);
    const std::string file = pathIn(Folders::files(), StorageManager_Script::CacheName(photo));
    // Without a usable id or a local path nothing is fetched: the row keeps its present picture
    // and LackPhoto is not called.
    if (!photo.empty() && !file.empty()) {
        PicturePtr picture = StorageManager_Script::instance->GetImageSpriteCache(photo);
        // Downloads happen on a cache miss alone. The new file is entered in the cache and then
        // read through it, so a file that arrives but yields no picture also ends in LackPhoto.
        if (!picture && (co_await backend.download(photo, file)).ok()) {
            StorageManager_Script::instance->SaveCacheNew_MetaAja(photo);
            picture = StorageManager_Script::instance->GetImageSpriteCache(photo);
        }
        if (picture) profileImage->picture(picture);
        else LackPhoto();
    }
    // Cleared on every way to the end, failure included, or onUpdate would start the fetch again
    // and again. A routine ended early never gets here, so its request stays open.
    loadProfileImageFlag = false;
}

// ---- parts of rows --------------------------------------------------------------------------------------------------

namespace board_rows {

void Write(const Ref<Widget>& label, std::string_view words) {
    if (label) label->text(ChatRoom::OnOneLine(words));
}

void WritePlace(const Ref<Widget>& label, int place) {
    constexpr const char* kMedals[] = {"gold", "sand", "sand"};
    if (!label) return;
    label->text(text(place));
    // Places count from 1, since place - 1 is the index: 1 is gold, 2 and 3 are sand, and from 4
    // on the fill is not touched.
    if (place <= std::ssize(kMedals)) label->set("fill", kMedals[place - 1]);
}

void ShowCrest(const Ref<Widget>& image, int team) {
    const ClassTeamPtr known = ClassTeam::Registered(team);
    // An unregistered team or a missing thumbnail leaves the image with the picture it had.
    if (const PicturePtr crest = known ? known->getLogoThumb() : nullptr; image && crest) image->picture(crest);
}

void Stripe(const Ref<Widget>& frame, int rowsBefore) {
    // Rows with 0, 2 or 4 before them show the frame, those with 1 or 3 hide it.
    if (frame) frame->show(rowsBefore % 2 == 0);
}

bool AreKnown(int team, int opponent) { return ClassTeam::Registered(team) && ClassTeam::Registered(opponent); }
std::string TeamName(int team) { return Utiliti::ToTitleCase(ClassTeam::getTeamName(team)); }
std::string Pairing(int team, int opponent) { return text(TeamName(team), " vs ", TeamName(opponent)); }
std::string Goals(int ours, int theirs) { return text(ours, "-", theirs); }

// The kind comes from the current competition and not from the row. Kinds without stages give an
// empty text, by which a caller can tell that there is nothing to show.
std::string Stage(int level) {
    switch (ClassRuntime::instance->tipe) {
    case GlobalClass::SOCCER_TIPE_LIGA:      return text("W ", level);
    case GlobalClass::SOCCER_TIPE_TURNAMEN:  return ClassTurnamen::GetLevelName(level);
    case GlobalClass::SOCCER_TIPE_CHALLENGE: return text("Lv ", level);
    default:                                 return {};
    }
}

bool GoalsStandForStage() {
    const int kind = ClassRuntime::instance->tipe;
    return kind == GlobalClass::SOCCER_TIPE_LIGA || kind == GlobalClass::SOCCER_TIPE_CLASICO;
}

}   // namespace board_rows

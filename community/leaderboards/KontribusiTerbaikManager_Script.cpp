/*
 * Lists the leading supporters of the player's team, or of his side in a duel. ListBoard does the
 * reading and drawing; this code supplies the path, the query, the choice between shipped rows and
 * the server, and the filling of each row. The header serves as progress text too, so it is
 * written again once loading ends. A row without a photo falls back to an avatar, and from there
 * to a default picture.
 */
#include "community/leaderboards/KontribusiTerbaikManager_Script.hpp"

#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "config/Bahasa.hpp"
#include "config/Wordings.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassTeam.hpp"
#include "core/Utiliti.hpp"

static auto supportersExposed =
    ExposedList<KontribusiTerbaikManager_Script>("KontribusiTerbaikManager_Script", "kontribusiTerbaikArrUI");
static auto supporterRowExposed =
    ExposedSupporterRow<KontribusiTerbaikItem_Script>("KontribusiTerbaikItem_Script").FIELD(poin);

Query LeadingSupporters() {
    constexpr int kShownByDefault = 15;
    const FirebaseManagement& client = *FirebaseManagement::instance;
    // The remote setting decides how many rows are asked for; 15 is passed as the default.
    return {
        .orderBy = "urutan", .first = client.GetRemoteInt(client.CONFIG_KONTRIBUSI_TERBAIK_MAX_SHOW, kShownByDefault)};
}

KontribusiTerbaikManager_Script::KontribusiTerbaikManager_Script()
    : ListBoard({.whenEmpty = LoadRules::WidensFreely, .followsCompetition = true},
                {.name = "KontribusiTerbaik", .tellsLastUpdate = true}) {}

void KontribusiTerbaikManager_Script::Reload() {
    // Only an active board restarts at once, but forceReload is set in both cases.
    if (active()) Restart();
    forceReload = true;
}

std::string KontribusiTerbaikManager_Script::BuildDataPath() const {
    // KontribusiManager_Script adds the player's key to this same path to find his rank, so the
    // two layouts must change together.
    return text(FirebaseManagement::instance->TABLE_SOCCER_KONTRIBUSI_TERBAIK, "/", gameId, "/", SupportedTeamPath(),
                "/", PeriodPath());
}

Query KontribusiTerbaikManager_Script::Question() const { return LeadingSupporters(); }

bool KontribusiTerbaikManager_Script::IsServerAllowed() const {
    const StorageManager_Script& files = *StorageManager_Script::instance;
    // Duels have no favourite team that a match could unlock: they open with their competition.
    return files.IsKontribusiTerbaikFromServerAllowed(Favourite()) ||
           (IsOfDuels() && files.IsKlasemenFromServerAllowed(gameId)) ||
           !files.Get_KontribusiTerbaik(PathOfYear());   // without shipped rows there is nothing else to see
}

void KontribusiTerbaikManager_Script::TakeShippedRows() {
    // A path without shipped rows gives an empty list, which still counts as loaded; Draw() then
    // shows the notice for an empty board.
    TakeRows(StorageManager_Script::instance->Get_KontribusiTerbaik(dataPath).value_or(Rows()));
}

// ---- what it shows --------------------------------------------------------------------------------------------------

std::string KontribusiTerbaikManager_Script::NamaTim() const {
    // The bundled record goes before the registered team; with neither, the name is empty and the
    // header keeps only its caption.
    const int team = SupportedTeam();
    const auto& records = BundleManager_Script::instance->mapTeam;
    if (const auto record = records.find(team); record != records.end()) return record->second->alias;
    const ClassTeamPtr known = ClassTeam::Registered(team);
    return known ? known->alias : std::string();
}

void KontribusiTerbaikManager_Script::SetHeader() {
    frame().headerText->text(
        text(Bahasa::Translate("BEST_SUPPORTER"), " ", Wordings::Shown(Utiliti::toTitleCase(NamaTim()))));
}

void KontribusiTerbaikManager_Script::ShowProgressUI() {
    // A STATIC board keeps its header while it loads.
    if (tipe_data == DYNAMIC) frame().headerText->translate("UI_BOARD_LOADING");
    ListBoard::ShowProgressUI();
}

void KontribusiTerbaikManager_Script::HideProgressUI() {
    // ListBoard comes through here after a drawing, on a failure and on giving up, so the loading
    // text does not stay in the header in any of these cases.
    SetHeader();
    ListBoard::HideProgressUI();
}

void KontribusiTerbaikManager_Script::Fill(KontribusiTerbaikItem_Script& view, const ScoreKontribusiTerbaik& row,
                                           int shown, int place) {
    using namespace board_rows;
    view.SetSupporter(row.hash_id);
    WritePlace(view.place, place);
    Write(view.nama, Utiliti::ToTitleCase(row.nama));
    Write(view.asal, Utiliti::ToTitleCase(row.asal));
    Write(view.poin, text(row.nilai));
    // A slot leaves before data is set, so LackPhoto() does nothing for it.
    if (tipe_data == STATIC) return view.LoadProfileImage();
    // Set before the picture is asked for, because LackPhoto() takes the avatar's name from it.
    view.data = row;
    view.LoadAvatarOrPhoto(row.use_avatar, row.avatar_img);
    Stripe(view.frame, shown);
}

void KontribusiTerbaikItem_Script::LackPhoto() {
    if (!data) return;
    // A row that names no avatar gets number 0.
    LoadProfileImage_Avatar(data->avatar_img.empty() ? ProfileManager_Script::getAvatarFileName(0) : data->avatar_img);
}

// The last fallback: it sets a fixed picture and starts no further load.
void KontribusiTerbaikItem_Script::LackAvatar() { profileImage->art(ProfileManager_Script::profileImageDefault); }

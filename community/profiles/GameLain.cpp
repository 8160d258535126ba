/*
 * Keeps the list of other games as one delimited text in the store and shows a single game in a
 * row of the screen. Load rebuilds the shared list from what save wrote and attaches pictures that
 * have already been downloaded. A row gets its game through Show first, since RefreshImage and
 * Klik_Link work on the address and link copied there.
 */
#include "community/profiles/GameLain.hpp"

#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/FileDownloadManager.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/device/machine.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"

static auto otherGameExposed = Exposed<GameLain>("GameLain").FIELD(image).FIELD(deskripsi).HANDLER(Klik_Link);

constexpr size_t kFieldsOfAGame = 5, kLongestEmptyGameList = 3, kShortestGamePictureName = 4;

static PicturePtr DownloadedGamePicture(const std::string& address) {
    const auto found = FirebaseManagement::mapGambar.find(address);
    return found == FirebaseManagement::mapGambar.end() ? nullptr : found->second;
}

// ---- the list in the store ------------------------------------------------------------------------------------------

std::string OtherGame::GetString() const {
    return Utiliti::listToString(
        Utiliti::Texts{firebase_key, pesan, gambar, link, text(urutan)}, GameLain::DELIMITER_COL);
}

void GameLain::save() {
    std::string stored;
    for (const OtherGame& game : listGameLain) stored += text(game.GetString(), DELIMITER_ROW);
    // An empty list is not written, so the stored one stays as it was.
    if (!stored.empty()) store().saveData(TABLE, stored);
}

void GameLain::Load() {
    const std::string stored = store().getData(TABLE, "");
    if (Utiliti::length(stored) <= kLongestEmptyGameList) return;
    listGameLain.clear();
    for (const std::string& row : Utiliti::split(stored, DELIMITER_ROW)) {
        const auto fields = Utiliti::split(row, DELIMITER_COL);
        // Pieces with fewer than two fields are passed over, such as an empty one behind the
        // closing DELIMITER_ROW.
        if (fields.size() < 2) continue;
        // A record with two to four fields, or whose fifth is no whole number, ends the loading;
        // the games read before it stay in the list.
        const auto place = fields.size() < kFieldsOfAGame ? std::nullopt : Utiliti::wholeNumber(fields[4]);
        if (!place) return logLine(TABLE, ": the stored list is damaged at ", fields[0], "; the rest is left out.");
        listGameLain.push_back({fields[0], fields[1], fields[2], fields[3], *place, DownloadedGamePicture(fields[2])});
    }
}

// ---- a row ----------------------------------------------------------------------------------------------------------

void GameLain::Show(const OtherGame& game) {
    static_cast<OtherGame&>(*this) = game;
    if (const auto downloaded = DownloadedGamePicture(gambar)) gambarLokalSprite = downloaded;
    deskripsi->text(pesan);
    if (gambarLokalSprite) image->picture(gambarLokalSprite);
}

void GameLain::Klik_Link() {
    if (InGameState_Script::instance) InGameState_Script::FirebaseEventLog("game_app_lain_klik", firebase_key, 1);
    Machine::openLink(link);
}

bool GameLain::ShowLocalPicture() {
    gambarLokal = FileDownloadManager::getInstance().getImageLocal(gambar);
    if (gambarLokal) image->picture(gambarLokalSprite = gambarLokal);
    return isGambarLokal();
}

void GameLain::RefreshImage() {
    // Measures the name behind the last slash: "a/b.p" leaves 5 - 2 = 3 characters, too few for a
    // picture. Without a slash rfind gives npos, which wraps to 0 with the + 1, so the whole
    // address counts.
    if (gambar.size() - (gambar.rfind('/') + 1) < kShortestGamePictureName) return;
    if (!ShowLocalPicture()) fetching.restart(getImageServer2(gambar));
}

// The address is taken by value because the routine outlives the call that started it. The file is
// looked up again afterwards, and if it is still not there the image keeps what it shows.
Routine GameLain::getImageServer2(std::string imageUrl) {
    co_await start(FileDownloadManager::getImageServer2(*this, std::move(imageUrl)));
    ShowLocalPicture();
}

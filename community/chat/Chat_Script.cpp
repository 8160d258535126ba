/*
 * Turns a backend record into a Chat and draws one message as a row with words and the sender's
 * picture. Show writes the words at once and asks for the picture; the next onUpdate starts a
 * routine that takes an avatar or team logo if one applies, and otherwise the photo from the cache
 * or the backend. hash_id and chat tell that routine whose picture is wanted, so they must be set
 * before it runs. ShowWelcome uses the same widgets without any message and therefore clears chat.
 */
#include "community/chat/Chat_Script.hpp"

#include "backend/files/StorageManager_Script.hpp"
#include "backend/server/backend.hpp"
#include "community/chat/ChatRoom.hpp"
#include "community/leaderboards/SupporterRow.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "config/Bahasa.hpp"
#include "config/Settingan.hpp"
#include "config/Wordings.hpp"
#include "content/ClassTeam.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/ui/widgets.hpp"

static auto chatRowExposed =
    Exposed<Chat_Script>("Chat_Script")
        .FIELD(profile)
        .FIELD(bg)
        .FIELD(txtPesan)
        .FIELD(txtPesanBayangan)
        .FIELD(txtNamaAsalDanWaktu);

// 3 << 20 is 3 times 1,048,576, thus 3,145,728; passed to fileBytes as the limit for one photo.
constexpr int64_t kLargestChatPhoto = 3 << 20;   // bytes

Chat Chat::FromRecord(const Value& record) {
    return {.pesan = record["pesan"].text(),
            .nama = record["nama"].text(),
            .asal = record["asal"].text(),
            .hash_id = record["hash_id"].text(),
            .jagoan = int(record["jagoan"].whole()),
            .status = int(record["status"].whole()),
            .last_update = record["last_update"].whole(),
            .use_avatar = int(record["avt"].whole()),
            .avatar_img = record["avt_img"].text()};
}

// ---- the sender's picture -------------------------------------------------------------------------------------------

void ChatRow::Show(const Chat& message) {
    // Ended first, since a load still running for the former message could otherwise put that
    // sender's photo on this row.
    loading.end();
    if (hash_id != message.hash_id) profile->art(ChatRoom::chatProfileDefault);   // never the face of another
    hash_id = message.hash_id;
    chat = message;
    object().setActive(true);
    LoadProfileImage();
}

void ChatRow::onUpdate() {
    // Taking the flag clears it, so several requests before one update lead to a single load, and
    // a newer load replaces the one under way.
    if (std::exchange(loadProfileImageFlag, false)) loading.restart(LoadProfileImageAsync());
}

Routine ChatRow::LoadProfileImageAsync() {
    co_await RealSeconds(0.1f);   // the full list stops the game's time
    const std::string path = SupporterRow::PhotoOf(hash_id);
    // The order matters: ShowPictureWithoutPhoto reads chat, so its presence is checked first.
    // That call draws as well as answers, and true means that the picture is settled and no photo
    // is fetched.
    if (!chat || path.empty() || ShowPictureWithoutPhoto()) co_return;
    if (!StorageManager_Script::instance->GetImageSpriteCache(path)) {
        const auto bytes = co_await backend.fileBytes(path, kLargestChatPhoto);
        const Bitmap photo = imageFromBytes(*bytes);
        // Bytes that make no image end the routine here; nothing is cached and the row keeps the
        // picture it has.
        if (!photo) co_return ChatRoom::LogWrite(text(path, " was not loaded: ", bytes.problem));
        StorageManager_Script::instance->SaveCache(path, photo);
    }
    // Read from the cache in either case, so a photo just saved and one found there take the same
    // way to the widget.
    if (const auto photo = StorageManager_Script::instance->GetImageSpriteCache(path)) profile->picture(photo);
}

// The message's own avatar goes before the team's logo. False means that neither is wanted and the
// photo should be loaded; once one is wanted the answer is true, with the default picture standing
// in when it cannot be found. Needs chat to hold a message.
bool Chat_Script::ShowPictureWithoutPhoto() {
    PicturePtr picture;
    if (chat->use_avatar == 1) picture = StorageManager_Script::instance->GetImageTextureFromLocal(chat->avatar_img);
    else if (Settingan::getUseAvatarChatFromTeam() != 1) return false;
    else if (const auto team = ClassTeam::Registered(chat->jagoan)) picture = team->getLogoThumb();

    if (picture) profile->picture(picture);
    else profile->art(ProfileManager_Script::profileImageDefault);
    return true;
}

// ---- its words ------------------------------------------------------------------------------------------------------

void Chat_Script::ShowWords(std::string_view message) {
    const std::string line = ChatRoom::OnOneLine(message);
    txtPesan->text(line);
    // The second text is optional, so it is checked; where present it must carry the same line as
    // the first.
    if (txtPesanBayangan) txtPesanBayangan->text(line);
}

void Chat_Script::Show(const Chat& message) {
    ChatRow::Show(message);
    ShowWords(message.pesan);
    // Name and place are enclosed one by one, so a right-to-left name does not reorder the
    // separators or the date; marks are then disarmed in the joined line.
    txtNamaAsalDanWaktu->text(ChatRoom::WithoutMarks(text(
        ChatRoom::InItsPlace(message.nama), " | ", ChatRoom::InItsPlace(message.asal), " | ",
        ChatRoom::WhenSaid(message))));
}

void Chat_Script::ShowWelcome(std::string_view picture) {
    // Replaces the last sender's hash, so that even his next message in this row starts from the
    // default picture and not from the one drawn here.
    hash_id = "123";
    // A load already requested may still start at the next update; without a message it stops
    // before it touches the picture.
    chat.reset();
    loading.end();
    object().setActive(true);
    ShowWords(Bahasa::Translate("UI_CHAT_WELCOME"));
    txtNamaAsalDanWaktu->text(text("<b>", Wordings::Shown("Admin"), "</b> | ", Wordings::Shown("East Earth"), " | ",
                                   Wordings::Date(Utiliti::GetTimeMillis())));
    profile->art(picture);
}

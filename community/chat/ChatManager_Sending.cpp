// The player's own messages, and how often he may send one.
#include "backend/client/ChatMessage.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "community/chat/ChatManager_Script.hpp"
#include "community/chat/Chat_Script.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "config/Settingan.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "monetisation/BonusManager_Script.hpp"

constexpr int kFirstDayOfChat = 2;

// Read from the setting at each call, so a change takes effect at the next click without the room
// being built anew.
static bool IsSendingOn() { return Settingan::getChatSendEnable() == 1; }
static bool IsTooEarly() { return BonusManager_Script::instance->GetDayNumOfBonus() < kFirstDayOfChat; }

// Both ways of opening the form come through here, so delay, hint and buttons follow the present
// settings each time. The delay is kept in seconds while the note speaks of whole minutes: 180
// becomes 3, and 200 becomes 3 as well.
void ChatManager_Script::SetUpSending() {
    CHAT_SEND_DELAY = Settingan::getChatSendDelay();
    infoSendChatPeriodik->translate("SEND_MESSAGE_PER", CHAT_SEND_DELAY / 60);
    chatInputPesan->set("hint", IsTooEarly() ? "@LABEL_AVAILABLE_TOMOROW" : "@CHAT_MESSAGE_DEFAULT_CONTENT");
    for (const auto& button : btnSendChat) button->show(IsSendingOn());
}

// A warning left by an earlier attempt is cleared before the form appears; the game's time runs on
// behind it.
void ChatManager_Script::Click_ChatDialog_Open() {
    popupChatInfoWarningText->text("");
    popupChatInfoWarning->hide();
    SetUpSending();
    OpenDialog(false);
}

void ChatManager_Script::Click_ChatDialog_Open_WithTimeScale() {
    if (!IsSendingOn()) return;
    SetUpSending();
    OpenDialog(true);
}

void ChatManager_Script::Warn(std::string_view words) {
    popupChatInfoWarningText->text(words);
    popupChatInfoWarning->show();
}

// The checks go from the general to the particular: sending switched on, day reached, form filled
// in, delay over. One that fails leaves the form open with the words still in it, and lastSendChat
// untouched.
void ChatManager_Script::Click_SendChat() {
    if (!IsSendingOn()) return;
    if (IsTooEarly()) return toast("LABEL_AVAILABLE_TOMOROW");
    // Logged ahead of the form and delay checks, so attempts that end in a warning are counted
    // too.
    InGameState_Script::FirebaseEventLog("game_chat", "send", 1);
    if (!IsFormComplete()) return Warn(Ui::translated("UI_CHAT_INCOMPLETE"));
    if (const int64_t left_s = SecondsUntilNextSend(); left_s > 0)
        return Warn(Ui::translated("SEND_CHAT_ALLOWED_PER", {text(left_s)}));

    // Set before delivery starts, so a second click while the first message is under way already
    // meets the delay. SendChat takes it back when delivery fails.
    lastSendChat = Utiliti::GetTimeMillis();
    popupChatInfoWarning->hide();
    Click_ChatDialogClose();
    // The texts are copied into the routine's own arguments here, which is why the message field
    // may be emptied right after it.
    start(SendChat(chatInputNama->text(), chatInputAsal->text(), chatInputPesan->text()));
    chatInputPesan->text("");
}

// The same fields that Chat::FromRecord reads from the backend, filled from the store and the
// form. While GetInfoUploadPictureDone gives 0, use_avatar is 1, and ShowPictureWithoutPhoto then
// takes avatar_img rather than a team's logo.
static Chat OwnMessage(std::string nama, std::string asal, std::string pesan) {
    return {.pesan = std::move(pesan),
            .nama = std::move(nama),
            .asal = std::move(asal),
            .hash_id = store().getHashAplikasi(),
            .jagoan = TeamOfSender(),
            .last_update = Utiliti::GetTimeMillis(),
            .use_avatar = ProfileManager_Script::instance->GetInfoUploadPictureDone() == 0,
            .avatar_img = store().getProfileAvatar().value_or("")};
}

/// Shows the player his own picture and the words he has typed, as the others will see them.
class OwnChatCard : public Chat_Script {
public:
    // Built anew whenever the card is enabled, so it shows the fields as they are at that moment
    // and does not follow later typing.
    void onEnable() override {
        const ChatManager_Script& room = *ChatManager_Script::instance;
        Show(OwnMessage(room.chatInputNama->text(), room.chatInputAsal->text(), room.chatInputPesan->text()));
    }
};
static auto ownChatCardExposed =
    Exposed<OwnChatCard>("OwnChatCard").FIELD(profile).FIELD(txtPesan).FIELD(txtNamaAsalDanWaktu);

/// Until it comes back with the next load, the player sees his own copy.
Routine ChatManager_Script::SendChat(std::string nama, std::string asal, std::string pesan) {
    co_await RealSeconds(kBeforeSend_s);
    // Kept because the player may change the channel during the waits below; each later step
    // compares it with the current one before it touches the list.
    const std::string channel = Channel();
    Chat own = OwnMessage(nama, asal, pesan);
    // Deliver has no return value: it leaves the key in deliveredKey, and an empty key means that
    // the message did not arrive.
    co_await start(Deliver(nama, asal, pesan));
    own.key = deliveredKey;
    if (own.key.empty()) {
        // With 0 the last message lies decades back, so SecondsUntilNextSend falls below zero and
        // he may try again at once.
        lastSendChat = 0;
        co_return;
    }
    chatSendiri = own;
    // Chat::listChat may still hold the messages of another channel, hence the second comparison
    // with listedChannel.
    if (channel == Channel() && channel == listedChannel) ListOwn(own);
    co_await RealSeconds(kUntilReleased_s);
    if (channel != Channel()) co_return;
    loading.restart(LoadData(Settingan::getChatLatestWideMax()));
    co_await Until([this] { return !loading.running(); });
    // The fresh load has replaced the list, so ListOwn looks the message up again by its key and
    // adds the own copy if the answer lacked it. Where it is found, waits comes from the listed
    // message.
    if (channel == Channel() && ListOwn(own).waits) toast("UI_CHAT_WAITS");
}

// The key decides, so calling this before and after a load does not list a message twice. A
// missing one goes to the end, where the newest stand. The reference points into the list or to
// the argument, so use it before either changes.
const Chat& ChatManager_Script::ListOwn(const Chat& own) {
    const auto listed = std::ranges::find(Chat::listChat, own.key, &Chat::key);
    if (listed != Chat::listChat.end()) return *listed;
    Chat::listChat.push_back(own);
    ShowLoaded();
    return own;
}

void ChatManager_Script::TestData() {
    constexpr struct {
        const char *nama, *asal, *pesan;
    } kSamples[] = {
        {"budi", "Bandung", "Ayo, serang terus!"},
        {"sari", "Surabaya", "Kipernya hebat sekali hari ini"},
        {"wayan", "Denpasar", "Satu gol lagi, pasti bisa!"},
        {"ucok", "Medan", "Horas! Jangan kasih kendor"},
        {"daeng", "Makassar", "Ewako!"},
        {"yuki", "大阪", "ナイスシュート！"},
        {"omar", "عمّان", "هدف رائع يا شباب"},
        {"priya", "कोलकाता", "क्या शानदार पास था"},
        {"somchai", "เชียงใหม่", "สู้ ๆ นะทุกคน"},
        {"olga", "Казань", "Какой удар!"},
        {"tiago", "Recife", "Que golaço, meu amigo"},
        {"martha", "Jayapura",
         "Dari timur kami datang membawa semangat yang tidak pernah padam untuk tim kebanggaan kita semua"},
        {"lena", "Bremen", "Der Ball muss ins Eck"},
        {"rudi", "Malang", "Salam satu jiwa"},
    };
    // These go straight to the client, past the form and its delay, into whichever channel is
    // current.
    for (const auto& sample : kSamples)
        FirebaseManagement::instance->SendChat(Channel(), sample.nama, sample.asal, sample.pesan);
}

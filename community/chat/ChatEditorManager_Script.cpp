/*
 * Lets a moderator read the messages that are held back, mend their words, and approve or delete
 * them. AskForRight checks the right with the backend, lends Chat::listChat to this view until the
 * popup closes, and then gives the players' messages back. In between, onUpdate starts LoadData
 * when state is INITIAL, and Decide writes a verdict and takes the message out of the list. Since
 * both chat views use that one list, a routine that wakes after a wait has to know whose messages
 * it holds by then.
 */
#include "community/chat/ChatEditorManager_Script.hpp"

#include "backend/client/FirebaseManagement.hpp"
#include "community/chat/ChatManager_Script.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "config/Wordings.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"

static auto chatEditorExposed =
    ExposedChatRoom<ChatEditorManager_Script>("ChatEditorManager_Script")
        .FIELD(listChatWide)
        .FIELD(itemChatWide)
        .HANDLER(Klik_EditMessage);
static auto heldMessageExposed =
    Exposed<ChatEditorItem_Script>("ChatEditorItem_Script")
        .FIELD(profile)
        .FIELD(bg)
        .FIELD(inputPesan)
        .FIELD(inputNama)
        .FIELD(inputAsal)
        .FIELD(txtWaktu)
        .HANDLER(Klik_Save)
        .HANDLER(Klik_Approve)
        .HANDLER(Klik_Delete);
static auto chatAdminExposed = Exposed<ChatAdmin_Script>("ChatAdmin_Script");

constexpr float kAfterFailedHeldRead_s = 25;
constexpr int kMostHeld = 1000;

void ChatEditorItem_Script::Show(const Chat& message) {
    ChatRow::Show(message);
    // Undoes the dimming by Decide, as the rows are used again for other messages.
    bg->alpha(1);
    inputPesan->text(ChatRoom::OnOneLine(message.pesan));
    inputNama->text(ChatRoom::OnOneLine(message.nama));
    inputAsal->text(
        ChatRoom::OnOneLine(text(ChatRoom::InItsPlace(message.nama), " - ", ChatRoom::InItsPlace(message.asal))));
    txtWaktu->text(Wordings::Date(message.last_update));
}

static Path Held(const Chat& message) {
    return Path(FirebaseManagement::instance->TABLE_SOCCER_CHAT_TEMP, message.key);
}

void ChatEditorItem_Script::Klik_Approve() {
    auto& room = *ChatEditorManager_Script::instance;
    // Takes the words from the input field, so corrections go out together with status 1 in one
    // update. Edits to name and city are not written.
    room.start(room.Decide(*this, {{Held(*chat) / "pesan", inputPesan->text()}, {Held(*chat) / "status", 1}}));
}

void ChatEditorItem_Script::Klik_Delete() {
    auto& room = *ChatEditorManager_Script::instance;
    room.start(room.Decide(*this, {{Held(*chat), {}}}));
}

// ---- the way in -----------------------------------------------------------------------------------------------------

bool ChatEditorManager_Script::BearsModeratorsName() {
    return ProfileManager_Script::IsModeratorsName(store().getProfileNickname().value_or(""));
}

void ChatEditorManager_Script::Klik_EditMessage() {
    if (BearsModeratorsName()) asking.restart(AskForRight());
}

Routine ChatEditorManager_Script::AskForRight() {
    const auto right = co_await backend.read(ProfileManager_Script::ModeratorsRight());
    if (!right.ok()) co_return toast("PROBLEM_KONEKSI_INTERNET");
    if (right->whole() != 1) co_return;
    // The two views fill the same list: the players' one gets its messages back, and reads anew.
    ChatManager_Script::instance->Click_ChatWide_Close();
    std::vector<Chat> players = std::exchange(Chat::listChat, {});
    state = INITIAL;
    wasRead = false;
    InitChatListUI();
    Click_ChatWide_Open();
    others = backend.watch(Path(FirebaseManagement::instance->TABLE_SOCCER_CHAT_TEMP), [this] { othersWrote = true; });
    // Waits for the popup to close, so it must have been opened before, or the routine would run
    // on at once.
    co_await Until([this] { return !popupChatWide->shown(); });
    others.end();
    // A load that finished after the next line would put held messages into the players' list.
    loading.end();
    Chat::listChat = std::move(players);
    ChatManager_Script::instance->EnterChannel();
}

void ChatEditorManager_Script::InitChatListUI() {
    // Starts at the number of rows already there, so opening the view again adds none.
    for (int i = int(listScrollerChat.size()); i < chatWidePageLineNum; ++i) {
        const auto row = listChatWide->add(itemChatWide, text("held-", i));
        row->bg->set("fill", i % 2 == 0 ? "white/20" : "black/0");
        listScrollerChat.push_back(row);
    }
}

// ---- loading: only while it is open, for the backend refuses all other players --------------------------------------

void ChatEditorManager_Script::onUpdate() {
    if (!popupChatWide->shown()) return;
    ShowNote();
    const bool isMending = dynamic_cast<InputField*>(Ui::focused());   // then the rows must not move
    // The flag stays up while somebody types or a load runs, so the news is put off, not lost.
    if (othersWrote && !isMending && !loading.running()) othersWrote = false, state = INITIAL;
    if (state == INITIAL) loading.restart(LoadData());
    WaitForRetry(kAfterFailedHeldRead_s, Clock::realDelta);
}

Routine ChatEditorManager_Script::LoadData() {
    state = LOAD_DATA_WAITING;
    co_await RealSeconds(kBeforeRead_s);
    // Those that have waited longest, if somebody floods it: a backend does not give everything at once.
    const auto read = co_await backend.list(
        Path(FirebaseManagement::instance->TABLE_SOCCER_CHAT_TEMP), {.orderBy = "last_update", .first = kMostHeld});
    state = !read.ok() ? LOAD_DATA_FAILED : read->empty() ? LOAD_DATA_EMPTY : LOAD_DATA_SUCCESS;
    if (!read.ok()) co_return;
    wasRead = true;
    Chat::listChat = MessagesIn(*read);
    for (Chat& message : Chat::listChat) message.use_avatar = 0, message.avatar_img.clear();
    // Redraws the page that was open, so a reload does not throw the moderator back to the start.
    listChatWideWithOffset(chatWidePage);
}

Routine ChatEditorManager_Script::Decide(ChatEditorItem_Script& row, std::map<Path, Value> changes) {
    const auto isCut = [] { return !FirebaseManagement::instance->isConnectedReal; };
    if (isCut()) co_return toast("PROBLEM_KONEKSI_INTERNET");
    // Kept by value, because the row may show another message once the write is over.
    const std::string key = row.chat->key;
    const Request<void> write = backend.update(std::move(changes));
    row.bg->alpha(0.4f);   // until the backend knows
    co_await Until([=] { return write.over() || isCut(); });
    if (!write.over()) toast("PROBLEM_KONEKSI_INTERNET");   // it is done once the line is back
    // Waits on even if the line was cut, so the code below runs only after the write has its
    // outcome.
    const auto written = co_await write;
    // Once the popup is closed, the list holds the players' messages again and must be left alone.
    if (!popupChatWide->shown()) co_return;
    std::erase_if(Chat::listChat, [&](const Chat& message) { return message.key == key; });
    listChatWideWithOffset(chatWidePage);
    // After a failed write the message is gone from the list all the same, so a fresh load has to
    // show what the backend really holds.
    if (Chat::listChat.empty() || !written.ok()) state = INITIAL;   // more may have come, or another one was quicker
}

// ---- sending --------------------------------------------------------------------------------------------------------

std::string ChatEditorManager_Script::Channel() const { return ChatManager_Script::instance->Channel(); }

void ChatEditorManager_Script::Click_SendChat() {
    InGameState_Script::FirebaseEventLog("game_chat", "send", 1);
    if (!IsFormComplete()) return toast("UI_CHAT_INCOMPLETE");
    // Stands before the dialog is closed and the field cleared, so a second click during a send
    // loses no text.
    if (sending.running()) return;
    Click_ChatDialogClose();
    sending.restart(SendChat(chatInputNama->text(), chatInputAsal->text(), chatInputPesan->text()));
    chatInputPesan->text("");
}

Routine ChatEditorManager_Script::SendChat(std::string nama, std::string asal, std::string pesan) {
    co_await RealSeconds(kBeforeSend_s);
    if (const int64_t left_s = SecondsUntilNextSend(); left_s > 0)
        co_return SplashManager_Script::instance->Show(Ui::translated("SEND_CHAT_ALLOWED_PER", {text(left_s)}), 3);
    co_await start(Deliver(nama, asal, pesan));
    // An empty key skips the pause and lastSendChat, so a failed delivery does not count against
    // the next try.
    if (deliveredKey.empty()) co_return;
    co_await RealSeconds(kUntilReleased_s);
    state = INITIAL;
    lastSendChat = Utiliti::GetTimeMillis();
}

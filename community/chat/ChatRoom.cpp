/*
 * Holds what a chat room needs whatever its channel: cleaning foreign text for labels, timing new
 * reads, paging through the full list and delivering a message from the form. A derived room
 * supplies Channel() and does the reading; the two sides meet in state, where INITIAL asks for a
 * read, and in Chat::listChat, which is kept oldest first and shown newest first. The list and the
 * form each keep their own hold on the game's time, taken on opening and released on closing.
 * Deliver reports its outcome through deliveredKey, which the caller reads once it has ended.
 */
#include "community/chat/ChatRoom.hpp"

#include "backend/client/ChatMessage.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "config/Bahasa.hpp"
#include "config/Wordings.hpp"
#include "core/GlobalClass.hpp"
#include "core/LogManager_Script.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/texts.hpp"
#include "engine/ui/digits.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"

constexpr float kAfterEmptyChannel_s = 25, kLongestDelivery_s = 10;

void ChatRoom::LogWrite(std::string_view message) {
    LogManager_Script::WriteIf(&LogManager_Script::isWriteLogChatManager, "ChatManager", message);
}

std::string ChatRoom::OnOneLine(std::string_view foreign) {
    // Without these some languages cannot be written, or a name turns the words beside it round.
    return utf8::printable(foreign, "\u00AD\u200C\u200D\u200E\u200F\u2060\u2066\u2067\u2068\u2069");
}

/// A sign without width behind each "<": it reads the same, and begins no mark.
std::string ChatRoom::WithoutMarks(std::string_view foreign) {
    return Utiliti::replace(OnOneLine(foreign), "<", "<\u2060");
}

// The isolates put round the name here are among the signs that OnOneLine keeps, so a later
// WithoutMarks leaves them in place.
std::string ChatRoom::InItsPlace(const std::string& name) {
    return Bahasa::selectedBahasa == Bahasa::BAHASA_ARABIC ? "\u2068" + name + "\u2069" : ui::withinLeftToRight(name);
}

std::string ChatRoom::WhenSaid(const Chat& message) {
    return message.waits ? Bahasa::Translate("UI_CHAT_WAITS") : Wordings::Date(message.last_update);
}

// ---- loading --------------------------------------------------------------------------------------------------------

std::vector<Chat> ChatRoom::MessagesIn(const std::vector<Child>& children) {
    std::vector<Chat> messages;
    for (const Child& child : children) {
        if (!child.value.isMap()) break;
        messages.push_back(Chat::FromRecord(child.value));
        // The key stands beside the record and not in it, so Chat::FromRecord cannot fill it;
        // ListOwn needs it to recognise a message.
        messages.back().key = child.key;
    }
    return messages;
}

// Counts time only after a failure or an empty answer, then sets INITIAL so that a read is due. A
// failure waits the time passed in; empty answers wait 25 s, then 50 s, then 75 s, as empty_trial
// grows with each wait that has run out.
void ChatRoom::WaitForRetry(float afterFailure_s, float dt_s) {
    if (state != LOAD_DATA_FAILED && state != LOAD_DATA_EMPTY) return;
    last_executed += dt_s;
    if (last_executed <= (state == LOAD_DATA_FAILED ? afterFailure_s : float(empty_trial) * kAfterEmptyChannel_s))
        return;
    if (state == LOAD_DATA_EMPTY) ++empty_trial;
    last_executed = 0;
    state = INITIAL;
}

// ---- the full list --------------------------------------------------------------------------------------------------

void ChatRoom::Click_ChatWide_Open() {
    // Neither a channel in which nobody has written yet nor a read under way is a trouble of the line.
    if (state == LOAD_DATA_FAILED || !FirebaseManagement::instance->isConnectedReal) toast("PROBLEM_KONEKSI_INTERNET");
    // Opening the list asks for a read at once, without sitting out the rest of the wait in
    // WaitForRetry.
    if (state != LOAD_DATA_SUCCESS) state = INITIAL;
    InGameState_Script::FirebaseEventLog("game_chat", "wide", 1);
    // Time is held only during a match. The hold lasts until Click_ChatWide_Close releases it, so
    // the list must be closed through there.
    if (InGameState_Script::instance->OnGameMode) listHold = slowTo(0);
    TurnTo(0);
    ShowPopupChatWide();
}

void ChatRoom::ShowPopupChatWide() { popupChatWide->open(); }

void ChatRoom::Click_ChatWide_Close() {
    listHold.release();
    popupChatWide->close();
}

// Turning a page also scrolls back to the top; listChatWideWithOffset alone redraws the rows and
// leaves the scroll as it is.
void ChatRoom::TurnTo(int page) {
    listChatWideWithOffset(page);
    popupChatWide->find<Scroll>("rows")->toStart();
}

// Next leads to older messages. Neither click checks its range, as listChatWideWithOffset clamps
// the page.
void ChatRoom::Click_ChatWide_Next() { TurnTo(chatWidePage + 1); }
void ChatRoom::Click_ChatWide_Prev() { TurnTo(chatWidePage - 1); }

void ChatRoom::listChatWideWithOffset(int page) {
    // The highest page index, counted from 0: 20 messages give 19 / 10 = 1, and 21 give 2. An
    // empty list gives 0, so the label reads "1 / 1".
    const int messages = int(Chat::listChat.size()), lastPage = std::max(messages - 1, 0) / chatWidePageLineNum;
    chatWidePage = std::clamp(page, 0, lastPage);
    int position = chatWidePage * chatWidePageLineNum;
    for (const auto& row : listScrollerChat) {
        // Position counts from the newest, the list from the oldest. With 25 messages, page 2
        // begins at position 20, shows indices 4 down to 0 and switches off the other rows.
        if (position < messages) row->Show(Chat::listChat[size_t(messages - 1 - position++)]);
        else row->object().setActive(false);
    }
    ShowNote();
    pageText->text(text(chatWidePage + 1, " / ", lastPage + 1));
    btnNewer->interactable(chatWidePage > 0);
    btnOlder->interactable(chatWidePage < lastPage);
}

// At most one note appears. Before the first answer of the backend wasRead is false, so a list
// still loading is not called empty.
void ChatRoom::ShowNote() {
    const bool isEmpty = Chat::listChat.empty();
    const bool isCut = state == LOAD_DATA_FAILED || !FirebaseManagement::instance->isConnectedReal;
    lostNote->show(isEmpty && isCut);
    emptyNote->show(isEmpty && !isCut && wasRead);
}

// ---- sending --------------------------------------------------------------------------------------------------------

void ChatRoom::OpenDialog(bool stopsTime) {
    popupChatDialogTimeScale = stopsTime;
    if (stopsTime) dialogHold = slowTo(0);
    ShowPopupChatDialog();
}

// Name and place are taken from the profile at each opening, whereas the message field is left
// alone, so words that Deliver has put back are still there.
void ChatRoom::ShowPopupChatDialog() {
    chatInputNama->text(store().getProfileNickname().value_or(""));
    chatInputAsal->text(store().getProfileAsal().value_or(""));
    popupChatDialog->open();
    Ui::focus(chatInputPesan.get());
}

void ChatRoom::Click_ChatDialogClose() {
    dialogHold.release();
    // Focus is dropped only if the message field has it, so another widget's focus survives the
    // closing.
    if (Ui::focused() == chatInputPesan.get()) Ui::focus(nullptr);   // the keys belong to the match again
    popupChatDialog->close();
}

// The form closes first, giving up its hold and the focus before the list takes a hold of its own.
void ChatRoom::Click_ChatWide_OpenFromDialog() {
    Click_ChatDialogClose();
    Click_ChatWide_Open();
}

bool ChatRoom::IsFormComplete() const {
    return !Utiliti::isEmpty(chatInputNama->text()) && !Utiliti::isEmpty(chatInputAsal->text()) &&
           !Utiliti::isEmpty(chatInputPesan->text());
}

// Zero or less means that he may send. With a delay of 180 and 60.9 s gone by, the division drops
// the fraction and 120 are left.
int64_t ChatRoom::SecondsUntilNextSend() const {
    return CHAT_SEND_DELAY - (Utiliti::GetTimeMillis() - lastSendChat) / 1000;
}

Routine ChatRoom::Deliver(std::string nama, std::string asal, std::string pesan) {
    FirebaseManagement& client = *FirebaseManagement::instance;
    // Cleared first, so a failure cannot leave the key of an earlier message for SendChat to take
    // as success.
    deliveredKey.clear();
    if (client.isConnectedReal) {
        // The key is made before the write, so the sender knows it without reading back and can
        // find his message in later loads.
        const std::string key = backend.newKey();
        const Request<void> write = SendChatMessage(key, Channel(), nama, asal, pesan);
        // Waits ten seconds at most; a write without a good result by then is told to the player
        // as not sent.
        co_await Until([write] { return write.over(); }, kLongestDelivery_s);
        if (write.result().ok()) deliveredKey = key;
    }
    if (!deliveredKey.empty()) co_return toast("UI_CHAT_SENT", 2);
    toast("UI_CHAT_NOT_SENT");
    // Click_SendChat has emptied the field, so the words go back there, unless he has begun to
    // type something new meanwhile.
    if (chatInputPesan->text().empty()) chatInputPesan->text(pesan);
}

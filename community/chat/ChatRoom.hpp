#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "backend/server/backend.hpp"
#include "community/chat/Chat_Script.hpp"
#include "engine/core.hpp"

class InputField;
class Popup;

/// What the players' chat and the moderators' view share: the load, a list of ten messages a page, a form to send.
class ChatRoom : public Component {
public:
    enum LoadStatus {
        INITIAL = 0,   ///< a read is due
        LOAD_DATA_WAITING = 1,
        LOAD_DATA_SUCCESS = 2,
        LOAD_DATA_FAILED = 3,
        LOAD_DATA_EMPTY = 4,
        DONE = 5,   ///< never entered
        NOT_READY = 6,
    };
    void SetState(LoadStatus value) { state = value; }

    // ---- the full list; the game's time stands while it is open
    void Click_ChatWide_Open(), Click_ChatWide_Close(), Click_ChatWide_Next(), Click_ChatWide_Prev();
    void ShowPopupChatWide();
    void listChatWideWithOffset(int page);   ///< newest first

    // ---- the form
    void ShowPopupChatDialog(), Click_ChatDialogClose(), Click_ChatWide_OpenFromDialog();

    static void LogWrite(std::string_view message);
    static std::string OnOneLine(std::string_view foreign);
    static std::string WithoutMarks(std::string_view foreign);   ///< for labels in which <b> means bold
    static std::string InItsPlace(const std::string& name);      ///< among others: it turns nothing round but itself
    static std::string WhenSaid(const Chat& message);
    static constexpr const char *chatProfileDefault = "chatProfileDefault",
                                *profileAdminDefault = "profileAdminDefault";

    LoadStatus state = NOT_READY;
    float last_executed = 0;   ///< s since a read has failed or found nothing
    int empty_trial = 1;       ///< each empty answer makes the next wait longer

    Ref<Popup> popupChatWide;
    std::vector<Ref<ChatRow>> listScrollerChat;   ///< its rows, from the top
    Ref<Widget> pageText, btnNewer, btnOlder;
    Ref<Widget> emptyNote, lostNote;   ///< in place of the rows: nobody has written; there is no connection
    int chatWidePage = 0;
    static constexpr int chatWidePageLineNum = 10;

    Ref<Popup> popupChatDialog;
    Ref<Widget> chatInputNama, chatInputAsal;   ///< as the profile has them
    Ref<InputField> chatInputPesan;
    bool popupChatDialogTimeScale = false;   ///< it has stopped the game's time
    int64_t lastSendChat = 0;                ///< ms since 1970
    int64_t CHAT_SEND_DELAY = 180;           ///< s between two messages

protected:
    virtual std::string Channel() const = 0;   ///< of the competition; empty when there is none
    static std::vector<Chat> MessagesIn(const std::vector<Child>& children);
    void WaitForRetry(float afterFailure_s, float dt_s);
    void TurnTo(int page);
    void ShowNote();        ///< where there are no messages, why
    bool wasRead = false;   // the backend has told what there is, if anything

    void OpenDialog(bool stopsTime);
    bool IsFormComplete() const;
    int64_t SecondsUntilNextSend() const;
    /// Tells the player what came of it, and gives him his words back when they did not arrive.
    Routine Deliver(std::string nama, std::string asal, std::string pesan);
    std::string deliveredKey;   // of the last message; empty when it has not arrived
    static constexpr float kBeforeRead_s = 0.5f, kBeforeSend_s = 0.2f, kUntilReleased_s = 3.2f;

private:
    TimeHold listHold, dialogHold;
};

/// Gives scene files the parts that both rooms have.
template <class Room>
Exposed<Room> ExposedChatRoom(const char* name) {
    Exposed<Room> room(name);
    room.FIELD(state)
        .FIELD(popupChatWide)
        .FIELD(pageText)
        .FIELD(btnNewer)
        .FIELD(btnOlder)
        .FIELD(emptyNote)
        .FIELD(lostNote)
        .FIELD(popupChatDialog)
        .FIELD(chatInputNama)
        .FIELD(chatInputAsal)
        .FIELD(chatInputPesan)
        .HANDLER(Click_ChatWide_Open)
        .HANDLER(Click_ChatWide_Close)
        .HANDLER(Click_ChatWide_Next)
        .HANDLER(Click_ChatWide_Prev)
        .HANDLER(Click_ChatWide_OpenFromDialog)
        .HANDLER(Click_ChatDialog_Open)
        .HANDLER(Click_ChatDialog_Open_WithTimeScale)
        .HANDLER(Click_ChatDialogClose)
        .HANDLER(Click_SendChat);
    return room;
}

#pragma once
#include "community/chat/ChatRoom.hpp"

/// A held message in the moderators' view. Its words can be mended before all see them.
class ChatEditorItem_Script : public ChatRow {
public:
    void Show(const Chat& message) override;
    void Klik_Save() {}   ///< they go out with the approval
    void Klik_Approve();
    void Klik_Delete();

    Ref<Widget> inputPesan, inputNama, inputAsal, txtWaktu;
};

/// Marks the moderators' view in the scene.
class ChatAdmin_Script : public Component {};

/// The moderators' view: the messages that are held back, and a form with fewer checks.
class ChatEditorManager_Script : public ChatRoom {
public:
    static inline Instance<ChatEditorManager_Script> instance;

    static bool BearsModeratorsName();
    void Klik_EditMessage();   ///< opens it for who has the name, and the backend's word
    void Click_ChatDialog_Open() { OpenDialog(false); }
    void Click_ChatDialog_Open_WithTimeScale() { OpenDialog(true); }
    void Click_SendChat();
    Routine SendChat(std::string nama, std::string asal, std::string pesan);
    Routine LoadData();
    void InitChatListUI();
    /// Writes into that row's message, and goes on without it.
    Routine Decide(ChatEditorItem_Script& row, std::map<Path, Value> changes);

    void onUpdate() override;

    Ref<Widget> listChatWide;                  ///< holds the rows
    Ref<ChatEditorItem_Script> itemChatWide;   ///< their template

private:
    std::string Channel() const override;
    Routine AskForRight();
    Run asking, loading, sending;
    Subscription others;   // tells that more messages wait, or fewer
    bool othersWrote = false;
};

#pragma once
#include <optional>
#include <string>

#include "community/chat/Chat.hpp"
#include "engine/core.hpp"

class Widget;

/// A row that shows a message with its sender's picture.
class ChatRow : public Component {
public:
    virtual void Show(const Chat& message);
    void LoadProfileImage() { loadProfileImageFlag = true; }   ///< in the next frame, once
    void onUpdate() override;

    Ref<Widget> profile, bg;
    std::string hash_id;        ///< the sender's install
    std::optional<Chat> chat;   ///< none in the row that welcomes
    bool loadProfileImageFlag = false;

protected:
    virtual bool ShowPictureWithoutPhoto() { return false; }
    Run loading;

private:
    Routine LoadProfileImageAsync();
};

/// A row of the ticker or of the full list.
class Chat_Script : public ChatRow {
public:
    void Show(const Chat& message) override;
    void ShowWelcome(std::string_view picture);

    Ref<Widget> txtPesan, txtPesanBayangan;   ///< the message, and its shadow where it lies over the pitch
    Ref<Widget> txtNamaAsalDanWaktu;

private:
    bool ShowPictureWithoutPhoto() override;
    void ShowWords(std::string_view message);
};

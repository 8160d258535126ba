#pragma once
#include <map>
#include <optional>

#include "community/chat/ChatRoom.hpp"

class BundleMatch;
class Progress;
class Scroll;

/// The supporters' chat of a competition: a ticker and a single line over the match, and the full list, also at home.
class ChatManager_Script : public ChatRoom {
public:
    static inline Instance<ChatManager_Script> instance;

    // ---- loading (ChatManager_Script.cpp)
    std::string Channel() const override;
    void EnterChannel();   ///< begins anew in it
    Routine LoadData(int max);
    void Klik_OpenAtHome();
    void Klik_ChangeChannel(int step);   ///< at home: the next competition, or the one before

    // ---- over the match (ChatManager_Ticker.cpp)
    void Klik_ChatLine_Show(), Klik_ChatLine_Hide();
    void StartChat();                                                   ///< the ticker begins anew
    void DrawChatLineScroll();                                          ///< its page, or the row that welcomes
    void RestartChatLine();                                             ///< turns the page
    void DrawChatLine();                                                ///< the next message on the single line
    static std::string ValidatePesanChatLine(std::string_view pesan);   ///< cut behind a word
    static std::string getProfileImageCacheLokasi(std::string_view hash);

    // ---- sending (ChatManager_Sending.cpp)
    void Click_ChatDialog_Open(), Click_ChatDialog_Open_WithTimeScale();
    void Click_SendChat();
    Routine SendChat(std::string nama, std::string asal, std::string pesan);
    void TestData();   ///< for developers: fills the channel

    void onStart() override;
    void onUpdate() override;

    float CHAT_LINE_DELAY = 0;                  ///< s after which a loaded list is old
    int64_t loadChatLast = 0;                   ///< ms since 1970, of the last load that brought messages
    float timeToUpdateChatLineSourceChat = 0;   ///< s since it was asked whether the list is old
    bool isLoadChatLineSourceData = false;      ///< it is
    bool isTestingData = false;

    Ref<Widget> overMatch;   ///< all that comes and goes with the match's tool bars
    Ref<Widget> popupChatLine, popupChatLineShowButton;
    Ref<Scroll> chatLineView;   ///< shows three of the ticker's ten rows
    std::vector<Ref<Chat_Script>> arrChatUI;
    Ref<Progress> chatLineScrollbar;
    float chatLineScrollbarValue = 0;   ///< at 1 the page turns
    int chatLineOffset = 0;             ///< the message in the first row
    int metodeDelta = 0;                ///< what fills the bar: 0 game time, 1 real time, 2 a physics step a frame
    float metodeDeltaPengali = 0.01f;   ///< of the bar in a second
    bool isOpenByKlikPernah = false;    ///< the ticker has been opened in this match
    bool isShowStandardChat = false;    ///< it only welcomes

    Ref<Widget> chatLine, templateChatLinePesan, templateChatLineTanggal, templateChatLineGambar;
    Chat currentChatLine;
    static inline int chatLineIterator = 0;   ///< the next message for the line

    Ref<Widget> channelName, btnModerate;
    std::vector<Ref<Widget>> channelButtons;   ///< only at home
    std::vector<Ref<Widget>> btnSendChat;      ///< over the match and in the list
    Ref<Widget> infoSendChatPeriodik, popupChatInfoWarning, popupChatInfoWarningText;
    std::optional<Chat> chatSendiri;   ///< the player's own last message

private:
    const BundleMatch* Competition() const;
    Routine StartAsync();
    void FollowMatch();
    void ShowChannel();
    bool IsListOld() const;
    void WatchFreshness(float dt_s);
    void ListChannel(const std::string& channel);   ///< what was read of it before, which needs no connection
    void ShowLoaded();
    const Chat& ListOwn(const Chat& own);   ///< as it stands in the list, to which it is added where it is missing
    void FollowOthers();
    Routine ShowOthersWords();
    void MoveTicker();
    void SetUpSending();
    void Warn(std::string_view words);

    Ref<BundleMatch> homeCompetition;                      // whose channel the home screen shows
    std::string listedChannel;                             // that of Chat::listChat
    std::map<std::string, std::vector<Chat>> otherLists;   // of the channels read before
    bool inMatch = false;
    int revealedRow = 0;
    Subscription others;           // tells that somebody has written
    std::string followedChannel;   // where
    bool othersWrote = false;
    Run starting, loading, showingOthers;
};

/*
 * Runs the players' chat, both during a match and from the home screen. onUpdate drives it: it
 * notices when a match begins or ends, follows the open channel for new messages, and starts
 * LoadData when state is INITIAL and the list is old. A load leaves state at success, empty or
 * failed; a failure is retried, and a freshness check or a change of channel sets INITIAL again.
 * Chat::listChat holds the messages of listedChannel, while ListChannel parks those of other
 * channels in otherLists. inMatch decides which competition, and so which channel, counts.
 */
#include "community/chat/ChatManager_Script.hpp"

#include "backend/client/FirebaseManagement.hpp"
#include "community/chat/ChatEditorManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "modes/InGameExtended.hpp"

// clang-format off
static auto chatExposed = ExposedChatRoom<ChatManager_Script>("ChatManager_Script")
    .FIELD(isTestingData).FIELD(overMatch).FIELD(popupChatLine).FIELD(popupChatLineShowButton)
    .FIELD(chatLineView).FIELD(arrChatUI).FIELD(chatLineScrollbar)
    .FIELD(metodeDelta).FIELD(metodeDeltaPengali)
    .FIELD(chatLine).FIELD(templateChatLinePesan).FIELD(templateChatLineTanggal)
    .FIELD(templateChatLineGambar).FIELD(channelName).FIELD(channelButtons).FIELD(btnModerate)
    .FIELD(btnSendChat).FIELD(infoSendChatPeriodik)
    .FIELD(popupChatInfoWarning).FIELD(popupChatInfoWarningText)
    .HANDLER(Klik_ChatLine_Show).HANDLER(Klik_ChatLine_Hide).HANDLER(Klik_OpenAtHome).HANDLER(Klik_ChangeChannel);
// clang-format on

constexpr float kAfterFailedChat_s = 30, kBetweenFreshnessChecks_s = 300;

void ChatManager_Script::onStart() {
    for (const auto& row : findAll<Chat_Script>(popupChatWide->object())) listScrollerChat.push_back(row);
    popupChatLineShowButton->hide();
}

void ChatManager_Script::onUpdate() {
    // Comes first, because it sets inMatch, on which Competition() and Channel() depend below.
    FollowMatch();
    FollowOthers();
    if (popupChatWide->shown()) ShowNote();
    if (state == NOT_READY || !Competition() || !(inMatch || popupChatWide->shown())) return;
    if (std::exchange(isTestingData, false)) TestData();
    if (state == INITIAL && IsListOld()) loading.restart(LoadData(Settingan::getChatLatestWideMax()));
    WaitForRetry(kAfterFailedChat_s, Clock::delta);
    WatchFreshness(Clock::delta);
    if (inMatch && !isShowStandardChat) MoveTicker();
}

// ---- which channel --------------------------------------------------------------------------------------------------

const BundleMatch* ChatManager_Script::Competition() const {
    return (inMatch ? ClassRuntime::instance->currentMatch : homeCompetition).get();
}

std::string ChatManager_Script::Channel() const { return Competition() ? Competition()->chat_channel_id : ""; }

/// The chat outlives matches; each of them begins with a load and a message of its own.
void ChatManager_Script::FollowMatch() {
    const auto* match = InGameState_Script::instance.get();
    if (!match) return;
    overMatch->show(match->OnGameMode && match->popupToolbar->active() && !InGameExtended::instance->isOnChallenge());
    // exchange returns the former value, so the code below runs only in the frame where a match
    // begins or ends.
    if (std::exchange(inMatch, match->OnGameMode) == match->OnGameMode) return;
    loading.end();
    starting.end();
    // Holds off loading in onUpdate until EnterChannel sets INITIAL.
    state = NOT_READY;
    homeCompetition = ClassRuntime::instance->currentMatch;
    chatLine->hide();
    if (!inMatch) return;
    ShowChannel();   // the list opens before the first load, too
    lastSendChat = 0;
    isOpenByKlikPernah = false;
    StartChat();
    starting.restart(StartAsync());
}

// Both waits come before EnterChannel, so the first load of a match starts only when there is a
// connection and play is under way.
Routine ChatManager_Script::StartAsync() {
    SetUpSending();
    co_await Until(FirebaseManagement::IsOnLine);
    co_await Until([] { return InGameState_Script::instance->state == InGameState::PLAYING; });
    EnterChannel();
}

void ChatManager_Script::EnterChannel() {
    CHAT_LINE_DELAY = float(Settingan::getChatLatestDelay());
    SetUpSending();
    LogWrite(text("CHAT_LINE_DELAY ", CHAT_LINE_DELAY, ", CHAT_SEND_DELAY ", CHAT_SEND_DELAY));
    // A load still under way for the former channel would otherwise list that channel again when
    // it ends.
    loading.end();
    state = INITIAL;
    wasRead = false;
    // Zero makes IsListOld true, so the new load is not held back by the time of the last one.
    loadChatLast = 0;
    empty_trial = 1;
    last_executed = timeToUpdateChatLineSourceChat = 0;
    ShowChannel();
}

void ChatManager_Script::ShowChannel() {
    ListChannel(Channel());
    channelName->text(Competition() ? Competition()->Name() : "");
    for (const auto& button : channelButtons) button->show(!inMatch);
    btnModerate->show(ChatEditorManager_Script::BearsModeratorsName());
    emptyNote->find<Widget>("company")->show(!backend.isShared());   // how others get in
}

static std::vector<Ref<BundleMatch>> CompetitionsWithChat() {
    auto competitions = BundleManager_Script::instance->listMatch;
    std::erase_if(
        competitions, [](const auto& one) { return !one->object().activeSelf() || one->chat_channel_id.empty(); });
    return competitions;
}

/// That of the last match; in a new run the first in which the player has a team.
void ChatManager_Script::Klik_OpenAtHome() {
    const auto competitions = CompetitionsWithChat();
    if (!homeCompetition && !competitions.empty()) {
        const auto played =
            std::ranges::find_if(competitions, [](const auto& one) { return store().getTimJagoan(one->id, -1) >= 0; });
        homeCompetition = played == competitions.end() ? competitions.front() : *played;
    }
    Klik_ChangeChannel(0);
    Click_ChatWide_Open();
}

void ChatManager_Script::Klik_ChangeChannel(int step) {
    const auto competitions = CompetitionsWithChat();
    if (const int count = int(competitions.size()); count > 0) {
        const int shown = int(std::ranges::find(competitions, homeCompetition) - competitions.begin());
        // Adding count keeps the sum from going negative: with 3 competitions, step -1 from 0
        // gives (0 - 1 + 3) % 3 = 2. One that is not in the list has shown = 3, so step 0 takes
        // the first.
        homeCompetition = competitions[size_t((shown + step + count) % count)];
    }
    EnterChannel();
    TurnTo(0);
}

// ---- loading --------------------------------------------------------------------------------------------------------

bool ChatManager_Script::IsListOld() const {
    // The division drops parts of a second: with a delay of 60, a list of 60.9 s still counts as
    // fresh, one of 61 s as old.
    return float((Utiliti::GetTimeMillis() - loadChatLast) / 1000) > CHAT_LINE_DELAY;
}

void ChatManager_Script::WatchFreshness(float dt_s) {
    if ((timeToUpdateChatLineSourceChat += dt_s) > kBetweenFreshnessChecks_s) {
        timeToUpdateChatLineSourceChat = 0;
        isLoadChatLineSourceData = IsListOld();
    }
    // The flag waits for the PLAYING state, so a check that fell outside it still leads to a load
    // later.
    if (!isLoadChatLineSourceData || InGameState_Script::instance->state != InGameState::PLAYING) return;
    isLoadChatLineSourceData = false;
    state = INITIAL;
}

void ChatManager_Script::ListChannel(const std::string& channel) {
    // Without this, the shown list would be replaced by its older parked copy.
    if (listedChannel == channel) return;
    // When going from A to B, A's messages are stored under A while a copy of B's parked ones
    // becomes the list, so B shows what it had before its load ends.
    otherLists[listedChannel] = std::exchange(Chat::listChat, otherLists[channel]);
    listedChannel = channel;
}

Routine ChatManager_Script::LoadData(int max) {
    state = LOAD_DATA_WAITING;
    if (!popupChatWide->shown()) co_await RealSeconds(kBeforeRead_s);
    const std::string channel = Channel();
    const auto read = co_await backend.list(
        Path(FirebaseManagement::instance->TABLE_SOCCER_CHAT_V2, Path::name(channel)), {"last_update", 0, max});
    if (!read.ok()) co_return SetState(LOAD_DATA_FAILED);
    wasRead = true;
    std::vector<Chat> messages = MessagesIn(*read);
    if (chatSendiri && !std::ranges::count(messages, chatSendiri->key, &Chat::key)) {
        // While a moderator holds the last message, its sender alone sees a copy.
        const auto held =
            co_await backend.read(Path(FirebaseManagement::instance->TABLE_SOCCER_CHAT_TEMP, chatSendiri->key));
        // The copy joins only the channel it was written in. It goes in before state is set, so it
        // alone is enough for success.
        if ((*held)["channel"].text() == channel) messages.push_back(*chatSendiri), messages.back().waits = true;
    }
    state = messages.empty() ? LOAD_DATA_EMPTY : LOAD_DATA_SUCCESS;
    // Must be asked before ListChannel, which makes the two equal.
    const bool isSameChannel = listedChannel == channel;
    ListChannel(channel);
    if (isSameChannel && messages.empty() && Chat::listChat.empty()) co_return;

    Chat::listChat = std::move(messages);
    std::erase_if(Chat::listChat, [](const Chat& message) { return Utiliti::isEmpty(message.pesan); });
    // Only a success moves the time, so an empty channel stays old and the next freshness check
    // loads it again.
    if (state == LOAD_DATA_SUCCESS) loadChatLast = Utiliti::GetTimeMillis();
    ShowLoaded();
}

/// While the list is open, the messages of others come as they are written.
void ChatManager_Script::FollowOthers() {
    const std::string channel = backend.isShared() && popupChatWide->shown() ? Channel() : "";
    if (std::exchange(followedChannel, channel) != channel) {
        others.end();
        othersWrote = !channel.empty();   // perhaps, while it was closed
        if (othersWrote)
            others = backend.watch(Path(FirebaseManagement::instance->TABLE_SOCCER_CHAT_V2, Path::name(channel)),
                                   [this] { othersWrote = true; });
    }
    if (!othersWrote || loading.running() || showingOthers.running()) return;
    // Lowered before the load starts, so a message written during it raises the flag again and
    // brings another round.
    othersWrote = false;
    showingOthers.restart(ShowOthersWords());
}

Routine ChatManager_Script::ShowOthersWords() {
    // Saved now, because ShowLoaded turns back to page 0 at the end of the load.
    const int page = chatWidePage;
    loading.restart(LoadData(Settingan::getChatLatestWideMax()));
    co_await Until([this] { return !loading.running(); });
    if (popupChatWide->shown()) listChatWideWithOffset(page);   // whoever reads older ones goes on reading
}

void ChatManager_Script::ShowLoaded() {
    StartChat();
    // Looks at the list, not at state, which is set before blank messages are taken out.
    if (Chat::listChat.empty()) chatLine->hide();
    if (popupChatWide->shown()) listChatWideWithOffset(0);
}

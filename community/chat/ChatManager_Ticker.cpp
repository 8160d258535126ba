// The chat over a running match: the ticker's ten rows, and the single line.
#include "backend/files/StorageManager_Script.hpp"
#include "community/chat/ChatManager_Script.hpp"
#include "community/leaderboards/SupporterRow.hpp"
#include "core/Utiliti.hpp"
#include "engine/physics/physics.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/ScorerTimeHUD.hpp"

constexpr size_t kLongestChatLine = 70;
constexpr int kFirstChatMinute = 3;

// ---- the ticker -----------------------------------------------------------------------------------------------------

void ChatManager_Script::Klik_ChatLine_Show() {
    popupChatLine->show();
    popupChatLineShowButton->hide();
    // Only the first opening starts from the first message. Later ones go on where the ticker
    // stands, since MoveTicker also turns pages while it is hidden.
    if (!std::exchange(isOpenByKlikPernah, true)) StartChat();
}

void ChatManager_Script::Klik_ChatLine_Hide() {
    popupChatLine->hide();
    popupChatLineShowButton->show();
}

void ChatManager_Script::StartChat() {
    chatLineOffset = 0;
    chatLineScrollbar->value(chatLineScrollbarValue = 0);
    DrawChatLineScroll();
}

// Fills the rows from chatLineOffset on and switches off those left over: with ten rows, 25
// messages and offset 20, five rows show messages 20 to 24 and five vanish.
void ChatManager_Script::DrawChatLineScroll() {
    isShowStandardChat = Chat::listChat.empty();
    size_t next = size_t(chatLineOffset);
    for (const auto& row : arrChatUI) {
        if (next < Chat::listChat.size()) row->Show(Chat::listChat[next++]);
        else row->object().setActive(false);
    }
    // Must follow the loop, which has just switched off every row of an empty list; ShowWelcome
    // switches the first one on again.
    if (isShowStandardChat) arrChatUI.front()->ShowWelcome(profileAdminDefault);
    chatLineScrollbar->show(!isShowStandardChat);
    chatLineView->toStart();
    // Goes together with toStart: the view is back at the top, so revealing begins again from the
    // first row.
    revealedRow = 0;
}

// Moves the offset only; the caller draws. With ten rows and 25 messages it goes 0, 10, 20 and
// back to 0, and an empty list stays at 0.
void ChatManager_Script::RestartChatLine() {
    chatLineOffset += int(arrChatUI.size());
    if (chatLineOffset >= int(Chat::listChat.size())) chatLineOffset = 0;
}

void ChatManager_Script::MoveTicker() {
    const float clocks_s[] = {Clock::delta, Clock::realDelta, Physics::kStep_s};
    // A metodeDelta outside 0 to 2 stops the bar, as a negative one turns into a huge size_t. At
    // 0.01 a second a page lasts 100 s.
    if (size_t(metodeDelta) < std::size(clocks_s)) chatLineScrollbarValue += clocks_s[metodeDelta] * metodeDeltaPengali;
    if (chatLineScrollbarValue >= 1) {
        RestartChatLine();
        DrawChatLineScroll();
        chatLineScrollbarValue = 0;
    }
    if (!popupChatLine->shown()) return;
    chatLineScrollbar->value(chatLineScrollbarValue);
    // The last page may have fewer messages than rows, and the bar is spread over those that are
    // there: with five, a value of 0.5 gives row 2. As the value is below 1 here, the row stays
    // below their number; with no messages it stays 0 and nothing is revealed.
    const int rows = std::min(int(arrChatUI.size()), int(Chat::listChat.size()) - chatLineOffset);
    if (const int row = int(chatLineScrollbarValue * float(rows)); row > revealedRow)
        chatLineView->reveal(*arrChatUI[size_t(revealedRow = row)]->bg);
}

// ---- the single line ------------------------------------------------------------------------------------------------

std::string ChatManager_Script::ValidatePesanChatLine(std::string_view pesan) {
    // Each word brings a space in front, which counts towards the limit. The longest sample in
    // TestData reaches exactly 70 with "untuk", so it ends there, followed by the dots; words are
    // never split.
    std::string cut;
    for (const std::string& word : Utiliti::split(pesan, " "))
        if (Utiliti::length(cut += " " + word) >= kLongestChatLine) return cut + " ... ";
    return cut;
}

// Without a photo the hash itself serves as the name to look up; when the cache has nothing under
// it, DrawChatLine falls back to the default picture.
std::string ChatManager_Script::getProfileImageCacheLokasi(std::string_view hash) {
    if (const std::string photo = SupporterRow::PhotoOf(hash); !photo.empty())
        return StorageManager_Script::CacheName(photo);
    LogWrite(text("No picture for the sender \"", hash, "\""));
    return std::string(hash);
}

void ChatManager_Script::DrawChatLine() {
    const int messages = int(Chat::listChat.size());
    // Wrapped at every access, because the static iterator outlives a list and may lie beyond a
    // shorter one: 12 becomes 2 when there are five messages.
    const auto next = [&]() -> const Chat& { return Chat::listChat[size_t(chatLineIterator %= messages)]; };
    // Goes round once at most. If all messages are empty, the one it ends on is empty too, and the
    // check below shows the default words.
    for (int skipped = 0; skipped < messages && Utiliti::isEmpty(next().pesan); ++skipped) ++chatLineIterator;
    currentChatLine = next();
    chatLine->show();
    // This branch returns before the iterator moves on, so a message held back in the first
    // minutes is still the next one afterwards.
    if (Utiliti::isEmpty(currentChatLine.pesan) || ScorerTimeHUD::instance->minutes < kFirstChatMinute) {
        templateChatLineTanggal->text("");
        templateChatLineGambar->art(profileAdminDefault);
        return templateChatLinePesan->translate("CHAT_MESSAGE_DEFAULT_CONTENT");
    }
    const Chat& said = currentChatLine;
    // The message is cut before WithoutMarks, so the signs added behind each "<" do not count
    // towards the limit. The only marks left are the <b> pair written here.
    templateChatLinePesan->text(text(
        "<b>", WithoutMarks(InItsPlace(said.nama)), " (", WithoutMarks(InItsPlace(said.asal)),
        ")</b> : ", WithoutMarks(ValidatePesanChatLine(said.pesan))));
    templateChatLineTanggal->text(WhenSaid(said));
    const auto photo = StorageManager_Script::instance->GetImageSpriteCache(getProfileImageCacheLokasi(said.hash_id));
    if (photo) templateChatLineGambar->picture(photo);
    else templateChatLineGambar->art(chatProfileDefault);
    chatLineIterator = (chatLineIterator + 1) % messages;
}

// Inviting friends, the post at half time, and the links to the game's own pages.
#include "app/AppManager_Script.hpp"
#include "community/sharing/ShareSheet.hpp"
#include "community/sharing/SocialNetwork.hpp"
#include "config/Bahasa.hpp"
#include "config/Settingan.hpp"
#include "config/Wordings.hpp"
#include "core/AppRating.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/device/machine.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "monetisation/BonusManager_Script.hpp"
#include "monetisation/RewardManager_Script.hpp"

// clang-format off
static auto sharingExposed = Exposed<InGameState_Script>("InGameState_Script")
    .FIELD(popupShareLink).FIELD(popupShareLinkConfirm)
    .FIELD(shareTitle).FIELD(shareDescription).FIELD(shareImage)
    .FIELD(popupLinkSosmed).FIELD(popupLinkSosmed_Challenge).FIELD(popupLinkSosmed_ChallengeMidBottom)
    .FIELD(popupLinkSosmed_ChallengeRightBottom).FIELD(popupLinkSosmed_ChallengeLeftTop)
    .HANDLER(Klik_ShareLink_Open).HANDLER(Klik_ShareLink_Close).HANDLER(Klik_ShareLink)
    .HANDLER(Klik_ShareLink_ViaWhatsapp).HANDLER(Klik_ShareLink_ViaOther)
    .HANDLER(Klik_ShareLink_ConfirmYes).HANDLER(Klik_ShareLink_ConfirmNo).HANDLER(Klik_ShareLink_ConfirmClose)
    .HANDLER(Klik_PopupFirstHalf_Facebook)
    .HANDLER(Klik_Sosmed_Open).HANDLER(Klik_Sosmed_Close).HANDLER(Klik_Sosmed_Pilih)
    .HANDLER(Klik_Tutorial_Open_Youtube).HANDLER(Klik_Tutorial_Open_Sosmed);
// clang-format on

namespace {
namespace sharing {
using Game = InGameState_Script;

constexpr const char *kMessenger = "com.whatsapp", *kSubject = "Quarrix";
constexpr float kUntilAsked_s = 3, kUntilPaid_s = 5.5f, kUntilNetworkStarts_s = 2;

bool IsAndroid() { return Machine::platform() == "Android"; }
// Compares the coins already paid today with the day's maximum. With 50 a share and a maximum of
// 100, sums of 0 and 50 allow another payment and 100 does not.
bool IsBonusLeft() { return Game::getShareLinkBonus(BonusManager_Script::Today()) < Settingan::getShareLinkBonusMax(); }

/// The invitations by country are English and Indonesian players' own; the others invite in the language they play in.
std::string Invitation() {
    const int language = Bahasa::selectedBahasa;
    if (language == Bahasa::BAHASA_INGGRIS || language == Bahasa::BAHASA_INDONESIA) return Game::GetPretext();
    return Bahasa::Translate("UI_SHARE_INVITATION") + " ";
}

// An empty target names no particular app. The callback looks up Game::instance when the result
// arrives instead of capturing a controller, which might be gone by then.
void Invite(std::string subject, std::string target) {
    const std::string& link = AppRating::instance->getUrl();
    ShareSheet::instance->Share({Invitation() + link, link, std::move(subject), std::move(target),
                                 [](auto result, auto app) { Game::instance->Klik_ShareLinkResult(result, app); }});
}

// Accepts the flag as a boolean or as the text "true".
bool IsTrue(const Value& flag) { return flag == Value(true) || flag.text() == "true"; }
// "posted" decides whenever it is present, even if false; "did_complete" is consulted only without
// it. An answer with posted false and did_complete true thus counts as not published.
bool IsPublished(const Value& answer) { return IsTrue(answer[answer["posted"].exists() ? "posted" : "did_complete"]); }

// The event is logged whether or not the link could be opened, so it counts presses rather than
// visits.
void OpenOwnPage(const std::string& link, std::string_view event) {
    if (!Machine::openLink(link)) toast("UI_LINK_NOT_OPENED");
    Game::FirebaseEventLog(event);
}
}   // namespace sharing
}   // namespace

// ---- inviting friends -----------------------------------------------------------------------------------------------

void InGameState_Script::Klik_ShareLink_Open() {
    popupShareLink->setActive(true);
    // Sharing stays open after the day's bonus is used up; the popup appears either way, with this
    // notice added.
    if (!sharing::IsBonusLeft()) toast("DAILY_BONUS_SHARING");
}

void InGameState_Script::Klik_ShareLink_Close() { popupShareLink->setActive(false); }

// Without the messenger nothing is shared, logged or asked, and the popup stays open so that
// another way can be chosen.
void InGameState_Script::Klik_ShareLink_ViaWhatsapp() {
    if (!ShareSheet::IsInstalled(sharing::kMessenger)) return toast("UI_SHARE_NO_MESSENGER", 1.5f);
    sharing::Invite("", sharing::kMessenger);
    FirebaseEventLog(sharing::IsAndroid() ? "sharelink_android_wa" : "sharelink_ios_wa");
    Klik_ShareLink_Close();
    Klik_ShareLink_ConfirmOpen();
}

void InGameState_Script::Klik_ShareLink_ViaOther() {
    sharing::Invite(sharing::kSubject, "");
    FirebaseEventLog(sharing::IsAndroid() ? "sharelink_android" : "sharelink_ios");
    Klik_ShareLink_Close();
    Klik_ShareLink_ConfirmOpen();
}

// Chooses the way by itself: straight to the messenger on Android if it is installed, otherwise
// with a subject and no fixed app. Unlike the two buttons of the popup it never asks for
// confirmation, so it leads to no bonus.
void InGameState_Script::Klik_ShareLink() {
    const bool byMessenger = sharing::IsAndroid() && ShareSheet::IsInstalled(sharing::kMessenger);
    sharing::Invite(byMessenger ? "" : sharing::kSubject, byMessenger ? sharing::kMessenger : "");
    FirebaseEventLog(byMessenger ? "sharelink_android" : "sharelink_ios");
}

// The result is only logged. Payment hangs on the player's answer in the confirmation popup.
void InGameState_Script::Klik_ShareLinkResult(std::string_view result, std::string_view shareTarget) {
    logLine("Share result: ", result, ", selected app: ", shareTarget);
}

// ---- the bonus: the player's word is the only proof -----------------------------------------------------------------

int InGameState_Script::getShareLinkBonus(std::string_view tanggal) {
    // A date without an entry reads as 0, so the limit starts afresh each day with nothing to
    // reset.
    return store().getDataInt(text(TABLE_BONUS_SHARELINK, tanggal), 0);
}

void InGameState_Script::updateShareLinkBonus(std::string_view tanggal) {
    store().saveDataInt(
        text(TABLE_BONUS_SHARELINK, tanggal), getShareLinkBonus(tanggal) + Settingan::getShareLinkBonusEach());
}

void InGameState_Script::Klik_ShareLink_ConfirmOpen() {
    // Restarting replaces a question that is still waiting, so two quick shares lead to one popup.
    if (sharing::IsBonusLeft()) askingWhetherShared.restart(ShowPopupShareLinkConfirm());
}

Routine InGameState_Script::ShowPopupShareLinkConfirm() {
    co_await GameSeconds(sharing::kUntilAsked_s);
    co_await Until([this] { return !OnGameMode; });   // never over a match that has begun meanwhile
    popupShareLinkConfirm->setActive(true);
}

void InGameState_Script::Klik_ShareLink_ConfirmYes() {
    ValidateShareLink_Bonus();
    Klik_ShareLink_ConfirmClose();
}
void InGameState_Script::Klik_ShareLink_ConfirmNo() { Klik_ShareLink_ConfirmClose(); }
void InGameState_Script::Klik_ShareLink_ConfirmClose() { popupShareLinkConfirm->setActive(false); }

// Only starts the payment. The limit is tested again after the delay, because several confirmed
// shares may be waiting at once.
void InGameState_Script::ValidateShareLink_Bonus() {
    if (sharing::IsBonusLeft()) start(GiveShareLinkBonus());
}

Routine InGameState_Script::GiveShareLinkBonus() {
    co_await GameSeconds(sharing::kUntilPaid_s);
    if (!sharing::IsBonusLeft()) co_return;   // another share was paid meanwhile
    // Recorded straight after the test, with no co_await between them, so that another waiting
    // payment sees the new sum. With 50 left and two waiting, the first takes it and the second
    // stops at the test.
    updateShareLinkBonus(BonusManager_Script::Today());
    const int coins = Settingan::getShareLinkBonusEach();
    RewardManager_Script& rewards = *RewardManager_Script::instance;
    rewards.currentRewardType = RewardManager_Script::REWARD_ADD_COIN;
    rewards.Klik_PopupBonusOrReward_Show(coins);
    // Added to the store before LoadCoin is called, so that the new sum is there to be loaded. The
    // amount comes from the same setting that updateShareLinkBonus has just counted.
    store().AddCoin(coins);
    AppManager_Script::instance->LoadCoin();
}

// ---- the post at half time ------------------------------------------------------------------------------------------

Routine InGameState_Script::LoadFacebook() {
    co_await GameSeconds(sharing::kUntilNetworkStarts_s);
    OnInitComplete();
    Status = "App id: " + SocialNetwork::AppId();
}

void InGameState_Script::OnInitComplete() { Status = "Success", LastResponse = "OnInitComplete"; }

// HandleFBLanjutBabak turns the network's answer into Status, and that decides what follows: only
// "Error" opens the share sheet as a second way. A cancelled post is left alone.
void InGameState_Script::Klik_PopupFirstHalf_Facebook() {
    shareLink = Settingan::getShareLink_Android();
    FirebaseEventLog("klik_midhalf_fb");
    HandleFBLanjutBabak(SocialNetwork::ShareLink({shareLink, shareTitle, shareDescription, shareImage}));
    if (Status != "Error") return;
    // He can still post it himself.
    toast("UI_SHARE_NO_NETWORK");
    ShareSheet::instance->Share({text(Wordings::Shown(shareDescription), " ", shareLink), shareLink, shareTitle});
}

void InGameState_Script::HandleFBLanjutBabak(std::string_view result) {
    LastResponse = result.empty() ? "Null Response" : result;
    // An empty answer is noted in LastResponse and leaves Status unchanged.
    if (result.empty()) return;
    const Value answer = Value::fromJson(result).value_or(Value());
    // The order matters: an answer with both "error" and "cancelled" counts as an error and so
    // opens the second way. Text that is not valid JSON was replaced by an empty value above and
    // ends as "Empty".
    Status = answer["error"].exists()               ? "Error"
             : sharing::IsTrue(answer["cancelled"]) ? "Cancelled"
             : answer.map().empty()                 ? "Empty"
                                                    : "Success";
    // "Success" means only that there was no error or cancellation. The thanks and the event need
    // an explicit sign of publication, so an answer with neither flag brings no message.
    if (!sharing::IsPublished(answer)) return;
    DisplaySplashMessageDirect(Bahasa::Translate("UI_SHARE_POSTED"));
    FirebaseEventLog("klik_midhalf_fb_success");
}

// ---- the game's own pages -------------------------------------------------------------------------------------------

void InGameState_Script::Klik_Sosmed_Open() { popupLinkSosmed->setActive(true); }

// The enum's value is the index into places, so both must keep the same order. A tipe of 1 shows
// the right bottom panel and hides the other two, which clears whatever an earlier call had shown.
void InGameState_Script::Klik_Sosmed_Open_onChallenge(PosisiTutorialChallenge tipe) {
    const Panels places{
        popupLinkSosmed_ChallengeMidBottom, popupLinkSosmed_ChallengeRightBottom, popupLinkSosmed_ChallengeLeftTop};
    for (size_t place = 0; place < places.size(); ++place) places[place]->setActive(place == size_t(tipe));
    popupLinkSosmed_Challenge->setActive(true);
}

// Closes the panels of match and challenge alike, so callers need not know which were open.
void InGameState_Script::Klik_Sosmed_Close() {
    DisableArr({popupLinkSosmed, popupLinkSosmed_Challenge, popupLinkSosmed_ChallengeMidBottom,
                popupLinkSosmed_ChallengeRightBottom, popupLinkSosmed_ChallengeLeftTop});
}

// Any other number opens no page. During a challenge the links stay up after a choice; elsewhere
// the panel closes.
void InGameState_Script::Klik_Sosmed_Pilih(int pilihan) {
    if (pilihan == PILIHAN_SOSMED_YOUTUBE) Klik_Tutorial_Open_Youtube();
    if (pilihan == PILIHAN_SOSMED_INSTAGRAM) Klik_Tutorial_Open_Sosmed();
    if (!InGameExtended::instance->isOnChallenge()) Klik_Sosmed_Close();
}

void InGameState_Script::Klik_Tutorial_Open_Youtube() {
    sharing::OpenOwnPage(Settingan::getLinkYoutube(), "sosmed_youtube_open");
}
void InGameState_Script::Klik_Tutorial_Open_Sosmed() {
    sharing::OpenOwnPage(Settingan::getLinkSosmed(), "sosmed_instagram_open");
}

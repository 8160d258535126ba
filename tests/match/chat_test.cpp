// The supporters' chat, the men's phrases, and what the player is asked after a match.
#include <gtest/gtest.h>

#include "app/AppManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "community/chat/ChatEditorManager_Script.hpp"
#include "community/chat/ChatManager_Script.hpp"
#include "community/chat/ExpressoManager.hpp"
#include "community/profiles/GameLain.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "community/profiles/PromoManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/BundleMatch.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/ui/node.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/player/BubbleExpreso.hpp"
#include "match/presentation/ClassTicker.hpp"
#include "monetisation/BonusManager_Script.hpp"
#include "tests/match/EmptyPitch.hpp"
#include "tests/matches/Hands.hpp"

namespace {
// Drives the supporters' chat, the phrases in the men's bubbles, the rating, the ticker and the
// own pictures through the real screens, with a match on an otherwise empty pitch. Messages of
// others are written straight to the test backend with a tool's rights, whereas those of the
// player go through the writing window, so his limits and the moderation apply. What arrives is
// read back from the widgets, from the list of loaded messages or from the store. Fixture helpers
// change global state, and each test ends with a check that no fault was logged.
class Supporters : public testing::Test {
protected:
    void SetUp() override {
        store().setProfileNickname("budi");
        store().setProfileAsal("Bandung");
        ScorerTimeHUD::instance->minutes = 3;
    }
    void TearDown() override { EXPECT_EQ(faultsLogged(), 0); }

    static ChatManager_Script& chat() { return *ChatManager_Script::instance; }
    static std::string Reads(std::string_view path) { return find<Widget>(path)->text(); }
    static bool IsShown(std::string_view path) { return find<Widget>(path)->shown(); }
    // A reference to the last message shown to the player; it stays until another replaces it.
    static std::string& Told() { return SplashManager_Script::instance->message; }
    void Tap(std::string_view button) {
        // A failed assertion here ends this helper alone; the test itself goes on after the call.
        ASSERT_TRUE(Hands::Tap(button)) << button;
        pitch.Run(0.4f);
    }
    static void AsTool(const Path& place, const Value& value) {
        // The rights are raised just for this write and dropped again, so that the game's own
        // requests are judged as a player's.
        backend.tools(true);
        backend.update({{place, value}});
        backend.tools(false);
    }
    static void OthersWrite(int number, std::string_view words, std::string_view name = "sari") {
        // A higher number gets a smaller key and a later last_update: 1 becomes m98, 11 becomes
        // m88. Up to 89 the keys keep two digits and so their order as text.
        AsTool(Path("soccer_chat_v2", chat().Channel(), text("m", 99 - number)),
               Value::Map{{"pesan", words},
                          {"nama", name},
                          {"asal", "Medan"},
                          {"hash_id", "abc_1"},
                          {"jagoan", -1},
                          {"last_update", number}});
    }
    // Entering the channel again loads its messages; the second that follows gives the answer time
    // to arrive.
    void Reload() {
        chat().EnterChannel();
        pitch.Run(1);
    }
    static void ComeBackTomorrow() {
        // Puts the stored day into the past and reads it again, after which the first day, on
        // which he may not write, is over.
        store().saveData(BonusManager_Script::table, "2020-01-01");
        BonusManager_Script::instance->LoadFromDB();
    }
    void Send(std::string_view words) {
        // Opens the writing window if it is closed, so Send can also follow a refusal that left it
        // open.
        if (!IsShown("writing/send")) Tap("ticker/write");
        chat().chatInputPesan->text(words);
        Tap("writing/send");
    }

    EmptyPitch pitch;
};
}   // namespace

TEST_F(Supporters, AMessageComesBackThroughTheBackendIntoTickerLineAndList) {
    // With no messages loaded, the ticker shows a line of its own.
    EXPECT_TRUE(Reads("ticker/row-0/sender").starts_with("<b>Admin</b> | East Earth | "));
    Send("ゴール! هدف");
    EXPECT_EQ(Told(), "You can chat from tomorrow. See you then!");
    EXPECT_EQ(Clock::scale, 0);
    ComeBackTomorrow();
    // Blanks count as an empty field; the window stays open and says why.
    Send("  ");
    EXPECT_EQ(Reads("writing/why"), "All fields must be completed");

    chat().chatInputPesan->text("ゴール! هدف");
    // The next request fails. The message must then be reported as unsent and must not appear in
    // the list as if it had gone out.
    backend.failNext(1);
    chat().Click_SendChat();
    pitch.Run(5);
    EXPECT_TRUE(Told().starts_with("Your message could not be sent"));
    EXPECT_TRUE(Chat::listChat.empty());

    OthersWrite(1, "Ayo!");   // only a real load can bring it
    Tap("ticker/write");
    // Nothing is typed again: the words of the failed try are still in the field.
    Tap("writing/send");
    EXPECT_EQ(Told(), "Message sent.");
    pitch.Run(5);
    ASSERT_EQ(Chat::listChat.size(), 2u);
    EXPECT_EQ(Reads("ticker/row-1/words"), "ゴール! هدف");
    // Each call moves the line on by one message, so the second one reaches his own.
    chat().DrawChatLine(), chat().DrawChatLine();
    EXPECT_EQ(Reads("ticker/line/words"), "<b>budi (Bandung)</b> :  ゴール! هدف");
    Tap("ticker/line");
    // The ticker runs from the oldest message to the newest, the list the other way round. His
    // message is therefore row 1 there and row 0 here.
    EXPECT_EQ(Reads("chat/messages/row-0/words"), "ゴール! هدف");
    Tap("chat/messages/close");
    EXPECT_EQ(Clock::scale, 1);

    // A second message so soon is held back, and the remaining wait is given.
    Send("again");
    EXPECT_TRUE(Reads("writing/why").starts_with("Catch your breath! You can chat again in 17"))
        << Reads("writing/why");
}

TEST_F(Supporters, AMatchOfAnotherCompetitionDoesNotBeginWithTheMessagesOfTheLast) {
    OthersWrite(1, "Ayo!");
    Reload();
    ASSERT_EQ(Reads("ticker/row-0/words"), "Ayo!");
    // The channel is changed between two matches: the flag goes down, the competition changes, the
    // flag goes up again. The runs in between let the chat notice each step.
    bool& isInMatch = InGameState_Script::instance->OnGameMode;
    isInMatch = false;
    pitch.Run(0.1f);
    ClassRuntime::instance->currentMatch->chat_channel_id = "another";
    isInMatch = true;
    pitch.Run(0.1f);
    // The old messages must be gone even though the new channel has none to replace them.
    EXPECT_TRUE(Reads("ticker/row-0/sender").starts_with("<b>Admin</b>")) << Reads("ticker/row-0/words");
}

TEST_F(Supporters, TickerAndListTurnTheirPagesAndForeignTextsAreNoMarks) {
    OthersWrite(0, " ");
    OthersWrite(1, "<b>loud</b>", "</b>x");
    for (int number = 2; number <= 11; ++number) OthersWrite(number, text("no. ", number));
    Reload();
    // Twelve were written; the blank one is dropped on loading.
    ASSERT_EQ(Chat::listChat.size(), 11u);
    chat().DrawChatLine();
    // A word joiner after each < keeps foreign text from being read as a tag, in the name as well
    // as in the words. The only real marks are the line's own.
    EXPECT_EQ(Reads("ticker/line/words"), "<b><\u2060/b>x (Medan)</b> :  <\u2060b>loud<\u2060/b>");
    // Blanked after loading, to see that the line also skips it: message 1 was shown, 2 is now
    // blank, so 3 comes next.
    Chat::listChat[1].pesan = " ";
    chat().DrawChatLine();
    EXPECT_TRUE(Reads("ticker/line/words").ends_with("no. 3"));
    // Three accents stay on the letter and the last two go. The joiners between them do not start
    // the count anew.
    EXPECT_EQ(ChatRoom::OnOneLine("a\u0301\u200D\u0301\u0301\u2060\u0301\u0301"), "a\u0301\u200D\u0301\u0301\u2060")
        << "joiners hide no pile of accents";

    for (const char* first : {"no. 11", "<b>loud</b>"}) {
        // The scrollbar at its end turns the page. With ten rows a page the eleventh message
        // stands alone on the second, and the next turn leads back to the first.
        chat().chatLineScrollbarValue = 1;
        pitch.Run(0.1f);
        EXPECT_EQ(Reads("ticker/row-0/words"), first);
    }
    Tap("ticker/list");
    Tap("chat/messages/older");
    // A further step past the last page stays on it.
    chat().Click_ChatWide_Next();
    EXPECT_EQ(Reads("chat/messages/page"), "2 / 2");
    EXPECT_EQ(Reads("chat/messages/row-0/words"), "<b>loud</b>");
    EXPECT_FALSE(IsShown("chat/messages/row-1"));

    std::string words = "ab";
    while (words.size() < 89) words += " ab";
    // The text is 89 characters long and is cut to 71, which is 24 whole words (2 + 23 * 3), so
    // the cut falls at the end of a word.
    EXPECT_EQ(chat().ValidatePesanChatLine(words), " " + words.substr(0, 71) + " ... ");
}

TEST_F(Supporters, ASendersPhotoIsDownloadedForHisRowAndThenServesTheLine) {
    const std::string crests = Settingan::AVATAR_CHAT_FROM_JAGOAN;
    // With this setting at 0 the senders' photos are used in the chat.
    Settingan::mapSettingFromFirebase(std::map<std::string, std::string>{{crests, "0"}}, crests);
    backend.tools(true);
    backend.upload("profile/abc_1/PP.jpg", jpegBytes(Bitmap(64, 64), 80));
    backend.tools(false);
    OthersWrite(1, "Ayo!");
    // The hash_id here is a path that would lead to the same photo. It must not be followed, so
    // this row keeps another picture.
    AsTool(Path("soccer_chat_v2", chat().Channel(), "z"),
           Value::Map{{"pesan", "Not my face"}, {"hash_id", "../profile/abc_1"}, {"last_update", 2}});
    Reload();
    pitch.Run(1);
    // The photo was uploaded as PP.jpg, but the row fetches its thumbnail, and that is what the
    // cache holds.
    const PicturePtr photo = StorageManager_Script::instance->GetImageSpriteCache("profile/abc_1/thumb50_PP.jpg");
    ASSERT_TRUE(photo);
    EXPECT_EQ(chat().arrChatUI[0]->profile->node().givenPicture, photo);
    EXPECT_NE(chat().arrChatUI[1]->profile->node().givenPicture, photo);
    // Back to the first message, the one with the photo; the line takes the same picture object as
    // the row.
    chat().chatLineIterator = 0;
    chat().DrawChatLine();
    EXPECT_EQ(chat().templateChatLineGambar->node().givenPicture, photo);
}

TEST_F(Supporters, TheModeratorsViewNeedsTheNameAndTheBackendsWord) {
    AsTool(Path("soccer_chat_temp", "a"), Value::Map{{"pesan", "held"}, {"nama", "sari"}, {"asal", "Medan"}});
    OthersWrite(1, "Ayo!");
    // The name brings the moderation button into view, but without an entry in the backend it
    // opens nothing.
    store().setProfileNickname("qorvin_admin_1");
    Reload();
    Tap("ticker/list");
    Tap("messages/moderate");
    EXPECT_FALSE(IsShown("chat/moderation"));
    // Asked without a moderator's entry, before the one below is written. The answer is read
    // further down, once it has had time to come.
    const auto peek = backend.list(Path("soccer_chat_temp"));
    AsTool(Path("moderator", store().getHashAplikasi()), 1);
    Tap("messages/moderate");
    pitch.Run(1);
    EXPECT_EQ(peek.result().outcome, Outcome::Failed);
    EXPECT_EQ(Reads("moderation/held-0/words"), "held");
    EXPECT_EQ(Reads("moderation/held-0/sender"), "sari - Medan");
    Tap("moderation/close");
    pitch.Run(1);
    EXPECT_EQ(Reads("ticker/row-0/words"), "Ayo!");
    EXPECT_EQ(Clock::scale, 1);
}

TEST_F(Supporters, AMessageWaitsForAModeratorWhoMendsItOrRemovesIt) {
    ComeBackTomorrow();
    // As soon as there is a moderator, new messages are held for him instead of going straight
    // into the channel.
    AsTool(Path("moderator", "somebody"), 1);
    Send("Ayo, Garudda!");
    pitch.Run(6);
    EXPECT_EQ(Told(), "A moderator reads it first");
    OthersWrite(1, "Gol!");
    Reload();
    EXPECT_EQ(Reads("ticker/row-0/words"), "Gol!");
    // The sender sees his held message in the ticker, marked as waiting, beside the published
    // ones.
    EXPECT_EQ(Reads("ticker/row-1/sender"), "budi | Bandung | A moderator reads it first");

    // A second held message, later in order than his own.
    AsTool(
        Path("soccer_chat_temp", "z"), Value::Map{{"pesan", "rude"}, {"hash_id", "x"}, {"channel", chat().Channel()}});
    // Now the player becomes a moderator himself, by entry and by name, and finds his own message
    // among those held.
    AsTool(Path("moderator", store().getHashAplikasi()), 1);
    store().setProfileNickname("qorvin_admin_1");
    Reload();
    Tap("ticker/list");
    Tap("messages/moderate");
    pitch.Run(1);
    EXPECT_EQ(Reads("moderation/held-1/words"), "rude") << "they wait in the order of their arrival";
    Tap("held-1/delete");
    EXPECT_EQ(Reads("moderation/held-0/words"), "Ayo, Garudda!");
    EXPECT_FALSE(IsShown("moderation/held-1"));
    // The moderator changes the words in place; approving publishes them as they then stand.
    find<Widget>("moderation/held-0/words")->text("Ayo, Garuda!");
    backend.delays(2000, 2000);   // the line goes while the backend is being told
    Tap("held-0/approve");
    // The connection goes while the approval is on its way. The held line must stay until the
    // backend has really taken it.
    backend.online(false);
    pitch.Run(1);
    EXPECT_TRUE(Told().starts_with("Can't connect right now")) << Told();
    EXPECT_TRUE(IsShown("moderation/held-0"));
    backend.delays(0, 0);
    backend.online(true);
    // No second tap is needed: the approval already given goes through once the connection is
    // back.
    pitch.Run(3);
    EXPECT_FALSE(IsShown("moderation/held-0"));
    Tap("moderation/close");
    pitch.Run(1);
    ASSERT_EQ(Chat::listChat.size(), 2u);
    EXPECT_EQ(Reads("ticker/row-1/words"), "Ayo, Garuda!");
    // Once published, the message no longer carries the note that it is waiting.
    EXPECT_EQ(Reads("ticker/row-1/sender").find("moderator"), std::string::npos);
}

TEST_F(Supporters, APhraseWrittenIntoABubbleIsTheNextOneOfThatTeam) {
    using Phrases = ExpressoManager;
    Phrases& phrases = *Phrases::instance;
    Player_Script& rival = *pitch.match().oponentsScript[4];
    rival.object().place({0, kStandingHeight, 1});
    pitch.Run(1);
    rival.ShowBubbleExpreso("So close!", Phrases::TIPE_GAGAL, BubbleExpreso::TIPE_KIRI, 4);
    // Named so that the paths below can find this bubble.
    rival.bubbleSelected->object().name("his-bubble");
    pitch.Run(0.2f);
    Tap("his-bubble/phrase");
    EXPECT_EQ(Clock::scale, 0);
    EXPECT_EQ(Reads("phrases/man/words"), "So close!");
    // Contains _xxAxx_, the mark that closes a phrase in the store, and forms it anew when the
    // inner one is taken out. What is kept must hold no such mark, or it would be read back as two
    // phrases.
    phrases.inputSmallForm->text("Aduh_xx_xxAxx_Axx_!");
    Tap("phrases/man/save");
    EXPECT_EQ(Reads("his-bubble/phrase"), "Aduh_!");
    // Loading again shows that the phrase was stored and not just changed on the screen.
    phrases.Load(phrases.gameId);
    EXPECT_EQ(phrases.getUngkapanPerTag(rival.tag, Phrases::TIPE_GAGAL), "Aduh_!");

    // Who leaves by the full editor's own button writes for his own team afterwards.
    Tap("his-bubble/phrase");
    Tap("phrases/man/more");
    Tap("phrases/all/close");
    phrases.Open();
    pitch.Run(0.4f);
    Tap("phrases/kind-2");
    for (const char* call : {"Sini!", "Oper!", "Kosong!"}) {
        Tap("phrases/add");
        phrases.editText->text(call);
        Tap("phrases/entry/save");
    }
    // Three phrases fill the kind, so the button for another is gone.
    EXPECT_FALSE(IsShown("phrases/add"));
    // Lines keep their numbers when one is removed: 0 takes Sini!, 2 takes Kosong!, and 1 is then
    // the last, Oper!, whose removal is refused.
    for (const char* line : {"line-0/delete", "line-2/delete", "line-1/delete"}) Tap(line);
    EXPECT_EQ(Told(), "Keep at least one phrase!");
    Tap("phrases/all/close");
    EXPECT_EQ(Clock::scale, 1);
    EXPECT_EQ(store().getData(text("EXPRESSO_TABLE_A14_1_", phrases.gameId, "_PlayerTeam1_2")), "Oper!_xxAxx_");
    EXPECT_EQ(phrases.getUngkapan(Phrases::TIPE_OPERAN), "Oper!");
    // The rival's phrase was changed above; his own team still says the usual words for that kind.
    EXPECT_EQ(phrases.getUngkapan(Phrases::TIPE_GAGAL), "So close!");
}

TEST_F(Supporters, AKeepersPhraseIsKeptForItsKindWhereverHisBubbleStands) {
    using Phrases = ExpressoManager;
    Phrases& phrases = *Phrases::instance;
    GoalKeeper_Script& keeper = *pitch.match().keeper_script;
    // Lets the keeper speak with a default text and returns what the bubble really shows, which is
    // the kept phrase if his kind has one.
    const auto says = [&](int kind) {
        phrases.LetKeeperSpeak(keeper, kind, "as usual", BubbleExpreso::TIPE_ATAS, 6);
        return keeper.bubbleSelected->teks->text();
    };
    EXPECT_EQ(says(Phrases::TIPE_SUKSES), "as usual");
    keeper.bubbleSelected->Klik();
    pitch.Run(0.4f);
    phrases.kiperInputForm->text("Not today");
    Tap("phrases/goalkeeper/save");
    EXPECT_EQ(Clock::scale, 1);
    // Another kind is asked first: the phrase saved for a success must not be used for a failure.
    EXPECT_EQ(says(Phrases::TIPE_GAGAL), "as usual");
    EXPECT_EQ(says(Phrases::TIPE_SUKSES), "Not today");
}

TEST_F(Supporters, FewStarsAskForAMessageAndTheGameAsksNoMore) {
    backend.tools(true);
    // An enabled offer has to be there, because the promotions are expected to open after the
    // rating is sent.
    backend.update({{Path("soccer_promo", GlobalClass::APP_ID, "a"),
                     Value::Map{{"enabled", "1"}, {"urutan", "1"}, {"image_url", "promo/thumb400_pandiq.jpg"}}}});
    backend.tools(false);
    PromoManager_Script::instance->Klik_Reload();
    pitch.Run(4);
    pitch.match().Click_Rating_Open();
    pitch.Run(0.4f);
    Tap("rating/star-4");
    Tap("rating/star-2");   // he thinks again: the store's page never opens
    // Long enough for whatever the four stars set going to take effect, if the second choice did
    // not stop it.
    pitch.Run(2);
    EXPECT_EQ(InGameState_Script::RatingGet(), 1);
    Tap("rating/send");
    EXPECT_TRUE(IsShown("promotions/offers"));
    backend.tools(true);
    // The request is made with the tool's rights; they may be dropped before its answer is read.
    const auto sent = backend.list(Path("soccer_saran"));
    backend.tools(false);
    pitch.Run(0.2f);
    ASSERT_EQ(sent.result()->size(), 1u);
    // He wrote nothing, so this stands in the place of the words; the stars are those of his last
    // choice.
    EXPECT_EQ(sent.result()->front().value["pesan"].text(), "n.a");
    EXPECT_EQ(sent.result()->front().value["star"].whole(), 2);
}

TEST_F(Supporters, StoredTextsOfTickerAndOtherGamesAreReadAsFarAsTheyAreWhole) {
    InGameState_Script& match = pitch.match();
    match.initTicker();
    // With no ticker text stored, four messages are there from the start.
    EXPECT_EQ(match.arrPesan.size(), 4u);
    store().setTicker("axCxbxCxcxCvAnixCxSoloxCxa&b cxCx?xCx-");
    match.initTicker();
    ASSERT_EQ(match.arrPesan.size(), 2u);
    EXPECT_EQ(match.arrPesan[0]->ToString(), "a&b c. Dari Ani di Solo");
    // The & inside the message becomes %26; left as it is, it would end the value and begin a new
    // field.
    EXPECT_EQ(match.arrPesan[0]->Query(), "nama=Ani&asal=Solo&pesan=a%26b%20c");
    EXPECT_FALSE(match.isOnTickerIklan(0, 0));
    match.start(match.sendTicker(match.arrPesan[0]->Query()));
    EXPECT_TRUE(pitch.RunUntil([&] { return match.infoPengirimanPesan == "Pesan Anda gagal dikirimkan. "; }, 60));

    const std::vector<OtherGame> games{{"a", "One", "a.png", "https://a.example", 1}, {"b", "Two", "b.png", "-", 2}};
    GameLain::listGameLain = games;
    GameLain::save();
    // A further record, not whole, is put behind the saved ones. Loading must give exactly the two
    // games again.
    store().saveData("game_lain", store().getData("game_lain", "") + "cxCCxThreexRRxdxCCxxCCxxCCxxCCx4xRRx");
    GameLain::Load();
    EXPECT_EQ(GameLain::listGameLain, games);

    // A country without words of its own, here an empty one, gets the English text.
    for (const auto& [country, words] : {std::pair{"TW", "太刺激了"}, {"SA", "لعبة"}, {"", "Must try it! "}}) {
        store().setCountry(country);
        EXPECT_NE(match.GetPretext().find(words), std::string::npos) << country;
    }
}

TEST_F(Supporters, AScreenshotWithoutAPictureIsReportedAsNotSaved) {
    Tap("hud/screenshot");
    EXPECT_EQ(Told(), "The screenshot could not be saved.");
    EXPECT_EQ(InGameState_Script::getScreenshotCounterNewName(), "qx_screenshot_0001");
}

TEST_F(Supporters, OwnPicturesDressTheHomeScreenWhileTheirSwitchesAreOn) {
    ProfileManager_Script& profile = *ProfileManager_Script::instance;
    AppManager_Script& shell = *AppManager_Script::instance;
    const auto crest = [&] { return shell.homeJagoanImage->node().givenPicture; };
    profile.SaveThemeBg(Bitmap(8, 8));
    profile.SaveThemeLogo(Bitmap(8, 8));
    // FF D8 opens a JPEG file: the picture is stored in that format despite the ending of its
    // name.
    EXPECT_TRUE(requireFile(Folders::files() + "/theme_bg_custom.png").starts_with("\xFF\xD8"));
    // The logo's switch is off before the home screen loads, so the crest must not be the own
    // picture although one is saved.
    store().setCustomThemeEnableLogo(0);   // in an earlier run
    shell.LoadAppMenu(true);
    shell.LoadTeamJagoanHome();
    EXPECT_NE(crest(), profile.themeLogoCustomSprite);
    pitch.user->setEnabled(false);
    pitch.Run(3);
    // The background's switch was not touched, and a saved picture is shown.
    EXPECT_TRUE(IsShown("home/own-background"));

    profile.Klik_CustomTheme_Show();
    pitch.Run(0.4f);
    EXPECT_FALSE(IsShown("own/logo/off"));
    // The first tap on apply brings out the switches. Each is named after its present state, so
    // tapping logo/off turns the logo on and background/on turns the background off; the second
    // apply puts both into effect.
    for (const char* button : {"own/apply", "own/logo/off", "own/background/on", "own/apply"}) Tap(button);
    EXPECT_EQ(crest(), profile.themeLogoCustomSprite);
    EXPECT_FALSE(IsShown("home/own-background"));
    // Removing the picture clears the preview and, once applied, the file as well.
    for (const char* button : {"own/logo/delete", "own/apply"}) Tap(button);
    EXPECT_FALSE(IsShown("own/logo/preview"));
    EXPECT_FALSE(readFile(Folders::files() + "/theme_logo_custom.png"));
}

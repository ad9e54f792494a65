/*
 * Plays through the chat: global, club, room and host channels, on a desktop and on a phone, over
 * a good line and a bad one. Write sends as the player through the screen, while Tell puts another
 * player's line straight into the server, from where it reaches the client like any other. What
 * arrived is read from the chat's own list through Words, which also marks what is still
 * undelivered. Tests that alter the chat's settings or the connection do so before Start.
 */
#include "HttpServer.h"
#include "app/objects/MetaObjectUtils.h"
#include "club/ClubTour.h"
#include "club/chat/balloons/TextBalloonBase.h"
#include "club/chat/screen/ChattingArea.h"
#include "device/Phone.h"
#include "engine/app/App.h"
#include "engine/draw/ImageFile.h"
#include "engine/ui/control/InputField.h"
#include "engine/ui/graphic/Label.h"
#include "local/features/chat/Chat.h"
#include "tours/BadLine.h"

namespace Korvane {

using namespace ClientModels;

class ChatTour : public ClubTour {
protected:
    static constexpr const char* GLOBAL = "global:en";

    void OpenChat() {
        // The button can be tucked away behind Button More, so that is opened first when needed.
        if (!CanTap("Button Lobby Chat") && CanTap("Button More")) Tap("Button More");
        Tap("Button Lobby Chat");
        WaitFor("Chatting/Text Balloon System");
    }
    void Write(const std::string& words) {
        Tap("Chatting/InputField");
        Type(words);
        Press(Engine::Key::Enter);
    }
    // As another player.
    void Tell(const std::string& name, AnyMessage data, const std::string& channelId = GLOBAL, int64_t requestId = 0) {
        // The id is made from the name, so two calls with the same name are the same sender, which
        // muting and reporting depend on. A requestId can be given to imitate the request of
        // someone else.
        ChatPoll line{.channelId = channelId, .userId = "stranger " + name, .requestId = requestId};
        line.profile = UserProfile{.userId = line.userId, .name = name};
        Chat::ChatPollExtension::ApplyData(line, std::move(data));
        // The line is captured by reference and moved from, so this relies on Prepare running the
        // function before it returns.
        Prepare([&](Local::Call& call) { Local::Say(call, std::move(line)); });
    }
    void Tell(const std::string& name, const std::string& words) { Tell(name, ChatDataMessage{.message = words}); }

    const Chat::ChatLines& Lines() { return Find("Chatting Area")->Get<Chat::ChattingArea>()->GetChatDataList(); }
    // Of the lines that begin so, in their order; one that the server hasn't delivered has a star.
    std::string Words(std::string_view beginning) {
        std::string words;
        for (const Chat::ChatLine& line : Lines())
            if (line->GetMessage().starts_with(beginning))
                words += line->GetMessage() + (line->requestIds.empty() ? " " : "* ");
        return words;
    }
    bool Speaks(std::string_view name) {
        return std::ranges::any_of(Lines(),
                                   [&](const Chat::ChatLine& line) { return line->GetSenderName("") == name; });
    }
    void WaitForWords(std::string_view beginning, const std::string& words) {
        WaitUntil(words, [&] { return Words(beginning) == words; });
    }
    std::string Unread(std::string_view button) { return Text(fmt::format("{}/Badge", button)); }
};

TEST_F(ChatTour, TalksInTheGlobalChannels) {
    // The greeting, the thanks and the emoticon below use up the three speakers, so "One more" has
    // to be paid for.
    Amend("chat", R"({"speakersADay": 3})");
    Start();
    Tell("Zoe", std::string(61, 'z'));
    // The ticker cuts the 61 letters to 60 and puts an ellipsis behind them.
    WaitForText("Zoe:</color> " + std::string(60, 'z') + "…");
    Stop("ticker");

    OpenChat();
    EXPECT_FALSE(CanTap("Tab Club Chat"));
    EXPECT_FALSE(Find("Tab VIP Chat"));
    Write("Hello, you idiot");
    // The client itself masks the five letters with five stars. The sixth star is the mark of
    // Words for an undelivered line, and it is gone once the server has answered.
    EXPECT_EQ(Words("Hello,"), "Hello, you ****** ");
    WaitForWords("Hello,", "Hello, you ***** ");
    WaitForText("Hello there!");
    Stop("global");

    Tap("Button Thank You");
    EXPECT_FALSE(CanTap("Button Hi")) << "they rest for a while";
    Tap("Button Emoticon");
    Stop("emoticons");
    Tap("Emoticon 5");
    WaitFor("Text Balloon Me Emoticon First");
    WaitFor("Speakers/Text Timer");
    Stop("no speakers");

    Write("One more");
    Tap("Popup Buy Global Chat/Button Plus");
    Stop("speakers");
    Tap("Popup Buy Global Chat/Button Buy");
    WaitForText("📣 10");
    EXPECT_EQ(Get("/me/gem"), 80);
    Tap("Chatting/Button Send");  // what he has typed is still there
    WaitForWords("One more", "One more ");
    // Ten were bought and the line that had been waiting took one.
    EXPECT_EQ(Me().speaker, 9);

    // Older lines come for a pull beyond the first.
    const Chat::ChatLine first = Lines().front();
    const Ref list = Find("Chatting Area/List")->Get<RecyclingList>();
    list->MoveToIndex(0);
    Drag("Chatting Area/List", {0, -200});
    WaitUntil("older lines", [&] { return Lines().front() != first; });
    // The older lines go in front and shift every index, yet the row at the top must still show
    // the line he was reading.
    EXPECT_EQ(Lines()[list->GetVisibleRows().front().index], first);
    Tell("Zoe", "While you read");
    WaitForWords("While", "While you read ");
    // A new line at the end must not pull the list down while he reads further up.
    EXPECT_EQ(Lines()[list->GetVisibleRows().front().index], first);

    Tap("Button Language");
    Stop("languages");
    Tap("Language Select Base/Español");
    WaitForText("¡Buenos días a todos!");
    Tap("Text Balloon Other Message First/Profile Area");
    Tap("Profile Popup/Button Chat On Off");
    WaitForText("UNMUTE");
    const std::string muted = Text("Profile Popup/Text Name");
    // Mutes, lifts the mute and mutes again, so that both directions are seen: the lines have to
    // return before they vanish for good.
    Tap("Profile Popup/Button Chat On Off");
    WaitUntil("the end of the mute", [&] { return Text("Button Chat On Off").find("UNMUTE") == std::string::npos; });
    Tap("Profile Popup/Button Close");
    // Gives the list a moment to take the lines back in before it is looked at.
    Run(0.5);
    EXPECT_TRUE(Speaks(muted));
    Tap("Text Balloon Other Message First/Profile Area");
    Tap("Profile Popup/Button Chat On Off");
    WaitForText("UNMUTE");
    Tap("Profile Popup/Button Close");
    WaitUntil("their silence", [&] { return !Speaks(muted); });
    Tap("Button Report Info");
    WaitForText("Hold a message");
    Stop("about reports");
    Back();
    WaitUntilGone("Popup Information");
    Back();
    WaitUntilGone("Chatting");
}

TEST_F(ChatTour, TheNextDayBringsSpeakers) {
    Amend("chat", R"({"speakersADay": 1})");
    Start();
    OpenChat();
    Write("Good night");
    WaitFor("Speakers/Text Timer");
    // The day's only speaker is spent, and the next day ends the countdown.
    Skip(Local::DAY);
    WaitUntilGone("Speakers/Text Timer");
    EXPECT_EQ(Text("Speakers/Text"), "📣 1+") << "the server knows how many they are";
    Write("Rise and shine");
    WaitForText("Rise and shine");
    WaitFor("Speakers/Text Timer");
    EXPECT_FALSE(Find("Popup Buy Global Chat"));
    // Time for a second copy to turn up, if there were one. The line must stand there once and
    // without a star.
    Run(3);
    EXPECT_EQ(Words("Rise"), "Rise and shine ");
}

TEST_F(ChatTour, FollowsThePlayerToHisRoomAndHisHost) {
    Start();
    Enter("golden");
    Run(1);
    for (const char* const words : {"Room one", "Room two"})
        Tell("Zoe", ChatDataMessage{.message = words}, "game:room-1");
    WaitUntil("the badge", [&] { return Unread("In Game/Button Chat") == "2"; });
    Stop("room");
    Tap("Bet/Button Plus");
    // Read after the tap on the plus, so that a second press by the return key would show as a
    // difference.
    const auto bet = Get("./totalBetCredit");
    Press(Engine::Key::Enter);
    WaitForText("Room two");
    EXPECT_EQ(Get("./totalBetCredit"), bet) << "the room's keys don't press the button that was last tapped";
    Tap("Button Hi");  // he types on without tapping the field
    // Blanks alone are not sent and don't close the chat either: the next words go into the same
    // field without a tap. A return on an entirely empty line does close it, as seen further down.
    Type("  ");
    Press(Engine::Key::Enter);
    Run(0.2);
    Type("Room three");
    // Pressed as a key, since space is what would spin the reels if the machine still listened.
    Press(Engine::Key::Space);
    Press(Engine::Key::Enter);
    WaitForWords("Room", "Room one Room two Room three ");
    EXPECT_EQ(Me().totalBetCredit, 0) << "space doesn't spin while he types";
    Stop("room's chat");
    Tap("Chatting Area");
    EXPECT_FALSE(Engine::Input::IsTextWanted());
    Press(Engine::Key::Enter);
    EXPECT_TRUE(Engine::Input::IsTextWanted()) << "return leads back to the line";

    EXPECT_FALSE(Find("Tab VIP Chat"));
    // The tab for the host appears with the tier, while the game is running, and goes again when
    // the tier is taken away below.
    Prepare([](Local::Call& call) { call.player.me.tier = 3; });
    Tap("Tab VIP Chat");
    WaitForText("6/1/2026");
    Write("Hello");
    WaitForText("Thank you for your message");
    EXPECT_FALSE(Find("Button Send Image")) << "only a phone can pick one";
    {
        // The client counts as running on a phone only within this block.
        const Phone phone;
        Write("I'm on a phone");
        Run(0.2);
        EXPECT_TRUE(Engine::Input::IsTextWanted()) << "the keyboard stays for the next line";
    }
    Stop("host");
    Prepare([](Local::Call& call) { call.player.me.tier = 0; });
    WaitForText("has ended");
    Tap("Button Yes");
    WaitUntilGone("Chatting");
    Press(Engine::Key::Enter);
    WaitFor("Tab Global Chat/Mark");
    Press(Engine::Key::Enter);  // without a line
    WaitUntilGone("Chatting");
    Press(Engine::Key::Enter);
    WaitFor("Tab Global Chat/Mark");
    Back();
    WaitUntilGone("Chatting");
    // Gives the press time to have an effect on the machine too, before it is checked that he is
    // still in the game.
    Run(1);
    EXPECT_TRUE(Find("Main Canvas/In Game")) << "one press leaves the chat, and not the machine too";

    Leave();
    // The channel is given up some time after he has left the room, so this waits instead of
    // checking at once.
    WaitUntil("the room to be left",
              [] { return !Chat::ChatMessenger::Instance()->GetChatMessengerChannel("game:room-1"); });
}

TEST_F(ChatTour, ALeaderTalksToHisClubAndAdvertisesIt) {
    BeMember(ClubAuthority::LEADER);
    Start();
    Tap("Button Club");
    Tap("Tools/Button Chat");
    WaitForText("Morning, team!");
    WaitFor("Profile Area/Icon Online");
    EXPECT_EQ(Text("Chatting/Profile Area/List").find("Emi"), std::string::npos) << "she is in another club";
    Write("Onwards");
    WaitForText("Good to have you with us!");
    Stop("club");

    const auto getTyped = [this] { return Find("Chatting/InputField")->Get<InputField>()->GetText(); };
    // Typed but not sent: each channel keeps its own draft, so it is absent from the global chat
    // and back again in the club's.
    Type("For you alone");
    Tap("Tab Global Chat");
    EXPECT_EQ(getTyped(), "");
    Tap("Tab Club Chat");
    EXPECT_EQ(getTyped(), "For you alone");
    Tap("Tab Global Chat");
    Tap("Button Club PR");
    WaitForText("Lucky Stars is looking for members!");
    Tell("Emi", ChatDataClubPr{.clubId = 3, .clubName = "Night Owls", .clubSymbol = "Club Symbol 04"});
    WaitFor("Button View");
    Stop("advertisements");
    Tap("Button View");
    WaitForText("We play while the others sleep.");
    Back();

    // He learns that he has been put out when he turns to the club again.
    Prepare([](Local::Call& call) {
        // Undoes on the server what BeMember had set, the membership and the club id, without any
        // word to the client.
        Local::FindMyClub(call)->myClubInfo = {};
        call.player.me.clubId = 0;
    });
    Tap("Tab Club Chat");
    WaitForText("no longer a member");
    Back();
    WaitFor("Tab Global Chat/Mark");
    EXPECT_FALSE(CanTap("Tab Club Chat"));
}

TEST_F(ChatTour, OnAPhoneTheKeyboardLeavesOneLineAndTheHostTakesPictures) {
    // The picture comes from a small web server in the test, which gives the same answer to every
    // request.
    const std::string picture = EncodePng(Texture(480, 120));
    HttpServer web([&](const HttpServer::Request&) { return HttpServer::Answer{200, picture}; });
    Prepare([](Local::Call& call) { call.player.me.tier = 3; });
    Start();
    Phone phone;
    OpenChat();
    Tap("Chatting/InputField");
    // While the keyboard covers the screen the list keeps a single line. After sending it fills up
    // again, which the count above 20 shows.
    EXPECT_EQ(Lines().size(), 1);
    Type("Tapped");
    Press(Engine::Key::Enter);
    WaitUntil("all lines", [&] { return Lines().size() > 20 && Words("Tapped") == "Tapped "; });

    Tap("Tab VIP Chat");
    Tell("Host", ChatDataImage{.url = web.GetUrl()}, "vip:1");
    WaitFor("Text Balloon Other Image First/Image");
    Tap("Text Balloon Other Image First/Text Balloon");
    WaitFor("Popup Image Full/Image");
    Back();
    Tap("Button Send Image");
    // Plays the part of the phone's picture picker. The data must be in his own line at once,
    // before the server has answered.
    Phone::Tell("OnProfileImageLoaded", "YWJj");
    EXPECT_EQ(Lines().back()->chatPoll.data.As<ChatDataImage>()->screenshot, "YWJj");
    WaitFor("Text Balloon Me Image First/Button Resend");  // the local server keeps no pictures
}

TEST_F(ChatTour, ShowsWhatStrangersSendAsLettersWithinItsBalloons) {
    Start();
    OpenChat();
    // No label may be wider than the list, and no text may reach out of its label, with one unit
    // allowed for rounding. It looks at the labels present at that moment, so wait for the lines
    // first.
    const auto expectWithinList = [&] {
        const Rect list = Find("Chatting Area/List")->Get<Rectangle>()->GetRect();
        for (Label* const label : Find("Chatting Area")->GetAllBelow<Label>()) {
            const Vector2 room = label->GetRectangle().GetSize();
            const Rect needed = label->GetLines().GetBounds();
            EXPECT_LE(room.x, list.width) << label->GetText();
            EXPECT_LE(needed.width, room.x + 1) << label->GetText();
            EXPECT_LE(needed.height, room.y + 1) << label->GetText();
        }
    };
    // Tags, a placeholder, bytes that are not valid UTF-8, a line break, Japanese, Arabic and an
    // emoji in one message, under a name that asks for huge letters.
    Tell("<size=200>Big", "<color=red>red</color> <sprite name=Coin> {0} \xff\xc3( \n 日本語 مرحبا 🎰");
    // Long words without a space give the layout no natural place to break.
    Tell(std::string(500, 'N'), std::string(150, 'W'));
    Tell("Odd", ChatDataEmoji{.emoji = static_cast<EmojiChat>(99)});
    Tell("Odd", ChatDataInstant{.instant = static_cast<InstantChat>(99)});
    WaitForText("WWWW");
    Stop("hostile");
    expectWithinList();
    // Text returns labels with their markup, so a stranger's tag that was still in force would be
    // found here.
    EXPECT_EQ(Text("Chatting Area").find("<color"), std::string::npos);
    Tell("Long", std::string(100'000, 'x'));
    WaitForText("xxxx");
    expectWithinList();

    Tell("Raid", ChatDataDidaRuvevozBossKill{.round = 4, .themeId = 1});
    Tell("Ada", ChatDataClubArenaLeadingClubMember{.clubMemberRank = 2});
    Tell("Pic", ChatDataImage{.url = "file:///etc/passwd"});
    Tell("Pic", ChatDataClubPr{.clubId = 1, .clubName = "<b>" + std::string(300, 'C')});
    WaitFor("Text Balloon Other Club");
    EXPECT_TRUE(Find("Text Balloon Meta Boss Kill/Icon Meta Boss Raiders_1"));
    Stop("other kinds");
    expectWithinList();
    EXPECT_NE(Text("Text Balloon Meta Club Leaders Up").find("number 2 of our club in Club Arena"), std::string::npos);

    // No line asks for these two by itself.
    const auto line = std::make_shared<Chat::ChatMessageData>(Lines().back()->chatPoll);
    line->timestamp = BEGINNING;
    for (const char* const balloon : {"Text Balloon Date Line", "Text Balloon Request"})
        MetaObjectUtils::MakePrefab<Chat::TextBalloonBase>(balloon, Find("Chatting Area"))->Refresh(line);
    Run(0.1);
    EXPECT_NE(Text("Text Balloon Date Line").find("2026"), std::string::npos);
    EXPECT_NE(Text("Text Balloon Request").find("Asks the club for a piece"), std::string::npos);
    Stop("a day and a request");
    for (const char* const balloon : {"Text Balloon Date Line", "Text Balloon Request"}) Destroy(*Find(balloon));

    // Who is reported is gone, also after the next login.
    Tell("Troll", "Rude one");
    WaitForText("Rude one");
    // The newest row gets a name of its own, so that the hold meets this balloon and not another.
    Find("Chatting Area/List")->Get<RecyclingList>()->GetVisibleRows().back().rectangle->sceneObject->name = "Rude";
    Hold("Rude/Text Balloon", 0.4);
    Stop("report");
    Tap("Button Report");
    Tap("Button Yes");
    WaitForWords("Rude", "");
    // Starting again stands for the next login. The report has to outlast it.
    Start();
    OpenChat();
    Tell("Troll", "Rude two");
    // Sent after the rude line. Once this one is visible, the other would have been too, so its
    // absence means something.
    Tell("Zoe", "Polite");
    WaitForText("Polite");
    EXPECT_EQ(Words("Rude"), "");
}

TEST_F(ChatTour, ALineThatFailsStaysUntilItIsSentAgainOrDropped) {
    const auto banUntil = [&](int64_t moment) {
        // The server refuses his lines until this moment, and 0 lifts the ban.
        Prepare([=](Local::Call& call) { call.player.Number("chat/bannedUntil") = moment; });
    };
    Amend("chat", R"({"speakersADay": 2})");
    Start();
    OpenChat();
    banUntil(BEGINNING + Local::DAY);
    for (const char* const words : {"Line one", "Line two"}) {
        Write(words);
        WaitForText("You can't chat until 6/2/2026");
        EXPECT_EQ(Text("Button Yes"), "OK") << "there is no support page to offer";
        Back();
    }
    // A stranger can't take it away by naming its request.
    Tell("Zoe", ChatDataMessage{.message = "Line of Zoe"}, GLOBAL, Lines().back()->chatPoll.requestId);
    // The stranger's line goes ahead of the two that failed, which stay at the end until they are
    // dealt with.
    WaitForWords("Line", "Line of Zoe Line one* Line two* ");
    Back();
    WaitUntilGone("Chatting");
    OpenChat();
    Stop("failed");

    banUntil(0);
    // Drops the second line, and the resend below delivers the first.
    Tap("Text Balloon Me Message/Button Delete");
    Tap("Button Resend");
    WaitForWords("Line", "Line of Zoe Line one ");
    // Two speakers less the one line that got through: refused and deleted lines cost nothing.
    EXPECT_EQ(Get<int>("/me/speaker"), 1);
}

TEST_F(ChatTour, ALineThatArrivesAfterItWasGivenUpAndSentAgainCountsOnce) {
    BadLine line(server->OpenPort());
    // The client connects through the bad line instead of straight to the server, so this has to
    // be set before the start.
    url = line.GetUrl();
    Start();
    OpenChat();
    // With the line stalled no answer comes, so the steps below must not wait for one.
    waitsForServer = false;
    line.Stall(true);
    Write("Late");
    // The button appears once the client has given the line up. Sending it again must reuse the
    // line on screen and not add a second.
    Tap("Button Resend");
    EXPECT_EQ(Words("Late"), "Late* ");
    line.Stall(false);
    waitsForServer = true;
    WaitForWords("Late", "Late ");
    // Long enough for the first copy to arrive late as well. The server must recognise it as the
    // same line and not charge for it again.
    Run(10);
    EXPECT_EQ(Words("Late"), "Late ");
    EXPECT_EQ(Me().speaker, 4);
    EXPECT_EQ(Get<int>("/me/speaker"), 4);
    // The client is closed while the line still exists, because the line is local to this test and
    // the client is not.
    app.reset();
}

TEST_F(ChatTour, LinesKeepTheirOrderAndComeOnceOverABadLine) {
    // As many speakers as he writes lines, 10 to 21, so the zero at the end means that no line was
    // charged twice.
    Amend("chat", R"({"speakersADay": 12})");
    BadLine line(server->OpenPort());
    url = line.GetUrl();
    Start();
    OpenChat();
    // Trouble begins only when the chat is open, so that starting up is not part of the test.
    line.mishapShare = 0.5;
    std::string theirs;
    for (int i = 10; i < 22; ++i) {
        Tell("Zoe", fmt::format("Z{}", i));
        theirs += fmt::format("Z{} ", i);
        Write(fmt::format("M{}", i));
        Run(0.1);
        while (TryTap("Button Resend")) Run(0.1);
        Run(0.5);
    }
    // Everything that is still on its way can now arrive, and the waits below can end.
    line.mishapShare = 0;
    WaitForWords("Z", theirs);
    std::ranges::replace(theirs, 'Z', 'M');
    // Each entry such as "M10 " takes four characters, so the first 40 cover M10 to M19 and the
    // rest are M20 and M21.
    WaitForWords("M1", theirs.substr(0, 40));
    WaitForWords("M2", theirs.substr(40));
    // Makes sure the line really did misbehave, since without mishaps the order would prove
    // nothing.
    EXPECT_GT(line.mishaps, 10);
    EXPECT_EQ(Me().speaker, 0);
    app.reset();
}

}

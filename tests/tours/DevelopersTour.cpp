/*
 * Opens the developers' panels in the client and checks that they do their work, and that nothing
 * of them is left without the option. ServeDevelopers decides on the option and is followed by
 * Start, which brings the client up anew. OpenPanel leads through the console to a panel, where
 * tests type into a search field and tap the first cell that remains. The server and the stored
 * files outlast a Start, so a test can compare the client with and without the option.
 */
#include <fstream>

#include "AwaitInto.h"
#include "HttpServer.h"
#include "core/settings/ApplicationSettings.h"
#include "core/settings/DebugPreferences.h"
#include "device/NativeHelper.h"
#include "device/PurchaseManager.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/web/WebTransfer.h"
#include "panels/BugReports.h"
#include "tours/Tour.h"

namespace Korvane {

class DevelopersTour : public Tour {
protected:
    void OpenPanel(const char* button) {
        // The panels' buttons are part of the console, so it has to be open before one can be
        // tapped.
        Tap("Button Developers");
        WaitForText("DEVELOPERS");
        Tap(button);
    }
    std::string File(const BugReport& report, const Json& tracker) {
        // An empty text means that the report was filed, so the optional is needed to tell that
        // from a task that hasn't ended yet. The wait also keeps this variable alive for as long
        // as the routine writes to it.
        std::optional<std::string> problem;
        AwaitInto(CreateTask(tracker, report), problem).Start();
        WaitUntil("the report", [&] { return problem.has_value(); });
        return *problem;
    }
};

TEST_F(DevelopersTour, NothingLeadsToThePanelsWithoutTheOption) {
    ServeDevelopers();
    Start();
    WaitFor("Button Developers");
    // With the option on, a planted id does replace the device's own. Without this check the
    // second half would prove nothing.
    DebugPreferences::Get()->SetText("DEBUG_DEVICE_ID", "somebody else");
    EXPECT_EQ(NativeHelper::GetDeviceID(), "somebody else");

    ServeDevelopers(false);
    Start();
    // That a button doesn't come can't be waited for, so it gets time to appear first.
    Run(5);
    EXPECT_FALSE(Find("Button Developers"));
    // Written straight to the preferences, as they may be left from a client that had the option.
    // They must have no effect now.
    for (const char* const planted : {"DEBUG_DEVICE_ID", "Dev_URL"})
        Preferences::Current().SetText(planted, "http://127.0.0.1:9");
    EXPECT_EQ(NativeHelper::GetDeviceID(), device.GetId());
    EXPECT_EQ(DebugPreferences::GetInt("HOG_CHAPTER_SETTING"), 0);
}

TEST_F(DevelopersTour, ChoosesWhatAMachineBrings) {
    ServeDevelopers();
    Start();
    OpenPanel("Button Machines");
    WaitForText("MACHINES");
    Tap("Dev Input");
    // The search doesn't care about capitals: GOLD finds the golden machine, as "bonus 1" finds
    // Bonus 1 below.
    Type("GOLD");
    Stop("machines");
    Tap("Dev Button Cell");
    WaitForText("Bonus 1");
    Stop("spins");
    Tap("Dev Input");
    Type("bonus 1");
    Tap("Dev Button Cell");
    WaitFor("Main Canvas/In Game");
    WaitUntilGone("Game Loading");
    // The choice only decides what the next spin brings; the player still has to start it.
    Tap("In Game/Button Spin");
    WaitUntil("the free spins", [&] { return Text().find("FREE") != std::string::npos; });
    Stop("bonus");
}

TEST_F(DevelopersTour, BecomesAGuestAndComesBack) {
    Prepare([](Local::Call& call) { call.player.me.credit = 777; });
    ServeDevelopers();
    Start();
    EXPECT_EQ(Get("/me/credit"), 777);
    // A purchase that is paid for but not yet confirmed must outlive the change of player.
    PurchaseManager::SetLastPurchaseReceipt("coins", {.Receipt = "paid"});
    OpenPanel("Button General");
    WaitForText("GENERAL");
    Stop("general");
    Tap("Button New Guest");
    // The old lobby has to go first, or the next wait would be content with it and the credit
    // would be read too early.
    WaitUntilGone("Main Canvas/Lobby");
    WaitFor("Main Canvas/Lobby");
    EXPECT_GT(Get("/me/credit"), 777);
    EXPECT_NE(PurchaseManager::GetLastPurchaseReceiptEncodedJson(), "") << "it isn't confirmed yet";
    // This reaches the new guest, who is the one playing now. The first player keeps his 777, and
    // so the two can be told apart.
    Prepare([](Local::Call& call) { call.player.me.credit = 888; });

    // Without the option the client is the first player again; with it, further down, it is the
    // guest once more. Neither of them is lost.
    ServeDevelopers(false);
    Start();
    EXPECT_EQ(Get("/me/credit"), 777);
    ServeDevelopers();
    Start();
    EXPECT_EQ(Get("/me/credit"), 888);
}

TEST_F(DevelopersTour, PlaysAtAServerThatTheSettingsName) {
    ServeDevelopers();
    Start();
    const Local::Keys& keys = server->GetKeys();
    const std::string team = "http://team.localhost/api";
    // The second address leads to the same server, so its own keys are given for it.
    const Json access = Json::Object{{"url", team},
                                     {"appCodeName", keys.appCodeName},
                                     {"apiSecretKey", keys.apiSecretKey},
                                     {"firstContentKey", keys.firstContentKey},
                                     {"secondContentKey", keys.secondContentKey}};
    // The stream is a temporary that closes at the end of this statement, so the file is complete
    // before the panel is opened.
    std::ofstream(Files::GetFolders().data / "developer.json")
        << Json(Json::Object{{"servers", Json::Object{{"Team", access}}}}).Write();
    OpenPanel("Button General");
    // The settings name a server for Team only, so this button has nowhere to go and says so.
    Tap("Button QA");
    WaitForText("names no server");
    Back();
    Tolerate("player.localhost");  // it can't be reached any more
    // The made-up host is led to the running server's socket. This has to be in place before the
    // tap that makes the client connect.
    RouteToSocket(team, server->GetSocket());
    Tap("Button Team");
    WaitUntilGone("Main Canvas/Lobby");
    WaitFor("Main Canvas/Lobby");
    EXPECT_EQ(ApplicationSettings::Instance()->apiUrl, team);
}

TEST_F(DevelopersTour, LooksAtAllPanels) {
    ServeDevelopers();
    Start();
    Tap("Button Developers");
    WaitForText("DEVELOPERS");
    Stop("console");
    Tap("Button Developers");
    // A second tap on the button must not put another console over the first.
    EXPECT_EQ(FindAll("Popup Manager/Area/Console").size(), 1u);
    Tap("Console/Button Speed");
    WaitForText("× 2");
    for (int i = 0; i < 3; ++i) Tap("Console/Button Speed");
    Tap("Console/Button Safe Area");
    WaitFor("Dev Safe Area");
    Tap("Console/Button Safe Area");
    WaitUntilGone("Dev Safe Area");
    Tap("Console/Button Vibration");
    WaitForText("Unavailable");
    Back();
    Back();
    WaitUntilGone("Console");

    // Each button is paired with a text that its panel shows once its contents are there.
    const std::pair<const char*, const char*> panels[] = {
        {"Button Thumbnails", "No problem"}, {"Button Hidden Objects", "Stage\nList"},
        {"Button Lounge", "Badge"},          {"Button Meta Spins", "CLUB_ARENA"},
        {"Button Scratchers", "SYMBOL_1"},   {"Button Settings", "Network"},
        {"Button System", "Device id"},      {"Button Report", "Submit"}};
    for (const auto& [button, text] : panels) {
        OpenPanel(button);
        WaitForText(text);
        // Drops the "Button " in front, so that the stop is called "Lounge" or "System".
        Stop(std::string(button).substr(7));
        if (Find("Tab Covers")) {
            Tap("Tab Covers");
            WaitForText("COVER_1");
            Stop("Covers");
        }
        Back();
        WaitUntilGone("Popup Manager/Area/Button Close");
    }
}

TEST_F(DevelopersTour, SeesWhatADesignerChanges) {
    ServeDevelopers();
    // The campaign is switched off and the message a draft, yet the panel has to show it: that is
    // how it's looked at before players see it.
    Amend("campaigns", R"({"isOn": false, "messages": [{"message": {"id": 7, "name": "a draft", "type": "POPUP",
        "componentList": [{"type": "TEXT", "posX": 450, "posY": 200, "data": {"text": "FIRST DRAFT"}}]}}]})");
    Start();
    OpenPanel("Button Components");
    Tap("Dev Input");
    Type("draft");
    Tap("Dev Button Cell");
    WaitForText("FIRST DRAFT");
    Stop("message");
    // The old list is taken out before the new one is given. The preview stays open meanwhile and
    // has to change by itself.
    Amend("campaigns", R"({"messages": null})");
    Amend("campaigns", R"({"messages": [{"message": {"id": 7, "name": "a draft", "type": "POPUP",
        "componentList": [{"type": "TEXT", "posX": 450, "posY": 200, "data": {"text": "SECOND DRAFT"}}]}}]})");
    WaitForText("SECOND DRAFT");
    Back();
    for (const auto& [name, text] : {std::pair{"banner golden", "WELCOME!"}, {"notice DID", "DID YOU KNOW?"}}) {
        Tap("Dev Input");
        // Clears what was typed before. Twenty are enough for these names, the longest of which
        // has 13 letters; a longer one needs more.
        for (int i = 0; i < 20; ++i) Press(Key::Backspace);
        Type(name);
        Tap("Dev Button Cell");
        WaitUntil(text, [&] { return Text("Component Preview").find(text) != std::string::npos; });
        Stop(name);
        Back();
        WaitUntilGone("Component Preview");
    }
}

TEST_F(DevelopersTour, PicksAStageThatIsStillLocked) {
    ServeDevelopers();
    Amend("hidden_objects", R"({"isOn": true})");
    Prepare([](Local::Call& call) { call.player.me.level = 5; });
    Start();
    OpenPanel("Button Hidden Objects");
    Tap("Button Open Stage List");
    // The player hasn't been in the feature yet, so there are no stages to choose from. The steps
    // below enter it once and come back.
    WaitForText("Enter hog first.");
    Back();
    Back();
    Tap("Hidden Objects Event Button");
    WaitForText("You are here at last!");
    for (int line = 0; line < 3; ++line) Tap("Hidden Objects Story/Tap Anywhere");
    WaitForText("Each search costs a few finders");
    Back();
    OpenPanel("Button Hidden Objects");
    Tap("Button Open Stage List");
    WaitForText("Select Stage");
    Stop("stages");
    Tap("Dev Input");
    Type("harbour 3");
    Tap("Dev Button Cell");
    WaitForText("TAP TO START");
    Stop("stage");
    // The check runs at the server on the player's own data: opening a locked stage from the panel
    // must not be recorded there.
    Prepare([](Local::Call& call) {
        EXPECT_TRUE(call.player.Document("hiddenUniverse/allOpen").IsNull()) << "the player's map is as it was";
    });
}

// Without a coin that has been dropped.
TEST_F(DevelopersTour, PushesThePrizesOfThePusherOverItsEdge) {
    ServeDevelopers();
    Start();
    Enter("pusher");
    NextRound(R"({"feature": 0})");
    Tap("In Game/Button Spin");
    WaitForText("TAP THE TABLE TO DROP COINS");
    // Gives the table time to settle, so that prizes still falling from the spin don't count as
    // pushed.
    Run(2);
    const std::string before = Text("Prizes/Credit");  // one may have fallen by itself
    OpenPanel("Button Machines");
    WaitForText("All prizes to the edge");
    Tap("Dev Input");
    Type("all prizes");
    Tap("Dev Button Cell");
    WaitUntil("prizes", [&] { return Text("Prizes/Credit") != before; }, 5);
}

// Some wait for a choice, or for coins to drop.
TEST_F(DevelopersTour, TestsMachinesByItself) {
    ServeDevelopers();
    for (const std::string title : {"ember", "pusher"}) {
        // Each machine is tested in a client started anew, so that the first one's report can't be
        // taken for the second's.
        Start();
        OpenPanel("Button Machines");
        Tap("Dev Input");
        Type(title);
        Tap("Dev Button Cell");
        WaitForText("Test it all");
        Tap("Dev Input");
        Type("test it");
        Tap("Dev Button Cell");
        WaitUntil("its report", [&] { return Text().find(title + ": ") != std::string::npos; }, 6000);
        // The whole text of the screen is given when this fails, as it holds the report with the
        // problems found.
        EXPECT_NE(Text().find("no problem"), std::string::npos) << Text();
        Stop(title);
    }
}

TEST_F(DevelopersTour, FilesReportsOnlyWhereATrackerIsNamed) {
    ServeDevelopers();
    Start();
    int status = 201;
    std::string answer = R"({"data": {"id": 42}})";
    // The handler holds both variables by reference, so the test changes what the tracker says by
    // assigning to them.
    HttpServer tracker(
        [&](const HttpServer::Request&) { return HttpServer::Answer{.status = status, .body = answer}; });
    const BugReport report{"It's wrong", "Look", Json::Object{{"level", 3}}, "PNG", "Client"};
    Json settings = Json::Object{{"url", tracker.GetUrl("/api/1.0")},
                                 {"workspace", 5},
                                 {"projects", Json::Object{{"Server", 6}, {"Client", 7}}}};

    EXPECT_NE(File(report, {}), "");
    EXPECT_NE(File(report, settings), "") << "without a token";
    // Without an address or a token nothing may even be tried: the problem is found before a
    // request goes out.
    EXPECT_TRUE(tracker.GetRequests().empty());

    settings.Set("token", "secret");
    EXPECT_EQ(File(report, settings), "");
    const auto requests = tracker.GetRequests();
    // The task comes first, because its id, 42, is part of the address for the two attachments:
    // the details and the picture.
    ASSERT_EQ(requests.size(), 3);
    EXPECT_EQ(requests[0].target, "/api/1.0/tasks");
    EXPECT_EQ(requests[0].headers.at("authorization"), "Bearer secret");
    EXPECT_NE(requests[0].body.find(R"("projects":[7])"), std::string::npos);
    EXPECT_EQ(requests[1].target, "/api/1.0/tasks/42/attachments");
    EXPECT_NE(requests[1].body.find("details.json"), std::string::npos);
    EXPECT_NE(requests[2].body.find("image/png"), std::string::npos);

    // Three ways to fail: a refusal whose body looks fine, an answer without an id, and one that
    // can't be read. Each has to be told as a problem.
    for (const auto& [code, body] : {std::pair{403, R"({"data": {"id": 42}})"}, {200, "{}"}, {200, "no JSON"}}) {
        status = code;
        answer = body;
        EXPECT_NE(File(report, settings), "") << body;
    }
    // The 3 requests from before and one for each failed try make 6; an attachment sent in spite
    // of a failure would raise the number.
    EXPECT_EQ(tracker.GetRequests().size(), 6) << "nothing is attached to no task";
}

}

/*
 * Plays through the game with a small HTTP server taking the events, then checks which of them
 * arrived and how often. Begin puts the address of that server into the login answer, so a test
 * calls it before it plays. From then on requests pile up in the stream: ExpectHeard counts them
 * from the start of the test, while TakeContexts reads on from where it last stopped, which lets
 * one visit be told from the next. The last test does without the stream and follows a purchase
 * that stays pending until the player closes the wait.
 */
#include <nlohmann/json.hpp>

#include "HttpServer.h"
#include "blackboard/BlackboardTree.h"
#include "device/Phone.h"
#include "graph/BlackboardHolder.h"
#include "graph/tasks/ActionTask.h"
#include "local/features/Levels.h"
#include "tours/Tour.h"

namespace Korvane {

namespace {

// What it has been sent, by the names of the events.
struct Stream {
    HttpServer server{[](const HttpServer::Request&) { return HttpServer::Answer(); }};

    // Each body is an array of which only the first event is counted. A body without one, or
    // without an "event_id", throws and fails the test.
    std::map<std::string, int> Count() {
        std::map<std::string, int> heard;
        for (const HttpServer::Request& request : server.GetRequests())
            ++heard[nlohmann::json::parse(request.body).at(0).at("event_id")];
        return heard;
    }
    // The contexts of what has come since the last call. Of popups each has one of its own.
    std::set<std::string> TakeContexts() {
        std::set<std::string> contexts;
        const auto requests = server.GetRequests();
        // The index outlives the call, so a request is looked at once: after 5 requests and then 3
        // more, the second call reads only those 3.
        for (; taken < requests.size(); ++taken) {
            const nlohmann::json event = nlohmann::json::parse(requests[taken].body).at(0);
            if (event.contains("context_id") && event.at("event_id") != "client_popup")
                contexts.insert(event.at("context_id").dump());
        }
        return contexts;
    }

private:
    size_t taken = 0;
};

}

struct ReportsTour : Tour {
    Stream stream;

    void Begin() {
        // Doubled braces are literal ones for fmt; {0} is the common prefix of the keys and {1}
        // the address of the server. It must be in place before Start, since the login answer
        // carries it.
        Amend("stream", fmt::format(R"({{"answers": {{"LoginResponse": {{"values": {{"misc": {{
        "{0}AWS_ACCESS_KEY": "who", "{0}AWS_SECRET_KEY": "secret", "{0}AWS_HOST": "{1}", "{0}APP_NAME": "app",
        "{0}ENV": "live"}}}}}}}}}})",
                                    "CLIENT_ANALYTIC_EVENT_SENDER_", stream.server.GetUrl()));
        Start();
    }
    void ExpectHeard(std::initializer_list<std::pair<const char*, int>> expected) {
        Run(1);
        // Not const, because operator[] adds a 0 for an event that never came. That is how an
        // expected count of 0 can be checked.
        std::map<std::string, int> heard = stream.Count();
        for (const auto& [event, times] : expected) EXPECT_EQ(heard[event], times) << event;
    }
};

TEST_F(ReportsTour, ReportsToTheStreamThatTheServerNames) {
    Begin();
    Enter("golden");
    Spin();
    Leave();
    Enter("keno");
    for (const char* const pick : {"Spot 7", "Button Erase", "Button Quick Pick"}) Tap(pick);
    Spin();
    ExpectHeard({{"client_login", 1},
                 {"client_device_info", 1},
                 {"client_lobby", 2},
                 {"client_slot_enter", 2},
                 {"client_spin", 2},
                 {"client_pick", 3},
                 {"client_fps", 3}});
}

TEST_F(ReportsTour, TellsOfTheWayToAnAccountAndOfWhatOpens) {
    Begin();
    Tap("Button Lobby Inbox");
    Tap("Inbox/Button Close");
    Tap("Navigation Pot Of Gold");
    Tap("Pot Of Gold/Button Close");
    Tap("Navigation Profile");
    Tap("Profile Popup/Button VIP Join Big");
    Tap("Account Join/Button Email Join");
    WaitFor("Email Join/Button Submit");
    ExpectHeard({{"client_inbox_enter", 1},
                 {"client_pot_of_gold", 1},
                 {"client_click_profile_page", 1},
                 {"client_click_profile_other", 0},
                 {"client_click_email_popup", 1},
                 {"client_vip_club_funnel", 2}});
}

// From the click on its button to what is bought there.
TEST_F(ReportsTour, TiesAVisitItsPopupsAndItsPurchasesTogether) {
    Amend("vip_lounge", R"({"isOn": true})");
    Amend("gem_jackpot",
          R"({"events": [{"hours": 4, "info": {"id": 302, "type": "GEM_JACKPOT", "constraints": {}}}]})");
    Prepare([](Local::Call& call) {
        Local::SetLevel(call, 5);
        call.player.Number("badBeat/thanked") = 1;  // for a first purchase
    });
    Begin();
    std::set<std::string> visits;
    // A visit must have exactly one context. Since visits is a set, a context used again by a
    // later visit would leave it too small for the count at the end.
    const auto endVisit = [&] {
        Run(1);
        const std::set<std::string> contexts = stream.TakeContexts();
        EXPECT_EQ(contexts.size(), 1) << testing::PrintToString(contexts);
        visits.insert(contexts.begin(), contexts.end());
    };
    // Drops the contexts of what happened between visits, which would otherwise be counted to the
    // next one.
    const auto forget = [&] {
        Run(1);
        stream.TakeContexts();
    };
    for (const char* const pack : {"Days 1", "Days 2"}) {
        forget();
        Tap("VIP Lounge Event Button");
        WaitFor("VIP Lounge/Button Earning Point");
        Run(2);
        // Only the first pass finds visits empty, so the guide is closed once.
        if (visits.empty()) Back();  // the guide
        Tap("VIP Lounge/Button Earning Point");
        WaitForText("Reach a level");
        Back();
        Tap("VIP Lounge/Button Spin Reward");
        Tap(std::string(pack) + "/Button Buy");
        Tap("Button Yes");
        Tap("VIP Lounge Days Bought/Button Collect");
        endVisit();
        BackOut();
    }
    Enter("golden");
    constexpr const char* ICON = "Gem Jackpot Event Button In Game";
    // The comma makes the check false after trying to open the group, so the wait ends only when
    // the icon itself can be tapped.
    WaitUntil("all icons", [&] { return CanTap(ICON) || (TryTap("Meta Icon Group/Open Button"), false); });
    forget();
    Tap(ICON);
    Tap("Popup Information/Button Close");
    endVisit();
    // Two visits to the lounge and one to the jackpot.
    EXPECT_EQ(visits.size(), 3);
    ExpectHeard({{"client_vip_lounge_enter", 2},
                 {"client_vip_lounge_point_popup", 2},
                 {"client_item_acquired", 2},
                 {"client_click_meta_collection", 2},
                 {"client_click_gem_jackpot_icon", 1}});
}

TEST_F(Tour, GivesUpWaitingForAPendingPurchase) {
    Start();
    Phone phone;
    auto& shop = SceneObject::Create("Shop").Add<BlackboardHolder>();
    BlackboardUtils::GetOrCreateBlackboard(&shop.GetBlackboard(), "product")->SetValue("id", 7);
    Owned<ActionTask> task;
    Content content("tour");
    // The "type" in the JSON picks the task to build, and "productBBValue" names the blackboard
    // filled above with id 7.
    TypeOf<Owned<ActionTask>>().Read(&task, Json::Parse(R"({"type": "PurchaseComplete", "productBBValue": "product"})"),
                                     content);
    task->Execute(&shop, &shop.GetBlackboard());

    NativeSide::Answer("Device", "OnPurchaseManagerCallback", "Pending");
    WaitForText("payment..");
    Stop("pending");
    Tap("Popup Wait Pending Purchase/Button Close");
    WaitUntilGone("Popup Wait Pending Purchase");
    // The task is executed a second time to ask how it ended. It reports success though nothing
    // was bought; only the error code tells of the cancelling.
    EXPECT_EQ(task->Execute(&shop, &shop.GetBlackboard()), Status::Success);
    EXPECT_EQ(Get<std::string>("/me/purchaseErrorCode"), "Pending wait. CUSTOM_USER_CANCEL");
}

}

#include <nlohmann/json.hpp>

#include "HttpServer.h"
#include "blackboard/BlackboardTree.h"
#include "device/Phone.h"
#include "graph/BlackboardHolder.h"
#include "graph/tasks/ActionTask.h"
#include "tours/Tour.h"

namespace Korvane {

TEST_F(Tour, ReportsToTheStreamThatTheServerNames) {
    HttpServer stream([](const HttpServer::Request&) { return HttpServer::Answer(); });
    Amend("stream", fmt::format(R"({{"answers": {{"LoginResponse": {{"values": {{"misc": {{
        "{0}AWS_ACCESS_KEY": "who", "{0}AWS_SECRET_KEY": "secret", "{0}AWS_HOST": "{1}", "{0}APP_NAME": "app",
        "{0}ENV": "live"}}}}}}}}}})",
                                "CLIENT_ANALYTIC_EVENT_SENDER_", stream.GetUrl()));
    Start();
    Enter("golden");
    Spin();
    Leave();
    Enter("keno");
    for (const char* const pick : {"Spot 7", "Button Erase", "Button Quick Pick"}) Tap(pick);
    Spin();
    Run(1);

    std::map<std::string, int> heard;
    for (const HttpServer::Request& request : stream.GetRequests())
        ++heard[nlohmann::json::parse(request.body).at(0).at("event_id")];
    const std::pair<const char*, int> EXPECTED[] = {
        {"client_login", 1}, {"client_device_info", 1}, {"client_lobby", 2}, {"client_slot_enter", 2},
        {"client_spin", 2},  {"client_pick", 3},        {"client_fps", 3}};
    for (const auto& [event, times] : EXPECTED) EXPECT_EQ(heard[event], times) << event;
}

TEST_F(Tour, GivesUpWaitingForAPendingPurchase) {
    Start();
    Phone phone;
    auto& shop = SceneObject::Create("Shop").Add<BlackboardHolder>();
    BlackboardUtils::GetOrCreateBlackboard(&shop.GetBlackboard(), "product")->SetValue("id", 7);
    Owned<ActionTask> task;
    Content content("tour");
    TypeOf<Owned<ActionTask>>().Read(&task, Json::Parse(R"({"type": "PurchaseComplete", "productBBValue": "product"})"),
                                     content);
    task->Execute(&shop, &shop.GetBlackboard());

    NativeSide::Answer("Device", "OnPurchaseManagerCallback", "Pending");
    WaitForText("payment..");
    Stop("pending");
    Tap("Popup Wait Pending Purchase/Button Close");
    WaitUntilGone("Popup Wait Pending Purchase");
    EXPECT_EQ(task->Execute(&shop, &shop.GetBlackboard()), Status::Success);
    EXPECT_EQ(Get<std::string>("/me/purchaseErrorCode"), "Pending wait. CUSTOM_USER_CANCEL");
}

}

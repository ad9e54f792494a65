/*
 * Runs analytics tasks by name on hand-filled boards and compares the events they send, as text.
 * The fixture installs a sink that appends an event's name and its columns as JSON to one string.
 * Sends runs a task, and Take hands that string over and empties it, so a check sees what was sent
 * since the last take. Events left untaken turn up in the next check.
 */
#include "TestFolders.h"
#include "analytics/BiEventUtils.h"
#include "analytics/V3Analytics.h"
#include "engine/files/Preferences.h"
#include "tasks/MetaTasksFixture.h"
#include "wire/enums/Inbox.h"
#include "wire/enums/Reward.h"
#include "wire/enums/Shop.h"

using namespace Korvane;
using namespace Korvane::ClientModels;

namespace {

struct EventTasksTest : TestFolders, Test::MetaTasksFixture {
    // Notes each event with its own columns.
    struct Sink : V3Analytics {
        explicit Sink(std::string& sent) : sent(sent) {}
        void CustomEvent(const std::string& name, const Columns& columns) override {
            // Taken out before the text is made, so that no expectation here has to list it.
            columns.Remove("level_multiplier");
            sent += name + BiEventUtils::ToJson(columns);
        }
        std::string& sent;
    };

    EventTasksTest() { Analytics::InitializeAnalytics(std::make_unique<Sink>(sent)); }
    // This body runs before the members are destroyed, so the sink, which refers to sent, is
    // replaced while that string still exists.
    ~EventTasksTest() override { Analytics::InitializeAnalytics(nullptr); }

    // What a task sends, with ' for ".
    std::string Sends(std::string_view name, std::string fields = "") {
        std::ranges::replace(fields, '\'', '"');
        // The outcome of the task, such as failed, comes before its events. Since + takes sent by
        // reference, its value is read after Run has returned, and the events of this run are in
        // it.
        sent = Run(name, fields) + sent;
        return Take();
    }
    std::string Take() {
        // A quote escaped within a value changes too: \" comes out as \', as in the list of
        // invited ids below.
        std::ranges::replace(sent, '"', '\'');
        return std::exchange(sent, "");
    }

    std::string sent;
};

TEST_F(EventTasksTest, NoneCrashesOrWaitsForWhatTheStateLacks) {
    int count = 0;
    for (const Class* const type : Class::All()) {
        if (!type->name.starts_with("Korvane.Tasks.Actions.BI.") || type->name.ends_with("EventSender")) continue;
        ++count;
        // These kinds have to fail when run without fields: an empty outcome from one of them
        // breaks the test just as a failure of another type does.
        const bool mayFail = type->name.ends_with("privacy_policy") || type->name.ends_with("iam_click") ||
                             type->name.find("redeem_free") != std::string::npos;
        EXPECT_EQ(Run(type->name), mayFail ? "failed" : "") << type->name;
    }
    // Guards the loop itself: if the prefix matched nothing, the checks above would pass without
    // having run a task.
    EXPECT_GT(count, 100);
}

TEST_F(EventTasksTest, ColumnsComeFromTheGraph) {
    Fill(&board, {{"friends", List<std::string>{"u1", "u2"}}});
    // A row is a task, its fields and the text expected. Keys and data are paired by position, and
    // unset data gives null; with two keys but one datum the pairs are dropped and energy alone is
    // left. The number 1 stands for club_member, and the list of friends becomes JSON text inside
    // one column.
    const char* const cases[][3] = {
        {"BI_common", "'eventName': 'e', 'dataKeyList': ['a', 'b'], 'dataObjectList': ['1', {'$': 'unset'}]",
         "e{'a':'1','b':null}"},
        {"BI_common_energy", "'eventName': 'e', 'dataKeyList': ['a', 'b'], 'dataObjectList': ['1'], 'energy': 5",
         "e{'energy':5}"},
        {"BI_client_age_gate", "'age': 30, 'BI_client_age_gate.type': 'trigger'",
         "client_age_gate{'age':null,'type':'trigger','age_limit':0}"},
        {"BI_tutorial", "'tutorialType': 'LEVEL_UP', 'BI_tutorial.type': 'CLOSE'",
         "client_tutorial_progress{'tutorial_type':'level_up','type':'close'}"},
        {"BI_client_click_club_newsfeed_filter", "'filterType': 'EPICS'",
         "client_click_club_newsfeed_filter{'type':'rewards'}"},
        {"BI_client_invite", "'invitableList': 'friends', 'BI_client_invite.type': 1",
         R"(client_invite{'type':'club_member','target_user_id':'[\'u1\',\'u2\']','slot_enter_context_id':null})"},
    };
    for (const auto& [name, fields, expected] : cases) EXPECT_EQ(Sends(name, fields), expected);
}

TEST_F(EventTasksTest, AContextIdIsMadeOnceAndKept) {
    board.SetValue("id", "");
    const std::string first = Sends("BI_client_loading_funnel", "'contextID': {'$': 'id'}");
    // The task has written the id it made back to the bound variable, which held an empty text;
    // that is why the second run sends the same event again.
    EXPECT_EQ(Show({"id"}).size(), 36u);
    EXPECT_NE(first.find(Show({"id"})), first.npos);
    EXPECT_EQ(Sends("BI_client_loading_funnel", "'contextID': {'$': 'id'}"), first);
}

TEST_F(EventTasksTest, AMachineReportsItsSpins) {
    Child(&content, "game", {{"gameId", 7}});
    Blackboard* const turn = Child(&content, "turn", {{"totalBetCredit", int64_t{5000}}});
    // The response says 100 spins and the event 99, while the 2 bonus spins left become 3: both
    // are told as they stood before this spin.
    Child(Child(Child(turn, "spin"), "response"), "userSyncInfo", {{"totalSpinCount", 100}});
    // The count of bonus spins is looked up by the bet, so the key 5000 has to equal
    // totalBetCredit.
    Fill(&content, {{"spinType", SpinType::BonusSpin}, {"bonusSpinCountPerBet", Dictionary<int64_t, int>{{5000, 2}}}});
    EXPECT_EQ(Sends("BI_spin"),
              "client_spin{'game_id':7,'bet_zone_id':'free','bet':5000,'win':0,'total_spin_count':99,"
              "'is_freespin':false,'is_auto_spin':false,'type':'bonus_spin','is_early_access':false,"
              "'remain_bonus_spin_count':3}");

    // Spins are counted per login and told when the count is in this list. The first run makes 1
    // and is silent, the second makes 2 and is sent. Without a new count at login 2, the last two
    // runs would be 3 and 4 and send nothing.
    Set("/values/misc/FUNNEL_SPIN_COUNT_LIST", List<int>{2});
    for (const int login : {1, 2}) {
        Set("/me/loginCount", login);
        EXPECT_EQ(Sends("BI_spin_funnel"), "");
        EXPECT_EQ(Sends("BI_spin_funnel"), "client_spin_funnel{'game_id':7,'bet_zone_id':'free','spin_count':2}");
    }

    Child(&board, "product", {{"id", 12}});
    // Given a product, the task keeps it and sends nothing. The next run without one sends it and
    // forgets it, so the third is silent.
    EXPECT_EQ(Sends("BI_buyin", "'product': 'product'"), "");
    EXPECT_EQ(Sends("BI_buyin"), "client_buyin{'game_id':7,'bet_zone_id':'free','product_id':12}");
    EXPECT_EQ(Sends("BI_buyin"), "");
}

TEST_F(EventTasksTest, APurchaseIsToldByItsFirstItem) {
    // Prices are told in hundredths: 4.99 becomes 499 and 0.1 becomes 10. The numerator 250 below
    // is likewise told as 2.5.
    Child(&board, "product", {{"id", 3}, {"price", 4.99}, {"originalPrice", 0.1}});
    Blackboard* const item = Append(
        Child(&main, "purchaseResponse", {{"purchaseCount", 2}}), "itemUseResultList",
        {{"itemType", ItemType::CREDIT}, {"earnCredit", int64_t{9}}, {"eventMultiplierNumerator", int64_t{250}}});
    EXPECT_EQ(
        Sends("BI_client_purchase"),
        "client_purchase{'event_multiplier':2.5,'type':'coin','iam_id':0,'iam_trigger_type':'','is_iam_action':false,"
        "'product_id':3,'price':499,'original_price':10,'nth_purchase':2,'distance_from_last_purchase':0,"
        "'is_multiplier_event_personal':false,'is_sale_event_personal':false,'purchased_coin':9,'shop_event_flag':"
        "false}");
    // The type of the item decides the name of the event, and for a tier boost there is none.
    item->SetValue("itemType", ItemType::DAILY_BOOST);
    EXPECT_TRUE(Sends("BI_client_purchase").starts_with("client_daily_boost"));
    item->SetValue("itemType", ItemType::TIER_BOOST);
    EXPECT_EQ(Sends("BI_client_purchase"), "");

    // The stored origin is used up by one event, so the second falls back to default.
    Preferences::Current().SetText("SHOP_OPENED_FROM_TYPE", "lobby");
    EXPECT_TRUE(Sends("BI_client_store_opened").ends_with("'open_type':'lobby'}"));
    EXPECT_TRUE(Sends("BI_client_store_opened").ends_with("'open_type':'default'}"));
}

TEST_F(EventTasksTest, AGiftIsToldAsPromisedOrAsCollected) {
    Blackboard* const item = Child(&board, "inboxInfo", {{"id", int64_t{17}}, {"couponCode", "C"}});
    // The answer is found under ID_ and the id of the inbox item, here 17.
    Blackboard* const response = Child(Child(&main, "inboxResponse"), "ID_17",
                                       {{"inboxType", InboxTypes::REWARD},
                                        {"rewardType", RewardType::GAME_SPIN},
                                        {"gameId", 1},
                                        {"addedSpinCount", 2},
                                        {"totalSpinCount", 3}});
    EXPECT_EQ(Sends("BI_Inbox_Accept", "'rewardCauseType': 'DAILY_DELIVERY'"),
              "client_gift_game_spin{'type':'daily_delivery_game_spin','bet_zone_id':'free','action_type':'collect','"
              "game_id':1,"
              "'bet':0,'added_spin_count':2,'total_spin_count':3}");
    // A gift sent on to the inbox is told as a trigger, from what rewardInfo promises: game 4 and
    // 5 spins instead of the collected 1 and 2, and no total.
    Child(Fill(response, {{"isSentToInbox", true}}), "rewardInfo", {{"gameId", 4}, {"spinCount", 5}});
    EXPECT_EQ(Sends("BI_Inbox_Accept", "'rewardCauseType': 'GM_GIFT'"),
              "client_gift_game_spin{'type':'gm_gift','bet_zone_id':'free','action_type':'trigger','game_id':4,'bet':0,"
              "'added_spin_count':5}");
    Fill(response, {{"rewardType", RewardType::GEM}, {"gem", int64_t{50}}});
    EXPECT_EQ(Sends("BI_Inbox_Accept", "'rewardCauseType': 'GM_GIFT'"), "");
    // Called directly, so Take fetches the event. The same gems that sent nothing as a gift are
    // told when a coupon is their cause.
    BiEventUtils::BiEventInboxAccept(item, RewardCauseType::COUPON);
    EXPECT_EQ(Take(), "client_coupon_collect{'coupon_id':'C','type_of_reward':'GEM','amount_of_reward':50}");
}

TEST_F(EventTasksTest, ANoticeWithThePlayersOwnTimerBeginsWhereThatDid) {
    Blackboard* const notice = Child(&board, "notice", {{"startTimestamp", int64_t{1}}, {"endTimestamp", int64_t{9}}});
    Blackboard* const constraints = Child(notice, "constraints", {{"useUserTimer", true}, {"userTimer", 60}});
    // The timer of 60 counts minutes back from this end: 7,200,000 - 60 * 60,000 = 3,600,000,
    // which replaces the notice's own start of 1.
    board.SetValue("end", int64_t{7'200'000});
    const char* const fields = "'noticeInfoValue': 'notice', 'endTimestamp': {'$': 'end'}";
    EXPECT_TRUE(Sends("BI_client_notice", fields).ends_with("'start_timestamp':3600000,'end_timestamp':7200000}"));
    constraints->SetValue("useUserTimer", false);
    Sends("BI_client_notice", fields);
    // The start worked out in the first run has stayed on the notice, and without the timer the
    // notice's own end, 9, has been written to the bound variable.
    EXPECT_EQ(Show({"notice/startTimestamp", "end"}), "3600000 9");
}

TEST_F(EventTasksTest, OfAReferrerTheFirstWholePairCounts) {
    // The second utm_source loses to the first, gclid has no value, utm_term has two equals signs,
    // and utm_contents is not a known name, so a alone remains.
    BiEventUtils::SendClientInstall("utm_source=a&utm_source=b&gclid&utm_term=x=y&utm_contents=z");
    EXPECT_EQ(Take(),
              "client_install{'utm_source':'a','utm_medium':null,'utm_term':null,'utm_content':null,"
              "'utm_campaign':null,'gclid':null}");
}

}

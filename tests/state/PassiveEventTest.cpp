/*
 * Drives the event manager through server answers, direct calls and a held clock, and checks which
 * events it keeps and what it tells through "OnPassiveEvent". The first test takes the long way: a
 * ping answer lists event ids, the manager asks the server for them, and the event answer fills
 * it. The other two hand their lists straight to the manager. Time moves just when a test sets the
 * clock, so running frames alone ends no event.
 */
#include "blackboard/BlackboardTree.h"
#include "core/HeardEvents.h"
#include "engine/text/Date.h"
#include "net/KorvaneClientAPI.h"
#include "net/ServerFixture.h"
#include "state/PassiveEventManager.h"
#include "state/rules/TimeUtils.h"
#include "wire/enums/Lobby.h"
#include "wire/messages/Event.h"
#include "wire/messages/Session.h"

using namespace Korvane;
using namespace Korvane::ClientModels;

namespace {

// With a denominator of 100, a numerator of 150 reads as 50 percent extra, and 100 is the neutral
// value that an event without a multiplier gives.
struct PassiveEventTest : Test::ServerTest {
    PassiveEventTest() {
        Blackboard* const misc =
            BlackboardUtils::GetOrCreateBlackboard(BlackboardUtils::GetOrCreateBlackboard(&main, "values"), "misc");
        BlackboardUtils::SetOrCreateValue(misc, "GLOBAL_DENOMINATOR", int64_t{100});
    }
    static EventInfo MakeEvent(int id, EventInfoType type, int64_t end, AnyMessage constraints) {
        EventInfo event;
        event.id = id;
        event.type = type;
        // An end of 0 stands for an event without an end.
        event.endTimestamp = end;
        event.constraints = std::move(constraints);
        return event;
    }

    const int64_t now = 1'800'000'000'000;
    HeldClock clock{now};
    // Members are built in the order of declaration, so the clock already stands at now when the
    // manager is created.
    PassiveEventManager& manager = SceneObject::Create("Events").Add<PassiveEventManager>();
    ::Test::HeardEvents told{"OnPassiveEvent"};
};

}

TEST_F(PassiveEventTest, AsksForWhatIsNewAndForgetsWhatIsOver) {
    EventDataExpMultiply exp;
    exp.multiplierNumerator = 150;
    EventDataCoinBonusSale sale;
    sale.gameId = 7;
    sale.saleNumerator = 80;
    EventResponse response;
    response.error = Error::OK;
    response.common = CommonResponse();
    response.common->ongoingEventTimestamp = 5;
    response.ongoingEventList.push_back(MakeEvent(1, EventInfoType::EXP_MULTIPLY, now + 1000, exp));
    response.ongoingEventList.push_back(MakeEvent(2, EventInfoType::COIN_BONUS_SALE, 0, sale));
    response.ongoingEventList.push_back(MakeEvent(3, EventInfoType::EXP_MULTIPLY, now + 1000, exp));
    // Both answers are laid out before the ping, because the ping itself sets off the event
    // request while the frames run.
    Answer("/api/v0/main/event", {200, response.Serialize()});

    SimpleResponse lobby;
    lobby.error = Error::OK;
    lobby.common = CommonResponse();
    lobby.common->ongoingEventTimestamp = 5;
    lobby.common->ongoingEventIdList = {1, 2};
    Answer("/api/v0/main/ping", {200, lobby.Serialize()});
    KorvaneClientAPI::Ping({});
    ASSERT_TRUE(RunFramesUntil(world, [&] { return !told.IsEmpty(); }));
    EXPECT_EQ(told.Take(), "StartPassive;StartPassive;") << "the third one wasn't listed";
    EXPECT_EQ(EventRequest::Deserialize(server.GetRequests().back().body).eventIdList.size(), 2u);

    const EventRef event = PassiveEventManager::GetActiveEventInfo(EventInfoType::EXP_MULTIPLY);
    ASSERT_TRUE(event);
    EXPECT_EQ(PassiveEventManager::GetEventInfoMultiplierNumerator(event), 150);
    EXPECT_EQ(PassiveEventManager::GetEventInfoViewAddPercent(event), 50);
    EXPECT_EQ(PassiveEventManager::GetCoinBonusEventInfo(7)->id, 2);
    EXPECT_FALSE(PassiveEventManager::GetBonusEventInfo(7));
    EXPECT_EQ(PassiveEventManager::GetActiveEventID(EventInfoType::COIN_BONUS_SALE), 2);
    // The end is exclusive: at exactly now + 1000 the event is over. The reference taken while it
    // ran now yields the neutral 100 as well.
    clock.Set(now + 1000);
    EXPECT_FALSE(PassiveEventManager::GetActiveEventInfo(EventInfoType::EXP_MULTIPLY, true)) << "over, yet listed";
    EXPECT_EQ(PassiveEventManager::GetEventInfoMultiplierNumerator(event), 100);

    manager.UpdateEventIDList(5, {});
    EXPECT_EQ(told.Take(), "") << "no newer than what is known";
    // Time 6 is newer than 5, so this empty list counts and both events drop out, one notice for
    // each. With true as the last argument, the ended event 1 can be found again now that it is
    // unlisted.
    manager.UpdateEventIDList(6, {});
    EXPECT_EQ(told.Take(), "RefreshPassive;RefreshPassive;");
    EXPECT_EQ(PassiveEventManager::GetActiveEventInfo(EventInfoType::EXP_MULTIPLY, true)->id, 1);
    EXPECT_FALSE(PassiveEventManager::GetEventInfoFromID(2, true)) << "one without an end is forgotten";
    // Event 1 ended at now + 1000, so this is a day and one second past its end, and the next
    // update lets go of it.
    clock.Set(now + 2000 + TimeUtils::ONE_DAY_MS);
    manager.UpdateEventIDList(7, {});
    EXPECT_FALSE(PassiveEventManager::GetEventInfoFromID(1, true));
}

TEST_F(PassiveEventTest, TellsOfAnEndAtItsMoment) {
    MessageList<EventInfo> events;
    events.push_back(MakeEvent(4, EventInfoType::EXP_MULTIPLY, now + 500, {}));
    events.push_back(MakeEvent(5, EventInfoType::EXP_MULTIPLY, 0, {}));
    manager.AddEventInfoList(9, events);
    // Throws away what adding the events has told, so that the checks below see just the end.
    told.Take();
    clock.Set(now + 499);
    // Ninety frames make three seconds of frame time, yet the held clock stays one millisecond
    // short of the end.
    for (int frame = 0; frame < 90; ++frame) world.Frame(1 / 30.0f);
    EXPECT_EQ(told.Take(), "");
    clock.Set(now + 500);
    for (int frame = 0; frame < 2; ++frame) world.Frame(1 / 30.0f);
    EXPECT_EQ(told.Take(), "RefreshPassive;");
    EXPECT_EQ(PassiveEventManager::GetEventInfoFromID(4, true)->id, 4);
    for (int frame = 0; frame < 90; ++frame) world.Frame(1 / 30.0f);
    EXPECT_EQ(told.Take(), "") << "once";
}

TEST_F(PassiveEventTest, TakesAllThatTheLoginTells) {
    MessageList<EventInfo> events;
    events.push_back(MakeEvent(4, EventInfoType::GEM_SHOP_EVENT_MULTIPLY, 0, {}));
    manager.AddEventInfoList(9, events);
    EXPECT_EQ(PassiveEventManager::GetPassiveEvent(ShopType::GEM_WITH_CLUB_ARENA)->id, 4);
    EXPECT_FALSE(PassiveEventManager::GetPassiveEvent(ShopType::COIN));
    EXPECT_EQ(PassiveEventManager::GetEventInfoMultiplierNumerator(PassiveEventManager::GetEventInfoFromID(4)), 100);
    // A system reset drops even an event that has no end and is still running.
    MessageDispatcher::Dispatch("OnSystemEvent", {"SystemReset"});
    EXPECT_FALSE(PassiveEventManager::GetEventInfoFromID(4));
}

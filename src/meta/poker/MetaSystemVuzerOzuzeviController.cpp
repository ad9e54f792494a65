#include "net/KorvaneClientAPI.h"
#include "state/PassiveEventManager.h"
#include "state/PlayerRecord.h"
#include "state/metagames/PokerMasters.h"
#include "state/rules/TimeUtils.h"
#include "views/View.h"
#include "views/metagames/MetaGameDoor.h"
#include "views/metagames/PassiveMetaSystemInstance.h"
#include "wire/enums/Event.h"
#include "wire/messages/Common.h"
#include "wire/messages/Game.h"

namespace Korvane {

using namespace VuzerOzuzevi;

// Knows the poker event for as long as it is on, also when the player changes his club, and tells of each new match and
// of the last part of one. It leads there from anywhere else than the button, which may be hidden among others.
class MetaSystemVuzerOzuzeviController : public PassiveMetaSystemInstance {
    OBJECT(MetaSystemVuzerOzuzeviController)

    void OnFirstFrame() override {
        RegisterHandleEventType("OnMetaUIEvent");
        Register("OnMetaUIEvent", ENTER_POKER_MASTERS, Bind(this, &MetaSystemVuzerOzuzeviController::Enter));
        Watch();  // also for the next event, until that has an object of its own
    }
    Routine FinalizeMetaSystemCoroutine() override {
        if (!HasNextEvent()) Utils::SetEventStateEnded();
        co_return;
    }

private:
    void Enter() {
        MetaGameDoor::Find(MetaGameType::POKER_MASTERS)->Open(sceneObject, {{"enterType", std::string("toast")}});
    }

    static constexpr float MAIN_INFO_POLLING_INTERVAL = 30;

    static int GetRunningEvent() {
        return PassiveEventManager::GetActiveEventID(ClientModels::EventInfoType::POKER_MASTERS);
    }
    static bool HasInfo() {
        return Utils::IsEventActived() && Utils::EventID() == GetRunningEvent() && Utils::GetTotalMatchCount() > 0;
    }
    // The next one may have begun already, and be known.
    static bool HasNextEvent() { return GetRunningEvent() != 0 && HasInfo(); }
    static void TellButtons() { EventSender::SendGlobalMetaEvent({"OnRefreshMetaGame", 0, Utils::EventID()}); }

    static Routine AskForInfo() {
        co_await Ask(KorvaneClientAPI::RequestVuzerOzuzeviInfo, {},
                     {.unlisted = Unlisted::GoOn, .showsLoading = false, .apply = Utils::TakeInfo});
    }

    Routine Watch() {
        for (;;) co_await WatchOne();
    }

    Routine WatchOne() {
        while (!HasInfo()) {
            co_await AskForInfo();
            if (!HasInfo()) co_await RealSeconds(MAIN_INFO_POLLING_INTERVAL);
        }
        TellButtons();
        int day = Utils::CurrnetMatchDayBySchedule();
        int64_t clubId = BlackboardQueryUtils::GetMyClubId();
        bool isBoosted = false;
        while (TimeUtils::GetTimeStamp() < Utils::GetEventEndTimestamp()) {
            if (const int today = Utils::CurrnetMatchDayBySchedule(); std::exchange(day, today) != today) TellButtons();
            if (const bool before = std::exchange(isBoosted, Utils::IsPointBoosterEventEnabled()); isBoosted && !before)
                EventSender::SendGlobalMetaEvent({ON_START_POINT_BOOSTER});
            if (const int64_t now = BlackboardQueryUtils::GetMyClubId(); std::exchange(clubId, now) != now) {
                co_await AskForInfo();
                TellButtons();
            }
            co_await RealSeconds(1);
        }
        Utils::SetEventStateEnded();
    }
};
DESCRIBE(MetaSystemVuzerOzuzeviController, PassiveMetaSystemInstance)

}

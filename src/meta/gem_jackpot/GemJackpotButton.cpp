/*
 * Describes the way into the gem jackpot game and keeps its button up to date. The door gives the
 * sign and asks the server for entry; the answer is stored, the reels are published, and events
 * that it names but the client doesn't know are asked for before it is handed on. The button's
 * update starts a countdown that calls the same update again, and news of a grand jackpot makes it
 * ask for the amounts anew.
 */
#include "analytics/GameEvents.h"
#include "events/EventChannel.h"
#include "meta/gem_jackpot/GoldTower.h"
#include "meta/mini_slot/MiniSlot.h"
#include "net/KorvaneClientAPI.h"
#include "state/metagames/MetaGameUtils.h"
#include "views/metagames/MetaGameButton.h"
#include "views/timers/Countdown.h"
#include "wire/messages/Event.h"
#include "wire/messages/Game.h"

namespace Korvane {

namespace {

MetaGameSign DescribeTower() {
    // A free spin that is ready sets the badge and leaves nothing to count down to, hence the end
    // of 0.
    const bool isFree = GoldTower::IsFreeSpinReady();
    return {.end = isFree ? 0 : GoldTower::GetNextFreeSpin(),
            .badge = isFree,
            .gauge = 0,
            .lockedLevel = MetaGameUtils::GetLockedLevel()};
}

void EnterTower(const ClientModels::GemJackpotEnterResponse& answer) {
    GemJackpotUtils::Enter(answer);
    MiniSlot::PublishReelSets(GemJackpotUtils::GetReelSets());
}

// Events that have begun just now are only named by the answer, and count already.
Routine LearnEvents(ClientModels::Nested<ClientModels::CommonResponse> common) {
    List<int> unknown;
    // Only ids that the client can't look up are asked for; with none the request is saved.
    for (const int id : common->ongoingEventIdList)
        if (!PassiveEventManager::GetEventInfoFromID(id, true)) unknown.push_back(id);
    if (unknown.empty()) co_return;
    const auto take = [common](const ClientModels::EventResponse& answer) {
        if (const Ref events = PassiveEventManager::Instance())
            events->UpdateEventInfoList(common->ongoingEventTimestamp, answer.ongoingEventList);
    };
    co_await Ask(KorvaneClientAPI::PassiveEventInfo, {.eventIdList = unknown},
                 {.unlisted = Unlisted::GoOn, .showsLoading = false, .apply = take});
}

const MetaGameDoor GEM_JACKPOT{MetaGameType::GEM_JACKPOT,
                               {"mggemjackpotcontents", "Gem Jackpot Scene"},
                               DescribeTower,
                               [](std::string contextId) -> Task<ServerAnswer<ClientModels::GemJackpotEnterResponse>> {
                                   // Kept before the request; the spins made later on the screen
                                   // send this id with them.
                                   GemJackpotUtils::slotEnterContextID = std::move(contextId);
                                   const auto answer = co_await Ask(KorvaneClientAPI::RequestGemJackpotEnter,
                                                                    {.eventId = GoldTower::GetEventId()},
                                                                    {.showsLoading = false, .apply = EnterTower});
                                   // The caller gets the answer only after this, so that new
                                   // events can be known when it goes on. A failure here doesn't
                                   // undo the entry.
                                   if (answer && answer->common) co_await LearnEvents(answer->common);
                                   co_return answer;
                               }};

}

// It counts down to the next free spin, and then offers it. The grand jackpot grows on it.
class GemJackpotButton : public MetaGameButton {
    OBJECT(GemJackpotButton)

    void UpdateMetaItemInfo() override {
        MetaGameButton::UpdateMetaItemInfo();
        GoldTower::ShowGrandJackpot(Find("Gauge/Text"));
        if (MetaGameUtils::GetLockedLevel() > 0) SetActive("Offer", false);
        else
            GoldTower::ShowOffers(Find("Offer"), "GEM_JACKPOT_REWARD_MULTIPLY_TEXT_1",
                                  "GEM_JACKPOT_SPIN_GEM_SALE_TEXT");
        // The update may run many times, so the old countdown goes first; if a free spin is ready,
        // none takes its place.
        untilFreeSpin.Stop();
        // The target is one past the free spin's own time, so that it is ready when the countdown
        // calls this method again; otherwise another countdown would start.
        if (!GoldTower::IsFreeSpinReady())
            untilFreeSpin.Start(*this, GoldTower::GetNextFreeSpin() + 1, {},
                                Act<>(&GemJackpotButton::UpdateMetaItemInfo));
    }

protected:
    void SetUp() override {
        MetaGameButton::SetUp();
        OnEvent(LONG_POLL.name, ANY_EVENT_NAME, [this](const EventData& event) {
            if (IsGrandWon(event.value.To<Ref<Blackboard>>())) learning = LearnGrand();
        });
        FollowChanges([this] { learning = LearnGrand(); });
    }

private:
    // News without these fields reads as UNKNOWN and so doesn't count as a win.
    static bool IsGrandWon(Blackboard* news) {
        using namespace ClientModels;
        return BlackboardQueryUtils::ReadValue(news, "__event__", PollType::UNKNOWN) == PollType::META_JACKPOT_WIN &&
               BlackboardQueryUtils::ReadValue(news, "type", MetaJackpotType::UNKNOWN) == MetaJackpotType::GEM_JACKPOT;
    }
    // TakeInfo stores the answer before the plate is drawn; without an answer the plate isn't
    // touched.
    Routine LearnGrand() {
        if (co_await Ask(KorvaneClientAPI::RequestGemJackpotInfo, {},
                         {.showsLoading = false, .apply = GemJackpotUtils::TakeInfo}))
            GoldTower::ShowGrandJackpot(Find("Gauge/Text"));
    }

    SoleRoutine learning;
    Countdown untilFreeSpin;
};
DESCRIBE(GemJackpotButton, MetaGameButton)

}

/*
 * Connects the room's seats with the player records and with the news from the long poll. SetUp
 * collects the seats and fills them, and UpdateSeats fills them again by the same index. News is
 * matched to a seat by user id: level ups, tier ups and wins go into that seat's queue, tickets
 * and bowl actions are passed on to the content with the seat's object, and likes become pooled
 * tokens that fly between two anchors.
 */
#include "core/events/MessageDispatcher.h"
#include "core/pools/ObjectPool.h"
#include "core/pools/PooledObject.h"
#include "lobby/ingame/navigation/NavigationProfileController.h"
#include "lobby/ingame/seats/InGameSeat.h"
#include "state/PlayerRecord.h"
#include "state/Screens.h"
#include "state/games/Bets.h"
#include "state/social/Seats.h"
#include "ui/effects/WeightControllers.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

namespace {

// The seats of the other players in the room. It hands each the news about its player, and lets likes fly.
class InGameSeats : public BarView {
    OBJECT(InGameSeats)

    Ref<ContextElement> seatContextList;
    Ref<ObjectPool> likeTokenPool;

    // After each answer that tells who is in the room.
    void UpdateSeats() {
        // Only a seat that Fill reports as newly taken gets an introduction. SetUp ignores that
        // result, so players who are already there are not introduced.
        for (int i = 0; InGameSeat* const seat : seats)
            if (seat->Fill(GetSeatBlackboard(i++))) seat->JoinUser();
    }

protected:
    void SetUp() override {
        // Returning here leaves seats empty and no events bound, so a later UpdateSeats has
        // nothing to go through.
        if (StateValue<bool>{"/hideSeatUi"}()) return sceneObject->SetActive(false);
        for (const Element& each : Element(seatContextList).GetChildren()) {
            seats.push_back(each.Get<InGameSeat>());
            seats.back()->Fill(GetSeatBlackboard(static_cast<int>(seats.size()) - 1));
        }
        OnEvent(LONG_POLL.name, ANY_EVENT_NAME, [this](const EventData& e) { OnNews(e.value.To<Ref<Blackboard>>()); });
        OnMetaEvent("SeatLike", [this](const EventData& e) { FlyLike(GetMyUserId(), e.value.To<std::string>()); });
    }

private:
    InGameSeat* FindSeat(const std::string& userId) const {
        const auto found = std::ranges::find(seats, userId, [](const auto& seat) { return seat->GetUserId(); });
        // A free seat has an empty id as well, so without this check news that names no user would
        // land on it.
        return userId.empty() || found == seats.end() ? nullptr : found->Get();
    }

    void OnNews(Blackboard* news) {
        using ClientModels::PollType;
        const auto type = ReadValue(news, "__event__", PollType::UNKNOWN);
        const auto userId = [&] { return ReadValue<std::string>(news, "userId"); };
        const auto tellMachine = [&](const char* name) {
            if (InGameSeat* const seat = FindSeat(userId()))
                MessageDispatcher::Dispatch(CONTENT_UI.name, {name, 0, Ref(seat->sceneObject)});
        };
        if (type == PollType::LEVEL_UP || type == PollType::TIER_UP || type == PollType::WIN) {
            if (InGameSeat* const seat = FindSeat(userId())) seat->PushSeatEvent(*news);
        } else if (CurrentSceneState() != SceneState::INGAME) {
            // The kinds above are queued in any scene state, but everything below is dropped
            // outside a room.
            return;
        } else if (type == PollType::LIKE) {
            FlyLike(userId(), ReadValue<std::string>(news, "targetUserId"));
        } else if (type == PollType::COMMUNITY_GAME_TICKET_EARN) {
            tellMachine("OnCommunityTicketEarn");
        } else if (type == PollType::CUSTOM_USER_IN_GAME_ACTION) {
            using Action = ClientModels::CustomUserInGameActionType;
            const auto action = ReadValue<Action>(news, "customUserInGameActionType");
            if (action == Action::EMPTY_OUT_BOWL) tellMachine("OnEmptyBowl");
            else if (action == Action::ACCUMULATE_BOWL) tellMachine("OnBowlTicketEarn");
        }
    }

    // The player himself has no seat here, so his likes start and land at his picture in the top
    // bar. The result is null for anyone else without a seat, or while that picture isn't shown.
    SceneObject* GetLikeAnchor(const std::string& userId) const {
        if (const InGameSeat* const seat = FindSeat(userId)) return seat->likeAnchor;
        const Ref<SceneObject> myProfile = NavigationProfileController::Shown();
        return userId == GetMyUserId() && myProfile ? myProfile->Get<NavigationProfileController>()->likeAnchor.Get()
                                                    : nullptr;
    }

    // Both ends must be on the screen, or no token is taken. When the player likes a seat, the
    // token goes from his picture to it with "To Me" false; a like for him lands at his picture
    // with it true. The token returns to the pool after 1.4 seconds.
    void FlyLike(const std::string& fromUserId, const std::string& toUserId) const {
        SceneObject *const from = GetLikeAnchor(fromUserId), *const to = GetLikeAnchor(toUserId);
        if (!from || !to) return;
        PooledObject* const token = likeTokenPool->GetObject(false);
        const Ref mover = token->Get<DirectionalWeightPositionController>();
        mover->from = from;
        mover->to = to;
        token->sceneObject->SetParent(to, false);
        token->sceneObject->SetActive(true);
        Ref(token->Get<Animator>())->SetBool("To Me", toUserId == GetMyUserId());
        token->WaitAndReturnToPool(1.4f);
    }

    std::vector<Ref<InGameSeat>> seats;
};
DESCRIBE(InGameSeats, BarView, FIELDS(seatContextList, likeTokenPool), OPERATIONS(UpdateSeats))

}

}

/*
 * Redeems a bonus ticket with the server and hands the result on to the game. The ticket's id
 * comes either with the event that is listened to here, or from the blackboard, where it was put
 * before the room was entered. Both ways end in Play, which stores the answer under "ticketBonus"
 * and then sends the bonus's base bet on as a credit event.
 */
#include "blackboard/ContentBlackboard.h"
#include "blackboard/contents/ContentsSerializer.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "lobby/ingame/BarView.h"
#include "net/KorvaneClientAPI.h"
#include "shop/iam/Sales.h"
#include "state/Screens.h"
#include "state/UserSync.h"
#include "state/games/TicketBonus.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Common.h"
#include "wire/messages/Play.h"

namespace Korvane {

// Starts the bonus of a ticket: the one that the player has come in with, or one that he buys here.
class TicketPlayer : public BarView {
    OBJECT(TicketPlayer)

protected:
    void SetUp() override {
        OnMetaEvent(IAMUtils::ON_PLAY_TICKET, [this](const EventData& event) { Play(event.value.To<int>()); });
        constexpr BlackboardQueryUtils::StateValue<int> BROUGHT{"/enterGameInfo/ticketId"};
        if (const int ticketId = BROUGHT(); ticketId > 0) {
            // Cleared before it is played, so that a later SetUp doesn't redeem the same ticket
            // again.
            BROUGHT.Set(0);
            PlayOnEntry(ticketId);
        }
    }

private:
    Routine PlayOnEntry(int ticketId) {
        while (BlackboardQueryUtils::CurrentSceneState() != SceneState::INGAME) co_await NextFrame();
        // Held until the routine ends, so it outlasts both the wait and the whole of Play.
        const MetaPopupUtils::LoadingCover cover;
        co_await Seconds(1);  // while the machine comes into view
        co_await Play(ticketId);
    }

    Routine Play(int ticketId) {
        const auto take = [ticketId](const ClientModels::TicketedBonusUseResponseV1& answer) {
            Blackboard* const bonus =
                ClientAPI2Blackboard::SerializeChild(ContentBlackboard::Get(), "ticketBonus", answer);
            if (bonus) BlackboardQueryUtils::ReadTicketBonus(bonus, ticketId);
            BlackboardQueryUtils::UpdateUserSyncInfo(answer.userSyncInfo, answer.serverTime);
        };
        const std::string contents = ContentsSerializer::SerializeTicketedBonusStart(std::to_string(ticketId));
        if (!co_await Ask(KorvaneClientAPI::TicketedBonusUse, {.ticketId = ticketId, .contents = contents},
                          {.apply = take}))
            co_return;
        // Read back from the stored answer, so it has to come after Ask; without a positive bet no
        // event is sent.
        if (const auto bet = Read<int64_t>("./ticketBonus/prepareData/baseBet", 0); bet > 0)
            EventSender::SendGlobalEvent(CREDIT.name, {"BuyABonus", 0, bet});
    }
};
DESCRIBE(TicketPlayer, BarView)

}

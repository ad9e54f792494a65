#include "lobby/ingame/BarView.h"
#include "shop/iam/Sales.h"
#include "state/Screens.h"
#include "views/Performing.h"

namespace Korvane {

// Starts the bonus of a ticket: the one that the player has come in with, or one that he buys here.
class TicketPlayer : public BarView {
    OBJECT(TicketPlayer)

protected:
    void SetUp() override {
        OnMetaEvent(IAMUtils::ON_PLAY_TICKET, [this](const EventData& event) { Play(event.value.To<int>()); });
        constexpr BlackboardQueryUtils::StateValue<int> BROUGHT{"/enterGameInfo/ticketId"};
        if (const int ticketId = BROUGHT(); ticketId > 0) {
            BROUGHT.Set(0);
            PlayOnEntry(ticketId);
        }
    }

private:
    Routine PlayOnEntry(int ticketId) {
        while (BlackboardQueryUtils::GetCurrentSceneState() != SceneState::INGAME) co_await NextFrame();
        const MetaPopupUtils::LoadingCover cover;
        co_await Seconds(1);  // while the machine comes into view
        co_await Play(ticketId);
    }

    Routine Play(int ticketId) {
        Write("ticketId", ticketId);
        const PopupValues given{{"ticketIDValue", "ticketId"}, {"targetBBPath", "./ticketBonus"}};
        if (!co_await Request(this, "RequestTicketedBonusUse", given)) co_return;
        if (const auto bet = Read<int64_t>("./ticketBonus/prepareData/baseBet", 0); bet > 0)
            EventSender::SendGlobalEvent(CREDIT.name, {"BuyABonus", 0, bet});
    }
};
DESCRIBE(TicketPlayer, BarView)

}

/*
 * Buys the bonus or product behind a message's button and starts the play of the ticket that came
 * with it. Both purchases first copy the product onto the view's board, then pay, then offer a
 * booster and wait until that is over, and only then return. No value means that nothing was
 * bought; a ticket with id 0 means a sale without a bonus to play. Once it is paid, a missing or
 * refused booster no longer changes that result.
 */
#include "shop/iam/Sales.h"

#include "app/objects/MetaObjectUtils.h"
#include "app/popup/CommonPopups.h"
#include "app/popup/InputCover.h"
#include "app/requests/GameEntry.h"
#include "core/text/StringTableUtils.h"
#include "shop/Shop.h"
#include "shop/deals/TicketPurchases.h"
#include "shop/iam/BonusTickets.h"
#include "state/PlayerRecord.h"
#include "state/Screens.h"
#include "state/shop/Shops.h"
#include "views/PopupView.h"
#include "wire/enums/Inbox.h"
#include "wire/enums/Lobby.h"
#include "wire/enums/Notice.h"

namespace Korvane::IAMUtils {

using namespace BlackboardQueryUtils;

namespace {

constexpr const char* BOOSTER_TRANSITION = "Popup Coin Booster Transition Scene";

Task<bool> ConfirmBonus(BonusTerms terms) {
    const std::string question =
        StringTableUtils::GetGlobalText("INGAME_BONUS_QUESTION", {terms.bet, terms.price, GetMyGem()});
    co_return (co_await PopupView::AnswerOf(MetaPopupUtils::OpenYesNo(question, nullptr))).To<bool>();
}

// The booster may exchange the "ticketId" of the view.
Routine OfferGemBooster(Ref<View> view, BonusTerms terms, std::string contextId) {
    const auto wheel = ReadValue<List<int64_t>>(&view->Board(), "multiplierNumeratorList");
    const int ticketId = ReadValue<int>(&view->Board(), "ticketId");
    // Read only after the purchase, from the board that it was given. Without multipliers, without
    // a ticket or with the booster switched off, the bonus is simply played as bought.
    if (wheel.empty() || ticketId == 0 || !IsGemBoosterOn()) co_return;
    co_await PopupView::AnswerOf(co_await OpenGemBooster(view->sceneObject, terms, ticketId, contextId, wheel));
}

Routine OfferTicketBooster(Ref<View> view, Ref<Blackboard> product) {
    // The booster on offer is the one whose price matches that of the product just bought; without
    // a match there is none.
    const Ref offered =
        GetPriceMatchProduct(ReadValue<double>(product, "price"), ClientModels::ShopType::TICKETED_BONUS_BOOSTER,
                             ClientModels::ItemType::TICKETED_BONUS_BOOSTER);
    if (!offered) co_return;
    const auto type = ReadValue(&view->Board(), "_iamInfo/type", ClientModels::InAppMessageType::UNKNOWN);
    co_await PopupView::AnswerOf(MetaPopupUtils::OpenPopup(BOOSTER_TRANSITION, view->sceneObject));
    co_await PopupView::AnswerOf(MetaPopupUtils::OpenPopup("Popup Control Ticketed Bonus Booster Scene",
                                                           view->sceneObject,
                                                           Shopping::GetBonusBoosterValues(product, offered, type)));
}

// A copy in the view's own blackboard, as its holder may be written anew while it is bought.
Blackboard* KeepProduct(View& view, Blackboard* holder) {
    // Destroyed before it is filled, so that no value of the last product remains where the new
    // one has none.
    BlackboardUtils::DestroyBlackboard(&view.Board(), "product");
    Blackboard* const product = BlackboardUtils::GetOrCreateBlackboard(&view.Board(), "product");
    BlackboardUtils::CopyBlackboard(ReadValue<Ref<Blackboard>>(holder, "product"), product);
    return product;
}

}

void PlayTicket(Ticket ticket) {
    if (ticket.ticketId == 0) return;
    // With game 12 open, a ticket for game 12 goes out as an event to the running machine. From
    // the lobby, or with game 15 open, the player is sent into game 12 with the ticket's id.
    if (IsIngame() && StateValue<int>{"./game/gameId"}() == ticket.gameId)
        return EventSender::SendGlobalMetaEvent({ON_PLAY_TICKET, 0, ticket.ticketId});
    GoToPlay({.gameId = ticket.gameId, .enterType = "EnterGame", .fromType = "iam", .ticketId = ticket.ticketId});
}

Task<std::optional<Ticket>> BuyBonus(Ref<View> view, Ref<Blackboard> action, BonusTerms terms) {
    const bool isGems = !terms.isForCoins;
    const Ref product = KeepProduct(*view, action);
    // A balance equal to the price is enough: 500 gems buy a bonus of 500, while 499 bring the
    // alert and no question.
    if (terms.price > (isGems ? GetMyGem() : GetMyCoin())) {
        GlobalErrorHandler::OpenAlertPopup(isGems ? "INGAME_BONUS_NOT_ENOUGH_GEMS" : "INGAME_BONUS_NOT_ENOUGH_COINS");
        co_return std::nullopt;
    }
    // Only gems are asked about; a bonus for coins is bought right after the check of the balance.
    if (isGems && !co_await ConfirmBonus(terms)) co_return std::nullopt;
    const InputCover cover;  // else the bonus could begin before its booster has come
    const Ref board = &view->Board();
    const std::string contextId = view->GetContextId();
    if (!co_await (isGems ? BuyTicketForGems : BuyTicketForCoins)(board, terms, product, contextId))
        co_return std::nullopt;
    if (isGems) co_await OfferGemBooster(view, terms, contextId);
    // Read after the booster, which may have exchanged the id. If ticket 71 became 72, then 72 has
    // to be played.
    co_return Ticket{terms.gameId, ReadValue<int>(board, "ticketId")};
}

Task<std::optional<Ticket>> BuyProduct(Ref<View> view, Ref<Blackboard> holder) {
    const Ref product = KeepProduct(*view, holder);
    const ShopUtils::Order order{product, view->sceneObject, {.userGroupId = ReadValue<int>(holder, "userGroupId")}};
    if (!co_await ShopUtils::Buy(order)) co_return std::nullopt;

    Blackboard* const bonus = GetItemFromProduct(product, ClientModels::ItemType::TICKETED_BONUS_TICKET);
    if (!bonus) co_return Ticket{};
    // Put together before the booster is offered: the result of the last item use is shared, and
    // buying the booster could replace it.
    const Ticket ticket{ReadValue<int>(bonus, "gameId"), ReadValue<int>(ShopUtils::GetItemUseResult(), "ticketId")};
    co_await OfferTicketBooster(view, product);
    co_return ticket;
}

Task<Ref<SceneObject>> OpenGemBooster(Ref<SceneObject> caller, BonusTerms terms, int ticketId, std::string contextId,
                                      List<int64_t> multiplierNumeratorList) {
    {
        // The block ends the cover before the booster opens. It is there for the pause and the
        // transition, while the popup after it needs the player's input.
        const InputCover cover;
        co_await Seconds(0.5f);
        co_await PopupView::AnswerOf(MetaPopupUtils::OpenPopup(BOOSTER_TRANSITION, caller));
    }
    co_return MetaPopupUtils::OpenPopup("Popup BAB Spin Booster Scene", caller,
                                        {{"terms", terms},
                                         {"ticketId", ticketId},
                                         {"contextId", contextId},
                                         {"multiplierNumeratorList", multiplierNumeratorList},
                                         {"isInbox", false}});
}

}

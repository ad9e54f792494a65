/*
 * Leads from the purchase of a ticketed bonus to the popup that offers its booster. There are two
 * ways: an action fills its board with GetBonusBoosterValues and finds the kind of bonus by
 * message type, while the result popup finds it by tag and opens the booster scene itself when the
 * player collects. Both take the purchase id and the ticket ids from PurchaseResponse(), so that
 * response must still be the one of this purchase when they run.
 */
#include "shop/deals/TicketPurchases.h"

#include "app/objects/MetaObjectUtils.h"
#include "shop/ShopWords.h"
#include "state/shop/BonusPrices.h"
#include "views/icons/MetaIconUtils.h"
#include "wire/enums/Inbox.h"
#include "wire/enums/Lobby.h"
#include "wire/enums/Shop.h"

// From a bonus that was bought for money to its booster.
namespace Korvane::Shopping {

namespace {

// Ties the two keys by which a bonus can be known, its tag and its message, to the texts and the
// icon that belong to it. A new kind needs a row in the table below to be found by either.
struct BonusKind {
    ClientModels::BonusTag tag;
    ClientModels::InAppMessageType message;
    const char *textKey, *icon, *boosterTitleKey;
};
constexpr BonusKind BONUS_KINDS[] = {
    {ClientModels::BonusTag::BUY_A_BONUS, ClientModels::InAppMessageType::BUY_A_BONUS_PURCHASE_POPUP,
     "POPUP_PURCHASE_TICKETED_BONUS_BAB_TEXT", "Icon Buy A Bonus", "POPUP_TICKETED_BONUS_BOOSTER_BAB_TITLE"},
    {ClientModels::BonusTag::SUPER_BONUS, ClientModels::InAppMessageType::SUPER_BONUS_PURCHASE_POPUP,
     "POPUP_PURCHASE_TICKETED_BONUS_SPB_TEXT", "Icon Super Bonus", "POPUP_TICKETED_BONUS_BOOSTER_SPB_TITLE"},
    {ClientModels::BonusTag::INSTANT_BONUS, ClientModels::InAppMessageType::INSTANT_BONUS_PURCHASE_POPUP,
     "POPUP_PURCHASE_TICKETED_BONUS_INS_TEXT", "Icon Instant Bonus", "POPUP_TICKETED_BONUS_BOOSTER_INS_TITLE"},
};

// The member pointer picks the column to search, so one function serves both keys. The result
// points into the constant table and stays valid; it is null for a key without a row, and callers
// have to test for that.
template <class Key>
const BonusKind* FindBonusKind(Key BonusKind::* by, Key key) {
    const auto found = std::ranges::find(BONUS_KINDS, key, by);
    return found == std::end(BONUS_KINDS) ? nullptr : found;
}

List<int> GetBoughtTicketIds() {
    auto ids = List<int>::Empty();
    for (Blackboard* const result : ReadValue<BlackboardList>(PurchaseResponse(), "itemUseResultList"))
        if (const int id = ReadValue<int>(result, "ticketId"); id != 0) ids.push_back(id);
    return ids;
}

}

PopupValues GetBonusBoosterValues(Data product, Data boostProduct, ClientModels::InAppMessageType iamType) {
    Blackboard* const item = GetItemFromProduct(product, 0);
    const int gameId = ReadValue<int>(item, "gameId");
    // This bet goes out as "calculateBaseBet", while "baseBet" is the same bet passed on through
    // IAMUtils::CalculateBet for the game.
    const int64_t bet = MultiplierUtils::GetMultiplierValue(
        ReadValue<int64_t>(item, "bet"), {"ticketedBonus", true, ReadValue<bool>(item, "applyTierMultiplier")},
        ReadValue<int64_t>(product, "eventMultiplierNumerator"));
    // A message without a row leaves this null, which selects the title of the spin booster and
    // sets "isInbox" to true. SUPER_BONUS_PURCHASE_POPUP, for one, gets its own title and false.
    const BonusKind* const kind = FindBonusKind(&BonusKind::message, iamType);
    return {{"purchasedCredit", int64_t{0}},
            {"gameId", gameId},
            {"targetPurchaseID", ReadValue<int>(PurchaseResponse(), "purchaseId")},
            {"product", boostProduct},
            {"_ticketIDList", GetBoughtTicketIds()},
            {"baseBet", IAMUtils::CalculateBet(bet, gameId, {"ticketedBonus", false, false})},
            {"calculateBaseBet", bet},
            {"titleTextKey", std::string(kind ? kind->boosterTitleKey : "POPUP_CONTROL_SPIN_BOOSTER_TITLE")},
            {"isInbox", !kind}};
}

namespace {

ACTION(UpdateTicketedBonusBoosterValues, "Update Ticketed Bonus Booster Values", Data product, Data boostProduct,
       ClientModels::InAppMessageType iamType) {
    for (const auto& [key, value] : GetBonusBoosterValues(product, boostProduct, iamType))
        self.board->SetValue(key, value);
};

}

// Thanks for a bonus that has gone to the inbox: the "itemUseResult" of its "product".
class PopupTBTPurchaseResultController : public PopupView {
    OBJECT(PopupTBTPurchaseResultController)

protected:
    void SetUp() override {
        // The default of -1 fails the test for a positive id below, so a result without a game
        // draws neither thumbnail nor tag.
        gameId = Read<int>("itemUseResult/gameId", -1);
        // A missing or unlisted tag gives null. The text then stays as the scene has it, no tag
        // icon is made, and the booster's title is empty.
        kind = FindBonusKind(&BonusKind::tag,
                             Read<ClientModels::BonusTag>("itemUseResult/tag", ClientModels::BonusTag::UNKNOWN));
        if (kind) SetGlobalText("Text", kind->textKey);
        if (gameId > 0) MakeItemIconObj();
        OnClick("Button Collect", &PopupTBTPurchaseResultController::OnCollect);
    }
    // Going back takes the same path as the button, so the player is offered the booster either
    // way.
    void OnBack() override { OnCollect(); }

private:
    void MakeItemIconObj() const {
        MetaIconUtils::MakeSlotThumbnailIconObject(gameId, Find("Item Area").GetObject());
        if (kind) MetaObjectUtils::MakePrefab(kind->icon, Find("Tag Area").GetObject());
        SetActive("Badge Check inbox", true);
    }

    Routine OnCollect() {
        // The popup stays alive while the booster's popups are awaited, and this flag keeps a
        // second press or a step back from opening them again.
        if (std::exchange(isCollected, true)) co_return;
        if (const Data booster = FindBoostProduct()) co_await OpenTBTBoostWheel(booster);
        Close();
    }

    Blackboard* FindBoostProduct() const {
        // The product is tested before its price is read below. Without a product, or if the
        // result isn't meant for a boost, collecting just closes the popup.
        if (!Read<bool>("itemUseResult/isForBoost", false) || !Read<Data>("product", nullptr)) return nullptr;
        return GetPriceMatchProduct(Read<double>("product/price"), ShopType::TICKETED_BONUS_BOOSTER,
                                    ItemType::TICKETED_BONUS_BOOSTER);
    }

    Routine OpenTBTBoostWheel(Data booster) {
        Blackboard* const item = GetItemFromProduct(Read<Data>("product"), 0);
        const int64_t bet =
            MultiplierUtils::GetTotalRewardMultiplierValue(ReadValue<int64_t>(item, "bet"), item, {"ticketedBonus"});
        // Unlike GetBonusBoosterValues, this sets "isInbox" to true for every kind, as the bonus
        // has gone to the inbox.
        const PopupValues values{{"gameId", gameId},
                                 {"targetPurchaseID", ReadValue<int>(PurchaseResponse(), "purchaseId")},
                                 {"product", booster},
                                 {"isInbox", true},
                                 {"baseBet", bet},
                                 {"titleTextKey", std::string(kind ? kind->boosterTitleKey : "")},
                                 {"_ticketIDList", GetBoughtTicketIds()}};
        // Only the animator is told to leave here. The popup itself has to last until both scenes
        // are done, and OnCollect closes it after that.
        GetAnimator()->SetBool("Active", false);
        co_await ShowPopup("Popup Coin Booster Transition Scene");
        co_await ShowPopup("Popup TBT Booster Scene", values);
    }

    int gameId = -1;
    const BonusKind* kind = nullptr;
    bool isCollected = false;
};
DESCRIBE(PopupTBTPurchaseResultController, PopupView)

}

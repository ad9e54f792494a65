/*
 * Carries a purchase from order to grant. An order stores its product and the events then shown
 * under a new number; once it is paid for, the grant gives the items through a table of kinds,
 * then the rewards, and stores the results under the same number. That stored result is what makes
 * a second grant fail. The tables are filled by the ItemKinds and PurchaseRule objects that
 * features define, so a new kind of item needs no change here.
 */
#include "local/features/shop/Purchases.h"

#include "engine/base/Log.h"
#include "local/features/Events.h"
#include "local/features/Missions.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "local/features/shop/Bucks.h"

namespace Korvane::Local {

namespace {

struct PurchaseRows {
    std::map<ItemType, ItemRow> items;
    // Both run in the order in which they were added. Across source files that order isn't fixed,
    // so no check may count on another having run before it.
    std::vector<void (*)(Call&, const Purchase&)> checks, onGranted;
};

// The tables live inside a function so that they exist as soon as the first ItemKinds or
// PurchaseRule is constructed, whichever source file that is in.
PurchaseRows& AllPurchaseRows() {
    static PurchaseRows rows;
    return rows;
}

// What is kept of one.
struct PurchaseRecord {
    PurchaseRecord(Call& call, int64_t id) : player(call.player), name("purchases/" + std::to_string(id)) {}

    // Only GrantPurchase sets this number. Orders raise the count before they use it, so 0 never
    // belongs to a real purchase.
    bool IsGranted() const { return result.purchaseId != 0; }
    // Gives a copy: what is changed in it reaches the record only when GrantPurchase writes it
    // back. The boostNumerator isn't kept, so it is 0 again in a loaded purchase.
    Purchase Load(int64_t id) const {
        return {.id = static_cast<int>(id),
                .order = order,
                .product = product,
                .events = events.ongoingEventList,
                .items = result.itemUseResultList,
                .rewards = result.rewardResultList};
    }

    // The references below lead into what the player keeps, so an assignment through a const
    // PurchaseRecord still changes his state. Members are initialised in the order of their
    // declaration, so player and name must stay above them.
    Player& player;
    const std::string name;
    PurchaseCreateProgressRequest& order = player.Kept<PurchaseCreateProgressRequest>(name + "/order");
    Product& product = player.Kept<Product>(name + "/product");
    EventResponse& events = player.Kept<EventResponse>(name + "/events");
    PurchaseCompleteResponseV2& result = player.Kept<PurchaseCompleteResponseV2>(name + "/result");
};

// An order names the events that its price and its amount were shown with.
std::vector<int> GetNamedEvents(const PurchaseCreateProgressRequest& order) {
    static constexpr std::string_view OF_GAMES[] = {"metaGameEventId", "seasonPassEventId", "missionDealEventId"};
    std::vector<int> named;
    // Goes by the names of the fields, so a new field of the request that ends in "EventId" is
    // checked without a change here, unless it is added to OF_GAMES. An id of 0 names no event.
    for (const FieldTable& field : order.TABLE.fields)
        if (field.name.ends_with("EventId") && std::ranges::count(OF_GAMES, field.name) == 0)
            if (const int id = As<int32_t>(field.In(&order))) named.push_back(id);
    return named;
}

// A booster may name one that was shown when its target was bought.
void CheckNamedEvents(Call& call, const Purchase& purchase) {
    // Without a target the number is 0, under which nothing is ever granted, so this is empty and
    // only the order's own events count.
    const auto target = FindPurchase(call, purchase.order.targetPurchaseId);
    for (const int id : GetNamedEvents(purchase.order))
        if (std::ranges::count(purchase.events, id, &EventInfo::id) == 0 &&
            (!target || std::ranges::count(target->events, id, &EventInfo::id) == 0))
            throw Refusal{Error::INVALID_PURCHASE_ERROR};
}

void CheckPurchase(Call& call, const Purchase& purchase) {
    CheckNamedEvents(call, purchase);
    for (const auto check : AllPurchaseRows().checks) check(call, purchase);
}

Purchase OrderProduct(Call& call, const PurchaseCreateProgressRequest& order) {
    const int64_t id = ++call.player.Number("purchases/count");
    const PurchaseRecord record(call, id);
    record.order = order;
    record.product = FindProduct(call, order.productId);
    record.events.ongoingEventList = GetShownEvents(call);
    // Read back from the record, so it must come after the three assignments above.
    const Purchase purchase = record.Load(id);
    CheckPurchase(call, purchase);
    return purchase;
}

// An item of a kind that no feature gives is passed over.
void GiveItem(Call& call, Purchase& purchase, const Item& item) {
    const auto row = AllPurchaseRows().items.find(item.itemType);
    if (row == AllPurchaseRows().items.end())
        return Engine::Log::Warning("[LocalServer] nothing gives items of kind {}", static_cast<int>(item.itemType));
    const AnyMessage result = row->second.give(call, purchase, item.itemDetailInfo);
    // Null when the details have no "rp". The points are earned after the item is given, and are
    // told only if the result has a field for them.
    if (const auto* const points = item.itemDetailInfo ? FindField<int64_t>(item.itemDetailInfo, "rp") : nullptr) {
        EarnPoints(call, *points);
        if (const FieldTable* const field = result.GetTable()->Find("earnRp"))
            As<int64_t>(field->In(result.Get())) = *points;
    }
    purchase.items.push_back({.itemId = item.id, .itemType = item.itemType, .result = result});
}

void GrantPurchase(Call& call, Purchase& purchase) {
    const PurchaseRecord record(call, purchase.id);
    if (record.IsGranted()) throw Refusal{Error::ALREADY_PROCESSED_RECEIPT_ERROR};
    // Asked again because time may have passed since the order, and what a check allowed then may
    // no longer hold.
    CheckPurchase(call, purchase);
    for (const Item& item : purchase.product.itemList) GiveItem(call, purchase, item);
    // The product's rewards are of another type than the one Grant takes, so each is written out
    // and read back as a RewardInfo.
    for (const RewardInfoForProduct& reward : purchase.product.rewardList)
        purchase.rewards.push_back(Grant(call, RewardInfo::Deserialize(reward.Serialize())));
    // Stored before the onGranted functions run, so FindPurchase already finds this purchase in
    // them.
    record.result = {
        .purchaseId = purchase.id, .itemUseResultList = purchase.items, .rewardResultList = purchase.rewards};
    // A booster may follow. What it boosts is what it needs them for.
    if (purchase.order.targetPurchaseId != 0) record.events = {};
    for (const auto onGranted : AllPurchaseRows().onGranted) onGranted(call, purchase);
}

// No store can be asked from here, so only a catalogue that names a store's signature takes receipts: that of a test.
void TakeReceipt(Call& call, const std::string& receipt, const std::string& signature) {
    const std::string& trusted = call.catalogue["shop"]["storeSignature"].Text();
    if (receipt.empty() || trusted.empty() || signature != trusted) throw Refusal{Error::INVALID_PURCHASE_ERROR};
    // The count is read before it is raised: the first use of a receipt sees 0 and passes, the
    // second sees 1 and is refused.
    if (call.player.Number("receipts/" + receipt)++ > 0) throw Refusal{Error::ALREADY_PROCESSED_RECEIPT_ERROR};
}

// Bucks are counted in cents, so a product at 4.99 needs 499 of them.
bool CanPayWithBucks(Call& call, const Product& product) {
    return product.enableBucksPurchase && !product.isSubscription && Bucks(call) >= GetCents(product);
}

// The part that payment by bucks, payment by receipt and recovery share. The caller must have
// taken the payment already.
void GrantPaid(Call& call, const auto& request, auto& answer) {
    Purchase purchase = PurchaseRecord(call, request.purchaseProgressId).Load(request.purchaseProgressId);
    UserInfoMe& me = call.player.me;
    // Must come before the timestamp is overwritten below. The first purchase has none before it,
    // so its answer leaves the field as it was.
    if (me.purchaseCount > 0)
        answer.distanceFromLastPurchaseTimestamp = call.now - Past(call, me.lastPurchaseTimestamp);
    me.lastPurchaseTimestamp = call.now;
    answer.purchaseCount = ++me.purchaseCount;
    answer.lifetimeSpend = me.lifetimeSpend += purchase.product.price;

    // The count and the spending are raised before this, so whatever runs in the grant sees this
    // purchase counted already.
    GrantPurchase(call, purchase);
    Tell(call, {Deed::PURCHASE, GetCents(purchase.product)});
    answer.purchaseId = purchase.id;
    answer.itemUseResultList = purchase.items;
    answer.rewardResultList = purchase.rewards;
}

void CreateProgress(Call& call, const PurchaseCreateProgressRequest& request, PurchaseCreateProgressResponse& answer) {
    const Purchase purchase = OrderProduct(call, request);
    // What costs no money isn't paid for this way: RedeemFreeProduct and PayWithGems give it
    // without a progress.
    if (GetCents(purchase.product) <= 0) throw Refusal{Error::INVALID_PURCHASE_ERROR};
    answer.purchaseProgressId = purchase.id;
    answer.hasSufficientBucks = CanPayWithBucks(call, purchase.product);
}

void CompletePurchase(Call& call, const PurchaseCompleteRequestV2& request, PurchaseCompleteResponseV2& answer) {
    const PurchaseRecord record(call, request.purchaseProgressId);
    const Product& product = record.product;
    // An id of 0 means that nothing was ordered under this number. The bucks are looked at again
    // because they may have been spent since CreateProgress told that they suffice.
    if (product.id == 0 || (request.useBucks && !CanPayWithBucks(call, product)))
        throw Refusal{Error::INVALID_PURCHASE_ERROR};
    if (request.useBucks) {
        // Must come before GrantPaid, which loads the record anew. The checks then judge by the
        // events of this moment, so an order that names one which has ended since is refused. With
        // a receipt the events of the order stay.
        record.events.ongoingEventList = GetShownEvents(call);  // he was asked once more, and has taken his time
        Bucks(call) -= GetCents(product);
    } else TakeReceipt(call, request.receipt, request.signature);
    GrantPaid(call, request, answer);
    answer.userBucks = DescribeBucks(call);
}

void RecoverPurchase(Call& call, const PurchaseRecoverRequestV3& request, PurchaseRecoverResponseV4& answer) {
    if (PurchaseRecord(call, request.purchaseProgressId).product.id == 0)
        throw Refusal{Error::IMPOSSIBLE_PURCHASE_RECOVERY_ERROR};
    TakeReceipt(call, request.receipt, request.signature);
    GrantPaid(call, request, answer);
}

void PayWithGems(Call& call, const PurchaseGemPaymentRequest& request, PurchaseGemPaymentResponse& answer) {
    const int64_t price = FindProduct(call, request.productId).gemPrice;
    // A gemPrice of 0 means that the product isn't sold for gems; without this it could be had for
    // nothing.
    if (price <= 0) throw Refusal{Error::INVALID_PURCHASE_ERROR};
    SpendGems(call, price);
    const Purchase purchase = GiveProduct(call, {.productId = request.productId, .iamId = request.iamId});
    answer.itemUseResultList = purchase.items;
    answer.rewardResultList = purchase.rewards;
}

// Each once a day.
void RedeemFreeProduct(Call& call, const PurchaseRedeemBonusRequest& request, PurchaseRedeemBonusResponse& answer) {
    const Product product = FindProduct(call, request.productId);
    if (GetCents(product) > 0 || product.gemPrice > 0) throw Refusal{Error::INVALID_PURCHASE_ERROR};
    // The day is kept for each product id, so taking one free product leaves the others open on
    // that day.
    if (!BeginsAnew(call.player.Number("purchases/free/" + std::to_string(product.id)), Today(call)))
        throw Refusal{Error::COOLTIME_NOT_YET_ERROR};
    const Purchase purchase = GiveProduct(call, {.productId = product.id});
    answer.itemUseResultList = purchase.items;
    answer.rewardResultList = purchase.rewards;
}

const Feature PURCHASES{
    {"/v0/purchase/create_progress", CreateProgress},
    {"/v0/purchase/update_progress", Accept<PurchaseUpdateProgressRequest, PurchaseUpdateProgressResponse>},
    {"/v2/purchase/complete", CompletePurchase},
    {"/v4/purchase/recover", RecoverPurchase},
    {"/v0/purchase/gem_payment", PayWithGems},
    {"/v0/purchase/redeem_bonus", RedeemFreeProduct},
};

}

bool Purchase::WasOn(EventInfoType type) const { return std::ranges::count(events, type, &EventInfo::type) > 0; }

// Stricter than WasOn: the event must have been shown and the order must name it.
const EventInfo* Purchase::FindEvent(EventInfoType type) const {
    const std::vector<int> named = GetNamedEvents(order);
    for (const EventInfo& event : events)
        if (event.type == type && std::ranges::count(named, event.id) > 0) return &event;
    return nullptr;
}

// In hundredths: 100 changes nothing, and 150 makes 1000 coins into 1500. Ask only for types whose
// constraints have a "multiplierNumerator", since the pointer is followed without a test.
int64_t Purchase::GetNumerator(EventInfoType type) const {
    const EventInfo* const event = FindEvent(type);
    return event ? *FindField<int64_t>(event->constraints, "multiplierNumerator") : 100;
}

std::optional<Purchase> FindPurchase(Call& call, int id) {
    const PurchaseRecord record(call, id);
    return record.IsGranted() ? std::optional(record.Load(id)) : std::nullopt;
}

// Looks through both the rewards and the items of the target, and passes over results that are
// empty or have no such field. An order without a granted target adds to nothing.
bool AddsTo(Call& call, const PurchaseCreateProgressRequest& order, std::string_view idField, int id) {
    const auto target = FindPurchase(call, order.targetPurchaseId);
    const auto has = [&](const AnyMessage& result) {
        const int32_t* const found = result ? FindField<int32_t>(result, idField) : nullptr;
        return found && *found == id;
    };
    return target && (std::ranges::any_of(target->rewards, has, &RewardResult::rewardResult) ||
                      std::ranges::any_of(target->items, has, &ItemUseResult::result));
}

// Takes no payment itself: PayWithGems has spent the gems before it calls this. The checks run
// twice here, once in each step.
Purchase GiveProduct(Call& call, const PurchaseCreateProgressRequest& order) {
    Purchase purchase = OrderProduct(call, order);
    GrantPurchase(call, purchase);
    return purchase;
}

// These objects are made at namespace scope, where nothing can catch what they throw, so a kind
// that is given twice ends the program as it starts.
ItemKinds::ItemKinds(std::initializer_list<ItemRow> rows) {
    for (const ItemRow& row : rows)
        if (!AllPurchaseRows().items.emplace(row.type, row).second)
            throw std::logic_error("two features give items of kind " + std::to_string(static_cast<int>(row.type)));
}

PurchaseRule::PurchaseRule(void (*check)(Call&, const Purchase&), void (*onGranted)(Call&, const Purchase&)) {
    // Null ones are left out here, so the loops over both lists can call without a test.
    if (check) AllPurchaseRows().checks.push_back(check);
    if (onGranted) AllPurchaseRows().onGranted.push_back(onGranted);
}

}

/*
 * Shows coin and gem packs as cells that can be bought, along with the booster that goes with a
 * pack. A cell takes its product, booster and event in SetUp; a refresh then leads to
 * UpdateValues, which asks the subclass for a row of frames ending with the amount on offer, and
 * either shows the last one or flips through them. The subclasses differ in how the amount is
 * reckoned and in which raises are told. The event picked by a refresh is shared by the frames,
 * the terms of purchase and the booster's information, so that these agree.
 */
#include "analytics/AEUtils.h"
#include "app/popup/CommonPopups.h"
#include "core/text/TextsFrom.h"
#include "shop/boosters/BoosterOffers.h"
#include "shop/purchase/Piles.h"
#include "shop/store/PopupShopItemControllerBase.h"
#include "state/rules/LevelUtils.h"
#include "views/MetaContextElementUtils.h"
#include "wire/enums/Lobby.h"
#include "wire/enums/Shop.h"
#include "wire/messages/Shop.h"

// The cells of the coin shop and the gem shop.
namespace Korvane::Shopping {

// Tells of the booster that comes with a pack, and of that booster's event or sale.
class PopupShopWheelIconController : public View {
    OBJECT(PopupShopWheelIconController)

    StringTableType tableType = StringTableType::Global;

    // The texts gather in order, the event first and the sale after it, and the tag flips through
    // them. A free event silences the sale, as a percentage off says nothing about a booster that
    // is free. An event that is neither the free one nor the one for all multipliers gets the
    // "MIN" text.
    void UpdateEventStatus(const BoosterKind& kind, Blackboard* booster) {
        const StringTableUtils::TextsFrom table(tableType);
        const EventRef event = kind.GetEvent();
        const bool isFree = event && event->type == kind.free;
        auto texts = List<std::string>::Empty();
        if (isFree) texts.push_back(GetGlobalText("SHOP_ITEM_WHEEL_ICON_FREE_EVENT"));
        else if (event)
            texts.push_back(GetGlobalText(event->type == kind.all ? "SHOP_ITEM_WHEEL_TEXT_ALL_MULTIPLIER_EVENT"
                                                                  : "SHOP_ITEM_WHEEL_TEXT_MIN_EVENT",
                                          {PassiveEventManager::GetEventInfoViewMultiplier(event)}));
        if (const int percent = GetProductSalePercent(booster); percent > 0 && !isFree) {
            texts.push_back(GetGlobalText("SHOP_ITEM_WHEEL_SALE_EVENT", {percent}));
            texts.push_back(GetGlobalText("SHOP_ITEM_WHEEL_ICON_EVENT"));
        }
        // Written before the early return, so that an event that has ended doesn't leave its id
        // behind when there is no text to show.
        Write("_eventID", IdOf(event));
        SetActive("Tag", !texts.empty());
        if (texts.empty()) return;
        const Element flipping = Find("Tag/Flipping Text");
        flipping.SetText(texts[0]);
        MetaContextElementUtils::SetFlippingText(*flipping.Get<ContextElement>(), texts[0], texts, true,
                                                 FLIPPING_INTERVAL);
    }

private:
    static constexpr float FLIPPING_INTERVAL = 2;
};
DESCRIBE(PopupShopWheelIconController, View, FIELDS(tableType))

// What raises a pack is shown step by step the first time: its cell flips from one amount to the next.
class PackCell : public PopupShopItemControllerBase {
    OBJECT(PackCell)

    void OnDisable() override {
        View::OnDisable();
        // A flip that was cut off isn't resumed. The next UpdateValues finds nothing running and
        // draws the cell anew, at its last frame unless there is a fresh reason to flip.
        flipping.Stop();
        if (product) SetActive("Benefits", false);  // that is open has lost its end
    }

protected:
    // One state of the cell's face. An empty badge means that no sale tag is shown, and
    // isInflation moves the badge from the sale tag to the inflation tag.
    struct Frame {
        std::string total, was, badge;
        bool isInflation = false;

        // UpdateValues compares offers with this to learn whether a running flip still leads to
        // the right amount.
        bool operator==(const Frame&) const = default;
    };

    void SetUp() override {
        const StringTableUtils::TextsFrom texts(tableType);
        // Has to come before the lines below, since it fills product, from which the item and the
        // price are read. The price is also what pairs a pack with its booster.
        PopupShopItemControllerBase::SetUp();
        item = GetItemFromProduct(product, GetItemType());
        booster = GetBoosterKind().FindProduct(GetPrice());
        showFlipEffect = Read<bool>("showFlipEffect", false) || Read<bool>("showLevelMultiplyFlipEffect", false);
        // Taken here already, so that an event that was on when the cell was set up isn't mistaken
        // by UpdateValues for one that has just begun.
        event = PassiveEventManager::GetPassiveEvent(GetShopType());
        OnClick("Buy", &PackCell::Buy);
        OnClick("Wheel", &PackCell::ShowBoosterInformation);
        OnClick("More Benefits", [this] { benefits = ActiveBenefits(); });
        SetActive("Wheel", booster);
        SetGlobalText("Buy/Text", "SHOP_BUY_BUTTON", GetPrice());
        const auto points = ReadValue<int64_t>(item, "rp");
        SetActive("Vip Point", points > 0);
        SetGlobalText("Vip Point", "SHOP_ITEM_TEXT_VIP_BONUS", points);
        ShowPile(Find("Image Anchor"), IsGems(), GetPrice());
        UpdateRewards();
    }

    void UpdateValues() override {
        const EventRef before = std::exchange(event, PassiveEventManager::GetPassiveEvent(GetShopType()));
        // An event that begins, or takes the place of another, is a reason to flip; one that ends
        // is not. The flag is exchanged first in the condition, so it is spent by this refresh
        // whatever the event does.
        const bool flips = std::exchange(showFlipEffect, false) || (event && IdOf(event) != IdOf(before));
        if (booster) Find("Wheel").Get<PopupShopWheelIconController>()->UpdateEventStatus(GetBoosterKind(), booster);
        const std::vector<Frame> frames = MakeFrames();
        // Relies on MakeFrames giving at least one frame, which both subclasses do.
        const Frame former = std::exchange(offer, frames.back());
        // A refresh during a flip leaves it alone if the offer is the same; otherwise the
        // animation would start over or be cut short.
        if (flipping.IsRunning() && offer == former) return;
        flipping.Stop();
        // The tags stay hidden while the amount is changing. Flip brings them back after its last
        // frame; without a flip, the last line here does.
        UpdateTags(false);
        ShowFrame(flips ? frames.front() : frames.back());
        if (flips && frames.size() > 1) flipping = Flip(frames);
        else UpdateTags(true);
    }

    ClientModels::PurchaseCreateProgressRequest GetTerms() const override {
        // The event is the one held since the last refresh and isn't asked for anew, so the
        // purchase names the event whose amount the player saw. Of the two shop event ids, the one
        // that isn't the cell's own stays 0.
        return {.metaGameEventId = Read<int>("_metaGameEventID", 0),
                .coinShopMultiplyEventId = IsGems() ? 0 : IdOf(event),
                .gemShopMultiplyEventId = IsGems() ? IdOf(event) : 0};
    }
    bool OffersBooster() const override { return booster; }

    virtual ItemType GetItemType() const = 0;
    virtual std::vector<Frame> MakeFrames() const = 0;

    Frame Plain(int64_t amount) const {
        return {GetGlobalText(IsGems() ? "SHOP_ITEM_TOTAL_GEMS" : "SHOP_ITEM_TOTAL_COINS", {amount})};
    }
    Frame Raised(int64_t amount, int64_t was, std::string badge, bool isInflation = false) const {
        return {Plain(amount).total,
                GetGlobalText(IsGems() ? "SHOP_ITEM_TOTAL_WAS_GEMS" : "SHOP_ITEM_TOTAL_WAS_COINS", {was}),
                std::move(badge), isInflation};
    }
    Frame WithEvent(int64_t amount) const {
        // Numerators count in parts of GetGlobalDenominator(). If that were 100, a numerator of
        // 150 would turn 1000 into 1500, with 1000 shown as the former amount. The event must be
        // set here; both MakeFrames check it before they call.
        const int64_t numerator = PassiveEventManager::GetEventInfoMultiplierNumerator(event);
        return Raised(GetMultiplierNumeratorValue(amount, numerator), amount,
                      DescribeBoost(GetShopType(), numerator, "SHOP_ITEM_EVENT_PERCENT", "SHOP_ITEM_EVENT_MULTIPLIER"));
    }
    // The amount has its shop's inflation in it already.
    std::vector<Frame> WithInflation(int64_t amount) const {
        const int64_t numerator = NumberUtils::GetShopInflationNumerator(GetShopType());
        // A numerator no greater than the denominator raises nothing, so a single plain frame is
        // given and there is nothing to flip.
        if (numerator <= GetGlobalDenominator()) return {Plain(amount)};
        // Works backwards from the raised amount. If the denominator were 100 and the numerator
        // 125, an amount of 5000 would be shown as having been 4000.
        const int64_t was = NumberUtils::GetDevideNumeratorValue(amount, numerator);
        const std::string badge =
            GetGlobalText("SHOP_ITEM_INFLATION_MULTIPLIER", {GetMultiplierFromNumerator(numerator)});
        return {Plain(was), Raised(amount, was, badge, true)};
    }

    Data item;
    EventRef event;

private:
    // The shop type, the kind of booster and the choice of texts all follow from GetItemType, so a
    // subclass can't mix them up.
    bool IsGems() const { return GetItemType() == ItemType::GEM; }
    ShopType GetShopType() const { return IsGems() ? ShopType::GEM : ShopType::COIN; }
    // Dereferenced without a check: an item type used by a subclass needs a BoosterKind of its
    // own.
    const BoosterKind& GetBoosterKind() const { return *BoosterKind::Of(GetItemType()); }
    double GetPrice() const { return ReadValue<double>(product, "price"); }

    // Sets both tags and both amounts for each frame, so that nothing of the frame before it stays
    // visible. A plain frame hides both tags and clears the former amount.
    void ShowFrame(const Frame& frame) {
        SetText("Text", frame.total);
        SetText("Text Was", frame.was);
        SetActive("Sale", !frame.badge.empty() && !frame.isInflation);
        SetActive("Inflation", frame.isInflation);
        SetText(frame.isInflation ? "Inflation/Text" : "Sale/Text", frame.badge);
    }

    // Takes the frames by value, because the vector in UpdateValues is gone by the time the
    // routine resumes. The first frame is already on show, so the loop begins with the second.
    // With three frames and a "flipEffectInterval" of 0.5, the amount changes after about 0.7 and
    // 1.9 seconds.
    Routine Flip(std::vector<Frame> frames) {
        constexpr float HALF_A_FLIP = 0.2f, BETWEEN_FLIPS = 1;
        for (size_t next = 1; next < frames.size(); ++next) {
            co_await Seconds(next == 1 ? Read<float>("flipEffectInterval", 0) : BETWEEN_FLIPS);
            GetAnimator()->SetTrigger("Flip");
            // The text is swapped in the middle of the animation, not at its start.
            co_await Seconds(HALF_A_FLIP);
            ShowFrame(frames[next]);
        }
        UpdateTags(true);
    }

    void UpdateTags(bool shows) {
        using ClientModels::ProductTagType;
        // At most one of the three tags is shown, and the next tier goes before what the product's
        // own tag says.
        const bool isTierUp = Read<bool>("isTierUp", false);
        const ProductTagType tag = ReadValue(product, "tagType", ProductTagType::NONE);
        SetActive("Tier Up", shows && isTierUp);
        SetActive("Most Popular", shows && !isTierUp && tag == ProductTagType::POPULAR);
        SetActive("Best Value", shows && !isTierUp && tag == ProductTagType::BEST);
    }

    Routine ActiveBenefits() {
        constexpr float BENEFITS_DISPLAYING_TIME = 2;
        SetActive("Benefits", true);
        co_await Seconds(BENEFITS_DISPLAYING_TIME);
        SetActive("Benefits", false);
    }

    // By the example of this pack and its booster's first segment, with what events make of them.
    Routine ShowBoosterInformation() {
        SendAE(IsGems() ? "client_click_gem_booster_information" : "client_click_coin_booster_information");
        const auto settings = ReadValue<BlackboardList>(GetItemFromProduct(booster, 0), "setting");
        const auto raise = [](int64_t amount, const EventRef& by) {
            return GetMultiplierNumeratorValue(amount, PassiveEventManager::GetEventInfoMultiplierNumerator(by));
        };
        // The segment's multiplier is raised by the booster's event for all multipliers, while the
        // amount below is raised by the event of the pack's shop. The two must not be swapped, as
        // they come from different events.
        const int64_t numerator = raise(ReadValue<int64_t>(ItemAt(settings, 0), "multiplierNumerator"),
                                        PassiveEventManager::GetActiveEventInfo(GetBoosterKind().all));
        const int64_t amount = raise(GetAmount(), event);
        // One row: the amount, the multiplier and what both make together. If the denominator were
        // 100, 1000 coins and a numerator of 200 would give 2000.
        const List<List<Value>> example{List<Value>{amount, numerator, GetMultiplierNumeratorValue(amount, numerator)}};
        const MetaPopupUtils::InformationPopup pages{
            1, IsGems() ? "Gem Booster Information Page {0}" : "Coin Booster Information Page {0}",
            "BOOSTER_INFORMATION_TEXT_{0}"};
        co_await MetaPopupUtils::OpenCommonInformationPopupCoroutine(sceneObject, pages, [example](SceneObject& popup) {
            BlackboardUtils::SetOrCreateValue(Blackboard::Of(popup), "datasList", example);
        });
    }
    // What the player gets without one.
    virtual int64_t GetAmount() const = 0;

    Data booster;
    bool showFlipEffect = false;
    Frame offer;  // which the flips lead to
    SoleRoutine flipping, benefits;
};
DESCRIBE(PackCell, PopupShopItemControllerBase)

class PopupShopItemCoinController : public PackCell {
    OBJECT(PopupShopItemCoinController)

protected:
    ItemType GetItemType() const override { return ItemType::CREDIT; }
    int64_t GetAmount() const override {
        return LevelUtils::GetLevelMultiplierNumeratorValue(GetBeforeLevel(), "coin");
    }

    // Only one thing is told: an event, else a new multiplier of the level, else the inflation.
    std::vector<Frame> MakeFrames() const override {
        const int64_t coins = GetAmount();
        // An event hides the other raises, though the amount it starts from has the level's
        // multiplier in it already.
        if (event) return {Plain(coins), WithEvent(coins)};
        if (LevelUtils::GetLevelMultiplierNumerator("coin") < 1 || !LevelUtils::CheckPrefsLevelMultiplier())
            return WithInflation(coins);
        // Starts from the same GetBeforeLevel as GetAmount, so the two frames differ by the
        // level's multiplier alone.
        const int64_t was = LevelUtils::GetPrevLevelMultiplierNumeratorValue(GetBeforeLevel(), "coin");
        const std::string ratio = LevelUtils::GetLevelMultiplierStringFromPreviousSection("coin");
        return {Plain(was), Raised(coins, was, GetGlobalText("SHOP_ITEM_EVENT_MULTIPLIER", {ratio}))};
    }

private:
    int64_t GetBeforeLevel() const {
        // The tier's multiplier is applied to the base first, and the product's additional one to
        // the result. The level's multiplier is left to the callers, which need it both as it is
        // and as it was.
        return NumberUtils::GetAdditionalMultiplierNumeratorValue(
            TierUtils::GetCurrentTierMultiplierValue(ReadValue<int64_t>(item, "baseCredit")),
            ReadValue<int64_t>(item, "additionalCreditMultiplierNumerator"));
    }
};
DESCRIBE(PopupShopItemCoinController, PackCell)

class PopupShopItemGemController : public PackCell {
    OBJECT(PopupShopItemGemController)

protected:
    ItemType GetItemType() const override { return ItemType::GEM; }
    int64_t GetAmount() const override {
        return TierUtils::GetCurrentTierMultiplierValue(ReadValue<int64_t>(item, "gem"));
    }

    std::vector<Frame> MakeFrames() const override {
        // Unlike coins, gems tell of both raises, in up to three frames. With an inflation of 1.1
        // and an event that doubles, an amount of 110 goes from 100 to 110 to 220; the event's
        // former amount is the total of the frame before it.
        std::vector<Frame> frames = WithInflation(GetAmount());
        if (event) frames.push_back(WithEvent(GetAmount()));
        return frames;
    }
};
DESCRIBE(PopupShopItemGemController, PackCell)

}

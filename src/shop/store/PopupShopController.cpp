/*
 * Runs the shop popup: it builds the cells and headers of both tabs once, then shows one tab at a
 * time. A chosen tab, a change of state and a purchase all come to OnSelectTab, which settles the
 * index, refills the cells of that tab and redraws the balance. A cell is handed its data through
 * its blackboard and answers a sale with ON_PURCHASED, sent to the "parentShop" it was given. The
 * tabs must be opened before cells are made, and the cells made before a tab is selected.
 */
#include "analytics/BiEventUtils.h"
#include "app/messages/IAMRouter.h"
#include "app/objects/MetaObjectUtils.h"
#include "core/files/PlayerPrefsUtils.h"
#include "net/KorvaneClientAPI.h"
#include "shop/store/PopupShopItemControllerBase.h"
#include "state/Features.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/shop/Bucks.h"
#include "wire/enums/Event.h"
#include "wire/enums/Lobby.h"
#include "wire/messages/Session.h"
#include "wire/messages/Shop.h"

namespace Korvane::Shopping {

// The shop: a tab of coins, one of gems if the server sells any, and below them what there is besides.
class PopupShopController : public PopupView {
    OBJECT(PopupShopController)

    // The cells flip one after the other.
    float defaultDelay = 0.5f, interval = 0.1f;

    void OnSelectTab(int index) {
        // An index that isn't the gem tab's, or a gem tab without a shop, ends up at the coins, so
        // values from outside can be passed in unchecked.
        currentTabIndex = index == GEM_TAB_INDEX && tabs[GEM_TAB_INDEX].shop ? GEM_TAB_INDEX : COIN_TAB_INDEX;
        // Written only if it differs, as when the index came from "initTabIndex" or fell back to
        // the coins.
        if (const Element area = Find("Tab Area"); area.GetInt() != currentTabIndex) area.SetInt(currentTabIndex);
        Tab& tab = tabs[currentTabIndex];
        // Each tab is reported once while the popup lives, at its first showing; the later calls
        // that merely refresh it are not counted.
        if (!std::exchange(tab.isReported, true))
            AEUtils::SendAEStoreOpened(tab.reportedAs, ReadValue<int>(tab.shop, "id"), GetContextId(), "coin");
        for (const Tab& each : tabs) SetActive(each.listName, &each == &tab);
        // The hidden tab isn't filled, so its cells keep their first flip until the player gets to
        // see them.
        FillTab(tab);
        UpdateVizadBucks();
    }

    void OnUpdateVariables() {
        // Choosing the same tab again is what refreshes its cells.
        OnSelectTab(currentTabIndex);
        Find("Tier Bonus Area/Icon Tier Multiplier").SetValue("isRefresh", true);
        // The mark is cleared before the new attempt, so that another failure can set it again.
        // This gives one retry for each update.
        for (Tab& tab : tabs)
            if (std::exchange(tab.hasLostPicture, false)) LoadPicture(tab);
    }

    void OpenPopupBenefit() {
        BiEventUtils::SendBiClientClickButton("shop_tier_info", GetContextId());
        AEUtils::SendAE("client_click_rewards_program");
        OpenPopup("VIP Rewards Scene");
    }

    // The shop is already on show with the balance known so far when this is started; the redraw
    // at the end puts in the new one.
    Routine RequestBucksAmount() {
        if (!GetAvailableBucks()) co_return;
        const auto take = [](const auto& answer) { UpdateUserBucks(answer.userBucks); };
        co_await Ask(KorvaneClientAPI::RequestBucksAmount, {},
                     {.unlisted = Unlisted::GoOn, .showsLoading = false, .apply = take});
        UpdateVizadBucks();
    }

    bool OnCheckHasPreBbbReward() {
        return Read<bool>("/hasPreBbbReward", false) && OpenPopup("Popup Pre Whale Bonus Scene");
    }

protected:
    void SetUp() override {
        // Comes first, because the cells, the other parts and the report of the opening pass the
        // context id on.
        InitBIContextID();
        // The blackboard may name another shop for either tab; the tab's items, lists and reported
        // type stay as they are.
        tabs[COIN_TAB_INDEX].Open(Read<ShopType>("coinShopType", ShopType::COIN));
        tabs[GEM_TAB_INDEX].Open(Read<ShopType>("gemShopType", ShopType::GEM));
        for (Tab& tab : tabs) {
            MakeCells(tab);
            MakeHeader(tab);
        }
        SetActive("Tab Area/Tab Gem", tabs[GEM_TAB_INDEX].shop);
        SetActive("Daily Boost Item", !GetShopProductGroups(ShopType::DAILY_BOOST).empty());
        SetActive("Button Item Sale", GetShopBB(ShopType::GEM_BAB_PROMOTION));
        // These parts stand in the scene already, so they need the same introduction as the cells
        // but no making.
        for (const char* const name : {"Daily Boost Item", "VIP Bonus"}) Introduce(Find(name));

        OnClick("Tab Area", [this] {
            // A click that leaves the index as it was would otherwise refill the whole tab.
            if (const int index = Find("Tab Area").GetInt(); index != currentTabIndex) OnSelectTab(index);
        });
        OnClick("Tier Bonus Area", &PopupShopController::OpenPopupBenefit);
        OnClick("Button Item Sale", &PopupShopController::OpenItemSale);
        OnEvent(PopupShopItemControllerBase::ON_PURCHASED, &PopupShopController::OnPurchased);
        FollowChanges(&PopupShopController::OnUpdateVariables);

        // Passed through OnSelectTab like a click, so an index that can't be shown ends at the
        // coins.
        OnSelectTab(Read<int>("initTabIndex", COIN_TAB_INDEX));
        RequestBucksAmount();
        OnCheckHasPreBbbReward();
    }

    // Who leaves with nothing may be made an offer, but not each time.
    void OnClose() override {
        EventSender::SendGlobalMetaEvent({"CloseShop"});
        constexpr const char* LAST_OFFER = "LAST_OFFER_OF_SHOP";
        // The last offer is kept in seconds, while HasPassed works in milliseconds, hence the
        // factor of 1000. Without a kept time the 0 lies far in the past, so the first offer isn't
        // held back. After one, ten minutes must go by.
        if (hasSold || !Read<bool>("IsEnableCloseIAM", false) ||
            !TimeUtils::HasPassed(10 * TimeUtils::ONE_MIN_MS, PlayerPrefsUtils::GetInt64(LAST_OFFER, 0) * 1000))
            return;
        // The time is noted only if a message was really triggered; a refusal doesn't start the
        // wait.
        if (IAMRouter::Instance()->TriggerIAM(IAMRouter::Trigger::CLOSE_SHOP,
                                              {IAMUtils::GetIamCaller(), GetContextId()}))
            PlayerPrefsUtils::SetInt64(LAST_OFFER, TimeUtils::GetCurrentTime());
    }

private:
    static constexpr int COIN_TAB_INDEX = 0, GEM_TAB_INDEX = 1;
    static constexpr size_t CELL_COUNT = 6;

    // The members up to flips are filled by position from the list at tabs, so their order must
    // match it. The rest is found when the tab is opened and filled.
    struct Tab {
        void Open(ShopType asked) {
            type = asked;
            shop = GetShopBB(type);
        }

        // Stays fixed even when Open is given another type.
        ShopType reportedAs;
        ItemType itemType;
        const char *listName, *cellName, *headerName;
        StateValue<bool> flips;  // until it was first shown in this session
        ShopType type = ShopType::UNKNOWN;
        Data shop;
        std::vector<Element> cells;
        // Kept so that a picture that failed can be asked for again.
        std::string pictureUrl;
        bool isReported = false, hasLostPicture = false;
    };

    // An id given to this popup goes before the shared one. The shared one is cleared in both
    // cases, so that it doesn't stick to a later opening.
    void InitBIContextID() {
        if (Read<std::string>("_biContextID", "").empty()) Write("_biContextID", GetShopBiContextId());
        SetShopBiContextId("");
    }

    static int GetMetaGameEventId() {
        using enum EventInfoType;
        // A locked feature gives 0, the same value that a cell falls back to when it was told of
        // no event.
        return IsLockedFeature(ClientModels::LockedFeatureType::META_GAME)
                   ? 0
                   : IdOf(FindEvent({COLLECTING_GAME, BOSS_RAIDERS, CLUB_ARENA}));
    }

    // Without "parentShop" a sale made in the part wouldn't reach OnPurchased, and the event id
    // goes from here into the terms of the purchase.
    void Introduce(Element part) {
        part.SetValue("parentShop", Ref(sceneObject));
        part.SetValue("_biContextID", GetContextId());
        part.SetValue("_metaGameEventID", GetMetaGameEventId());
    }

    // A product that isn't of the tab's kind gets no cell.
    void MakeCells(Tab& tab) {
        for (Blackboard* const group : GetShopProductGroups(tab.shop)) {
            const BlackboardList products = GetProductList(group);
            // Looks at the first product of the group because that is the one the cell will sell.
            // A group passed over here takes none of the six places.
            if (!GetItemFromProduct(ItemAt(products, 0), tab.itemType)) {
                Log::Warning("[Shop] Product {} is passed over.", ReadValue<int>(ItemAt(products, 0), "id"));
                continue;
            }
            if (tab.cells.size() == CELL_COUNT) break;
            const std::string name = fmt::format("{} {}", tab.cellName, tab.cells.size() + 1);
            const Element cell = Element::Of(MetaObjectUtils::MakePrefab(
                MetaStringDefine::LOBBY_BUNDLE_NAME(), tab.cellName, Find(tab.listName).GetObject(), {}, name));
            Introduce(cell);
            cell.SetValue("productList", products);
            // Must be reckoned before the cell is added, as the count so far is its position. With
            // the defaults, the first cell waits 0.5 and the third 0.7 seconds.
            cell.SetValue("flipEffectInterval", defaultDelay + interval * static_cast<float>(tab.cells.size()));
            tab.cells.push_back(cell);
        }
    }

    // The server may dress a tab with a picture, and with a layout as messages have.
    void MakeHeader(Tab& tab) {
        Blackboard* header = nullptr;
        // If several headers are meant for the same shop, the last one wins.
        for (Blackboard* const each : Read<BlackboardList>("/shopHeaderList", {}))
            if (ReadValue(each, "shopType", ShopType::UNKNOWN) == tab.type) header = each;
        const Element area = Find(tab.headerName);
        // Without a header, the picture falls back to the shop's own.
        tab.pictureUrl = ReadValue<std::string>(header ? header : tab.shop.Get(), "imageUrl");
        LoadPicture(tab);
        SceneObject* const layout =
            header ? MetaObjectUtils::MakePrefab("IAM Shop Header Base", area.GetObject()) : nullptr;
        if (layout) layout->Get<IamViewer>()->LoadIAM(header, 0, IamContentsType::SHOP_HEADER);
    }

    // The failure is noted in the tab itself, so this has to be given an element of tabs and not a
    // copy. OnUpdateVariables does the retry.
    void LoadPicture(Tab& tab) {
        const Element image = Find(tab.headerName).Find("Image");
        image.SetWebImage(
            tab.pictureUrl, [image] { image.SetActive(true); }, Act<>([&tab] { tab.hasLostPicture = true; }));
    }

    void FillTab(const Tab& tab) {
        constexpr StateValue<bool> FLIPS_FOR_LEVEL{"/ShopCoinLevelMultiplyFlipEnabled", true};
        const bool isCoins = tab.itemType == ItemType::CREDIT;
        const bool flipsForLevel =
            isCoins && FLIPS_FOR_LEVEL() && LevelUtils::GetCurrentLevelMultiplierNumerator("coin") > 0;
        // Looked up at each filling, since a purchase adds points and may move the mark to another
        // cell or to none.
        const ContextElement* const tierUp = FindTierUpCell(tab);
        for (const Element& cell : tab.cells) {
            cell.SetValue("isTierUp", static_cast<ContextElement*>(cell) == tierUp);
            cell.SetValue("showFlipEffect", tab.flips());
            cell.SetValue("showLevelMultiplyFlipEffect", flipsForLevel);
            cell.Get<PopupShopItemControllerBase>()->Refresh();
        }
        // Cleared after the loop, so that the cells of one filling see the same value.
        tab.flips.Set(false);
        if (isCoins) FLIPS_FOR_LEVEL.Set(false);
    }

    // The cheapest whose points bring the next tier.
    Element FindTierUpCell(const Tab& tab) const {
        const auto points = Read<int64_t>("/me/accRp");
        Element best;
        double bestPrice = std::numeric_limits<double>::max();
        for (const Element& cell : tab.cells) {
            Blackboard* const product =
                ItemAt(ReadValue<BlackboardList>(Blackboard::Of(*cell.GetObject()), "productList"), 0);
            const auto more = ReadValue<int64_t>(GetItemFromProduct(product, tab.itemType), "rp");
            const auto price = ReadValue<double>(product, "price");
            // On equal prices the earlier cell stays. With 900 points and a tier that begins at
            // 1000, a pack of 50 points doesn't count; of two packs with 120 and 300 points, the
            // cheaper is taken.
            if (TierUtils::GetTier(points + more) > TierUtils::GetTier(points) && price < bestPrice) {
                best = cell;
                bestPrice = price;
            }
        }
        return best;
    }

    bool GetAvailableBucks() const { return Read<bool>("_isAvailableBucks", false); }
    bool IsActiveBucksUI() const {
        return Read<bool>("/values/misc/ENABLE_BUCKS_SHOP_UI", false) && GetUserTotalBucks() > 0 && GetAvailableBucks();
    }

    // The balance takes the place of the headers.
    void UpdateVizadBucks() {
        SetActive("Vizad Bucks", IsActiveBucksUI());
        // The balance is counted in hundredths: 1250 is given to the text as 12 and 50.
        SetGlobalText("Vizad Bucks/Text", "SHOP_BUCKS", GetUserTotalBucks() / 100, GetUserTotalBucks() % 100);
        // Decides alone which header is visible, so it has to run after currentTabIndex has
        // changed.
        for (const Tab& tab : tabs) SetActive(tab.headerName, &tab == &tabs[currentTabIndex] && !IsActiveBucksUI());
    }

    Routine OpenItemSale() {
        const PopupValues values{{"_biContextID", GetContextId()}};
        const Value isSold = co_await ShowPopup("Popup Item Sale Scene", values);
        // A popup that closes without a value has sold nothing; any other result is treated like a
        // sale from a cell.
        if (!isSold.IsNone()) OnPurchased();
    }

    void OnPurchased() {
        // Keeps OnClose from making an offer to someone who has bought.
        hasSold = true;
        OnUpdateVariables();
        // Not a cell of a tab, so the refresh above doesn't reach it.
        Find("Daily Boost Item").Send({"OnUpdate"});
        OnCheckHasPreBbbReward();
    }

    // The order must agree with COIN_TAB_INDEX and GEM_TAB_INDEX.
    Tab tabs[2] = {
        {ShopType::COIN, ItemType::CREDIT, "Shop List", "Shop Item", "Header Coin", {"/ShopCoinFlipEnabled", true}},
        {ShopType::GEM, ItemType::GEM, "Shop List Gem", "Shop Item Gem", "Header Gem", {"/ShopGemFlipEnabled", true}}};
    int currentTabIndex = COIN_TAB_INDEX;
    bool hasSold = false;
};
DESCRIBE(PopupShopController, PopupView, FIELDS(defaultDelay, interval),
         OPERATIONS(OnSelectTab, OnUpdateVariables, OpenPopupBenefit, RequestBucksAmount, OnCheckHasPreBbbReward))

}

#include "app/objects/MetaObjectUtils.h"
#include "core/host/Analytics.h"
#include "state/rules/TierUtils.h"
#include "state/shop/DailyBoost.h"
#include "state/shop/Shops.h"
#include "views/View.h"
#include "views/timers/Countdown.h"
#include "views/timers/EventTags.h"
#include "wire/enums/Lobby.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

// Opens the main shop at the tab of its blackboard's "_openTabIndex". It stays away while the server sells nothing.
class NavigationBuyButtonController : public View {
    OBJECT(NavigationBuyButtonController)

    void OnOpenShopPopup() { EventSender::SendGlobalMetaEvent({"OpenMainShop", 0, Read<int>("_openTabIndex", 0)}); }
    // What the task UpdateNaviBuyButton has found.
    void ShowOffer(bool isEvent, std::string first, std::string second, int64_t endTimestamp) {
        SetActive("Event Tag", isEvent);
        if (isEvent) ShowEventTag(Find("Event Tag"), endTimestamp, {first, second});
    }

protected:
    void SetUp() override {
        OnClick("", &NavigationBuyButtonController::OnOpenShopPopup);
        if (!GetShopBB(ClientModels::ShopType::COIN)) sceneObject->SetActive(false);
        FollowChanges(&NavigationBuyButtonController::ShowFreeCoins);
        OnMetaEvent("ChangedPopupCount", &NavigationBuyButtonController::ShowFreeCoins);  // they may have been taken
        ShowFreeCoins();
    }

private:
    // Those that wait in the shop. Who has no account would have to join first.
    void ShowFreeCoins() {
        UpdateDailyBoostState();
        SetActive("Free Coins", MayCollectShopVipBonus() || Read<bool>("/dailyBoost/isCollectable", false));
        constexpr int64_t NEVER = std::numeric_limits<int64_t>::max();
        const int64_t bonus = IsReadyShopVipBonus() ? NEVER : GetNextShopVipBonusTimestamp(),
                      boost = Read<bool>("/dailyBoost/isTerminated", true)
                                  ? NEVER
                                  : Read<int64_t>("/dailyBoost/nextCollectTime");
        if (const int64_t next = std::min(bonus, boost); next < NEVER)
            untilReady.Start(*this, next, {}, Act<>(&NavigationBuyButtonController::ShowFreeCoins));
    }

    Countdown untilReady;
};
DESCRIBE(NavigationBuyButtonController, View, OPERATIONS(OnOpenShopPopup, ShowOffer))

// The badge of the player's tier, which leads to what the tiers bring.
class NavigationVipReward : public View {
    OBJECT(NavigationVipReward)

    void OnEnable() override {
        View::OnEnable();
        ShowTier();  // its animator has forgotten it
    }

protected:
    void SetUp() override {
        FollowChanges(&NavigationVipReward::ShowTier);
        const bool hasRewards = MetaObjectUtils::ExistPrefab(MetaStringDefine::LOBBY_BUNDLE_NAME(), REWARDS_SCENE);
        Find("Button Tier").SetBool(hasRewards);
        OnClick("Button Tier", [this] {
            Analytics::CustomEvent("client_click_rewards_program", Dictionary<std::string, Value>());
            OpenPopup(REWARDS_SCENE);
        });
    }

private:
    static constexpr const char* REWARDS_SCENE = "VIP Rewards Scene";

    void ShowTier() const {
        const Element image = Find("Button Tier/Image Tier");
        image.SetValue("Image Tier", TierUtils::GetMeTier());
        if (const auto animator = image.Get<Animator>()) animator->SetInt("Tier", TierUtils::GetMeTier());
    }
};
DESCRIBE(NavigationVipReward, View)

}

/*
 * Holds the lounge's smaller popups: the welcome with a new badge, the end of the event, the ways
 * to earn points, and the shop for days of the lounge with its receipt. They fill their texts from
 * the shared lounge state when they are set up, and some report to analytics that they were
 * opened. The shop has the longest path: it lists products, runs a purchase, shows the receipt,
 * settles, and then closes.
 */
#include "app/popup/ShopScene.h"
#include "events/EventSender.h"
#include "shop/Shop.h"
#include "slot/engine/sound/GSManager.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/NumberUtils.h"
#include "state/shop/Shops.h"
#include "views/PopupView.h"
#include "views/metagames/MetaGameDoor.h"
#include "views/timers/Countdown.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace VipLounge::Utils;

// Tells of a new badge, and leads into the lounge.
class VipLoungeWelcomePopup : public PopupView {
    OBJECT(VipLoungeWelcomePopup)

protected:
    void SetUp() override {
        // With one badge, the icon of "Badge 1" is on and that of "Badge 2" is off.
        for (int i = 0; i < 2; ++i) SetActive(fmt::format("Badges/Badge {}/Icon", i + 1), i < BadgeCount());
        SetGlobalText("Text Expires", "VIP_LOUNGE_WELCOME_EXPIRE_DATE", GetExpireDate());
        // The hint about the points needed goes away once both badges are there.
        SetActive("Text Bottom Info", BadgeCount() < 2);
        SetGlobalText("Text Bottom Info", "VIP_LOUNGE_WELCOME_BOTTOM_INFO", MaxLoungePoint(),
                      GetTimeStampToTimeString(LoungeOpenTimeMillisec()));
        OnClick("Button Check", &VipLoungeWelcomePopup::Check);
        SendAE("client_vip_lounge_popup", {{"popup_name", "vip_lounge_open"}});
    }

private:
    void Check() {
        // The door gets the caller of this popup rather than the popup itself, which closes at the
        // end of this method.
        MetaGameDoor::Find(MetaGameType::VIP_LOUNGE)
            ->Open(GetCaller(), {{"enterType", "lounge_open_popup"}, {"_biContextID", GetContextId()}});
        EventSender::SendGlobalMetaEvent({"OnVIPLoungeWelcomeJoin"});
        Close();
    }
};
DESCRIBE(VipLoungeWelcomePopup, PopupView)

// The lounge's event is over while the benefits go on, or these are over too.
class VipLoungeEndPopup : public PopupView {
    OBJECT(VipLoungeEndPopup)

protected:
    void SetUp() override {
        // An empty expire date means that no benefit is left to announce, so the text tells that
        // the badges have ended.
        if (GetExpireDate().empty()) SetGlobalText("Text Expires", "VIP_LOUNGE_POPUP_BADGES_ENDED");
        else SetGlobalText("Text Expires", "VIP_LOUNGE_POPUP_EVENT_END_EXPIRE_DATE", GetExpireDate());
        SendAE("client_vip_lounge_popup", {{"popup_name", "vip_lounge_ended"}});
    }
};
DESCRIBE(VipLoungeEndPopup, PopupView)

// How points are earned, with the ways there.
class VipLoungeEarningPointPopup : public PopupView {
    OBJECT(VipLoungeEarningPointPopup)

protected:
    void SetUp() override {
        // Each name serves twice, as a key below CHALLENGE_VALUES and as the element in the scene,
        // so both must carry the same names. A value that isn't configured shows as 0.
        for (const char* const challenge :
             {"QUALIFIED_SPINS", "REACH_LEVEL", "COLLECT_SHOP_BONUS", "COLLECT_TIME_BONUS", "COLLECT_LUCKY_SPIN"}) {
            const auto points =
                Read<int64_t>(std::string("/values/misc/VIP_LOUNGE_MISC/CHALLENGE_VALUES/") + challenge, 0);
            Find(challenge).Find("Text Count").SetGlobalText("VIP_LOUNGE_EARNING_POINTS", points);
        }
        // The counts come from the lounge screen's own board, which it hands over as "mainBB" when
        // it opens this popup. The gauge and its text use the same two numbers, so they can't
        // disagree.
        const int spins = Read<int>("mainBB/cumulatedSpinCount", 0), enough = CumulativeSpinMax();
        SetGlobalText("QUALIFIED_SPINS/Text", "VIP_LOUNGE_EARNING_POINT_PLAY_CONTENT_CELL_QUALIFIED_SPINS_TITLE",
                      enough, Read<int64_t>("mainBB/qualifiedBetAmount", 0));
        Find("QUALIFIED_SPINS/Gauge").SetFloat(NumberUtils::GetShare(spins, enough));
        SetGlobalText("QUALIFIED_SPINS/Gauge/Text", "A_PER_B", spins, enough);
        OnClick("Others/Button Coin Shop", [this] { OpenShop(true); });
        OnClick("Others/Button Gem Shop", [this] { OpenShop(false); });
        OnClick("Others/Button Daily Spin", [this] {
            Report("OTHERS");
            OpenPopup("Daily Spin Scene");
        });
        SendAE("client_vip_lounge_popup", {{"popup_name", "vip_lounge_earning_points"}});
        // Opening counts as "PLAY"; following one of the buttons below "Others" reports again as
        // "OTHERS".
        Report("PLAY");
    }

private:
    void Report(const char* category) const {
        SendAE("client_vip_lounge_point_popup", {{"vip_lounge_point", GetCurrentLoungePoint()},
                                                 {"vip_badge", BadgeCount()},
                                                 {"benefit_end_timestamp", BenefitEndTimestamp()},
                                                 {"active_category", category}});
    }
    Routine OpenShop(bool isCoinShop) {
        Report("OTHERS");
        // The routine stays with the shop until it is done; the report has gone out before.
        co_await MetaPopupUtils::OpenYieldingShopSceneCoroutine({.caller = sceneObject, .isCoinShop = isCoinShop});
    }
};
DESCRIBE(VipLoungeEarningPointPopup, PopupView)

// Days of the lounge for sale. While the server pays a share of the stakes back, this also shows what has come
// together.
class VipLoungeSpinRewardController : public PopupView {
    OBJECT(VipLoungeSpinRewardController)

protected:
    void SetUp() override {
        GSManager::Play("Spin_Reward_Shop");
        BlackboardList products;
        // Takes the first product of each group and passes over groups without any. If the first
        // group has two products, the second none and the third one, the first two cells show the
        // first product of groups one and three.
        for (Blackboard* const group : GetShopProductGroups(ClientModels::ShopType::ACTION))
            if (Blackboard* const product = ItemAt(GetProductList(group), 0)) products.push_back(product);
        const std::vector<Element> cells = Find("Products").GetChildren();
        // The scene's cells set the limit: products beyond them aren't shown, and cells without a
        // product are hidden.
        for (int i = 0; i < std::ssize(cells); ++i) {
            const Ref product = ItemAt(products, i, nullptr);
            cells[i].SetActive(product);
            if (!product) continue;
            cells[i].Find("Text Days").SetGlobalText("VIP_LOUNGE_SPIN_REWARD_PRODUCT_DAY", GetDays(product));
            cells[i]
                .Find("Text Coin")
                .SetGlobalText("COMMA_STYLE_COIN", GetCoinProductPredictCoin(product).totalItemCoins);
            cells[i]
                .Find("Button Buy/Text")
                .SetGlobalText("VIP_LOUNGE_SPIN_REWARD_PRICE", ReadValue<double>(product, "price"));
            // The handler holds a Ref of its own, because the list of products ends with this
            // method.
            cells[i].Find("Button Buy").OnClick(Act<>([this, product] { return Purchase(product); }));
        }
        SetActive("Item Collected", Read<Ref<Blackboard>>("/cashbackInfo", nullptr));
        SetGlobalText("Item Collected/Text Collected Coin", "VIP_LOUNGE_CASHBACK", CashbackTotalCredit());
        UpdateCashback();
    }

private:
    // The first reward that opens the lounge for some days decides; without one the result is 0.
    static int GetDays(Blackboard* product) {
        for (Blackboard* const reward : ReadValue<BlackboardList>(product, "rewardList"))
            if (const int days = ReadValue<int>(reward, "openDays")) return days;
        return 0;
    }

    // Called at set-up and again by its own countdown when the cashback ends. If the cashback is
    // no longer active by then, the lock replaces the timer and no new countdown starts.
    void UpdateCashback() {
        SetActive("Item Collected/Lock", !IsCashbackActive());
        SetActive("Item Collected/Text Timer", IsCashbackActive());
        if (!IsCashbackActive()) return;
        untilEnd.Start(*this, CashbackEndTimestamp(), ShowTimeIn(Find("Item Collected/Text Timer")),
                       Act<>(&VipLoungeSpinRewardController::UpdateCashback));
    }

    // The product is taken by value, so that it lives on in the routine while the purchase is
    // awaited.
    Routine Purchase(Ref<Blackboard> product) {
        const int days = GetDays(product);
        // The shop's own result is turned off in favour of the receipt below. If nothing was
        // bought, the popup stays open for another try.
        if (!co_await ShopUtils::Buy({.product = product, .caller = sceneObject, .showsResult = false})) co_return;
        // The credit is read after the purchase, from what using the item has brought.
        co_await ShowPopup(
            {"mgviploungecontents", "Popup VIP Lounge Spin Rewards Received Scene"},
            {{"dayCount", days}, {"credit", ReadValue<int64_t>(ShopUtils::GetItemUseResult(), "earnCredit")}});
        // Settling waits until the player has closed the receipt.
        co_await ShopUtils::Settle(sceneObject);
        Close();
    }

    Countdown untilEnd;
};
DESCRIBE(VipLoungeSpinRewardController, PopupView)

// What was bought there.
class VipLoungeSpinRewardReceivedController : public PopupView {
    OBJECT(VipLoungeSpinRewardReceivedController)

protected:
    void SetUp() override {
        // Both values are passed in by Purchase under these same keys.
        SetGlobalText("Text Days", "VIP_LOUNGE_SPIN_REWARD_PRODUCT_DAY", Read<int>("dayCount"));
        SetGlobalText("Text Coin", "COMMA_STYLE_COIN", Read<int64_t>("credit"));
        OnClick("Button Collect", &VipLoungeSpinRewardReceivedController::Close);
    }
};
DESCRIBE(VipLoungeSpinRewardReceivedController, PopupView)

}

/*
 * Adds up what the levels since "beforeLevel" have given and shows it, then closes by itself after
 * a while. SetUp fills in the rewards first; CheckLevelMultiplier then gathers the grown kinds of
 * products, as items for the list and as upgradeShopList for the reports. If there are none, it
 * stays a passing notice that gives the back button free. Otherwise SetActiveLevelMultiplier makes
 * it a popup with a list, whose rows PopupLevelMultiplierItemController draws, and with buttons to
 * confirm or go to the shop.
 */
#include "app/objects/MetaObjectUtils.h"
#include "core/spin/AutoSpinPatience.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Json.h"
#include "lobby/bonus/TimeBonus.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Screens.h"
#include "state/games/Games.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/shop/Shops.h"
#include "state/shop/VipDeal.h"
#include "ui/popup/PopupManager.h"
#include "views/PopupView.h"
#include "views/list/RecyclingList.h"

namespace Korvane {

// A kind of product whose coins have grown with the level.
struct PopupLevelMultiplierItem {
    // The type is an entry of MULTIPLIER_TYPES and also part of the icon prefab's name; the text
    // is translated already.
    std::string typeValue, nameText;
};

class PopupLevelMultiplierItemController : public View {
    OBJECT(PopupLevelMultiplierItemController)

    void OnInit(const PopupLevelMultiplierItem& item) {
        // The second form has its own icon, which is taken when the first form is off and the
        // second on.
        const bool isSecondDeal =
            item.typeValue == "vipDeal" && !BlackboardQueryUtils::IsVipDealEnabled() && VipDealV2::Utils::IsEnabled();
        // The list uses its rows again for other items, so the icon of the item before must go, or
        // icons would pile up.
        Destroy(iconObject);
        iconObject = MetaObjectUtils::MakePrefab("LM Shop Reward " + (isSecondDeal ? "VipDealV2" : item.typeValue),
                                                 Find("Icon Area").GetObject());
        SetGlobalText(
            "Text Amount", "POPUP_LEVEL_UP_FULL_LEVEL_MULTIPLIER_AMOUNT",
            NumberUtils::SecondDecimalCutting(LevelUtils::GetLevelMultiplierFromPreviousSection(item.typeValue)));
        SetText("Text", item.nameText);
    }

private:
    Ref<SceneObject> iconObject;
};
DESCRIBE(PopupLevelMultiplierItemController, View)

// Tells what the levels since its "beforeLevel" have given, which the answer to the spin has counted already. It lets
// the player spin on, unless it has grown products to show.
class PopupLevelUpFullController : public PopupView {
    OBJECT(PopupLevelUpFullController)

protected:
    void SetUp() override {
        SetupReward();
        GSManager::Play("UI_Level_Up");
        // Must run before SetActiveLevelMultiplier, which shows and reports what this call
        // collects.
        const bool hasMultipliers = CheckLevelMultiplier();
        if (hasMultipliers) SetActiveLevelMultiplier();
        else ReleaseBackButton();
        // A notice stays 3 seconds. With products to look at it stays 10, or as long as auto spin
        // has patience for a choice.
        CloseAfter(!hasMultipliers ? 3 : BlackboardQueryUtils::IsAutoSpin() ? AutoSpinPatience::CHOOSE : 10);
    }
    void OnBack() override { Confirm(); }

private:
    // Both the number above which the arrow appears and the step by which it scrolls.
    static constexpr int ITEMS_THAT_FIT = 4;
    // The position is part of the text key: "pog" at 1 takes the text that ends in ITEM_1. Moving
    // an entry would give it and its neighbours wrong names, so new ones belong at the end, with a
    // text of their own.
    static constexpr const char* MULTIPLIER_TYPES[] = {"coin",      "pog",      "dailyBoost",     "wheel",
                                                       "vipDeal",   "spinDeal", "earlyAccess",    "ticketedBonus",
                                                       "scratcher", "hogDeal",  "didaRuvevozDeal"};

    void SetupReward() const {
        using namespace BlackboardQueryUtils;
        const int level = GetMyLevel();
        int64_t coins = 0, points = 0, gems = 0;
        // The bonus belongs to the level that is left, so the new level isn't counted: from 10 to
        // 12 it adds those of 10 and 11. Several levels at once are told together.
        for (int left = Read<int>("beforeLevel"); left < level; ++left) {
            coins += LevelUtils::GetLevelCreditBonus(left);
            points += LevelUtils::GetLevelRpBonus(left);
            gems += LevelUtils::GetLevelGemBonus(left);
        }
        SetText("Level", std::to_string(level));
        SetGlobalText("Coin/Text Amount", "TEXT_COIN_BONUS", coins);
        SetGlobalText("Vip Point/Text Amount", "TEXT_VIP_BONUS", points);
        SetGlobalText("Gem/Text Amount", "TEXT_GEM_BONUS", gems);
        SetGlobalText("Time Bonus/Text Amount", "TEXT_TIME_BONUS_UP",
                      TimeBonusUtils::GetCoins(level, GetMyTier(), 0).value_or(0));
        ShowNewMachines(Read<int>("beforeLevel"), level);
        // Gems take the place of the VIP points: one of the two is shown, and the points are
        // hidden as soon as there is a gem.
        SetActive("Vip Point", gems == 0);
        SetActive("Gem", gems > 0);
    }

    void ShowNewMachines(int beforeLevel, int level) const {
        std::string names;
        for (Blackboard* const slot : BlackboardQueryUtils::GetUnlockSlotInfoList(beforeLevel, level))
            names +=
                (names.empty() ? "" : ", ") + BlackboardQueryUtils::GetMetaGameTitle(slot->GetValue<int>("gameId"));
        // Without a new machine the whole line is hidden, so its text with no names isn't seen.
        SetActive("Machines", !names.empty());
        SetGlobalText("Machines/Text", "POPUP_LEVEL_UP_FULL_MACHINES", names);
    }

    bool CheckLevelMultiplier() {
        using namespace LevelUtils;
        using NumberUtils::SecondDecimalCutting;
        for (int index = 0; index < std::ssize(MULTIPLIER_TYPES); ++index) {
            const std::string type = MULTIPLIER_TYPES[index];
            if (!LevelUtils::HasGrownSince(Read<int>("beforeLevel"), type)) continue;
            // "vipDeal" is at 4, but takes a text of its own instead of ITEM_4 while the second
            // form is enabled.
            const std::string label =
                type == "vipDeal" && VipDealV2::Utils::IsEnabled() ? "10X_VIP_DEAL" : std::to_string(index);
            items.push_back(
                {type, StringTableUtils::GetGlobalText("POPUP_LEVEL_UP_FULL_LEVEL_MULTIPLIER_ITEM_" + label)});
            // Keyed by type, for the reports alone; the rows ask LevelUtils for their amounts
            // themselves.
            upgradeShopList.Set(
                type,
                Json::Object{{"level_multiplier", SecondDecimalCutting(GetLevelMultiplierNumerator(type))},
                             {"rate_of_increase", SecondDecimalCutting(GetLevelMultiplierFromPreviousSection(type))}});
        }
        return !items.empty();
    }

    void SetActiveLevelMultiplier() {
        // A mere notice skips this step. CloseAfter relies on it to find this popup on top of the
        // others.
        MetaPopupUtils::OpenPopup(sceneObject);
        SetActive("Shade", true);
        SetActive("Shop", true);
        list = Find("Shop/Shop Multiplier Area").Get<RecyclingList>();
        // The rows read items by index whenever they are filled again, so the vector must not
        // change while the list is shown.
        list->SetItems<PopupLevelMultiplierItemController>(items.size(),
                                                           [this](auto& row, int index) { row.OnInit(items[index]); });
        SetActive("Shop/Arrow Right", std::ssize(items) > ITEMS_THAT_FIT);
        OnClick("Shop/Arrow Right", &PopupLevelUpFullController::ShowMoreItems);
        OnClick("Shop/Button Shop", &PopupLevelUpFullController::OpenShop);
        OnClick("Shop/Button OK", &PopupLevelUpFullController::Confirm);
        LevelUtils::UpdatePrefsLevelMultiplier();
        BlackboardQueryUtils::StateValue<bool>{"/ShopCoinLevelMultiplyFlipEnabled"}.Set(true);
        BI_LevelUpShopUpgrade("trigger");
    }

    // After the last ones come the first again.
    void ShowMoreItems() {
        const bool isAtEnd = list->GetRemaining() < 1;
        // Counts from the first visible row: with 0 to 3 in view it goes to 4. At the end it
        // returns to 0.
        list->SmoothScrollTo(isAtEnd ? 0 : list->GetVisibleRows().front().index + ITEMS_THAT_FIT, 0.3f);
    }

    void Confirm() {
        BI_LevelUpShopUpgrade("ok");
        Close();
    }
    void OpenShop() {
        // Set before the shop is asked for, so that the shop's reports can name this popup as
        // where the player came from.
        BlackboardQueryUtils::SetShopBiContextId(GetContextId());
        Close();
        // Carries no value, which MainController takes as the coin shop.
        EventSender::SendGlobalMetaEvent({"OpenMainShop"});
    }
    // Under another popup its time stands still.
    Routine CloseAfter(float seconds) {
        constexpr float STEP = 0.1f;
        while (seconds > 0) {
            co_await Seconds(STEP);
            // Time runs for a notice while no popup is open, and for the popup with products while
            // it is the top one. The 3 seconds of a notice are about 30 such steps, so another
            // popup is noticed within a tenth of a second.
            if (!PopupManager::IsAnyOpen() || PopupManager::Instance()->Peek() == Get<Popup>()) seconds -= STEP;
        }
        Close();
    }

    void BI_LevelUpShopUpgrade(const std::string& triggerType) const {
        SendAE("client_level_up_shop_upgraded", {{"target_level", BlackboardQueryUtils::GetMyLevel()},
                                                 {"type", triggerType},
                                                 {"shop_list", upgradeShopList.Write()}});
    }

    std::vector<PopupLevelMultiplierItem> items;
    Ref<RecyclingList> list;
    Json upgradeShopList;
};
DESCRIBE(PopupLevelUpFullController, PopupView)

}

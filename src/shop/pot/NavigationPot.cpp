#include "analytics/AEUtils.h"
#include "shop/ShopTask.h"
#include "shop/pot/Pot.h"
#include "shop/pot/PotBoosterEvents.h"
#include "views/Performing.h"
#include "views/timers/EventTagController.h"
#include "views/timers/EventTags.h"

namespace Korvane::Shopping {

// The pot in the top bar. Each time that it reaches a new section, a balloon tells what is in it.
class NavigationPotOfGold : public View {
    OBJECT(NavigationPotOfGold)

protected:
    void SetUp() override {
        if (!Read<bool>("/values/misc/PIGGY_BANK_ENABLED", false) || !GetPotOnOffer())
            return sceneObject->SetActive(false);
        OnClick("", [this] {
            AEUtils::SendAE("client_click_pot_of_gold");
            OpenPopup(PopupScene("Popup Pot Of Gold Scene").OrVertical("Popup Pot Of Gold Vertical Scene"));
        });
        OnEvent("OnContentEvent", "EndTurn", &NavigationPotOfGold::ShowFill);
        OnMetaEvent(ON_POT_OF_GOLD_BOUGHT, &NavigationPotOfGold::Refresh);
        for (const char* const name : EVENT_CHANGES)
            OnEvent(PassiveEventManager::ON_PASSIVE_EVENT, name, &NavigationPotOfGold::Refresh);
        Refresh();
    }

private:
    void Refresh() {
        Perform(*this, "UpdateNaviPotOfGoldEvents",
                {{"pogProductBB", Data(GetPotOnOffer())}, {"tagChangeDelay", 1.5f}, {"tagChangeSpd", 0.5f}});
        ShowFill();
    }

    Routine ShowFill() {
        const int before = Read<int>("saveAsPogLevel", -1);
        Perform(*this, "UpdateNaviPotOfGold", {{"productBB", Data(GetPotOnOffer())}});
        if (before < 0 || Read<int>("saveAsPogLevel") <= before) co_return;
        SetActive("Piggy Bank Information", true);
        co_await Seconds(3);
        SetActive("Piggy Bank Information", false);
    }
};
DESCRIBE(NavigationPotOfGold, View)

namespace {

ACTION(UpdateNaviPotOfGold, "", Data productBB, Out<int64_t> saveAsRealPogCoins, Out<int64_t> saveAsTotalPogCoins,
       Out<int> saveAsPogLevel, Out<float> saveAsProportion, Out<double> saveAsEventMultiplier,
       Out<bool> saveAsIsMaxLevel, Out<bool> saveAsIsChangedLevel) {
    const int64_t numerator =
        PassiveEventManager::GetEventInfoMultiplierNumerator(FindEvent({EventInfoType::PIGGY_BANK_MULTIPLY}));
    const int64_t coins = saveAsRealPogCoins = GetPotCoins();
    const int64_t total = saveAsTotalPogCoins =
        GetMultiplierNumeratorValue(coins, std::max(numerator, GetGlobalDenominator()));
    saveAsEventMultiplier = GetMultiplierFromNumerator(numerator);

    const PotFill fill = PotFill::Of(productBB);
    const bool isChanged = saveAsIsChangedLevel = fill.level != ReadValue(self.board, "oldPogLevel", -1);
    BlackboardUtils::SetOrCreateValue(self.board, "oldPogLevel", fill.level);
    saveAsPogLevel = fill.level;
    saveAsProportion = fill.proportion;
    saveAsIsMaxLevel = fill.isFull;

    const Element icon = Element::Of(self.sceneObject);
    fill.Show(icon.Find("Pot"));
    icon.Find("Piggy Bank Information/Text").SetGlobalText("POT_OF_GOLD_INFORMATION", total);
    icon.Find("Text Full Amount").SetGlobalText("POT_OF_GOLD_COIN_TEXT", total);
    if (isChanged) self.Need<Animator>().SetTrigger("Transition");
};

ACTION(UpdateNaviPotOfGoldEvents, "", Data pogProductBB, float tagChangeDelay, float tagChangeSpd,
       Out<int> saveAsEventID) {
    const Element tag = Element::Of(self.sceneObject).Find("Event Tag");
    const auto show = [&](const EventRef& event, int64_t end, std::vector<std::string> texts) {
        saveAsEventID = IdOf(event);
        tag.SetActive(!texts.back().empty());
        if (tag.IsActive())
            tag.Get<EventTagController>()->Initialize({.timer = CountdownTo(end),
                                                       .textList = texts,
                                                       .changeDelay = tagChangeDelay,
                                                       .changeSpd = tagChangeSpd});
    };
    if (const EventRef sale = FindEvent({EventInfoType::PIGGY_BANK_SALE})) {
        const int percent = GetPotOfGoldSalePercent(PassiveEventManager::GetEventInfoIndex(sale));
        show(sale, sale->endTimestamp, {GetGlobalText("TEXT_COMMON_PASSIVE_EVENT_PERCENT_SALE", {percent})});
    } else if (const EventRef more = FindEvent({EventInfoType::PIGGY_BANK_MULTIPLY}); more && !more->hideBadge) {
        show(more, more->endTimestamp,
             {DescribeBoost(ShopType::PIGGY_BANK, PassiveEventManager::GetEventInfoMultiplierNumerator(more),
                            "TEXT_COMMON_PASSIVE_EVENT_ADDITIONAL_PERCENT", "TEXT_COMMON_PASSIVE_EVENT_MULTIPLIER")});
    } else {
        const PotBoosterNews news = PotBoosterNews::Of(pogProductBB);
        show(news.event, news.GetEnd(), {GetGlobalText("NAVI_SHOP_EVENT_POGB_1"), news.Describe()});
    }
};

}

}

/*
 * Draws the pot icon with its fill, its coins and a tag for the event that matters most.
 * ShowPotInBar and ShowPotEvent do the drawing for both the two actions and the
 * NavigationPotOfGold view. To notice a change of level, the first action keeps the previous one
 * on its board as "oldPogLevel", while the view keeps it in a field. The view redraws fill and tag
 * at set-up, on changes and after a purchase, but only the fill when a turn ends.
 */
#include "analytics/AEUtils.h"
#include "core/text/TextsFrom.h"
#include "shop/ShopWords.h"
#include "shop/pot/Pot.h"
#include "shop/pot/PotBoosterEvents.h"
#include "views/timers/EventTagController.h"
#include "views/timers/EventTags.h"
#include "wire/enums/Event.h"
#include "wire/enums/Lobby.h"

namespace Korvane::Shopping {

namespace {

struct PotInBar {
    int64_t coins, total;  // with the event that multiplies them
    double multiplier;
    PotFill fill;
};

// `levelBefore` is -1 at first.
PotInBar ShowPotInBar(SceneObject& object, Blackboard* product, int levelBefore) {
    const int64_t numerator =
        PassiveEventManager::GetEventInfoMultiplierNumerator(FindEvent({EventInfoType::PIGGY_BANK_MULTIPLY}));
    const int64_t coins = GetPotCoins();
    // The numerator is raised to at least the common denominator, so the event can add to the pot
    // but never shrink it: 1,000 coins stay 1,000 for a smaller numerator and become 1,500 at one
    // and a half times the denominator.
    const int64_t total = GetMultiplierNumeratorValue(coins, std::max(numerator, GetGlobalDenominator()));
    const PotFill fill = PotFill::Of(product);
    const Element icon = Element::Of(&object);
    fill.Show(icon.Find("Pot"));
    icon.Find("Piggy Bank Information/Text").SetGlobalText("POT_OF_GOLD_INFORMATION", total);
    icon.Find("Text Full Amount").SetGlobalText("POT_OF_GOLD_COIN_TEXT", total);
    // Fires for a fall as well as a rise, and also on the first showing, since -1 matches no real
    // level.
    if (fill.level != levelBefore) Ref(object.Get<Animator>())->SetTrigger("Transition");
    return {coins, total, GetMultiplierFromNumerator(numerator), fill};
}

// Returns the event that the pot's tag tells of; 0 for none.
int ShowPotEvent(const Element& icon, Blackboard* product, float tagChangeDelay, float tagChangeSpd) {
    const Element tag = icon.Find("Event Tag");
    // The last text decides whether the tag appears. The booster case passes a fixed heading
    // first, so an empty description hides the tag even though the heading has words. The event's
    // ID is returned either way.
    const auto show = [&](const EventRef& event, int64_t end, std::vector<std::string> texts) {
        tag.SetActive(!texts.back().empty());
        if (tag.IsActive())
            tag.Get<EventTagController>()->Initialize({.timer = CountdownTo(end),
                                                       .textList = texts,
                                                       .changeDelay = tagChangeDelay,
                                                       .changeSpd = tagChangeSpd});
        return IdOf(event);
    };
    // There is one tag, so the order of these checks is the priority: a sale, then a multiplier,
    // then booster news. A multiplier with a hidden badge falls through to the booster.
    if (const EventRef sale = FindEvent({EventInfoType::PIGGY_BANK_SALE})) {
        const int percent = GetPotOfGoldSalePercent(PassiveEventManager::GetEventInfoIndex(sale));
        return show(sale, sale->endTimestamp, {GetGlobalText("TEXT_COMMON_PASSIVE_EVENT_PERCENT_SALE", {percent})});
    }
    if (const EventRef more = FindEvent({EventInfoType::PIGGY_BANK_MULTIPLY}); more && !more->hideBadge)
        return show(
            more, more->endTimestamp,
            {DescribeBoost(ShopType::PIGGY_BANK, PassiveEventManager::GetEventInfoMultiplierNumerator(more),
                           "TEXT_COMMON_PASSIVE_EVENT_ADDITIONAL_PERCENT", "TEXT_COMMON_PASSIVE_EVENT_MULTIPLIER")});
    const PotBoosterNews news = PotBoosterNews::Of(product);
    return show(news.event, news.GetEnd(), {GetGlobalText("NAVI_SHOP_EVENT_POGB_1"), news.Describe()});
}

ACTION(UpdateNaviPotOfGold, "", Data productBB, Out<int64_t> saveAsRealPogCoins, Out<int64_t> saveAsTotalPogCoins,
       Out<int> saveAsPogLevel, Out<float> saveAsProportion, Out<double> saveAsEventMultiplier,
       Out<bool> saveAsIsMaxLevel, Out<bool> saveAsIsChangedLevel, StringTableType tableType) {
    const StringTableUtils::TextsFrom texts(tableType);
    // Must be read before the new level is stored below, or the comparison at the end would find
    // no change. The first run reads -1 and so reports a changed level.
    const int before = ReadValue(self.board, "oldPogLevel", -1);
    const PotInBar pot = ShowPotInBar(*self.sceneObject, productBB, before);
    BlackboardUtils::SetOrCreateValue(self.board, "oldPogLevel", pot.fill.level);
    saveAsRealPogCoins = pot.coins;
    saveAsTotalPogCoins = pot.total;
    saveAsEventMultiplier = pot.multiplier;
    saveAsPogLevel = pot.fill.level;
    saveAsProportion = pot.fill.proportion;
    saveAsIsMaxLevel = pot.fill.isFull;
    saveAsIsChangedLevel = pot.fill.level != before;
};

ACTION(UpdateNaviPotOfGoldEvents, "", Data pogProductBB, float tagChangeDelay, float tagChangeSpd,
       Out<int> saveAsEventID, StringTableType tableType) {
    const StringTableUtils::TextsFrom texts(tableType);
    saveAsEventID = ShowPotEvent(Element::Of(self.sceneObject), pogProductBB, tagChangeDelay, tagChangeSpd);
};

}

// The pot in the top bar. Each time that it reaches a new section, a balloon tells what is in it.
class NavigationPotOfGold : public View {
    OBJECT(NavigationPotOfGold)

protected:
    void SetUp() override {
        // Returning here leaves the view hidden without any handlers, so later events don't bring
        // it back.
        if (!Read<bool>("/values/misc/PIGGY_BANK_ENABLED", false) || !GetPotOnOffer())
            return sceneObject->SetActive(false);
        OnClick("", [this] {
            AEUtils::SendAE("client_click_pot_of_gold");
            OpenPopup(PopupScene("Popup Pot Of Gold Scene").OrVertical("Popup Pot Of Gold Vertical Scene"));
        });
        OnEvent("OnContentEvent", "EndTurn", &NavigationPotOfGold::ShowFill);
        OnMetaEvent(ON_POT_OF_GOLD_BOUGHT, &NavigationPotOfGold::Refresh);
        FollowChanges(&NavigationPotOfGold::Refresh);
        Refresh();
    }

private:
    void Refresh() {
        ShowPotEvent(Root(), GetPotOnOffer(), 1.5f, 0.5f);
        ShowFill();
    }

    Routine ShowFill() {
        // The drawing runs before the exchange stores its result, so it still gets the old level.
        // Going from 2 to 3, ShowPotInBar receives 2, `level` becomes 3 and `before` is 2.
        const int before = std::exchange(level, ShowPotInBar(*sceneObject, GetPotOnOffer(), level).fill.level);
        // The balloon needs an earlier level and a rise. The first drawing has -1 and stays quiet,
        // as does a pot that drops back after being bought.
        if (before < 0 || level <= before) co_return;
        SetActive("Piggy Bank Information", true);
        co_await Seconds(3);
        SetActive("Piggy Bank Information", false);
    }

    int level = -1;
};
DESCRIBE(NavigationPotOfGold, View)

}

#pragma once

#include "blackboard/MainBlackboard.h"
#include "blackboard/tasks/TaskFunction.h"
#include "core/text/StringTableUtils.h"
#include "state/Lists.h"
#include "state/PassiveEventManager.h"
#include "state/StateValue.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "state/shop/Shops.h"
#include "views/PopupView.h"
#include "views/effects/Suspense.h"
#include "wire/messages/Common.h"

// The words that the shop's views and their tasks are written in.
namespace Korvane::Shopping {

using namespace BlackboardQueryUtils;
using ClientModels::EventInfoType;
using ClientModels::ItemType;
using ClientModels::ProbType;
using ClientModels::RewardType;
using ClientModels::ShopType;
using NumberUtils::GetGlobalDenominator;
using NumberUtils::GetMultiplierFromNumerator;
using NumberUtils::GetMultiplierNumeratorValue;
using StringTableUtils::GetGlobalText;

using Data = Ref<Blackboard>;

inline constexpr std::string_view TASK_NAMESPACE = "Korvane.Tasks.Actions";
inline constexpr StateValue<Data> PurchaseResponse{"/purchaseResponse"};

// The first of these types that runs.
inline EventRef FindEvent(std::initializer_list<EventInfoType> types) {
    for (const EventInfoType type : types)
        if (const EventRef event = PassiveEventManager::GetActiveEventInfo(type)) return event;
    return {};
}

// What multiplies a shop, as the server wants it told there: "50% more" or "×1.5".
inline std::string DescribeBoost(ShopType shop, int64_t numerator, const char* percentKey, const char* multiplierKey) {
    return IsShopEventPercentText(shop) ? GetGlobalText(percentKey, {NumberUtils::GetAdditionalPercent(numerator)})
                                        : GetGlobalText(multiplierKey, {GetMultiplierFromNumerator(numerator)});
}

// For a task: a click sends the event to the view and the graph that it runs in.
inline void SendOnClick(Element root, std::string_view button, const char* event) {
    root.Find(button).OnClick([root, event] { root.Send({event}); });
}

// A button's "Sale Tag" shows only for a product on sale.
inline void ShowSaleTag(Element button, Blackboard* product) {
    const int percent = GetProductSalePercent(product);
    button.Find("Sale Tag").SetActive(percent > 0);
    if (percent > 0) button.Find("Sale Tag/Text").SetGlobalText("TEXT_COMMON_PASSIVE_EVENT_PERCENT_SALE", percent);
}

}

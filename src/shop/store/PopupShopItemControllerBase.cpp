/*
 * Does what the shop's cells have in common: it takes the product from the blackboard, buys it and
 * shows the rewards that come on top. Refresh prepares the cell and leaves the drawing to the
 * subclass's UpdateValues, while Buy asks the subclass for its terms. Rewards are shown either as
 * one package icon or one by one, in up to three areas.
 */
#include "shop/store/PopupShopItemControllerBase.h"

#include "app/objects/MetaObjectUtils.h"
#include "core/text/TextsFrom.h"
#include "engine/ui/layout/Rectangle.h"
#include "shop/Shop.h"
#include "state/rewards/RewardKinds.h"
#include "views/rewards/RewardCell.h"

namespace Korvane::Shopping {

namespace {

constexpr int MAX_REWARD_COUNT = 3;

std::string GetRewardArea(int number) { return fmt::format("Contents/Reward Item Area {}", number); }

}

// A subclass that overrides this must call it before it reads product.
void PopupShopItemControllerBase::SetUp() {
    product = ItemAt(Read<BlackboardList>("productList", {}), 0);
    Write("product", product);
}

void PopupShopItemControllerBase::Refresh() {
    // Not used by name: it is held until the end of the function, so that it covers what
    // UpdateValues writes.
    const StringTableUtils::TextsFrom texts(tableType);
    InitProperty();
    UpdateValues();
}

Routine PopupShopItemControllerBase::Buy() {
    const ShopUtils::Order order{
        .product = product, .caller = sceneObject, .terms = GetTerms(), .offersBooster = OffersBooster()};
    // The shop is told only of a purchase that went through; a failed one leaves the cells as they
    // are.
    if (co_await ShopUtils::Buy(order)) EventSender::SendEvent(Read<Ref<SceneObject>>("parentShop"), {ON_PURCHASED});
}

void PopupShopItemControllerBase::UpdateRewards() {
    const auto look = ReadValue<Data>(product, "rewardListVisualizeInfo");
    if (ReadValue<bool>(look, "useRewardPackageIcon")) return ShowRewardPackage(look);
    const auto rewards = ReadValue<BlackboardList>(product, "rewardList");
    // Counts the rewards found, not the entries read, so an index that leads to no reward leaves
    // no gap between the areas.
    int shown = 0;
    for (Blackboard* const view : ReadValue<BlackboardList>(look, "rewardViewInfoList"))
        if (Blackboard* const reward = ItemAt(rewards, ReadValue<int>(view, "rewardIndex"));
            reward && shown < MAX_REWARD_COUNT)
            MakeReward(reward, ++shown, ReadValue<int64_t>(view, "quantity"));
}

void PopupShopItemControllerBase::ShowRewardPackage(Blackboard* look) {
    using enum ClientModels::RewardPackageIconSize;
    const auto size = ReadValue(look, "rewardPackageIconSize", UNKNOWN);
    const auto url = ReadValue<std::string>(look, "rewardPackageIconUrl");
    // Without an address or a known size nothing is touched, and the areas stay as the cell has
    // them.
    if (url.empty() || (size != ONE_BY_ONE && size != ONE_BY_TWO)) return;
    // The small icon goes into the first area, the double one into the last.
    const Element area = Find(GetRewardArea(size == ONE_BY_ONE ? 1 : MAX_REWARD_COUNT));
    area.SetActive(true);
    area.Find("Badge").SetActive(false);
    const Element image = Element::Of(MetaObjectUtils::MakePrefab("Shop Rewards Item Web Image", area.GetObject()));
    if (const auto place = image.Get<Rectangle>(); size == ONE_BY_TWO) place->SetSizeDelta({place->GetSize().x, 0});
    image.SetWebImage(url);
}

void PopupShopItemControllerBase::MakeReward(Blackboard* reward, int number, int64_t quantity) {
    const ShownReward shown{.reward = reward, .isInbox = true};
    const RewardKind& kind = RewardKind::Of(shown.GetType());
    if (!kind.IsOnPacks()) return;
    // The same number names the icon's area and its line under "Benefits", which keeps the two
    // lists in step. The line may be lacking, hence Optional.
    const Element area = Find(GetRewardArea(number)), text = Optional(fmt::format("Benefits/Text {}", number));
    area.SetActive(true);
    text.SetActive(true);
    // A coupon has no image elsewhere, as it is shown only in the inbox.
    if (kind.look.image) {
        MetaCommonRewardUtils::CommonRewardResultSetter({area.Find("Image Area"), text}, shown);
    } else {
        MetaObjectUtils::MakePrefab("Image Common Reward Coupon", area.Find("Image Area").GetObject());
        text.SetGlobalText("SHOP_ITEM_BENEFITS_COUPON");
    }
    // A quantity of 0 means that there is no number to show, not that there is no reward.
    area.Find("Badge").SetActive(quantity > 0);
    area.Find("Badge/Text").SetGlobalText("SHOP_REWARD_QUANTITY", quantity);
    // The button that opens the benefits appears once there is a reward to list; a package icon
    // doesn't bring it up.
    SetActive("More Benefits", true);
}

DESCRIBE(PopupShopItemControllerBase, View, FIELDS(tableType), OPERATIONS(Refresh))

}

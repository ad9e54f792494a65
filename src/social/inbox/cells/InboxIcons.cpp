#include "social/inbox/cells/InboxIcons.h"

#include "views/icons/MetaIconUtils.h"

namespace Korvane::InboxUtils {

using BlackboardQueryUtils::ReadValue;

namespace {

constexpr std::pair<InboxIconType, const char*> ICON_TEMPLATES[] = {
    {InboxIconType::CREDIT, "Inbox Icon Coin"},
    {InboxIconType::RP, "Inbox Icon VIP Point"},
    {InboxIconType::DAILY_BOOST, "Inbox Icon Daily Boost"},
    {InboxIconType::PURCHASE_COUPON, "Badge Event"},
    {InboxIconType::FACEBOOK, "Inbox Icon Facebook"},
    {InboxIconType::EMAIL, "Inbox Icon Email"},
    {InboxIconType::FACEBOOK_FRIEND_CONNECT, "Inbox Icon Facebook Friend Join"},
    {InboxIconType::FACEBOOK_SHARE, "Inbox Icon Share"},
    {InboxIconType::PURCHASE_RECOVER_CREDIT, "Inbox Icon Reward Coin"},
    {InboxIconType::PURCHASE_RECOVER_RP, "Inbox Icon Reward VIP Point"},
    {InboxIconType::TIER_UPGRADE, "Image Tier"},
    {InboxIconType::DAILY_BONUS_WHEEL_SPIN, "Inbox Icon Daily Spin"},
    {InboxIconType::TOURNAMENT_WIN, "Inbox Icon Tournament"},
    {InboxIconType::EXP_MULTIPLY, "Inbox Icon Exp Boost"},
    {InboxIconType::RANDOM, "Inbox Icon Mystery Reward"},
    {InboxIconType::NEWS, "Inbox Icon Notice"},
    {InboxIconType::WEB_IMAGE, "Inbox Icon Web Image"},
    {InboxIconType::INSTANT_BONUS, "Inbox Icon Instant Bonus"},
    {InboxIconType::BUY_A_BONUS, "Inbox Icon Buy A Bonus"},
    {InboxIconType::SUPER_BONUS, "Inbox Icon Super Bonus"},
    {InboxIconType::GEM, "Inbox Icon Gem"},
    {InboxIconType::MEGA_WHEEL_SPIN, "Inbox Icon Mega Wheel"},
    {InboxIconType::SPIN_BOOST, "Inbox Icon Label"},
    {InboxIconType::HOG_DEAL, "Inbox Icon Hog Deal"},
    {InboxIconType::FINDER, "Inbox Icon Finder"},
    {InboxIconType::HOG_ITEM_SPYGLASS, "Inbox Icon Hog Booster Spyglass"},
    {InboxIconType::HOG_ITEM_SNIPER, "Inbox Icon Hog Booster Sniper"},
    {InboxIconType::HOG_ITEM_BRUSH, "Inbox Icon Hog Booster Brush"},
    {InboxIconType::VIP_INVITE, "Inbox Icon VIP Invite"},
    {InboxIconType::VIP_EPIC_LOUNGE, "Inbox Icon VIP Epic Lounge"},
    {InboxIconType::VIP_LOUNGE_OPEN_TICKET, "Inbox Icon VIP Lounge Ticket"},
    {InboxIconType::VIP_LOUNGE_JACKPOT, "Inbox Icon VIP Lounge Jackpot"},
    {InboxIconType::DIDARUVEVOZ_DEAL, "Inbox Icon Boss Raiders Deal"},
    {InboxIconType::WILD_PUZZLE, "Inbox Icon Wild Puzzle"},
    {InboxIconType::LEVEL_UP_EXP_BOOST, "Inbox Icon Level Up Exp Boost"},
    {InboxIconType::BUCKS_GIFT, "Inbox Icon Vizad Bucks"},
    {InboxIconType::VIP_DEAL, "Inbox Icon VIP Deal"},
    {InboxIconType::SCRATCHER, "Inbox Icon Scratcher"},
};

}

std::string GetCardPackName(Blackboard* inboxInfo) {
    return StringTableUtils::GetGlobalText("MERGE_CARD_CARD_PACK_" +
                                           BlackboardUtils::FindValue(inboxInfo, "reward/cardPackType").Text());
}

std::string GetInboxIconPrefabName(InboxIconType iconType, Blackboard* inboxInfo) {
    if (iconType == InboxIconType::DEPOT)
        return "Inbox Icon Dorod Ovuzuz Depot " + BlackboardUtils::FindValue(inboxInfo, "reward/depotType").Text();
    if (iconType == InboxIconType::MERGE_CARD_PACK_NORMAL || iconType == InboxIconType::MERGE_CARD_PACK_SELECT)
        return "Inbox Icon Card Pack " + GetCardPackName(inboxInfo);
    for (const auto& [each, name] : ICON_TEMPLATES)
        if (each == iconType) return name;
    return "Inbox Icon Default";
}

SceneObject* MakeInboxIcon(const Element& cell, InboxIconType iconType, Blackboard* inboxInfo) {
    if (iconType == InboxIconType::EMPTY || iconType == InboxIconType::GAME_THUMBNAIL) return nullptr;
    const Element area = cell.Find(iconType == InboxIconType::PURCHASE_COUPON ? "Coupon Area"
                                   : iconType == InboxIconType::TIER_UPGRADE  ? "Image Tier Area"
                                                                              : "Icon Area");
    SceneObject* const icon =
        MetaIconUtils::MakeInboxIconObjectFromName(GetInboxIconPrefabName(iconType, inboxInfo), area.GetObject());
    if (icon && iconType == InboxIconType::SCRATCHER)  // it shows the card itself
        Element::Of(icon).SetValue("rewardInfo", ReadValue<Ref<Blackboard>>(inboxInfo, "reward"));
    return icon;
}

}

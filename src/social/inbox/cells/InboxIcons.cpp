/*
 * Turns an icon type of the inbox into the name of a prefab and builds that prefab inside a cell.
 * Most names come whole from a fixed table; for depots and card packs the table has only the
 * beginning, and the entry supplies the end. Building then picks the area of the cell by type and
 * hands a scratcher its reward. Nothing is kept between calls, so the result depends on the
 * arguments alone.
 */
#include "social/inbox/cells/InboxIcons.h"

#include "state/rewards/RewardLetters.h"
#include "views/icons/MetaIconUtils.h"

namespace Korvane::InboxUtils {

using BlackboardQueryUtils::ReadValue;

namespace {

// Without a default, so that the compiler asks for that of a new icon.
const char* GetTemplate(InboxIconType icon) {
    using enum InboxIconType;
    switch (icon) {
    case CREDIT: return "Inbox Icon Coin";
    case RP: return "Inbox Icon VIP Point";
    case DAILY_BOOST: return "Inbox Icon Daily Boost";
    case PURCHASE_COUPON: return "Badge Event";
    case FACEBOOK: return "Inbox Icon Facebook";
    case EMAIL: return "Inbox Icon Email";
    case FACEBOOK_FRIEND_CONNECT: return "Inbox Icon Facebook Friend Join";
    case FACEBOOK_SHARE: return "Inbox Icon Share";
    case PURCHASE_RECOVER_CREDIT: return "Inbox Icon Reward Coin";
    case PURCHASE_RECOVER_RP: return "Inbox Icon Reward VIP Point";
    case TIER_UPGRADE: return "Image Tier";
    case DAILY_BONUS_WHEEL_SPIN: return "Inbox Icon Daily Spin";
    case TOURNAMENT_WIN: return "Inbox Icon Tournament";
    case EXP_MULTIPLY: return "Inbox Icon Exp Boost";
    case RANDOM: return "Inbox Icon Mystery Reward";
    case NEWS: return "Inbox Icon Notice";
    case WEB_IMAGE: return "Inbox Icon Web Image";
    case INSTANT_BONUS: return "Inbox Icon Instant Bonus";
    case BUY_A_BONUS: return "Inbox Icon Buy A Bonus";
    case SUPER_BONUS: return "Inbox Icon Super Bonus";
    case GEM: return "Inbox Icon Gem";
    case MEGA_WHEEL_SPIN: return "Inbox Icon Mega Wheel";
    case SPIN_BOOST: return "Inbox Icon Label";
    case HOG_DEAL: return "Inbox Icon Hog Deal";
    case FINDER: return "Inbox Icon Finder";
    case HOG_ITEM_SPYGLASS: return "Inbox Icon Hog Booster Spyglass";
    case HOG_ITEM_SNIPER: return "Inbox Icon Hog Booster Sniper";
    case HOG_ITEM_BRUSH: return "Inbox Icon Hog Booster Brush";
    case VIP_INVITE: return "Inbox Icon VIP Invite";
    case VIP_EPIC_LOUNGE: return "Inbox Icon VIP Epic Lounge";
    case VIP_LOUNGE_OPEN_TICKET: return "Inbox Icon VIP Lounge Ticket";
    case VIP_LOUNGE_JACKPOT: return "Inbox Icon VIP Lounge Jackpot";
    case DIDARUVEVOZ_DEAL: return "Inbox Icon Boss Raiders Deal";
    case WILD_PUZZLE: return "Inbox Icon Wild Puzzle";
    case LEVEL_UP_EXP_BOOST: return "Inbox Icon Level Up Exp Boost";
    case BUCKS_GIFT: return "Inbox Icon Vizad Bucks";
    case VIP_DEAL: return "Inbox Icon VIP Deal";
    case SCRATCHER: return "Inbox Icon Scratcher";
    // The space at the end belongs to the name, since the ending is appended to it directly: a
    // depotType of "X" gives "Inbox Icon Dorod Ovuzuz Depot X". The same holds for the card packs
    // below.
    case DEPOT: return "Inbox Icon Dorod Ovuzuz Depot ";  // and its kind
    case MERGE_CARD_PACK_NORMAL:
    case MERGE_CARD_PACK_SELECT: return "Inbox Icon Card Pack ";  // and its name
    case NONE:
    case EMPTY:
    case GAME_THUMBNAIL:
    case DEFAULT: break;
    }
    // Reached by the four types that break out above, and by a number that is no enumerator, so
    // the name is never null or empty.
    return "Inbox Icon Default";
}

}

std::string GetInboxIconPrefabName(InboxIconType iconType, Blackboard* inboxInfo) {
    std::string name = GetTemplate(iconType);
    // Both endings are read from the entry, so for these types the name is complete only with the
    // entry's reward at hand.
    if (iconType == InboxIconType::DEPOT) name += BlackboardUtils::FindValue(inboxInfo, "reward/depotType").Text();
    if (iconType == InboxIconType::MERGE_CARD_PACK_NORMAL || iconType == InboxIconType::MERGE_CARD_PACK_SELECT)
        name += RewardLetters::GetCardPackName(inboxInfo);
    return name;
}

SceneObject* MakeInboxIcon(const Element& cell, InboxIconType iconType, Blackboard* inboxInfo) {
    // Decided before any area is looked up. NONE and DEFAULT aren't among these: they go on and
    // get the default icon.
    if (iconType == InboxIconType::EMPTY || iconType == InboxIconType::GAME_THUMBNAIL) return nullptr;
    // Two types have an area of their own in the cell; the rest share the common one.
    const Element area = cell.Find(iconType == InboxIconType::PURCHASE_COUPON ? "Coupon Area"
                                   : iconType == InboxIconType::TIER_UPGRADE  ? "Image Tier Area"
                                                                              : "Icon Area");
    SceneObject* const icon =
        MetaIconUtils::MakeInboxIconObjectFromName(GetInboxIconPrefabName(iconType, inboxInfo), area.GetObject());
    // The icon can be null, so it is checked before its element is taken. The reward is handed
    // over after the icon is made, because it is set on the new object.
    if (icon && iconType == InboxIconType::SCRATCHER)  // it shows the card itself
        Element::Of(icon).SetValue("rewardInfo", ReadValue<Ref<Blackboard>>(inboxInfo, "reward"));
    return icon;
}

}

/*
 * Gives the inbox's icon types as an enum together with their names. Both are made from the one
 * list in INBOX_ICONS, so an icon added there gets its value and its name at the same time.
 */
#pragma once

#include "engine/describe/Describe.h"

namespace Korvane::InboxCellData {

// What pictures an entry of the inbox. The text "INBOX_ICON_" and its name is the name of its template.
#define INBOX_ICONS                                                                                                    \
    NONE, CREDIT, RP, DAILY_BOOST, EMPTY, PURCHASE_COUPON, FACEBOOK, EMAIL, FACEBOOK_FRIEND_CONNECT, FACEBOOK_SHARE,   \
        PURCHASE_RECOVER_CREDIT, PURCHASE_RECOVER_RP, GAME_THUMBNAIL, TIER_UPGRADE, DAILY_BONUS_WHEEL_SPIN,            \
        TOURNAMENT_WIN, EXP_MULTIPLY, RANDOM, NEWS, WEB_IMAGE, INSTANT_BONUS, BUY_A_BONUS, SUPER_BONUS, DEFAULT, GEM,  \
        MEGA_WHEEL_SPIN, SPIN_BOOST, HOG_DEAL, FINDER, HOG_ITEM_SPYGLASS, HOG_ITEM_SNIPER, HOG_ITEM_BRUSH, VIP_INVITE, \
        VIP_EPIC_LOUNGE, VIP_LOUNGE_OPEN_TICKET, VIP_LOUNGE_JACKPOT, DIDARUVEVOZ_DEAL, DEPOT, WILD_PUZZLE,             \
        LEVEL_UP_EXP_BOOST, BUCKS_GIFT, VIP_DEAL, MERGE_CARD_PACK_NORMAL, MERGE_CARD_PACK_SELECT
// The values are positions in the list, with NONE as 0 and CREDIT as 1. An icon put in the middle
// therefore shifts the numbers of all that follow it.
enum class IconType { INBOX_ICONS };
ENUM_NAMES(IconType, INBOX_ICONS)
#undef INBOX_ICONS

}

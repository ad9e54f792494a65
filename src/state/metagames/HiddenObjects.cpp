/*
 * Keeps the player's finders and boosters on the main blackboard, together with what was last
 * earned of them. Additions and new totals first have to pass Recency, and may then be announced
 * by a global event. The earnings stand apart from the counts, so that they can be summed, copied
 * and cleared without touching what the player owns. The shop checks read their switches from the
 * same blackboard as the earnings.
 */
#include "state/metagames/HiddenObjects.h"

#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "events/EventSender.h"
#include "state/Lists.h"
#include "state/Recency.h"
#include "state/Screens.h"
#include "state/shop/Shops.h"
#include "wire/enums/Lobby.h"
#include "wire/messages/Game.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace BlackboardUtils;
using ClientModels::HiddenUniverseBooster;
using ClientModels::HiddenUniverseBoosterType;
using ClientModels::Nested;

namespace {

constexpr std::string_view EARN_FINDER = "earnFinderFromSpin", EARN_BOOSTER = "earnBooster";

struct BoosterKind {
    HiddenUniverseBoosterType type;
    std::string_view key;
    // The field of the message that belongs to the key, so that one row serves both the message
    // and the blackboard.
    int32_t HiddenUniverseBooster::* count;
};
constexpr BoosterKind BOOSTERS[] = {
    {HiddenUniverseBoosterType::SPYGLASS, "spyglass", &HiddenUniverseBooster::spyglass},
    {HiddenUniverseBoosterType::SNIPER, "sniper", &HiddenUniverseBooster::sniper},
    {HiddenUniverseBoosterType::BRUSH, "brush", &HiddenUniverseBooster::brush},
};

// Empty for a kind outside the table; GetBoosterItemCount then gives 0, and SetBoosterItemCount
// writes nothing.
std::string_view GetKey(HiddenUniverseBoosterType type) {
    for (const BoosterKind& kind : BOOSTERS)
        if (kind.type == type) return kind.key;
    return "";
}

}

namespace HiddenObjects::Utils {

namespace {

Blackboard* FinderInfo() { return GetOrCreateBlackboard(MainBlackboard::Get(), "hiddenUniverseInfo"); }

}

Blackboard* HiddenObjectsInfo() { return GetOrCreateBlackboard(MainBlackboard::Get(), "hiddenObjectsInfo"); }
Blackboard* BoosterInfo() { return GetOrCreateBlackboard(HiddenObjectsInfo(), "booster"); }

void AddFinderCount(int addFinder, bool isBroadcast) {
    if (addFinder == 0 || !Recency::IsAddition(FinderInfo())) return;
    FinderCount.Set(FinderCount() + addFinder);
    if (isBroadcast) EventSender::SendGlobalMetaEvent({"OnUpdateFinderCount"});
}

void UpdateFinderCount(int finder, int maxFinder) {
    // -1 stands for a number that wasn't given: 5 and -1 set the count to 5 and leave the maximum
    // alone. With both at -1 no event goes out either.
    if ((finder == -1 && maxFinder == -1) || !Recency::IsNews(FinderInfo())) return;
    if (finder != -1) FinderCount.Set(finder);
    if (maxFinder != -1) MaxFinder.Set(maxFinder);
    EventSender::SendGlobalMetaEvent({"OnUpdateFinderCount"});
}

void AddItemCount(HiddenUniverseBoosterType type, int count, bool isBroadcast) {
    if (count == 0 || !Recency::IsAddition(HiddenObjectsInfo())) return;
    SetBoosterItemCount(type, GetBoosterItemCount(type) + count);
    if (isBroadcast) EventSender::SendGlobalMetaEvent({"OnUpdateItemCount"});
}

// Tells whether the message holds anything, not whether it was added: a positive count makes it
// true even if Recency turns the addition down. With isBroadcast, each kind added sends its own
// event.
bool AddItemCount(const Nested<HiddenUniverseBooster>& booster, bool isBroadcast) {
    bool hasAny = false;
    if (!booster) return hasAny;
    for (const BoosterKind& kind : BOOSTERS)
        if (const int count = (*booster).*kind.count; count > 0) {
            AddItemCount(kind.type, count, isBroadcast);
            hasAny = true;
        }
    return hasAny;
}

int64_t GetEarnedCount() {
    Blackboard* const info = HiddenObjectsInfo();
    // Finders and boosters go into one number: 2 finders, 1 spyglass and 3 brushes make 6.
    int64_t count = ReadValue<int>(info, EARN_FINDER);
    for (const BoosterKind& kind : BOOSTERS)
        count += ReadValue<int>(ReadValue<Ref<Blackboard>>(info, EARN_BOOSTER), kind.key);
    return count;
}

void CopyEarned(Blackboard* bb) {
    const Blackboard* const info = HiddenObjectsInfo();
    // A variable that isn't there is skipped, and bb keeps what it had under that key.
    for (const std::string_view key : {EARN_FINDER, EARN_BOOSTER})
        if (const Variable* const earned = info ? info->GetVariable(key) : nullptr) CopyVariable(*earned, bb, key);
}

void ClearEarned() {
    Blackboard* const info = HiddenObjectsInfo();
    // Set to 0 rather than removed, so that a later CopyEarned still finds the variables and
    // copies the zeros.
    SetOrCreateValue(info, EARN_FINDER, 0);
    for (const BoosterKind& kind : BOOSTERS) SetOrCreateValue(GetOrCreateBlackboard(info, EARN_BOOSTER), kind.key, 0);
}

}

namespace BlackboardQueryUtils {

using namespace HiddenObjects::Utils;
using ClientModels::ShopType;

namespace {

bool IsShopEnabled(std::string_view switchKey, ShopType type) {
    return ReadValue<bool>(HiddenObjectsInfo(), switchKey) && !GetShopProductGroups(type).empty();
}

bool IsBundleShopEnabled(std::string_view switchKey, ShopType coinShop, ShopType gemShop, bool& isShowCoin) {
    isShowCoin = true;
    if (!ReadValue<bool>(HiddenObjectsInfo(), switchKey)) return false;
    // Coins come first, and gems are looked at only when there is no coin shop. isShowCoin is
    // false both for a gem shop and for neither, so it means something only when the result is
    // true.
    isShowCoin = !GetShopProductGroups(coinShop).IsNone();
    return isShowCoin || !GetShopProductGroups(gemShop).IsNone();
}

}

void UpdateHiddenUniverseFinder(int earnFinder, int64_t serverTimestamp) {
    if (earnFinder > 0) UpdateOtherGamesLastServerTimestamp(serverTimestamp);
    // Sends no event, so whoever shows the count has to be told by other means.
    AddFinderCount(earnFinder, false);
    // Replaced even by 0, so it tells of the last call and isn't a sum.
    SetOrCreateValue(HiddenObjectsInfo(), EARN_FINDER, earnFinder);
}

void UpdateHiddenUniverseBooster(const Nested<HiddenUniverseBooster>& earnBooster, int64_t serverTimestamp) {
    // Unlike a finder count of 0, a missing booster leaves the earlier earnings in place.
    if (!earnBooster) return;
    if (AddItemCount(earnBooster, false)) UpdateOtherGamesLastServerTimestamp(serverTimestamp);
    ClientAPI2Blackboard::SerializeChild(HiddenObjectsInfo(), EARN_BOOSTER, earnBooster);
}

bool IsFinderShopEnabled() { return IsShopEnabled("hiddenUniverseShopActive", ShopType::HIDDEN_UNIVERSE); }
bool IsBoosterShopEnabled() {
    return IsShopEnabled("hiddenUniverseBoosterShopActive", ShopType::HIDDEN_UNIVERSE_BOOSTER);
}
bool IsFinderBundleShopEnabled(bool& isShowCoin) {
    return IsBundleShopEnabled("hiddenUniverseBundleShopActive", ShopType::COIN_WITH_HIDDEN_UNIVERSE,
                               ShopType::GEM_WITH_HIDDEN_UNIVERSE, isShowCoin);
}
bool IsBoosterBundleShopEnabled(bool& isShowCoin) {
    return IsBundleShopEnabled("hiddenUniverseBoosterBundleShopActive", ShopType::COIN_WITH_HOG_BOOSTER,
                               ShopType::GEM_WITH_HOG_BOOSTER, isShowCoin);
}

int GetBoosterItemCount(HiddenUniverseBoosterType type) {
    const std::string_view key = GetKey(type);
    return key.empty() ? 0 : ReadValue<int>(BoosterInfo(), key);
}

// Writes without asking Recency; AddItemCount does that before it comes here.
void SetBoosterItemCount(HiddenUniverseBoosterType type, int count) {
    if (const std::string_view key = GetKey(type); !key.empty()) SetOrCreateValue(BoosterInfo(), key, count);
}

}

}

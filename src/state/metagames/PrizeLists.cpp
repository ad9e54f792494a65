/*
 * Gathers the prizes of scratchers and hidden-object deals in lists that run side by side, where
 * one index means one win. Scratcher popups pass their lists on by sharing them, so a change made
 * through one blackboard shows in the others. New wins are appended, and clearing empties the
 * lists in place.
 */
#include "state/metagames/PrizeLists.h"

#include "engine/object/SceneObject.h"
#include "state/Lists.h"
#include "state/metagames/CollectingGame.h"
#include "wire/enums/Reward.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;
using ClientModels::HogDealJackpotType;
using ClientModels::ScratcherBigWinType;
using ClientModels::ScratcherName;

namespace {

constexpr const char *SCRATCHERS = "_scratcherNameList", *PRIZES = "_prizeList", *WIN_TYPES = "_winTypeList";
constexpr const char *HOG_PRIZES = "prizeList", *HOG_JACKPOTS = "jackpotTypeList";

template <class T>
List<T> GetOrCreateList(Blackboard* bb, const char* key) {
    // A missing list is stored before it is returned, so what callers append reaches the
    // blackboard and not just a temporary.
    auto list = ReadValue<List<T>>(bb, key);
    if (list.IsNone()) SetOrCreateValue(bb, key, list = List<T>::Empty());
    return list;
}

template <class T>
void ShareList(Blackboard* from, Blackboard* to, const char* key) {
    const auto list = ReadValue<List<T>>(from, key);
    // If the source has no list, the target gets a new empty one and the source stays without, so
    // those two aren't linked.
    SetOrCreateValue(to, key, list.IsNone() ? List<T>::Empty() : list);
}

template <class T>
void CopyValue(Blackboard* from, Blackboard* to, const char* key) {
    SetOrCreateValue(to, key, ReadValue<T>(from, key));
}

void SetCaller(Blackboard* popup, SceneObject* caller) {
    // Without a caller, one that was set earlier stays.
    if (caller) SetOrCreateValue(popup, "caller", caller);
}

}

void SetScratcherPopupInfo(Blackboard* scratcherBB, Blackboard* infoBB, SceneObject* caller) {
    if (!infoBB) return;
    SetCaller(scratcherBB, caller);
    CopyValue<int>(infoBB, scratcherBB, "_scratcherId");
    CopyValue<bool>(infoBB, scratcherBB, "_isAuto");
    CopyValue<bool>(infoBB, scratcherBB, "_isReward");
    CopyValue<int>(infoBB, scratcherBB, "_remainingCount");
}

void SetScratcherTotalResultPopupInfo(Blackboard* scratcherBB, Blackboard* infoBB, SceneObject* caller, bool isReward) {
    if (!infoBB) return;
    SetCaller(scratcherBB, caller);
    SetScratcherPrizeInfo(scratcherBB, infoBB, isReward);
}

// Sharing must come first, as it replaces the lists of the target. The redeemed scratcher then
// also lands in the lists of the info that were shared, so a second call with the same info adds
// it again.
void SetScratcherPrizeInfo(Blackboard* scratcherBB, Blackboard* infoBB, bool isReward) {
    ShareList<std::string>(infoBB, scratcherBB, SCRATCHERS);
    ShareList<int64_t>(infoBB, scratcherBB, PRIZES);
    ShareList<int>(infoBB, scratcherBB, WIN_TYPES);
    Blackboard* const redeemed = ReadValue<Ref<Blackboard>>(infoBB, "_scratcherRewardResult");
    if (!isReward && redeemed) SetScratcherPrizeInfoFromRewardResult(scratcherBB, redeemed);
}

// Appends to all three lists even when a field is missing, with UNKNOWN or DEFAULT in its place,
// so the indexes stay aligned.
void SetScratcherPrizeInfoFromRewardResult(Blackboard* scratcherBB, Blackboard* rewardResultBB) {
    const auto name = ReadValue(rewardResultBB, "scratcherName", ScratcherName::UNKNOWN);
    const auto winType = ReadValue(rewardResultBB, "bigWinType", ScratcherBigWinType::DEFAULT);
    GetOrCreateList<std::string>(scratcherBB, SCRATCHERS).push_back(GetScratcherName(name));
    GetOrCreateList<int64_t>(scratcherBB, PRIZES).push_back(ReadValue<int64_t>(rewardResultBB, "credit"));
    GetOrCreateList<int>(scratcherBB, WIN_TYPES).push_back(static_cast<int>(winType));
}

// Popups that share these lists lose their entries too.
void ClearScratcherPrizeInfo(Blackboard* scratcherBB) {
    ReadValue<List<std::string>>(scratcherBB, SCRATCHERS).clear();
    ReadValue<List<int64_t>>(scratcherBB, PRIZES).clear();
    ReadValue<List<int>>(scratcherBB, WIN_TYPES).clear();
}

void AddHogDealTotalPrizeInfo(Blackboard* popupBB, int64_t prize, HogDealJackpotType jackpotType) {
    GetOrCreateList<int64_t>(popupBB, HOG_PRIZES).push_back(prize);
    GetOrCreateList<HogDealJackpotType>(popupBB, HOG_JACKPOTS).push_back(jackpotType);
}

int GetHogDealTotalPrizeCount(Blackboard* popupBB) {
    // Counts the prizes alone, which is enough because AddHogDealTotalPrizeInfo adds a jackpot
    // type, of whatever kind, with each prize.
    return static_cast<int>(ReadValue<List<int64_t>>(popupBB, HOG_PRIZES).size());
}

void ClearHogDealTotalPrizeInfo(Blackboard* popupBB) {
    ReadValue<List<int64_t>>(popupBB, HOG_PRIZES).clear();
    ReadValue<List<HogDealJackpotType>>(popupBB, HOG_JACKPOTS).clear();
}

}

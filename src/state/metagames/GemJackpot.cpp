/*
 * Keeps one visit to the gem jackpot on the main blackboard, where the screens read it by path.
 * Enter begins the visit: it writes the server's answer and puts the progress back to 0, and the
 * later answers then change the same place. Prizes and prices are worked out on demand from what
 * stands there. The events are held outside it, in a list that Enter fills, so Enter has to come
 * before rewards or sale prices are asked for.
 */
#include "state/metagames/GemJackpot.h"

#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/UserSync.h"
#include "state/rules/NumberUtils.h"
#include "wire/messages/Game.h"
#include "wire/messages/Play.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;

namespace {

enum class NoDealAction { NONE, SPIN, COLLECT };
constexpr StateValue<int> NoDealAnswer{"/gemJackpotEnterInfo/noDealAction"};
void Keep(NoDealAction action) { NoDealAnswer.Set(static_cast<int>(action)); }
bool IsKept(NoDealAction action) { return NoDealAnswer() == static_cast<int>(action); }

}

void UpdateGemJackpotEnterInfo(const ClientModels::Nested<ClientModels::GemJackpotInfo>& gemJackpotInfo) {
    ClientAPI2Blackboard::SerializeChild(MainBlackboard::Get(), "gemJackpotEnterInfo", gemJackpotInfo);
    // Comes after the info is written, so that a new one starts unanswered whatever was chosen
    // before.
    Keep(NoDealAction::NONE);
}

bool CheckGemJackPotNoDealOpen() {
    return StateValue<int>{"/gemJackpotEnterInfo/nextProgress"}() > 0 ||
           StateValue<int>{"/gemJackpotEnterInfo/freeSpinCount"}() > 0;
}
// Both answers count as a choice, SPIN as much as COLLECT; the next check looks for COLLECT alone.
bool CheckGemJackPotNoDealClose() { return !IsKept(NoDealAction::NONE); }
bool CheckGemJackPotNoDealReward() { return IsKept(NoDealAction::COLLECT); }
void KeepNoDealAnswer(bool takesPrize) { Keep(takesPrize ? NoDealAction::COLLECT : NoDealAction::SPIN); }

Value GetMetaDebugSpinList() {
    const Variable* const list = FindVariable(nullptr, "/gemJackpotEnterInfo/debugSpins/list");
    return list ? list->GetValue() : Value();
}

}

namespace Korvane::GemJackpotUtils {

using namespace BlackboardQueryUtils;
using namespace BlackboardUtils;
using ClientModels::EventInfoType;
using ClientModels::GemJackpotJackpotSymbolType;

namespace {

List<int> countedEvents;  // those that were on as the server let the player in

// The first event of the type decides, and further ones aren't combined with it. Without one the
// numerator equals the denominator, a ratio of one.
int64_t GetCountedNumerator(EventInfoType type) {
    for (const int id : countedEvents)
        if (const EventRef event = PassiveEventManager::GetEventInfoFromID(id, true); event && event->type == type)
            return PassiveEventManager::GetPromisedNumerator(event);
    return NumberUtils::GetGlobalDenominator();
}

Blackboard* Info() { return GetOrCreateBlackboard(MainBlackboard::Get(), "gemJackpotEnterInfo"); }

void SetProgress(int before, int now) {
    SetOrCreateValue(Info(), "prevProgress", before);
    SetOrCreateValue(Info(), "nextProgress", now);
}

}

int64_t EventRewardMultiply() { return GetCountedNumerator(EventInfoType::GEM_JACKPOT_REWARD_MULTIPLY); }
int64_t EventSpinGemSale() { return GetCountedNumerator(EventInfoType::GEM_JACKPOT_SPIN_GEM_SALE); }
int64_t GemForSpinSale() { return NumberUtils::GetSaleNumeratorValue(GemForSpin(), EventSpinGemSale()); }

int64_t GetRewardCredit() {
    // JackpotInfoIndex is -1 while there is no jackpotInfo, and then the progress picks the prize:
    // at progress 3 it is item 3 of the reward list. An index of 0 is already a hit.
    const int64_t credit = JackpotInfoIndex() < 0 ? ItemAt(SlotReelRewardList(), NextProgress())
                                                  : StateValue<int64_t>{"/gemJackpotEnterInfo/jackpotInfo/credit"}();
    return NumberUtils::GetMultiplierNumeratorValue(credit, EventRewardMultiply());
}

int64_t GetJackpotCredit(GemJackpotJackpotSymbolType type, int64_t eventNumerator) {
    int64_t credit = 0;
    if (type == GemJackpotJackpotSymbolType::GRAND) credit = GrandJackpotRewardAmount();
    // An entry of this type replaces the grand amount set above, and of several the last one wins.
    // Without an entry, a type other than GRAND gives 0.
    for (Blackboard* const reward : StateValue<BlackboardList>{"/gemJackpotEnterInfo/jackpotReelRewardList"}())
        if (ReadValue(reward, "type", GemJackpotJackpotSymbolType::NONE) == type)
            credit = ReadValue<int64_t>(reward, "credit");
    return NumberUtils::GetMultiplierNumeratorValue(credit, eventNumerator);
}

Blackboard* GetGrowingJackpot() {
    const BlackboardList jackpots = StateValue<BlackboardList>{"/gemJackpotEnterInfo/jackpotList"}();
    return jackpots.empty() ? nullptr : jackpots[0];
}

List<List<List<int>>> GetReelSets() {
    auto reels = List<List<int>>::Empty();
    // The keys are dropped, so the reels stand in the order in which the dictionary is walked.
    for (const auto& [index, strip] : ReadValue<Dictionary<int, List<int>>>(Info(), "slotReelBalance"))
        reels.push_back(strip);
    return {reels, {ReadValue<List<int>>(Info(), "jackpotReelSetList")}};
}

bool CheckGemJackpotTrySpin() { return FreeSpinCount() > 0 || GetMyGem() >= GemForSpinSale(); }
bool CheckGemJackpotBonus() { return JackpotInfoIndex() >= 0; }

bool StartSpin() {
    if (FreeSpinCount() < 1) return false;
    FreeSpinCount.Set(FreeSpinCount() - 1);
    return true;
}

void TakeInfo(const ClientModels::GemJackpotInfoResponse& answer) {
    if (answer.gemJackpotEnterInfo) ClientAPI2Blackboard::Serialize(Info(), *answer.gemJackpotEnterInfo);
}

// By their codes, from 0 on.
static void ListDebugSpins() {
    // The position is the code, so a name put in between shifts those after it: MINI_JACKPOT is 7
    // because seven names stand before it.
    static constexpr const char* SPINS[] = {"NONE",
                                            "NO_PROGRESSION",
                                            "NEXT_ONE_PROGRESSION",
                                            "NEXT_TWO_PROGRESSION",
                                            "NEXT_THREE_PROGRESSION",
                                            "NEXT_FOUR_PROGRESSION",
                                            "NEXT_FIVE_PROGRESSION",
                                            "MINI_JACKPOT",
                                            "MINOR_JACKPOT",
                                            "MAJOR_JACKPOT",
                                            "GRAND_JACKPOT"};
    SetOrCreateList(GetOrCreateBlackboard(Info(), "debugSpins"), Name("list"), "DebugSpin", std::size(SPINS),
                    [](Blackboard& spin, size_t code) {
                        SetOrCreateValue(&spin, "code", static_cast<int>(code));
                        SetOrCreateValue(&spin, "description", std::string(SPINS[code]));
                    });
}

void Enter(const ClientModels::GemJackpotEnterResponse& answer) {
    TakeUserSync(answer);
    // An answer without "common" empties the list, so that no event of an earlier visit still
    // counts.
    countedEvents = answer.common ? answer.common->ongoingEventIdList : List<int>();
    ClientAPI2Blackboard::Serialize(Info(), answer);
    // Goes after the answer is written, so that the visit starts with no jackpot hit.
    DestroyBlackboard(Info(), "jackpotInfo");
    SetProgress(0, 0);
    ListDebugSpins();
    if (!answer.jackpotList.empty())
        SetOrCreateValue(Info(), "grandJackpotRewardAmount", answer.jackpotList[0].current);
}

void TakeSpin(const ClientModels::GemJackpotSpinResponse& answer) {
    TakeUserSync(answer);
    // Has to be read before the answer is written, which can overwrite nextProgress. From 2, with
    // an answer of 3, the screens get 2 as the previous and 3 as the next.
    const int before = NextProgress();
    // Unlike in Enter, this goes before the answer is written: a jackpot of the spin before must
    // not linger, while one that this answer brings has to stay.
    DestroyBlackboard(Info(), "jackpotInfo");
    ClientAPI2Blackboard::Serialize(Info(), answer);
    SetProgress(before, answer.nextProgress);
}

void TakeReward(const ClientModels::GemJackpotCollectRewardResponse& answer) {
    TakeUserSync(answer);
    // Without this, GetRewardCredit would go on offering the jackpot just collected.
    DestroyBlackboard(Info(), "jackpotInfo");
    SetProgress(0, 0);
}

void TakeFreeSpin(const ClientModels::GemJackpotVideoAdsClaimResponse& answer) {
    ClientAPI2Blackboard::Serialize(Info(), answer);
    SetOrCreateValue(Info(), "freeSpinCount", FreeSpinCount() + 1);
}

}

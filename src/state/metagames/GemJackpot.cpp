#include "state/metagames/GemJackpot.h"

#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "state/Lists.h"
#include "state/rules/NumberUtils.h"
#include "wire/messages/Game.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;

namespace {

enum class NoDealAction { NONE, SPIN, COLLECT };

NoDealAction GetNoDealAction() {
    return static_cast<NoDealAction>(StateValue<int>{"/gemJackpotEnterInfo/noDealAction"}());
}

}

void UpdateGemJackpotEnterInfo(const ClientModels::Nested<ClientModels::GemJackpotInfo>& gemJackpotInfo) {
    ClientAPI2Blackboard::SerializeChild(MainBlackboard::Get(), "gemJackpotEnterInfo", gemJackpotInfo);
}

bool CheckGemJackPotNoDealOpen() {
    return StateValue<int>{"/gemJackpotEnterInfo/nextProgress"}() > 0 ||
           StateValue<int>{"/gemJackpotEnterInfo/freeSpinCount"}() > 0;
}
bool CheckGemJackPotNoDealClose() { return GetNoDealAction() != NoDealAction::NONE; }
bool CheckGemJackPotNoDealReward() { return GetNoDealAction() == NoDealAction::COLLECT; }

Value GetMetaDebugSpinList() {
    const Variable* const list = FindVariable(nullptr, "/gemJackpotEnterInfo/debugSpins/list");
    return list ? list->GetValue() : Value();
}

}

int64_t Korvane::GemJackpotUtils::GetRewardCredit() {
    const int64_t credit =
        JackpotInfoIndex() < 0
            ? BlackboardQueryUtils::ItemAt(StateValue<List<int64_t>>{"/gemJackpotEnterInfo/slotReelRewardList"}(),
                                           NextProgress())
            : StateValue<int64_t>{"/gemJackpotEnterInfo/jackpotInfo/credit"}();
    const EventRef event =
        PassiveEventManager::GetActiveEventInfo(ClientModels::EventInfoType::GEM_JACKPOT_REWARD_MULTIPLY);
    return NumberUtils::GetMultiplierNumeratorValue(credit,
                                                    PassiveEventManager::GetEventInfoMultiplierNumerator(event));
}

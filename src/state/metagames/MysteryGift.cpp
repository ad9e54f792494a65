#include "state/metagames/MysteryGift.h"

#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "wire/messages/Bonus.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;

void UpdateMysteryGiftInfo(int nextMysteryGiftLevel,
                           const ClientModels::Nested<ClientModels::MysteryGiftInfo>& mysteryGiftInfo) {
    ClientAPI2Blackboard::SerializeChild(MainBlackboard::Get(), "mysteryGiftInfo", mysteryGiftInfo);
    if (nextMysteryGiftLevel > NextMysteryGiftLevel()) NextMysteryGiftLevel.Set(nextMysteryGiftLevel);
}

void ClearMysteryGiftInfo() { DestroyBlackboard(MainBlackboard::Get(), "mysteryGiftInfo"); }

}

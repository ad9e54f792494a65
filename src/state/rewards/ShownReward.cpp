/*
 * Finds a reward's type and values in either of its two shapes, asking the reward itself before
 * its description.
 */
#include "state/rewards/ShownReward.h"

namespace Korvane {

using ClientModels::RewardType;

RewardType ShownReward::GetType() const {
    if (type != RewardType::UNKNOWN || !reward) return type;
    // A "type" that holds something other than a RewardType is passed over, so that "rewardType"
    // still gets its turn.
    for (const char* const key : {"type", "rewardType"})
        if (const Variable* const found = reward->GetVariable(key); found && found->Is<RewardType>())
            return found->Get<RewardType>();
    return type;
}

Blackboard* ShownReward::GetDescription() const {
    Blackboard* const description = reward ? reward->GetValue<Ref<Blackboard>>("rewardInfo").Get() : nullptr;
    return description ? description : reward;
}

Variable* ShownReward::Find(std::string_view key) const {
    if (!reward) return nullptr;
    Variable* const own = reward->GetVariable(key);
    return own ? own : GetDescription()->GetVariable(key);
}

}

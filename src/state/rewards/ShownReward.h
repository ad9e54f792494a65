#pragma once

#include "core/Namespaces.h"
#include "graph/Blackboard.h"
#include "wire/enums/Reward.h"

// Rewards come as blackboards of two shapes. A result, which the server has granted, has a "rewardType", and mostly its
// description as the child "rewardInfo". An info, as the inbox promises it, is such a description, with a "type".
namespace Korvane {

// The screens that show some rewards in a way of their own.
enum class RewardCheckScene { DEFAULT, LEVEL_UP_DASH, EPIC_PASS_V2 };
ENUM_NAMES(RewardCheckScene, DEFAULT, LEVEL_UP_DASH, EPIC_PASS_V2)

// A reward as a screen looks at it.
struct ShownReward {
    Blackboard* reward = nullptr;
    bool isInbox = false;                                               // it is an info
    ClientModels::RewardType type = ClientModels::RewardType::UNKNOWN;  // then the reward tells it
    RewardCheckScene checkScene = RewardCheckScene::DEFAULT;

    ClientModels::RewardType GetType() const;
    // The child "rewardInfo" of a result that has one, else the reward itself.
    Blackboard* GetDescription() const;
    // Its own variable of that name, or else that of its description. Null when neither has one.
    Variable* Find(std::string_view key) const;
    // The same as a value of that kind; numbers are widened.
    template <class T = int64_t>
    T Get(std::string_view key, std::type_identity_t<T> other = T()) const {
        const Variable* const found = Find(key);
        return found ? found->GetValue().To<T>() : other;
    }
};

}

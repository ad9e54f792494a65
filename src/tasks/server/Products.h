#pragma once

#include "tasks/server/Serve.h"

// What the tasks that get the player a product share, however it is paid.
namespace Korvane::Tasks::Actions::ClientAPI {

inline constexpr const char* PURCHASE_RESPONSE = "/purchaseResponse";

// Gives the player the answer's `itemUseResultList`.
void ApplyItems(const Answer& answer);
// For the popups that show what he has got.
inline void AddToPurchaseResponse(std::string_view key, const auto& value) {
    SetOrCreateValue(GetOrCreateBlackboard(MainBlackboard::Get(), "purchaseResponse"), key, value);
}

// The in-app message that has led to a purchase, from the task's blackboard into a request.
template <class Request>
Request WithMessage(Blackboard* agent, Request request) {
    request.iamId = ReadValue<int>(agent, "iamId");
    if (const auto trigger = FindVariable<InAppMessageTriggerType>(agent, "triggerType"))
        request.iamTriggerType = MetaTasks::NameOf(*trigger);
    return request;
}

inline const Otherwise::Known HAS_DAILY_BOOST{Error::DAILY_BOOST_ALREADY_EXIST_ERROR,
                                              "ERROR_DAILY_BOOST_ALREADY_EXIST"};
inline const Otherwise::Known HAS_SUBSCRIPTION{Error::ALREADY_USED_SUBSCRIPTION_ERROR,
                                               "ERROR_ALREADY_USED_SUBSCRIPTION_ERROR"};

}

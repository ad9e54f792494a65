#pragma once

#include "net/RequestState.h"
#include "state/StateValue.h"

// What screens ask before they show or hide something.
namespace Korvane::BlackboardQueryUtils {

// Picture in picture: whether the server allows it, the player wants it, and its button is there.
inline constexpr StateValue<bool> IsPipModeEnabled{"/isPipModeEnabled"};
inline constexpr StateValue<bool> IsPipModeSettingsEnabled{"/userOptions/enablePipMode"};
inline constexpr StateValue<bool> IsPipTriggerButtonEnabled{"/isPipTriggerButtonEnabled"};
inline constexpr StateValue<bool> IsHideUI{"/hideUI"};
inline constexpr StateValue<bool> IsAvailableDeleteAccount{"/isAccountRemovalPermitted"};

// A switch of the server's comparisons. On when the server doesn't tell.
bool IsABEnabled(const std::string& abKey);
// Whether that kind of popup has a layout for a device that is held upright, and whether it is used now.
bool IsAvailableVerticalUI(const std::string& abTypeName);
bool IsEnableVerticalUI(const std::string& abTypeName);

// What the server may tell the player of, as he has chosen.
ClientModels::SystemOptionsUpdateRequest DescribeUserOptions();

void BI_Device_Push_Setting(const std::string& contextID);

}

#pragma once

#include <string>

#include "wire/codec/AnyMessage.h"

namespace Korvane {

// A message as JSON, for logs. Texts that let somebody in, such as access tokens, are left out.
std::string GetText(const ClientModels::AnyMessage& message);

}

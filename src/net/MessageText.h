#pragma once

#include <string>

#include "wire/codec/AnyMessage.h"

namespace Korvane {

// A message as JSON, for logs. Texts that let somebody in or prove a purchase are left out.
std::string GetText(const ClientModels::AnyMessage& message);

}

#pragma once

#include "engine/describe/Type.h"
#include "wire/codec/Table.h"

namespace Korvane::ClientAPI2Blackboard {

// The type of the variable that a field becomes; null for what becomes blackboards, and for bytes, which aren't copied.
const Engine::Type* GetVariableType(const ClientModels::FieldTable& field);

}

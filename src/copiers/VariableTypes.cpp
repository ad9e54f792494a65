/*
 * Finds the engine type of the variable that a protocol field becomes. GetVariableType asks
 * GetItemType for the type of a single item and turns it into a list type for repeated fields;
 * maps come back to GetVariableType for their key and value. A null passes up unchanged, so a map
 * whose values are messages has no type either.
 */
#include "copiers/VariableTypes.h"

#include <algorithm>

#include "engine/describe/Describe.h"
#include "wire/messages/Forward.h"

namespace Korvane::ClientAPI2Blackboard {

using namespace ClientModels;
using namespace Engine;

namespace {

// The enumerations of the protocol. Content too can name them as kinds of values.
struct EnumKind {
    const EnumTable& table;
    TypeRegistration registration;
};
// clang-format off
const EnumKind ENUMS[] = {
#define ENUM(name_) {EnumTableOf<name_>::TABLE, TypeRegistration(TypeOf<name_>())},
#define MESSAGE_FILE "wire/messages/Names.def"
#include "wire/codec/Pass.h"
};
// clang-format on

// The lists in the protocol that nobody else has.
const TypeRegistration OTHERS[] = {TypeRegistration(TypeOf<List<JackpotType>>()),
                                   TypeRegistration(TypeOf<List<LockedFeatureType>>()),
                                   TypeRegistration(TypeOf<List<PokerScratcherWinType>>())};

// The table must be the very object that ENUMS refers to: it is matched by address, and a match is
// taken for granted.
const Type& GetEnumType(const EnumTable& table) {
    const auto isOfTable = [&](const EnumKind& kind) { return &kind.table == &table; };
    return std::find_if(std::begin(ENUMS), std::end(ENUMS), isOfTable)->registration.type;
}

const Type* GetMapType(const MapTable& map) {
    const Type* const key = GetVariableType(map.entry.fields[0]);
    const Type* const value = GetVariableType(map.entry.fields[1]);
    // The type is looked up by its composed name, without a space after the comma, so a dictionary
    // type must be registered under exactly that spelling.
    return value ? Type::Find("Dictionary<" + key->Name() + "," + value->Name() + ">") : nullptr;
}

const Type* GetItemType(const FieldTable& field) {
    switch (field.kind) {
    case FieldKind::Int32:
    case FieldKind::SFixed32: return &TypeOf<int>();
    case FieldKind::Int64: return &TypeOf<int64_t>();
    case FieldKind::UInt32: return &TypeOf<uint32_t>();
    case FieldKind::Bool: return &TypeOf<bool>();
    case FieldKind::Float: return &TypeOf<float>();
    case FieldKind::Double: return &TypeOf<double>();
    case FieldKind::String: return &TypeOf<std::string>();
    case FieldKind::Enum: return &GetEnumType(field.Of<EnumTable>());
    case FieldKind::Map: return GetMapType(field.Of<MapTable>());
    default: return nullptr;
    }
}

}

const Type* GetVariableType(const FieldTable& field) {
    const Type* const item = GetItemType(field);
    // A repeated Int32 gives the list type of int, a single one int itself.
    return item && field.isRepeated ? item->ListOf() : item;
}

}

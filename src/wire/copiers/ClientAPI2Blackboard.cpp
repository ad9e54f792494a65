/*
 * Copies a message into a blackboard by walking the fields of its table. Beside each table stands
 * an array made at compile time, with the variable type of each field in the same order. A field
 * with a type becomes a variable; one without goes by its kind to CopyMessage, CopyList, CopyMap
 * or CopyUnion. These call Serialize again for the messages inside, so the recursion is as deep as
 * the messages are nested.
 */
#include "wire/copiers/ClientAPI2Blackboard.h"

#include <fmt/format.h>

#include <unordered_map>

#include "blackboard/BlackboardTree.h"
#include "wire/codec/Errors.h"

#define FAMILY "wire/messages/All.def"
#include "wire/codec/Structs.h"

namespace Korvane::ClientAPI2Blackboard {

using namespace ClientModels;

namespace {

template <class T>
constexpr bool HOLDS_MESSAGES = std::is_same_v<typename FieldType<T>::Type, Nested<T>>;
template <class T>
constexpr bool HOLDS_MESSAGES<repeated<T>> = HOLDS_MESSAGES<T>;
// Only the value counts, as the key of an entry just becomes a name.
template <class K, class V>
constexpr bool HOLDS_MESSAGES<map<K, V>> = HOLDS_MESSAGES<V>;

// The type of a field's variable; null for what becomes blackboards.
template <class T>
constexpr const Type* VariableType() {
    // Serialize has no branch for a lone bytes field, so null leaves it out of the blackboard.
    if constexpr (HOLDS_MESSAGES<T> || std::is_same_v<T, bytes>) return nullptr;
    else return &TypeOf<typename FieldType<T>::Type>();
}

// clang-format off
#define MESSAGE(name_) constexpr const Type* name_##VariableTypes[] = {
// One entry for each field, in the order of the list, as Serialize steps through this array and
// the table's fields together.
#define FIELD(number_, name_, ...) VariableType<__VA_ARGS__>(),
#define UNION(number_, name_, selector_, members_) nullptr,
// The last null keeps the array valid for a message without fields.
#define END() nullptr};
#define MESSAGE_FILE "wire/messages/All.def"
#include "wire/codec/Pass.h"

constexpr std::pair<const MessageTable*, const Type* const*> VARIABLE_TYPES[] = {
#define MESSAGE(name_) {&name_::TABLE, name_##VariableTypes},
#define MESSAGE_FILE "wire/messages/All.def"
#include "wire/codec/Pass.h"
};
// clang-format on

const Type* const* GetVariableTypes(const MessageTable& table) {
    // Built at the first call and keyed by the table's address, which works because each message
    // has just one table. For a table that isn't in the list, at() throws.
    static const std::unordered_map types(std::begin(VARIABLE_TYPES), std::end(VARIABLE_TYPES));
    return types.at(&table);
}

// An unset message removes the blackboard that an earlier copy may have left under this key, so no
// old values stay readable.
void CopyMessage(Blackboard* bb, Name key, const AnyMessage& message) {
    if (message) Serialize(BlackboardUtils::GetOrCreateBlackboard(bb, key), *message.GetTable(), message.Get());
    else BlackboardUtils::DestroyBlackboard(bb, key.Text());
}

// The table comes from the field and not from an element, so an empty list is still given its type
// name.
void CopyList(Blackboard* bb, Name key, const MessageTable& table, const List<AnyMessage>& messages) {
    BlackboardUtils::SetOrCreateList(
        bb, key, std::string(table.name), messages.size(),
        [&](Blackboard& element, size_t i) { Serialize(&element, table, messages[i].Get()); });
}

// A child for each entry, named by its key.
void CopyMap(Blackboard* bb, Name key, const MapTable& table, const void* map) {
    // Starts anew, as entries that the map no longer has would otherwise stay. An empty map leaves
    // an empty child.
    BlackboardUtils::DestroyBlackboard(bb, key.Text());
    Blackboard* const child = BlackboardUtils::GetOrCreateBlackboard(bb, key);
    const FieldTable& keys = table.entry.fields[0];
    const FieldTable& values = table.entry.fields[1];
    const Items entries = table.getEntries(map);
    for (size_t i = 0; i < entries.count; ++i) {
        // The entry's type isn't known here, so the step is counted in bytes: with entries of 48
        // bytes, the one at i = 2 begins 96 bytes after the first.
        const void* const entry = static_cast<const char*>(entries.first) + i * table.entrySize;
        // Keys that aren't strings are read as int32_t, so 7 becomes the name "7".
        const Name name(keys.kind == FieldKind::String ? As<std::string>(keys.In(entry))
                                                       : std::to_string(As<int32_t>(keys.In(entry))));
        if (!values.isRepeated) {
            CopyMessage(child, name, As<AnyMessage>(values.In(entry)));
            continue;
        }
        // The entry's name stands for a blackboard, so a list needs a key of its own within it.
        static const Name VALUE(BlackboardUtils::LIST_WRAPPER_KEY);
        CopyList(BlackboardUtils::GetOrCreateBlackboard(child, name), VALUE, values.Of<MessageTable>(),
                 As<List<AnyMessage>>(values.In(entry)));
    }
}

// The member's fields land in the message's own blackboard with no child between, so both share
// one set of names.
void CopyUnion(Blackboard* bb, const FieldTable& field, const void* message) {
    const auto& member = As<AnyMessage>(field.In(message));
    if (!member) return BlackboardUtils::DestroyBlackboard(bb, field.name);
    // The selector's number decides which message is expected. For a number without a member,
    // nothing is copied.
    const MessageTable* const table = field.Of<UnionTable>().Find(field.SelectorIn(message));
    if (!table) return;
    // Serialize reads by the offsets of the table it is given, so a member of another type must
    // not get that far.
    if (table != member.GetTable())
        throw WireError(
            fmt::format("{} holds a {} in place of a {}", field.name, member.GetTable()->name, table->name));
    Serialize(bb, *table, member.Get());
}

}

void Serialize(Blackboard* bb, const MessageTable& table, const void* message) {
    const Type* const* type = GetVariableTypes(table);
    for (const FieldTable& field : table.fields) {
        const void* const value = field.In(message);
        // The order matters: isRepeated is asked before the kind Message, so that a list is never
        // read as a single AnyMessage.
        if (*type) BlackboardUtils::SetOrCreateValue(bb, field.name, Value(**type, value), **type);
        else if (field.kind == FieldKind::Union) CopyUnion(bb, field, message);
        else if (field.kind == FieldKind::Map) CopyMap(bb, Name(field.name), field.Of<MapTable>(), value);
        else if (field.isRepeated)
            CopyList(bb, Name(field.name), field.Of<MessageTable>(), As<List<AnyMessage>>(value));
        else if (field.kind == FieldKind::Message) CopyMessage(bb, Name(field.name), As<AnyMessage>(value));
        // Has to run for each field, whichever branch took it; one step left out would give all
        // later fields the type of their neighbour.
        ++type;
    }
}

}

/*
 * Copies wire messages into blackboards, guided by their MessageTable instead of code for each
 * message. Serialize walks the fields and sends each to the copier for its shape; the copiers for
 * messages, lists, maps and unions call back into Serialize, so nesting is followed to any depth.
 * Plain values become variables, messages and maps become child boards. The other public functions
 * choose the target, except CopyFields, which copies from board to board.
 */
#include "copiers/ClientAPI2Blackboard.h"

#include <fmt/format.h>

#include <unordered_map>

#include "blackboard/BlackboardTree.h"
#include "copiers/VariableTypes.h"
#include "wire/codec/Errors.h"

namespace Korvane::ClientAPI2Blackboard {

using namespace ClientModels;

namespace {

// What a field becomes. It has no type where that is no variable of its own.
struct Place {
    Name name;
    const Type* type;
};
const std::vector<Place>& GetPlaces(const MessageTable& table) {
    // Worked out once per table and kept under its address. Serialize holds an iterator into one
    // of these vectors while nested messages add further tables; that works because an
    // unordered_map does not move its elements when it grows.
    static std::unordered_map<const MessageTable*, std::vector<Place>> known;
    const auto [found, isNew] = known.try_emplace(&table);
    if (isNew)
        for (const FieldTable& field : table.fields)
            found->second.push_back({Name(field.name), GetVariableType(field)});
    return found->second;
}

void CopyValue(Blackboard& bb, const Place& place, const void* value) {
    Variable* variable = bb.GetVariable(place.name);
    // An existing variable is reused if its type fits, and otherwise one of the field's type is
    // added. If that yields none, the value is dropped.
    if (!variable || !IsKindOf(variable->GetType(), *place.type)) variable = bb.AddVariable(place.name, *place.type);
    if (variable) variable->Set(Value(*place.type, value));
}

void CopyMessage(Blackboard* bb, Name key, const AnyMessage& message) {
    // A message that is present is written over the child already there. One that is absent
    // removes the child, so that no values of an earlier message linger.
    if (message) Serialize(BlackboardUtils::GetOrCreateBlackboard(bb, key), *message.GetTable(), message.Get());
    else BlackboardUtils::DestroyBlackboard(bb, key.Text());
}

void CopyList(Blackboard* bb, Name key, const MessageTable& table, const List<AnyMessage>& messages) {
    BlackboardUtils::SetOrCreateList(
        bb, key, std::string(table.name), messages.size(),
        [&](Blackboard& element, size_t i) { Serialize(&element, table, messages[i].Get()); });
}

// A child for each entry, named by its key.
void CopyMap(Blackboard* bb, Name key, const MapTable& table, const void* map) {
    // Starting from an empty child drops entries that the new map no longer has. An empty map
    // therefore still leaves a child, with nothing in it.
    BlackboardUtils::DestroyBlackboard(bb, key.Text());
    Blackboard* const child = BlackboardUtils::GetOrCreateBlackboard(bb, key);
    const FieldTable& keys = table.entry.fields[0];
    const FieldTable& values = table.entry.fields[1];
    const Items entries = table.getEntries(map);
    for (size_t i = 0; i < entries.count; ++i) {
        // Entries lie one after another, table.entry.size bytes apart: at size 24, entry 2 starts
        // at byte 48. A key is either a string or read as an int32, so 7 names its child "7".
        const void* const entry = static_cast<const char*>(entries.first) + i * table.entry.size;
        const Name name(keys.kind == FieldKind::String ? As<std::string>(keys.In(entry))
                                                       : std::to_string(As<int32_t>(keys.In(entry))));
        if (!values.isRepeated) {
            CopyMessage(child, name, As<AnyMessage>(values.In(entry)));
            continue;
        }
        // A repeated value cannot sit directly under its key, so the key gets a board of its own,
        // which holds the list under the wrapper key.
        static const Name VALUE(BlackboardUtils::LIST_WRAPPER_KEY);
        CopyList(BlackboardUtils::GetOrCreateBlackboard(child, name), VALUE, values.Of<MessageTable>(),
                 As<List<AnyMessage>>(values.In(entry)));
    }
}

void CopyUnion(Blackboard* bb, const FieldTable& field, const void* message) {
    const auto& member = As<AnyMessage>(field.In(message));
    if (!member) return BlackboardUtils::DestroyBlackboard(bb, field.name);
    const MessageTable* const table = field.Of<UnionTable>().Find(field.SelectorIn(message));
    // A selector without a table in the union writes nothing. If the table is known but the member
    // is of another type, the throw below keeps its bytes from being read with the wrong layout.
    if (!table) return;
    if (table != member.GetTable())
        throw WireError(
            fmt::format("{} holds a {} in place of a {}", field.name, member.GetTable()->name, table->name));
    // The member's fields go straight into bb, beside those of the message around it, and not into
    // a child.
    Serialize(bb, *table, member.Get());
}

}

void Serialize(Blackboard* bb, const MessageTable& table, const void* message) {
    if (!bb) return;
    // place moves in step with table.fields, so the increment at the loop's end must run for every
    // field; a continue would pair later fields with the wrong name and type.
    auto place = GetPlaces(table).begin();
    for (const FieldTable& field : table.fields) {
        const void* const value = field.In(message);
        // The order of the tests matters: a field with a variable type is done here whatever its
        // kind, and isRepeated comes before Message because a list of messages has to be copied as
        // a list.
        if (place->type) CopyValue(*bb, *place, value);
        else if (field.kind == FieldKind::Union) CopyUnion(bb, field, message);
        else if (field.kind == FieldKind::Map) CopyMap(bb, place->name, field.Of<MapTable>(), value);
        else if (field.isRepeated) CopyList(bb, place->name, field.Of<MessageTable>(), As<List<AnyMessage>>(value));
        else if (field.kind == FieldKind::Message) CopyMessage(bb, place->name, As<AnyMessage>(value));
        ++place;
    }
}

Blackboard* SerializeChild(Blackboard* bb, std::string_view key, const MessageTable& table, const void* message) {
    Blackboard* const child = BlackboardUtils::GetOrCreateBlackboard(bb, key);
    Serialize(child, table, message);
    return child;
}

Blackboard* SerializeToListEnd(Blackboard* bb, std::string_view key, const MessageTable& table, const void* message) {
    // Checked before the element is created, so that none is made without a list to hold it. The
    // caller gets null in that case.
    if (BlackboardUtils::GetOrCreateBlackboardList(bb, key).IsNone()) return nullptr;
    Blackboard* const element = BlackboardUtils::CreateBlackboard(std::string(table.name));
    BlackboardUtils::AddToBlackboardList(bb, key, element);
    Serialize(element, table, message);
    return element;
}

void SerializeList(Blackboard* bb, std::string_view key, const MessageTable& table, const void* messages) {
    CopyList(bb, Name(key), table, As<List<AnyMessage>>(messages));
}

// Only fields that from holds as variables are copied. For the others, to keeps what it had.
void CopyFields(const MessageTable& table, const Blackboard* from, Blackboard* to) {
    if (!from) return;
    for (const FieldTable& field : table.fields)
        if (const Variable* const variable = from->GetVariable(field.name))
            BlackboardUtils::CopyVariable(*variable, to, field.name);
}

}

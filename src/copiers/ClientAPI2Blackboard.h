#pragma once

#include "blackboard/BlackboardTree.h"
#include "core/Namespaces.h"
#include "graph/Blackboard.h"
#include "wire/codec/Table.h"

// Copies messages into blackboards, where graphs and views read them by path:
//
//     Serialize(response, SlotSpinResponseV3::Deserialize(body));  // "response/userSyncInfo/credit"
//
// Each field becomes a variable of its own name and type, a nested message a child blackboard, a list of messages a
// list of them. The member of a union has no child: its fields stand beside those of the message. What an earlier copy
// left and this one doesn't set stays, so clear the blackboard first where that matters.
namespace Korvane::ClientAPI2Blackboard {

// Throws a WireError when a union holds another member than its selector names. What stands before it has been copied.
void Serialize(Blackboard* bb, const ClientModels::MessageTable& table, const void* message);

template <class T>
requires requires { T::TABLE; }
void Serialize(Blackboard* bb, const T& message) {
    Serialize(bb, T::TABLE, &message);
}
// Nothing when there is no message.
template <class T>
void Serialize(Blackboard* bb, const ClientModels::Nested<T>& message) {
    if (message) Serialize(bb, *message);
}

// Into the child of that key, which is made where it is missing, and returned. Nothing when there is no message.
Blackboard* SerializeChild(Blackboard* bb, std::string_view key, const ClientModels::MessageTable& table,
                           const void* message);
template <class T>
requires requires { T::TABLE; }
Blackboard* SerializeChild(Blackboard* bb, std::string_view key, const T& message) {
    return SerializeChild(bb, key, T::TABLE, &message);
}
template <class T>
Blackboard* SerializeChild(Blackboard* bb, std::string_view key, const ClientModels::Nested<T>& message) {
    return message ? SerializeChild(bb, key, *message) : nullptr;
}

// The same in place of what stood there.
template <class T>
requires requires { T::TABLE; }
Blackboard* ReplaceChild(Blackboard* bb, std::string_view key, const T& message) {
    BlackboardUtils::ClearBlackboard(BlackboardUtils::GetOrCreateBlackboard(bb, key));
    return SerializeChild(bb, key, message);
}

// Into a new blackboard at the end of the list of that key, which is returned. Nothing when there is no message.
Blackboard* SerializeToListEnd(Blackboard* bb, std::string_view key, const ClientModels::MessageTable& table,
                               const void* message);
template <class T>
requires requires { T::TABLE; }
Blackboard* SerializeToListEnd(Blackboard* bb, std::string_view key, const T& message) {
    return SerializeToListEnd(bb, key, T::TABLE, &message);
}
template <class T>
Blackboard* SerializeToListEnd(Blackboard* bb, std::string_view key, const ClientModels::Nested<T>& message) {
    return message ? SerializeToListEnd(bb, key, *message) : nullptr;
}

// A list of blackboards, one for each message, in place of what the key held.
void SerializeList(Blackboard* bb, std::string_view key, const ClientModels::MessageTable& table, const void* messages);
template <class T>
void SerializeList(Blackboard* bb, std::string_view key, const ClientModels::MessageList<T>& messages) {
    SerializeList(bb, key, T::TABLE, &messages);
}

// Copies what one blackboard has of a message's fields to another.
void CopyFields(const ClientModels::MessageTable& table, const Blackboard* from, Blackboard* to);

}

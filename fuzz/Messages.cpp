#include "Targets.h"
#include "wire/AllMessages.h"
#include "wire/codec/Errors.h"

using namespace Korvane::ClientModels;

// The first two bytes choose the message, the others are the body. One that is taken travels unchanged.
void Fuzz::Messages(std::string_view bytes) {
    if (bytes.size() < 2) return;
    const int number = static_cast<unsigned char>(bytes[0]) | static_cast<unsigned char>(bytes[1]) << 8;
    const MessageTable& table = *ALL_MESSAGES[number % std::size(ALL_MESSAGES)];
    const AnyMessage message(table), copy(table);
    std::string body;
    try {
        DeserializeMessage(table, message.Get(), bytes.substr(2));
        body = SerializeMessage(table, message.Get());
    } catch (const WireError&) {
        return;
    }
    DeserializeMessage(table, copy.Get(), body);
    if (SerializeMessage(table, copy.Get()) != body) __builtin_trap();
}

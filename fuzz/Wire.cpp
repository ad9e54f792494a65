// Reads any bytes as any message: they are refused with a WireError, or make a message that travels unchanged.
#include "wire/AllMessages.h"
#include "wire/codec/Errors.h"

using namespace Korvane::ClientModels;

// The first two bytes choose the message, the others are the body.
extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, size_t size) {
    if (size < 2) return 0;
    const MessageTable& table = *ALL_MESSAGES[(data[0] | data[1] << 8) % std::size(ALL_MESSAGES)];
    const AnyMessage message(table), copy(table);
    std::string body;
    try {
        DeserializeMessage(table, message.Get(), {reinterpret_cast<const char*>(data) + 2, size - 2});
        body = SerializeMessage(table, message.Get());
    } catch (const WireError&) {
        return 0;
    }
    DeserializeMessage(table, copy.Get(), body);
    if (SerializeMessage(table, copy.Get()) != body) __builtin_trap();
    return 0;
}

// Reads any bytes as any message: they are refused with a WireError, or make a message that travels unchanged.
#include "wire/codec/Errors.h"
#include "wire/codec/Message.h"
#include "wire/messages/AllMessages.h"

using namespace Korvane::ClientModels;

// The first two bytes choose the message, the others are the body.
extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, size_t size) {
    if (size < 2) return 0;
    const auto all = AllMessages();
    const MessageTable& table = *all[(data[0] | data[1] << 8) % all.size()];
    const std::shared_ptr<void> message = table.create(), copy = table.create();
    std::string body;
    try {
        DeserializeMessage(table, message.get(), {reinterpret_cast<const char*>(data) + 2, size - 2});
        body = SerializeMessage(table, message.get());
    } catch (const WireError&) {
        return 0;
    }
    DeserializeMessage(table, copy.get(), body);
    if (SerializeMessage(table, copy.get()) != body) __builtin_trap();
    return 0;
}

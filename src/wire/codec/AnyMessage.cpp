#include "wire/codec/AnyMessage.h"

#include "wire/codec/MessageMaker.h"

namespace Korvane::ClientModels {

AnyMessage::AnyMessage(const MessageTable& table)
    : AnyMessage(MessageMaker(MessageMaker::GetSize(table)).Make(table)) {}

void AnyMessage::Destroy() {
    char* const block = reinterpret_cast<char*>(held) - held->place;
    held->table->destroy(held + 1);
    MessageMaker::Release(reinterpret_cast<MessageMaker::Block*>(block));
}

}

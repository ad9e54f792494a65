#include "wire/codec/Alike.h"

#include "wire/codec/ByteWriter.h"
#include "wire/codec/Message.h"

namespace Korvane::ClientModels {

namespace {

bool AreAlike(const FieldTable* field, const FieldTable& other) {
    return field && field->kind == other.kind && field->isRepeated == other.isRepeated && field->of == other.of;
}

std::string WriteField(Key key, std::string_view value) {
    WriteBuffer buffer;
    ByteWriter writer(buffer);
    writer.Reserve();
    writer.WriteKey(key);
    return writer.GetBytes().append(value);
}

}

void TakeAlike(const MessageTable& table, void* message, const MessageTable& otherTable, const void* other) {
    const std::string body = SerializeMessage(otherTable, other);
    std::string taken;
    for (ByteReader reader(body); reader.CanRead();) {
        const Key key = reader.ReadKey();
        const char* const start = reader.GetPosition();
        reader.Skip(key.WireType);
        const FieldTable& from = *otherTable.Find(key.Field);
        const FieldTable* const to = table.Find(from.name);
        if (AreAlike(to, from)) taken += WriteField({to->number, key.WireType}, {start, reader.GetPosition()});
    }
    DeserializeMessage(table, message, taken);
}

}

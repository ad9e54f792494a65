/*
 * Compares our codec with the protobuf library on random bodies. For each table RandomBody writes
 * a body, our reader turns it into a message, and Peer has the library read the same body through
 * a description made from that table. The two results are compared value by value, down through
 * nested messages, and both sides must write the same fields again. As the library learns the
 * messages from our tables, this tests the codec and not the numbers in the tables.
 */
#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/dynamic_message.h>
#include <google/protobuf/io/coded_stream.h>
#include <google/protobuf/io/zero_copy_stream_impl_lite.h>
#include <google/protobuf/wire_format_lite.h>
#include <gtest/gtest.h>

#include <map>
#include <random>

#include "wire/AllMessages.h"
#include "wire/codec/ProtobufWriter.h"

using namespace Korvane::ClientModels;
namespace Proto = google::protobuf;
using Proto::internal::WireFormatLite;

namespace {

// Bodies as the protobuf library writes them, with random values in some of their fields. None is what its field holds
// at first, as that doesn't travel. A negative int32 travels as the uint32 with the same bits.
class RandomBody {
public:
    // Goes through the fields in the order of the table, so an enum is drawn before the union that
    // it selects. Nested messages come back here with a greater depth.
    std::string Write(std::span<const FieldTable> fields, int depth = 0) {
        std::string body;
        Proto::io::StringOutputStream stream(&body);
        Proto::io::CodedOutputStream output(&stream);
        std::map<uint16_t, int32_t> enums;  // by their offset, for the unions that they select
        for (const FieldTable& field : fields) {
            const bool isList = field.isRepeated || field.kind == FieldKind::Map;
            // Lists and maps get 0 to 3 items, required fields always one value, and others one in
            // half of the cases.
            const uint64_t count = isList ? Below(4) : field.isRequired || Below(2);
            // Nested fields are left out more often the deeper they lie: never at depth 0, one in
            // four at depth 1, always at depth 4. That ends the recursion for tables that contain
            // themselves.
            if (field.kind >= FieldKind::Message && static_cast<int>(Below(4)) < depth) continue;
            for (uint64_t i = 0; i < count; ++i) {
                if (field.kind == FieldKind::Enum) enums[field.offset] = GetEnum(field);
                // A union looks up the enum at its selector's offset, an enum its own value from
                // the line above. If the selector was left out, the union goes on with UNKNOWN.
                const auto selected = enums.find(field.kind == FieldKind::Union ? field.selector : field.offset);
                WriteValue(field, i, selected == enums.end() ? UNKNOWN : selected->second, output, depth);
            }
        }
        // Trim gives back the buffer space that the stream reserved but didn't fill. It has to run
        // before body is copied out, or the body would end in leftover bytes.
        return output.Trim(), body;
    }

private:
    uint64_t Below(uint64_t bound) { return random() % bound; }
    // Of every length in bits, so that every length on the wire occurs.
    uint64_t GetNumber() { return random() >> Below(64) | 1; }
    std::string GetText() {
        // The pieces have characters of one to four bytes in UTF-8. Up to eight pieces make at
        // most 256 bytes, so some lengths pass 127 and take two bytes themselves. At least one
        // piece is drawn, as an empty text wouldn't travel.
        static constexpr const char* PIECES[] = {
            "a", "spin ", "\n", "é", "한", "🎰", "0123456789abcdef0123456789abcdef"};
        std::string text;
        for (uint64_t i = 0, count = 1 + Below(8); i < count; ++i) text += PIECES[Below(std::size(PIECES))];
        return text;
    }
    int32_t GetEnum(const FieldTable& field) {
        const auto names = field.Of<EnumTable>().names;
        // Draws again until the value differs from the initial one, so a single field needs an
        // enum that names at least two values. Items of a list travel whatever they are.
        for (;;) {
            const auto value = static_cast<int32_t>(names[Below(names.size())].second);
            if (field.isRepeated || value != field.initial) return value;
        }
    }

    // selected is the value of an enum or the selector of a union, and means nothing for other
    // kinds. index is the item's place in its list or map and keeps map keys apart.
    void WriteValue(const FieldTable& field, uint64_t index, int32_t selected, Proto::io::CodedOutputStream& output,
                    int depth) {
        const int number = static_cast<int>(field.number);
        // On the wire a nested message is the same as bytes: a key, a length and the body.
        const auto writeNested = [&](const std::string& body) { WireFormatLite::WriteBytes(number, body, &output); };
        switch (field.kind) {
        case FieldKind::Int32:
        // GetNumber is always odd, so cutting it down to 32 bits can't turn it into 0, which might
        // be left out when written again.
        case FieldKind::UInt32: WireFormatLite::WriteUInt32(number, GetNumber(), &output); break;
        case FieldKind::Int64: WireFormatLite::WriteInt64(number, GetNumber(), &output); break;
        case FieldKind::SFixed32: WireFormatLite::WriteSFixed32(number, GetNumber(), &output); break;
        case FieldKind::Bool:
            // A single flag is the opposite of its initial value, as only that travels.
            WireFormatLite::WriteBool(number, field.isRepeated ? Below(2) : !field.initial, &output);
            break;
        case FieldKind::Float: WireFormatLite::WriteFloat(number, GetNumber() / 3.f, &output); break;
        case FieldKind::Double: WireFormatLite::WriteDouble(number, GetNumber() / -3., &output); break;
        case FieldKind::String: WireFormatLite::WriteString(number, GetText(), &output); break;
        // A 0xff is never valid in UTF-8, so this shows that bytes are kept as they are, while
        // text would be repaired.
        case FieldKind::Bytes: WireFormatLite::WriteBytes(number, "\xff" + GetText(), &output); break;
        case FieldKind::Enum: WireFormatLite::WriteUInt32(number, selected, &output); break;
        case FieldKind::Message: writeNested(Write(field.Of<MessageTable>().fields, depth + 1)); break;
        case FieldKind::Union:
            if (const auto* member = field.Of<UnionTable>().Find(selected))
                writeNested(Write(member->fields, depth + 1));
            break;
        case FieldKind::Map: {
            // Keys must differ within a map, as our reader refuses duplicates. Text keys are "",
            // "b" and "c" for index 0 to 2, numbers 0, 1 and 2. The first text key needs its
            // length given, since its literal holds a zero byte.
            const auto fields = field.Of<MapTable>().entry.fields;
            const bool isText = fields[0].kind == FieldKind::String;
            const std::string key =
                isText ? index ? std::string("\x0a\x01", 2) + char('a' + index) : std::string("\x0a\0", 2)
                       : std::string("\x08") + char(index);
            // The key is written by hand even when it is 0 or empty; only the value behind it is
            // left to chance.
            writeNested(key + Write(fields.subspan(1), depth + 1));
        }
        }
    }

    // The fixed seed gives the same bodies on each run, so a failure can be repeated. All messages
    // draw from this one sequence, so a change to one table changes the bodies of those after it.
    std::mt19937_64 random{1};
};

// The first field that two bodies of a message hold differently. The bodies themselves would fill pages.
std::string GetDifference(const MessageTable& table, const std::string& ours, const std::string& other) {
    // Cuts a body into pairs of field number and raw bytes, without looking into nested messages.
    const auto split = [](const std::string& body) {
        std::vector<std::pair<int, std::string>> fields;
        Proto::io::CodedInputStream input(reinterpret_cast<const uint8_t*>(body.data()), static_cast<int>(body.size()));
        // ReadTag gives 0 at the end of the body, which ends the loop.
        while (const uint32_t tag = input.ReadTag()) {
            std::string& text = fields.emplace_back(WireFormatLite::GetTagFieldNumber(tag), "").second;
            // Both streams end with each pass and so flush into text before the next emplace_back
            // may move it.
            Proto::io::StringOutputStream stream(&text);
            Proto::io::CodedOutputStream output(&stream);
            if (!WireFormatLite::SkipField(&input, tag, &output)) break;
        }
        return fields;
    };
    const auto left = split(ours), right = split(other);
    // Stops at the first pair that differs or where the shorter side ends. With fields 1, 2, 3
    // against 1, 3 it stops at 2, and field 2 is named.
    const auto [here, there] = std::ranges::mismatch(left, right);
    if (here == left.end() && there == right.end()) return "";
    // When our side has ended first, the extra field is on the other side.
    const FieldTable* const field = table.Find(here != left.end() ? here->first : there->first);
    return fmt::format("{}.{}", table.name, field ? field->name : "?");
}

// The protobuf library as a reader and writer of our messages, which it knows from our tables.
class Peer {
public:
    Peer() {
        // Without a syntax the file counts as proto2, where repeated numbers go one by one, each
        // behind its own key, as in our bodies.
        Proto::FileDescriptorProto file;
        file.set_name("messages.proto");
        for (const MessageTable* table : ALL_MESSAGES)
            Describe(*table, std::string(table->name), *file.add_message_type());
        // Names of nested types are resolved only here, so tables may refer to others that come
        // later in the list.
        if (!pool.BuildFile(file)) throw std::logic_error("the library refuses the descriptions");
    }

    // Whether a message of ours holds what the library reads from a body, and whether that writes the same again.
    void Compare(const MessageTable& table, const void* message, const std::string& body) {
        const auto* const type = pool.FindMessageTypeByName(std::string(table.name));
        const std::unique_ptr<Proto::Message> read(factory.GetPrototype(type)->New());
        ASSERT_TRUE(read->ParseFromString(body));
        // First makes sure that the library itself writes this body again, so that a difference
        // found later lies with our side.
        EXPECT_EQ(GetDifference(table, read->SerializeAsString(), body), "");
        Compare(table, message, *read);
    }

private:
    using Field = Proto::FieldDescriptorProto;

    // Every field as a list: on the wire that is the same, and one way to read them is enough.
    static void Describe(const MessageTable& table, const std::string& name, Proto::DescriptorProto& into) {
        into.set_name(name);
        for (const FieldTable& field : table.fields) {
            Field& to = *into.add_field();
            to.set_name(std::string(field.name));
            to.set_number(static_cast<int>(field.number));
            to.set_label(Field::LABEL_REPEATED);
            switch (field.kind) {
            case FieldKind::Int64: to.set_type(Field::TYPE_INT64); break;
            case FieldKind::SFixed32: to.set_type(Field::TYPE_SFIXED32); break;
            case FieldKind::Bool: to.set_type(Field::TYPE_BOOL); break;
            case FieldKind::Float: to.set_type(Field::TYPE_FLOAT); break;
            case FieldKind::Double: to.set_type(Field::TYPE_DOUBLE); break;
            case FieldKind::String: to.set_type(Field::TYPE_STRING); break;
            case FieldKind::Bytes:
            // Which message a union holds depends on another field, which a description can't say.
            // The library keeps it as bytes, and CompareValue reads those with the right table.
            case FieldKind::Union: to.set_type(Field::TYPE_BYTES); break;
            case FieldKind::Message:
                to.set_type(Field::TYPE_MESSAGE);
                // The dot makes it a full name from the root, where the messages lie as the file
                // has no package.
                to.set_type_name("." + std::string(field.Of<MessageTable>().name));
                break;
            case FieldKind::Map: {
                to.set_type(Field::TYPE_MESSAGE);
                // The field's number keeps the entry types of one message apart. They are plain
                // messages and not marked as map entries, so the library keeps the entries in
                // order.
                to.set_type_name("Entry" + std::to_string(field.number));
                Describe(field.Of<MapTable>().entry, to.type_name(), *into.add_nested_type());
                break;
            }
            // Int32, UInt32 and Enum. As an int32 the library would write -1 again in ten bytes,
            // where our bodies have five.
            default: to.set_type(Field::TYPE_UINT32);
            }
        }
    }

    void Compare(const MessageTable& table, const void* message, const Proto::Message& read) {
        // An unknown field would mean that the body has a number, or a wire type, that the
        // description lacks.
        EXPECT_EQ(read.GetReflection()->GetUnknownFields(read).field_count(), 0);
        for (const FieldTable& field : table.fields) {
            SCOPED_TRACE(std::string(table.name) + "." + std::string(field.name));
            const void* const place = field.In(message);
            const auto* const other = read.GetDescriptor()->FindFieldByNumber(static_cast<int>(field.number));
            // Brings fields of each shape down to a first item, a count and the distance in bytes
            // to the next item. A single value is one item, and its distance of 0 is never used.
            Items items{place, 1};
            size_t size = 0;
            if (field.isRepeated && field.kind == FieldKind::Bool) {
                const auto& flags = As<Engine::List<bool>>(place);
                ASSERT_EQ(static_cast<int>(flags.size()), read.GetReflection()->FieldSize(read, other));
                for (size_t i = 0; i < flags.size(); ++i)
                    EXPECT_EQ(flags[i], read.GetReflection()->GetRepeatedBool(read, other, static_cast<int>(i)));
                continue;
            }
            if (field.isRepeated && field.kind == FieldKind::Message) {
                const auto& messages = As<Engine::List<AnyMessage>>(place);
                // An empty list has no first item to take the address of.
                items = {messages.empty() ? nullptr : &messages[0], messages.size()};
                size = sizeof(AnyMessage);
            } else if (field.isRepeated) {
                items = field.list->getItems(place);
                size = field.list->itemSize;
            } else if (field.kind == FieldKind::Map) {
                // Entries of a map lie one after another as structs of the entry's table, so they
                // can be compared like messages.
                items = field.Of<MapTable>().getEntries(place);
                size = field.Of<MapTable>().entry.size;
            } else if (field.kind == FieldKind::Message || field.kind == FieldKind::Union) {
                // The holder is there in any case; it counts as an item only when it holds a
                // message.
                items.count = static_cast<bool>(As<AnyMessage>(place));
            } else {
                // Fields that still have their initial value count as absent, as they don't
                // travel, unless they are required.
                items.count = field.isRequired || IsSet(field, place);
            }
            // Must stop here on a mismatch, as the loop below would read past the end of the
            // shorter side.
            ASSERT_EQ(static_cast<int>(items.count), read.GetReflection()->FieldSize(read, other));
            for (size_t i = 0; i < items.count; ++i)
                CompareValue(field, static_cast<const char*>(items.first) + i * size, read, *other,
                             static_cast<int>(i));
        }
    }

    void CompareValue(const FieldTable& field, const void* value, const Proto::Message& read,
                      const Proto::FieldDescriptor& other, int index) {
        const Proto::Reflection& get = *read.GetReflection();
        switch (field.kind) {
        case FieldKind::Int64: EXPECT_EQ(As<int64_t>(value), get.GetRepeatedInt64(read, &other, index)); break;
        case FieldKind::SFixed32: EXPECT_EQ(As<int32_t>(value), get.GetRepeatedInt32(read, &other, index)); break;
        case FieldKind::Bool: EXPECT_EQ(As<bool>(value), get.GetRepeatedBool(read, &other, index)); break;
        case FieldKind::Float: EXPECT_EQ(As<float>(value), get.GetRepeatedFloat(read, &other, index)); break;
        case FieldKind::Double: EXPECT_EQ(As<double>(value), get.GetRepeatedDouble(read, &other, index)); break;
        case FieldKind::String:
        case FieldKind::Bytes: EXPECT_EQ(As<std::string>(value), get.GetRepeatedString(read, &other, index)); break;
        case FieldKind::Message:
            Compare(field.Of<MessageTable>(), As<AnyMessage>(value).Get(), get.GetRepeatedMessage(read, &other, index));
            break;
        case FieldKind::Map:
            // An entry is the struct itself and not an AnyMessage, so its address goes on as it
            // is.
            Compare(field.Of<MapTable>().entry, value, get.GetRepeatedMessage(read, &other, index));
            break;
        case FieldKind::Union: {
            const auto& member = As<AnyMessage>(value);
            // Our message knows which member was chosen, and the library now reads the raw bytes
            // as that member. This starts over with the body, so the member is also checked for
            // being written again.
            Compare(*member.GetTable(), member.Get(), get.GetRepeatedString(read, &other, index));
            break;
        }
        // Compared as unsigned, so a -1 of ours equals the library's 0xffffffff.
        default: EXPECT_EQ(As<uint32_t>(value), get.GetRepeatedUInt32(read, &other, index));
        }
    }

    Proto::DescriptorPool pool;
    // Must stay behind pool: it holds a pointer to it and is destroyed first.
    Proto::DynamicMessageFactory factory{&pool};
};

}

TEST(Peer, WritesWhatWeReadAndReadsWhatWeWrite) {
    RandomBody random;
    Peer peer;
    for (const MessageTable* table : ALL_MESSAGES)
        for (int i = 0; i < 30 && !testing::Test::HasFailure(); ++i) {
            SCOPED_TRACE(table->name);
            const std::string body = random.Write(table->fields);
            const AnyMessage message(*table);
            DeserializeMessage(*table, message.Get(), body);
            peer.Compare(*table, message.Get(), body);
            EXPECT_EQ(GetDifference(*table, SerializeMessage(*table, message.Get()), body), "");
            // The count is worked out apart from writing, so it is checked against the body that
            // the library wrote.
            EXPECT_EQ(GetByteCount(*table, message.Get()), static_cast<int>(body.size()));
        }
}

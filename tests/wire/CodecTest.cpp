/*
 * Pins down the wire format of the codec byte by byte: what is left out when writing, how numbers
 * are laid out, what a reader tolerates and which error it gives for the rest. Most bodies are
 * spelled out by hand, where a key is the field's number times 8 plus its wire type, so 0x12 is
 * field 2 with a length. Refusal turns the error of a broken body into text to compare. The last
 * tests limit the memory and depth that a body can ask for and check that a nested message
 * outlives the one it came in.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "wire/AllMessages.h"
#include "wire/Bytes.h"
#include "wire/codec/ByteReader.h"
#include "wire/codec/ByteWriter.h"
#include "wire/enums/Lobby.h"
#include "wire/enums/Reward.h"
#include "wire/enums/Session.h"

using namespace Korvane::ClientModels;

namespace {

std::string Repeat(const std::string& bytes, int times) {
    std::string all;
    for (int i = 0; i < times; ++i) all += bytes;
    return all;
}

// The text of the error that a body is refused with, or none.
template <class T>
std::string Refusal(const std::string& body) {
    // Only a WireError counts as a refusal; another exception passes through and fails the test.
    try {
        T::Deserialize(body);
        return "";
    } catch (const WireError& error) {
        return error.what();
    }
}

int GetDepth(const MessageTable& table, int above = 0) {
    int deepest = above;
    // Tables may lead back to themselves, so the search gives up past 50 levels. That is still far
    // above the limit of 20 in the test below, which then fails instead of recursing without end.
    if (above > 50) return above;
    const auto visit = [&](const MessageTable& nested) { deepest = std::max(deepest, GetDepth(nested, above + 1)); };
    for (const FieldTable& field : table.fields) {
        if (field.kind == FieldKind::Message) visit(field.Of<MessageTable>());
        if (field.kind == FieldKind::Map) visit(field.Of<MapTable>().entry);
        if (field.kind == FieldKind::Union)
            for (const auto& [selector, member] : field.Of<UnionTable>().members) visit(*member);
    }
    return deepest;
}

}

TEST(Codec, WritesNothingThatSaysNothing) {
    EXPECT_EQ(SimpleRequest().Serialize(), "");
    SimpleRequest request;
    request.blockseq = 5;
    request.ackMask = -1;
    // 0x15 is field 2 with four fixed bytes, so -1 takes four there, whatever its value.
    EXPECT_EQ(request.Serialize(), Bytes({0x08, 5, 0x15, 0xff, 0xff, 0xff, 0xff}));
    EXPECT_EQ(LobbyRequest().Serialize(), Bytes({0x08, 0})) << "a required field is always written";

    SimpleResponse response;
    response.error = Error::OK;
    response.common = CommonResponse();
    EXPECT_EQ(response.Serialize(), Bytes({0x08, 1, 0x12, 0})) << "an empty message is there all the same";

    SlotFlags flags;
    flags.tag = SlotFlagTagType::NONE;
    EXPECT_EQ(flags.Serialize(), Bytes({0x10, 0})) << "NONE is something, UNKNOWN is nothing";

    LobbyResponseV8 lobby;
    EXPECT_EQ(lobby.Serialize(), "");
    lobby.favoriteSlotUiIndex = 0;
    lobby.favoriteSlotIdList = {0, 5};
    lobby.winxNumeratorDict[0] = 0;
    // The index starts at -1, so 0 is news and is written. Items of a list are written even when
    // 0, each behind its own key (0x98 0x02, field 35). The map entry holds only its key, as its
    // value 0 says nothing.
    EXPECT_EQ(lobby.Serialize(), Bytes({0x98, 0x02, 0, 0x98, 0x02, 5, 0xa0, 0x02, 0, 0x92, 0x04, 2, 0x08, 0}));

    UserInfoMe me;
    // -0.0 equals 0 and is left out. NaN equals nothing, not even itself, so it is written: two
    // bytes of key and eight of value.
    me.lifetimeSpend = -0.0;
    EXPECT_EQ(me.Serialize(), "");
    me.lifetimeSpend = std::nan("");
    EXPECT_EQ(me.GetByteCount(), 10);
}

TEST(Codec, WritesVarintsOfEveryLength) {
    // Seven bits go into each byte: 127 takes one, 128 takes two and a full 64 bits take ten. Zero
    // has no bits but still takes a byte.
    const auto getLength = [](uint64_t value) { return std::max<size_t>(1, (std::bit_width(value) + 6) / 7); };
    for (int bits = 0; bits < 64; ++bits)
        for (const uint64_t value : {uint64_t(1) << bits, (uint64_t(1) << bits) - 1, ~uint64_t(0) << bits}) {
            WriteBuffer buffer;
            ByteWriter writer(buffer);
            writer.WriteUInt32(static_cast<uint32_t>(value));
            writer.WriteUInt64(value);
            EXPECT_EQ(writer.GetSize(), getLength(value) + getLength(static_cast<uint32_t>(value)));
            const std::string bytes = writer.GetBytes();
            ByteReader reader(bytes);
            // The values come out in the opposite order, as the writer puts each one in front of
            // those before it.
            EXPECT_EQ(reader.ReadUInt64(), value);
            EXPECT_EQ(reader.ReadUInt32(), static_cast<uint32_t>(value));
            EXPECT_FALSE(reader.CanRead());
        }
    CommonResponse common;
    common.MOG = -1;
    common.ongoingEventIdList = {-1};
    // The -1 in the list is 32 bits wide and takes five bytes behind 0x10; MOG is 64 bits wide and
    // takes ten behind 0x18.
    EXPECT_EQ(common.Serialize(), Bytes({0x10, 0xff, 0xff, 0xff, 0xff, 0x0f, 0x18}) + Repeat("\xff", 9) + "\x01");
}

TEST(Codec, ReadsWhatItDoesntKnow) {
    // A later value replaces an earlier one, a later message the whole earlier one.
    const auto response = SimpleResponse::Deserialize(
        Bytes({0x08, 1, 0x12, 2, 0x18, 5, 0x4a, 2, 1, 2, 0x12, 2, 0x20, 3, 0x08, 0xcf, 0x0f, 0x18, 9}));
    // The second error is 0xcf 0x0f, 79 + 15 * 128 = 1999, which the enum doesn't name. Field 9
    // before it is skipped by its length.
    EXPECT_EQ(response.error, Error::UNKNOWN);
    EXPECT_EQ(response.common->MOG, 0);
    EXPECT_EQ(response.common->blockseq, 3u);
    EXPECT_EQ(response.serverTime, 9);
    // What kind of value it is, the field knows, whatever the key says.
    EXPECT_EQ(SimpleResponse::Deserialize(Bytes({0x1a, 7})).serverTime, 7);
    // What is no text becomes text.
    EXPECT_EQ(LobbyBGM::Deserialize(Bytes({0x0a, 4, 'a', 0xff, 'b', 0xc3})).audioUrl, "a\uFFFDb\uFFFD");
    // A nested message may pass the end of the one around it, which then ends.
    const auto lobby = LobbyResponseV8::Deserialize(Bytes({0x2a, 2, 0x4a, 4, 0x28, 9, 0x10, 1, 0x2a, 2, 0x50, 6}));
    // The first slot claims two bytes, which hold just the key and length of its flags. The flags
    // read their four bytes beyond that, and the next slot starts where they end.
    EXPECT_EQ(lobby.slotList[0].flags->endTimestamp, 9);
    EXPECT_EQ(lobby.slotList[1].gameId, 6);
}

TEST(Codec, RefusesWhatIsBroken) {
    const std::string nine = Repeat("\xff", 9);
    EXPECT_EQ(Refusal<SimpleRequest>("\x08" + nine + "\x01"),
              "Too many bytes in what should have been a 7 bit encoded Int32.");
    // The fifth byte has room for four bits only, so 0x10 would be bit 32. In 64 bits the tenth
    // byte has room for one, which is why 0x02 is refused below.
    EXPECT_EQ(Refusal<SimpleRequest>(Bytes({0x08, 0xff, 0xff, 0xff, 0xff, 0x10})), "Not in range of int32");
    EXPECT_EQ(Refusal<SimpleResponse>("\x18" + nine + "\xff\x01"),
              "Too many bytes in what should have been a 7 bit encoded Int64.");
    EXPECT_EQ(Refusal<SimpleResponse>("\x18" + nine + "\x02"), "Not in range of int64");
    EXPECT_EQ(Refusal<LobbyBGM>(Bytes({0x0a, 0xff, 0xff, 0xff, 0xff, 0x0f})), "Invalid binary file (length < 0)");
    // Field 9 is unknown here, but its length is checked before it is skipped.
    EXPECT_EQ(Refusal<LobbyBGM>(Bytes({0x4a, 0xff, 0xff, 0xff, 0xff, 0x0f})), "Invalid binary file (length < 0)");
    EXPECT_EQ(Refusal<LobbyBGM>(Bytes({0x4b})), "Unknown wire type: 3");
    EXPECT_EQ(Refusal<LobbyBGM>(Bytes({0x0a, 2, 'a'})), "the body ends too early");
    EXPECT_EQ(Refusal<SimpleResponse>(Bytes({0x18, 0x80})), "the body ends too early");
    EXPECT_EQ(Refusal<SimpleResponse>(Bytes({0x12, 1})), "a nested message passes the end of the body");

    RewardInfo reward;
    // The type still says UNKNOWN, so the value has no selector to travel under. CREDIT doesn't
    // fit a gem value either, and counting bytes notices that as well as writing does.
    reward.value = RewardInfoValueGem();
    EXPECT_THROW(reward.Serialize(), WireError);
    reward.type = RewardType::CREDIT;
    EXPECT_THROW(reward.GetByteCount(), WireError);
}

// Three bytes each, and hundreds in memory.
TEST(Codec, TakesNoMoreMemoryThanABodyIsWorth) {
    const std::string message = Bytes({0x82, 0x03, 0});
    EXPECT_EQ(LobbyResponseV8::Deserialize(Repeat(message, 1000)).inAppMessageList.size(), 1000u);
    EXPECT_EQ(Refusal<LobbyResponseV8>(Repeat(message, 200000)), "the message takes too much memory for its length");
    // Reading goes one level deeper for each nested message, so the depth of the tables bounds the
    // recursion.
    for (const MessageTable* table : ALL_MESSAGES) EXPECT_LT(GetDepth(*table), 20) << table->name;
}

TEST(Codec, KeepsAMessageWhoseBodyIsGone) {
    Nested<UserSyncInfo> sync;
    {
        const auto spin = SlotSpinResponseV3::Deserialize(Bytes({0x12, 2, 0x20, 3, 0x2a, 2, 0x50, 4}));
        // Nested shares the message, so it stays when spin, the only other holder, goes at the end
        // of the block.
        sync = spin.userSyncInfo;
    }
    EXPECT_EQ(sync->gem, 4);
}

/*
 * Checks the message tables themselves and how real messages read through them. The first two
 * tests walk all tables for rules that the codec relies on and for initial values that agree with
 * the structs. The others read short bodies written by hand, which fix field numbers, union
 * selectors and map entries, and the last shows what copies of a message share.
 */
#include <gtest/gtest.h>

#include <set>

#include "wire/AllMessages.h"
#include "wire/Bytes.h"
#include "wire/codec/Errors.h"
#include "wire/enums/Notice.h"
#include "wire/enums/Reward.h"
#include "wire/enums/Session.h"

using namespace Korvane::ClientModels;

TEST(Messages, AreSoundTables) {
    for (const MessageTable* message : ALL_MESSAGES) {
        SCOPED_TRACE(message->name);
        uint32_t before = 0;
        std::set<uint16_t> offsets;
        for (const FieldTable& field : message->fields) {
            SCOPED_TRACE(field.name);
            // Starting from 0 and strictly rising, this also rules out a field number of 0 and a
            // number used twice.
            EXPECT_LT(before, field.number) << "numbers must ascend: the codec finds fields by them";
            before = field.number;
            EXPECT_LT(field.offset, message->size);
            // Two fields at one offset would overwrite each other's value.
            EXPECT_TRUE(offsets.insert(field.offset).second);
            if (field.kind != FieldKind::Union) continue;
            // A union knows its selector by offset, not by number, so the field has to be searched
            // for.
            const auto selector = std::find_if(message->fields.begin(), message->fields.end(),
                                               [&](const FieldTable& each) { return each.offset == field.selector; });
            ASSERT_NE(selector, message->fields.end());
            ASSERT_EQ(selector->kind, FieldKind::Enum);
            EXPECT_LT(selector->number, field.number) << "a member is only read behind its selector";
            for (const auto& [value, member] : field.Of<UnionTable>().members) {
                EXPECT_TRUE(selector->Of<EnumTable>().Has(value));
                // Members are compared by address: each must be the very table that is listed, and
                // so is checked by this test too.
                EXPECT_NE(std::find(std::begin(ALL_MESSAGES), std::end(ALL_MESSAGES), member), std::end(ALL_MESSAGES));
            }
        }
    }
}

TEST(Messages, HoldTheirInitialValues) {
    for (const MessageTable* table : ALL_MESSAGES) {
        const AnyMessage message(*table);
        for (const FieldTable& field : table->fields) {
            // The comparison reads the field as one int32, so lists and kinds of another shape are
            // left out.
            if (field.isRepeated || (field.kind != FieldKind::Int32 && field.kind != FieldKind::Enum)) continue;
            EXPECT_EQ(As<int32_t>(field.In(message.Get())), field.initial) << table->name << "." << field.name;
        }
    }
    EXPECT_EQ(JackpotInfo().deltaMs, 60000);
    EXPECT_TRUE(RewardInfoValueScratcherForInbox().applyLevelMultiplier);
    EXPECT_EQ(RewardInfoValueScratcherForInbox().scratcherMultiplierNumerator, 100);
}

TEST(Messages, ReadTheHeadersOfCalls) {
    // 0x80 0x01 is key 128, field 16, and comes before field 13, so the order on the wire doesn't
    // matter. The two values behind 0x68 join in one list, and its 0 is kept.
    const auto request = SlotSpinRequestV2::Deserialize(Bytes({0x80, 0x01, 7, 0x68, 0, 0x68, 12}));
    EXPECT_EQ(request.seasonPassEventId, 7);
    EXPECT_EQ(*request.expEventIdList, (std::vector<int32_t>{0, 12}));

    const auto response = SimpleResponse::Deserialize(Bytes({0x08, 1, 0x12, 2, 0x18, 5}));
    EXPECT_EQ(response.error, Error::OK);
    EXPECT_EQ(response.common->MOG, 5);
    EXPECT_EQ(SimpleResponse::Deserialize("").error, Error::UNKNOWN);

    // Not all requests number the acknowledgements alike.
    EXPECT_EQ(LoginRequest::Deserialize(Bytes({0x5d, 0xff, 0xff, 0xff, 0xff})).ackMask, -1);
    // The keys are field 11 above (0x5d) and field 3 here (0x1d). The four bytes come lowest
    // first, so 9, 0, 0, 0 is 9.
    EXPECT_EQ(UserKudoRequest::Deserialize(Bytes({0x1d, 9, 0, 0, 0})).ackMask, 9);
}

// A reward of 300 gems in a list, behind one whose kind is new to this client.
TEST(Messages, ReadUnionsByTheirSelector) {
    const auto rewards = RewardInfoWithIsClaimedV2::Deserialize(
        Bytes({0x0a, 5, 0x08, 99, 0x12, 1, 0x08, 0x0a, 7, 0x08, 17, 0x12, 3, 0x08, 0xac, 0x02, 0x10, 1}));
    // Kind 99 has no member, so its value, a lone key with nothing behind it, is skipped unread
    // and the reward stays in the list. The second reward's 0xac 0x02 is 44 + 2 * 128 = 300.
    ASSERT_EQ(rewards.rewardList.size(), 2u);
    EXPECT_EQ(rewards.rewardList[0].type, RewardType::UNKNOWN);
    EXPECT_FALSE(rewards.rewardList[0].value);
    ASSERT_TRUE(rewards.rewardList[1].value.As<RewardInfoValueGem>());
    EXPECT_EQ(rewards.rewardList[1].value.As<RewardInfoValueGem>()->gem, 300);
    EXPECT_FALSE(rewards.rewardList[1].value.As<RewardInfoValueCredit>());
    EXPECT_TRUE(rewards.isClaimed);
}

TEST(Messages, ReadMapsOfAllKinds) {
    const auto lobby = LobbyResponseV8::Deserialize(
        Bytes({0xea, 0x02, 9, 0x0a, 1, 'w', 0x12, 0, 0x12, 2, 0x08, 7}) +  // two jackpots of the wheel
        Bytes({0x92, 0x04, 2, 0x08, 0}) +                                  // a value that isn't sent
        Bytes({0xaa, 0x06, 6, 0x08, 12, 0x12, 2, 0x10, 1}));               // the extra bets of game 12
    // The entry holds its value field twice, which makes a list of two. The first jackpot is
    // empty, and the second sends only current, so its deltaMs keeps the initial 60000.
    ASSERT_EQ(lobby.metaJackpotInfoDict["w"].size(), 2u);
    EXPECT_EQ(lobby.metaJackpotInfoDict["w"][1].current, 7);
    EXPECT_EQ(lobby.metaJackpotInfoDict["w"][1].deltaMs, 60000);
    ASSERT_TRUE(lobby.winxNumeratorDict.Contains(0));
    EXPECT_TRUE(lobby.extraBetInfoDict[12]->useForcedExtraBet);
    EXPECT_EQ(lobby.favoriteSlotUiIndex, -1);

    const std::string entry = Bytes({0x5a, 4, 0x08, 3, 0x10, 1});
    EXPECT_EQ(RoomEnterResponseV4::Deserialize(entry).gameSpinCountPerBet[3], 1);
    // A key that comes twice is refused, where protobuf would let the later entry win.
    EXPECT_THROW(RoomEnterResponseV4::Deserialize(entry + entry), WireError);
}

TEST(Messages, ShareWhatTheyNest) {
    Action action;
    action.type = ActionType::ENTER_GAME;
    ActionDataEnterGame game;
    game.gameId = 12;
    // Putting the struct into data copies it, so game keeps its 12. Copying action or notice only
    // shares what they hold, so a change through copy shows up in notice.
    action.data = game;
    Notice notice;
    notice.action = action;
    const Notice copy = notice;
    copy.action->data.As<ActionDataEnterGame>()->gameId = 13;
    EXPECT_EQ(notice.action->data.As<ActionDataEnterGame>()->gameId, 13);
    EXPECT_EQ(game.gameId, 12);
}

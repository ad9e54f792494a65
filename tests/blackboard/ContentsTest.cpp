/*
 * Checks how requests become compact JSON in snake case that ends in the contents version, how
 * versions come out of manifests in asset bundles, and how answers are decoded into blackboards in
 * camel case. An answer goes in as a request type and a text, both stored in a blackboard, and
 * Deserialize works from these two. Naming strategy, serializer strategy and schema are global, so
 * the fixture clears all three after each test.
 */
#include <gtest/gtest.h>

#include "AddBundle.h"
#include "Boards.h"
#include "TestFolders.h"
#include "blackboard/contents/ContentKeys.h"
#include "blackboard/contents/ContentsSerializer.h"
#include "blackboard/contents/ContentsVersionManager.h"
#include "blackboard/json/BlackboardJson.h"

using namespace RedoDoror;
using namespace RedoDoror::BlackboardUtils;
using namespace ContentsSerializer;

namespace {

struct ContentsTest : testing::Test {
    ContentsTest() {
        const auto naming = std::make_shared<SnakeToCamelCaseNamingStrategy>();
        BlackboardJson::SetCurrentNamingStrategy(naming);
        BlackboardJson::SetCurrentJsonSerializerStrategy({naming});
        auto& keys = boards.assets.Add<ContentKeys>();
        keys.first = "0123456789abcdef0123456789abcdef";
        keys.second = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdef";
    }
    ~ContentsTest() override {
        BlackboardJson::UnloadVolatilitySchema();
        BlackboardJson::SetCurrentNamingStrategy(nullptr);
        BlackboardJson::SetCurrentJsonSerializerStrategy({});
    }
    // Decodes contents in a blackboard, plain unless told otherwise.
    void Decode(Blackboard* bb, ContentsRequestType type, const std::string& contents, bool scrambled = false) {
        SetOrCreateValue(bb, "requestType", static_cast<int>(type));
        SetOrCreateValue(bb, "contents", contents);
        Deserialize(bb, scrambled);
    }

    TestFolders folders;
    Boards boards;
};

}

TEST_F(ContentsTest, RequestsAreCompactJson) {
    // 2023.3.2 becomes 2023 * 10000 + 3 * 100 + 2 = 20230302, the number at the end of each
    // request.
    AddBundle("contents", {{"contentsInfo.json", R"({"name": "contents", "version": "2023.3.2"})"}});
    AddBundle("slot17", {{"gameInfo.json", R"({"version": "1.2.3-beta.1"})"}});
    // Called for its effect: SerializeEnter gets only the game id 7, yet has to write 10203, which
    // is 1.2.3 without the part after the dash.
    ContentsVersionManager::GetGameVersion("slot17");
    const std::string end = R"(,"contents_version":20230302})";
    // The C++ type of the last argument shapes the JSON. In a slot spin an int 3 is wrapped as
    // extra_int, an int64_t 3 stays a bare number and {} gives null, while a video poker deal
    // writes its int as it is. Each text stops before the version, and so without its closing
    // brace.
    const std::pair<std::string, std::string> requests[] = {
        {SerializeEnter(7), R"({"game_id":7,"game_version":10203)"},
        {SerializeSlotSpin(7, 100, 5, 3), R"({"game_id":7,"bet":100,"extra_bet":5,"custom_data":{"extra_int":3})"},
        {SerializeSlotSpin(7, 100, 5, {}), R"({"game_id":7,"bet":100,"extra_bet":5,"custom_data":null)"},
        {SerializeSlotSpin(7, 100, 5, int64_t{3}), R"({"game_id":7,"bet":100,"extra_bet":5,"custom_data":3)"},
        {SerializeClaimBonus("u", 2), R"({"uid":"u","decision_info":{"selected_index":2})"},
        {SerializeClaimBonus("u", "two"), R"({"uid":"u","decision_info":"two")"},
        {SerializeVideoPokerDeal(7, 100, 3, 1), R"({"game_id":7,"bet_per_hand":100,"hand_count":3,"custom_data":1)"},
        {SerializeVideoPokerDraw(7, {true, false}, {}), R"({"game_id":7,"helds":[true,false],"custom_data":null)"},
        {SerializeKenoPlay(7, 10, 0, 2, {{1, 2}, {3}}, {}),
         R"({"game_id":7,"bet_per_ticket":10,"extra_bet_per_ticket":0,"ticket_count":2,"pick_info_list":[[1,2],[3]],)"
         R"("custom_data":null)"},
        {SerializeGambleStart("t"), R"({"ticket_id":"t")"},
        {SerializeGambleDeal(1), R"({"selected_index":1)"},
        {SerializeTicketedBonusStart("12"), R"({"ticket_id":"12")"},
    };
    for (const auto& [request, begin] : requests) EXPECT_EQ(request, begin + end);
    // With no fields of its own this request has no comma before the version, so it can't share
    // the ending above.
    EXPECT_EQ(SerializeGambleTake(), R"({"contents_version":20230302})");
    // The same index passes as an int above; as an int64_t it is refused.
    EXPECT_THROW(SerializeGambleDeal(int64_t{1}), std::runtime_error);
}

TEST_F(ContentsTest, VersionsAreReadOnce) {
    EXPECT_EQ(ContentsVersionManager::GetCurrentGameVersion(), -1);
    EXPECT_TRUE(boards.log.Has("[ContentsVersionManager] current game title is invalid: ''"));
    for (int i = 0; i < 2; ++i) {
        // Clearing the log in each round shows that the fallback 1 is remembered: the missing
        // manifest is reported in the first round only.
        boards.log.lines.clear();
        EXPECT_EQ(ContentsVersionManager::GetContentsVersion(), 1);
        EXPECT_EQ(boards.log.Has("[Manifest] contentsInfo.json in 'contents' assetbundle is not found."), i == 0);
    }
    // The JSON breaks off after the colon, which gives version 1 and a log line, not an exception.
    AddBundle("slot1", {{"gameInfo.json", "{\"version\": "}});
    EXPECT_EQ(ContentsVersionManager::GetGameVersion("slot1"), 1);
    EXPECT_TRUE(boards.log.Has("[GameManifest] gameInfo.json of 'slot1' is unable to be deserialized: $"));
    EXPECT_EQ(ContentsVersionManager::GetNumericVersion("3.12.7+build"), 31207);
    for (const char* bad : {"1.2", "a.b.c", ""})
        EXPECT_THROW(ContentsVersionManager::GetNumericVersion(bad), std::runtime_error) << bad;
}

TEST_F(ContentsTest, AnswersAreUnscrambledWithTheKeyOfTheirVersion) {
    // 'a' is 0x61 and the first character of the key in use is 0x30, which gives 0x51, 'Q'.
    EXPECT_EQ(XOR("abc"), "QSQ");
    // Characters of two, three and four bytes in UTF-8 must survive the round trip; the same XOR
    // twice cancels out.
    const std::string text = R"({"name": "größe 😀 中"})";
    EXPECT_NE(XOR(text), text);
    EXPECT_EQ(XOR(XOR(text)), text);
    EXPECT_EQ(XOR(""), "");
    // Addresses are compared, so this is the stored key itself and not an equal text.
    EXPECT_EQ(&ContentKeys::For(20230302), &ContentKeys::Instance()->first);
    EXPECT_EQ(&ContentKeys::For(20230303), &ContentKeys::Instance()->second);
}

TEST_F(ContentsTest, AnswersAreDecodedByTheirRequest) {
    BlackboardJson::LoadSchema(R"([
        {"name": "Enter", "schema": {"type": "object", "properties": {"turnCount": {"type": "int"}}}},
        {"name": "ClaimBonus", "schema": {"type": "object", "properties": {
            "bonusResult": {"type": "array", "items": {"type": "object", "properties": {"bonusId": {"type": "int"}}}},
            "gambleTicket": {"type": "object", "properties": {"id": {"type": "string"}}}}}},
        {"name": "VideoPokerDeal", "schema": {"type": "object", "properties": {
            "handMetaInfoForBet": {"type": "object", "properties": {
                "betPerHand": {"type": "long"}, "level": {"type": "int"}}}}}}])",
                               true);
    Blackboard* const answer = CreateBlackboard("Answer");
    EXPECT_THROW(Decode(answer, ContentsRequestType::Enter, "{", false), std::runtime_error);
    // The broken answer comes first, on a fresh blackboard, to show that a failure leaves no game
    // behind.
    EXPECT_FALSE(answer->GetVariable("game"));
    Decode(answer, ContentsRequestType::Enter, XOR(R"({"turn_count": 5})"), true);
    EXPECT_EQ(FindValue<int>(answer, "game/turnCount"), 5);

    Blackboard *const spin = GetOrCreateBlackboard(&boards.content, "spin"), *const turn = GetOrCreateBlackboard(
                                                                                 &boards.content, "turn");
    // The bonuses of successive claims pile up in the spin: 0, then 2, then 1 make 3, so the last
    // one, with id 3, stands at index 2. The empty list comes first, before the spin has a
    // response.
    for (const char* results : {"[]", R"([{"bonus_id": 1}, {"bonus_id": 2}])", R"([{"bonus_id": 3}])"}) {
        Blackboard* const claim = CreateBlackboard("Claim");
        Decode(claim, ContentsRequestType::KenoClaimBonus,
               std::string(R"({"gamble_ticket": {"id": "t"}, "bonus_result": )") + results + "}");
        // The turn refers to the claim's own ticket, and each claim replaces the one before.
        EXPECT_EQ(turn->GetValue<Ref<Blackboard>>("gambleTicket"), claim->GetValue<Ref<Blackboard>>("gambleTicket"));
    }
    EXPECT_EQ(FindValue<BlackboardList>(spin, "response/bonusResult").size(), 3u);
    EXPECT_EQ(FindValue<int>(spin, "response/bonusResult/2/bonusId"), 3);

    SetOrCreateList(GetOrCreateBlackboard(&boards.content, "game"), "handMetaInfoPerBet", List<int>{10, 20, 20},
                    [](Blackboard& b, int bet) { SetOrCreateValue(&b, "betPerHand", int64_t{bet}); });
    // Bet 20 fits the entries at 1 and 2, but only the first of them gets level 4. Bet 30 fits
    // none and is added as a fourth entry, at index 3.
    for (const char* bet : {"20", "30"})
        Decode(answer, ContentsRequestType::VideoPokerDeal,
               std::string(R"({"hand_meta_info_for_bet": {"level": 4, "bet_per_hand": )") + bet + "}}");
    EXPECT_EQ(FindVariable<int>("./game/handMetaInfoPerBet/1/level").Or(0), 4);
    EXPECT_FALSE(FindVariable<int>("./game/handMetaInfoPerBet/2/level"));
    EXPECT_EQ(FindVariable<int>("./game/handMetaInfoPerBet/3/level").Or(0), 4) << "at a bet that has come since";

    EXPECT_THROW(Decode(answer, static_cast<ContentsRequestType>(14), "{}"), std::runtime_error);
    EXPECT_THROW(Deserialize(CreateBlackboard("Empty"), true), std::runtime_error);
}

/*
 * Exercises the system through which a slot machine talks to the server: spins, deals, bonus
 * claims and the end of a turn. A call builds its request from the content boards, the prepared
 * answer comes back over HTTP, and its parts are spread over the content and main boards before a
 * callback tells the machine. The tests read the request on the server's side and the boards on
 * this side. The machine's own contents travel as an encoded text inside the answer and are
 * unpacked by a schema, so schemas and naming strategy must be set up first.
 */
#include "app/errors/ErrorPopupHandler.h"
#include "app/slot_host/V3MetaSystem.h"
#include "blackboard/contents/ContentKeys.h"
#include "blackboard/contents/ContentsSerializer.h"
#include "blackboard/json/BlackboardJson.h"
#include "core/HeardEvents.h"
#include "core/text/StringTableObject.h"
#include "core/text/StringTableUtils.h"
#include "net/ServerFixture.h"
#include "state/ServerValues.h"
#include "state/UserSync.h"
#include "state/games/Bets.h"
#include "wire/messages/Lounge.h"
#include "wire/messages/Play.h"
#include "wire/messages/Session.h"
#include "wire/messages/Social.h"

using namespace Korvane;
using namespace Korvane::ClientModels;
using BlackboardUtils::FindVariable;
using BlackboardUtils::SetOrCreateValue;
using ::Test::SetState;

namespace {

struct SlotHostTest : Test::ServerTest {
    SlotHostTest() {
        // Contents come in snake case and are stored in camel case: "earn_credit" is found as
        // "earnCredit". Requests go the other way.
        const auto naming = std::make_shared<SnakeToCamelCaseNamingStrategy>();
        BlackboardJson::SetCurrentNamingStrategy(naming);
        BlackboardJson::SetCurrentJsonSerializerStrategy({naming});
        std::string schemas;
        // Builds a JSON array with the same one-field schema for each name. The first entry opens
        // the bracket, the others are set off by commas, and the end is added where the array is
        // loaded.
        for (const char* const name : {"SlotSpin", "ClaimBonus", "VideoPokerDeal", "VideoPokerDraw", "KenoPlay",
                                       "GambleTake", "ContentsStoreInfo"})
            schemas += std::string(schemas.empty() ? "[" : ",") + R"({"name": ")" + name +
                       R"(", "schema": {"type": "object", "properties": {"earnCredit": {"type": "long"}}}})";
        BlackboardJson::UnloadVolatilitySchema();  // that of the last machine
        BlackboardJson::LoadSchema(schemas + "]", true);
        auto& keys = assets.Add<ContentKeys>();
        keys.first = keys.second = "0123456789abcdef0123456789abcdef";

        SetState(main, "/values/misc/GLOBAL_DENOMINATOR", int64_t{100});
        SetState(main, "/me/credit", int64_t{1000});
        for (const char* const node : {"spin", "turn", "game", "room"})
            BlackboardUtils::GetOrCreateBlackboard(&content, node);
        // This is what makes the requests below carry isBonusSpin, isBonusDeal and isBonusPlay.
        SetOrCreateValue(&content, "spinType", SpinType::BonusSpin);
        SetState(content, "/game/gameId", 7);
        SetState(content, "/room/roomId", "room");
        SetState(content, "/turn/gamble/id", 1);
    }
    // Schemas and strategies are static, so they are taken back here or they would reach into
    // tests that follow.
    ~SlotHostTest() override {
        BlackboardJson::UnloadVolatilitySchema();
        BlackboardJson::SetCurrentNamingStrategy(nullptr);
        BlackboardJson::SetCurrentJsonSerializerStrategy({});
    }

    template <class Response>
    static Response MakeResponse(const std::string& contents = ContentsSerializer::XOR(R"({"earn_credit": 250})")) {
        // Fits response types that have these three fields. Unless told otherwise, the contents
        // carry a win of 250 in encoded form.
        Response response;
        response.error = Error::OK;
        response.serverTime = 5;
        response.contents = contents;
        return response;
    }
    // Runs frames until a callback has spoken, then empties told, so that an earlier answer can't
    // satisfy the next wait.
    std::string Wait() {
        EXPECT_TRUE(RunFramesUntil(world, [&] { return !told.empty(); }));
        return std::exchange(told, "");
    }

    V3MetaSystem host;
    std::string told;
    const IMetaSystem::Done succeeded = [this] { told += "done"; }, failed = [this] { told += "failed"; };
};

}

TEST_F(SlotHostTest, ASpinIsAnsweredByTheServer) {
    // Two bets have nine bonus spins each; the answer will speak of the played bet alone.
    SetOrCreateValue(&content, "bonusSpinCountPerBet", Dictionary<int64_t, int>{{100, 9}, {200, 9}});
    SetState(main, "/lockedFeatureList", List<LockedFeatureType>{LockedFeatureType::CLUB});
    auto response = MakeResponse<SlotSpinResponseV3>();
    response.common = CommonResponse();
    response.common->blockseq = 77;
    response.userSyncInfo = UserSyncInfo();
    response.userSyncInfo->credit = 1150;
    response.userSyncInfo->piggyCredit = 30;
    response.bonusSpinCount = 4;
    response.earnFinder = 2;
    response.nextMysteryGiftLevel = 12;
    response.featureUnlockList = {LockedFeatureType::CLUB};
    response.tournamentInfo = TournamentInfoForMetaInfo();
    response.tournamentInfo->tournamentId = "cup";
    response.vipLoungeCompositeInfo = VipLoungeCompositeInfo();
    response.vipLoungeCompositeInfo->vipLoungeInfo = VipLoungeInfo();
    response.vipLoungeCompositeInfo->vipLoungeInfo->badgeCount = 1;
    Answer("/api/v3/slot/spin", {200, response.Serialize()});

    // Bet 100, extra bet 5 and custom number 3, which reappear in the contents of the request
    // below.
    host.SlotSpin(100, 5, 3, succeeded, failed);
    EXPECT_EQ(Wait(), "done");
    const auto request = SlotSpinRequestV2::Deserialize(server.GetRequests().back().body);
    EXPECT_EQ(request.contents,
              R"({"game_id":7,"bet":100,"extra_bet":5,"custom_data":{"extra_int":3},"contents_version":1})");
    EXPECT_EQ(request.roomId, "room");
    EXPECT_TRUE(request.isBonusSpin);
    EXPECT_FALSE(request.isGameSpin);

    EXPECT_EQ(FindVariable<int64_t>("./spin/response/earnCredit").Or(0), 250) << "what only the machine understands";
    EXPECT_EQ(FindVariable<std::string>("./tournamentInfo/tournamentId").Or(""), "cup");
    const auto bonusSpins = *FindVariable<Dictionary<int64_t, int>>("./bonusSpinCountPerBet");
    // The 4 belongs to the bet of 100 just played; the count for 200 must survive.
    EXPECT_EQ(bonusSpins[100], 4);
    EXPECT_EQ(bonusSpins[200], 9);
    EXPECT_EQ(FindVariable<int>("/hiddenUniverseInfo/finder").Or(0), 2);
    EXPECT_EQ(FindVariable<int>("/vipLoungeInfo/badgeCount").Or(0), 1);
    EXPECT_EQ(FindVariable<int>("/nextMysteryGiftLevel").Or(0), 12);
    // The feature unlocked by the answer has left the list of locked ones.
    EXPECT_TRUE(FindVariable<List<LockedFeatureType>>("/lockedFeatureList")->empty());
    // The new credit of 1150 is held back, as showing it at once would give the win away;
    // ApplyUserSyncInfo releases it.
    EXPECT_EQ(host.GetUserCredit(), 1000) << "until the win has been counted up";
    host.ApplyUserSyncInfo(true);
    EXPECT_EQ(host.GetUserCredit(), 1150);

    // Hangs the spin's board into the turn. The report sent next must name the spin by the 77 that
    // came with its answer.
    BlackboardUtils::SetOrCreateValue(ContentBlackboard::Turn(), "spin", ContentBlackboard::Spin());
    Answer("/api/v3/report/turn_end", {200, ReportTurnEndResponseV3{.error = Error::OK}.Serialize()});
    host.SlotEndTurn(succeeded, failed);
    EXPECT_EQ(Wait(), "done");
    EXPECT_EQ(ReportTurnEndRequestV3::Deserialize(server.GetRequests().back().body).spinBlockseq, 77u);
}

TEST_F(SlotHostTest, EachAnswerHasItsPlace) {
    // An endpoint, the place on the boards where its contents belong, and the call that asks for
    // them.
    const struct {
        const char *endpoint, *place;
        std::function<void()> ask;
    } cases[] = {
        {"v3/slot/claim/bonus", "./turn/claims/a", [&] { host.SlotClaimBonus("a", {}, succeeded, failed); }},
        {"v3/video_poker/deal", "./spin/response", [&] { host.VideoPokerDeal(100, 3, {}, succeeded, failed); }},
        {"v2/video_poker/draw", "./spin/response", [&] { host.VideoPokerDraw({true}, {}, succeeded, failed); }},
        {"v2/video_poker/claim/bonus", "./turn/claims/b",
         [&] { host.VideoPokerClaimBonus("b", {}, succeeded, failed); }},
        {"v1/keno/play", "./spin/response", [&] { host.KenoPlay(100, 0, 1, {{1, 2}}, {}, succeeded, failed); }},
        {"v0/keno/claim/bonus", "./turn/claims/c", [&] { host.KenoClaimBonus("c", {}, succeeded, failed); }},
        {"v2/gamble/take", "./turn/gamble/response", [&] { host.GambleTake(succeeded, failed); }},
        {"v0/room/store_info", "./game/contentsStoreInfo", [&] { host.ApplyContentsStore(succeeded, failed); }},
    };
    int64_t credit = 0;
    for (const auto& [endpoint, place, ask] : cases) {
        // The credit grows by one per case, so a value left from before can't pass: deal, draw and
        // keno share "./spin/response" but must show 2, 3 and 5.
        const std::string contents = R"({"earn_credit": )" + std::to_string(++credit) + "}";
        // All of these answers begin with the same fields.
        const auto response = MakeResponse<SlotClaimBonusResponseV3>(ContentsSerializer::XOR(contents));
        Answer(std::string("/api/") + endpoint, {200, response.Serialize()});
        ask();
        EXPECT_EQ(Wait(), "done") << endpoint;
        EXPECT_EQ(FindVariable<int64_t>(std::string(place) + "/earnCredit").Or(0), credit) << endpoint;
    }
    // Requests are kept in the order of the table, so 1 is the deal and 4 the keno play.
    EXPECT_TRUE(VideoPokerDealRequestV2::Deserialize(server.GetRequests()[1].body).isBonusDeal);
    EXPECT_TRUE(KenoPlayRequest::Deserialize(server.GetRequests()[4].body).isBonusPlay);
}

TEST_F(SlotHostTest, FailuresReachThePlayerAndTheMachine) {
    // The error popup takes its words from the string table, so one has to exist with a text for
    // the errors used here.
    SceneObject::Create("Strings").Add<StringTable>(
        [](StringTable& table) { table.globalBlackboard = &SceneObject::Create("Texts").Add<BlackboardHolder>(); });
    StringTableUtils::UpdateString(
        StringTableType::Global,
        {{"ERROR_NOT_EXIST_ROOM", "no room"}, {"ERROR_UNEXPECTED", "oh"}, {"BUTTON_OKAY", "OK"}});
    auto& owner = SceneObject::Create("Popups").Add<GraphOwner>();
    auto& handler = owner.sceneObject->Add<ErrorPopupHandler>([&](ErrorPopupHandler& handler) {
        handler.handlerOwner = &owner;
        handler.handlerBB = &main;
    });
    // Empty as long as no error popup has been asked for, since the handler writes to the main
    // board.
    const auto getText = [&] { return FindVariable<std::string>(&main, "popupText").Or(""); };

    ::Test::HeardEvents events("OnContentEvent");
    // Outside a game the room error fails the call without a word to the player; inside, it also
    // shows its text. The silent case has to come first, because the text stays on the board once
    // it is set.
    for (const bool isInRoom : {false, true}) {
        BlackboardUtils::SetOrCreateValue(&main, "inGame", isInRoom);
        Answer("/api/v3/slot/spin", {200, ErrorResponse{.error = Error::NOT_IN_ROOM_ERROR}.Serialize()});
        host.SlotSpin(100, 0, {}, succeeded, failed);
        EXPECT_EQ(Wait(), "failed");
        EXPECT_EQ(getText(), isInRoom ? "no room" : "");
    }
    // Answers the popup with its first button, which sends the machine out of the game.
    handler.ExecuteCallback(0);
    EXPECT_EQ(events.Take(), "LeaveGame;");
    // Clears away the error already shown before the next one is provoked.
    handler.ClearErrorList();

    // The answer itself says OK, but its contents can't be decoded. That has to end in the failed
    // callback and the text for unexpected errors.
    Answer("/api/v3/slot/spin", {200, MakeResponse<SlotSpinResponseV3>("damaged").Serialize()});
    host.SlotSpin(100, 0, {}, succeeded, failed);
    EXPECT_EQ(Wait(), "failed") << "or the reels would turn forever";
    EXPECT_EQ(getText(), "oh");
}

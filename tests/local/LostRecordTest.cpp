/*
 * Damages a save one record at a time and checks that the game still starts. The fixture works on
 * the store without a server: each visit reads a player from it, runs and writes the changes back.
 * Both tests first let the usual requests fill the save, copy it whole, and then write the copy
 * back with a single record spoiled before they start again.
 */
#include <gtest/gtest.h>

#include "TestFolders.h"
#include "engine/base/Integer.h"
#include "local/Store.h"
#include "local/features/Events.h"
#include "local/features/Levels.h"
#include "local/features/account/Login.h"
#include "local/features/club/Clubs.h"
#include "wire/enums/Event.h"
#include "wire/messages/Common.h"
#include "wire/messages/Game.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"

namespace Korvane::Local {

// The save of a player whose club takes part in all that there is for clubs.
struct LostRecordTest : testing::Test {
    LostRecordTest() {
        // Has to precede the visit, in which the events start, so that the club's tier keeps it
        // out of nothing.
        catalogue.Amend("poker_masters", Json::Parse(R"({"leastTier": 0})"));
        Visit([](Call& call) {
            Register(call);
            SetLevel(call, 30);
            Admit(call, *FindClub(call, 1), ClubAuthority::MEMBER);
            for (const auto type :
                 {EventInfoType::CLUB_ARENA, EventInfoType::BOSS_RAIDERS, EventInfoType::POKER_MASTERS})
                StartEvent(call, {.type = type, .endTimestamp = call.now + 7 * DAY});
        });
    }

    // Changes are written only when the visit returns, so a refusal leaves the store as it was.
    // The clock stands still, which keeps the seven-day events running throughout.
    void Visit(const std::function<void(Call&)>& visit) {
        Player player(store);
        Call call{player, catalogue, keys, 20'000 * DAY, ++ordinal, chance, reportError};
        visit(call);
        store.Write(player.ListChanges());
    }
    // What the client asks for when it starts, and looks around in the club. It may be refused.
    void Start() {
        const std::pair<const char*, AnyMessage> VISITS[] = {
            {LOGIN_PATH, LoginRequest()},
            {"/v8/main/lobby", LobbyRequest()},
            {"/v0/club/info", ClubInfoRequest{.clubId = 1}},
            {"/v0/club/league", SimpleRequest()},
            {"/v0/poker_masters/enter", SimpleRequest()},
        };
        // Each request has its own try, so one refusal doesn't keep the later ones from being
        // asked. Any other exception passes through and fails the test.
        for (const auto& [path, request] : VISITS) try {
                Visit([&](Call& call) { Feature::Answer(*Feature::Find(path), call, request); });
            } catch (const Refusal&) {}
    }

    // The order matters: the store needs the folder, and the keys are read from the store.
    TestFolders folders;
    Store store{folders.root / "player.db"};
    Catalogue catalogue{InProject("content/server")};
    const Keys keys = Keys::Of(store);
    std::mt19937_64 chance;
    int64_t ordinal = 0;
    const std::function<void(std::string)> reportError = [](const std::string& text) { ADD_FAILURE() << text; };
};

TEST_F(LostRecordTest, TheGameStartsWithoutAnyOneOfThem) {
    Start();
    std::map<std::string, std::string> whole;
    for (const std::string& name : store.ListNames()) whole[name] = store.Read(name).value();
    int lost = 0;
    for (const auto& [name, record] : whole) {
        if (!name.starts_with("club") && !name.starts_with("poker") && !name.starts_with("boss_raid") &&
            !name.starts_with("league"))
            continue;
        // Starting from the whole copy each time puts back what the last round emptied, so the
        // losses don't add up.
        auto torn = whole;
        torn[name] = "";
        store.Write(torn);
        EXPECT_NO_THROW(Start()) << name;
        ++lost;
    }
    // Without this, the test would pass even if no name began with these words.
    EXPECT_GT(lost, 20);
    Visit([](Call& call) {
        EXPECT_TRUE(FindMember(*FindMyClub(call), call.player.me.userId)) << "he is in the club that began anew";
    });
}

// Numbers that no play brings: none of them keeps the start waiting, or ends it.
TEST_F(LostRecordTest, TheGameStartsWhateverNumbersItFinds) {
    // Gives these numbers a record of their own, so that the loop below finds them to damage.
    Visit([](Call& call) {
        for (const char* const name :
             {"spinDeals/count", "bonusSale/tickets", "boss_deal/count", "bingo/next", "seasonPass/common/level"})
            call.player.Number(name) = 1;
    });
    Start();
    std::map<std::string, std::string> whole;
    for (const std::string& name : store.ListNames()) whole[name] = store.Read(name).value();
    int changed = 0;
    for (const auto& [name, record] : whole) {
        if (name.starts_with("keys/") || !ParseInteger<int64_t>(record)) continue;
        // A number below zero and both ends of int64_t: one more than the largest overflows, and
        // so does the smallest with its sign turned.
        for (const char* const number : {"-5", "9223372036854775807", "-9223372036854775808"}) {
            auto damaged = whole;
            damaged[name] = number;
            store.Write(damaged);
            const auto begin = std::chrono::steady_clock::now();
            EXPECT_NO_THROW(Start()) << name << " = " << number;
            EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(60)) << name << " = " << number;
            ++changed;
        }
    }
    // Three tries for each record, so at least 21 records must have held a number.
    EXPECT_GT(changed, 60);
}

}

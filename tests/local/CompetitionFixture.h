#pragma once

#include <gtest/gtest.h>

#include "TestFolders.h"
#include "local/Server.h"
#include "local/features/Events.h"
#include "local/features/club/Clubs.h"
#include "wire/messages/Common.h"
#include "wire/messages/Game.h"
#include "wire/messages/Session.h"

namespace Korvane::Local {

// A competition between clubs as the server serves it, for a player who is in one.
struct CompetitionFixture : testing::Test {
    CompetitionFixture() {
        server.Amend("promotions", Json::Parse(R"({"isOn": false})"));
        Visit([](Call& call) {
            ClubRecord& club = *Local::FindClub(call, call.player.me.clubId = 1);
            const UserInfoMe& me = call.player.me;
            AddMember(club, {.userId = me.userId, .name = me.name}, ClubAuthority::MEMBER);
            club.myClubInfo = ClubMember{
                .userId = me.userId, .clubId = 1, .authority = ClubAuthority::MEMBER, .joinedTimestamp = call.now};
        });
    }

    // From now on for a day.
    void Run(EventInfoType type) {
        Visit([&](Call& call) {
            StartEvent(call, {.type = type, .endTimestamp = call.now + DAY});
            eventId = FindEvent(call, type)->id;
        });
    }
    void Visit(const std::function<void(Call&)>& visit) { server.Visit(visit); }

    template <class Response, class Request>
    static Response Ask(Call& call, const char* path, const Request& request) {
        return *Feature::Answer(*Feature::Find(path), call, request).template As<Response>();
    }
    static Error ErrorOf(const std::function<void()>& ask) try {
        return ask(), Error::OK;
    } catch (const Refusal& refusal) {
        return refusal.error;
    }

    // That a wheel stops on each field as often as its weight says, within five standard deviations.
    static void ExpectChances(const Json& weights, const std::function<int()>& spin) {
        constexpr int SPINS = 100'000;
        std::vector<int> counts(weights.Items().size());
        for (int i = 0; i < SPINS; ++i) ++counts.at(spin());
        double sum = 0;
        for (const Json& weight : weights.Items()) sum += weight.Number();
        for (size_t field = 0; field < counts.size(); ++field) {
            const double chance = weights.Items()[field].Number() / sum;
            EXPECT_NEAR(counts[field], SPINS * chance, 5 * std::sqrt(SPINS * chance * (1 - chance))) << field;
        }
    }

    TestFolders folders;
    int64_t now = 100 * DAY;
    int eventId = 0;
    Server server{{.catalogue = InProject("content/server"),
                   .saveFile = folders.root / "player.db",
                   .clock = [this] { return now; },
                   .reportError = [](const std::string& text) { ADD_FAILURE() << text; }}};
};

}

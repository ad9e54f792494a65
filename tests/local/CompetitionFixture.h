#pragma once

#include "local/PlayerFixture.h"
#include "local/features/Events.h"
#include "local/features/club/Clubs.h"
#include "wire/messages/Game.h"

namespace Korvane::Local {

// A competition between clubs as the server serves it, for a player who is in one.
struct CompetitionFixture : PlayerFixture {
    CompetitionFixture() {
        server.Amend("promotions", Json::Parse(R"({"isOn": false})"));
        Visit([](Call& call) { Admit(call, *Local::FindClub(call, 1), ClubAuthority::MEMBER); });
    }

    // From now on for a day.
    void Run(EventInfoType type) {
        Visit([&](Call& call) {
            StartEvent(call, {.type = type, .endTimestamp = call.now + DAY});
            eventId = FindEvent(call, type)->id;
        });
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

    int eventId = 0;
};

}

/*
 * Keeps a growing jackpot for each wheel, turns the wheels and tells the client how the jackpots
 * stand. All that is stored is the moment when a jackpot last began; its worth is worked out from
 * the clock, the catalogue's rules and the player's tier whenever it is asked for. A win in
 * TurnWheel sets that moment to now, and so does DescribeJackpot once the time is up. Both add the
 * player's level last, on top of the tier.
 */
#include "local/features/bonuses/WheelJackpots.h"

#include <algorithm>

#include "local/features/Levels.h"
#include "local/features/Wallet.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Event.h"
#include "wire/messages/Lobby.h"

namespace Korvane::Local {

namespace {

// One that grows from "first" to "most" in so many minutes.
class WheelJackpot {
public:
    // "since" refers to the player's own number, so a change to it is stored without a further
    // step. A 0 means that the wheel has no start yet, and its jackpot begins now.
    WheelJackpot(Call& call, const std::string& wheel)
        : call(call), rules(GetRules(call, wheel)), since(Past(call, call.player.Number("wheelJackpot/" + wheel))) {
        if (since == 0) since = call.now;
    }

    static const Json& GetRules(const Call& call, const std::string& wheel) {
        return call.catalogue["wheel_jackpots"]["jackpots"][wheel];
    }

    // With the player's tier, as the fields beside it have it too.
    int64_t GetFirst() const { return WithTier(call, Whole(rules["first"])); }
    int64_t GetMost() const { return WithTier(call, Whole(rules["most"])); }
    // Grows in a straight line and then stays at the most. From 1000 to 5000 in 60 minutes, it is
    // worth 2000 after 15: a quarter of the 4000 between them, on top of the first. The minutes
    // must be above 0, as they are the divisor.
    int64_t GetWorth() const {
        const double part = static_cast<double>(call.now - since) / static_cast<double>(GetTime());
        return GetFirst() + static_cast<int64_t>(std::min(part, 1.0) * static_cast<double>(GetMost() - GetFirst()));
    }
    // Falls to 0 and below once the time is up, which DescribeJackpot takes as the sign to begin
    // anew.
    int64_t GetRest() const { return since + GetTime() - call.now; }
    void BeginAnew() { since = call.now; }

private:
    int64_t GetTime() const { return Whole(rules["minutes"]) * MINUTE; }

    Call& call;
    const Json& rules;
    int64_t& since;
};

void TellJackpot(Call& call, const MetaJackpotRequest& request, MetaJackpotResponseV1& answer) {
    // The name comes from the client, so one without rules is refused before a jackpot is made for
    // it.
    if (WheelJackpot::GetRules(call, request.jackpotType).IsNull()) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    answer.jackpotList = DescribeJackpot(call, request.jackpotType);
}

void TellJackpots(Call& call, LobbyResponseV8& lobby) {
    for (const char* const wheel : {DAILY_WHEEL, MEGA_WHEEL})
        lobby.metaJackpotInfoDict[wheel] = DescribeJackpot(call, wheel);
}

const Feature WHEEL_JACKPOTS{{"/v1/main/meta_jackpot", TellJackpot}, {TellJackpots}};

}

WheelStop TurnWheel(Call& call, const char* wheel, const Engine::List<int64_t>& coins,
                    const Engine::List<double>& chances, std::string_view kind, int64_t numerator) {
    WheelJackpot jackpot(call, wheel);
    // The chances are weights and needn't add up to 1, but there must be one for each entry of
    // coins. A numerator of 150 makes an event of 1.5.
    WheelStop stop{.index = std::discrete_distribution(chances.begin(), chances.end())(call.chance),
                   .jackpot = WithLevel(call, jackpot.GetWorth(), kind),
                   .event = static_cast<double>(numerator) / 100};
    stop.base = coins[stop.index];
    stop.isJackpot = stop.base == 0;
    if (stop.isJackpot) {
        stop.base = jackpot.GetWorth();
        // No WithTier here, unlike below: the worth has the tier in it already, and it would count
        // twice.
        stop.coins = WithLevel(call, Hundredths(stop.base, numerator), kind);
        // Must follow the reads of the worth above, which would otherwise give the first amount
        // instead of what was won.
        jackpot.BeginAnew();
    } else {
        stop.coins = WithLevel(call, WithTier(call, Hundredths(stop.base, numerator)), kind);
    }
    return stop;
}

MessageList<JackpotInfo> DescribeJackpot(Call& call, const std::string& wheel) {
    WheelJackpot jackpot(call, wheel);
    // Begun anew before anything is read, so the client gets a remaining time above 0 and a worth
    // that fits it.
    if (jackpot.GetRest() <= 0) jackpot.BeginAnew();
    const auto atLevel = [&](int64_t coins) { return WithLevel(call, coins, "wheel"); };
    MessageList<JackpotInfo> jackpots;
    // "current" is what the jackpot grows towards and "prev" what it is worth now, with "deltaMs"
    // as the time between them. That is an int of milliseconds, so the rules' minutes must stay
    // under about 24 days.
    jackpots.push_back({.current = atLevel(jackpot.GetMost()),
                        .prev = atLevel(jackpot.GetWorth()),
                        .deltaMs = static_cast<int>(jackpot.GetRest()),
                        .min = atLevel(jackpot.GetFirst()),
                        .max = atLevel(jackpot.GetMost())});
    return jackpots;
}

}

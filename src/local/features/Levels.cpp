/*
 * Works out from the catalogue's curves what levels take and give, and moves the player through
 * them. At login the client gets the same curves as tables by level, so that both sides reckon
 * alike. The experience of a bet is taken off what the level still lacks, and a level that is
 * passed pays its rewards, starts the next and is told as a deed. The level that the client last
 * heard of is kept apart until a spin is answered.
 */
#include "local/features/Levels.h"

#include <cmath>
#include <set>

#include "local/features/Events.h"
#include "local/features/Missions.h"
#include "local/features/Wallet.h"
#include "local/features/metagames/LevelUpDash.h"
#include "local/features/metagames/VipLounge.h"
#include "wire/messages/Event.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"

namespace Korvane::Local {

namespace {

// What a level takes or gives: so much at the first, and growing with a power of the level.
int64_t AtLevel(const Call& call, std::string_view what, int level) {
    const Json& curve = call.catalogue["levels"][what];
    // The power is rounded before it is multiplied, so the result is a multiple of the first: with
    // a first of 100 and a power of 1.5, level 2 gives 3 * 100 = 300 and level 4 gives 800.
    return Whole(curve["first"]) * std::llround(std::pow(level, curve["power"].Number()));
}

// In hundredths.
int64_t GetGrowth(const Json& steps, int level) {
    // The last step that fits wins, so the steps have to be in rising order: with 100 from level
    // 1, 150 from 10 and 200 from 50, level 12 gets 150. Before the first step it is 100, which
    // changes nothing.
    int64_t growth = 100;
    for (const Json& step : steps.Items())
        if (Whole(step.Items().at(0)) <= level) growth = Whole(step.Items().at(1));
    return growth;
}

// The client has them by the levels at which any kind changes.
MessageList<LevelMultiplierNewNumeratorInfo> DescribeGrowth(const Json& gifts) {
    // The set sorts the levels and drops doubles. Steps at 1 and 10 in one group and at 1 and 20
    // in another make sections for 1, 10 and 20, each with the kinds of both groups.
    std::set<int> levels;
    for (const Json& group : gifts.Items())
        for (const Json& step : group["percent"].Items()) levels.insert(static_cast<int>(Whole(step.Items().at(0))));
    MessageList<LevelMultiplierNewNumeratorInfo> sections;
    for (const int level : levels) {
        Json section = Json::Object{{"level", level}, {"promotionFormat", "NUM"}};
        for (const Json& group : gifts.Items())
            for (const Json& kind : group["kinds"].Items())
                section.Set(kind.Text(), GetGrowth(group["percent"], level));
        sections.push_back(FromJson<LevelMultiplierNewNumeratorInfo>(section));
    }
    return sections;
}

// What each boost gives above the plain experience adds up, but of those that can be extended only the largest.
int64_t GetExpNumerator(Call& call) {
    int64_t numerator = GetDashBoost(call) + GetLoungeExperience(call), extended = 0;
    for (const EventInfo& event : GetRunningEvents(call)) {
        // Events of 150 and 120 add 50 + 20 = 70, while extendable ones of 200 and 130 add only
        // 100 together.
        if (const auto* const boost = event.constraints.As<EventDataExpMultiply>())
            numerator += std::max<int64_t>(boost->multiplierNumerator - 100, 0);
        if (const auto* const boost = event.constraints.As<EventDataExpMultiplyExtendable>())
            extended = std::max(extended, boost->multiplierNumerator - 100);
    }
    return numerator + extended;
}

void TellLevels(Call& call, LoginResponse& login) {
    Values& values = Made(login.values);
    Level& table = Made(values.level);
    table.EXP_PER_CREDIT = 1;
    table.MAX_LEVEL = GetLastLevel(call);
    for (int level = 0; level <= table.MAX_LEVEL; ++level) {
        // The place in each table is the level, hence the entry for 0. The last level lacks
        // nothing, as in SetLevel.
        table.REQUIRED_EXP_TABLE.push_back(level < table.MAX_LEVEL ? AtLevel(call, "experience", level) : 0);
        table.MAX_EXP_CAP.push_back(AtLevel(call, "experience", level));
        table.EXP_PER_SPIN.push_back(0);
        table.CREDIT_BONUS.push_back(AtLevel(call, "coins", level));
        table.RP_BONUS.push_back(AtLevel(call, "points", level));
        table.GEM_BONUS.push_back(AtLevel(call, "gems", level));
    }
    table.LEVEL_MULTIPLIER_NEW_NUMERATOR_TABLE = DescribeGrowth(call.catalogue["levels"]["gifts"]);
    // The levels may have taken more when he came to his.
    UserInfoMe& me = call.player.me;
    // Brings the player in line with the present curve: if 900 were lacking and the whole level
    // now takes 800, 800 are lacking. The smaller of the two levels keeps at() in range if the
    // last level has come down.
    me.requiredExpMax = table.REQUIRED_EXP_TABLE.at(std::min(me.level, table.MAX_LEVEL));
    me.requiredExp = std::min(me.requiredExp, me.requiredExpMax);
}

// 0 while it is the player's.
int64_t& ToldLevel(Call& call) { return call.player.Number("levels/told"); }

void TellLevel(Call& call, SlotSpinResponseV3&) { ToldLevel(call) = 0; }

const Feature LEVELS{{TellLevels}, {TellLevel}};

}

int GetLastLevel(const Call& call) { return static_cast<int>(Whole(call.catalogue["levels"]["last"])); }

void SetLevel(Call& call, int level) {
    UserInfoMe& me = call.player.me;
    me.level = level;
    // requiredExp is what is still lacking, not what has been gathered, so a level begins with all
    // of it.
    me.requiredExp = me.requiredExpMax = level < GetLastLevel(call) ? AtLevel(call, "experience", level) : 0;
}

// A kind that no group lists leaves the amount as it is.
int64_t WithLevel(const Call& call, int64_t amount, std::string_view kind) {
    for (const Json& group : call.catalogue["levels"]["gifts"].Items())
        for (const Json& each : group["kinds"].Items())
            if (each.Text() == kind) return Hundredths(amount, GetGrowth(group["percent"], call.player.me.level));
    return amount;
}

int64_t AtStakes(const Call& call, int64_t amount) {
    return Hundredths(amount, GetGrowth(call.catalogue["levels"]["stakes"], call.player.me.level));
}

int GetToldLevel(Call& call) {
    const int64_t told = ToldLevel(call);
    return told > 0 ? static_cast<int>(told) : call.player.me.level;
}

void AddExperience(Call& call, int64_t bet) {
    UserInfoMe& me = call.player.me;
    // The cap comes before the boosts: a bet of 5000 on a level that takes 1000 gives 2000 at a
    // numerator of 200.
    const int64_t experience = Hundredths(std::min(bet, me.requiredExpMax), GetExpNumerator(call));
    for (int64_t left = experience; me.level < GetLastLevel(call);) {
        // With 100 lacking, an experience of 250 passes the level and leaves 150 for the next,
        // where 400 become 250. Exactly what is lacking passes the level too. What is left at the
        // last level is dropped.
        if (left < me.requiredExp) {
            me.requiredExp -= left;
            return;
        }
        left -= me.requiredExp;
        // The rewards go by the level that is being left, so they have to come before SetLevel.
        Earn(call, AtLevel(call, "coins", me.level));
        EarnPoints(call, AtLevel(call, "points", me.level));
        EarnGems(call, AtLevel(call, "gems", me.level));
        // Keeps the level from before the first rise: on the way from 7 to 9 both rounds store 7,
        // and it stays until TellLevel sets it to 0.
        ToldLevel(call) = GetToldLevel(call);
        SetLevel(call, me.level + 1);
        // Comes after the rise, so that the rules see the new level.
        Tell(call, {Deed::LEVEL});
    }
}

}

/*
 * Plays one bet of five balls that fall into goals. Play lets each ball fall, adds their wins to
 * the deal, and keeps the count of the pot from one bet to the next. Once the pot is full it
 * starts a fever, whose balls go through the same Fall with other weights and are paid as a bonus
 * of their own. A wheel can be spun in both, and adds its own bonus.
 */
#include "local/Messages.h"
#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Splash {

constexpr int64_t BALLS = 5;  // of a bet
constexpr int LEFT_WHEEL = 1, POT = 5, RIGHT_WHEEL = 9;

// The balls of a bet fall into goals. Each pays its goal, may turn the wheel, or fills the pot, which ends in a fever
// of balls that are worth more.
class Drop {
public:
    explicit Drop(Deal& deal) : deal(deal), told(deal.table.machine["enter"]["custom"]) {}

    void Play() {
        Balls balls;
        Json::List progress;
        const int64_t full = Whole(told["full_count"]);
        int64_t count = Whole(deal.Kept()["count"]);
        for (int i = 0; i < BALLS; ++i) {
            // Only a ball with a multiplier of 1 fills the pot. The count stops at full, and what
            // is beyond that is lost.
            if (Fall(balls, "goals", "multipliers") == POT && balls.multipliers.back() == 1)
                count = std::min(full, count + static_cast<int64_t>(deal.Number("fills")));
            // One entry for each ball, also where the count stays as it was.
            progress.emplace_back(count);
        }
        deal.win += balls.win;
        deal.Tell("goal_list", balls.goals);
        deal.Tell("ball_multiplier_list", balls.multipliers);
        deal.Tell("progress_list", progress);
        // A full pot starts over at 0 for the next bet, while the progress told for this one still
        // ends at full.
        deal.Keep("count", count == full ? 0 : count);
        if (count == full) PlayFever();
    }

private:
    struct Balls {
        Json::List goals, multipliers;
        int64_t win = 0;
    };

    // Returns the goal.
    int Fall(Balls& balls, std::string_view goals, std::string_view multipliers) {
        const int goal = deal.DrawNumber(goals), multiplier = deal.DrawNumber(multipliers);
        balls.goals.emplace_back(goal);
        balls.multipliers.emplace_back(multiplier);
        // The bet is split first, as a whole number. A bet of 500, a goal worth 3 and a multiplier
        // of 2 give 100 * 3 * 2 = 600.
        balls.win += deal.bet / BALLS * Whole(told["goal_multipliers"].Items().at(goal)) * multiplier;
        if (goal == LEFT_WHEEL || goal == RIGHT_WHEEL) SpinWheel(multiplier);
        return goal;
    }

    // A prize of 0 is a jackpot.
    void SpinWheel(int multiplier) {
        const int index = deal.DrawNumber("wheel");
        const int64_t prize = Whole(told["wheel_prizes"].Items().at(index));
        Json::List jackpots;
        // The wheel itself then wins 0, and the jackpot hangs below it as a bonus of its own.
        if (prize == 0) jackpots.push_back(deal.JackpotBonus(deal.DrawJackpot("jackpot_weights")));
        deal.bonuses.emplace_back(Json::Object{{"bonus_id", 24500},
                                               {"claim", true},
                                               {"win", deal.bet / BALLS * prize * multiplier},
                                               {"result", Json::Object{{"wheel_index", index}}},
                                               {"bonuses", jackpots}});
    }

    void PlayFever() {
        constexpr int64_t MOST = 50;
        Balls balls;
        Json::List retriggers;
        // There is one entry for each fallen ball, so the length of the list is also their number.
        for (int64_t given = BALLS; std::ssize(retriggers) < given;) {
            Fall(balls, "fever_goals", "fever_multipliers");
            // Three more only where they fit: from 5 balls, fifteen retriggers lead to exactly 50,
            // and then none can come.
            const bool isRetrigger = given + 3 <= MOST && deal.Happens("retrigger");
            retriggers.emplace_back(isRetrigger);
            if (isRetrigger) given += 3;
        }
        // Added after the balls have fallen, so the wheels that they spun stand before it in the
        // list.
        deal.bonuses.emplace_back(Json::Object{{"bonus_id", 24502},
                                               {"win", balls.win},
                                               {"result", Json::Object{{"goal_list", balls.goals},
                                                                       {"ball_multiplier_list", balls.multipliers},
                                                                       {"fever_retrigger_list", retriggers}}}});
    }

    Deal& deal;
    const Json& told;
};

void DropBalls(Deal& deal) { Drop(deal).Play(); }

const Twist BALL_DROP{"ball_drop", DropBalls};

}

}

}

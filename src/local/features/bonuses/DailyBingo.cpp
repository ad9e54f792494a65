#include "local/features/Levels.h"
#include "local/features/Rewards.h"
#include "wire/messages/Bonus.h"

// Who comes back on a later day stamps the next cell of a card. A full card is followed by a new one on the day after.
namespace Korvane::Local {

namespace {

constexpr size_t BINGO_SIDE = 5;

// Whether this day's login is the first, and not the player's first day.
bool IsBingoDue(Call& call) {
    const bool isFirstDay = call.player.me.registerTimestamp / DAY >= Today(call);
    return BeginsAnew(call.player.Number("bingo/day"), Today(call)) && !isFirstDay;
}

// The card grows with the player, as his other free coins do.
int64_t GrowCoins(const Call& call, int64_t coins) { return WithLevel(call, coins, "timeBonus"); }

Json GrowPrize(const Call& call, Json prize) {
    prize.Set("coins", GrowCoins(call, Whole(prize["coins"])));
    return prize;
}

void StampBingo(Call& call, LoginResponse& login) {
    const Json& card = call.catalogue["bingo"];
    DailyBingoInfo& info = Made(login.dailyBingoInfo);
    DailyBingoBoard& board = Made(info.board);
    board.colorSetting = FromJson<DailyBingoColorSetting>(card["colors"]);
    for (const Json& thousands : card["cells"].Items()) {
        const auto coins = static_cast<int>(GrowCoins(call, Whole(thousands) * 1000));
        board.cells.push_back(
            {.credit = coins, .free = coins == 0, .highlight = (board.cells.size() + 1) % BINGO_SIDE == 0});
        board.totalWorth += coins;
    }
    for (const Json& prize : card["prizes"].Items()) {
        const Json grown = GrowPrize(call, prize);
        board.bingoRewardList.push_back(DescribeRewards(grown)[0]);
        board.totalWorth += Whole(grown["coins"]);
    }

    int64_t& next = call.player.Count("bingo/next", std::ssize(board.cells));
    const bool isDue = IsBingoDue(call);
    if (isDue) {
        next %= static_cast<int64_t>(board.cells.size());
        while (board.cells[static_cast<size_t>(next++)].free) {}
    }
    board.lastCollectIndex = static_cast<int>(next) - 1;
    for (auto later = static_cast<size_t>(next); later < board.cells.size(); ++later)
        board.daysLeft += !board.cells[later].free;
    if (!isDue) return;

    const auto today = static_cast<size_t>(next) - 1;
    info.rewardList = Grant(call, Json::Object{{"coins", int64_t{board.cells[today].credit}}});
    if (!board.cells[today].highlight) return;
    for (const RewardResult& prize : Grant(call, GrowPrize(call, card["prizes"].Items().at(today / BINGO_SIDE))))
        info.rewardList.push_back(prize);
}

const Feature DAILY_BINGO{{StampBingo}};

}

}

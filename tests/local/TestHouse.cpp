#include "local/TestHouse.h"

namespace Korvane::Local {

void FurnishForTests(Server& server) {
    static constexpr std::pair<const char*, const char*> NUMBERS[] = {
        {"levels", R"({"experience": {"first": 10000, "power": 1.5}, "coins": {"first": 2000, "power": 1}})"},
        {"bets", R"({"restrictions": null})"},
        {"bets", R"({"restrictions": [{"minBet": 10000, "minLevel": 10}, {"minBet": 20000, "minLevel": 20}],
                     "answers": {"LoginResponse": {"values": {"misc": {"AUTO_BET_SELECT_MULTIPLIER_LOW_LEVEL": 500,
                                                                       "AUTO_BET_SELECT_MULTIPLIER_HIGH_LEVEL": 500}}}}})"},
        {"shop", R"({"bucks": {"first": 20000, "daily": 2500}})"}};
    for (const auto& [file, numbers] : NUMBERS) server.Amend(file, Engine::Json::Parse(numbers));
}

}

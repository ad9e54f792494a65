/*
 * Gives tests a server whose numbers they can count on, whatever the catalogue says.
 * FurnishForTests fixes prices, levels, bets and rewards, and is meant to run before the server
 * takes requests. HoldEvents comes after it where a test needs certain events to be running. Both
 * work through Amend alone, which lays new values over those the server has.
 */
#include "local/TestHouse.h"

#include <map>

namespace Korvane::Local {

void FurnishForTests(Server& server) {
    // The order matters where a file appears twice: the first entry sets a list to null, and the
    // second writes it anew, so nothing of the old list remains. With the season pass numbers, for
    // example, a bet of 1000 brings 5 points and one of 10000 brings 8.
    static constexpr std::pair<const char*, const char*> NUMBERS[] = {
        {"doors", R"({"machines": null, "answers": {"LoginResponse": {"values": {
            "featureUnlockLevel": {"1": 0, "2": 5, "3": 0, "4": 0, "5": 0, "6": 3, "7": 5},
            "misc": {"ENABLE_META_EVENT_LEVEL_LOCK": false}}}}})"},
        {"levels",
         R"({"experience": {"first": 10000, "power": 1.5}, "coins": {"first": 2000, "power": 1}, "stakes": null, "gifts": null})"},
        {"levels",
         R"({"gifts": [{"kinds": ["vipDeal", "vipDealFreebie"], "percent": [[1, 100], [18, 150], [48, 300]]}]})"},
        {"levels",
         R"({"answers": {"LoginResponse": {"values": {"tier": {"TIER_MULTIPLIER_NUMERATOR_TABLE": null}}}}})"},
        {"levels", R"({"answers": {"LoginResponse": {"values": {"tier": {
            "TIER_MULTIPLIER_NUMERATOR_TABLE": [100, 125, 150, 200, 300, 500, 800]}}}}})"},
        {"bets", R"({"bets": null, "restrictions": null})"},
        {"bets", R"({"bets": [200, 400, 1000, 2000, 4000, 10000, 20000],
                     "restrictions": [{"minBet": 10000, "minLevel": 10}, {"minBet": 20000, "minLevel": 20}],
                     "answers": {"LoginResponse": {"values": {"misc": {"AUTO_BET_SELECT_MULTIPLIER_LOW_LEVEL": 500,
                                                                       "AUTO_BET_SELECT_MULTIPLIER_HIGH_LEVEL": 500}}}}})"},
        {"shop", R"({"bucks": {"first": 20000, "daily": 2500, "most": 20000}})"},
        {"season_pass", R"({"common": {"points": {"first": 40, "more": 10}, "bets": null, "freePoints": {"points": 30}},
                            "always": {"points": {"first": 50, "more": 20}, "bets": null, "freePoints": {"points": 50}}})"},
        {"season_pass", R"({"common": {"bets": [{"totalBet": 1000, "point": 5}, {"totalBet": 10000, "point": 8}]},
                            "always": {"bets": [{"totalBet": 1000, "point": 5}, {"totalBet": 10000, "point": 8}]}})"},
        {"clubs", R"({"challenge": {"turns": null}})"},
        {"dream_building", R"({"oneIn": 12})"},
        {"vip_lounge", R"({"coinsPerPoint": 1000})"},
        {"tournament", R"({"percentOfBets": 0})"},
        {"early_access", R"({"machines": 0})"},
        {"lucky_spin", R"({"bet": 1000})"},
        {"level_up_dash", R"({"stages": null})"},
        {"level_up_dash", R"({"stages": [{"levels": 2, "rewards": {"coins": 50000}},
                                         {"levels": 4, "rewards": {"coins": 100000, "gems": 10}},
                                         {"levels": 7, "rewards": {"coins": 250000, "gems": 30}}]})"}};
    for (const auto& [file, numbers] : NUMBERS) server.Amend(file, Engine::Json::Parse(numbers));
}

// Events of the given types run for the given hours, in the order of the list. Promotions and
// hog_deals are switched off and stay off afterwards.
void HoldEvents(Server& server, int hours, const std::vector<std::string>& types) {
    using Engine::Json;
    // These types get settings of their own with the event; the others get an empty object. A new
    // type that needs settings belongs here.
    static const std::map<std::string, const char*> CONSTRAINTS{
        {"SEASON_PASS", R"({"seasonPassSettingId": 1, "seasonPassSettingName": "common"})"},
        {"COLLECTING_GAME", R"({"collectingGameId": 1, "collectingGameName": "scratch cards"})"},
        {"BUILD_DREAM_SEASON", R"({"seasonThemeId": 1})"},
        {"BOSS_RAIDERS", R"({"themeId": 1})"}};
    for (const char* const file : {"promotions", "hog_deals"}) server.Amend(file, Json::Parse(R"({"isOn": false})"));
    Json::List events;
    for (const std::string& type : types) {
        const auto known = CONSTRAINTS.find(type);
        const Json constraints = Json::Parse(known == CONSTRAINTS.end() ? "{}" : known->second);
        // The size is read before the event is added, so the ids run 900, 901 and so on, and a
        // type named twice gets two events. Up to 100 events stay below 1000, which leaves the
        // thousands free for counting periods.
        events.push_back(Json::Object{
            {"hours", hours},
            {"info", Json::Object{{"id", 900 + std::ssize(events)}, {"type", type}, {"constraints", constraints}}}});
    }
    server.Amend("events", Json::Object{{"events", events}});
}

}

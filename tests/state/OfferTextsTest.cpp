/*
 * Checks the wording and numbers of offers, rewards, bonuses and missions, along with small
 * formatters for times, ranks, countries and email addresses. The fixture fills a string table
 * from fixed entries and the project's mission texts, and sets a player at tier 1. Most tests are
 * tables of inputs and expected texts, with blackboards made on the spot standing in for products,
 * rewards and missions. Multipliers are numerators over 100, so 150 means one and a half.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <sstream>

#include "TestFolders.h"
#include "core/text/StringTableUtils.h"
#include "core/text/StringUtility.h"
#include "state/ServerValues.h"
#include "state/challenges/MissionTitles.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/CountryUtils.h"
#include "state/shop/BonusPrices.h"
#include "state/shop/ProductUtils.h"
#include "state/text/InterpolatedTextUtils.h"
#include "state/text/TextDecoUtils.h"
#include "wire/enums/Reward.h"

using namespace Korvane;
using namespace Korvane::ClientModels;

namespace {

// A player whose tier makes one and a half of everything.
struct OfferTextsTest : testing::Test, ::Test::ServerValues {
    OfferTextsTest() {
        Set("/me/tier", 1);
        Set("/me/level", 1);
        // The table is indexed by tier, so tier 1 picks 150.
        Set("/values/tier/TIER_MULTIPLIER_NUMERATOR_TABLE", List<int64_t>{100, 150});
        auto& texts = SceneObject::Create("Texts").Add<BlackboardHolder>();
        texts.sceneObject->Add<StringTable>([&](StringTable& table) { table.globalBlackboard = &texts; });
        Dictionary<std::string, std::string> known{{"IAM_MULTIPLIER_NX", "{0}X"},
                                                   {"CLUB_NEWS_FEED_LEFT_TIME_TEXT_0", "soon"},
                                                   {"CLUB_NEWS_FEED_LEFT_TIME_TEXT_1", "{0}m"},
                                                   {"CLUB_NEWS_FEED_LEFT_TIME_TEXT_2", "{0}h"},
                                                   {"CLUB_NEWS_FEED_LEFT_TIME_TEXT_3", "{0}h{1}m"}};
        std::ostringstream file;
        // The titles are tested against the project's own content file, so a change of wording
        // there can fail tests here. If the file can't be opened, nothing is written and the
        // parser gets an empty text.
        file << std::ifstream(InProject("content/texts/missions.json")).rdbuf();
        const Json missions = Json::Parse(file.view());
        for (const auto& [key, text] : missions.Members()) known[key] = text.Text();
        StringTableUtils::UpdateString(StringTableType::Global, known);
    }
    // Makes a blackboard from key and value pairs, so a test lists just the fields it cares about
    // and leaves the others absent, which is itself a case worth testing.
    static Blackboard* With(std::initializer_list<std::pair<const char*, Value>> values) {
        Blackboard* const made = BlackboardUtils::CreateBlackboard("made");
        for (const auto& [key, value] : values) made->SetValue(key, value);
        return made;
    }
};

}

TEST_F(OfferTextsTest, FillsTheTokensOfAProduct) {
    Blackboard* const product = With({{"price", 4.99}, {"eventMultiplierNumerator", int64_t{150}}});
    BlackboardUtils::AddToBlackboardList(product, "itemList",
                                         With({{"baseCredit", int64_t{1000}}, {"totalDayCount", 7}}));
    BlackboardUtils::AddToBlackboardList(
        product, "rewardList", With({{"type", RewardType::SPIN_DEAL}, {"baseBet", int64_t{20000}}, {"spinCount", 5}}));
    // Modifiers after a bar choose what multiplies: coin with event and day is 1,000 × 1.5 × 7 =
    // 10,500, without the tier, while base_coin with tier is 1,500. The spin deal's bet of 20,000
    // takes the tier and reads 30.0K. Tokens that the product can't fill, and one that is never
    // closed, stay as written.
    const std::pair<const char*, const char*> cases[] = {
        {"${price} x{multiplier} +{event_percent}%", "$4.99 x1.5 +50%"},
        {"{coin|event|day} in {day} days, was {base_coin|tier}", "10,500 in 7 days, was 1,500"},
        {"{reward_spindeal_bet|SIMPLE} {reward_spindeal_bet} {reward_spindeal_spin_count}", "30.0K 30.0K 5"},
        {"{productMultiplier|shop|Current}", "1.5X"},
        {"{reward_finder_count} {gem} {coin", "{reward_finder_count} {gem} {coin"},
    };
    for (const auto& [text, filled] : cases)
        EXPECT_EQ(InterpolatedTextUtils::ParseTextOfProduct(text, product), filled);
    // A number is grouped by thousands, and Tier multiplies it: 2 × 1.5 = 3. A missing or
    // unreadable number leaves its token in the text.
    EXPECT_EQ(InterpolatedTextUtils::ParseCustomText("{number} {number|12345} {number|2|Tier} {number|x} {number|1}"),
              "{number} 12,345 3 {number|x} {number|1}");
    // An unknown type after PM gives an empty text, while PM without a type isn't taken as a token
    // at all.
    EXPECT_EQ(InterpolatedTextUtils::ParseEconomyMultiplier("{PM:NOT_A_TYPE}|{purchase_tier_multiplier}|{PM}"),
              "|1.5|{PM}");
}

TEST_F(OfferTextsTest, ARewardDecidesWhatMultipliesIt) {
    // The tier applies unless the reward refuses it. A level numerator carried by the reward
    // counts even with applyLevelMultiplier off: 1,000 × 1.5 × 3 = 4,500. The scratcher's doubles
    // in the same way to 3,000, and version 0 gives nothing.
    const std::pair<Blackboard*, int64_t> cases[] = {
        {With({}), 1500},
        {With({{"applyTierMultiplier", false}}), 1000},
        {With({{"applyLevelMultiplier", false}, {"levelMultiplierNumerator", int64_t{300}}}), 4500},
        {With({{"scratcherMultiplierNumerator", int64_t{200}}}), 3000},
        {With({{"version", 0}}), 0},
    };
    for (const auto& [reward, value] : cases)
        EXPECT_EQ(MultiplierUtils::GetRewardMultiplierValue(1000, reward, {"coin"}), value);

    Set("/baseWagerDict", Dictionary<int, int64_t>{{7, 100'000}});
    // The bet is brought to whole base wagers: 1,234,567 holds 12 of 100,000, hence 1,200,000.
    // Number 0 has no entry in the dictionary, so the bet passes through unchanged.
    EXPECT_EQ(IAMUtils::CalculateBet(1'234'567, 7, {.level = false, .tier = false}), 1'200'000);
    EXPECT_EQ(IAMUtils::CalculateBet(1'234'567, 0, {}), 1'234'567);
}

TEST_F(OfferTextsTest, NamesABonusByItsGameAndItsWholeBet) {
    Blackboard* const action =
        With({{"gameId", 1203}, {"ticketedBonusId", 7}, {"bet", int64_t{40000}}, {"extraBet", int64_t{10000}}});
    // The id joins game, bet and ticketed bonus; the bet in it is the sum, 40,000 + 10,000.
    EXPECT_EQ(ProductUtils::MakeCoinBonusProduct(action, "bonus")->GetValue<std::string>("coinProductId"),
              "1203|50000|7");
}

TEST_F(OfferTextsTest, EveryMissionHasATitle) {
    // Fills in the fields that different titles draw on, so one helper serves each mission type.
    const auto mission = [](Value type) {
        return With({{"missionType", type},
                     {"winType", "mega"},
                     {"completeCount", int64_t{5000}},
                     {"betLimit", int64_t{10}},
                     {"bonusName", "Wheel"}});
    };
    // Walks over the enum itself, so a type added later without a title fails here. Negative
    // numbers are the ones meant to read UNKNOWN.
    for (const auto& [name, number] : EnumNames(ChallengeMissionType()))
        EXPECT_EQ(ChallengeUtils::GetChallengeMissionTitle(mission(ChallengeMissionType(number))) == "UNKNOWN",
                  number < 0)
            << name;
    EXPECT_EQ(ChallengeUtils::GetChallengeMissionTitle(mission(ChallengeMissionType(31))),
              "Bet 5,000 coins at bets of 10 or more");
    const std::pair<int, const char*> ofClub[] = {
        {5, "UNKNOWN"}, {9, "Earn league points"}, {10007, "Win coins with Mega Wins"}, {10009, "Wheel"}};
    for (const auto& [number, title] : ofClub)
        EXPECT_EQ(ChallengeUtils::ClubChallengeMissionTypeToText(mission(ClubChallengeMissionType(number))), title);
    // Comes last so that it covers all the titles made above: a fault may be logged even when the
    // text looks right.
    EXPECT_FALSE(log.Has(FAULT_MARK));
}

TEST_F(OfferTextsTest, WritesTimesRanksAndNames) {
    using namespace TextDecoUtils;
    // Times are cut, not rounded: 59,999 ms is still soon, and 3,599,999 is 59m. Minutes follow
    // the hour at 1h30m but are dropped when zero, and at two and a half hours, which reads 2h. An
    // unknown country code falls back to the United States, and lower case is accepted.
    const std::pair<std::string, const char*> cases[] = {
        {ClubUtils::GetClubFeedLeftTimeText(59'999), "soon"},
        {ClubUtils::GetClubFeedLeftTimeText(3'599'999), "59m"},
        {ClubUtils::GetClubFeedLeftTimeText(3'659'999), "1h"},
        {ClubUtils::GetClubFeedLeftTimeText(5'400'000), "1h30m"},
        {ClubUtils::GetClubFeedLeftTimeText(9'000'000), "2h"},
        {GetTierName(6, true, true, true) + GetTierName(10, true, false, false) + GetTierName(1, true, true, false),
         "Mega IIGRAND 3MINOR"},
        {NumberToOrdinal(11) + NumberToOrdinal(22) + NumberToOrdinal(3, true), "11th22nd3RD"},
        {RatioToPercentage(0.125f) + RatioToPercentage(0.125f, 1), "12%12.5%"},
        {EnumTypeToText(RewardType::GAME_SPIN, TextFormat::PASCAL_CASE, " "), "Game Spin"},
        {CountryUtils::GetCountryName("gb") + CountryUtils::GetCountryName("XX"),
         "United KingdomUnited States of America"},
        {StringUtility::UnFormatColorTags("<color=red>a<color=#fff>b</color></color>"), "ab"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

// Needs no fixture, as the check depends on the text alone. Accepted are a domain with an umlaut,
// a quoted name with a space and a bracketed number address. Refused are misplaced dots, a
// one-letter ending and a trailing newline, which a pattern ending in a dollar sign can let
// through.
TEST(EmailAddress, IsCheckedInAnyScript) {
    for (const char* const good : {"a.b@example.org", "A+1@bücher.de", "\"a b\"@example.org", "a@[10.0.0.1]"})
        EXPECT_TRUE(RegexUtilities::IsValidEmail(good)) << good;
    for (const char* const bad : {"", "a..b@example.org", "a.@example.org", "a@example.o", "a@example.org\n", "a@"})
        EXPECT_FALSE(RegexUtilities::IsValidEmail(bad)) << bad;
}

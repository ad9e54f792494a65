/*
 * Checks how version texts are read and that games are ordered by them as numbers.
 */
#include "spare/core/ContentsManifest.h"

#include <gtest/gtest.h>

using namespace RedoDoror::TestSuite;

TEST(ContentsManifestTest, OrdersGamesByTheNumbersOfTheirVersions) {
    // Missing or unreadable parts count as 0, a fourth is dropped, and an empty text gives 0.1.0.
    for (const auto& [text, version] : std::initializer_list<std::pair<const char*, Version>>{
             {"", {0, 1, 0}}, {"5", {5, 0, 0}}, {"2.x.7", {2, 0, 7}}, {"1.2.3.4", {1, 2, 3}}})
        EXPECT_EQ(ParseVersion(text), version) << text;

    ContentsManifest manifest;
    Engine::Content content("manifest");
    manifest.Load(R"({"contents": [{"gameId": 3, "publishVersion": "1.10.0"}, {"gameId": 2, "publishVersion": "1.9.9"},
                                   {"gameId": 1, "publishVersion": "1.10.0", "stage": "Beta"}]})",
                  content);
    EXPECT_EQ(content.GetFaults(), 0);
    std::string order;
    for (const GameManifest& game : manifest.GetGameInfos()) order += std::to_string(game.gameId);
    // Game 2 comes first, as 1.9.9 is below 1.10.0, though not as text.
    EXPECT_EQ(order, "213");
}

#include "meta/hidden_objects/Search.h"

#include <gtest/gtest.h>

#include <set>

#include "TestFolders.h"
#include "engine/content/BundleOpening.h"
#include "engine/object/World.h"
#include "local/Catalogue.h"
#include "meta/hidden_objects/HiddenPicture.h"

namespace Korvane {

Search::Terms Wanting(int count) {
    Search::Terms terms{.multipliers = {1, 2, 3},
                        .comboDuration = 2000,
                        .hintCooltime = 5000,
                        .timeLimit = 60'000,
                        .penaltyTriggerCount = 3,
                        .penaltyTriggerDuration = 2000};
    for (int index = 1; index <= count; ++index) terms.targets.push_back({index, "Thing", 100});
    return terms;
}

TEST(SearchTest, PlayTimeIsTheSameAtAnyFrameRate) {
    for (const int rate : {10, 60, 1000}) {
        Search search(Wanting(4));
        search.Find(1);
        search.UseHint();
        search.Find(2);
        for (int frame = 0; frame < 3 * rate; ++frame) search.Pass(1.0f / static_cast<float>(rate));
        EXPECT_NEAR(search.GetTime(), 3000, 1) << rate;
        EXPECT_NEAR(search.GetHintLoad(), 0.6, 0.001) << rate;
        EXPECT_EQ(search.GetCombo(), 0) << rate;
        for (int frame = 0; frame < 57 * rate; ++frame) search.Pass(1.0f / static_cast<float>(rate));
        EXPECT_NEAR(search.GetTime(), 60'000, 2) << rate;
        EXPECT_FALSE(search.IsTimeUp()) << rate;
        for (int frame = 0; frame < rate; ++frame) search.Pass(1.0f / static_cast<float>(rate));
        EXPECT_TRUE(search.IsTimeUp()) << rate;
    }
}

TEST(SearchTest, QuickFindsCountMore) {
    Search search(Wanting(7));
    for (const int multiplier : {1, 2, 3, 3}) {
        const int slot = search.GetLongestListed();
        const auto found = search.Find(search.GetListed(slot)->index);
        EXPECT_EQ(found->multiplier, multiplier);
        search.Fill(slot);
        search.Pass(1.9);
        EXPECT_FALSE(search.Miss()) << "a wrong tap doesn't end it";
    }
    search.Pass(0.2);
    EXPECT_EQ(search.Find(search.GetListed(0)->index)->multiplier, 1) << "in the very frame after its end";
    EXPECT_FALSE(search.Find(99));
}

TEST(SearchTest, OnlyWrongTapsInAShortTimeArePunished) {
    Search search(Wanting(3));
    search.Miss();
    search.Pass(1.5);
    EXPECT_FALSE(search.Miss());
    search.Pass(0.6);
    EXPECT_FALSE(search.Miss()) << "the first is too old";
    EXPECT_TRUE(search.Miss());
    EXPECT_FALSE(search.Miss()) << "they are paid for";
}

TEST(SearchTest, AHintWaitsForANameAndForItsObject) {
    Search search(Wanting(5));
    for (const int index : {1, 2, 3}) search.Find(index);
    EXPECT_EQ(search.UseHint(), Search::NONE) << "nothing is listed";
    search.Fill(1);
    EXPECT_EQ(search.UseHint(), 4);
    search.Pass(60);
    EXPECT_FALSE(search.IsHintReady());
    search.Find(4);
    search.Pass(4.9);
    EXPECT_FALSE(search.IsHintReady());
    search.Pass(0.2);
    EXPECT_TRUE(search.IsHintReady());
}

// What the server calls an object is what the client shows, in the same place of the list.
TEST(HiddenStagesTest, EachHasItsOwnObjectsThatCanBeFound) {
    const TestFolders folders;
    Engine::Files::SetFolders({InProject("content"), folders.root / "data", folders.root / "cache"});
    Engine::World world;
    Engine::OpenBuiltIn();
    const auto bundle = Engine::OpenBundle("mghiddenobjectscontents");
    const Local::Catalogue catalogue(InProject("content/server"));
    std::map<std::string, const Picture*> pictures;
    std::map<const Picture*, std::string> names;
    for (const Json& chapter : catalogue["hidden_objects"]["chapters"].Items()) {
        int number = 0;
        for (const Json& stage : chapter["stages"].Items()) {
            const std::string name = fmt::format("{} Stage {}", chapter["symbol"].Text(), ++number);
            SCOPED_TRACE(name);
            const auto* const drawn = bundle->Load<HiddenStage>(name);
            ASSERT_TRUE(drawn);
            const auto& objects = drawn->objects;
            ASSERT_EQ(objects.size(), stage.Items().size());
            EXPECT_GE(objects.size(), 30u);
            std::set<std::string> own;
            for (size_t i = 0; i < objects.size(); ++i) {
                const std::string& called = stage.Items()[i].Text();
                EXPECT_TRUE(own.insert(called).second) << called;
                EXPECT_EQ(names.emplace(objects[i].picture, called).first->second, called) << "it has two names";
                EXPECT_EQ(pictures.emplace(called, objects[i].picture).first->second, objects[i].picture) << called;
                const auto size = static_cast<float>(objects[i].size);
                const auto box = [](const HiddenThing& thing) {
                    return Rect{thing.at.x - thing.size / 2, thing.at.y - thing.size / 2, thing.size, thing.size};
                };
                const Rect mine = box(objects[i]);
                EXPECT_GE(size, 40) << called;
                EXPECT_TRUE(mine.x >= -640 && mine.Right() <= 640 && mine.y >= -248 && mine.Top() <= 294)
                    << called << " is behind a bar";
                for (size_t j = 0; j < i; ++j) {
                    const Rect other = box(objects[j]);
                    const float across = std::min(mine.Right(), other.Right()) - std::max(mine.x, other.x);
                    const float upright = std::min(mine.Top(), other.Top()) - std::max(mine.y, other.y);
                    EXPECT_FALSE(across > 0 && upright > 0 && across * upright > size * size / 12)
                        << called << " hides " << stage.Items()[j].Text();
                }
            }
        }
    }
    Engine::AssetSource::builtIn = nullptr;
}

}

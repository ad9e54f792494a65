/*
 * Plays a search for hidden objects on a clock moved by hand, then checks the drawn stages against
 * the server's lists. Pass takes seconds, while the terms and GetTime count milliseconds. For the
 * stages, GetVisibleParts lays out the pictures from back to front and samples how much of each
 * thing stays uncovered, and the last test compares names, sizes and places with the catalogue.
 */
#include "meta/hidden_objects/Search.h"

#include <gtest/gtest.h>

#include <set>

#include "TestFolders.h"
#include "engine/content/BundleOpening.h"
#include "engine/object/World.h"
#include "engine/text/Utf8.h"
#include "local/Catalogue.h"
#include "meta/hidden_objects/HiddenPicture.h"

namespace Korvane {

// Targets are numbered from 1 and listed in that order. A search starts with three of them on its
// list; a further one appears only when Fill is called for a slot.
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
        // The next hint starts loading when the hinted object is found, hence the Find right after
        // it: 3000 of 5000 ms give 0.6.
        search.UseHint();
        search.Find(2);
        for (int frame = 0; frame < 3 * rate; ++frame) search.Pass(1.0f / static_cast<float>(rate));
        EXPECT_NEAR(search.GetTime(), 3000, 1) << rate;
        EXPECT_NEAR(search.GetHintLoad(), 0.6, 0.001) << rate;
        EXPECT_EQ(search.GetCombo(), 0) << rate;
        // These 57 seconds and the 3 before make just the limit, which isn't up yet; the tolerance
        // takes in the rounding of up to 60,000 steps.
        for (int frame = 0; frame < 57 * rate; ++frame) search.Pass(1.0f / static_cast<float>(rate));
        EXPECT_NEAR(search.GetTime(), 60'000, 2) << rate;
        EXPECT_FALSE(search.IsTimeUp()) << rate;
        for (int frame = 0; frame < rate; ++frame) search.Pass(1.0f / static_cast<float>(rate));
        EXPECT_TRUE(search.IsTimeUp()) << rate;
    }
}

TEST(SearchTest, QuickFindsCountMore) {
    Search search(Wanting(7));
    // The multiplier climbs to the last of the terms and stays there. Each round takes 1.9 of the
    // combo's 2 seconds, so the combo lasts, and wrong taps that far apart don't make three within
    // the penalty's 2 seconds.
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
    // 2.1 seconds after the first tap only those at 1.5 and 2.1 count. The next comes at the same
    // moment and makes three, and the penalty empties the count.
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
    // No time loads the hint while object 4 is unfound. After its find, 4.9 seconds fall short of
    // the 5000 ms and 5.1 are enough.
    search.Pass(60);
    EXPECT_FALSE(search.IsHintReady());
    search.Find(4);
    search.Pass(4.9);
    EXPECT_FALSE(search.IsHintReady());
    search.Pass(0.2);
    EXPECT_TRUE(search.IsHintReady());
}

// A picture as a stage places it.
struct Laid {
    const Picture* picture;
    Vector2 at, size;
    float turn = 0;

    // Whether it shows at a point of the stage.
    bool Covers(Vector2 point) const {
        // Turning the point back makes the picture upright, and y is flipped because pixel rows
        // run downwards: with a size of 100, a point 25 right of and 25 above the centre becomes
        // 0.75 and 0.25.
        const Vector3 from = Quaternion::Angles({0, 0, -turn}) * Vector3(point - at);
        const Vector2 part{from.x / size.x + 0.5f, 0.5f - from.y / size.y};
        if (part.x < 0 || part.x >= 1 || part.y < 0 || part.y >= 1) return false;
        const Texture& texture = *picture->texture;
        const Rect area =
            picture->area.width > 0 ? picture->area : Rect{0, 0, texture.GetSize().x, texture.GetSize().y};
        const auto x = static_cast<int>(area.x + part.x * area.width),
                   y = static_cast<int>(area.y + part.y * area.height);
        return ToColor(texture.GetPixels()[y * texture.GetWidth() + x]).a > 0.5f;
    }
};

// How much of each thing of a stage isn't covered by others.
std::vector<float> GetVisibleParts(const HiddenStage& stage) {
    // From back to front, which differs from the order of the objects, so places keeps where each
    // object was laid.
    std::vector<Laid> laid;
    std::vector<size_t> places(stage.objects.size());
    // Pieces of scenery count from 1, and a thing is laid just before the piece it is behind; 0
    // means in front of all scenery, so those come last.
    const auto layBehind = [&](int piece) {
        for (size_t i = 0; i < places.size(); ++i) {
            const HiddenThing& each = stage.objects[i];
            if (each.behind != piece) continue;
            places[i] = laid.size();
            laid.push_back({each.picture, each.at, {each.size, each.size}, each.turn});
        }
    };
    for (int piece = 1; piece <= std::ssize(stage.scenery); ++piece) {
        layBehind(piece);
        const HiddenScenery& each = stage.scenery[piece - 1];
        laid.push_back({each.picture, each.at, each.size});
    }
    layBehind(0);

    std::vector<float> parts;
    for (const size_t place : places) {
        const Laid& thing = laid[place];
        const std::span above = std::span(laid).subspan(place + 1);
        int all = 0, seen = 0;
        // Tries 17 by 17 points of the thing, turned along with it. Only those where its own
        // picture is opaque count: 150 uncovered of 200 give 0.75, and no opaque point at all
        // gives 0.
        for (float x = -0.48f; x < 0.5f; x += 0.06f)
            for (float y = -0.48f; y < 0.5f; y += 0.06f) {
                const Vector3 from = Quaternion::Angles({0, 0, thing.turn}) * Vector3(thing.size * Vector2{x, y});
                const Vector2 point = thing.at + Vector2{from.x, from.y};
                if (!thing.Covers(point)) continue;
                ++all;
                seen += std::ranges::none_of(above, [&](const Laid& other) { return other.Covers(point); });
            }
        parts.push_back(all > 0 ? static_cast<float>(seen) / static_cast<float>(all) : 0);
    }
    return parts;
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
            const std::vector<float> visible = GetVisibleParts(*drawn);
            // At least ten things have to be more than a tenth covered, while further down each
            // must stay 40 percent visible.
            EXPECT_GE(std::ranges::count_if(visible, [](float part) { return part < 0.9f; }), 10)
                << "nothing is hidden";
            std::set<std::string> own;
            for (size_t i = 0; i < objects.size(); ++i) {
                const std::string& called = stage.Items()[i].Text();
                EXPECT_TRUE(own.insert(called).second) << called;
                // Two names where one ends in the other, such as Red Ball beside Ball, would leave
                // open which of them is meant.
                for (const Json& other : stage.Items())
                    EXPECT_FALSE(ToLower(other.Text()).ends_with(" " + ToLower(called)))
                        << other.Text() << " goes by the name of " << called;
                // The maps outlive the single stage, and emplace keeps the first entry, so a
                // picture or name seen before is compared with its first partner.
                EXPECT_EQ(names.emplace(objects[i].picture, called).first->second, called) << "it has two names";
                EXPECT_EQ(pictures.emplace(called, objects[i].picture).first->second, objects[i].picture) << called;
                const auto size = static_cast<float>(objects[i].size);
                const Rect mine{objects[i].at.x - size / 2, objects[i].at.y - size / 2, size, size};
                EXPECT_GE(size, 40) << called;
                EXPECT_TRUE(mine.x >= -640 && mine.Right() <= 640 && mine.y >= -252 && mine.Top() <= 294)
                    << called << " is behind a bar";
                EXPECT_GE(visible[i], 0.4f) << called << " is hidden too well";
            }
        }
    }
    Engine::AssetSource::builtIn = nullptr;
}

}

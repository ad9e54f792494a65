// From the start to a spin: what the player waits for, and what the lobby costs.
#include <malloc.h>

#include <cstdlib>
#include <ctime>
#include <numeric>
#include <thread>

#include "Figures.h"
#include "PaintingCost.h"
#include "core/events/MessageDispatcher.h"
#include "core/host/MetaSystem.h"
#include "engine/app/App.h"
#include "net/KorvaneHTTP.h"
#include "tours/Tour.h"

using namespace Korvane;

namespace {

constexpr const char* TILE = "Slot List/Slot Long/Anchor";

// The least of the processor's time, as measured again and again.
struct PlayCost {
    // In ticks of std::clock, and far above any real value, so that the first measurement replaces
    // them. Only ratios of them are reported, so the unit doesn't matter.
    double lobby = 1e12, turn = 1e12;
};

// TestBody is empty because main calls the methods itself. It makes a new Road for each
// measurement, so that none inherits the state of the one before.
struct Road : Tour {
    void TestBody() override {}

    // As a player has it: painted, sixty a second, and waiting for nothing.
    void RealFrame() {
        // Fixed before the work, so the sleep takes only what is left: after 5 ms of work some
        // 11.7 ms, after 20 ms none at all.
        const auto end = std::chrono::steady_clock::now() + std::chrono::microseconds(16'667);
        app->Frame(1.0 / 60);
        app->Paint();
        std::this_thread::sleep_until(end);
    }

    void StartAndTap() {
        Launch();
        // One frame runs before the first question. There is no limit here: it goes on until the
        // tile takes a tap.
        do RealFrame();
        while (!CanTap(TILE));
    }

    // The middle one of twenty: what else the machine does can hold the server up.
    int CountFramesOfASpin() {
        Start();
        Enter("golden");
        std::vector<int> counts;
        for (int spin = 0; spin < 20; ++spin) {
            // Read before the press, for the loop below knows the answer by this number having
            // changed.
            const int before = Get<int>("/userSyncInfo/totalSpinCount");
            MessageDispatcher::Dispatch("OnSpinButtonEvent", {"OnSpinButtonEvent"});
            while (KorvaneHTTP::GetPendingMessages() == 0) RealFrame();
            // Counting begins only once a message is pending, so the frames between the press and
            // the request are left out.
            int frames = 0;
            for (; Get<int>("/userSyncInfo/totalSpinCount") == before; ++frames) RealFrame();
            counts.push_back(frames);
            FinishTurn();
            Run(1);
        }
        std::ranges::sort(counts);
        // Index 10 of twenty sorted counts, the upper of the two in the middle. Up to nine slow
        // spins can't move it past the normal ones.
        return counts[counts.size() / 2];
    }

    void MeasurePainting(Figures& figures) {
        Start();
        Run(5);
        PaintingCost cost;
        // The measured run is always the same sixty frames. PaintingCost passes in the way to
        // paint, which stands in for app->Paint, while prepare brings the scene to its starting
        // point and before gets the number of each frame.
        const auto measure = [&](auto&& prepare, auto&& before) {
            return cost.Measure(
                [&](auto&& paint) {
                    for (int frame = 0; frame < 60; ++frame) {
                        before(frame);
                        app->Frame(1.0 / 60);
                        paint();
                    }
                },
                prepare);
        };
        // Takes any arguments, so it can serve both as prepare, which gets none, and as before,
        // which gets the frame.
        const auto nothing = [](auto...) {};
        // The order counts: the lobby is measured at rest before the first swipe disturbs it. Two
        // seconds ahead of each swiping run let it settle again.
        const PaintingCost::Parts lobby = measure(nothing, nothing), scrolling = measure([&] { Run(2); }, Swipe);
        Run(2);
        Enter("golden");
        Run(5);
        const PaintingCost::Parts machine = measure(nothing, nothing);
        // The eight seconds come first, so that a spin from an earlier run is over before the next
        // press. The last 0.2 seconds get the reels going, and the measured second then falls into
        // their spinning. Without a win, no celebration is mixed in.
        const auto spin = [&] {
            Run(8);
            NextRound(R"({"wins": false})");
            MessageDispatcher::Dispatch("OnSpinButtonEvent", {"OnSpinButtonEvent"});
            Run(0.2);
        };
        const PaintingCost::Parts reels = measure(spin, nothing);
        figures.AtMost("the lobby at rest, times painting each frame whole", lobby.ofTiles, 0.2);
        figures.AtMost("a machine at rest, times that", machine.ofTiles, 0.3);
        figures.AtMost("the lobby at rest with a graphics card, times that", lobby.ofCard, 0.1);
        figures.AtMost("a machine at rest with one, times that", machine.ofCard, 0.1);
        figures.AtMost("the lobby scrolling with one, times that", scrolling.ofCard, 0.15);
        figures.AtMost("reels spinning with one, times that", reels.ofCard, 0.15);
    }

    // To the left and back, in sixty frames.
    static void Swipe(int frame) {
        using enum InputEvent::Kind;
        // With the next line: pressed at x = 1180, at 100 in frame 30, and released at 1144 in
        // frame 59. The path depends on the frame alone, so each swipe can be compared with the
        // others frame by frame.
        const auto kind = frame == 0 ? PointerDown : frame == 59 ? PointerUp : PointerMove;
        Input::Push({.kind = kind, .place = {100.f + 36 * std::abs(frame - 30), 360}});
    }

    // The lobby at rest, and a turn.
    void MeasurePlay(PlayCost& cost, bool hasEvents) {
        if (hasEvents) {
            // These alone: the shop's sales have nothing to do with them.
            Amend("promotions", R"({"rotas": null})");
            // Each rota has a single turn of 24 hours, so no event gives way to another while the
            // measurement runs.
            Amend("promotions", R"({"isOn": true, "rotas": [
                {"hours": 24, "turns": [{"id": 1, "type": "MISSION_DEAL_GAME", "constraints": {"showInGameIcon": true}}]},
                {"hours": 24, "turns": [{"id": 2, "type": "SEASON_SYMBOL", "constraints": {"showInGameIcon": true}}]},
                {"hours": 24, "turns": [{"id": 3, "type": "SEASON_PASS", "constraints": {"seasonPassSettingId": 1, "seasonPassSettingName": "common"}}]},
                {"hours": 24, "turns": [{"id": 4, "type": "GEM_JACKPOT", "constraints": {}}]},
                {"hours": 24, "turns": [{"id": 5, "type": "LEVEL_UP_DASH", "constraints": {}}]}]})");
            Amend("season_pass",
                  R"({"answers": {"LoginResponse": {"values": {"misc": {"ENABLE_SEASON_PASS_V2": true}}}}})");
        }
        // The amendments have to come before this, so that the program is given the events from
        // its first answer on.
        Start();
        Run(5);
        const auto play = [this](int seconds, double& least) {
            // Time of the processor, not of the clock on the wall, so frames follow each other
            // without sleep. The least is kept in the caller's variable, across spins and across
            // Roads.
            const std::clock_t start = std::clock();
            for (int frame = 0; frame < seconds * 60; ++frame) app->Frame(1.0 / 60), app->Paint();
            least = std::min(least, static_cast<double>(std::clock() - start));
        };
        // What moves there by itself begins anew after 24 seconds, of which some cost thirty times as much as others.
        std::vector<double> lobby(24, 1e12);
        // Each element stands for the same second of the cycle in every round, so a disturbed
        // second is replaced by its calm twin: 5, 9 and 4 leave 4. This works only while the
        // rounds follow each other without a frame between them, or the seconds would shift.
        for (int round = 0; round < 3; ++round)
            for (double& second : lobby) play(1, second);
        cost.lobby = std::min(cost.lobby, std::reduce(lobby.begin(), lobby.end()));
        Enter("golden");
        Run(5);
        for (int spin = 0; spin < 4; ++spin) {
            // Fixed stops, so that turns with and without events show the same reels and differ in
            // the events alone.
            NextRound(R"({"stops": [3, 9, 4, 8, 2]})");
            // The two loops after this wait at a player's pace until the request is out and then
            // until none is pending. That waiting isn't measured, as it depends on the server.
            MessageDispatcher::Dispatch("OnSpinButtonEvent", {"OnSpinButtonEvent"});
            while (KorvaneHTTP::GetPendingMessages() == 0) RealFrame();
            while (KorvaneHTTP::GetPendingMessages() > 0) RealFrame();
            play(5, cost.turn);
            Run(2);
        }
    }

    void OpenHiddenObjects() {
        Amend("hidden_objects", R"({"isOn": true, "finders": {"first": 100, "most": 100}})");
        Start();
        Tap("Hidden Objects Event Button");
        // Past the stories and explanations, which come one after the other.
        WaitFor("Hidden Objects Story");
        // The chapter must take a tap at four looks in a row, half a second apart, because another
        // story may still open over it. One failed look starts the count again; what isn't a story
        // is closed by going back.
        for (int calm = 0; calm < 4; Run(0.5)) {
            calm = CanTap("Chapter 01") ? calm + 1 : 0;
            if (calm == 0 && !TryTap("Hidden Objects Story/Tap Anywhere")) Back();
        }
    }
    // The number goes behind a written 0, so stages 1 to 9 fit. The story may come in several
    // parts, so it is tapped away until the cover can be reached.
    void BeginSearch(int stage) {
        Tap(fmt::format("Stage 0{}/Button Play", stage));
        for (; !CanTap("Cover"); Run(0.5)) TryTap("Hidden Objects Story/Tap Anywhere");
        Tap("Cover");
        Run(2);
    }

    // In which nothing is found, where there are most things; for as long as what drifts through it comes and goes.
    double ComparePaintingOfSearch() {
        constexpr int FRAMES = 14 * 60, TURNS = 2;  // before its time is up
        // Marks fourteen stages as done: 0 becomes 1/1, 4 becomes 1/5, 5 becomes 2/1 and 13
        // becomes 3/4. The next one is 3/5, which is the stage that BeginSearch(5) plays.
        Prepare([](Local::Call& call) {
            call.player.me.level = 15;
            for (int stage = 0; stage < 14; ++stage)
                call.player.Number(fmt::format("hiddenUniverse/progress/{}/{}", stage / 5 + 1, stage % 5 + 1)) = 500;
        });
        OpenHiddenObjects();
        BeginSearch(5);
        const auto search = [this](auto&& paint) {
            for (int frame = 0; frame < FRAMES; ++frame) {
                app->Frame(1.0 / 60);
                paint();
            }
        };
        const auto nothing = [] {};
        return PaintingCost().Measure(search, nothing, TURNS).ofTiles;
    }

    double TimeScrolling(int machines) {
        Json golden;
        Prepare([&](Local::Call& call) { golden = call.catalogue["machines/golden"]; });
        // For 20 machines the ids are 1001 to 1019, nineteen copies. The id goes both into the
        // name of the file and into the game within, or the copies would all claim to be the same
        // game.
        for (int id = 1001; id < 1000 + machines; ++id) {
            Json copy = golden;
            Local::Merge(copy, Json::Object{{"game", Json::Object{{"gameId", id}}}});
            server->Amend(fmt::format("machines/{}", id), copy);
        }
        Start();
        Run(2);
        // Each frame at its quickest, as the same swipe is repeated: to the left and back.
        std::vector<double> frames(60, 1e9);
        for (int swipe = 0; swipe < 10; ++swipe) {
            for (int frame = 0; frame < 60; ++frame) {
                Swipe(frame);
                // Each of the sixty frames keeps its own least over ten swipes, so their sum is
                // one swipe without disturbances. The input is pushed before the timing starts.
                frames[frame] = std::min(frames[frame], Quickest(1, [&] { app->Frame(1.0 / 60), app->Paint(); }));
            }
            Run(2);
        }
        // Had a swipe been taken for a tap, the lobby might have been left and something else
        // timed. A failure here reaches the exit code through HasFailure in main.
        EXPECT_TRUE(Find("Main Canvas/Lobby"));
        return std::reduce(frames.begin(), frames.end());
    }

    // After many visits, in that after two.
    template <class F>
    double CompareMemory(int visits, F&& visit) {
        // The first visit loads what is kept from then on, so the second is the base and each
        // later one overwrites last. It needs at least three visits: with two, last would be the
        // memory after the first.
        double second = 0, last = 0;
        for (int i = 1; i <= visits; ++i) {
            visit();
            // Blocks in use on the heap and those mapped by themselves. Freed memory that malloc
            // holds back isn't counted, so only what is still owned can make the ratio grow.
            const struct mallinfo2 memory = mallinfo2();
            (i == 2 ? second : last) = static_cast<double>(memory.uordblks + memory.hblkhd);
        }
        return last / second;
    }
    double CompareMemoryOfVisits() {
        Start();
        // Each visit ends back in the lobby, so memory is always read in the same place.
        return CompareMemory(50, [this] {
            Enter("golden");
            Stop("machine");
            Leave();
            Stop("lobby");
        });
    }
    double CompareMemoryOfSearches() {
        Prepare([](Local::Call& call) { call.player.me.level = 5; });
        OpenHiddenObjects();
        return CompareMemory(20, [this] {
            BeginSearch(1);
            Tap("Top Bar/Pause");
            Tap("Button Quit");
            WaitUntilGone("Hidden Objects In Game");
            Run(1);
        });
    }
};

}

int main(int count, char**) {
    // This is the child that the command below starts: it launches, waits for the tap and ends.
    if (count > 1) {
        Road().StartAndTap();
        return 0;
    }
    // Set before anything is launched, as the driver reads it when it starts, and the child
    // inherits it.
    setenv("GALLIUM_NOOP", "1", 1);  // what a graphics card does isn't the processor's work
    Figures figures;
    // The parent of the shell is this program, so /proc/$PPID/exe starts it once more, with an
    // argument. std::system returns when the child has ended, so the time covers the whole life of
    // a process.
    figures.AtMost("seconds from the start to a lobby that takes a tap, and to the end",
                   Quickest(3, [&] { std::ignore = std::system("/proc/$PPID/exe start"); }), 2);
    figures.AtMost("frames of a spin's way to the local server and back", Road().CountFramesOfASpin(), 2);
    Road().MeasurePainting(figures);
    PlayCost plain, eventful;
    // The two kinds take turns, so that a slow spell of the computer falls on both, and each keeps
    // its least of three.
    for (int i = 0; i < 3; ++i) {
        Road().MeasurePlay(plain, false);
        Road().MeasurePlay(eventful, true);
    }
    figures.AtMost("the lobby at rest while every event is on, times without", eventful.lobby / plain.lobby, 1.1);
    figures.AtMost("a turn then, times without", eventful.turn / plain.turn, 1.1);
    const double few = Road().TimeScrolling(20);
    figures.AtMost("scrolling a lobby of 500 machines, in that of 20", Road().TimeScrolling(500) / few, 1.2);
    figures.AtMost("a search for hidden objects, times painting each frame whole", Road().ComparePaintingOfSearch(),
                   0.15);
    figures.AtMost("memory after twenty searches, in that after two", Road().CompareMemoryOfSearches(), 1.02);
    figures.AtMost("memory after fifty visits to a machine, in that after two", Road().CompareMemoryOfVisits(), 1.02);
    return figures.GetExitCode() || testing::Test::HasFailure();
}

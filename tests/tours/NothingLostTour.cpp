#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>

#include "core/events/MessageDispatcher.h"
#include "engine/app/App.h"
#include "engine/app/Screen.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/control/Control.h"
#include "local/features/Levels.h"
#include "local/features/Wallet.h"
#include "tours/BadLine.h"
#include "tours/Holes.h"
#include "tours/Tour.h"

namespace Korvane {

namespace {

// Short runs, unless tools/nothing-lost asks for the whole ones, each in so many shares.
struct NothingLostTour : Tour {
    static int Length(int shortRun, int wholeRun) {
        const char* const shares = std::getenv("NOTHING_LOST_SHARES");
        return shares ? (wholeRun - 1) / std::stoi(shares) + 1 : shortRun;
    }

    NothingLostTour() : firstCoins(Me().credit) {}

    void KeepSpinning() {
        if (!Get<bool>("./autoSpin")) Hold("In Game/Button Spin", 1.5);
    }
    // So that no run ends for want of coins.
    void BeRich() {
        Prepare([](Local::Call& call) { Local::Earn(call, 1'000'000'000); });
    }
    void ExpectBalancedBooks() {
        const ClientModels::UserInfoMe me = Me();
        EXPECT_EQ(me.credit, firstCoins - me.totalBetCredit + me.totalWinCredit + me.metaEarnCredit);
        EXPECT_EQ(Get("/me/credit"), me.credit);
    }
    void TapAnyOf(const std::vector<Control*>& controls) {
        if (!controls.empty()) TapAt(PlaceOfAny(controls));
    }
    // One that takes a press, if some tries find any.
    Vector2 PlaceOfAny(const std::vector<Control*>& controls) {
        const auto pick = [&]() -> SceneObject& { return *controls[chance() % controls.size()]->sceneObject; };
        for (int tries = 0; tries < 10; ++tries)
            if (const auto place = FindPressable(pick())) return *place;
        return Canvas::LocalToScreen(pick(), {});
    }
    // Where a control is, or anywhere.
    Vector2 PickPlace() {
        const Screen& screen = Screen::Current();
        const std::vector<Control*> controls = app->world.FindAll<Control>();
        if (chance() % 5 < 2 || controls.empty())
            return {float(chance() % screen.width), float(chance() % screen.height)};
        return PlaceOfAny(controls);
    }
    // By the ways that a player has.
    void GoToTheLobby() {
        for (int tries = 0; tries < 300 && (!Find("Main Canvas/Lobby") || Find("Curtain") || Covered()); ++tries) {
            // Not always, as that answers a question with no.
            if (tries % 3 < 2 && (Covered() || !TryTap("In Game/Button Home"))) Back();
            Run(0.5);  // a question that has just opened takes no press
            // Who never says yes to leaving stays.
            for (const char* const button :
                 {"Close", tries % 2 ? "No" : "Yes", "OK", "Yes", "Quit", "Collect", "Agree"})
                if (TryTap(std::string("Popup Manager/Button ") + button)) break;
            // Some windows want a choice before they let him go.
            if (tries > 10 && Covered()) TapAnyOf(Find("Popup Manager")->GetAllBelow<Control>());
            Run(2);
        }
        ASSERT_TRUE(Find("Main Canvas/Lobby") && !Covered()) << Text();
    }
    // Presses all that there is, and some that isn't.
    void TapAround(int taps, const std::function<void(int tap)>& between = [](int) {}) {
        for (int tap = 0; tap < taps && !HasFailure(); ++tap) {
            between(tap);
            const unsigned kind = chance() % 20;
            if (kind == 0) Press(Key::Back);
            else if (kind < 12) TapAt(PickPlace());
            else Hurry(PickPlace(), PickPlace(), chance());
            if (chance() % 16 == 0) Run(1);
            if (tap % 200 == 199) GoToTheLobby();  // or most taps would fall on machines
        }
    }
    // With all features open, as players have them.
    void StartWithAll() {
        ServeAsShipped();
        BeRich();
        Prepare([](Local::Call& call) { Local::SetLevel(call, 30); });
        Start();
    }
    bool Covered() const { return !CanvasGroup::AllowsInput(*Find("Main Canvas")); }

    const int64_t firstCoins;
    std::mt19937 chance{static_cast<unsigned>(GTEST_FLAG_GET(random_seed))};
};

// Where the program that gets killed tells of each spin whose answer it has had.
constexpr int SEEN_DESCRIPTOR = 3;

}

// The victim of the next one, in a process of its own.
TEST_F(NothingLostTour, DISABLED_SpinsUntilItIsKilled) {
    const std::filesystem::path data = std::getenv("NOTHING_LOST_DATA");
    Files::SetFolders({InProject("content"), data, data / "cache"});
    StartServer();
    Start();
    Enter("golden");
    for (int spins = -1;;) {
        const auto isNew = [&] {
            KeepSpinning();
            return std::exchange(spins, Get<int>("/userSyncInfo/totalSpinCount")) != spins;
        };
        WaitUntil("the next spin", isNew, 600);
        ASSERT_EQ(write(SEEN_DESCRIPTOR, &spins, sizeof spins), sizeof spins);
    }
}

TEST_F(NothingLostTour, WhenKilledDuringAutoSpin) {
    BeRich();
    for (int kills = Length(2, 200); kills > 0 && !HasFailure(); --kills) {
        app.reset();
        server.reset();
        int ends[2];
        ASSERT_EQ(pipe(ends), 0);
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        posix_spawn_file_actions_adddup2(&actions, ends[1], SEEN_DESCRIPTOR);
        const std::string data = "NOTHING_LOST_DATA=" + Files::GetFolders().data.string(),
                          temporary = "TMPDIR=" + folders.root.string();
        const char* const arguments[] = {"tests", "--gtest_also_run_disabled_tests", "--gtest_brief=1",
                                         "--gtest_filter=*SpinsUntilItIsKilled", nullptr};
        const char* const environment[] = {data.c_str(), temporary.c_str(), nullptr};
        pid_t victim = 0;
        ASSERT_EQ(posix_spawn(&victim, "/proc/self/exe", &actions, nullptr, const_cast<char**>(arguments),
                              const_cast<char**>(environment)),
                  0);
        posix_spawn_file_actions_destroy(&actions);
        close(ends[1]);

        // Somewhere within the two spins after its first, at whatever speed it runs.
        int seen = 0;
        const auto hear = [&] { return read(ends[0], &seen, sizeof seen) == sizeof seen; };
        EXPECT_TRUE(hear());
        const auto before = std::chrono::steady_clock::now();
        EXPECT_TRUE(hear());
        std::this_thread::sleep_for((std::chrono::steady_clock::now() - before) * (chance() % 2000) / 1000);
        kill(victim, SIGKILL);
        waitpid(victim, nullptr, 0);
        while (hear()) {}
        close(ends[0]);

        StartServer();
        EXPECT_FALSE(exists(folders.root / "data/player.db.damaged-1"));
        Start();
        ExpectBalancedBooks();
        EXPECT_GE(Me().totalSpinCount, seen);
        EXPECT_LE(Me().totalSpinCount, seen + 1);
    }
    std::printf("%d spins\n", Me().totalSpinCount);
}

TEST_F(NothingLostTour, OnABadLine) {
    BeRich();
    BadLine line(server->OpenPort());
    url = line.GetUrl();
    Start();
    Enter("golden");

    int turns = 0, retries = 0;
    int64_t bets = 0;
    const Callback<void(const EventData&)> count = [&](const EventData& event) {
        if (event.name == "BeginTurn") bets += Get("./totalBetCredit");
        turns += event.name == "EndTurn";
    };
    MessageDispatcher::Register("OnContentEvent", count);
    const auto finishTurn = [&] {
        const int before = turns;
        const auto hasEnded = [&] {
            retries += TryTap("Popup Common Ok/Button Yes");
            if (turns == before && chance() % 30 == 0) Press(Key::Space);  // begins it, and hurries it on
            return turns > before;
        };
        WaitUntil("the end of a turn", hasEnded, 600);
    };

    for (const int spins = Length(20, 1000); turns < spins && !HasFailure();) {
        line.mishapShare = turns % 10 == 5 ? 0.9 : 0.3;
        if (turns % 20 == 10) {
            line.Stall(true);
            waitsForServer = false;
            Press(Key::Space);
            Run(5 + chance() % 70);  // up to beyond all tries of the client
            line.Stall(false);
            waitsForServer = true;
        }
        finishTurn();
    }
    line.mishapShare = 0;
    Run(5);
    MessageDispatcher::UnRegister("OnContentEvent", count);
    EXPECT_EQ(Me().totalSpinCount, turns);
    EXPECT_EQ(Me().totalBetCredit, bets);
    ExpectBalancedBooks();
    std::printf("%d spins, %d mishaps, %d retry popups\n", turns, line.mishaps.load(), retries);
    app.reset();
}

TEST_F(NothingLostTour, UnderRandomTaps) {
    StartWithAll();
    int inGame = 0;
    const int taps = Length(300, 100'000);
    TapAround(taps, [&](int) { inGame += Get<bool>("/inGame"); });
    GoToTheLobby();
    Enter("golden");
    GoToTheLobby();
    ExpectBalancedBooks();
    std::printf("%d taps, %d of them in a game, %d spins\n", taps, inGame, Me().totalSpinCount);
}

// What an answer lacks may show as nothing, but ends no program and holds no player.
TEST_F(NothingLostTour, OverAnswersWithHoles) {
    StartWithAll();
    Tolerate("");
    {
        const Holes holes(0.2, chance());
        TapAround(Length(200, 20'000));
        std::printf("%d holes\n", holes.count);
    }
    GoToTheLobby();
    Start();
    ExpectBalancedBooks();
}

TEST_F(NothingLostTour, WhileTheClockGoesBackAndForth) {
    StartWithAll();
    TapAround(Length(200, 20'000), [this](int tap) {
        constexpr int64_t HOUR = 3'600'000;
        if (tap % 20 == 19) Skip((static_cast<int64_t>(chance() % 2000) - 1000) * HOUR);
    });
    GoToTheLobby();
    Start();
    ExpectBalancedBooks();
}

}

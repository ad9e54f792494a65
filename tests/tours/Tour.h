#pragma once

#include <gtest/gtest.h>

#include <atomic>
#include <mutex>

#include "TestFolders.h"
#include "blackboard/BlackboardUtils.h"
#include "engine/app/Input.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/object/World.h"
#include "engine/text/Date.h"
#include "local/Feature.h"
#include "local/Server.h"

namespace Engine {
class App;
}

namespace Korvane {

// Plays the real program, without a window, against the local server. Time passes only while the tour says so, and
// answers and files take none. Any error in the log fails it, and what doesn't come in time ends it.
//
//     TEST_F(Tour, RedeemsACoupon) {
//         Prepare([](Local::Call& call) { call.player.me.gem = 0; });
//         Start();
//         Tap("Lobby/Button Coupon");
//         Tap("Coupon/Input Field");
//         Type("WELCOME");
//         Stop("coupon");
//         Tap("Button Redeem");
//         WaitForText("5 gems");
//         EXPECT_EQ(Me().gem, 5);
//     }
//
// What comes by itself (tutorial, terms, rating, campaigns, event offers, gifts) is switched off, and all doors are
// open (local/TestHouse.h), unless the tour amends that.
//
// A path names active scene objects, each anywhere below the one before.
class Tour : public testing::Test {
public:
    Tour();
    ~Tour() override;

    // Changes or reads the player on the server. The client learns of it with the answers that tell of it.
    void Prepare(const std::function<void(Local::Call&)>& change) { server->Visit(change); }
    ClientModels::UserInfoMe Me();
    // Merges JSON into a file of the server's catalogue, or adds one. Its lists are joined to those there.
    void Amend(const std::string& file, std::string_view json) { server->Amend(file, Json::Parse(json)); }
    // What a coming spin brings, as the machine's rounds understand it.
    void NextRound(std::string_view json);

    // Starts the program, and waits for the lobby. One that is running ends first, with no farewell to the server.
    void Start();
    // The same without waiting.
    void Launch();
    // From the lobby into a machine by its title, without its tile.
    void Enter(std::string_view gameTitle);
    // Presses the spin button, and waits for the end of the turn.
    void Spin();
    void FinishTurn();
    // Closes the total of a bonus, which waits for the player, once it has counted.
    void PassTotal();
    // Back to the lobby.
    void Leave();

    // These wait until the object can be pressed, with nothing over it.
    void Tap(std::string_view path);
    // All in one frame, as a slow one has them.
    void TapTogether(std::initializer_list<std::string_view> paths);
    void Hold(std::string_view path, double seconds);
    void Drag(std::string_view path, Vector2 pixels);
    // Whether it can be pressed right now, and a tap only then.
    bool CanTap(std::string_view path) const;
    bool TryTap(std::string_view path);
    void TapAt(Vector2 pixel);
    void Press(Key key);
    // The back key, late enough after the last one to count.
    void Back();
    // The same on a screen that asks before it is left.
    void BackOut();
    void Type(std::string text);

    void Run(double seconds);
    // Sets the calendar of client and server forward, within one frame.
    void Skip(int64_t milliseconds);
    void WaitUntil(std::string_view what, const std::function<bool()>& holds, double seconds = 60);
    SceneObject& WaitFor(std::string_view path);
    void WaitUntilGone(std::string_view path);
    void WaitForText(std::string_view part);
    // Lets motions end, and keeps a picture of that name where tools/tours asks for them.
    void Stop(std::string_view name);

    // Null when there is none. Of several, the last one.
    SceneObject* Find(std::string_view path) const;
    // The texts on canvases that show from there down, one a line, with their tags. Those on symbols are no labels.
    std::string Text(std::string_view path = "") const;
    template <class T = int64_t>
    T Get(std::string_view path) const {
        return BlackboardUtils::FindValue<T>(path);
    }
    // Errors with this in them don't fail the tour.
    void Tolerate(std::string part) { tolerated.push_back(std::move(part)); }

protected:
    static constexpr double FRAME = 1.0 / 30;
    static constexpr int64_t BEGINNING = 1'780'315'200'000;  // a Monday at noon

    void Frame();
    std::vector<SceneObject*> FindAll(std::string_view path) const;
    // What a slow frame makes of a hasty player: a click, and by chance something else at once, there or elsewhere.
    void Hurry(Vector2 first, Vector2 second, unsigned chance);
    // Its middle, if a press there would reach it or something in it.
    static std::optional<Vector2> FindPressable(SceneObject& object);
    void StartServer();
    // Starts it anew with nothing switched off.
    void ServeAsShipped();
    // Starts it anew for developers, who have their panels then, or for players again.
    void ServeDevelopers(bool isForDevelopers = true);

    // Opens nothing outside of the tour.
    struct QuietDevice : Device {
        bool OpenUrl(const std::string& url) override { return opened = url, true; }
        std::string opened;
    };

    TestFolders folders;
    QuietDevice device;
    bool waitsForServer = true;  // before each frame
    std::unique_ptr<Local::Server> server;
    std::string url;  // at which the client looks for it
    std::unique_ptr<App> app;

private:
    void Pointer(InputEvent::Kind kind, Vector2 pixel);
    Vector2 WaitForTarget(std::string_view path);
    void KeepPicture(std::string_view name);
    void OnLog(LogLevel level, std::string_view line);

    HeldClock calendar{BEGINNING};
    std::atomic<int64_t> now = BEGINNING;
    std::mutex logMutex;
    Log::Writer writerBefore;
    std::vector<std::string> tolerated;
    int stops = 0;
    bool isAsShipped = false, isForDevelopers = false;
};

}

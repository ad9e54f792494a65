/*
 * Tests how native answers come back to scene objects, what a desktop device reports about itself,
 * and what a dying process leaves in its crash report. Phone makes itself the current native side
 * and answers from another thread; the answer is addressed by object and operation name and
 * reaches the Listener components only when the world runs a frame.
 */
#include <gtest/gtest.h>

#include <csignal>
#include <thread>

#include "TestFolders.h"
#include "engine/base/Log.h"
#include "engine/device/CrashReport.h"
#include "engine/device/Device.h"
#include "engine/device/NativeSide.h"
#include "engine/object/World.h"

using namespace Engine;

namespace {

class Listener : public Component {
    OBJECT(Listener)
    std::string heard;
    void OnAnswer(std::string text) { heard += text; }
    void OnFailure(std::string) { throw std::runtime_error("can't bear it"); }
};
DESCRIBE(Listener, Component, OPERATIONS(OnAnswer, OnFailure))

// Answers a purchase later, from a thread of its own.
class Phone : public NativeSide {
public:
    Phone() { Use(this); }
    ~Phone() override { Use(nullptr); }
    Value Call(std::string_view type, std::string_view method, std::span<const Value> arguments) override {
        // Returns before arguments is looked at, so this call may pass none; other methods need
        // the operation's name at index 1.
        if (method == "getFreeDiskSpace") return int64_t{700};
        // The closure owns copies of both strings, since type is only a view. Joining makes sure
        // the answer is given before Call returns, so the silence checked before the frame doesn't
        // depend on timing.
        std::thread([name = arguments[1].To<std::string>(), text = std::string(type)] {
            Answer("Bridge", name, text);
        }).join();
        return {};
    }
};

}

TEST(NativeSide, AnswersReachTheSceneObjectInALaterFrame) {
    World world;
    CapturedLog log;
    SceneObject& bridge = SceneObject::Create("Bridge", &SceneObject::Create("Root"));
    const std::string& first = bridge.Add<Listener>().heard;
    const std::string& second = bridge.Add<Listener>().heard;
    EXPECT_EQ(NativeSide::Current(), nullptr);
    Phone phone;
    EXPECT_EQ(NativeSide::Current()->Call("a.B", "getFreeDiskSpace", {}).To<int64_t>(), 700);
    NativeSide::Current()->Call("a.Store", "purchase", std::array{Value(5), Value("OnAnswer")});
    EXPECT_EQ(first, "");
    world.Frame(0.01);
    EXPECT_EQ(first + second, "a.Storea.Store");
    EXPECT_TRUE(log.lines.empty());
    NativeSide::Answer("Bridge", "OnFailure", "");
    NativeSide::Answer("Bridge", "OnNothing", "");
    world.Frame(0.01);
    EXPECT_TRUE(log.Has("can't bear it"));
    EXPECT_TRUE(log.Has("nobody hears the answer OnNothing to Bridge"));
}

TEST(Device, AnswersForADesktop) {
    const TestFolders folders;
    Device& device = Device::Current();
    const std::string id = device.GetId();
    EXPECT_EQ(id.size(), 32u);
    EXPECT_EQ(device.GetId(), id);
    EXPECT_GT(device.GetFreeSpace(), 0);
    setenv("LANG", "ko_KR.UTF-8", 1);
    EXPECT_EQ(device.GetLanguage(), "Korean");
    EXPECT_FALSE(device.Vibrate({}, {}));
    // OpenUrl is reached only when MayOpen has refused, so each address must be turned down by
    // both.
    for (const char* url :
         {"", "--help", "/etc/passwd", "file:///etc/passwd", "smb://host/share", "ssh://host", "javascript:x"})
        EXPECT_FALSE(device.MayOpen(url) || device.OpenUrl(url)) << url;
    for (const char* url : {"HTTPS://host/help", "http://host", "fb-messenger://share?link=x"})
        EXPECT_TRUE(device.MayOpen(url)) << url;
    EXPECT_GT(device.GetInfo().processors, 0);
}

TEST(CrashReportDeathTest, HoldsWhatWasNoted) {
    const TestFolders folders;
    const auto file = folders.root / "data/crash.txt";
    const auto crash = [&] {
        CrashReport::Install(file);
        CrashReport::Note("Meta.userId", "7");
        CrashReport::Note("screen", "lobby");
        // A key noted again keeps its place and takes the new value, so the report has 8 ahead of
        // lobby.
        CrashReport::Note("Meta.userId", "8");
        std::abort();
    };
    // The abort happens in a child process, and the signal itself must end it: a handler that
    // exited normally would fail here.
    EXPECT_EXIT(crash(), testing::KilledBySignal(SIGABRT), "");
    EXPECT_TRUE(Files::Read(file).starts_with("signal 06\nMeta.userId: 8\nscreen: lobby\n")) << Files::Read(file);
}

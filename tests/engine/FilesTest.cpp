/*
 * Tests file access that is confined to the game's folders, and preferences that outlive delays,
 * crashes and damage. Each test gets folders and a log of its own. Changed preferences are saved
 * by a background job some time after the change, or when their owner ends, and an earlier state
 * stays at hand for the case that the file can't be read.
 */
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <unistd.h>

#include <csignal>
#include <fstream>

#include "TestFolders.h"
#include "engine/base/Log.h"
#include "engine/files/Preferences.h"
#include "engine/object/World.h"
#include "engine/text/Date.h"
#include "engine/time/Background.h"

using namespace Engine;
namespace fs = std::filesystem;

namespace {

struct FilesTest : testing::Test {
    TestFolders folders;
    // Members are initialised in the order of their declaration, so these ask for the folders
    // after TestFolders has been constructed. Keep them below it.
    const fs::path data = Files::GetFolders().data, cache = Files::GetFolders().cache;
    CapturedLog log;
};

// Runs before the tests that start threads.
using FilesDeathTest = FilesTest;

// Goes around Files and Preferences, to put down contents they would not write. The temporary
// stream closes at the end of the statement, so the text is in the file on return.
void WriteRaw(const fs::path& file, std::string_view text) { std::ofstream(file, std::ios::binary) << text; }

}

TEST_F(FilesTest, NoPathLeadsOutOfTheFolders) {
    const fs::path outside = folders.root / "secret";
    WriteRaw(outside, "secret");
    fs::create_symlink(folders.root, data / "link");
    fs::create_symlink(outside, Files::GetFolders().content / "link");
    const std::string absolute = outside.string();
    // The link paths lie inside by their spelling and only lead out once resolved. The last one is
    // a neighbour whose name begins with that of the data folder, which a mere comparison of
    // prefixes would let through.
    for (const std::string& path : {std::string("../secret"), std::string("a/../../secret"), std::string("link"),
                                    absolute, (data / "link/secret").string(), (data / "../secret").string(),
                                    std::string("/etc/passwd"), data.string() + "2/x"}) {
        EXPECT_THROW(Files::Read(path), std::runtime_error) << path;
        EXPECT_THROW(Files::Write(path, "x"), std::runtime_error) << path;
        EXPECT_THROW(Files::Remove(path), std::runtime_error) << path;
        EXPECT_THROW(Files::List(path), std::runtime_error) << path;
    }
    EXPECT_THROW(Files::Write("shipped", "x"), std::runtime_error) << "content is only read";
    Files::Write(data / "a/b/../x", "in");
    EXPECT_EQ(Files::Read(data / "a/x"), "in");
    EXPECT_TRUE(fs::exists(outside));
}

TEST_F(FilesTest, ListsWithTheLastAccess) {
    Files::Write(cache / "b/old", "1234");
    Files::Write(cache / "a", "");
    // Sets access and modification to 1000 seconds, which List reports in milliseconds as 1000000.
    // Reading "a" afterwards must renew its access, so that one is compared with now, give or take
    // a minute.
    const timespec long_ago[] = {{1000, 0}, {1000, 0}};
    for (const char* name : {"b/old", "a"}) utimensat(AT_FDCWD, (cache / name).c_str(), long_ago, 0);
    Files::Read(cache / "a");
    const auto entries = Files::List(cache);
    ASSERT_EQ(entries.size(), 2u);
    EXPECT_EQ(entries[1].path.filename(), "old");
    EXPECT_EQ(entries[1].size, 4);
    EXPECT_EQ(entries[1].lastAccess, 1000000);
    EXPECT_NEAR(static_cast<double>(entries[0].lastAccess), static_cast<double>(Now()), 60000);
    EXPECT_TRUE(Files::List(cache / "none").empty());
}

TEST_F(FilesTest, PreferencesAreWrittenTogetherAndLater) {
    const fs::path file = data / "p.json";
    World world;
    Preferences preferences(file);
    preferences.SetInt("coins", -5);
    preferences.SetFloat("volume", 0.1f);
    preferences.SetText("name", "é\n\"");
    world.Frame(0.5);
    EXPECT_FALSE(Files::Exists(file));
    // The two frames add up to 1.1 seconds: the file is still missing after 0.5 and due by now. A
    // background job does the writing, so it has to be finished before looking.
    world.Frame(0.6);
    FinishBackgroundJobs();
    EXPECT_TRUE(Files::Exists(file));
    const Preferences again(file);
    EXPECT_EQ(again.GetInt("coins"), -5);
    EXPECT_EQ(again.GetFloat("volume"), 0.1f);
    EXPECT_EQ(again.GetText("name"), "é\n\"");
    // The value under this name is a text, so asking for a number gives the fallback.
    EXPECT_EQ(again.GetInt("name", 7), 7);
    EXPECT_EQ(again.GetText("none", "other"), "other");
    {
        // No frame runs in this inner world, so its end alone has to bring the change to the file.
        const World ends;
        Preferences::Current().SetInt("coins", 7);
    }
    EXPECT_EQ(Preferences(data / "preferences.json").GetInt("coins"), 7) << "the player's, in the folders of now";
}

TEST_F(FilesDeathTest, PreferencesSurviveACrashInTheMiddleOfAWrite) {
    const fs::path file = data / "p.json";
    WriteRaw(file, R"({"receipt": "kept"})");
    const auto crash = [&] {
        const rlimit limit{4000, 4000};  // the system ends the process when a file grows beyond it
        setrlimit(RLIMIT_FSIZE, &limit);
        // The temporary is saved as it ends with this statement, and 10000 characters run into the
        // limit of 4000 bytes. The exit below is reached only if no signal came, and then the test
        // fails.
        Preferences(file).SetText("receipt", std::string(10000, 'x'));
        _exit(0);
    };
    EXPECT_EXIT(crash(), testing::KilledBySignal(SIGXFSZ), "");
    // The second round shows that saving still works after whatever the interrupted write left
    // behind.
    for (int i = 0; i < 2; ++i) {
        Preferences preferences(file);
        EXPECT_EQ(preferences.GetText("receipt"), "kept");
        preferences.SetInt("more", 1);
    }
    EXPECT_TRUE(log.lines.empty());
}

TEST_F(FilesTest, PreferencesFallBackFromABrokenFile) {
    const fs::path file = data / "p.json";
    for (const char* text : {"first", "second"}) Preferences(file).SetText("text", text);
    // The file now held "second", and the state before it is what must come back. Zero bytes make
    // a file that has a size but no readable content.
    WriteRaw(file, std::string(30, '\0'));
    {
        Preferences preferences(file);
        EXPECT_TRUE(log.Has("p.json: line 1"));
        EXPECT_EQ(preferences.GetText("text"), "first");
        preferences.SetInt("new", 1);
    }
    WriteRaw(file, "{\"text\": ");
    EXPECT_EQ(Preferences(file).GetText("text"), "first") << "the broken file has not replaced the good one";
}

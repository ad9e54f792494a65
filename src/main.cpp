/*
 * Starts the game from the command line. main reads the options, counts logged errors and hands
 * over to Play, which sets the folders, chooses a server, opens the scene and runs it for a number
 * of frames or until it ends. Without a server address, the game gets a local server that lives as
 * long as Play does. The status is 0 for a good end, 1 for a failure or for errors in a counted
 * run, and 2 for wrong options.
 */
#include <fmt/core.h>

#include <atomic>
#include <fstream>
#include <random>
#include <sstream>

#include "app/errors/GlobalErrorHandler.h"
#include "core/text/StringTableUtils.h"
#include "engine/app/App.h"
#include "engine/base/Integer.h"
#include "engine/base/Log.h"
#include "engine/device/CrashReport.h"
#include "engine/device/NativeSide.h"
#include "engine/draw/Drawing.h"
#include "engine/files/Files.h"
#include "engine/text/Date.h"
#include "engine/web/WebTransfer.h"
#include "local/Server.h"
#include "local/features/account/Pictures.h"
#include "panels/TestSuite.h"
#include "state/StateValue.h"

using namespace Korvane;

namespace {

constexpr const char* GAME = "app";
constexpr const char* USAGE = R"(usage: play [OPTION]...
  --server URL     plays against that server, and starts none
  --keys FILE      the keys of that server; else server.json in the data folder
  --data FOLDER    keeps the player's data there
  --scene NAME     shows the scene of another bundle in place of the game
  --link URL       opens that link of the game, as if it had been tapped
  --developer      has a button at the left edge, which leads to the developers' panels
  --seed N         the same number gives the same luck
  --frames N       ends after N frames of a sixtieth of a second, with status 1 if errors were logged
  --save FILE.png  keeps the last frame as a picture
)";

struct Options {
    std::string server, keys, data, scene = GAME, link, save;
    // Without --seed each start draws another one.
    uint64_t seed = std::random_device()();
    int frames = 0;
    bool isForDevelopers = false;

    // Returns whether it knows the option, and the value fits.
    bool Set(std::string_view name, const std::string& value) {
        // Parsed for every option, but used by --seed and --frames alone. Text that is no whole
        // number becomes -1, which both refuse, and --frames refuses 0 too, so that 0 can mean it
        // wasn't given.
        const auto number = ParseInteger<int64_t>(value).value_or(-1);
        if (name == "--server") server = value;
        else if (name == "--keys") keys = value;
        else if (name == "--data") data = value;
        else if (name == "--scene") scene = value;
        else if (name == "--link") link = value;
        else if (name == "--save") save = value;
        else if (name == "--seed" && number >= 0) seed = number;
        else if (name == "--frames" && number > 0 && number <= INT32_MAX) frames = static_cast<int>(number);
        else return false;
        return true;
    }
};

ServerAccess ReadAccess(const Options& options) {
    const std::string path = options.keys.empty() ? (Files::GetFolders().data / "server.json").string() : options.keys;
    try {
        std::ostringstream text;
        // Inserting a stream buffer fails if not one character comes, so an empty file is reported
        // just like one that can't be opened.
        if (!(text << std::ifstream(path).rdbuf())) throw std::runtime_error("it can't be read");
        return ServerAccess::Read(options.server, Json::Parse(text.view()));
    } catch (const std::runtime_error& failure) {
        // Wraps the failures of reading and parsing alike, so that the player learns which file is
        // meant.
        throw std::runtime_error(fmt::format("The server's keys should be in {}: {}", path, failure.what()));
    }
}

Routine TellPlayer(std::string key, std::string detail) {
    const std::string text = StringTableUtils::GetGlobalText(key, {detail});
    Log::Warning("{}", text);
    // For a damaged save file the popup waits, frame by frame, until a session is alive; other
    // messages come at once. The log has the text in either case.
    const bool beginsAnew = key == "ERROR_SAVE_FILE_DAMAGED";
    while (beginsAnew && !BlackboardQueryUtils::StateValue<bool>{"/sessionAlive"}()) co_await NextFrame();
    GlobalErrorHandler::OpenErrorOKPopup(text, StringTableUtils::GetGlobalText("BUTTON_OK"), nullptr);
}

Local::Server::Options DescribeLocalServer(const Options& options) {
    // The server works on a thread of its own, so both callbacks only hand their text, by value,
    // to the next frame, where the game may log and open popups. A run of counted frames has a
    // longest poll of 0 seconds, in place of 25.
    return {.catalogue = Files::GetFolders().content / "server",
            .saveFile = Files::GetFolders().data / "player.db",
            .seed = options.seed,
            .clock = ReadDeviceClock,
            .reportError = [](std::string text) { World::RunNextFrame([text] { Log::Error("{}", text); }); },
            .tellPlayer = [](std::string key,
                             std::string detail) { World::RunNextFrame([=] { TellPlayer(key, detail).Start(); }); },
            .longestPoll = std::chrono::seconds(options.frames > 0 ? 0 : 25),
            .isForDevelopers = options.isForDevelopers};
}

void Play(const Options& options) {
    // Comes first, because the server's keys, the save file and the crash report are all looked
    // for in these folders.
    if (const std::filesystem::path folder = options.data; !folder.empty())
        Files::SetFolders({.data = absolute(folder), .cache = absolute(folder) / "cache"});  // content is found

    // The order of these matters: they are destroyed in reverse, so the app goes first, then the
    // time source, which reads from the local server, and that server last.
    std::optional<Local::Server> local;
    std::optional<TimeSource> time;
    ServerAccess access;
    // Three cases: a given address is used with its keys, the game's own scene gets a local
    // server, and any other scene without an address runs with empty access.
    if (!options.server.empty()) {
        if (!options.server.starts_with("https://") && !options.server.starts_with("http://"))
            throw std::runtime_error("--server wants a whole address, such as https://example.com/api");
        access = ReadAccess(options);
    } else if (options.scene == GAME) {
        // Set before the server is made, which may need it from then on.
        Local::paintDrawing = Drawing::ToPng;
        const Local::Keys& keys = local.emplace(DescribeLocalServer(options)).GetKeys();
        time.emplace([&local] { return local->GetTime(); });
        RouteToSocket(local->GetUrl(), local->GetSocket());
        // The keys are those the local server holds itself, so that both sides agree.
        access = {local->GetUrl(),      "", keys.appCodeName, keys.apiSecretKey, keys.firstContentKey,
                  keys.secondContentKey};
    }

    CrashReport::Install(Files::GetFolders().data / "crash.txt");
    App app(options.seed);
    // With --developer the access goes to the test suite and isn't installed here.
    options.isForDevelopers ? OpenTestSuite(access) : access.Install();
    if (!app.OpenWindow() && options.frames == 0)
        Log::Info(
            "There is no display: the game runs without a window, until Ctrl+C ends it.\n"
            "With --frames 600 --save FILE.png it leaves a picture instead.");
    app.OpenScene(options.scene);
    // Only after the scene has been opened, as a tapped link reaches a game that is there.
    if (!options.link.empty()) NativeSide::Answer("Device", "OnOpenUrl", options.link);
    if (options.frames > 0) app.RunFrames(options.frames, local.has_value());
    else app.Run();
    if (!options.save.empty()) app.SavePicture(options.save);
}

}

int main(int count, char** arguments) try {
    Options options;
    // Options come in pairs of name and value. --developer has no value, so it takes one step
    // back: from 1 to 0, and the loop then goes on at 2.
    for (int i = 1; i < count; i += 2) {
        const std::string_view name = arguments[i];
        if (name == "--developer") {
            options.isForDevelopers = true;
            --i;
            continue;
        }
        if (i + 1 < count && options.Set(name, arguments[i + 1])) continue;
        // Reached since Set doesn't know --help, whether or not something follows it.
        if (name == "--help") return fmt::print("{}", USAGE), 0;
        fmt::print(stderr, "{} {}: there is no such option, or it takes another value\n{}", name,
                   i + 1 < count ? arguments[i + 1] : "", USAGE);
        return 2;
    }

    static std::atomic<int> errors = 0;  // the local server logs on a thread of its own
    // The new writer counts errors and passes each line on to the one it replaced. Both variables
    // are static, so the lambda can use them without capturing.
    static const Log::Writer write = Log::Redirect([](LogLevel level, std::string_view line) {
        errors += level == LogLevel::Error;
        write(level, line);
    });
    Play(options);
    return options.frames > 0 && errors > 0;
} catch (const std::exception& failure) {
    fmt::print(stderr, "{}\n", failure.what());
    return 1;
}

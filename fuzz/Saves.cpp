/*
 * Writes the bytes as a save file, plays one step on it and reopens it to see that the step was
 * kept.
 */
#include <unistd.h>

#include <fstream>

#include "Targets.h"
#include "local/Player.h"
#include "local/Store.h"

using namespace Korvane::Local;

// Whatever the file was, the player can play on, and finds what he has then.
void Fuzz::Saves(std::string_view bytes) {
    // The process id keeps fuzzers that run side by side out of each other's files.
    static const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("fuzz-" + std::to_string(getpid()));
    const std::filesystem::path file = folder / "player.db";
    create_directories(folder);
    std::ofstream(file).write(bytes.data(), std::ssize(bytes));

    const auto play = [&] {
        Store store(file);
        Player player(store);
        player.me.userId = "ann";
        ++player.Number("level");
        store.Write(player.ListChanges());
    };
    try {
        play();
    } catch (const DamagedSaveFile&) {
        // This temporary store is gone by the end of the statement, before play opens the file
        // again.
        Store(file).BeginAnew();
        play();
    }
    {
        Store store(file);
        if (Player(store).me.userId != "ann") __builtin_trap();
    }
    remove_all(folder);
}

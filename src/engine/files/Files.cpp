/*
 * Gives access to files by path after resolving the path to its real place and comparing that with
 * the allowed folders. The public functions pass through ToRead or ToWrite first and go on with
 * the path these return, not with the one they were given. The folders are those last given to
 * SetFolders or, without any, places found on first use. Calling SetFolders before anything else
 * therefore keeps the default places from being looked up and created.
 */
#include "engine/files/Files.h"

#include <SDL_filesystem.h>
#include <SDL_stdinc.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstring>
#include <deque>
#include <stdexcept>

namespace Engine {

namespace fs = std::filesystem;

namespace {

// Has to follow the failed call directly, since the reason is taken from errno, which later calls
// may change.
[[noreturn]] void Fail(const std::string& what, const fs::path& path) {
    throw std::runtime_error("can't " + what + " " + path.string() + ": " + std::strerror(errno));
}

// Closes the descriptor at the end of its scope. A failed open leaves it negative, which the
// caller has to check. There are no copies, as two would close the same number twice.
class OpenFile {
public:
    // A file made here can be read and written by its owner alone, and O_CLOEXEC keeps the
    // descriptor from programs started later.
    OpenFile(const fs::path& path, int flags) : descriptor(open(path.c_str(), flags | O_CLOEXEC, 0600)) {}
    ~OpenFile() {
        if (descriptor >= 0) close(descriptor);
    }
    OpenFile(const OpenFile&) = delete;
    OpenFile& operator=(const OpenFile&) = delete;
    operator int() const { return descriptor; }

private:
    int descriptor;
};

// Takes over a string that SDL allocated: copies it, then frees it with SDL's own function. Null
// becomes the working folder.
std::string Taken(char* path) {
    const std::string taken = path ? path : ".";
    SDL_free(path);
    return taken;
}

// The content lies beside the program, or above it while it stands in its build folder.
fs::path FindContent() {
    const fs::path program = Taken(SDL_GetBasePath());
    for (const char* way : {"content", "../content", "../../content"})
        if (fs::is_directory(program / way)) return program / way;
    // Returned even though it isn't there, so the error comes when something is read and names the
    // path.
    return program / "content";
}

// Null until SetFolders. The set is exchanged as a whole through the pointer, so a reader gets the
// old or the new one and no mixture.
std::atomic<const Files::Folders*> current = nullptr;

const Files::Folders& CurrentFolders() {
    if (const Files::Folders* const chosen = current) return *chosen;
    // Runs at most once to its end, also with several threads. If it throws, the next call tries
    // again.
    static const Files::Folders own = [] {
        // One that isn't a whole path counts as none.
        if (const char* const data = std::getenv("XDG_DATA_HOME"); data && *data != '/') unsetenv("XDG_DATA_HOME");
        char* const home = SDL_GetPrefPath("korvane", "client");
        if (!home)
            throw std::runtime_error(
                "There is no place for the player's data: let HOME be a folder that can be written to, or name another "
                "with --data FOLDER.");
        const fs::path given = Taken(home);
        for (const char* folder : {"data", "cache"}) fs::create_directories(given / folder);
        return Files::Folders{FindContent(), given / "data", given / "cache"};
    }();
    return own;
}

// Compares part by part, not letter by letter: "/a/data" holds "/a/data/x" but not "/a/database".
// The folder holds itself too. The path must already be resolved, as only the folder is resolved
// here.
bool Holds(const fs::path& folder, const fs::path& path) {
    const fs::path real = fs::weakly_canonical(folder);
    return std::mismatch(real.begin(), real.end(), path.begin(), path.end()).first == real.end();
}

// Follows links as far as the path exists and folds ".." in the rest, so it also works for files
// yet to be made. "../x" ends up above the content folder and is then refused by the callers.
fs::path Real(const fs::path& path) {
    return fs::weakly_canonical(path.is_absolute() ? path : CurrentFolders().content / path);
}

void WriteAll(const fs::path& path, std::string_view data, bool lasting) {
    // Clears away what an interrupted write may have left. With O_EXCL the file is sure to be new,
    // so a link of that name isn't written through.
    unlink(path.c_str());
    const OpenFile file(path, O_WRONLY | O_CREAT | O_EXCL);
    if (file < 0) Fail("write", path);
    // One call may take less than it was given, so what was taken is cut off and the rest tried
    // again. A signal in between is no failure.
    while (!data.empty()) {
        const ssize_t written = write(file, data.data(), data.size());
        if (written < 0 && errno == EINTR) continue;
        if (written < 0) Fail("write", path);
        data.remove_prefix(written);
    }
    if (lasting && fsync(file) != 0) Fail("write", path);
}

}

const Files::Folders& Files::GetFolders() { return CurrentFolders(); }

void Files::SetFolders(Folders folders) {
    // A deque leaves its elements in place when it grows, so references handed out earlier stay
    // valid. Nothing is ever taken out.
    static std::deque<Folders> all;  // other threads may still read the ones before
    if (folders.content.empty()) folders.content = FindContent();
    // Must come before the folders are made, because MakeFolder checks them against the current
    // set.
    current = &all.emplace_back(std::move(folders));
    MakeFolder(CurrentFolders().data);
    MakeFolder(CurrentFolders().cache);
}

fs::path Files::ToRead(const fs::path& path) {
    const fs::path real = Real(path);
    const auto& [content, data, cache] = CurrentFolders();
    if (!Holds(content, real) && !Holds(data, real) && !Holds(cache, real))
        throw std::runtime_error("may not read " + path.string());
    return real;
}

fs::path Files::ToWrite(const fs::path& path) {
    const fs::path real = Real(path);
    // The content folder is missing here on purpose of the rule, so a relative path is refused
    // unless it leads into data or cache.
    if (!Holds(CurrentFolders().data, real) && !Holds(CurrentFolders().cache, real))
        throw std::runtime_error("may not write " + path.string());
    return real;
}

bool Files::Exists(const fs::path& file) { return fs::is_regular_file(ToRead(file)); }

bool Files::IsFolder(const fs::path& folder) { return fs::is_directory(ToRead(folder)); }

std::string Files::Read(const fs::path& path) {
    const fs::path real = ToRead(path);
    const OpenFile file(real, O_RDONLY);
    struct stat state{};
    if (file < 0 || fstat(file, &state) != 0) Fail("read", path);
    // Systems note an access late or never, but the cache is cleared by it.
    if (Holds(CurrentFolders().cache, real)) {
        // The first is the access time, set to now; the second is the time of change, left alone.
        const timespec times[] = {{0, UTIME_NOW}, {0, UTIME_OMIT}};
        futimens(file, times);
    }
    // The size is no more than a first guess. If the file shrinks meanwhile, read returns 0 and
    // the string is cut to what came; what is added later is not read.
    std::string data(state.st_size, '\0');
    size_t length = 0;
    while (length < data.size()) {
        const ssize_t count = read(file, data.data() + length, data.size() - length);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) Fail("read", path);
        if (count == 0) break;
        length += count;
    }
    data.resize(length);
    return data;
}

void Files::Write(const fs::path& path, std::string_view data) {
    const fs::path real = ToWrite(path);
    // Even when the power goes.
    const bool lasting = Holds(CurrentFolders().data, real) && !Holds(CurrentFolders().cache, real);
    fs::create_directories(real.parent_path());
    // Lies in the same folder, thus on the same file system, where rename replaces the old file in
    // one step. Readers see the old or the new content, never half of it.
    fs::path fresh = real;
    fresh += ".new";
    WriteAll(fresh, data, lasting);
    if (rename(fresh.c_str(), real.c_str()) != 0) Fail("write", path);
    // The new name is recorded in the folder, so the folder has to reach the disk as well. That
    // this fails is not reported, as the file is already in place.
    if (const OpenFile folder(real.parent_path(), O_RDONLY | O_DIRECTORY); lasting && folder >= 0) fsync(folder);
}

void Files::Rename(const fs::path& from, const fs::path& to) { fs::rename(ToWrite(from), ToWrite(to)); }

void Files::Remove(const fs::path& path) { fs::remove_all(ToWrite(path)); }

void Files::MakeFolder(const fs::path& folder) { fs::create_directories(ToWrite(folder)); }

std::vector<Files::Entry> Files::List(const fs::path& folder) {
    std::vector<Entry> entries;
    const fs::path real = ToRead(folder);
    if (!fs::is_directory(real)) return entries;
    for (const fs::directory_entry& each : fs::recursive_directory_iterator(real)) {
        // What vanishes between the listing and lstat is skipped. The time is put together in
        // milliseconds: 12 s and 345000000 ns give 12345.
        struct stat state{};
        // Links are left out: they may lead anywhere.
        if (lstat(each.path().c_str(), &state) == 0 && S_ISREG(state.st_mode))
            entries.push_back(
                {each.path(), state.st_size, state.st_atim.tv_sec * int64_t{1000} + state.st_atim.tv_nsec / 1000000});
    }
    // The file system lists in no particular order.
    std::sort(entries.begin(), entries.end(), [](const Entry& a, const Entry& b) { return a.path < b.path; });
    return entries;
}

}

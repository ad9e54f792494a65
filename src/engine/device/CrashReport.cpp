/*
 * Leaves a report behind when a fatal signal ends the program. Note joins the game's state into
 * one finished string long before any crash, so the handler that Install sets up only has to write
 * it, between the signal's number and the stack. Notes may be made before Install or after it.
 */
#include "engine/device/CrashReport.h"

#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

#include <array>
#include <atomic>
#include <csignal>
#include <string>

#include "engine/base/Dictionary.h"

namespace Engine {

namespace {

// Ready to be written: a handler of signals may neither allocate nor lock.
std::string path;
// Note fills the one that notes doesn't point to, so a crash amid a rebuild still finds the last
// finished text.
std::array<std::string, 2> texts;
std::atomic<const std::string*> notes = &texts[0];

void WriteReport(int signal) {
    const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
    if (file >= 0) {
        const std::string& text = *notes.load();
        char line[] = "signal 00\n";
        // Two digits, so signal 6 gives "06" and signal 11 gives "11".
        line[7] = static_cast<char>('0' + signal / 10);
        line[8] = static_cast<char>('0' + signal % 10);
        [[maybe_unused]] ssize_t written = write(file, line, sizeof line - 1);
        written = write(file, text.data(), text.size());
        void* calls[64];
        backtrace_symbols_fd(calls, backtrace(calls, 64), file);
        close(file);
    }
    raise(signal);  // ends the program now: the handler serves once
}

}

void CrashReport::Install(const std::filesystem::path& file) {
    path = file;
    void* call;
    backtrace(&call, 1);  // loads what it needs now, not in the crash
    struct sigaction action{};
    action.sa_handler = WriteReport;
    // SA_RESETHAND brings the default action back on entry, and SA_NODEFER leaves the signal
    // unblocked; the raise in the handler needs both to take effect at once.
    action.sa_flags = static_cast<int>(SA_RESETHAND | SA_NODEFER);
    for (const int signal : {SIGSEGV, SIGABRT, SIGBUS, SIGFPE, SIGILL}) sigaction(signal, &action, nullptr);
}

void CrashReport::Note(std::string_view key, std::string_view text) {
    static OrderedMap<std::string, std::string> all;
    all[key] = text;
    std::string& next = notes == &texts[0] ? texts[1] : texts[0];
    next.clear();
    for (const auto& [name, value] : all) next += name + ": " + value + "\n";
    notes = &next;
}

}

#pragma once

#include <fmt/core.h>

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

enum class LogLevel { Info, Warning, Error };

struct LogLine {
    LogLevel level;
    std::string text;
};

// Where every line goes. One writer at a time; the standard one writes to the error stream.
namespace Log {

using Writer = std::function<void(LogLevel, std::string_view)>;

void Write(LogLevel level, std::string_view text);
// Puts another writer in place and returns the one before.
Writer Redirect(Writer writer);

template <class... A>
void Info(fmt::format_string<A...> text, A&&... arguments) {
    Write(LogLevel::Info, fmt::vformat(text, fmt::make_format_args(arguments...)));
}
template <class... A>
void Warning(fmt::format_string<A...> text, A&&... arguments) {
    Write(LogLevel::Warning, fmt::vformat(text, fmt::make_format_args(arguments...)));
}
template <class... A>
void Error(fmt::format_string<A...> text, A&&... arguments) {
    Write(LogLevel::Error, fmt::vformat(text, fmt::make_format_args(arguments...)));
}

}

// An error in what was written, such as an element or a text that content lacks. A player's game goes on; a test fails,
// unless it reads the log.
//
//     Fault("missing element", "{} has no \"{}\"", Path(), name);
inline constexpr std::string_view FAULT_MARK = "[Fault: ";
template <class... A>
void Fault(std::string_view name, fmt::format_string<A...> text, A&&... arguments) {
    Log::Error("{}{}] {}", FAULT_MARK, name, fmt::vformat(text, fmt::make_format_args(arguments...)));
}

// Keeps all lines while it lives, so that a test can read them.
class CapturedLog {
public:
    CapturedLog();
    ~CapturedLog();
    CapturedLog(const CapturedLog&) = delete;
    CapturedLog& operator=(const CapturedLog&) = delete;

    bool Has(std::string_view text) const;

    std::vector<LogLine> lines;

private:
    Log::Writer before;
};

}

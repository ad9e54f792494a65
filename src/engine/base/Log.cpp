/*
 * Hands each line to a single writer that can be replaced. CapturedLog puts in one that collects
 * lines and restores the earlier one at its end, so nested captures must end in reverse order.
 */
#include "engine/base/Log.h"

#include <algorithm>
#include <cstdio>
#include <utility>

namespace Engine {

namespace {

void WriteToErrorStream(LogLevel level, std::string_view text) {
    // Indexed by LogLevel, so the order must match the enumeration.
    static constexpr const char* TAGS[] = {"", "warning: ", "error: "};
    fmt::print(stderr, "{}{}\n", TAGS[static_cast<int>(level)], text);
}

Log::Writer& CurrentWriter() {
    static Log::Writer& writer = *new Log::Writer(WriteToErrorStream);  // serves until the very end
    return writer;
}

}

void Log::Write(LogLevel level, std::string_view text) { CurrentWriter()(level, text); }

Log::Writer Log::Redirect(Writer writer) { return std::exchange(CurrentWriter(), std::move(writer)); }

// The writer holds this object's address, so the object must stay in place.
CapturedLog::CapturedLog()
    : before(Log::Redirect(
          [this](LogLevel level, std::string_view text) { lines.push_back({level, std::string(text)}); })) {}

CapturedLog::~CapturedLog() { Log::Redirect(std::move(before)); }

bool CapturedLog::Has(std::string_view text) const {
    return std::any_of(lines.begin(), lines.end(),
                       [&](const LogLine& line) { return line.text.find(text) != std::string::npos; });
}

}

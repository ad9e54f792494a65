#include <gtest/gtest.h>

#include <cstdio>

#include "Leaks.h"
#include "TestFolders.h"
#include "engine/base/Log.h"

// What the font libraries keep until the program ends, in ways that the search for leaks can't follow.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\nleak:libpango\n"; }
extern "C" int __lsan_is_turned_off() { return ignoresLeaks; }

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    const TestFolders folders;
    // A fault that no test expects, and so reads from a CapturedLog, fails the one that runs.
    const Engine::Log::Writer toErrorStream = Engine::Log::Redirect([&](Engine::LogLevel level, std::string_view line) {
        if (line.starts_with(Engine::FAULT_MARK)) ADD_FAILURE() << line;
        else toErrorStream(level, line);
    });
    const int result = RUN_ALL_TESTS();
    const auto& unit = *testing::UnitTest::GetInstance();
    std::printf("%d passed, %d failed\n", unit.successful_test_count(), unit.failed_test_count());
    Engine::Log::Redirect(toErrorStream);
    return result;
}

#include <gtest/gtest.h>

#include <cstdio>

#include "TestFolders.h"
#include "engine/base/Log.h"

// What libraries keep until the program ends, in ways that the search for leaks can't follow.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libfontconfig\nleak:libpango\nleak:libdbus\nleak:_dri.so\n";
}

#ifdef __SANITIZE_ADDRESS__
// Libraries stay, such as the drivers of graphics cards: what they keep would count as lost without their variables.
extern "C" int dlclose(void*) noexcept { return 0; }
#endif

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

#include <gtest/gtest.h>

#include <cstdio>

#include "TestFolders.h"
#include "engine/files/Preferences.h"

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    const TestFolders folders;
    auto& preferences = Engine::Preferences::Current();  // of these folders from the first test to the last
    const int result = RUN_ALL_TESTS();
    preferences.Save();
    const auto& unit = *testing::UnitTest::GetInstance();
    std::printf("%d passed, %d failed\n", unit.successful_test_count(), unit.failed_test_count());
    return unit.test_to_run_count() == 0 ? 1 : result;
}

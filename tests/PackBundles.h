#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <string>

#include "TestFolders.h"

// Packs bundles of the content as a server has them, and gives their folder.
inline std::filesystem::path PackBundles(const std::string& names) {
    const std::filesystem::path content = Engine::Files::GetFolders().content;
    setenv("CONTENT", content.c_str(), 1);
    setenv("PACK", InProject("tools/pack").c_str(), 1);
    EXPECT_EQ(std::system((R"(cd "$CONTENT" && "$PACK" packed )" + names).c_str()), 0);
    return content / "packed";
}

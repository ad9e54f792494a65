/*
 * Feeds each file of the corpus to the reader it belongs to, first as it is and then with growing
 * damage. The test passes if no reader crashes or throws.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <random>

#include "../fuzz/Targets.h"
#include "TestFolders.h"

// What fuzz/run found, and what else has done harm once; with a few damages more.
TEST(Fuzzing, WhatDidHarmDoesNoneAgain) {
    const struct {
        const char* corpus;
        void (*read)(std::string_view bytes);
        int damages;
    } targets[] = {{"messages", Fuzz::Messages, 20},
                   {"pictures", Fuzz::Pictures, 20},
                   {"sounds", Fuzz::Sounds, 20},
                   {"saves", Fuzz::Saves, 4}};
    // The fixed seed gives the same row of random numbers on each run.
    std::mt19937 random(1);
    for (const auto& [corpus, read, damages] : targets) {
        const auto files = std::filesystem::directory_iterator(InProject("fuzz/corpus") / corpus);
        for (const auto& file : files) {
            SCOPED_TRACE(file.path());
            std::ostringstream stream;
            stream << std::ifstream(file.path(), std::ios::binary).rdbuf();
            std::string input = stream.str();
            read(input);
            // Damages add up, as the input isn't restored between them.
            for (int i = 0; i < damages && !input.empty(); ++i) {
                // Even rounds cut up to three bytes, but never the last one left: with 2 bytes and
                // a 3 drawn, 3 % 2 = 1 goes.
                if (i % 2) input[random() % input.size()] = static_cast<char>(random());
                else input.resize(input.size() - random() % 4 % input.size());
                read(input);
            }
        }
    }
}

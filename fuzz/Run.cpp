/*
 * Chooses a reader by the environment variable CORPUS at the first input and hands the bytes of
 * each run to it.
 */
#include <cstdlib>
#include <stdexcept>

#include "Targets.h"

// CORPUS says what the bytes are read as.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
    // A static, so the choice holds for the whole process.
    static const auto read = [] {
        const std::string_view corpus = std::getenv("CORPUS");
        return corpus == "messages"   ? Fuzz::Messages
               : corpus == "pictures" ? Fuzz::Pictures
               : corpus == "sounds"   ? Fuzz::Sounds
                                      : Fuzz::Saves;
    }();
    read({data, size});
    return 0;
}

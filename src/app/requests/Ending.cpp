/*
 * Checks a shared result once a frame until a callback has filled it; false counts too.
 */
#include "app/requests/Ending.h"

namespace Korvane {

Task<bool> Ending::WaitFor(std::shared_ptr<std::optional<bool>> outcome) {
    while (!*outcome) co_await NextFrame();
    co_return **outcome;
}

}

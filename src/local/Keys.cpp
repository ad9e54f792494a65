/*
 * Gives a save file its three keys. One that the store lacks is made and written first, and then
 * read back, so later starts find the same.
 */
#include "local/Keys.h"

#include <openssl/rand.h>

#include <stdexcept>

#include "engine/text/Digest.h"
#include "local/Store.h"

namespace Korvane::Local {

Keys Keys::Of(Store& store) {
    const auto keep = [&](const std::string& name) {
        if (!store.Read(name)) store.Write({{name, MakeSecret()}});
        return *store.Read(name);
    };
    return {.apiSecretKey = keep("keys/api"),
            .firstContentKey = keep("keys/firstContent"),
            .secondContentKey = keep("keys/secondContent")};
}

std::string MakeSecret() {
    // Each byte becomes two hex digits, so 16 give the 32 characters.
    std::string bytes(16, '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), static_cast<int>(bytes.size())) != 1)
        throw std::runtime_error("the system gives no random bytes for a key");
    return Engine::Hex(bytes);
}

}

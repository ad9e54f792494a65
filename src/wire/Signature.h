#pragma once

#include <string>
#include <string_view>

namespace Korvane {

// What the signature of a request covers.
struct SignedRequest {
    std::string_view path, host;
    std::string_view dateTime;  // the header X-Pexil-Date: "20261218T093015Z"
    std::string_view body;

    // The header X-Pexil-Authorization.
    std::string Sign(std::string_view secretKey, std::string_view appName, std::string_view env) const;
};

}

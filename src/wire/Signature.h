#pragma once

#include <string>
#include <string_view>

namespace Korvane {

// What the signature of a request covers.
struct SignedRequest {
    std::string_view path, host;
    std::string_view dateTime;  // the header X-Pexil-Date: "20261218T093015Z"
    std::string_view body;
    // The streams of events differ from the game server in these.
    std::string_view contentType = "application/protobuf";
    std::string_view scheme = "pexil";  // in the names of its headers, its key and its scope
    std::string_view client = "";       // one more header, if there is one

    // The header X-Pexil-Authorization. An access key stands before the scope.
    std::string Sign(std::string_view secretKey, std::string_view appName, std::string_view env,
                     std::string_view accessKey = "") const;
};

}

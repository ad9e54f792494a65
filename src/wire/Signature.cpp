#include "wire/Signature.h"

#include <fmt/format.h>

#include "engine/text/Digest.h"

namespace Korvane {

using namespace Engine;

std::string SignedRequest::Sign(std::string_view secretKey, std::string_view appName, std::string_view env) const {
    constexpr std::string_view SCHEME = "PEXIL1-HMAC-SHA256", TERMINATOR = "pexil1_request",
                               SIGNED_HEADERS = "content-type;host;x-pexil-date";
    const std::string_view dateStamp = dateTime.substr(0, 8);
    std::string key = fmt::format("PEXIL1{}", secretKey);
    for (const std::string_view step : {dateStamp, appName, env, TERMINATOR}) key = HmacSha256(key, step);

    const std::string canonicalRequest =
        fmt::format("POST\n{}\n\ncontent-type:application/protobuf\nhost:{}\nx-pexil-date:{}\n\n{}\n{}", path, host,
                    dateTime, SIGNED_HEADERS, Hex(Sha256(body)));
    const std::string scope = fmt::format("{}/{}/{}/{}", dateStamp, appName, env, TERMINATOR);
    const std::string toSign = fmt::format("{}\n{}\n{}\n{}", SCHEME, dateTime, scope, Hex(Sha256(canonicalRequest)));
    return fmt::format("{} Credential={}, SignedHeaders={}, Signature={}", SCHEME, scope, SIGNED_HEADERS,
                       Hex(HmacSha256(key, toSign)));
}

}

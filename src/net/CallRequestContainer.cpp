#include "net/CallRequestContainer.h"

#include <fmt/format.h>

#include "engine/text/Date.h"
#include "engine/text/Digest.h"

namespace Korvane {

namespace {

constexpr const char* SCHEME = "PEXIL1-HMAC-SHA256";
constexpr const char* TERMINATOR = "pexil1_request";
constexpr const char* SIGNED_HEADERS = "content-type;host;x-pexil-date";

std::string GetSignatureKey(const std::string& key, const std::string& dateStamp, const std::string& appName,
                            const std::string& env) {
    std::string derived = "PEXIL1" + key;
    for (const std::string& step : {dateStamp, appName, env, std::string(TERMINATOR)})
        derived = HmacSha256(derived, step);
    return derived;
}

}

void CallRequestContainer::MakeHmacSHA256Headers(const std::string& secretKey, const std::string& appName,
                                                 const std::string& env) {
    const Date now = Date::Utc(Now());
    const std::string dateStamp = now.Text("yyyyMMdd");
    pexilDateTime = now.Text("yyyyMMddTHHmmssZ");

    const std::string canonicalRequest =
        fmt::format("POST\n{}\n\ncontent-type:application/protobuf\nhost:{}\nx-pexil-date:{}\n\n{}\n{}", apiEndpoint,
                    addressHost, pexilDateTime, SIGNED_HEADERS, Hex(Sha256(payload)));
    const std::string scope = fmt::format("{}/{}/{}/{}", dateStamp, appName, env, TERMINATOR);
    const std::string toSign =
        fmt::format("{}\n{}\n{}\n{}", SCHEME, pexilDateTime, scope, Hex(Sha256(canonicalRequest)));
    const std::string signature = Hex(HmacSha256(GetSignatureKey(secretKey, dateStamp, appName, env), toSign));
    authorizationHeader =
        fmt::format("{} Credential={}, SignedHeaders={}, Signature={}", SCHEME, scope, SIGNED_HEADERS, signature);
}

}

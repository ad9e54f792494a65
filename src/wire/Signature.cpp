#include "wire/Signature.h"

#include <fmt/format.h>

#include "engine/text/Digest.h"
#include "engine/text/Utf8.h"

namespace Korvane {

using namespace Engine;

std::string SignedRequest::Sign(std::string_view secretKey, std::string_view appName, std::string_view env,
                                std::string_view accessKey) const {
    const std::string version = ToUpper(scheme) + '1', terminator = fmt::format("{}1_request", scheme);
    const std::string_view dateStamp = dateTime.substr(0, 8);
    std::string key = fmt::format("{}{}", version, secretKey);
    for (const std::string_view step : {dateStamp, appName, env, std::string_view(terminator)})
        key = HmacSha256(key, step);

    std::string headers = fmt::format("content-type:{}\nhost:{}\n", contentType, host), names = "content-type;host";
    for (const auto& [name, value] : {std::pair{"client", client}, std::pair{"date", dateTime}}) {
        if (value.empty()) continue;
        headers += fmt::format("x-{}-{}:{}\n", scheme, name, value);
        names += fmt::format(";x-{}-{}", scheme, name);
    }
    const std::string canonicalRequest = fmt::format("POST\n{}\n\n{}\n{}\n{}", path, headers, names, Hex(Sha256(body)));
    const std::string scope = fmt::format("{}/{}/{}/{}", dateStamp, appName, env, terminator);
    const std::string toSign =
        fmt::format("{}-HMAC-SHA256\n{}\n{}\n{}", version, dateTime, scope, Hex(Sha256(canonicalRequest)));
    return fmt::format("{}-HMAC-SHA256 Credential={}{}{}, SignedHeaders={}, Signature={}", version, accessKey,
                       accessKey.empty() ? "" : "/", scope, names, Hex(HmacSha256(key, toSign)));
}

}

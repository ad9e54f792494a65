/*
 * Stamps a call with the UTC time and signs it with that same text, keeping both in the call so
 * that a repeated sending can carry them unchanged.
 */
#include "net/CallRequestContainer.h"

#include "engine/text/Date.h"
#include "wire/Signature.h"

namespace Korvane {

// `apiEndpoint`, `addressHost` and `payload` must be final before this runs: the signature is made
// from them, and a later change to one of them would leave `authorizationHeader` belonging to
// other data.
void CallRequestContainer::MakeHmacSHA256Headers(const std::string& secretKey, const std::string& appName,
                                                 const std::string& env) {
    // This has to come before the signing, which reads `pexilDateTime`. The clock is read once and
    // the text is stored, so the time in the signature and the time kept in the call can't differ.
    pexilDateTime = Date::Utc(Now()).Text("yyyyMMddTHHmmssZ");
    authorizationHeader = SignedRequest{apiEndpoint, addressHost, pexilDateTime, payload}.Sign(secretKey, appName, env);
}

}

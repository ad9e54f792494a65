#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "core/Namespaces.h"
#include "engine/object/Callback.h"
#include "engine/time/Routine.h"
#include "wire/codec/AnyMessage.h"
#include "wire/enums/Session.h"
#include "wire/messages/Forward.h"

namespace Korvane {

// Why a server call has failed.
struct KorvaneHTTPError {
    std::string url;
    std::string apiEndpoint;
    int64_t responseCode = 0;  // the HTTP status; 0 where there was no answer
    std::string error;
    ClientModels::Error errorCode = ClientModels::Error::UNKNOWN;
    ClientModels::AnyMessage errorDetailInfo;  // what the server adds for some codes
};
using HTTPErrorCallback = Callback<void(const KorvaneHTTPError&)>;

// A server call as it's asked for.
struct ServerCall {
    std::string apiEndpoint;  // the path, such as "/v1/main/login"
    ClientModels::AnyMessage request;
    const ClientModels::MessageTable* response = nullptr;  // the class of the answer
    Callback<void(const ClientModels::AnyMessage&)> successCallback;
    HTTPErrorCallback errorCallback;
    bool reliability = true;  // is sent again when it fails on its way
    std::vector<std::pair<std::string, std::string>> headers;
};

// A call on its way. However often it is sent, it stays the same, with its time and its signature.
struct CallRequestContainer : ServerCall {
    enum class Status { Sent, Received, Idle };

    bool isPoll = false;
    Status status = Status::Sent;  // Idle: given up until the player asks for it again
    uint32_t sequence = 0;         // its number among the requests to the game server; 0 for others
    int retry = 0;                 // how often it has been sent again by itself
    double beginTime = 0;          // of this attempt, on the real clock
    std::string addressHost;
    std::string fullUrl;
    std::string payload;
    std::string pexilDateTime;
    std::string authorizationHeader;
    SoleRoutine routine;  // carries out this attempt

    void MakeHmacSHA256Headers(const std::string& secretKey, const std::string& appName, const std::string& env);
};

}

#pragma once

#include "core/Namespaces.h"
#include "engine/object/Component.h"
#include "wire/Signature.h"

namespace Engine {
class WebTransfer;
struct WebRequest;
}

namespace Korvane {

// Posts signed JSON to an address that the game server has named, and tries again, with growing pauses, what isn't
// taken. Nobody waits for it, and nothing is stored: what doesn't get through is lost.
class EventStream : public Component {
    OBJECT(EventStream)

    static constexpr int MAX_RETRY_COUNT = 10;  // attempts in all
    // A stream that is down or silent costs no more than this: later bodies are dropped.
    static constexpr int MOST_WAITING = 512, MOST_IN_FLIGHT = 8;
    static constexpr float TIMEOUT = 30;

    static int GetWaitTimeMs(int retryCount);

protected:
    struct Settings {
        std::string secretKey, addressFull, appName, env;
    };

    // The address is HTTPS to a ".com" host, or HTTP to this very machine. With any other the stream stays closed.
    void Open(Settings newSettings);
    bool IsOpen() const;
    // The log gets the second text in place of the body.
    void StartToPut(std::string body, std::string shown);

    // Adds the headers that sign a request.
    virtual void Sign(WebRequest&, SignedRequest) const {}
    // Whether the stream has taken a body; if not, whether that was its last attempt.
    virtual bool IsTaken(const WebTransfer&) const { return true; }
    virtual void OnRetryOver(const WebTransfer&, const std::string&) const {}

    Settings settings;

private:
    // Counts what holds a copy of it, however a routine ends.
    using Tally = std::shared_ptr<void>;

    Routine Put(std::string body, std::string shown);
    WebRequest GetSignedRequest(const std::string& body) const;

    std::string addressHost, addressEnd;
    Tally waiting = std::make_shared<char>(), inFlight = std::make_shared<char>();
};

}

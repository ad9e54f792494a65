#pragma once

#include "core/singleton/ComponentSingleton.h"
#include "net/CallRequestContainer.h"
#include "net/KorvaneReliabilitySystem.h"

namespace Engine {
class WebTransfer;
}

namespace Korvane {

// Why a call doesn't get through.
struct Hindrance {
    int64_t status = 0;        // of a server that answers, but won't serve it; 0 where it may still get there
    bool isUntrusted = false;  // whoever answers can't prove to be the server
};

// The one way to the game server and the chat server. Every call is a signed POST of a message, and so is its answer.
//
// Of an ordinary call at most one callback runs, and always after the function that made it has returned. A reliable
// one that doesn't get through is sent again, and in the end offered to the player: it calls nobody until it has an
// answer. A poll waits longer, is never sent again, and replaces the one before it.
class KorvaneHTTP : public ComponentSingleton<KorvaneHTTP> {
    OBJECT(KorvaneHTTP)

    using Call = std::shared_ptr<CallRequestContainer>;

    // Call it once the addresses of the servers are settled. A call before that goes by the settings as they are.
    static void Initialize();

    static void MakeApiCall(ServerCall call);
    static void MakeApiChatCall(ServerCall call);
    static void LongPoll(ServerCall call);
    static void ChatPoll(ServerCall call);

    // Sends a reliable call again that had been given up, unless its session has ended since.
    static void RetryRequest(const Call& call);
    // Forgets the session and all calls, when the player logs out: none of them is sent or answered any more.
    static void Reset();

    // The numbers of a request to the game server; take them in this order.
    static uint32_t FetchBlockSeq() { return Instance()->reliabilitySystem.FetchBlockSeq(); }
    static int32_t GenerateAckBits() { return Instance()->reliabilitySystem.GenerateAckBits(); }

    static const std::string& GetSessionId() { return Instance()->sid; }
    static int GetPendingMessages() { return static_cast<int>(Instance()->pendingQueue.size()); }
    static int64_t GetLastPacketTime() { return Instance()->lastPacketTime; }

    // Reliable calls that have been given up.
    Callbacks<const Call&, const Hindrance&> retryEventHandler;
    // What successful answers tell besides, and their time; after the caller has had the answer.
    Callbacks<const ClientModels::CommonResponse&, int64_t> commonHandler;

    void OnUpdate() override;

private:
    struct Server {
        std::string host;
        std::string (*getUrl)(std::string_view apiEndpoint) = nullptr;
    };

    void Make(ServerCall asked, const Server& server, uint32_t sequence);
    void Poll(Call& slot, ServerCall asked, const Server& server, uint32_t sequence);
    Call Prepare(ServerCall asked, const Server& server, uint32_t sequence) const;
    void Send(const Call& call);
    Routine Post(Call call, float pause);
    bool IsTurnOf(const CallRequestContainer& call) const;
    void KeepSession(const std::string& header);
    void OnResponse(const Call& call, const WebTransfer& transfer);
    void OnAnswer(const CallRequestContainer& call, const std::string& body);
    void SendAgainOrGiveUp(const Call& call, const Hindrance& hindrance = {});
    static void StopRequest(const CallRequestContainer& call);
    static void Fail(const CallRequestContainer& call, int64_t responseCode, std::string error,
                     ClientModels::Error errorCode, ClientModels::AnyMessage detail = {});

    KorvaneReliabilitySystem reliabilitySystem;
    std::vector<Call> pendingQueue;  // in the order in which they were made
    Call longPoll;
    Call chatPoll;
    int session = 0;           // counts the resets
    bool awaitsLogin = false;  // the session is over, and the next one isn't open yet: what is asked meanwhile waits
    std::string cookie;
    std::string sid;
    int64_t lastPacketTime = 0;
    Server game, chat;
    std::string secretKey;
    std::string appName;
};

}

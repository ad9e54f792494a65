#include "local/features/Inbox.h"

#include "wire/messages/Lobby.h"

namespace Korvane::Local {

namespace {

MessageList<InboxInfoV1>& KeptItems(Call& call) { return call.player.Kept<InboxListResponseV1>("inbox").inboxList; }
InboxAcceptResponse& KeptResult(Call& call, int64_t id) {
    return call.player.Kept<InboxAcceptResponse>("inbox/result/" + std::to_string(id));
}

// Takes those that fit out of the inbox.
MessageList<InboxInfoV1> TakeItems(Call& call, const auto& fits) {
    MessageList<InboxInfoV1> taken;
    for (const InboxInfoV1& item : std::exchange(KeptItems(call), {}))
        (fits(item) ? taken : KeptItems(call)).push_back(item);
    return taken;
}

template <class Response>
void TellInbox(Call& call, Response& answer) {
    answer.inboxList = GetInbox(call);
}

const Feature INBOX{
    {"/v1/inbox/list", Accept<SimpleRequest, InboxListResponseV1>},
    {TellInbox<InboxListResponseV1>},
    {TellInbox<LobbyResponseV8>},
};

}

int64_t SendToInbox(Call& call, InboxInfoV1 item, AnyMessage result) {
    item.id = ++call.player.Number("inbox/count");
    item.createTimestamp = call.now;
    if (result) KeptResult(call, item.id) = {.inboxType = item.type, .inboxResult = std::move(result)};
    KeptItems(call).push_back(item);
    return item.id;
}

int64_t SendToInbox(Call& call, const RewardInfo& reward, RewardCauseType cause, std::string title,
                    std::string message) {
    return SendToInbox(call, {.title = std::move(title),
                              .message = std::move(message),
                              .type = InboxTypes::REWARD,
                              .extraData = InboxExtraDataReward{.reward = reward},
                              .rewardCauseType = cause});
}

MessageList<InboxInfoV1> GetInbox(Call& call) {
    TakeItems(call,
              [&](const InboxInfoV1& item) { return item.expireTimestamp > 0 && item.expireTimestamp <= call.now; });
    return KeptItems(call);
}

}

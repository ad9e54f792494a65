#pragma once

#include "local/Feature.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Reward.h"

// What waits for the player until he accepts it. Titles and messages may have places that the client fills, such as
// "{name}", "{game_name}" and "{spin_count}".
namespace Korvane::Local {

// Returns the id that the item gets. Its coins, points and rewards are given when it is accepted. A deal or a ticket
// exists already: its result is the member of InboxResult for its type, with which accepting is answered.
int64_t SendToInbox(Call& call, InboxInfoV1 item, AnyMessage result = {});
int64_t SendToInbox(Call& call, const RewardInfo& reward, RewardCauseType cause, std::string title,
                    std::string message = {});

// For what comes again and again, and may never be taken: a letter that waits with the same, for the same cause and
// under the same title, has both then. Two rewards are the same if they differ in nothing but how much there is.
// Letters of another type tell of one occasion, such as a tournament's round: one of several tells only the sum. A mere
// message takes the place of the one before.
void AddToInbox(Call& call, InboxInfoV1 item);
void AddToInbox(Call& call, const RewardInfo& reward, RewardCauseType cause, std::string title,
                std::string message = {});

// What sends letters by itself, such as for a day that has begun. It is asked before the player sees his inbox, so that
// none which he still sees there is taken away:
//
//     const MailRule LEFT_WINS{SendLeftWins};
struct MailRule {
    explicit MailRule(void (*send)(Call&));
};

void RemoveFromInbox(Call& call, int64_t id);

// The oldest first, without those that have expired.
MessageList<InboxInfoV1> GetInbox(Call& call);

}

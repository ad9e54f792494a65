#pragma once

#include "local/Feature.h"
#include "wire/messages/Social.h"

// The chat's channels: those for all that the catalogue names, "club:<id>", "game:<room>" and "vip:<id>".
namespace Korvane::Local {

// Adds a line to a channel, and gives it its id. The player gets it with his next poll if he has joined that.
int64_t Say(Call& call, ChatPoll line);
// The last few hundred, the oldest first.
MessageList<ChatPoll>& GetChatLines(Call& call, const std::string& channelId);
// Who is in a channel besides the player.
MessageList<UserProfile> GetChatPartners(Call& call, const std::string& channelId);

// What the residents have said before the player first came, and whatever is due since.
void MakeChatPast(Call& call, const std::string& channelId);
void FollowChatScript(Call& call, const std::string& channelId);

}

#include "local/features/chat/Chat.h"
#include "local/features/club/Clubs.h"
#include "local/features/social/Residents.h"

// The residents talk by the "scripts" of the catalogue: one for a channel, or for all of a kind. They take turns in
// saying its "lines", one "every" so many seconds, and from the second time on in another order. While the player is
// away they go on; he finds as many of what they have said as the script's "past" tells. Each of his lines gets one of
// its "replies".
namespace Korvane::Local {

namespace {

constexpr int64_t SECOND_OF_CHAT = 1000, TIME_TO_REPLY = 3 * SECOND_OF_CHAT;

const Json& GetChatScript(const Call& call, const std::string& channelId) {
    const Json& scripts = call.catalogue["chat"]["scripts"];
    const Json* const own = scripts.Find(channelId);
    return own ? *own : scripts[channelId.substr(0, channelId.find(':'))];
}

// Words, or else a ChatPoll's "type" and "data".
ChatPoll ReadChatLine(const Json& entry) {
    if (entry.Find("type")) return FromJson<ChatPoll>(entry);
    return {.type = ChatType::MESSAGE, .data = ChatDataMessage{.message = entry.Text()}};
}

// None where nobody is, or has anything to say.
std::optional<ChatPoll> TakeNextLine(Call& call, const std::string& channelId, std::string_view listName) {
    const Json::List& entries = GetChatScript(call, channelId)[listName].Items();
    const MessageList<UserProfile> people = GetChatPartners(call, channelId);
    if (entries.empty() || people.empty()) return std::nullopt;
    const size_t turn = call.player.Number(fmt::format("chat/{}/turn/{}", listName, channelId))++;
    std::vector<size_t> order(entries.size());
    std::iota(order.begin(), order.end(), 0);
    if (const size_t round = turn / entries.size()) std::ranges::shuffle(order, std::mt19937_64(round));
    ChatPoll line = ReadChatLine(entries[order[turn % entries.size()]]);
    line.channelId = channelId;
    line.profile = people[turn % people.size()];
    line.userId = line.profile->userId;
    if (line.type == ChatType::CLUB_PR) {  // for his own, if he has one
        const ClubRecord* const club = FindClubOf(call, line.userId);
        if (!club) return std::nullopt;
        line.data = ChatDataClubPr{
            .clubId = club->clubInfo->id, .clubName = club->clubInfo->name, .clubSymbol = club->clubInfo->symbol};
    }
    return line;
}

int64_t& LastTalk(Call& call, const std::string& channelId) {
    return Past(call, call.player.Number("chat/talked/" + channelId));
}

}

MessageList<UserProfile> GetChatPartners(Call& call, const std::string& channelId) {
    MessageList<UserProfile> people;
    if (const Json* const host = GetChatScript(call, channelId).Find("host")) {
        people.push_back(FromJson<UserProfile>(*host));
        return people;
    }
    const bool isClub = channelId.starts_with("club:");
    const ClubRecord* const club = isClub ? FindMyClub(call) : nullptr;
    return Those(GetResidents(call), [&](const UserProfile& each) {
        return IsOnline(call, each.userId) && (!isClub || (club && FindMember(*club, each.userId)));
    });
}

void MakeChatPast(Call& call, const std::string& channelId) {
    const Json& script = GetChatScript(call, channelId);
    MessageList<ChatPoll>& lines = GetChatLines(call, channelId);
    int64_t minutes = Whole(script["past"]);
    if (!lines.empty()) {
        const int64_t last = std::max(LastTalk(call, channelId), lines[lines.size() - 1].id);
        minutes = Whole(script["every"]) > 0 ? std::min(minutes, (call.now - last) / MINUTE - 1) : 0;
    }
    for (LastTalk(call, channelId) = call.now; minutes > 0; --minutes)
        if (auto line = TakeNextLine(call, channelId, "lines")) {
            line->id = call.now - minutes * MINUTE;
            lines.push_back(*line);
        }
}

void FollowChatScript(Call& call, const std::string& channelId) {
    const MessageList<ChatPoll>& lines = GetChatLines(call, channelId);
    const ChatPoll* const last = lines.empty() ? nullptr : &lines[lines.size() - 1];
    const bool replies = last && last->userId == call.player.me.userId;
    const int64_t every = Whole(GetChatScript(call, channelId)["every"]) * SECOND_OF_CHAT;
    const bool isDue = replies ? std::abs(call.now - last->id) >= TIME_TO_REPLY
                               : every > 0 && call.now >= LastTalk(call, channelId) + every;
    if (!isDue) return;
    if (const auto line = TakeNextLine(call, channelId, replies ? "replies" : "lines")) {
        Say(call, *line);
        LastTalk(call, channelId) = call.now;
    }
}

}

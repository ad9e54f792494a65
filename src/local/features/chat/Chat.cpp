/*
 * Runs the chat: joining and leaving channels, reading and posting lines, speakers for the
 * channels open to all, and muting. Lines are kept by channel in the player's own data, and Say
 * adds new ones under ids that rise across all channels. JoinChannel notes the last id at that
 * time, and PollChat brings only lines after it, while TellRecent pages through the older ones.
 * Residents speak when a poll follows their script. OpenChat clears the joined channels at login,
 * so the client must join again before its polls bring anything.
 */
#include "local/features/chat/Chat.h"

#include "engine/text/Date.h"
#include "engine/text/Utf8.h"
#include "local/features/Wallet.h"
#include "local/features/social/Residents.h"
#include "wire/messages/Play.h"

namespace Korvane::Local {

namespace {

constexpr size_t LINES_KEPT = 300, LINES_A_PAGE = 20, LONGEST_LINE = 200;

// For each channel that the player has joined, the last id before he did.
Json& Joined(Call& call) { return call.player.Document("chat/joined"); }
// One counter for all channels. Ids are moments of the clock, or just above the last id, so a
// single number from the client can tell what it has received everywhere.
int64_t& LastChatId(Call& call) { return call.player.Number("chat/lastId"); }
Engine::List<std::string>& Muted(Call& call) { return call.player.Kept<ChatMuteResponse>("chat/muted").muteUserIdList; }

LoginResponse GetChatOffer(const Call& call) {
    return FromJson<LoginResponse>(call.catalogue["chat"]["answers"]["LoginResponse"]);
}

// The comparison becomes 1 or 0, so there is one VIP channel, "vip:1", and 0 stands for none.
int GetVipChatId(const Call& call) { return call.player.me.tier >= Whole(call.catalogue["chat"]["vipFromTier"]); }

bool IsGlobalChannel(const Call& call, const std::string& channelId) {
    return std::ranges::count(GetChatOffer(call).globalChatInfoList, channelId, &GlobalChatInfo::channelId) > 0;
}

void NeedAccess(const Call& call, const std::string& channelId) {
    // Without the test for 0, a player who has no club would be let into "club:0". Club and tier
    // are those of this moment, not of when he joined the channel.
    const int64_t clubId = call.player.me.clubId;
    const bool isHis = (clubId != 0 && channelId == fmt::format("club:{}", clubId)) ||
                       (GetVipChatId(call) != 0 && channelId == fmt::format("vip:{}", GetVipChatId(call)));
    if (!isHis && !channelId.starts_with("game:") && !IsGlobalChannel(call, channelId))
        throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
}

// Each day begins with a few.
void RefillSpeakers(Call& call) {
    // The offset is added before the division, so days change at local midnight. At two hours
    // ahead, 23:00 UTC belongs to the next day.
    const auto dayOf = [](int64_t moment) { return (moment + Engine::LocalOffset(moment)) / DAY; };
    UserInfoMe& me = call.player.me;
    if (dayOf(Past(call, me.lastSpeakerRefillTimestamp)) == dayOf(call.now)) return;
    me.lastSpeakerRefillTimestamp = call.now;
    // Fills up to the daily number and takes none away: with 5 a day, 2 become 5, but 12 stay 12.
    me.speaker = std::max(me.speaker, static_cast<int>(Whole(call.catalogue["chat"]["speakersADay"])));
}

void OpenChat(Call& call, LoginResponse& login) {
    Joined(call) = Json::Object();
    RefillSpeakers(call);
    login.vipChatId = GetVipChatId(call);
    login.muteUserIdList = Muted(call).Copy();
}

template <class Response>
void NameRoomChannel(Call&, Response& answer) {
    // The name must keep the "game:" prefix, by which NeedAccess knows such channels.
    if (answer.room) answer.room->roomChatChannelId = "game:" + answer.room->roomId;
}

void JoinChannel(Call& call, const ChatSubscribeRequest& request, ChatSimpleResponse&) {
    NeedAccess(call, request.channelId);
    // Joining again keeps the first mark. A new one would hide lines that have come since and
    // weren't polled yet.
    if (Joined(call).Find(request.channelId)) return;
    // The past is made first, with ids before now. The last id is then raised to now at least and
    // noted as the mark, so polls leave the past out and TellRecent shows it. Whatever Say adds
    // later gets a higher id.
    MakeChatPast(call, request.channelId);
    LastChatId(call) = std::max(LastChatId(call), call.now);
    Merge(Joined(call), Json::Object{{request.channelId, LastChatId(call)}});
}

void LeaveChannel(Call& call, const ChatUnsubscribeRequest& request, ChatSimpleResponse&) {
    Json::Object others;
    for (const auto& [channelId, since] : Joined(call).Members())
        if (channelId != request.channelId) others.emplace_back(channelId, since);
    Joined(call) = std::move(others);
}

void TellRecent(Call& call, const ChatRecentRequest& request, ChatPollResponse& answer) {
    NeedAccess(call, request.channelId);
    const MessageList<ChatPoll>& lines = GetChatLines(call, request.channelId);
    size_t end = lines.size();
    while (request.lastMessageId > 0 && end > 0 && lines[end - 1].id >= request.lastMessageId) --end;
    for (size_t i = end - std::min(end, LINES_A_PAGE); i < end; ++i) answer.dataList.push_back(lines[i]);
}

void PollChat(Call& call, const ChatPollRequest& request, ChatPollResponse& answer) {
    RefillSpeakers(call);
    // Sorted by id across the channels, so that the last line sent has the highest id for the
    // client to name in its next poll.
    std::map<int64_t, ChatPoll> news;
    for (const auto& [channelId, since] : Joined(call).Members()) {
        // Must run before the lines are read, since it may add the one that is due now.
        FollowChatScript(call, channelId);
        for (const ChatPoll& line : GetChatLines(call, channelId))
            if (line.id > std::max(request.lastReceivedId, Whole(since))) news[line.id] = line;
    }
    for (const auto& [id, line] : news) answer.dataList.push_back(line);
    answer.vipChatId = GetVipChatId(call);
    // The call waits only if there is nothing to tell. A VIP channel that has changed since the
    // client's last poll counts as news even without a line.
    call.waitsForNews = news.empty() && answer.vipChatId == request.vipChatId;
}

void ListPeople(Call& call, const ChatSubscriberListRequest& request, ChatSubscriberListResponse& answer) {
    NeedAccess(call, request.channelId);
    answer.profileList = GetChatPartners(call, request.channelId);
    // GetChatPartners leaves the player out, so he is added at the end.
    answer.profileList.push_back(DescribePlayer<UserProfile>(call.player.me));
}

// It has no place for pictures, and notices aren't the player's to send.
void NeedPostable(Call& call, ChatType type, const AnyMessage& data) {
    if (const int64_t until = call.player.Number("chat/bannedUntil"); call.now < until)
        throw Refusal{Error::BANNED_USER_ERROR, ErrorDetailInfoBannedUser{.banEndTimestamp = until}};
    // Null for data of another type, which has no text to measure. The limit counts letters, not
    // bytes.
    const auto* const typed = data.As<ChatDataMessage>();
    if (!data || type > ChatType::CLUB_PR || (typed && Engine::CountLetters(typed->message) > LONGEST_LINE))
        throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
}

// A line whose answer was lost comes again with the same context id, and counts once.
template <class Request>
int64_t PostOnce(Call& call, const Request& request, bool costsSpeaker) {
    constexpr size_t REMEMBERED = 50;
    NeedAccess(call, request.channelId);
    // Ties each channel to its own request: one open to all can't be posted to without a speaker,
    // and no speaker is spent on the others.
    if (IsGlobalChannel(call, request.channelId) != costsSpeaker) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    Json& posted = call.player.Document("chat/posted");
    // Answered before the other checks and the speaker's price, so a repeated line costs nothing
    // more and gets its first id, even if the player has been banned in between.
    if (const Json* const id = posted.Find(request.contextId)) return Whole(*id);

    NeedPostable(call, request.type, request.data);
    UserInfoMe& me = call.player.me;
    // Tested on the number before it falls, so the last speaker can still be spent. It comes
    // before Say, so that no unpaid line is added.
    if (costsSpeaker && me.speaker-- <= 0) throw Refusal{Error::NOT_ENOUGH_SPEAKER_ERROR};
    const int64_t id = Say(call, {.channelId = request.channelId,
                                  .userId = me.userId,
                                  .profile = DescribePlayer<UserProfile>(me),
                                  .type = request.type,
                                  .data = request.data,
                                  .requestId = request.requestId});
    // Works on a copy in order of posting: with 50 remembered, the oldest goes and the new one
    // takes the last place.
    Json::Object latest = posted.Members();
    if (latest.size() >= REMEMBERED) latest.erase(latest.begin());
    // An empty id isn't remembered, or every later line without one would pass for a repeat of
    // this.
    if (!request.contextId.empty()) latest.emplace_back(request.contextId, id);
    posted = std::move(latest);
    return id;
}

void PostLine(Call& call, const ChatPostMessageRequestV1& request, ChatPostMessageResponse& answer) {
    answer.messageId = PostOnce(call, request, false);
}

void PostToAll(Call& call, const GlobalChatPostMessageRequestV1& request, GlobalChatPostMessageResponse& answer) {
    // Before the posting, so that the first line of a new day can use that day's speakers. The
    // answer below is read after it and shows what is left.
    RefillSpeakers(call);
    answer.messageId = PostOnce(call, request, true);
    answer.speaker = call.player.me.speaker;
    answer.lastSpeakerRefillTimestamp = call.player.me.lastSpeakerRefillTimestamp;
}

void SellSpeakers(Call& call, const GemBuySpeakerRequest& request, GemBuySpeakerResponse&) {
    const Speaker sale = *GetChatOffer(call).values->misc->SPEAKER;
    const int count = request.speaker;
    // With sales from 10 to 100 in steps of 10, 30 passes and 35 doesn't. The division for the
    // price thus leaves no remainder: at 2 gems a step, 30 speakers cost 6.
    if (count < sale.MIN_SALES_COUNT || count > sale.MAX_SALES_COUNT || count % sale.SALES_COUNT_INTERVAL != 0)
        throw Refusal{Error::INVALID_SPEAKER_SALES_COUNT_ERROR};
    SpendGems(call, count / sale.SALES_COUNT_INTERVAL * sale.GEM_VALUE_FOR_SALES_COUNT_INTERVAL);
    call.player.me.speaker += count;
}

Engine::List<std::string> SetMuted(Call& call, const std::string& userId, bool isMuted) {
    Engine::List<std::string> muted;
    // The user is left out first and added at the end if muted, so muting him twice still lists
    // him once.
    for (const std::string& each : Muted(call))
        if (each != userId) muted.push_back(each);
    if (isMuted) muted.push_back(userId);
    return Muted(call) = muted;
}

void MuteInChat(Call& call, const ChatMuteRequest& request, ChatMuteResponse& answer) {
    answer.muteUserIdList = SetMuted(call, request.targetUserId, request.mute);
}

void ReportLine(Call& call, const ChatReportRequestV1& request, ChatReportResponse& answer) {
    // A report has the effect of muting its target for this player, and the answer carries the new
    // list.
    answer.muteUserIdList = SetMuted(call, request.targetUserId, true);
}

const Feature CHAT{{"/v0/chat/subscribe", JoinChannel},
                   {"/v0/chat/unsubscribe", LeaveChannel},
                   {"/v0/chat/recent", TellRecent},
                   {"/v0/system/poll", PollChat},
                   {"/v0/chat/subscriber/list", ListPeople},
                   {"/v1/chat/post_message", PostLine},
                   {"/v1/chat/global/post_message", PostToAll},
                   {"/v0/gem/buy/speaker", SellSpeakers},
                   {"/v0/chat/mute", MuteInChat},
                   {"/v1/chat/report", ReportLine},
                   {OpenChat},
                   {NameRoomChannel<RoomEnterResponseV4>},
                   {NameRoomChannel<RoomMetaInfoResponse>}};

}

MessageList<ChatPoll>& GetChatLines(Call& call, const std::string& channelId) {
    // A reference into the player's data, so lines added through it are kept. MakeChatPast relies
    // on that too.
    return call.player.Kept<ChatPollResponse>("chat/lines/" + channelId).dataList;
}

int64_t Say(Call& call, ChatPoll line) {
    // Keeps ids rising when two lines fall into one millisecond or the clock is set back: after
    // 5000, a line at 5000 gets 5001, while one at 9000 gets 9000.
    line.id = LastChatId(call) = std::max(call.now, LastChatId(call) + 1);
    MessageList<ChatPoll>& lines = GetChatLines(call, line.channelId);
    MessageList<ChatPoll> kept;
    // Leaves room for the new line: of 300 lines the oldest is dropped, and 299 and the new one
    // make 300 again. A shorter list is kept whole.
    for (size_t i = lines.size() - std::min(lines.size(), LINES_KEPT - 1); i < lines.size(); ++i)
        kept.push_back(lines[i]);
    kept.push_back(line);
    lines = kept;
    return line.id;
}

}

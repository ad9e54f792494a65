/*
 * Wraps a poll of the chat with what the screen needs: its words, the sender's name and the
 * template of its balloon. CHAT_KINDS is the one place that ties a type to its data and its
 * balloon, and both GetChatType and GetAssetName go through it. The kind is found by the data that
 * the poll carries, not by its type field, which ApplyData derives from the data.
 */
#include "club/chat/messenger/ChatMessageData.h"

#include "analytics/BiEventUtils.h"
#include "core/text/PlayerText.h"
#include "core/text/StringTableUtils.h"
#include "core/text/StringUtility.h"
#include "state/PlayerRecord.h"

namespace Korvane::Chat {

using namespace ClientModels;

namespace {

// A new kind of line needs a row here; without one it gets the type UNKNOWN and the system
// balloon.
struct ChatKind {
    ChatType type;
    const MessageTable* data;
    std::string_view balloon;
    bool isNotice = false;  // of a club's competition: it has one look, whoever has caused it
};
const ChatKind CHAT_KINDS[] = {
    {ChatType::MESSAGE, &ChatDataMessage::TABLE, "Message"},
    {ChatType::INSTANT, &ChatDataInstant::TABLE, "Message"},
    {ChatType::EMOJI, &ChatDataEmoji::TABLE, "Emoticon"},
    {ChatType::CLUB_PR, &ChatDataClubPr::TABLE, "Club"},
    {ChatType::IMAGE, &ChatDataImage::TABLE, "Image"},
    {ChatType::BOSS_RAIDERS_BOSS_KILL, &ChatDataDidaRuvevozBossKill::TABLE, "Boss Kill", true},
    {ChatType::BOSS_RAIDERS_RANKING_UP, &ChatDataDidaRuvevozRankingUp::TABLE, "Boss Ranking Up", true},
    {ChatType::BOSS_RAIDERS_LEADING_ATTACKER, &ChatDataDidaRuvevozLeadingAttacker::TABLE, "Boss Leaders Up", true},
    {ChatType::CLUB_ARENA_CLUB_RANKING_UP, &ChatDataClubArenaClubRankingUp::TABLE, "Club Ranking Up", true},
    {ChatType::CLUB_ARENA_LEADING_CLUB_MEMBER, &ChatDataClubArenaLeadingClubMember::TABLE, "Club Leaders Up", true},
};

const ChatKind* FindChatKind(const ChatPoll& chatPoll) {
    // Compares the addresses of the message tables, which identify the class of the data.
    const auto found = std::ranges::find(CHAT_KINDS, chatPoll.data.GetTable(), &ChatKind::data);
    return found == std::end(CHAT_KINDS) ? nullptr : found;
}

}

// isMe has to read chatPoll, as poll has been moved from by then. For this chatPoll must be
// declared before isMe in the class.
ChatMessageData::ChatMessageData(ChatPoll poll)
    : chatPoll(std::move(poll)),
      contextID(BiEventUtils::GenerateContextID()),
      isMe(chatPoll.userId == BlackboardQueryUtils::GetMyUserId()) {}

const std::string& ChatMessageData::GetMessage() {
    // Worked out at the first call and kept, so that filtering isn't repeated with every refresh.
    // A change to the poll after that doesn't show here.
    if (!filterMessage) {
        const std::string words = ChatPollExtension::GetString(chatPoll);
        // Only typed words go through the filter; ready-made phrases come from the string table.
        filterMessage = chatPoll.type == ChatType::MESSAGE ? StringTable::BadWordFilter(AsLetters(words)) : words;
    }
    return *filterMessage;
}

std::string ChatMessageData::GetSenderName(std::string_view ofNobody) const {
    return AsLetters(chatPoll.profile ? chatPoll.profile->name : ofNobody);
}

std::string ChatMessageData::GetAssetName(bool isFirstOfUser) const {
    const ChatKind* const kind = FindChatKind(chatPoll);
    // Lines of the system share this template with those whose data isn't in the table.
    if (isSystem || !kind) return "Text Balloon System";
    if (kind->isNotice) return fmt::format("Text Balloon Meta {}", kind->balloon);
    // Another player's first emoticon gives "Text Balloon Other Emoticon First", the player's own
    // next message "Text Balloon Me Message". A notice has neither part, as in "Text Balloon Meta
    // Boss Kill".
    return fmt::format("Text Balloon {} {}{}", isMe ? "Me" : "Other", kind->balloon, isFirstOfUser ? " First" : "");
}

ChatType ChatPollExtension::GetChatType(const ChatPoll& chatPoll) {
    if (const ChatKind* const kind = FindChatKind(chatPoll)) return kind->type;
    // A poll without data is simply UNKNOWN; the warning is for data that no row of the table
    // matches.
    if (chatPoll.data) Log::Warning("Unknown ChatType: {}", chatPoll.data.GetTable()->name);
    return ChatType::UNKNOWN;
}

std::string ChatPollExtension::GetString(const ChatPoll& chatPoll) {
    // Typed words come back unfiltered, ready-made ones as their text, and data of another kind as
    // an empty string.
    if (const auto* const typed = chatPoll.data.As<ChatDataMessage>()) return typed->message;
    const auto* const readyMade = chatPoll.data.As<ChatDataInstant>();
    return readyMade ? ConvertString(readyMade->instant) : "";
}

std::string ChatPollExtension::ConvertString(InstantChat instantChat) {
    // ReplaceAll changes key in place and tells whether it found something. The condition runs
    // first, so GetGlobalText gets the changed key.
    std::string key = Value(instantChat).Text();
    // A newer client may know phrases that this one doesn't.
    return StringUtility::ReplaceAll(key, "INSTANT", "CONTENT") ? StringTableUtils::GetGlobalText(key) : "";
}

void ChatPollExtension::ApplyData(ChatPoll& chatPoll, AnyMessage data) {
    // The data goes in first, because the type is derived from it. Setting it this way keeps the
    // two in agreement.
    chatPoll.data = std::move(data);
    chatPoll.type = GetChatType(chatPoll);
}

}

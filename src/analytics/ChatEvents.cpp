/*
 * Reports what happens around the chat. A click on a chat button makes a context id that is kept
 * here, and ChatEnter sends it with the room, which links the two steps. Events inside a room go
 * through SendInRoom, which puts the columns of the room in front of their own.
 */
#include "analytics/BiEventUtils.h"
#include "net/MessageText.h"
#include "state/PlayerRecord.h"
#include "wire/messages/Social.h"

namespace Korvane::BiEventUtils {

namespace {

std::string chatEnterContextId;  // from the press on the button to the room that it opens

// The speaker count is read at the moment of sending, so it tells what is left then. A room
// without a language sends null for it.
void SendInRoom(const std::string& eventName, const ChatRoom& room, const Columns& more) {
    Columns dict{{"chat_type", room.chatType},
                 {"language", NullIfEmpty(room.language)},
                 {"chat_room_id", room.channelId},
                 {"remain_speaker_count", BlackboardQueryUtils::GetGlobalChatSpeakerCount()}};
    Append(dict, more);
    SendAE(eventName, dict);
}

}

void ClickChatButton(const std::string& place) {
    // Each click replaces the id of the one before, so a room entered afterwards is tied to the
    // latest click.
    chatEnterContextId = GenerateContextID();
    SendAE("client_click_chat", {{"type", place}});
}

// Returns a reference to the kept string. Whoever holds on to it sees the id change with the next
// click; a copy keeps the old one.
const std::string& GetChatEnterContextID() { return chatEnterContextId; }

void ChatEnter(const ChatRoom& room) {
    // Without an earlier click the id is still empty and goes out as null.
    SendInRoom("client_chat_enter", room,
               {{"target_user_id", Value()}, {"context_id", NullIfEmpty(chatEnterContextId)}});
}

void SendChat(const ChatRoom& room, const ClientModels::ChatPoll& poll, const std::string& contextId,
              bool isSpeakerUsed, bool isSuccess) {
    SendInRoom("client_chat", room,
               {{"is_speaker_used_chat", isSpeakerUsed},
                {"message", GetText(poll.data)},
                {"target_user_id", Value()},
                {"context_id", contextId},
                {"chat_message_type", LowerName(poll.type)},
                {"status", isSuccess ? "SUCCESS" : "FAIL"}});
}

void SendSystemChat(const ChatRoom& room, const ClientModels::ChatPoll& poll, const std::string& contextId,
                    const std::string& name, const std::string& text) {
    SendInRoom("client_system_chat", room,
               {{"is_speaker_used_chat", false},
                {"message", text.empty() ? GetText(poll.data) : text},
                {"context_id", contextId},
                {"chat_message_type", Value(poll.type).Text()},
                {"name", name}});
}

void ClickReportInformation() { SendAE("client_click_chat_report_information"); }

}

/*
 * Decides which channel stands for each channel type and keeps the messenger's subscriptions in
 * step. A login, a change of club, a VIP chat event or a choice of global channel leads to Follow,
 * which compares the wanted id with the one in connectChannels and moves over if they differ. In
 * the other direction, lines that the messenger announces are matched to a type through the same
 * map, counted as unread if they are new, and passed on to the listeners. The global channel list
 * has to be read before the global channel is followed.
 */
#include "club/chat/messenger/ChatMetaManager.h"

#include "analytics/BiEventUtils.h"
#include "club/chat/messenger/ChatNotice.h"
#include "core/text/StringUtility.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/Screens.h"
#include "state/social/Chat.h"
#include "state/social/IgnoredUsers.h"

namespace Korvane::Chat {

using namespace BlackboardQueryUtils;

namespace {

constexpr StateValue<int64_t> CLUB_OF_ME{"/me/clubId"};

// Takes the listener off before adding it, so that a further login doesn't make it hear a change
// twice. Does nothing if the variable isn't there.
template <class T>
void ListenOnce(std::string_view path, const Callback<void(Variable&)>& listener) {
    if (Variable* const variable = BlackboardUtils::FindVariable<T>(path).Get()) {
        variable->Unlisten(listener);
        variable->Listen(listener);
    }
}

std::string AsPlainLine(const std::string& text) {
    return StringUtility::RemoveTrimAndNewline(StringUtility::UnFormatColorTags(text));
}

}

ChatMetaManager::ChatMetaManager() {
    // One handler serves both events, because GetChannelID looks up for itself whether the chat is
    // available.
    const auto followHost = [this](const EventData&) { Follow(ChannelType::VIP_DM); };
    Listen("OnSystemEvent", {{"FinishedLogin", [this](const EventData&) { OnFinishedLogin(); }},
                             {"SystemReset", [this](const EventData&) { Clear(); }}});
    Listen("OnMetaUIEvent", {{"OnActiveVipDMChat", followHost}, {"OnInactiveVipDMChat", followHost}});
}

// Channels hold plain pointers to their subscribers, so this object has to leave them before it
// goes. The messenger may already be gone.
void ChatMetaManager::OnDestroy() {
    if (const auto& messenger = ChatMessenger::Instance()) messenger->UnsubscribeAll(*this);
}

void ChatMetaManager::OnFinishedLogin() {
    ReadGlobalChannels();
    for (const ChannelType type : {ChannelType::Global, ChannelType::Club, ChannelType::VIP_DM}) Follow(type);
    ListenOnce<int64_t>(CLUB_OF_ME.path, Bind(this, &ChatMetaManager::OnClubChanged));
    ListenOnce<bool>(IsIngame.path, Bind(this, &ChatMetaManager::OnInGameChanged));
}

void ChatMetaManager::ReadGlobalChannels() {
    globalChannelInfos.clear();
    globalChannelIndex = 0;
    const std::string defaultID = StateValue<std::string>{"/globalChatChannelId"}();
    for (Blackboard* const info : StateValue<BlackboardList>{"/globalChatInfoList"}()) {
        const auto channelID = ReadValue<std::string>(info, "channelId");
        // The size before the entry is added is the index that it will get: a default in third
        // place finds two entries and gives 2. Without a match the first channel stays chosen.
        if (channelID == defaultID) globalChannelIndex = static_cast<int>(globalChannelInfos.size());
        globalChannelInfos.push_back(
            {.channelId = channelID, .channelName = ReadValue<std::string>(info, "channelName")});
    }
    // With an empty list the default channel still works, though without a name.
    if (globalChannelInfos.empty() && !defaultID.empty()) globalChannelInfos.push_back({.channelId = defaultID});
}

// Doesn't unsubscribe, since the messenger forgets its channels on the same event. Emptying
// connectChannels makes the next login join anew, even where the ids are the same.
void ChatMetaManager::Clear() {
    globalChannelInfos.clear();
    globalChannelIndex = 0;
    switching.Stop();
    connectChannels.clear();
    unreadMessageCounts.clear();
    screenMemory = {};
}

void ChatMetaManager::Follow(ChannelType channelType) {
    const std::string channelID = GetChannelID(channelType);
    // The new id is stored before subscribing, because an already connected channel calls back
    // during Subscribe.
    const std::string before = std::exchange(connectChannels[channelType], channelID);
    if (before == channelID) return;
    ChatMessenger& messenger = *ChatMessenger::Instance();
    // An empty id finds no channel, so the first Follow of a type passes through both calls
    // without effect. Unsubscribing first keeps this object from hearing the farewell of the old
    // channel.
    messenger.Unsubscribe(before, *this);
    messenger.DisconnectChannel(before);
    if (!channelID.empty()) messenger.Subscribe(channelID, *this);
    // The unread count belonged to the channel before: going from club:12 to club:15 starts again
    // at none.
    ConfirmReadMessage(channelType);
}

// Listeners are told after the move, so they find the unread count already cleared.
void ChatMetaManager::OnClubChanged(Variable&) {
    Follow(ChannelType::Club);
    for (IChatMetaListener* const listener : std::vector(listeners)) listener->OnClubChanged();
}

// An index out of range is ignored. Choosing the current channel again joins nothing, but
// listeners are still told.
void ChatMetaManager::ChangeGlobalChannel(int globalIndex) {
    if (globalIndex < 0 || globalIndex >= std::ssize(globalChannelInfos)) return;
    globalChannelIndex = globalIndex;
    Follow(ChannelType::Global);
    switching = TellWhenGlobalIsConnected();
}

// Looks up the id anew in each frame, so if the choice changes during the wait, it waits for the
// latest one. Clear stops it.
Routine ChatMetaManager::TellWhenGlobalIsConnected() {
    while (!ChatMessenger::Instance()->IsConnected(GetChannelID(ChannelType::Global))) co_await NextFrame();
    for (IChatMetaListener* const listener : std::vector(listeners)) listener->OnGlobalChannelChanged();
}

// The global chat counts as valid even while no channel id is known for it.
bool ChatMetaManager::IsValidate(ChannelType channelType) const {
    return channelType == ChannelType::Global || !GetChannelID(channelType).empty();
}

bool ChatMetaManager::IsHideChannel(ChannelType channelType) const {
    if (channelType == ChannelType::VIP_DM) return !IsVipDMChatAvailable();
    return channelType == ChannelType::Game && StateValue<bool>{"/hideSeatUi"}();
}

// An empty id means that there is nothing to join for the type at present, and Follow then just
// leaves the old channel.
std::string ChatMetaManager::GetChannelID(ChannelType channelType) const {
    switch (channelType) {
    // The index needs no check here: it is set to 0 with an emptied list, taken from the list's
    // own entries, or checked in ChangeGlobalChannel.
    case ChannelType::Global: return globalChannelInfos.empty() ? "" : globalChannelInfos[globalChannelIndex].channelId;
    // Club 12 gives "club:12", while 0 stands for no club.
    case ChannelType::Club: return CLUB_OF_ME() == 0 ? "" : fmt::format("club:{}", CLUB_OF_ME());
    case ChannelType::Game: return IsIngame() ? StateValue<std::string>{"./room/roomChatChannelId"}() : "";
    case ChannelType::VIP_DM: return IsVipDMChatAvailable() ? GetVipDMChatChannelId() : "";
    default: return "";
    }
}

// Searches what was joined and not what GetChannelID would give now, so a line from a channel that
// has been left gives None.
ChannelType ChatMetaManager::GetChannelType(const std::string& channelID) const {
    for (const auto& [type, joined] : connectChannels)
        if (joined == channelID) return type;
    return ChannelType::None;
}

std::string ChatMetaManager::GetGlobalChannelName() const {
    return globalChannelInfos.empty() ? "" : globalChannelInfos[globalChannelIndex].channelName;
}

BiEventUtils::ChatRoom ChatMetaManager::DescribeRoom(ChannelType channelType) const {
    return {BiEventUtils::LowerName(channelType), channelType == ChannelType::Global ? GetGlobalChannelName() : "",
            GetChannelID(channelType)};
}

int ChatMetaManager::GetUnreadMessageCount(ChannelType channelType) const {
    const auto found = unreadMessageCounts.find(channelType);
    return found == unreadMessageCounts.end() ? 0 : found->second;
}

void ChatMetaManager::ConfirmReadMessage(ChannelType channelType) {
    unreadMessageCounts.erase(channelType);
    unreadMessageCallback();
}

void ChatMetaManager::PassOn(auto hook, const std::string& channelID, const ChatLines& lines) const {
    const ChannelType type = GetChannelType(channelID);
    if (type == ChannelType::None) return;
    for (IChatMetaListener* const listener : std::vector(listeners)) (listener->*hook)(type, channelID, lines);
}

void ChatMetaManager::OnAddChatMessages(const std::string& channelID, const ChatLines& added) {
    const ChannelType type = GetChannelType(channelID);
    // Counted before the lines are passed on: if a listener confirms them as read while handling
    // them, the count stays cleared, whereas counting afterwards would bring it back.
    CountUnread(type, added);
    PassOn(&IChatMetaListener::OnAddChatMessages, channelID, added);
    ReportNotices(type, added);
}

// These are fetched history, so they neither raise the unread count nor report notices.
void ChatMetaManager::OnAddRecentChatMessages(const std::string& channelID, const ChatLines& added) {
    PassOn(&IChatMetaListener::OnAddRecentChatMessages, channelID, added);
}

void ChatMetaManager::OnRemoveRequestChatMessages(const std::string& channelID, const ChatLines& removed) {
    PassOn(&IChatMetaListener::OnRemoveRequestChatMessages, channelID, removed);
}

void ChatMetaManager::CountUnread(ChannelType channelType, const ChatLines& added) {
    // The option counts as on if it isn't set. When it is off, the global count stays as it is and
    // the callback isn't called.
    if (channelType == ChannelType::Global && !StateValue<bool>{"/userOptions/globalChat", true}()) return;
    // The condition adds 1 or 0: of three lines, one the player's own and one from an ignored
    // user, one is counted.
    for (const ChatLine& line : added)
        unreadMessageCounts[channelType] += !line->isMe && !IsIgnoreUserID(line->chatPoll.userId);
    unreadMessageCallback();
}

void ChatMetaManager::ReportNotices(ChannelType channelType, const ChatLines& added) const {
    for (const ChatLine& line : added) {
        const auto notice = ChatNotice::Of(line->chatPoll);
        if (!notice) continue;
        // A notice without a title is reported under the id of the user who sent the line.
        const std::string& name = notice->title.empty() ? line->chatPoll.userId : notice->title;
        BiEventUtils::SendSystemChat(DescribeRoom(channelType), line->chatPoll, line->contextID, AsPlainLine(name),
                                     AsPlainLine(notice->text));
    }
}

DESCRIBE(ChatMetaManager, ChannelBehaviour, FIELDS(emoticonList))

}

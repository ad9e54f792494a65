/*
 * Runs the chat's screen: it chooses the channel, fills the list and sends what the player enters.
 * A change of channel empties the screen, waits for the connection and then shows the lines; until
 * then shownChannelID is empty, which blocks sending. Lines from others come in through the
 * listener methods, while his own are put into the list at once by Post and moved by OnPosted if
 * they fail. While a touch keyboard is open, only the newest line is shown, and most methods have
 * a branch for that.
 */
#include "club/chat/screen/ChattingController.h"

#include "analytics/BiEventUtils.h"
#include "app/popup/CommonPopups.h"
#include "club/chat/screen/ChattingArea.h"
#include "club/chat/screen/ChattingProfileArea.h"
#include "core/events/MessageDispatcher.h"
#include "core/text/StringTableUtils.h"
#include "engine/app/Input.h"
#include "state/PlayerRecord.h"

namespace Korvane::Chat {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

// Null if the popup couldn't be opened.
ChattingController* ChattingController::Open(SceneObject* caller) {
    SceneObject* const screen = MetaPopupUtils::OpenPopup("Chatting Scene", caller);
    return screen ? screen->Get<ChattingController>() : nullptr;
}

void ChattingController::SetUp() {
    chattingArea = Find("Chatting Area").Get<ChattingArea>();
    profileArea = Find("Profile Area").Get<ChattingProfileArea>();
    // The widgets and both areas have to be ready before ChangeChannelType below, which empties
    // the areas and calls every widget.
    for (ChatWidget* const widget : sceneObject->GetAllBelow<ChatWidget>(true)) widget->InitProperty();
    OnClick("Background Button", &ChattingController::Close);
    OnClick("Button Report Info", &ChattingController::PopupInfo);
    OnMetaEvent("OnBlockedUserChanged", &ChattingController::Refresh);
    OnEvent(EventSender::ON_CALLEE_CALLBACK, &ChattingController::Refresh);  // a profile may have muted someone
    OnMetaEvent("OnActiveVipDMChat", &ChattingController::UpdateWidgets);
    OnMetaEvent("OnInactiveVipDMChat", &ChattingController::TellEndOfVipChat);

    ChatMetaManager& manager = *ChatMetaManager::Instance();
    manager.AddListener(*this);
    const ChannelType last = manager.screenMemory.lastChannelType;
    // The channel of the last visit may be gone by now, for example after he has left his club.
    ChangeChannelType(manager.IsValidate(last) ? last : ChannelType::Global);
    MessageDispatcher::Dispatch("OnMetaUIEvent", {"OnChatToggle", 0, true});
}

void ChattingController::OnClose() {
    ChatMetaManager::Instance()->RemoveListener(*this);
    MessageDispatcher::Dispatch("OnMetaUIEvent", {"OnChatToggle", 0, false});
}

void ChattingController::OnDestroy() {
    PopupView::OnDestroy();
    // Covers a screen that is destroyed without being closed; removing it twice does no harm. The
    // manager may already be gone at this point.
    if (const auto& manager = ChatMetaManager::Instance()) manager->RemoveListener(*this);
}

void ChattingController::ChangeChannelType(ChannelType channelType) {
    ChatMetaManager& manager = *ChatMetaManager::Instance();
    // A channel that he doesn't have leaves the screen as it is.
    if (!manager.IsValidate(channelType)) return;
    manager.screenMemory.lastChannelType = currentChannelType = channelType;
    changing = ChangeChannelTypeAsync();
}

void ChattingController::ChangeGlobalChannel(int globalIndex) {
    // The manager has to switch first, so that the change below looks up the id of the new
    // language's channel.
    ChatMetaManager::Instance()->ChangeGlobalChannel(globalIndex);
    ChangeChannelType(ChannelType::Global);
}

// The id is asked for again in each frame, so if the player's channel of this type is replaced
// during the wait, the loop goes on with the new one.
Routine ChattingController::ChangeChannelTypeAsync() {
    // From here until ShowChannel, Send refuses and Refresh leaves the list alone, so nothing gets
    // into a channel that isn't shown yet.
    shownChannelID.clear();
    chattingArea->ScrollToLastAndRefresh({});
    profileArea->Clear();
    UpdateWidgets();
    SetLoadingSpinner(true);
    while (!ChatMessenger::Instance()->IsConnected(GetCurrentChannelID())) co_await NextFrame();
    SetLoadingSpinner(false);
    ShowChannel();
}

void ChattingController::UpdateWidgets() {
    for (ChatWidget* const widget : sceneObject->GetAllBelow<ChatWidget>(true))
        widget->OnChannelChanged(currentChannelType);
}

void ChattingController::ShowChannel() {
    ChatMetaManager& manager = *ChatMetaManager::Instance();
    ChatMessenger& messenger = *ChatMessenger::Instance();
    shownChannelID = GetCurrentChannelID();
    BiEventUtils::ChatEnter(manager.DescribeRoom(currentChannelType));
    profileArea->UpdateProfilesAsync(currentChannelType, shownChannelID);

    // The type is tested first, so a visit to another channel doesn't use up the welcome. The
    // exchange then lets it through once, and the manager remembers that beyond this screen.
    if (currentChannelType == ChannelType::Global && !std::exchange(manager.screenMemory.hasWelcomed, true))
        messenger.MakeWelcomChatMessageData(shownChannelID);
    // Trims a long channel well below the limit, so that it isn't due again at once. With a
    // maxDataCount of 200 and a refreshDataCount of 50, 230 lines lose 180 and keep 50. It comes
    // before the lines are fetched, or the list would still show the removed ones.
    if (const auto count = std::ssize(messenger.GetChatDataList(shownChannelID)); count > maxDataCount)
        messenger.GetChatMessengerChannel(shownChannelID)->OnRemoveChatPolls(count - refreshDataCount);
    ReceiveCurrentChatDataList();
    manager.ConfirmReadMessage(currentChannelType);
}

void ChattingController::ReceiveCurrentChatDataList() {
    ChatLines lines = ChatMessenger::Instance()->GetChatDataList(shownChannelID);
    // Keeps only the newest line while the touch keyboard is open. An empty channel has no back()
    // and is left as it is.
    if (isTouchKeyboarding && !lines.empty()) lines = {lines.back()};
    chattingArea->ScrollToLastAndRefresh(std::move(lines));
}

void ChattingController::Refresh() {
    // While a channel is still loading there is nothing to replace, as ShowChannel will fetch its
    // lines afresh.
    if (isTouchKeyboarding) ReceiveCurrentChatDataList();
    else if (!shownChannelID.empty())
        chattingArea->ShowOthers(ChatMessenger::Instance()->GetChatDataList(shownChannelID));
    profileArea->RefreshUserProfiles();
}

Routine ChattingController::RequestRecentAsync() {
    // A copy, because shownChannelID may change during the wait. If it does, the spinner belongs
    // to the other channel and isn't touched here.
    const std::string channelID = shownChannelID;
    ChatMessengerChannel* const channel = ChatMessenger::Instance()->GetChatMessengerChannel(channelID);
    if (!channel || isTouchKeyboarding) co_return;
    SetLoadingSpinner(true);
    // Asks for lines older than the first one held. They don't come back here but through
    // OnAddRecentChatMessages.
    channel->RequestRecent(channel->GetFirstReceivedChatPollID());
    while (IsShown(channelID) && !ChatMessenger::Instance()->IsConnected(channelID)) co_await NextFrame();
    if (IsShown(channelID)) SetLoadingSpinner(false);
}

Routine ChattingController::SetTouchKeyboarding() {
    // Selecting the field again while the keyboard is open must not start a second loop.
    if (std::exchange(isTouchKeyboarding, true)) co_return;
    ReceiveCurrentChatDataList();
    // Waits before it looks for the first time, so a keyboard that is only just being asked for
    // isn't taken for a closed one.
    do co_await RealSeconds(0.1f);
    while (Input::IsTextWanted());
    // Has to be reset before the lines are fetched, or only the newest would show again.
    isTouchKeyboarding = false;
    ReceiveCurrentChatDataList();
}

// Of the send methods only this one takes free text, so only it filters words. False tells the
// input field to keep what he has typed.
bool ChattingController::SendChatMessage(const std::string& message) {
    return Send(ChatDataMessage{.message = StringTable::BadWordFilter(message)});
}

bool ChattingController::SendChatMessageEmoji(EmojiChat emojiChat) { return Send(ChatDataEmoji{.emoji = emojiChat}); }

bool ChattingController::SendChatMessageInstant(InstantChat instantChat) {
    return Send(ChatDataInstant{.instant = instantChat});
}

bool ChattingController::SendChatMessageClubPr() {
    return Send(ChatDataClubPr{.clubId = GetMyClubId(),
                               .clubName = Read<std::string>("/clubInfo/name", ""),
                               .clubSymbol = Read<std::string>("/clubInfo/symbol", "")});
}

bool ChattingController::SendChatMessageImage(const std::string& base64Image) {
    return Send(ChatDataImage{.screenshot = base64Image});
}

bool ChattingController::IsSpeakerEnough() {
    // Only the global channel costs a speaker. Without one the shop's popup opens and the line
    // isn't sent.
    if (currentChannelType != ChannelType::Global || GetGlobalChatSpeakerCount() > 0) return true;
    OpenPopup("Popup Buy Global Chat Scene");
    return false;
}

// The order matters: the line is made before the speaker is spent, so a line that can't be made
// costs nothing. True means that it is on its way, not that it has arrived.
bool ChattingController::Send(AnyMessage data) {
    if (shownChannelID.empty() || !IsSpeakerEnough()) return false;
    const ChatLine chatData = ChatMessenger::Instance()->MakeChatMessageData(shownChannelID, std::move(data));
    if (!chatData) {
        Log::Error("ChattingController.SendChatMessage failure. reqChatData is invalid.");
        return false;
    }
    // Anything but typed text starts the rest of the ready-made buttons, pictures and the club's
    // advertisement included. The time goes along as a float, as the timer reads it.
    if (chatData->chatPoll.type != ChatType::MESSAGE) {
        const auto now = static_cast<float>(World::Current().clock.realTime);
        MessageDispatcher::Dispatch("OnMetaUIEvent", {"OnPostChatMessage", 0, now});
    }
    if (currentChannelType == ChannelType::Global) SpendGlobalChatSpeaker(1);
    Post(chatData);
    return true;
}

// It has had its speaker.
void ChattingController::ResendChatPoll(ChatLine chatData) {
    if (!chatData->HasFailed()) return;
    // Taken out first, since Post puts it in again and it would otherwise stand there twice. The
    // parameter is a copy, so it outlives the list's own entry.
    chattingArea->RemoveItem(chatData);
    ChatMessenger::Instance()->ResendChatMessageData(*chatData);
    Post(chatData);
}

void ChattingController::RemoveChatPoll(ChatLine chatData) {
    if (auto* const channel = ChatMessenger::Instance()->GetChatMessengerChannel(shownChannelID))
        channel->RemoveLocalCopy(chatData);
    chattingArea->RemoveItem(chatData);
}

void ChattingController::Post(const ChatLine& chatData) {
    const bool isGlobal = currentChannelType == ChannelType::Global;
    // The channel and its room are captured now, as the player may be elsewhere when the answer
    // comes. The screen itself isn't captured; the callback looks for those that exist then.
    const auto onEnd = [chatData, isGlobal, room = ChatMetaManager::Instance()->DescribeRoom(currentChannelType)] {
        BiEventUtils::SendChat(room, chatData->chatPoll, chatData->contextID, isGlobal, chatData->isSuccess);
        // The screen may have been closed and opened anew meanwhile.
        for (const auto& screen : World::Current().FindAll<ChattingController>()) screen->OnPosted(chatData);
    };
    if (isGlobal) ChatMessenger::Instance()->SendChatMessageInGlobal(chatData, onEnd);
    else ChatMessenger::Instance()->SendChatMessage(chatData, onEnd);
    // With the touch keyboard open, his own line takes the place of the single one shown.
    if (isTouchKeyboarding) chattingArea->ScrollToLastAndRefresh({chatData});
    else chattingArea->InsertMyChatItem(chatData);
}

// If only the answer was lost, the server's copy may have taken its place already.
void ChattingController::OnPosted(const ChatLine& chatData) {
    // Putting it in again moves a failed line to the end, where ComesBefore wants it. RemoveItem
    // also serves as the test: a screen that shows another channel doesn't have the line and so
    // doesn't get it. A screen that isn't set up yet has no area.
    if (chatData->HasFailed() && chattingArea && chattingArea->RemoveItem(chatData))
        chattingArea->InsertMyChatItem(chatData);
}

void ChattingController::OnAddChatMessages(ChannelType, const std::string& channelID, const ChatLines& added) {
    if (!IsShown(channelID)) return;
    if (isTouchKeyboarding) ReceiveCurrentChatDataList();
    else chattingArea->InsertPollChat(added);
    // He sees the lines as they come in, so they must not stay in the unread count.
    ChatMetaManager::Instance()->ConfirmReadMessage(currentChannelType);
}

void ChattingController::OnAddRecentChatMessages(ChannelType, const std::string& channelID, const ChatLines&) {
    if (IsShown(channelID) && !isTouchKeyboarding)
        chattingArea->ScrollToFirstAndRefresh(ChatMessenger::Instance()->GetChatDataList(channelID));
}

void ChattingController::OnRemoveRequestChatMessages(ChannelType, const std::string& channelID,
                                                     const ChatLines& removed) {
    if (!IsShown(channelID)) return;
    for (const ChatLine& line : removed) chattingArea->RemoveItem(line);
}

void ChattingController::OnClubChanged() {
    // The club's channel that was on the screen is no longer his, so he is taken to the global
    // one. Elsewhere only the tabs and buttons need to follow.
    if (currentChannelType == ChannelType::Club) ChangeChannelType(ChannelType::Global);
    else UpdateWidgets();
}

void ChattingController::PopupInfo() {
    BiEventUtils::ClickReportInformation();
    MetaPopupUtils::OpenCommonInformationPopupCoroutine(
        sceneObject, {1, "Chatting Report Information", "CHATTING_REPORT_INFORMATION_TEXT"})
        .Start(this);
}

Routine ChattingController::TellEndOfVipChat() {
    // Waits for the message to end, so the screen doesn't close underneath it.
    co_await ShowMessage(StringTableUtils::GetGlobalText("POPUP_VIP_DM_CHAT_ENDED_TEXT"));
    Close();
}

DESCRIBE(ChattingController, PopupView, FIELDS(maxDataCount, refreshDataCount))
DESCRIBE(ChatWidget, View)

}

/*
 * Fills the parts that balloons have in common and leaves the rest to RefreshContent of the
 * derived kind. SetUp connects the buttons once, while Refresh gives the row its line, so the
 * handlers act on whichever line chatData holds at the click. Sending again and removing are
 * passed on to the screen.
 */
#include "club/chat/balloons/TextBalloonBase.h"

#include "club/chat/screen/ChattingProfileArea.h"
#include "views/Profiles.h"

namespace Korvane::Chat {

void TextBalloonBase::SetUp() {
    if (usingProfile) OnClick("Profile Area", &TextBalloonBase::ClickProfile);
    Optional("Retry/Button Resend").OnClick(Act<>([this] { Owner().ResendChatPoll(chatData); }));
    Optional("Retry/Button Delete").OnClick(Act<>([this] { Owner().RemoveChatPoll(chatData); }));
}

void TextBalloonBase::Refresh(const ChatLine& data) {
    // Comes first, because UpdateProfile and RefreshContent read the line from here.
    chatData = data;
    Optional("Retry").SetActive(data->HasFailed());
    SetActive("Message Start Date", data->showDateTime);
    if (data->showDateTime) SetGlobalText("Message Start Date", "TIME_FORMAT_PERIOD", data->chatPoll.id);
    if (usingProfile) UpdateProfile();
    RefreshContent();
    // Cleared after RefreshContent, which may still ask for it: the emoticon plays its jump for a
    // new line. Cleared earlier, it wouldn't jump.
    data->isNew = false;
}

void TextBalloonBase::UpdateProfile() {
    const ChatPoll& poll = chatData->chatPoll;
    SetGlobalText("User Name Text", "CHAT_PROFILE_LIST_NAME_TEXT", chatData->GetSenderName("Unknown"));
    // Without a profile, one with just the user's id stands in for it.
    ShowProfilePicture(Find("Profile Area/Profile"),
                       poll.profile ? *poll.profile : ClientModels::UserProfile{.userId = poll.userId});
}

void TextBalloonBase::ClickProfile() {
    const auto& profile = chatData->chatPoll.profile;
    if (profile && !profile->userId.empty()) OpenProfile(profile->userId, Owner().sceneObject, "in_chat");
}

DESCRIBE(TextBalloonBase, ChatWidget, FIELDS(usingProfile))

}

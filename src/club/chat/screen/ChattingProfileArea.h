#pragma once

#include "club/chat/screen/ChattingController.h"

namespace Korvane::Chat {

// Someone who is in a channel.
struct ChatUserProfileInfo {
    ClientModels::UserProfile profile;
    std::optional<bool> isOnline;  // only a club tells of those who aren't
};

// The list of the people in a channel.
class ChattingProfileArea : public ChatWidget {
    OBJECT(ChattingProfileArea)

    void Clear();
    // It stays empty if the server doesn't answer.
    void UpdateProfilesAsync(ChannelType channelType, const std::string& channelID);
    // Drops those whom the player ignores.
    void RefreshUserProfiles();

protected:
    void SetUp() override;

private:
    void ShowMembers(const ClientModels::ClubInfoResponse& club);
    void ShowSubscribers(const ClientModels::ChatSubscriberListResponse& subscribers, bool sortsByUserId);

    std::vector<ChatUserProfileInfo> userProfiles;
    int turn = 0;  // an answer to an earlier one is of another channel
};

// Shows a player's picture in an element that is made from "Profile Picture Small".
void ShowProfilePicture(const Element& picture, const ClientModels::UserProfile& profile);

}

/*
 * Fills profile pictures from the players fetched so far and asks for the others in one request. A
 * picture is shown at once, with a bare profile if need be, and again when the answer arrives.
 * Until then it waits under its user id, and the keys of that map also tell which ids are already
 * under way.
 */
#include "machines/common/community/RoomProfiles.h"

#include "copiers/ClientAPI2Blackboard.h"
#include "net/KorvaneClientAPI.h"
#include "state/Lists.h"
#include "wire/messages/Social.h"

namespace ZaruDovido::Slot {

using namespace Korvane::ClientModels;

void RoomProfiles::Show(const Shown& pictures) {
    UserProfileListRequest request;
    for (const auto& [picture, userId] : pictures) {
        ShowKnown(*picture, userId);
        if (known.contains(userId)) continue;
        // Must stand before the next line, which creates the entry that is looked for here. A
        // player who appears twice in one call is thus asked for once.
        if (!awaited.contains(userId)) request.userIdList.push_back(userId);
        awaited[userId].push_back(picture);
    }
    if (request.userIdList.empty()) return;
    const auto show = [self = Ref(this), asked = request.userIdList](const UserProfileListResponse& answer) {
        if (!self) return;
        for (const UserProfile& profile : answer.userProfileList) self->known[profile.userId] = profile;
        self->ShowArrived(asked);
    };
    // The ids are dropped without becoming known, so a later Show asks for them again.
    const auto forget = [self = Ref(this), asked = request.userIdList](const Korvane::KorvaneHTTPError&) {
        if (!self) return;
        for (const std::string& userId : asked) self->awaited.erase(userId);
    };
    Korvane::KorvaneClientAPI::GetUserProfileList(std::move(request), show, forget);
}

// Some may have no profile, and some pictures may show another player by now.
void RoomProfiles::ShowArrived(const List<std::string>& userIds) {
    for (const std::string& userId : userIds) {
        // A player missing from the answer becomes known with a bare profile, which keeps him from
        // being asked for again.
        known.try_emplace(userId, UserProfile{.userId = userId});
        for (const auto& picture : awaited[userId])
            if (picture && Korvane::BlackboardQueryUtils::ReadValue<std::string>(&picture->Board(), "userId") == userId)
                ShowKnown(*picture, userId);
        awaited.erase(userId);
    }
}

void RoomProfiles::ShowKnown(Korvane::ProfilePicture& picture, const std::string& userId) const {
    const auto found = known.find(userId);
    Korvane::ClientAPI2Blackboard::Serialize(&picture.Board(),
                                             found == known.end() ? UserProfile{.userId = userId} : found->second);
    picture.Show(&picture.Board());
}

// Empty until the player's profile has arrived.
std::string RoomProfiles::GetNameOf(const std::string& userId) const {
    const auto found = known.find(userId);
    return found == known.end() ? "" : found->second.name;
}

DESCRIBE(RoomProfiles, Component)

}

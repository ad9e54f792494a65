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
        if (known.try_emplace(userId, UserProfile{.userId = userId}).second) request.userIdList.push_back(userId);
        ShowKnown(*picture, userId);
    }
    if (request.userIdList.empty()) return;
    const auto show = [self = Ref(this), pictures](const UserProfileListResponse& answer) {
        if (!self) return;
        for (const UserProfile& profile : answer.userProfileList) self->known[profile.userId] = profile;
        for (const auto& [picture, userId] : pictures)
            if (picture && Korvane::BlackboardQueryUtils::ReadValue<std::string>(&picture->Board(), "userId") == userId)
                self->ShowKnown(*picture, userId);
    };
    const auto forget = [self = Ref(this), asked = request.userIdList](const Korvane::KorvaneHTTPError&) {
        if (!self) return;
        for (const std::string& userId : asked) self->known.erase(userId);
    };
    Korvane::KorvaneClientAPI::GetUserProfileList(std::move(request), show, forget);
}

void RoomProfiles::ShowKnown(Korvane::ProfilePicture& picture, const std::string& userId) const {
    const auto found = known.find(userId);
    Korvane::ClientAPI2Blackboard::Serialize(&picture.Board(),
                                             found == known.end() ? UserProfile{.userId = userId} : found->second);
    picture.Show(&picture.Board());
}

std::string RoomProfiles::GetNameOf(const std::string& userId) const {
    const auto found = known.find(userId);
    return found == known.end() ? "" : found->second.name;
}

DESCRIBE(RoomProfiles, Component)

}

/*
 * Opens the profile popup for a user id and tells it whether that is the player's own; an empty id
 * opens nothing and gives null.
 */
#include "views/Profiles.h"

#include "state/PlayerRecord.h"

namespace Korvane {

SceneObject* OpenProfile(const std::string& userId, SceneObject* caller, const std::string& from) {
    if (userId.empty()) return nullptr;
    const bool isMe = userId == BlackboardQueryUtils::GetMyUserId();
    return MetaPopupUtils::OpenPopup("Profile Popup Scene", caller,
                                     {{"_userId", userId}, {"isMe", isMe}, {"bi_fromType", from}});
}

}

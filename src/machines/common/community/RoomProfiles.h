#pragma once

#include "engine/object/Component.h"
#include "views/icons/ProfilePicture.h"
#include "wire/messages/Common.h"

namespace ZaruDovido::Slot {

// The players of a room. Each is asked for once. Until he has come, and where there is none, a face stands for him.
class RoomProfiles : public Component {
    OBJECT(RoomProfiles)

    using Shown = std::vector<std::pair<Ref<Korvane::ProfilePicture>, std::string>>;  // with the user ids
    void Show(const Shown& pictures);
    std::string GetNameOf(const std::string& userId) const;

private:
    void ShowKnown(Korvane::ProfilePicture& picture, const std::string& userId) const;
    void ShowArrived(const List<std::string>& userIds);

    std::map<std::string, Korvane::ClientModels::UserProfile> known;
    std::map<std::string, std::vector<Ref<Korvane::ProfilePicture>>> awaited;  // the pictures of those still asked for
};

}

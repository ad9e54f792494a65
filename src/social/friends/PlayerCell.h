#pragma once

#include "views/View.h"

namespace Korvane {

// What stands in one place of a grid of players: a player, or a way to find more of them.
struct PlayerCellInfo {
    enum class Type { Normal, Invite, FriendCode, Suggest, Request, Unfriendable, InviteLink };
    enum class Badge { None, Plus, Facebook, Club, Friend };

    // Of a friend or a request: Facebook's badge, else that of the player's own club.
    static PlayerCellInfo OfFriend(Blackboard* info, Type type = Type::Normal);

    Ref<Blackboard> cellInfo;  // none for a way to find more
    Type cellType = Type::Normal;
    Badge cellBadgeType = Badge::None;
    std::string note;  // in place of the player's level
};

// Shows one, and does what its buttons say.
class PlayerCell : public View {
    OBJECT(PlayerCell)

    void Show(const PlayerCellInfo& info);

protected:
    void SetUp() override;

private:
    void OnPress();
    void OnBottomButton();
    void OnXButton();

    PlayerCellInfo::Type cellType = PlayerCellInfo::Type::Normal;
    std::string userId, name;
};

}

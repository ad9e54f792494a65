#pragma once

#include "club/ClubRowList.h"

namespace Korvane {

// Clubs that the player may join: those of the caller's "response", or those that have invited him.
class DynamicScrollClubListCreator : public ClubRowList {
    OBJECT(DynamicScrollClubListCreator)

    void SetJoinClubList(std::string contextID, std::string openType);
    void SetInviteList();

protected:
    void InitSlotItem(Blackboard* record, Blackboard* row) const override;

private:
    bool showsInvites = false;
    std::string biContextID, biOpenType;
};

}

#pragma once

#include "views/View.h"
#include "wire/messages/Forward.h"

// The rows of the popup that ranks all clubs. Each tells the popup above it of a tap.
namespace Korvane {

// "OnClickClubInfo" with the club's id.
class PopupAllClubCellItem : public View {
    OBJECT(PopupAllClubCellItem)

    void SetData(const ClientModels::ClubListInfo& club);
    void OnClickClubInfo();

protected:
    void SetUp() override { OnClick("", &PopupAllClubCellItem::OnClickClubInfo); }

private:
    int64_t clubId = 0;
};

// "OnClickLeague" with its tier.
class PopupAllClubLeagueTierItem : public View {
    OBJECT(PopupAllClubLeagueTierItem)

    std::vector<Color> groupColors;  // by the tier's group

    void UpdateVariables(int myClubLeagueTier, int clubLeagueTier, int currentTier);
    void OnClickTier();

protected:
    void SetUp() override { OnClick("", &PopupAllClubLeagueTierItem::OnClickTier); }

private:
    int clubTier = 0;
};

}

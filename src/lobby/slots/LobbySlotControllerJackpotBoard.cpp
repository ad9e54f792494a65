/*
 * Fills the rows of a tile's jackpot board from the greatest jackpot down, as many as the tile's
 * length and the icon leave room for.
 */
#include "lobby/slots/LobbySlotControllerJackpotBoard.h"

#include "state/Lists.h"
#include "state/games/Jackpots.h"
#include "state/rules/NumberUtils.h"
#include "views/effects/ChaseTypeLong.h"
#include "views/icons/MetaIconUtils.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

void LobbySlotControllerJackpotBoard::SetJackpot(Blackboard* slot, Blackboard* jackpotInfo,
                                                 const BlackboardList& jackpotList) {
    const Element iconArea = Find("Jackpot Icon Area");
    iconArea.SetActive(jackpotInfo);
    Destroy(jackpotIconObject);
    jackpotIconObject = MetaIconUtils::MakeJackpotIconObject(
        ReadValue(jackpotInfo, "jackpotAssetType", ClientModels::JackpotAssetType::NONE), iconArea.GetObject());

    // The icon takes the place of one row. A long tile has 4 rows, or 3 with an icon; a short one
    // has 1, or none with an icon.
    const size_t room = (ReadValue<bool>(slot, "isViewLong") ? 4 : 1) - (jackpotIconObject ? 1 : 0);
    for (size_t row = 0; row < jackpotBoardList.size(); ++row) {
        const bool isShown = row < std::min(room, jackpotList.size());
        jackpotBoardList[row]->SetActive(isShown);
        if (!isShown) continue;
        // The list is read from its end. Of 4 jackpots with room for 3, the rows get indexes 3, 2
        // and 1, and the least is left out.
        ChaseTypeLong::ShowJackpot(Element::Of(jackpotBoardTextList.at(row)), jackpotList[jackpotList.size() - 1 - row],
                                   NumberUtils::GetGlobalDenominator(), true);
    }
}

DESCRIBE(LobbySlotControllerJackpotBoard, View, FIELDS(jackpotBoardList, jackpotBoardTextList))

}

/*
 * Lists a player's records for known games; Show filters them first, so that the item count and
 * the row index both refer to records.
 */
#include "social/boards/DynamicScrollRecordCreator.h"

#include "state/games/Games.h"
#include "views/Element.h"
#include "views/icons/MetaIconUtils.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

void DynamicScrollRecordCreator::Show(const BlackboardList& recordList) {
    records.clear();
    for (Blackboard* const record : recordList)
        if (GetGameInfo(ReadValue<int>(record, "gameId"))) records.push_back(record);
    SetItems(records.size(), Bind(this, &DynamicScrollRecordCreator::InitSlotItem));
}

void DynamicScrollRecordCreator::InitSlotItem(SceneObject& row, int index) {
    const Element cell = Element::Of(&row);
    SceneObject* const room = cell.Find("Thumbnail").GetObject();
    // Rows are used again for other records, so the former thumbnail must go or the new one would
    // join it.
    for (const auto& former : room->GetChildren()) Destroy(*former);
    MetaIconUtils::MakeSlotThumbnailIconObject(ReadValue<int>(records[index], "gameId"), room);
    cell.Find("Text").SetGlobalText("POPUP_PROFILE_RECORD_TEXT", ReadValue<int64_t>(records[index], "maxWin"));
}

DESCRIBE(DynamicScrollRecordCreator, RecyclingList)

}

/*
 * Keeps the records behind a recycling list and draws them into rows on demand. Fill and
 * RemoveRowWith change the records first and the list after, since Draw finds a row's record by
 * its index. Each change ends in ShowCount, which updates the empty hint and tells the derived
 * class.
 */
#include "club/ClubRowList.h"

#include "state/Lists.h"
#include "views/icons/ProfilePicture.h"

namespace Korvane {

List<Ref<SceneObject>> ClubRow::GetBackgrounds() const {
    // The order matters: ShowBackground picks by position, with the player's own at 2.
    return {sceneObject->Find("Base 01"), sceneObject->Find("Base 02"), sceneObject->Find("Base Mine")};
}

Ref<View> ClubRow::GetList() const { return sceneObject->GetAbove<ClubRowList>(); }

void ClubRow::ShowBackground(bool isMine) const {
    // Rows 0, 2, 4 show the first background and rows 1, 3, 5 the second, so this needs the
    // "cellIndex" that Draw has written.
    const int shown = isMine ? 2 : Read<int>("cellIndex") % 2;
    for (int place = 0; const Ref<SceneObject>& background : GetBackgrounds()) background->SetActive(place++ == shown);
}

void ClubRow::ShowPicture(std::string_view recordKey) const {
    if (const Element picture = Optional("Profile")) picture.Get<ProfilePicture>()->Show(GetRecord(recordKey));
}

DESCRIBE(ClubRow, View)

BlackboardList ClubRowList::GetSource(std::string_view path) const {
    return BlackboardQueryUtils::ReadValue<BlackboardList>(Agent(), path);
}

void ClubRowList::Fill(const BlackboardList& source) {
    InitProperty();
    records.assign(source.begin(), source.end());
    Rows().SetItems(records.size(), Bind(this, &ClubRowList::Draw), Bind(this, &ClubRowList::GetKind));
    ShowCount();
}

int ClubRowList::RemoveRowWith(std::string_view key, const Value& value) {
    // Null records and those without the key are passed over, and only the first match is removed.
    const auto found = std::ranges::find_if(records, [&](Blackboard* record) {
        const Variable* const variable = record ? record->GetVariable(key) : nullptr;
        return variable && variable->GetValue() == value;
    });
    if (found == records.end()) return -1;
    const int index = static_cast<int>(found - records.begin());
    records.erase(found);
    Rows().RemoveItems(index, 1);
    ShowCount();
    return index;
}

void ClubRowList::Draw(SceneObject& object, int index) const {
    ClubRow& row = *Ref(object.Get<ClubRow>());
    Blackboard* const board = &row.Board();
    // All that the row reads goes into its blackboard before UpdateCellData shows it. A recycled
    // row still has the values of its last record, which these writes replace.
    BlackboardUtils::SetOrCreateValue(board, "caller", caller);
    BlackboardUtils::SetOrCreateValue(board, "cellIndex", index);
    BlackboardUtils::SetOrCreateValue(board, "bgList", row.GetBackgrounds());
    InitSlotItem(records.at(index), board);
    row.UpdateCellData();
}

void ClubRowList::ShowCount() {
    if (emptyObject) emptyObject->SetActive(records.empty());
    OnCountChanged();
}

DESCRIBE(ClubRowList, View, FIELDS(emptyObject), OPERATIONS(RemoveAll))

}

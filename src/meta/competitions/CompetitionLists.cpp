// The people behind a club's boss raid and its arena, in the order of the server.

#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/metagames/Competitions.h"
#include "views/Element.h"
#include "views/list/ItemList.h"

namespace Korvane {

using BlackboardQueryUtils::ReadValue;

// Fills itself from the competition's state, and keeps what it shows while that has nobody.
class CompetitionList : public ItemList {
    OBJECT(CompetitionList)

    Ref<SceneObject> caller;  // to whom the rows report clicks

    void OnFirstFrame() override { CreateItemList(); }
    void SetCaller(Ref<SceneObject> popup) { caller = popup; }
    void CreateItemList() {
        if (const BlackboardList rows = GetSource(); !rows.empty()) {
            SetData(rows);
            InitScrollPosition(rows);
        }
    }
    // Back at the top.
    void OnRefresh() {
        Rows().ForgetPlace();
        if (const BlackboardList rows = GetSource(); !rows.empty()) SetData(rows);
    }

protected:
    virtual BlackboardList GetSource() const = 0;

    // The player's row is the fourth. When it is among the last three, the list opens at its end.
    virtual void InitScrollPosition(const BlackboardList& rows) const {
        constexpr int ABOVE = 3, SHOWN = 5;
        Blackboard* const mine = BlackboardQueryUtils::FindElement(rows, "userId", BlackboardQueryUtils::GetMyUserId());
        const int place = mine ? rows.IndexOf(mine) : 0;
        if (place <= ABOVE || GetCount() <= SHOWN) return;
        Rows().OpenAt(place < GetCount() - 3 ? place - ABOVE : GetCount() - SHOWN);
    }

    void Draw(SceneObject& row, int index) const override {
        Element::Of(&row).Find("Base Even").SetActive(index % 2 == 1);
        Tell(row, "UpdateVariables", {data[index], index, caller});
    }
};
DESCRIBE(CompetitionList, ItemList, FIELDS(caller), OPERATIONS(SetCaller, CreateItemList, OnRefresh))

class Recycling_DidaRuvevozRaidConquerors : public CompetitionList {
    OBJECT(Recycling_DidaRuvevozRaidConquerors)

protected:
    BlackboardList GetSource() const override {
        return ReadValue<BlackboardList>(DidaRuvevozUtils::DidaRuvevozInfo(), "contributionInfoList");
    }
};
DESCRIBE(Recycling_DidaRuvevozRaidConquerors, CompetitionList)

class Recycling_ClubArenaLeadersController : public CompetitionList {
    OBJECT(Recycling_ClubArenaLeadersController)

protected:
    BlackboardList GetSource() const override {
        return ReadValue<BlackboardList>(ClubArenaUtils::ClubArenaInfo(), "clubMemberContribution");
    }
};
DESCRIBE(Recycling_ClubArenaLeadersController, CompetitionList)

// Those who have taken points from the player.
class Recycling_ClubArenaRevengeController : public CompetitionList {
    OBJECT(Recycling_ClubArenaRevengeController)

protected:
    BlackboardList GetSource() const override {
        return ReadValue<BlackboardList>(ClubArenaUtils::ClubArenaInfo(), "revengeList");
    }
    void InitScrollPosition(const BlackboardList&) const override {}
};
DESCRIBE(Recycling_ClubArenaRevengeController, CompetitionList)

}

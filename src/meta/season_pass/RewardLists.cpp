// The rewards of the season passes: the tracks with a row for each level, and the strips of what was won.

#include "state/metagames/SeasonPass.h"
#include "ui/popup/PopupManager.h"
#include "views/list/ItemList.h"

namespace Korvane {

// It keeps what it shows while there is no pass.
class SeasonPassTrack : public ItemList {
    OBJECT(SeasonPassTrack)

    int checkCount = 4;  // it opens with the player's level in this place, counted from 1

    void CreateItemList() {
        const int level = BlackboardQueryUtils::ReadValue(GetInfo(), "level", 1);
        if (Refill()) MoveToIndex(std::max(std::min(level, GetCount()) - checkCount, 0));
    }
    // Back at the top.
    void OnRefresh() { Refill(); }
    // Of the rows that show.
    List<Ref<Component>> GetControllers() const {
        auto controllers = List<Ref<Component>>::Empty();
        for (const RecyclingList::Row& row : Rows().GetVisibleRows())
            controllers.push_back(&FindController(*row.rectangle->sceneObject, "UpdateVariables"));
        return controllers;
    }

protected:
    virtual Blackboard* GetInfo() const = 0;
    void Draw(SceneObject& row, int index) const override { Tell(row, "UpdateVariables", {data[index], index}); }

private:
    bool Refill() {
        const auto rewards = BlackboardQueryUtils::ReadValue<BlackboardList>(GetInfo(), "rewardInfoList");
        if (!rewards.IsNone()) SetData(rewards);
        return !rewards.IsNone();
    }
};
DESCRIBE(SeasonPassTrack, ItemList, FIELDS(checkCount), OPERATIONS(CreateItemList, OnRefresh, GetControllers))

// Of the pass that is always on. Its tab fills it.
class Recycling_VivoDizuV2Rewards : public SeasonPassTrack {
    OBJECT(Recycling_VivoDizuV2Rewards)

protected:
    Blackboard* GetInfo() const override { return VivoDizuUtilsV2::VivoDizuInfo(); }
};
DESCRIBE(Recycling_VivoDizuV2Rewards, SeasonPassTrack)

// Of the pass that is a meta-game.
class Recycling_VivoDizuRewards : public SeasonPassTrack {
    OBJECT(Recycling_VivoDizuRewards)

    void OnFirstFrame() override { CreateItemList(); }
    void OnChangeMetaPopupCount() const {
        if (PopupManager::Instance() && PopupManager::Instance()->popupCount() > 0) Rows().Stop();
    }

protected:
    Blackboard* GetInfo() const override { return VivoDizuUtils::VivoDizuInfo(); }
};
DESCRIBE(Recycling_VivoDizuRewards, SeasonPassTrack, OPERATIONS(OnChangeMetaPopupCount))

// A strip of the reward popup. Locked rewards are those that buying the pass would bring.
class Recycling_PopupVivoDizuV2Rewards : public ItemList {
    OBJECT(Recycling_PopupVivoDizuV2Rewards)

    void InitData(BlackboardList rewards, bool areLocked) {
        dataList = rewards;
        isLocked = areLocked;
    }
    void OnFirstFrame() override { CreateItemList(); }
    void OnInit() { CreateItemList(); }
    void CreateItemList() {
        if (!dataList.empty()) SetData(dataList);
    }
    void SetDragEnabled(bool isEnabled) const { Rows().dragEnabled = isEnabled; }
    int GetScrollItemIndex() const { return Rows().GetMiddleIndex(); }

protected:
    void Draw(SceneObject& row, int index) const override { Tell(row, "OnInit", {data[index], isLocked}); }

private:
    BlackboardList dataList;
    bool isLocked = false;
};
DESCRIBE(Recycling_PopupVivoDizuV2Rewards, ItemList,
         OPERATIONS(InitData, OnInit, CreateItemList, SetDragEnabled, GetScrollItemIndex))

}

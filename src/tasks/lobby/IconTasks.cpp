/*
 * Creates icons for jackpots, rewards and slots and stores them in a variable of the graph. The
 * actions differ only in the value they need and the MetaIconUtils function they call. They pass
 * both to IconOrder::Fill, which handles the former icon, the missing value and the parent in one
 * fixed order.
 */
#include "engine/base/Log.h"
#include "tasks/MetaTask.h"
#include "views/icons/MetaIconUtils.h"

// Make the icon of what a variable tells, below a parent or else the agent.
namespace Korvane::MetaTasks {

namespace {

using Made = Ref<SceneObject>;

// Lives only for the one expression that builds it and calls Fill, so holding the call by
// reference is enough.
struct IconOrder {
    TaskCall& self;
    Out<Made> saveAs, parent;
    Text parentName;
    bool isDestroyPrevObject;

    // The maker reads the source value without testing it, so the caller says in hasSource whether
    // there is one, and the maker runs only then.
    void Fill(bool hasSource, const char* what,
              const std::function<SceneObject*(const MetaIconUtils::Place&)>& make) const {
        // The old icon has to go before saveAs is overwritten, as the variable is what leads to it
        // here. This happens even if the source is missing, and without the flag the old object is
        // not destroyed here.
        if (isDestroyPrevObject) Destroy(saveAs.Get());
        // Only with a source is an empty parent replaced by the agent. That choice is written to
        // the graph's variable, so later readers of it find the agent there.
        if (!hasSource) Log::Info("{} is Null", what);
        else if (!parent.Get()) parent = self.sceneObject;
        // Without a source the variable becomes null and does not go on pointing to the former
        // icon.
        saveAs = hasSource ? make({parent.Get(), parentName}) : nullptr;
    }
};

}

ACTION(MakeJackpotIconObject, "{0} = Load Jackpot Icon", Out<Made> saveAs, At<Board> jackpotInfoValue, Out<Made> parent,
       Text parentName, bool isDestroyPrevObject) {
    // The lambda captures by reference, which holds because Fill calls it before it returns and
    // does not store it.
    IconOrder{self, saveAs, parent, parentName, isDestroyPrevObject}.Fill(
        bool(jackpotInfoValue), "Jackpot Info", [&](const auto& place) {
            return MetaIconUtils::MakeJackpotIconObject(
                ReadValue<JackpotAssetType>(*jackpotInfoValue, "jackpotAssetType"), place);
        });
};

ACTION(MakeRewardIconObject, "{0} = Load Reward Icon({1})", Out<Made> saveAs, At<RewardType> rewardTypeValue,
       Out<Made> parent, Text parentName, bool isDestroyPrevObject) {
    IconOrder{self, saveAs, parent, parentName, isDestroyPrevObject}.Fill(
        bool(rewardTypeValue), "Reward Type",
        [&](const auto& place) { return MetaIconUtils::MakeCommonRewardIconObject(*rewardTypeValue, place); });
};

ACTION(MakeSlotThumbnailIconObject, "{0} = Load Slot Thumbnail Icon({1})", Out<Made> saveAs, At<Text> gameTitleValue,
       Out<Made> parent, Text parentName, bool isDestroyPrevObject) {
    IconOrder{self, saveAs, parent, parentName, isDestroyPrevObject}.Fill(
        bool(gameTitleValue), "GameTitle", [&](const auto& place) {
            return MetaIconUtils::MakeSlotThumbnailIconObjectFromGameTitle(*gameTitleValue, place);
        });
};

ACTION(MakeSlotThumbnailEAIconObject, "{0} = Load Slot Thumbnail EA Icon({1})", Out<Made> saveAs,
       At<Text> gameTitleValue, Out<Made> parent, Text parentName, bool isDestroyPrevObject) {
    IconOrder{self, saveAs, parent, parentName, isDestroyPrevObject}.Fill(
        bool(gameTitleValue), "GameTitle", [&](const auto& place) {
            return MetaIconUtils::MakeSlotThumbnailEAIconObjectFromGameTitle(*gameTitleValue, place);
        });
};

ACTION(MakeSlotThumbnail, "{0} = Load Slot Thumbnail(Long = {1})", Out<Made> saveAs, bool isLong, bool useBG,
       At<Text> gameTitleValue, At<int> gameIDVaule, Out<Made> root, Text parentName, bool isDestroyPrevObject) {
    // Only the title decides whether an image is made. The game id is optional and becomes 0 when
    // missing. Here root takes the part of the parent, so it too is set to the agent when empty.
    IconOrder{self, saveAs, root, parentName, isDestroyPrevObject}.Fill(
        bool(gameTitleValue), "GameTitle", [&](const auto& place) {
            return MetaIconUtils::MakeSlotImageObject(gameIDVaule.Or(0), *gameTitleValue, isLong, useBG, place);
        });
};

}

#pragma once

#include <vector>

#include "state/metagames/MetaGames.h"

namespace Korvane {

struct MetaGameInGameData {
    MetaGameType type = MetaGameType::NONE;
    bool isEnabled = true;
    bool isUnlockedLevel = true;
    bool isBetEnough = true;
    int64_t minEligibleBet = -1;
    Ref<SceneObject> eventButtonObj;   // what the group has made
    Ref<SceneObject> inGameButtonObj;  // what that has made in itself, and reported
};

// Which features have an icon beside the machine, and in what order. The rules return how they have changed it.
class MetaGameInGameList {
public:
    enum Change : unsigned { None = 0, Added = 1, Removed = 2 };

    std::vector<MetaGameInGameData> entries;

    MetaGameInGameData* Find(MetaGameType type);
    // With its buttons.
    unsigned Remove(MetaGameType type);

    unsigned UpdateCommonMetaGame();
    unsigned UpdateStandAloneFeatures();
    unsigned UpdateVipLounge();
    unsigned UpdateLevelUpDash();
    unsigned UpdateMissionDeals();
    // What the beginning and the end of an event change of the features' own state.
    unsigned OnEventStarted(ClientModels::EventInfoType type);
    unsigned OnEventEnded(int eventId);

    void UpdateBetEnough();
    void UpdateLevelLocked();
    // Enabled ones first, of these the unlocked ones, of these the common meta-game; else by type.
    void Sort();
    bool IsSorted() const;

private:
    unsigned Add(MetaGameType type);
    unsigned AddOrRemove(MetaGameType type, bool isOn, bool mayAdd = true);
    void SetUnlockedLevel(MetaGameType type, bool isUnlocked);
};

}

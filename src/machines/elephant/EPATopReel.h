#pragma once

#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Meter.h"

namespace ZaruDovido::Slot::EPA {  // elephant

constexpr int FIRST_EXPANDABLE_REEL = 1;

enum class EPAFeature { FreeGame, SuperFreeGame, Rush, PowerRush };
ENUM_NAMES(EPAFeature, FreeGame, SuperFreeGame, Rush, PowerRush)

// How high the reels are, and the tile above each that grows: the feature that it wins when it is full. Both are kept
// for each bet.
class EPATopReelController : public BetFeature {
    OBJECT(EPATopReelController)

    std::vector<Ref<Meter>> itemControllers;
    std::vector<Ref<Picture>> pictures, plates;  // of the tiles, by their feature
    std::vector<Ref<Label>> sideLineTexts;       // in how many ways the reels pay
    Ref<SceneObject> herd;                       // on the horizon

    Routine OnEnter() override;
    // The reels stay as they have won until the next turn.
    Routine BeforeSpin() override;
    void OnTurnEnd() override {
        Undim();
        ShowTiles();
    }

    EPAFeature GetTopReelFeature(int topReelIdx) const { return topReel.at(topReelIdx); }
    // Together, and the other tiles stay dim until told otherwise.
    Routine ShowFeatureTriggered(std::vector<int> won);
    void Undim() const;
    void UpdateSideLineTexts() const;

protected:
    void OnBetChanged() override;

private:
    void ShowState();
    void ShowHeights();
    void ShowTiles();
    void SetTopReel(const std::vector<EPAFeature>& features);
    void Dress(const Meter& tile, EPAFeature feature) const;

    std::vector<EPAFeature> topReel;
};

}

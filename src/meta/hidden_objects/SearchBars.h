#pragma once

#include "engine/draw/Picture.h"
#include "meta/hidden_objects/Search.h"
#include "views/View.h"
#include "wire/messages/Game.h"

namespace Korvane {

struct BoosterButton {
    ClientModels::HiddenUniverseBoosterType type;
    const char* name;
    const char* sound;
};
inline constexpr BoosterButton BOOSTER_BUTTONS[] = {
    {ClientModels::HiddenUniverseBoosterType::SPYGLASS, "Item Spyglass", "Meta_HOG_Use_Spyglass"},
    {ClientModels::HiddenUniverseBoosterType::SNIPER, "Item Sniper", "Meta_HOG_Use_Sniper"},
    {ClientModels::HiddenUniverseBoosterType::BRUSH, "Item Brush", "Meta_HOG_Use_Brush"},
};

// A "+" in place of none, where more are for sale.
std::string DescribeBoosterCount(ClientModels::HiddenUniverseBoosterType type, bool isForSale);

// What stands around the picture of a search: the listed names, the clock, the combo, the hint and the boosters.
class SearchBars : public View {
    OBJECT(SearchBars)

    static std::string SlotName(int slot);

    // Nothing for a slot without a target. The picture stands beside the name if there is one.
    void ShowName(int slot, const Search::Target* target, Picture* picture);
    void FadeName(int slot, bool isFaint) const;
    void Tick(int slot, bool isFound) const;
    // Whether they can be used right now.
    void CoverBoosters(bool isCovered) const;
    // In each frame: only what has changed is drawn again.
    void Show(const Search& search);
    // The sound of the last seconds, which begins again when they go on.
    void StopHurrying() { Hurry(0); }

protected:
    void SetUp() override;

private:
    std::string combo = "HIDDEN_OBJECTS_IN_GAME_COMBO";  // its text, of what a find counts and how many there were

    void ShowBoosters();
    void Hurry(int newHaste);

    int haste = 0;  // 1 in the last half minute, 2 in the last ten seconds
    int64_t shownSeconds = -1;
    int shownCombo = 0;
    float shownComboLeft = -1, shownHint = -1;
};

}

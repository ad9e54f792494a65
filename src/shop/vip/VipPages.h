#pragma once

#include "views/Element.h"

// The screen of the tiers: how far the player is, and page by page what two neighbouring tiers bring.
namespace Korvane {

// Each page is known by its first tier. One always begins with the player's, so tier 0 may stand alone.
List<int> GetBenefitPages(int meTier);
void MakeBenefitDots(const Element& pages, const List<int>& tiers, const std::string& dotAssetName);
// Returns the index of the page, which is the nearest that there is. The rows are made for the first one.
int ShowBenefitPage(const Element& pages, int meTier, int index, const List<int>& tiers, List<Ref<SceneObject>>& rows);
void ShowTierProgress(const Element& pages, int meTier);

}

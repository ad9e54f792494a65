#pragma once

#include "engine/content/Asset.h"
#include "engine/draw/Picture.h"
#include "views/View.h"

namespace Korvane {

// What can be below a cover.
struct ScratcherSymbolAsset {
    RECORD(ScratcherSymbolAsset)

    std::string text;
    std::string value;  // the pips of a die
    Color color{0, 0, 0, 0};
};

// The face of a kind of scratch card.
struct ScratcherLook {
    RECORD(ScratcherLook)

    ClientModels::ScratcherName name = ClientModels::ScratcherName::UNKNOWN;
    std::string emoji;
    Color light, dark;
};

// The tables that all scratch cards share.
class ScratcherCellAssets : public Asset {
    OBJECT(ScratcherCellAssets)

    std::vector<ScratcherSymbolAsset> symbolAssets;  // by their ids
    std::vector<Ref<Picture>> coverAssets;           // from whole to nearly scratched away
    std::vector<ScratcherLook> looks;

    // Empty, with a warning, for one that isn't there.
    const ScratcherSymbolAsset& GetScratcherSymbolAsset(int id) const;
    const ScratcherLook& GetLook(ClientModels::ScratcherName name) const;
};

// A scratch card from outside, by the "scratcherName" in its "rewardInfo". A picture from the web covers what it draws.
class ScratcherFace : public View {
    OBJECT(ScratcherFace)

    Ref<ScratcherCellAssets> assets;

    void Show(ClientModels::ScratcherName name, const std::string& pictureUrl = "") const;

protected:
    void SetUp() override;
};

}

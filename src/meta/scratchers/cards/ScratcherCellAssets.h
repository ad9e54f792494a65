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
    Ref<Picture> sprite;
    Color color{0, 0, 0, 0};
};

// What shines around the symbols below a cover.
struct CustomHighlightAsset {
    RECORD(CustomHighlightAsset)

    int coverId = 0;
    Ref<Picture> sprite;
};

// A cover: what is printed on its silver. With a colour for texts, the symbol below can be read on it.
struct ScratcherCoverAsset {
    RECORD(ScratcherCoverAsset)

    Ref<Picture> sprite;
    Color color{0, 0, 0, 0}, textColor{0, 0, 0, 0};  // clear ones are unset
};

// The face of a kind of scratch card. Each is an asset of its own, painted when somebody looks at such a card.
class ScratcherLook : public Asset {
    OBJECT(ScratcherLook)

    std::string emoji;
    Color light, dark;
    Ref<Picture> paper, ribbon;

    // A plain one, with a warning, for a kind that has none.
    static const ScratcherLook& Of(ClientModels::ScratcherName name);
};

// The tables that all scratch cards share.
class ScratcherCellAssets : public Asset {
    OBJECT(ScratcherCellAssets)

    std::vector<ScratcherSymbolAsset> symbolAssets;      // by their ids
    std::vector<ScratcherCoverAsset> customCoverAssets;  // the same
    std::vector<CustomHighlightAsset> customHighlightAssets;
    std::vector<Ref<Picture>> scratchAssets;  // a cover from whole to nearly scratched away

    // Empty, with a warning, for one that isn't there.
    const ScratcherSymbolAsset& GetScratcherSymbolAsset(int id) const;
    // The first for one that isn't there.
    const ScratcherCoverAsset& GetCover(int id) const;
    // Null where it has none of its own.
    Picture* FindHighlight(int cover) const;
};

// A scratch card from outside, by the "scratcherName" in its "rewardInfo". A picture from the web covers what it draws.
class ScratcherFace : public View {
    OBJECT(ScratcherFace)

    void Show(ClientModels::ScratcherName name, const std::string& pictureUrl = "") const;

protected:
    void SetUp() override;
};

}

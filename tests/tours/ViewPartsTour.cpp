/*
 * Gives one slot tile several pairs of bundle and picture and compares which of its parts are
 * showing a second later.
 */
#include "app/objects/MetaObjectUtils.h"
#include "app/popup/MetaPopupUtils.h"
#include "core/bundles/AssetBundleManager.h"
#include "engine/files/Preferences.h"
#include "tours/Tour.h"
#include "views/icons/SlotImageDLCController.h"

namespace Korvane {

TEST_F(Tour, ATileComesOutOfItsOwnBundle) {
    Start();
    // Said before the first call, since the missing bundle puts an error in the log, which would
    // fail the tour.
    Tolerate("nowhere");
    auto* const tile = MetaObjectUtils::MakePrefab<SlotImageDLCController>("Slot Image DLC",
                                                                           MetaObjectUtils::MainCanvasAreaTransform());
    const auto show = [&](const char* bundle, const char* asset) {
        tile->SetSlotImage(bundle, asset, true);
        Run(1);
        std::string shown;
        for (const char* const part : {"Spinner", "Panel", "Slot Thumbnail golden", "Slot Thumbnail Default"})
            if (Find(std::string("Slot Image DLC/") + part)) shown += std::string(part) + ";";
        return shown;
    };
    EXPECT_EQ(show("nowhere", "Slot Thumbnail golden"), "Spinner;Panel;");
    EXPECT_EQ(show("slotthumb1", "Slot Thumbnail golden"), "Slot Thumbnail golden;");
    EXPECT_EQ(show("slotthumb1", "Slot Thumbnail Default"), "Slot Thumbnail Default;");
    // This bundle exists but lacks the picture, so the tile stops loading and keeps its bare
    // panel. With the missing bundle above, the spinner stays as well.
    EXPECT_EQ(show("slotthumb1", "No Such Tile"), "Panel;");
}

}

#include "app/objects/MetaObjectUtils.h"
#include "app/popup/MetaPopupUtils.h"
#include "core/bundles/AssetBundleManager.h"
#include "engine/files/Preferences.h"
#include "tours/Tour.h"
#include "views/icons/SlotImageDLCController.h"
#include "views/popups/DevEditorSettings.h"

namespace Korvane {

namespace {

class SpeedPanel : public DevEditorSettings {
    OBJECT(SpeedPanel)

    std::vector<Row> SetButtons() override {
        return {{{{"Speed", {"Slow", "Fast"}, "SPEED"}, {}, {"Count", {"Count"}, "", "", [this] { ++clicks; }}}}};
    }
    int clicks = 0;
};
DESCRIBE(SpeedPanel, DevEditorSettings)

}

TEST_F(Tour, ADevelopersPanelKeepsItsSwitches) {
    Start();
    for (const char* const bundle : {"kit", "testsuite"}) {
        const auto loading = AssetBundleManager::LoadAssetBundle(bundle);
        WaitUntil(bundle, [&] { return loading->IsDone(); });
    }
    Preferences::Current().SetInt("SPEED", 7);
    SceneObject* const window =
        MetaObjectUtils::MakePrefab("kit", "Window", MetaPopupUtils::PopupManagerAreaTransform());
    ASSERT_TRUE(window);
    MetaObjectUtils::MakePrefab("kit", "Group", window, "Anchor/Body", "Contents");
    const auto& panel = window->Add<SpeedPanel>();
    MetaPopupUtils::OpenPopup(window);
    WaitForText("Slow");
    Stop("panel");
    Tap("Contents/Speed");
    WaitForText("Fast");
    EXPECT_EQ(Preferences::Current().GetInt("SPEED"), 1);
    Tap("Contents/Speed");
    WaitForText("Slow");
    Tap("Contents/Count");
    EXPECT_EQ(panel.clicks, 1);
}

TEST_F(Tour, ATileComesOutOfItsOwnBundle) {
    Start();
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
    EXPECT_EQ(show("slotthumb1", "No Such Tile"), "Panel;");
}

}

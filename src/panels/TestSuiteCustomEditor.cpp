/*
 * Holds the developers' first panel and the panel of log filters. Most buttons of the first close
 * it and then either open another scene of the test suite or gather facts into cells for
 * PopupDevButtonScroller, which serves here for thumbnails, errors, system data and vibration
 * patterns alike. The safe area and the game speed are switched in place, without closing. Neither
 * panel keeps a state of its own: speed, filters and the safe area are read from the clock, the
 * application settings and the scene, so the buttons follow changes made elsewhere.
 */
#include <fmt/core.h>

#include "app/device/VibrationManager.h"
#include "app/errors/GlobalErrorHandler.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/settings/ApplicationSettings.h"
#include "core/settings/DebugPreferences.h"
#include "core/text/PlayerText.h"
#include "device/NativeHelper.h"
#include "engine/app/Screen.h"
#include "engine/device/Device.h"
#include "engine/device/NativeSide.h"
#include "engine/ui/graphic/Image.h"
#include "panels/ComponentViewer.h"
#include "panels/DebugSpins.h"
#include "panels/DevEditorSettings.h"
#include "panels/PopupDevButtonScroller.h"
#include "panels/TestSuite.h"
#include "state/PlayerRecord.h"
#include "state/Screens.h"
#include "state/games/Games.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

// The first panel: it leads to all others.
class TestSuiteCustomEditor : public DevEditorSettings {
    OBJECT(TestSuiteCustomEditor)

    void OpenDevPopup() { Lead("Popup Dev Editor Scene"); }
    void OpenHiddenObjectDebug() { Lead("Popup Dev Editor Hidden Objects Scene"); }
    void OpenOtherMetaGame() { Lead("Popup Dev Editor Other Meta Game Scene"); }
    void OpenScratcherSymbolListPopup() { Lead("Popup Dev Scratcher Scene"); }
    void OpenCustomReport() { Lead("Custom Report Scene"); }
    void OpenVibrationEditor() {
        // With a native side the trial call is skipped. Without one, the device has to accept a
        // vibration first; if it doesn't, the tester gets a message and this panel stays open.
        if (!NativeSide::Current() && !Device::Current().Vibrate(std::vector<int64_t>{0, 40}, std::vector{0, 120}))
            return SayUnavailable();
        std::vector<PopupDevButtonScroller::Cell> patterns;
        for (Blackboard* const pattern : StateValue<BlackboardList>{"/vibrationList"}()) {
            const auto key = ReadValue<std::string>(pattern, "key");
            // The key is copied into the action, which thus doesn't need the blackboard later. The
            // false keeps the list open, so that several patterns can be tried in a row.
            patterns.push_back({key, [key] { VibrationManager::Vibrate(key); }, false});
        }
        patterns.push_back({"Stop", [] { VibrationManager::Stop(); }, false});
        Close();
        PopupDevButtonScroller::Open("VIBRATION", std::move(patterns));
    }
    void OpenMetaDebugSpin() {
        Close();
        ShowMetaGames();
    }
    void Settings() { Lead("Settings Scene"); }

    // What the lobby can't show of the machines that the server lists.
    void CheckSlotImages() {
        // Without games the check would find no fault and report success for 0 tiles, so it asks
        // for another try instead.
        if (GameInfoList().empty()) return Say("Retry. from lobby.");
        std::vector<PopupDevButtonScroller::Cell> problems;
        for (Blackboard* const game : GameInfoList()) {
            const std::string tile = "Slot Thumbnail " + ReadValue<std::string>(game, "gameTitle");
            const auto* const made = AssetBundleManager::LoadAsset<SceneObject>(THUMBNAILS, tile);
            const auto images = made ? made->GetAllBelow<Image>(true) : std::vector<Image*>();
            // The order matters: a missing prefab also leaves images empty, so it must be tested
            // first or it would be reported as a missing component. At most one problem is named
            // for a game, and one image without a picture is enough for the last. Null means that
            // the tile passed.
            const char* const problem = !made                                       ? "check prefab or tag."
                                        : images.empty()                            ? "image component is null."
                                        : std::ranges::any_of(images, LacksPicture) ? "check bind image is null."
                                                                                    : nullptr;
            if (problem)
                problems.push_back({fmt::format("<color=#00ff00>{}({})</color> : <color=#FFFF00>{}</color>", tile,
                                                ReadValue<int>(game, "gameId"), problem)});
        }
        // Keeps the popup from being empty, which would look the same as a check that didn't run.
        if (problems.empty()) problems.push_back({fmt::format("No problem with {} tiles.", GameInfoList().size())});
        Close();
        PopupDevButtonScroller::Open("THUMBNAILS", std::move(problems));
    }

    // What a notch or a round corner may cover lies outside of its frame.
    void ToggleSafeArea() {
        // The child's presence is the whole state: if it is there it goes, otherwise it is made.
        // The null target makes LoadSceneObject put it below the same panel that is searched here,
        // so the next click finds it.
        SceneObject* const canvas = TestSuiteManager::Instance()->panel;
        if (SceneObject* const shown = canvas->FindChild(SAFE_AREA)) Destroy(shown);
        else TestSuiteManager::Instance()->LoadSceneObject(SAFE_AREA, nullptr);
    }

    void ShowErrors() {
        std::vector<PopupDevButtonScroller::Cell> lines;
        // Works on a copy of the log, so errors that come later show up when the list is opened
        // anew. Each action holds its own text, and the list stays open behind it.
        for (const std::string& error : GetLoggedErrors())  // a click shows all of it
            lines.push_back(
                {error, [error] { GlobalErrorHandler::OpenErrorOKPopup(AsLetters(error), "OK", {}); }, false});
        Close();
        PopupDevButtonScroller::Open("ERRORS", std::move(lines));
    }

    // Takes any factor, not just those of SPEEDS; GetSpeed copes with the others.
    void SetGameSpeed(float gameSpeed) { World::Current().clock.scale = gameSpeed; }

    // Shows the values as lines to read and writes nothing to the log. The cells have no action,
    // so clicks on them do nothing.
    void LogSystemInfo() {
        const Device::Info device = Device::Current().GetInfo();
        const Screen& screen = Screen::Current();
        std::vector<PopupDevButtonScroller::Cell> lines;
        for (const auto& [name, value] : std::initializer_list<std::pair<const char*, std::string>>{
                 {"Version", ApplicationSettings::Instance()->clientVersion},
                 {"Server", ApplicationSettings::Instance()->apiUrl},
                 {"Player", StateValue<std::string>{"/me/userId"}()},
                 {"Device id", NativeHelper::GetDeviceID()},
                 {"Device", device.model},
                 {"System", device.operatingSystem},
                 {"Processor", fmt::format("{} × {}", device.processors, device.processor)},
                 {"Screen", fmt::format("{} × {}", screen.width, screen.height)}})
            lines.push_back({fmt::format("{}: {}", name, value)});
        Close();
        PopupDevButtonScroller::Open("SYSTEM", std::move(lines));
    }

protected:
    std::string GetTitle() const override { return "DEVELOPERS"; }

    std::vector<Button> SetButtons() override {
        using Self = TestSuiteCustomEditor;
        // Labels that depend on the game, such as the number of errors, are worked out when this
        // list is built. The speed button has a function to read its state instead.
        return {
            {"Button Machines", {GetIngameID() == 0 ? "Machines\nand spins" : "Debug\nspins"}, Leave(ShowMachines)},
            {"Button Meta Spins", {"Spins of\nmeta-games"}, Act<>(&Self::OpenMetaDebugSpin)},
            {"Button General", {"General"}, Act<>(&Self::OpenDevPopup)},
            {"Button Hidden Objects", {"Hidden\nobjects"}, Act<>(&Self::OpenHiddenObjectDebug)},
            {"Button Lounge", {"VIP\nlounge"}, Act<>(&Self::OpenOtherMetaGame)},

            {"Button Components", {"Component\nviewer"}, Leave([] { ShowComponents().Start(); })},
            {"Button Scratchers", {"Scratcher\nviewer"}, Act<>(&Self::OpenScratcherSymbolListPopup)},
            {"Button Thumbnails", {"Check\nthumbnails"}, Act<>(&Self::CheckSlotImages)},
            {"Button Safe Area", {"Safe area"}, Act<>(&Self::ToggleSafeArea)},
            {"Button Speed", SPEED_LABELS, Act<>(&Self::GoFaster), GetSpeed},

            {"Button Settings", {"Log\nfilters"}, Act<>(&Self::Settings)},
            {"Button System", {"System\ninfo"}, Act<>(&Self::LogSystemInfo)},
            {"Button Vibration", {"Vibration"}, Act<>(&Self::OpenVibrationEditor)},
            {"Button Report", {"Report\na bug"}, Act<>(&Self::OpenCustomReport)},
            {"Button Errors", {fmt::format("Errors\n({})", GetLoggedErrors().size())}, Act<>(&Self::ShowErrors)},
        };
    }

private:
    static constexpr const char *THUMBNAILS = "slotthumb1", *SAFE_AREA = "Dev Safe Area";
    // The order is that of the clicks, and SPEED_LABELS must have the same order and length, since
    // one index serves both.
    static constexpr float SPEEDS[] = {1, 2, 5, 0.25f};
    inline static const std::vector<std::string> SPEED_LABELS{"Speed\n× 1", "Speed\n× 2", "Speed\n× 5", "Speed\n× ¼"};

    // A drawing that isn't there leaves a picture without a texture.
    static bool LacksPicture(const Image* image) { return !image->GetPicture() || !image->GetPicture()->texture; }

    static int GetSpeed() {
        // Comparing for equality works because these four values are exact in binary. A speed that
        // isn't among them gives the end of the array, 4, and 4 % 4 = 0, so it counts as × 1 and
        // the next click leads to × 2.
        const auto* const speed = std::ranges::find(SPEEDS, World::Current().clock.scale);
        return static_cast<int>(speed - SPEEDS) % static_cast<int>(std::size(SPEEDS));
    }
    // Goes round: from × ¼ at index 3, (3 + 1) % 4 = 0 leads back to × 1.
    void GoFaster() { SetGameSpeed(SPEEDS[(GetSpeed() + 1) % std::size(SPEEDS)]); }

    void Lead(const char* scene) {
        Close();
        MetaPopupUtils::OpenPopup({TEST_SUITE, scene}, nullptr);
    }
    // Wraps an action so that the panel is closed before it runs. For what needs more than the
    // opening of a scene, which Lead does.
    Callback<void()> Leave(std::function<void()> then) {
        return Act<>([this, then] {
            Close();
            then();
        });
    }
};
DESCRIBE(TestSuiteCustomEditor, DevEditorSettings,
         OPERATIONS(OpenDevPopup, OpenHiddenObjectDebug, OpenOtherMetaGame, OpenScratcherSymbolListPopup,
                    OpenCustomReport, OpenVibrationEditor, OpenMetaDebugSpin, Settings, CheckSlotImages, ToggleSafeArea,
                    SetGameSpeed, LogSystemInfo))

// Which informational lines the log has, until the program ends.
class TestSuiteSettingsPopup : public DevEditorSettings {
    OBJECT(TestSuiteSettingsPopup)

    void OnClickLogFilter(int index) {
        LogFilter& filter = ApplicationSettings::Instance()->logFilter;
        // The shift binds tighter than the exclusive or, so this flips the one bit at index and
        // leaves the others alone. With the filter at 5 (binary 101), index 2 gives 5 ^ 4 = 1, and
        // a second click gives 5 again.
        filter = static_cast<LogFilter>(static_cast<int>(filter) ^ 1 << index);
    }

protected:
    std::string GetTitle() const override { return "LOG FILTERS"; }

    std::vector<Button> SetButtons() override {
        // A name's place is the number of its bit in LogFilter, from 0 for "System" to 10 for
        // "Sound". A name put in between would shift all that follow to other bits.
        static constexpr const char* NAMES[] = {"System",    "Engine",      "Graph",      "Bundle", "Scene", "Network",
                                                "Analytics", "Performance", "Test suite", "Test",   "Sound"};
        std::vector<Button> buttons;
        for (int i = 0; i < std::ssize(NAMES); ++i)
            buttons.push_back({fmt::format("Button Log {}", NAMES[i]),
                               {fmt::format("{}\n(Off)", NAMES[i]), fmt::format("{}\n(On)", NAMES[i])},
                               Act<>([this, i] { OnClickLogFilter(i); }),
                               [i] { return static_cast<int>(ApplicationSettings::Instance()->logFilter) >> i & 1; }});
        // The function beside each label pair gives 0 or 1, the place of "(Off)" or "(On)" in it:
        // with the filter at 5, bit 1 reads 5 >> 1 & 1 = 0, so "Engine" is off.
        return buttons;
    }
};
DESCRIBE(TestSuiteSettingsPopup, DevEditorSettings, OPERATIONS(OnClickLogFilter))

}

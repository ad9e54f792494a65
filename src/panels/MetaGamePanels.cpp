/*
 * Gives testers two panels of buttons, one for the hidden objects game and one for the VIP lounge.
 * Both build their buttons in SetButtons, tying them to settings keys or to actions. The stage
 * list takes a longer way: its button leads to ShowStages, which fills a searchable popup with the
 * stages of the valid chapters, and a click there starts PlayStage. PlayStage needs the hidden
 * objects screen in the world, so the screen is looked up before the list opens and again once the
 * wait for the debug spin is over.
 */
#include <fmt/core.h>

#include "core/settings/DebugPreferences.h"
#include "panels/DebugSpins.h"
#include "panels/DevEditorSettings.h"
#include "panels/PopupDevButtonScroller.h"
#include "state/Lists.h"
#include "state/metagames/HiddenChapters.h"
#include "state/metagames/HiddenObjects.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/TimeUtils.h"

namespace Korvane {

using namespace HiddenObjects::Utils;

namespace {

// The chapter map goes there by itself, once the server has opened all stages for the tester.
Routine PlayStage(int chapterIndex, int stageIndex) {
    // The spin has to be set before the map hears of the stage. If that fails, the routine ends
    // with the map's target unchanged and no event sent.
    if (!co_await SetMetaGameDebugSpin("HIDDEN_OBJECTS", {1})) co_return;
    // Looked up after the wait, not before it: the tester may have left the screen in the
    // meantime, and then there is nothing to send to.
    const Ref map = World::Current().Find("Popup Manager/Area/Hidden Objects Main");
    if (!map) co_return;
    // The chapter goes by way of the blackboard, since the event carries just the stage. So it
    // must be written before the event is sent. Both indices count from 0.
    BlackboardUtils::SetOrCreateValue(Blackboard::Of(*map), "targetChapterIndex", chapterIndex);
    EventSender::SendEvent(map, {"OnClickStage", 0, stageIndex});
}

void ShowStages() {
    const auto listed =
        BlackboardQueryUtils::ReadValue<List<std::string>>(HiddenObjectsInfo(), "hiddenUniverseSymbolList");
    std::vector<PopupDevButtonScroller::Cell> cells;
    // One counter runs over the stages of all listed chapters. The quotient is the chapter and the
    // remainder the stage, so i = STAGES_OF_A_CHAPTER gives chapter 1, stage 0, shown as the
    // second symbol followed by "1". The bound keeps listed[chapter] in range, and an empty list
    // gives an empty popup.
    for (int i = 0; i < static_cast<int>(listed.size()) * STAGES_OF_A_CHAPTER; ++i) {
        const int chapter = i / STAGES_OF_A_CHAPTER, stage = i % STAGES_OF_A_CHAPTER;
        // The check takes chapters counted from 1, while the list and PlayStage count from 0.
        // Stages of a chapter that fails it are left out.
        if (IsValidChapterIndex(chapter + 1))
            cells.push_back({fmt::format("{} {}", listed[chapter], stage + 1),
                             [chapter, stage] { PlayStage(chapter, stage).Start(); }});
    }
    PopupDevButtonScroller::Open("Select Stage", std::move(cells));
}

}

class DevEditorSettingsHiddenObjects : public DevEditorSettings {
    OBJECT(DevEditorSettingsHiddenObjects)

    Ref<HiddenObjectsChapterData> chapterData;

protected:
    std::string GetTitle() const override { return "HIDDEN OBJECTS"; }

    std::vector<Button> SetButtons() override {
        // Makes an action that sets the key to 0 in the player's own preferences, not in the debug
        // ones. It holds just the pointer, so the key must outlive the button, as a string literal
        // does.
        const auto forget = [](const char* key) { return [key] { Preferences::Current().SetInt(key, 0); }; };
        const auto resetCutScenes = Act<>(&DevEditorSettingsHiddenObjects::OnResetHogCutScene);
        // The default comes first, at index 0, so the symbol at index n of chapterSymbolList
        // stands at n + 1 here.
        std::vector<std::string> chapters{"HOG Chapter Default"};
        for (const std::string& symbol : chapterData->chapterSymbolList) chapters.push_back(symbol);
        return {
            {"Button Reset HOG CutScene", {"Reset\nCutScene"}, resetCutScenes},
            Switch("Button HOG Chapter Setting", "HOG_CHAPTER_SETTING", chapters),
            Switch("Button Show Hint", "HOG_SHOW_HINT", {"Show\nHint(Off)", "Show\nHint(On)"}),
            Switch("Button Show Rect", "HOG_SHOW_RECT", {"Show\nRect(Off)", "Show\nRect(On)"}),
            Switch("Button Show All", "HOG_SHOW_ALL", {"Show\nAll(Off)", "Show\nAll(On)"}),

            Switch("Button Chapter Unlock Easy", "HOG_CHAPTER_UNLOCK_EASY", {"Unlock\nEasy(Off)", "Unlock\nEasy(On)"}),
            {},
            {"Button Reset HOG Level Lock", {"Reset\nLevel Lock"}, resetCutScenes},
            {"Button Reset HOG Booster Tuto",
             {"Reset\nBooster Tuto"},
             forget("HIDDEN_OBJECTS_IS_VIEWED_BOOST_TUTORIAL")},
            {},

            Switch("Button Hog Deal Jackpot", "HOG_DEAL_JACKPOT", {"HogDeal\nJackpot(Off)", "HogDeal\nJackpot(On)"}),
            Switch("Button Hog Deal Big Win", "HOG_DEAL_WIN",
                   {"HogDeal\nWin", "Big", "Super Big", "Mega", "Super Mega", "Epic"}),
            {},
            {},
            {},

            {"Button Open Stage List", {"Stage\nList"}, Act<>(&DevEditorSettingsHiddenObjects::OpenStageListPopup)},
            Switch("Button Total Score Zero", "HOG_TOTAL_SCORE_ZERO", {"Score0\n(Off)", "Score0\n(On)"}),
            {"Button Reset HOG Last Unlocked", {"Reset\nUnlocked Chapter"}, forget("LAST_UNLOCKED_CHAPTER_INDEX")},
            Switch("Button Zoom Enable", "HOG_ZOOM_ENABLE", {"Zoom\n(On)", "Zoom\n(Off)"}),
        };
    }

private:
    void OnResetHogCutScene() {
        // Writes STAGES_OF_A_CHAPTER + 1 keys for each symbol, as the last index is included. The
        // keys stay in the preferences with the value 0.
        for (const std::string& symbol : chapterData->chapterSymbolList)
            for (int stage = 0; stage <= STAGES_OF_A_CHAPTER; ++stage)
                Preferences::Current().SetInt(GetCutSceneKey(symbol, stage), 0);
    }
    void OpenStageListPopup() {
        // Without the map a click on a stage would come to nothing, so the tester is told at once
        // and this panel stays open.
        if (!World::Current().Find("Popup Manager/Area/Hidden Objects Main")) return Say("Enter hog first.");
        Close();
        ShowStages();
    }
};
DESCRIBE(DevEditorSettingsHiddenObjects, DevEditorSettings, FIELDS(chapterData))

class DevEditorSettingsOtherMetaGame : public DevEditorSettings {
    OBJECT(DevEditorSettingsOtherMetaGame)

protected:
    std::string GetTitle() const override { return "VIP LOUNGE"; }

    std::vector<Button> SetButtons() override {
        return {
            Switch("Button Vip Earn Badge", "VIP_LOUNGE_DEBUG_EARN_BADGE",
                   {"Vip\nEarn Badge(Off)", "Vip\nEarn Badge(On)"}),
            Switch("Button Vip Static Badge", BADGES,
                   {"Vip\nBadge\nDefault", "Vip\nBadge(0)", "Vip\nBadge(1)", "Vip\nBadge(2)"}, VipStaticBadge),
            {"Button Vip Lounge Jackpot Spin", {"Jackpot Spin Debug"}, Act<>([this] {
                 Close();
                 ShowDebugSpins("VIP_LOUNGE").Start();
             })},
            Switch("Button Vip Lounge Jackpot Debug", "VIP_LOUNGE_JACKPOT_DEBUG",
                   {"Click Debug Spin(Off)", "Click Debug Spin(On)"}),
        };
    }

private:
    // The switch and VipStaticBadge must use the same key, for the callback reads the choice back
    // from the preferences.
    static constexpr const char* BADGES = "VIP_LOUNGE_DEBUG_STATIC_BADGE";

    // Turns the position of the switch into a badge count. Position 0 is the default and changes
    // nothing, so a count and an end time set earlier stay as they are. The others are one higher
    // than the count they stand for: position 3, labelled "Badge(2)", sets 2.
    static void VipStaticBadge() {
        const int chosen = DebugPreferences::GetInt(BADGES);
        if (chosen == 0) return;
        // In milliseconds: 60 × 60 × 1000.
        constexpr int64_t HOUR = 3'600'000;
        VipLounge::Utils::BenefitEndTimestamp.Set(TimeUtils::GetTimeStamp() + HOUR);  // or it would be over at once
        BlackboardQueryUtils::SetBadgeCount(chosen - 1);
    }
};
DESCRIBE(DevEditorSettingsOtherMetaGame, DevEditorSettings)

}

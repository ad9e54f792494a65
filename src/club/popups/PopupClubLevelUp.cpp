// The club of "clubInfo" has reached a new level.

#include "app/objects/MetaStringDefine.h"
#include "slot/engine/sound/SoundScene.h"
#include "state/rules/ClubUtils.h"
#include "views/PopupView.h"
#include "views/effects/MetaIncreaseNumber.h"

namespace Korvane {

// Says so in a sentence.
class PopupClubLevelUpController : public PopupView {
    OBJECT(PopupClubLevelUpController)

protected:
    // The level is read once and handed to ShowLevel, which a derived popup overrides to present
    // it in its own way.
    void SetUp() override {
        OnClick("Button Ok", &PopupClubLevelUpController::Close);
        ShowLevel(Read<int>("clubInfo/level"));
    }
    void OnBack() override { Close(); }
    virtual void ShowLevel(int level) { SetGlobalText("Text", "POPUP_CLUB_LEVEL_UP_TEXT", level); }
};
DESCRIBE(PopupClubLevelUpController, PopupView)

// Counts up how many members and co-leaders it may have now.
class PopupClubLevelUpNewController : public PopupClubLevelUpController {
    OBJECT(PopupClubLevelUpNewController)

    void ChangeCount() {
        // Starts from the limits of the level before, which ShowLevel has already put on screen.
        // If a limit goes from 20 to 25, the number climbs from 20 to 25 in half a second.
        for (const auto& [base, limitAt] : LIMITS)
            Find(base).Get<MetaIncreaseNumber>()->Reset(
                Find(base).Find("Text"), {.from = limitAt(clubLevel - 1), .to = limitAt(clubLevel), .seconds = 0.5f});
    }

protected:
    void ShowLevel(int level) override {
        // Stored because ChangeCount runs later, after the wait, and has no level passed to it.
        clubLevel = level;
        SetNumber("Text Level", level);
        for (const auto& [base, limitAt] : LIMITS) {
            Find(base).Find("Text").SetNumber(limitAt(level - 1));
            // The mark shows only where this level raised or changed the limit; the other limit
            // counts between equal numbers.
            Find(base).Find("Level Up").SetActive(limitAt(level) != limitAt(level - 1));
        }
        // The sound scene lasts from here until OnClose resets it.
        scene.emplace(MetaStringDefine::SNAPSHOT_LOBBY_POPUP);
        CountSoon();
    }
    void OnClose() override { scene.reset(); }

private:
    static constexpr std::pair<const char*, int (*)(int)> LIMITS[] = {
        {"Club Member Base", ClubUtils::GetClubMaxMemberCount},
        {"Co Captain Base", ClubUtils::GetClubMaxCoCaptainCount}};

    // Leaves the old limits readable for 0.6 seconds before they start to move.
    Routine CountSoon() {
        co_await Seconds(0.6f);
        ChangeCount();
    }

    int clubLevel = 0;
    std::optional<SoundScene> scene;
};
DESCRIBE(PopupClubLevelUpNewController, PopupClubLevelUpController, OPERATIONS(ChangeCount))

}

/*
 * Lets the player claim the daily chests of the buildings and shows what they brought. Each cell
 * keeps its own chest up to date with a countdown, while the popup has another for the button that
 * collects all. Both ways of claiming end in ShowReward, which refreshes cells and button from the
 * state and then opens the reward popup with the answer. That popup leaves out whatever is zero.
 */
#include "app/objects/MetaObjectUtils.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "meta/buildings/Buildings.h"
#include "meta/buildings/DreamBuildingReports.h"
#include "net/KorvaneClientAPI.h"
#include "state/rules/TimeUtils.h"
#include "views/PopupView.h"
#include "views/timers/Countdown.h"
#include "wire/messages/Common.h"
#include "wire/messages/Lounge.h"

namespace Korvane {

using namespace DorodOvuzuz::Utils;
using namespace BlackboardQueryUtils;
using ClientModels::BuildDreamCollectDailyChestResponse;
using ClientModels::Error;

// A building with its daily chest: locked, until its next time, or to be claimed.
class DorodOvuzuzDailyChestController : public BuildingCard {
    OBJECT(DorodOvuzuzDailyChestController)

    void ShowChest(int building) {
        index = building;
        Show(index);
        Find("Chest").SetSprite(DorodOvuzuzBuildingController::BUNDLE, GetChestName(index));
        OnUpdateChest();
    }
    void OnUpdateChest() {
        // Records count buildings from 1. None is found while the building has no chest, which
        // shows it as locked.
        Blackboard* const chest = FindElement(DailyChestList(), "buildingIndex", index + 1);
        const bool isReady = IsChestReady(chest);
        // The former countdown has to end first, since this runs again after each claim and at the
        // end of each countdown.
        untilReady.Stop();
        SetActive("Btn Claim", isReady);
        SetActive("Text Timer", !isReady);
        // The timer's text serves for the locked chest too, and names the level that unlocks it. A
        // chest that is ready needs neither text nor countdown.
        if (!chest) SetGlobalText("Text Timer", "DOROD_OVUZUZ_CHEST_LOCKED", DailyChestUnlockLevel());
        else if (!isReady)
            untilReady.Start(*this, GetNextTime(chest), ShowTimeIn(Find("Text Timer")),
                             Act<>(&DorodOvuzuzDailyChestController::OnUpdateChest));
    }

private:
    int index = 0;
    Countdown untilReady;
};
DESCRIBE(DorodOvuzuzDailyChestController, BuildingCard)

// The chests of all buildings, to be claimed one by one or together. Closed with "over" when the season has ended.
class DorodOvuzuzDailyChestPopupController : public PopupView {
    OBJECT(DorodOvuzuzDailyChestPopupController)

protected:
    void SetUp() override {
        const std::vector<Element> cells = Find("Cells").GetChildren();
        // The order of the cells in the scene decides which building each one shows. The button
        // sends i + 1, since the server counts from 1.
        for (int i = 0; i < std::ssize(cells); ++i) {
            cells[i].Get<DorodOvuzuzDailyChestController>()->ShowChest(i);
            cells[i].Find("Btn Claim").OnClick(Act<>([this, i] { return CollectDailyChest(i + 1); }));
        }
        OnClick("Button Collect", &DorodOvuzuzDailyChestPopupController::CollectAllDailyChest);
        // Closes the popup if the season ends while it is open. If it had ended before, the popup
        // stays, so that chests can still be looked at.
        if (!IsSeasonEnded())
            FollowChanges([this] {
                if (IsSeasonEnded()) Close();
            });
        UpdateCollectAllButton();
    }

private:
    // It is looked at again whenever a chest becomes ready.
    void UpdateCollectAllButton() {
        // 0 stands for no chest that is still waiting. At time 100, chests due at 90, 150 and 120
        // make the button ready and set the countdown to 120; when that runs out, this is called
        // again and finds 150.
        int64_t next = 0;
        bool isReady = false;
        for (Blackboard* const chest : DailyChestList()) {
            const int64_t ready = GetNextTime(chest);
            if (ready <= TimeUtils::GetTimeStamp()) isReady = true;
            else if (next == 0 || ready < next) next = ready;
        }
        Find("Button Collect").SetBool(isReady);
        // Stopped even if no new one starts, or else an outdated countdown would go on after a
        // claim.
        untilNext.Stop();
        if (next > 0)
            untilNext.Start(*this, next, {}, Act<>(&DorodOvuzuzDailyChestPopupController::UpdateCollectAllButton));
    }

    Routine CollectDailyChest(int buildingIndex) {
        SendClickEvent(GetContextId(), "GIFT_CLAIM");
        // TakeDailyChests is handed over as what applies the answer, so that ShowReward can read
        // the chests' new times from the state.
        co_await ShowReward(co_await Ask(KorvaneClientAPI::RequestVizadDreamCollectDailyChest,
                                         {.buildingIndex = buildingIndex}, {.apply = TakeDailyChests}));
    }
    Routine CollectAllDailyChest() {
        SendClickEvent(GetContextId(), "GIFT_COLLECT_ALL");
        co_await ShowReward(
            co_await Ask(KorvaneClientAPI::RequestVizadDreamCollectAllDailyChest, {}, {.apply = TakeDailyChests}));
    }

    Routine ShowReward(ServerAnswer<BuildDreamCollectDailyChestResponse> answer) {
        // Checked before anything else: once the season is over there is nothing to refresh, and
        // the opener learns of it by "over".
        if (answer.error.errorCode == Error::BUILD_DREAM_NOT_ACTIVE_ERROR) co_return CloseWith("over");
        // Cells and button are refreshed even if the request failed, so that they match the state
        // again.
        for (const Element& cell : Find("Cells").GetChildren())
            cell.Get<DorodOvuzuzDailyChestController>()->OnUpdateChest();
        UpdateCollectAllButton();
        if (!answer) co_return;
        // Put on this popup's board under a fixed name, in place of the last claim's. The reward
        // popup reads its values below "earned".
        const Ref earned = ClientAPI2Blackboard::ReplaceChild(&Board(), "earned", *answer);
        co_await ShowPopup(
            {DorodOvuzuzBuildingController::BUNDLE, "Popup Dorod Ovuzuz Daily Chest Total Rewards Scene"},
            {{"earned", earned}, {"_biContextID", GetContextId()}});
    }

    Countdown untilNext;
};
DESCRIBE(DorodOvuzuzDailyChestPopupController, PopupView)

// What chests have brought.
class DorodOvuzuzDailyChestRewardPopupController : public PopupView {
    OBJECT(DorodOvuzuzDailyChestRewardPopupController)

protected:
    void SetUp() override {
        Add("Coin", "COMMA_STYLE_COIN", Read<int64_t>("earned/earnedCredit"));
        // Each kind gives its name to the picture and to the text's key, so both have to exist for
        // all in DEPOT_KINDS.
        for (const char* const kind : DEPOT_KINDS)
            Add(fmt::format("Depot {}", kind), fmt::format("DOROD_OVUZUZ_COMMON_REWARD_{}", kind),
                CountDepots(Read<Ref<Blackboard>>("earned/earnedDepot", nullptr), kind));
        Add("VIP Lounge Point", "VIP_LOUNGE_REWARD_VLP", Read<int64_t>("earned/earnedLoungePoint"));
        Add("Wild Puzzle", "DOROD_OVUZUZ_COMMON_REWARD_WILD_PUZZLE", Read<int>("earned/earnedWildPuzzleCount"));
        OnClick("Button Collect", &DorodOvuzuzDailyChestRewardPopupController::Close);
    }

private:
    void Add(const std::string& image, const std::string& text, int64_t count) const {
        // This is what keeps rewards that didn't come out of the list, so SetUp can add them all
        // without asking.
        if (count <= 0) return;
        const Element cell = Element::Of(MetaObjectUtils::MakePrefab(DorodOvuzuzBuildingController::BUNDLE,
                                                                     "Dream Reward", Find("Contents").GetObject()));
        // The picture is a template of its own inside the cell, so a new reward needs one whose
        // name ends like the image given here.
        MetaObjectUtils::MakePrefab("Image Common Reward " + image, cell.Find("Image Area").GetObject());
        cell.Find("Text").SetGlobalText(text, count);
    }
};
DESCRIBE(DorodOvuzuzDailyChestRewardPopupController, PopupView)

}

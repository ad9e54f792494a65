/*
 * Lays out a list of granted rewards as cells and lets them be collected once. SetUp clones a cell
 * for each reward whose kind has a picture and names it by the reward's place in the list, and
 * later steps find the cells of coins again by that name. The button, the back key and the timer
 * of "autoClose" all lead to Collect, which applies the rewards if asked, opens the card packs in
 * turn, may leave the caller to a booster, and then closes.
 */
#include "app/objects/MetaObjectUtils.h"
#include "core/spin/AutoSpinPatience.h"
#include "engine/base/Log.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/layout/Rectangle.h"
#include "slot/engine/sound/GSManager.h"
#include "state/metagames/VipLounge.h"
#include "state/rewards/RewardKinds.h"
#include "state/rewards/Rewards.h"
#include "state/rules/NumberUtils.h"
#include "views/PopupView.h"
#include "views/effects/CoinShower.h"
#include "views/effects/MetaIncreaseNumber.h"
#include "views/rewards/RewardBoosters.h"
#include "views/rewards/RewardCell.h"
#include "views/rewards/RewardPopups.h"

namespace Korvane {

using ClientModels::RewardType;

// Shows the results of its "rewardList". To collect them opens the packs of cards among them, and may lead to a
// booster. With "autoClose" it doesn't wait for the player, and closes with true if he hasn't come.
class PopupCommonRewardController : public PopupView {
    OBJECT(PopupCommonRewardController)

    Ref<SceneObject> item;   // the template of a cell
    Ref<SceneObject> items;  // what the cells stand below

    Routine Collect() {
        // The button, OnBack and CollectAfter can each come here. The first call goes on and later
        // ones return, so the rewards are applied no more than once.
        if (std::exchange(isCollected, true)) co_return;
        Find("Button Collect").SetBool(false);
        const bool applies = Read<bool>("applyEarnValues", false);
        // Stands before the first co_await, so the rewards are applied in the same step that sets
        // isCollected, and before any pack is opened.
        if (applies) BlackboardQueryUtils::ApplyRewardResult(rewardList);
        // The shower starts from the first coins in the list. Without coins, or when nothing is
        // applied, a sound takes its place.
        if (const auto coins = FindCoins(); applies && !coins.empty())
            CoinShower::Start(*Find(GetItemName(coins[0])).GetObject());
        else PlayRewardSound("UI_Coin_Add");
        co_await CheckMergeCardPack();
        if (co_await RewardBoosters::CheckRewardBoost(sceneObject, rewardList)) {
            Root().Send({"OnTriggerBoost"});
            MetaObjectUtils::SetCalleeCaller(*sceneObject, nullptr);  // the booster answers in its place
        }
        CloseWith(isUnattended);
    }

    void PlayRewardSound(std::string id) {
        if (Read<bool>("playSound", true)) GSManager::Play(id);
    }

    // Lets the lounge's benefit fly to the first coins.
    void SendGlobalVIPLoungeRewardEvent() {
        const std::vector<int> coins = FindCoins();
        // A list without coins has no cell to fly to, so the button serves as the target.
        const Element target = coins.empty() ? Find("Button Collect") : Find(GetItemName(coins[0])).Find("Text");
        EventSender::SendGlobalEvent({"OnVIPLoungeReward", 0, Ref(target.GetObject())});
    }
    // Rolls all coins up by it.
    void UpdateVIPLoungeRewardCredit() {
        const int64_t numerator =
            BlackboardQueryUtils::GetVIPLoungeVelmoraRewardNumerator("REWARD_INCREASE_PERCENTAGE");
        for (const int index : FindCoins()) {
            const Element cell = Find(GetItemName(index));
            const int64_t credit = ShownReward{rewardList[index]}.Get("credit");
            // Both amounts are worked out from the reward's own credit and not from the text on
            // show, so a second call doesn't add the benefit twice.
            cell.Get<MetaIncreaseNumber>()->Reset(
                cell.Find("Text"),
                {"TEXT_COIN_BONUS", credit, NumberUtils::GetMultiplierNumeratorValue(credit, numerator), 0.2f});
        }
    }

protected:
    void SetUp() override {
        rewardList = Read<BlackboardList>("rewardList", {});
        if (const auto title = Read<std::string>("title", ""); !title.empty()) SetText("Title Area/Text", title);
        OnClick("Button Collect", &PopupCommonRewardController::Collect);
        const auto checkScene = Read<RewardCheckScene>("rewardCheckScene", RewardCheckScene::DEFAULT);
        for (int index = 0; index < std::ssize(rewardList); ++index) {
            const ShownReward shown{.reward = rewardList[index], .checkScene = checkScene};
            if (shown.GetType() == RewardType::UNKNOWN) Log::Warning("A reward of an unknown kind is passed over.");
            // A reward without a picture gets no cell, yet its index is used up: if the second of
            // three is passed over, the cells are "Item 01" and "Item 03". The names must
            // therefore come from the index in the list, not from a count of the cells.
            if (!RewardKind::Of(shown.GetType()).look.image) continue;
            const Element cell =
                Element::Of(&Clone(*item, items, [&](SceneObject& copy) { copy.name = GetItemName(index); }));
            MetaCommonRewardUtils::CommonRewardResultSetter({cell.Find("Image Area"), cell.Find("Text"), true}, shown);
            if (cell.Find("Text").GetText().empty())  // all of the cell is the picture's then
                for (const char* const part : {"Rays", "Image Area"})
                    if (SceneObject* const object = cell.GetObject()->FindChild(part))
                        Ref(object->Get<Rectangle>())->SetAnchoredPosition({});
        }
        // Counts the cells, so it has to follow the loop that makes them.
        MakeRoom();
        Reveal();
        PlayRewardSound("UI_Gift_Item");
        if (Read<bool>("autoClose", false)) CollectAfter(AutoSpinPatience::READ);
    }
    void OnBack() override { Collect(); }
    void OnClose() override { EventSender::SendGlobalMetaEvent({"OnCollectCommonRewards"}); }

private:
    static std::string GetItemName(int index) { return fmt::format("Item {:02}", index + 1); }
    static bool IsPackToOpen(Blackboard* reward) {
        const RewardType type = ShownReward{reward}.GetType();
        return (type == RewardType::MERGE_CARD_ALBUM_NORMAL_CARD_PACK ||
                type == RewardType::MERGE_CARD_ALBUM_SELECT_CARD_PACK) &&
               !reward->GetValue<bool>("isSentToInbox");
    }

    // Few stand in the middle, and large; more than a row holds stand closer together, in rows from the top.
    void MakeRoom() const {
        // Up to 4 cells are enlarged, exactly 5 keep the layout of the scene, and from 6 on the
        // grid gets smaller cells.
        constexpr size_t FEW = 4, ROW = 5;
        const size_t count = items->GetChildren().size();
        if (count <= FEW) items->transform.scale = {1.25f, 1.25f, 1};
        if (count <= ROW) return;
        const Ref grid = items->Get<GridLayout>();
        grid->cellSize = {150, 212};
        grid->padding.top = 6;
        grid->OnFieldsWritten();
    }
    // One after the other.
    Routine Reveal() {
        // The first cell appears after 0.2 seconds and each further one 0.09 later, so the third
        // comes at about 0.38. SetUp doesn't wait for this.
        co_await Seconds(0.2f);
        for (size_t index = 0; index < items->GetChildren().size(); ++index) {
            Ref(items->GetChildren()[index]->Get<Animator>())->SetBool("Active", true);
            co_await Seconds(0.09f);
        }
    }

    Routine CollectAfter(float seconds) {
        co_await Seconds(seconds);
        // Set before Collect, which closes with it. If the player was first, isCollected is
        // already true, this stays false, and the call below returns at once.
        isUnattended = !isCollected;
        Collect();
    }

    // Gives places in rewardList, in its order, which GetItemName turns into the names of cells.
    std::vector<int> FindCoins() const {
        std::vector<int> found;
        for (int index = 0; index < std::ssize(rewardList); ++index)
            if (ShownReward{rewardList[index]}.GetType() == RewardType::CREDIT) found.push_back(index);
        return found;
    }

    Routine CheckMergeCardPack() {
        for (const Ref<Blackboard>& reward : rewardList) {
            if (!reward || !IsPackToOpen(reward)) continue;
            // The routine below takes its reward from "response", so the packs go one at a time:
            // each is waited for before the next overwrites it. It is told not to apply anything,
            // as Collect has done so already where that was asked.
            Write("response", reward);
            co_await MetaCommonRewardUtils::RewardResultProcessCoroutine(sceneObject, ShownReward{reward}.GetType(),
                                                                         false);
        }
    }

    BlackboardList rewardList;
    bool isCollected = false, isUnattended = false;
};

DESCRIBE(PopupCommonRewardController, PopupView, FIELDS(item, items),
         OPERATIONS(Collect, PlayRewardSound, SendGlobalVIPLoungeRewardEvent, UpdateVIPLoungeRewardCredit))

}

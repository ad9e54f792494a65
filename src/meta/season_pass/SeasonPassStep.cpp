/*
 * Draws one level of the pass's track with its free and its paid side, and fills the cells of
 * single rewards. Show takes the pass's state and the rewards of a level, sets the gauge and hands
 * both sides to ShowSide, which fills the cells through ShowSeasonPassReward. Clicks go out
 * through onClaim with the level that was shown last, and Celebrate relies on the rewards that
 * Show has kept.
 */
#include "meta/season_pass/SeasonPassStep.h"

#include "core/text/StringTableUtils.h"
#include "slot/engine/sound/GSManager.h"
#include "state/rewards/RewardAmounts.h"
#include "views/rewards/RewardCell.h"
#include "wire/messages/Reward.h"

namespace Korvane {

using ClientModels::RewardType;

namespace {

// The cells are named from "Cell Item 1" up to this number; further rewards of a side aren't
// drawn.
constexpr int MAX_REWARD_CELL_ITEM_COUNT = 2;

// The keys of the texts that tell how much there is. The other kinds tell it in short.
constexpr std::pair<RewardType, const char*> TEXTS[] = {
    {RewardType::CREDIT, "EPIC_PASS_REWARD_COIN_TEXT"},
    {RewardType::CREDIT_WITH_MULTIPLIER, "EPIC_PASS_REWARD_COIN_TEXT"},
    {RewardType::GEM, "EPIC_PASS_REWARD_GEM_TEXT"},
    {RewardType::DAILY_BONUS_WHEEL_SPIN, "EPIC_PASS_REWARD_DAILY_SPIN_TEXT"},
    {RewardType::TICKETED_BONUS_TICKET, "EPIC_PASS_REWARD_TICKETED_BONUS_TICKET_TEXT"},
    {RewardType::SCRATCHER_FOR_INBOX, "EPIC_PASS_REWARD_SCRATCHER_TEXT"},
    {RewardType::HIDDEN_UNIVERSE_FINDER, "EPIC_PASS_REWARD_FINDER_TEXT"},
    {RewardType::VIP_LOUNGE_OPEN_TICKET, "EPIC_PASS_REWARD_VIP_LOUNGE_TICKET_TEXT"},
    {RewardType::DEPOT, "EPIC_PASS_REWARD_DEPOT_TEXT"},
    {RewardType::WILD_PUZZLE, "EPIC_PASS_REWARD_WILD_PUZZLE_TEXT"},
    {RewardType::MERGE_CARD_ALBUM_NORMAL_CARD_PACK_FOR_INBOX, "EPIC_PASS_REWARD_MERGE_CARD_PACK_NORMAL_TEXT"},
    {RewardType::MERGE_CARD_ALBUM_SELECT_CARD_PACK_FOR_INBOX, "EPIC_PASS_REWARD_MERGE_CARD_PACK_SELECT_TEXT"}};

std::string GetText(const ShownReward& shown, bool isPopupReward) {
    const auto text = std::ranges::find(TEXTS, shown.GetType(), &std::pair<RewardType, const char*>::first);
    if (text == std::end(TEXTS)) return MetaCommonRewardUtils::GetCommonRewardAmountSimpleText(shown);
    // Tickets need numbers of their own and go on to the next statement; the other kinds in the
    // table show their plain amount.
    if (shown.GetType() != RewardType::TICKETED_BONUS_TICKET)
        return StringTableUtils::GetGlobalText(text->second, {MetaCommonRewardUtils::GetRewardAmount(shown)});
    // On the track the bet is the sum of two parts: a base of 1000 with 500 extra shows 1500. In a
    // popup, a missing ticket count reads as 1.
    return isPopupReward
               ? StringTableUtils::GetGlobalText("EPIC_PASS_REWARD_POPUP_TICKETED_BONUS_TICKET_TEXT",
                                                 {shown.Get("ticketCount", 1)})
               : StringTableUtils::GetGlobalText(text->second, {shown.Get("baseBet") + shown.Get("extraBet")});
}

}

void ShowSeasonPassReward(const Element& item, Blackboard* reward, bool isPopupReward) {
    const ShownReward given{reward};
    // The type comes from the reward itself, the details from its description.
    const ShownReward shown{.reward = given.GetDescription(), .isInbox = true, .type = given.GetType()};
    const Element area = item.Find("Image Reward Area");
    for (const auto& earlier : area.GetObject()->GetChildren()) Destroy(*earlier);  // it may have shown another
    MetaCommonRewardUtils::CommonRewardResultSetter({area}, shown);
    item.Find("Text Reward Item").SetText(GetText(shown, isPopupReward));
    constexpr RewardType BY_INBOX[] = {RewardType::SCRATCHER_FOR_INBOX,
                                       RewardType::MERGE_CARD_ALBUM_NORMAL_CARD_PACK_FOR_INBOX,
                                       RewardType::MERGE_CARD_ALBUM_SELECT_CARD_PACK_FOR_INBOX};
    item.Find("Image Tag").SetActive(shown.Get<bool>("inboxInfo") || std::ranges::count(BY_INBOX, shown.GetType()) > 0);
}

void SeasonPassStep::SetUp() {
    // The level is read when the click comes, so setting up once also serves the levels that Show
    // brings later.
    OnClick("Free Pass Rewards", [this] { onClaim(level, false); });
    OnClick("Vivo Dizu Rewards", [this] { onClaim(level, true); });
}

void SeasonPassStep::Show(const SeasonPassInfo& pass, int newLevel, Blackboard* rewards) {
    level = newLevel;
    const bool isReached = level <= pass.now.number;
    const Element gauge = Find("Gauge Level");
    // With the pass at level 5, steps 1 to 4 are full, step 5 shows how far the level has come,
    // and step 6 is empty.
    gauge.SetFloat(level < pass.now.number ? 1 : isReached ? pass.GetFill(pass.now) : 0);
    gauge.Find("Active").SetActive(isReached);
    gauge.Find("Text Level").SetNumber(level);
    ShowSide("Free Pass Rewards", {rewards, false}, isReached, false);
    ShowSide("Vivo Dizu Rewards", {rewards, true}, isReached, !pass.isPaid);
    Find("Rewards Level Cover").SetActive(level == pass.now.number);
    // The order matters: the free side is at index 0 and the paid one at index 1, because
    // Celebrate uses its bool as the index.
    shown = {SeasonPassReward(rewards, false).rewards, SeasonPassReward(rewards, true).rewards};
}

void SeasonPassStep::Celebrate(bool isPaid) const {
    const Element effect = Find(isPaid ? "Vivo Dizu Rewards" : "Free Pass Rewards").Find("Effect Collect");
    effect.SetActive(false);  // begins anew
    effect.SetActive(true);
    // The first reward decides the sound; a side without rewards lights up in silence.
    if (!shown[isPaid].empty())
        GSManager::Play(MetaCommonRewardUtils::GetRewardSoundName(ShownReward{shown[isPaid][0]}.GetType()));
}

void SeasonPassStep::ShowSide(const char* name, const SeasonPassReward& side, bool isReached, bool isLocked) const {
    const Element area = Find(name);
    // Cells beyond the rewards are hidden, since the view may have shown a level with more of them
    // before.
    for (int i = 0; i < MAX_REWARD_CELL_ITEM_COUNT; ++i) {
        const Element item = area.Find(fmt::format("Cell Item {}", i + 1));
        item.SetActive(i < std::ssize(side.rewards));
        if (i < std::ssize(side.rewards)) ShowSeasonPassReward(item, side.rewards[i]);
    }
    // A reached paid side with rewards stays unclaimable until the pass is bought. It shows the
    // lock then, but not the cover, which is for sides that are claimed or not reached yet.
    const bool isClaimable = isReached && !side.isClaimed && !isLocked && !side.rewards.empty();
    area.SetBool(isClaimable);
    area.Find("Select Outline").SetActive(isClaimable);
    area.Find("Cover").SetActive(side.isClaimed || !isReached);
    area.Find("Collected").SetActive(side.isClaimed);
    area.Find("Locked").SetActive(isLocked);
}

DESCRIBE(SeasonPassStep, View)

}

/*
 * Draws the parts that several league views have in common: icons that replace one another in an
 * area, the table of rewards, the ladder of tiers, and the check for a list's end. The functions
 * keep no state of their own. What shows is told by the children of an area, so an area given to
 * them must hold nothing else, as those children are destroyed.
 */
#include "club/leagues/LeagueViews.h"

#include "app/objects/MetaObjectUtils.h"
#include "state/PlayerRecord.h"
#include "state/rules/ClubUtils.h"
#include "state/social/LeagueTexts.h"
#include "views/icons/MetaIconUtils.h"
#include "wire/messages/Common.h"

namespace Korvane {

void ShowOnly(const Element& area, const std::string& assetName) {
    SceneObject& parent = *area.GetObject();
    // A template that is there already stays as it is, so repeated calls don't build it anew. This
    // needs the made object to be found under the asset's name.
    if (parent.Find(assetName)) return;
    for (const auto& before : parent.GetChildren()) Destroy(*before);
    MetaObjectUtils::MakePrefab(MetaStringDefine::LOBBY_BUNDLE_NAME(), assetName, &parent);
}

void ShowClubSymbol(const Element& area, const std::string& symbol) {
    const auto& shown = area.GetObject()->GetChildren();
    // The last child counts as the symbol that shows, and its name is compared with the wanted
    // one. A row drawn again for the same club thus keeps its object.
    if (!shown.empty() && shown.back()->name == symbol) return;
    for (const auto& before : shown) Destroy(*before);
    MetaIconUtils::MakeClubSymbolIconObject(symbol, area.GetObject());
}

void ShowTierIcon(const Element& area, int tier) {
    // Unlike the symbol, the icon is made anew on each call, even for the same tier.
    for (const auto& before : area.GetObject()->GetChildren()) Destroy(*before);
    MetaIconUtils::MakeClubTierIconObject(tier, area.GetObject());
}

void ShowLeagueRewards(const Element& popup, Blackboard* leagueResponse) {
    const LeagueUnit unit = LeagueUnit::Of(leagueResponse);
    for (int number = 0; const LeagueRewardGroup& group : LeagueRewardGroup::Of(leagueResponse)) {
        // Raised before use and filled to two digits, so the first group goes to "Reward Group
        // 01". The popup must have a row for each group of the response; rows beyond them are left
        // as they are.
        const Element row = popup.Find(fmt::format("Reward Group {:02}", ++number));
        row.Find("Text Rank Cell 01").SetNumber(group.firstRank);
        row.Find("Text Rank Cell 02").SetNumber(group.lastRank);
        row.Find("Text Club Tier").SetText(GetTierSprite(group.tier));
        row.Find("Text Reward").SetGlobalText("SIMPLE_COIN", group.coins);
        // A group's tier is where its clubs go next. In a unit of tier 3, a group with tier 4
        // shows the promote mark, one with 3 remain, and one with 2 demote.
        row.Find("Rank Cell Promote").SetActive(group.tier > unit.tier);
        row.Find("Rank Cell Remain").SetActive(group.tier == unit.tier);
        row.Find("Rank Cell Demote").SetActive(group.tier < unit.tier);
    }
    popup.Find("Title Area/Text Club Tier Title").SetText(GetTierSprite(unit.tier));
    const char* const description =
        unit.CanPromote() ? "POPUP_LEAGUE_REWARD_DESC_TEXT" : "POPUP_LEAGUE_REWARD_DESC_HIGHEST_TEXT";
    // The index counts from 0 and the text from 1, so an indexPromote of 4 is written as 5.
    popup.Find("Text Description").SetGlobalText(description, unit.indexPromote + 1);
}

void ShowAllTiers(Blackboard* allTierResponse, Blackboard* myTierInfo, const List<Ref<SceneObject>>& groups,
                  const List<Ref<SceneObject>>& tiers) {
    using namespace BlackboardQueryUtils;
    const int mine = ReadValue<int>(myTierInfo, "leagueTier");
    const int opened = ReadValue<int>(allTierResponse, "maxOpenedLeagueTier");
    for (int group = 0; group < std::ssize(groups); ++group) {
        auto* const animator = groups[group]->Get<Animator>();
        if (!animator) continue;
        // A group is locked when it lies wholly above the highest open tier. If that tier is in
        // group 1, groups 0 and 1 are open and those from 2 on are locked.
        animator->SetBool("IsLock", ClubUtils::GetClubTierGroup(opened) < group);
        animator->SetBool("IsHighlight", ClubUtils::GetClubTierGroup(mine) == group);
    }
    const auto statuses = ReadValue<BlackboardList>(allTierResponse, "tierList");
    for (int tier = 0; tier < std::ssize(tiers); ++tier) {
        tiers[tier]->SetActive(opened >= tier);
        auto* const animator = tiers[tier]->Get<Animator>();
        // A tier gets its highlight and prize only if it is open, has an animator and has an entry
        // in the answer. The last check also keeps the index below within the list.
        if (!animator || opened < tier || tier >= std::ssize(statuses)) continue;
        animator->SetBool("IsHighlight", tier == mine);
        const int64_t prize = AsClubReward(ReadValue<int64_t>(statuses[tier], "firstPlaceReward"));
        Element::Of(tiers[tier]).Find("Text Prize").SetGlobalText("POPUP_ALL_TIERS_PRIZE_TEXT", prize);
    }
}

void OnListEnd(RecyclingList& list, Callback<void()> action) {
    const Callback<void()> check = [list = Ref(&list), action] {
        // At the end both events can pass this check again and again, so the action must bear
        // being called repeatedly.
        if (list->GetRemaining() <= 0) action();
    };
    list.onScrolled.listeners.Add(check);
    list.onPulled.listeners.Add([check](double) { check(); });
}

}

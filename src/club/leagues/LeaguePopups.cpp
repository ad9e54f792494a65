/*
 * Fills four popups of the league from the blackboard. The result and rewards popups already have
 * their data when they are set up, so they draw it at once. The all-tiers and top-list popups
 * first ask the server: they put the answer on their own board, then read it back from there and
 * hand it to the view that draws it. Both close when the player's club is gone.
 */
#include "app/requests/AskAsMember.h"
#include "club/leagues/ClubAllTierIconCellCreator.h"
#include "club/leagues/ClubLeagueRankList.h"
#include "club/leagues/LeagueViews.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "net/KorvaneClientAPI.h"
#include "state/social/LeagueTexts.h"
#include "views/PopupView.h"
#include "wire/messages/Club.h"
#include "wire/messages/Common.h"

// The league's small popups.
namespace Korvane {

// How the last week has ended, by its "leagueResultInfo".
class PopupClubLeagueResultController : public PopupView {
    OBJECT(PopupClubLeagueResultController)

protected:
    void SetUp() override {
        using enum ClientModels::TierChangeType;
        // Tier and message come ready as texts from LeagueResult, while the icon further down
        // needs the bare number and so reads "leagueTier" from the board itself.
        const LeagueResult result = LeagueResult::Of(Read<Ref<Blackboard>>("leagueResultInfo"));
        SetActive("Icon Arrow Up", result.change == PROMOTE);
        SetActive("Icon Arrow Remain", result.change == REMAIN);
        SetActive("Icon Arrow Down", result.change == DEMOTE);
        SetActive("Promotion", result.change == PROMOTE);
        // The title is replaced only after a promotion. With the other two results it keeps the
        // text that the popup was built with.
        if (result.change == PROMOTE) SetGlobalText("Title Area/Text", "POPUP_LEAGUE_RESULT_PROMOTED");
        SetText("Text Tier", result.tier);
        SetText("Text Message", result.message);
        ShowTierIcon(Find("Tier Icon Area"), Read<int>("leagueResultInfo/leagueTier"));
        OnClick("Button OK", &PopupClubLeagueResultController::Close);
    }
};
DESCRIBE(PopupClubLeagueResultController, PopupView)

// What each place of its "leagueResponse" brings.
class PopupClubLeagueRewardsController : public PopupView {
    OBJECT(PopupClubLeagueRewardsController)

protected:
    void SetUp() override { ShowLeagueRewards(Root(), Read<Ref<Blackboard>>("leagueResponse")); }
};
DESCRIBE(PopupClubLeagueRewardsController, PopupView)

// All tiers with their first prizes, and that of its "leagueResponse" among them.
class PopupClubAllTiersController : public PopupView {
    OBJECT(PopupClubAllTiersController)

protected:
    void SetUp() override {
        // Set before the request goes out, so the popup can close while the answer is still on its
        // way.
        OnMetaEvent("OnRemovedClub", &PopupClubAllTiersController::Close);
        Load();
    }

private:
    Routine Load() {
        // The popup has a "Loading" object of its own, hence no common one. It goes off with or
        // without an answer, and without one the groups aren't turned on here.
        const auto answer = co_await AskAsMember(KorvaneClientAPI::RequestClubAllTiers, {}, {.showsLoading = false});
        SetActive("Loading", false);
        if (!answer) co_return;
        ClientAPI2Blackboard::ReplaceChild(&Board(), "clubAllTierResponse", *answer);
        SetActive("Groups", true);
        // The place in these lists is the number of the group or tier, so the order of the
        // children in the scene matters. If the first group holds three prizes, they are tiers 0
        // to 2, and the second group begins with tier 3.
        List<Ref<SceneObject>> groups, tiers;
        for (const auto& group : Find("Groups").GetObject()->GetChildren()) {
            groups.push_back(group.get());
            for (const auto& tier : group->Find("Prizes")->GetChildren()) tiers.push_back(tier.get());
        }
        ShowAllTiers(Read<Ref<Blackboard>>("clubAllTierResponse"), Read<Ref<Blackboard>>("leagueResponse/tierInfo"),
                     groups, tiers);
        // Must be on the board before RefreshInfo, which gets the whole board and not the tier
        // info by itself.
        Write("clubTierInfo", Read<Ref<Blackboard>>("leagueResponse/tierInfo"));
        Find("Ladder").Get<ClubAllTierIconCellCreator>()->RefreshInfo(&Board());
    }
};
DESCRIBE(PopupClubAllTiersController, PopupView)

// The best clubs of all.
class PopupClubTopListController : public PopupView {
    OBJECT(PopupClubTopListController)

protected:
    void SetUp() override {
        OnMetaEvent("OnRemovedClub", &PopupClubTopListController::Close);
        Load();
    }

private:
    Routine Load() {
        const auto answer = co_await AskAsMember(KorvaneClientAPI::RequestClubTopList, {}, {.showsLoading = false});
        SetActive("Loading", false);
        if (!answer) co_return;
        // The list goes through the board because ShowTop takes blackboard records and not the
        // message's own type. If nothing can be read there, ShowTop gets an empty list.
        ClientAPI2Blackboard::SerializeList(&Board(), "topClubList", answer->topClubList);
        Find("List").Get<ClubLeagueRankList>()->ShowTop(Read<BlackboardList>("topClubList", {}));
    }
};
DESCRIBE(PopupClubTopListController, PopupView)

}

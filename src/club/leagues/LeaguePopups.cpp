#include "club/leagues/ClubAllTierIconCellCreator.h"
#include "club/leagues/ClubLeagueRankList.h"
#include "views/Performing.h"
#include "views/PopupView.h"

// The league's small popups.
namespace Korvane {

// How the last week has ended, by its "leagueResultInfo".
class PopupClubLeagueResultController : public PopupView {
    OBJECT(PopupClubLeagueResultController)

protected:
    void SetUp() override {
        Perform(*this, "GetClubLeagueResultInfoBB", {{"leagueResultValue", "leagueResultInfo"}});
        Perform(
            *this, "MakeClubTierIcon",
            {{"clubTierValue", "leagueResultInfo/leagueTier"}, {"parent", Ref(Find("Tier Icon Area").GetObject())}});
        ShowVariables(*this);
        OnClick("Button OK", &PopupClubLeagueResultController::Close);
    }
};
DESCRIBE(PopupClubLeagueResultController, PopupView)

// What each place of its "leagueResponse" brings.
class PopupClubLeagueRewardsController : public PopupView {
    OBJECT(PopupClubLeagueRewardsController)

protected:
    void SetUp() override { Perform(*this, "UpdateClubRewardsPopup", {{"leagueInfoResponse", "leagueResponse"}}); }
};
DESCRIBE(PopupClubLeagueRewardsController, PopupView)

// All tiers with their first prizes, and that of its "leagueResponse" among them.
class PopupClubAllTiersController : public PopupView {
    OBJECT(PopupClubAllTiersController)

protected:
    void SetUp() override {
        OnMetaEvent("OnRemovedClub", &PopupClubAllTiersController::Close);
        Load();
    }

private:
    Routine Load() {
        const bool isRead = co_await Await(this, "RequestClubAllTier");
        SetActive("Loading", false);
        if (!isRead) co_return;
        SetActive("Groups", true);
        List<Ref<SceneObject>> groups, tiers;
        for (const auto& group : Find("Groups").GetObject()->GetChildren()) {
            groups.push_back(group.get());
            for (const auto& tier : group->Find("Prizes")->GetChildren()) tiers.push_back(tier.get());
        }
        Perform(*this, "UpdateClubAllTierInfo",
                {{"clubLeagueTierResponseBB", Read<Ref<Blackboard>>("clubAllTierResponse")},
                 {"clubTierInfoBB", Read<Ref<Blackboard>>("leagueResponse/tierInfo")},
                 {"tierGroupList", groups},
                 {"tierList", tiers}});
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
        const bool isRead = co_await Await(this, "RequestClubTopList");
        SetActive("Loading", false);
        if (!isRead) co_return;
        Find("List").Get<ClubLeagueRankList>()->ShowTop(Read<BlackboardList>("clubTopListResponse/topClubList", {}));
    }
};
DESCRIBE(PopupClubTopListController, PopupView)

}

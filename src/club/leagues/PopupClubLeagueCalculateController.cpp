/*
 * Runs the popup that ranks all clubs. A first request tells the highest tier, the player's place
 * and the time of the ranking; then each tier gets its rows in pages, kept by tier so that going
 * back needs no new request. Taps in the rows arrive as events, and scrolling to an end asks for
 * the page beyond it. Pages must carry the time of the same ranking, or everything is cleared and
 * begins again. An empty list of tiers means that there is no ranking at hand, and the handlers of
 * taps, scrolling and late pages check for it.
 */
#include "app/requests/AskAsMember.h"
#include "club/Club.h"
#include "club/leagues/LeagueViews.h"
#include "club/leagues/PopupAllClubCells.h"
#include "core/files/PlayerPrefsUtils.h"
#include "core/text/StringTableUtils.h"
#include "net/KorvaneClientAPI.h"
#include "state/PlayerRecord.h"
#include "state/Screens.h"
#include "views/PopupView.h"
#include "wire/messages/Club.h"
#include "wire/messages/Common.h"

namespace Korvane {

using BlackboardQueryUtils::GetMyClubId;
using ClientModels::ClubListInfo;

// All clubs by their ranks, a tier at a time. It begins at the player's club, and fetches more rows whenever the list
// is brought to either end. While his club's row is out of sight, a copy floats over the list.
class PopupClubLeagueCalculateController : public PopupView {
    OBJECT(PopupClubLeagueCalculateController)

    void OnClickedLeague(int selectLeague) {
        // Also turns down any choice before the first answer or during a new start, when there are
        // no tiers.
        if (selectLeague < 0 || selectLeague >= std::ssize(tiers)) return;
        // Choosing a tier lifts its failure even if it shows already. With rows there, the next
        // scroll to an end asks again; without rows, ShowTier does so at once.
        tiers[selectLeague].hasFailed = false;
        if (selectLeague == currentLeagueTier && !Shown().rows.empty()) return;
        currentLeagueTier = selectLeague;
        ShowTier();
    }

    void OnClickedClubId(int64_t selectClubId) {
        // The club may not be among the rows loaded so far, as with a tap on the floating copy.
        // Its rank is then reported as 0.
        const ClubListInfo* const club = FindRow(Shown(), selectClubId);
        SendAE("client_club_ranking_popup_club_profile",
               {{"club_id", selectClubId}, {"club_tier", currentLeagueTier}, {"club_rank", club ? club->rank : 0}});
        OpenClub(selectClubId, sceneObject, {.contextID = GetContextId()});
    }

protected:
    void SetUp() override {
        tierList = Find("Club League Layout").Get<RecyclingList>();
        clubList = Find("Club Cell Layout").Get<RecyclingList>();
        clubList->onScrolled.listeners.Add(Bind(this, &PopupClubLeagueCalculateController::OnScrolled));
        clubList->onPulled.listeners.Add(Act<double>([this](double) { OnScrolled(); }));
        OnEvent("OnClickLeague", [this](const EventData& event) { OnClickedLeague(event.value.To<int>()); });
        OnEvent("OnClickClubInfo", [this](const EventData& event) { OnClickedClubId(event.value.To<int64_t>()); });
        for (const char* const end : {"OnEnterMyClub", "OnRemovedClub"})
            OnMetaEvent(end, &PopupClubLeagueCalculateController::Close);
        RequestClubLeagueRankingListPrefetch();
    }

private:
    static constexpr int PREFETCH_ITEMS_COUNT = 50, CELL_ITEMS_COUNT = 30, PAGE_CHECK_COUNT = 5;

    // As much of a tier as has come.
    struct Tier {
        // Without gaps: the club at rows[i] has the index startIndex + i in its tier. Pages may
        // only be joined at the front or the back.
        std::vector<ClubListInfo> rows;
        int64_t startIndex = 0;  // of the first of them
        bool hasEnded = false;
        bool isRequesting = false;
        bool hasFailed = false;  // nothing more is asked for until the player chooses it again
    };

    // Throws while there are no tiers, so whoever may run at such a time has to check first.
    Tier& Shown() { return tiers.at(currentLeagueTier); }
    static const ClubListInfo* FindRow(const Tier& tier, int64_t clubId) {
        const auto found = std::ranges::find(tier.rows, clubId, &ClubListInfo::id);
        return found == tier.rows.end() ? nullptr : &*found;
    }

    Routine RequestClubLeagueRankingListPrefetch() {
        SetActive("Loading", true);
        const auto answer = co_await AskAsMember(KorvaneClientAPI::RequestClubLeagueRankingListPrefetch, {},
                                                 {.unlisted = Unlisted::Tell, .showsLoading = false});
        SetActive("Loading", false);
        // Three ways out: a ready list fills the popup, one that isn't ready is told in a message
        // before the popup closes, and without an answer it closes at once.
        if (answer && !answer->listNotReady) co_return Begin(*answer);
        if (answer) co_await ShowMessage(StringTableUtils::GetGlobalText("POPUP_CLUB_ALL_LEAGUE_LIST_NOT_READY"));
        Close();
    }

    void Begin(const ClientModels::ClubLeagueRankingListPrefetchResponse& prefetch) {
        constexpr int MOST_TIERS = 100;
        // Tiers count from 0, so a highest of 12 makes 13 of them. The clamp leaves at least one
        // tier and at most 101, whatever number comes.
        const int highest = std::clamp(prefetch.maxClubLeagueTier, 0, MOST_TIERS);
        const bool isClubber = GetMyClubId() > 0;
        tiers.assign(highest + 1, {});
        currentLeagueTier = std::clamp(prefetch.userClubLeagueTier, 0, highest);
        // Without a club, one above the highest equals no tier in the list, so no row gets the
        // badge.
        myClubLeagueTier = isClubber ? currentLeagueTier : highest + 1;
        lastUpdateTimestamp = prefetch.lastUpdatedTimestamp;
        myClub = isClubber ? prefetch.clubInfo : decltype(myClub)();
        // Half of 50 is 25. A club at index 24 is within the first page of 30, so its tier begins
        // at 0. At index 40 the tier begins with the club itself, and those before it come by
        // pages in front.
        if (prefetch.userClubLeagueIndex >= PREFETCH_ITEMS_COUNT / 2) Shown().startIndex = prefetch.userClubLeagueIndex;

        // The highest tier stands on top: with a highest of 12, row 0 is tier 12 and row 12 is
        // tier 0. The scroll below turns the player's tier into a row in the same way.
        tierList->SetItems<PopupAllClubLeagueTierItem>(tiers.size(), [this, highest](auto& cell, int index) {
            cell.UpdateVariables(myClubLeagueTier, highest - index, currentLeagueTier);
        });
        tierList->ScrollTo(highest - myClubLeagueTier, 0.5f, 0.5f);
        if (myClub) Find("Floating Area").Get<PopupAllClubCellItem>()->SetData(*myClub);
        ShowTier();
        NoteVisit();
    }

    void NoteVisit() const {
        // The week is noted only when the popup is opened from the lobby; the report goes out from
        // any screen.
        if (BlackboardQueryUtils::CurrentSceneState() == SceneState::LOBBY)
            PlayerPrefsUtils::SetInt64("CLUB_LEAGUE_RESULT_WEEK", Read<int64_t>("/clubLeagueCurrentWeek", 0));
        SendAE("client_club_ranking_popup",
               {{"is_clubber", GetMyClubId() > 0},
                {"user_club_tier", myClub ? Value(myClubLeagueTier) : Value()},
                {"user_club_rank", myClub && myClub->rank != 0 ? Value(myClub->rank) : Value()},
                {"entry_flow", Read<std::string>("enterType", "")}});
    }

    void ShowTier() {
        SetGlobalText("Title Area/Text", "POPUP_CLUB_ALL_LEAGUE_TITLE", currentLeagueTier);
        tierList->Redraw();
        clubList->ForgetPlace();
        // The cells read the rows of whichever tier shows when they are drawn, not a copy. So the
        // count that the list knows must keep in step with those rows.
        clubList->SetItems<PopupAllClubCellItem>(Shown().rows.size(),
                                                 [this](auto& cell, int index) { cell.SetData(Shown().rows[index]); });
        // Only a tier without rows needs a page here. One seen before is drawn from what it has.
        if (Shown().rows.empty()) RequestNextPage();
        UpdateOverlays();
    }

    void OnScrolled() {
        if (tiers.empty()) return;
        // A short list can be at both ends at once. Then the page in front goes first, and the
        // next one waits for a later scroll.
        if (clubList->GetScrolled() <= 0 && Shown().startIndex > 0) RequestPreviousPage();
        else if (clubList->GetRemaining() <= 0) RequestNextPage();
        UpdateOverlays();
    }

    void RequestPreviousPage() {
        // Never reaches below 0: from a start of 40 it asks for 30 rows from 10 on, and then for
        // the 10 from 0 on.
        const int64_t count = std::min<int64_t>(Shown().startIndex, CELL_ITEMS_COUNT);
        if (count > 0) RequestClubLeagueRankingList(currentLeagueTier, Shown().startIndex - count, count);
    }

    void RequestNextPage() {
        if (Shown().hasEnded) return;
        // Goes on right after the last row: a start of 40 with 30 rows asks from 70.
        RequestClubLeagueRankingList(currentLeagueTier, Shown().startIndex + std::ssize(Shown().rows),
                                     CELL_ITEMS_COUNT);
    }

    // The rows go to the tier that they were asked for, whichever shows by then.
    Routine RequestClubLeagueRankingList(int clubTier, int64_t startIndex, int64_t count) {
        // One request at a time for each tier, as two for the same place would put its rows in
        // twice. The failure is tested first, so a tier that has failed isn't marked as requesting
        // with nobody to clear the mark.
        if (tiers[clubTier].hasFailed || std::exchange(tiers[clubTier].isRequesting, true)) co_return;
        const auto page = co_await AskAsMember(KorvaneClientAPI::RequestClubLeagueRankingList,
                                               {.tier = clubTier, .startIndex = startIndex, .count = count},
                                               {.unlisted = Unlisted::Tell, .showsLoading = false});
        // A new start may have cleared the tiers during the wait, and the index would then point
        // at nothing.
        if (tiers.empty()) co_return;
        // Has to come before AddPage, which may itself ask for the page in front and would be
        // turned away by the mark.
        tiers[clubTier].isRequesting = false;
        // If the first answer brought no time, that of the first page is taken as the one to
        // compare with.
        if (page && lastUpdateTimestamp == 0) lastUpdateTimestamp = page->lastUpdatedTimestamp;
        if (!page) {
            tiers[clubTier].hasFailed = true;
        } else if (page->lastUpdatedTimestamp != lastUpdateTimestamp) {
            co_return co_await StartOver();
        } else {
            AddPage(clubTier, startIndex, {page->clubList.begin(), page->clubList.end()});
        }
        UpdateOverlays();
    }

    void AddPage(int clubTier, int64_t startIndex, const std::vector<ClubListInfo>& rows) {
        Tier& tier = tiers[clubTier];
        // A page that begins before the tier's first row belongs in front. With a start of 40, a
        // page from 10 goes to place 0 and the start becomes 10; a page from 70 goes behind the
        // last row.
        const bool isInFront = startIndex < tier.startIndex;
        const int place = isInFront ? 0 : static_cast<int>(tier.rows.size());
        tier.rows.insert(tier.rows.begin() + place, rows.begin(), rows.end());
        // Only a page at the back tells of the end: fewer than 30 rows means that no more follow.
        // If the last page happens to be full, one more request brings an empty one.
        if (isInFront) tier.startIndex = startIndex;
        else tier.hasEnded = rows.size() < CELL_ITEMS_COUNT;
        // The rows are kept even if another tier shows by now. ShowTier hands them to the list
        // when their tier is chosen again.
        if (clubTier != currentLeagueTier) return;
        // Comes after the rows are in, since the cells that the list draws read from them.
        clubList->InsertItems(place, static_cast<int>(rows.size()));
        // A club near the end of its tier would stand in a window that is nearly empty.
        if (!isInFront && tier.rows.size() <= PAGE_CHECK_COUNT) RequestPreviousPage();
    }

    // The server has ranked the clubs anew, so more rows wouldn't fit to those that are here.
    Routine StartOver() {
        // Cleared before the message, so that taps, scrolling and late pages find no tiers while
        // the player reads it.
        ClearList();
        co_await ShowMessage(StringTableUtils::GetGlobalText("POPUP_CLUB_ALL_LEAGUE_TIME_OUT"));
        co_await RequestClubLeagueRankingListPrefetch();
    }

    void ClearList() {
        // Both lists are emptied before the tiers go, as a cell drawn afterwards would look for a
        // tier that is gone.
        clubList->ResetItems(0);
        tierList->ResetItems(0);
        tiers.clear();
        SetActive("Floating Area", false);
    }

    void UpdateOverlays() {
        const auto isMine = [this](const RecyclingList::Row& row) { return Shown().rows[row.index].id == myClub->id; };
        SetActive("Loading", Shown().isRequesting);
        // The copy shows only in the player's own tier, and also while that has no rows yet. The
        // test for his club comes first because isMine reads it without a check of its own.
        SetActive("Floating Area", myClub && currentLeagueTier == myClubLeagueTier &&
                                       std::ranges::none_of(clubList->GetVisibleRows(), isMine));
    }

    Ref<RecyclingList> tierList, clubList;
    // The place in it is the tier's number.
    std::vector<Tier> tiers;
    int currentLeagueTier = 0;
    int myClubLeagueTier = 0;  // beyond the highest for who has no club
    int64_t lastUpdateTimestamp = 0;
    ClientModels::Nested<ClubListInfo> myClub;
};
DESCRIBE(PopupClubLeagueCalculateController, PopupView, OPERATIONS(OnClickedLeague, OnClickedClubId))

}

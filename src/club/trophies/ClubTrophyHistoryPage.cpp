/*
 * Shows a visited club's trophy history as rows that mix the kinds, fetched page by page as the
 * list is scrolled. Load resets the page for a new club and waits for the first fetch; later ones
 * start when the list reaches its end. FetchPage asks from the cursor in history, has AddPage put
 * the rows into the record on this page's board, and tells the list how many are new. Cells get
 * their row from that record through GetRows.
 */
#include "app/requests/AskAsMember.h"
#include "club/leagues/LeagueViews.h"
#include "club/screen/ClubPage.h"
#include "club/trophies/TrophyViews.h"
#include "net/KorvaneClientAPI.h"
#include "state/Lists.h"
#include "state/rules/ClubUtils.h"
#include "state/social/ClubTrophies.h"
#include "wire/messages/Club.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

// A shelf with up to two trophies of each kind.
class ClubTrophiesNonClubberCellController : public View {
    OBJECT(ClubTrophiesNonClubberCellController)

    static constexpr const char* LISTS[] = {"leagueTrophyList", "challengeCupList", "vuzerOzuzeviTrophyList"};

    // LISTS is indexed by the enum's value, so the two must keep the same order. slot also counts
    // through an unavailable kind, so each kind keeps its own areas: at two per kind, challenge
    // cups stay in 03 and 04.
    void UpdateVariables(Blackboard* row) const {
        int slot = 0;
        for (const TrophiesType type : TROPHIES_TYPES) {
            const auto trophies = ReadValue<BlackboardList>(row, LISTS[static_cast<int>(type)]);
            for (int i = 0; i < ClubUtils::CLUB_TROPHY_HISTORY_LINE_MAX; ++i)
                Find(fmt::format("Trophy Area {:02}", ++slot))
                    .Get<PopupClubAllTrophiesCellItem>()
                    ->UpdateCell(type, IsTrophyAvailable(type) ? ItemAt(trophies, i) : nullptr);
        }
    }
};
DESCRIBE(ClubTrophiesNonClubberCellController, View)

// All trophies of a club, as a visitor sees them.
class ClubTrophyHistoryPage : public ClubPage {
    OBJECT(ClubTrophyHistoryPage)

    Routine Load(Ref<Blackboard> clubInfoResponse) override {
        // Paging stops before anything is reset, so that a page asked for the previous club cannot
        // land in the new club's record.
        paging.Stop();
        list->SetItems<ClubTrophiesNonClubberCellController>(
            0, [this](auto& cell, int index) { cell.UpdateVariables(GetRows()[index]); });
        BlackboardUtils::DestroyBlackboard(&Board(), TrophyHistory::RECORD);
        clubId = ReadValue<int64_t>(clubInfoResponse, "clubInfo/id");
        history = {};
        SetActive("Comming Soon Text Area", !IsTrophyAvailable(TrophiesType::POKER_MASTERS));
        co_await (paging = FetchPage());
    }

protected:
    void SetUp() override {
        list = Find("Trophies Scroll View").Get<RecyclingList>();
        OnListEnd(*list, Act<>([this] {
            // Without the check for a running fetch, the same cursor could be sent twice and its
            // rows added twice.
            if (!paging.IsRunning() && history.nextExists) paging = FetchPage();
        }));
    }

private:
    BlackboardList GetRows() const {
        return ReadValue<BlackboardList>(Read<Ref<Blackboard>>(TrophyHistory::RECORD, nullptr), TrophyHistory::ROWS);
    }

    Routine FetchPage() {
        const auto page = co_await AskAboutClub(clubId, KorvaneClientAPI::RequestClubTrophyHistoryAll,
                                                {.clubId = clubId,
                                                 .leagueTrophyLastSeenWeek = history.leagueWeek,
                                                 .challengeCupLastSeenWeek = history.challengeWeek,
                                                 .vuzerOzuzeviTrophyLastSeenTimestamp = history.eventTimestamp},
                                                {.unlisted = Unlisted::Tell, .showsLoading = false});
        // The cursor is unchanged here, so a later list end can ask for the same page again.
        if (!page) co_return;
        history.AddPage(BlackboardUtils::GetOrCreateBlackboard(&Board(), TrophyHistory::RECORD), TrophyHistory::ROWS,
                        *page);
        const int shown = list->GetItemCount();
        // With 10 rows shown and 14 in the record, 4 are inserted from index 10.
        list->InsertItems(shown, static_cast<int>(GetRows().size()) - shown);
        SetActive("Text None",
                  std::ranges::all_of(ClubTrophiesNonClubberCellController::LISTS, [this](const char* kind) {
                      return ReadValue<BlackboardList>(ItemAt(GetRows(), 0), kind).empty();
                  }));
    }

    int64_t clubId = 0;
    TrophyHistory history;
    Ref<RecyclingList> list;
    SoleRoutine paging;
};
DESCRIBE(ClubTrophyHistoryPage, ClubPage)

}

/*
 * Lists the trophies of the player's own club in shelves of six, one kind at a time. The board's
 * "type" picks the kind, and each kind has its own list on the board and its own History cursor,
 * so going back to a tab shows what was already fetched. Opening a tab without trophies or
 * reaching the list's end calls RequestHistory, which appends a page through AddPage.
 * AddTrophyScrollItem then brings the number of shelves in line with the list that is showing.
 */
#include "analytics/BiEventUtils.h"
#include "app/requests/AskAsMember.h"
#include "club/leagues/LeagueViews.h"
#include "club/trophies/TrophyViews.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Lists.h"
#include "views/PopupView.h"
#include "wire/messages/Club.h"
#include "wire/messages/Game.h"

namespace Korvane {

// A shelf with trophies of one kind.
class PopupClubAllTrophiesCellController : public View {
    OBJECT(PopupClubAllTrophiesCellController)

    static constexpr int MAX_CELL_COUNT = 6;

    // Shelf 1 covers trophies 6 to 11. On a last shelf that is not full, the remaining areas
    // depend on UpdateCell hiding itself when it gets no record.
    void UpdateVariables(const BlackboardList& trophies, int index, TrophiesType type) const {
        for (int i = 0; i < MAX_CELL_COUNT; ++i)
            Find(fmt::format("Trophy Area {:02}", i + 1))
                .Get<PopupClubAllTrophiesCellItem>()
                ->UpdateCell(type, BlackboardQueryUtils::ItemAt(trophies, index * MAX_CELL_COUNT + i));
    }
};
DESCRIBE(PopupClubAllTrophiesCellController, View)

// Every trophy that the player's club has won, with a tab for each kind; "type" is the one that shows. They come page
// by page, the newest first, and are kept for as long as it is open.
class PopupClubAllTrophiesController : public PopupView {
    OBJECT(PopupClubAllTrophiesController)

    void OnClickTab(TrophiesType type) {
        if (type == GetCurrentType()) return;
        // The new type must be written before the list is rebuilt, because GetShown and the shelf
        // callback both read it from the board.
        Write("type", type);
        GSManager::Play("UI_Button_Tab");
        SendAE("client_click_button", {{"button_name", "club_trophies_all_" + BiEventUtils::LowerName(type)}});
        ChangeTrophyScrollItems();
    }

protected:
    void SetUp() override {
        list = Find("Scroll View").Get<RecyclingList>();
        // The kind is looked up when the end is reached, not at set-up, so the callback follows
        // the tab.
        OnListEnd(*list, Act<>([this] { RequestHistory(GetCurrentType()); }));
        OnMetaEvent("OnRemovedClub", &PopupClubAllTrophiesController::Close);
        for (const TrophiesType type : TROPHIES_TYPES) {
            const Element tab = Find(fmt::format("Filter/Tab {}", GetTrophyElementName(type)));
            tab.SetActive(IsTrophyAvailable(type));
            if (type == GetCurrentType()) tab.SetBool(true);
            tab.OnClick(Act<>([this, type] { OnClickTab(type); }));
        }
        ChangeTrophyScrollItems();
    }

private:
    struct History {
        // Also the cursor that the next request sends; 0 means that nothing has been received yet.
        int64_t oldest = 0;  // its week, or when it was received
        bool nextExists = true;
        bool isRequesting = false;
    };

    TrophiesType GetCurrentType() const { return Read<TrophiesType>("type"); }
    History& HistoryOf(TrophiesType type) { return histories[static_cast<int>(type)]; }
    static std::string GetListKey(TrophiesType type) { return Value(type).Text(); }
    BlackboardList GetShown() const { return Read<BlackboardList>(GetListKey(GetCurrentType()), {}); }

    void ChangeTrophyScrollItems() {
        list->SetItems<PopupClubAllTrophiesCellController>(
            0, [this](auto& shelf, int index) { shelf.UpdateVariables(GetShown(), index, GetCurrentType()); });
        // The request comes before the update below, which sets "Loading" from isRequesting. A
        // kind whose last page is known to be empty returns from RequestHistory at once.
        if (GetShown().empty()) RequestHistory(GetCurrentType());
        AddTrophyScrollItem();
    }

    void AddTrophyScrollItem() {
        constexpr int WIDTH = PopupClubAllTrophiesCellController::MAX_CELL_COUNT;
        // Rounds up, so that a started shelf counts: 13 trophies give (13 + 5) / 6 = 3 shelves,
        // and 12 give 17 / 6 = 2.
        const int shelves = (static_cast<int>(GetShown().size()) + WIDTH - 1) / WIDTH;
        list->InsertItems(list->GetItemCount(), shelves - list->GetItemCount());
        SetActive("Loading", HistoryOf(GetCurrentType()).isRequesting);
    }

    Routine RequestHistory(TrophiesType type) {
        using namespace ClientModels;
        History& history = HistoryOf(type);
        // The exchange both tests and sets the flag, so a second call for a kind in flight ends
        // here. nextExists is tested first; the other way round, a finished kind would be left
        // marked as requesting.
        if (!history.nextExists || std::exchange(history.isRequesting, true)) co_return;
        SetActive("Loading", true);
        if (type == TrophiesType::POKER_MASTERS) {
            const auto page = co_await AskAboutClub(
                Read<int64_t>("clubId", 0), KorvaneClientAPI::RequestClubTrophyVuzerOzuzeviHistory,
                {.lastSeenTimestamp = history.oldest}, {.unlisted = Unlisted::Tell, .showsLoading = false});
            AddPage(type, page, &VuzerOzuzeviTrophyHistoryResponse::vuzerOzuzeviTrophyList,
                    &VuzerOzuzeviClubTrophy::receiveTimestamp);
        } else {
            const auto endpoint = type == TrophiesType::LEAGUE ? KorvaneClientAPI::RequestClubTrophyLeagueHistory
                                                               : KorvaneClientAPI::RequestClubTrophyChallengeHistory;
            const auto page = co_await AskAboutClub(Read<int64_t>("clubId", 0), endpoint,
                                                    {.lastSeenWeek = static_cast<int>(history.oldest)},
                                                    {.unlisted = Unlisted::Tell, .showsLoading = false});
            AddPage(type, page, &ClubTrophyCommonResponse::clubTrophyList, &ClubTrophyInfo::week);
        }
        // Reached without a page too. AddPage has then changed nothing, so the next list end
        // repeats the request with the same cursor.
        history.isRequesting = false;
        // The player may have changed tabs during the wait. The page went into the list of its own
        // kind, while this call looks only at the kind now showing, so the shelves on screen stay
        // right.
        AddTrophyScrollItem();
    }

    // The responses share no type, so the caller passes pointers to the member that holds the
    // trophies and to the one that dates them.
    void AddPage(TrophiesType type, const auto& page, auto trophiesOf, auto ageOf) {
        if (!page) return;
        History& history = HistoryOf(type);
        history.nextExists = page->nextExists;
        for (const auto& trophy : *page.*trophiesOf) {
            ClientAPI2Blackboard::SerializeToListEnd(&Board(), GetListKey(type), trophy);
            // Keeps the smallest value seen, whatever the order within the page: weeks 20240310
            // and then 20240303 leave 20240303 as the next cursor.
            if (history.oldest == 0 || trophy.*ageOf < history.oldest) history.oldest = trophy.*ageOf;
        }
    }

    Ref<RecyclingList> list;
    std::array<History, std::size(TROPHIES_TYPES)> histories;
};
DESCRIBE(PopupClubAllTrophiesController, PopupView, OPERATIONS(OnClickTab))

}

/*
 * Turns the stored feed answer into rows and fetches further pages as the player reaches the end.
 * The records begin with the club's info and end with a null for the last row, and new pages are
 * inserted before that null. SetClubInfo must be called before RefreshList, which starts the list
 * anew. After that, a pull past the end or the last row itself asks for more, both through
 * RequestAdditionalFeedList. The id in lastFeedID links the pages: it says where the next one
 * begins, and 0 means that there is none.
 */
#include "club/feed/DynamicScrollClubNewsFeedCreator.h"

#include "copiers/ClientAPI2Blackboard.h"
#include "engine/base/Log.h"
#include "net/KorvaneClientAPI.h"
#include "state/Lists.h"
#include "wire/messages/Club.h"

namespace Korvane {

using BlackboardQueryUtils::ReadValue;
using ClientModels::ClubFeedType;

namespace {

// CountGivenPiece looks for the further entries under this same name, so the two must agree.
constexpr const char* FURTHER_PAGES = "AdditionalFeedList";

// What follows "Club News Feed " in the name of its template. Null for a type that has none.
const char* GetFeedRowName(ClubFeedType type) {
    using enum ClubFeedType;
    // clang-format off
    switch (type) {
    case MESSAGE: return "Message";
    case WIN_BONUS: return "Win Bonus";
    case CLUB_OFFER_BONUS: return "Offer";
    case CLUB_MISSION_COMPLETE: return "Mission";
    case CLUB_CHALLENGE_COMPLETE: case CLUB_CHALLENGE_TIME_OVER: return "Challenge";
    case CLUB_LEAGUE_REWARD: return "League Reward";
    case CLUB_TIER_INFO: return "League Tier";
    case COLEADER_PROMOTE: case COLEADER_DEMOTE: case JOIN: case LEVEL_UP: case LEADER_CHANGE: case CREATE: return "Log";
    case COLLECTING_GAME_REQUEST: return "Share Request";
    case BOSS_RAIDERS_ROUND_COMPLETE: case BOSS_RAIDERS_END_REWARD: return "Boss Raiders";
    case CLUB_ARENA_HELP: return "Arena Help";
    case CLUB_ARENA_END_REWARD: return "Arena Result";
    case LEADER_PUSH: return "Leader Push";
    case HIDDEN_UNIVERSE_FINDER_REQUEST: return "Finder Request";
    case POKER_MASTERS_END_REWARD: return "Poker Reward";
    // TakePage leaves such entries out, so a new type needs a case here and a template of that
    // name before it can show.
    default: return nullptr;
    }
    // clang-format on
}

// Also asked about the null record at the end. UNKNOWN has no row name, and that is how GetKind
// arrives at "End".
ClubFeedType GetFeedType(Blackboard* entry) { return ReadValue(entry, "type", ClubFeedType::UNKNOWN); }

}

void DynamicScrollClubNewsFeedCreator::SetUp() {
    Rows().onPulled.listeners.Add(Act<double>([this](double beyond) {
        // Other pulls, with a distance of 0 or less, ask for nothing.
        if (beyond > 0) RequestAdditionalFeedList();
    }));
}

// Only keeps the values. Rows get them in InitSlotItem, so rows that are already filled don't
// change by this call.
void DynamicScrollClubNewsFeedCreator::SetClubInfo(Ref<Blackboard> clubInfo, ClientModels::ClubAuthority authority,
                                                   std::string bundleName, ClientModels::EventInfoType eventType,
                                                   int eventID) {
    clubInfoBB = clubInfo;
    myAuthority = authority;
    mgBundleName = std::move(bundleName);
    mgEventType = eventType;
    mgEventID = eventID;
}

void DynamicScrollClubNewsFeedCreator::RefreshList(std::string contextID, ClientModels::ClubFeedFilterType filterType) {
    feedTabContextID = std::move(contextID);
    feedFilterType = filterType;
    // Stopped before the list below is destroyed, or a late page of the former filter would be
    // added to the new entries.
    appending.Stop();
    BlackboardUtils::DestroyBlackboardList(Agent(), FURTHER_PAGES);

    // The notice has to be at index 0, because GetKind knows it by its place and not by its type.
    BlackboardList all{clubInfoBB};
    for (const Ref<Blackboard>& entry : TakePage(GetSource("clubNewsFeedResponse/feedList"),
                                                 ReadValue<bool>(Agent(), "clubNewsFeedResponse/nextExists")))
        all.push_back(entry);
    all.push_back(nullptr);
    Fill(all);
}

// Moves lastFeedID on and returns the entries that can be shown. For ids 90, 84 and 80, where 80
// has no kind of row, two are returned but the id becomes 80, so the next page doesn't bring that
// entry again. If there is no next page, or the page is empty, it stays 0 and the list ends.
std::vector<Ref<Blackboard>> DynamicScrollClubNewsFeedCreator::TakePage(const BlackboardList& entries,
                                                                        bool nextExists) {
    std::vector<Ref<Blackboard>> shown;
    lastFeedID = 0;
    for (Blackboard* const entry : entries) {
        if (nextExists) lastFeedID = ReadValue<int64_t>(entry, "id");
        if (GetFeedRowName(GetFeedType(entry))) shown.emplace_back(entry);
        else
            Log::Warning("DynamicScrollClubNewsFeedCreator.GetObjectPool failure. {} is undefined feedType.",
                         Value(GetFeedType(entry)).Text());
    }
    return shown;
}

void DynamicScrollClubNewsFeedCreator::RequestAdditionalFeedList() {
    // The last row and a pull can both ask at nearly the same time; the running check lets one
    // request through.
    if (!IsLast() && !appending.IsRunning()) appending = AppendNextPage();
}

Routine DynamicScrollClubNewsFeedCreator::AppendNextPage() {
    EventSender::SendGlobalMetaEvent({"OnRequestFeedList"});
    const auto answer = co_await Ask(
        KorvaneClientAPI::RequestClubNewsFeedList.Once(),
        {.fromFeedId = lastFeedID,
         .numFeed = REQUEST_FEED_COUNT,
         .metaGameEventId = mgEventID,
         .filterType = feedFilterType},
        {.refusals = {{ClientModels::Error::NOT_IN_CLUB_ERROR}}, .unlisted = Unlisted::GoOn, .showsLoading = false});
    // lastFeedID is still the same here, so another attempt asks for the same page.
    if (!answer) co_return EventSender::SendGlobalMetaEvent({"OnFailedFeedList"});

    BlackboardList page;
    // The entries are put on the blackboard first, as rows read from there and not from the
    // answer.
    for (const ClientModels::ClubFeed& entry : answer->feedList)
        page.push_back(ClientAPI2Blackboard::SerializeToListEnd(Agent(), FURTHER_PAGES, entry));
    const auto shown = TakePage(page, answer->nextExists);
    // The index of the null at the end. A notice, 20 entries and the null make 22 records, so the
    // place is 21; ten new entries take 21 to 30 and the null moves to 31.
    const int place = static_cast<int>(records.size()) - 1;
    // The records must be there before the rows are told of them, since GetKind looks up the
    // record at the index of a row.
    records.insert(records.begin() + place, shown.begin(), shown.end());
    appending.Stop();  // the last row may still show, and ask again
    Rows().InsertItems(place, static_cast<int>(shown.size()));
}

// The cells read these values by name, as the one for piece requests does with "mgEventType", so a
// name changed here must be changed there too.
void DynamicScrollClubNewsFeedCreator::InitSlotItem(Blackboard* record, Blackboard* row) const {
    using BlackboardUtils::SetOrCreateValue;
    SetOrCreateValue(row, "feedInfo", record);
    SetOrCreateValue(row, "myAuthority", myAuthority);
    SetOrCreateValue(row, "_biContextID", feedTabContextID);
    SetOrCreateValue(row, "mgEventID", mgEventID);
    SetOrCreateValue(row, "mgBundleName", mgBundleName);
    SetOrCreateValue(row, "mgEventType", mgEventType);
}

// Returns the position of the template with the matching name, so the order of the templates is
// free but their names are not. Each name from GetFeedRowName, and "Notice" and "End", needs a
// template.
int DynamicScrollClubNewsFeedCreator::GetKind(int index) const {
    const char* const kind = index == 0 ? "Notice" : GetFeedRowName(GetFeedType(records.at(index)));
    const std::string name = fmt::format("Club News Feed {}", kind ? kind : "End");
    const auto& templates = Rows().templates;
    return static_cast<int>(std::ranges::find(templates, name, [](const auto& each) { return each->name; }) -
                            templates.begin());
}

DESCRIBE(DynamicScrollClubNewsFeedCreator, ClubRowList, OPERATIONS(SetClubInfo, RefreshList, RequestAdditionalFeedList))

// The last row.
class ClubNewsFeedEndCell : public ClubRow {
    OBJECT(ClubNewsFeedEndCell)

    void UpdateCellData() override {
        auto& list = *sceneObject->GetAbove<DynamicScrollClubNewsFeedCreator>();
        SetActive("Loading", !list.IsLast());
        SetActive("Text", list.IsLast());
        // Asked each time the cell is filled. The call does nothing after the last page or while
        // one is being fetched, so it needs no check here.
        list.RequestAdditionalFeedList();
    }
};
DESCRIBE(ClubNewsFeedEndCell, ClubRow)

}

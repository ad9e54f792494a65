/*
 * Runs the club screen, both for the player's own club and for one that is only visited. Refresh
 * is the centre: it reads the club from the server, puts the response on the board, derives the
 * figures, updates the header and tabs, and then loads the current page. The pages find this
 * controller above them and read its board and figures, so those must be ready before a page
 * loads. Popups for editing, donating and answering requests lead back to Refresh. A routine of
 * its own keeps the leader's push button up to date while a wait is running.
 */
#include "club/screen/ClubContentsController.h"
#include "app/requests/AskAsMember.h"

#include "analytics/BiEventUtils.h"
#include "app/objects/MetaObjectUtils.h"
#include "app/requests/ClubRequests.h"
#include "club/leagues/LeagueViews.h"
#include "club/screen/ClubJoinButton.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/text/PlayerText.h"
#include "core/text/StringTableUtils.h"
#include "engine/ui/control/InputField.h"
#include "net/KorvaneClientAPI.h"
#include "state/metagames/Competitions.h"
#include "state/metagames/LpBoost.h"
#include "state/metagames/MetaGameNames.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/TierUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/social/Club.h"
#include "state/social/ClubMembership.h"
#include "views/MetaContextElementUtils.h"
#include "views/metagames/MetaGameDoor.h"
#include "wire/messages/Club.h"
#include "wire/messages/Common.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::ClubAuthority;

namespace {

// The lowest level that has the push: level 3 lacks it, level 4 has it.
constexpr int LEADER_PUSH_LEVEL = 4;

// Ties a tab's button to the page it opens. A state can have more than one button, as MEMBER does,
// so code that goes through the table must not stop at the first match.
struct ClubTab {
    BottomState state;
    const char* path;
};
// Members have those of the bottom bar, visitors the others.
constexpr ClubTab CLUB_TABS[] = {
    {BottomState::MEMBER, "Bottom Tab/Tab Members"},
    {BottomState::NEWS_FEED, "Bottom Tab/Tab News Feed"},
    {BottomState::CHALLENGE, "Bottom Tab/Tab Challenge"},
    {BottomState::LEAGUE, "Bottom Tab/Tab League"},
    {BottomState::TROPHIES, "Bottom Tab/Tab Trophies"},
    {BottomState::MEMBER, "Info Tab Area/Filter/Tab Info"},
    {BottomState::POPUP_TROPHIES, "Info Tab Area/Filter/Tab Trophies"},
};

// The one that clubs play now, if the player may enter it.
const MetaGameDoor* FindClubMetaGame() {
    // Without an event the game is NONE, which is no club game, and the result is null. Callers
    // take null as "no tab to show".
    const EventRef event = GetMetaGameEventInfo(false);
    const MetaGameType game = event ? EventInfoTypeToMetaGameType(event->type) : MetaGameType::NONE;
    const bool isOfClub = game == MetaGameType::BOSS_RAIDERS || game == MetaGameType::CLUB_ARENA;
    return isOfClub && MetaGameDoor::IsOpenTo(game) ? MetaGameDoor::Find(game) : nullptr;
}

}

// A page works only somewhere below a ClubContentsController, because the result is dereferenced
// at once.
ClubContentsController& ClubPage::Screen() const { return *Ref(sceneObject->GetAbove<ClubContentsController>()); }

DESCRIBE(ClubPage, View, FIELDS(state))

ClubContentsController::Basis ClubContentsController::GetBasis() {
    // What the screen's contents depend on besides the server's answer. The time of the deal is
    // put back to 0 when no boost runs, so a leftover value can't pass for a change.
    int64_t ofDeal = 0, end = 0;
    if (!GetLPBoostState(ofDeal, end)) ofDeal = 0;
    return {TimeUtils::TimestampToDays(TimeUtils::GetTimeStamp()), TierUtils::GetMeTier(), IsVipLoungeActiveBenefit(),
            ofDeal};
}

void ClubContentsController::SetUp() {
    MetaContextElementUtils::SetInputFieldAttrribute(Optional("Post Input/Input Field Enter"),
                                                     StateValue<int>{"/values/club/FEED_MESSAGE_MAX_LENGTH"}(),
                                                     ContentType::Standard);
    Optional("News Feed/Text News Feed Title").SetGlobalText("CLUB_NEWS_FEED_SUB_TITLE_TEXT");
    // The state is chosen before the pages are switched, as that is what they are compared with.
    // Until a response is on the board they all stay hidden.
    SetBottomState(BottomState::MEMBER);
    SetPageObjActivate();
    for (const ClubTab& tab : CLUB_TABS) OnClick(tab.path, [this, state = tab.state] { OnTab(state); });
    OnClick("Bottom Tab/Tab Meta", &ClubContentsController::OnTabMetaGame);
    OnClick("Bottom Tab/Button Donate", &ClubContentsController::Donate);
    OnClick("Tools/Button Requests", &ClubContentsController::AnswerRequests);
    OnClick("Tools/Button Edit", &ClubContentsController::Edit);
    OnClick("Tools/Button Leave", &ClubContentsController::Leave);
    OnClick("Tools/Button FAQ", [this] { OpenPopup("Popup Club FAQ Scene"); });
    OnMetaEvent("OnRefreshClubInfo", &ClubContentsController::Refresh);
    // Taken before changes are followed, so the first comparison has a real value to go by.
    basis = GetBasis();
    FollowChanges([this] {
        const Basis now = GetBasis();
        // The new basis is stored in the same step as it is compared, so one change leads to one
        // Refresh and not to another at each later call.
        if (std::exchange(basis, now) != now) Refresh();
    });
    OnMetaEvent("UpdateLeaderPushState", &ClubContentsController::UpdateLeaderPushState);
    OnMetaEvent("OnClickLeaderPushOpen", &ClubContentsController::OnClickLeaderPushOpen);
    OnMetaEvent("OpenLeaderPushPopup", &ClubContentsController::OpenLeaderPushPopupCoroutine);
    Open();
}

Routine ClubContentsController::Open() {
    // The entry popups need the club's data, so they wait for the first read and are left out when
    // no response has come.
    co_await Refresh();
    if (GetInfo()) co_await OpenClubEntryPopupsCoroutine();
}

Task<bool> ClubContentsController::ReadClub() {
    const MetaGamePassiveEvent game = GetMetaGamePassiveEvent(false, true, false);
    // Written before the request, because the member page reads it from the board to show or hide
    // the gifts.
    Write("enableShare", game.enableShare);
    const auto answer = co_await AskAboutClub(
        GetClubId(), KorvaneClientAPI::ClubInfoRequest,
        {.clubId = GetClubId(), .isPopup = IsPopup(), .metaGameEventId = game.enableShare ? game.eventId : 0},
        {.showsLoading = false, .apply = ClubRequests::CheckMembership});
    // A failed read leaves the earlier response in place, so the screen can go on showing it.
    if (answer) ClientAPI2Blackboard::ReplaceChild(&Board(), "clubInfoResponse", *answer);
    co_return bool(answer);
}

Routine ClubContentsController::Refresh() {
    SetPageObjLoading(true);
    const bool isRead = co_await ReadClub();
    // Taken off before the result is looked at, or a failed read would leave the loading sign up.
    SetPageObjLoading(false);
    if (!isRead) co_return;
    // Comes before ShowPage because pages draw from the figures set here.
    OnUpdateClubInfo();
    co_await ShowPage(GetBottomState());
}

Routine ClubContentsController::RefreshAfter(float delay) {
    co_await Seconds(delay);
    // Sent as an event and not called directly, so that everyone who listens to it refreshes, this
    // screen among them.
    EventSender::SendGlobalMetaEvent({"OnRefreshClubInfo"});
}

void ClubContentsController::OnUpdateClubInfo() {
    // The header reads the name of the club's symbol, its message and its level from this short
    // path, so it is written before UpdateHeader.
    Write("clubInfo", GetInfo("clubInfo"));
    figures = ClubFigures::Of({.club = GetInfo("clubInfo"),
                               .tier = GetInfo("tierInfo"),
                               .mine = GetInfo("myClubInfo"),
                               .leagueResult = GetInfo("leagueRewardPopup"),
                               .boost = GetInfo("lpBoostInfo")});
    UpdateHeader();
    UpdateBottomTab();
    CheckActiveInfoTab();
    UpdateLeaderPushState();
    Find("Button Area").Get<ClubJoinButton>()->UpdateJoinButton();
}

void ClubContentsController::UpdateHeader() {
    SetActive("Header", true);
    SetText("Header/Text Name", figures.name);
    SetText("Header/Text Message", AsLetters(Read<std::string>("clubInfo/motd")));
    SetText("Header/Gauge/Text", figures.level);
    Find("Header/Gauge").SetFloat(figures.expRate);
    ShowClubSymbol(Find("Header/Symbol Area"), Read<std::string>("clubInfo/symbol"));

    // The tools are for the player's own club on the full screen. In a popup they are hidden even
    // for that club.
    const bool isHome = IsMyClub() && !IsPopup();
    const ClubJoinRequests requests = ClubJoinRequests::Of(GetInfo());
    SetActive("Tools", isHome);
    SetActive("Tools/Button Edit", GetAuthority() == ClubAuthority::LEADER);
    SetActive("Tools/Button Requests", requests.canAnswer);
    MetaObjectUtils::UpdateBadge(Find("Tools/Button Requests/Badge Area"), false, requests.count);
    // A club at the highest level can't grow further, so the donate button goes away.
    SetActive("Bottom Tab/Button Donate", Read<int>("clubInfo/level") < ClubUtils::GetMaxLevel());
}

Ref<Blackboard> ClubContentsController::GetInfo(std::string_view path) const {
    const auto response = Read<Ref<Blackboard>>("clubInfoResponse", nullptr);
    // An empty path means the whole response. Callers have to expect null as long as none is
    // there.
    return path.empty() ? response : ReadValue<Ref<Blackboard>>(response, path);
}

ClubPage* ClubContentsController::FindPage(BottomState state) const {
    const auto pages = sceneObject->GetAllBelow<ClubPage>(true);
    // Gives the first page with this state, or null if the layout has none; UpdateBottomTab hides
    // a tab by that.
    const auto found = std::ranges::find(pages, state, &ClubPage::state);
    return found == pages.end() ? nullptr : *found;
}

void ClubContentsController::SetPageObjActivate() {
    const BottomState current = GetBottomState();
    SetActive("Post Input", current == BottomState::NEWS_FEED);
    for (ClubPage* const page : sceneObject->GetAllBelow<ClubPage>(true))
        page->sceneObject->SetActive(page->state == current && GetInfo());
}

// The state must have a page, since the result is used without a check. The page is switched on
// before it is set up and loaded.
Routine ClubContentsController::ShowPage(BottomState state) {
    const Ref page = FindPage(state);
    SetBottomState(state);
    SetPageObjActivate();
    for (const ClubTab& tab : CLUB_TABS)
        if (tab.state == state) Find(tab.path).SetBool(true);
    page->InitProperty();
    SetPageObjLoading(true);
    co_await page->Load(GetInfo());
    SetPageObjLoading(false);
    // Done once more after the load, so that the badges go by what the page knows now.
    UpdateBottomTab();
}

void ClubContentsController::OnTab(BottomState state) {
    // A tap on the open tab neither reports nor loads anything.
    if (state == GetBottomState()) return;
    ReportTab(state);
    ShowPage(state);
}

void ClubContentsController::ReportTab(BottomState state) const {
    Columns columns{{"user_authority", static_cast<int64_t>(GetAuthority())},
                    {"is_leader_push_enabled", LeaderPushAvailable()}};
    // Only the member and news tabs are reported here; the latter adds a "type" column to the
    // shared ones.
    if (state == BottomState::MEMBER) AEUtils::SendAE("client_click_club_members", columns);
    if (state != BottomState::NEWS_FEED) return;
    columns["type"] = "tab";
    AEUtils::SendAE("client_click_club_newsfeed", columns);
}

void ClubContentsController::UpdateBottomTab() {
    SetActive("Bottom Tab", IsMyClub() && !IsPopup());
    SetActive("Bottom Tab/Tab Meta", FindClubMetaGame());
    for (const auto& [state, path] : CLUB_TABS) {
        ClubPage* const page = FindPage(state);
        // A tab needs its page, and the trophies tab needs the feature as well. POPUP_TROPHIES is
        // not tested here because CheckActiveInfoTab hides the area around it.
        SetActive(path, page && (state != BottomState::TROPHIES || IsEnabledClubTrophies()));
        Find(path).Optional("Badge").SetActive(page && IsMyClub() && page->HasNews());
    }
}

void ClubContentsController::CheckActiveInfoTab() {
    SetActive("Info Tab Area",
              IsEnabledClubTrophies() && FindPage(BottomState::POPUP_TROPHIES) && (IsPopup() || !IsMyClub()));
}

bool ClubContentsController::EnterMetaGame() {
    // Looked up again at the tap, since the game may have ended after the tab was drawn. False
    // tells OnTabMetaGame to hide the tab.
    const MetaGameDoor* const door = FindClubMetaGame();
    if (!door) return false;
    ReportMetaGame(door->type);
    door->Open(nullptr, {{"enterType", "club_meta"}, {"_biContextID", GetContextId()}});
    EventSender::SendGlobalMetaEvent({"OnEnterMetaGameFromClub"});
    return true;
}

void ClubContentsController::ReportMetaGame(MetaGameType type) const {
    // FindClubMetaGame lets only two games through, so whatever is not the raid is the arena here.
    // The theme is added for the raid alone, with 1 when none is set.
    const bool isRaid = type == MetaGameType::BOSS_RAIDERS;
    Blackboard* const game = isRaid ? DidaRuvevozUtils::DidaRuvevozInfo() : ClubArenaUtils::ClubArenaInfo();
    Columns columns{{"type", "club_meta"}, {"energy", ReadValue<int64_t>(game, "energy")}};
    if (isRaid) columns["theme_id"] = ReadValue(game, "themeId", 1);
    SendAE(isRaid ? "client_click_boss_raiders_icon" : "client_click_club_arena_icon", columns);
}

void ClubContentsController::OnTabMetaGame() {
    if (!EnterMetaGame()) SetActive("Bottom Tab/Tab Meta", false);
}

Routine ClubContentsController::Edit() {
    const Value isSaved = co_await ShowPopup("Popup Club Edit Scene", {{"clubInfo", GetInfo("clubInfo")}});
    // Nothing is read again if the popup was closed without saving.
    if (isSaved.To<bool>()) co_await Refresh();
}

Routine ClubContentsController::Donate() {
    BIClientClickButton("club_donate");
    const Value hasGiven = co_await ShowPopup("Popup Club Donate Scene", {{"clubInfoResponse", GetInfo()}});
    if (!hasGiven.To<bool>()) co_return;
    // The club is read before ThankForLevelUp, so that a level reached by this donation is already
    // on the board.
    co_await Refresh();
    co_await ThankForLevelUp();
}

Routine ClubContentsController::AnswerRequests() {
    AEUtils::SendAE("client_click_club_join_request_popup",
                    {{"user_authority", static_cast<int>(ClubJoinRequests::Of(GetInfo()).authority)}});
    co_await ShowPopup("Popup Club Join Requests Scene", {{"clubID", GetClubId()}});
    // Without a condition, as answered requests change both the member list and the number on the
    // badge.
    co_await Refresh();
}

Routine ClubContentsController::Leave() {
    if (!co_await Confirm(StringTableUtils::GetGlobalText("POPUP_CLUB_LEAVE_TEXT", {figures.name}))) co_return;
    const auto answer = co_await Ask(KorvaneClientAPI::LeaveClub, {.clubId = GetMyClubId()},
                                     {.refusals = ClubRequests::LEAVING, .apply = BlackboardQueryUtils::LeaveClub});
    // The server says the player was out already, so the local record is cleared although the
    // request failed.
    if (answer.error.errorCode == ClientModels::Error::NOT_IN_CLUB_ERROR) ForgetClub(GetMyClubId());
}

void ClubContentsController::UpdateLeaderPushState() {
    Blackboard* const push = GetInfo("leaderPushInfo");
    if (!push) return;
    // All three must hold: the player's own club, the rank of leader and a level of at least 4.
    // The button is available only if, besides, no waiting time is left.
    const bool exists =
        IsMyClub() && GetAuthority() == ClubAuthority::LEADER && Read<int>("clubInfo/level") >= LEADER_PUSH_LEVEL;
    BlackboardUtils::SetOrCreateValue(push, "exist", exists);
    BlackboardUtils::SetOrCreateValue(push, "available",
                                      exists && ClubUtils::GetLeaderPushSendCoolTimeRemainingLong(push) == 0);
    // Sent after both values are written, so that listeners read the new ones.
    EventSender::SendGlobalMetaEvent({"UpdateLeaderPushButton"});
    // RepeatUpdateCoroutine calls this method every second. Without the check each round would
    // start one more routine.
    if (!repeatUpdateCoroutine.IsRunning()) repeatUpdateCoroutine = RepeatUpdateCoroutine();
}

// Only while the leader has to wait.
Routine ClubContentsController::RepeatUpdateCoroutine() {
    // Ends by itself when the wait is over or the player stops being leader. The update inside the
    // loop has by then already announced the last state. If there is no wait, it ends without a
    // single round.
    while (LeaderPushExist() && !LeaderPushAvailable()) {
        co_await Seconds(1);
        UpdateLeaderPushState();
    }
}

// Taps during the wait are reported too, ten at most.
void ClubContentsController::OnClickLeaderPushOpen(const EventData& event) {
    constexpr std::string_view CLICKS = "LEADER_PUSH_CLICK_COUNT";
    constexpr int MOST_CLICKS = 10;
    Blackboard* const push = GetInfo("leaderPushInfo");
    const int clicks = ClubUtils::GetClubPlayerPrefs(CLICKS, GetClubId());
    const bool isAvailable = LeaderPushAvailable();
    // The count is kept for each club. The first locked tap finds 0, is reported and stores 1; the
    // tenth finds 9 and stores 10; the eleventh finds 10 and stops here.
    if (!isAvailable && clicks >= MOST_CLICKS) return;
    AEUtils::SendAE("client_click_club_leader_push_icon",
                    {{"context_id", BiEventUtils::GenerateContextID()},
                     {"cooltime_finish", ClubUtils::GetLeaderPushSendCoolTimeRemainingLong(push)},
                     {"last_push_ts", isAvailable ? 0 : ReadValue<int64_t>(push, "lastPushTimestamp")},
                     {"status", isAvailable ? "unlock" : "lock"},
                     {"leader_push_icon_result", isAvailable ? "succeed" : "failed"},
                     {"retry_count", clicks},
                     {"trigger_type", event.value}});
    // A tap that opens the popup reports how many locked ones came before it and then starts the
    // count at 0 again.
    ClubUtils::SetClubPlayerPrefs(CLICKS, GetClubId(), isAvailable ? 0 : clicks + 1);
    if (isAvailable) EventSender::SendMetaUIEvent(sceneObject, {"OpenLeaderPushPopup"});
}

Routine ClubContentsController::OpenLeaderPushPopupCoroutine() {
    // Checked again because this is also an operation and an event handler of its own, not only
    // the end of a tap.
    if (!LeaderPushAvailable()) co_return;
    co_await ShowPopup("Popup Captain's Call Push Scene", {{"leaderPushInfo", GetInfo("leaderPushInfo")}});
    // Brings the button up to date once the popup has closed, whether or not a message was sent.
    UpdateLeaderPushState();
}

DESCRIBE(ClubContentsController, View,
         OPERATIONS(Refresh, OnRefreshClubInfo, OnUpdateClubInfo, ShowPage, SetBottomState, SetPageObjActivate,
                    SetPageObjLoading, UpdateBottomTab, CheckActiveInfoTab, OnTabMetaGame, OpenLeaderPushPopupCoroutine,
                    OpenClubEntryPopupsCoroutine, BIClientClickButton))

}

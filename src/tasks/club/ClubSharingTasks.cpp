// The head of the news feed, and the pieces of a collecting game that members ask each other for.

#include "core/bundles/AssetBundleManager.h"
#include "core/files/PlayerPrefsUtils.h"
#include "events/EventSender.h"
#include "state/metagames/CollectingGame.h"
#include "state/metagames/CollectingGameAssets.h"
#include "state/metagames/HiddenObjects.h"
#include "tasks/club/ClubTask.h"

namespace Korvane::MetaTasks {

namespace {

using BlackboardUtils::SetOrCreateValue;

// The click comes long after the task has returned, so the handler copies the scene object's
// pointer and keeps no reference to the task. The event name is kept as a bare pointer too, so it
// must outlive the button; a string literal does.
void TellAgentOfClick(const TaskCall& task, Element button, const char* event) {
    button.OnClick([agent = task.sceneObject, event] { EventSender::SendEvent(agent, {event}); });
}

// One that is there stays.
SceneObject* ProvidePrefab(const Text& bundle, const Text& asset, SceneObject& parent) {
    SceneObject* const there = parent.Find(asset);
    return there ? there : MetaObjectUtils::MakePrefab(bundle, asset, &parent);
}

// The item is made once per area and found again on later calls, so a cell can be filled
// repeatedly without stacking items. With no game data the item is still made, but its star and
// image are left alone.
void ShowSharedPiece(Element area, const Text& bundle, Blackboard* piece) {
    const Element item = Element::Of(ProvidePrefab(bundle, "Share Item", *area.GetObject()));
    const CollectingGameCustomData* const data = CollectingGameCustomData::Instance();
    if (!data) return;
    const int rarity = static_cast<int>(ReadValue(piece, "rarity", ScratcherPieceRarity::UNKNOWN));
    // Rarities count from 1 and the stars from 0: rarity 3 takes star 2. Zero and below are held
    // at star 0, while the upper end isn't limited here, so there must be a star for the highest
    // rarity.
    item.Find("Star").SetSprite(data->collectingGameAssets->starAssets.at(std::max(rarity - 1, 0)));
    item.Find("Image").SetSprite(GetAssetOfItem(ReadValue<int>(piece, "pieceId")));
}

// Requests need the pictures of the game that is on.
ACTION(UpdateClubNewsfeed, "Update Club Newsfeed", Text mgBundleName, bool mgEnableShare, EventInfoType mgEventInfoType,
       Out<int> mgEventID, Out<ElementRef> saveAsCollectAllButtonElement, Out<ElementRef> saveAsNewsfeedTabElement,
       Out<bool> saveAsEnableRequest, Out<ObjectRef> prevRequestButtonIconObj) {
    const Element screen = RootOf(self), bar = screen.Find("Post Input/Button Layout"),
                  request = bar.Find("Button Request"), tabs = screen.Find("News Feed/Filter"),
                  collectAll = screen.Find("News Feed/Button Area/Button Collect All");
    saveAsCollectAllButtonElement = ElementRef(collectAll);
    saveAsNewsfeedTabElement = ElementRef(tabs);
    // The handlers are set before the check for a running game, because collecting and switching
    // tabs are needed without one.
    TellAgentOfClick(self, collectAll, "OnClubFeedCollectAll");
    TellAgentOfClick(self, tabs, "OnChangeNewsfeedTab");
    TellAgentOfClick(self, request, "OnRequestClubShare");
    collectAll.Find("Text 02").SetText("0");

    // The order matters: ProvidePrefab makes an object, so it comes last and runs only when
    // sharing is on, the event is a collecting game and its bundle is loaded. If "Data" can't be
    // provided, requests stay off.
    const bool isOn = saveAsEnableRequest = mgEnableShare && mgEventInfoType == EventInfoType::COLLECTING_GAME &&
                                            AssetBundleManager::GetLoadedAssetBundle(mgBundleName) &&
                                            ProvidePrefab(mgBundleName, "Data", *self.sceneObject);
    // The event id is cleared only when sharing was wanted but can't be had. With sharing switched
    // off it is left as it was.
    if (mgEnableShare && !isOn) mgEventID = 0;
    bar.SetActive(isOn);
    // Hidden objects use the requests tab as well, so it can show while the request bar is hidden.
    tabs.Find("Tab Requests").SetActive(isOn || IsHiddenObjectsEnabled());
    // Dropped before the early return, so the icon of a game that has ended doesn't stay on the
    // button.
    Discard(prevRequestButtonIconObj);
    if (!isOn) return;
    prevRequestButtonIconObj = ObjectRef(
        MetaObjectUtils::MakePrefab(mgBundleName, "Share Icon", request.Find("Meta Game Item Area").GetObject()));
    // The button waits in its loading state until UpdateClubNewsfeedRequestButton learns from the
    // response whether a new request is allowed.
    request.SetBool(false);
    request.Find("Loading Area").SetActive(true);
};

ACTION(UpdateClubNewsfeedRequestButton, "Update Club Newsfeed Request Button", Board clubNewsfeedResponse,
       bool enableRequest) {
    if (!enableRequest) return;
    const Element button = RootOf(self).Find("Post Input/Button Layout/Button Request");
    // The reset time must have passed: with a reset at 5000 the button is still waiting at 5000
    // and ready at 5001.
    const auto reset = ReadValue<int64_t>(clubNewsfeedResponse, "metaGameRequestResetTimestamp");
    const bool isReady = reset < TimeUtils::GetTimeStamp();
    button.SetBool(isReady);
    button.Find("Loading Area").SetActive(false);
    button.Find("Active").SetActive(isReady);
    button.Find("Inactive").SetActive(!isReady);
    // The timer is started only while waiting, and only if the layout has one. It counts to the
    // same reset time that isReady was judged by.
    if (ContextElement* const timer = button.Find("Inactive/Remaining Timer"); timer && !isReady)
        MetaContextElementUtils::SetCommonRemainingTimer(
            *timer, {.targetTimestamp = reset,
                     .textFormatKey = "TIME_FORMAT_HHMMSS_TOTALHOUR",
                     .outputFormatKey = "CLUB_NEWS_FEED_REQUEST_SHARE_ITEM_TIMER_OUTPUT",
                     .expireText = "Ended",
                     .caller = self.sceneObject});
};

// The list must follow the order of the tabs on screen: index 0 is ALL, 2 is EPICS. ALL is also
// the fallback for an index outside the list.
ACTION(GetClubNewsfeedType, "{1} = Get Club Newsfeed Filter Type({0})", int tabIndex,
       Out<ClubFeedFilterType> saveAsFilterType) {
    using enum ClubFeedFilterType;
    saveAsFilterType = ItemAt(List<ClubFeedFilterType>{ALL, MESSAGES, EPICS, REQUESTS}, tabIndex, ALL);
};

ACTION(GetClubNewsFeedBadgeBB, "Get Club News Feed Badge BB", Out<Text> saveMeClubID,
       Out<Text> saveLastClubFeedRecordID, Out<int> saveShowNewBadge) {
    const int64_t club = GetMyClubId();
    // Without a club the newest record counts as 0, which keeps the badge off whatever the state
    // still holds.
    const int64_t newest = club > 0 ? StateValue<int64_t>{"/clubBadgeInfo/latestFeedRecordId"}() : 0;
    saveMeClubID = std::to_string(club);
    saveLastClubFeedRecordID = std::to_string(newest);
    // A change of club shows the badge even if the stored record id is higher, since that id
    // belongs to another feed. Within the same club, a stored 40 against a newest 42 gives 1, and
    // 42 against 42 gives 0. The task only reads the two stored values, so the badge stays until
    // they are updated elsewhere.
    saveShowNewBadge = newest > 0 && (PlayerPrefsUtils::GetInt64("NEWS_FEED_CLUB_ID", 0) != club ||
                                      PlayerPrefsUtils::GetInt64("LAST_CLUB_NEWS_FEED_ID", 0) < newest);
};

ACTION(UpdateClubShareItem, "Update Club Rquest Share Item", int cellIndex, Board itemInfoBB, EventInfoType eventType,
       Text mgBundleName, Backgrounds bgList, Out<int> saveAsRequestItemID, StringTableType tableType) {
    const Element cell = RootOf(self);
    // For any other kind of event the piece is an empty board, so the cell is still filled, but
    // with fallback values and no picture.
    const Board piece = eventType == EventInfoType::COLLECTING_GAME ? itemInfoBB : Board();
    // A missing requirement counts as 1, so GetShare isn't handed a zero total on that account.
    const int owned = ReadValue<int>(piece, "possessions"), needed = ReadValue(piece, "requirement", 1);
    saveAsRequestItemID = ReadValue<int>(piece, "pieceId");
    if (piece) ShowSharedPiece(cell.Find("Item Area"), mgBundleName, piece);
    TellAgentOfClick(self, cell.Find("Button Request"), "OnRequest");
    cell.Find("Gauge").SetFloat(GetShare(owned, needed));
    cell.Find("Gauge/Text").SetText(GetString(tableType, "POPUP_CLUB_REQUEST_SHARE_CELL_HAVE_COUNT", {owned, needed}));
    cell.Find("Button Request/Text")
        .SetText(
            GetString(tableType, "POPUP_CLUB_REQUEST_SHARE_CELL_BUTTON", {ReadValue<int>(piece, "shareCapacity")}));
    ShowBackground(bgList, cellIndex % 2);
};

// Once its game is over, a request shows as one that has got all.
ACTION(GetClubFeedRequestShareItemBB, "Get Club Feed Request Share Item Info BB", int cellIndex, Backgrounds bgList,
       At<Board> clubFeedInfoValue, Text mgBundleName, EventInfoType mgEventType, Out<int> saveAsItemID,
       Out<ElementRef> saveAsLikeGaugeElement, StringTableType tableType) {
    const Board entry = clubFeedInfoValue.Or({});
    if (!entry) return;
    const Element cell = RootOf(self), gauge = cell.Find("Gauge"), gift = cell.Find("Gift Enabled/Button Gift");
    const Board piece = mgEventType == EventInfoType::COLLECTING_GAME ? entry : Board();
    // The likes come from the entry but the wanted number from the piece. When the game is over
    // the piece is empty, wanted falls to 0 and any count of likes is enough to pass as full.
    const int given = ReadValue<int>(entry, "like"), wanted = ReadValue<int>(piece, "capacity"),
              owned = ReadValue<int>(piece, "possessions");
    const auto show = [&](const char* path, const char* key, std::initializer_list<Value> arguments = {}) {
        cell.Find(path).SetText(GetString(tableType, key, arguments));
    };
    saveAsItemID = ReadValue<int>(piece, "pieceId");
    saveAsLikeGaugeElement = ElementRef(gauge);
    if (piece) ShowSharedPiece(cell.Find("Item Area"), mgBundleName, piece);
    ShowBackground(bgList, cellIndex % 2);

    // With 3 of 5 given, another member's request can still be helped; with 5 of 5 nobody's can.
    // The player's own request is never open to a gift, full or not.
    const bool isFull = given >= wanted, canGive = !isFull && !IsAboutMe(entry);
    cell.Find("Gift Enabled").SetActive(canGive);
    cell.Find("Gift Disabled").SetActive(!canGive);
    // With none to give, the button stays visible and only its animator flag changes.
    gift.SetBool(owned > 0);
    TellAgentOfClick(self, gift, "OnGift");
    gauge.SetFloat(GetShare(given, wanted));
    show("Text Name", "CLUB_NEWS_FEED_NAME", {ReadLetters(entry, "name")});
    show("Text Context", "CLUB_NEWS_FEED_REQUEST_ITEM_TEXT");
    show("Gauge/Text", "CLUB_NEWS_FEED_REQUEST_GAUGE_PROGRESS_TEXT", {given, wanted});
    show("Gift Enabled/Text You Have Amount", "CLUB_NEWS_FEED_REQUEST_HAVE_PROGRESS_TEXT",
         {owned, ReadValue<int>(piece, "requirement")});
    // Being full takes precedence as the reason, so the player's own request shows the second text
    // only until it is full.
    show("Gift Disabled/Text Disabled",
         isFull ? "CLUB_NEWS_FEED_REQUEST_STATE_TEXT_00" : "CLUB_NEWS_FEED_REQUEST_STATE_TEXT_01");
};

// The type of the added number also decides how the stored count is read and written, so it must
// match the type kept under that key. That is why the giving count below is raised by int64_t{1}
// and not by 1.
template <class T>
void AddToCount(Blackboard* record, const char* key, T more) {
    SetOrCreateValue(record, key, ReadValue<T>(record, key) + more);
}

// Brings the records already on the client up to date after a gift, so that the gauge, the pieces
// owned and the member's giving count agree without a new response.
ACTION(UpdateClubShareNewsfeedGiveItem, "Update Club Share Newsfeed give item", Board feedInfoBB, Board ownerInfoBB,
       EventInfoType mgEventType, int itemID, int subtractCount, Out<float> saveAsFromGauge,
       Out<float> saveAsTargetGauge) {
    // Both gauge ends must be worked out before the like is added. With 3 of 5 given, the gauge
    // goes from the share of 3 to the share of 4; read afterwards, it would start one too far.
    const int given = ReadValue<int>(feedInfoBB, "like"), wanted = ReadValue<int>(feedInfoBB, "capacity");
    saveAsFromGauge = GetShare(given, wanted);
    saveAsTargetGauge = GetShare(given + 1, wanted);
    AddToCount(feedInfoBB, "like", 1);
    // Each entry carries its own copy of how many pieces the player owns, so all requests for the
    // same piece are lowered, on the first page and on those loaded later. An entry without a
    // piece id reads as -1 and so isn't taken for item 0.
    for (const char* const page : {"clubNewsFeedResponse/feedList", "AdditionalFeedList"})
        for (Blackboard* const entry : ReadValue<BlackboardList>(ownerInfoBB, page))
            if (mgEventType == EventInfoType::COLLECTING_GAME && ReadValue(entry, "pieceId", -1) == itemID)
                AddToCount(entry, "possessions", -subtractCount);
    const auto members = ReadValue<BlackboardList>(ownerInfoBB, "clubInfoResponse/clubMemberList");
    // The gift is credited to the player's own record in the member list, found by user id.
    AddToCount(FindElement(members, "userId", GetMyUserId()), "clubGiving", int64_t{1});
};

}

}

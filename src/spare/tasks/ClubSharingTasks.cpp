// The head of the news feed, and the pieces of a collecting game that members ask each other for.

#include "club/feed/NewsExtras.h"
#include "core/text/TextsFrom.h"
#include "state/metagames/HiddenObjects.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "state/social/ClubNews.h"
#include "tasks/club/ClubTask.h"
#include "views/icons/ProfilePicture.h"
#include "wire/enums/Event.h"

namespace Korvane::MetaTasks {

namespace {

// Requests need the pictures of the game that is on.
ACTION(UpdateClubNewsfeed, "Update Club Newsfeed", Text mgBundleName, bool mgEnableShare, EventInfoType mgEventInfoType,
       Out<int> mgEventID, Out<ElementRef> saveAsCollectAllButtonElement, Out<ElementRef> saveAsNewsfeedTabElement,
       Out<bool> saveAsEnableRequest, Out<ObjectRef> prevRequestButtonIconObj, StringTableType tableType) {
    const StringTableUtils::TextsFrom texts(tableType);
    const Element screen = RootOf(self), bar = screen.Find("Post Input/Button Layout"),
                  request = bar.Find("Button Request"), tabs = screen.Find("News Feed/Filter"),
                  collectAll = screen.Find("News Feed/Button Area/Button Collect All");
    saveAsCollectAllButtonElement = ElementRef(collectAll);
    saveAsNewsfeedTabElement = ElementRef(tabs);
    TellAgentOfClick(self, collectAll, "OnClubFeedCollectAll");
    TellAgentOfClick(self, tabs, "OnChangeNewsfeedTab");
    TellAgentOfClick(self, request, "OnRequestClubShare");
    collectAll.Find("Text 01").SetGlobalText("BUTTON_COLLECT_ALL_COIN");
    collectAll.Find("Text 02").SetText("0");
    for (const char* const text : {"Active/Text", "Inactive/Text"})
        request.Optional(text).SetGlobalText("BUTTON_REQUEST_SHARE_ITEM");

    // ProvidePieces stands last so that it runs only with sharing on and a collecting game as the
    // event. Its answer settles both the local flag and the graph's variable.
    const bool isOn = saveAsEnableRequest = mgEnableShare && mgEventInfoType == EventInfoType::COLLECTING_GAME &&
                                            ProvidePieces(mgBundleName, *self.sceneObject);
    // Clears the event id when sharing was asked for but can't go ahead. With sharing switched off
    // the id keeps whatever value it had.
    if (mgEnableShare && !isOn) mgEventID = 0;
    bar.SetActive(isOn);
    tabs.Find("Tab Requests").SetActive(isOn || IsHiddenObjectsEnabled());
    // Let go before the early return, so an icon from an earlier run doesn't outlive requests
    // being turned off.
    Discard(prevRequestButtonIconObj);
    if (!isOn) return;
    prevRequestButtonIconObj = ObjectRef(
        MetaObjectUtils::MakePrefab(mgBundleName, "Share Icon", request.Find("Meta Game Item Area").GetObject()));
    // The button waits, disabled and loading, because the time of the next allowed request isn't
    // known here. UpdateClubNewsfeedRequestButton brings it with the newsfeed's answer.
    request.SetBool(false);
    request.Find("Loading Area").SetActive(true);
};

// Finds the request button by the same path as UpdateClubNewsfeed, which has to run first. With
// enableRequest false it leaves the bar as that task set it.
ACTION(UpdateClubNewsfeedRequestButton, "Update Club Newsfeed Request Button", Board clubNewsfeedResponse,
       bool enableRequest) {
    if (enableRequest)
        ShowRequestButton(RootOf(self).Find("Post Input/Button Layout/Button Request"),
                          ReadValue<int64_t>(clubNewsfeedResponse, "metaGameRequestResetTimestamp"), self.sceneObject);
};

ACTION(GetClubNewsfeedType, "{1} = Get Club Newsfeed Filter Type({0})", int tabIndex,
       Out<ClubFeedFilterType> saveAsFilterType) {
    saveAsFilterType = GetClubFeedFilter(tabIndex);
};

ACTION(GetClubNewsFeedBadgeBB, "Get Club News Feed Badge BB", Out<Text> saveMeClubID,
       Out<Text> saveLastClubFeedRecordID, Out<int> saveShowNewBadge) {
    const int64_t club = GetMyClubId();
    // Without a club the state isn't read and 0 stands for the newest record, so a record left
    // from an earlier club can't come through.
    const int64_t newest = club > 0 ? StateValue<int64_t>{"/clubBadgeInfo/latestFeedRecordId"}() : 0;
    saveMeClubID = std::to_string(club);
    saveLastClubFeedRecordID = std::to_string(newest);
    saveShowNewBadge = IsExistUnseenFeed();
};

ACTION(UpdateClubShareItem, "Update Club Rquest Share Item", int cellIndex, Board itemInfoBB, EventInfoType eventType,
       Text mgBundleName, Backgrounds bgList, Out<int> saveAsRequestItemID, StringTableType tableType) {
    const Element cell = RootOf(self);
    // Any other kind of event gets an empty Board in place of the piece, so the calls below run
    // the same way for both.
    const Board piece = eventType == EventInfoType::COLLECTING_GAME ? itemInfoBB : Board();
    saveAsRequestItemID = ReadValue<int>(piece, "pieceId");
    TellAgentOfClick(self, cell.Find("Button Request"), "OnRequest");
    ShowPieceToAskFor(cell, piece, mgBundleName, tableType);
    // Alternates between two backgrounds: cells 0 and 2 take number 0, cells 1 and 3 take number
    // 1.
    ShowBackground(bgList, cellIndex % 2);
};

ACTION(GetClubFeedRequestShareItemBB, "Get Club Feed Request Share Item Info BB", int cellIndex, Backgrounds bgList,
       At<Board> clubFeedInfoValue, Text mgBundleName, EventInfoType mgEventType, Out<int> saveAsItemID,
       Out<ElementRef> saveAsLikeGaugeElement, StringTableType tableType) {
    const Board entry = clubFeedInfoValue.Or({});
    // With no entry the action ends before it writes an output or touches the cell, so both keep
    // what they had.
    if (!entry) return;
    const Element cell = RootOf(self);
    // The entry itself carries the piece's fields. Age, tier and picture below are read from
    // entry, so they are shown for other events too, where piece is empty.
    const Board piece = mgEventType == EventInfoType::COLLECTING_GAME ? entry : Board();
    saveAsItemID = ReadValue<int>(piece, "pieceId");
    saveAsLikeGaugeElement = ElementRef(cell.Find("Gauge"));
    ShowBackground(bgList, cellIndex % 2);
    const Element give = cell.Find("Gift Enabled/Button Gift");
    TellAgentOfClick(self, give, "OnGift");
    give.Find("Text").SetText(GetString(tableType, "CLUB_NEWS_FEED_BUTTON_GIFT"));
    ShowPieceRequest(cell, entry, piece, mgBundleName, tableType);
    cell.Find("Text Time").SetText(GetAgeOfNews(entry));
    if (const Element picture = cell.Optional("Profile Picture")) {
        picture.SetInt(TierUtils::GetTierGroup(ReadValue<int>(entry, "tier")));
        ShowPlayerPicture(picture.Find("Image"), ReadValue<Text>(entry, "profileUrl"));
    }
};

// Gives the gauge its two ends for one gift: with 3 given of 10 wanted it runs from the share of 3
// to the share of 4. Both are worked out before CountGivenPiece gets the entry, so a count it
// changes there can't shift them.
ACTION(UpdateClubShareNewsfeedGiveItem, "Update Club Share Newsfeed give item", Board feedInfoBB, Board ownerInfoBB,
       EventInfoType mgEventType, int itemID, int subtractCount, Out<float> saveAsFromGauge,
       Out<float> saveAsTargetGauge) {
    const int given = ReadValue<int>(feedInfoBB, "like"), wanted = ReadValue<int>(feedInfoBB, "capacity");
    saveAsFromGauge = NumberUtils::GetShare(given, wanted);
    saveAsTargetGauge = NumberUtils::GetShare(given + 1, wanted);
    // Other games have no pieces to count.
    CountGivenPiece(feedInfoBB, ownerInfoBB, itemID, mgEventType == EventInfoType::COLLECTING_GAME ? subtractCount : 0);
};

}

}

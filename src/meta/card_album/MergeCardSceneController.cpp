/*
 * Runs the main screen of the card album, with one tab for the held cards and one for the albums,
 * and describes the door that leads to it. An action mostly sends its event, asks the server, and
 * lets the apply step write the answer to the shared album state; Refresh and RefreshCards then
 * redraw from that state, and popups tell the result. Most refused requests end in Reload, which
 * fetches the state anew. What the player has seen is saved when he changes tabs or leaves, and
 * the signs for new cards and stars depend on it.
 */
#include <fmt/ranges.h>

#include <set>

#include "analytics/BiEventUtils.h"
#include "app/ads/AdsUtils.h"
#include "app/popup/CommonPopups.h"
#include "app/popup/ShopScene.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/files/PlayerPrefsUtils.h"
#include "core/text/StringTableUtils.h"
#include "meta/card_album/CardAlbum.h"
#include "meta/card_album/CardList.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Features.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/UserSync.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/shop/Shops.h"
#include "views/metagames/MetaGameDoor.h"
#include "views/metagames/MetaGameScreen.h"
#include "views/rewards/RewardPopups.h"
#include "views/timers/Countdown.h"
#include "wire/enums/Inbox.h"
#include "wire/messages/Common.h"
#include "wire/messages/Reward.h"
#include "wire/messages/Season.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;
using namespace MergeCardUtils;
using StringTableUtils::GetGlobalText;

namespace {

MetaGameSign DescribeCardAlbum() {
    const int level = GetFeatureMinLevel(LockedFeatureType::CHALLENGE), cards = InventoryCardCount();
    // Locked either by the feature's own switch or because the player is below its minimum level.
    const bool isLocked = IsLockedFeature(LockedFeatureType::CHALLENGE) || GetMyLevel() < level;
    // A lockedLevel of 0 means open. The max keeps a locked feature with a minimum level of 0 from
    // looking open, as it then reports 1.
    return {.end = EndOf(GetAlbumEvent()),
            .badge = HasNews(),
            .gauge = NumberUtils::GetShare(cards, InventorySize()),
            .caption = GetGlobalText("MERGE_CARD_LOBBY_COUNT_TEXT", {cards, InventorySize()}),
            .lockedLevel = isLocked ? std::max(level, 1) : 0};
}

// Puts the answer into the album state, from which both the sign of the door and the screen are
// drawn.
auto EnterCardAlbum(const std::string& contextId) {
    return Ask(KorvaneClientAPI::RequestMergeCardAlbumEnter, {.metaSessionId = contextId},
               {.showsLoading = false, .apply = TAKE_CARD_ALBUM});
}

// The names of those that no album has, and of which a merge would leave none.
std::string ListLastCopies() {
    const List<int> held = InventoryCardList();
    // A card held three times comes up three times in the loop; the set keeps its name once, and
    // in sorted order.
    std::set<std::string> names;
    for (const int card : held)
        if (std::ranges::count(held, card) % 3 == 0 && !IsCollectedCard(card))
            names.insert(GetMergeCardAlbumCardData(card)->card_name);
    return fmt::format("{}", fmt::join(names, ", "));
}

MetaGameReport IdentifyCardAlbum() { return {"card_album", static_cast<int>(GetEventId())}; }

// No other code can reach this constant by name, so its construction at program start has to be
// what makes the door known.
const MetaGameDoor CARD_ALBUM{MetaGameType::MERGE_CARD,
                              {CONTENT_BUNDLE_NAME, "Merge Card Album Main Scene"},
                              DescribeCardAlbum,
                              EnterCardAlbum,
                              "",
                              IdentifyCardAlbum};

}

// An album among the others.
class MergeCardMainAlbumCellController : public View {
    OBJECT(MergeCardMainAlbumCellController)

    std::vector<Color> skins;  // of the albums, in turn

    void Show(Blackboard* album, bool hasNewStars) {
        InitProperty();
        const MergeCardAlbumAlbumData& data = *GetMergeCardAlbumAlbumData(ReadValue<int>(album, "albumIndex"));
        const int stars = ReadValue<int>(album, "albumStar"), most = ReadValue<int>(album, "albumStarMax");
        const bool isOpened = ReadValue<bool>(album, "isOpened");
        // The skins repeat when there are more albums than skins: with 4 skins, the album with
        // index 5 gets skin 1. Without any skins the remainder would divide by zero, hence the
        // check.
        if (!skins.empty()) Find("Skin").SetColor(skins[ReadValue<int>(album, "albumIndex") % skins.size()]);
        Find("Image").SetSprite(data.picture);
        SetText("Text Album Name", data.card_album_name);
        Find("Progress Bar").SetFloat(NumberUtils::GetShare(stars, most));
        SetGlobalText("Progress Bar/Text", "MERGE_CARD_ALBUM_PROGRESS_TEXT", stars, most);
        // The bar and the lock take turns: a locked album tells how to open it instead of its
        // progress.
        SetActive("Progress Bar", isOpened);
        SetActive("Lock", !isOpened);
        SetText("Lock/Text", DescribeAlbumLock(album));
        // A locked album never gets the sign, whatever its stars or rewards.
        SetActive("New", isOpened && (hasNewStars || HasAcquirableCollectReward(album)));
    }
};
DESCRIBE(MergeCardMainAlbumCellController, View, FIELDS(skins))

// The cards that the player holds, and the albums for which he collects them.
class MergeCardSceneController : public MetaGameScreen {
    OBJECT(MergeCardSceneController)

protected:
    void SetUp() override {
        MetaGameScreen::SetUp();
        // Written here and once more in OnClose, as the count can change while the screen is open.
        Preferences::Current().SetInt(SEEN_COUNT_KEY, InventoryCardCount());
        OnClick("Tabs/Tab Cards", [this] { return ShowTab(false); });
        OnClick("Tabs/Tab Album", [this] { return ShowTab(true); });
        OnClick("Button Collect", &MergeCardSceneController::CollectAll);
        OnClick("Button Merge All", &MergeCardSceneController::MergeAll);
        OnClick("Button Free Card", &MergeCardSceneController::ClaimFreeCards);
        OnClick("Button Rules", &MergeCardSceneController::ShowRules);
        OnClick("Button Delete Card", &MergeCardSceneController::DeleteCards);
        // The screen starts with the cards, in step with isAlbumTab being false. The albums aren't
        // filled until their tab is first opened.
        SetActive("Albums", false);
        BiEventUtils::SendClientEnterMeta("merge_card", Read<std::string>("enterType", ""), GetContextId(),
                                          GetEventId(), "");
        Refresh();
        RefreshCards();
        Explain("Cards");
    }
    // What the player leaves behind, he has seen.
    void OnClose() override {
        Preferences::Current().SetInt(SEEN_COUNT_KEY, InventoryCardCount());
        // Both lists are saved here, whichever tab is open, while ShowTab saves only the one being
        // left.
        SaveInventoryCardList();
        SaveCollectedCardAlbums();
        UpdateSaveAlbumRewardAcquirable();
        MetaGameScreen::OnClose();
    }

private:
    static bool IsShopOnSale() {
        // Both are required because OpenShop offers the two side by side, one for coins and one
        // for gems.
        return GetShopBB(ShopType::COIN_WITH_CARD_PACK) && GetShopBB(ShopType::GEM_WITH_CARD_PACK);
    }
    // Serves the requests that need nothing but the session.
    MergeCardAlbumSimpleRequest Request() const { return {.metaSessionId = GetContextId()}; }

    // Redraws what stands around the lists, from the shared state alone, so an answer has to be
    // applied before this is called.
    void Refresh() {
        SetNumber("Text Star", TotalStar());
        SetGlobalText("Text Count", "MERGE_CARD_LOBBY_COUNT_TEXT", InventoryCardCount(), InventorySize());
        // While collecting all is locked the button stays enabled, so that a click reaches
        // CollectAll and is answered with the reason. Once unlocked, it depends on there being
        // something to collect.
        Find("Button Collect").SetBool(!CollectAllEnabled() || IsCollectibleAllCard());
        SetActive("Button Collect/Lock", !CollectAllEnabled());
        Find("Button Delete Card").SetBool(InventoryCardCount() > 0);
        ShowMainButton();
    }

    // Merges, or else brings more cards: free ones, if it is time for them, or those of the shop.
    void ShowMainButton() {
        const int64_t next = NextVideoAdsClaimTimestamp(), now = TimeUtils::GetTimeStamp();
        // Merging comes first. If nothing can be merged, the free cards get the place when their
        // time has come, or when there is no shop to offer in the meantime. Otherwise Merge All
        // stays and leads to the shop.
        const bool canMerge = IsMergeCardAllPossible(), isOnSale = IsShopOnSale(),
                   hasFreeCards = AdsUtils::IsFree(GetAd()),
                   isFree = hasFreeCards && !canMerge && (next <= now || !isOnSale);
        SetActive("Button Free Card", isFree);
        SetActive("Button Merge All", !isFree);
        // Can be visible and still disabled: with no shop on sale, the button stands there and
        // counts down.
        Find("Button Free Card").SetBool(next <= now);
        // Also enabled without a possible merge if the shop is on sale, because MergeAll then
        // opens the shop.
        Find("Button Merge All").SetBool(canMerge || isOnSale);
        // With neither a merge nor a shop, the button is disabled and keeps its merge text.
        SetGlobalText("Button Merge All/Text",
                      canMerge || !isOnSale ? "MERGE_CARD_MERGE_ALL_BUTTON_TEXT" : "MERGE_CARD_BUY_CARD_BUTTON_TEXT");
        // Has to come before the countdown starts, which writes the remaining time over this text.
        SetGlobalText("Button Free Card/Text", "MERGE_CARD_FREE_CARD_BUTTON_TEXT");
        // This method runs at every Refresh, so a countdown from an earlier state is ended before
        // a new one may start.
        untilFree.Stop();
        // When the countdown ends, it calls this method again, which then finds the time reached
        // and enables the button without asking the server. No new countdown starts in that case.
        if (hasFreeCards && next > now)
            untilFree.Start(*this, next, ShowTimeIn(Find("Button Free Card/Text")),
                            Act<>(&MergeCardSceneController::ShowMainButton));
    }

    // Of the inventory, with its empty places and, while it can grow, the button for that.
    void RefreshCards() {
        std::vector<CardPlace> places;
        // Runs parallel to the inventory list: the entry at a position belongs to the card at that
        // position.
        const List<bool> areNew = GetSaveCardNewBadge();
        // The size of places before the push is the position of the current card, which picks its
        // entry in areNew. Only a card that no album has yet gets the button for collecting it.
        for (const int card : InventoryCardList())
            places.push_back({.card = card, .isNew = areNew[places.size()], .hasButton = !IsCollectedCard(card)});
        // Fills up with empty places: 30 cards in an inventory of 50 get 20 of them. The max keeps
        // cards from being cut off should there be more of them than the size allows.
        places.resize(std::max<size_t>(places.size(), InventorySize()));
        Callback<void(SceneObject&)> drawExpansion;
        // A price no higher than this constant means that the inventory can't grow. The callback
        // then stays empty, and no button is drawn.
        if (InventoryGemNeed() > MERGE_CARD_INVENTORY_NONE_EXPAND_GEM)
            drawExpansion = [this](SceneObject& row) {
                const Element button = Element::Of(&row).Find("Button Expand");
                button.Find("Text").SetGlobalText("MERGE_CARD_EXPAND_BUTTON_TEXT", InventoryGemNeed());
                button.OnClick(Act<>(&MergeCardSceneController::Expand));
            };
        // The cards get no click of their own here, only their button does. Its place is looked up
        // in the inventory at the time of the click, so a changed inventory has to be followed by
        // RefreshCards, or the button would collect another card than the one shown.
        Find("Cards").Get<CardList>()->ShowCards(
            std::move(places), {}, Act<int>([this](int place) { return Collect(InventoryCardList()[place]); }),
            drawExpansion);
    }

    void RefreshAlbums() {
        const BlackboardList albums = AlbumInfoList();
        const List<bool> areNew = GetSaveAlbumNewBadge();
        // Each row of the scene has to hold at least this many album cells, since draw reaches for
        // them by index.
        constexpr int ACROSS = 3;
        // Rows are drawn as the list needs them, also after this method has returned, so the
        // callback keeps copies of both lists.
        const auto draw = [this, albums, areNew](SceneObject& row, int index) {
            const auto cells = row.GetAllBelow<MergeCardMainAlbumCellController>(true);
            for (int i = 0; i < ACROSS; ++i) {
                // Cell 2 of row 1 shows the album at 1 * 3 + 2 = 5.
                const int place = index * ACROSS + i;
                const Element cell = Element::Of(cells[i]->sceneObject);
                // Set for both cases, as a used row may have had a hidden cell before. With 7
                // albums, the last row shows the album at 6 and hides its other two cells.
                cell.SetActive(place < std::ssize(albums));
                if (place >= std::ssize(albums)) continue;
                cells[i]->Show(albums[place], areNew[place]);
                cell.OnClick(Act<>([this, place] { return OpenAlbum(place); }));
            }
        };
        // Rounds up, so that a last row that isn't full still counts: 7 albums give (7 + 2) / 3 =
        // 3 rows.
        Find("Albums").Get<RecyclingList>()->SetItems((albums.size() + ACROSS - 1) / ACROSS, draw);
    }

    // The signs of what is new go out where the player comes from, but not at his first look at the albums.
    void ShowTab(bool showsAlbums) {
        // Stores the new tab and compares it with the old one in one step. A click on the tab that
        // is already open ends here and doesn't use up the first click.
        if (std::exchange(isAlbumTab, showsAlbums) == showsAlbums) return;
        SendClickInAlbum(showsAlbums ? "album_tab" : "cards_tab", GetContextId());
        GSManager::Play("UI_Button_Tab");
        // Going to the albums marks the cards as seen, and going back marks the albums. The first
        // change of tabs saves nothing, so the signs on the cards are still there when he returns
        // from it.
        if (!std::exchange(isFirstTabClick, false)) showsAlbums ? SaveInventoryCardList() : SaveCollectedCardAlbums();
        // The tab is redrawn each time it is entered, so what was saved on leaving it takes effect
        // on his return.
        showsAlbums ? RefreshAlbums() : RefreshCards();
        SetActive("Cards", !showsAlbums);
        SetActive("Albums", showsAlbums);
        Explain(showsAlbums ? "Album" : "Cards");
    }

    // Each tab is explained once.
    void Explain(const std::string& tab) {
        // The tab's name picks the key here and also ends the name of the tutorial scene below, so
        // both callers have to spell it exactly as the scenes do.
        const std::string known = "MERGE_CARD_ALBUM_TUTORIAL_TAB_" + std::string(tab == "Album" ? "ALBUM" : "CARDS");
        if (!PlayerPrefsUtils::IsFirstTime(known)) return;
        SendClientCardAlbumPopupBiEvent(tab == "Album" ? "album_ui_information" : "cards_ui_information", "", "open",
                                        GetContextId());
        OpenPopup({CONTENT_BUNDLE_NAME, "Merge Card Album Tutorial " + tab});
    }

    // Takes the card's index; the list's callback has already turned the place into it.
    Routine Collect(int card) {
        SendClickInAlbum("collect_card", GetContextId());
        const auto answer = co_await Ask(KorvaneClientAPI::RequestMergeCardAlbumCardCollect,
                                         {.cardIndex = card, .metaSessionId = GetContextId()},
                                         {.apply = [](const MergeCardAlbumCollectCardResponse& answer) {
                                             TAKE_CARD_ALBUM(answer);
                                             // Has to follow TAKE_CARD_ALBUM, so that it sees the
                                             // stars the new card has brought.
                                             UpdateSaveAlbumRewardAcquirable();
                                         }});
        // After a refusal the screen may be out of date, so it is fetched anew instead of only
        // redrawn.
        if (!answer) co_return co_await Reload();
        // A single card goes through the same popup as many, as a list of one.
        co_await ShowCollected("collect_card", {answer->addedCard});
    }

    Routine CollectAll() {
        // Refresh leaves the button enabled in this case, so the click does arrive here.
        if (!CollectAllEnabled()) {
            ShowMessage(GetGlobalText("MERGE_CARD_COLLECT_ALL_SPEECH_BALLOON_TEXT"));
            co_return;
        }
        SendClickInAlbum("collect_all", GetContextId());
        const auto answer = co_await Ask(KorvaneClientAPI::RequestMergeCardAlbumCardCollectAll, Request(),
                                         {.apply = [](const MergeCardAlbumCollectAllCardsResponse& answer) {
                                             TAKE_CARD_ALBUM(answer);
                                             UpdateSaveAlbumRewardAcquirable();
                                         }});
        if (!answer) co_return co_await Reload();
        co_await ShowCollected("collect_all", answer->addedCollectedCardList);
    }

    Routine ShowCollected(std::string name, List<int> cards) {
        SendClientCardAlbumPopupBiEvent(name, "", "open", GetContextId());
        // Redrawn before the popup opens, so the cards just collected are already up to date
        // behind it.
        Refresh();
        RefreshCards();
        co_await ShowPopup({CONTENT_BUNDLE_NAME, "Popup Merge Card Album New Card Scene"},
                           {{"cardIndexList", cards}, {"popupName", name}, {"_biContextID", GetContextId()}});
    }

    Routine MergeAll() {
        SendClickInAlbum("merge_all", GetContextId());
        // The button also stands for buying cards when there is nothing to merge.
        if (!IsMergeCardAllPossible()) co_return co_await OpenShop();
        const std::string lastCopies = ListLastCopies();
        // Asks only if a card would vanish before any album has it. If the player declines,
        // nothing is sent.
        if (!lastCopies.empty() && !co_await Confirm(GetGlobalText("MERGE_CARD_LAST_COPIES", {lastCopies}))) co_return;
        const auto answer = co_await Ask(KorvaneClientAPI::RequestMergeCardAlbumCardMergeAll, Request(),
                                         {.apply = [](const MergeCardAlbumMergeAllCardsResponse& answer) {
                                             // Runs while the album state still holds the
                                             // inventory from before the merge, as TAKE_CARD_ALBUM
                                             // replaces it in the next step.
                                             SaveInventoryCardList(answer);
                                             TAKE_CARD_ALBUM(answer);
                                         }});
        if (!answer) co_return co_await Reload();
        // Written to this screen's board once, and handed from there to both popups as the same
        // list.
        ClientAPI2Blackboard::SerializeList(&Board(), "mergeInfoList", answer->mergeInfoList);
        SendClientCardAlbumPopupBiEvent("merge", "", "open", GetContextId());
        // The second popup opens only when the first has closed: first the used cards fly
        // together, then the results are shown.
        for (const char* const scene :
             {"Popup Merge Card Album Merge Active Scene", "Popup Merge Card Album Merge Cards Scene"})
            co_await ShowPopup({CONTENT_BUNDLE_NAME, scene},
                               {{"mergeInfoList", Read<BlackboardList>("mergeInfoList")}});
        // Left until both popups are done, so the screen doesn't give away the results during the
        // flight.
        Refresh();
        RefreshCards();
        SendClientCardAlbumPopupBiEvent("merge", "collect", "click", GetContextId());
    }

    // The same offer decides in ShowMainButton whether free cards are shown and is paid for in
    // ClaimFreeCards, so the two can't drift apart.
    AdsUtils::Offer GetAd() const {
        return {.placementVariableName = "mergeCardAlbum",
                .triggerType = InAppMessageTriggerType::INHOUSE_ADS_FOR_MERGE_CARD_ALBUM,
                .rewardType = "card_pack",
                .rewardAmount = 1,
                .contextId = GetContextId()};
    }

    // A pack for which there is no room waits in the inbox.
    Routine ClaimFreeCards() {
        SendClickInAlbum("free_card", GetContextId());
        // Without a paid ad the claim isn't sent, and the screen stays as it is.
        if (!co_await AdsUtils::PayWithAd(this, GetAd())) co_return;
        const auto answer =
            co_await Ask(KorvaneClientAPI::RequestMergeCardAlbumVideoAdsClaim, Request(),
                         {.refusals = {{Error::VIDEO_ADS_COOLTIME_NOT_YET_ERROR, "MERGE_CARD_FREE_CARD_LATER"}},
                          .apply = TAKE_CARD_ALBUM});
        if (!answer) co_return co_await Reload();
        // An answer without a reward is treated like one that went to the inbox.
        if (!answer->rewardResult || answer->rewardResult->isSentToInbox) {
            EventSender::SendGlobalMetaEvent({"OnCollectCommonRewards"});
            co_await ShowMessage(GetGlobalText("ERROR_MERGE_CARD_ALBUM_INVENTORY_FULL"));
        } else {
            SendClientCardAlbumPopupBiEvent("ad_reward", "", "open", GetContextId());
            // The reward routine is handed only the scene object and the reward type, so the
            // reward and the session are put on the board before it starts.
            ClientAPI2Blackboard::ReplaceChild(&Board(), "response", *answer->rewardResult);
            Write("metaSessionId", GetContextId());
            co_await MetaCommonRewardUtils::RewardResultProcessCoroutine(sceneObject, answer->rewardResult->rewardType,
                                                                         false);
        }
        // Needed after either outcome; its Refresh also starts the countdown to the next free
        // cards.
        co_await Reload();
    }

    Routine Expand() {
        SendClickInAlbum("expand_with_gem", GetContextId());
        // Compared here first, so that a player with too few gems is led to the shop instead of
        // into a refusal.
        if (StateValue<int64_t>{"/me/gem"}() < InventoryGemNeed()) co_return co_await OpenShop();
        const auto answer = co_await Ask(KorvaneClientAPI::RequestMergeCardAlbumInventoryExpand, Request(),
                                         {.apply = [](const MergeCardAlbumExpandInventoryResponse& answer) {
                                             // The answer carries the player's own state as well
                                             // as the album's, and both are taken over before
                                             // anything is redrawn.
                                             TakeUserSync(answer);
                                             TAKE_CARD_ALBUM(answer);
                                         }});
        if (!answer) co_return co_await Reload();
        Refresh();
        RefreshCards();
        // The popup reads the inventory's size from the shared state, which is the new one by now.
        co_await ShowPopup({CONTENT_BUNDLE_NAME, "Popup Merge Card Album Expand Scene"});
    }

    // The one with card packs, if it is on sale. The common one has the gems for more room.
    Routine OpenShop() {
        MetaPopupUtils::ShopScene shop{.caller = sceneObject, .isCoinShop = false, .contextId = GetContextId()};
        // Without the card packs the shop keeps the values set above and opens on the gems.
        if (IsShopOnSale()) {
            shop.isCoinShop = true;
            shop.coinShopType = ShopType::COIN_WITH_CARD_PACK;
            shop.gemShopType = ShopType::GEM_WITH_CARD_PACK;
        }
        co_await MetaPopupUtils::OpenYieldingShopSceneCoroutine(shop);
        co_await Reload();
    }

    // After what may have brought cards from elsewhere, or was refused.
    Routine Reload() {
        // The answer isn't looked at: if this request fails too, the screen is redrawn from the
        // state it already has, and no further attempt follows.
        co_await Ask(KorvaneClientAPI::RequestMergeCardAlbumInfo, Request(),
                     {.unlisted = Unlisted::Tell, .apply = TAKE_CARD_ALBUM});
        Refresh();
        RefreshCards();
    }

    Routine ShowRules() {
        SendClickInAlbum("rules", GetContextId());
        SendClientCardAlbumPopupBiEvent("main_information", "", "open", GetContextId());
        // The inner wait lasts until the popup is open, the outer one until it is answered. Page 3
        // would use the template "Information Page 03" and the text key ending in 3.
        co_await AnswerOf(co_await MetaPopupUtils::OpenCommonInformationPopupCoroutine(
            sceneObject, {.pageCount = 4,
                          .infoTemplateFormat = "Information Page {0:00}",
                          .infoTextFormat = "MERGE_CARD_INFORMATION_TEXT_{0}",
                          .bundle = CONTENT_BUNDLE_NAME}));
    }

    Routine DeleteCards() {
        SendClickInAlbum("delete_card", GetContextId());
        co_await ShowPopup({CONTENT_BUNDLE_NAME, "Popup Merge Card Album Delete Card Scene"},
                           {{"_biContextID", GetContextId()}});
        // The popup has already applied its deletions to the shared state, so a redraw is enough
        // and no request is needed.
        Refresh();
        RefreshCards();
    }

    Routine OpenAlbum(int place) {
        SendClickInAlbum("album_detail", GetContextId());
        AEUtils::SendAE("client_click_button_in_card_album",
                        {{"button_name", "album_detail"},
                         {"meta_session_id", GetContextId()},
                         {"passive_event_id", BiEventUtils::NullUnless(GetEventId() > 0, GetEventId())},
                         {"meta_db_id", Value()},
                         {"album_index", ReadValue<int>(ItemAt(AlbumInfoList(), place), "albumIndex", -1)}});
        // Gets the place in the list and not the albumIndex, because the popup's arrows walk
        // through that same list.
        co_await ShowPopup({CONTENT_BUNDLE_NAME, "Popup Merge Card Album Pet Scene"},
                           {{"albumListIndex", place}, {"_biContextID", GetContextId()}});
        Refresh();
        // Redraws the albums and not the cards, as this is reached from the album tab. A reward
        // collected in the popup can change an album's sign.
        RefreshAlbums();
    }

    // Kept as a member so that a later ShowMainButton can stop it.
    Countdown untilFree;
    // The first value has to agree with SetUp, which hides the albums, or the first click on a tab
    // would be ignored.
    bool isAlbumTab = false, isFirstTabClick = true;
};
DESCRIBE(MergeCardSceneController, MetaGameScreen)

}

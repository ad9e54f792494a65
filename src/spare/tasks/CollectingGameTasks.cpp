/*
 * Runs the main screen of the collecting game: it asks the server for packs and cards, builds the
 * screen once and redraws it from the game's state. The pack requests send the event's id and name
 * the function that takes the answer in. InitCollectingGame makes the tabs and wires the buttons,
 * and UpdateCollectingGame then draws pieces, card, tabs, chests and waiting times, so Init has to
 * come first. Both share currentScratcherId: Init sets it to the first card, the arrow and tab
 * tasks change it, and the update draws the card it names.
 */
#include "analytics/BiEventUtils.h"
#include "core/images/WebImageDownloader.h"
#include "engine/motion/animator/Animator.h"
#include "engine/text/Utf8.h"
#include "engine/ui/layout/Rectangle.h"
#include "meta/scratchers/ScratcherRedeem.h"
#include "meta/scratchers/collecting/CollectingPieces.h"
#include "slot/engine/sound/GSManager.h"
#include "spare/tasks/ScratcherTasks.h"
#include "spare/views/CollectingGameRequest.h"
#include "state/metagames/CollectingGame.h"
#include "state/metagames/CollectingGameAnswers.h"
#include "state/metagames/CollectingGameBadges.h"
#include "state/metagames/MetaGames.h"
#include "state/rules/TimeUtils.h"
#include "tasks/server/Serve.h"
#include "ui/context/controls/ContextSlider.h"
#include "views/timers/SimpleReserveTimer.h"
#include "wire/enums/Event.h"
#include "wire/messages/Common.h"
#include "wire/messages/Game.h"
#include "wire/messages/Reward.h"

// The screen of the collecting game, for graphs that play it: what they ask the server, and what they show.
namespace Korvane::Scratcher::Tasks::Actions {

using Korvane::Tasks::Actions::ClientAPI::Serve, Korvane::Tasks::Actions::ClientAPI::Assign,
    Korvane::Tasks::Actions::ClientAPI::TellAndFail;

namespace {

int GetCollectingEventId() { return IdOf(GetMetaGameEventInfo(EventInfoType::COLLECTING_GAME, true)); }

ACTION(RequestCollectingGameInfo, "Request Collecting Game Info")->Task<bool> {
    // Having no such event counts as success: there is nothing to load, and the graph can go on.
    if (!GetMetaGameEventInfo(EventInfoType::COLLECTING_GAME, false)) co_return true;
    co_return co_await MetaGameUtils::RequestCollectingGameInfo();
};

ACTION(RequestFreePack, "Request Free Pack") {
    return Serve(self, KorvaneClientAPI::CollectingGamePackFreeRequest, {.eventId = GetCollectingEventId()},
                 {TakeFreePack}, TellAndFail);
};
ACTION(RequestVideoAdsFreePack, "Request Video Ads Free Pack") {
    return Serve(self, KorvaneClientAPI::CollectingGamePackVideoAdsFreeRequest, {.eventId = GetCollectingEventId()},
                 {TakeVideoPack}, TellAndFail);
};

// Tells how many of that kind there were, with the one that is opened.
ACTION(RequestOpenPack, "Request Open Pack", int chestId, Out<int> chestCount) {
    // Read before the request is sent, because TakeOpenedPack handles the answer and may change
    // the stock. With 4 held, chestCount gets 4 although one of them is being opened.
    const int count = ReadValue<int>(GetPackInfo(chestId), "possessions");
    return Serve(self, KorvaneClientAPI::CollectingGamePackOpenRequest,
                 {.eventId = GetCollectingEventId(), .packId = chestId}, {Assign(chestCount, count), TakeOpenedPack},
                 TellAndFail);
};

ACTION(RequestRedeemScratcher, "Request Redeem Scratcher", int scratcherId)->Task<bool> {
    // Shared, so the callback can still write to it if it outlives this coroutine. It stays false
    // unless the redeem step calls back, and the graph then sees the task as failed.
    const auto isDone = std::make_shared<bool>(false);
    co_await RedeemCollectingGameScratcherCoroutine(self.board, scratcherId, [isDone] { *isDone = true; }, {});
    co_return *isDone;
};

ACTION(PreloadCollectingGameImages, "Preload Collecting Game Images")->Routine {
    const auto addresses = GetCollectingGameImageUrlList();
    // Counts down from the number of addresses. The same callback is handed over in two places, so
    // whichever of them is called, the wait moves on. An empty list starts at 0 and ends without
    // waiting a frame.
    const auto missing = std::make_shared<size_t>(addresses.size());
    const auto count = [missing](const auto&) { --*missing; };
    for (const std::string& address : addresses)
        WebImageDownloader::Instance()->LoadWebImage(address, CacheType::FileCache, true, count, {}, {}, count);
    while (*missing > 0) co_await NextFrame();
};

// Takes a place counted from 0, while the tabs are named from 1 as InitCollectingGame makes them:
// place 0 is Tab Scratcher 1.
Element FindTab(const Element& root, int place) {
    return root.Find(fmt::format("Tab Base Area/Tab Scratcher {}", place + 1));
}

// Call it after the change of page, since both callers report the card the player arrives at, not
// the one left behind.
void ReportPage(const char* how, int id) {
    const auto reward = ReadValue<Board>(GetScratcher(id), "reward");
    BiEventUtils::Columns columns{
        {"type", how},
        {"scratcher_id", id},
        {"scratcher_preset_id", ReadValue<int>(reward, "scratcherPresetId")},
        {"scratcher_type", Value(ReadValue(reward, "scratcherRule", RewardScratcherRule::UNKNOWN)).Text()}};
    BiEventUtils::AppendCollectingGameIds(columns);
    BiEventUtils::SendAE("client_click_scratcher_page", columns);
}

ACTION(UpdateAdjacentScratcherId, "Update to {0} Scratcher Id", bool right, Out<int> currentScratcherId) {
    // An answer of -1 leaves the id alone; the page animation and the report follow in either
    // case.
    if (const int next = GetAdjacentScratcherId(currentScratcherId.Get(), right); next != -1) currentScratcherId = next;
    self.Need<Animator>().SetTrigger(right ? "PageChangeRight" : "PageChangeLeft");
    ReportPage("click_arrow", currentScratcherId.Get());
};

ACTION(UpdateSpecificScratcherId, "Update Scratcher Id to {0}", int nextScratcherId, Out<int> currentScratcherId,
       Out<bool> update) {
    const Element root = RootOf(self);
    const int before = GetIndexOfScratcher(currentScratcherId.Get()), next = GetIndexOfScratcher(nextScratcherId);
    // Off first, then on: if the chosen tab is already the current one, both calls reach the same
    // animator and it has to end active.
    FindTab(root, before).Get<Animator>()->SetBool("Active", false);
    FindTab(root, next).Get<Animator>()->SetBool("Active", true);
    // False for a click on the current tab, which gets no page change or sound but is still
    // reported.
    update = before != next;
    if (before != next) {
        root.Get<Animator>()->SetTrigger("Change");
        GSManager::Play("UI_Button_Normal");
    }
    currentScratcherId = nextScratcherId;
    ReportPage("click_tab", nextScratcherId);
};

// The variable tells when nothing more is to be waited for, also where there is no picture.
void ShowCard(const Element& area, const std::string& bundle, const char* asset, const Text& address,
              Out<bool> isLoaded) {
    // Made once and reused: later calls only change the picture inside, so an area has to keep to
    // one asset.
    if (area.GetChildren().empty()) MetaObjectUtils::MakePrefab(bundle, asset, area.GetObject());
    // Must come before SetWebImage: if a callback ran at once, a later write here would wipe out
    // its true.
    isLoaded = address.empty();
    const auto end = [isLoaded] { isLoaded = true; };
    area.Find(asset).Find("Base").SetWebImage(address, end, end);
}

ACTION(UpdateCollectingGameScratcherZoom, "Update Collecting Game Scratcher Zoom", int currentScratcherId,
       Out<bool> isLoaded, Out<ElementRef> scratcherZoomInElement) {
    const Element zoom = RootOf(self).Find("Scratcher Zoom In");
    scratcherZoomInElement = ElementRef(zoom);
    ShowCard(zoom.Find("Scratcher Area"), MetaStringDefine::LOBBY_BUNDLE_NAME(), "Image Scratcher",
             ReadValue<Text>(GetScratcher(currentScratcherId), "reward/sampleImageUrl"), isLoaded);
};

ACTION(InitCollectingGameCreateScratcher, "Init Collecting Game Create Scratcher Scene", Board scratcherRewardInfo,
       int scratcherId, Text bundle, Out<bool> isLoaded, Out<int64_t> remainingCount) {
    const Element root = RootOf(self);
    int place = 0;
    for (Blackboard* const piece : GetPieces(GetScratcher(scratcherId)))
        MakePiece(root.Find(fmt::format("Item {:02}/Anchor", ++place)), piece, 0, bundle);
    ShowCard(root.Find("Scratcher Area"), MetaStringDefine::LOBBY_BUNDLE_NAME(), "Image Scratcher",
             ReadValue<Text>(scratcherRewardInfo, "sampleImageUrl"), isLoaded);
    remainingCount = int64_t{GetMakableScratcherCount(scratcherId)};
};

ACTION(InitCollectingGameSound, "", Text bundle) {
    constexpr const char* SOUNDS = "Collecting Game Sounds";
    // A sound object already under this one is kept, so repeated runs don't stack copies. The
    // check goes by name.
    for (const auto& each : self.sceneObject->GetChildren())
        if (each->name == SOUNDS) return;
    MetaObjectUtils::MakePrefab(bundle, SOUNDS, self.sceneObject);
};

// Its handle is a picture that goes along.
ACTION(InitCollectingGameLoadingBarHandle, "") {
    const auto bar = ReadValue<ElementRef>(self.board, "_progressBar"),
               icon = ReadValue<ElementRef>(self.board, "_progressBarIcon");
    auto* const slider = bar ? bar->Cast<ContextSlider>() : nullptr;
    if (!slider || !icon) return;
    slider->slider->handle = icon->Get<Rectangle>();
    // The handle was written straight into a field, so the slider has to be told to take it up.
    slider->slider->OnFieldsWritten();
};

ACTION(InitCollectingGame, "Init Collecting Game Scene", Out<int> currentScratcherId, Text bundle, Text sharedBundle,
       Out<int> shareItemCount) {
    const Element root = RootOf(self), tabs = root.Find("Tab Base Area");
    currentScratcherId = ReadValue<int>(GetScratcherOfIndex(0), "scratcherId");
    int place = 0;
    for (Blackboard* const scratcher : GetScratcherList()) {
        // Named from 1, which FindTab relies on. The click event carries the card's id, so a
        // selection doesn't depend on the tab's place.
        const Element tab = Element::Of(MetaObjectUtils::MakePrefab(sharedBundle, "Tab Scratcher", tabs.GetObject(), {},
                                                                    fmt::format("Tab Scratcher {}", ++place)));
        TellAgentOfClick(self, tab, "OnSelectBottomScratcher", ReadValue<int>(scratcher, "scratcherId"));
        tab.Find("Text").SetText(
            ToUpper(GetScratcherName(ReadValue(scratcher, "reward/scratcherName", ScratcherName::UNKNOWN))));
    }
    const std::pair<const char*, const char*> BUTTONS[] = {{"Close", "OnClose"},
                                                           {"Button Collecting Game Question", "OnClickInformation"},
                                                           {"Base/Scratcher Area", "OnZoomInScratcher"},
                                                           {"Base/Button Magnifier", "OnZoomInScratcher"},
                                                           {"Scratcher Zoom In", "OnZoomOutScratcher"},
                                                           {"Base/Button Scratch", "OnScratch"},
                                                           {"Chest Free", "OnOpenFreeChest"},
                                                           {"Chest Bonus AD", "OnFreeChestVideoAD"},
                                                           {"Chest Buy", "OnBuyChest"},
                                                           {"Button Request", "OnRequestItem"}};
    for (const auto& [path, event] : BUTTONS) TellAgentOfClick(self, root.Find(path), event);
    root.Find("Button Collecting Game Question/Text").SetGlobalText("COLLECTING_GAME_QUESTION_BUTTON_TEXT");
    root.Find("Base/Button Scratch/Text").SetGlobalText("COLLECTING_GAME_SCRATCH_BUTTON_TEXT");
    MetaObjectUtils::MakePrefab(sharedBundle, "Collecting Game Sounds", self.sceneObject);
    MetaObjectUtils::MakePrefab(bundle, "Data", self.sceneObject);
    // Starts afresh, as the tabs have used the counter. Chests are matched by their position in
    // the list, not by packId, and UpdateCollectingGame walks the same list in the same way.
    place = 0;
    for (Blackboard* const pack : GetChestList())
        TellAgentOfClick(self, root.Find(fmt::format("Chest {:02}", ++place)), "OnOpenChest",
                         ReadValue<int>(pack, "packId"));
    shareItemCount = static_cast<int>(GetSharePieceList().size());
};

// Whether the player lacks one.
bool ShowPieces(const Element& base, int scratcherId, const Text& bundle, StringTableType tableType) {
    bool isShort = false;
    int place = 0;
    for (Blackboard* const piece : GetPieces(GetScratcher(scratcherId))) {
        const Element slot = base.Find(fmt::format("Scratcher Item {:02}", ++place));
        // Old icons go first, otherwise each redraw would add another on top.
        for (const Element& before : slot.Find("Item Area").GetChildren()) Destroy(*before.GetObject());
        const int held = ReadValue<int>(piece, "possessions"), needed = ReadValue<int>(piece, "requirement");
        // The cover shows only with none held. With 2 held of 3 needed the piece is uncovered, yet
        // the card still counts as short.
        MakePiece(slot.Find("Item Area"), piece, 0, bundle).Optional("Cover").SetActive(held == 0);
        slot.Find("Text").SetText(DescribePieces(held, needed, tableType));
        MetaObjectUtils::UpdateBadge(slot.Find("Badge Area"),
                                     ReadValue<bool>(GetPieceNewBadge(ReadValue<int>(piece, "pieceId")), "new"));
        isShort = isShort || held < needed;
    }
    return isShort;
}

// The free chest, or one for a video while the player waits for the next.
void ShowFreeChest(const TaskCall& task, const Element& root) {
    // Three cases follow: a chest for a video replaces the normal one, a chest that is due shows
    // its text and base, and otherwise the visible timer counts down to due.
    const auto [due, isDue, isForVideo] = FreeChest::Get();
    BlackboardUtils::SetOrCreateValue(task.board, "iamTriggerType", FreeChest::GetAd().triggerType);
    const Element chest = root.Find("Chest Free"), timer = chest.Find("Event Timer Area/Event Timer");
    chest.SetActive(!isForVideo);
    root.Find("Chest Bonus AD").SetActive(isForVideo);
    for (const char* const name : {"Text", "Base On"}) chest.Find(name).SetActive(isDue);
    timer.SetActive(!isDue);
    // The timer stands still while its chest is hidden.
    SimpleReserveTimer& hidden = *task.sceneObject->GetOrAdd<SimpleReserveTimer>();
    // Stopped first, so a wait from an earlier draw can't send OnEndTimer after the case has
    // changed.
    hidden.Stop();
    if (isForVideo)
        hidden.SetReserveCallback(due, [agent = task.sceneObject] { EventSender::SendEvent(agent, {"OnEndTimer"}); });
    else if (!isDue) ShowWait(timer.Find("Remaining Timer"), due, task.sceneObject);
}

void ShowClubRequest(const TaskCall& task, const Element& button) {
    // No club gives 0, a time long past, so the button is open. In a club, the board's time wins
    // over the one from GetCollectingGameRequestResetTimestamp. With a time of 1000 the button is
    // closed at 999 and open at 1000.
    const int64_t next =
        StateValue<int64_t>{"/me/clubId"}() == 0
            ? 0
            : ReadValue(task.board, "metaGameRequestResetTimestamp", GetCollectingGameRequestResetTimestamp());
    const bool isOpen = TimeUtils::GetTimeStamp() >= next;
    button.SetBool(isOpen);
    button.Find("Active").SetActive(isOpen);
    button.Find("Inactive").SetActive(!isOpen);
    if (!isOpen) ShowWait(button.Find("Inactive/Remaining Timer"), next, task.sceneObject);
}

// Redraws the whole screen for one card from the current state. It can be run again after each
// change, but needs the tabs that InitCollectingGame made, which it looks up by number.
ACTION(UpdateCollectingGame, "Update Collecting Game Scratcher Info, Id = {0}", int currentScratcherId,
       Out<bool> isLoaded, Text bundle, Text sharedBundle, StringTableType tableType) {
    const Element root = RootOf(self), base = root.Find("Base");
    Blackboard* const scratcher = GetScratcher(currentScratcherId);
    // Drawing the pieces also decides whether the card can be scratched: a single short piece
    // closes it and switches the button off.
    const bool isClosed = ShowPieces(base, currentScratcherId, bundle, tableType);
    base.Get<Animator>()->SetBool("GameClosed", isClosed);
    base.Find("Button Scratch").SetBool(!isClosed);
    ShowCardBadge(base.Find("Badge Area"), currentScratcherId);

    // Comes before the top prize, because that area lies inside the prefab that ShowCard makes on
    // the first run.
    ShowCard(base.Find("Scratcher Area"), sharedBundle, "Scratcher Simple Image",
             ReadValue<Text>(scratcher, "scratcherSimpleImageUrl"), isLoaded);
    const int64_t prize = GetTopPrize(scratcher);
    const Element top = base.Find("Scratcher Area/Scratcher Simple Image/Top Prize Area");
    top.SetActive(prize > 0);
    top.Find("Text").SetGlobalText("COLLECTING_GAME_SIMPLE_IMAGE_PRIZE_TEXT", prize);

    for (int place = 0; place < GetScratcherCount(); ++place) {
        const int id = ReadValue<int>(GetScratcherOfIndex(place), "scratcherId");
        const bool isCurrent = id == currentScratcherId;
        FindTab(root, place).Get<Animator>()->SetBool("Active", isCurrent);
        // The card on screen gets no new mark on its tab, as ShowPieces already marks its single
        // pieces.
        ShowCardBadge(FindTab(root, place).Find("Badge Area"), id, !isCurrent && CheckNewExistInScratcher(id));
    }
    int place = 0;
    for (Blackboard* const pack : GetChestList()) {
        const int count = ReadValue<int>(pack, "possessions");
        const Element chest = root.Find(fmt::format("Chest {:02}", ++place));
        chest.SetBool(count > 0);
        chest.Find("Base On").SetActive(count > 0);
        MetaObjectUtils::UpdateBadge(root.Find(fmt::format("Badge Area {:02}", place)), false, count);
    }
    ShowClubRequest(self, root.Find("Button Request"));
    ShowFreeChest(self, root);
    // Stays last: the marks for new pieces have been read by then, so whatever this changes shows
    // only at the next update.
    InitScratcherNewBadgeInfo(currentScratcherId);
};

}

}

#include "analytics/BiEventUtils.h"
#include "app/ads/AdsUtils.h"
#include "core/images/WebImageDownloader.h"
#include "engine/motion/animator/Animator.h"
#include "meta/scratchers/ScratcherRedeem.h"
#include "meta/scratchers/collecting/CollectingPieces.h"
#include "slot/engine/sound/GSManager.h"
#include "spare/tasks/ScratcherTasks.h"
#include "state/metagames/CollectingGame.h"
#include "state/metagames/CollectingGameAnswers.h"
#include "state/metagames/CollectingGameBadges.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "tasks/server/Serve.h"
#include "views/metagames/CollectingGameRequest.h"
#include "wire/messages/Common.h"
#include "wire/messages/Game.h"
#include "wire/messages/Reward.h"

// The screen of the collecting game, for graphs that play it: what they ask the server, and what they show.
namespace Korvane::Scratcher::Tasks::Actions {

using Korvane::Tasks::Actions::ClientAPI::Serve, Korvane::Tasks::Actions::ClientAPI::Assign,
    Korvane::Tasks::Actions::ClientAPI::TellAndFail;

namespace {

int GetCollectingEventId() { return IdOf(GetMetaGameEventInfo(EventInfoType::COLLECTING_GAME, true)); }

ACTION(RequestCollectingGameInfo, "Request Collecting Game Info")->Routine {
    if (!GetMetaGameEventInfo(EventInfoType::COLLECTING_GAME, false)) co_return;
    const auto isDone = std::make_shared<bool>(false);
    MetaGameUtils::RequestCollectingGameInfo([isDone] { *isDone = true; });
    while (!*isDone) co_await NextFrame();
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
    const int count = ReadValue<int>(GetPackInfo(chestId), "possessions");
    return Serve(self, KorvaneClientAPI::CollectingGamePackOpenRequest,
                 {.eventId = GetCollectingEventId(), .packId = chestId}, {Assign(chestCount, count), TakeOpenedPack},
                 TellAndFail);
};

ACTION(RequestRedeemScratcher, "Request Redeem Scratcher", int scratcherId)->Task<bool> {
    const auto isDone = std::make_shared<bool>(false);
    co_await RedeemCollectingGameScratcherCoroutine(self.board, scratcherId, [isDone] { *isDone = true; }, {});
    co_return *isDone;
};

ACTION(PreloadCollectingGameImages, "Preload Collecting Game Images")->Routine {
    const auto addresses = GetCollectingGameImageUrlList();
    const auto missing = std::make_shared<size_t>(addresses.size());
    const auto count = [missing](const auto&) { --*missing; };
    for (const std::string& address : addresses)
        WebImageDownloader::Instance()->LoadWebImage(address, CacheType::FileCache, true, count, {}, {}, count);
    while (*missing > 0) co_await NextFrame();
};

Element FindTab(const Element& root, int place) {
    return root.Find(fmt::format("Tab Base Area/Tab Scratcher {}", place + 1));
}

void ReportPage(const char* how, int id) {
    const auto reward = ReadValue<Board>(GetScratcher(id), "reward");
    BiEventUtils::Columns columns{
        {"type", how},
        {"scratcher_id", id},
        {"scratcher_preset_id", ReadValue<int>(reward, "scratcherPresetId")},
        {"scratcher_type", Value(ReadValue(reward, "scratcherRule", RewardScratcherRule::UNKNOWN)).Text()}};
    BiEventUtils::AppendCollectingGameEventData(columns);
    BiEventUtils::SendAE("client_click_scratcher_page", columns);
}

ACTION(UpdateAdjacentScratcherId, "Update to {0} Scratcher Id", bool right, Out<int> currentScratcherId) {
    if (const int next = GetAdjacentScratcherId(currentScratcherId.Get(), right); next != -1) currentScratcherId = next;
    self.Need<Animator>().SetTrigger(right ? "PageChangeRight" : "PageChangeLeft");
    ReportPage("click_arrow", currentScratcherId.Get());
};

ACTION(UpdateSpecificScratcherId, "Update Scratcher Id to {0}", int nextScratcherId, Out<int> currentScratcherId,
       Out<bool> update) {
    const Element root = RootOf(self);
    const int before = GetIndexOfScratcher(currentScratcherId.Get()), next = GetIndexOfScratcher(nextScratcherId);
    FindTab(root, before).Get<Animator>()->SetBool("Active", false);
    FindTab(root, next).Get<Animator>()->SetBool("Active", true);
    update = before != next;
    if (before != next) {
        root.Get<Animator>()->SetTrigger("Change");
        GSManager::Play("UI_Button_Normal");
    }
    currentScratcherId = nextScratcherId;
    ReportPage("click_tab", nextScratcherId);
};

// What hasn't got its picture yet says so in the variable.
void ShowCard(const Element& area, const std::string& bundle, const char* asset, const Text& address,
              Out<bool> isLoaded) {
    if (area.GetChildren().empty()) MetaObjectUtils::MakePrefab(bundle, asset, area.GetObject());
    area.Find(asset).Find("Base").SetWebImage(address, [isLoaded] { isLoaded = true; });
}

ACTION(UpdateCollectingGameScratcherZoom, "Update Collecting Game Scratcher Zoom", int currentScratcherId,
       Out<bool> isLoaded, Out<ElementRef> scratcherZoomInElement) {
    const Element zoom = RootOf(self).Find("Scratcher Zoom In");
    scratcherZoomInElement = ElementRef(zoom);
    ShowCard(zoom.Find("Scratcher Area"), MetaStringDefine::LOBBY_BUNDLE_NAME(), "Image Scratcher",
             ReadValue<Text>(GetScratcher(currentScratcherId), "reward/sampleImageUrl"), isLoaded);
};

ACTION(InitCollectingGameCreateScratcher, "Init Collecting Game Create Scratcher Scene", Board scratcherRewardInfo,
       int scratcherId, [[maybe_unused]] Text bundle, Out<bool> isLoaded, Out<int64_t> remainingCount) {
    const Element root = RootOf(self);
    int place = 0;
    for (Blackboard* const piece : GetPieces(GetScratcher(scratcherId)))
        MakePiece(root.Find(fmt::format("Item {:02}/Anchor", ++place)), piece);
    ShowCard(root.Find("Scratcher Area"), MetaStringDefine::LOBBY_BUNDLE_NAME(), "Image Scratcher",
             ReadValue<Text>(scratcherRewardInfo, "sampleImageUrl"), isLoaded);
    remainingCount = int64_t{GetMakableScratcherCount(scratcherId)};
};

ACTION(InitCollectingGameSound, "", Text bundle) {
    constexpr const char* SOUNDS = "Collecting Game Sounds";
    for (const auto& each : self.sceneObject->GetChildren())
        if (each->name == SOUNDS) return;
    MetaObjectUtils::MakePrefab(bundle, SOUNDS, self.sceneObject);
};

ACTION(InitCollectingGame, "Init Collecting Game Scene", Out<int> currentScratcherId, Text bundle, Text sharedBundle,
       Out<int> shareItemCount) {
    const Element root = RootOf(self), tabs = root.Find("Tab Base Area");
    currentScratcherId = ReadValue<int>(GetScratcherOfIndex(0), "scratcherId");
    int place = 0;
    for (Blackboard* const scratcher : GetScratcherList()) {
        const Element tab = Element::Of(MetaObjectUtils::MakePrefab(sharedBundle, "Tab Scratcher", tabs.GetObject(), {},
                                                                    fmt::format("Tab Scratcher {}", ++place)));
        TellAgentOfClick(self, tab, "OnSelectBottomScratcher", ReadValue<int>(scratcher, "scratcherId"));
        tab.Find("Text").SetText(
            GetScratcherName(ReadValue(scratcher, "reward/scratcherName", ScratcherName::UNKNOWN)));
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
    place = 0;
    for (Blackboard* const pack : GetChestList())
        TellAgentOfClick(self, root.Find(fmt::format("Chest {:02}", ++place)), "OnOpenChest",
                         ReadValue<int>(pack, "packId"));
    shareItemCount = static_cast<int>(GetSharePieceList().size());
};

// Whether the player lacks one.
bool ShowPieces(const Element& base, int scratcherId, StringTableType tableType) {
    bool isShort = false;
    int place = 0;
    for (Blackboard* const piece : GetPieces(GetScratcher(scratcherId))) {
        const Element slot = base.Find(fmt::format("Scratcher Item {:02}", ++place));
        for (const Element& before : slot.Find("Item Area").GetChildren()) Destroy(*before.GetObject());
        const int held = ReadValue<int>(piece, "possessions"), needed = ReadValue<int>(piece, "requirement");
        MakePiece(slot.Find("Item Area"), piece).Optional("Cover").SetActive(held == 0);
        slot.Find("Text").SetText(StringTableUtils::GetString(
            tableType,
            held < needed ? "COLLECTING_GAME_PIECE_AMOUNT_GRAY_TEXT" : "COLLECTING_GAME_PIECE_AMOUNT_GREEN_TEXT",
            {held, needed}));
        MetaObjectUtils::UpdateBadge(slot.Find("Badge Area"),
                                     ReadValue<bool>(GetPieceNewBadge(ReadValue<int>(piece, "pieceId")), "new"));
        isShort = isShort || held < needed;
    }
    return isShort;
}

void ShowTimer(const TaskCall& task, const Element& timer, int64_t end) {
    MetaContextElementUtils::SetCommonRemainingTimer(timer, {.targetTimestamp = end,
                                                             .textFormatKey = "TIME_FORMAT_HHMMSS_TOTALHOUR",
                                                             .useCommonTimer = true,
                                                             .caller = task.sceneObject,
                                                             .endEvent = "OnEndTimer"});
}

// The free chest, or one for a video while the player waits for the next.
void ShowFreeChest(const TaskCall& task, const Element& root) {
    const int64_t next = GetLastFreePackCollectTimestamp() + GetFreePackCollectCoolTime();
    const bool isFree = TimeUtils::GetTimeStamp() >= next;
    const auto trigger = AdsUtils::ChooseTrigger(InAppMessageTriggerType::INHOUSE_ADS_FOR_COLLECTING_GAME);
    BlackboardUtils::SetOrCreateValue(task.board, "iamTriggerType", trigger);
    const bool isVideo = !isFree && GetLastFreePackVideoAdsCollectingTimestamp() < GetLastFreePackCollectTimestamp() &&
                         AdsUtils::CheckAds("collectingGame", trigger).isAdsEnabled;
    root.Find("Chest Free").SetActive(!isVideo);
    root.Find("Chest Bonus AD").SetActive(isVideo);
    for (const char* const path : {"Chest Free/Text", "Chest Free/Base On"}) root.Find(path).SetActive(isFree);
    const Element timer = root.Find("Chest Free/Event Timer Area/Event Timer");
    timer.SetActive(!isFree);
    if (!isFree) ShowTimer(task, timer.Find("Remaining Timer"), next);
}

void ShowClubRequest(const TaskCall& task, const Element& button) {
    const int64_t next =
        StateValue<int64_t>{"/me/clubId"}() == 0
            ? 0
            : ReadValue(task.board, "metaGameRequestResetTimestamp", GetCollectingGameRequestResetTimestamp());
    const bool isOpen = TimeUtils::GetTimeStamp() >= next;
    button.SetBool(isOpen);
    button.Find("Active").SetActive(isOpen);
    button.Find("Inactive").SetActive(!isOpen);
    if (!isOpen) ShowTimer(task, button.Find("Inactive/Remaining Timer"), next);
}

ACTION(UpdateCollectingGame, "Update Collecting Game Scratcher Info, Id = {0}", int currentScratcherId,
       Out<bool> isLoaded, [[maybe_unused]] Text bundle, Text sharedBundle, StringTableType tableType) {
    const Element root = RootOf(self), base = root.Find("Base");
    Blackboard* const scratcher = GetScratcher(currentScratcherId);
    const bool isClosed = ShowPieces(base, currentScratcherId, tableType);
    base.Get<Animator>()->SetBool("GameClosed", isClosed);
    base.Find("Button Scratch").SetBool(!isClosed);
    MetaObjectUtils::UpdateBadge(base.Find("Badge Area"), false,
                                 isClosed ? 0 : GetMakableScratcherCount(currentScratcherId));

    ShowCard(base.Find("Scratcher Area"), sharedBundle, "Scratcher Simple Image",
             ReadValue<Text>(scratcher, "scratcherSimpleImageUrl"), isLoaded);
    const auto reward = ReadValue<Board>(scratcher, "reward");
    const int64_t prize = ReadValue<int>(reward, "version") == 0 ? 0 : ReadValue<int64_t>(reward, "maxWinCredit");
    const Element top = base.Find("Scratcher Area/Scratcher Simple Image/Top Prize Area");
    top.SetActive(prize > 0);
    top.Find("Text").SetGlobalText(
        "COLLECTING_GAME_SIMPLE_IMAGE_PRIZE_TEXT",
        NumberUtils::GetMultiplierNumeratorValue(prize, ReadValue<int64_t>(reward, "tierMultiplierNumerator")));

    for (int place = 0; place < GetScratcherCount(); ++place) {
        const int id = ReadValue<int>(GetScratcherOfIndex(place), "scratcherId");
        const bool isCurrent = id == currentScratcherId;
        FindTab(root, place).Get<Animator>()->SetBool("Active", isCurrent);
        MetaObjectUtils::UpdateBadge(FindTab(root, place).Find("Badge Area"),
                                     !isCurrent && CheckNewExistInScratcher(id), GetMakableScratcherCount(id));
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
    InitScratcherNewBadgeInfo(currentScratcherId);
};

}

}

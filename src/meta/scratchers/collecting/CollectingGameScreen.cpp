/*
 * Shows the collection of pieces for one scratch card at a time, and the chests, gifts and offers
 * that bring more of them. Actions of the player run as one routine, and while it runs further
 * ones are dropped. A typical action asks the server, lets the answer change the shared state,
 * checks whether the event is over, and redraws from that state. New pieces go through the tray,
 * which holds them back from the counts until they have landed. A complete card is made from its
 * pieces and handed to OpenScratcher through this screen's blackboard.
 */
#include "analytics/BiEventUtils.h"
#include "app/messages/IAMRouter.h"
#include "app/objects/MetaObjectUtils.h"
#include "app/popup/ShopScene.h"
#include "core/files/PlayerPrefsUtils.h"
#include "core/math/TweenUtils.h"
#include "core/text/StringTableUtils.h"
#include "engine/motion/animator/Animator.h"
#include "events/AsyncActionUtils.h"
#include "meta/scratchers/cards/ScratcherCellAssets.h"
#include "meta/scratchers/cards/ScratcherRun.h"
#include "meta/scratchers/collecting/CollectingPieces.h"
#include "meta/scratchers/collecting/PieceTray.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Screens.h"
#include "state/metagames/CollectingGame.h"
#include "state/metagames/CollectingGameAnswers.h"
#include "state/metagames/CollectingGameBadges.h"
#include "state/metagames/MetaGameInfo.h"
#include "state/metagames/MetaGameUtils.h"
#include "state/metagames/Scratchers.h"
#include "state/rules/TimeUtils.h"
#include "state/social/Club.h"
#include "ui/popup/PopupManager.h"
#include "views/metagames/MetaGameDoor.h"
#include "views/metagames/MetaGameScreen.h"
#include "views/timers/Countdown.h"
#include "wire/enums/Inbox.h"
#include "wire/messages/Common.h"
#include "wire/messages/Game.h"
#include "wire/messages/Reward.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

namespace {

constexpr const char* OVER = "COLLECTING_GAME_OVER";
// The first has no text, as IsOver closes the screen with one. The second brings its own, as the
// screen stays open after it.
constexpr GlobalErrorHandler::Refusal GAME_IS_OVER{Error::INVALID_META_GAME_ERROR},  // which the screen tells
    NOT_YET{Error::COOLTIME_NOT_YET_ERROR, "ERROR_COOLTIME_NOT_YET"};

int GetCollectingEventId() { return IdOf(GetMetaGameEventInfo(EventInfoType::COLLECTING_GAME, true)); }

// The badge adds up what the player can act on: 2 chests and 1 complete card give 3. Beside a
// machine the gauge is a share of 4 levels, so level 2 gives 0.5. Elsewhere it is -1.
MetaGameSign DescribeCollecting() {
    constexpr float LEVELS = 4;
    Blackboard* const info = GetMetaGameEnterInfo(EventInfoType::COLLECTING_GAME);
    return {.end = EndOf(GetMetaGameEventInfo(EventInfoType::COLLECTING_GAME, true)),
            .badge = ReadValue<int>(info, "totalPossessions") + ReadValue<int>(info, "completeScratchers"),
            .gauge = IsIngame() ? GetCurrentGaugeLevelAsFloat() / LEVELS : -1,
            .lockedLevel = MetaGameUtils::GetLockedLevel()};
}

const MetaGameDoor COLLECTING_GAME{
    MetaGameType::VIZAD_NIGHT, {COLLECTING_BUNDLE, "Collecting Game Scene"}, DescribeCollecting, [] {
        // Here the refusal has a text of its own, unlike those inside the screen, where EndEvent
        // tells it.
        return Ask(KorvaneClientAPI::CollectingGameInfoRequest, {.eventId = GetCollectingEventId()},
                   {.refusals = {{Error::INVALID_META_GAME_ERROR, OVER}},
                    .showsLoading = false,
                    .apply = TakeCollectingGameInfo});
    }};

}

// The cards of the collecting game, one at a time, with its pieces; the chests that bring these; and the ways to more.
class CollectingGameController : public MetaGameScreen {
    OBJECT(CollectingGameController)

protected:
    // The tray must be found before anything is drawn, as ShowSlots asks it for pieces under way.
    // The tabs come before the first ShowAll, because the first of them decides which card is
    // shown. The greeting comes last and goes through Begin, so that buttons pressed during it do
    // nothing.
    void SetUp() override {
        MetaGameScreen::SetUp();
        MetaObjectUtils::MakePrefab(COLLECTING_BUNDLE, "Data", sceneObject);
        tray = Find("Tray").Get<PieceTray>();
        MakeTabs();
        for (const auto& [id, button] : FindChests())
            button.OnClick(Act<>([this, id] { Begin([=, this] { return OpenChest(id); }); }));
        OnClick("Base/Button Left", [this] { SelectAdjacent(-1); });
        OnClick("Base/Button Right", [this] { SelectAdjacent(1); });
        OnPress("Chest Free", &CollectingGameController::TakeFreeChest);
        OnPress("Chest Bonus AD", &CollectingGameController::TakeSecondChest);
        OnPress("Chest Buy", &CollectingGameController::BuyChest);
        OnPress("Button Request", &CollectingGameController::RequestPiece);
        OnPress("Base/Button Scratch", &CollectingGameController::Scratch);
        OnPress("Button Info", &CollectingGameController::Explain);
        OnClick("Base/Button Magnifier", [this] { Zoom(true); });
        OnClick("Scratcher Zoom In", [this] { Zoom(false); });
        OnEvent("OnEndTimer", &CollectingGameController::ShowWays);
        FollowChanges(&CollectingGameController::ShowWays);
        OnEvent("OnRefresh", &CollectingGameController::ShowAll);
        // The popup of a card changes the state behind this screen, so everything is drawn anew
        // when it has finished.
        OnEvent("OnFinishPopupScratcher", &CollectingGameController::ShowAll);
        // Without a tab it stays 0.
        if (!tabs.empty()) current = tabs[0].first;
        ShowAll();
        Begin([this] { return Greet(); });
    }

    // A running action counts as unrest, be it a request, a popup or a flight of pieces.
    bool IsCalm() const override { return !doing.IsRunning(); }
    void OnEventOver() override { EndEvent(); }
    void OnBack() override {
        // The enlarged card lies over the screen, so going back first closes that.
        if (Find("Scratcher Zoom In").IsActive()) Zoom(false);
        else MetaGameScreen::OnBack();
    }

private:
    static constexpr float FLIGHT_TIME = 0.5f, NEXT_FLIGHT = 0.1f;

    // The ids of the chests that it knows, with their buttons.
    std::vector<std::pair<int, Element>> FindChests() const {
        std::vector<std::pair<int, Element>> chests;
        // Entries without a valid id are left out. The names of the buttons count from 1, so a
        // chest with index 0 has "Chest 01".
        for (Blackboard* const chest : GetChestList())
            if (const int id = ReadValue<int>(chest, "packId"); id > 0)
                chests.emplace_back(id, Find(fmt::format("Chest 0{}", GetChestIndex(id) + 1)));
        return chests;
    }
    static std::string GetSlotPath(int place) { return fmt::format("Base/Scratcher Item 0{}", place + 1); }
    Blackboard* GetScratcherNow() const { return GetScratcher(current); }

    Routine Greet() {
        // The explanation is awaited, so that the gifts of the club don't come up over it. The 0
        // stands for pieces without a chest.
        if (PlayerPrefsUtils::IsFirstTime("COLLECTING_GAME_FIRST_VISIT")) co_await Explain();
        if (!GetSharePieceList().empty()) co_await ShowPieces(0);
    }

    // One thing at a time.
    void Begin(auto action) {
        // The action is called only when nothing runs, so a refused one never begins. It isn't
        // queued either: the player has to press again.
        if (!doing.IsRunning()) doing = action();
    }
    void OnPress(const char* path, Routine (CollectingGameController::*action)()) {
        OnClick(path, [this, action] { Begin([=, this] { return (this->*action)(); }); });
    }

    void MakeTabs() {
        for (Blackboard* const scratcher : GetScratcherList()) {
            const auto name = ReadValue(scratcher, "reward/scratcherName", ScratcherName::UNKNOWN);
            // A kind that this client doesn't know gets no tab, so neither tabs nor arrows lead to
            // it.
            if (!IsKnownScratcher(name)) continue;
            const Element tab = Element::Of(
                MetaObjectUtils::MakePrefab(COLLECTING_BUNDLE, "Tab Scratcher", Find("Tab Base Area").GetObject()));
            const int id = ReadValue<int>(scratcher, "scratcherId");
            tab.Find("Text").SetText(GetScratcherName(name));
            tab.OnClick(Act<>([this, id] { SelectScratcher(id, "click_tab", "Change"); }));
            tabs.emplace_back(id, tab);
        }
        // Not awaited: the tabs can be used at once, and their emblems follow.
        ShowEmblems();
    }
    // One a frame, as their faces are painted for it.
    Routine ShowEmblems() {
        // Goes through a copy, as it pauses between the tabs and must not depend on the list
        // staying as it is.
        for (const auto& [id, tab] : std::vector(tabs)) {
            const auto name = ReadValue(GetScratcher(id), "reward/scratcherName", ScratcherName::UNKNOWN);
            tab.Find("Emoji").SetText(ScratcherLook::Of(name).emoji);
            co_await NextFrame();
        }
    }

    void SelectAdjacent(int step) {
        const auto now = std::ranges::find(tabs, current, &std::pair<int, Element>::first);
        if (now == tabs.end()) return;
        const auto count = std::ssize(tabs);
        // The count is added because the remainder of a negative number is negative. With 5 tabs,
        // left of the first gives (0 - 1 + 5) % 5 = 4, and right of the last gives 10 % 5 = 0.
        SelectScratcher(tabs[(now - tabs.begin() + step + count) % count].first, "click_arrow",
                        step > 0 ? "PageChangeRight" : "PageChangeLeft");
    }
    void SelectScratcher(int id, std::string how, const char* motion) {
        const auto reward = ReadValue<Ref<Blackboard>>(GetScratcher(id), "reward");
        const auto rule = ReadValue(reward, "scratcherRule", RewardScratcherRule::UNKNOWN);
        BiEventUtils::Columns columns{{"type", how},
                                      {"scratcher_id", id},
                                      {"scratcher_preset_id", ReadValue<int>(reward, "scratcherPresetId")},
                                      {"scratcher_type", Value(rule).Text()}};
        BiEventUtils::AppendCollectingGameIds(columns);
        SendAE("client_click_scratcher_page", columns);
        // Below the report, so that clicks are counted even where they change nothing: on the
        // current card, or while an action runs.
        if (id == current || doing.IsRunning()) return;
        GSManager::Play(how == "click_tab" ? "UI_Button_Normal" : "UI_Button_Tab");
        TurnTo(id, motion);
    }
    void TurnTo(int id, const char* motion) {
        // Set first, as what is drawn next looks up the card by it. There is no check for a
        // running action here, because the tray turns the cards in the middle of one.
        current = id;
        ShowScratcher();
        Find("Base/Scratcher Area").Get<Animator>()->SetTrigger(motion);
    }

    void ShowAll() {
        ShowScratcher();
        ShowWays();
    }

    void ShowScratcher() {
        Blackboard* const scratcher = GetScratcherNow();
        // Leaves what was shown before, for example when there is no card at all.
        if (!scratcher) return;
        ShowFace("Base/Scratcher Area", "scratcherSimpleImageUrl");
        const int64_t prize = GetTopPrize(scratcher);
        SetActive("Base/Top Prize Area", prize > 0);
        SetGlobalText("Base/Top Prize Area/Text", "COLLECTING_GAME_SIMPLE_IMAGE_PRIZE_TEXT", prize);
        ShowSlots(true);
        // Between the two on purpose: ShowSlots has drawn the badges of new pieces by now, and
        // ShowTabs asks afterwards which cards still have some.
        InitScratcherNewBadgeInfo(current);
        ShowTabs();
    }

    // The pieces that are still on their way don't count yet.
    void ShowSlots(bool isNew) {
        const BlackboardList pieces = GetPieces(GetScratcherNow());
        // A card without pieces must not pass for a complete one.
        bool isComplete = !pieces.empty();
        for (int i = 0; i < std::ssize(pieces); ++i) {
            const int id = ReadValue<int>(pieces[i], "pieceId"), needed = ReadValue<int>(pieces[i], "requirement");
            // Of 5 pieces in the state with 2 still flying, 3 are shown. Never below 0, should
            // more be on their way than the state has.
            const int held = std::max(ReadValue<int>(pieces[i], "possessions") - tray->CountUnderWay(id), 0);
            const Element slot = Find(GetSlotPath(i));
            // Pictures and badges are made only for a newly shown card. While pieces land, only
            // covers and numbers change.
            if (isNew) {
                for (const auto& before : slot.Find("Item Area").GetObject()->GetChildren()) Destroy(*before);
                MakePiece(slot.Find("Item Area"), pieces[i]);
                MetaObjectUtils::UpdateBadge(slot.Find("Badge Area"), ReadValue<bool>(GetPieceNewBadge(id), "new"));
            }
            slot.Find("Cover").SetActive(held == 0);
            slot.Find("Text").SetText(DescribePieces(held, needed));
            isComplete = isComplete && held >= needed;
        }
        // Needs the button as the last call left it, so it has to be read before SetBool below.
        // True only for the landing that fills the last gap, not when the player turns to a card
        // that is already complete.
        const bool isCompletedNow = isComplete && !isNew && !Find("Base/Button Scratch").GetBool();
        if (isCompletedNow) GSManager::Play("Collecting_Game_Item_Complete");
        // Otherwise the effect stays as it is, so pieces that land after the completing one don't
        // switch it off.
        if (isCompletedNow || isNew) SetActive("Base/Button Scratch Effect", isCompletedNow);
        Find("Base/Button Scratch").SetBool(isComplete);
        // The number of cards appears only once the shown pieces are complete, and not while the
        // last one is still flying.
        MetaObjectUtils::UpdateBadge(Find("Base/Badge Area"), false,
                                     isComplete ? GetMakableScratcherCount(current) : 0);
    }

    void ShowTabs() const {
        for (const auto& [id, tab] : tabs) {
            const bool isCurrent = id == current;
            // The current card gets no sign of news on its tab, as its pieces are in view.
            tab.Find("Light").SetActive(isCurrent);
            ShowCardBadge(tab.Find("Badge Area"), id, !isCurrent && CheckNewExistInScratcher(id));
        }
    }

    // The chests that the player has, and when there are more.
    void ShowWays() {
        // The counts come from the state each time, so this can be called after any change without
        // knowing what has changed.
        for (const auto& [id, button] : FindChests()) {
            const int count = ReadValue<int>(GetPackInfo(id), "possessions");
            ShowChest(button.Find("Image"), id);
            button.SetBool(count > 0);
            MetaObjectUtils::UpdateBadge(button.Find("Badge Area"), false, count);
        }
        const auto [due, isDue, hasSecond] = FreeChest::Get();
        untilFree.Stop();  // its button may be hidden until then
        // When the time comes it calls this method again, which finds the chest due and draws it
        // so. Stopping the old countdown first keeps a single one running.
        if (!isDue) untilFree.Start(*this, due, {}, Act<>(&CollectingGameController::ShowWays));
        // The two buttons take turns: where a second chest is to be had for an ad, the one for the
        // free chest is hidden.
        SetActive("Chest Free", !hasSecond);
        SetActive("Chest Bonus AD", hasSecond);
        Find("Chest Free").SetBool(isDue);
        SetActive("Chest Free/Text", isDue);
        ShowTimer("Chest Free/Remaining Timer", isDue ? 0 : due);

        // Without a club there is nothing to wait for. The button stays enabled, and pressing it
        // tells the player that he needs one.
        const int64_t nextRequest = GetMyClubId() > 0 ? GetCollectingGameRequestResetTimestamp() : 0;
        const bool canRequest = TimeUtils::GetTimeStamp() >= nextRequest;
        Find("Button Request").SetBool(canRequest);
        SetActive("Button Request/Text", canRequest);
        // 0 hides the timer, so either the text or the remaining time is on the button.
        ShowTimer("Button Request/Remaining Timer", canRequest ? 0 : nextRequest);
    }
    void ShowTimer(const char* path, int64_t end) const {
        SetActive(path, end > 0);
        if (end > 0) ShowWait(Find(path), end, sceneObject);
    }

    void Zoom(bool isIn) const {
        SetActive("Scratcher Zoom In", isIn);
        ShowFace("Scratcher Zoom In/Face", "reward/sampleImageUrl");
    }
    // The key chooses the picture: the collection uses the simple one, the enlarged card and the
    // making use the sample. The drawn face below is the same.
    void ShowFace(const char* path, const char* pictureKey) const {
        Find(path).Get<ScratcherFace>()->Show(
            ReadValue(GetScratcherNow(), "reward/scratcherName", ScratcherName::UNKNOWN),
            ReadValue<std::string>(GetScratcherNow(), pictureKey));
    }
    Routine Explain() { co_await ShowMessage(StringTableUtils::GetGlobalText("COLLECTING_GAME_INFO")); }

    void EndEvent() { End(StringTableUtils::GetGlobalText(OVER)); }
    // To be asked after each request, before anything on the screen is touched. It is true as well
    // when the screen was closed during the wait, and the caller then has to stop. Other errors
    // give false, so the answer itself still needs a check.
    bool IsOver(const KorvaneHTTPError& error) {
        const bool isOver = error.errorCode == Error::INVALID_META_GAME_ERROR;
        if (isOver) EndEvent();
        return isOver || IsClosed();
    }

    Routine OpenChest(int id) {
        // Read before the request, as the answer changes it. With 3 chests the popup piles up 3,
        // the opened one among them, while the button already shows what is left.
        const int count = ReadValue<int>(GetPackInfo(id), "possessions");
        SendAE("client_click_collecting_game_pack_open", {{"pack_id", int64_t{id}}, {"total_pack_amount", count}});
        const auto answer = co_await Ask(KorvaneClientAPI::CollectingGamePackOpenRequest,
                                         {.eventId = GetCollectingEventId(), .packId = id},
                                         {.refusals = {GAME_IS_OVER}, .apply = TakeOpenedPack});
        if (IsOver(answer.error)) co_return;
        // Also after a failed request, so that the buttons match the state in either case.
        ShowWays();
        if (answer) co_await ShowPieces(id, count);
    }

    Routine ShowPieces(int chestId, int chestCount = 0) {
        // Before the popup, so that the new pieces count as under way from the start. Otherwise a
        // redraw behind it would give away what the chest holds.
        tray->Take(chestId > 0 ? GetResultPieceList() : GetSharePieceList());
        co_await ShowPopup({COLLECTING_BUNDLE, "Popup Collecting Game Chest Result Scene"},
                           {{"packId", chestId}, {"chestCount", chestCount}});
        const auto turnTo = [this](int scratcher) { TurnTo(scratcher, "PageChangeRight"); };
        // Looks at the card that is current when it is called, so it finds the right slot after
        // the tray has turned to another one. A piece that isn't on that card goes to the first
        // slot.
        const auto findSlot = [this](int pieceId) {
            const BlackboardList pieces = GetPieces(GetScratcherNow());
            const int place = pieces.IndexOf(FindElement(pieces, "pieceId", pieceId));
            return Find(GetSlotPath(std::max(place, 0))).GetObject();
        };
        SetActive("Tray", true);
        // The callback only counts anew. Rebuilding the slots would throw away the pictures that
        // pieces are flying to.
        co_await tray->Land(turnTo, findSlot, Act<>([this] { ShowSlots(false); }));
        SetActive("Tray", false);
        ShowSlots(false);  // those that the player didn't wait for
        // The tabs are drawn once at the end, as their badges may have changed for cards that were
        // not turned to.
        ShowTabs();
        ShowWays();
    }

    // The way that the free chest and the one for an ad share: ask for it, show it, and open it if
    // the player wants to. They differ in the endpoint and in the function that takes the answer
    // into the state.
    template <class Request, class Response>
    Routine TakeChest(Endpoint<Request, Response> endpoint, void (*take)(const Response&)) {
        const auto answer = co_await Ask(endpoint, {.eventId = GetCollectingEventId()},
                                         {.refusals = {GAME_IS_OVER, NOT_YET}, .apply = take});
        if (IsOver(answer.error)) co_return;
        // Before the check of the answer, so that a chest refused as too early gets its timer
        // back.
        ShowWays();
        if (!answer) co_return;
        const int chest = answer->freePackInfo->packId;
        // Anything but true leaves the chest closed among the player's others. It is opened
        // directly and not through Begin, which would drop it, as this routine is itself the
        // running action.
        if (co_await ShowPopup({COLLECTING_BUNDLE, "Popup Collecting Game Chest Free Scene"}, {{"packId", chest}}) ==
            Value(true))
            co_await OpenChest(chest);
    }
    Routine TakeFreeChest() { co_await TakeChest(KorvaneClientAPI::CollectingGamePackFreeRequest, TakeFreePack); }
    Routine TakeSecondChest() {
        // The request is sent only when the ad has been paid with, so a cancelled one changes
        // nothing.
        if (co_await AdsUtils::PayWithAd(this, FreeChest::GetAd(GetContextId())))
            co_await TakeChest(KorvaneClientAPI::CollectingGamePackVideoAdsFreeRequest, TakeVideoPack);
    }

    // An offer of chests, and where there is none, or the player didn't take it, the shop.
    Routine BuyChest() {
        // The number of chests tells whether the player took the offer: 2 before and 5 after the
        // reload end it here, while 2 and still 2 lead on to the shop.
        const int before = GetAllPackPossessions();
        if (co_await IAMRouter::ShowMessages(this, InAppMessageTriggerType::GEM_CHEST_SHOP, GetContextId())) {
            co_await Reload();
            if (IsClosed() || GetAllPackPossessions() > before) co_return;
        }
        BiEventUtils::Columns columns;
        BiEventUtils::AppendCollectingGameEventData(columns);
        SendAE("client_click_collecting_game_buy_pack", columns);
        const auto offerAtEnd = [](SceneObject& shop) {
            BlackboardUtils::SetOrCreateValue(Blackboard::Of(shop), "IsEnableCloseIAM", true);
        };
        co_await MetaPopupUtils::OpenYieldingShopSceneCoroutine({.caller = sceneObject, .contextId = GetContextId()},
                                                                offerAtEnd);
        // What was bought in the shop reaches this screen only through the state, so that is
        // fetched again.
        co_await Reload();
    }

    Routine Reload() {
        const auto answer =
            co_await Ask(KorvaneClientAPI::CollectingGameInfoRequest, {.eventId = GetCollectingEventId()},
                         {.refusals = {GAME_IS_OVER}, .apply = TakeCollectingGameInfo});
        // Nothing is drawn on a screen that is closing. After other errors it shows the state as
        // it was.
        if (!IsOver(answer.error)) ShowAll();
    }

    Routine RequestPiece() {
        // Checked here, since the button is enabled without a club too.
        if (GetMyClubId() <= 0) {
            co_await ShowMessage(StringTableUtils::GetGlobalText("COLLECTING_GAME_NEEDS_CLUB"));
            co_return;
        }
        co_await ShowPopup(
            "Popup Club Request Share Scene",
            {{"clubID", GetMyClubId()}, {"mgEventID", GetCollectingEventId()}, {"mgBundleName", COLLECTING_BUNDLE}});
        co_await Reload();
        // Members may have given pieces in the meantime. The reload has brought them, and they are
        // shown in the same way as on entering.
        if (!GetSharePieceList().empty()) co_await ShowPieces(0);
    }

    // Its pieces go into the card.
    Routine MakeCard() {
        const Element making = Find("Making");
        making.SetActive(true);
        ShowFace("Making/Face", "reward/sampleImageUrl");
        const BlackboardList pieces = GetPieces(GetScratcherNow());
        std::vector<Ref<SceneObject>> items;
        // The elements must go up to the number of pieces: a card with 6 needs "Item 1" to "Item
        // 6".
        for (int i = 0; i < std::ssize(pieces); ++i)
            items.push_back(MakePiece(making.Find(fmt::format("Item {}", i + 1)), pieces[i]).GetObject());
        // The pieces lie around the card for a moment before they fly.
        co_await Seconds(FLIGHT_TIME);
        GSManager::Play("Collecting_Game_Item_Move_With_Effect");
        const Ref face = making.Find("Face").GetObject();
        // Each starts 0.1 seconds after the one before. Landing removes the piece and starts the
        // bump of the card from its beginning, even if the last one hasn't ended.
        for (size_t i = 0; i < items.size(); ++i)
            AsyncActionUtils::ApplyMovement(this, items[i], items[i]->WorldPosition(), face->WorldPosition(),
                                            FLIGHT_TIME, TweenUtils::VectorTweenInSine,
                                            NEXT_FLIGHT * static_cast<float>(i), [face, item = items[i]] {
                                                Destroy(item);
                                                face->Get<Animator>()->PlayFrom("Bump", 0, 0);
                                            });
        // The flights aren't awaited, so this must outlast them. With 4 pieces the last lands
        // after 0.3 + 0.5 = 0.8 seconds, and the wait is 1.4, which leaves time for the final
        // bump.
        co_await Seconds(2 * FLIGHT_TIME + NEXT_FLIGHT * static_cast<float>(items.size()));
    }

    Routine Scratch() {
        co_await MakeCard();
        // OpenScratcher reads the card and the rest of the run from this blackboard, so these have
        // to be written before the call.
        Write("_scratcherId", current);
        // Without the one that is played now: of 3 that can be made, 2 remain.
        Write("_remainingCount", GetMakableScratcherCount(current) - 1);
        Write("_isAuto", false);
        Write("_isReward", false);
        const bool isPlayed = co_await OpenScratcher(&Board(), sceneObject);
        if (isPlayed) co_await Seconds(0.2f);  // until the card covers the collection
        // MakeCard leaves its picture up, so that the collection doesn't show between it and the
        // opened card. It is taken away whether the card was played or not.
        SetActive("Making", false);
        // A played card has already changed the state. After a failure it may no longer be right,
        // so it is fetched from the server.
        if (isPlayed) ShowAll();
        else co_await Reload();
    }

    Ref<PieceTray> tray;
    // The id of the shown card, not its place among the tabs. 0 while there is none.
    int current = 0;
    // Ids with their tabs, in the order in which the arrows go through them.
    std::vector<std::pair<int, Element>> tabs;
    // The one action that may run. Begin fills it, and IsCalm and SelectScratcher ask for it.
    SoleRoutine doing;
    // Runs only while the free chest isn't due.
    Countdown untilFree;
};
DESCRIBE(CollectingGameController, MetaGameScreen)

}

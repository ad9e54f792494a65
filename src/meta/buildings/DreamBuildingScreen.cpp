/*
 * Gives the dream building feature its lobby icon and its main screen. The screen draws from the
 * shared state: a tap sends a request, the apply step of the answer writes the state, and the Show
 * methods then redraw from it. The member page decides which building is drawn, and openPopups
 * keeps the screen from counting as calm while something lies over it. Countdowns redraw a part,
 * or end the screen, when a time held in the state is reached.
 */
#include "analytics/BiEventUtils.h"
#include "app/ads/AdsUtils.h"
#include "app/input/GestureManager.h"
#include "app/popup/CommonPopups.h"
#include "app/popup/MetaInterruptionManager.h"
#include "app/popup/ShopScene.h"
#include "core/files/PlayerPrefsUtils.h"
#include "core/math/MathUtils.h"
#include "core/text/StringTableUtils.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "meta/buildings/Buildings.h"
#include "meta/buildings/DreamBuildingReports.h"
#include "net/KorvaneClientAPI.h"
#include "state/Features.h"
#include "state/PlayerRecord.h"
#include "state/metagames/DreamBuilding.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/TimeUtils.h"
#include "views/metagames/MetaGameButton.h"
#include "views/metagames/MetaGameScreen.h"
#include "views/timers/Countdown.h"
#include "wire/enums/Inbox.h"
#include "wire/messages/Common.h"
#include "wire/messages/Lounge.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace DorodOvuzuz::Utils;
using ClientModels::DepotType;
using ClientModels::Error;
using ClientModels::LockedFeatureType;

namespace {

constexpr const char* BUNDLE = DorodOvuzuzBuildingController::BUNDLE;
// In milliseconds, 604,800,000 in all, like the timestamps it is compared with.
constexpr int64_t WEEK = 7 * 86'400'000;

// Generic, because it serves the answers of the depot requests and of the puzzle request alike.
constexpr auto TAKE_RESULTS = [](const auto& opened) { TakeDepotResults(opened); };

MetaGameSign DescribeDreamBuilding() {
    // Both are read once, so all fields judge by the same moment. An end of 0 counts as neither
    // over nor coming.
    const int64_t end = SeasonEndTimestamp(), now = TimeUtils::GetTimeStamp();
    const bool isOver = end > 0 && end <= now;  // while the lounge's benefits go on
    // The end is told only during the last week: with three days left it is the timestamp, with
    // eight days left or once it has passed it is 0. Exactly one week left still counts.
    return {.end = end > now && end - now <= WEEK ? end : 0,
            .badge = GetToldDepotCount(),
            .gauge = isOver ? 0.0f : -1,
            .caption = isOver ? StringTableUtils::GetGlobalText("VIP_LOUNGE_ICON_ENDED") : "",
            .lockedLevel = GetLockedLevel(LockedFeatureType::VIP_LOUNGE)};
}

const MetaGameDoor DREAM_BUILDING{
    MetaGameType::BUILD_DREAM_SEASON, {BUNDLE, "Dorod Ovuzuz Scene"}, DescribeDreamBuilding, [] {
        // The answer goes into the state through apply, and the main screen reads its season,
        // buildings and depots from there.
        return Ask(KorvaneClientAPI::RequestVizadDreamEnter, {},
                   {.showsLoading = false,
                    .apply = [](const auto& answer) { UpdateDorodOvuzuzInfo(answer.buildDreamInfo, true); }});
    }};

}

// Dream building's own icon. It is open to who has a badge of the lounge, and leads anyone else there.
class DorodOvuzuzMetaButtonController : public MetaGameButton {
    OBJECT(DorodOvuzuzMetaButtonController)

    void UpdateMetaItemInfo() override {
        // The base class goes first, so that the lock set below has the last word.
        MetaGameButton::UpdateMetaItemInfo();
        // This method runs again on each info event, so a countdown to an earlier benefit end must
        // not be left running.
        untilLocked.Stop();
        // Once the lounge has ended the lock is shown. Until then, in an active season, the
        // countdown calls this method again one millisecond after the benefits end: an end of
        // 5,000 gives 5,001, a moment that is past the end and not on it.
        if (VipLounge::Utils::IsEnded()) ShowLock(true, DescribeDreamBuilding().lockedLevel);
        else if (IsActive())
            untilLocked.Start(*this, VipLounge::Utils::BenefitEndTimestamp() + 1, {},
                              Act<>(&DorodOvuzuzMetaButtonController::UpdateMetaItemInfo));
    }

protected:
    void SetUp() override {
        MetaGameButton::SetUp();
        OnMetaEvent("OnUpdateDorodOvuzuzInfo", &DorodOvuzuzMetaButtonController::UpdateMetaItemInfo);
    }
    void Open() override {
        SendClickEvent(GetContextId(), "BUILD_DREAM_ICON");
        // The way to the lounge is taken only if no level lock holds and the lounge has ended. A
        // level lock is asked for first and stays with the base class, even when the lounge has
        // ended too.
        if (DescribeDreamBuilding().lockedLevel > 0 || !VipLounge::Utils::IsEnded()) return MetaGameButton::Open();
        MetaGameDoor::Find(MetaGameType::VIP_LOUNGE)
            ->Open(sceneObject, {{"enterType", "lobby_event_button"}, {"_biContextID", GetContextId()}});
    }

private:
    Countdown untilLocked;
};
DESCRIBE(DorodOvuzuzMetaButtonController, MetaGameButton)

// A page for each building, of which the last is the rivod; beside it what builds them: depots, chests and the puzzle.
class DorodOvuzuzMainController : public MetaGameScreen {
    OBJECT(DorodOvuzuzMainController)

    std::vector<Color> rankColors;  // of the gauge; the first for the rivod, which has no rank

protected:
    void SetUp() override {
        MetaGameScreen::SetUp();
        // The same value is read again in OnClose, where it decides whether the lounge check
        // follows.
        const bool isFromLounge = Read<std::string>("enterType", "") == "vip_lounge";
        BiEventUtils::SendBiEventEnter(isFromLounge ? "vip_lounge" : "meta_button", "build_dream", GetContextId());
        ReportBuildings(GetContextId());
        OnClick("Arrow Left", [this] { Turn(-1); });
        OnClick("Arrow Right", [this] { Turn(1); });
        OnEvent(GestureManager::ON_GESTURE_EVENT, "SWIPE_RIGHT", [this] { Swipe(-1); });
        OnEvent(GestureManager::ON_GESTURE_EVENT, "SWIPE_LEFT", [this] { Swipe(1); });
        // Switched on for this screen and off again in OnClose, each time only if there is a
        // manager.
        if (const auto& gestures = GestureManager::Instance())
            gestures->EnableGestureHandler(GestureHandlerType::SWIPE, false);
        // The values of DepotType follow the order of DEPOT_KINDS but start at 1, so the kind at
        // index 0 is type 1. Reordering one without the other would open the wrong depots.
        for (int i = 0; i < std::ssize(DEPOT_KINDS); ++i)
            OnClick(fmt::format("Depot List/{}", DEPOT_KINDS[i]),
                    [this, i] { return OpenDepots(static_cast<DepotType>(i + 1)); });
        OnClick("Depot List/Button Collect All", &DorodOvuzuzMainController::OpenAllDepots);
        OnClick("Button Free Depot", &DorodOvuzuzMainController::CollectFreeDepot);
        OnClick("Button Get Depot", &DorodOvuzuzMainController::OpenShop);
        OnClick("Wild Puzzle", &DorodOvuzuzMainController::OpenPuzzle);
        OnClick("Chest", &DorodOvuzuzMainController::OpenChests);
        OnClick("Button Rules", &DorodOvuzuzMainController::ShowInformation);
        OnClick("Button Rivod", [this] { ShowPage(GetRivodPage()); });
        OnClick("Button Exhibition Hall", &DorodOvuzuzMainController::OpenExhibition);
        OnClick("Rivod Ranking/Button Reward",
                [this] { return Show({BUNDLE, "Popup Dorod Ovuzuz Rivod Ranking Scene"}); });
        SetActive("Button Get Depot", DepotBundleShopActive());
        PutThemed(Find("Background"), SeasonThemeId(), "Background");
        SetGlobalText("Text Title", "DOROD_OVUZUZ_MAIN_TITLE_NAME_KEY", SeasonName());
        // A season that is over before the screen opens gets no countdown, so the closing text
        // reaches only a player who is inside when the end comes.
        if (!IsSeasonEnded())
            untilEnd.Start(*this, SeasonEndTimestamp(), {}, Act<>([this] {  // the next one has other buildings
                std::string text = StringTableUtils::GetGlobalText("DOROD_OVUZUZ_SEASON_IS_OVER");
                // Judged when the countdown ends, not when it is set: the line about chests is
                // added if at least one is ready by then.
                if (std::ranges::any_of(DailyChestList(), IsChestReady))
                    text += "\n" + StringTableUtils::GetGlobalText("DOROD_OVUZUZ_CHESTS_ARE_SENT");
                End(text);
            }));
        ShowPage(0);
        Greet();
    }
    // Only what raises openPopups is counted. A popup opened without Show must raise and lower it
    // by itself, as ShowInformation and OpenShop do.
    bool IsCalm() const override { return openPopups == 0; }
    void OnClose() override {
        if (const auto& gestures = GestureManager::Instance())
            gestures->DisableGestureHandler(GestureHandlerType::SWIPE);
        MetaGameScreen::OnClose();
        // The routine is static and touches no member, so it can go on waiting after this screen
        // has closed. Whoever came from the lounge does not get it.
        if (Read<std::string>("enterType", "") != "vip_lounge") WelcomeToLounge().Start();
    }

private:
    // Who has found a badge in the chests.
    static Routine WelcomeToLounge() {
        // Waits for its turn among the popups that nobody asked for before the lounge check is
        // sent.
        co_await MetaInterruptionManager::Await(Unasked::Popup);
        EventSender::SendGlobalMetaEvent({"CheckVipLoungeOpen"});
    }

    // Buildings are numbered from 1 and pages from 0. If the rivod's number is 8, pages 0 to 6 are
    // the other buildings, page 7 is the rivod, and the number also serves as the count of pages
    // in Turn.
    static int GetRivodPage() { return RivodBuildingIndex() - 1; }

    // Past the last page comes the first again.
    void Turn(int pages) { ShowPage(MathUtils::NormalizeArrayIndex(page + pages, RivodBuildingIndex())); }
    void Swipe(int pages) {
        // Gestures come as events and not through a button, so the canvas group has to be asked.
        // Without this a swipe would turn the page while the screen's input is blocked.
        if (CanvasGroup::AllowsInput(*sceneObject)) Turn(pages);
    }

    void ShowPage(int shown) {
        // Set before anything is drawn, because ShowBuilding and ShowChest read the member.
        // Calling ShowPage with the present page is also the way to redraw it after the state has
        // changed.
        page = shown;
        ShowBuilding();
        const std::vector<Element> dots = Find("Dots").GetChildren();
        for (int i = 0; i < std::ssize(dots); ++i) dots[i].Find("On").SetActive(i == page);
        const bool isRivod = page == GetRivodPage();
        SetActive("Level Rewards", !isRivod);
        SetActive("Chest", !isRivod);
        SetActive("Rivod Ranking", isRivod);
        if (!isRivod) ShowChest();
        ShowDepots();
        ShowFreeDepot();
        ShowPuzzle();
    }

    void ShowBuilding() const {
        const bool isRivod = page == GetRivodPage();
        const BuildingProgress progress = isRivod ? BuildingProgress::OfRivod() : BuildingProgress::Of(page);
        // Mind the two ways of counting: Make and the chests' buildingIndex take the number from
        // 1, hence page + 1, while the name, rank, progress and preset lookups take the page
        // itself.
        DorodOvuzuzBuildingController::Make(Find("Building"), SeasonThemeId(), page + 1, progress.level);
        SetText("Text Building Name", GetBuildingName(page));
        // The rivod has its page before it exists. Until then the gauge is hidden and the text
        // says that it is locked.
        const bool isLocked = isRivod && !RivodBuilding();
        SetActive("Gauge", !isLocked);
        progress.ShowIn(Find("Gauge"));
        // A rank below 0 is raised to 0, because at() throws for an index outside the list. For
        // the same reason rankColors needs an entry for the highest rank that can occur.
        Find("Gauge/Fill").SetColor(rankColors.at(isRivod ? 0 : std::max(static_cast<int>(GetBuildingRank(page)), 0)));
        SetActive("Text Rivod", isRivod);
        if (isLocked) SetGlobalText("Text Rivod", "DOROD_OVUZUZ_RIVOD_LOCKED");
        else SetGlobalText("Text Rivod", "DOROD_OVUZUZ_RIVOD_LEVEL", progress.level);
        SetActive("Stars", !isRivod);
        ShowStars(Find("Stars"), progress.level);

        // The test for the rivod stands in the condition, so on its page no row is filled;
        // ShowPage hides them there. For a building at level 3, rows 1 to 3 get the check and
        // later ones lose it.
        for (int level = 1; level <= BuildingMaxLevel() && !isRivod; ++level) {
            const Element row = Find(fmt::format("Level Rewards/Level {}", level));
            row.Find("Check").SetActive(level <= progress.level);
            row.Find("Text").SetNumber(GetBuildingPresetData(page, level, "levelUpReward"));
        }
        // The rivod's existence is taken as the sign that the final reward has been collected.
        if (RivodBuilding()) SetGlobalText("Text Final Reward", "DOROD_OVUZUZ_FINAL_REWARD_COLLECTED");
        else SetGlobalText("Text Final Reward", "DOROD_OVUZUZ_FINAL_REWARD", GetFinalReward());
    }

    static std::string GetFinalReward() {
        using StringTableUtils::GetGlobalText;
        const int64_t coins = SeasonFinalRewardCredit(), gems = SeasonFinalRewardGem();
        // Zero amounts are left out, but the text is never left without an amount: 500 coins and
        // 20 gems give both, 0 and 20 give only the gems, and 0 and 0 give the coin text with 0.
        return (coins > 0 || gems < 1 ? GetGlobalText("COMMA_STYLE_COIN", {coins}) + " " : "") +
               (gems > 0 ? GetGlobalText("COMMA_STYLE_GEM", {gems}) : "");
    }

    // Its building's level brings the chest.
    void ShowChest() {
        // Null if the building has no chest yet, which shows the lock. A chest that is not ready
        // shows the time left instead.
        Blackboard* const chest = FindElement(DailyChestList(), "buildingIndex", page + 1);
        const bool isReady = IsChestReady(chest);
        Find("Chest/Picture").SetSprite(BUNDLE, GetChestName(page));
        SetActive("Chest/Lock", !chest);
        SetActive("Chest/Badge", isReady);
        // The countdown may belong to the building shown before and would go on writing its time
        // over this text. When a new one ends it calls this method again, which then draws the
        // chest anew.
        untilChest.Stop();
        if (!chest || isReady) SetGlobalText("Chest/Text", chest ? "DOROD_OVUZUZ_CHEST_READY" : "DOROD_OVUZUZ_CHEST");
        else
            untilChest.Start(*this, GetNextTime(chest), ShowTimeIn(Find("Chest/Text")),
                             Act<>(&DorodOvuzuzMainController::ShowChest));
    }

    void ShowDepots() const {
        for (const char* const kind : DEPOT_KINDS) {
            const int count = CountDepots(Depot(), kind);
            const Element depot = Find("Depot List").Find(kind);
            depot.SetBool(count > 0);
            depot.Find("Text").SetText(fmt::format("x{}", count));
        }
        Find("Depot List/Button Collect All").SetBool(TotalDepotCount() > 0);
    }

    void ShowFreeDepot() {
        // With a last collection at 1,000,000 and a cooltime of 60,000 the next depot is ready at
        // 1,060,000, that very moment included.
        const int64_t ready = FreeDepotLastCollectTimestamp() + FreeDepotCooltime();
        const bool isReady = ready <= TimeUtils::GetTimeStamp();
        Find("Button Free Depot").SetBool(isReady);
        // Stopped in both cases, so that no earlier countdown writes over the text set next.
        untilFreeDepot.Stop();
        if (isReady) SetGlobalText("Button Free Depot/Text", "DOROD_OVUZUZ_FREE_DEPOT");
        else
            untilFreeDepot.Start(*this, ready, ShowTimeIn(Find("Button Free Depot/Text")),
                                 Act<>(&DorodOvuzuzMainController::ShowFreeDepot));
    }

    void ShowPuzzle() const {
        ShowPuzzleIn(Find("Wild Puzzle/Gauge"));
        SetActive("Wild Puzzle/Badge", IsPuzzleFull());
    }

    // As the page's own, so that nobody turns it meanwhile.
    Task<Value> Show(PopupScene scene, PopupValues values = {}) {
        // A count and not a flag: if two popups overlap, the screen is calm again only when both
        // have closed.
        ++openPopups;
        values.emplace_back("_biContextID", GetContextId());
        const Value answer = co_await ShowPopup(scene, values);
        --openPopups;
        co_return answer;
    }

    Routine Greet() {
        constexpr const char* IS_FIRST = "DOROD_OVUZUZ_IS_FIRST_ENTER";
        if (PlayerPrefsUtils::IsFirstTime(IS_FIRST, 1)) co_await ShowInformation();
    }
    Routine ShowInformation() {
        // This popup does not go through Show, so the count is kept here. Without it the screen
        // would pass for calm beneath the information pages.
        ++openPopups;
        co_await AnswerOf(co_await MetaPopupUtils::OpenCommonInformationPopupCoroutine(
            sceneObject,
            {.pageCount = 5,
             .infoTemplateFormat = "Dream Information Page {0:00}",
             .infoTextFormat = "DOROD_OVUZUZ_INFORMATION_PAGE_{0}",
             .bundle = BUNDLE},
            [](SceneObject& made) {
                // One list of text arguments for each page, so their number must stay in step with
                // pageCount. Only the third page has any: the size of a full puzzle and the
                // experience of a wild depot.
                Blackboard::Of(made)->SetValue(
                    "argsList",
                    List<List<Value>>{{}, {}, {Value(WildPuzzleCountMax()), Value(WildDepotExp())}, {}, {}});
            }));
        --openPopups;
    }

    // Whoever is told that the season is over leaves.
    bool IsOver(const KorvaneHTTPError& error) {
        // Only this error closes the screen. The answer is whether the screen is closed now, so it
        // is also true if it was closed for another reason while the request was under way.
        if (error.errorCode == Error::BUILD_DREAM_NOT_ACTIVE_ERROR) Close();
        return IsClosed();
    }
    bool HasNothingLeft(bool isEnded) {
        // Both conditions are needed. After the end a player whose buildings are not complete
        // still gets his request sent, and the server decides. The message is not waited for, so
        // the caller stops at once.
        if (!isEnded || !IsComplete()) return false;
        ShowMessage(StringTableUtils::GetGlobalText("DOROD_OVUZUZ_END_ERROR_POPUP_TEXT"));
        return true;
    }

    Routine OpenDepots(DepotType type) {
        SendClickEvent(GetContextId(), Value(type).Text() + "_DEPOT");
        // Opening one kind is measured by the end of the benefits, while collecting all and the
        // puzzle are measured by the end of the season.
        if (HasNothingLeft(IsBenefitEnded())) co_return;
        co_await ShowResults(
            co_await Ask(KorvaneClientAPI::RequestVizadDreamOpenDepot, {.depotType = type}, {.apply = TAKE_RESULTS}));
    }
    Routine OpenAllDepots() {
        SendClickEvent(GetContextId(), "DEPOTS_COLLECT_ALL");
        if (HasNothingLeft(IsSeasonEnded())) co_return;
        co_await ShowResults(
            co_await Ask(KorvaneClientAPI::RequestVizadDreamOpenDepotAll, {}, {.apply = TAKE_RESULTS}));
    }

    // The pieces become a depot for a building that the player chooses, or for the rivod.
    Routine OpenPuzzle() {
        SendClickEvent(GetContextId(), "WILD_DEPOT");
        if (HasNothingLeft(IsSeasonEnded())) co_return;
        // Anything but true ends the matter here, before a request is sent, so the pieces stay
        // untouched.
        if (co_await Show({BUNDLE, "Popup Dorod Ovuzuz Wild Puzzle Scene"}) != Value(true)) co_return;
        // Once the rivod stands it gets the pieces without a question. Before that the second
        // popup answers with a building's number, and an answer that holds no int means that none
        // was chosen.
        int target = RivodBuildingIndex();
        if (!RivodBuilding()) {
            const Value chosen = co_await Show({BUNDLE, "Popup Dorod Ovuzuz Wild Puzzle Add Exp Scene"});
            if (!chosen.As<int>()) co_return;
            target = chosen.To<int>();
        }
        // Asked only now, because the end may have drawn near while the popups were open.
        if (IsEnding()) co_return;  // he is about to be told, and keeps the pieces
        co_await ShowResults(co_await Ask(KorvaneClientAPI::RequestVizadDreamCollectWildPuzzle,
                                          {.targetBuildingIndex = target}, {.apply = TAKE_RESULTS}));
    }

    // How the buildings grow, and all that was won with that. The state has it already.
    template <class Response>
    Routine ShowResults(ServerAnswer<Response> answer) {
        // On failure no popup follows. IsOver closes the screen if the season is the cause;
        // otherwise the page stays as it was.
        if (!answer) {
            IsOver(answer.error);
            co_return;
        }
        // The depots and the puzzle are brought up to date before the popups, but the building
        // only after them, by ShowPage, so its new level does not show ahead of the popups.
        ShowDepots();
        ShowPuzzle();
        co_await Show(
            {BUNDLE, "Popup Dorod Ovuzuz Depot Open Scene"},
            {{"fromWildPuzzle", std::is_same_v<Response, ClientModels::BuildDreamCollectWildPuzzleResponse>}});
        co_await Show({BUNDLE, "Popup Dorod Ovuzuz Depot Open Result Scene"});
        if (answer->finalRewardCredit > 0 || answer->finalRewardGem > 0)
            co_await Show({BUNDLE, "Popup Dorod Ovuzuz Final Prize Scene"},
                          {{"credit", answer->finalRewardCredit}, {"gem", answer->finalRewardGem}});
        // The player is left on the new rivod's page. Setting the member is enough, since ShowPage
        // draws it right after.
        if (answer->createdRivodBuilding) {
            co_await Show({BUNDLE, "Popup Dorod Ovuzuz Rivod Open Scene"});
            page = GetRivodPage();
        }
        ShowPage(page);
    }

    Routine CollectFreeDepot() {
        SendClickEvent(GetContextId(), "FREE_DEPOT");
        const auto answer =
            co_await Ask(KorvaneClientAPI::RequestVizadDreamCollectFreeDepot, {}, {.apply = TakeFreeDepot});
        // An error that leaves the screen open still redraws the button from the state, and then
        // ends the routine without an ad or a popup.
        if (!answer && IsOver(answer.error)) co_return;
        ShowFreeDepot();
        if (!answer) co_return;
        const AdsUtils::Offer ad{.placementVariableName = "buildDream",
                                 .triggerType = ClientModels::InAppMessageTriggerType::INHOUSE_ADS_FOR_FREE_DEPOT,
                                 .contextId = GetContextId()};
        // The depot is already in the state when the ad begins, so the outcome decides only
        // whether a missing video is reported.
        if (!co_await AdsUtils::PayWithAd(this, ad)) AdsUtils::ReportNoVideo(ad);  // it is his all the same
        // Hands the popup the object of each kind in the depot list, under that kind's name.
        PopupValues places;
        for (const char* const kind : DEPOT_KINDS)
            places.emplace_back(kind, Ref(Find("Depot List").Find(kind).GetObject()));
        co_await Show({BUNDLE, "Popup Dorod Ovuzuz Get Free Depot Scene"}, places);
        // Left until the popup has closed, so this routine does not raise the number in the list
        // ahead of it.
        ShowDepots();
    }

    Routine OpenChests() {
        // Without a chest the tap brings up only the balloon: no click is reported and no popup
        // opened.
        if (!FindElement(DailyChestList(), "buildingIndex", page + 1)) {
            balloon = ShowChestBalloon();
            co_return;
        }
        SendClickEvent(GetContextId(), "CHEST_CLAIM");
        // The answer "over" closes the screen. After any other the page is redrawn, as the chest
        // may have been claimed and the building may have grown.
        if (co_await Show({BUNDLE, "Popup Dorod Ovuzuz Daily Chest Scene"}) == Value("over")) co_return Close();
        ShowPage(page);
    }

    Routine ShowChestBalloon() {
        Find("Chest/Balloon").SetBool(true);
        co_await RealSeconds(3);
        Find("Chest/Balloon").SetBool(false);
    }

    Routine OpenExhibition() {
        // The exhibition loads its first season as it opens, so it needs at least one.
        if (ExhibitionSeasonList().empty())
            co_await ShowMessage(StringTableUtils::GetGlobalText("DOROD_OVUZUZ_EXHIBITION_EMPTY"));
        else co_await Show({BUNDLE, "Popup Dorod Ovuzuz Exhibition Hall Scene"});
    }

    Routine OpenShop() {
        SendClickEvent(GetContextId(), "GET_DEPOT");
        // The shop is not opened through Show either, so it is counted here for as long as it is
        // open.
        ++openPopups;
        co_await MetaPopupUtils::OpenYieldingShopSceneCoroutine(
            {.caller = sceneObject,
             .coinShopType = ClientModels::ShopType::COIN_WITH_BUILD_DREAM,
             .gemShopType = ClientModels::ShopType::GEM_WITH_BUILD_DREAM,
             .contextId = GetContextId()},
            [](SceneObject& shop) { Blackboard::Of(shop)->SetValue("isNotVIPLounge", true); });
        --openPopups;
        // Depots and pieces may have been added in the shop.
        ShowDepots();
        ShowPuzzle();
    }

    // Counts from 0; the building's number is one more.
    int page = 0;
    int openPopups = 0;
    SoleRoutine balloon;
    Countdown untilChest, untilFreeDepot, untilEnd;
};
DESCRIBE(DorodOvuzuzMainController, MetaGameScreen, FIELDS(rankColors))

}

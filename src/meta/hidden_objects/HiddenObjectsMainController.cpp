/*
 * Runs the map screen of the hidden objects game and registers its door with the sign it shows.
 * Server answers are applied to the shared board behind HiddenObjectsInfo, and the Show methods
 * redraw from that board, so a change to it becomes visible only after a redraw. SetUp picks the
 * newest open chapter, draws it and starts Greet, which goes through messages, story, unlocks,
 * guide and gifts in turn. A stage runs from Play through PlayOnce and ShowSearch, and then Play
 * compares what is open with what was open before. New cells go into the opening list first, are
 * drawn still locked, and are freed by ShowUnlocks.
 */
#include "analytics/BiEventUtils.h"
#include "app/messages/IAMRouter.h"
#include "app/objects/MetaObjectUtils.h"
#include "app/popup/CommonPopups.h"
#include "app/popup/InputCover.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/events/MessageDispatcher.h"
#include "core/files/PlayerPrefsUtils.h"
#include "core/text/StringTableUtils.h"
#include "engine/files/Preferences.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "meta/hidden_objects/FinderSupplies.h"
#include "meta/hidden_objects/HiddenPicture.h"
#include "meta/hidden_objects/SearchReward.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "social/Social.h"
#include "state/Features.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/Recency.h"
#include "state/UserSync.h"
#include "state/metagames/HiddenChapters.h"
#include "state/metagames/HiddenObjects.h"
#include "state/rules/NumberUtils.h"
#include "views/effects/ScreenMusic.h"
#include "views/metagames/MetaGameDoor.h"
#include "views/metagames/MetaGameScreen.h"
#include "wire/enums/Shop.h"
#include "wire/messages/Common.h"
#include "wire/messages/Game.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace HiddenObjects::Utils;
using ClientModels::Error;
using StringTableUtils::GetGlobalText;

namespace {

constexpr int CHAPTERS_OF_A_PAGE = 4, THINGS_OF_A_CELL = 12;

// Gifts add up until ShowGifts has told them. The old count is read before Serialize can replace
// it and the sum is written back afterwards: 2 untold and 3 in the answer leave 5. An answer that
// isn't news leaves the rest of the board alone, but its gifts and finder count are still taken.
constexpr auto TAKE_MAP = [](const ClientModels::HiddenUniverseEnterResponse& answer) {
    const int untold = ReadValue<int>(HiddenObjectsInfo(), "giftedFinder") + answer.giftedFinder;
    if (Recency::IsNews(HiddenObjectsInfo())) ClientAPI2Blackboard::Serialize(HiddenObjectsInfo(), answer);
    HiddenObjectsInfo()->SetValue("giftedFinder", untold);
    UpdateFinderCount(answer.finder, answer.maxFinder);
};

// Shows no loading sign because FollowFinders also calls it in the background. Callers test the
// result to learn whether an answer came.
auto AskMap() {
    return Ask(KorvaneClientAPI::RequestHiddenObjectsEnter, {}, {.showsLoading = false, .apply = TAKE_MAP});
}

// The badge is how many times the last stage could be paid for, rounded down: 25 finders at a cost
// of 10 give 2. A cost of 0 gives no badge instead of a division by zero.
MetaGameSign DescribeHiddenObjects() {
    const int finders = FinderCount(), most = MaxFinder(), cost = LastStageNeedFinder();
    return {.badge = cost > 0 ? finders / cost : 0,
            .gauge = NumberUtils::GetShare(finders, most),
            .caption = GetGlobalText("A_PER_B", {finders, most}),
            .lockedLevel = GetLockedLevel(ClientModels::LockedFeatureType::HIDDEN_UNIVERSE)};
}

// Takes the two functions themselves, not their results, so the sign can be worked out from the
// state at the time it is asked for.
const MetaGameDoor HIDDEN_OBJECTS{MetaGameType::HIDDEN_OBJECTS,
                                  {HIDDEN_OBJECTS_BUNDLE, "Hidden Objects Main Scene"},
                                  DescribeHiddenObjects,
                                  AskMap,
                                  "mghiddenobjectscommon"};

}

// The map of the game: the chapters with their stages, and what is still missing for the next ones.
class HiddenObjectsMainController : public MetaGameScreen {
    OBJECT(HiddenObjectsMainController)

protected:
    void SetUp() override {
        MetaGameScreen::SetUp();
        // Without a first chapter there is nothing to draw, so this leaves before any button is
        // bound or any chapter picked.
        if (!IsValidChapterIndex(1)) {
            Log::Error("This client knows none of the server's chapters.");
            MessageDispatcher::Dispatch("OnSystemEvent", {"SystemReset"});
            return;
        }
        OnClick("Button Question", [this] { return ShowInformation("clicked"); });
        OnClick("Chapter Area/Button Next", [this] { TurnPage(1); });
        OnClick("Chapter Area/Button Previous", [this] { TurnPage(-1); });
        OnClick("Button Collect", &HiddenObjectsMainController::CollectReward);
        // The page is read at the click and not at binding, so the same four cells serve all
        // pages: the second cell on page 1 chooses chapter 1 * 4 + 1 + 1 = 6.
        for (int i = 0; i < CHAPTERS_OF_A_PAGE; ++i)
            OnClick(ChapterCell(i), [this, i] { return ChooseChapter(page * CHAPTERS_OF_A_PAGE + i + 1); });
        for (int stage = 1; stage <= STAGES_OF_A_CHAPTER; ++stage)
            OnClick(StageCell(stage) + "/Button Play", [this, stage] { return Play(stage); });
        OnEvent("OnCollectGiftFinder",
                [this](const EventData& event) { Get<FinderSupplies>()->FlyFinder(event.value.To<Vector2>()); });
        OnEvent("OnClickStage", [this](const EventData& event) { return PlayChosen(event.value.To<int>()); });

        ownNews.emplace(ClientModels::PollType::HIDDEN_UNIVERSE_FINDER_GIFT);
        // Chapters count from 1, pages from 0. With five chapters open this picks chapter 5 on
        // page (5 - 1) / 4 = 1. The max keeps chapter at 1 when none is open.
        chapter = std::max(CountOpenChapters(), 1);
        page = (chapter - 1) / CHAPTERS_OF_A_PAGE;
        // The preference counts from 0, hence chapter - 1. This has to come before Show, which
        // draws the cells in the list as still locked; Greet frees them later.
        if (Preferences::Current().GetInt(LAST_UNLOCKED_CHAPTER) < chapter - 1)
            opening = {ChapterCell((chapter - 1) % CHAPTERS_OF_A_PAGE), StageCell(1)};
        ShowLand();
        Show();
        BiEventUtils::SendBiEventEnter(Read<std::string>("enterType", ""), "hog", GetContextId());
        Greet();
    }
    // Turning the flag off here means it holds back the guide in Greet only until the map is
    // closed.
    void OnClose() override {
        MetaGameScreen::OnClose();
        HiddenUniverseUaFtueEnabled.Set(false);
        IAMRouter::Instance()->TriggerIAM(IAMRouter::Trigger::EXIT_HIDDEN_UNIVERSE);
    }

private:
    // Takes an index from 0, while StageCell takes a stage from 1. Both write a fixed 0 before the
    // number, so the names fit single digits only. The same strings serve as entries of the
    // opening list.
    static std::string ChapterCell(int index) { return fmt::format("Chapter Area/Chapter 0{}", index + 1); }
    static std::string StageCell(int stage) { return fmt::format("Stage Area/Stage 0{}", stage); }

    // ---- What shows

    void Show() {
        // Redraws all but the land, which only ShowLand lays out; whoever changes the chapter has
        // to call both.
        for (int i = 0; i < CHAPTERS_OF_A_PAGE; ++i) ShowChapter(i);
        for (int stage = 1; stage <= STAGES_OF_A_CHAPTER; ++stage) ShowStage(stage);
        ShowReward();
        const bool hasMore = CountPages() > 1;
        SetActive("Chapter Area/Button Next", hasMore);
        SetActive("Chapter Area/Button Previous", hasMore);
    }

    void ShowChapter(int index) {
        const int shown = page * CHAPTERS_OF_A_PAGE + index + 1;
        const Element cell = Find(ChapterCell(index));
        // A cell has three states: not known to this client (no icon, no lock, "coming soon"),
        // known but locked, and open. A chapter that has just opened counts as locked while its
        // cell is in the opening list.
        const bool exists = IsValidChapterIndex(shown), isOpen = IsChapterOpen(shown) && !IsOpening(ChapterCell(index));
        cell.Find("Base On").SetActive(shown == chapter);
        cell.Find("Lock").SetActive(exists && !isOpen);
        cell.Find("Text Stars").SetActive(isOpen);
        cell.Find("Mastered").SetActive(CountStars(shown) == STARS_OF_A_CHAPTER);
        cell.Find("Icon").SetActive(exists);
        if (exists) cell.Find("Icon").SetSprite(HIDDEN_OBJECTS_BUNDLE, "Chapter " + ChapterNumberToSymbol(shown));
        cell.Find("Icon").SetColor(isOpen ? Color() : Color{0.25f, 0.25f, 0.35f, 1});
        if (exists) cell.Find("Text").SetGlobalText("HIDDEN_OBJECTS_MAIN_SCENE_CHAPTER_TEXT", shown);
        else cell.Find("Text").SetGlobalText("HIDDEN_OBJECTS_MAIN_SCENE_CHAPTER_COMING_SOON");
        cell.Find("Text Stars")
            .SetGlobalText("HIDDEN_OBJECTS_MAIN_SCENE_CHAPTER_STARS", CountStars(shown), STARS_OF_A_CHAPTER);
    }

    void ShowStage(int stage) {
        const Element cell = Find(StageCell(stage));
        // As with the chapters, a stage that is open by the rules is still drawn locked while its
        // cell waits for the unlock animation.
        const bool isOpen = IsStageOpen(chapter, stage) && !IsOpening(StageCell(stage));
        const int stars = CountStars(chapter, stage);
        for (int star = 1; star <= STARS_OF_A_STAGE; ++star)
            cell.Find(fmt::format("Stars/Star {}", star)).SetColor(star <= stars ? Color() : Color{0, 0, 0, 0.45f});
        cell.Find("Mastered").SetActive(stars == STARS_OF_A_STAGE);
        // Marks the furthest open stage, the one whose follower is still closed.
        cell.Get<Animator>()->SetBool("IsNext", isOpen && !IsStageOpen(chapter, stage + 1));
        // The gauge shows the way to the next star. With all stars won there is no next one, so it
        // is set to full whatever the percentage says.
        cell.Find("Gauge").SetFloat(stars == STARS_OF_A_STAGE ? 1 : NumberUtils::GetShare(GetNextStar(stage), 100));
        cell.Find("Button Play").SetActive(isOpen);
        cell.Find("Button Play/Text").SetGlobalText("HIDDEN_OBJECTS_MAIN_SCENE_STAGE_FINDER_COUNT", GetCost(stage));
        cell.Find("Locked State").SetActive(!isOpen);
        // Only the first locked stage says what it needs, as the stage before it must be open. If
        // 3 stars are needed and that stage has 1, the text asks for 2 more there; locks further
        // on stay without text.
        const int missing = NeedStarForStageUnlock() - CountStars(chapter, stage - 1);
        const bool isNextLock = missing > 0 && IsStageOpen(chapter, stage - 1);
        cell.Find("Locked State/Text")
            .SetText(isNextLock ? GetGlobalText("HIDDEN_OBJECTS_MAIN_SCENE_STAGE_LOCKED_INFO", {missing, stage - 1})
                                : "");
    }
    // The land of the chapter, and in each cell a small view of what is to be searched.
    void ShowLand() {
        Find("Land").SetSprite(HIDDEN_OBJECTS_BUNDLE, "Land " + ChapterNumberToSymbol(chapter));
        // A stage whose asset can't be loaded is skipped, and its cell keeps what it showed
        // before.
        for (int stage = 1; stage <= STAGES_OF_A_CHAPTER; ++stage)
            if (const HiddenStage* const drawn = LoadStage(stage))
                Find(StageCell(stage) + "/Scene").Get<HiddenPicture>()->Lay(*drawn, THINGS_OF_A_CELL);
    }
    HiddenStage* LoadStage(int stage) const {
        return AssetBundleManager::LoadAsset<HiddenStage>(HIDDEN_OBJECTS_BUNDLE,
                                                          GetStageAssetName(ChapterNumberToSymbol(chapter), stage));
    }
    int GetCost(int stage) const { return ReadValue<int>(GetStageInfo(chapter, stage), "needFinderCount"); }
    // In percent.
    int GetNextStar(int stage) const { return ReadValue<int>(GetStageInfo(chapter, stage), "ongoingStarPercentile"); }

    void ShowReward() {
        Blackboard* const info = GetChapterInfo(chapter);
        const auto coins = ReadValue<int64_t>(info, "completeRewardCoin"),
                   gems = ReadValue<int64_t>(info, "completeRewardGem");
        const bool isRewarded = ReadValue<bool>(info, "isRewarded");
        const int stars = CountStars(chapter), most = STARS_OF_A_CHAPTER;
        // The button needs all stars and a reward not yet taken. Once isRewarded is set, the text
        // changes too and the method ends before the amounts are described.
        SetActive("Button Collect", !isRewarded && stars == most);
        if (isRewarded) {
            SetGlobalText("Text Reward", "HIDDEN_OBJECTS_MAIN_SCENE_CHAPTER_REWARD_COLLECTED", most, most);
            return;
        }
        const std::string state = stars == most
                                      ? GetGlobalText("HIDDEN_OBJECTS_MAIN_SCENE_CHAPTER_REWARD_COMPLETED", {chapter})
                                      : GetGlobalText("HIDDEN_OBJECTS_MAIN_SCENE_CHAPTER_REWARD_INFO", {stars, most});
        SetText("Text Reward", DescribeSearchReward(coins, gems) + "\n" + state);
    }

    // Counts the unbroken run from chapter 1, so an open chapter behind a closed one isn't
    // counted. The loop has no bound of its own and relies on IsChapterOpen turning false past the
    // last chapter.
    static int CountOpenChapters() {
        int count = 0;
        while (IsChapterOpen(count + 1)) ++count;
        return count;
    }
    int CountOpenStages() const {
        int count = 0;
        while (count < STAGES_OF_A_CHAPTER && IsStageOpen(chapter, count + 1)) ++count;
        return count;
    }

    // Cells that have just opened keep their locks until these have fallen off.
    bool IsOpening(const std::string& cell) const { return std::ranges::find(opening, cell) != opening.end(); }
    // Expects the opened cells to have been drawn locked already. The list is emptied only after
    // the animation and just before the last Show, which then draws them open; emptying it earlier
    // would let a redraw take the locks away halfway.
    Routine ShowUnlocks() {
        if (opening.empty()) co_return;
        const InputCover cover;
        Preferences& known = Preferences::Current();
        // Moves the stored index up to the last open chapter, so that the next SetUp doesn't
        // unlock it again. With 1 stored and four chapters open, it stores 2, then 3, and stops
        // because chapter 5 is closed.
        for (int of = known.GetInt(LAST_UNLOCKED_CHAPTER) + 1; IsChapterOpen(of + 1); ++of)
            known.SetInt(LAST_UNLOCKED_CHAPTER, of);
        // The first entry decides the sound. SetUp and Play both put chapters before stages, so a
        // new chapter is heard rather than the stages that open with it.
        GSManager::Play(opening[0].starts_with("Chapter") ? "Meta_HOG_Chapter_Unlock" : "Meta_HOG_Stage_Unlock");
        for (const std::string& cell : opening) Find(cell).Get<Animator>()->SetTrigger("Unlock");
        co_await Seconds(0.8f);
        opening.clear();
        Show();
    }

    // ---- Visits

    // A chapter's story is told once, and so is how it all goes. Then come the gifts.
    Routine Greet() {
        co_await IAMRouter::ShowMessages(this, IAMRouter::Trigger::ENTER_HIDDEN_UNIVERSE, GetContextId());
        co_await TellStory(0);
        co_await ShowUnlocks();
        if (!HiddenUniverseUaFtueEnabled()) co_await ShowGuide();
        co_await ShowGifts();
        // Started without waiting, since its loop never ends and Greet would never finish.
        FollowFinders();
    }

    // Those that time brings, of which only the server knows.
    Routine FollowFinders() {
        const auto isOnTop = [this] { return CanvasGroup::AllowsInput(*sceneObject); };
        // With full finders no request is sent, but gifts already on the board are still shown.
        // The second look at isOnTop is needed because time passes while AskMap waits for its
        // answer.
        for (;;) {
            co_await Seconds(60);
            if (isOnTop() && FinderCount() < MaxFinder()) co_await AskMap();
            if (isOnTop()) co_await ShowGifts();  // he may search by now
        }
    }

    // Boosters may come later than the player.
    Routine ShowGuide() {
        constexpr const char* IS_FIRST = "HIDDEN_OBJECTS_IS_FIRST_ENTER";
        constexpr const char* KNOWS_BOOSTERS = "HIDDEN_OBJECTS_IS_VIEWED_BOOST_TUTORIAL";
        // Worked out before the first visit is tested, so a first visit with boosters available
        // asks for both keys. The guide opened then already contains the booster page, and needn't
        // be opened at that page again.
        const bool explainsBoosters = IsBoosterAvailable() && PlayerPrefsUtils::IsFirstTime(KNOWS_BOOSTERS);
        if (PlayerPrefsUtils::IsFirstTime(IS_FIRST, 1)) co_return co_await ShowInformation("automatic");
        if (!explainsBoosters) co_return;
        co_await ShowInformation("automatic", BOOSTER_PAGE);
        co_await Get<FinderSupplies>()->ExplainBoosters();
    }

    // The finders that the club has sent since the last answer.
    Routine ShowGifts() {
        const int gifts = ReadValue<int>(HiddenObjectsInfo(), "giftedFinder");
        if (gifts == 0) co_return;
        // Cleared before the popup is awaited. If an answer brings 2 more while 3 are being shown,
        // TAKE_MAP leaves 2 for the next call; clearing afterwards would lose them.
        HiddenObjectsInfo()->SetValue("giftedFinder", 0);
        co_await ShowPopup(
            {"mghiddenobjectscommon", "Popup Hidden Objects Reward Received Scene"},
            {{"itemType", ClientModels::ItemType::HIDDEN_UNIVERSE_FINDER}, {"earnFinder", gifts}, {"isGift", true}});
    }

    // Stage 0 stands for the story of the chapter itself. The empty check comes first, so the key
    // isn't asked for where there is nothing to tell.
    Routine TellStory(int stage) {
        const auto lines = GetCutSceneData(chapter, stage);
        const std::string known = GetCutSceneKey(ChapterNumberToSymbol(chapter), stage);
        if (lines.empty() || !PlayerPrefsUtils::IsFirstTime(known)) co_return;
        co_await ShowPopup({HIDDEN_OBJECTS_BUNDLE, "Popup Hidden Objects Story Scene"},
                           {{"chapter", chapter}, {"stage", stage}});
    }

    // Ends only when the popup has been answered. The guide has 5 pages, or 6 with boosters, where
    // index 5 is the booster page.
    Routine ShowInformation(std::string how, int startIndex = 0) {
        SendAE("client_hog_info_popup", {{"type", how}});
        co_await AnswerOf(co_await MetaPopupUtils::OpenCommonInformationPopupCoroutine(
            sceneObject, {.pageCount = IsBoosterAvailable() ? BOOSTER_PAGE + 1 : BOOSTER_PAGE,
                          .infoTemplateFormat = "Hidden Objects Information {0:00}",
                          .infoTextFormat = "POPUP_HIDDEN_OBJECTS_INFORMATION_TEXT_{0}",
                          .startIndex = startIndex,
                          .bundle = HIDDEN_OBJECTS_BUNDLE}));
    }

    void TurnPage(int by) {
        // Adding the page count keeps the remainder from going negative: back from page 0 of 3
        // gives (0 - 1 + 3) % 3 = 2. The chosen chapter and its stages stay as they are.
        page = (page + by + CountPages()) % CountPages();
        Show();
    }
    // The server may list chapters that this client can't show.
    static int CountPages() {
        int pages = 1;
        while (IsValidChapterIndex(pages * CHAPTERS_OF_A_PAGE + 1)) ++pages;
        return pages;
    }

    Routine ChooseChapter(int chosen) {
        if (chosen == chapter || !IsValidChapterIndex(chosen)) co_return;
        if (!IsChapterOpen(chosen)) {
            ShowMessage(DescribeChapterLock(chosen));
            co_return;
        }
        GSManager::Play("Meta_HOG_Select_Chapter");
        // Set before the calls below, since ShowLand, Show and TellStory all read the chapter from
        // this field.
        chapter = chosen;
        ShowLand();
        Show();
        Find("Stage Area").Get<Animator>()->SetTrigger("Change");
        co_await TellStory(0);
    }

    // ---- A stage

    // The finders are paid when the server has opened it, and come back where it can't be shown.
    Routine Play(int stage) {
        const InputCover cover;
        co_await TellStory(stage);
        // Taken before playing, as the server's answers change the board in between. The loops
        // below turn the difference into cells: four chapters before and five after give opened =
        // 4, which is page 1 and its first cell.
        const int chapters = CountOpenChapters(), stages = CountOpenStages();
        for (bool isAgain = false; co_await PlayOnce(stage, isAgain); isAgain = true) {}
        for (int opened = chapters; opened < CountOpenChapters(); ++opened) {
            page = opened / CHAPTERS_OF_A_PAGE;
            opening.push_back(ChapterCell(opened % CHAPTERS_OF_A_PAGE));
        }
        for (int opened = stages; opened < CountOpenStages(); ++opened) opening.push_back(StageCell(opened + 1));
        // Draws the new stars while the new cells still have their locks, then ShowUnlocks lets
        // them fall. If nothing has opened, that returns at once.
        Show();
        co_await ShowUnlocks();
    }

    // For testers, who choose a stage of the "targetChapterIndex" elsewhere.
    Routine PlayChosen(int stageIndex) {
        // Both indexes count from 0, while the chapter and the stages here count from 1. Nothing
        // is changed or played if the map couldn't be fetched.
        if (!co_await AskMap()) co_return;
        chapter = Read<int>("targetChapterIndex") + 1;
        ShowLand();
        Show();
        co_await Play(stageIndex + 1);
    }

    // Whether the player wants it again.
    Task<bool> PlayOnce(int stage, bool isAgain) {
        const int cost = GetCost(stage);
        if (!co_await Get<FinderSupplies>()->HasFinders(cost)) co_return false;
        GSManager::Play("Meta_HOG_Consume_Finder");
        const auto pay = [cost](const auto&) { AddFinderCount(-cost, true); };
        const auto answer = co_await Ask(
            KorvaneClientAPI::RequestHiddenObjectsPlay,
            {.chapter = chapter, .stage = stage, .type = isAgain ? "replay" : "default", .contextId = GetContextId()},
            {.refusals = {{Error::HIDDEN_UNIVERSE_IS_NOT_ACTIVE_ERROR}, {Error::NOT_ENOUGH_FINDER_ERROR}},
             .unlisted = Unlisted::GoOn,
             .apply = pay});
        if (!answer) {
            co_await ShowMessage(GetGlobalText("HIDDEN_OBJECTS_POPUP_TRY_AGAIN_MESSAGE"));
            // A failed request may mean that the board here is out of date, so the map is asked
            // for before the player goes on.
            co_await AskMap();
            co_return false;
        }
        if (!isAgain) co_await ShowPrice(stage, cost);
        const Ref screen = MetaPopupUtils::LoadPopup({HIDDEN_OBJECTS_BUNDLE, "Hidden Objects In Game Scene"});
        if (!screen) {
            // The server has already opened the stage and the finders are paid, so it is told that
            // the stage is left.
            GiveUp(stage);
            co_return false;
        }
        // The answer goes in first, so the values of Describe win where both use a key. Both are
        // written before ShowSearch opens the screen.
        ClientAPI2Blackboard::Serialize(Blackboard::Of(*screen), *answer);
        Describe(stage, *Blackboard::Of(*screen));
        const Value again = co_await ShowSearch(screen, stage);
        if (again.IsNone() && co_await AskMap()) co_await ShowGifts();  // how it has ended hasn't been told
        // None and false both end the loop; only an ending of true asks for another round.
        co_return again == Value(true);
    }

    // The finders leave its button.
    Routine ShowPrice(int stage, int cost) {
        const Element price = Find(StageCell(stage)).Find("Text Price");
        price.SetGlobalText("HIDDEN_OBJECTS_MAIN_STAGE_CONSUME_FINDER_TEXT", cost);
        price.SetActive(true);
        co_await Seconds(0.5f);
        price.SetActive(false);
    }

    // For the screen of its search.
    void Describe(int stage, Blackboard& board) const {
        const int stars = CountStars(chapter, stage);
        const std::pair<const char*, Value> values[] = {{"symbol", ChapterNumberToSymbol(chapter)},
                                                        {"chapter", chapter},
                                                        {"stage", stage},
                                                        {"needFinderCount", GetCost(stage)},
                                                        {"chapterTotalStarCount", CountStars(chapter)},
                                                        {"stageStarCount", stars},
                                                        {"progressBefore", 100 * stars + GetNextStar(stage)},
                                                        {"_biContextID", GetContextId()}};
        for (const auto& [key, value] : values) board.SetValue(key, value);
    }

    // Whether the player wants another one. None when he has left it, or when it couldn't be settled.
    Task<Value> ShowSearch(Ref<SceneObject> screen, int stage) {
        MetaObjectUtils::SetCalleeCaller(*screen, sceneObject);
        MetaPopupUtils::OpenPopup(screen);
        constexpr float UNTIL_COVERED = 0.3f;
        const Ref covered = sceneObject->FindChild("Anchor");  // what nobody sees needn't be drawn
        const Ref music = Find("Music").Get<ScreenMusic>();
        const HiddenStage* const drawn = LoadStage(stage);
        // The stage may fail to load; then the music of a default HiddenStage is played.
        music->Change(drawn ? drawn->music : HiddenStage().music);
        co_await Seconds(UNTIL_COVERED);
        covered->SetActive(false);
        const Value ending = co_await AnswerOf(screen);
        music->Change("Meta_HOG_Background");
        covered->SetActive(true);
        co_return ending;
    }

    void GiveUp(int stage) {
        const auto take = [](const ClientModels::HiddenUniversePlayLeaveResponse& answer) {
            UpdateFinderCount(answer.finder, answer.maxFinder);
        };
        // Started without waiting, so PlayOnce can return at once; the finder count is put right
        // when the answer arrives.
        Ask(KorvaneClientAPI::RequestHiddenObjectsLeaveGame, {.chapter = chapter, .stage = stage}, {.apply = take})
            .Start();
    }

    // ---- The reward of a chapter

    Routine CollectReward() {
        Find("Button Collect").SetBool(false);
        BackUpMe();
        // Kept in a local because the player may choose another chapter during the wait; the
        // answer, the event and the popup must still be about this one.
        const int rewarded = chapter;
        const auto take = [rewarded](const ClientModels::HiddenUniverseClaimChapterRewardResponse& answer) {
            TakeUserSync(answer);
            // Done as the answer is applied, so the ShowReward below already finds the chapter
            // rewarded and hides the button.
            if (Blackboard* const info = GetChapterInfo(rewarded)) info->SetValue("isRewarded", true);
        };
        const auto answer =
            co_await Ask(KorvaneClientAPI::RequestHiddenObjectsCollectChapterReward, {.chapter = rewarded},
                         {.refusals = {{Error::HIDDEN_UNIVERSE_CHAPTER_ALREADY_REWARDED_ERROR}},
                          .unlisted = Unlisted::GoOn,
                          .apply = take});
        // Set back with or without an answer, so that after a failure the player can try again.
        Find("Button Collect").SetBool(true);
        ShowReward();
        if (answer) {
            SendAE("client_hog_chapter_reward_collect", {{"chapter", rewarded},
                                                         {"chapter_star_count", CountStars(rewarded)},
                                                         {"earn_coin", answer->earnCredit},
                                                         {"earn_free_gem", answer->earnGem}});
            // The popup is left out when neither coins nor gems were earned, though the event is
            // sent all the same.
            if (answer->earnCredit > 0 || answer->earnGem > 0)
                co_await ShowPopup({HIDDEN_OBJECTS_BUNDLE, "Popup Hidden Objects Chapter Reward Scene"},
                                   {{"chapterNumber", rewarded},
                                    {"starCount", CountStars(rewarded)},
                                    {"coin", answer->earnCredit},
                                    {"gem", answer->earnGem}});
        } else {
            ShowMessage(GetGlobalText("HIDDEN_OBJECTS_POPUP_TRY_AGAIN_MESSAGE"));
        }
    }

    static constexpr const char* LAST_UNLOCKED_CHAPTER = "LAST_UNLOCKED_CHAPTER_INDEX";  // from 0
    static constexpr int BOOSTER_PAGE = 5;                                               // of the guide, its last one

    // Chapter counts from 1 and is the one whose stages are shown; page counts from 0. They move
    // independently, so the chosen chapter may be on another page.
    int chapter = 1, page = 0;
    // Names of cells, not numbers of chapters. They mean places on the current page, which is why
    // Play sets the page along with them.
    std::vector<std::string> opening;
    // Empty until SetUp fills it, and then kept for as long as the controller lives.
    std::optional<KudoSilence> ownNews;
};
DESCRIBE(HiddenObjectsMainController, MetaGameScreen)

}

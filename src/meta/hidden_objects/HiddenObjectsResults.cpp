/*
 * Shows what a search or a deal has brought. After a search, a routine counts up the parts of the
 * score, fills the stars if there was progress, and ends in ShowResult, which writes the final
 * state; a tap or the back key stops the routine and goes straight there. Progress is counted in
 * hundredths of a star throughout. The deal popups celebrate a win and then ask whether to go on,
 * and the chapter popup pays out its reward with a shower of coins.
 */
#include "core/math/TweenUtils.h"
#include "core/text/PlayerText.h"
#include "core/text/StringTableUtils.h"
#include "engine/object/World.h"
#include "events/AsyncActionUtils.h"
#include "meta/hidden_objects/SearchReward.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/show/Celebration.h"
#include "state/Lists.h"
#include "views/PopupView.h"
#include "views/Profiles.h"
#include "views/effects/CoinShower.h"
#include "views/icons/ProfilePicture.h"
#include "wire/messages/Game.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

// What a search has brought: the parts of its score, the stars that they fill, the ranks and the rewards. It is closed
// with whether the player wants to play again.
class HiddenObjectsInGameStageClearController : public PopupView {
    OBJECT(HiddenObjectsInGameStageClearController)

protected:
    void SetUp() override {
        // Comes first, because Get reads from it, here and in all that follows.
        result = Read<Ref<Blackboard>>("clearResponse");
        const bool isPerfect = Get<bool>("isPerfect"), isTimeUp = Read<bool>("isTimeUp");
        // A perfect search outranks one whose time ran out, in the sound as in the headline.
        GSManager::Play(isPerfect  ? "Meta_HOG_Stage_PerfectClear"
                        : isTimeUp ? "Meta_HOG_Stage_Timeup"
                                   : "Meta_HOG_Stage_Clear");
        SetGlobalText("Text Headline", isPerfect  ? "HIDDEN_OBJECTS_IN_GAME_CLEAR_PERFECT"
                                       : isTimeUp ? "HIDDEN_OBJECTS_IN_GAME_CLEAR_TIME_UP"
                                                  : "HIDDEN_OBJECTS_IN_GAME_CLEAR_CLEARED");
        OnClick("Tap Anywhere", &HiddenObjectsInGameStageClearController::Skip);
        OnClick("Button Back", [this] { CloseWith(false); });
        OnClick("Button Play", [this] { CloseWith(true); });
        SetActive("Result Base", false);
        SetActive("Perfect", isPerfect);
        for (const char* const part : PARTS) SetText(part, "");
        ShowStars(Read<int>("progressBefore"));
        // Started last, when the texts are blank and the stars show the progress from before the
        // search.
        counting = CountUp();
    }
    void OnBack() override {
        // The first press only ends the counting; the next one leaves, without playing again.
        if (counting.IsRunning()) Skip();
        else CloseWith(false);
    }

private:
    static constexpr int STARS = 5, RANKS = 7;
    // Goes with SCORES by index: the text at a place shows the score at the same place, so both
    // need the same length and order.
    static constexpr const char* PARTS[] = {"Score/Text Base Score", "Score/Text Accuracy Bonus",
                                            "Score/Text Time Bonus", "Score/Text Hint Bonus"};
    static constexpr const char* TOTAL = "Score/Text Total Score";
    static constexpr const char* SCORES[] = {"baseScore", "accuracyBonusScore", "timeBonusScore", "hintBonusScore"};

    template <class T = int64_t>
    T Get(std::string_view path) const {
        return ReadValue<T>(result, path);
    }
    // Two full stars and 35 percent of the next give 235.
    int GetProgress() const {
        return 100 * Get<int>("stageInfo/completedStarCount") + Get<int>("stageInfo/ongoingStarPercentile");
    }

    Routine CountUp() {
        int64_t total = 0;
        for (size_t i = 0; i < std::size(PARTS); ++i) {
            co_await Seconds(0.4f);
            const int64_t part = Get(SCORES[i]);
            SetNumber(PARTS[i], part);
            GSManager::Play("Meta_HOG_Score_Addition");
            // Runs for a quarter of a second. With 1000 counted and a part of 400, halfway through
            // it shows 1200.
            for (float t = 0; t < 1; t += World::Current().clock.delta / 0.25f) {
                SetNumber(TOTAL, total + static_cast<int64_t>(static_cast<float>(part) * t));
                co_await NextFrame();
            }
            // Writes the exact sum, since the loop ends before it shows the full part, and float
            // arithmetic can round large scores.
            SetNumber(TOTAL, total += part);
        }
        const int before = Read<int>("progressBefore"), after = GetProgress();
        // Without progress there is nothing to fly or fill. Burst relies on this too, as it
        // divides by the number of newly filled stars.
        if (after > before) co_await FillStars(before, after);
        ShowResult();
    }

    // The score flies into them as stars; each that becomes full pays.
    Routine FillStars(int before, int after) {
        for (int i = 0; i < STARS; ++i) {
            GSManager::Play("Meta_HOG_Star_Addition");
            // Not awaited, so that the stars follow each other at 0.3 seconds instead of waiting
            // for the one before to land.
            FlyStar(before / 100);
            co_await Seconds(0.3f);
        }
        co_await Seconds(0.4f);
        int full = before / 100;
        for (float t = 0; t < 1;) {
            // Held at 1, so that the last frame shows exactly the final progress.
            t = std::min(t + World::Current().clock.delta / 1.5f, 1.0f);
            // From 150 to 320, halfway through, this is 150 + 85 = 235.
            const int progress = before + static_cast<int>(static_cast<float>(after - before) * t);
            ShowStars(progress);
            // Catches up on each star that was passed, even if one long frame fills several. From
            // 150 to 320, the second and the third star burst, and each is told that it is one of
            // 3 - 1 = 2.
            for (; full < progress / 100; ++full) Burst(full, after / 100 - before / 100);
            co_await NextFrame();
        }
        co_await Seconds(0.6f);
    }
    Routine FlyStar(int to) {
        const SceneObject& original = *Find("Flying Star").GetObject();
        // A copy flies, as several are in the air at once; it is destroyed on landing.
        const Ref star = &Clone(original, original.GetParent());
        star->SetActive(true);
        co_await AsyncActionUtils::ApplyMovement(this, star, Find(TOTAL).GetObject(), GetStar(to).GetObject(), 0.6f,
                                                 TweenUtils::VectorTweenCollectMove);
        Destroy(star);
    }
    void Burst(int star, int ofFull) const {
        GSManager::Play("Meta_HOG_Collect_Gem_Earned");
        // An equal share for each new star, in whole gems: 5 gems for 2 stars show 2 at each. The
        // rewards in ShowResult give the full amount.
        const int64_t gems = Get("earnGem") / ofFull;
        GetStar(star).Find("Icon").Get<Animator>()->SetTrigger("Full");
        GetStar(star).Find("Gems").SetActive(gems > 0);
        GetStar(star).Find("Gems").SetGlobalText("HIDDEN_OBJECTS_CHAPTER_REWARD_POPUP_GEM", gems);
    }
    Element GetStar(int star) const { return Find(fmt::format("Score/Stars/Star {}", star + 1)); }
    void Skip() {
        // Once the counting is over, ShowResult has already run; a second run would repeat its
        // animation and the coins.
        if (!counting.IsRunning()) return;
        counting.Stop();
        ShowResult();
    }

    // In hundredths of stars.
    void ShowStars(int progress) const {
        for (int star = 0; star < STARS; ++star) {
            // A progress of 235 gives 100, 100, 35, 0 and 0. Only the 35 gets a text; full and
            // empty stars speak for themselves.
            const int filled = std::clamp(progress - 100 * star, 0, 100);
            const Element gauge = GetStar(star);
            gauge.SetFloat(static_cast<float>(filled) / 100);
            gauge.Find("Icon").SetColor(filled == 100 ? Color() : Color{0, 0, 0, 0.45f});
            gauge.Find("Text").SetText(filled > 0 && filled < 100 ? fmt::format("{}%", filled) : "");
        }
    }

    // Sets everything anew rather than relying on how far the counting came, since Skip can break
    // it off at any point. The total is the one from the response, not the sum of the parts.
    void ShowResult() {
        for (size_t i = 0; i < std::size(PARTS); ++i) SetNumber(PARTS[i], Get(SCORES[i]));
        SetNumber(TOTAL, Get("totalScore"));
        Find("Score").Get<Animator>()->SetTrigger("Aside");
        ShowStars(GetProgress());
        SetActive("Tap Anywhere", false);
        SetActive("Result Base", true);
        SetActive("Result Base/Text New Record", Get<bool>("isHighScore"));
        SetText("Result Base/Text Rewards", DescribeSearchReward(Get("earnCredit"), Get("earnGem")));
        if (Get("earnCredit") > 0) CoinShower::Start(*Find("Result Base/Text Rewards").GetObject());
        SetGlobalText("Button Play/Text", "HIDDEN_OBJECTS_IN_GAME_CLEAR_PLAY_BUTTON", Read<int>("needFinderCount"));
        for (const char* const button : {"Button Back", "Button Play"}) SetActive(button, true);
        // The first cell is kept for the leader; the list fills the others from its beginning.
        // Cells without a rank are hidden.
        ShowRank(0, Get<Ref<Blackboard>>("leaderboard/firstRank"));
        const auto shown = Get<BlackboardList>("leaderboard/shownRankList");
        for (int i = 1; i < RANKS; ++i) ShowRank(i, ItemAt(shown, i - 1));
    }
    void ShowRank(int place, Blackboard* rank) {
        const Element cell = Find(fmt::format("Result Base/Ranks/Rank Cell {}", place + 1));
        cell.SetActive(rank);
        if (!rank) return;
        const auto userId = ReadValue<std::string>(rank, "userId");
        const int before = Get<int>("leaderboard/prevMyRank/rank"), now = Get<int>("leaderboard/nowMyRank/rank");
        // The player's own cell is known by its rank, not by the user id.
        const bool isMine = ReadValue<int>(rank, "rank") == now;
        cell.Find("Text Rank").SetText(std::to_string(ReadValue<int>(rank, "rank")));
        cell.Find("Profile").Get<ProfilePicture>()->Show(rank);
        cell.Find("Text Username").SetText(AsLetters(ReadValue<std::string>(rank, "userName")));
        cell.Find("Text Userscore").SetNumber(ReadValue<int64_t>(rank, "score"));
        cell.Find("My Rank Base").SetActive(isMine);
        // Going from 12 to 9 shows "+3". A fall, or a previous rank of 0, shows nothing.
        cell.Find("Text Rank Up").SetText(isMine && before > now ? fmt::format("+{}", before - now) : "");
        cell.OnClick(Act<>([this, userId] { OpenProfile(userId, sceneObject, "hidden_universe_clear"); }));
    }

    Ref<Blackboard> result;
    SoleRoutine counting;
};
DESCRIBE(HiddenObjectsInGameStageClearController, PopupView)

// A great one of a deal, before what it has paid in all.
class HogDealBigWinController : public PopupView {
    OBJECT(HogDealBigWinController)

    Ref<ZaruDovido::Slot::Celebration> celebration;

protected:
    void SetUp() override {
        // A press only reaches the celebration; the popup closes by itself when Show has ended.
        OnClick("Tap Anywhere", [this] { celebration->Press(); });
        Celebrate();
    }
    void OnBack() override { celebration->Press(); }

private:
    Routine Celebrate() {
        using enum ClientModels::HogDealJackpotType;
        const auto win = Read<ClientModels::HogDealJackpotType>("jackpotType");
        co_await celebration->Show(
            static_cast<int>(win) - static_cast<int>(BIG),
            StringTableUtils::GetGlobalText(fmt::format("POPUP_HOG_DEAL_TOTAL_RESULT_{}_WIN", Value(win).Text())),
            Read<int64_t>("totalPrize"));
        Close();
    }
};
DESCRIBE(HogDealBigWinController, PopupView, FIELDS(celebration))

// What a deal has paid. It is closed with whether the player goes on with the next one.
class HogDealGameClearController : public PopupView {
    OBJECT(HogDealGameClearController)

protected:
    void SetUp() override {
        const int remaining = Read<int>("remainingCount");
        SetNumber("Text Coin Rewards", Read<int64_t>("totalPrize"));
        // After the last deal, only collecting is left.
        SetActive("Text Remaining", remaining > 0);
        SetGlobalText("Text Remaining", "POPUP_HOG_DEAL_IN_GAME_CLEAR_REMAINING", remaining);
        SetActive("Button Next", remaining > 0);
        if (Read<int64_t>("totalPrize") > 0) CoinShower::Start(*Find("Text Coin Rewards").GetObject());
        OnClick("Button Next", [this] { CloseWith(true); });
        OnClick("Button Collect", [this] { CloseWith(false); });
    }
    // The same answer as collecting: the next deal isn't started.
    void OnBack() override { CloseWith(false); }
};
DESCRIBE(HogDealGameClearController, PopupView)

// The reward for all the stars of a chapter.
class HiddenObjectsPopupChapterRewardController : public PopupView {
    OBJECT(HiddenObjectsPopupChapterRewardController)

protected:
    void SetUp() override {
        SetGlobalText("Text Info", "HIDDEN_OBJECTS_POPUP_CHAPTER_REWARD_INFO", Read<int>("starCount"),
                      Read<int>("chapterNumber"));
        SetText("Text Reward", DescribeSearchReward(Read<int64_t>("coin"), Read<int64_t>("gem")));
        OnClick("Button Collect", &HiddenObjectsPopupChapterRewardController::OnBack);
    }
    void OnBack() override {
        // Started before Close, while the text that the coins come from still exists. Back takes
        // this way as well, so the coins are shown either way.
        CoinShower::Start(*Find("Text Reward").GetObject());
        Close();
    }
};
DESCRIBE(HiddenObjectsPopupChapterRewardController, PopupView)

}

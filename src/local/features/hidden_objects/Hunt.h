/*
 * Wraps the player's record of the search game in references and in questions about it. Building a
 * Hunt refills the finders by the time that has passed; a handler then asks what is open and what
 * it costs, and writes the running search with its price. That search ends by EndPlay, which keeps
 * the price, or by GiveBack, which returns it first. The methods are const, yet what they refer to
 * can be changed.
 */
#pragma once

#include "local/features/Doors.h"
#include "local/features/club/Clubs.h"
#include "wire/messages/Game.h"

// What the game of hidden objects keeps of the player: his finders and boosters, the stars of each picture, and the
// search that goes on.
namespace Korvane::Local {

constexpr int STAGES_OF_A_CHAPTER = 5, STARS_OF_A_STAGE = 5;

struct BoosterStock {
    HiddenUniverseBoosterType type;
    int32_t HiddenUniverseBooster::* count;
};
// A booster missing from this table would neither count as help in the score nor be given back,
// since both loops run over it.
constexpr BoosterStock BOOSTER_STOCKS[] = {
    {HiddenUniverseBoosterType::SPYGLASS, &HiddenUniverseBooster::spyglass},
    {HiddenUniverseBoosterType::SNIPER, &HiddenUniverseBooster::sniper},
    {HiddenUniverseBoosterType::BRUSH, &HiddenUniverseBooster::brush},
};

class Hunt {
public:
    explicit Hunt(Call& call) : call(call) {
        if (IsOn()) Refill();
    }

    bool IsOn() const { return rules["isOn"] == Json(true); }
    bool IsOpen() const { return IsOn() && Local::IsOpen(call, LockedFeatureType::HIDDEN_UNIVERSE); }
    bool HasBoosters() const { return call.player.me.level >= Whole(rules["boosterLevel"]); }
    int GetMost() const { return static_cast<int>(Whole(rules["finders"]["most"])); }
    HiddenUniverseBooster& Boosters() const {
        return call.player.Kept<HiddenUniverseBooster>("hiddenUniverse/boosters");
    }
    // In the search that goes on.
    HiddenUniverseBooster& UsedBoosters() const {
        return call.player.Kept<HiddenUniverseBooster>("hiddenUniverse/usedBoosters");
    }
    static int32_t* FindBooster(HiddenUniverseBooster& boosters, HiddenUniverseBoosterType type) {
        for (const BoosterStock& stock : BOOSTER_STOCKS)
            if (stock.type == type) return &(boosters.*stock.count);
        // A type without a stock gives null, so callers have to test for it.
        return nullptr;
    }

    const Json::List& GetChapters() const { return rules["chapters"].Items(); }
    // Hundredths of stars.
    int64_t& Progress(int chapter, int stage) const { return OfStage("progress", chapter, stage); }
    int64_t& Best(int chapter, int stage) const { return OfStage("best", chapter, stage); }
    int64_t& IsRewarded(int chapter) const { return Number(fmt::format("rewarded/{}", chapter)); }
    // Only full stars count: 230 hundredths are 2 stars, and DescribeStage reports the other 30 as
    // ongoing.
    int CountStars(int chapter, int stage) const { return static_cast<int>(Progress(chapter, stage) / 100); }
    int CountStars(int chapter) const {
        int stars = 0;
        for (int stage = 1; stage <= STAGES_OF_A_CHAPTER; ++stage) stars += CountStars(chapter, stage);
        return stars;
    }
    int GetCost(int chapter, int stage) const {
        // Each further chapter adds one finder to the price of a stage: a cost of 3 becomes 3 + 4
        // - 1 = 6 in chapter 4.
        return isAllOpen ? 0 : static_cast<int>(Whole(rules["costs"].Items().at(stage - 1))) + chapter - 1;
    }
    HiddenUniverseStageInfo DescribeStage(int chapter, int stage) const {
        return {.chapter = chapter,
                .stage = stage,
                .completedStarCount = CountStars(chapter, stage),
                .ongoingStarPercentile = static_cast<int>(Progress(chapter, stage) % 100),
                .needFinderCount = GetCost(chapter, stage)};
    }

    // Each stage opens with the stars of the one before, and a chapter with those of all stages before it.
    bool IsStageOpen(int chapter, int stage) const {
        return isAllOpen || stage == 1 || CountStars(chapter, stage - 1) >= Whole(terms["neededStarForStageUnlock"]);
    }
    bool IsChapterOpen(int chapter) const {
        if (isAllOpen || chapter == 1) return true;
        for (int stage = 1; stage <= STAGES_OF_A_CHAPTER; ++stage)
            if (!IsStageOpen(chapter - 1, stage)) return false;
        // Asks down to chapter 1, so one closed chapter closes those behind it. The level is
        // looked up by the chapter's number, which has to be within the list.
        return CountStars(chapter - 1) >= Whole(terms["neededStarForChapterUnlock"]) &&
               call.player.me.level >= Whole(GetChapters().at(chapter - 1)["unlockLevel"]) &&
               IsChapterOpen(chapter - 1);
    }
    // What the last picture that is open costs.
    int GetLastCost() const {
        // Both loops stop at the first closed step, and test the range before they ask for the
        // next.
        int chapter = 1, stage = 1;
        while (chapter < std::ssize(GetChapters()) && IsChapterOpen(chapter + 1)) ++chapter;
        while (stage < STAGES_OF_A_CHAPTER && IsStageOpen(chapter, stage + 1)) ++stage;
        return GetCost(chapter, stage);
    }

    // The search that goes on; one without a token is over.
    HiddenUniversePlayEnterResponse& Play() const {
        return call.player.Kept<HiddenUniversePlayEnterResponse>("hiddenUniverse/play");
    }
    void EndPlay() const {
        paid = 0;
        UsedBoosters() = {};
        Play() = {};
    }
    // What a search has cost that wasn't played to its end.
    void GiveBack() const {
        // Price and boosters are added back before EndPlay sets them to 0; a second call then adds
        // nothing.
        finders += paid;
        for (const BoosterStock& stock : BOOSTER_STOCKS) Boosters().*stock.count += UsedBoosters().*stock.count;
        EndPlay();
    }

    Call& call;
    const Json& rules = call.catalogue["hidden_objects"];
    const Json& terms = call.catalogue.GetAnswer("HiddenUniverseEnterResponse");
    // A copy, unlike the references below, so it holds for this Hunt even after BeginPlay clears
    // the document.
    const bool isAllOpen =
        call.player.Document("hiddenUniverse/allOpen") == Json(true);  // and free, for a tester's next search
    int64_t &finders = GetFinders(call), &paid = Number("paid"), &playedSince = Number("playedSince"),
            &promised = Number("promised"), &gifted = Number("gifted"), &askedAt = Past(call, Number("askedAt")),
            &adAt = Past(call, Number("adAt"));

private:
    int64_t& Number(const std::string& what) const { return call.player.Number("hiddenUniverse/" + what); }
    int64_t& OfStage(const char* what, int chapter, int stage) const {
        return Number(fmt::format("{}/{}/{}", what, chapter, stage));
    }
    // Time brings one after the other, as long as there is room.
    void Refill() const {
        int64_t& since = Past(call, Number("refilledAt"));
        // refilledAt is 0 until the first refill, which brings the opening stock instead of
        // counting time.
        if (since == 0) finders += Whole(rules["finders"]["first"]);
        const int64_t each = Whole(rules["finders"]["refillMinutes"]) * MINUTE;
        if (since != 0 && finders < GetMost()) {
            // With a finder every 10 minutes, 37 minutes gone and 3 of 10 in stock, 3 come. since
            // moves on by 30 minutes, so the other 7 count towards the next one.
            const int64_t come = std::min((call.now - since) / each, GetMost() - finders);
            finders += come;
            since += come * each;
        }
        // At a full stock the clock starts anew, so time spent full brings nothing later. Finders
        // above the most are left as they are.
        if (since == 0 || finders >= GetMost()) since = call.now;
    }
};

}

/*
 * Sells searches for finders and turns what is found into coins, gems and stars. Each handler
 * builds a Hunt on the player's stored numbers, which first credits the finders that time has
 * brought. BeginPlay takes the price, draws the objects and stores the search under a token;
 * UseBooster and EndPlay accept that token only, and EndPlay scores the log, raises the stars and
 * closes the search. Until then the price stays in paid, from which GiveBack can return it. Spins,
 * gifts, ads, rewards and purchases all add to the same stored counts.
 */
#include <algorithm>
#include <numeric>

#include "local/features/News.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "local/features/club/Clubs.h"
#include "local/features/metagames/Searches.h"
#include "local/features/shop/Purchases.h"
#include "local/features/social/Residents.h"
#include "wire/messages/Game.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"

// Chapters of five pictures, in which the player looks for objects against the clock. Finders pay for a search: spins,
// time and friends bring them. What he finds earns coins and fills the stars of its picture; these open the next one,
// and the next chapter. A search that never came to an end gives its finders back.
namespace Korvane::Local {

namespace {

constexpr int STAGES_OF_A_CHAPTER = 5, STARS_OF_A_STAGE = 5;

// Ties a booster type to the field that counts it, so that looking one up and drawing one at
// random need no case for each. A further booster needs its row in the table below.
struct BoosterStock {
    HiddenUniverseBoosterType type;
    int32_t HiddenUniverseBooster::*count;
};
constexpr BoosterStock BOOSTER_STOCKS[] = {
    {HiddenUniverseBoosterType::SPYGLASS, &HiddenUniverseBooster::spyglass},
    {HiddenUniverseBoosterType::SNIPER, &HiddenUniverseBooster::sniper},
    {HiddenUniverseBoosterType::BRUSH, &HiddenUniverseBooster::brush},
};

// Its number members are references into the player's data: const methods may change them, two
// hunts of the same call see each other's changes, and nothing has to be written back.
class Hunt {
public:
    explicit Hunt(Call& call) : call(call) {
        if (IsOn()) Refill();
    }

    bool IsOn() const { return rules["isOn"] == Json(true); }
    bool IsOpen() const {
        const Json& levels = call.catalogue.GetAnswer("LoginResponse")["values"]["featureUnlockLevel"];
        return IsOn() && call.player.me.level >=
                             Whole(levels[std::to_string(static_cast<int>(LockedFeatureType::HIDDEN_UNIVERSE))]);
    }
    bool HasBoosters() const { return call.player.me.level >= Whole(rules["boosterLevel"]); }
    int GetMost() const { return static_cast<int>(Whole(rules["finders"]["most"])); }
    HiddenUniverseBooster& Boosters() const {
        return call.player.Kept<HiddenUniverseBooster>("hiddenUniverse/boosters");
    }
    int32_t* FindBooster(HiddenUniverseBoosterType type) const {
        for (const BoosterStock& stock : BOOSTER_STOCKS)
            if (stock.type == type) return &(Boosters().*stock.count);
        return nullptr;
    }

    const Json::List& GetChapters() const { return rules["chapters"].Items(); }
    // Hundredths of stars.
    int64_t& Progress(int chapter, int stage) const { return OfStage("progress", chapter, stage); }
    int64_t& Best(int chapter, int stage) const { return OfStage("best", chapter, stage); }
    int64_t& IsRewarded(int chapter) const { return Number(fmt::format("rewarded/{}", chapter)); }
    // Whole stars only: a progress of 250 is 2 stars, and DescribeStage tells the other 50 as the
    // star under way.
    int CountStars(int chapter, int stage) const { return static_cast<int>(Progress(chapter, stage) / 100); }
    int CountStars(int chapter) const {
        int stars = 0;
        for (int stage = 1; stage <= STAGES_OF_A_CHAPTER; ++stage) stars += CountStars(chapter, stage);
        return stars;
    }
    int GetCost(int chapter, int stage) const {
        // Each chapter costs one finder more: a stage of 4 in the first chapter costs 6 in the
        // third.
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
        // The first stage counts as open in every chapter, so whoever wants to know if it can be
        // played has to ask IsChapterOpen as well.
        return isAllOpen || stage == 1 || CountStars(chapter, stage - 1) >= Whole(terms["neededStarForStageUnlock"]);
    }
    bool IsChapterOpen(int chapter) const {
        if (isAllOpen || chapter == 1) return true;
        // The sum of stars isn't enough: each stage of the chapter before must be open too, and so
        // on down to the first chapter by the recursion at the end.
        for (int stage = 1; stage <= STAGES_OF_A_CHAPTER; ++stage)
            if (!IsStageOpen(chapter - 1, stage)) return false;
        return CountStars(chapter - 1) >= Whole(terms["neededStarForChapterUnlock"]) &&
               call.player.me.level >= Whole(GetChapters().at(chapter - 1)["unlockLevel"]) &&
               IsChapterOpen(chapter - 1);
    }
    // What the last picture that is open costs.
    int GetLastCost() const {
        // No closed chapter lies between open ones, as IsChapterOpen asks for all before, so the
        // walk can stop at the first closed one.
        int chapter = 1, stage = 1;
        while (chapter < std::ssize(GetChapters()) && IsChapterOpen(chapter + 1)) ++chapter;
        while (stage < STAGES_OF_A_CHAPTER && IsStageOpen(chapter, stage + 1)) ++stage;
        return GetCost(chapter, stage);
    }

    // The search that goes on; one without a token is over.
    HiddenUniversePlayEnterResponse& Play() const {
        return call.player.Kept<HiddenUniversePlayEnterResponse>("hiddenUniverse/play");
    }
    void GiveBack() const {
        // The exchange empties paid, so a second call gives nothing. The amount may lift the
        // finders above the most, which is not looked at here.
        finders += std::exchange(paid, 0);
        Play() = {};
    }

    Call& call;
    const Json& rules = call.catalogue["hidden_objects"];
    const Json& terms = call.catalogue.GetAnswer("HiddenUniverseEnterResponse");
    const bool isAllOpen =
        call.player.Document("hiddenUniverse/allOpen") == Json(true);  // and free, for a tester's next search
    // promised are gifts that members still owe, gifted those that came during spins and that the
    // player hasn't been told of on entering.
    int64_t &finders = GetFinders(call), &paid = Number("paid"), &playedSince = Number("playedSince"),
            &boostersUsed = Number("boostersUsed"), &promised = Number("promised"), &gifted = Number("gifted"),
            &askedAt = Number("askedAt"), &adAt = Number("adAt");

private:
    int64_t& Number(const std::string& what) const { return call.player.Number("hiddenUniverse/" + what); }
    int64_t& OfStage(const char* what, int chapter, int stage) const {
        return Number(fmt::format("{}/{}/{}", what, chapter, stage));
    }
    // Time brings one after the other, as long as there is room.
    void Refill() const {
        int64_t& since = Number("refilledAt");
        // A since of 0 means that the player has no refill behind him yet; he starts with the
        // first finders and no time to count.
        if (since == 0) finders += Whole(rules["finders"]["first"]);
        const int64_t each = Whole(rules["finders"]["refillMinutes"]) * MINUTE;
        if (since != 0 && finders < GetMost()) {
            // Whole steps only, and since moves by just those: with 10 minutes for each and 25
            // passed, two come and the other 5 minutes count for the next.
            const int64_t come = std::min((call.now - since) / each, GetMost() - finders);
            finders += come;
            since += come * each;
        }
        // Time with a full store isn't saved up: the wait for the next one starts from the last
        // look at it while it was full.
        if (since == 0 || finders >= GetMost()) since = call.now;
    }
};

void DescribeChapters(const Hunt& hunt, HiddenUniverseEnterResponse& answer) {
    answer.hiddenUniverseSymbolList = Engine::List<std::string>::Empty();
    for (int chapter = 1; chapter <= std::ssize(hunt.GetChapters()); ++chapter) {
        const Json& rules = hunt.GetChapters()[chapter - 1];
        answer.hiddenUniverseSymbolList.push_back(rules["symbol"].Text());
        answer.chapterUnlockList.push_back({.chapter = chapter, .unlock = hunt.IsChapterOpen(chapter)});
        answer.chapterInfoList.push_back({.chapter = chapter,
                                          .unlockLevel = static_cast<int>(Whole(rules["unlockLevel"])),
                                          .isRewarded = hunt.IsRewarded(chapter) != 0,
                                          .completeRewardCoin = Whole(rules["coins"]),
                                          .completeRewardGem = Whole(rules["gems"])});
        for (int stage = 1; stage <= STAGES_OF_A_CHAPTER; ++stage) {
            // IsStageOpen alone would show the first stage of a closed chapter as open.
            const bool isOpen = hunt.IsChapterOpen(chapter) && hunt.IsStageOpen(chapter, stage);
            answer.stageUnlockList.push_back({.chapter = chapter, .stage = stage, .unlock = isOpen});
            answer.stageInfoList.push_back(hunt.DescribeStage(chapter, stage));
        }
    }
}

void EnterHunt(Call& call, const SimpleRequest&, HiddenUniverseEnterResponse& answer) {
    const Hunt hunt(call);
    if (!hunt.IsOpen()) throw Refusal{Error::HIDDEN_UNIVERSE_IS_NOT_ACTIVE_ERROR};
    hunt.GiveBack();
    // Only the promised gifts are added, for those in gifted came to the finders with their spins.
    // With 3 gifted and 2 promised the player gets 2 more and is told of 5.
    hunt.finders += hunt.promised;
    answer.giftedFinder = static_cast<int>(std::exchange(hunt.gifted, 0) + std::exchange(hunt.promised, 0));
    answer.finder = static_cast<int>(hunt.finders);
    answer.maxFinder = hunt.GetMost();
    answer.lastFinderRequestTimestamp = hunt.askedAt;
    answer.lastVideoAdsClaimTimestamp = hunt.adAt;
    answer.hiddenUniverseBoosterActive = hunt.HasBoosters();
    answer.booster = hunt.Boosters();
    DescribeChapters(hunt, answer);
}

// Which objects are wanted is drawn for each search. The others stand in the picture too.
void BeginPlay(Call& call, const HiddenUniversePlayEnterRequest& request, HiddenUniversePlayEnterResponse& answer) {
    const Hunt hunt(call);
    const int chapter = request.chapter, stage = request.stage;
    if (chapter < 1 || chapter > std::ssize(hunt.GetChapters()) || !hunt.IsOpen() || !hunt.IsChapterOpen(chapter))
        throw Refusal{Error::HIDDEN_UNIVERSE_CHAPTER_NOT_UNLOCK_ERROR};
    if (stage < 1 || stage > STAGES_OF_A_CHAPTER || !hunt.IsStageOpen(chapter, stage))
        throw Refusal{Error::HIDDEN_UNIVERSE_STAGE_NOT_UNLOCK_ERROR};
    // Before the price is looked at, so that the finders of a search left open can pay for this
    // one.
    hunt.GiveBack();
    const int cost = hunt.GetCost(chapter, stage);
    if (hunt.finders < cost) throw Refusal{Error::NOT_ENOUGH_FINDER_ERROR};

    const Json::List& names = hunt.GetChapters()[chapter - 1]["stages"].Items()[stage - 1].Items();
    std::vector<int> indices(names.size());
    // Indices count from 1. After the shuffle the first ones are wanted: of 12 objects with 8
    // wanted, 8 are to be found and 4 are told as wrong.
    std::iota(indices.begin(), indices.end(), 1);
    std::ranges::shuffle(indices, call.chance);
    const size_t wanted = Whole(hunt.rules["wanted"]);
    for (size_t i = 0; i < indices.size(); ++i) {
        const int index = indices[i];
        if (i < wanted)
            answer.objectToFindList.push_back({.chapter = chapter,
                                               .stage = stage,
                                               .index = index,
                                               .score = Whole(hunt.rules["scores"]["find"]),
                                               .name = names[index - 1].Text()});
        else answer.wrongObjectIndexList.push_back(index);
    }
    answer.totalObjectCount = static_cast<int>(indices.size());
    answer.token = fmt::format("{:016x}", call.chance());
    // Kept when it is complete with its token: EndPlay takes objects, time limit and combos from
    // here and not from the request.
    hunt.Play() = answer;
    hunt.finders -= hunt.paid = cost;
    hunt.playedSince = call.now;
    hunt.boostersUsed = 0;
    // Used up by this search. hunt has read it before, so the price above was still free.
    call.player.Document("hiddenUniverse/allOpen") = {};
}

// The residents have searched the same picture.
std::vector<HiddenUniverseRank> RankHunters(const Hunt& hunt, int chapter, int stage, int64_t ownScore) {
    const Call& call = hunt.call;
    std::vector<HiddenUniverseRank> ranks;
    for (const UserProfile& person : GetEveryone(call)) {
        // The hash gives a resident the same skill, 0 to 99, for a picture at each call while the
        // program runs. So the two rankings that DescribeHunters makes differ by the player's
        // score alone. The score is then 30 to 129 hundredths of that in the rules.
        const size_t skill = std::hash<std::string>()(fmt::format("{}/{}/{}", person.userId, chapter, stage)) % 100;
        ranks.push_back(
            {.userId = person.userId,
             .userName = person.name,
             .profileUrl = person.profileUrl,
             .score = Hundredths(Whole(hunt.rules["scores"]["residents"]), 30 + static_cast<int64_t>(skill)),
             .tier = person.tier});
    }
    const UserInfoMe& me = call.player.me;
    if (ownScore > 0)
        ranks.push_back({.userId = me.userId,
                         .userName = me.name,
                         .profileUrl = me.profileUrl,
                         .score = ownScore,
                         .tier = me.tier});
    // Stable, so at equal scores the residents, who were added first, stay ahead of the player.
    std::ranges::stable_sort(ranks, std::greater(), &HiddenUniverseRank::score);
    for (size_t i = 0; i < ranks.size(); ++i) ranks[i].rank = static_cast<int>(i) + 1;
    return ranks;
}

HiddenUniverseLeaderboard DescribeHunters(const Hunt& hunt, int chapter, int stage, int64_t bestBefore) {
    constexpr size_t SHOWN = 6;
    const std::string& ownId = hunt.call.player.me.userId;
    const auto own = [&](const std::vector<HiddenUniverseRank>& ranks) {
        const auto found = std::ranges::find(ranks, ownId, &HiddenUniverseRank::userId);
        return found == ranks.end() ? HiddenUniverseRank() : *found;
    };
    // Best has been raised by EndPlay already; bestBefore is what it was. The list must not be
    // empty, as its front and its size less one are used: there has to be a resident, or a score
    // of the player.
    const auto ranks = RankHunters(hunt, chapter, stage, hunt.Best(chapter, stage));
    HiddenUniverseLeaderboard board{.prevMyRank = own(RankHunters(hunt, chapter, stage, bestBefore)),
                                    .nowMyRank = own(ranks),
                                    .firstRank = ranks.front()};
    const size_t mine = std::max(board.nowMyRank->rank, 1) - 1;
    // Up to six around the player, without the first, who has his own field. At rank 10 of 50,
    // mine is 9, last is 12 and the places 7 to 12 are shown, which are ranks 8 to 13. At rank 1
    // they are ranks 2 to 7; with four people just 2 to 4.
    const size_t last = std::min(std::max(mine + SHOWN / 2, SHOWN), ranks.size() - 1);
    for (size_t i = std::max<size_t>(last + 1, SHOWN + 1) - SHOWN; i <= last; ++i)
        board.shownRankList.push_back(ranks[i]);
    return board;
}

// Only what the client has to tell is taken from its log: when the player has found what, and his wrong taps.
void EndPlay(Call& call, const HiddenUniversePlayClearRequest& request, HiddenUniversePlayClearResponse& answer) {
    const Hunt hunt(call);
    const HiddenUniversePlayEnterResponse play = hunt.Play();
    // The empty token is tested too, or a request without one would match a search that is over.
    if (play.token.empty() || request.token != play.token)
        throw Refusal{Error::INVALID_HIDDEN_UNIVERSE_PLAY_TOKEN_ERROR};
    const int chapter = play.objectToFindList[0].chapter, stage = play.objectToFindList[0].stage;
    std::set<int> wanted;
    for (const ObjectInfo& object : play.objectToFindList) wanted.insert(object.index);
    const int64_t passed = call.now - hunt.playedSince;
    const auto finds = BelieveFinds<HiddenUniverseFindContent>(request.playLog, wanted, play.comboDuration, passed);
    const auto count = [&](HiddenUniversePlayTypes type) {
        return std::ranges::count(request.playLog, type, &HiddenUniversePlayLog::type);
    };
    const int64_t wrong = count(HiddenUniversePlayTypes::WRONG);
    const int64_t helped = count(HiddenUniversePlayTypes::HINT) + hunt.boostersUsed;
    const bool isCleared = finds.size() == wanted.size();

    const Json& scores = hunt.rules["scores"];
    for (const auto& [index, combo] : finds) {
        // A longer combo than the list knows keeps the last multiplier: with three of them, a
        // combo of 5 takes the third.
        const int last = static_cast<int>(play.comboMultiplierList.size()) - 1;
        answer.baseScore += Whole(scores["find"]) * play.comboMultiplierList[std::min(combo, last)];
    }
    const auto found = static_cast<int64_t>(finds.size()), asked = static_cast<int64_t>(wanted.size());
    // The share found times the share of right taps: with 1000 points, 8 of 10 found and 2 wrong
    // taps it is 1000 * 64 / (10 * 10) = 640. Without a find the divisor could be 0.
    if (found > 0) answer.accuracyBonusScore = Whole(scores["accuracy"]) * found * found / (asked * (found + wrong));
    if (isCleared) {
        const int64_t end = std::ranges::max(request.playLog, {}, &HiddenUniversePlayLog::time).time;
        // Whole seconds are paid: a limit of 120000 and an end at 74500 leave 45. A last entry
        // after the limit gives 0.
        answer.timeBonusScore =
            Whole(scores["second"]) * (std::clamp<int64_t>(play.timeLimit - end, 0, play.timeLimit) / 1000);
        answer.hintBonusScore = std::max<int64_t>(Whole(scores["unhelped"]) - helped * Whole(scores["help"]), 0);
    }
    answer.totalScore = answer.baseScore + answer.accuracyBonusScore + answer.timeBonusScore + answer.hintBonusScore;
    answer.isPerfect = isCleared && wrong == 0 && helped == 0;

    int64_t& progress = hunt.Progress(chapter, stage);
    // Taken before the progress changes, because CountStars reads the same number.
    const int starsBefore = hunt.CountStars(chapter, stage);
    // With 2000 points for a star, 5000 points add 250 hundredths. At 300 before, that is cut to
    // 500, the five stars of a stage.
    progress = std::min<int64_t>(progress + answer.totalScore * 100 / Whole(scores["star"]), STARS_OF_A_STAGE * 100);
    // Gems come for whole stars newly reached: from 280 to 330 is one.
    answer.earnGem = Whole(hunt.rules["gemsPerStar"]) * (hunt.CountStars(chapter, stage) - starsBefore);
    answer.earnCredit = Hundredths(answer.totalScore, Whole(hunt.rules["coinsPer100Points"]));
    Earn(call, answer.earnCredit);
    EarnGems(call, answer.earnGem);
    answer.stageInfo = hunt.DescribeStage(chapter, stage);

    int64_t& best = hunt.Best(chapter, stage);
    // best is a reference, so the old value is copied for the ranking before it is raised.
    const int64_t bestBefore = best;
    answer.isHighScore = answer.totalScore > best;
    best = std::max(best, answer.totalScore);
    answer.leaderboard = DescribeHunters(hunt, chapter, stage, bestBefore);

    // The price is spent now, and without the token the same search can't be paid twice.
    hunt.paid = 0;
    hunt.Play() = {};
    answer.finder = static_cast<int>(hunt.finders);
    answer.maxFinder = hunt.GetMost();
}

// Who leaves before his first tap hasn't played.
void LeavePlay(Call& call, const HiddenUniversePlayLeaveRequest& request, HiddenUniversePlayLeaveResponse& answer) {
    const Hunt hunt(call);
    // With an entry in the log the price is gone. GiveBack then returns nothing but still closes
    // the search.
    if (!request.playLog.empty()) hunt.paid = 0;
    hunt.GiveBack();
    answer.finder = static_cast<int>(hunt.finders);
    answer.maxFinder = hunt.GetMost();
}

void UseBooster(Call& call, const HiddenUniverseUseBoosterRequest& request, HiddenUniverseUseBoosterResponse& answer) {
    const Hunt hunt(call);
    if (hunt.Play().token.empty() || request.token != hunt.Play().token)
        throw Refusal{Error::INVALID_HIDDEN_UNIVERSE_PLAY_TOKEN_ERROR};
    int32_t* const count = hunt.FindBooster(request.boosterType);
    if (!count || *count < 1) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    --*count;
    // Lowers the hint bonus and rules out a perfect end in EndPlay.
    ++hunt.boostersUsed;
    answer.booster = hunt.Boosters();
}

// The members' gifts come one by one while the player spins, and the rest when he looks for them.
void AskForFinders(Call& call, const HiddenUniverseRequestFinderRequest&, HiddenUniverseRequestFinderResponse& answer) {
    const Hunt hunt(call);
    const ClubRecord& club = NeedMyClub(call);
    const int64_t pause = Whole(hunt.terms["finderRequestCooltime"]);
    if (call.now < hunt.askedAt + pause) throw Refusal{Error::COOLTIME_NOT_YET_ERROR};
    if (hunt.finders >= hunt.GetMost()) throw Refusal{Error::HIDDEN_UNIVERSE_ALREADY_MAX_FINDER_ERROR};
    const UserInfoMe& me = call.player.me;
    const int members = static_cast<int>(club.clubMemberList.size()) - 1;
    const int capacity = static_cast<int>(Whole(hunt.rules["finders"]["gifts"]));
    // The player himself gives nothing, hence the one less above. A club of 4 with room for 5
    // gifts promises 3, and the feed shows a requirement of 2.
    hunt.promised = std::min(capacity, members);
    PostToClub(call, club, ClubFeedType::HIDDEN_UNIVERSE_FINDER_REQUEST,
               ClubFeedHiddenUniverseFinderRequest{.name = me.name,
                                                   .userId = me.userId,
                                                   .profileUrl = me.profileUrl,
                                                   .capacity = capacity,
                                                   .requirement = capacity - static_cast<int>(hunt.promised),
                                                   .tier = me.tier});
    answer.lastFinderRequestTimestamp = hunt.askedAt = call.now;
    answer.hiddenUniverseFinderRequestCooltime = pause;
}

// Turns one promise into a gift from a club member other than the player. It returns the number of
// finders but leaves adding them to BringFinders; without a promise, a club or another member it
// is 0.
int ReceiveGift(Call& call, const Hunt& hunt) {
    const ClubRecord* const club = FindMyClub(call);
    if (hunt.promised == 0 || !club) return 0;
    for (const ClubMemberListInfo& member : club->clubMemberList) {
        if (member.userId == call.player.me.userId) continue;
        --hunt.promised;
        ++hunt.gifted;
        Announce(call, PollType::HIDDEN_UNIVERSE_FINDER_GIFT,
                 PollDataHiddenUniverseFinderGift{.name = member.name,
                                                  .tier = member.tier,
                                                  .clubSymbol = club->clubInfo->symbol,
                                                  .userId = member.userId});
        return 1;
    }
    return 0;
}

// Higher bets bring more finders at once.
void BringFinders(Call& call, SlotSpinResponseV3& spin) {
    const Hunt hunt(call);
    if (!hunt.IsOpen() || call.turn.bet <= 0) return;
    const auto comes = [&](const char* oneIn) {
        return call.chance() % static_cast<uint64_t>(Whole(hunt.rules[oneIn])) == 0;
    };
    // One finder for each bet in the rules that this one reaches: with 100, 500 and 1000 there, a
    // bet of 600 brings 2.
    const int reached = static_cast<int>(std::ranges::count_if(
        hunt.rules["bets"].Items(), [&](const Json& bet) { return call.turn.bet >= Whole(bet); }));
    if (reached == 0) return;
    // Without luck or without room, one spin in four tries for a promised gift instead, which also
    // comes to a full store.
    if (hunt.finders < hunt.GetMost() && comes("oneIn")) spin.earnFinder = reached;
    else if (call.chance() % 4 == 0) spin.earnFinder = ReceiveGift(call, hunt);
    hunt.finders += spin.earnFinder;
    // A spin brings finders or a booster, not both.
    if (spin.earnFinder > 0 || !hunt.HasBoosters() || !comes("boosterOneIn")) return;
    const BoosterStock& stock = BOOSTER_STOCKS[call.chance() % std::size(BOOSTER_STOCKS)];
    ++(hunt.Boosters().*stock.count);
    Made(spin.earnHiddenUniverseBooster).*stock.count = 1;
}

void ClaimHuntAd(Call& call, const HiddenUniverseVideoAdsClaimRequest&, HiddenUniverseVideoAdsClaimResponse& answer) {
    const Hunt hunt(call);
    const int64_t pause = Whole(hunt.terms["videoAdsCooltime"]), reward = Whole(hunt.terms["videoAdsFinderCount"]);
    if (reward == 0 || call.now < hunt.adAt + pause) throw Refusal{Error::COOLTIME_NOT_YET_ERROR};
    answer.finder = static_cast<int>(hunt.finders += reward);
    answer.lastVideoAdsClaimTimestamp = hunt.adAt = call.now;
    answer.hiddenUniverseVideoAdsCooltime = pause;
}

void RewardChapter(Call& call, const HiddenUniverseClaimChapterRewardRequest& request,
                   HiddenUniverseClaimChapterRewardResponse& answer) {
    const Hunt hunt(call);
    const int chapter = request.chapter;
    // The chapter must be in range before its stars are counted. All 5 * 5 = 25 stars are needed.
    if (chapter < 1 || chapter > std::ssize(hunt.GetChapters()) ||
        hunt.CountStars(chapter) < STAGES_OF_A_CHAPTER * STARS_OF_A_STAGE)
        throw Refusal{Error::HIDDEN_UNIVERSE_CHAPTER_NOT_MASTERED_ERROR};
    // Marks and tests in one step; a second claim finds the 1 and is refused before anything is
    // paid.
    if (std::exchange(hunt.IsRewarded(chapter), 1) != 0)
        throw Refusal{Error::HIDDEN_UNIVERSE_CHAPTER_ALREADY_REWARDED_ERROR};
    const Json& rules = hunt.GetChapters()[chapter - 1];
    Earn(call, answer.earnCredit = Whole(rules["coins"]));
    EarnGems(call, answer.earnGem = Whole(rules["gems"]));
    answer.rewardedChapterInfoList.push_back({.chapter = chapter, .isRewarded = true});
}

// Shared by rewards and purchases, whose results have the same fields. The most isn't applied
// here, so a pack can go beyond it.
template <class Result>
Result AddFinders(Call& call, int finders) {
    const Hunt hunt(call);
    hunt.finders += finders;
    return {.earnFinder = finders, .totalFinder = static_cast<int>(hunt.finders)};
}
template <class Result>
Result AddBoosters(Call& call, HiddenUniverseBoosterType type, int added) {
    const Hunt hunt(call);
    int32_t* const count = hunt.FindBooster(type);
    if (count) *count += added;
    return {.boosterType = type, .addedCount = added, .totalCount = count ? *count : 0, .booster = hunt.Boosters()};
}
RewardResultHiddenUniverseFinder GiveFinders(Call& call, const RewardInfoValueHiddenUniverseFinder& promise) {
    return AddFinders<RewardResultHiddenUniverseFinder>(call, promise.finder);
}
RewardResultHiddenUniverseBooster GiveBoosters(Call& call, const RewardInfoValueHiddenUniverseBooster& promise) {
    return AddBoosters<RewardResultHiddenUniverseBooster>(call, promise.boosterType, promise.count);
}
ItemResultHiddenUniverseFinder SellFinders(Call& call, Purchase&, const ItemDetailInfoHiddenUniverseFinder& pack) {
    return AddFinders<ItemResultHiddenUniverseFinder>(call, pack.finder);
}
ItemResultHiddenUniverseBooster SellBoosters(Call& call, Purchase&, const ItemDetailInfoHiddenUniverseBooster& pack) {
    return AddBoosters<ItemResultHiddenUniverseBooster>(call, pack.boosterType, pack.count);
}

void TellHuntInLobby(Call& call, LobbyResponseV8& lobby) {
    const Hunt hunt(call);
    if (!hunt.IsOn()) return;
    // Before the counts are told. GiveFinders works with a hunt of its own, but finders here is a
    // reference to the same number and so has the new value.
    for (const RewardType type : {RewardType::HIDDEN_UNIVERSE_FINDER, RewardType::HIDDEN_UNIVERSE_BOOSTER})
        for (const RewardInfo& kept : TakeKeptRewards(call, type)) Grant(call, kept);
    lobby.hiddenUniverseInfo = HiddenUniverseInfo{.active = true,
                                                  .activeForUser = hunt.IsOpen(),
                                                  .maxFinder = hunt.GetMost(),
                                                  .finder = static_cast<int>(hunt.finders),
                                                  .requiredFinderForLastStage = hunt.GetLastCost()};
}

void TellHuntInRoom(Call& call, RoomEnterResponseV4& room) {
    const Hunt hunt(call);
    if (!hunt.IsOpen()) return;
    auto& bets = Made(room.metaEligibleBetThreshold).hiddenUniverseBetList = Engine::List<int64_t>::Empty();
    for (const Json& bet : hunt.rules["bets"].Items()) bets.push_back(Whole(bet));
}

void ReturnLostFinders(Call& call, LoginResponse&) { Hunt(call).GiveBack(); }

const RewardKinds HUNT_REWARDS{{RewardType::HIDDEN_UNIVERSE_FINDER, GiveFinders},
                               {RewardType::HIDDEN_UNIVERSE_BOOSTER, GiveBoosters}};
const ItemKinds HUNT_ITEMS{{ItemType::HIDDEN_UNIVERSE_FINDER, SellFinders},
                           {ItemType::HIDDEN_UNIVERSE_BOOSTER, SellBoosters}};
const Feature HIDDEN_OBJECTS{
    {"/v0/hidden_universe/enter", EnterHunt},
    {"/v0/hidden_universe/play/enter", BeginPlay},
    {"/v0/hidden_universe/play/clear", EndPlay},
    {"/v0/hidden_universe/play/leave", LeavePlay},
    {"/v0/hidden_universe/use_booster", UseBooster},
    {"/v0/hidden_universe/request_finder", AskForFinders},
    {"/v0/hidden_universe/video_acls/claim", ClaimHuntAd},
    {"/v0/hidden_universe/claim_chapter_reward", RewardChapter},
    {TellHuntInLobby},
    {TellHuntInRoom},
    {BringFinders},
    {ReturnLostFinders},
};

}

}

/*
 * Runs a timed search for objects and adds its state to the lobby, room and login answers. Each
 * handler builds a Hunt, whose members refer to the player's kept numbers, so a write through it
 * changes his record. BeginPlay takes the price and keeps its own answer as the running search.
 * EndPlay holds the token against that answer, lets ScoreSearch judge the log, clears the search,
 * and then RewardSearch pays and DescribeHunters ranks. A search that is still kept is settled
 * when the player enters the game, begins another search or logs in.
 */
#include <algorithm>
#include <numeric>

#include "local/features/Levels.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "local/features/hidden_objects/Hunt.h"
#include "local/features/hidden_objects/Searches.h"
#include "local/features/social/Residents.h"
#include "wire/messages/Event.h"
#include "wire/messages/Game.h"
#include "wire/messages/Lobby.h"

// Chapters of five pictures, in which the player looks for objects against the clock. Finders pay for a search. What he
// finds earns coins and fills the stars of its picture; these open the next one, and the next chapter. A search that
// never came to an end gives its finders back.
namespace Korvane::Local {

namespace {

void DescribeChapters(const Hunt& hunt, HiddenUniverseEnterResponse& answer) {
    answer.hiddenUniverseSymbolList = Engine::List<std::string>::Empty();
    for (int chapter = 1; chapter <= std::ssize(hunt.GetChapters()); ++chapter) {
        const Json& rules = hunt.GetChapters()[chapter - 1];
        answer.hiddenUniverseSymbolList.push_back(rules["symbol"].Text());
        answer.chapterUnlockList.push_back({.chapter = chapter, .unlock = hunt.IsChapterOpen(chapter)});
        answer.chapterInfoList.push_back({.chapter = chapter,
                                          .unlockLevel = static_cast<int>(Whole(rules["unlockLevel"])),
                                          .isRewarded = hunt.IsRewarded(chapter) != 0,
                                          .completeRewardCoin = AtStakes(hunt.call, Whole(rules["coins"])),
                                          .completeRewardGem = Whole(rules["gems"])});
        for (int stage = 1; stage <= STAGES_OF_A_CHAPTER; ++stage) {
            // IsStageOpen looks at the stars within the chapter alone and passes stage 1 unasked,
            // so the chapter has to be asked as well.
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
    // What was promised is paid in here, and has to be added before the next line sets it to zero.
    // gifted is only reported; zeroing both keeps the same gift from being shown at the next
    // entry.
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
    // Comes before the price is checked, so what an unfinished search had cost can pay for this
    // one. It also empties the used boosters, which a new search has to begin without.
    hunt.GiveBack();
    const int cost = hunt.GetCost(chapter, stage);
    if (hunt.finders < cost) throw Refusal{Error::NOT_ENOUGH_FINDER_ERROR};

    const Json::List& names = hunt.GetChapters()[chapter - 1]["stages"].Items()[stage - 1].Items();
    // Objects are numbered from 1 in the order of the catalogue, hence names[index - 1] below.
    // After the shuffle the first ones are wanted: of 12 names with wanted at 8, eight are to be
    // found and four are wrong. With fewer names than wanted, all are to be found.
    std::vector<int> indices(names.size());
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
    hunt.Play() = answer;
    // Read from the right: the cost is noted in paid, then taken from the finders. GiveBack
    // returns what is noted there.
    hunt.finders -= hunt.paid = cost;
    hunt.playedSince = call.now;
    // The flag serves one search. hunt.isAllOpen was copied when hunt was built, so clearing the
    // document doesn't touch the price above.
    call.player.Document("hiddenUniverse/allOpen") = {};
}

// The residents have searched the same picture.
std::vector<HiddenUniverseRank> RankHunters(const Hunt& hunt, int chapter, int stage, int64_t ownScore) {
    const Call& call = hunt.call;
    std::vector<HiddenUniverseRank> ranks;
    for (const UserProfile& person : GetEveryone(call)) {
        // skill hangs on person, chapter and stage alone, so both rankings in DescribeHunters give
        // a resident the same score and differ only by the player's own. It goes from 0 to 99,
        // which makes the factor below 30 to 129.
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
    // The player was added last and the sort is stable, so at equal scores he stands behind the
    // residents.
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
    const auto ranks = RankHunters(hunt, chapter, stage, hunt.Best(chapter, stage));
    HiddenUniverseLeaderboard board{.prevMyRank = own(RankHunters(hunt, chapter, stage, bestBefore)),
                                    .nowMyRank = own(ranks),
                                    .firstRank = ranks.front()};
    const size_t mine = std::max(board.nowMyRank->rank, 1) - 1;
    // Places are left out only to reach his own.
    const size_t last = std::min(mine > SHOWN ? mine + SHOWN / 2 : SHOWN, ranks.size() - 1);
    // Six rows at most, without the first place, which goes out as firstRank. With 20 ranks and
    // the player at index 10, last is 13 and the rows are 8 to 13. At index 4, last is 6 and the
    // rows are 1 to 6.
    for (size_t i = std::max<size_t>(last + 1, SHOWN + 1) - SHOWN; i <= last; ++i)
        board.shownRankList.push_back(ranks[i]);
    return board;
}

// Only what the client has to tell is taken from its log: when the player has found what, and his wrong taps.
void ScoreSearch(const Hunt& hunt, const HiddenUniversePlayEnterResponse& play,
                 const MessageList<HiddenUniversePlayLog>& log, HiddenUniversePlayClearResponse& answer) {
    std::set<int> wanted;
    for (const ObjectInfo& object : play.objectToFindList) wanted.insert(object.index);
    const auto finds =
        BelieveFinds<HiddenUniverseFindContent>(log, wanted, play.comboDuration, hunt.call.now - hunt.playedSince);
    const auto count = [&](HiddenUniversePlayTypes type) {
        return std::ranges::count(log, type, &HiddenUniversePlayLog::type);
    };
    const int64_t wrong = count(HiddenUniversePlayTypes::WRONG);
    // Hints are counted from the log, but boosters from the player's record of this search, so the
    // scoring has to run before hunt.EndPlay empties it.
    int64_t helped = count(HiddenUniversePlayTypes::HINT);
    for (const BoosterStock& stock : BOOSTER_STOCKS) helped += hunt.UsedBoosters().*stock.count;
    const bool isCleared = finds.size() == wanted.size();

    const Json& scores = hunt.rules["scores"];
    for (const auto& [index, combo] : finds) {
        // combo picks the multiplier by its place from 0, and last is the highest place it may
        // reach. With maxCombo 5 and three multipliers last is 2, so a combo of 4 takes the third.
        const int last = std::clamp(play.maxCombo, 1, static_cast<int>(play.comboMultiplierList.size())) - 1;
        answer.baseScore += Whole(scores["find"]) * play.comboMultiplierList[std::min(combo, last)];
    }
    const auto found = static_cast<int64_t>(finds.size()), asked = static_cast<int64_t>(wanted.size());
    // The share of wanted objects found times the share of right taps, divided only at the end to
    // lose little in whole numbers. With accuracy at 1000, 8 of 10 found and 2 wrong taps: 1000 *
    // 64 / 100 = 640. Without a find or a wrong tap the divisor would be 0, hence the test.
    if (found > 0) answer.accuracyBonusScore = Whole(scores["accuracy"]) * found * found / (asked * (found + wrong));
    if (isCleared) {
        // The latest time in the log ends the search, and only full seconds left are paid. A limit
        // of 120000 and an end at 75500 leave 44500, which counts as 44. An end past the limit
        // gives 0.
        const int64_t end = std::ranges::max(log, {}, &HiddenUniversePlayLog::time).time;
        answer.timeBonusScore =
            Whole(scores["second"]) * (std::clamp<int64_t>(play.timeLimit - end, 0, play.timeLimit) / 1000);
        answer.hintBonusScore = std::max<int64_t>(Whole(scores["unhelped"]) - helped * Whole(scores["help"]), 0);
    }
    answer.totalScore = answer.baseScore + answer.accuracyBonusScore + answer.timeBonusScore + answer.hintBonusScore;
    answer.isPerfect = isCleared && wrong == 0 && helped == 0;
}

// By its score it fills the picture's stars, and pays.
void RewardSearch(const Hunt& hunt, int chapter, int stage, HiddenUniversePlayClearResponse& answer) {
    int64_t& progress = hunt.Progress(chapter, stage);
    const int starsBefore = hunt.CountStars(chapter, stage);
    // Progress is in hundredths of a star and stops at 500. With star at 2000 a score of 3000 adds
    // 150, so 80 becomes 230: from no star to two, which pays the gems of two. A full picture
    // still pays coins, but no more gems.
    progress = std::min<int64_t>(progress + answer.totalScore * 100 / Whole(hunt.rules["scores"]["star"]),
                                 STARS_OF_A_STAGE * 100);
    answer.earnGem = Whole(hunt.rules["gemsPerStar"]) * (hunt.CountStars(chapter, stage) - starsBefore);
    answer.earnCredit = Hundredths(answer.totalScore, AtStakes(hunt.call, Whole(hunt.rules["coinsPer100Points"])));
    Earn(hunt.call, answer.earnCredit);
    EarnGems(hunt.call, answer.earnGem);
    answer.stageInfo = hunt.DescribeStage(chapter, stage);
}

void EndPlay(Call& call, const HiddenUniversePlayClearRequest& request, HiddenUniversePlayClearResponse& answer) {
    const Hunt hunt(call);
    const HiddenUniversePlayEnterResponse play = hunt.Play();
    // A search that is over has no token, so clearing the same search a second time is refused and
    // pays nothing.
    if (play.token.empty() || request.token != play.token)
        throw Refusal{Error::INVALID_HIDDEN_UNIVERSE_PLAY_TOKEN_ERROR};
    const int chapter = play.objectToFindList[0].chapter, stage = play.objectToFindList[0].stage;
    ScoreSearch(hunt, play, request.playLog, answer);
    // Stands after the scoring, which needs the used boosters. It sets paid to 0, so the price of
    // a played search doesn't come back.
    hunt.EndPlay();
    RewardSearch(hunt, chapter, stage, answer);

    int64_t& best = hunt.Best(chapter, stage);
    // best refers to the kept number, so the old value is set aside before it is raised;
    // DescribeHunters ranks the player by both.
    const int64_t bestBefore = best;
    answer.isHighScore = answer.totalScore > best;
    best = std::max(best, answer.totalScore);
    answer.leaderboard = DescribeHunters(hunt, chapter, stage, bestBefore);
    answer.finder = static_cast<int>(hunt.finders);
    answer.maxFinder = hunt.GetMost();
}

// Who leaves before his first tap hasn't played. He may have begun another search by then, which goes on.
void LeavePlay(Call& call, const HiddenUniversePlayLeaveRequest& request, HiddenUniversePlayLeaveResponse& answer) {
    const Hunt hunt(call);
    const auto& wanted = hunt.Play().objectToFindList;
    // Worked out first, as wanted refers to the kept search, which both branches below empty. A
    // request for another picture leaves the running search alone.
    const bool isIt = !wanted.empty() && wanted[0].chapter == request.chapter && wanted[0].stage == request.stage;
    if (isIt && request.playLog.empty()) hunt.GiveBack();
    else if (isIt) hunt.EndPlay();
    answer.finder = static_cast<int>(hunt.finders);
    answer.maxFinder = hunt.GetMost();
}

void RewardChapter(Call& call, const HiddenUniverseClaimChapterRewardRequest& request,
                   HiddenUniverseClaimChapterRewardResponse& answer) {
    const Hunt hunt(call);
    const int chapter = request.chapter;
    if (chapter < 1 || chapter > std::ssize(hunt.GetChapters()) ||
        hunt.CountStars(chapter) < STAGES_OF_A_CHAPTER * STARS_OF_A_STAGE)
        throw Refusal{Error::HIDDEN_UNIVERSE_CHAPTER_NOT_MASTERED_ERROR};
    // Marks the chapter and learns in the same step whether it was marked before, ahead of the
    // payment.
    if (std::exchange(hunt.IsRewarded(chapter), 1) != 0)
        throw Refusal{Error::HIDDEN_UNIVERSE_CHAPTER_ALREADY_REWARDED_ERROR};
    const Json& rules = hunt.GetChapters()[chapter - 1];
    Earn(call, answer.earnCredit = AtStakes(call, Whole(rules["coins"])));
    EarnGems(call, answer.earnGem = Whole(rules["gems"]));
    answer.rewardedChapterInfoList.push_back({.chapter = chapter, .isRewarded = true});
}

void TellHuntInLobby(Call& call, LobbyResponseV8& lobby) {
    const Hunt hunt(call);
    // Asks IsOn and not IsOpen: a player for whom the game isn't open yet still gets the block,
    // with activeForUser false.
    if (!hunt.IsOn()) return;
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

// Hunt refills the finders when it is built, and the price is then added on top, which may lift
// them above GetMost. Without a running search paid and the used boosters are 0, and nothing is
// given back.
void GiveBackLostSearch(Call& call, LoginResponse&) { Hunt(call).GiveBack(); }

const Feature HIDDEN_OBJECTS{
    {"/v0/hidden_universe/enter", EnterHunt},
    {"/v0/hidden_universe/play/enter", BeginPlay},
    {"/v0/hidden_universe/play/clear", EndPlay},
    {"/v0/hidden_universe/play/leave", LeavePlay},
    {"/v0/hidden_universe/claim_chapter_reward", RewardChapter},
    {TellHuntInLobby},
    {TellHuntInRoom},
    {GiveBackLostSearch},
};

}

}

/*
 * Runs a seasonal building game on state stored with the player, which a Dream made for the call
 * refers to. Depots come from spins, the free draw, chests and rewards; opening them turns them
 * into portions of experience, which Build spreads over the buildings and then the rivod.
 * EnterDream notes the season the player has seen, and opening depots or using puzzle pieces is
 * refused until that matches the current one. When a season ends, SettleSeason sends out ready
 * chests, stores the exhibition and the rank reward, and resets the buildings; the next lobby
 * answer pays that reward.
 */
#include <algorithm>
#include <map>

#include "engine/base/Saturating.h"
#include "local/features/Ends.h"
#include "local/features/Events.h"
#include "local/features/Growth.h"
#include "local/features/Inbox.h"
#include "local/features/Rewards.h"
#include "local/features/Seasons.h"
#include "local/features/Wallet.h"
#include "local/features/metagames/VipLounge.h"
#include "local/features/social/Residents.h"
#include "wire/messages/Event.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"

// Dream building: spins bring depots, and these experience for the season's buildings, whose levels pay coins. Once all
// are complete the season's prize is paid, and what comes from then on raises the rivod, by which players are ranked.
// Depots and puzzle pieces last from one season to the next; the buildings then stand in the exhibition hall.
namespace Korvane::Local {

namespace {

// The order matters: a position here is the DepotType less one, and also the position in the
// catalogue's lists of chances, experience and chest depots.
constexpr int32_t DepotPersonal::* KINDS[] = {&DepotPersonal::common, &DepotPersonal::rare, &DepotPersonal::epic,
                                              &DepotPersonal::legendary};

// The sum is made in 64 bits and then clamped, so a count stops at the largest int32_t instead of
// wrapping, and never falls below zero.
void AddTo(int32_t& count, int64_t more) {
    count = static_cast<int32_t>(std::clamp<int64_t>(count + more, 0, std::numeric_limits<int32_t>::max()));
}

// EndSeason stores under this name and ShowPastSeason reads it back, so both must build it here.
std::string GetPastName(int seasonId) { return "dreamBuilding/past/" + std::to_string(seasonId); }

// A view of the player's dream for one call. Its methods are const and yet change the player's
// state, because kept, seasonStart and seasonEnd are references; a copy of a Dream works on the
// same state.
class Dream {
public:
    explicit Dream(Call& call) : call(call), season(FindEvent(call, EventInfoType::BUILD_DREAM_SEASON)) {
        // Made first, because the other methods dereference kept.depot without a check.
        Made(kept.depot);
        Past(call, kept.freeDepotLastCollectTimestamp);
        for (BuildDreamDailyChestPersonal& chest : kept.dailyChestList) Past(call, chest.lastCollectTimestamp);
    }

    // The closing steps need the old season's chests, buildings and dates, so they must run before
    // BeginSeason overwrites these. BeginSeason dereferences season, so it may run only when an
    // event was found.
    void SettleSeason() const {
        int64_t running = Made(kept.buildDreamInfo).seasonId;
        const Seasons seasons{call, "dreamBuilding", running, [this] {
                                  SendChests();
                                  EndSeason();
                              }};
        if (seasons.Settle(season)) BeginSeason();
    }

    bool IsOn() const { return season && DescribeLounge(call).activeForUser; }

    // Works on a copy: the depot total is summed from the four kinds each time, and the stored
    // info keeps its own total, so repeated calls don't add up.
    BuildDreamInfo Describe() const {
        BuildDreamInfo info = kept.buildDreamInfo ? *kept.buildDreamInfo : BuildDreamInfo();
        info.active = IsOn();
        info.vipLoungeBenefitEndTimestamp = DescribeLounge(call).benefitEndTimestamp;
        for (const auto kind : KINDS) AddTo(info.totalDepotCount, (*kept.depot).*kind);
        return info;
    }
    // Buildings are numbered from 1 by their place in the catalogue, and take their levels from
    // their rank. Entry i of levelList holds what it takes to go from level i to i + 1, so Raise
    // can look it up with the building's current level.
    MessageList<BuildingPreset> ListPresets() const {
        MessageList<BuildingPreset> presets;
        for (const Json& rank : rules["buildings"].Items()) {
            auto preset = FromJson<BuildingPreset>(Json::Object{{"rank", rank}});
            preset.buildingIndex = static_cast<int>(presets.size()) + 1;
            const Json& levels = rules["ranks"][rank.Text()];
            for (int i = 0; i < constants.BUILDING_LEVEL_MAX; ++i)
                preset.levelList.push_back({.level = i + 1,
                                            .exp = Whole(levels["experience"].Items().at(i)),
                                            .levelUpReward = GetGift(levels["coins"].Items().at(i))});
            presets.push_back(preset);
        }
        return presets;
    }
    // Each level costs more than the one before by a fixed amount. With 100 for experience and 20
    // for more, a rivod at level 3 needs 100 + 3 * 20 = 160 to reach level 4.
    BuildingReward GetNextRivodLevel() const {
        const int level = kept.rivodBuilding ? kept.rivodBuilding->level : 0;
        return {.level = level + 1,
                .exp = Whole(rules["rivod"]["experience"]) + level * Whole(rules["rivod"]["more"]),
                .levelUpReward = GetGift(rules["rivod"]["coins"])};
    }

    void AddDepots(size_t kind, int64_t count) const { AddTo((*kept.depot).*KINDS[kind], count); }
    // Adds the drawn depot to the player's at once and returns its position in KINDS. The chances
    // are relative weights, which the distribution scales itself, so they needn't add up to 1.
    size_t DrawDepot(const char* chances) const {
        std::vector<double> weights;
        for (const Json& chance : rules[chances].Items()) weights.push_back(chance.Number());
        const size_t kind = std::discrete_distribution<size_t>(weights.begin(), weights.end())(call.chance);
        AddDepots(kind, 1);
        return kind;
    }
    // Their experience, in so many portions at most.
    void OpenDepots(size_t kind, DepotPersonal& used, std::vector<int64_t>& portions) const {
        constexpr int64_t MOST_PORTIONS = 100;
        // Taking the count and emptying the depot are one step, and the same count is noted as
        // used. With none there parts is 0, the loop below doesn't run, and the callers see from
        // the empty portions that nothing was opened.
        const int64_t count = used.*KINDS[kind] = std::exchange((*kept.depot).*KINDS[kind], 0);
        const int64_t each = Whole(rules["experience"].Items().at(kind)), parts = std::min(count, MOST_PORTIONS);
        // The remainder is spread over the first portions. Of 250 depots in 100 portions, the
        // first 50 hold 3 and the other 50 hold 2, which makes 250 again.
        for (int64_t i = 0; i < parts; ++i) portions.push_back(each * (count / parts + (i < count % parts)));
    }

    // Each portion raises a building, the one that was chosen or one by chance. What that has no room for goes on to
    // the others.
    template <class Response>
    void Build(Response& answer, const std::vector<int64_t>& portions, int chosen = 0) const {
        const MessageList<BuildingPreset> presets = ListPresets();
        // Gathers all portions that went to one building into a single result. The map also puts
        // the results in order of building index.
        std::map<int, DepotOpenResult> results;
        for (int64_t rest : portions) {
            while (rest > 0) {
                // The choice counts for the first round only; the exchange leaves 0 behind, so
                // whatever is left over goes to a building by chance.
                BuildingValues* const building = ChooseBuilding(std::exchange(chosen, 0));
                if (building) {
                    // The next level is looked up anew for each level gained, since
                    // building->level changes while Raise runs.
                    rest = Raise(*building, rest, results[building->buildingIndex], constants.BUILDING_LEVEL_MAX,
                                 [&] { return presets[building->buildingIndex - 1].levelList[building->level]; });
                    UnlockChest(*building);
                    continue;
                }
                // Reached only when no building is open. An existing rivod means that the prize
                // has been paid, so this check keeps it to once a season.
                if (!kept.rivodBuilding) FinishBuildings(answer);
                rest = Raise(*kept.rivodBuilding, rest, results[constants.RIVOD_BUILDING_INDEX],
                             std::numeric_limits<int>::max(), [&] { return GetNextRivodLevel(); });
            }
        }
        // When the last portion fills the last building exactly, nothing is left to bring the loop
        // to the rivod. Without this the prize would wait until more experience came.
        if (!kept.rivodBuilding && !ChooseBuilding(0)) FinishBuildings(answer);
        // Coins are paid here, once for each building, after all portions are spent. The rivod is
        // not in buildingList and is of another type, so its values are copied over; the others
        // stand at their index less one.
        for (auto& [index, result] : results) {
            if (index == constants.RIVOD_BUILDING_INDEX)
                result.updatedBuilding = BuildingValues{
                    .buildingIndex = index, .level = kept.rivodBuilding->level, .exp = kept.rivodBuilding->exp};
            else result.updatedBuilding = kept.buildingList[index - 1];
            Earn(call, result.earnedCredit);
            answer.depotOpenResultList.push_back(result);
        }
        // Told only once there is a rivod. The place is computed after the raising, so it reflects
        // the new level.
        if (kept.rivodBuilding) {
            answer.newRivodBuildingPreset = GetNextRivodLevel();
            answer.newRivodRankPercentile = GetPlace();
        }
        answer.dailyChestList = kept.dailyChestList;
        answer.exhibitionSeasonList = kept.exhibitionSeasonList;
        answer.buildDreamInfo = Describe();
    }

    // A chest is ready from the very millisecond at which its cooldown ends.
    bool IsReady(const BuildDreamDailyChestPersonal& chest) const {
        return chest.lastCollectTimestamp + constants.DAILY_CHEST_COOLTIME_MILLISEC <= call.now;
    }
    // Of one building, or of all with 0. All that is in them but the coins is given at once.
    void CollectChests(int index, BuildDreamCollectDailyChestResponse& answer) const {
        // Coins are only summed up in the answer, because the callers pay them differently: a
        // request earns them directly, while SendChests puts them into a letter.
        for (BuildDreamDailyChestPersonal& chest : kept.dailyChestList)
            if ((index == 0 || chest.buildingIndex == index) && IsReady(chest)) CollectChest(chest, answer);
        // The points of all chests are handed over in one sum, and the answer then holds what
        // EarnLoungePoints returned instead of that sum.
        answer.earnedLoungePoint = EarnLoungePoints(call, answer.earnedLoungePoint);
        AddTo(kept.wildPuzzleCount, answer.earnedWildPuzzleCount);
    }
    void CollectChest(BuildDreamDailyChestPersonal& chest, BuildDreamCollectDailyChestResponse& answer) const {
        // Restarts the cooldown, so that the same chest isn't ready again in this call.
        chest.lastCollectTimestamp = call.now;
        const Json& rank = rules["buildings"].Items().at(chest.buildingIndex - 1);
        const Json& gift = rules["ranks"][rank.Text()]["chest"];
        for (size_t kind = 0; kind < std::size(KINDS); ++kind) {
            const int64_t count = Whole(gift["depots"].Items().at(kind));
            AddDepots(kind, count);
            // The answer's depot is made even if the chest's counts are zero. The request handler
            // takes its presence as the sign that at least one chest was opened.
            AddTo(Made(answer.earnedDepot).*KINDS[kind], count);
        }
        answer.earnedCredit += GetGift(gift["coins"]);
        answer.earnedLoungePoint += Whole(gift["points"]);
        AddTo(answer.earnedWildPuzzleCount, Whole(gift["pieces"]));
    }

    // All who have a rivod, the best first.
    MessageList<RivodRankListItem> ListRanks() const {
        std::vector<RivodRankListItem> all;
        const Json::List& levelsInTenDays = rules["rivod"]["residents"].Items();
        size_t number = 0;
        for (const UserProfile& resident : GetEveryone(call)) {
            // Residents take their pace from the catalogue's list in turn, starting over at its
            // end. The list must not be empty.
            const int64_t pace = Whole(levelsInTenDays[number++ % levelsInTenDays.size()]);
            // Levels grow evenly with time: at a pace of 30, four days into the season give 30 * 4
            // / 10 = 12. Time stops counting at the season's end, so a settlement that runs later
            // still ranks the residents as they stood then.
            const int level = static_cast<int>(pace * (std::min(call.now, seasonEnd) - seasonStart) / (10 * DAY));
            // The division rounds down, so a resident is missing from the list until his first
            // whole level.
            if (level > 0) all.push_back({.level = level, .profile = resident});
        }
        if (kept.rivodBuilding)
            all.push_back({.level = kept.rivodBuilding->level, .profile = DescribePlayer<UserProfile>(call.player.me)});
        // The player was added last and the sort is stable, so at equal levels he comes after the
        // residents.
        std::ranges::stable_sort(all, std::greater(), &RivodRankListItem::level);
        MessageList<RivodRankListItem> ranks;
        for (RivodRankListItem& item : all) {
            // Ranks are positions from 1 without gaps or ties. ListRivodRanks relies on this to
            // turn a rank back into an index.
            item.rank = static_cast<int>(ranks.size()) + 1;
            ranks.push_back(item);
        }
        return ranks;
    }
    // The percentile is rounded up: rank 1 of 30 gives (100 + 29) / 30 = 4. A player without a
    // rivod isn't in the list and gets the default place.
    RivodRankPercentile GetPlace() const {
        const MessageList<RivodRankListItem> ranks = ListRanks();
        const int count = static_cast<int>(ranks.size());
        for (const RivodRankListItem& item : ranks)
            if (item.profile->userId == call.player.me.userId)
                return {.rank = item.rank, .percentile = (100 * item.rank + count - 1) / count};
        return {};
    }

    Call& call;
    const Json& rules = call.catalogue["dream_building"];
    // ReadConstants uses call and rules, so this member must stay declared after them.
    const BuildDreamConstants constants = ReadConstants();
    const std::optional<EventInfo> season;
    // Of the answer to who enters, what is the player's own.
    BuildDreamEnterResponse& kept = call.player.Kept<BuildDreamEnterResponse>("dreamBuilding/season");

private:
    int64_t GetGift(const Json& coins) const { return Grow(call, Whole(coins), Growth::GIFT); }
    // The final prize is grown here, once, so that the sum told to the client on entering is the
    // one that FinishBuildings pays.
    BuildDreamConstants ReadConstants() const {
        auto read = FromJson<BuildDreamConstants>(rules["constants"]);
        read.SEASON_FINAL_REWARD_CREDIT = Grow(call, read.SEASON_FINAL_REWARD_CREDIT, Growth::GIFT);
        return read;
    }

    // The first of none is any that isn't complete; null when all are.
    BuildingValues* ChooseBuilding(int index) const {
        // The pointers lead into kept.buildingList, so they hold only while that list isn't
        // resized. Build adds to the chest list meanwhile, but not to this one.
        std::vector<BuildingValues*> open;
        for (BuildingValues& building : kept.buildingList)
            if (building.level < constants.BUILDING_LEVEL_MAX) open.push_back(&building);
        // Buildings count from 1, so 0 matches none. An index that is unknown or already complete
        // also falls through to the pick by chance.
        for (BuildingValues* const building : open)
            if (building->buildingIndex == index) return building;
        return open.empty() ? nullptr : open[call.chance() % open.size()];
    }

    // Returns what is left beyond the last level.
    template <class Building>
    static int64_t Raise(Building& building, int64_t experience, DepotOpenResult& result, int lastLevel, auto getNext) {
        // Say a building at level 0 has 30 of 100 and gets 250, and the next level needs 200. The
        // first step takes 70 and brings level 1 with experience back at 0; the second takes the
        // remaining 180, which isn't enough, so the loop ends with nothing left.
        while (experience > 0 && building.level < lastLevel) {
            const BuildingReward next = getNext();
            const int64_t step = std::min(experience, next.exp - building.exp);
            building.exp += step;
            experience -= step;
            result.earnedExp += step;
            if (building.exp < next.exp) break;
            ++building.level;
            building.exp = 0;
            // The sum saturates, since one opening can pass many levels with large gifts.
            result.earnedCredit = Engine::Saturating::Sum(result.earnedCredit, next.levelUpReward);
        }
        return experience;
    }

    // Called after each raise, also when no level was gained, so it first checks that the building
    // has no chest yet; a second entry would pay twice.
    void UnlockChest(const BuildingValues& building) const {
        if (building.level >= constants.DAILY_CHEST_UNLOCK_BUILDING_LEVEL &&
            std::ranges::count(kept.dailyChestList, building.buildingIndex,
                               &BuildDreamDailyChestPersonal::buildingIndex) == 0)
            kept.dailyChestList.push_back({.buildingIndex = building.buildingIndex});
    }

    template <class Response>
    void FinishBuildings(Response& answer) const {
        // The rivod's existence marks the season's buildings as finished and the prize as paid.
        // Both callers check that there is none before they come here, and BeginSeason clears it.
        kept.rivodBuilding = RivodBuilding{.level = 1};
        answer.createdRivodBuilding = RivodBuilding{.level = 1};
        Earn(call, answer.finalRewardCredit = constants.SEASON_FINAL_REWARD_CREDIT);
        EarnGems(call, answer.finalRewardGem = constants.SEASON_FINAL_REWARD_GEM);
    }

    // Chests that are ready are the player's, also once their season is over.
    void SendChests() const {
        // CollectChests gives the depots, points and pieces directly to the player; this answer
        // reaches no client and serves only to learn the sum of coins.
        BuildDreamCollectDailyChestResponse found;
        CollectChests(0, found);
        // Without coins there is nothing to put into a letter, as when no chest was ready.
        if (found.earnedCredit == 0) return;
        const Json& letter = rules["chestLetter"];
        AddToInbox(call, DescribeRewards(Json::Object{{"coins", found.earnedCredit}})[0],
                   RewardCauseType::GAME_COMPENSATION, letter["title"].Text(), letter["message"].Text());
    }

    void BeginSeason() const {
        const int themeId = season->constraints.As<EventDataBuildDreamSeason>()->seasonThemeId;
        kept.buildDreamInfo = BuildDreamInfo{
            .seasonThemeId = themeId, .seasonEndTimestamp = season->endTimestamp, .seasonId = season->id};
        // Stored with the player because ListRanks still needs these dates when the season is
        // settled, and the event found by then may be another or none.
        seasonStart = season->startTimestamp;
        seasonEnd = season->endTimestamp;

        // Themes count from 1.
        const Json& theme = rules["themes"].Items().at(themeId - 1);
        const Json::List& names = theme["buildings"].Items();
        // The last name in a theme is the rivod's; those before it belong to the buildings in
        // order of their index.
        BuildDreamSeasonPreset preset{.rivodPreset = RivodSeasonPreset{.name = names.back().Text()}};
        // Fields are reset one by one rather than by replacing kept, which also holds the depots,
        // the puzzle pieces and the list of past seasons.
        kept.rivodBuilding = {};
        kept.dailyChestList = {};
        kept.buildingList = {};
        for (int index = 1; index < constants.RIVOD_BUILDING_INDEX; ++index) {
            kept.buildingList.push_back({.buildingIndex = index});
            preset.buildingPresetList.push_back({.buildingIndex = index, .name = names.at(index - 1).Text()});
        }
        kept.buildDreamSeason = BuildDreamSeasonTheme{.name = theme["name"].Text(), .preset = preset};
    }

    void EndSeason() const {
        // A season in which nothing was raised leaves no trace. An empty list of buildings ends
        // here too, before the season's info and theme are dereferenced.
        if (std::ranges::none_of(kept.buildingList, [](const BuildingValues& each) { return each.level > 0; })) return;
        const BuildDreamInfo past = *kept.buildDreamInfo;
        const std::string name = kept.buildDreamSeason->name;
        call.player.Kept<BuildDreamExhibitionResponse>(GetPastName(past.seasonId)) = {.buildingList = kept.buildingList,
                                                                                      .season = kept.buildDreamSeason};
        kept.exhibitionSeasonList.push_back({.id = past.seasonId, .themeId = past.seasonThemeId, .name = name});
        // Only a rivod has a rank, so without one the season is exhibited but brings no reward.
        if (!kept.rivodBuilding) return;
        const RivodRankPercentile place = GetPlace();
        // Only noted here; TellLobbyOfDreams pays the gems when the player next comes into the
        // lobby.
        call.player.Kept<RivodFinalReward>("dreamBuilding/reward") = {.seasonThemeId = past.seasonThemeId,
                                                                      .seasonName = name,
                                                                      .rank = place.rank,
                                                                      .level = kept.rivodBuilding->level,
                                                                      .rewardGem = GetGems(place)};
    }
    // Ranks go before percentiles, and the first band that fits wins, so the bands must run from
    // the best to the worst. With bands for ranks 1 and 10, rank 7 gets the second. Whoever fits
    // none gets 0.
    int64_t GetGems(const RivodRankPercentile& place) const {
        const Json& rewards = rules["rewards"];
        for (const Json& band : rewards["rewardByRankList"].Items())
            if (place.rank <= Whole(band["rank"])) return Whole(band["gem"]);
        for (const Json& band : rewards["rewardByPercentileList"].Items())
            if (place.percentile <= Whole(band["percentile"])) return Whole(band["gem"]);
        return 0;
    }

    int64_t& seasonStart = call.player.Number("dreamBuilding/start");
    int64_t& seasonEnd = call.player.Number("dreamBuilding/end");
};

// For a request of who is there.
Dream OpenDream(Call& call) {
    Dream dream(call);
    if (!dream.IsOn()) throw Refusal{Error::BUILD_DREAM_NOT_ACTIVE_ERROR};
    return dream;
}

// Written by EnterDream and compared by OpenSeenDream.
int64_t& SeenSeason(Call& call) { return call.player.Number("dreamBuilding/seenSeason"); }

// For what raises buildings: those of a season that has begun since the player came in are none that he has chosen.
Dream OpenSeenDream(Call& call) {
    Dream dream = OpenDream(call);
    if (SeenSeason(call) != dream.kept.buildDreamInfo->seasonId) throw Refusal{Error::BUILD_DREAM_NOT_ACTIVE_ERROR};
    return dream;
}

// Answers also while no season is on, with active false, where most other requests are refused.
void TellInfo(Call& call, const SimpleRequest&, BuildDreamInfoResponse& answer) {
    answer.vipLoungeInfo = TellLounge(call);
    answer.buildDreamInfo = Dream(call).Describe();
}

// It is open to who has a badge of the lounge.
void EnterDream(Call& call, const SimpleRequest&, BuildDreamEnterResponse& answer) {
    const Dream dream = OpenDream(call);
    if (DescribeLounge(call).badgeCount == 0) throw Refusal{Error::BUILD_DREAM_NOT_ACTIVE_ERROR};
    // Replaces the whole answer, so it has to come before the fields that are computed below.
    answer = dream.kept;
    answer.buildDreamInfo = dream.Describe();
    SeenSeason(call) = answer.buildDreamInfo->seasonId;
    answer.buildDreamConstants = dream.constants;
    answer.buildingPresetList = dream.ListPresets();
    answer.rivodBuildingPreset = dream.GetNextRivodLevel();
    answer.rivodFinalRewardPreset = FromJson<RivodFinalRewardPreset>(dream.rules["rewards"]);
    answer.rivodRankPercentile = dream.GetPlace();
    answer.depotBundleShopActive = true;
}

void OpenDepots(Call& call, const BuildDreamOpenDepotRequest& request, BuildDreamOpenDepotResponse& answer) {
    const Dream dream = OpenSeenDream(call);
    // A type of 0 wraps round to a huge unsigned number, so the one comparison with the size below
    // turns away values on both sides of the range.
    const auto kind = static_cast<size_t>(request.depotType) - 1;
    std::vector<int64_t> portions;
    if (kind < std::size(KINDS)) dream.OpenDepots(kind, Made(answer.usedDepot), portions);
    // An unknown type and a type of which the player has none are refused alike.
    if (portions.empty()) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    dream.Build(answer, portions);
    answer.depot = *dream.kept.depot;
}

void OpenAllDepots(Call& call, const SimpleRequest&, BuildDreamOpenDepotResponse& answer) {
    const Dream dream = OpenSeenDream(call);
    std::vector<int64_t> portions;
    // Each kind is split on its own, which makes at most 400 portions, the common ones first.
    for (size_t kind = 0; kind < std::size(KINDS); ++kind) dream.OpenDepots(kind, Made(answer.usedDepot), portions);
    if (portions.empty()) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    dream.Build(answer, portions);
    answer.depot = *dream.kept.depot;
}

void UsePuzzle(Call& call, const BuildDreamCollectWildPuzzleRequest& request,
               BuildDreamCollectWildPuzzleResponse& answer) {
    const Dream dream = OpenSeenDream(call);
    if (dream.kept.wildPuzzleCount < dream.constants.WILD_PUZZLE_COUNT_MAX)
        throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    dream.kept.wildPuzzleCount -= dream.constants.WILD_PUZZLE_COUNT_MAX;
    // The whole of the experience is one portion aimed at the chosen building. What it can't hold
    // goes to others by chance, and to the rivod when all are complete.
    dream.Build(answer, {dream.constants.WILD_DEPOT_EXP}, request.targetBuildingIndex);
    answer.wildPuzzleCount = dream.kept.wildPuzzleCount;
}

void CollectFreeDepot(Call& call, const SimpleRequest&, BuildDreamCollectFreeDepotResponse& answer) {
    const Dream dream = OpenDream(call);
    // A reference, so the assignment below restarts the cooldown in the player's state as well as
    // telling it.
    int64_t& last = dream.kept.freeDepotLastCollectTimestamp;
    if (call.now < last + dream.constants.FREE_DEPOT_COOLTIME_MILLISEC) throw Refusal{Error::COOLTIME_NOT_YET_ERROR};
    answer.freeDepotLastCollectTimestamp = last = call.now;
    // DrawDepot has already added the depot to the player's; this only tells the client which kind
    // it was.
    Made(answer.earnedDepot).*KINDS[dream.DrawDepot("freeChances")] = 1;
    answer.depot = *dream.kept.depot;
    answer.buildDreamInfo = dream.Describe();
}

void CollectChests(Call& call, int index, BuildDreamCollectDailyChestResponse& answer) {
    const Dream dream = OpenDream(call);
    dream.CollectChests(index, answer);
    // No depot in the answer means that no chest that was asked for was ready.
    if (!answer.earnedDepot) throw Refusal{Error::BUILD_DREAM_DAILY_CHEST_NOT_AVAILABLE_ERROR};
    Earn(call, answer.earnedCredit);
    answer.newWildPuzzleCount = dream.kept.wildPuzzleCount;
    answer.depot = *dream.kept.depot;
    answer.dailyChestList = dream.kept.dailyChestList;
    answer.vipLoungeInfo = TellLounge(call);
    answer.buildDreamInfo = dream.Describe();
}
void CollectChest(Call& call, const BuildDreamCollectDailyChestRequest& request,
                  BuildDreamCollectDailyChestResponse& answer) {
    // Index 0 stands for all chests in CollectChests, so it must not get through from a request
    // for a single one.
    if (request.buildingIndex < 1) throw Refusal{Error::BUILD_DREAM_DAILY_CHEST_NOT_AVAILABLE_ERROR};
    CollectChests(call, request.buildingIndex, answer);
}
void CollectAllChests(Call& call, const SimpleRequest&, BuildDreamCollectDailyChestResponse& answer) {
    CollectChests(call, 0, answer);
}

// So many above and below the one who is asked for, or where the list ends there, on its other side.
void ListRivodRanks(Call& call, const BuildDreamRivodRankListRequest& request,
                    BuildDreamRivodRankListResponse& answer) {
    const MessageList<RivodRankListItem> ranks = OpenDream(call).ListRanks();
    const int count = static_cast<int>(ranks.size());
    const auto isReference = [&](const RivodRankListItem& item) {
        return item.profile->userId == request.referenceUserId;
    };
    const auto found = std::ranges::find_if(ranks, isReference);
    if (found == ranks.end()) throw Refusal{Error::RIVOD_NOT_ACTIVE_ERROR};
    // Limits the request to the length of the list, which also keeps the sums below from
    // overflowing.
    const int above = std::clamp(request.aboveCount, 0, count), below = std::clamp(request.belowCount, 0, count);
    int first = found->rank - 1 - above, last = found->rank - 1 + below;
    if (request.matchTotalCount) {
        // Moves the window back inside the list. Of 10 ranks with 3 above and 3 below, rank 2
        // gives indexes -2 to 4, moved by 2 to 0 to 6; rank 9 gives 5 to 11, moved by -2 to 3 to
        // 9.
        const int shift = first < 0 ? -first : std::min(count - 1 - last, 0);
        first += shift;
        last += shift;
    }
    // Cuts off what still lies outside, as when no shift was asked for or the window is longer
    // than the list.
    for (int i = std::max(first, 0); i <= std::min(last, count - 1); ++i) answer.rivodRankList.push_back(ranks[i]);
}

void ShowPastSeason(Call& call, const BuildDreamExhibitionRequest& request, BuildDreamExhibitionResponse& answer) {
    const Dream dream = OpenDream(call);
    // EndSeason adds to this list just after it stores the season, so an id found here has an
    // exhibition to show.
    if (std::ranges::count(dream.kept.exhibitionSeasonList, request.seasonId, &BuildDreamSeasonForDropdown::id) == 0)
        throw Refusal{Error::INVALID_BUILD_DREAM_SEASON_ID_ERROR};
    answer = call.player.Kept<BuildDreamExhibitionResponse>(GetPastName(request.seasonId));
}

RewardResultDepot GiveDepots(Call& call, const RewardInfoValueDepot& promise) {
    // Made without OpenDream, so that rewards can also be given while no season is on.
    const Dream dream(call);
    const auto kind = static_cast<size_t>(promise.depotType) - 1;
    if (kind >= std::size(KINDS)) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    dream.AddDepots(kind, promise.count);
    return {.depotType = promise.depotType,
            .addedCount = promise.count,
            .totalCount = (*dream.kept.depot).*KINDS[kind],
            .buildDreamInfo = dream.Describe()};
}
RewardResultWildPuzzle GivePieces(Call& call, const RewardInfoValueWildPuzzle& promise) {
    const Dream dream(call);
    AddTo(dream.kept.wildPuzzleCount, promise.count);
    return {.addedCount = promise.count, .totalCount = dream.kept.wildPuzzleCount};
}

void TellLobbyOfDreams(Call& call, LobbyResponseV8& lobby) {
    const Dream dream(call);
    // Granted before Describe, so that the total told to the lobby includes these depots.
    for (const RewardType type : {RewardType::DEPOT, RewardType::WILD_PUZZLE})
        for (const RewardInfo& reward : TakeKeptRewards(call, type)) Grant(call, reward);
    lobby.buildDreamInfo = dream.Describe();
    // Taking the reward out leaves an empty one behind, so it is paid once. Ranks begin at 1, so
    // rank 0 means that none was waiting.
    const auto reward = std::exchange(call.player.Kept<RivodFinalReward>("dreamBuilding/reward"), {});
    if (reward.rank == 0) return;
    lobby.rivodFinalReward = reward;
    EarnGems(call, reward.rewardGem);
}

// Tells the same least bet that DealDepot checks on each spin.
void TellDepotBet(Call& call, RoomEnterResponseV4& room) {
    const Dream dream(call);
    if (dream.IsOn())
        Made(Made(room.metaEligibleBetThreshold).vipLounge).buildDreamBetAmount = Whole(dream.rules["leastBet"]);
}

void DealDepot(Call& call, SlotSpinResponseV3& spin) {
    const Dream dream(call);
    if (!dream.IsOn()) return;
    auto& lounge = Made(spin.vipLoungeCompositeInfo);
    // The chance is drawn only if the bet is high enough; with 20 for oneIn, one such spin in 20
    // brings a depot on average. The added 1 turns a position in KINDS back into a DepotType.
    if (call.turn.bet >= Whole(dream.rules["leastBet"]) &&
        call.chance() % static_cast<uint64_t>(Whole(dream.rules["oneIn"])) == 0)
        lounge.earnedDepotType = static_cast<DepotType>(dream.DrawDepot("chances") + 1);
    // Described after the draw, so that the total includes a depot just won, and told on every
    // spin while the season is on.
    lounge.buildDreamInfo = dream.Describe();
}

const EndRule DREAM_SEASONS{[](Call& call) { Dream(call).SettleSeason(); }};
const RewardKinds DREAM_REWARDS{{RewardType::DEPOT, GiveDepots}, {RewardType::WILD_PUZZLE, GivePieces}};
const Feature DREAM_BUILDING{
    {"/v0/build_dream/info", TellInfo},
    {"/v0/build_dream/enter", EnterDream},
    {"/v0/build_dream/open_depot", OpenDepots},
    {"/v0/build_dream/open_depot/all", OpenAllDepots},
    {"/v0/build_dream/collect_wild_puzzle", UsePuzzle},
    {"/v0/build_dream/collect_free_depot", CollectFreeDepot},
    {"/v0/build_dream/collect_daily_chest", CollectChest},
    {"/v0/build_dream/collect_daily_chest/all", CollectAllChests},
    {"/v0/build_dream/rivod_rank_list", ListRivodRanks},
    {"/v0/build_dream/exhibition", ShowPastSeason},
    {TellLobbyOfDreams},
    {TellDepotBet},
    {DealDepot},
};

}

}

/*
 * Keeps a raid as a few numbers of the player: the index of the current boss, its hit points, and
 * how many of the other members' hits are already booked. A request checks the event with Need(),
 * and entering first books what the others have hit, so that the answer shows the boss as it
 * stands. A spin pays, draws a field, and either strikes or gives a bonus. The player's blows and
 * the others' all go through Hit(), which moves on to the next boss. Begin() resets the numbers,
 * and End() turns the standings into gems and popups.
 */
#include "local/features/Levels.h"
#include "local/features/News.h"
#include "local/features/Rewards.h"
#include "local/features/competitions/Competition.h"
#include "local/features/metagames/CommonGame.h"
#include "wire/messages/Event.h"
#include "wire/messages/Game.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"
#include "wire/messages/Reward.h"
#include "wire/messages/Social.h"

// The boss raid: a club fights one boss after the other. The wheel hits with the player, and the other members hit by
// the hour. Each boss that falls brings a reward to the club's news, and its points to the league.
namespace Korvane::Local {

namespace {

// Its methods are const and yet change the raid, because round and hp are references to numbers
// that the player keeps. So a Raid can be built anew for each request and go on where the last one
// stopped.
class Raid : public Competition {
public:
    using Earned = DidaRuvevozUpdateInfoV1;
    // A pointer to the member that carries this game's popup. Arena gives the same name to its
    // own.
    static constexpr auto RANKING = &LobbyResponseV8::didaRuvevozRankingPopupInfo;
    static constexpr auto RESULT = &ClubInfoResponse::didaRuvevozRewardPopup;

    explicit Raid(Call& call)
        : Competition(call, EventInfoType::BOSS_RAIDERS, "boss_raid", "DidaRuvevozEnterResponseV1") {}

    int GetTheme() const { return static_cast<int>(Number("theme")); }

    // Rounds are counted from 0 inside and told from 1. Everything here follows from the current
    // round, so the order matters to callers: before the round moves on this describes the boss
    // that falls, afterwards the next one.
    DidaRuvevozRoundBalanceInfo DescribeRound() const {
        return {.round = static_cast<int>(round + 1),
                .hp = GetFullHp(round),
                .leaguePoint = static_cast<int>(Whole(rules["leaguePoints"])),
                .reward = RewardInfo{.type = RewardType::GEM, .value = RewardInfoValueGem{.gem = GetGems()}}};
    }
    // Of each four, the last one is large. They change their colours with the rounds.
    DidaRuvevozRoundBossInfo DescribeBoss() const {
        // With 4 kinds and 7 colours the looks repeat after 28 bosses. Round 3 gives type 4,
        // colour 1 and the larger scale, round 4 gives type 1 and colour 2, and round 28 is type 1
        // with colour 1 again.
        constexpr int KINDS = 4, COLORS = 7;
        const auto number = static_cast<int>(round);
        return {.hp = static_cast<int>(hp),
                .variationInfo = DidaRuvevozRoundBossVariationInfo{
                    .type = static_cast<DidaRuvevozBossType>(number % KINDS + 1),
                    .color = static_cast<DidaRuvevozBossColorType>(number / KINDS % COLORS + 1),
                    .scale = number % KINDS == KINDS - 1 ? 1.2 : 1,
                    .themeId = GetTheme(),
                    .bossIndex = number % static_cast<int>(Whole(rules["bosses"]))}};
    }

    void OnBet() const override {
        // Counting the others' hits dereferences the player's club, so he must be in one.
        if (call.player.me.clubId != 0) LetOthersPlay(true);
    }
    // What the other members have hit since the last time. While the player looks on, they leave him the last hit.
    void LetOthersPlay(bool mayFinish) const {
        // A reference to the kept number: each hit is booked as it lands and isn't dealt again by
        // the next call.
        int64_t& before = Number("othersHits");
        const int64_t first = round;
        for (int64_t hits = CountOthersHits(); before < hits;) {
            // One pass for each boss. With 500 hits in all, 300 of them booked and 120 hit points
            // left, the first pass deals 120 and fells the boss, and the second deals the other 80
            // to the next one.
            const int64_t hit = std::min(hits - before, mayFinish ? hp : hp - 1);
            // Reached when they may not finish and the boss is down to 1. The hits that are left
            // stay unbooked for a later call; without the return the loop would go round forever.
            if (hit <= 0) return;
            before += hit;
            Hit(hit);
        }
        // Said once, even if several bosses have fallen in the loop.
        if (round > first) TellOfVictory();
    }

    // Of the last boss that has fallen.
    void TellOfVictory() const {
        // The round has already moved on, and as it counts from 0 it equals the number of the
        // fallen boss counted from 1: after the third boss it is 3.
        SayInClub(ChatType::BOSS_RAIDERS_BOSS_KILL,
                  ChatDataDidaRuvevozBossKill{.round = static_cast<int>(round), .themeId = GetTheme()});
        Announce(call, PollType::BOSS_RAIDERS_ROUND_COMPLETE, PollDataDidaRuvevozRoundComplete{.themeId = GetTheme()});
    }
    void TellRise() const {
        const Rise rise = TakeRise();
        if (rise.clubRank > 0)
            SayInClub(ChatType::BOSS_RAIDERS_RANKING_UP,
                      ChatDataDidaRuvevozRankingUp{.clubRank = rise.clubRank, .themeId = GetTheme()});
        if (rise.memberRank > 0)
            SayInClub(ChatType::BOSS_RAIDERS_LEADING_ATTACKER,
                      ChatDataDidaRuvevozLeadingAttacker{.clubMemberRank = rise.memberRank, .themeId = GetTheme()},
                      true);
    }

    // Whether the boss has fallen.
    bool Hit(int64_t damage) const {
        // Damage beyond the hit points is lost: 50 on a boss with 30 left just brings it to 0.
        // LetOthersPlay() cuts its hits to fit, so theirs lose nothing.
        hp = std::max<int64_t>(hp - damage, 0);
        if (hp > 0) return false;
        // Must be taken before the round moves on, since the gems depend on it.
        const DidaRuvevozRoundBalanceInfo won = DescribeRound();
        ClubRecord& club = *FindMyClub(call);
        PostToClub(call, club, ClubFeedType::BOSS_RAIDERS_ROUND_COMPLETE,
                   ClubFeedDidaRuvevozRoundComplete{
                       .leaguePoint = won.leaguePoint, .reward = *won.reward, .themeId = GetTheme()});
        // The league points are added to the player's entry whoever has struck last.
        if (ClubMemberListInfo* const me = FindMember(club, call.player.me.userId)) me->leaguePoint += won.leaguePoint;
        // The round goes up first, so that the hit points are those of the new boss. Between calls
        // hp therefore doesn't rest at 0.
        hp = GetFullHp(++round);
        return true;
    }

    void Spin(DidaRuvevozSpinResponseV1& answer, int64_t numerator) const {
        Pay(numerator);
        answer.wheelResultIndex = Draw(rules["chances"]);
        // The drawn index counts in this list, so the chances must follow its order. An index past
        // its end throws.
        const auto field =
            FromJson<DidaRuvevozWheelCandidate>(constants["wheelCandidateList"].Items().at(answer.wheelResultIndex));
        answer.wheelResultInfo = DidaRuvevozWheelResultInfo{.type = field.type};
        const auto* const attack = field.info.As<DidaRuvevozAttackWheelCandidateInfo>();
        if (!attack) {
            answer.wheelResultInfo->info = GiveBonus(numerator);
            return;
        }
        // The others catch up before the blow but leave at least 1 hit point, so if the boss falls
        // now, it is the player who fells it.
        LetOthersPlay(false);
        const int64_t damage = Hundredths(attack->baseAttackDamage, numerator);
        // The whole damage counts for his score, even what goes beyond the boss's hit points.
        score += damage;
        DidaRuvevozAttackWheelResultInfo result{.hitType = attack->hitType, .attack = static_cast<int>(damage)};
        if (Hit(damage)) {
            TellOfVictory();
            result.nextRoundBalanceInfo = DescribeRound();
            result.nextRoundBossInfo = DescribeBoss();
        } else {
            result.hp = static_cast<int>(hp);
        }
        answer.wheelResultInfo->info = result;
    }

    // With 5 rounds done and 3 seen this gives 2 and remembers 5, so that asking again gives 0.
    int TakeFinishedByOthers() const { return static_cast<int>(round - std::exchange(Number("roundsSeen"), round)); }
    void MarkSeen() const { Number("roundsSeen") = round; }

    static MessageList<DidaRuvevozClubRankInfo> ListClubs(const std::vector<Competitor>& ranking) {
        MessageList<DidaRuvevozClubRankInfo> clubs;
        for (const Competitor& each : ranking)
            clubs.push_back({.clubId = each.club.id,
                             .clubName = each.club.name,
                             .clubSymbol = each.club.symbol,
                             .totalCompletedRound = static_cast<int>(each.score),
                             .rank = each.rank});
        return clubs;
    }
    // Clubs, members and the player's place among them, for the answers that tell them.
    template <class Response>
    void TellStandings(Response& answer) const {
        const std::vector<Competitor> ranking = RankClubs();
        answer.clubRankInfoList = ListClubs(ranking);
        // Refers into the ranking, which has to outlive it, and needs the player's club to be
        // there.
        const Competitor& mine = *FindClub(ranking, call.player.me.clubId);
        for (const Competitor::Fighter& fighter : mine.fighters)
            answer.contributionInfoList.push_back({.userId = fighter.who.userId,
                                                   .tier = fighter.who.tier,
                                                   .userName = fighter.who.name,
                                                   .profileUrl = fighter.who.profileUrl,
                                                   .totalAttack = static_cast<int>(fighter.score)});
        answer.clubRank = mine.rank;
        answer.percentile = GetPercentile(ranking, mine);
    }

    int64_t &round = Number("round"), &hp = Number("hp");

protected:
    void Begin() override {
        round = Number("othersHits") = Number("roundsSeen") = 0;
        hp = GetFullHp(0);
        const auto running = FindEvent(call, EventInfoType::BOSS_RAIDERS);
        const auto* const data = running->constraints.As<EventDataDidaRuvevoz>();
        // Kept as a number, so that later messages needn't look up the event again.
        Number("theme") = data ? data->themeId : 1;
    }

    void End() override {
        const ClubRecord* const club = FindMyClub(call);
        // Without a club, or without a hit of his own, he gets no news, no result and no popup.
        if (!club || score <= 0) return;
        // Before the verdict, because his club is measured by its round and these hits may still
        // raise it.
        LetOthersPlay(true);
        const Verdict verdict = Judge("finalRewardRankPayTypeInfo", "finalRewardPercentilePayTypeInfo");
        PostToClub(call, *club, ClubFeedType::BOSS_RAIDERS_END_REWARD,
                   ClubFeedDidaRuvevozEndReward{.percentile = verdict.percentile,
                                                .reward = verdict.DescribeGems(),
                                                .rank = verdict.mine.rank,
                                                .themeId = GetTheme()});
        // Named with its class to get the sum of the hits; the override below would give the
        // bosses.
        ending = {.totalAttack = Competition::Measure(verdict.mine),
                  .gem = verdict.gems,
                  .rank = verdict.mine.rank,
                  .percentile = verdict.percentile,
                  .eventId = static_cast<int>(eventId),
                  .themeId = GetTheme()};
        Tell(DidaRuvevozRankingPopupInfo{.clubRanking = ListClubs(verdict.ranking), .themeId = GetTheme()});
        Announce(call, PollType::BOSS_RAIDERS_END, PollDataDidaRuvevozEnd{.themeId = GetTheme()});
    }

    // By the bosses that have fallen.
    int64_t Measure(const Competitor& club) const override {
        // His own club's bosses are counted as they fall; those of the other clubs are worked out
        // from their hits.
        if (club.club.id == call.player.me.clubId) return round;
        int64_t rounds = 0;
        // If the bosses have 1000, 1500 and 2000 hit points, a sum of 2600 pays for the first two
        // and leaves 100, which gives 2.
        for (int64_t left = Competition::Measure(club); left >= GetFullHp(rounds);) left -= GetFullHp(rounds++);
        return rounds;
    }

private:
    DidaRuvevozRewardPopupInfo& ending = call.player.Kept<DidaRuvevozRewardPopupInfo>("boss_raid/result");

    int GetFullHp(int64_t number) const {
        return static_cast<int>(Whole(rules["hp"]) + number * Whole(rules["hpPerRound"]));
    }
    // The list starts over at its end: with 3 entries, round 4 takes the one at index 1.
    int64_t GetGems() const { return Whole(rules["gems"].Items()[round % std::ssize(rules["gems"].Items())]); }

    // The club's sum includes the player's own score, which is taken off again.
    int64_t CountOthersHits() const { return Competition::Measure(Describe(*FindMyClub(call))) - score; }

    DidaRuvevozBonusWheelResultInfo GiveBonus(int64_t numerator) const {
        DidaRuvevozBonusWheelResultInfo bonus;
        for (const Json& card : rules["bonuses"].Items()) {
            auto info = FromJson<DidaRuvevozBonusInfo>(card);
            // Credits follow the stakes first; then the amounts of all cards follow the bet, so
            // that the client sees the won card at the amount that is paid.
            if (info.type == RewardType::CREDIT) info.amount = AtStakes(call, info.amount);
            info.amount = Hundredths(info.amount, numerator);
            bonus.bonusInfoList.push_back(info);
        }
        bonus.bonusIndex = Draw(rules["bonusChances"]);
        const DidaRuvevozBonusInfo& won = bonus.bonusInfoList[bonus.bonusIndex];
        Receive<RewardType::CREDIT, RewardType::GEM>(won.type, won.amount);
        return bonus;
    }
};

void EnterRaid(Call& call, const DidaRuvevozEnterRequest& request, DidaRuvevozEnterResponseV1& answer) {
    const Raid raid(call);
    const ClubRecord& club = raid.Need(request.eventId);
    raid.LetOthersPlay(true);
    answer.energy = raid.energy;
    answer.energyForSpin = raid.GetPrice();
    answer.roundBalanceInfo = raid.DescribeRound();
    answer.roundBossInfo = raid.DescribeBoss();
    // Has to come after the others have played, or their latest victories would be missing until
    // the next time he enters.
    answer.updatedTotalCompletedRound = raid.TakeFinishedByOthers();
    answer.didaRuvevozCooltime = raid.GetFreeEnergyRest();
    answer.lastVideoAdsClaimTimestamp = raid.lastFree;
    answer.clubInfo = *club.clubInfo;
    raid.TellStandings(answer);
}

void AnswerStandings(Call& call, const DidaRuvevozInfoRequest& request, DidaRuvevozInfoResponse& answer) {
    const Raid raid(call);
    raid.Need(request.eventId);
    raid.TellStandings(answer);
}

// The request names the bet that is chosen, whatever its field is called.
void SpinRaid(Call& call, const DidaRuvevozSpinRequest& request, DidaRuvevozSpinResponseV1& answer) {
    const Raid raid(call);
    raid.Need(request.eventId);
    raid.Spin(answer, request.maxBetMultiplyNumerator);
    // He has watched this round, so the next entry reports only bosses that fall from here on.
    raid.MarkSeen();
    raid.TellRise();
    answer.energy = raid.energy;
}

DidaRuvevozEnterInfoV1 DescribeRaid(Call& call) {
    const Raid raid(call);
    DidaRuvevozEnterInfoV1 info{.energy = raid.energy, .energyForSpin = raid.GetPrice()};
    for (const Competition::Bundle& bundle : raid.GetBundles())
        info.energyBundleInfoList.push_back({.bet = bundle.bet,
                                             .gaugeType = static_cast<DidaRuvevozEnergyBundleGaugeType>(bundle.size),
                                             .totalEnergyBundleEarning = bundle.energy});
    return info;
}

const Feature BOSS_RAID{
    {"/v1/boss_raiders/enter", EnterRaid},
    {"/v0/boss_raiders/info", AnswerStandings},
    {"/v1/boss_raiders/spin", SpinRaid},
    {"/v1/boss_raiders/video_acls/claim",
     ClaimFreeEnergy<Raid, DidaRuvevozAdsClaimRequest, DidaRuvevozAdsClaimResponseV1,
                     &DidaRuvevozAdsClaimResponseV1::didaRuvevozCooltime>},
    {EarnEnergy<Raid>},
    {TellEnd<Raid>},
    {TellResult<Raid>},
};
const EndRule RAID_ROUNDS{SettleRound<Raid>};
const CommonGame BOSS_RAID_GAME{EventInfoType::BOSS_RAIDERS, DescribeRaid};
const RewardKinds RAID_REWARDS{{RewardType::BOSS_RAIDERS_ENERGY,
                                GiveEnergy<Raid, RewardInfoValueDidaRuvevozEnergy, RewardResultDidaRuvevozEnergy>}};

}

}

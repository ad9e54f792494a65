/*
 * Plays a deal as a small raid of its own, with its numbers kept under its id. A reward opens
 * deals and puts a letter for each in the inbox; entering shows where the deal stands, and each
 * spin uses one up, pays for a hit or gives a bonus. When no spins are left, the letter goes and
 * the totals are told. Until then the deal can be left and taken up again, since nothing of it
 * lives outside the kept numbers.
 */
#include <fmt/core.h>

#include "local/features/Inbox.h"
#include "local/features/Levels.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "local/features/competitions/Competition.h"
#include "wire/messages/Game.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Reward.h"

// A boss raid that the player fights alone, with so many spins. Each hit is paid at once. A deal that isn't finished
// comes back to his inbox whenever that is listed.
namespace Korvane::Local {

namespace {

// The order of the members matters: the references at the end are set up by Field(), which needs
// call and id, so these must be declared before them.
class RaidDeal {
public:
    RaidDeal(Call& call, int64_t id) : call(call), id(id) {}
    static RaidDeal Need(Call& call, const std::string& uuid) {
        const int64_t id = std::strtoll(uuid.c_str(), nullptr, 10);
        const RaidDeal deal(call, id);
        // The number is turned back into text and compared, because strtoll stops at the first
        // character that doesn't fit: "12abc" reads as 12, but doesn't equal "12" and is refused.
        if (id < 1 || id > CountDeals(call) || uuid != deal.GetUuid())
            throw Refusal{Error::BOSS_RAIDERS_DEAL_UUID_MISMATCH_ERROR};
        // A deal whose spins are used up keeps its id but can't be entered or spun again.
        if (deal.spins < 1) throw Refusal{Error::BOSS_RAIDERS_DEAL_NOT_EXIST_ERROR};
        return deal;
    }
    static int64_t& CountDeals(Call& call) { return call.player.Count("boss_deal/count"); }

    std::string GetUuid() const { return std::to_string(id); }

    void Open(const RewardInfoValueDidaRuvevozDeal& promise) const {
        // A promise of 0 spins still gives one, and a missing multiplier counts as 100.
        spins = std::max(promise.spinPerDeal, 1);
        theme = std::max(promise.themeId, 1);
        numerator = WithLevel(call, promise.multiplier > 0 ? promise.multiplier : 100, "didaRuvevozDeal");
        // Only after the multiplier is set, because the hit points are scaled by it.
        hp = DescribeRound().hpCoin;
    }

    // Unless it waits there already.
    void SendToInbox() const {
        // The letter is known by the id that was kept when it was sent. If it is gone while spins
        // are left, a new one is written with the spins of that moment.
        for (const InboxInfoV1& item : GetInbox(call))
            if (item.id == inboxId) return;
        auto item = FromJson<InboxInfoV1>(rules["letter"]);
        item.type = InboxTypes::BOSS_RAIDERS_DEAL;
        item.extraData = InboxExtraDidaRuvevozDeal{
            .themeId = static_cast<int>(theme), .spinPerDeal = static_cast<int>(spins), .groupId = GetUuid()};
        // Named with its namespace, since the method of the same name hides the function.
        inboxId = Local::SendToInbox(
            call, item,
            InboxResultDidaRuvevozDeal{
                .dealUuid = GetUuid(), .themeId = static_cast<int>(theme), .spinCount = static_cast<int>(spins)});
    }

    // Rounds count from 0. With 1000 hit points, 200 more per round and a bonus of 500, round 2
    // has 1400 hit points and a bonus of 1500, both before scaling.
    DidaRuvevozDealRoundInfo DescribeRound() const {
        return {.round = static_cast<int>(round),
                .hpCoin = Scale(Whole(rules["hp"]) + round * Whole(rules["hpPerRound"])),
                .clearBonus = Scale(Whole(rules["clearBonus"]) * (round + 1))};
    }
    int GetBoss() const { return static_cast<int>(round % Whole(rules["bosses"])); }
    MessageList<DidaRuvevozWheelCandidate> GetWheel() const {
        MessageList<DidaRuvevozWheelCandidate> wheel;
        for (const Json& field : rules["wheel"].Items()) {
            auto candidate = FromJson<DidaRuvevozWheelCandidate>(field);
            // Scaled here, so that the wheel shown on entering and the hit of a spin use the same
            // damage. Hit() must not scale it again.
            if (auto* const attack = candidate.info.As<DidaRuvevozAttackWheelCandidateInfo>())
                attack->baseAttackDamage = Scale(attack->baseAttackDamage);
            wheel.push_back(std::move(candidate));
        }
        return wheel;
    }

    void Spin(DidaRuvevozDealSpinResponse& answer) const {
        // Taken off first, so that the counts in the result are right and a bonus can add to what
        // is left.
        --spins;
        answer.wheelResultIndex = DrawField(call, "boss_deal", rules["chances"]);
        // A copy, because GetWheel() returns a temporary list and attack points into this field.
        const DidaRuvevozWheelCandidate field = GetWheel()[answer.wheelResultIndex];
        const auto* const attack = field.info.As<DidaRuvevozAttackWheelCandidateInfo>();
        answer.wheelResultInfo = DidaRuvevozDealWheelResultInfo{
            .type = field.type, .info = attack ? AnyMessage(Hit(*attack)) : AnyMessage(GiveBonus())};
        // Looked at after the bonus: a last spin that wins 3 more leaves 3, and the deal goes on.
        if (spins > 0) return;
        RemoveFromInbox(call, inboxId);
        int tier = 0;
        // Counts the thresholds that are reached. With 100, 500 and 1000, a total of 600 gives 2.
        for (const Json& least : rules["tiers"].Items()) tier += credit >= Scale(Whole(least));
        answer.endInfo = DidaRuvevozDealEndInfo{.totalEarnCredit = credit,
                                                .totalEarnGem = gems,
                                                .jackpotType = static_cast<DidaRuvevozDealJackpotType>(tier)};
    }

private:
    int64_t& Field(std::string_view name) const { return call.player.Number(fmt::format("boss_deal/{}/{}", id, name)); }
    int64_t Scale(int64_t coins) const { return Hundredths(coins, numerator); }

    // Gives the coins to the player and keeps the deal's own total in step for the summary.
    void Pay(int64_t coins) const {
        Earn(call, coins);
        credit += coins;
    }

    DidaRuvevozDealAttackWheelResultInfo Hit(const DidaRuvevozAttackWheelCandidateInfo& attack) const {
        // The whole damage is paid, even if the boss had fewer hit points left.
        DidaRuvevozDealAttackWheelResultInfo result{.hitType = attack.hitType, .earnCredit = attack.baseAttackDamage};
        hp = std::max<int64_t>(hp - attack.baseAttackDamage, 0);
        result.remainingHp = hp;
        if (hp == 0) {
            // The bonus belongs to the fallen boss and is read before the round moves on. The
            // remaining 0 stays in the answer, while the next boss's hit points are told apart.
            result.earnCredit += DescribeRound().clearBonus;
            ++round;
            result.nextRoundBalanceInfo = DescribeRound();
            result.nextRoundBossIndex = GetBoss();
            hp = DescribeRound().hpCoin;
        }
        Pay(result.earnCredit);
        result.totalCredit = credit;
        result.spinCount = static_cast<int>(spins);
        return result;
    }

    DidaRuvevozDealBonusWheelResultInfo GiveBonus() const {
        DidaRuvevozDealBonusWheelResultInfo bonus;
        for (const Json& card : rules["bonuses"].Items()) {
            auto info = FromJson<DidaRuvevozDealBonusInfo>(card);
            if (info.type == RewardType::CREDIT) info.amount = Scale(info.amount);
            bonus.bonusInfoList.push_back(info);
        }
        // Each card is equally likely, unlike the fields of the wheel, which have chances.
        bonus.bonusIndex = static_cast<int>(call.chance() % bonus.bonusInfoList.size());
        const DidaRuvevozDealBonusInfo& won = bonus.bonusInfoList[bonus.bonusIndex];
        // Coins go through Pay(), which adds to the total; gems are added to theirs here. A card
        // of another type gives spins.
        if (won.type == RewardType::CREDIT) Pay(won.amount);
        else if (won.type == RewardType::GEM) EarnGems(call, won.amount), gems += won.amount;
        else spins += won.amount;
        bonus.spinCount = static_cast<int>(spins);
        bonus.totalCredit = credit;
        bonus.totalGem = gems;
        return bonus;
    }

    Call& call;
    const int64_t id;
    const Json& rules = call.catalogue["boss_deal"];

public:
    int64_t &spins = Field("spins"), &theme = Field("theme"), &numerator = Field("numerator"), &round = Field("round"),
            &hp = Field("hp"), &credit = Field("credit"), &gems = Field("gems"), &inboxId = Field("inbox");
};

RewardResultDidaRuvevozDeal GiveDeals(Call& call, const RewardInfoValueDidaRuvevozDeal& promise) {
    for (int i = 0; i < std::max(promise.dealCount, 1); ++i) {
        // The count is raised first and becomes the id, so ids start at 1 and a new deal doesn't
        // touch an older one.
        const RaidDeal deal(call, ++RaidDeal::CountDeals(call));
        deal.Open(promise);
        deal.SendToInbox();
    }
    return {.dealCount = promise.dealCount, .spinPerDeal = promise.spinPerDeal};
}

template <class Response>
void ReturnRaidDeals(Call& call, Response& answer) {
    // Goes through all deals so far and passes over those without spins. The inbox is read only
    // afterwards, so that returned letters are in it.
    for (int64_t id = 1; id <= RaidDeal::CountDeals(call); ++id)
        if (const RaidDeal deal(call, id); deal.spins > 0) deal.SendToInbox();
    answer.inboxList = GetInbox(call);
}

void EnterDeal(Call& call, const DidaRuvevozDealEnterRequest& request, DidaRuvevozDealEnterResponse& answer) {
    const RaidDeal deal = RaidDeal::Need(call, request.dealUuid);
    answer.themeId = static_cast<int>(deal.theme);
    answer.bossIndex = deal.GetBoss();
    answer.roundBalanceInfo = deal.DescribeRound();
    answer.wheelCandidateList = deal.GetWheel();
    answer.spinCount = static_cast<int>(deal.spins);
    answer.remainingHp = deal.hp;
    answer.credit = deal.credit;
    answer.gem = deal.gems;
    int64_t sum = 0;
    for (const DidaRuvevozWheelCandidate& field : answer.wheelCandidateList)
        if (const auto* const attack = field.info.As<DidaRuvevozAttackWheelCandidateInfo>())
            sum += attack->baseAttackDamage;
    // The average over all fields, where a bonus field counts as no damage: 100, 200, 300 and one
    // bonus give 600 / 4 = 150.
    answer.expectedDamage = sum / std::ssize(answer.wheelCandidateList);
}

void SpinDeal(Call& call, const DidaRuvevozDealSpinRequest& request, DidaRuvevozDealSpinResponse& answer) {
    RaidDeal::Need(call, request.dealUuid).Spin(answer);
}

const RewardKinds RAID_DEAL_REWARDS{{RewardType::BOSS_RAIDERS_DEAL, GiveDeals, RewardRow::BY_INBOX}};
const Feature RAID_DEALS{
    {"/v0/boss_raiders_deal/enter", EnterDeal},
    {"/v0/boss_raiders_deal/spin", SpinDeal},
    {ReturnRaidDeals<LobbyResponseV8>},
    {ReturnRaidDeals<InboxListResponseV1>},
};

}

}

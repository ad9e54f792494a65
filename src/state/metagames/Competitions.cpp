/*
 * Reads and updates the running competition's blackboard, with one set of methods serving both
 * competitions because ARENA and RAID differ only in the event they ask for and the keys they
 * read. A server answer is written into that blackboard by Take, and the tallies the answer leaves
 * to the client are then adjusted by AddToMember and AddToClub. Nothing is cached in the objects:
 * energy, bets and ranks are read from the blackboard again on each call. So the order matters in
 * the Enter and TakeSpin functions, where the answer has to be in place before anything is derived
 * from it.
 */
#include "state/metagames/Competitions.h"

#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "engine/files/Preferences.h"
#include "events/EventSender.h"
#include "state/PlayerRecord.h"
#include "state/UserSync.h"
#include "state/metagames/MetaGameInfo.h"
#include "state/metagames/MetaGames.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "wire/enums/Event.h"
#include "wire/messages/Club.h"
#include "wire/messages/Common.h"
#include "wire/messages/Game.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using BlackboardUtils::SetOrCreateValue;
using namespace ClientModels;

// The strings are blackboard keys and have to match the state letter for letter, because a number
// under a key that is not found reads as 0 without any error. Designated initializers also have to
// keep the order in which the class declares its members.
const Competition Competition::ARENA{.event = EventInfoType::CLUB_ARENA,
                                     .result = "result",
                                     .bet = "currentBetMultiplyNumerator",
                                     .cooltime = "videoAdsCooltime",
                                     .bundleSize = "bundleType",
                                     .bundleEnergy = "maximumEnergy",
                                     .clubs = "clubRankingList",
                                     .clubRank = "ranking",
                                     .clubScore = "totalPoint",
                                     .members = "clubMemberContribution",
                                     .memberName = "name",
                                     .memberScore = "point",
                                     .clubUnit = "<sprite name=Star>",
                                     .memberUnit = "<sprite name=Star>",
                                     .rankPrizes = "finalRewardRank",
                                     .percentilePrizes = "finalRewardPercentile"};
const Competition Competition::RAID{.event = EventInfoType::BOSS_RAIDERS,
                                    .result = "wheelResultInfo",
                                    .bet = "curentBetMultiplyNumerator",
                                    .cooltime = "didaRuvevozCooltime",
                                    .bundleSize = "gaugeType",
                                    .bundleEnergy = "totalEnergyBundleEarning",
                                    .clubs = "clubRankInfoList",
                                    .clubRank = "rank",
                                    .clubScore = "totalCompletedRound",
                                    .members = "contributionInfoList",
                                    .memberName = "userName",
                                    .memberScore = "totalAttack",
                                    .clubUnit = "👹",
                                    .memberUnit = "💥",
                                    .rankPrizes = "finalRewardRankPayTypeInfo",
                                    .percentilePrizes = "finalRewardPercentilePayTypeInfo"};

namespace {

// The maps of one have larger numbers than those of the other.
template <class... Maps>
void ForEachEntry(Blackboard* bb, const char* key, auto take) {
    // The variable holds a map of one type, so at most one of the listed types matches and the
    // others return at once. The null pointers only carry the type into the lambda and are never
    // dereferenced. A missing variable, or a map of a type not listed, yields no entries.
    const Variable* const variable = bb ? bb->GetVariable(key) : nullptr;
    if (!variable) return;
    const auto tryMap = [&]<class Map>(const Map*) {
        if (!variable->Is<Map>()) return;
        for (const auto& [entry, value] : variable->Get<Map>()) take(entry, value);
    };
    (tryMap(static_cast<const Maps*>(nullptr)), ...);
}

}

Blackboard* Competition::GetInfo() const { return GetMetaGameEnterInfo(event); }

int Competition::GetEventId() const { return IdOf(GetMetaGameEventInfo(event, false)); }

// Takes a path such as "myState/energy" as well as a plain key, and widens whatever number is
// stored to 64 bits. Null or a missing field gives 0, which lets callers chain lookups without
// checks.
int64_t Competition::ReadNumber(Blackboard* bb, std::string_view path) {
    const Variable* const variable = bb ? BlackboardUtils::FindVariable(bb, path) : nullptr;
    return variable ? variable->GetValue().To<int64_t>() : 0;
}

// The sum is taken before the field is looked up, so a missing field counts as 0 and is created
// with just the amount added. A negative amount subtracts; AddToClub uses that to move ranks.
void Competition::AddTo(Blackboard* bb, std::string_view key, int64_t more) {
    const int64_t sum = ReadNumber(bb, key) + more;
    Variable* const variable = bb ? bb->GetVariable(key) : nullptr;
    if (variable) variable->Set(sum);
    else SetOrCreateValue(bb, key, sum);
}

void Competition::AddEnergy(int64_t more) const { AddTo(GetInfo(), "energy", more); }

// Counts at the plain price, whatever bet is chosen: 250 energy at a price of 100 makes 2 spins,
// and GetGauge shows the remaining 50 of 100. A price of 0, as when no info is there, would divide
// by zero and gives 0 instead.
int64_t Competition::GetSpinCount() const {
    const int64_t price = Get("energyForSpin");
    return price > 0 ? GetEnergy() / price : 0;
}

float Competition::GetGauge() const {
    const int64_t price = Get("energyForSpin");
    return price > 0 ? NumberUtils::GetShare(GetEnergy() % price, price) : 0;
}

// The global denominator stands for the plain price and is there at any energy, so the list is
// never empty. Say it is 100 and the map holds 50 with {200} and 500 with {300}: 120 energy gives
// 100 and 200.
List<int64_t> Competition::GetBets() const {
    List<int64_t> bets{NumberUtils::GetGlobalDenominator()};
    ForEachEntry<Dictionary<int64_t, List<int64_t>>, Dictionary<int, List<int>>>(
        GetInfo(), "maxBetMultiplyNumeratorByEnergyList", [&](int64_t least, const auto& numerators) {
            if (least <= GetEnergy())
                for (const int64_t numerator : numerators) bets.push_back(numerator);
        });
    return bets;
}

// One that the energy no longer unlocks is lowered to the next that it does.
int64_t Competition::GetBet() const {
    const int64_t chosen = Get(bet);
    int64_t reached = NumberUtils::GetGlobalDenominator();
    for (const int64_t each : GetBets())
        if (each <= chosen) reached = std::max(reached, each);
    return reached;
}

// The denominator is stored beside the numerator, so that readers of the blackboard have both
// halves of the fraction.
void Competition::SetBet(int64_t numerator) const {
    SetOrCreateValue(GetInfo(), "baseBetMultiplyNumerator", NumberUtils::GetGlobalDenominator());
    SetOrCreateValue(GetInfo(), bet, numerator);
}

// Each entry the energy reaches replaces the one before it, so the last one met wins and the
// result depends on the order in which the map is walked. With no entry reached it is the plain
// price.
int64_t Competition::GetDefaultBet() const {
    int64_t numerator = NumberUtils::GetGlobalDenominator();
    ForEachEntry<Dictionary<int64_t, int64_t>, Dictionary<int, int>>(GetInfo(), "defaultBetMultiplyNumeratorByEnergy",
                                                                     [&](int64_t least, int64_t value) {
                                                                         if (least <= GetEnergy()) numerator = value;
                                                                     });
    return numerator;
}

// Uses GetBet and not the stored choice, so the price follows the bet down when the energy drops.
int64_t Competition::GetPrice() const {
    return NumberUtils::GetMultiplierNumeratorValue(Get("energyForSpin"), GetBet());
}

// The whole part is the size of the last bundle whose bet is not above slotBet, the fraction how
// far slotBet has come among the bundles of that size. For sizes 1, 1, 2, 2, 2 at bets 10 to 50 in
// tens, a bet of 40 gives level 2, step 1 and count 3, so 2.33.
float Competition::GetBetLevel(int64_t slotBet) const {
    int64_t level = 0;
    int step = 0, count = 0;
    const auto bundles = ReadValue<BlackboardList>(GetInfo(), "energyBundleInfoList");
    const auto getLevel = [this](Blackboard* bundle) {
        // A bundle without energy counts as size 0, whatever size it names.
        return ReadNumber(bundle, bundleEnergy) > 0 ? ReadNumber(bundle, bundleSize) : 0;
    };
    for (Blackboard* const bundle : bundles) {
        // Stopping here relies on the bundles being sorted by rising bet.
        if (ReadNumber(bundle, "bet") > slotBet) break;
        const int64_t before = std::exchange(level, getLevel(bundle));
        // The step starts again at 0 whenever the size changes, so it stays below the count and
        // the fraction below 1.
        step = level == before ? step + 1 : 0;
    }
    // Counts over the whole list, also past slotBet. A level above 0 came from one of these
    // bundles, so the count is at least 1 and the division below holds.
    for (Blackboard* const bundle : bundles) count += getLevel(bundle) == level;
    return level > 0 ? static_cast<float>(level) + static_cast<float>(step) / static_cast<float>(count) : 0;
}

// A null club gives an empty place with rank 0. The null check in isMine matters because a missing
// club reads as id 0, which would otherwise match a player whose own club id is 0.
Competition::Place Competition::DescribeClub(Blackboard* club) const {
    return {.rank = static_cast<int>(ReadNumber(club, clubRank)),
            .name = ReadValue<std::string>(club, "clubName"),
            .symbol = ReadValue<std::string>(club, "clubSymbol"),
            .score = ReadNumber(club, clubScore),
            .unit = clubUnit,
            .clubId = ReadNumber(club, "clubId"),
            .isMine = club && ReadNumber(club, "clubId") == GetMyClubId()};
}

// Members carry no rank that is read here; it comes from the zero-based position, so the list has
// to be in order of score. AddToMember sorts it again after each change for that reason.
Competition::Place Competition::DescribeMember(Blackboard* member, int index) const {
    const auto userId = ReadValue<std::string>(member, "userId");
    return {.rank = member ? index + 1 : 0,
            .name = ReadValue<std::string>(member, memberName),
            .score = ReadNumber(member, memberScore),
            .unit = memberUnit,
            .userId = userId,
            .isMine = member && userId == GetMyUserId()};
}

// Sorts from the highest score down. The sort is stable, so members with equal scores keep their
// order and the player passes only those he has really beaten.
void Competition::AddToMember(int64_t more) const {
    const BlackboardList all = GetMembers();
    AddTo(FindElement(all, "userId", GetMyUserId()), memberScore, more);
    if (!all.empty())
        std::ranges::stable_sort(*all, std::greater(),
                                 [this](Blackboard* each) { return ReadNumber(each, memberScore); });
}

// The rank numbers stay with the positions while the clubs move. With ranks 4, 5, 6 and scores 90,
// 80, 75, adding 10 to the last club makes 85: it moves to the middle and gets rank 5, and the
// club it passed gets 6. If the player's club is not in the list, nothing changes.
void Competition::AddToClub(int64_t more) const {
    const BlackboardList all = GetClubs();
    Blackboard* const mine = FindElement(all, "clubId", GetMyClubId());
    if (!mine) return;
    AddTo(mine, clubScore, more);
    std::vector<int64_t> ranks;
    // The ranks have to be noted before the sort, while they still match the positions.
    for (Blackboard* const club : all) ranks.push_back(ReadNumber(club, clubRank));
    std::ranges::stable_sort(*all, std::greater(), [this](Blackboard* each) { return ReadNumber(each, clubScore); });
    // Adding the difference between the wanted and the present rank sets the wanted one.
    for (size_t i = 0; i < all.size(); ++i) AddTo(all[i], clubRank, ranks[i] - ReadNumber(all[i], clubRank));
    const int64_t rank = ReadNumber(mine, clubRank), count = std::ssize(*all);
    AddTo(GetInfo(), "clubRank", rank - Get("clubRank"));
    // The percentile is the rank's share of the list, rounded up: rank 3 of 8 gives (300 + 7) / 8
    // = 38. The minimum with 0 lets it only improve, so a stored 40 becomes 38 while a stored 30
    // stays.
    AddTo(GetInfo(), "percentile", std::min((rank * 100 + count - 1) / count - Get("percentile"), int64_t{0}));
}

// Keeps the order of the map, which FindPrize depends on.
Competition::Prizes Competition::GetPrizes(const char* key) const {
    Prizes prizes;
    ForEachEntry<Dictionary<int, int64_t>>(GetInfo(), key,
                                           [&](int last, int64_t prize) { prizes.emplace_back(last, prize); });
    return prizes;
}

// Takes the first prize whose last place is not before the given one, so the prizes have to be
// sorted by rising place. For last places 1, 3 and 10, place 2 gives index 1, while 0 and 11 give
// -1.
int Competition::FindPrize(const Prizes& prizes, int64_t place) {
    const auto found = std::ranges::find_if(prizes, [place](const auto& prize) { return place <= prize.first; });
    return place < 1 || found == prizes.end() ? -1 : static_cast<int>(found - prizes.begin());
}

// An answer that comes when the event's info is gone is dropped.
void Competition::Take(const MessageTable& table, const void* answer) const {
    if (Blackboard* const info = GetInfo()) ClientAPI2Blackboard::Serialize(info, table, answer);
}

void Competition::ForgetResult() const { BlackboardUtils::DestroyBlackboard(GetInfo(), result); }

Blackboard* DidaRuvevozUtils::DidaRuvevozInfo() { return Competition::RAID.GetInfo(); }

// Compares with the energy that BackUpInfo stored when it was last shown. It sets a mark of 1 and
// not the difference: going from 50 to 80 stores 1, not 30.
void DidaRuvevozUtils::RecheckEarnItemCount() {
    Blackboard* const info = DidaRuvevozInfo();
    if (ReadValue<int64_t>(info, "energy") > ReadValue<int64_t>(info, "prevCurrentEnergy"))
        SetOrCreateValue(info, "energyEarning", int64_t{1});
}

void DidaRuvevozUtils::BackUpInfo() {
    if (Blackboard* const info = DidaRuvevozInfo())
        SetOrCreateValue(info, "prevCurrentEnergy", Competition::RAID.GetEnergy());
}

int DidaRuvevozUtils::GetThemeId() { return GetMetaGameId(GetMetaGameEventInfo(EventInfoType::BOSS_RAIDERS, true)); }

// The default bet depends on the energy and the table in the state, so the answer has to be taken
// first.
void DidaRuvevozUtils::Enter(const DidaRuvevozEnterResponseV1& answer) {
    Competition::RAID.Take(answer);
    Competition::RAID.SetBet(Competition::RAID.GetDefaultBet());
    // Its leader may have changed it meanwhile.
    if (answer.clubInfo && answer.clubInfo->id == GetMyClubId())
        ClientAPI2Blackboard::SerializeChild(MainBlackboard::Get(), "clubInfo", answer.clubInfo);
}

// The old result goes before the answer is written, so none of it can pass for the new one. Only
// an attack changes the tallies; a wheel result of another kind ends after the general update.
void DidaRuvevozUtils::TakeSpin(const DidaRuvevozSpinResponseV1& answer) {
    const Competition& raid = Competition::RAID;
    raid.ForgetResult();
    raid.Take(answer);
    TakeUserSync(answer);
    const auto* const hit =
        answer.wheelResultInfo ? answer.wheelResultInfo->info.As<DidaRuvevozAttackWheelResultInfo>() : nullptr;
    if (!hit) return;
    raid.AddToMember(hit->attack);
    Blackboard* const info = raid.GetInfo();
    // Has to come before the next boss is written below, or the hit points left to the old boss
    // would end up on the new one.
    SetOrCreateValue(ReadValue<Ref<Blackboard>>(info, "roundBossInfo"), "hp", hit->hp);
    // Both parts of the next round are needed to move on; without them the boss still stands.
    if (!hit->nextRoundBalanceInfo || !hit->nextRoundBossInfo) return;
    ClientAPI2Blackboard::SerializeChild(info, "roundBalanceInfo", hit->nextRoundBalanceInfo);
    ClientAPI2Blackboard::SerializeChild(info, "roundBossInfo", hit->nextRoundBossInfo);
    // The raid scores clubs by completed rounds, so a fallen boss counts 1, whatever the damage
    // was.
    raid.AddToClub(1);
}

Blackboard* ClubArenaUtils::ClubArenaInfo() { return Competition::ARENA.GetInfo(); }

namespace ClubArenaUtils {

namespace {

constexpr const Competition& ARENA = Competition::ARENA;
constexpr const char* HELP_COUNT = "CLUB_ARENA_POINT_TAKEN_COUNT";  // as "yyyyMMdd:n"

// Keeps three tallies in step: the player's own state, his entry in the member list and his club's
// score.
void AddPoints(int64_t more) {
    Blackboard* const me = ReadValue<Ref<Blackboard>>(ClubArenaInfo(), "myState");
    SetOrCreateValue(me, "point", ReadValue<int64_t>(me, "point") + more);
    ARENA.AddToMember(more);
    ARENA.AddToClub(more);
}

// Zero padding makes this nine characters with the colon, so a day compares as a prefix and the
// count starts right after it.
std::string GetToday() {
    const Date today = TimeUtils::GetCurrentDateTime();
    return fmt::format("{:04}{:02}{:02}:", today.year, today.month, today.day);
}

}

void Enter(const ClubArenaEnterResponse& answer) {
    ARENA.Take(answer);
    // The answer brings the energy inside myState, while the methods here read it at the top.
    // Adding the difference levels the two: with 120 held and 150 told, 30 is added. This comes
    // before the default bet, which depends on it.
    ARENA.AddEnergy(ARENA.Get("myState/energy") - ARENA.GetEnergy());
    ARENA.SetBet(ARENA.GetDefaultBet());
    SetOrCreateValue(ClubArenaInfo(), "targetUserId", std::string());
}

void TakeSpin(const ClubArenaSpinResponse& answer) {
    ARENA.ForgetResult();
    ARENA.Take(answer);
    TakeUserSync(answer);
    if (!answer.result) return;
    if (const auto* const points = answer.result->result.As<ClubArenaSpinResultPoint>()) AddPoints(points->point);
    Blackboard* const me = ReadValue<Ref<Blackboard>>(ClubArenaInfo(), "myState");
    // Shields stay with the player; unlike points they count neither for the member list nor for
    // the club.
    if (const auto* const shields = answer.result->result.As<ClubArenaSpinResultShield>())
        SetOrCreateValue(me, "shield", ReadValue<int64_t>(me, "shield") + shields->shield);
}

// Unlike a spin, this keeps the last result, because its type decides below what the opponent
// loses.
void TakeAttack(const ClubArenaAttackResponse& answer) {
    ARENA.Take(answer);
    AddPoints(answer.addedPoint);
    Blackboard* const opponent = ReadValue<Ref<Blackboard>>(ClubArenaInfo(), "opponentState");
    // The player's points include his bet, the opponent's loss does not: 300 points at a threefold
    // bet cost the opponent 100. The stored bet is read and not GetBet, which could be lower by
    // now if the energy has dropped.
    const int64_t taken = NumberUtils::GetDevideNumeratorValue(answer.addedPoint, ARENA.Get(ARENA.bet));
    const auto type = ReadValue(ClubArenaInfo(), "result/type", ClubArenaSpinResultType::UNKNOWN);
    // A shield takes the blow and costs the opponent one shield instead of points, except against
    // a steal, which goes past it.
    const bool isParried = answer.opponentHasShield && type != ClubArenaSpinResultType::STEAL;
    const char* const lost = isParried ? "shield" : "point";
    const int64_t left = ReadValue<int64_t>(opponent, lost) - (isParried ? 1 : taken);
    SetOrCreateValue(opponent, "basePoint", taken);  // the toast counts up from it
    // A loss larger than what is left stops at 0: 80 points less 100 leave 0.
    SetOrCreateValue(opponent, lost, std::max<int64_t>(left, 0));
    // Comes last, as it writes to the same blackboard and what the server tells replaces the
    // values worked out above.
    if (answer.newOpponentState) ClientAPI2Blackboard::Serialize(opponent, answer.newOpponentState);
}

void TakeRevenge(const ClubArenaRevengeResponse& answer, int64_t takenTime) {
    ARENA.Take(answer);
    RemoveElement(ClubArenaInfo(), "revengeList", "takenTime", takenTime);
}

// A count kept from another day does not match today's prefix and reads as 0, so nothing has to
// reset it at midnight. CountHelp then writes today's prefix with 1.
int GetHelpCount() {
    const std::string kept = Preferences::Current().GetText(HELP_COUNT), today = GetToday();
    return kept.starts_with(today) ? std::atoi(kept.c_str() + today.size()) : 0;
}

void CountHelp() { Preferences::Current().SetText(HELP_COUNT, GetToday() + std::to_string(GetHelpCount() + 1)); }

}

}

/*
 * Keeps the player's chest, shields, opponent and list of attackers in one saved state, with the
 * attack that is still open beside it. Entering finishes that attack, catches up on what the
 * residents have done meanwhile, and finds an opponent if needed; a spin needs one to be there.
 * Points, shields and bonuses are settled within the spin, while an attack or a steal is stored
 * and carried out by Attack(). Since that strikes whoever is the opponent at the time, it must be
 * finished before another is met on request. End() closes the event with the verdict on the
 * standings.
 */
#include "engine/base/Saturating.h"
#include "local/features/Levels.h"
#include "local/features/News.h"
#include "local/features/Rewards.h"
#include "local/features/competitions/Competition.h"
#include "local/features/metagames/CommonGame.h"
#include "local/features/social/Residents.h"
#include "wire/messages/Game.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"
#include "wire/messages/Reward.h"
#include "wire/messages/Social.h"

// The arena of the clubs: the wheel fills the player's chest, and lets him take points out of an opponent's. Members of
// the other clubs attack him by the hour. An attack that the wheel has brought is carried out when the client asks for
// it, or else before the next thing that it does.
namespace Korvane::Local {

namespace {

// The list has the newest attack first; beyond this size the oldest are dropped.
constexpr size_t MOST_REVENGES = 30;

// Like the raid, it is built for each request and works on references to kept data, which is why
// const methods can change it.
class Arena : public Competition {
public:
    using Earned = ClubArenaEnergyUpdateInfo;
    static constexpr auto RANKING = &LobbyResponseV8::clubArenaRankingPopupInfo;
    static constexpr auto RESULT = &ClubInfoResponse::clubArenaRewardPopup;

    explicit Arena(Call& call) : Competition(call, EventInfoType::CLUB_ARENA, "club_arena", "ClubArenaEnterResponse") {}

    // What the others have done by now.
    void LetOthersPlay() const {
        const int64_t pause = Whole(rules["attackMinutes"]) * MINUTE;
        int64_t& last = Past(call, Number("lastAttack"));
        // Otherwise the clock starts no earlier than the event, so that no attack is dated before
        // it.
        last = score > 0 ? std::max(last, start) : call.now;  // who has nothing can't lose it
        // One attack for each full pause. With 60 minutes, a last attack at 10:00 and now 12:30,
        // they come at 11:00 and 12:00, and the half hour left over counts towards the next. The
        // clubs are ranked once, and only if an attack is due.
        if (score > 0 && last + pause <= call.now)
            for (const auto clubs = RankClubs(); last + pause <= call.now; last += pause)
                SufferAttack(last + pause, clubs);
        // 0 means that no help is on its way. It is set back before the points are returned, so
        // that they come once for each request.
        if (int64_t& due = Until(call, Number("helpAt"), GetTimeToHelp()); due != 0 && due <= call.now) {
            due = 0;
            BringBack(*FindMyClub(call));
        }
        LetResidentAsk(*FindMyClub(call));
    }

    int Spin(ClubArenaSpinResponse& answer, int64_t numerator) const {
        // There is room for one open attack. Without this, the new one would overwrite it and its
        // points would be lost.
        FinishAttack();
        Pay(numerator);
        answer.wheelResultIndex = Draw(rules["chances"]);
        answer.result =
            Play(FromJson<ClubArenaWheelCandidate>(constants["wheelCandidateList"].Items().at(answer.wheelResultIndex)),
                 numerator);
        if (answer.result->result.As<ClubArenaSpinResultAttack>() ||
            answer.result->result.As<ClubArenaSpinResultSteal>()) {
            // Copied into the saved data, since the attack is carried out in a later request. The
            // numerator is stored with it and also marks the attack as open.
            open = *answer.result;
            Number("numerator") = numerator;
        }
        return answer.wheelResultIndex;
    }

    bool HasAttack() const { return Number("numerator") > 0; }
    // Needs an opponent and an open attack, as it dereferences both.
    ClubArenaAttackResponse Attack() const {
        ClubArenaPersonalSimpleWithProfile& opponent = *state.opponentState;
        // Set to 0 at once, so that the same attack can't be carried out twice.
        const int64_t numerator = std::exchange(Number("numerator"), 0);
        int64_t taken;
        // Noted before the shield is used up, and told even for a steal, which the shield doesn't
        // stop.
        ClubArenaAttackResponse hit{.opponentHasShield = opponent.shield > 0};
        if (const auto* const steal = open.result.As<ClubArenaSpinResultSteal>()) {
            // Rounded up, so that a steal from a small chest still takes something: 15 percent of
            // 250 is 37.5 and gives 38.
            taken = (opponent.point * steal->percentage + 99) / 100;
            opponent.point -= taken;
        } else if (opponent.shield > 0) {
            // A shield costs the opponent nothing but itself, and the player gets a fixed number
            // of points instead of the attack's.
            taken = Whole(constants["shieldAttackPoint"]);
            --opponent.shield;
        } else {
            // No more than he has: an attack of 50 on 30 points takes 30.
            taken = std::min(opponent.point, open.result.As<ClubArenaSpinResultAttack>()->attack);
            opponent.point -= taken;
        }
        // The bet multiplies what the player gains, not what the opponent loses.
        AddPoints(hit.addedPoint = Hundredths(taken, numerator));
        // An empty opponent isn't worth another attack, so the next one is found at once. The
        // answer names a new opponent only in this case.
        if (opponent.point <= 0) {
            MeetOpponent();
            hit.newOpponentState = *state.opponentState;
        }
        return hit;
    }
    void FinishAttack() const {
        if (HasAttack()) Attack();
    }

    // A wished opponent is taken from any other club, even without points. If he isn't found,
    // chance decides among those who have points, leaving out the one before.
    void MeetOpponent(const std::string& wished = {}) const {
        // A copy, because meeting someone replaces the state that it comes from.
        const std::string before = state.opponentState ? state.opponentState->userId : "";
        std::vector<std::pair<const Competitor*, const Competitor::Fighter*>> others;
        // Must stay alive until the end of the method: the candidates are pointers into it.
        const std::vector<Competitor> clubs = RankClubs();
        for (const Competitor& club : clubs)
            for (const Competitor::Fighter& fighter : club.fighters) {
                if (club.club.id == call.player.me.clubId) continue;
                if (fighter.who.userId == wished) return Meet(club, fighter);
                if (fighter.score > 0 && fighter.who.userId != before) others.emplace_back(&club, &fighter);
            }
        const auto& [club, fighter] = others.at(call.chance() % others.size());
        Meet(*club, *fighter);
    }

    void TellRise() const {
        const Rise rise = TakeRise();
        if (rise.clubRank > 0) {
            SayInClub(ChatType::CLUB_ARENA_CLUB_RANKING_UP, ChatDataClubArenaClubRankingUp{.clubRank = rise.clubRank});
            // Remembered for OnBet(), which tells it at a machine and clears it.
            Number("untoldRise") = 1;
        }
        if (rise.memberRank > 0)
            SayInClub(ChatType::CLUB_ARENA_LEADING_CLUB_MEMBER,
                      ChatDataClubArenaLeadingClubMember{.clubMemberRank = rise.memberRank}, true);
    }

    int64_t GetTimeToHelp() const { return Whole(rules["helpMinutes"]) * MINUTE; }
    void AskForHelp(const ClubRecord& club) const {
        // Refused before anything is counted, so a request without an attacker to name doesn't use
        // up one of his helps.
        if (state.myState->leftHelpPopupCount < 1 || state.revengeList.empty())
            throw Refusal{Error::INVALID_CLUB_ARENA_VALUE_ERROR};
        --state.myState->leftHelpPopupCount;
        const UserInfoMe& me = call.player.me;
        const ClubArenaRevengeEntity* worst = &state.revengeList[0];
        // Looks for the greatest loss. Of equal ones the first in the list stays, which is the
        // latest attack: 120, 300, 300 gives the second.
        for (const ClubArenaRevengeEntity& each : state.revengeList)
            if (each.takenPoint > worst->takenPoint) worst = &each;
        PostHelp(club, DescribePlayer<ClubMemberListInfo>(me), worst->userId, worst->name);
        // What BringBack() returns once the time is up. Asking again before then replaces both the
        // amount and the moment.
        Number("helpPoints") = worst->takenPoint;
        Number("helpAt") = call.now + GetTimeToHelp();
    }

    static MessageList<ClubArenaClubRanking> ListClubs(const std::vector<Competitor>& ranking) {
        MessageList<ClubArenaClubRanking> clubs;
        for (const Competitor& each : ranking)
            clubs.push_back({.clubId = each.club.id,
                             .clubName = each.club.name,
                             .clubSymbol = each.club.symbol,
                             .ranking = each.rank,
                             .totalPoint = each.score});
        return clubs;
    }

    // Points are won, lost and brought back through this one place, because the score that ranks
    // him and the point in his state must stay equal. A loss comes as a negative number, and a sum
    // that is too large stops at the limit instead of overflowing.
    void AddPoints(int64_t more) const {
        score = Engine::Saturating::Sum(score, more);
        state.myState->point = score;
    }

    // What is kept of the player, his opponent, and who has attacked him.
    ClubArenaEnterResponse& state = call.player.Kept<ClubArenaEnterResponse>("club_arena/state");
    // Means something only while the kept numerator is above 0.
    ClubArenaSpinResult& open = call.player.Kept<ClubArenaSpinResult>("club_arena/open");

    // In the arena itself nobody hears news, so what happened there is told at a machine.
    void OnBet() const override {
        // The exchange clears the mark, so several rises in the arena are told as one.
        if (std::exchange(Number("untoldRise"), 0))
            Announce(call, PollType::CLUB_ARENA_RANKING_UP, PollDataClubArenaRankingUp());
        constexpr int64_t STILL_TRUE = HOUR / 2;
        // Counted from the moment when a day is left: negative before it, 0 at it. After half an
        // hour the news would no longer be true, so it is left out.
        const int64_t sinceLastDay = call.now - (end - DAY);
        if (end <= 0 || sinceLastDay < 0 || sinceLastDay > STILL_TRUE) return;
        // Holds the event that was told last, so it is said once for each event and needn't be
        // reset when another begins.
        if (std::exchange(Number("lastDayTold"), eventId) != eventId)
            Announce(call, PollType::CLUB_ARENA_ONE_DAY_LEFT, PollDataClubArenaOneDayLeft());
    }

protected:
    void Begin() override {
        // Replaces the whole state, which also empties the opponent and the revenge list. So the
        // player has to enter and meet someone before he can spin.
        state = {.myState = ClubArenaPersonal{.userId = call.player.me.userId,
                                              .eventId = static_cast<int>(eventId),
                                              .leftHelpPopupCount = static_cast<int>(Whole(rules["helps"]))},
                 .pointTaken = ClubArenaPointTaken()};
        open = {};
        // With the numerator at 0 no attack of the last event can strike in this one, and with the
        // help time at 0 no points of that event come back.
        Number("untoldRise") = Number("numerator") = Number("helpAt") = Number("lastAttack") = Number("lastAsked") = 0;
    }

    // The gems wait in the club's news.
    void End() override {
        const ClubRecord* const club = FindMyClub(call);
        // Before the score is looked at, since an open attack may bring the very points that earn
        // him a place.
        FinishAttack();
        if (!club || score <= 0) return;
        // Judged after the last points are in; the news, the result and the popup all draw on this
        // one verdict.
        const Verdict verdict = Judge("finalRewardRank", "finalRewardPercentile");
        PostToClub(call, *club, ClubFeedType::CLUB_ARENA_END_REWARD,
                   ClubFeedClubArenaEndReward{
                       .reward = verdict.DescribeGems(), .rank = verdict.mine.rank, .percentile = verdict.percentile});
        ending = {.point = verdict.mine.score,
                  .gem = verdict.gems,
                  .rank = verdict.mine.rank,
                  .percentile = verdict.percentile,
                  .eventId = static_cast<int>(eventId)};
        Tell(ClubArenaRankingPopupInfo{.clubRanking = ListClubs(verdict.ranking)});
        Announce(call, PollType::CLUB_ARENA_END, PollDataClubArenaEnd());
    }

private:
    ClubArenaRewardPopupInfo& ending = call.player.Kept<ClubArenaRewardPopupInfo>("club_arena/result");

    void Meet(const Competitor& club, const Competitor::Fighter& fighter) const {
        // The points are a copy. What the player takes lowers this copy and not the score by which
        // the resident's club is ranked. One opponent in three has a shield, and the growing
        // number tells two meetings with the same one apart.
        state.opponentState = ClubArenaPersonalSimpleWithProfile{
            .userId = fighter.who.userId,
            .point = fighter.score,
            .shield = static_cast<int64_t>(call.chance() % 3 == 0),
            .name = fighter.who.name,
            .profileUrl = fighter.who.profileUrl,
            .clubId = club.club.id,
            .tier = fighter.who.tier,
            .matchContextId = std::to_string(++call.player.Number("club_arena/matches"))};
    }

    ClubArenaSpinResult Play(const ClubArenaWheelCandidate& field, int64_t numerator) const {
        ClubArenaSpinResult result{.type = field.type};
        // Points and attacks are known by the message that they carry, steals and shields by their
        // type, and whatever is left is a bonus.
        if (const auto* const points = field.info.As<ClubArenaWheelCandidateInfoPoint>()) {
            const int64_t won = Hundredths(points->point, numerator);
            AddPoints(won);
            result.result = ClubArenaSpinResultPoint{.point = won};
        } else if (const auto* const attack = field.info.As<ClubArenaWheelCandidateInfoAttack>()) {
            // Only described here and not yet multiplied by the bet, because Attack() does that
            // when it strikes.
            result.result = ClubArenaSpinResultAttack{.attack = attack->attack};
        } else if (field.type == ClubArenaSpinResultType::STEAL) {
            result.result = ClubArenaSpinResultSteal{.percentage = Whole(constants["stealPercentage"])};
        } else if (field.type == ClubArenaSpinResultType::SHIELD) {
            result.result = AddShields(numerator);
        } else {
            result.result = GiveBonus(numerator);
        }
        return result;
    }

    // Those for which there is no room are energy.
    ClubArenaSpinResultShield AddShields(int64_t numerator) const {
        int64_t& shields = state.myState->shield;
        // One shield for each full 100 of the numerator. At 300, with 2 shields of at most 3, one
        // is added and the other two are turned into energy.
        const int64_t won = numerator / 100, added = std::min(won, Whole(constants["maximumShield"]) - shields);
        shields += added;
        const int64_t instead = (won - added) * Whole(rules["energyForShield"]);
        energy += instead;
        return {.shield = added, .energy = instead};
    }

    ClubArenaSpinResultBonus GiveBonus(int64_t numerator) const {
        ClubArenaSpinResultBonus bonus;
        for (const Json& card : rules["bonuses"].Items()) {
            auto info = FromJson<ClubArenaBonusInfo>(card);
            if (info.bonusType == ClubArenaBonusType::COIN) info.amount = AtStakes(call, info.amount);
            bonus.bonusInfoList.push_back(info);
        }
        bonus.bonusIndex = Draw(rules["bonusChances"]);
        const ClubArenaBonusInfo& won = bonus.bonusInfoList[bonus.bonusIndex];
        // The cards are listed without the bet, which is applied only to the one that is won. The
        // raid lists them with it.
        Receive<ClubArenaBonusType::COIN, ClubArenaBonusType::GEM>(won.bonusType, Hundredths(won.amount, numerator));
        return bonus;
    }

    void SufferAttack(int64_t moment, const std::vector<Competitor>& clubs) const {
        // Asked again for each attack, as an earlier one in the same run may have taken the last
        // point.
        if (score <= 0) return;
        // The shield goes before a thief is even chosen, so an attack that would have come to
        // nothing uses it up too.
        if (state.myState->shield > 0) {
            --state.myState->shield;
            return;
        }
        const Competitor& club = clubs[call.chance() % clubs.size()];
        // If chance falls on his own club, or on one without fighters, the attack doesn't take
        // place. So not every pause costs him points.
        if (club.club.id == call.player.me.clubId || club.fighters.empty()) return;
        const ClubMemberListInfo& thief = club.fighters[call.chance() % club.fighters.size()].who;
        const bool isSteal = call.chance() % 3 == 0;
        // A steal, one attack in three, takes a share that is rounded up; the others take a fixed
        // number, but no more than he has.
        const int64_t taken = isSteal ? (score * Whole(rules["residentsSteal"]) + 99) / 100
                                      : std::min(score, Whole(rules["residentsAttack"]));
        AddPoints(-taken);

        MessageList<ClubArenaRevengeEntity> revenges;
        // Put in first to keep the newest at the front. The time is when the attack was due, not
        // when it was worked out, so attacks that are caught up in one go differ in it.
        revenges.push_back({.userId = thief.userId,
                            .name = thief.name,
                            .profileUrl = thief.profileUrl,
                            .takenPoint = taken,
                            .takenTime = moment,
                            .isTakenBySteal = isSteal});
        for (const ClubArenaRevengeEntity& older : state.revengeList)
            if (revenges.size() < MOST_REVENGES) revenges.push_back(older);
        state.revengeList = revenges;

        // A summary of what was taken since he last entered; EnterArena() hands it over and
        // empties it.
        ClubArenaPointTaken& sum = *state.pointTaken;
        sum.takenAmountSum += taken;
        ++sum.takenUserCount;
        // The sum and the count are already updated here. Only a greater loss replaces the worst
        // thief, so of equal ones the earlier stays.
        if (taken <= sum.mostTakenAmount) return;
        sum.mostTakenAmount = taken;
        sum.mostTakenUserId = thief.userId;
        sum.mostTakenUserName = thief.name;
        sum.mostTakenUserProfileUrl = thief.profileUrl;
    }

    // The first member other than the player, or null if he is alone. It points into the ranking
    // that is passed in, so the caller must keep that while using it.
    const ClubMemberListInfo* FindHelper(const std::vector<Competitor>& clubs) const {
        const Competitor* const mine = FindClub(clubs, call.player.me.clubId);
        for (const Competitor::Fighter& each : mine->fighters)
            if (each.who.userId != call.player.me.userId) return &each.who;
        return nullptr;
    }

    // Serves the player's own request as well as a resident's; they differ only in who asks and
    // against whom.
    void PostHelp(const ClubRecord& club, const ClubMemberListInfo& asker, const std::string& opponentId,
                  const std::string& opponentName) const {
        PostToClub(
            call, club, ClubFeedType::CLUB_ARENA_HELP,
            ClubFeedClubArenaHelp{
                .eventId = static_cast<int>(eventId),
                .userId = asker.userId,
                .name = asker.name,
                .profileUrl = asker.profileUrl,
                .opponentUserId = opponentId,
                .opponentName = opponentName,
                .reward = RewardInfo{.type = RewardType::CLUB_ARENA_ENERGY,
                                     .value = RewardInfoValueClubArenaEnergy{.energy = Whole(rules["helpEnergy"])}}});
    }

    // A resident of his club has taken revenge for the player.
    void BringBack(const ClubRecord& club) const {
        const std::vector<Competitor> clubs = RankClubs();
        const ClubMemberListInfo* const helper = FindHelper(clubs);
        const int64_t points = Number("helpPoints");
        // If nobody could have helped, the points stay lost, as the caller has already cleared the
        // time.
        if (!helper || points <= 0) return;
        AddPoints(points);
        // The text comes from the catalogue and is filled in with the points at run time, so the
        // format can't be checked when compiling.
        PostToClub(call, club, ClubFeedType::MESSAGE,
                   ClubFeedContentMessage{.name = helper->name,
                                          .userId = helper->userId,
                                          .profileUrl = helper->profileUrl,
                                          .tier = helper->tier,
                                          .message = fmt::format(fmt::runtime(rules["helpMessage"].Text()), points)});
    }

    void LetResidentAsk(const ClubRecord& club) const {
        int64_t& last = Past(call, Number("lastAsked"));
        // Counts from the last request or the start of the event, whichever is later. With 6
        // hours, none comes in the first 6 hours of an event.
        if (call.now < std::max(last, start) + Whole(rules["residentAsksHours"]) * HOUR) return;
        // Set before a helper is looked for, so a club without one also waits the full time until
        // the next try.
        last = call.now;
        const std::vector<Competitor> clubs = RankClubs();
        const ClubMemberListInfo* const helper = FindHelper(clubs);
        if (helper) PostHelp(club, *helper, state.opponentState ? state.opponentState->userId : "", "");
    }
};

void EnterArena(Call& call, const ClubArenaEnterRequest& request, ClubArenaEnterResponse& answer) {
    const Arena arena(call);
    const ClubRecord& club = arena.Need(request.eventId);
    // First of all, because the attack was won against the opponent who is there now, and a wished
    // one may replace him below.
    arena.FinishAttack();
    arena.LetOthersPlay();
    // An opponent stays from one visit to the next, unless the client names another.
    if (!arena.state.opponentState || !request.targetOpponentUserId.empty())
        arena.MeetOpponent(request.targetOpponentUserId);
    // The energy is kept elsewhere and only copied into the state for the answer.
    arena.state.myState->energy = arena.energy;
    answer.myState = *arena.state.myState;
    answer.opponentState = *arena.state.opponentState;
    answer.revengeList = arena.state.revengeList;
    // Leaves an empty summary behind, so that each loss is reported at one entry and not again.
    answer.pointTaken = std::exchange(*arena.state.pointTaken, {});
    // Ranked after the residents have played, so that the places agree with the points in the
    // answer.
    const std::vector<Competitor> ranking = arena.RankClubs();
    answer.clubRankingList = Arena::ListClubs(ranking);
    const Competitor& mine = *Arena::FindClub(ranking, club.clubInfo->id);
    for (const Competitor::Fighter& fighter : mine.fighters)
        answer.clubMemberContribution.push_back({.userId = fighter.who.userId,
                                                 .name = fighter.who.name,
                                                 .profileUrl = fighter.who.profileUrl,
                                                 .tier = fighter.who.tier,
                                                 .point = fighter.score});
    answer.clubRank = mine.rank;
    answer.percentile = Arena::GetPercentile(ranking, mine);
    answer.lastVideoAdsClaimTimestamp = arena.lastFree;
    answer.videoAdsCooltime = arena.GetFreeEnergyRest();
    answer.clubInfo = *club.clubInfo;
}

void SpinWheel(Call& call, const ClubArenaSpinRequest& request, ClubArenaSpinResponse& answer) {
    const Arena arena(call);
    arena.Need(request.eventId);
    if (!arena.state.opponentState) throw Refusal{Error::INVALID_CLUB_ARENA_VALUE_ERROR};  // he hasn't come in
    arena.Spin(answer, request.betMultiplyNumerator);
    arena.TellRise();
    // Read last, since the spin has taken its price and a shield without room may have given some
    // back.
    answer.energy = arena.energy;
}

// Whatever the client believes to have won.
void CarryOutAttack(Call& call, const ClubArenaAttackRequest& request, ClubArenaAttackResponse& answer) {
    const Arena arena(call);
    arena.Need(request.eventId);
    // The attack may be gone already: another spin, an entry or a revenge finishes it, and it
    // isn't given twice.
    if (!arena.HasAttack()) throw Refusal{Error::CLUB_ARENA_INVALID_ATTACK_ERROR};
    answer = arena.Attack();
    arena.TellRise();
}

void TakeRevenge(Call& call, const ClubArenaRevengeRequest& request, ClubArenaRevengeResponse& answer) {
    const Arena arena(call);
    arena.Need(request.eventId);
    // Both are compared, since the same resident can have attacked more than once.
    const auto isIt = [&](const ClubArenaRevengeEntity& each) {
        return each.userId == request.opponentUserId && each.takenTime == request.takenTime;
    };
    // Checked before anything changes, so a refused request leaves the open attack and the list as
    // they were.
    if (Those(arena.state.revengeList, isIt).empty()) throw Refusal{Error::INVALID_CLUB_ARENA_VALUE_ERROR};
    // Must come before the opponent is replaced, or the open attack would strike the one on whom
    // he takes revenge.
    arena.FinishAttack();
    // Each entry can be avenged once. The opponent is then met anew, with his present score and
    // perhaps a shield.
    arena.state.revengeList = Those(arena.state.revengeList, std::not_fn(isIt));
    arena.MeetOpponent(request.opponentUserId);
    answer.opponentState = *arena.state.opponentState;
}

void AskForHelp(Call& call, const ClubArenaHelpRequest& request, SimpleResponse&) {
    const Arena arena(call);
    const ClubRecord& club = arena.Need(request.eventId);
    arena.AskForHelp(club);
}

ClubArenaEnterInfo DescribeArena(Call& call) {
    const Arena arena(call);
    ClubArenaEnterInfo info{.energy = arena.energy, .energyForSpin = arena.GetPrice()};
    // The size is cast straight to the client's type, so the values of both must agree.
    for (const Competition::Bundle& bundle : arena.GetBundles())
        info.energyBundleInfoList.push_back({.bet = bundle.bet,
                                             .bundleType = static_cast<ClubArenaEnergyBundleType>(bundle.size),
                                             .maximumEnergy = bundle.energy});
    return info;
}

// The free energy names the field for its waiting time, because that is called differently in the
// answers of the raid and the arena.
const Feature CLUB_ARENA{
    {"/v0/club_arena/enter", EnterArena},
    {"/v0/club_arena/spin", SpinWheel},
    {"/v0/club_arena/attack", CarryOutAttack},
    {"/v0/club_arena/revenge", TakeRevenge},
    {"/v0/club_arena/help", AskForHelp},
    {"/v0/club_arena/claim_video_acls",
     ClaimFreeEnergy<Arena, ClubArenaAdsClaimRequest, ClubArenaAdsClaimResponse, &ClubArenaAdsClaimResponse::cooltime>},
    {EarnEnergy<Arena>},
    {TellEnd<Arena>},
    {TellResult<Arena>},
};
const EndRule ARENA_ROUNDS{SettleRound<Arena>};
const CommonGame CLUB_ARENA_GAME{EventInfoType::CLUB_ARENA, DescribeArena};
// Pays out the energy that the club's calls for help carry as their reward.
const RewardKinds ARENA_REWARDS{
    {RewardType::CLUB_ARENA_ENERGY, GiveEnergy<Arena, RewardInfoValueClubArenaEnergy, RewardResultClubArenaEnergy>}};

}

}

/*
 * Runs a timed contest between clubs on numbers kept with the player: rounds begin and end, bets
 * bring energy, spins spend it, and clubs are ranked by score. Settle sets the start, gift and
 * score that the other methods read, so a new event counts only after it has run. RankClubs works
 * the standings out anew through Describe, Measure and GetHours, and TakeRise and Judge build on
 * it. Methods such as EarnFor and Pay are const yet change the player's numbers, since energy,
 * gift and the like are references to them.
 */
#include "local/features/competitions/Competition.h"

#include "local/features/Seasons.h"
#include "local/features/Wallet.h"
#include "local/features/chat/Chat.h"
#include "local/features/league/League.h"
#include "local/features/social/Residents.h"
#include "wire/messages/Event.h"

namespace Korvane::Local {

namespace {

// Takes the first entry whose key is not below the place, so a table has to give its keys in
// rising order. With the keys 1, 3 and 10, place 2 gets what stands at 3, and place 11 gets 0.
int64_t FindPrize(const Json& prizes, int place) {
    for (const auto& [last, prize] : prizes.Members())
        if (place <= std::stoi(last)) return Whole(prize);
    return 0;
}

}

// The references to the player's numbers are bound through Number(), which reads call and file, so
// these two have to stay declared before them.
Competition::Competition(Call& call, EventInfoType event, const char* file, const char* answer)
    : call(call), rules(call.catalogue[file]), constants(call.catalogue.GetAnswer(answer)), event(event), file(file) {}

void Competition::Settle() {
    const auto running = FindEvent(call, event);
    // Has to be read before start is overwritten below.
    const bool isFirst = start == 0;
    if (!Seasons{call, file, eventId, [this] { End(); }}.Settle(running)) return;
    start = running->startTimestamp > 0 ? running->startTimestamp : call.now;
    score = lastFree = Number("clubTold") = Number("memberTold") = 0;
    const int64_t given = Whole(rules["startEnergy"]);
    // An older save has the last gift among its energy without a note of it.
    if (!std::exchange(Number("notesGift"), true) && !isFirst && gift == 0 && energy == given) gift = given;
    // What is left of the old gift goes, and what was earned stays. With 70 energy, 20 of it gift,
    // and a new gift of 50, that makes 70 + 50 - 20 = 100.
    energy += given - std::exchange(gift, given);
    Begin();
}

// An event that runs already but whose id isn't in eventId yet doesn't count as on.
bool Competition::IsOn() const {
    const auto running = FindEvent(call, event);
    return running && running->id == eventId;
}

ClubRecord& Competition::Need(int id) const {
    if (!IsOn() || id != eventId) throw Refusal{Error::INVALID_META_GAME_ERROR};
    return NeedMyClub(call);
}

std::vector<Competition::Bundle> Competition::GetBundles() const {
    std::vector<Bundle> bundles;
    for (const Json& row : rules["bundles"].Items()) {
        const Json::List& numbers = row.Items();
        bundles.push_back({Whole(numbers.at(0)), static_cast<int>(Whole(numbers.at(1))), Whole(numbers.at(2))});
    }
    return bundles;
}

int64_t Competition::EarnFor(int64_t bet) const {
    int64_t most = 0;
    // The last row that fits wins, not the largest, so the rows have to rise by their bets.
    for (const Bundle& bundle : GetBundles())
        if (bundle.bet <= bet) most = bundle.energy;
    if (most < 1 || call.player.me.clubId == 0 || call.chance() % static_cast<uint64_t>(Whole(rules["oneIn"])) != 0)
        return 0;
    // Takes off less than half, so a bet that brings something never brings 0: of at most 5 it
    // takes 0 to 2 and leaves 3 to 5, and of 1 it leaves 1.
    const int64_t earned = most - static_cast<int64_t>(call.chance() % static_cast<uint64_t>((most + 1) / 2));
    energy += earned;
    return earned;
}

void Competition::Pay(int64_t numerator) const {
    // A numerator of 100 needs no unlocking. Any other has to stand in a list whose key the energy
    // reaches before the price is taken.
    bool isUnlocked = numerator == 100;
    for (const auto& [least, numerators] : constants["maxBetMultiplyNumeratorByEnergyList"].Members())
        isUnlocked |= std::stoll(least) <= energy && std::ranges::count(numerators.Items(), Json(numerator)) > 0;
    if (!isUnlocked) throw Refusal{Error::INVALID_MULTIPLIER_ERROR};
    const int64_t price = Hundredths(GetPrice(), numerator);
    if (energy < price) throw Refusal{Error::NOT_ENOUGH_ENERGY_ERROR};
    energy -= price;
    // The gift pays first, but can't go below 0: with 60 energy, 20 of it gift, a price of 30
    // leaves 30 energy and no gift.
    gift = std::max<int64_t>(gift - price, 0);
}

void Competition::ClaimFreeEnergy() const {
    // Settle sets lastFree back to 0, so the wait doesn't carry over into a new round.
    if (call.now < lastFree + GetFreeEnergyRest()) throw Refusal{Error::VIDEO_ADS_COOLTIME_NOT_YET_ERROR};
    lastFree = call.now;
    energy += GetPrice();
}

void Competition::SayInClub(ChatType type, AnyMessage news, bool isAboutHim) const {
    const UserInfoMe& me = call.player.me;
    ChatPoll line{.channelId = fmt::format("club:{}", me.clubId), .type = type, .data = std::move(news)};
    if (isAboutHim) {
        line.userId = me.userId;
        line.profile = DescribePlayer<UserProfile>(me);
    }
    Say(call, line);
}

// Of the clubs' many ranks only a few are worth a line, and where both stand at first is none. It takes long to rank
// them, so not every spin does.
Competition::Rise Competition::TakeRise() const {
    constexpr int TOLD_RANKS[] = {1, 2, 3, 5, 10, 20, 30, 40, INT_MAX}, TOLD_MEMBERS = 3;
    constexpr int64_t PAUSE = MINUTE / 6;
    if (call.now < Until(call, Number("riseAt"), PAUSE)) return {};
    Number("riseAt") = call.now + PAUSE;
    const std::vector<Competitor> ranking = RankClubs();
    // The result is used without a check, so the player's club has to be in the ranking.
    const Competitor& mine = *FindClub(ranking, call.player.me.clubId);
    // Rounds the rank up to the next step worth telling: 7 becomes 10, and what is beyond 40
    // becomes INT_MAX.
    const int rank = *std::ranges::lower_bound(TOLD_RANKS, mine.rank);
    const auto me = std::ranges::find(mine.fighters, call.player.me.userId,
                                      [](const Competitor::Fighter& each) { return each.who.userId; });
    const int place = static_cast<int>(me - mine.fighters.begin()) + 1;
    int64_t& told = Number("clubTold");
    // Keeps the best step so far, so a club that falls back and climbs again isn't told twice. The
    // first time, before is 0, which no rank is below, so nothing is told. The member's place
    // below is kept as it is now, so he can be told again after a fall.
    const int64_t before = std::exchange(told, told == 0 ? rank : std::min<int64_t>(told, rank));
    const int64_t placeBefore = std::exchange(Number("memberTold"), place);
    return {.clubRank = rank < before ? mine.rank : 0,
            .memberRank = place < placeBefore && place <= TOLD_MEMBERS ? place : 0};
}

// Counts hours begun, so it is at least 1: after 90 minutes it gives 2. Once the end has passed,
// it stands still, and the others' scores with it.
int64_t Competition::GetHours() const {
    const int64_t until = end > 0 ? std::min(call.now, end) : call.now;
    return std::max<int64_t>(until - start, 0) / HOUR + 1;
}

int64_t Competition::Measure(const Competitor& club) const {
    int64_t sum = 0;
    for (const Competitor::Fighter& fighter : club.fighters) sum += fighter.score;
    return sum;
}

Competitor Competition::Describe(const ClubRecord& club) const {
    Competitor competitor{.club = *club.clubInfo};
    const UserInfoMe& me = call.player.me;
    for (const ClubMemberListInfo& member : club.clubMemberList) {
        Competitor::Fighter fighter{member};
        if (member.userId == me.userId) {
            CopyProfile(me, fighter.who);
            fighter.score = score;
        } else {
            if (FindResident(call, member.userId))
                CopyProfile(DescribeResident<UserProfile>(call, member.userId), fighter.who);
            // Not stored, but worked out from the member, the event and the hours. At 10 an hour,
            // after 3 hours and with 30 from Scatter, it is 10 * 3 * 80 / 100 = 24; dividing last
            // keeps the fraction from being lost early.
            fighter.score =
                Whole(rules["scorePerHour"]) * GetHours() * (50 + Scatter(NumberOf(member.userId), eventId, 100)) / 100;
        }
        competitor.fighters.push_back(std::move(fighter));
    }
    std::ranges::stable_sort(competitor.fighters, std::greater(), &Competitor::Fighter::score);
    // Measure may be overridden and needs the fighters' scores, so it comes after they are set and
    // sorted.
    competitor.score = Measure(competitor);
    return competitor;
}

std::vector<Competitor> Competition::RankClubs() const {
    std::vector<Competitor> clubs;
    const ClubRecord* const mine = FindMyClub(call);
    for (const ClubRecord* const club : GetClubs(call)) clubs.push_back(Describe(*club));
    for (const ClubRecord& rival : GetRivals(call, mine ? mine->tierInfo->leagueTier : 0))
        clubs.push_back(Describe(rival));
    // Clubs of equal score keep the order in which they were added and still get different ranks.
    std::ranges::stable_sort(clubs, std::greater(), &Competitor::score);
    for (int rank = 0; Competitor & club : clubs) club.rank = ++rank;
    return clubs;
}

// Points into the ranking, so it holds only as long as that vector lives unchanged.
const Competitor* Competition::FindClub(const std::vector<Competitor>& ranking, int64_t clubId) {
    const auto found = std::ranges::find(ranking, clubId, [](const Competitor& each) { return each.club.id; });
    return found == ranking.end() ? nullptr : &*found;
}

// Rounds up, so it runs from 1 to 100: rank 1 of 30 gives (100 + 29) / 30 = 4, and the last gives
// 100.
int Competition::GetPercentile(const std::vector<Competitor>& ranking, const Competitor& club) {
    const int count = static_cast<int>(ranking.size());
    return (club.rank * 100 + count - 1) / count;
}

int64_t Competition::GetPrize(const std::vector<Competitor>& ranking, const Competitor& club, std::string_view byRank,
                              std::string_view byPercentile) const {
    return std::max(FindPrize(constants[byRank], club.rank),
                    FindPrize(constants[byPercentile], GetPercentile(ranking, club)));
}

Competition::Verdict Competition::Judge(std::string_view byRank, std::string_view byPercentile) const {
    std::vector<Competitor> ranking = RankClubs();
    const Competitor& mine = *FindClub(ranking, call.player.me.clubId);
    const int percentile = GetPercentile(ranking, mine);
    const int64_t gems = GetPrize(ranking, mine, byRank, byPercentile);
    // Moving a Verdict keeps mine valid, but a copy's mine would still point into the ranking of
    // the first.
    return {std::move(ranking), mine, percentile, gems};  // which leaves its clubs where they are
}

int DrawField(Call& call, const std::string& wheel, const Json& weights) {
    // Wishes are used up from the front, one a draw, and only when none is left do the weights
    // decide. They are relative: with 1 and 3, the second field comes three times in four.
    if (Json& wished = call.player.Document(wheel + "/next"); !wished.Items().empty()) {
        Json::List fields = wished.Items();
        const auto field = static_cast<int>(Whole(fields.front()));
        fields.erase(fields.begin());
        wished = std::move(fields);
        return field;
    }
    std::vector<double> chances;
    for (const Json& weight : weights.Items()) chances.push_back(weight.Number());
    return std::discrete_distribution(chances.begin(), chances.end())(call.chance);
}

}

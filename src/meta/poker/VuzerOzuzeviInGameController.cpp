/*
 * Runs one table of a club's poker match, from the stake to the end of the match. Play() repeats
 * PlayOnce() for as long as auto play goes on. Each round has the server decide a whole flip, and
 * ShowLastFlip() then only acts it out: deals, holds, bonus and hand. Points and tickets are drawn
 * when that is done, so they don't give the result away. While isBusy is set, the stake can't be
 * changed and no second flip starts, and an end of the match that falls into a flip is told after
 * it.
 */
#include "app/ads/AdsUtils.h"
#include "app/objects/MetaObjectUtils.h"
#include "app/popup/CommonPopups.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/math/TweenUtils.h"
#include "core/text/PlayerText.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Temporarily.h"
#include "events/AsyncActionUtils.h"
#include "meta/poker/AskPoker.h"
#include "meta/poker/MatchViews.h"
#include "meta/poker/TableCard.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Lists.h"
#include "state/rules/TimeUtils.h"
#include "views/PopupView.h"
#include "views/icons/ProfilePicture.h"
#include "views/list/ItemList.h"
#include "views/metagames/CardPick.h"
#include "views/metagames/CommonMetaGamePlayButton.h"
#include "views/rewards/RewardPopups.h"
#include "views/timers/Countdown.h"
#include "wire/enums/Inbox.h"
#include "wire/messages/Common.h"
#include "wire/messages/Reward.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace VuzerOzuzevi;
using namespace ClientModels;
using StringTableUtils::GetGlobalText;

// The club's best players of a poker match.
class Recycling_VuzerOzuzeviInGameClubber : public ItemList {
    OBJECT(Recycling_VuzerOzuzeviInGameClubber)

    void UpdateItemList(BlackboardList players) { SetData(players); }

protected:
    void Draw(SceneObject& row, int index) const override {
        const auto player = data[index].To<Ref<Blackboard>>();
        // The values have to be on the row before it is told to update, since it reads them from
        // there. The rank is just the place in the list, which must therefore come sorted.
        Give(row, {{"rank", index + 1},
                   {"userId", ReadValue<std::string>(player, "profile/userId")},
                   {"userName", AsLetters(ReadValue<std::string>(player, "profile/name"))},
                   {"profileUrl", ReadValue<std::string>(player, "profile/profileUrl")},
                   {"tier", ReadValue<int>(player, "profile/tier")},
                   {"point", ReadValue<int64_t>(player, "point")}});
        Tell(row, "UpdateContents");
    }
};
DESCRIBE(Recycling_VuzerOzuzeviInGameClubber, ItemList, OPERATIONS(UpdateItemList))

// One of them.
class VuzerOzuzeviInGameMoreClubberCellController : public View {
    OBJECT(VuzerOzuzeviInGameMoreClubberCellController)

    void UpdateContents() {
        // Called each time that the list gives this row a player, so every part is set again, also
        // those to be hidden.
        InitProperty();
        const int rank = Read<int>("rank", 0);
        SetGlobalText("Text Rank", "CLUB_ARENA_CLUB_RANK_TEXT", rank);
        // The first three have a medal in place of the number: rank 2 shows "Icon Rank 2", rank 4
        // the text.
        for (int medal = 1; medal <= 3; ++medal) SetActive(fmt::format("Icon Rank {}", medal), medal == rank);
        SetActive("Text Rank", rank > 3);
        SetText("Text User Name", Read<std::string>("userName", ""));
        SetGlobalText("Text Point", "POKER_MASTERS_POINT_TEXT_FORMAT", Read<int64_t>("point", 0));
        Find("Profile").Get<ProfilePicture>()->Show(&Board());
    }
};
DESCRIBE(VuzerOzuzeviInGameMoreClubberCellController, View, OPERATIONS(UpdateContents))

// A table of the match. The player stakes tickets on five cards; what they bring is his and his club's when the answer
// comes, so he may leave while it is still shown. It is closed with an answer when he leaves the whole game.
class VuzerOzuzeviInGameController : public PopupView {
    OBJECT(VuzerOzuzeviInGameController)

protected:
    void SetUp() override {
        match = Match::Of(Utils::SetInfo());
        // Stays as it is while ShowStandings() replaces the match. A different day there tells
        // IsMatchOver() that the server has moved on.
        entryDay = match.day;
        matchEnd = Utils::GetMatchEndTimestamp(entryDay);
        eventEnd = Utils::GetEventEndTimestamp();
        // The key counts from one, the table from zero; PlayOnce() adds the one again for the
        // server.
        table = static_cast<int>(Read<VuzerOzuzeviCasinoKey>("casinoKey")) - 1;
        const auto casino = Read<VuzerOzuzeviCasinoType>("casinoType");
        SetText("Text Casino", Utils::GetCasinoName(casino));
        // A type of 0 wraps round to a huge number here and fails the test, so the backdrop stays
        // as it is, just as for a type without an image.
        if (const size_t place = static_cast<size_t>(casino) - 1; place < casinoImages.size())
            Find("Backdrop").SetSprite(casinoImages[place]);
        stake = Utils::GetDefaultBet();
        playButton = Find("Button Play").Get<CommonMetaGamePlayButton>();
        playButton->Init(sceneObject, "OnPlay");
        OnEvent("OnPlay", &VuzerOzuzeviInGameController::Play);
        OnEvent("PlayLastFlip", &VuzerOzuzeviInGameController::PlayLastFlip);
        OnClick("Button Bet", [this] {
            if (isBusy) return;
            stake = Utils::GetNextBetMulti(stake, true);
            ShowStake();
            if (IsHighest()) TellHighest();
        });
        OnClick("Button More", [this] { ShowMembers(true); });
        OnClick("More Tooltip/Cover", [this] { ShowMembers(false); });
        OnClick("Button Question", &VuzerOzuzeviInGameController::ShowInformation);
        // The booster may start while he sits here, so the sign is drawn again then.
        OnMetaEvent(ON_START_POINT_BOOSTER, &VuzerOzuzeviInGameController::ShowBoost);
        ShowClubs(Find("Top Area"), match);
        ShowBoost();
        ShowStandings();
        ShowTickets(Utils::OwnTicketCount());
        SuggestMore();
        const auto show = [this, showTime = ShowTimeIn(Find("Text Timer"))](int64_t left) {
            showTime(left);
            // During a flip just the buttons are refreshed, since ShowStake() may lower the stake
            // and announce it.
            isBusy ? ShowButtons() : ShowStake();  // free tickets may have come
        };
        const auto end = [this] {
            // If a flip is being shown, this does nothing, and Play() tells the end once it is
            // through.
            if (!isBusy) TellEnd();
        };
        untilEnd.Start(*this, matchEnd, Act<int64_t>(show), Act<>(end));
    }

private:
    static constexpr int CARD_COUNT = 5, FREE_TICKETS = 10;
    static constexpr float FLYING_TIME = 0.35f;
    using Step = VuzerOzuzeviFlipStep;

    // The index counts from zero, the names in the scene from one: index 0 is "Card 1".
    TableCard& Card(int index) const { return *Find(fmt::format("Hands Area/Card {}", index + 1)).Get<TableCard>(); }
    // By the clock, or by the server's word.
    bool IsMatchOver() const { return match.day != entryDay || TimeUtils::GetTimeStamp() >= matchEnd; }

    void ShowBoost() const { SetActive("Boost", Utils::IsPointBoosterEventEnabled()); }

    // Goes on to ShowStake(), because the highest stake depends on the tickets.
    void ShowTickets(int64_t tickets) {
        SetNumber("My Chips/Text", tickets);
        ShowStake();
    }
    // A stake of 1 doesn't count as the highest, even if nothing more can be paid.
    bool IsHighest() const { return stake > 1 && stake == Utils::GetMaxBetMulti(); }
    // One that the tickets no longer pay falls.
    void ShowStake() {
        // Compared before the stake is cut, or the fall would go unnoticed. From 10 with a maximum
        // of 5 it drops to 5, which is announced unless auto play is on; a drop to 1 is silent.
        const bool falls = stake > Utils::GetMaxBetMulti();
        stake = std::min(stake, Utils::GetMaxBetMulti());
        if (falls && IsHighest() && !playButton->IsAutoPlay()) TellHighest();
        SetGlobalText("Button Bet/Text",
                      IsHighest() ? "POKER_MASTERS_IN_GAME_BET_MAX" : "POKER_MASTERS_IN_GAME_BET_MULTIPLIER", stake);
        SetText("Button Play/Text", DescribePlay());
        ShowButtons();
    }
    void ShowButtons() const {
        // When there is no other stake to go to, the next one equals the present one and the
        // button is off.
        Find("Button Bet").SetBool(!isBusy && Utils::GetNextBetMulti(stake, true) != stake);
        playButton->SetReady(!isBusy);
    }
    std::string DescribePlay() const {
        // The first case that holds decides: tickets in hand, the wait for free ones, free ones to
        // be had now, none at all. The remaining time is worked out at each call, so it moves on
        // with the countdown that leads here.
        if (Utils::OwnTicketCount() > 0) return GetGlobalText("POKER_MASTERS_IN_GAME_FLIP");
        const int64_t next = Utils::FreeTicketAvailableTimestamp();
        if (TimeUtils::GetTimeStamp() < next)
            return GetGlobalText("POKER_MASTERS_IN_GAME_FREE_IN", {FREE_TICKETS, TimeTo(next)});
        return AdsUtils::IsFree(GetAd()) ? GetGlobalText("POKER_MASTERS_IN_GAME_FREE", {FREE_TICKETS})
                                         : GetGlobalText("POKER_MASTERS_IN_GAME_EMPTY");
    }
    static std::string TimeTo(int64_t timestamp) {
        return TimeUtils::GetRemainingTimeText(timestamp, {.textKey = "TIME_FORMAT_HHMMSS_TOTALHOUR"});
    }

    Routine TellHighest() {
        SetGlobalText("All Wins/Text", "POKER_MASTERS_IN_GAME_ALL_WINS", stake);
        SetActive("All Wins", false);  // begins anew
        SetActive("All Wins", true);
        const int64_t told = stake;
        co_await Seconds(2);
        if (told == stake) SetActive("All Wins", false);
    }

    // Who stakes less than he could learns that, when he has come.
    Routine SuggestMore() {
        co_await Seconds(1);
        if (isBusy || stake >= Utils::GetMaxBetMulti()) co_return;
        SetGlobalText("Bet Up Tooltip/Text Info", "POKER_MASTERS_IN_GAME_BET_UP_TOOLTIP_TEXT_2",
                      Utils::GetMaxBetMulti());
        Find("Bet Up Tooltip").SetBool(true);
        co_await Seconds(2);
        Find("Bet Up Tooltip").SetBool(false);
    }

    // What both clubs have, who has won it, and the chips that tell it.
    void ShowStandings() {
        // Taken anew each time, since answers change the info; this also renews the day that
        // IsMatchOver() compares.
        match = Match::Of(Utils::SetInfo());
        const int64_t mine = match.mine.points[table], theirs = match.theirs.points[table];
        ShowLeader(Find("Top Area"), mine, theirs);
        SetNumber("Top Area/Text My Club Point", mine);
        SetNumber("Top Area/Text Opponent Club Point", theirs);
        const Element slider = Find("Top Area/Slider");
        const float from = slider.GetFloat(), to = static_cast<float>(match.GetShare(table)) / 100;
        // The first time the slider is set at once. Later it glides within a second from where it
        // stands to the new share.
        if (!std::exchange(hasStandings, true)) slider.SetFloat(to);
        else
            AsyncActionUtils::ProgressiveAction(this, 1, {},
                                                [=](float way) { slider.SetFloat(std::lerp(from, to, way)); }, {});
        const Chips chips = Chips::Of(&Board(), mine, theirs);
        // Plays when the club has more chips than ever before at this table. After 3, a rise to 5
        // is heard; a fall to 4 and a return to 5 are not. It starts at 0, so chips found on
        // entering are heard too.
        if (std::exchange(highestChips, std::max(highestChips, chips.mine)) < chips.mine)
            GSManager::Play("Meta_VuzerOzuzevi_Increase_Chip");
        ShowChips("Blue Chips Master", chips.mine);
        ShowChips("Red Chips Master", chips.theirs);
        ShowPlayers("My Club", "myClubParticipantList");
        Find("Button More").SetBool(!GetPlayers("myClubParticipantList").empty());
        ShowPlayers("Opponent Club", "opponentClubParticipantList");
    }
    void ShowChips(std::string_view path, int count) const {
        const std::vector<Element> chips = Find(path).GetChildren();
        for (int index = 0; index < std::ssize(chips); ++index) {
            chips[index].SetActive(index < count);
            // With five places and a count of 7 all five are shown and the first two are golden:
            // two times two and three make seven.
            chips[index].Find("Gold").SetActive(index + std::ssize(chips) < count);  // a golden one stands for two
        }
    }

    // Those who have scored, the best first.
    BlackboardList GetPlayers(const char* key) const {
        BlackboardList players;
        for (Blackboard* const each : Read<BlackboardList>(key, {}))
            if (ReadValue<int64_t>(each, "point") > 0) players.push_back(each);
        // The sort is stable, so players with equal points keep the order in which they came.
        if (!players.empty())
            std::ranges::stable_sort(players, std::greater(),
                                     [](Blackboard* each) { return ReadValue<int64_t>(each, "point"); });
        return players;
    }
    void ShowPlayers(std::string_view area, const char* key) const {
        const BlackboardList players = GetPlayers(key);
        for (int place = 0; const Element& row : Find(area).GetChildren()) {
            // Past the end of the list there is no player, and the row is hidden. Players beyond
            // the last row aren't shown here.
            Blackboard* const player = ItemAt(players, place++);
            row.SetActive(player);
            if (!player) continue;
            row.Find("Profile").Get<ProfilePicture>()->Show(ReadValue<Ref<Blackboard>>(player, "profile"));
            row.Find("Text Username").SetText(AsLetters(ReadValue<std::string>(player, "profile/name")));
            row.Find("Text Points").SetNumber(ReadValue<int64_t>(player, "point"));
        }
    }
    void ShowMembers(bool isShown) const {
        const BlackboardList players = GetPlayers("myClubParticipantList");
        SetActive("More Tooltip", isShown && !players.empty());
        if (isShown && !players.empty())
            Find("More Tooltip/List").Get<Recycling_VuzerOzuzeviInGameClubber>()->UpdateItemList(players);
    }

    // The inner wait is for the popup to open, the outer one for its answer.
    Routine ShowInformation() { co_await AnswerOf(co_await OpenRules(sceneObject)); }

    // Whatever ends a flip, he can play or leave afterwards.
    Routine Play() {
        if (isBusy) co_return;
        {
            // Ends with these braces, and has to: TellEnd() below returns at once while isBusy is
            // set, and ShowTickets() would leave the buttons off.
            const Temporarily busy(isBusy, true);
            while (co_await PlayOnce() && playButton->PlaysOn()) continue;
        }
        // Switched off before the tickets are shown, so that a stake that falls now is announced
        // again.
        playButton->SetAutoPlay(false);
        ShowTickets(Utils::OwnTicketCount());
        // The event being over or closed to him comes before the end of the match, and then the
        // table closes without a message of its own.
        if (!Utils::IsEventAvailable()) Close();
        else if (IsMatchOver()) co_await TellEnd();
    }

    // True when a flip was shown to its end, so another may follow. An ended match, a lack of
    // tickets or a refusal gives false and thereby stops auto play.
    Task<bool> PlayOnce() {
        if (IsMatchOver()) co_return false;
        if (Utils::OwnTicketCount() < 1) {
            co_await ClaimFreeTickets();
            co_return false;
        }
        // Cuts the stake to what the tickets can pay before it is sent, and draws the buttons as
        // busy.
        ShowStake();
        // Both are noted before the request, because TakeFlip already stores the new state. With
        // 20 tickets and a stake of 5 the counter says 15 during the flip; what is really left
        // follows with ShowTickets().
        const int64_t before = Utils::OwnTicketCount(), staked = stake;
        const auto answer = co_await AskPoker(KorvaneClientAPI::RequestVuzerOzuzeviFlip,
                                              {.casinoKey = static_cast<VuzerOzuzeviCasinoKey>(table + 1),
                                               .betTicket = staked,
                                               .isAutoFlip = playButton->IsAutoPlay()},
                                              Utils::TakeFlip, false);
        if (!answer || !answer->flipResult) co_return false;
        SetNumber("My Chips/Text", before - staked);
        // Kept as a copy, which PlayLastFlip() can show again until the next flip replaces it.
        lastFlip = *answer;
        co_await ShowLastFlip();
        // Written after the cards are shown and before ShowStandings(), which reads the players
        // from this board.
        ClientAPI2Blackboard::Serialize(&Board(), *answer);  // who has which points now
        ShowStandings();
        ShowTickets(Utils::OwnTicketCount());
        co_await Seconds(0.4f);
        co_return true;
    }

    // Once more, for developers: nothing is staked or won.
    Routine PlayLastFlip() {
        // Before the first flip there is nothing to repeat.
        if (isBusy || !lastFlip.flipResult) co_return;
        const Temporarily busy(isBusy, true);
        co_await ShowLastFlip();
    }
    Routine ShowLastFlip() {
        const VuzerOzuzeviFlipResult& flip = *lastFlip.flipResult;
        co_await ShowFlip(flip);
        // A flip without a hand but with a bonus has paid something, so it isn't called a loss.
        if (IsHand(flip.finalHandType)) co_await ShowHand(flip.finalHandType, lastFlip.earnPoint);
        else if (!HasBonus(flip)) co_await ShowNoWin();
    }

    // Relies on the order of the hands: whatever ranks from a royal flush up is among the
    // greatest.
    static bool IsGreatest(PokerHand hand) { return hand >= PokerHand::ROYAL_FLUSH; }

    Routine ShowFlip(VuzerOzuzeviFlipResult flip) {
        // What the last flip left standing is cleared here. "Great Hand" isn't among them, as
        // ShowHand() hides it itself.
        for (const char* const said : {"Hand Win", "No Win", "Win Table", "Greatest Hand", "All Wins"})
            SetActive(said, false);
        for (int step = 0; step < std::ssize(flip.flipStepList); ++step) {
            const Step& dealt = flip.flipStepList[step];
            // With three steps the text says 2 before the second and 1 before the third. Hold()
            // uses the step before, whose hold list tells which cards stay.
            if (step > 0) co_await Hold(flip.flipStepList[step - 1], static_cast<int>(flip.flipStepList.size()) - step);
            // The first step passes an empty list, by which Deal() knows that nothing is held and
            // it isn't a reflip.
            co_await Deal(dealt, step > 0 ? flip.flipStepList[step - 1].holdList : List<bool>());
            // Badges are gathered after the first deal only, before any reflip.
            if (step == 0 && std::ranges::count(Flags(dealt.reflipSymbolList), true) > 0) co_await CollectBadges();
            if (dealt.bonusInfo) co_await PickBonus(*dealt.bonusInfo, dealt);
        }
        SetActive("Reflips", false);
        // Null when there are no steps; the loop below then marks nothing.
        const Step* const last = flip.flipStepList.empty() ? nullptr : &flip.flipStepList[flip.flipStepList.size() - 1];
        const auto won = IsGreatest(flip.finalHandType) ? TableCard::Mark::GreatWin : TableCard::Mark::Win;
        for (int card = 0; last && card < CARD_COUNT; ++card) {
            const bool isBonus = card < std::ssize(last->cardList) && last->cardList[card].rank == PokerRank::BONUS;
            // The cards held in the last step get the winning mark. A bonus card that isn't held
            // stays unmarked, and the rest are dimmed.
            Card(card).SetMark(ItemAt(last->holdList, card) ? won
                               : isBonus                    ? TableCard::Mark::None
                                                            : TableCard::Mark::Dim);
        }
    }
    static std::vector<bool> Flags(const List<bool>& list) { return {list.begin(), list.end()}; }

    // The cards that stay aren't touched. Those that can decide something keep him waiting.
    Routine Deal(Step step, List<bool> held) {
        const bool isReflip = !held.empty();
        int badges = 0;
        bool hasJoker = false;
        for (int index = 0; index < CARD_COUNT && index < std::ssize(step.cardList); ++index) {
            if (ItemAt(held, index)) continue;
            // In a reflip each new card is slow. In the first deal just the fifth can be, when a
            // joker or exactly one badge lies before it. With two badges and no joker it is quick
            // again.
            const bool isLast = index == CARD_COUNT - 1, isSlow = isReflip || (isLast && (hasJoker || badges == 1));
            const TableCard::Face face{.card = step.cardList[index],
                                       .bonus = step.bonusInfo ? Value(step.bonusInfo->bonusType).Text() : "",
                                       .hasBadge = ItemAt(step.reflipSymbolList, index)};
            // Not waited for: the card turns by itself while the pause below sets the pace.
            Card(index).Turn(face, isSlow);
            badges += face.hasBadge;
            hasJoker |= face.card.rank == PokerRank::JOKER;
            // A slow card gets a full second. It shows its face after 0.92, so the next one
            // doesn't start before that.
            co_await Seconds(isSlow ? TableCard::SLOW_SECONDS + 0.2f : 0.2f);
        }
        co_await Seconds(0.4f);
    }

    Routine CollectBadges() {
        GSManager::Play("Meta_VuzerOzuzevi_Reflip_Active");
        co_await Seconds(0.8f);
        GSManager::Play("Meta_VuzerOzuzevi_Reflip_Badge_Flying");
        // TakeBadge() hides the badge and says whether there was one, so one flies from each card
        // that had it. They fly together, and "Reflips" lights up when they arrive.
        for (int index = 0; index < CARD_COUNT; ++index)
            if (Card(index).TakeBadge()) Fly("Poker Flying Badge", Card(index).Root(), Find("Reflips"));
        co_await Seconds(FLYING_TIME);
        SetActive("Reflips", true);
    }

    Routine Fly(std::string asset, Element from, Element to) {
        const Ref item = MetaObjectUtils::MakePrefab(CONTENTS_BUNDLE_NAME, asset, Find("Flights").GetObject());
        // Without the prefab there is simply no flight; callers that keep their own time aren't
        // affected.
        if (!item) co_return;
        co_await AsyncActionUtils::ApplyMovement(this, item, from.GetObject()->WorldPosition(),
                                                 to.GetObject()->WorldPosition(), FLYING_TIME,
                                                 TweenUtils::VectorTweenInQuad);
        Destroy(item);
    }

    Routine Hold(Step before, int reflipsLeft) {
        SetGlobalText("Reflips/Text", "POKER_MASTERS_IN_GAME_REFLIPS", reflipsLeft);
        // The held cards are marked one after another, and the others close together after a
        // pause. Those closed are the ones that Deal() then turns up.
        for (int index = 0; index < CARD_COUNT; ++index)
            if (ItemAt(before.holdList, index)) {
                Card(index).SetMark(TableCard::Mark::Held);
                GSManager::Play("Meta_VuzerOzuzevi_Reflip_Held");
                co_await Seconds(0.1f);
            }
        co_await Seconds(0.6f);
        for (int index = 0; index < CARD_COUNT; ++index)
            if (!ItemAt(before.holdList, index)) Card(index).Close();
        co_await Seconds(0.2f);
    }

    // Its badge lights up on the card, rises from there to the middle of the table, and grows.
    Routine PickBonus(VuzerOzuzeviBonus bonus, Step step) {
        const std::string grade = Value(bonus.bonusType).Text();
        for (int index = 0; index < CARD_COUNT && index < std::ssize(step.cardList); ++index)
            if (step.cardList[index].rank == PokerRank::BONUS) co_await RaiseBadge(Card(index).Root(), grade);
        CardPick pick{.grade = grade,
                      .won = bonus.selectedIndex,
                      .patience = playButton->IsAutoPlay() ? 2.0f : 0.0f,
                      .openSound = "Meta_VuzerOzuzevi_Bonus_Show",
                      .dealtSound = "Meta_VuzerOzuzevi_Bonus_Duplicate",
                      .pickSound = "Meta_VuzerOzuzevi_Bonus_Open",
                      .prizeSound = "Meta_VuzerOzuzevi_Bonus_Result",
                      .othersSound = "Meta_VuzerOzuzevi_Bonus_Open_Another"};
        // Kept in the order in which they came, since the winning index is passed on unchanged.
        for (const VuzerOzuzeviBonusRewardInfo& each : bonus.candidateList)
            pick.prizes.push_back({each.rewardType, each.amount});
        co_await ShowCardPick(sceneObject, std::move(pick));
        GSManager::Play("Meta_VuzerOzuzevi_Bonus_Result_Earning");
    }

    Routine RaiseBadge(Element card, std::string grade) {
        const Ref badge =
            MetaObjectUtils::MakePrefab(CONTENTS_BUNDLE_NAME, "Poker Bonus Badge", Find("Flights").GetObject());
        if (!badge) co_return;
        Element::Of(badge).Find("Text").SetText(grade);
        const Vector3 from = card.GetObject()->WorldPosition(), to = Find("Flights").GetObject()->WorldPosition();
        // Started without waiting, so that it runs beside the scaling below. Both take 0.6 seconds
        // and end together.
        AsyncActionUtils::ApplyMovement(this, badge, from, to, 0.6f, TweenUtils::VectorTweenOutQuad, 1);
        co_await AsyncActionUtils::ApplyScaling(this, badge, {1, 1, 1}, {2, 2, 1}, 0.6f, TweenUtils::VectorTweenOutQuad,
                                                1);
        co_await Seconds(0.4f);
        Destroy(badge);
    }

    static bool IsHand(PokerHand hand) {
        // The near misses are ruled out by name, whatever their place in the order. A flip that
        // ends with one counts as no hand.
        return hand >= PokerHand::ONE_PAIR && hand != PokerHand::STRAIGHT_NEAR_MISS &&
               hand != PokerHand::FLUSH_NEAR_MISS;
    }
    static bool HasBonus(const VuzerOzuzeviFlipResult& flip) {
        return std::ranges::any_of(flip.flipStepList, [](const Step& step) { return bool(step.bonusInfo); });
    }

    Routine ShowNoWin() {
        SetActive("No Win", true);
        co_await Seconds(0.7f);
    }

    Routine ShowHand(PokerHand hand, int64_t points) {
        SetGlobalText("Hand Win/Text Hand", "POKER_MASTERS_HAND_" + Value(hand).Text());
        SetGlobalText("Hand Win/Text Points", "POKER_MASTERS_POINT_TEXT_FORMAT", points);
        // Picks colour, sound and length. A pair is 0 and stays 0.7 seconds, a straight is 1 and a
        // royal flush 2, both with 1.6 seconds. So handColors needs three entries.
        const int grade = IsGreatest(hand) ? 2 : hand >= PokerHand::STRAIGHT ? 1 : 0;
        Find("Hand Win").SetColor(handColors.at(grade));
        SetActive("Hand Win", true);
        // A hand may bring no points; it is still named, but the table doesn't light up.
        SetActive("Win Table", points > 0);
        static constexpr const char* SOUNDS[] = {"Meta_VuzerOzuzevi_Win_Card_Glow", "Meta_VuzerOzuzevi_Win_Card_Glow2",
                                                 "Meta_VuzerOzuzevi_Win_Card_Glow3"};
        GSManager::Play(SOUNDS[grade]);
        SetActive("Great Hand", grade > 0);
        SetActive("Greatest Hand", grade > 1);
        co_await Seconds(grade > 0 ? 1.6f : 0.7f);
        GSManager::Play("Meta_VuzerOzuzevi_Point_Earning");
        // Waited for, so that the sound of arrival comes when the chip has landed.
        co_await Fly("Poker Flying Chip", Find("Hand Win"), Find("Blue Chips Master"));
        GSManager::Play("Meta_VuzerOzuzevi_Point_Arrive");
        SetActive("Great Hand", false);
    }

    // One offer for the button's text, the check and the ad itself, so that they speak of the same
    // thing.
    AdsUtils::Offer GetAd() const {
        return {.placementVariableName = "vuzerOzuzevi",
                .triggerType = InAppMessageTriggerType::INHOUSE_ADS_FOR_POKER_MASTERS,
                .rewardType = "poker_masters_ticket",
                .rewardAmount = FREE_TICKETS,
                .contextId = GetContextId()};
    }

    // The button leads to where they come from.
    Routine TellNoTickets(std::string text) {
        const Ref popup = MetaPopupUtils::OpenOKPopup();
        if (!popup) co_return;
        MetaPopupUtils::SetCommonOKPopupData(*popup, nullptr, text,
                                             GetGlobalText("POKER_MASTERS_IN_GAME_NO_TICKET_BUTTON"));
        // A true answer also closes this table, and passes true on to whoever opened it.
        if ((co_await AnswerOf(popup)).To<bool>()) CloseWith(true);
    }

    Routine ClaimFreeTickets() {
        const int64_t next = Utils::FreeTicketAvailableTimestamp();
        // The same cases in the same order as in DescribePlay(), so a press does what the button
        // says.
        if (TimeUtils::GetTimeStamp() < next)
            co_return co_await TellNoTickets(GetGlobalText("POKER_MASTERS_IN_GAME_NO_TICKET_UNTIL", {TimeTo(next)}));
        if (!AdsUtils::IsFree(GetAd()))
            co_return co_await TellNoTickets(GetGlobalText("POKER_MASTERS_IN_GAME_NO_TICKET_TEXT"));
        // The ad comes before the request; if it isn't paid with, nothing is claimed.
        if (!co_await AdsUtils::PayWithAd(this, GetAd())) co_return;
        const auto answer =
            co_await AskPoker(KorvaneClientAPI::RequestVuzerOzuzeviFreeTicketClaim, {}, Utils::TakeFreeTickets);
        if (!answer) co_return;
        // Without tickets the stake had been cut down, so it starts from the default again.
        stake = Utils::GetDefaultBet();
        ShowTickets(Utils::OwnTicketCount());
        // The next call appends to the list, so earlier rewards have to go first or they would be
        // shown again.
        BlackboardUtils::DestroyBlackboardList(&Board(), "rewardResult");
        ClientAPI2Blackboard::SerializeToListEnd(&Board(), "rewardResult", answer->rewardResult);
        co_await AnswerOf(MetaCommonRewardUtils::OpenCommonRewardResultPopup(
            sceneObject, Read<BlackboardList>("rewardResult"), false));
    }

    // That of the whole event is told by its screen.
    Routine TellEnd() {
        // Never reset here, as the table closes. The countdown and Play() can both lead here, and
        // the second to come finds it set and leaves.
        if (std::exchange(isBusy, true)) co_return;
        const bool isEventOver = TimeUtils::GetTimeStamp() >= eventEnd;
        // If the known end is no longer the one noted on entering, the info is already about
        // another event, which must not be marked as ended.
        if (isEventOver && Utils::GetEventEndTimestamp() == eventEnd) Utils::SetEventStateEnded();
        if (!isEventOver) co_await ShowMessage(GetGlobalText("POKER_MASTERS_MATCH_ENDED_TEXT"));
        Close();
    }

    std::vector<Color> handColors;           // of a small hand, from a straight on, and of the best
    std::vector<Ref<Picture>> casinoImages;  // by their types

    Ref<CommonMetaGamePlayButton> playButton;
    // Has no flipResult until the first flip has been answered.
    VuzerOzuzeviFlipResponse lastFlip;
    Match match;
    int entryDay = 0;                    // whose match it is
    int64_t matchEnd = 0, eventEnd = 0;  // of that one: the next event may begin while a flip is shown
    int table = 0;
    int highestChips = 0;  // that his club has had here
    // Tickets per flip. ShowStake() keeps it within what they can pay.
    int64_t stake = 1;
    // Set while a flip is played or shown again, and from TellEnd() on for good.
    bool isBusy = false;
    bool hasStandings = false;
    Countdown untilEnd;
};
DESCRIBE(VuzerOzuzeviInGameController, PopupView, FIELDS(handColors, casinoImages))

}

/*
 * Runs the arena on top of CompetitionScreen: a spin's answer is kept in result, and PlayResult
 * fills the player's chest, attacks the opponent's or opens a pick of cards. An attack needs a
 * second request, whose answer also tells whether the opponent is beaten and another one comes.
 * The callbacks given with the requests change the shared arena state first, and the chests then
 * count from what they show to what it says. Revenge replaces the opponent by way of the same
 * meeting that opens the visit.
 */
#include "core/files/PlayerPrefsUtils.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Json.h"
#include "engine/base/Saturating.h"
#include "meta/competitions/ArenaChest.h"
#include "meta/competitions/CompetitionScreen.h"
#include "net/KorvaneClientAPI.h"
#include "state/rules/MetaFeedUtils.h"
#include "state/rules/NumberUtils.h"
#include "views/metagames/CardPick.h"
#include "wire/messages/Club.h"
#include "wire/messages/Common.h"
#include "wire/messages/Reward.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

namespace {

constexpr const Competition& ARENA = Competition::ARENA;

// What stands on a field of the wheel; the bet raises what it brings, not what it says.
std::string DescribeField(Blackboard* field) {
    using enum ClubArenaSpinResultType;
    // Points and attacks show the amount from the field and not the one in the type's name. What
    // has no case here, such as a bonus, shows a gift.
    switch (ReadValue(field, "type", UNKNOWN)) {
    case POINT_10:
    case POINT_50: return fmt::format("<sprite name=Star>{}", ReadValue<int64_t>(field, "point"));
    case ATTACK_10:
    case ATTACK_20:
    case ATTACK_50:
    case ATTACK_100: return fmt::format("<sprite name=Sword>{}", ReadValue<int64_t>(field, "attack"));
    case SHIELD: return "<sprite name=Shield>";
    case STEAL: return "<sprite name=Thief>";
    default: return "<sprite name=Gift>";
    }
}

// Lies at the root of the blackboard and so outlives this screen, which is why OnDisable has to
// set it back.
constexpr StateValue<bool> TAKES_NEWS{"/isKudoActive"};

}

// The player's chest beside that of an opponent from another club. The wheel fills the one, or takes out of the other.
class ClubArenaSceneController : public CompetitionScreen {
    OBJECT(ClubArenaSceneController)

    // The news of others would cover the wheel.
    void OnEnable() override {
        CompetitionScreen::OnEnable();
        TAKES_NEWS.Set(false);
    }
    void OnDisable() override {
        // Set to true whatever it was before OnEnable, so the news is on after leaving.
        TAKES_NEWS.Set(true);
        CompetitionScreen::OnDisable();
    }

protected:
    const CompetitionLook& GetLook() const override { return CompetitionLook::ARENA; }

    void SetUp() override {
        CompetitionScreen::SetUp();
        // The opponent's chest isn't filled here; MeetOpponent does that from Greet.
        Mine().Show(GetFighter("myState"), Read<Ref<Blackboard>>("/me", nullptr));
        ShowRevenges();
        SetGlobalText("Button Revenge/Text", "CLUB_ARENA_KUDO_REVENGE_BUTTON");
        const auto revenge = [this] {
            // The button and the toast share this one routine, so a press on either while a choice
            // is still going on does nothing.
            if (!avenging.IsRunning()) avenging = DoNext([this] { return ChooseRevenge(); });
        };
        OnClick("Button Revenge", revenge);
        OnEvent("OnClubArenaTargetRevenge", revenge);  // he has pressed the toast
    }

    std::vector<std::string> DescribeWheel() const override {
        std::vector<std::string> fields;
        for (Blackboard* const field : ReadValue<BlackboardList>(ARENA.GetInfo(), "wheelCandidateList"))
            fields.push_back(DescribeField(field));
        return fields;
    }

    // The steps wait for one another: the explanation on the first visit, the opponent, what was
    // taken, and last the revenge. With nobody to take revenge on, it ends before that.
    Routine Greet() override {
        constexpr const char* VISITED = "CLUB_ARENA_FIRST_VISIT";
        if (PlayerPrefsUtils::IsFirstTime(VISITED)) co_await Explain();
        co_await MeetOpponent();
        co_await TellWhatWasTaken();
        if (GetRevenges().empty()) co_return;
        // Who came by the toast gets the list at once; others are sent the news that offers it.
        if (Read<std::string>("enterType", "") == "toast") co_await ChooseRevenge();  // that is where he has pressed
        else MetaFeedUtils::SendClubArenaRevenge(StringTableUtils::GetGlobalText("CLUB_ARENA_KUDO_REVENGE_TEXT"));
    }

    Task<std::optional<int>> AskForSpin(bool isAuto) override {
        const auto answer = co_await AskHere(
            KorvaneClientAPI::RequestClubArenaSpin,
            {.eventId = ARENA.GetEventId(),
             .betMultiplyNumerator = ARENA.GetBet(),
             .isAutoSpin = isAuto,
             .clientShield = ARENA.Get("myState/shield"),
             .matchContextId = ReadValue<std::string>(ARENA.GetInfo(), "opponentState/matchContextId")},
            Callback<void(const ClubArenaSpinResponse&)>(ClubArenaUtils::TakeSpin));
        // Clears what was said of the last attack, even when the spin has failed.
        SetText("Text News", "");
        // As nothing is stored in this case, result still holds the spin before and must not be
        // played again.
        if (!answer || !answer->result) co_return std::nullopt;
        result = *answer->result;
        co_return answer->wheelResultIndex;
    }

    Routine PlayResult(bool isAuto) override {
        // The bonus is told by its type, the others by what the result holds. What is left after
        // attack and steal is a shield or, when that is null, points.
        if (result.type == ClubArenaSpinResultType::BONUS) {
            co_await ShowBonus(isAuto);
        } else if (result.result.As<ClubArenaSpinResultAttack>() || result.result.As<ClubArenaSpinResultSteal>()) {
            co_await Attack(isAuto);
        } else {
            const auto* const shields = result.result.As<ClubArenaSpinResultShield>();
            // Points are always told in the feed, a shield result only if it brought at least one
            // shield.
            if (!shields || shields->shield > 0) MetaFeedUtils::SendClubArenaReward();
            PlaySound(shields ? "ShieldFly" : "PointFly");
            co_await Fly(shields ? "Arena Shield" : "Arena Point", Find("Wheel"), Find("Player Area/Chest"));
            PlaySound(shields ? "ShieldGet" : "PointGet");
            // The state has the new amounts since the spin was answered, but the chest shows them
            // only now that the flight has ended.
            co_await CountMine();
            // Here energy can come only with a shield result; for points GetWonEnergy gives 0.
            if (GetWonEnergy() > 0) co_await Fly("Arena Energy", Find("Player Area/Chest"), Find("Text Energy"));
        }
    }

    Task<bool> AskForFreeEnergy() override {
        const auto take = [](const ClubArenaAdsClaimResponse& answer) { ARENA.Take(answer); };
        co_return bool(co_await AskHere(KorvaneClientAPI::RequestClubArenaVideoAdsClaim,
                                        {.eventId = ARENA.GetEventId(), .contextId = GetContextId()},
                                        Callback<void(const ClubArenaAdsClaimResponse&)>(take),
                                        GetLook().removalReport));
    }

private:
    ArenaChest& Mine() const { return *Find("Player Area").Get<ArenaChest>(); }
    ArenaChest& Theirs() const { return *Find("Opponent Player Area").Get<ArenaChest>(); }
    // Looked up on each call and not kept, as an answer may have put another fighter in the state.
    static Blackboard* GetFighter(const char* state) { return ReadValue<Ref<Blackboard>>(ARENA.GetInfo(), state); }
    static BlackboardList GetRevenges() { return ReadValue<BlackboardList>(ARENA.GetInfo(), "revengeList"); }
    void ShowRevenges() const { SetActive("Button Revenge", !GetRevenges().empty()); }

    // Counts from what the chest shows to the state. If points and shields are both unchanged,
    // CountTo ends at once.
    Routine CountMine() { co_await Mine().CountTo(ARENA.Get("myState/point"), ARENA.Get("myState/shield")); }

    // Used on entering, after a win and after choosing revenge. The state must hold the new
    // opponent before the call.
    Routine MeetOpponent() {
        PlaySound("RandomMatching_Start");
        SetActive("Opponent Player Area", false);
        SetActive("Matching", true);
        co_await Seconds(1);
        SetActive("Matching", false);
        SetActive("Opponent Player Area", true);
        // Read after the second of waiting, so an opponent who has changed in that time is shown
        // as he is now. His blackboard is also his profile.
        Blackboard* const opponent = GetFighter("opponentState");
        Theirs().Show(opponent, opponent);
        Theirs().Play("Appear");
        PlaySound("RandomMatching_End");
    }

    // Of many takers the player may tell his club, a few times a day.
    Routine TellWhatWasTaken() {
        constexpr int TAKERS_FOR_HELP = 10, MOST_HELPS = 5;
        const int64_t takers = ARENA.Get("pointTaken/takenUserCount");
        if (takers < 1) co_return;
        // With 12 takers, 4 helps counted and one popup left, help is offered. With 9 takers or 5
        // helps there is just the alarm.
        const bool isHelp = takers >= TAKERS_FOR_HELP && ClubArenaUtils::GetHelpCount() < MOST_HELPS &&
                            ARENA.Get("myState/leftHelpPopupCount") > 0;
        const Value choice = co_await ShowOwnPopup("Popup Club Arena Attacked Scene",
                                                   isHelp ? "attacked_alarm_with_request_help" : "attacked_alarm",
                                                   {{"_isShowHelp", isHelp}});
        // The popup also closes without a value, and that counts as a no.
        const bool wantsHelp = choice == Value(true);
        ReportAnswer(wantsHelp ? "request_help" : "start_club_arena");
        if (!wantsHelp) co_return;
        // Counted by the callback for the answer and not on the press, so asking in vain uses up
        // none of the five.
        const auto count = [](const SimpleResponse&) { ClubArenaUtils::CountHelp(); };
        const auto answer =
            co_await AskHere(KorvaneClientAPI::RequestClubArenaHelp,
                             {.eventId = ARENA.GetEventId(),
                              .mostTakenUserId = ReadValue<std::string>(ARENA.GetInfo(), "pointTaken/mostTakenUserId")},
                             Callback<void(const SimpleResponse&)>(count));
        if (answer) co_await ShowMessage(StringTableUtils::GetGlobalText("CLUB_ARENA_HELP_ASKED"));
    }

    Routine ChooseRevenge() {
        // The list of targets goes only into the report on the popup; the choice comes back as a
        // place in the revenge list.
        Json::List targets;
        for (Blackboard* const each : GetRevenges())
            targets.push_back(Json::Object{{"user_id", ReadValue<std::string>(each, "userId")},
                                           {"type", ReadValue<bool>(each, "isTakenBySteal") ? "steal" : "attack"},
                                           {"value", ReadValue<int64_t>(each, "takenPoint")}});
        const Value chosen = co_await ShowOwnPopup("Popup Club Arena Revenge List Scene", "revenge_list", {},
                                                   {{"target_user_id_list", Json(targets).Write()}});
        // A popup closed without a value and one closed with -1 both keep the opponent. They are
        // told apart just for the report, as close and random.
        const int place = chosen.IsNone() ? -1 : chosen.To<int>();
        ReportAnswer(chosen.IsNone() ? "close" : place < 0 ? "random" : "revenge");
        // A place of -1 gives null, which ends the routine before anything is asked of the server.
        Blackboard* const revenge = ItemAt(GetRevenges(), place);
        if (!revenge) co_return;
        // Copied out before the request, as the callback needs it along with the answer, and may
        // change the list that revenge belongs to.
        const auto takenTime = ReadValue<int64_t>(revenge, "takenTime");
        const auto take = [takenTime](const ClubArenaRevengeResponse& answer) {
            ClubArenaUtils::TakeRevenge(answer, takenTime);
        };
        const auto answer = co_await AskHere(KorvaneClientAPI::RequestClubArenaRevenge,
                                             {.eventId = ARENA.GetEventId(),
                                              .opponentUserId = ReadValue<std::string>(revenge, "userId"),
                                              .takenTime = takenTime,
                                              .enterContextId = GetContextId(),
                                              .revengeContextId = GetPopupContextId()},
                                             Callback<void(const ClubArenaRevengeResponse&)>(take));
        // Comes before the check of the answer, so the button fits the list even when the request
        // has failed.
        ShowRevenges();
        if (!answer) co_return;
        SetText("Text News", "");
        co_await MeetOpponent();
        // Stays on through the spins that follow, until an attack on this opponent has been
        // played.
        SetActive("Opponent Player Area/Revenge", true);
    }

    // The server carries it out, and one that the client doesn't ask for any more before the next spin.
    Routine Attack(bool isAuto) {
        // One of the two must be there: without an attack the request reads the steal's percentage
        // unchecked. PlayResult calls this only when that holds.
        const auto* const attack = result.result.As<ClubArenaSpinResultAttack>();
        const auto* const steal = result.result.As<ClubArenaSpinResultSteal>();
        // The attack field carries points for an attack but a percentage for a steal. The
        // opponent's points are those his chest shows, which is what the player has seen, and not
        // those in the state.
        const auto answer = co_await AskHere(
            KorvaneClientAPI::RequestClubArenaAttack,
            {.eventId = ARENA.GetEventId(),
             .isSteal = steal != nullptr,
             .attack = attack ? attack->attack : steal->percentage,
             .multiplier = Saturating::Share(ARENA.Get(ARENA.bet), 1, NumberUtils::GetGlobalDenominator()),
             .opponentUserId = ReadValue<std::string>(ARENA.GetInfo(), "opponentState/userId"),
             .clientOpponentPoint = Theirs().GetPoints(),
             .isAutoSpin = isAuto,
             .enterContextId = GetContextId(),
             .matchContextId = ReadValue<std::string>(ARENA.GetInfo(), "opponentState/matchContextId")},
            Callback<void(const ClubArenaAttackResponse&)>(ClubArenaUtils::TakeAttack));
        if (!answer) co_return;
        // A shield stops an attack but not a steal, so a steal is never parried.
        const bool isParried = answer->opponentHasShield && !steal;
        PlaySound(steal ? "Steal_Start" : "My_Warrior");
        // The thing that flies grows with the bet: 1 for a third of 0, 1.7 for 1 and 2.4 for 2.
        const float size = 1 + 0.7f * static_cast<float>(GetBetThird());
        co_await Fly(steal ? "Arena Thief" : "Arena Sword", Find("Player Area/Chest"),
                     Find("Opponent Player Area/Chest"), {.scale = size, .arc = 0.5f});
        if (isParried) PlaySound("Opponent_Warrior");
        PlaySound(isParried ? "Attack_BrokeShield" : steal ? "Steal_End" : "AttackSuccess");
        Theirs().Play("Hit");
        // A new opponent in the answer means that this one has nothing left. His chest then counts
        // to 0, because the state is no longer a measure for him.
        const bool isBeaten = bool(answer->newOpponentState);
        // Not waited for, so his chest empties while the points already fly to the player.
        Theirs().CountTo(isBeaten ? 0 : ARENA.Get("opponentState/point"),
                         isBeaten ? 0 : ARENA.Get("opponentState/shield"));
        // A parried attack may still bring points, which the text names; the others go to the
        // feed.
        if (isParried) SetGlobalText("Text News", "CLUB_ARENA_PARRIED", answer->addedPoint);
        else MetaFeedUtils::SendClubArenaReward();
        PlaySound("PointFly");
        co_await Fly("Arena Point", Find("Opponent Player Area/Chest"), Find("Player Area/Chest"),
                     {.scale = size, .arc = 0.5f});
        PlaySound("PointGet");
        co_await CountMine();
        // The mark of revenge holds for one attack, whether or not it has beaten him.
        SetActive("Opponent Player Area/Revenge", false);
        if (!isBeaten) co_return;
        PlaySound("Win");
        Theirs().Play("Dead");
        Mine().Play("Win");
        // Leaves time for both animations before the meeting hides the opponent's chest.
        co_await Seconds(1.3f);
        co_await MeetOpponent();
    }

    // Energy from a shield result counts as it stands, that of a bonus card is raised by the bet.
    // An index outside the cards gives 0, as does another kind of prize.
    int64_t GetWonEnergy() const override {
        if (const auto* const shield = result.result.As<ClubArenaSpinResultShield>()) return shield->energy;
        const auto* const bonus = result.result.As<ClubArenaSpinResultBonus>();
        if (!bonus || bonus->bonusIndex < 0 || bonus->bonusIndex >= std::ssize(bonus->bonusInfoList)) return 0;
        const ClubArenaBonusInfo& won = bonus->bonusInfoList[bonus->bonusIndex];
        return won.bonusType == ClubArenaBonusType::ENERGY
                   ? NumberUtils::GetMultiplierNumeratorValue(won.amount, ARENA.Get(ARENA.bet))
                   : 0;
    }

    Routine ShowBonus(bool isAuto) {
        const auto* const bonus = result.result.As<ClubArenaSpinResultBonus>();
        if (!bonus) co_return;
        CardPick pick{.won = bonus->bonusIndex,
                      .numerator = ARENA.Get(ARENA.bet),
                      .patience = isAuto ? 1.5f : 0,
                      .openSound = "Meta_ClubArena_BonusPopup",
                      .pickSound = "Meta_ClubArena_Bonus_PickCard",
                      .prizeSound = "Meta_ClubArena_Bonus_PickCard_Zoom",
                      .multiplySound = "Meta_ClubArena_Bonus_Multi",
                      .othersSound = "Meta_ClubArena_Bonus_OtherCard",
                      .collectSound = "Meta_ClubArena_Bonus_Collect"};
        // The order is kept, as won is an index into this list. What is neither coins nor gems is
        // shown as energy.
        for (const ClubArenaBonusInfo& card : bonus->bonusInfoList)
            pick.prizes.push_back({card.bonusType == ClubArenaBonusType::COIN  ? RewardType::CREDIT
                                   : card.bonusType == ClubArenaBonusType::GEM ? RewardType::GEM
                                                                               : RewardType::CLUB_ARENA_ENERGY,
                                   card.amount});
        co_await ShowCardPick(sceneObject, std::move(pick));
        // Flies after the pick has ended, as the wheel and the energy lie on the screen behind it.
        if (GetWonEnergy() > 0) co_await Fly("Arena Energy", Find("Wheel"), Find("Text Energy"));
    }

    // Set by AskForSpin and read by PlayResult, Attack, ShowBonus and GetWonEnergy, so they speak
    // of the last spin that was answered.
    ClubArenaSpinResult result;
    SoleRoutine avenging;
};
DESCRIBE(ClubArenaSceneController, CompetitionScreen)

}

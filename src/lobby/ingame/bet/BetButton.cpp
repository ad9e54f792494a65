/*
 * Turns clicks on plus and minus into requests on the credit channel and redraws from what the
 * channel sends back. A click never writes the bet itself: Step dispatches the wanted index, the
 * bet controller settles it, and its events bring the total, the state of the buttons and the
 * lock. The button for free spins shares this path, but takes a new total only while such spins
 * are on. Both read the blackboard values that the controller sets, so they show the right state
 * only after its events.
 */
#include "lobby/ingame/bet/BetButton.h"

#include "analytics/AEUtils.h"
#include "core/events/MessageDispatcher.h"
#include "lobby/ingame/bet/InGameBetController.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Screens.h"
#include "state/games/Games.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

void BetButton::SetUp() {
    // The first name that is found wins, as the search stops once highRoller is set. It stays
    // empty where none is there.
    for (const char* const name : {"Spin Cover/Bet High Roller", "Spin Cover/Bet High Roller Vertical Mode",
                                   "Spin Cover/Bet High Roller Video Poker"})
        if (!highRoller) highRoller = Optional(name);
    restrictionBalloon = Optional("Button Plus/Chatting Mini Area/Speech Balloon Common");
    restrictionBalloon.Find("Text").SetGlobalText("POPUP_INGAME_LEVEL_RESTRICTION_BALLOON_TEXT");
    for (const Element& control : {Root(), highRoller}) {
        control.Find("Button Minus").OnClick(Act<>(&BetButton::BetDown));
        control.Find("Button Plus").OnClick(Act<>(&BetButton::BetUp));
    }
    OnCreditEvent("UpdatedTotalBetCredit",
                  [this](const EventData& e) { UpdatedTotalBetCredit(e.value.To<int64_t>()); });
    OnCreditEvent("BetMax", &BetButton::BetMax);
    OnMetaEvent("UpdateButtonState", &BetButton::UpdateButtonState);
    OnMetaEvent("UpdateLevelRestriction", &BetButton::UpdateLevelRestriction);
    Watch(AutoSpin, &BetButton::UpdateButtonState);
    // Draws the present state by hand, since the events tell only of later changes. The call is
    // virtual, so a subclass runs its own version here.
    UpdatedTotalBetCredit(GetTotalBet());
    UpdateLevelRestriction();
}

void BetButton::BetUp() {
    // The next index may lie several steps up. With the index at 4 and free spins next at 9, it
    // asks for 4 + 5. Where there is no next one, the difference is 0 and the same index is sent
    // again.
    Step(NextBetIndex() - GetBetIndex(), betUpSound);
    // LevelRestriction is read after Step, because the dispatch has already renewed it for the new
    // bet.
    if (!IsGameSpin()) ShowRestrictionBalloon(LevelRestriction() > 0);
}

void BetButton::BetDown() {
    // From the first bet this sends -1, which the controller turns into 0. From free spins above
    // the limit it may fall further than one: at 9 with a limit of 4, it asks for 8 and gets 4.
    Step(-1, betDownSound);
    if (!IsGameSpin()) ShowRestrictionBalloon(false);
}

void BetButton::Step(int steps, const std::string& sound) {
    const int64_t previous = GetTotalBet();
    MessageDispatcher::Dispatch(CREDIT.name, {"UpdateBetIndex", 0, GetBetIndex() + steps});
    // The dispatch has run its handlers by now, so the total is the settled one. A step that was
    // refused or clamped back to the same total isn't reported, though its sound still plays.
    if (GetTotalBet() != previous)
        AEUtils::SendAE("client_click_bet_change",
                        {{"game_id", GetIngameID()}, {"bet", GetTotalBet()}, {"previous_bet", previous}});
    GSManager::Play(sound);
}

void BetButton::UpdatedTotalBetCredit(int64_t total) {
    UpdateButtonState();
    for (const Element& control : {Root(), highRoller})
        control.Find("Text Bet").SetGlobalText("TEXT_BET_CREDIT", total);
}

void BetButton::UpdateButtonState() {
    if (highRoller) highRoller.Get<Animator>()->SetBool("Appear", IsExtendedBet());
    for (const Element& control : {Root(), highRoller}) {
        control.Find("Button Minus").SetBool(!IsAutoSpin() && GetBetIndex() > 0);
        // NextBetIndex equals the current index where nothing higher can be played, which turns
        // plus off.
        control.Find("Button Plus").SetBool(!IsAutoSpin() && GetBetIndex() < NextBetIndex());
    }
}

void BetButton::UpdateLevelRestriction() {
    // The controller sends the new total before it renews NextBetIndex, so what the buttons took
    // from it then was still the old value. This second pass sets them right.
    UpdateButtonState();
    const int level = LevelRestriction();
    if (level > 0) SetText("Button Plus/Icon Lock/Text", std::to_string(level));
    Find("Button Plus").Get<Animator>()->SetBool("Lock", level > 0);
}

void BetButton::ShowRestrictionBalloon(bool shows) {
    if (restrictionBalloon)
        restrictionBalloon.Get<Animator>()->SetTrigger(shows ? NameHash("Appear") : NameHash("Disappear"));
}

DESCRIBE(BetButton, BarView, FIELDS(betDownSound, betUpSound), OPERATIONS(BetUp, BetDown, BetMax))

void GameSpinButton::SetUp() {
    BetButton::SetUp();
    // Until then the bar takes its state without a sound, so entering a room with free spins is
    // silent.
    OnGameEvent("ReadyGame", [this] { gameReady = true; });
    Watch(CurrentSpinType, &GameSpinButton::UpdateIsSpinType);
    Watch(GameSpinsLeft, &GameSpinButton::UpdateGameSpinCount);
}

// It keeps the bet of its spins while it leaves.
void GameSpinButton::UpdatedTotalBetCredit(int64_t total) {
    if (IsGameSpin()) BetButton::UpdatedTotalBetCredit(total);
    else UpdateButtonState();
}

void GameSpinButton::UpdateIsSpinType() {
    const SpinType type = CurrentSpinType();
    // A bought bonus counts as a game spin too, but doesn't bring up this bar.
    const bool shows = type == SpinType::GameSpin || type == SpinType::BonusSpin;
    if (shows)
        Optional("Lucky").SetGlobalText(type == SpinType::BonusSpin ? "GAME_SPIN_TEXT_BONUS" : "GAME_SPIN_TEXT_LUCKY");
    // Must come before the animator is set below, since the old "Appear" tells whether anything
    // changes.
    if (gameReady && shows != animator->GetBool("Appear"))
        GSManager::Play(shows ? appearGameSpinSound : disappearGameSpinSound);
    animator->SetBool("Appear", shows);
}

std::string_view GameSpinButton::GetPluralKey() const {
    const bool isKeno = GetGameType(GetIngameID()) == ClientModels::GameType::KENO;
    return isKeno ? "INGAME_GAME_PLAY_PLURAL_TEXT" : "INGAME_GAME_SPIN_PLURAL_TEXT";
}

void GameSpinButton::UpdateGameSpinCount() {
    SetGlobalText("Count", "TEXT_COMMA_NUMBER", GameSpinsLeft());
    SetGlobalText("Spins", GetPluralKey(), GameSpinsLeft());
}

DESCRIBE(GameSpinButton, BetButton, FIELDS(animator, appearGameSpinSound, disappearGameSpinSound))

}

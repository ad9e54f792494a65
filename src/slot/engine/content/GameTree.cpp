/*
 * Keeps the tree of turns, spins and bonuses in the content blackboard. The root's "current" is
 * the innermost open node: BeginSpin() and BeginBonus() hang a new level below it and step in, and
 * their End methods step back to the parent. Calls must therefore nest, with the ends in reverse
 * order of the begins. The root also names the open "turn", "spin" and "bonus", which have to be
 * put right whenever a level closes.
 */
#include "slot/engine/content/GameTree.h"

#include <fmt/format.h>

#include "blackboard/ContentBlackboardUtils.h"
#include "blackboard/MainBlackboard.h"
#include "blackboard/contents/ContentsVersionManager.h"
#include "core/host/MetaSystem.h"
#include "core/random/RandomUtils.h"
#include "engine/base/Log.h"
#include "slot/engine/content/ContentEvent.h"

namespace RedoDoror {

using namespace BlackboardUtils;

namespace {

// Turns a missing node into an exception, so callers use the result without a check.
Blackboard* Needed(Blackboard* found, std::string_view name) {
    if (found) return found;
    throw std::runtime_error(fmt::format("there is no {} in the content", name));
}

int64_t UserCredit() { return FindVariable<int64_t>("/me/credit").Or(0); }
ContentNodeType TypeOfNode(const Blackboard* node) { return node->GetValue<ContentNodeType>("type"); }
void SetBeginTime(Blackboard* node) { SetOrCreateValue(node, "beginTime", MetaSystem::GetTimeStamp()); }
void SetEndTime(Blackboard* node) { SetOrCreateValue(node, "endTime", MetaSystem::GetTimeStamp()); }

// Gives a new node what all have: its type, a uid and the time at which it began.
void Open(Blackboard* node, ContentNodeType type, Blackboard* parent) {
    SetOrCreateValue(node, "type", type);
    // A turn is opened without a parent, so it gets neither "parent" nor "singleCredit".
    if (parent) SetOrCreateValue(node, "parent", parent);
    SetOrCreateValue(node, "uid", RandomUtils::MakeUid());
    SetOrCreateValue(node, "earnCredit", int64_t{0});
    if (parent) SetOrCreateValue(node, "singleCredit", int64_t{0});
    SetBeginTime(node);
}

// A bet's part of a ratio that is given as numerator and denominator.
int64_t PartOf(int64_t bet, const Blackboard* ratio) {
    const int denominator = ratio->GetValue<int>("denominator");
    // Multiplying first keeps the fraction: a bet of 50 at 3/4 gives 37, the rest being cut off. A
    // denominator of 0 means no extra bet.
    return denominator == 0 ? 0 : bet * ratio->GetValue<int>("numerator") / denominator;
}

void MoveTurnToHistory(int historyLimit) {
    Blackboard* const root = GameTree::Root();
    Blackboard* const last = GameTree::GetNode(root, "turn");
    if (!last) return;
    const BlackboardList history = AddToBlackboardList(root, "history", last);
    while (static_cast<int>(history.size()) > std::max(0, historyLimit)) RemoveAtBlackboardList(root, "history", 0);
    // Otherwise GetOrCreateBlackboard() in BeginTurn() would return the last turn, and the new one
    // would be written over it.
    root->RemoveVariable("turn");
}

// The bonus around the spin, if it is in one, goes on.
void ReturnToSpin(Blackboard* spin) {
    Blackboard* const root = GameTree::Root();
    // A spin inside the bonus took this place in the root and EndSpin() emptied it, so the outer
    // spin is put back.
    SetOrCreateValue(root, "spin", spin);
    Blackboard* const around = GameTree::OpenNode("parent", spin);
    switch (TypeOfNode(around)) {
    case ContentNodeType::Bonus: SetOrCreateValue(root, "bonus", around); break;
    // A spin directly under the turn is in no bonus; without this, OpenNode("bonus") would still
    // find the one that has ended.
    case ContentNodeType::Turn: root->RemoveVariable("bonus"); break;
    case ContentNodeType::Spin: Log::Error("[Content] Spin circle detected.");
    }
}

}

Blackboard* GameTree::Root() { return Needed(ContentBlackboard::Get(), "blackboard"); }

Blackboard* GameTree::OpenNode(std::string_view name, const Blackboard* from) {
    return Needed(GetNode(from, name), name);
}

Blackboard* GameTree::FindNode(std::string_view path, Blackboard* from) {
    // A variable that is absent and one that holds an empty Ref end alike, in the exception that
    // names the path.
    return Needed(FindVariable<Ref<Blackboard>>(from, path).Or({}).Get(), path);
}

void GameTree::BeginGame() {
    Blackboard* const root = Root();
    Blackboard* const game = OpenNode("game");
    SetOrCreateValue(MainBlackboard::Get(), "inGame", true);
    SetOrCreateValue(root, "autoSpin", false);
    // The game starts with the first bet of the list, and the extra bet is worked out from that
    // same amount.
    const int64_t bet = root->GetValue<List<int64_t>>("betList").at(0);
    SetOrCreateValue(root, "betCredit", bet);
    const auto ratios = game->GetValue<BlackboardList>("extraBetRatioList");
    SetOrCreateValue(root, "extraBetCredit", PartOf(bet, ratios.at(root->GetValue<int>("extraBetRatioIndex"))));
    SetOrCreateValue(game, "uid", RandomUtils::MakeUid());
    SetOrCreateValue(game, "spentCredit", int64_t{0});
    SetOrCreateValue(game, "earnCredit", int64_t{0});
    SetOrCreateValue(game, "beginCredit", UserCredit());
    SetOrCreateValue(game, "turnCount", 0);
    SetOrCreateValue(game, "spinCount", 0);
    SetOrCreateValue(game, "gameVersion", ContentsVersionManager::GetCurrentGameVersion());
    SetBeginTime(game);
    // Sent last, so that listeners find the counters at zero and the bets set.
    ContentEvent::BeginGame(game);
}

void GameTree::EndGame() {
    Blackboard* const game = OpenNode("game");
    SetOrCreateValue(MainBlackboard::Get(), "inGame", false);
    // The game node stays in the root after its end; BeginGame() needs it there and writes its
    // counters anew.
    SetOrCreateValue(game, "endCredit", UserCredit());
    SetEndTime(game);
    ContentEvent::EndGame(game);
}

void GameTree::BeginTurn(int historyLimit) {
    MoveTurnToHistory(historyLimit);
    Blackboard* const root = Root();
    Blackboard* const turn = GetOrCreateBlackboard(root, "turn");
    SetOrCreateValue(root, "current", turn);
    // Read before AddSpentCredit() books the bet, so that the booking can't alter the credit noted
    // for the beginning.
    const int64_t beginCredit = UserCredit();
    ContentBlackboardUtils::AddTurnCount(turn);
    const int64_t bet = root->GetValue<int64_t>("totalBetCredit");
    SetOrCreateValue(turn, "totalBetCredit", bet);
    // A game spin books nothing as spent, yet "totalBetCredit" above still holds the full bet.
    ContentBlackboardUtils::AddSpentCredit(turn, root->GetValue<bool>("isGameSpin") ? 0 : bet);
    Open(turn, ContentNodeType::Turn, nullptr);
    SetOrCreateValue(turn, "beginCredit", beginCredit);
    ContentEvent::BeginTurn(turn);
}

// Call this once for a turn: nothing here notes that the win was credited, so a second call would
// add it again.
void GameTree::ApplyTurnCredit() { MetaSystem::AddUserCredit(OpenNode("turn")->GetValue<int64_t>("earnCredit")); }

void GameTree::EndTurn() {
    Blackboard* const turn = OpenNode("turn");
    SetEndTime(turn);
    ContentEvent::EndTurn(turn);
    // Only "current" goes. The turn stays in the root, where its result can still be read, until
    // the next BeginTurn() moves it to the history.
    Root()->RemoveVariable("current");
}

void GameTree::BeginSpin() {
    // Counts the spins of the whole game, those inside bonuses included.
    const auto spinCount = GetOrCreateVariable<int>(OpenNode("game"), "spinCount");
    spinCount.Set(*spinCount + 1);
    Blackboard* const parent = OpenNode("current");
    const Variable* const type = parent->GetVariable("type");
    Blackboard* spin = nullptr;
    int index = 0;
    // In a bonus each spin gets a node of its own at the end of "spinList", so the third has index
    // 2. A turn has a single spin node with index 0, which a further BeginSpin() in the same turn
    // would take up again.
    if (type && type->GetValue() == Value(ContentNodeType::Bonus)) {
        spin = CreateBlackboard("spin");
        index = static_cast<int>(AddToBlackboardList(parent, "spinList", spin).size()) - 1;
    } else if (type && type->GetValue() == Value(ContentNodeType::Turn)) {
        spin = GetOrCreateBlackboard(parent, "spin");
    } else {
        return Log::Error("[Content] BeginSpin failed. Spin always placed under Turn or Bonus.");
    }
    SetOrCreateValue(spin, "spinIndex", index);
    SetOrCreateValue(Root(), "spin", spin);
    SetOrCreateValue(Root(), "current", spin);
    SetOrCreateValue(spin, "multiplier", int64_t{1});
    Open(spin, ContentNodeType::Spin, parent);
    ContentEvent::BeginSpin(spin);
}

void GameTree::EndSpin() {
    Blackboard* const spin = OpenNode("spin");
    SetEndTime(spin);
    ContentEvent::EndSpin(spin);
    // Comes after the event, so that listeners still find this spin as "spin" and "current". The
    // parent is the turn or the bonus in which the spin began.
    SetOrCreateValue(Root(), "current", GetNode(spin, "parent"));
    Root()->RemoveVariable("spin");
}

void GameTree::BeginBonus(int bonusId, Blackboard* result, BonusKind kind) {
    Blackboard* const root = Root();
    // Either a spin or another bonus. Under a turn the bonus would open as well, but EndBonus()
    // would then log an error.
    Blackboard* const parent = OpenNode("current");
    Blackboard* const bonus = CreateBlackboard("bonus");
    const BlackboardList siblings = AddToBlackboardList(parent, "bonusList", bonus);
    SetOrCreateValue(root, "bonus", bonus);
    SetOrCreateValue(root, "current", bonus);
    SetOrCreateValue(bonus, "bonusIndex", static_cast<int>(siblings.size()) - 1);
    SetOrCreateValue(bonus, "bonusId", bonusId);
    SetOrCreateValue(bonus, "response", result);
    Open(bonus, ContentNodeType::Bonus, parent);
    if (kind == BonusKind::WithSpins) {
        for (const char* count : {"initialSpinCount", "totalSpinCount", "spinCount"}) SetOrCreateValue(bonus, count, 0);
        SetOrCreateValue(bonus, "multiplier", int64_t{1});
    }
    ContentEvent::BeginBonus(bonus);
}

void GameTree::EndBonus() {
    Blackboard* const bonus = OpenNode("bonus");
    // Looked up first, so that a bonus without a parent throws before anything is changed or
    // announced.
    Blackboard* const parent = OpenNode("parent", bonus);
    SetEndTime(bonus);
    ContentEvent::EndBonus(bonus);
    SetOrCreateValue(Root(), "current", parent);
    // The root's "bonus" must now name the next one outwards. With turn, spin, bonus A, spin and
    // bonus B open, ending B brings back the inner spin and A; ending A later brings back the
    // outer spin and removes "bonus".
    switch (TypeOfNode(parent)) {
    case ContentNodeType::Bonus: SetOrCreateValue(Root(), "bonus", parent); break;
    case ContentNodeType::Spin: ReturnToSpin(parent); break;
    case ContentNodeType::Turn: Log::Error("[Content] EndBonus failed. Bonus could not be placed under Turn.");
    }
}

void GameTree::EndAllInSpin() {
    // Stops when "current" lies directly under the turn, so the turn's own spin stays open. With
    // turn, spin, bonus and spin open, it ends the inner spin and then the bonus. It needs a
    // "current" below the turn to start from.
    while (GetNode(OpenNode("current"), "parent") != ContentBlackboard::Turn())
        if (OpenNode("current") == ContentBlackboard::Bonus()) EndBonus();
        else EndSpin();
}

// Unlike a spin or a bonus, a gamble doesn't become "current" and sends no content event.
void GameTree::BeginGamble(int64_t credit) {
    Blackboard* const turn = OpenNode("turn");
    Blackboard* const gamble = GetOrCreateBlackboard(turn, "gamble");
    SetOrCreateValue(Root(), "gamble", gamble);
    // The stake is booked as spent and the turn's win falls to 0, so ApplyTurnCredit() pays only
    // what is earned from here on.
    ContentBlackboardUtils::AddSpentCredit(turn, credit);
    SetOrCreateValue(turn, "earnCredit", int64_t{0});
    // Without a ticket the id is an empty string.
    SetOrCreateValue(gamble, "ticketId", FindVariable<std::string>(turn, "gambleTicket/ticketId").Or(""));
    SetOrCreateValue(gamble, "uid", RandomUtils::MakeUid());
    SetOrCreateValue(gamble, "betCredit", credit);
    SetOrCreateValue(gamble, "earnCredit", int64_t{0});
    SetOrCreateValue(gamble, "singleCredit", int64_t{0});
    SetOrCreateValue(gamble, "multiplier", int64_t{1});
    SetOrCreateValue(gamble, "spinCount", 0);
    SetOrCreateValue(gamble, "parent", turn);
    SetBeginTime(gamble);
}

void GameTree::EndGamble() {
    SetEndTime(OpenNode("gamble"));
    // Only the root's link goes. The node stays under the turn, and another gamble in the same
    // turn takes it up again and sets its values anew.
    Root()->RemoveVariable("gamble");
}

}

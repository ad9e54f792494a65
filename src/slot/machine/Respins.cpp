#include "slot/machine/Respins.h"

#include "blackboard/BlackboardTree.h"
#include "core/text/FormatUtility.h"
#include "engine/base/Random.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/symbols/CoinSymbolBehaviour.h"

namespace ZaruDovido::Slot {

using namespace BlackboardUtils;

Routine Respins::OnEnter() {
    SetPlaying(false);
    co_return;
}

Routine Respins::PlayBonus() {
    const int told = BonusValue<int>("spinCount");
    most = told > 0 ? told : count;
    board->boardCount = std::clamp(BonusValue<int>("boards"), 1, board->data().row);
    left.assign(board->boardCount, most);
    co_await flow().Announce(trigger, most, MachineText(caption), MachineText(detail));
    const Ref<ReelWindow> before = &flow().reels();
    held.clear();
    openRows = BonusValue<int>("openRows");
    SetPlaying(true);
    flow().ShowReels(board);
    heights = BonusValue<List<int>>("heights");
    if (zoom) zoom->Show(FirstRow(), board->data().row);
    else
        for (const auto& reel : board->machine().reels)
            reel->sceneObject->SetActive(IsOpen({reel->beginColumn, reel->beginRow}));
    board->machine().Shuffle();
    const auto acts = BonusValue<BlackboardList>("acts");
    int played = 0;
    for (const Ref<Blackboard>& respin : FindValue<BlackboardList>("./bonus/response/respins")) {
        const std::vector<Coin> landing = ReadCoins(*respin, LIST_WRAPPER_KEY);
        if (laysFirst && played == 0) {
            ShowLeft();
            board->Fill(blanks.at(0));
            co_await Lay(landing);
        } else {
            co_await Respin(landing);
            if (!keepsCount)
                for (const Coin& coin : landing) left[board->BoardOf(coin.cell)] = most;
            ShowLeft();
        }
        co_await PauseUnlessPressed(this, 0.5f);
        co_await OnLanded(landing);
        for (const Coin& coin : held)
            if (coin.waits()) board->SymbolAt(coin.cell).Play("CountDown");
        held.insert(held.end(), landing.begin(), landing.end());
        OnHeld();
        ShowLeft();
        for (const Ref<Blackboard>& act : acts)
            if (act->GetValue<int>("respin") == played) co_await PlayAct(act);
        ++played;
    }

    co_await Pay();
    SetPlaying(false);
    flow().ShowReels(before);
}

bool Respins::IsOpen(Cell cell) const {
    return cell.row >= FirstRow() && (heights.empty() || cell.row >= board->data().row - heights.at(cell.column));
}

Routine Respins::Pay() {
    std::ranges::sort(held, {}, [](const Coin& coin) { return coin.cell.GetHashCode(); });
    Routine payment;
    for (const Coin& coin : std::vector(held)) {
        if (coin.credit == 0) continue;
        co_await OnPay(coin);
        payment = flow().Collect(board->SymbolAt(coin.cell).sceneObject, coin.credit);
        co_await PauseUnlessPressed(this, 0.3f);
    }
    if (payment.IsRunning()) co_await payment;
    co_await flow().popups->ShowTotal();
}

void Respins::ShowLeft() const {
    flow().title->SetText(MachineText("RESPINS_LEFT", {fmt::format("{}", fmt::join(left, " · ")), std::ssize(held)}));
}

Respins::Coin Respins::ReadCoin(const List<int64_t>& numbers) {
    const auto at = [&](int place) { return static_cast<int>(numbers.at(place)); };
    return {{at(0), at(1)}, at(2), at(3), numbers.at(4)};
}

std::vector<Respins::Coin> Respins::ReadCoins(const Blackboard& respin, std::string_view name) {
    std::vector<Coin> coins;
    for (const Ref<Blackboard>& entry : respin.GetValue<BlackboardList>(name))
        coins.push_back(ReadCoin(InnerList<int64_t>(entry)));
    return coins;
}

Shared<SymbolInfo> Respins::SymbolOf(const Coin& coin) const {
    if (jackpots && -2 - coin.index >= std::ssize(jackpots->popup->ranks)) throw std::out_of_range("no such jackpot");
    const Shared<SymbolInfo> symbol = board->MakeSymbol(coin.symbol, coin.index);
    symbol->customData["credit"] = coin.credit;
    return symbol;
}

Routine Respins::Lay(std::vector<Coin> coins) {
    for (const Coin& coin : coins) {
        board->Replace(coin.cell, SymbolOf(coin)).Play("Stop Effect");
        co_await PauseUnlessPressed(this, 0.2f);
    }
}

// Returns which boards spin. One of several rests when it is full or has no respins left.
std::vector<bool> Respins::CountSpin() {
    std::vector<bool> spins(left.size(), true);
    const auto cells = std::ssize(board->machine().reels) / std::ssize(left);
    for (int i = 0; i < std::ssize(left); ++i) {
        const auto isHere = [&](const Coin& coin) { return board->BoardOf(coin.cell) == i; };
        if (left.size() > 1) spins[i] = left[i] > 0 && std::ranges::count_if(held, isHere) < cells;
        if (spins[i]) left[i] = std::max(0, left[i] - 1);
    }
    return spins;
}

Routine Respins::Respin(std::vector<Coin> landing) {
    const std::vector<bool> spins = CountSpin();
    ShowLeft();
    board->Spin([&](Cell cell) {
        return !IsOpen(cell) || !spins[board->BoardOf(cell)] || std::ranges::count(held, cell, &Coin::cell) > 0;
    });
    SymbolList symbols = SymbolList::Empty();
    while (symbols.size() < board->machine().reels.size())
        symbols.push_back(board->MakeSymbol(blanks.at(Random::Range(0, static_cast<int>(blanks.size())))));
    for (const Coin& coin : landing) symbols[board->ReelAt(coin.cell).reelIndex] = SymbolOf(coin);
    board->SetSymbols(symbols);
    co_await board->Stop();
}

// The last of its targets may be the symbol itself, which changes when all has arrived.
Routine Respins::PlayAct(Ref<Blackboard> act) {
    const Cell cell{act->GetValue<int>("column"), act->GetValue<int>("row")};
    const RespinEffect& effect = effects.at(act->GetValue<int>("effect"));
    if (effect.wheel) co_return co_await PlayWheel(act, effect);
    BaseSymbol& actor = board->SymbolAt(cell);
    if (!effect.caption.empty()) flow().title->SetText(MachineText(effect.caption));
    actor.Play("Act");
    if (effect.meter) effect.meter->Win();
    GSManager::Play(effect.sound);
    co_await PauseUnlessPressed(this, 0.6f);

    if (const int rows = act->GetValue<int>("openRows"); rows > 0) {
        openRows = std::min(rows, board->data().row);
        GSManager::Play("Whoosh");
        co_await zoom->GrowTo(FirstRow(), board->data().row);
    }
    std::vector<Routine> flights;
    std::optional<Coin> itself;
    const std::vector<Coin> targets = ReadCoins(*act, "targets");
    for (const Coin& changed : targets) board->SymbolAt(changed.cell);  // throws before anything flies
    for (const Coin& changed : targets) {
        if (changed.cell == cell) itself = changed;
        else flights.push_back(Fly(changed, cell, effect, act->GetValue<int64_t>("gift")));
        co_await PauseUnlessPressed(this, 0.12f);
    }
    co_await AwaitAll(this, flights);
    if (itself && !effect.ladder.empty()) co_await Climb(effect, *itself);
    if (itself) Change(*itself);
    int& own = left[board->BoardOf(cell)];
    if (const int spins = act->GetValue<int>("spins"); spins > 0) own = keepsCount ? own + spins : most = spins;
    ShowLeft();
    co_await PauseUnlessPressed(this, 0.4f);
}

// Its prizes are factors, or below 0 what each target gets.
Routine Respins::PlayWheel(Ref<Blackboard> act, RespinEffect effect) {
    const std::vector<Coin> targets = ReadCoins(*act, "targets");
    const int segment = act->GetValue<int>("segment");
    std::vector<std::string> prizes;
    for (const int64_t prize : act->GetValue<List<int64_t>>("prizes"))
        prizes.push_back(prize > 0 ? MachineText("TIMES", {prize}) : FormatUtility::SimpleNumberFormat(-prize));
    for (const Coin& changed : targets) board->SymbolAt(changed.cell).Play("Act");
    flow().title->SetText(MachineText(effect.caption));
    co_await PauseUnlessPressed(this, 0.8f);

    effect.wheel->sceneObject->GetParent()->SetActive(true);
    effect.wheel->SetPrizes(prizes);
    co_await effect.wheel->SpinTo(segment);
    co_await PauseUnlessPressed(this, 0.8f);
    effect.wheel->sceneObject->GetParent()->SetActive(false);
    std::vector<Routine> flights;
    for (const Coin& changed : targets) {
        const Ref<SceneObject> cell = board->SymbolAt(changed.cell).sceneObject;
        flights.push_back(flow().flights->Fly(flow().title->sceneObject, cell, prizes.at(segment)));
        co_await PauseUnlessPressed(this, 0.12f);
    }
    co_await AwaitAll(this, flights);
    for (const Coin& changed : targets) Change(changed);
    ShowLeft();
    co_await PauseUnlessPressed(this, 0.4f);
}

// Who presses sees the prize at once.
Routine Respins::Climb(RespinEffect effect, Coin won) {
    const std::string before = effect.meter->text->GetText(),
                      prize = won.index < -1 ? CoinSymbolBehaviour::TextOf(won.index + 1)
                                             : FormatUtility::SimpleNumberFormat(won.credit);
    std::string shown;
    for (const double step : effect.ladder) {
        GSManager::Play("Suspense");
        const bool isHurried = co_await PauseUnlessPressed(this, 0.8f);
        GSManager::Stop("Suspense");
        if (isHurried || shown == prize) break;  // the next one is out of reach
        effect.meter->Update(shown = CoinSymbolBehaviour::TextOf(step));
        GSManager::Play("Chime");
        co_await PauseUnlessPressed(this, 0.4f);
    }
    effect.meter->Update(prize);
    co_await flow().flights->Fly(effect.meter->sceneObject, board->SymbolAt(won.cell).sceneObject, prize);
    effect.meter->Show(before);
}

Routine Respins::Fly(Coin changed, Cell actor, RespinEffect effect, int64_t gift) {
    const Ref<SceneObject> one = board->SymbolAt(actor).sceneObject, other = board->SymbolAt(changed.cell).sceneObject;
    const std::string text = effect.flight.empty() ? FormatUtility::SimpleNumberFormat(changed.credit)
                                                   : MachineText(effect.flight, {gift > 0 ? gift : changed.credit});
    co_await flow().flights->Fly(effect.collects ? other : one, effect.collects ? one : other, text);
    if (!effect.collects) Change(changed);
}

void Respins::Change(const Coin& changed) {
    std::erase_if(held, [&](const Coin& coin) { return coin.cell == changed.cell; });
    if (std::ranges::count(blanks, changed.symbol) == 0) held.push_back(changed);
    board->Replace(changed.cell, SymbolOf(changed)).Play("Changed");
    OnHeld();
}

Routine Respins::OnPay(Coin coin) {
    board->SymbolAt(coin.cell).Play("Win");
    if (coin.index < -1 && jackpots) co_await jackpots->Present(-2 - coin.index, coin.credit);
}

void Respins::OnTurnEnd() {
    SetPlaying(false);
    for (const RespinEffect& effect : effects)
        if (effect.wheel) effect.wheel->sceneObject->GetParent()->SetActive(false);
}

void Respins::SetPlaying(bool isPlaying) {
    Noted<bool>("isRespin").Set(isPlaying);
    if (hidden) hidden->SetActive(!isPlaying);
    onChanged(isPlaying);
}

DESCRIBE_RECORD(RespinEffect, FIELDS(caption, flight, collects, sound, wheel, meter, ladder))
DESCRIBE(Respins, MachineFeature,
         FIELDS(board, blanks, count, keepsCount, laysFirst, trigger, caption, detail, effects, zoom, jackpots, hidden,
                onChanged))

}

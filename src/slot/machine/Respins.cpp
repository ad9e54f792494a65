/*
 * Plays a bonus in which coins stay on a board while the other cells spin again. What lands, what
 * symbols do and what they are worth is read from the answer to the bonus; chance only picks the
 * blanks and some pauses. Each respin counts down, spins, adds what has landed to the held coins
 * and then plays the acts that belong to it, which change those coins. At the end the held coins
 * are what is paid. The respins left are kept for each board, so the number of boards has to be
 * known before they are set.
 */
#include "slot/machine/Respins.h"

#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboard.h"
#include "core/text/FormatUtility.h"
#include "engine/base/Random.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/show/Tally.h"
#include "slot/machine/symbols/CoinSymbolBehaviour.h"

namespace ZaruDovido::Slot {

using namespace BlackboardUtils;

namespace {

constexpr float HURRIED_GAP = 0.1f;  // between coins that pay, once the player has pressed

Cell CellOf(const Blackboard& act) { return {act.GetValue<int>("column"), act.GetValue<int>("row")}; }

Routine Jump(Ref<Component> owner, Ref<Label> title) {
    return Glide(owner, 0.35f, [=](float part) {
        // The scale is largest halfway, 1 + 0.8 * 0.25 = 1.2, and ends at 1 again.
        const float scale = 1 + 0.8f * part * (1 - part);
        title->sceneObject->transform.scale = {scale, scale, 1};
    });
}

}

Routine Respins::OnEnter() {
    SetPlaying(false);
    co_return;
}

// A bonus, from here to Pay.

Routine Respins::PlayBonus() {
    // An answer that names no count leaves it to the count set for the feature.
    const int told = BonusValue<int>("spinCount");
    // SetMost makes one counter for each board, so this comes first.
    board->boardCount = std::clamp(BonusValue<int>("boards"), 1, board->data().row);
    SetMost(told > 0 ? told : count);
    co_await Introduce();
    // Noted before the board is shown, so that the same window can come back after the payment.
    const Ref<ReelWindow> before = &flow().reels();
    held.clear();
    for (const RespinEffect& effect : effects)
        if (effect.table) effect.table->Show(0);
    SetPlaying(true);
    flow().ShowReels(board);
    board->machine().Shuffle();
    ShowRows();
    co_await Begin();
    const auto acts = BonusValue<BlackboardList>("acts");
    int played = 0;
    for (const Ref<Blackboard>& respin : FindValue<BlackboardList>("./bonus/response/respins")) {
        std::vector<Coin> landing = ReadCoins(respin->GetValue<BlackboardList>(LIST_WRAPPER_KEY));
        // The coin has to know its spins before it lands, as its symbol is made from them.
        for (Coin& coin : landing) coin.spins = FindSpins(acts, played, coin.cell);
        // The first entry may be what lies on the board from the start. It is laid without a spin
        // and takes no respin away.
        const bool isLaid = laysFirst && played == 0;
        if (isLaid) {
            co_await Lay(landing);
        } else {
            co_await Respin(landing);
            if (!keepsCount && !landing.empty()) {
                // A coin refills only the board that it landed on, to the full count.
                for (const Coin& coin : landing) left[board->BoardOf(coin.cell)] = most;
                Jump(this, flow().title);
            }
            // Coins that wait count down before the new ones are added, so that those don't count
            // in the respin that brought them.
            for (const Coin& coin : held)
                if (coin.waits > 0) board->SymbolAt(coin.cell).Play("CountDown");
            held.insert(held.end(), landing.begin(), landing.end());
            ShowLeft();
        }
        co_await PauseUnlessPressed(this, 0.5f);
        co_await OnLanded(landing);
        OnHeld();
        for (const Ref<Blackboard>& act : acts) {
            // Acts name their respin by its number from 0, where a first entry that was laid
            // counts too.
            if (act->GetValue<int>("respin") != played) continue;
            onActing(true);
            co_await PlayAct(act);
        }
        ShowLeft();  // in place of what the acts were called
        onActing(false);
        ++played;
    }

    co_await Pay();
    co_await flow().ChangeScene([=, this] {
        SetPlaying(false);
        flow().ShowReels(before);
    });
}

void Respins::SetMost(int respins) {
    most = respins;
    left.assign(board->boardCount, most);
}

int Respins::FindSpins(const BlackboardList& acts, int respin, Cell cell) const {
    for (const Ref<Blackboard>& act : acts)
        if (const int spins = act->GetValue<int>("spins");
            spins > 0 && act->GetValue<int>("respin") == respin && CellOf(*act) == cell)
            return effects.at(act->GetValue<int>("effect")).reveals ? 0 : spins;
    return 0;
}

Routine Respins::Introduce() {
    co_await flow().ShowTrigger(trigger);
    co_await flow().popups->Announce(std::to_string(most), MachineText(caption), MachineText(detail), banner);
}

// What the board begins with. Rows that are still closed show what waits there, where they have locks.
void Respins::ShowRows() {
    // IsOpen depends on the open rows and the heights, so both are read before cells are hidden
    // below.
    openRows = BonusValue<int>("openRows");
    heights = BonusValue<List<int>>("heights");
    covered = ReadCoins(BonusValue<BlackboardList>("covered"));
    if (laysFirst) board->Fill(blanks.at(0));
    // Closed rows are shown in one of three ways: behind locks with their coins in sight, left out
    // by the zoom, or as cells that are switched off.
    if (locks) {
        locks->Show(FirstRow());
        for (const Coin& coin : covered) board->Replace(coin.cell, SymbolOf(coin));
    } else if (zoom) {
        zoom->Show(FirstRow(), board->data().row);
    } else {
        for (const auto& reel : board->machine().reels)
            reel->sceneObject->SetActive(IsOpen({reel->beginColumn, reel->beginRow}));
    }
    ShowLeft();
}

Routine Respins::OpenRows(int rows) {
    // The number is the total of open rows, not how many are added, and stops at the height of the
    // board. Without locks there has to be a zoom.
    openRows = std::min(rows, board->data().row);
    if (locks) {
        co_await locks->Open(FirstRow());
    } else {
        GSManager::Play("Whoosh");
        co_await zoom->GrowTo(FirstRow(), board->data().row);
    }
    // The list is emptied first and gets back only the coins that are still closed in. The others
    // are held from now on, and so count and are paid.
    for (const Coin& coin : std::exchange(covered, {})) {
        if (!IsOpen(coin.cell)) {
            covered.push_back(coin);
            continue;
        }
        held.push_back(coin);
        board->Replace(coin.cell, SymbolOf(coin)).Play("Changed");
    }
    OnHeld();
}

// Heights are counted from the bottom: on 6 rows a column of height 4 is open from row 2 down.
// Without heights only the open rows decide.
bool Respins::IsOpen(Cell cell) const {
    return cell.row >= FirstRow() && (heights.empty() || cell.row >= board->data().row - heights.at(cell.column));
}

// Those that a full board has won, then row by row, with the jackpots of coins before or after all others. A press
// hurries all that are left.
Routine Respins::Pay() {
    std::ranges::stable_sort(held, {}, [this](const Coin& coin) {
        // Coins without a jackpot have 0 here. If jackpots pay first, index 0 becomes -1 and index
        // 2 becomes -3, so the highest index leads; otherwise they become 1 and 3 and follow the
        // coins, the lowest first.
        const int jackpot = coin.jackpot < 0 ? 0 : paysJackpotsFirst ? -1 - coin.jackpot : 1 + coin.jackpot;
        return std::tuple(jackpot, coin.cell.row, coin.cell.column);
    });
    const Patience patience;
    flow().tally->Open();
    while (jackpots && BonusUtils::GetNextUnusedBonusResponse(jackpots->bonusId)) {
        co_await jackpots->Pay(jackpots->TakeNext());
        flow().tally->Update();
    }
    std::vector<Routine> payments;
    // Goes through a copy, so that the list of held coins may change during the waits.
    for (const Coin& coin : std::vector(held)) {
        if (coin.credit == 0) continue;
        if (coin.jackpot >= 0) co_await AwaitAll(this, payments);  // so that nothing lands during its celebration
        co_await OnPay(coin);
        // Payments overlap: the next coin starts after the gap, not when this one has arrived. All
        // of them share one patience, so a single press shortens every gap that follows.
        payments.push_back(PayCoin(coin, patience));
        co_await patience.Pause(this, payGap, HURRIED_GAP);
    }
    // The total is told only when the last coin has arrived.
    co_await AwaitAll(this, payments);
    MachineEvents::SendWinEvent("BonusPaid");
    co_await flow().TellTotal();
    flow().tally->Close();
}

// The coin comes by value, as the payment is awaited after the loop that started it has ended.
Routine Respins::PayCoin(Coin coin, Patience patience) {
    const Ref<BaseSymbol> symbol = &board->SymbolAt(coin.cell);
    const Routine payment = flow().Collect(symbol->sceneObject, coin.credit);
    co_await patience.Pause(this, 0.25f);
    symbol->Play("Counted");
    co_await payment;
}

void Respins::ShowLeft() {
    for (size_t i = 0; i < std::min(counters.size(), left.size()); ++i) counters[i]->Show(std::to_string(left[i]));
    // The title has the respins of the first board only, but the coins of all boards.
    flow().title->SetText(MachineText("RESPINS_LEFT", {left.at(0), CountHeld()}));
    if (lamps) lighting = lamps->Light(left.at(0));
}

// What is worth something, on each of the boards.
std::string Respins::CountHeld() const {
    std::string counts;
    for (int i = 0; i < std::ssize(left); ++i)
        counts += (i > 0 ? " + " : "") + std::to_string(std::ranges::count_if(held, [&](const Coin& coin) {
                      return board->BoardOf(coin.cell) == i && (coin.credit > 0 || coin.jackpot >= 0);
                  }));
    return counts;
}

Respins::Coin Respins::ReadCoin(const Blackboard& told) {
    const auto number = [&](std::string_view name) { return told.GetValue<int>(name); };
    // Jackpots and coins are counted from 1 there, so that nothing said is none.
    return {.cell = {number("column"), number("row")},
            .symbol = number("symbol"),
            .credit = told.GetValue<int64_t>("credit"),
            .jackpot = number("jackpot") - 1,
            .coin = number("coin") - 1,
            .waits = number("waits"),
            .times = std::max(1, number("times"))};
}

std::vector<Respins::Coin> Respins::ReadCoins(const BlackboardList& told) {
    std::vector<Coin> coins;
    for (const Ref<Blackboard>& each : told) coins.push_back(ReadCoin(*each));
    return coins;
}

Shared<SymbolInfo> Respins::SymbolOf(const Coin& coin) const {
    // Checked before a symbol is made, where the feature has jackpots: an index beyond their ranks
    // throws.
    if (jackpots && coin.jackpot >= std::ssize(jackpots->popup->ranks)) throw std::out_of_range("no such jackpot");
    const Shared<SymbolInfo> symbol = board->MakeCoin(coin.symbol, coin.credit, coin.jackpot);
    // Custom data is written only where there is something to tell, so a missing key means none,
    // or once for the times.
    if (coin.coin >= 0) symbol->customData["index"] = coin.coin;
    if (coin.waits > 0) symbol->customData["waits"] = coin.waits;
    if (coin.times > 1) symbol->customData["times"] = coin.times;
    if (coin.spins > 0) symbol->customData["spins"] = coin.spins;
    return symbol;
}

std::string Respins::TextOf(const Coin& coin) {
    // Jackpots are passed on as negative numbers, so that they can't be mistaken for credits:
    // index 0 is -1, index 2 is -3.
    return coin.jackpot >= 0 ? CoinSymbolBehaviour::TextOf(-1 - coin.jackpot)
                             : FormatUtility::SimpleNumberFormat(coin.credit);
}

// What lies there already is locked, and coins may appear, one after the other.
Routine Respins::Lay(std::vector<Coin> coins) {
    const Patience patience;
    // Column by column, and from the top within each.
    std::ranges::sort(coins, {}, [](const Coin& coin) { return std::pair(coin.cell.column, coin.cell.row); });
    for (const Coin& coin : coins)
        if (!coinsAppear || coin.credit == 0) board->Replace(coin.cell, board->MakeCoin(coin.symbol, 0));
    for (const Coin& coin : coins) {
        co_await patience.Pause(this, layGap);
        board->Replace(coin.cell, SymbolOf(coin)).Play("Stop Effect");
        GSManager::Play(laySound);
        // Held one by one, so that the count in the title rises with each.
        held.push_back(coin);
        ShowLeft();
    }
}

// Returns which boards spin. One of several rests when it is full or has no respins left.
std::vector<bool> Respins::CountSpin() {
    std::vector<bool> spins(left.size(), true);
    // Boards are of equal size: 30 cells on 2 boards make 15 each.
    const auto cells = std::ssize(board->machine().reels) / std::ssize(left);
    for (int i = 0; i < std::ssize(left); ++i) {
        const auto isHere = [&](const Coin& coin) { return board->BoardOf(coin.cell) == i; };
        // A single board isn't asked and spins even with none left, where the count stays at 0.
        if (left.size() > 1) spins[i] = left[i] > 0 && std::ranges::count_if(held, isHere) < cells;
        if (spins[i]) left[i] = std::max(0, left[i] - 1);
    }
    return spins;
}

Routine Respins::Respin(std::vector<Coin> landing) {
    // Which boards spin is settled before the count goes down, so one with a single respin left
    // still plays it.
    const std::vector<bool> spins = CountSpin();
    ShowLeft();
    board->Spin([&](Cell cell) {
        // A cell stays still if it is closed, if its board rests or if a coin is held there.
        return !IsOpen(cell) || !spins[board->BoardOf(cell)] || std::ranges::count(held, cell, &Coin::cell) > 0;
    });
    SymbolList symbols = SymbolList::Empty();
    // Each reel needs a symbol, held ones too, as SetSymbols reads the list by reel index. All
    // begin as blanks, and what lands then takes its place.
    while (symbols.size() < board->machine().reels.size())
        symbols.push_back(board->MakeSymbol(blanks.at(Random::Range(0, static_cast<int>(blanks.size())))));
    for (const Coin& coin : landing) symbols[board->ReelAt(coin.cell).reelIndex] = SymbolOf(coin);
    board->SetSymbols(symbols);
    co_await board->Stop();
}

// What symbols do that have landed. One press hurries the rest of an act.

// The last of its targets may be the symbol itself, which changes when all has arrived.
Routine Respins::PlayAct(Ref<Blackboard> act) {
    const Cell cell = CellOf(*act);
    const RespinEffect& effect = effects.at(act->GetValue<int>("effect"));
    const Patience patience;
    BaseSymbol& actor = board->SymbolAt(cell);
    if (!effect.caption.empty()) flow().title->SetText(MachineText(effect.caption));
    actor.Play(effect.act);
    if (effect.meter) effect.meter->Win();
    if (!effect.sound.empty()) GSManager::Play(effect.sound);
    co_await patience.Pause(this, 0.6f);

    if (const int rows = act->GetValue<int>("openRows"); rows > 0) co_await OpenRows(rows);
    std::vector<Routine> flights;
    std::optional<Coin> itself;
    const std::vector<Coin> targets = ReadCoins(act->GetValue<BlackboardList>("targets"));
    for (const Coin& changed : targets) board->SymbolAt(changed.cell);  // throws before anything flies
    // A collector that has no credit yet shows 0 before the first flight arrives.
    if (effect.collects && !targets.empty()) AddTo(cell, 0);
    Cell from = cell;
    for (const Coin& changed : targets) {
        if (changed.cell == cell) {
            // The change of the actor is put off to the end, when the flights, lamps, ladder and
            // spins are done.
            itself = changed;
            continue;
        }
        flights.push_back(Fly(changed, from, effect, act->GetValue<int64_t>("gift"), patience));
        // With hops each flight starts where the last one ended, so it has to be awaited before
        // the next can leave.
        if (effect.hops) from = changed.cell;
        if (effect.takesTurns || effect.hops) co_await flights.back();
        else co_await patience.Pause(this, 0.12f);
    }
    co_await AwaitAll(this, flights);
    if (effect.table) co_await LightNext(cell, effect, patience);
    if (itself && !effect.ladder.empty()) co_await Climb(effect, *itself);
    if (const int spins = act->GetValue<int>("spins"); spins > 0) {
        const auto own = std::ranges::find(held, cell, &Coin::cell);
        // An actor that isn't among its own targets is changed all the same, so that the spins it
        // kept back are seen on it.
        if (effect.reveals && !itself && own != held.end()) itself = *own;
        // Worked out before GrantSpins, which may raise the full count. With a count of 3, an act
        // of 5 spins shows 2, the ones gained.
        if (itself) itself->spins = keepsCount ? spins : spins - most;
        co_await GrantSpins(cell, effect, spins);
    }
    if (itself) Change(*itself);
    co_await patience.Pause(this, 0.4f);
    if (effect.end.empty()) co_return;
    GSManager::Play(effect.end);
    co_await patience.Pause(this, 0.2f);
}

Routine Respins::LightNext(Cell actor, RespinEffect effect, Patience patience) {
    const int next = effect.table->CountLit();
    // With all lamps lit nothing flies.
    if (next == effect.table->count()) co_return;
    co_await flow().flights->Fly(board->SymbolAt(actor).sceneObject, &effect.table->PlaceOf(next), "", effect.picture,
                                 patience, "");  // the lamp sounds
    co_await effect.table->Light(next + 1);
}

// They fly to the place of the next lamp, or to the count of that board.
Routine Respins::GrantSpins(Cell actor, RespinEffect effect, int spins) {
    const int place = board->BoardOf(actor);
    // Where the count is kept, spins are added to what is left: 1 and 4 give 5. Otherwise they
    // become the new count, whatever was left.
    const int next = keepsCount ? left[place] + spins : spins;
    const Ref<SceneObject> from = board->SymbolAt(actor).sceneObject;
    if (lamps)
        co_await flow().flights->Fly(from, &lamps->PlaceOf(std::min(next, lamps->count()) - 1), "", effect.picture, {},
                                     "");  // the lamp sounds
    else if (keepsCount)
        co_await flow().flights->Fly(
            from, place < std::ssize(counters) ? counters[place]->sceneObject : flow().title->sceneObject,
            MachineText("GAIN", {spins}), effect.picture);
    if (!keepsCount && spins > most) flow().gains->Rise(from, fmt::format("+{}", spins - most));
    left[place] = next;
    // Coins that land later refill to the raised count.
    if (!keepsCount) most = next;
    ShowLeft();
}

// Who presses sees the prize at once.
Routine Respins::Climb(RespinEffect effect, Coin won) {
    const std::string before = effect.meter->text->GetText(), prize = TextOf(won);
    const Patience patience;
    std::string shown;
    // The meter climbs until its text equals that of the prize. With steps of 5, 10 and 20 and a
    // prize of 10 it shows 5 and 10, then fails at 20. If the prize is the last step there is no
    // failure.
    for (const double step : effect.ladder) {
        GSManager::Play("Suspense");
        co_await patience.Pause(this, Random::Range(1.0f, 1.6f));
        // Stopped before the press is looked at, so that leaving the loop doesn't leave the sound
        // on.
        GSManager::Stop("Suspense");
        if (patience.IsOver()) break;
        if (shown == prize) {  // the next one is out of reach
            effect.meter->Fail();
            GSManager::Play("Droop");
            co_await patience.Pause(this, 0.6f);
            break;
        }
        effect.meter->Update(shown = CoinSymbolBehaviour::TextOf(step));
        GSManager::Play("Chime");
        co_await patience.Pause(this, 0.4f);
    }
    // Reached without the prize after a press, or when no step has its text.
    if (shown != prize) effect.meter->Update(prize);
    co_await flow().flights->Fly(effect.meter->sceneObject, board->SymbolAt(won.cell).sceneObject, prize,
                                 effect.picture);
    effect.meter->Show(before);
}

Routine Respins::Fly(Coin changed, Cell actor, RespinEffect effect, int64_t gift, Patience patience) {
    const Ref<BaseSymbol> one = &board->SymbolAt(actor), other = &board->SymbolAt(changed.cell);
    // A caption comes first, with the gift if there is one and else the credit; a picture flies
    // without text; failing both, the credit itself is shown.
    const std::string text = !effect.flight.empty() ? MachineText(effect.flight, {gift > 0 ? gift : changed.credit})
                             : effect.picture       ? ""
                                                    : FormatUtility::SimpleNumberFormat(changed.credit);
    if (effect.collects) other->Play("Give");
    co_await flow().flights->Fly(effect.collects ? other->sceneObject : one->sceneObject,
                                 effect.collects ? one->sceneObject : other->sceneObject, text, effect.picture,
                                 patience, effect.hit.empty() ? std::nullopt : std::optional(effect.hit));
    // Both happen on arrival. A collector grows by what reaches it, while any other target becomes
    // what the server says.
    if (effect.collects) AddTo(actor, changed.credit);
    else Change(changed, effect.reaction);
}

// What a collector is worth while it collects. It changes to what the server says once all has arrived.
void Respins::AddTo(Cell collector, int64_t credit) {
    BaseSymbol& symbol = board->SymbolAt(collector);
    const Value* const before = symbol.symbolInfo->customData.Find("credit");
    // Written into the symbol that is shown instead of replacing it, as it is still in the middle
    // of its act.
    symbol.symbolInfo->customData["credit"] = (before ? before->To<int64_t>() : 0) + credit;
    symbol.Play("Recount");
    const auto own = std::ranges::find(held, collector, &Coin::cell);
    if (credit == 0 || own == held.end()) return;
    // The held coin grows too, so that Change later measures the gain from here. If the sum
    // already matches the server's, no gain rises a second time.
    own->credit += credit;
    OnHeld();
}

// Says how much it has gained.
void Respins::Change(const Coin& changed, const std::string& reaction) {
    const auto before = std::ranges::find(held, changed.cell, &Coin::cell);
    // Only a held coin that was worth something can gain; the first worth of another isn't
    // announced.
    const int64_t gain = before == held.end() || before->credit == 0 ? 0 : changed.credit - before->credit;
    const bool waited = before != held.end() && before->waits > 0;
    if (before != held.end()) held.erase(before);
    // A coin that turns into a blank is no longer held, so its cell spins again.
    if (std::ranges::count(blanks, changed.symbol) == 0) held.push_back(changed);
    BaseSymbol& symbol = board->Replace(changed.cell, SymbolOf(changed));
    // It opens when it waited before and no longer does, which takes the place of the reaction
    // that was asked for.
    const bool hasOpened = waited && changed.waits == 0;
    symbol.Play(hasOpened ? "Open" : reaction);
    if (hasOpened && changed.jackpot >= 0)
        flow().gains->Rise(symbol.sceneObject, CoinSymbolBehaviour::TextOf(-1 - changed.jackpot));
    if (gain > 0) flow().gains->Rise(symbol.sceneObject, MachineText("GAIN", {gain}));
    OnHeld();
}

Routine Respins::OnPay(Coin coin) {
    board->SymbolAt(coin.cell).Play("Win");
    if (coin.jackpot >= 0 && jackpots) co_await jackpots->Present(coin.jackpot, coin.credit);
}

void Respins::OnTurnEnd() {
    onActing(false);
    SetPlaying(false);
    flow().tally->Close();
}

void Respins::SetPlaying(bool isPlaying) {
    Noted<bool>("isRespin").Set(isPlaying);
    if (hidden) hidden->SetActive(!isPlaying);
    if (lamps) {
        lamps->sceneObject->SetActive(isPlaying);
        lamps->Show(0);
    }
    // Counters beyond the number of boards stay hidden.
    for (size_t i = 0; i < counters.size(); ++i) counters[i]->sceneObject->SetActive(isPlaying && i < left.size());
    onChanged(isPlaying || (ContentBlackboard::Bonus() && *Noted<bool>("isFreeSpin")));  // which go on
}

DESCRIBE_RECORD(RespinEffect, FIELDS(caption, flight, picture, collects, takesTurns, hops, sound, hit, end, act,
                                     reaction, meter, ladder, table, reveals))
DESCRIBE(Respins, MachineFeature,
         FIELDS(board, blanks, count, keepsCount, laysFirst, coinsAppear, layGap, payGap, laySound, trigger, caption,
                detail, banner, effects, zoom, locks, lamps, counters, jackpots, paysJackpotsFirst, hidden, onChanged,
                onActing))

}

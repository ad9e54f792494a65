#include "slot/machine/Respins.h"

#include "blackboard/BlackboardTree.h"
#include "engine/base/Random.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot {

using namespace BlackboardUtils;

Routine Respins::OnEnter() {
    SetPlaying(false);
    co_return;
}

Routine Respins::PlayBonus() {
    co_await flow().Announce(trigger, count, MachineText(caption), MachineText(detail));
    const Ref<ReelWindow> before = &flow().reels();
    SetPlaying(true);
    flow().ShowReels(board);
    board->machine().Shuffle();
    std::vector<Coin> held;
    int left = count;
    for (const Ref<Blackboard>& respin : FindValue<BlackboardList>("./bonus/response/respins")) {
        const std::vector<Coin> landing = ReadCoins(*respin);
        flow().title->SetText(MachineText("RESPINS_LEFT", {left = std::max(0, left - 1)}));
        co_await Respin(held, landing);
        if (!landing.empty()) flow().title->SetText(MachineText("RESPINS_LEFT", {left = count}));
        co_await PauseUnlessPressed(this, 0.5f);
        co_await OnLanded(landing);
        held.insert(held.end(), landing.begin(), landing.end());
    }

    std::ranges::sort(held, {}, [](const Coin& coin) { return coin.cell.GetHashCode(); });
    Routine payment;
    for (const Coin& coin : held) {
        co_await OnPay(coin);
        payment = flow().Collect(board->SymbolAt(coin.cell).sceneObject, coin.credit);
        co_await PauseUnlessPressed(this, 0.3f);
    }
    if (!held.empty()) co_await payment;
    co_await flow().popups->ShowTotal();
    SetPlaying(false);
    flow().ShowReels(before);
}

std::vector<Respins::Coin> Respins::ReadCoins(const Blackboard& respin) {
    std::vector<Coin> coins;
    for (const Ref<Blackboard>& entry : respin.GetValue<BlackboardList>(LIST_WRAPPER_KEY)) {
        const auto numbers = InnerList<int64_t>(entry);
        const auto at = [&](int place) { return static_cast<int>(numbers.at(place)); };
        coins.push_back({{at(0), at(1)}, at(2), at(3), numbers.at(4)});
    }
    return coins;
}

Routine Respins::Respin(std::vector<Coin> held, std::vector<Coin> landing) {
    board->Spin([&](Cell cell) { return std::ranges::count(held, cell, &Coin::cell) > 0; });
    SymbolList symbols = SymbolList::Empty();
    while (symbols.size() < board->machine().reels.size())
        symbols.push_back(board->MakeSymbol(blanks.at(Random::Range(0, static_cast<int>(blanks.size())))));
    for (const Coin& coin : landing)
        symbols[board->ReelAt(coin.cell).reelIndex] = board->MakeSymbol(coin.symbol, coin.index);
    board->SetSymbols(symbols);
    co_await board->Stop();
}

Routine Respins::OnPay(Coin coin) {
    board->SymbolAt(coin.cell).Play("Win");
    co_return;
}

void Respins::SetPlaying(bool isPlaying) {
    Noted<bool>("isRespin").Set(isPlaying);
    onChanged(isPlaying);
}

DESCRIBE(Respins, MachineFeature, FIELDS(board, blanks, count, trigger, caption, detail, onChanged))

}

/*
 * Deals a board whose result is settled before the first pick. A symbol has no value of its own
 * while closed; it receives the next place of viewDeckList when it opens, so the deck and the
 * count of opened symbols must stay in step. Symbols leave remainSymbols as they open, and
 * whatever is left there at the end takes the rest of the deck.
 */
#include "slot/engines2/meta/PickMachine.h"

#include "core/random/RandomUtils.h"

namespace RedoDoror {

void BasePickSymbol::Initialize(BasePickMachine& machine) {
    pickMachine = &machine;
    symbolInfo.reset();
    isReady = false;
}

void BasePickSymbol::Ready() {
    // BeginPick readies all symbols, including those open from the start, which must not become
    // pickable.
    if (symbolInfo) return;
    isReady = true;
    OnReady();
}

void BasePickSymbol::Pick() {
    if (!isReady) return;
    if (pickMachine) pickMachine->Pick(*this);
    OnPick();
}

void BasePickSymbol::Show(PickSymbolInfo value) {
    symbolInfo = value;
    // A second tap on an open symbol ends at the test in Pick.
    isReady = false;
}

DESCRIBE(BasePickSymbol, Component, OPERATIONS(Pick, GetValueIndex))

void BasePickMachine::Initialize() {
    symbols = {};
    for (BasePickSymbol* const symbol : sceneObject->GetAllBelow<BasePickSymbol>(true)) {
        symbols.push_back(symbol);
        symbol->Initialize(*this);
    }
    // This order decides which symbols are open from the start, since they are taken from its end.
    remainSymbols = RandomUtils::Shuffle(symbols);
}

void BasePickMachine::Clear() {
    resultIndex = -1;
    pivotPickIndex = remainPickCount = 0;
    viewDeckList.clear();
    pickSymbols.clear();
}

void BasePickMachine::InitDeck(int targetIndex, int withoutMinKind) {
    // Clearing first leaves no picks, so a deck that is refused below can't be played.
    Clear();
    const int firstInPlay = std::max(withoutMinKind, 0);
    // The deck has to cover the board exactly: 4 kinds of 3 need 12 symbols.
    if (targetIndex < firstInPlay || targetIndex >= kind || countOfKind < 2 ||
        kind * countOfKind != std::ssize(symbols))
        return Log::Error("{} can't be won with the kind {} from {} on", Path(), targetIndex, withoutMinKind);
    resultIndex = targetIndex;
    BuildBoard(firstInPlay, DrawPickCount(kind - firstInPlay));
}

// Never fewer than the prize needs: the player has won it already.
int BasePickMachine::DrawPickCount(int kindsInPlay) const {
    // The longest game shows all but one of each kind and then the last of the prize: 4 kinds of 3
    // allow 2 * 4 + 1 = 9 picks.
    const int most = (countOfKind - 1) * kindsInPlay + 1;
    std::vector<int> weights;
    // A count that is too high keeps its entry with weight 0, so the drawn index still fits
    // pickCountWeightList.
    for (const auto& [pickCount, weight] : pickCountWeightList) weights.push_back(pickCount <= most ? weight : 0);
    const List<int> sums = RandomUtils::GetAccumulatedWeightList(weights);
    if (!sums.empty() && sums.back() > 0)
        return std::max(pickCountWeightList[RandomUtils::WeightRandom(*sums)].pickCount, countOfKind);
    Log::Error("Out of Range : {}", 0);
    // With no weight to draw from, the game takes the fewest picks that complete a kind.
    return countOfKind;
}

// One of each other kind is kept from the picks, so that none of those can be completed.
void BasePickMachine::BuildBoard(int withoutKindIndex, int picks) {
    List<int> near, rest;
    for (int each = 0; each < kind; ++each) {
        if (each < withoutKindIndex) {
            viewDeckList.insert(viewDeckList.end(), countOfKind, each);
        } else if (each != resultIndex) {
            near->insert(near->end(), countOfKind - 1, each);
            rest.push_back(each);
        }
    }
    near = RandomUtils::Shuffle(near);
    // The picks have room for this many other values. With 4 kinds of 3 in play and 5 picks, 2 of
    // the 6 in near stay and 4 move to rest.
    const auto missed = near.begin() + (picks - countOfKind);
    rest->insert(rest->end(), missed, near.end());
    near->erase(missed, near.end());
    // The prize lacks one here; that one is added after the shuffle, so it is always the last
    // pick.
    near->insert(near->end(), countOfKind - 1, resultIndex);

    pivotPickIndex = viewDeckList.size();
    remainPickCount = picks;
    std::ranges::copy(RandomUtils::Shuffle(near), std::back_inserter(viewDeckList));
    viewDeckList.push_back(resultIndex);
    std::ranges::copy(RandomUtils::Shuffle(rest), std::back_inserter(viewDeckList));
}

PickSymbolInfo BasePickMachine::ValueAt(size_t place) const {
    // The checked access comes first, and braces evaluate from left to right, so the plain index
    // after it is within range.
    return {viewDeckList.at(place), viewDeckList[place] == resultIndex};
}

void BasePickMachine::OpenWithoutSymbols() {
    // Starts at the number already opened this way, so a repeated call does nothing. With 12
    // symbols, 3 open and 5 picked, 4 remain, and 12 - 4 - 5 = 3 is already the pivot.
    for (size_t place = symbols.size() - remainSymbols.size() - pickSymbols.size(); place < pivotPickIndex; ++place) {
        remainSymbols.back()->Opened(ValueAt(place));
        remainSymbols->pop_back();
    }
}

void BasePickMachine::BeginPick() {
    for (const auto& symbol : symbols) symbol->Ready();
}

void BasePickMachine::Pick(BasePickSymbol& symbol) {
    // Erasing nothing means that the symbol is already open or isn't on this board, and no pick is
    // spent.
    if (!IsEnablePick() || std::erase(*remainSymbols, &symbol) == 0) return;
    --remainPickCount;
    pickSymbols.push_back(&symbol);
    // The symbol is counted already, hence the -1: the first pick reads the pivot itself.
    symbol.Open(ValueAt(pivotPickIndex + pickSymbols.size() - 1));
    OnPick(symbol);
    if (!IsEnablePick()) OnEndPick();
}

void BasePickMachine::Win() {
    for (const auto& symbol : pickSymbols) symbol->Win();
    OnWin();
}

void BasePickMachine::OpenRemainSymbols() {
    // After Clear there are no values to show.
    if (viewDeckList.empty()) return;
    // Catches up if the opening step was left out, as the places below assume that it is done.
    OpenWithoutSymbols();
    for (size_t place = pivotPickIndex + pickSymbols.size(); const auto& symbol : remainSymbols)
        symbol->Disable(ValueAt(place++));
}

DESCRIBE_RECORD(BasePickMachine::PickCountWeight, FIELDS(pickCount, weight))
DESCRIBE(BasePickMachine, Component, FIELDS(kind, countOfKind, pickCountWeightList),
         OPERATIONS(Initialize, InitDeck, OpenWithoutSymbols, BeginPick, EndPick, Win, OpenRemainSymbols, Clear,
                    IsEnablePick))

}

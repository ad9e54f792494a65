/*
 * Keeps the band of a reel as a circle of entries and rebuilds it from symbol ids. After a load or
 * a new set of ids, two passes number the entries and mark which row of a tall symbol each one is;
 * whoever walks the band later relies on both. The strategy at the end passes reel sets from the
 * blackboard to the strips, matched by group and reel.
 */
#include "slot/engines2/output/SymbolStrip.h"

#include "blackboard/BlackboardTree.h"
#include "engine/base/Random.h"

namespace RedoDoror::Zerad {

void SymbolStrip::Load(std::string_view data, Content& content) {
    VariableListOf::Load(data, content);
    AssignIndices();
    AdjustRowOffset();
}

int SymbolStrip::GetCircleIndex(int index) const {
    if (value.empty()) throw std::out_of_range(Path() + " is empty");
    // The remainder of a negative index can be negative, hence the added count: with 5 entries, -1
    // becomes 4 and 7 becomes 2.
    return (index % Count() + Count()) % Count();
}

int SymbolStrip::GetRandomIndex() const { return Random::Range(0, Count()); }

void SymbolStrip::SetStrip(std::span<const int> strip) {
    List<OverridenSymbolEntity> band;
    for (const int id : strip) band.push_back({.master = symbols->value.at(id)});
    value = band;
    AssignIndices();
    AdjustRowOffset();
}

void SymbolStrip::AssignIndices() const {
    for (int index = 0; OverridenSymbolEntity & entry : value) entry.index = index++;
}

// Where tall symbols follow each other, each counts its own rows: else only the first of them would be seen.
void SymbolStrip::AdjustRowOffset() const {
    const OverridenSymbolEntity* above = nullptr;
    for (OverridenSymbolEntity& entry : value) {
        // Four entries in a row of one symbol that is 3 rows tall get 0, 1, 2 and 0, so the fourth
        // begins a new symbol.
        entry.rowOffset = above && above->GetRowsBelow() > 0 && above->Equals(entry) ? above->rowOffset + 1 : 0;
        above = &entry;
    }
}

DESCRIBE(SymbolStrip, VariableListOf<OverridenSymbolEntity>, FIELDS(symbols))
DESCRIBE(SymbolStrips, VariableListOf<Ref<SymbolStrip>>)
DESCRIBE(SetStripsStrategy, Asset)

// Takes them from the reel sets that the server has sent, if it has.
class SetStripsFromReelSetListStrategy : public SetStripsStrategy {
    OBJECT(SetStripsFromReelSetListStrategy)

    static constexpr std::string_view REEL_SEQUENCE_LIST = "reelSequenceList";

    std::string source = "./game/reelSetList";

    void Set(const List<Ref<SymbolStrips>>& strips, const List<int>& remap) const override {
        const auto reelSets = BlackboardUtils::FindVariable<BlackboardList>(nullptr, source);
        // Without a list on the blackboard the loop doesn't start, and the strips keep their
        // bands.
        for (size_t group = 0; reelSets && group < remap.size(); ++group) {
            const auto reels = (*reelSets).at(remap[group])->GetValue<BlackboardList>(REEL_SEQUENCE_LIST);
            for (size_t reel = 0; reel < reels.size(); ++reel)
                strips.at(group)->value.at(reel)->SetStrip(
                    *reels[reel]->GetValue<List<int>>(BlackboardUtils::LIST_WRAPPER_KEY));
        }
    }
};
DESCRIBE(SetStripsFromReelSetListStrategy, SetStripsStrategy, FIELDS(source))

}

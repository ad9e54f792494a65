#pragma once

#include "core/text/StringTable.h"
#include "graph/VariableOf.h"
#include "state/rules/NumberUtils.h"
#include "views/Element.h"

namespace Korvane {

// Counts a text up evenly, as jackpots grow. While it is disabled it stands still.
class ChaseTypeLong : public Component {
    OBJECT(ChaseTypeLong)

    int everyTick = 1;  // of those in which all jackpots grow; more for a small text that rests most of the time

    // From prev to current in that time, and with isNonStop on at the same speed. What it shows is multiplied by the
    // numerator, and stands in the text of the key if there is one. A later chase goes on from how far it has
    // come, unless that is beyond its end. The variable, if there is one, remembers that in its place.
    void SetNonstopChase(ContextElement* textElement, int64_t prev, int64_t current, int deltaMS, std::string key,
                         StringTableType tableType, bool isNonStop, int64_t showMultiplierNumerator,
                         VariableOf<int64_t> updatedProgress = {});

    // The same for a jackpot that the server has told, whose copy remembers the progress. The factor is a numerator
    // too, and part of the jackpot itself.
    static void ShowJackpot(const Element& text, Blackboard* jackpotInfo, int64_t showMultiplierNumerator,
                            bool isNonStop = false, int64_t factor = NumberUtils::GetGlobalDenominator());

    // At what it shows.
    void Stand() { counting.Stop(); }

    void OnEnable() override { ExecuteChase(); }
    void OnDisable() override { counting.Stop(); }

private:
    struct Chase {
        Ref<ContextElement> textElement;
        int64_t prev = 0, current = 0;
        int deltaMS = 0;
        std::string key;
        StringTableType tableType = StringTableType::Global;
        bool isNonStop = false;
        int64_t showMultiplierNumerator = 0;
        VariableOf<int64_t> updatedProgress;
    };

    void ExecuteChase();
    Routine Count();
    void Reach(int64_t value);
    void SetProgress(int64_t value);
    void SetText(int64_t value) const;

    Chase chase;
    int64_t progress = 0;  // how far it has counted
    SoleRoutine counting;
};

}

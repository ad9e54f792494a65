/*
 * Paints a jackpot symbol by its kind: Apply takes colour and name from two lists and adds what
 * that jackpot pays, and Play hands a state on to the animator of the face.
 */
#include "core/text/FormatUtility.h"
#include "engine/motion/animator/Animator.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "slot/engine/symbols/BaseSymbol.h"
#include "state/metagames/GemJackpot.h"

namespace Korvane {

// A jackpot on its reel: the face of its kind, and what it pays.
class GemJackpotBonusSymbol : public Component {
    OBJECT(GemJackpotBonusSymbol)

    Ref<Image> face;
    Ref<Label> label;
    List<Color> colors;  // by the kind, from mini
    List<std::string> names;

    void Apply(Ref<BaseSymbol> symbol) const {
        const int kind = symbol->symbolIndex();
        // Kinds count from 1 and the lists from 0, so kind 2 takes entry 1. A kind that either
        // list lacks leaves the symbol as it was.
        if (kind < 1 || kind > std::ssize(colors) || kind > std::ssize(names)) return;
        face->color = colors[kind - 1];
        const auto type = static_cast<ClientModels::GemJackpotJackpotSymbolType>(kind);
        label->SetText(names[kind - 1] + "  " +
                       FormatUtility::CommaNumberFormat(GemJackpotUtils::GetJackpotCredit(type)));
    }
    void Play(Ref<BaseSymbol>, const std::string& state) const { Ref(face->Get<Animator>())->Play(state); }
};
DESCRIBE(GemJackpotBonusSymbol, Component, FIELDS(face, label, colors, names), OPERATIONS(Apply, Play))

}

#include "engine/motion/animator/Animator.h"
#include "engine/ui/graphic/Image.h"
#include "meta/mini_slot/MetaSlotMachineContentCustomData.h"
#include "slot/engine/symbols/BaseSymbol.h"
#include "slot/engine/symbols/SymbolSprite.h"

namespace Korvane {

// Shows a symbol of a meta-game on a canvas, by the pictures of its custom data.
class MetaSymbolImage : public Component {
    OBJECT(MetaSymbolImage)

    Ref<Image> image;

    void Apply(Ref<BaseSymbol> symbol) const { Show(symbol->symbolIndex()); }
    // On the animator beside the image.
    void Play(Ref<BaseSymbol>, const std::string& state) const { Ref(image->Get<Animator>())->Play(state); }
    // Nothing for one below 0.
    void Show(int symbol) const {
        if (symbol < 0) return;
        const Ref data = MetaSlots::Instance()->Cast<MetaSlotMachineContentCustomData>();
        image->SetPicture(data->symbolSprite->sprites.at(symbol));
    }
};
DESCRIBE(MetaSymbolImage, Component, FIELDS(image), OPERATIONS(Apply, Play, Show))

}

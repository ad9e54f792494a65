#include "slot/machine/symbols/SymbolTable.h"

#include "engine/content/Content.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/symbols/SymbolSprite.h"

namespace ZaruDovido::Slot {

void SymbolTable::OnCreate() {
    ContentCustomData& data = *Ref(Get<ContentCustomData>());
    data.symbolCount = static_cast<int>(symbols.size());
    SymbolMask masks;
    for (SymbolKind& kind : symbols) {
        if (!kind.emoji.empty()) {
            const auto picture = MakeOwned<Picture>();
            Content content(Path());
            picture->Load(Json(Json::Object{{"emoji", kind.emoji}}).Write(), content);
            made.push_back(picture);
            kind.sprites = {picture.get()};
        }
        if (!kind.behaviour) kind.behaviour = usual.behaviour;
        const auto asset = MakeOwned<SymbolBehaviourAsset>();
        asset->sprites = kind.sprites;
        asset->behaviour = kind.behaviour;
        asset->prefabs = kind.effects.empty() ? usual.effects : kind.effects;
        made.push_back(asset);
        assets.push_back(asset.get());
        data.symbolSprite->sprites.push_back(GetSprite(Count() - 1, 0));
        masks.mask.push_back(kind.mask);
    }
    for (const auto& slot : data.slotDataList) slot->symbolMask = masks;
}

DESCRIBE_RECORD(SymbolKind, FIELDS(emoji, sprites, caption, rule, mask, awaited, lands, height, behaviour, effects))
DESCRIBE(SymbolTable, GlobalSymbolAssets, FIELDS(symbols, usual))

}

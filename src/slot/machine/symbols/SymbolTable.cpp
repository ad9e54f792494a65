/*
 * Turns the machine's list of symbol kinds into the tables that the engine reads. OnRead may make
 * a kind's picture from its emoji, sign or drawing, and OnCreate uses the resulting sprites as it
 * fills in defaults and builds one asset for each kind. The position in the list is the symbol
 * index, so assets, sprites and masks are all pushed in that order.
 */
#include "slot/machine/symbols/SymbolTable.h"

#include "engine/content/Content.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/symbols/SymbolSprite.h"

namespace ZaruDovido::Slot {

// "High Symbol" and "Low Symbol" are pictures that the machine's palette colours.
void SymbolKind::OnRead(Content& content) {
    // The short form wins over an entry for "Stop Effect" in sounds.
    if (!sound.empty()) sounds["Stop Effect"] = sound;
    AssetSource* const assets = content.GetAssets();
    if (!assets || (emoji.empty() && sign.empty() && drawing.empty())) return;
    Json picture = Json::Object{{"from", sign.empty() ? "High Symbol" : "Low Symbol"}};
    if (!emoji.empty()) picture.Set("$emoji", emoji);
    if (!sign.empty()) {
        const Json signs = assets->Read("Signs.json").value_or(Json());
        const Json& outline = signs[sign];
        if (outline.IsNull()) content.Fault("there is no sign \"" + sign + '"');
        // A sign that is a list has its outline first and its plain form second; any other serves
        // as both.
        const bool hasPlain = outline.Is<Json::List>();
        picture.Set("$sign", hasPlain ? outline.Items()[0] : outline);
        picture.Set("$plainSign", hasPlain ? outline.Items()[1] : outline);
    }
    if (!drawing.empty()) picture.Set("$drawing", drawing);
    if (!hue.empty()) picture.Set("$hue", hue);
    // A picture that was made replaces all sprites that the kind named.
    if (Asset* const made = assets->Make(Picture::StaticClass(), picture, content))
        sprites = {static_cast<Picture*>(made)};
}

void SymbolTable::OnCreate() {
    ContentCustomData& data = *Ref(Get<ContentCustomData>());
    data.symbolCount = static_cast<int>(symbols.size());
    SymbolMask masks;
    for (SymbolKind& kind : symbols) {
        if (!kind.behaviour) kind.behaviour = usual.behaviour;
        // Never below awaited: 3 and 0 become 3, while 3 and 5 stay.
        kind.awaitedMost = std::max(kind.awaited, kind.awaitedMost);
        if (kind.winSound.empty()) kind.winSound = kind.sign.empty() ? usual.winSound : "Symbol_Win_Low";
        const auto asset = MakeOwned<SymbolBehaviourAsset>();
        asset->sprites = kind.sprites;
        asset->behaviour = kind.behaviour;
        asset->prefabs = kind.effects.empty() ? usual.effects : kind.effects;
        // The owning reference stays in made, as assets is only given the plain pointer.
        made.push_back(asset);
        assets.push_back(asset.get());
        // Asks for the last index, so it has to follow the push into assets.
        data.symbolSprite->sprites.push_back(GetSprite(Count() - 1, 0));
        masks.mask.push_back(kind.mask);
    }
    for (const auto& slot : data.slotDataList) slot->symbolMask = masks;
}

DESCRIBE_RECORD(SymbolKind, FIELDS(emoji, sign, drawing, hue, sprites, caption, rule, mask, sound, sounds, winSound,
                                   awaited, awaitedMost, awaitedFrom, inARow, reels, lands, height, behaviour, effects))
DESCRIBE(SymbolTable, GlobalSymbolAssets, FIELDS(symbols, usual))

}

/*
 * Draws wilds, and those that have burnt down as one flame stretched over their rows. FindFlame
 * picks the sprite by rows and multiplier; the behaviour sizes the picture for it on entry and
 * gives it its old size back when it stops.
 */
#include "machines/wildfire/HOCFlames.h"

#include "slot/engine/reels/BaseReel.h"
#include "slot/machine/GameFlow.h"
#include "slot/machine/symbols/SymbolTable.h"
#include "slot/machine/symbols/TableSymbolBehaviour.h"

namespace ZaruDovido::Slot::HOC {  // wildfire

Ref<Picture> FindFlame(int symbol, int rows, int multiplier) {
    const auto& sprites = SymbolTable::Current().Of(symbol).sprites;
    // Seven sprites make three heats. A multiplier of 5 is cut to 3, so heat is 2, and a flame
    // over two rows takes sprite 1 + 4 + 1 = 6, the last. A kind needs at least three sprites, or
    // the range of the clamp is empty.
    const int heats = static_cast<int>(sprites.size() - 1) / 2, heat = std::clamp(multiplier, 1, heats) - 1;
    return sprites.at(1 + 2 * heat + (rows > 1));
}

namespace {

// A wild. One that has burnt down is a single flame over all its rows, which the lowest of them shows.
class HOCWildSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(HOCWildSymbolBehaviour)

    void StopBehaviour() override {
        // The exchange also empties usualSize, so a second stop leaves the size alone.
        if (usualSize) look().picture->size = *std::exchange(usualSize, std::nullopt);
        TableSymbolBehaviour::StopBehaviour();
    }

protected:
    void OnEntry() override {
        const int rows = symbol().symbolInfo->link->rowCount, multiplier = CustomNumber("multiplier", 1);
        ShowPicture(symbol().isPivot());
        if (FindCustomData("isFlame")) {
            const Vector2 cell = symbol().reel->cellSize();
            const Vector3 scale = symbol().anchor().transform.scale;
            SpriteRenderer& picture = *look().picture;
            usualSize = picture.size;
            // Divided by the anchor's scale, which is applied on top: a cell 100 wide at a scale
            // of 0.5 needs a picture of 200.
            picture.size = {cell.x / scale.x, cell.y * static_cast<float>(rows) / scale.y};
            picture.sprite = FindFlame(symbol().symbolIndex(), rows, multiplier);
        }
        if (multiplier > 1) look().text->SetText(MachineText("TIMES", {multiplier}));
    }
    void OnWin() override { Enter(usualSize ? "Blaze" : "Win"); }

private:
    std::optional<Vector2> usualSize;  // while it shows a flame
};
DESCRIBE(HOCWildSymbolBehaviour, TableSymbolBehaviour)

}

}

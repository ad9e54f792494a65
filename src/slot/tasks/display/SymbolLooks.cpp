/*
 * Sets what a symbol shows: animator state, visibility, sorting, sprite, material and scale. Some
 * tasks act on an object given as a parameter, while those built on SymbolTask also ask their
 * agent, the symbol itself, for its index, assets and size. The sprite tasks share one Run and
 * differ in PickSprite, which chooses the id to look up. The chosen asset group lives in the
 * symbol assets, so it must be set before a task that picks by it runs.
 */
#include <fmt/format.h>

#include "core/objects/SetActiveMode.h"
#include "engine/draw/sprite/MeshRenderer.h"
#include "engine/draw/sprite/SpriteRenderer.h"
#include "engine/motion/animator/Animator.h"
#include "graph/tasks/InstantTask.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/symbols/SymbolAssets.h"
#include "slot/tasks/display/SymbolTask.h"

// Tasks for the graph of a symbol: what it shows in its states.
namespace RedoDoror::Tasks::Actions {

// The class is defined in a header, so its description is placed in one source file.
DESCRIBE(SymbolTask, ActionTask)

namespace {

class SymbolAnimatorPlay : public InstantTask {
    OBJECT(SymbolAnimatorPlay)

    Parameter<Ref<Animator>> animator;
    NameHash stateNameHash;

    std::string info() const override {
        // The task holds just a hash, so the assets are asked for readable text.
        return fmt::format("{0}.Play({1})", animator.Text(),
                           GlobalSymbolAssets::AnimatorHashToString(stateNameHash.value));
    }

protected:
    void Perform() override { animator.Get()->PlayFrom(stateNameHash, 0); }
};
DESCRIBE(SymbolAnimatorPlay, InstantTask, FIELDS(animator, stateNameHash))

class SymbolSetActive : public InstantTask {
    OBJECT(SymbolSetActive)

    Parameter<Ref<SceneObject>> gameObject;
    SetActiveMode setTo = SetActiveMode::Toggle;

    std::string info() const override {
        return fmt::format("{0}.{1}", gameObject.Text(), TypeOf<SetActiveMode>().Text(&setTo));
    }

protected:
    void Perform() override { SetActivity(*gameObject.Get(), setTo); }
};
DESCRIBE(SymbolSetActive, InstantTask, FIELDS(gameObject, setTo))

class SymbolSetSortingOrder : public InstantTask {
    OBJECT(SymbolSetSortingOrder)

    Parameter<Ref<SpriteRenderer>> spriteRenderer;
    SortingLayer sortingLayerId;
    int sortingOrder = 0;

    std::string info() const override {
        return fmt::format("{0}.SetSortingOrder({1}, {2})", spriteRenderer.Text(), sortingLayerId.GetName(),
                           sortingOrder);
    }

protected:
    void Perform() override {
        const auto renderer = spriteRenderer.Get();
        renderer->sortingLayer = sortingLayerId;
        renderer->sortingOrder = sortingOrder;
    }
};
DESCRIBE(SymbolSetSortingOrder, InstantTask, FIELDS(spriteRenderer, sortingLayerId, sortingOrder))

// Picks one of the alternative sets of sprites.
class SymbolSetAssetGroupId : public InstantTask {
    OBJECT(SymbolSetAssetGroupId)

    Parameter<int> assetGroupId;

    std::string info() const override { return fmt::format("assetGroupId = {0}", assetGroupId.Text()); }

protected:
    // Stores the number and redraws nothing; a sprite picked earlier stays until a task sets it
    // again.
    void Perform() override { GlobalSymbolAssets::Instance()->assetGroupId = assetGroupId; }
};
DESCRIBE(SymbolSetAssetGroupId, InstantTask, FIELDS(assetGroupId))

class SymbolSetSprite : public SymbolTask {
    OBJECT(SymbolSetSprite)

    Parameter<Ref<SpriteRenderer>> spriteRenderer;
    Parameter<int> spriteId;

    std::string info() const override {
        return fmt::format("{0}.sprite = {1}", spriteRenderer.Text(), spriteId.Text());
    }

protected:
    virtual int PickSprite() { return spriteId; }
    void Run() override {
        // The sprite is looked up by symbol index as well as id, so one task with one id serves
        // different symbols.
        spriteRenderer.Get()->SetSprite(agent->symbolAssets()->GetSprite(agent->symbolIndex(), PickSprite()));
    }
};
DESCRIBE(SymbolSetSprite, SymbolTask, FIELDS(spriteRenderer, spriteId))

// There is one for each height of the symbol.
class SymbolSetSpriteWithRowCount : public SymbolSetSprite {
    OBJECT(SymbolSetSpriteWithRowCount)

    std::string info() const override {
        return fmt::format("{0}.sprite = {1} + (rowCount - 1)", spriteRenderer.Text(), spriteId.Text());
    }

protected:
    // Needs the sprites for the heights to have consecutive ids, starting with that for one row:
    // with spriteId 10, a symbol of 1 row gets 10 and one of 3 rows gets 12.
    int PickSprite() override { return spriteId + agent->symbolInfo->link->rowCount - 1; }
};
DESCRIBE(SymbolSetSpriteWithRowCount, SymbolSetSprite)

// There is one in each set.
class SymbolSetSpriteWithAssetGroup : public SymbolSetSprite {
    OBJECT(SymbolSetSpriteWithAssetGroup)

    List<int> spriteIds;

    std::string info() const override {
        return fmt::format("{0}.sprite = AssetGroup({1})", spriteRenderer.Text(), spriteId.Text());
    }

protected:
    int PickSprite() override {
        // The group number is the position in spriteIds: with {4, 9} and group 1 the pick is 9.
        // The list needs an entry for each group in use. The pick is also stored in spriteId, so a
        // value set there beforehand is lost and info shows the last one picked.
        spriteId = spriteIds.at(agent->symbolAssets()->assetGroupId);
        return spriteId;
    }
};
DESCRIBE(SymbolSetSpriteWithAssetGroup, SymbolSetSprite, FIELDS(spriteIds))

class SymbolSetMaterialByIndex : public SymbolTask {
    OBJECT(SymbolSetMaterialByIndex)

    Parameter<Ref<MeshRenderer>> meshRenderer;
    Parameter<int> materialId;
    Parameter<int> index;

    std::string info() const override {
        return fmt::format("{0}.meterials[{1}] = {2}", meshRenderer.Text(), index.Text(), materialId.Text());
    }

protected:
    void Run() override {
        // The list is fetched, changed at one place and handed back whole, so the other materials
        // of the renderer stay. The place must exist already.
        auto materials = meshRenderer.Get()->GetMaterials();
        materials.at(index) = agent->symbolAssets()->GetMaterial(agent->symbolIndex(), materialId);
        meshRenderer.Get()->SetMaterials(materials);
    }
};
DESCRIBE(SymbolSetMaterialByIndex, SymbolTask, FIELDS(meshRenderer, materialId, index))

// Lets the picture of a large symbol grow from its pivot over all of its cells.
class SymbolSetScale : public SymbolTask {
    OBJECT(SymbolSetScale)

    std::string info() const override { return "SymbolSetScale"; }

protected:
    void Run() override {
        Transform& place = agent->anchor().transform;
        // A symbol that is no pivot, or is a single unit, goes back to plain size at the origin,
        // which also undoes a scale left from an earlier run.
        if (!agent->isPivot() || agent->unitSymbol()) {
            place.scale = {1, 1, 1};
            place.position = {};
            return;
        }
        const auto rows = static_cast<float>(agent->symbolInfo->link->rowCount);
        const Vector2 cell = agent->reel->cellSize();
        const Vector4 gap = agent->reel->spacing();
        // Scaling spreads the picture evenly about its centre, so the centre has to move by half
        // of the added rows. With 3 rows, a cell height of 100 and a gap of 10, half is 1 and the
        // picture moves by 110; with 2 rows it moves by 55.
        const float half = (rows - 1) * 0.5f;
        place.scale = {rows, rows, 1};
        // Depth is kept, so the order in front of or behind other things does not change.
        place.position = {half * (cell.x + gap.x), half * (cell.y + gap.y), place.position.z};
    }
};
DESCRIBE(SymbolSetScale, SymbolTask)

}

}

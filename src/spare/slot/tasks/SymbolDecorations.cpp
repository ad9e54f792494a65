/*
 * Fills, plays, shows and sorts the objects that decorate a symbol. They are kept in the
 * cachingObjects of its SymbolController, and tasks with the same cachingId work on the same
 * object. SymbolGetGameObject and its subclasses put an object there, stamped with an id by which
 * a later run knows it again. The animator and sorting tasks count on a filled place, so one of
 * those has to run before them.
 */
#include <fmt/format.h>

#include "core/objects/SceneObjectId.h"
#include "core/objects/SetActiveMode.h"
#include "engine/draw/SortingGroup.h"
#include "engine/motion/animator/Animator.h"
#include "slot/engine/symbols/SymbolAssets.h"
#include "slot/tasks/display/SymbolTask.h"
#include "spare/slot/engine/SymbolController.h"

// Tasks for the graph of a symbol: objects that decorate it in some of its states.
namespace RedoDoror::Tasks::Actions {

namespace {

// Works on one of the places that the symbol has for decorations.
class CachingObjectTask : public SymbolTask {
    OBJECT(CachingObjectTask)

    Parameter<int> cachingId;

protected:
    CachingObjectTask() = default;

    // Returns a reference to the place itself, so that SymbolGetGameObject can release or assign
    // through it and the controller sees the change. The place for cachingId must already exist.
    Ref<SceneObject>& CachingObject() const {
        return Ref(agent->Get<SymbolController>())->cachingObjects.at(cachingId);
    }
};
DESCRIBE(CachingObjectTask, SymbolTask, FIELDS(cachingId))

// Decorates the symbol with a copy of a template. The same one again starts anew.
class SymbolGetGameObject : public CachingObjectTask {
    OBJECT(SymbolGetGameObject)

    Parameter<int> prefabId;

    std::string info() const override {
        return fmt::format("Cache({0}) = GetGameObject({1})", cachingId.Text(), prefabId.Text());
    }

protected:
    virtual int GetId() const { return prefabId; }
    virtual SceneObject* Make() const { return agent->symbolAssets()->GetGameObject(agent->symbolIndex(), prefabId); }
    void Run() override {
        Ref<SceneObject>& object = CachingObject();
        // The id is null for an empty place and also for an object without a stamp. Such an object
        // is not released but started again.
        const auto* const id = object ? object->Get<SceneObjectId>() : nullptr;
        // An object with another id has to go before the test below, which would otherwise restart
        // it instead of making the one asked for.
        if (id && id->id != GetId()) SymbolController::Release(object);
        if (object) {
            // Switching it off and on restarts an object that is already active; setting it active
            // alone would change nothing.
            object->SetActive(false);
            object->SetActive(true);
        } else if (SceneObject* const made = Make()) {
            // Without this stamp, the next run could not tell that another id is wanted and would
            // keep the object. If Make returns null, the place stays empty.
            made->Add<SceneObjectId>().id = GetId();
            made->SetParent(&agent->anchor(), false);
            object = made;
        }
    }
};
DESCRIBE(SymbolGetGameObject, CachingObjectTask, FIELDS(prefabId))

// There is a template for each height of the symbol.
class SymbolGetGameObjectWithRowCount : public SymbolGetGameObject {
    OBJECT(SymbolGetGameObjectWithRowCount)

    std::string info() const override {
        return fmt::format("Cache({0}) = GetGameObject({1} + (rowCount - 1))", cachingId.Text(), prefabId.Text());
    }

protected:
    SceneObject* Make() const override {
        // The templates lie one after the other by height: with prefabId 10, a symbol of one row
        // takes 10 and one of three rows takes 12.
        const int taller = agent->symbolInfo->link->rowCount - 1;
        return agent->symbolAssets()->GetGameObject(agent->symbolIndex(), prefabId + taller);
    }
};
DESCRIBE(SymbolGetGameObjectWithRowCount, SymbolGetGameObject)

class SymbolGetPooledObject : public SymbolGetGameObject {
    OBJECT(SymbolGetPooledObject)

    Parameter<int> poolId;

    std::string info() const override {
        return fmt::format("Cache({0}) = GetPooledObject({1})", cachingId.Text(), poolId.Text());
    }

protected:
    // The id follows poolId here, so a task for another pool exchanges the object, while one for
    // the same pool starts it anew.
    int GetId() const override { return poolId; }
    SceneObject* Make() const override { return agent->symbolAssets()->GetPooledObject(poolId); }
};
DESCRIBE(SymbolGetPooledObject, SymbolGetGameObject, FIELDS(poolId))

class SymbolAnimatorPlayCachingObject : public CachingObjectTask {
    OBJECT(SymbolAnimatorPlayCachingObject)

    NameHash stateNameHash;

    std::string info() const override {
        return fmt::format("Cache({0}).Play({1})", cachingId.Text(),
                           GlobalSymbolAssets::AnimatorHashToString(stateNameHash.value));
    }

protected:
    // The object in the place needs an Animator of its own.
    void Run() override { Ref(CachingObject()->Get<Animator>())->PlayFrom(stateNameHash, 0); }
};
DESCRIBE(SymbolAnimatorPlayCachingObject, CachingObjectTask, FIELDS(stateNameHash))

class SymbolSetActiveCachingObject : public CachingObjectTask {
    OBJECT(SymbolSetActiveCachingObject)

    SetActiveMode setTo = SetActiveMode::Toggle;

    std::string info() const override {
        return fmt::format("Cache({0}).{1}", cachingId.Text(), TypeOf<SetActiveMode>().Text(&setTo));
    }

protected:
    void Run() override {
        // An empty place is passed over, so this may run before anything has been put there.
        if (const auto& object = CachingObject()) SetActivity(*object, setTo);
    }
};
DESCRIBE(SymbolSetActiveCachingObject, CachingObjectTask, FIELDS(setTo))

class SymbolSetSortingGroupCachingObject : public CachingObjectTask {
    OBJECT(SymbolSetSortingGroupCachingObject)

    SortingLayer sortingLayerId;
    int sortingOrder = 0;

    std::string info() const override {
        return fmt::format("Cache({0}).SetSortingGroupOrder({1}, {2})", cachingId.Text(), sortingLayerId.GetName(),
                           sortingOrder);
    }

protected:
    void Run() override {
        // The values go to the object that is in the place now. One made for it later needs this
        // task again.
        SortingGroup& group = *Ref(CachingObject()->Get<SortingGroup>());
        group.sortingLayer = sortingLayerId;
        group.sortingOrder = sortingOrder;
    }
};
DESCRIBE(SymbolSetSortingGroupCachingObject, CachingObjectTask, FIELDS(sortingLayerId, sortingOrder))

}

}

/*
 * Graph actions and conditions that copy blackboards, take objects out of a pool, load scenes, set
 * up canvases and images, draw random lists and move objects. Targets are mostly looked up through
 * SceneManager::FindParent from an object and a name, and results go back into graph variables
 * through Out parameters. Loading a scene runs as a separate routine that the action starts and
 * leaves, while MoveFromToTarget is itself a routine that goes on frame by frame. Both null
 * conditions share one test.
 */
#include "core/pools/ObjectPool.h"
#include "core/pools/PooledObject.h"
#include "core/scenes/SceneManager.h"
#include "core/scenes/SceneUtils.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/base/Random.h"
#include "engine/draw/SortingLayer.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/graphic/Image.h"
#include "tasks/MetaTask.h"
#include "ui/popup/PopupManager.h"

// Blackboards, scene objects and lists, as graphs of the lobby handle them.
namespace Korvane::MetaTasks {

namespace {

// Takes its arguments by value because they have to outlive the action that starts it: a reference
// would dangle after the first wait.
Routine LoadAndOpen(Text bundle, Text asset, Ref<SceneObject> parent, bool isPopup) {
    const Ref<SceneObject> scene = co_await SceneUtils::LoadSceneAsync(bundle, asset, parent, false);
    // A load that yields no scene ends here, so nothing is opened.
    if (scene && isPopup) PopupManager::Instance()->Open(*scene);
}

}

// With Lerp a frame covers a share of the way that is left, with Linear a fixed distance.
enum class SpeedType { Lerp, Linear };
ENUM_NAMES(SpeedType, Lerp, Linear)

ACTION(AddBlackboard, "Add {0} to {1}", At<Board> bb, Text location) {
    // Nothing to copy leaves the target alone, and it isn't created either.
    if (!bb) return;
    std::string_view name;
    Blackboard* const above = BlackboardUtils::FindBlackboard(MainBlackboard::Get(), location, name);
    const Board target = BlackboardUtils::GetOrCreateBlackboard(above, name);
    // Copying a board onto itself has to stop here, since the clearing below would empty the
    // source before it is read.
    if (target == *bb) return;
    // Cleared first, so that values the source doesn't have don't stay behind in the target.
    BlackboardUtils::ClearBlackboard(&*target);
    BlackboardUtils::CopyBlackboard(*bb, target);
};

ACTION(AddBlackboardList, "Add elment to {0} at {2:its own|{1:$|main}} blackboard", Text key, Text parentBlackboard,
       bool parentSelf, Board targetBlackboard) {
    // parentSelf wins over the path, and an empty path means the main blackboard. Any other path
    // is looked up from the graph's own board and has to name a board variable that exists.
    const Board parent = parentSelf ? self.board
                         : parentBlackboard.empty()
                             ? Board(MainBlackboard::Get())
                             : *BlackboardUtils::FindVariable<Board>(self.board, parentBlackboard);
    // Without a board to add, the list is still created, so that later readers find it.
    if (targetBlackboard) BlackboardUtils::AddToBlackboardList(parent, key, targetBlackboard);
    else BlackboardUtils::GetOrCreateBlackboardList(parent, key);
};

ACTION(GetPooledObject, "{0} = GetPooledObject({1})", Out<Ref<SceneObject>> saveAs, At<Ref<SceneObject>> poolName,
       Ref<SceneObject> parent, Text parentName, bool activeSelf) {
    SceneObject* const object = Ref((*poolName)->Get<ObjectPool>())->GetObject(activeSelf)->sceneObject;
    if (SceneObject* const above = SceneManager::FindParent(parent, parentName)) object->SetParent(above, false);
    saveAs = object;
};

// Doesn't wait for the scene.
ACTION(SendSceneEvent, "Load {0} of {1}", Text assetName, Text bundleName, bool combineApplicationType,
       Ref<SceneObject> parent, Text parentName, bool isPopup) {
    LoadAndOpen(ApplicationSettings::MakeApplicationBundleName(bundleName, combineApplicationType), assetName,
                SceneManager::FindParent(parent, parentName), isPopup)
        .Start();
};

// Every canvas hears the pointer, so nothing is added for that.
ACTION(SetCanvasOrderInLayer, "{0}.{1}.sortingOrder = {3:({2}, $)|{2}}", Ref<SceneObject> parent, Text parentName,
       int order, Text sortingLayerName, [[maybe_unused]] bool addGraphicRaycaster) {
    // Without a parent the search starts at the agent's own object.
    SceneObject* const target = SceneManager::FindParent(parent ? parent : self.sceneObject, parentName);
    if (!target) return;
    Canvas& canvas = *target->GetOrAdd<Canvas>();
    canvas.ownOrder = true;
    canvas.sortingOrder = order;
    // An empty name leaves the canvas on the layer it has.
    if (!sortingLayerName.empty()) canvas.sortingLayer = SortingLayer::Named(sortingLayerName);
};

// Replaces the whole color, red, green and blue included, not just the alpha.
ACTION(SetImageAlpha, "{0}.{1}.color = {2}", Ref<SceneObject> parent, Text parentName, Color color) {
    Ref(Ref(SceneManager::FindParent(&*parent, parentName))->Get<Image>())->color = color;
};

// Different numbers, both ends included; all of them where more are asked for.
ACTION(SetListRandom, "Set {0} Random({1}, {2})", Out<List<int>> saveAs, int minValue, int maxValue, int count,
       List<int> exceptionList) {
    std::vector<int> drawn;
    // Capping the count at the size of the range lets the loop end: 5 numbers out of 1 to 3 stop
    // at 3. The size is worked out in 64 bits, as the span of two ints can overflow an int.
    while (std::ssize(drawn) < std::min<int64_t>(count, int64_t{maxValue} - minValue + 1))
        if (const int value = Random::Range(minValue - 1, maxValue) + 1; std::ranges::count(drawn, value) == 0)
            drawn.push_back(value);
    // Exceptions are taken out after the draw and not replaced, so the list can be shorter than
    // count. Drawing 2, 4 and 5 with 4 excepted leaves 2 and 5.
    auto values = List<int>::Empty();
    for (const int value : drawn)
        if (!exceptionList.Contains(value)) values.push_back(value);
    saveAs = values;
};

// To where the target is when it starts. A long frame doesn't carry it past.
ACTION(MoveFromToTarget, "GoTo {0}", Ref<SceneObject> to, Ref<SceneObject> from, float speed, float offset,
       SpeedType speedType)
    ->Routine {
    const Vector3 target = to->WorldPosition();
    self.sceneObject->SetWorldPosition(from->WorldPosition());
    while (true) {
        const Vector3 way = target - self.sceneObject->WorldPosition();
        const float distance = Length(way), step = World::Current().clock.delta * speed;
        // The small floor also keeps the distance above zero for the division below, even with an
        // offset of 0.
        if (distance <= std::max(offset, 1e-5f)) co_return;
        // Measured back from the target: with 10 to go and a step of 0.5, Linear leaves 9.5 and
        // Lerp leaves 5. Clamping the share to 1 puts a larger step exactly on the target.
        self.sceneObject->SetWorldPosition(
            target - way * (1 - Clamp01(speedType == SpeedType::Linear ? step / distance : step)));
        co_await NextFrame();
    }
};

namespace {

// A variable that doesn't exist counts as nothing, just like one that holds none.
bool IsNothingAt(Blackboard* board, const Text& path) {
    const Variable* const variable = BlackboardUtils::FindVariable(board, path);
    return !variable || variable->IsNone();
}

}

CONDITION(VipDealResultPopupNullCheck, "{0} == NULL + fake Null Check", Text valueA) {
    return IsNothingAt(self.board, valueA);
};

namespace TasksCondition {

CONDITION(CheckNullCompletely, "{0} == NULL", Text valueA) { return IsNothingAt(self.board, valueA); };

}

}

/*
 * Drives the program frame by frame and keeps the lists behind it: which components hear which
 * moment, which exist of each class, and what is marked to go. Frame sets the order; most other
 * methods run one step of it or change a list that a later step reads. Hooks may add listeners,
 * calls and marks while a list is being walked, so these walks go by index, and whoever leaves is
 * blanked or marked instead of erased. DestroyMarked does the erasing as the last step. Only the
 * jobs handed over by other threads are guarded by a lock.
 */
#include "engine/object/World.h"

#include <atomic>
#include <mutex>

#include "engine/object/Guard.h"

namespace Engine {

namespace {

World* currentWorld = nullptr;
int worlds = 0;

// What other threads have handed over.
std::mutex handing;
// Shared by the whole program, not kept per world: the next world to begin a frame runs them.
std::vector<std::function<void()>> handed;
// Lets Frame pass by without taking the lock when nothing has been handed over.
std::atomic<bool> isHanded = false;

void RunHanded() {
    std::vector<std::function<void()>> jobs;
    {
        // The jobs are swapped out and run after the lock is released. A job can then hand over
        // another, which waits for the next frame, without locking the same mutex twice.
        const std::lock_guard lock(handing);
        jobs.swap(handed);
        isHanded = false;
    }
    for (const auto& job : jobs) Guarded("a job from another thread failed", job);
}

}

void Scene::Clear() {
    while (!roots.empty()) {
        roots.back()->SetActive(false);
        roots.pop_back();
    }
}

// AddScene makes each new scene the current one, so "start" is current and "kept" stays first in
// the list, which the destructor relies on. The world that was current comes back when this one
// ends, so nested worlds must end in the reverse order of their making.
World::World() : number(++worlds), before(std::exchange(currentWorld, this)) {
    AddScene("kept");
    AddScene("start");
}

World::~World() {
    routines.StopAll();
    // What is kept from scene to scene goes last: others use it up to their end.
    for (auto scene = scenes.rbegin(); scene != scenes.rend(); ++scene) (*scene)->Clear();
    currentWorld = before;
}

World& World::Current() {
    if (!currentWorld) throw std::logic_error("there is no world");
    return *currentWorld;
}

bool World::Exists() { return currentWorld != nullptr; }

void World::RunNextFrame(std::function<void()> job) {
    const std::lock_guard lock(handing);
    handed.push_back(std::move(job));
    isHanded = true;
}

void World::Frame(double seconds) {
    clock.Advance(seconds);
    queue.BeginFrame(clock.time, clock.realTime);
    if (isHanded) RunHanded();
    Run(Stage::Input);
    CallFirstFrame();
    // May run several times in one frame or not at all, as the clock demands.
    while (clock.StepFixed()) {
        Call(Moment::FixedStep, &Component::OnFixedStep);
        Run(Stage::Physics);
        queue.RunFixedStep();
    }
    Call(Moment::Update, &Component::OnUpdate);
    queue.RunFrame();
    // Set after the routines have run: an update hook still reads the earlier value, an animate
    // hook the new one.
    routineFrame = clock.frame;
    Call(Moment::Animate, &Component::OnAnimate);
    Call(Moment::LateUpdate, &Component::OnLateUpdate);
    RunLateCalls();
    Run(Stage::Layout);
    Run(Stage::Draw);
    Run(Stage::Drawn);
    queue.RunEndOfFrame();
    DestroyMarked();
}

void World::Run(Stage stage) {
    const auto& all = systems[int(stage)];
    // The size is read anew each time, so a system added by a running one for the same stage gets
    // its turn in this pass.
    for (size_t i = 0; i < all.size(); ++i) Guarded("a stage of the frame failed", all[i]);
}

void World::RunLateCalls() {
    // By index: a call may ask for another one.
    for (size_t i = 0; i < lateCalls.size(); ++i) {
        // Moved out first, because a call that asks for another can make the vector grow and move
        // its elements.
        const Callback<void()> call = std::move(lateCalls[i]);
        Guarded("a late call failed", call);
    }
    lateCalls.clear();
}

void World::Call(Moment moment, void (Component::*hook)()) {
    auto& [list, blanks] = listeners[int(moment)];
    // Those who join during the calls wait for the next time.
    const size_t count = list.size();
    Component* called = nullptr;
    // The index moves on before the hook is called. After a throw the outer loop therefore goes on
    // with the next component instead of calling the failed one again.
    for (size_t i = 0; i < count;) {
        try {
            while (i < count)
                if ((called = list[i++]) && !called->destroyed) (called->*hook)();
        } catch (...) {
            LogFailure(*called);
        }
    }
    // Blanks are squeezed out once they are more than half of the list: of 10 entries, 5 blanks
    // stay but 6 go. Entries may move only now that the calls are over, and each place must
    // follow, or Listen would blank somebody else.
    if (2 * blanks <= list.size()) return;
    std::erase(list, nullptr);
    blanks = 0;
    for (size_t place = 0; place < list.size(); ++place) list[place]->places[int(moment)] = static_cast<int32_t>(place);
}

// A component whose first frame this is starts now, also when another one's start has made it.
void World::CallFirstFrame() {
    auto& [list, blanks] = listeners[int(Moment::FirstFrame)];
    for (size_t i = 0; i < list.size(); ++i)
        if (Component* component = list[i]) {
            // Set before the hook, so that Listen leaves this list alone if the hook switches the
            // component off or on. One marked as destroyed counts as started too, but is not
            // called.
            component->started = true;
            component->places[int(Moment::FirstFrame)] = -1;
            if (!component->destroyed) Guarded(*component, [&] { component->OnFirstFrame(); });
        }
    list.clear();
    blanks = 0;
}

// Each set bit of hooks stands for one moment: binary 101 means moments 0 and 2. A place of -1
// means not listed. Joining twice without leaving would lose the first place, and that entry could
// no longer be blanked.
void World::Listen(Component& component, bool listens) {
    const unsigned hooks = component.GetClass().hooks & ~component.silenced;
    for (int moment = 0; moment < MOMENTS; ++moment) {
        if (!(hooks >> moment & 1) || (moment == int(Moment::FirstFrame) && component.started)) continue;
        auto& [list, blanks] = listeners[moment];
        int32_t& place = component.places[moment];
        if (listens) {
            place = static_cast<int32_t>(list.size());
            list.push_back(&component);
        } else if (place >= 0) {
            list[place] = nullptr;
            place = -1;
            ++blanks;
        }
    }
}

void World::Register(Component& component) {
    const Class& type = component.GetClass();
    const auto [kind, isNew] = kinds.try_emplace(&type);
    // A new class enters its own family and that of each class above it. The pointers into kinds
    // stay good because an unordered_map does not move its values when it grows.
    if (isNew)
        for (const Class* base = &type; base; base = base->base) families[base].push_back(&kind->second);
    component.kindPlace = static_cast<int32_t>(kind->second.size());
    kind->second.push_back(&component);
}

// The last of the kind fills the gap: from A, B, C, forgetting A leaves C, B, with C at place 0.
// So the order within a kind is not that of registration.
void World::Forget(Component& component) {
    auto& kind = kinds[&component.GetClass()];
    kind.back()->kindPlace = component.kindPlace;
    kind[component.kindPlace] = kind.back();
    kind.pop_back();
}

const std::vector<const std::vector<Component*>*>& World::KindsOf(const Class& base) const {
    static const std::vector<const std::vector<Component*>*> none;
    const auto found = families.find(&base);
    return found == families.end() ? none : found->second;
}

Scene& World::AddScene(std::string name) {
    scenes.push_back(std::make_unique<Scene>(std::move(name)));
    return *(current = scenes.back().get());
}

void World::CloseScene(Scene& scene) {
    // Only marks. DestroyMarked removes the scene itself, and not before another one is current.
    scene.closing = true;
    for (const auto& root : scene.roots) Destroy(*root);
}

Scene* World::FindScene(std::string_view name) const {
    const auto found =
        std::find_if(scenes.begin(), scenes.end(), [&](const auto& scene) { return scene->name == name; });
    return found == scenes.end() ? nullptr : found->get();
}

namespace {

SceneObject* FindFrom(std::span<const std::unique_ptr<SceneObject>> objects, std::string_view first,
                      std::string_view rest) {
    const auto isHere = [](const SceneObject& object) { return object.IsActiveInScene() && !object.IsDestroyed(); };
    // Objects of this level come before anything deeper. If the rest of the path fails below one
    // match, the search goes on with the next.
    for (const auto& object : objects)
        if (isHere(*object) && object->name == first)
            if (SceneObject* found = object->Find(rest)) return found;
    for (const auto& object : objects)
        if (isHere(*object))
            if (SceneObject* found = FindFrom(object->GetChildren(), first, rest)) return found;
    return nullptr;
}

}

SceneObject* World::Find(std::string_view path) const {
    const std::string_view first = path.substr(0, path.find('/'));
    // "Panel/Button" splits into "Panel" and "Button". Without a slash the rest is empty; the
    // minimum keeps substr from starting past the end, which would throw.
    const std::string_view rest = path.substr(std::min(path.size(), first.size() + 1));
    for (const auto& scene : scenes)
        if (SceneObject* found = FindFrom(scene->roots, first, rest)) return found;
    return nullptr;
}

void World::DestroyMarked() {
    // Hooks may mark more while these go.
    for (size_t i = 0; i < markedComponents.size(); ++i)
        if (Component* component = markedComponents[i]) {
            SceneObject& owner = *component->sceneObject;
            component->SetEnabled(false);
            component->End();
            std::erase_if(owner.components, [&](const auto& each) { return each.get() == component; });
        }
    markedComponents.clear();
    // Objects marked by the component hooks above still go in this frame, but components marked
    // from here on wait for the next.
    for (size_t i = 0; i < markedObjects.size(); ++i)
        if (SceneObject* object = markedObjects[i]) {
            object->SetActive(false);
            // Hands back the ownership, and since nobody takes it, the object dies here with all
            // below it.
            object->LeaveParent();
        }
    markedObjects.clear();
    for (size_t i = 0; i < scenes.size();) {
        if (!scenes[i]->closing || scenes[i].get() == current) {
            ++i;
            continue;
        }
        scenes[i]->Clear();  // of what has come since
        scenes.erase(scenes.begin() + static_cast<ptrdiff_t>(i));
    }
}

void World::TellAll(const std::function<void(Component&)>& tell) {
    // Walks a copy of the list, so hooks may add components. Those on inactive objects are not
    // told.
    for (Component* component : FindAll<Component>()) Guarded(*component, [&] { tell(*component); });
}

void World::Pause(bool paused) {
    TellAll([&](Component& component) { component.OnPause(paused); });
}

void World::Quit() {
    TellAll([](Component& component) { component.OnQuit(); });
}

}

#pragma once

#include <array>
#include <deque>
#include <string>
#include <unordered_map>

#include "engine/object/Callback.h"
#include "engine/object/SceneObject.h"
#include "engine/time/Clock.h"
#include "engine/time/RoutineQueue.h"

namespace Engine {

class Scene {
public:
    explicit Scene(std::string name) : name(std::move(name)) {}

    const std::string name;
    std::span<const std::unique_ptr<SceneObject>> GetRoots() const { return roots; }

private:
    friend class SceneObject;
    friend class World;
    void Clear();

    std::vector<std::unique_ptr<SceneObject>> roots;
    bool closing = false;
};

// What else takes part in each frame, beside the components.
enum class Stage { Input, Physics, Layout, Draw, Drawn };
constexpr int STAGES = 5;

// All that runs: the scenes, their time, and the order of a frame. One is current at a time.
class World {
public:
    World();
    ~World();
    World(const World&) = delete;
    World& operator=(const World&) = delete;

    static World& Current();
    const int number;  // of this world among all that the program has made, from 1
    static bool Exists();

    // One frame, that many real seconds after the last: input, first-frame hooks, fixed steps, updates, routines,
    // animation, late updates, layout, drawing, end-of-frame routines, destruction.
    void Frame(double seconds);
    // Hands a job to the thread of the frames, from any other: it runs at the beginning of the next one.
    static void RunNextFrame(std::function<void()> job);
    void AddSystem(Stage stage, std::function<void()> run) { systems[int(stage)].push_back(std::move(run)); }
    // What a part of the engine keeps for this world. Made, from the world, when it is first asked for.
    template <class T>
    T& Part() {
        static const char key = 0;
        auto& part = parts[&key];
        if (!part) part = std::make_shared<T>(*this);
        return *static_cast<T*>(part.get());
    }

    // The scene that new roots go to.
    Scene& GetScene() { return *current; }
    std::span<const std::unique_ptr<Scene>> GetScenes() const { return scenes; }
    // A new empty scene beside the others, and the current one from now on.
    Scene& AddScene(std::string name);
    // Destroys all that is in it, at the end of the frame.
    void CloseScene(Scene& scene);
    Scene* FindScene(std::string_view name) const;

    // What a path of names leads to, from an active object anywhere: from a root if there is one of the first name.
    SceneObject* Find(std::string_view path) const;
    // All live components of a kind on active scene objects.
    template <class T>
    std::vector<T*> FindAll(bool includeInactive = false) const {
        std::vector<T*> found;
        for (const std::vector<Component*>* kind : KindsOf(T::StaticClass()))
            for (Component* component : *kind)
                if (!component->destroyed && (includeInactive || component->sceneObject->IsActiveInScene()))
                    found.push_back(static_cast<T*>(component));
        return found;
    }
    template <class T>
    T* FindOne() const {
        const auto all = FindAll<T>();
        return all.empty() ? nullptr : all.front();
    }

    // Once, after the late updates of this frame.
    void CallAtLateUpdate(Callback<void()> call) { lateCalls.push_back(std::move(call)); }
    // The frame whose routines have run last.
    int64_t GetRoutineFrame() const { return routineFrame; }

    // Tells all components that the app goes to the background or comes back, and that it ends.
    void Pause(bool paused);
    void Quit();

    Clock clock;
    RoutineQueue queue;
    RoutineList routines;  // of the program as a whole

private:
    friend class Component;
    friend class SceneObject;
    friend void Destroy(SceneObject& object);
    friend void Destroy(Component& component);

    // Whom a moment of the frame calls. Those who leave are blanked, so that a call under way keeps its place.
    struct Listeners {
        std::vector<Component*> list;
        size_t blanks = 0;
    };
    void Listen(Component& component, bool listens);
    void Call(Moment moment, void (Component::*hook)());
    void CallFirstFrame();
    void Run(Stage stage);
    void RunLateCalls();
    void Register(Component& component);
    void Forget(Component& component);
    const std::vector<const std::vector<Component*>*>& KindsOf(const Class& base) const;
    void DestroyMarked();
    void TellAll(const std::function<void(Component&)>& tell);

    World* before;
    std::vector<std::unique_ptr<Scene>> scenes;
    Scene* current;
    std::array<Listeners, MOMENTS> listeners;
    std::array<std::deque<std::function<void()>>, STAGES> systems;  // none moves when one that runs adds another
    std::unordered_map<const void*, std::shared_ptr<void>> parts;
    std::unordered_map<const Class*, std::vector<Component*>> kinds;  // components by their exact class
    std::unordered_map<const Class*, std::vector<const std::vector<Component*>*>> families;  // the kinds of a base
    std::vector<Callback<void()>> lateCalls;
    int64_t routineFrame = 0;
    std::vector<Ref<SceneObject>> markedObjects;
    std::vector<Ref<Component>> markedComponents;
};

}

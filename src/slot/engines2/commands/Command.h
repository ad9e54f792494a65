#pragma once

#include <memory>

#include "core/Namespaces.h"
#include "engine/content/Asset.h"
#include "engine/object/SceneObject.h"

namespace RedoDoror {

class Command;

// A step of what a slot or a reel does, as content writes it. Many owners share it; each makes its own command of it.
class CommandAsset : public Asset {
    OBJECT(CommandAsset)

    bool skippable = false;

    virtual std::unique_ptr<Command> Create() = 0;
};

// One owner's running form of a command asset. It is made once, and runs anew each time that it is queued.
class Command {
public:
    enum class Status { Failure, Success, Running, Resting };

    explicit Command(CommandAsset& sharedCommand) : sharedCommand(&sharedCommand) {}
    virtual ~Command() = default;

    Status GetStatus() const { return status; }
    bool HasEnded() const { return status == Status::Success || status == Status::Failure; }

    // It acts on that component, or on the one beside it that is of the kind that it needs. Without one it fails.
    void SetAgent(Component& newAgent);
    // One tick. The first begins it and, unless that ends it, updates it too.
    Status Execute(float deltaTime);
    Status PostExecute(float deltaTime);
    Status Skip();
    void Reset() { status = Status::Resting; }

protected:
    virtual Component* TransformAgent(Component& input) { return &input; }

    virtual void OnInit() {}
    virtual void OnExecute(float /*deltaTime*/) {}
    virtual void OnUpdate(float /*deltaTime*/) {}
    virtual void OnLateUpdate(float /*deltaTime*/) {}
    virtual void OnStop() {}
    // Ends a skippable one, even if it hasn't begun.
    virtual void OnSkip();

    void EndCommand(bool success = true);

    const Ref<CommandAsset> sharedCommand;
    Status status = Status::Resting;

private:
    bool FailsWithoutAgent();

    Ref<Component> boundAgent;
};

// A command of the asset class U, which acts on a T: a kind of component, or an interface of one.
template <class T, class U>
class CommandOf : public Command {
public:
    explicit CommandOf(U& asset) : Command(asset) {}

protected:
    T& agent() const { return *typedAgent; }
    const U& settings() const { return static_cast<const U&>(*sharedCommand); }

private:
    Component* TransformAgent(Component& input) final {
        if ((typedAgent = input.Cast<T>())) return &input;
        for (const auto& neighbour : input.sceneObject->GetComponents())
            if ((typedAgent = neighbour->Cast<T>())) return neighbour.get();
        return nullptr;
    }

    T* typedAgent = nullptr;
};

// The asset of a command that does one thing to its agent, and ends in the same tick.
template <class T>
class InstantCommandAsset : public CommandAsset {
public:
    std::unique_ptr<Command> Create() final { return std::make_unique<InstantCommand>(*this); }

protected:
    virtual void Apply(T& agent) const = 0;

private:
    struct InstantCommand : CommandOf<T, InstantCommandAsset> {
        using CommandOf<T, InstantCommandAsset>::CommandOf;

        void OnExecute(float) override {
            this->settings().Apply(this->agent());
            this->EndCommand();
        }
    };
};

}

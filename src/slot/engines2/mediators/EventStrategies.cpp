#include "slot/engine/sound/GSManager.h"

// What events can call without any code of a game. Events reach components, so these stand on a scene object.
namespace RedoDoror {

class AudioHandlerStrategy : public Component {
    OBJECT(AudioHandlerStrategy)

    virtual void Play(std::string handlerId) = 0;
    // Nothing without an id.
    virtual void Stop(std::string handlerId) = 0;
};
DESCRIBE(AudioHandlerStrategy, Component, OPERATIONS(Play, Stop))

class AudioHandlerDispatcher : public AudioHandlerStrategy {
    OBJECT(AudioHandlerDispatcher)

    void Play(std::string handlerId) override { GSManager::Play(handlerId); }
    void Stop(std::string handlerId) override {
        if (!handlerId.empty()) GSManager::Stop(handlerId);
    }
};
DESCRIBE(AudioHandlerDispatcher, AudioHandlerStrategy)

class DebugStrategy : public Component {
    OBJECT(DebugStrategy)

    void Log(std::string message) { Engine::Log::Info("{}", message); }
};
DESCRIBE(DebugStrategy, Component, OPERATIONS(Log))

}

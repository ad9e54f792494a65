#pragma once

#include "blackboard/BlackboardTree.h"
#include "blackboard/Boards.h"

namespace Test {

// Sets a variable by its path from the root, and makes the blackboards on the way.
template <class T>
void SetState(Engine::Blackboard& root, std::string_view path, const T& value) {
    Engine::Blackboard* bb = &root;
    path.remove_prefix(1);
    for (size_t slash; (slash = path.find('/')) != path.npos; path.remove_prefix(slash + 1))
        bb = RedoDoror::BlackboardUtils::GetOrCreateBlackboard(bb, path.substr(0, slash));
    RedoDoror::BlackboardUtils::SetOrCreateValue(bb, path, value);
}

// What the server tells at login, as far as a test needs it.
struct ServerValues : Boards {
    ServerValues() { Set("/values/misc/GLOBAL_DENOMINATOR", int64_t{100}); }

    template <class T>
    void Set(std::string_view path, T value) {
        SetState(main, path, value);
    }
    template <class T>
    T Get(std::string_view path) {
        return RedoDoror::BlackboardUtils::FindValue<T>(path);
    }
};

}

#pragma once

#include "blackboard/BlackboardTree.h"
#include "blackboard/Boards.h"

namespace Test {

// What the server tells at login, as far as a test needs it.
struct ServerValues : Boards {
    ServerValues() { Set("/values/misc/GLOBAL_DENOMINATOR", int64_t{100}); }

    // Makes the blackboards on the way.
    template <class T>
    void Set(std::string_view path, T value) {
        Engine::Blackboard* bb = &main;
        path.remove_prefix(1);
        for (size_t slash; (slash = path.find('/')) != path.npos; path.remove_prefix(slash + 1))
            bb = RedoDoror::BlackboardUtils::GetOrCreateBlackboard(bb, path.substr(0, slash));
        RedoDoror::BlackboardUtils::SetOrCreateValue(bb, path, value);
    }
    template <class T>
    T Get(std::string_view path) {
        return RedoDoror::BlackboardUtils::FindValue<T>(path);
    }
};

}

#include "engine/object/Guard.h"

#include "engine/base/Log.h"

namespace Engine {

void LogFailure(const Object& object) {
    try {
        throw;
    } catch (const std::exception& exception) {
        Log::Error("{}: {}", object.Path(), exception.what());
    } catch (...) {
        Log::Error("{}: an unknown failure", object.Path());
    }
}

}

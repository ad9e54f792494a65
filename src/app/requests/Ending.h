#pragma once

#include <memory>
#include <optional>

#include "core/Namespaces.h"
#include "engine/time/Routine.h"

namespace Korvane {

// How something will end, for callbacks that may outlive whoever waits for it. Copies share one.
class Ending {
public:
    void operator()(bool success = true) const { *outcome = success; }
    Task<bool> Wait() const { return WaitFor(outcome); }

private:
    static Task<bool> WaitFor(std::shared_ptr<std::optional<bool>> outcome);

    std::shared_ptr<std::optional<bool>> outcome = std::make_shared<std::optional<bool>>();
};

}

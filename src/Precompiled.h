#pragma once

// What nearly every file needs, parsed once for all of them. A change to any of these headers builds everything anew,
// so only those belong here that are both widely used and at rest.

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <charconv>
#include <chrono>
#include <cmath>
#include <deque>
#include <filesystem>
#include <functional>
#include <future>
#include <map>
#include <memory>
#include <numeric>
#include <optional>
#include <ranges>
#include <set>
#include <span>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <variant>
#include <vector>

#include "blackboard/BlackboardTree.h"
#include "blackboard/BlackboardUtils.h"
#include "core/Namespaces.h"
#include "core/singleton/WeakComponentSingleton.h"
#include "engine/base/Log.h"
#include "engine/content/Asset.h"
#include "engine/motion/animator/Animator.h"
#include "engine/object/SceneEvent.h"
#include "engine/object/SceneObject.h"
#include "engine/object/World.h"
#include "engine/time/Routine.h"
#include "events/EventBehaviour.h"
#include "graph/Blackboard.h"
#include "graph/EventData.h"
#include "graph/tasks/ActionTask.h"
#include "graph/tasks/ConditionTask.h"
#include "wire/codec/Message.h"
#include "wire/messages/Forward.h"

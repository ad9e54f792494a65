#pragma once

#include "engine/describe/Class.h"

namespace Engine {

// As Class::Find, but classes of other kinds don't count: a task and a command may both be "Wait".
const Class* FindClass(std::string_view name, const Class& kind);

}

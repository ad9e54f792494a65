#include "core/Namespaces.h"
#include "engine/object/Component.h"

// Content has these on its views, but they do nothing.
namespace RedoDoror {

namespace {

class DailyBingoDummySetter : public Component {
    OBJECT(DailyBingoDummySetter)
};
DESCRIBE(DailyBingoDummySetter, Component)

class TutorialViewport : public Component {
    OBJECT(TutorialViewport)
};
DESCRIBE(TutorialViewport, Component)

}

}

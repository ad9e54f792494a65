/*
 * Keeps a template as parsed JSON between Decode and Load, which builds the detached root from it.
 */
#include "engine/content/Template.h"

#include "engine/content/SceneFile.h"
#include "engine/object/SceneObject.h"

namespace Engine {

// Defined here, where SceneObject is complete, as deleting the root needs.
Template::~Template() = default;

void Template::Decode(std::string_view data) { json = Json::Parse(data); }

// The exchange empties the member, so the parsed JSON doesn't outlive the build.
void Template::Load(std::string_view, Content& content) { BuildTemplate(std::exchange(json, {}), root, content); }

namespace {

// Looks through the whole tree: a reference to a deep child or component keeps the template in use
// too.
bool IsReferredInto(const SceneObject& object) {
    return object.IsReferred() ||
           std::any_of(object.GetComponents().begin(), object.GetComponents().end(),
                       [](const auto& component) { return component->IsReferred(); }) ||
           std::any_of(object.GetChildren().begin(), object.GetChildren().end(),
                       [](const auto& child) { return IsReferredInto(*child); });
}

}

bool Template::IsUsed() const { return Asset::IsUsed() || (root && IsReferredInto(*root)); }

DESCRIBE(Template, Asset)

}

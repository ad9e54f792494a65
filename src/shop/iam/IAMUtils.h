#pragma once

#include "blackboard/BlackboardTree.h"
#include "core/Namespaces.h"
#include "engine/object/Callback.h"

// Builds the layouts that the server designs for in-app messages, notices and the banners between the slots: images,
// texts, timers, thumbnails, tags, buttons, offers and ranks, each at its place from the upper left corner.
namespace Korvane::IAMUtils {

enum class ComponentViewerType { NONE, IAM, SLB, NOTICE };

struct ComponentViewer {
    ComponentViewerType type;
    // Hears "OnClickButton" with the button's element, whose blackboard has the "componentBB".
    Ref<SceneObject> owner;
    Ref<SceneObject> componentAnchor, scrollViewAnchor, loadingArea;
    Ref<Blackboard> viewerInfo;  // the message, banner or notice
    bool isPreview = false;      // nothing can be clicked
    int64_t endTimestamp = 0;
    Callback<void()> onLoaded;  // once each image has come or failed; never for an empty layout
    Callback<void()> onFailed;  // before that, for each image that hasn't come
};

std::vector<Ref<SceneObject>> MakeComponents(const ComponentViewer& viewer, const BlackboardList& components);

// With what differs from player to player in place of its tokens. Those of a product need one.
std::string ParseComponentText(const std::string& text, Blackboard* product, Blackboard* viewerInfo);

}

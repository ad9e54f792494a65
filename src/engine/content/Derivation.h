#pragma once

#include "engine/content/Content.h"

namespace Engine {

// Content that says only how it differs from other content, written out whole; docs/content.md has the rules.
//
//     {"from": "Window", "name": "Coupon", "$title": "COUPON_TITLE",
//      "change": {"Anchor/Button Close": null, "Anchor/Body": {"children": [...]}}}
//
// A base that is missing or derives from itself, and a change that leads nowhere, are faults and cost only themselves.
Json DeriveObject(Json object, Content& content);
Json DeriveAsset(Json asset, Content& content);

// In a scene object, a member that begins with a capital is a component. "Collider#2" is a second one of its class.
inline bool IsComponentKey(std::string_view key) { return !key.empty() && key[0] >= 'A' && key[0] <= 'Z'; }

}

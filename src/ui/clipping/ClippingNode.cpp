/*
 * Computes the windows and tints of clipping nodes and writes them into shared material copies. An
 * element asks GetSharedMaterial for its copy, which is made once per source and interaction. From
 * then on UpdateCopies refreshes the copies before each drawing, walking up the parents for
 * windows and colours. Switching a node on or off makes the elements below choose their material
 * again.
 */
#include "ui/clipping/ClippingNode.h"

#include "engine/ui/Ui.h"
#include "ui/clipping/ClippingElement.h"

namespace RedoDoror {

Matrix ClippingMask::GetClipMatrix() const {
    const auto corners = rectTransform->GetWorldCorners();
    // Taken from the world corners, so scaling by parents is included. Corners 0 to 1 span the
    // height and 1 to 2 the width.
    const float width = Length(corners[2] - corners[1]), height = Length(corners[1] - corners[0]);
    const Quaternion turnedBack = rectTransform->sceneObject->WorldRotation().Inverse();
    // The turn is undone first and the scale comes second, so the sides lie along the axes when
    // they are scaled. At a width of 200, a point 100 right of the centre lands at 1. The lower
    // limit prevents a division by zero for an empty rectangle.
    return Matrix::Placed({}, {}, {2 / std::max(width, 1e-6f), 2 / std::max(height, 1e-6f), 1}) *
           Matrix::Placed({}, turnedBack, {1, 1, 1});
}

Vector2 ClippingMask::GetCenter() const {
    const auto corners = rectTransform->GetWorldCorners();
    // The middle of two opposite corners, which also holds for a turned rectangle.
    return (corners[0] + corners[2]) * 0.5f;
}

ClippingNode* ClippingNode::Of(const SceneObject* object) {
    // Starts at the object itself, which is why GetParent passes the parent: otherwise a node
    // would find itself without end.
    for (; object; object = object->GetParent())
        if (auto* const node = object->Get<ClippingNode>(); node && node->IsActive()) return node;
    return nullptr;
}

Color ClippingNode::GetOverridenColor() const {
    // Recursion multiplies the colours of the active nodes up to the topmost one.
    const ClippingNode* const parent = GetParent();
    return parent ? color * parent->GetOverridenColor() : color;
}

Material& ClippingNode::GetSharedMaterial(Material& source, ClippingNodeCategory interaction) {
    for (const Copy& copy : copies)
        if (copy.source == &source && copy.interaction == interaction) return *copy.material;
    // The vector may move its entries as it grows, but the material lies on the heap behind its
    // own pointer, so references given out earlier stay valid.
    const Copy& added = copies.emplace_back(&source, interaction, source.Copy());
    added.material->name = source.name + " (" + sceneObject->name + ")";
    // Filled at once, so the copy is complete even before the next UpdateCopies.
    Update(added);
    return *added.material;
}

ClippingNode::Windows ClippingNode::FindNodes(ClippingNodeCategory interaction) const {
    Windows found{.first = this};
    for (const ClippingNode* node = this; node && found.count < found.masks.size(); node = node->GetParent()) {
        // Moves up as long as no window is found and so stays at the node of the first one.
        if (found.count == 0) found.first = node;
        const bool heeded = static_cast<int>(node->category) & static_cast<int>(interaction);
        if (!heeded || !node->mask || !node->mask->IsReady()) continue;
        const ClippingMask* const mask = found.masks[found.count] = node->mask;
        // Brings a texture window to slot 0: a rectangle followed by a texture ends as texture,
        // rectangle. The count must rise only afterwards, as it still names the new slot here.
        if (mask->IsTextureMask()) std::swap(found.masks[0], found.masks[found.count]);
        ++found.count;
    }
    return found;
}

void ClippingNode::UpdateCopies() {
    for (const Copy& copy : copies) Update(copy);
}

void ClippingNode::Update(const Copy& copy) const {
    static const int COLOR = MaterialValues::IdOf("_Color"), TEXTURE_MASK = MaterialValues::IdOf("_TextureMask");
    static const auto MATRICES = MaterialValues::IdsOf("_ClipMatrix", false),
                      ARGUMENTS = MaterialValues::IdsOf("_ClipArgs", false);
    static constexpr std::string_view DEPTHS[] = {"_CLIP_NONE", "_CLIP_DEPTH1", "_CLIP_DEPTH2", "_CLIP_DEPTH3"};

    const Windows windows = FindNodes(copy.interaction);
    const bool textured = windows.count > 0 && windows.masks[0]->IsTextureMask();
    Material& material = *copy.material;
    // Turns on exactly one keyword, the one whose index is the number of windows. The list
    // therefore needs one entry more than there are mask slots.
    for (size_t depth = 0; depth < std::size(DEPTHS); ++depth)
        material.SetKeyword(DEPTHS[depth], depth == windows.count);
    material.SetKeyword("_ENABLE_TEXTURE_MASK", textured);
    material.SetColor(COLOR, windows.first->GetOverridenColor());
    if (textured) material.SetTexture(TEXTURE_MASK, windows.masks[0]->clipTexture);
    for (size_t i = 0; i < windows.count; ++i) {
        const ClippingMask& mask = *windows.masks[i];
        const Vector2 center = mask.GetCenter();
        // Slot 0 with a texture sends its cutoff values in the place where the other windows send
        // their softness.
        const Vector2 edge = i == 0 && textured ? Vector2{mask.cutoff, mask.cutoffSoftness} : mask.clipSoftness;
        material.SetMatrix(MATRICES[i], mask.GetClipMatrix());
        material.SetVector(ARGUMENTS[i], {center.x, center.y, edge.x, edge.y});
    }
}

void ClippingNode::TellElements() const {
    // Elements with a nearer active node are told too, but they find that node again and keep its
    // material.
    for (ClippingElement* const element : sceneObject->GetAllBelow<ClippingElement>()) element->UpdateMaterial();
}

void ClippingNode::OnEnable() {
    Ui::onBeforeDraw.Add(Bind(this, &ClippingNode::UpdateCopies));
    TellElements();
}

void ClippingNode::OnDisable() {
    Ui::onBeforeDraw.Remove(Bind(this, &ClippingNode::UpdateCopies));
    // The elements choose again before the copies are cleared, as their renderers may still point
    // to them.
    TellElements();
    // Under the other policy the copies remain for the next enabling and go with the node itself.
    if (destroyPolicy == DestroyPolicy::Disabled) copies.clear();
}

DESCRIBE(ClippingMask, Component,
         FIELDS(rectTransform, clippingType, clipSoftness, clipTexture, cutoff, cutoffSoftness))
DESCRIBE(ClippingNode, Component, FIELDS(color, mask, category, destroyPolicy))

}

#pragma once

#include "engine/draw/Material.h"
#include "ui/clipping/ClippingMask.h"

namespace RedoDoror {

// Bits: a ClippingElement heeds the nodes that it shares one with.
enum class ClippingNodeCategory {
    Category1 = 1 << 0,
    Category2 = 1 << 1,
    Category3 = 1 << 2,
    Category4 = 1 << 3,
    Category5 = 1 << 4,
    Category6 = 1 << 5,
    Category7 = 1 << 6,
    Category8 = 1 << 7,
    Category9 = 1 << 8,
    Category10 = 1 << 9,
    Category11 = 1 << 10,
    Category12 = 1 << 11,
    Category13 = 1 << 12,
    Category14 = 1 << 13,
    Category15 = 1 << 14,
    Category16 = 1 << 15,
};
ENUM_NAMES(ClippingNodeCategory, Category1, Category2, Category3, Category4, Category5, Category6, Category7, Category8,
           Category9, Category10, Category11, Category12, Category13, Category14, Category15, Category16)

// Cuts each ClippingElement below it to its own window and to those of the nodes above it, up to three, and tints it.
//
// For that it has copies of their materials, which all elements with the same one share.
class ClippingNode : public Component {
    OBJECT(ClippingNode)

    Color color;
    Ref<ClippingMask> mask;  // none only tints
    ClippingNodeCategory category = ClippingNodeCategory::Category1;
    enum class DestroyPolicy { Disabled, Destroyed };
    DestroyPolicy destroyPolicy = DestroyPolicy::Destroyed;  // when it gives up its copies

    // The nearest active one, at an object or above it.
    static ClippingNode* Of(const SceneObject* object);
    // The same for all that heed the same categories.
    Material& GetSharedMaterial(Material& source, ClippingNodeCategory interaction);

    void OnEnable() override;
    void OnDisable() override;

private:
    struct Copy {
        Ref<Material> source;
        ClippingNodeCategory interaction;
        std::unique_ptr<Material> material;
    };

    struct Windows {
        std::array<const ClippingMask*, 3> masks{};
        size_t count = 0;
        const ClippingNode* first;  // the nearest one with a window, or else the topmost one: its colour counts
    };

    // The nearest windows for those who heed a category. That of a texture has to be the first, so only one is.
    Windows FindNodes(ClippingNodeCategory interaction) const;
    ClippingNode* GetParent() const { return Of(sceneObject->GetParent()); }
    // With that of all nodes above.
    Color GetOverridenColor() const;
    // Before each drawing, as windows and colours move at any time.
    void UpdateCopies();
    void Update(const Copy& copy) const;
    void TellElements() const;

    std::vector<Copy> copies;
};
ENUM_NAMES(ClippingNode::DestroyPolicy, Disabled, Destroyed)

}

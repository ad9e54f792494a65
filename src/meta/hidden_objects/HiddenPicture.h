#pragma once

#include <span>

#include "core/Namespaces.h"
#include "engine/content/Asset.h"
#include "engine/draw/Picture.h"
#include "engine/object/Callback.h"
#include "engine/ui/pointer/InputComponent.h"

namespace Korvane {

inline constexpr const char* HIDDEN_OBJECTS_BUNDLE = "mghiddenobjectscontents";

struct HiddenThing {
    RECORD(HiddenThing)

    Ref<Picture> picture;
    Vector2 at;  // its middle, from that of a picture that is 1280 wide and 720 high
    float size = 80;
    float turn = 0;
};

// What the things stand on.
struct HiddenLedge {
    RECORD(HiddenLedge)

    Vector2 at;  // the middle of its upper side
    float length = 0;
};

// The picture of a stage, in which objects are to be found. The server knows them by their places in the list, from 1.
class HiddenStage : public Asset {
    OBJECT(HiddenStage)

    Ref<Picture> backdrop, ledge;
    std::vector<HiddenLedge> ledges;
    std::vector<HiddenThing> objects;
};

// Shows a stage, and hears the taps on it. What is enlarged can be moved, and always covers the screen.
class HiddenPicture : public InputComponent {
    OBJECT(HiddenPicture)

    Ref<SceneObject> backdrop;
    Ref<SceneObject> ledge, thing;  // their templates, inactive beside the copies

    Callbacks<Vector2> onTapped;  // a place on the screen
    Callbacks<> onMoved;          // or enlarged

    void OnClick(PointerEvent& event) override { onTapped(event.place); }
    void OnDrag(PointerEvent& event) override;

    void Lay(const HiddenStage& stage);
    // Null for one that the stage doesn't have, or that is gone.
    SceneObject* GetThing(int index) const;
    // Whether its middle is on the screen.
    bool IsInView(int index) const;
    // Whose picture, unless it was taken out of this one, covers a place on the screen; 0 for none. Where several do,
    // one of the wanted ones counts.
    int FindAt(Vector2 screen, std::span<const int> wanted = {}) const;

    // Around a place on the screen, which stays where it is.
    void Enlarge(Vector2 screen, float by);
    void ShowWhole();

private:
    void Put(Vector2 middle);

    float scale = 1;
    std::vector<Ref<SceneObject>> things;
};

}

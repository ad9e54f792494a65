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
    Color tint;
    int behind = 0;  // the first piece of scenery that may cover it, from 1; 0 for none
};

// A cupboard, a boat, a bush: what things stand on, or vanish behind.
struct HiddenScenery {
    RECORD(HiddenScenery)

    Ref<Picture> picture;
    Vector2 at, size;
};

// The picture of a stage, in which objects are to be found. The server knows them by their places in the list, from 1.
class HiddenStage : public Asset {
    OBJECT(HiddenStage)

    Ref<Picture> backdrop;
    std::vector<HiddenScenery> scenery;  // from the back to the front
    std::vector<HiddenThing> objects;
    Ref<Picture> drifting;  // crosses the picture now and then
    std::string music = "Meta_HOG_Stage_Background";
};

// Shows a stage, and hears the taps on it. What is enlarged can be moved, and always covers the screen.
class HiddenPicture : public InputComponent {
    OBJECT(HiddenPicture)

    Ref<SceneObject> backdrop;
    Ref<SceneObject> thing;  // the template of all that stands before it, inactive beside the copies

    Callbacks<Vector2> onTapped;  // a place on the screen
    Callbacks<> onMoved;          // or enlarged

    void OnClick(PointerEvent& event) override { onTapped(event.place); }
    void OnDrag(PointerEvent& event) override;

    // In place of the one before. As a small view, it does with the first few things.
    void Lay(const HiddenStage& stage, size_t mostThings = SIZE_MAX);
    // Null for one that the stage doesn't have, or that is gone.
    SceneObject* GetThing(int index) const;
    // Whether its middle is on the screen.
    bool IsInView(int index) const;
    // Which thing lies nearest to a place on the screen, among those that reach there; 0 for none. Wanted ones come
    // first, and small ones reach a little further than they look.
    int FindAt(Vector2 screen, std::span<const int> wanted = {}) const;

    // Around a place on the screen, which stays where it is.
    void Enlarge(Vector2 screen, float by);
    void ShowWhole();

private:
    void LayBehind(const HiddenStage& stage, int piece);
    SceneObject& Place(Picture* picture, Vector2 at, Vector2 size);
    void Put(Vector2 middle);

    float scale = 1;
    std::vector<Ref<SceneObject>> things, pieces;  // all that lies there, in the order of the list and from the back
};

}

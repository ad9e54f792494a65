#pragma once

#include <memory>
#include <vector>

#include "views/Element.h"

namespace Korvane {

// A kind of tag at the player's picture. Its object is made when it first has something to tell.
class ProfileEventGroup {
public:
    // All kinds, in the order in which they come.
    static std::vector<std::unique_ptr<ProfileEventGroup>> MakeAll();

    virtual ~ProfileEventGroup() = default;
    virtual bool IsAvailable() = 0;
    virtual float GetDisplayTime() const = 0;
    // Its time only begins once no popup covers it.
    virtual bool WaitsForPopups() const { return false; }
    // What it tells of has changed.
    virtual void UpdateTagState() {}

    void Appear(const Element& area);
    void Disappear();

protected:
    explicit ProfileEventGroup(const char* assetName) : assetName(assetName) {}
    virtual void Initialize() { UpdateTagState(); }
    virtual void OnAppearTag() {}

    Ref<SceneObject> tagObj;
    bool isDisplay = false;  // in OnAppearTag: whether it was there already

private:
    const char* assetName;
};

}

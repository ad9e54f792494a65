#pragma once

#include "engine/content/Content.h"

namespace Engine {

// What content ships besides scenes: pictures, sounds, clips, graphs, settings. Its source owns it; everyone else
// refers.
//
// An asset that is described by fields alone, such as a settings asset, needs no code: its file is a JSON object of
// them.
class Asset : public Object {
    OBJECT(Asset)

    std::string Path() const override { return name; }

    // Fills it from its file. Throws, or reports faults to the content.
    virtual void Load(std::string_view data, Content& content);

    std::string name;

protected:
    Asset() = default;
};

}

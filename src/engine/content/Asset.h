#pragma once

#include <memory>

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

    // The part of loading that takes long and touches nothing but the new asset. It may run beside the frames.
    virtual void Decode(std::string_view data);
    // Fills it from its file, after Decode. Throws, or reports faults to the content.
    virtual void Load(std::string_view data, Content& content);

    // Assets within this one, such as the groups of a mixer. Content names them "Mixer#Music".
    std::span<const std::unique_ptr<Asset>> GetParts() const { return parts; }
    Asset* FindPart(std::string_view partName) const;
    // Whether anyone refers to it or to a part of it.
    virtual bool IsUsed() const;

    std::string name;

protected:
    Asset() = default;

    std::vector<std::unique_ptr<Asset>> parts;
};

}

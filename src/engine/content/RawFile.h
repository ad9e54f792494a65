#pragma once

#include "engine/content/Asset.h"

namespace Engine {

// A file of content as it is: a text or bytes. Any file can be had as one.
class RawFile : public Asset {
    OBJECT(RawFile)

    void Decode(std::string_view bytes) override { data = bytes; }
    void Load(std::string_view, Content&) override {}

    std::string data;
};

}

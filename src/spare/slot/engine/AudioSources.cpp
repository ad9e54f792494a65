#include "engine/content/Asset.h"
#include "engine/content/Owned.h"
#include "slot/engine/sound/GSHandler.h"

namespace RedoDoror {

// A sheet of sounds, from which those who make content pick by id.
class AudioSources : public Asset {
    OBJECT(AudioSources)

    std::vector<Owned<GSHandler>> sheet;

    List<std::string> GetNames() const {
        auto names = List<std::string>::Empty();
        for (const auto& handler : sheet) names.push_back(handler->handlerId);
        return names;
    }
};
DESCRIBE(AudioSources, Asset, FIELDS(sheet), OPERATIONS(GetNames))

}

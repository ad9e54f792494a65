/*
 * Chooses the picture that the game's button shows for what a spin earns, from the counts under
 * "earningItemInfo". A count that is missing is taken as 0, and where nothing of its own applies,
 * the base class decides.
 */
#include "engine/draw/Picture.h"
#include "state/metagames/HiddenObjects.h"
#include "views/metagames/MetaGameButton.h"

namespace Korvane {

// Spins bring finders, or one of the boosters.
class HiddenObjectsMetaButtonController : public MetaGameButton {
    OBJECT(HiddenObjectsMetaButtonController)

    Ref<Picture> spyglass, sniper, brush;

protected:
    Picture* GetEarned() const override {
        const auto has = [this](std::string_view what) {
            return Read<int>(fmt::format("earningItemInfo/{}", what), 0) > 0;
        };
        // The first hit wins, with finders before boosters: a spin that earns a finder and a brush
        // shows the base class's picture, and one with a sniper and a brush shows the sniper.
        if (has("earnFinderFromSpin")) return MetaGameButton::GetEarned();
        return has("earnBooster/spyglass") ? spyglass.Get()
               : has("earnBooster/sniper") ? sniper.Get()
               : has("earnBooster/brush")  ? brush.Get()
                                           : MetaGameButton::GetEarned();
    }
};
DESCRIBE(HiddenObjectsMetaButtonController, MetaGameButton, FIELDS(spyglass, sniper, brush))

}

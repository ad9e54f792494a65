#pragma once

#include "engine/ui/control/Slider.h"
#include "engine/ui/graphic/Label.h"
#include "machines/common/community/RoomProfiles.h"
#include "slot/machine/show/Flights.h"
#include "views/Element.h"

namespace ZaruDovido::Slot::IIP {  // floe

struct Place {
    int x = 0, y = 0;
};

// So many rescued penguins multiply all ice.
struct Goal {
    int penguins = 0;
    int64_t multiplier = 1;
};

// The sea on which five players freeze tiles. A tile is a code of the server, by column and row.
class IIPBoard : public Component {
    OBJECT(IIPBoard)

    static constexpr int COLUMNS = 9, ROWS = 5, PLAYERS = 5;
    enum Tile { DARK = -1, WATER, ICE, PENGUIN };

    Ref<SceneObject> tileTemplate, playerTemplate;
    Ref<FlightPool> iceFlights, penguinFlights;
    Ref<FlightPool> penguinHops;  // from one tile to the next
    Ref<Slider> gauge;
    Ref<Label> mark;  // the template, for a goal on the gauge
    Ref<Label> penguinText, totalText, multiplierText;
    Ref<RoomProfiles> profiles;
    Color dark, water, ice;
    Color awaited, reached;  // of the marks

    // The player is the first; the worth is that of his ice.
    void Open(const std::vector<std::string>& userIds, std::string worth);
    void Close() { sceneObject->SetActive(false); }
    // Throws std::out_of_range where a column is too short.
    void Lay(const List<Ref<Blackboard>>& columns);
    // Marks them on the gauge. Throws std::out_of_range where there are none.
    void ShowGoals(std::vector<Goal> shown);
    void ShowStanding(int saved);

    // Each has a little reel, which may bring him ice.
    void SpinPlayers() const;
    Routine StopPlayers(std::vector<bool> haveIce);
    // From the player to the tile, which then is ice. There may have been a treasure below it.
    Routine Freeze(int player, Place at, std::string worth, int treasure);
    // Home over the ice, and from there to the gauge.
    Routine Walk(std::vector<Place> way);

private:
    void Build();
    int Index(Place at) const;
    Ref<SceneObject> TileAt(Place at) const { return tiles[Index(at)].GetObject(); }
    void Set(Place at, int tile);
    void Glow(Place at, int change);

    std::vector<Korvane::Element> tiles, players;
    std::vector<Goal> goals;
    std::vector<Ref<Label>> marks;
    std::vector<int> glows;  // for each tile, how many penguins are to pass it
};

}

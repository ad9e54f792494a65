#pragma once

#include "engine/ui/control/Slider.h"
#include "engine/ui/graphic/Label.h"
#include "machines/common/community/RoomProfiles.h"
#include "slot/machine/show/Flights.h"
#include "views/Element.h"

namespace ZaruDovido::Slot::IIP {

struct Place {
    int x = 0, y = 0;
};

// The sea on which five players freeze tiles. A tile is a code of the server, by column and row.
class IIPBoard : public Component {
    OBJECT(IIPBoard)

    static constexpr int COLUMNS = 9, ROWS = 5, PLAYERS = 5;
    enum Tile { DARK = -1, WATER, ICE, PENGUIN, TREASURE = 5 };

    Ref<SceneObject> tileTemplate, playerTemplate;
    Ref<FlightPool> iceFlights;
    Ref<Slider> gauge;
    Ref<Label> penguinText, totalText, multiplierText;
    Ref<RoomProfiles> profiles;
    Color dark, water, ice;

    void Open(const std::vector<std::string>& userIds);
    void Close() { sceneObject->SetActive(false); }
    // Throws std::out_of_range where a column is too short.
    void Lay(const List<Ref<Blackboard>>& columns);
    void Set(Place at, int tile);
    void ShowStanding(int saved, int goal, int64_t multiplier);

    void SpinPlayers() const;
    // From the player to the tile, which then is ice.
    Routine Freeze(int player, Place at, std::string text);
    Routine Walk(std::vector<Place> way);

private:
    void Build();
    int Index(Place at) const;
    void ShowPenguin(int index, bool isShown) const;

    std::vector<Korvane::Element> tiles, players;
};

}

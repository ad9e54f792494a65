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
    enum Tile { DARK = -1, WATER, ICE, PENGUIN, TREASURE = 5 };

    Ref<SceneObject> tileTemplate, playerTemplate;
    Ref<SceneObject> chestTemplate;  // of a row with one for each treasure in the sea
    Ref<FlightPool> iceFlights, penguinFlights, valueFlights;
    Ref<FlightPool> penguinHops;  // from one tile to the next
    Ref<Slider> gauge;
    Ref<Label> mark;  // the template, for a goal on the gauge
    Ref<Label> penguinText, totalText, multiplierText;
    Ref<RoomProfiles> profiles;
    Color awaited, reached;  // of the marks

    // The player is the first; the worth is that of his ice.
    void Open(const std::vector<std::string>& userIds, std::string worth);
    void Close() { sceneObject->SetActive(false); }
    // What was dark so far opens, and those who swim there appear one by one. Throws std::out_of_range where a column
    // is too short.
    Routine Lay(List<Ref<Blackboard>> columns);
    // Marks them on the gauge. Throws std::out_of_range where there are none.
    void ShowGoals(std::vector<Goal> shown);
    void ShowStanding(int saved);
    void ShowTotal(int64_t credit);

    // Each has a little reel, which may bring him ice. One press of the player hurries all that follows of a spin.
    void SpinPlayers() const;
    Routine StopPlayers(std::vector<bool> haveIce, Patience patience);
    // From the player to the tile, which then is ice. There may have been a treasure below it.
    Routine Freeze(int player, Place at, std::string worth, int treasure, Patience patience);
    // From his ice to the total, so many times.
    Routine BringWorth(Place from, int64_t piece, int times, Patience patience);
    // Home over the ice, and from there to the gauge, which counts each.
    Routine Walk(std::vector<Place> way, Patience patience);

private:
    void Build();
    int Index(Place at) const;
    Ref<SceneObject> TileAt(Place at) const { return tiles[Index(at)].GetObject(); }
    void Set(Place at, int tile);
    void Glow(Place at, int change);
    void OpenChest(bool isOwn);
    void CountPenguin();
    Routine BringPiece(Place from, int64_t worth, Patience patience);

    std::vector<Korvane::Element> tiles, players, chests;
    std::vector<int> seen;  // the codes of the tiles that are open
    std::vector<Goal> goals;
    std::vector<Ref<Label>> marks;
    std::vector<int> glows;  // for each tile, how many penguins are to pass it
    size_t openChests = 0;
    int64_t total = 0;
    int home = 0;  // so many penguins
    SoleRoutine gliding;
};

}

#pragma once

#include <map>

#include "state/Lists.h"
#include "views/View.h"

namespace Korvane {

// Pieces that have come lie in a row, and fly to the cards that they are for, one card after the other. A press lands
// them all at once.
class PieceTray : public View {
    OBJECT(PieceTray)

    // Those of no card that there is are left out.
    void Take(const BlackboardList& pieces);
    // Of one kind: they don't count yet.
    int CountUnderWay(int pieceId) const;
    // Turns to each card in its turn, and tells of each piece that has landed in its slot there. The tray is active
    // meanwhile.
    Routine Land(Callback<void(int scratcherId)> turnTo, Callback<SceneObject*(int pieceId)> findSlot,
                 Callback<void()> onLanded);

protected:
    void SetUp() override;

private:
    static constexpr float FLIGHT_TIME = 0.5f, NEXT_FLIGHT = 0.1f, PLACE_WIDTH = 104;

    struct Piece {
        Ref<Blackboard> info;
        int id, count, scratcherId;
        Ref<SceneObject> item;
    };
    using Move = std::function<Routine(Piece, size_t place)>;

    static Vector2 GetPlace(size_t place);
    void LayOut();
    // Until a press ends all waits.
    Routine Wait(float seconds);
    Routine OneAfterTheOther(std::vector<Piece> pieces, Move move);
    Routine Slide(Piece piece, size_t place);
    Routine Fly(Piece piece, Ref<SceneObject> slot, Callback<void()> onLanded);

    std::vector<Piece> waiting;
    std::map<int, int> underWay;  // by their ids
    std::vector<Routine> moves;
    bool isHurried = false;
};

}

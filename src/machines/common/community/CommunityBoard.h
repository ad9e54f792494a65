#pragma once

#include "engine/ui/graphic/Label.h"
#include "graph/Blackboard.h"
#include "machines/common/community/RoomProfiles.h"
#include "views/Element.h"

namespace ZaruDovido::Slot {

// The 24 spots that the players of a room fill together, row by row.
struct CommunitySpots {
    static constexpr int ROWS = 3, COLUMNS = 8, COUNT = ROWS * COLUMNS;

    struct Spot {
        std::string userId;  // empty while nobody has taken it
        int64_t credit = 0;  // that he got for it
    };

    CommunitySpots() : spots(COUNT) {}
    // From "collectData", as the room, a spin and a bonus have it. Throws std::out_of_range where it lacks a spot.
    explicit CommunitySpots(const List<Ref<Blackboard>>& rows);

    Spot& At(int column, int row);
    int CountLeft() const;
    int CountMine() const;

    std::vector<Spot> spots;
};

// Shows them with their players, and the frames that roll around them.
class CommunityBoard : public Component {
    OBJECT(CommunityBoard)

    // The ring of frames: the rows upwards on the left, the columns, the rows downwards on the right.
    static constexpr int FRAMES = 2 * CommunitySpots::ROWS + CommunitySpots::COLUMNS;
    static int FrameOfColumn(int column) { return CommunitySpots::ROWS + column; }
    static int FrameOfRow(int row, bool isLeft) {
        return isLeft ? CommunitySpots::ROWS - 1 - row : CommunitySpots::ROWS + CommunitySpots::COLUMNS + row;
    }

    Ref<SceneObject> spotTemplate, frameTemplate, lampTemplate;
    Ref<SceneObject> left, top, right;  // where frames stand
    Ref<Label> caption, detail;
    Ref<SceneObject> rounds;  // the lamps and the total, in place of the detail
    Ref<Label> total;
    Ref<Label> sign;  // what pops up over the spots
    Ref<RoomProfiles> profiles;
    Color free, mine, others;  // of their plates

    void Open(const CommunitySpots& spots, std::string title, std::string note = {});
    // A lamp for each multiplier to come.
    void ShowRounds(const std::vector<std::string>& multipliers);
    void Light(size_t lamp, bool isLit) const { lamps.at(lamp)->Find("Light")->SetActive(isLit); }
    void PopUp(std::string text) const;
    void SetTitle(std::string title) const { caption->SetText(std::move(title)); }
    void Close() { sceneObject->SetActive(false); }
    void ShowSpot(int place, const CommunitySpots::Spot& spot) const;
    // A frame shows its multiplier, and lights the spots that it covers.
    void ShowFrame(int index, std::string multiplier);
    void HideFrame(int index);
    // The spots below its frames cheer.
    void Cheer() const;
    void CheerAt(int place) const;

private:
    void Build();
    void Dress(int place, const CommunitySpots::Spot& spot) const;
    void ShowProfiles(const std::vector<CommunitySpots::Spot>& spots, int firstPlace) const;
    bool IsFrameShown(int index) const;
    bool IsCovered(int place) const;
    void LightSpots() const;

    std::vector<Korvane::Element> spotViews;
    std::vector<Ref<SceneObject>> frames, lamps;
};

}

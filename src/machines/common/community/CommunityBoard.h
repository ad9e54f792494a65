#pragma once

#include <map>

#include "engine/ui/graphic/Label.h"
#include "graph/Blackboard.h"
#include "views/Element.h"
#include "wire/messages/Common.h"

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
    bool HasMine() const;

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

    Ref<SceneObject> spotTemplate, frameTemplate;
    Ref<SceneObject> left, top, right;  // where frames stand
    Ref<Label> caption, detail;
    Color free, mine, others;  // of their plates

    void Open(const CommunitySpots& spots, std::string title, std::string note = {});
    void SetTitle(std::string title) const { caption->SetText(std::move(title)); }
    void SetNote(std::string note) const { detail->SetText(std::move(note)); }
    void Close() { sceneObject->SetActive(false); }
    void ShowSpot(int place, const CommunitySpots::Spot& spot);
    // A frame shows its multiplier, and lights the spots that it covers.
    void ShowFrame(int index, std::string multiplier);
    void HideFrame(int index);
    // The spots below its frames cheer.
    void Cheer() const;
    void CheerAt(int place) const;
    std::string GetNameOf(const std::string& userId) const;

private:
    void Build();
    // Of those who aren't known yet. Until it has come, and where there is none, they have a face that stands for them.
    void AskForProfiles();
    void ShowProfile(int place) const;
    bool IsFrameShown(int index) const;
    bool IsCovered(int place) const;
    void Light() const;

    CommunitySpots shown;
    std::map<std::string, Korvane::ClientModels::UserProfile> profiles;
    std::vector<Korvane::Element> spotViews;
    std::vector<Ref<SceneObject>> frames;
};

}

/*
 * Reads and checks the frame that the server sends, looks up what a fish multiplies by, moves the
 * frame's view, and pays for the symbols inside. The constructor is the one place where the bounds
 * are checked; Covers, GetCells and Move rely on it. Rows count downwards and a frame is named by
 * its lowest row, while the anchors of the view count upwards, so Move has to turn them round.
 */
#include "machines/fishing/FSFFrame.h"

#include "engine/ui/layout/Rectangle.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "slot/tasks/wins/PayTable.h"
#include "slot/tasks/wins/WinCalculator.h"

namespace ZaruDovido::Slot::FSF {  // fishing

using namespace BlackboardUtils;

Frame::Frame(const Ref<Blackboard>& told) {
    // What is missing reads as -1, and the check below refuses it. That holds for the row too: at
    // -1, row + 1 is 0 and any height from 1 up is too much.
    const auto read = [&](std::string_view path) { return told ? FindVariable<int>(told, path).Or(-1) : -1; };
    column = read("position/column");
    row = read("position/row");
    width = read("width");
    height = read("height");
    const SlotData& reels = *ContentCustomData::GetSlotData(0);
    // On 5 reels of 3 rows, column 3 allows a width of up to 2, and row 2 a height of up to 3.
    if (column < 0 || width < 1 || width > reels.column - column || row >= reels.row || height < 1 || height > row + 1)
        throw std::out_of_range("the frame leaves the reels");
}

bool Frame::Covers(Cell cell) const {
    return cell.column >= column && cell.column < column + width && cell.row <= row && cell.row > row - height;
}

std::vector<Cell> Frame::GetCells() const {
    std::vector<Cell> cells;
    for (int x = column; x < column + width; ++x)
        for (int y = row - height + 1; y <= row; ++y) cells.push_back({x, y});
    return cells;
}

int64_t GetMultiplierOf(int symbol) {
    // The two lists belong together by position: the third symbol has the third multiplier.
    const auto symbols = FindValue<List<int>>("./game/symbolMultiplierInfo/symbolList");
    const auto found = std::ranges::find(symbols, symbol);
    return found == symbols.end() ? 0
                                  : FindValue<List<int64_t>>("./game/symbolMultiplierInfo/multiplierList")
                                        .at(static_cast<int>(found - symbols.begin()));
}

void FSFWinFrame::Lay(Vector2 min, Vector2 max) const {
    Rectangle& area = *Ref(Get<Rectangle>());
    // How far the rectangle reaches beyond its anchors is kept, half on each side: 10 becomes
    // offsets of -5 and 5.
    const Vector2 beyond = area.GetSizeDelta();
    area.SetAnchors(min, max);
    area.SetOffsets(beyond * -0.5f, beyond * 0.5f);
}

void FSFWinFrame::LieOver(const FSFWinFrame& other) const {
    const auto above = Ref(sceneObject->GetParent()->Get<Rectangle>())->GetWorldCorners();
    const auto there = Ref(other.Get<Rectangle>())->GetWorldCorners();
    // World position as a share of the parent, which is what anchors need. In a parent from 100 to
    // 300, a corner at 150 lies at 0.25.
    const auto partOf = [&](Vector3 corner) {
        return Vector2{(corner.x - above[0].x) / (above[2].x - above[0].x),
                       (corner.y - above[0].y) / (above[2].y - above[0].y)};
    };
    Lay(partOf(there[0]), partOf(there[2]));
}

Routine FSFWinFrame::Move(Frame to, int64_t times) {
    if (multiplier) multiplier->Show(times > 1 ? MachineText("TIMES", {times}) : "");
    const SlotData& reels = *ContentCustomData::GetSlotData(0);
    const auto partOf = [&](int columns, int rows) {
        return Vector2{1.0f * columns / reels.column, 1.0f * rows / reels.row};
    };
    // On 5 reels of 3 rows, column 1, lowest row 2, width 2 and height 2 give anchors from (0.2,
    // 0) to (0.6, 0.67).
    const Vector2 min = partOf(to.column, reels.row - 1 - to.row), max = min + partOf(to.width, to.height);
    const Ref area = Get<Rectangle>();
    // Taken once before the glide, since Lay changes the anchors with each step.
    const Vector2 minBefore = area->GetAnchorMin(), maxBefore = area->GetAnchorMax();
    co_await Glide(this, 0.4f, [=, this](float part) {
        Lay(minBefore + (min - minBefore) * part, maxBefore + (max - maxBefore) * part);
    });
}

DESCRIBE(FSFWinFrame, Component, FIELDS(animator, multiplier))

namespace {

// Pays for each symbol in the frame, and for all equal ones together.
class CalcFrameWin : public Korvane::Tasks::Actions::Contents::WinCalculator {
    OBJECT(CalcFrameWin)

    Parameter<BlackboardList> payTable;

protected:
    void FindWins() override {
        Korvane::Tasks::Actions::Contents::PayTable pays;
        pays.Read(payTable);
        std::map<int, std::vector<Place>> found;
        for (const Cell cell : Frame(SpinValue<Ref<Blackboard>>("frame")).GetCells()) {
            const Place place = PlaceAt(cell);
            found[place.symbol->symbol].push_back(place);
        }
        for (const auto& [symbol, places] : found) {
            const int count = static_cast<int>(places.size());
            // The pay for a single symbol times their number, as one win: three that pay 20 each
            // give 60 with a wayCount of 3. Symbols without pay add no win.
            if (const int64_t pay = pays.Get(symbol, 1); pay > 0) Add(symbol, places, pay * count, 1).wayCount = count;
        }
    }
};
DESCRIBE(CalcFrameWin, WinCalculator, FIELDS(payTable))

}

}

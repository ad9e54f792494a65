/*
 * Shows a pay line by switching on its pieces, and on each winning cell's reel swaps the piece for
 * a frame.
 */
#include "slot/engine/symbols/lines/BorderLines.h"

namespace RedoDoror {

// Frames from an earlier call stay on until Stop.
void BorderLines::Play(int lineIndex, const List<Cell>& cells) {
    const BorderLine& line = borderLines.at(lineIndex);
    for (const auto& piece : line.lines) piece->SetActive(true);
    for (const Cell cell : cells) {
        // Pieces on reels have even places: column 2 hides piece 4 and shows frame 2.
        line.lines.at(2 * cell.column)->SetActive(false);
        line.winBorders.at(cell.column)->SetActive(true);
    }
}

void BorderLines::Stop() {
    for (const BorderLine& line : borderLines)
        for (const auto& part : {line.lines, line.winBorders})
            for (const auto& object : part) object->SetActive(false);
}

DESCRIBE_RECORD(BorderLines::BorderLine, FIELDS(lines, winBorders))
DESCRIBE(BorderLines, Component, FIELDS(borderLines), OPERATIONS(Stop))

}

#pragma once

#include "engine/object/SceneObject.h"
#include "slot/engine/records/Cell.h"

namespace RedoDoror {

// Pay lines in pieces, with a frame for each winning cell.
class BorderLines : public Component {
    OBJECT(BorderLines)

    struct BorderLine {
        RECORD(BorderLine)

        List<Ref<SceneObject>> lines;       // every other piece, from the first, lies on a reel
        List<Ref<SceneObject>> winBorders;  // one for each reel
    };
    std::vector<BorderLine> borderLines;

    // By its number from 0: the whole line, or with frames in place of the pieces on those cells.
    void Play(int lineIndex, const List<Cell>& cells = {});
    void Stop();
};

}

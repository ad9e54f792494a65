#include "slot/engine/paytable/PayTableLineSegments.h"

#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"

namespace RedoDoror {

namespace {

// Has a segment for each place on the reels, and lights those of the line.
class BasePayTableLineSegments : public Component, public IPayTableLineSegments {
    OBJECT(BasePayTableLineSegments)

    Ref<Label> number;
    List<Ref<Image>> segments;  // all of the first reel, from the top, then those of the next

    void SetPayLine(int lineNumber, const List<int>& payLine, Color color) override {
        number->SetText(std::to_string(lineNumber));
        for (int i = 0; i < static_cast<int>(payLine.size()); ++i) segments.at(GetSegment(payLine, i))->color = color;
    }

protected:
    BasePayTableLineSegments() = default;
    virtual int GetSegment(const List<int>& payLine, int index) const = 0;
};
DESCRIBE(BasePayTableLineSegments, Component, FIELDS(number, segments))

// For lines that name a row on each reel.
class PayTableLineSegments : public BasePayTableLineSegments {
    OBJECT(PayTableLineSegments)

protected:
    int GetSegment(const List<int>& payLine, int index) const override {
        const int rows = static_cast<int>(segments.size() / payLine.size());
        return payLine[index] + index * rows;
    }
};
DESCRIBE(PayTableLineSegments, BasePayTableLineSegments)

// For lines that name cells, which are counted row by row.
class PayTableLineByCellSegments : public BasePayTableLineSegments {
    OBJECT(PayTableLineByCellSegments)

    int column = 5;  // reels
    int row = 3;

protected:
    int GetSegment(const List<int>& payLine, int index) const override {
        const int cell = payLine[index];
        return cell % column * row + cell / column;
    }
};
DESCRIBE(PayTableLineByCellSegments, BasePayTableLineSegments, FIELDS(column, row))

}

}

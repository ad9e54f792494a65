#include "core/graph/OperationUtils.h"
#include "core/variables/VariableAsset.h"
#include "engine/app/Screen.h"

namespace RedoDoror {

// Tells how the screen's aspect, its width to its height, compares to a ratio.
class VariableAspectRatioChecker : public VariableBool {
    OBJECT(VariableAspectRatioChecker)

    CompareMethod checkType = CompareMethod::EqualTo;
    float ratio = 0;

    Value GetObjectValue() const override {
        const Vector2 size = Screen::Current().GetSize();
        return OperationUtils::Compare(size.x / size.y, ratio, checkType);
    }

protected:
    void Store(const Value&) override {}
};

DESCRIBE(VariableAspectRatioChecker, VariableBool, FIELDS(checkType, ratio))

}

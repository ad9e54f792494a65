#pragma once

#include "engine/object/Callback.h"
#include "engine/object/Guard.h"

namespace Korvane {

// That a screen is at something for which the next thing has to wait. It tells of each change, so that the buttons for
// that next thing can be out meanwhile.
class Busy {
public:
    explicit Busy(bool isBusy = false) : count(isBusy) {}

    Callback<void()> onChanged;

    explicit operator bool() const { return count > 0; }
    void Change(int by) {
        count += by;
        Guarded("Busy", onChanged);
    }

    // For as long as it lives, however its routine ends.
    class With {
    public:
        explicit With(Busy& busy) : busy(busy) { busy.Change(1); }
        ~With() { busy.Change(-1); }
        With(const With&) = delete;
        With& operator=(const With&) = delete;

    private:
        Busy& busy;
    };

private:
    int count;
};

}

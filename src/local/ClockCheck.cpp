/*
 * Compares the clock with marks kept in the store: FindBeginning judges it once at the start, and
 * Note moves the marks on with the requests.
 */
#include "local/ClockCheck.h"

#include "local/Feature.h"
#include "local/Store.h"

namespace Korvane::Local {

namespace {

constexpr const char* MARKS = "@clock";
constexpr int64_t LEAP = 2 * DAY;

}

ClockCheck::ClockCheck(Store& store) : store(store) {
    const std::string saved = store.Read(MARKS).value_or("");
    if (saved.empty()) return;
    const Json marks = Json::Parse(saved);
    last = Whole(marks["last"]);
    before = Whole(marks["before"]);
    doubted = Whole(marks["doubted"]);
}

int64_t ClockCheck::FindBeginning(int64_t now) {
    // Here on day 3, then on day 10, and now it is day 4: the leap is undone, last is day 3 again,
    // and the clock is believed.
    const bool wasLeapWrong = before > 0 && now >= before && now < last - DAY;
    if (wasLeapWrong) {
        store.Return();
        last = std::exchange(before, 0);
    }
    if (now >= last || (doubted > 0 && now >= doubted + DAY)) {
        doubted = 0;
        return 0;
    }
    // A clock that falls back even further has to begin its day of waiting anew.
    if (doubted == 0 || now < doubted) doubted = now;
    Save();
    return last;
}

// Once a minute is enough.
void ClockCheck::Note(int64_t now, bool hasPlayed) {
    if (hasPlayed && before > 0) store.LetGo();
    if (now >= last && now < last + MINUTE) return;
    if (last > 0 && now > last + LEAP) {
        before = last;
        store.Remember();
    } else if (before > 0 && now / DAY != last / DAY) {
        before = 0;
        store.LetGo();
    }
    last = now;
    Save();
}

void ClockCheck::Save() const {
    store.Write({{MARKS, Json(Json::Object{{"last", last}, {"before", before}, {"doubted", doubted}}).Write()}});
}

}

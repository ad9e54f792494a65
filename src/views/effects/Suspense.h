#pragma once

namespace Korvane {

// While one lives, the bars keep the balances that they show: they would tell a prize before its wheel does.
class Suspense {
public:
    Suspense();
    Suspense(const Suspense&) = delete;
    ~Suspense();
};

}

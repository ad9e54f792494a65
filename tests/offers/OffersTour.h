#pragma once

#include "tours/Tour.h"

namespace Korvane {

class OffersTour : public Tour {
protected:
    bool Shows(std::string_view path, std::string_view part) const { return Text(path).find(part) != std::string::npos; }
    // The digits of a text, whatever stands between them.
    int64_t NumberAt(std::string_view path) const {
        std::string digits = Text(path);
        std::erase_if(digits, [](char letter) { return letter < '0' || letter > '9'; });
        return std::stoll(digits);
    }
    // Until the server has had a spin that cost nothing. Returns its bet.
    int64_t WaitForBoughtSpin() {
        const auto before = Me();
        WaitUntil("the bonus", [&] { return Me().totalSpinCount > before.totalSpinCount; });
        EXPECT_EQ(Me().totalBetCredit, before.totalBetCredit);
        return Get("./totalBetCredit");
    }
};

}

#pragma once

#include <regex>

#include "shop/ShopTour.h"

namespace Korvane {

struct OffersTour : ShopTour {
    bool Shows(std::string_view path, std::string_view part) const {
        return Text(path).find(part) != std::string::npos;
    }
    // The digits of a text, without its tags and whatever else stands between them.
    int64_t NumberAt(std::string_view path) const {
        return std::stoll(std::regex_replace(Text(path), std::regex("<[^>]*>|[^0-9]"), ""));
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

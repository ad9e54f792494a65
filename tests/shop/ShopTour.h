#pragma once

#include <fmt/core.h>

#include "local/features/shop/Bucks.h"
#include "tours/Tour.h"

namespace Korvane {

struct ShopTour : Tour {
    // The shop's thanks for a first purchase would come between the others.
    ShopTour() {
        Prepare([](Local::Call& call) { call.player.Number("badBeat/thanked") = 1; });
    }

    int64_t Bucks() {
        int64_t bucks = 0;
        Prepare([&](Local::Call& call) { bucks = Local::Bucks(call); });
        return bucks;
    }
    void RunEvent(std::string_view type, std::string_view constraints = "") {
        Amend(
            "tour",
            fmt::format(R"({{"events": [{{"hours": 24, "info": {{"id": {}, "type": "{}", "constraints": {{{}}}}}}}]}})",
                        900 + ++events, type, constraints));
    }
    // Agrees to the price too.
    void Buy(std::string_view path) {
        Tap(path);
        WaitForText("with your bucks?");
        Tap("Button Yes");
    }
    void OpenShop() {
        Tap("Navigation Buy Button");
        WaitFor("Shop Item 1");
    }
    // Whether the client shows what the server has.
    void ExpectBalances() {
        WaitUntilGone("Checkout");
        EXPECT_EQ(Get("/me/credit"), Me().credit);
        EXPECT_EQ(Get("/me/gem"), Me().gem);
        EXPECT_EQ(Get("/me/accRp"), Me().accRp);
    }

    int events = 0;
};

}

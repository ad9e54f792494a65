/*
 * Takes a rating from one to five stars and thanks the player for it. A press on a star writes
 * "rating" and enables the submit button, which sends "OnSubmit". Thank finishes the popup with a
 * message, the store where it applies, and the closing.
 */
#include "analytics/AEUtils.h"
#include "core/text/StringTableUtils.h"
#include "device/NativeHelper.h"
#include "views/PopupView.h"

namespace Korvane {

// Asks how many stars the game deserves. Its graph tells the server. Who gives all may say so in the store too.
class RateUsPopup : public PopupView {
    OBJECT(RateUsPopup)

    Routine Thank() {
        const auto coins = Read<int64_t>("earnCredit", 0);
        if (coins > 0)
            AEUtils::SendAE("client_rate_us_collect", {{"earn_coin", coins}, {"rating", Read<int>("rating")}});
        co_await ShowMessage(
            StringTableUtils::GetGlobalText(coins > 0 ? "POPUP_RATE_US_PAID" : "POPUP_RATE_US_THANKS", {coins}));
        // Comes after the message, so the player has read the thanks before the store opens.
        if (const auto store = Read<std::string>("/appReviewUrl", ""); !store.empty() && Read<int>("rating") == STARS)
            NativeHelper::OpenUrl(store);
        Close();
    }

protected:
    void SetUp() override {
        for (int rating = 1; rating <= STARS; ++rating)
            OnClick(fmt::format("Star {}", rating), [this, rating] {
                // A press on star 3 lights 1 to 3 and darkens 4 and 5, so a rating can also be
                // lowered.
                for (int star = 1; star <= STARS; ++star) SetActive(fmt::format("Star {}/Lit", star), star <= rating);
                Write("rating", rating);
                Find("Button Submit").SetBool(true);
            });
        Find("Button Submit").SetBool(false);
        OnClick("Button Submit", [this] {
            // Keeps a second press from submitting the rating twice.
            Find("Button Submit").SetBool(false);
            Root().Send({"OnSubmit"});
        });
    }

private:
    static constexpr int STARS = 5;
};
DESCRIBE(RateUsPopup, PopupView, OPERATIONS(Thank))

}

#pragma once

#include "app/ads/AdsUtils.h"
#include "views/View.h"
#include "views/timers/Countdown.h"

namespace Korvane {

// The finders and boosters that the player has, and the ways to more: the shops, his club, and free ones now and
// then. It stands beside the view of the map.
class FinderSupplies : public View {
    OBJECT(FinderSupplies)

    // Whether he has so many finders. Who hasn't may buy some first.
    Task<bool> HasFinders(int needed);
    Routine ExplainBoosters();
    // A new one, from a place on the screen to the others.
    Routine FlyFinder(Vector2 from);

protected:
    void SetUp() override;

private:
    struct Supply;
    static const Supply FINDERS, BOOSTERS;
    struct Pause;
    static const Pause REQUEST, BONUS;

    void Show();
    void ShowPause(const Pause& pause, Countdown& until, bool isUseful);
    static bool IsForSale(const Supply& supply);
    Routine OpenShop(const Supply* supply);
    Routine AskClub();
    Task<const char*> PostRequest();
    AdsUtils::Offer GetAd() const;
    Routine TakeFreeFinders();

    Countdown untilRequest, untilFree;
};

}

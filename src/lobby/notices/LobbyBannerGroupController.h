#pragma once

#include "blackboard/BlackboardTree.h"
#include "views/View.h"

namespace RedoDoror {
class PageScrollRect;
}

namespace Korvane {

// The banners of a column of the slot list, a page each, with dots that tell which one shows.
class LobbyBannerGroupController : public View {
    OBJECT(LobbyBannerGroupController)

    Ref<PageScrollRect> pageController;
    int dotCountLimit = 8;
    bool isPreview = false;  // for who designs banners: they can't be pressed and don't end

    // Adds to those that it has.
    void UpdateBannerInfo(const BlackboardList& notices);
    void OnTogglePageChanged(int page);

private:
    int bannerCount = 0;
};

}

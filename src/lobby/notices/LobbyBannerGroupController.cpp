/*
 * Makes a page for each notice and keeps the dots in step with the pages. UpdateBannerInfo creates
 * the banners and counts them over all its calls, and OnTogglePageChanged moves the lit dot. Each
 * banner writes its notice to its own blackboard, from where the click and the report of it take
 * their values.
 */
#include "lobby/notices/LobbyBannerGroupController.h"

#include "analytics/BiEventUtils.h"
#include "app/objects/MetaObjectUtils.h"
#include "lobby/notices/NoticeView.h"
#include "ui/scroll/PageScrollRect.h"

namespace Korvane {

// One page of them.
class LobbyBannerItem : public NoticeView {
    OBJECT(LobbyBannerItem)

    void Show(Blackboard* notice) {
        InitProperty();
        // A preview gets -1 and a notice without a time gets 0, so the two can be told apart.
        const int64_t end = isPreview ? -1 : BlackboardUtils::FindVariable<int64_t>(notice, "clientTimestamp").Or(0);
        Write("bannerInfo", notice);
        Write("interactable", !isPreview);
        Write("endTimestamp", end);
        Write("_fromType", "slot_list_banner");
        // Reads through the "bannerInfo" that was written above, so it has to come after it.
        Write("_slbID", Read<std::string>("bannerInfo/id"));
        SetClickable(notice, Root());
        SceneObject* const anchor = Find("Components Anchor").GetObject();
        SetComponents(notice, {.type = IAMUtils::ComponentViewerType::SLB,
                               .componentAnchor = anchor,
                               .loadingArea = anchor,
                               .endTimestamp = end,
                               .onLoaded = Act<>([this] { Write("isLoaded", true); })});
    }

protected:
    // The report goes out first, before the action can lead away from the lobby.
    void DoAction() override {
        std::string contextId;
        BiEventUtils::SendBiClientSLB(&Board(), "bannerInfo", Read<int64_t>("endTimestamp"), contextId);
        NoticeView::DoAction();
    }
};
DESCRIBE(LobbyBannerItem, NoticeView)

void LobbyBannerGroupController::UpdateBannerInfo(const BlackboardList& notices) {
    const Element contents = Find("Contents"), dots = Find("Dots");
    for (Blackboard* const notice : notices) {
        auto* const banner = MetaObjectUtils::MakeScene<LobbyBannerItem>("Banner Item Scene", contents.GetObject());
        if (!banner) continue;
        // Must be set before Show, which reads it for the end, the clicks and the components.
        banner->isPreview = isPreview;
        banner->Show(notice);
        // Counts the banner even if it gets no dot. With a limit of 8, the banners 0 to 7 get one
        // each and the ninth only adds a page.
        if (bannerCount++ < dotCountLimit) MetaObjectUtils::MakePrefab("Banner Toggle", dots.GetObject());
    }
    dots.SetInt(0);
    dots.SetActive(bannerCount > 1);
    if (pageController) pageController->SetEnabled(bannerCount > 1);
}

void LobbyBannerGroupController::OnTogglePageChanged(int page) {
    // The pages beyond the limit share the last dot: with a limit of 8, page 7 and page 10 both
    // light dot 7.
    Find("Dots").SetInt(std::min(page, dotCountLimit - 1));
}

DESCRIBE(LobbyBannerGroupController, View, FIELDS(pageController, dotCountLimit, isPreview),
         OPERATIONS(UpdateBannerInfo, OnTogglePageChanged))

}

/*
 * Fills the screen of the VIP tiers and gives the deal button its state. MakeVipBenefitDots comes
 * first, since it works out which tier each page stands for; UpdateVipBenefitPage then needs that
 * list and the page index to show a page.
 */
#include "core/text/TextsFrom.h"
#include "shop/vip/VipPages.h"
#include "state/shop/VipDeal.h"
#include "tasks/ViewTask.h"

// The screen of the tiers: how far the player is, and page by page what two neighbouring tiers bring.
namespace Korvane::MetaTasks {

namespace {

Element VipPagesOf(const TaskCall& task) { return RootOf(task).Find("VIP Rewards Pages/Anchor"); }

}

ACTION(MakeVipBenefitDots, "Make Vip Benefit Dots", int meTier, Out<int> saveAsCurrentPageIndex,
       Out<int> saveAsMaxPageCount, Out<List<int>> saveAsPageTierList, Text dotAssetName = "VIP Rewards Dots") {
    // A filled list means that the dots have been made. A second call changes nothing, even with
    // another meTier.
    if (!saveAsPageTierList.Get().empty()) return;
    const List<int> pages = saveAsPageTierList = GetBenefitPages(meTier);
    MakeBenefitDots(VipPagesOf(self), pages, dotAssetName);
    // The screen starts on the page of the player's own tier.
    saveAsCurrentPageIndex = pages.IndexOf(meTier);
    saveAsMaxPageCount = static_cast<int>(pages.size());
};

ACTION(UpdateVipBenefitPage, "Update Vip Benefit Page", int meTier, Out<int> targetPageIndex, List<int> pageTierList,
       Out<List<ObjectRef>> pageBenefitCellList, StringTableType tableType) {
    // tableType is not handed to ShowBenefitPage; this object makes it apply while it lives, so it
    // has to remain a named local until the call is done.
    const StringTableUtils::TextsFrom texts(tableType);
    List<ObjectRef> rows = pageBenefitCellList.Get();
    // The page index is written back because the helper returns the one it has shown. The rows are
    // passed along and stored again for the next call.
    targetPageIndex = ShowBenefitPage(VipPagesOf(self), meTier, targetPageIndex.Get(), pageTierList, rows);
    pageBenefitCellList = rows;
};

ACTION(UpdateVipTierPage, "Update Vip Tier Page", int meTier, StringTableType tableType) {
    const StringTableUtils::TextsFrom texts(tableType);
    ShowTierProgress(VipPagesOf(self), meTier);
};

ACTION(GetVipDealButtonBB, "Get Vip Deal Button BB", Out<int64_t> saveAsEndTimestamp,
       Out<int64_t> saveAsWarningTimestamp, Out<bool> saveAsIsLock, Out<bool> saveAsisAvailable,
       Out<int> saveAsVipDealInfoID) {
    const VipDealV2::RunningDeal deal = VipDealV2::GetRunningDeal();
    saveAsisAvailable = deal.info != nullptr;
    // Without a running deal the button counts as locked as well as unavailable.
    saveAsIsLock = !deal.info || deal.IsLocked();
    saveAsEndTimestamp = deal.GetEnd();
    saveAsWarningTimestamp = deal.GetWarning();
    saveAsVipDealInfoID = ReadValue<int>(deal.info, "vipDealInfoId");
};
}

/*
 * Shows the player's tier progress and, page by page, what neighbouring tiers bring.
 * MakeVipBenefitDots has to run first: it makes the dots, the list of pages and the starting index
 * that UpdateVipBenefitPage works from. That task turns a page index into one or two
 * BenefitColumns and writes them into rows, which it makes on its first run and keeps in its
 * output list. UpdateVipTierPage and GetVipDealButtonBB do not need the pages.
 */
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "state/shop/VipDeal.h"
#include "tasks/ViewTask.h"

// The screen of the tiers: how far the player is, and page by page what two neighbouring tiers bring.
namespace Korvane::MetaTasks {

namespace {

// MAX_BENEFIT_COUNT has to cover the longest column, 7 fixed benefits and 2 deals.
// PAY_DEAL_BENEFIT is the index of the second deal, in the last row.
constexpr int MAX_BENEFIT_COUNT = 9, PAY_DEAL_BENEFIT = 8, NO_TIER = -1;

Element VipPagesOf(const TaskCall& task) { return RootOf(task).Find("VIP Rewards Pages/Anchor"); }

void ShowTierGroup(const Element& element, int tier) {
    element.SetValue("tierGroup", TierUtils::GetTierGroup(tier));
    element.SetInt(TierUtils::GetTierGroup(tier));
}

// One side of a page, for a tier that the player may not have yet.
struct BenefitColumn {
    BenefitColumn(int tier, int meTier) : tier(tier), isAhead(meTier < tier) {
        // An absent tier gets no values, so Has is false for its rows and ShowBenefit hides this
        // half.
        if (tier == NO_TIER) return;
        const Text colour = isAhead ? GetGlobalText("VIP_BENEFITS_CELL_COLOR_NEXT_TIER") : "";
        const Text times = GetGlobalText("VIP_BENEFITS_CELL_MULTIPLIER", {colour, TierUtils::GetTierMultiplier(tier)});
        // The position of a text is also its row and the number in its title key, from
        // VIP_BENEFITS_CELL_0 on, so a new order here needs the same order in the keys.
        values = {times,
                  times,
                  GetGlobalText("VIP_BENEFITS_CELL_ADD_COIN", {colour, TierUtils::GetTimeBonusCoins(tier)}),
                  GetGlobalText("VIP_BENEFITS_CELL_FIXED_COIN", {colour, TierUtils::GetVipCoins(tier)}),
                  times,
                  times,
                  times};
        const bool hasTwoDeals = VipDealV2::Utils::IsEnabled();
        // Deals come last, so a tier below the minimum just has a shorter column: 7 texts without
        // a deal, 8 with one, 9 with two.
        if (tier >=
            (hasTwoDeals ? VipDealV2::Utils::GetMinTier() : StateValue<int>{"/values/tier/VIP_DEAL_MIN_TIER"}()))
            values.insert(values.end(), hasTwoDeals ? 2 : 1, GetGlobalText("VIP_BENEFITS_CELL_OPEN", {colour}));
    }

    bool Has(int benefit) const { return benefit < std::ssize(values); }

    void ShowName(const Element& name) const {
        ShowTierGroup(name, tier);
        name.Find("Current Tier Text").SetGlobalText("VIP_BENEFITS_MY_TIER_TEXT", tier);
        name.Find("Cover").SetActive(isAhead);
    }

    void ShowBenefit(const Element& half, int benefit) const {
        half.SetActive(Has(benefit));
        if (!Has(benefit)) return;
        const Text colour = isAhead ? GetGlobalText("VIP_BENEFITS_CELL_COLOR_PREV_TIER") : "";
        const double most =
            NumberUtils::GetMultiplierFromNumerator(VipDealV2::Defines::DEFAULT_PAY_DEAL_MAX_MULTIPLIER_NUMERATOR);
        const Text titleKey = fmt::format("VIP_BENEFITS_CELL_{}", benefit);
        if (benefit == PAY_DEAL_BENEFIT) half.Find("Text Status").SetGlobalText(titleKey, colour, most);
        else half.Find("Text Status").SetGlobalText(titleKey, colour);
        half.Find("Text Benefits").SetText(values[benefit]);
        half.Find("Cover").SetActive(isAhead);
    }

    int tier;
    bool isAhead;
    std::vector<Text> values;
};

List<ObjectRef> MakeBenefitRows(const Element& contents) {
    auto rows = List<ObjectRef>::Empty();
    for (int i = 0; i < MAX_BENEFIT_COUNT; ++i) {
        rows.push_back(MetaObjectUtils::MakePrefab(MetaStringDefine::LOBBY_BUNDLE_NAME(), "VIP Rewards Tier Chart Cell",
                                                   contents.GetObject(), {}, fmt::format("Benefit {}", i)));
        for (const char* const half : {"Current Tier", "Next Tier"}) {
            Element::Of(rows[i]).Find(half).Find("Base Color 01").SetActive(i % 2 == 0);
            Element::Of(rows[i]).Find(half).Find("Base Color 02").SetActive(i % 2 == 1);
        }
    }
    return rows;
}

}

// A page is known by its first tier. One always begins with the player's, so tier 0 may stand alone.
ACTION(MakeVipBenefitDots, "Make Vip Benefit Dots", int meTier, Out<int> saveAsCurrentPageIndex,
       Out<int> saveAsMaxPageCount, Out<List<int>> saveAsPageTierList, Text dotAssetName = "VIP Rewards Dots") {
    // A filled list means that the dots exist already, and making them again would double them.
    // The saved index and count stay as they are too.
    if (!saveAsPageTierList.Get().empty()) return;
    List<int> pages{0};
    // Starts at 1 for an odd tier and at 2 for an even one, so that steps of 2 meet meTier. Tier 5
    // gives the pages 0, 1, 3, 5 and on, tier 4 gives 0, 2, 4 and on.
    for (int tier = 2 - meTier % 2; tier <= TierUtils::GetMaxTier(); tier += 2) pages.push_back(tier);
    for (const int tier : pages)
        MetaObjectUtils::MakePrefab(MetaStringDefine::LOBBY_BUNDLE_NAME(), dotAssetName,
                                    VipPagesOf(self).Find("Dots Area").GetObject(), {}, fmt::format("Dot {}", tier));
    saveAsPageTierList = pages;
    saveAsCurrentPageIndex = pages.IndexOf(meTier);
    saveAsMaxPageCount = static_cast<int>(pages.size());
};

ACTION(UpdateVipBenefitPage, "Update Vip Benefit Page", int meTier, Out<int> targetPageIndex, List<int> pageTierList,
       Out<List<ObjectRef>> pageBenefitCellList) {
    const Element pages = VipPagesOf(self);
    if (pageBenefitCellList.Get().empty()) pageBenefitCellList = MakeBenefitRows(pages.Find("Scroll/Contents"));
    const int last = static_cast<int>(pageTierList.size()) - 1;
    // The index is clamped and written back, so a graph may step past either end: with 4 pages, 4
    // becomes 3 and -1 becomes 0. The list must not be empty, since an entry is read next.
    const int page = targetPageIndex = std::max(std::min(targetPageIndex.Get(), last), 0);
    const int tier = pageTierList.at(page);
    // A tier is alone if the next page begins right after it, as 0 is before 1. Past the last page
    // the default, one above the highest tier, says the same of the highest tier.
    const bool standsAlone = ItemAt(pageTierList, page + 1, TierUtils::GetMaxTier() + 1) == tier + 1;
    const BenefitColumn current(tier, meTier), next(standsAlone ? NO_TIER : tier + 1, meTier);

    current.ShowName(pages.Find("Current Tier Text Area/Current Tier Text"));
    pages.Find("Next Tier Text Area").SetActive(!standsAlone);
    if (!standsAlone) next.ShowName(pages.Find("Next Tier Text Area/Next Tier Text"));
    pages.Find("Arrow Left").SetBool(page > 0);
    pages.Find("Arrow Right").SetBool(page < last);
    for (int benefit = 0; const ObjectRef& object : pageBenefitCellList.Get()) {
        const Element row = Element::Of(object);
        row.SetActive(current.Has(benefit) || next.Has(benefit));
        // If the minimum tier for deals is the next tier, only the right half has them, and the
        // placeholder fills the left.
        row.Find("Empty").SetActive(!current.Has(benefit));
        current.ShowBenefit(row.Find("Current Tier"), benefit);
        // The count moves on here, so this must stay the last use of benefit in the loop.
        next.ShowBenefit(row.Find("Next Tier"), benefit++);
    }
    for (int index = 0; const Element& dot : pages.Find("Dots Area").GetChildren())
        dot.SetColor({1, 1, 1, index++ == page ? 1 : 0.3f});
};

ACTION(UpdateVipTierPage, "Update Vip Tier Page", int meTier) {
    const Element pages = VipPagesOf(self), progress = pages.Find("Progress Bar Area/Anchor");
    const bool hasNext = !TierUtils::IsMaxTier(meTier);
    ShowTierGroup(pages.Find("Current Tier Area/Icon Current Tier"), meTier);
    pages.Find("Current Tier Area/Text").SetGlobalText("TEXT_TIER_STYLE", meTier);
    pages.Find("Next Tier Area").SetActive(hasNext);
    progress.Find("Text Next").SetActive(hasNext);

    const int64_t points = StateValue<int64_t>{"/me/accRp"}();
    if (!hasNext) {
        progress.Find("Progress Bar").SetFloat(1);
        return progress.Find("Text").SetGlobalText("VIP_REWARDS_PROGRESS_TEXT_MAX", points);
    }
    const int64_t need = TierUtils::GetTotalRP(meTier + 1);
    ShowTierGroup(pages.Find("Next Tier Area/Icon Next Tier"), meTier + 1);
    pages.Find("Next Tier Area/Text").SetGlobalText("TEXT_TIER_STYLE", meTier + 1);
    // The bar measures points from zero, not from the start of the current tier: 300 points with
    // 1200 needed fill a quarter. The lower limit of 1 avoids a division by zero.
    progress.Find("Progress Bar")
        .SetFloat(Clamp01(static_cast<float>(points) / static_cast<float>(std::max<int64_t>(need, 1))));
    progress.Find("Text").SetGlobalText("VIP_REWARDS_PROGRESS_TEXT", points, need);
};

ACTION(GetVipDealButtonBB, "Get Vip Deal Button BB", Out<int64_t> saveAsEndTimestamp,
       Out<int64_t> saveAsWarningTimestamp, Out<bool> saveAsIsLock, Out<bool> saveAsisAvailable,
       Out<int> saveAsVipDealInfoID) {
    const VipDealV2::RunningDeal deal = VipDealV2::GetRunningDeal();
    saveAsisAvailable = deal.info != nullptr;
    // Without a deal the button counts as locked as well as unavailable, and IsLocked is not
    // asked.
    saveAsIsLock = !deal.info || deal.IsLocked();
    saveAsEndTimestamp = deal.GetEnd();
    saveAsWarningTimestamp = deal.GetWarning();
    saveAsVipDealInfoID = ReadValue<int>(deal.info, "vipDealInfoId");
};

}

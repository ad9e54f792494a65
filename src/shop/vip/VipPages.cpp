/*
 * Fills the pages that set the benefits of two neighbouring VIP tiers side by side, and the bar
 * that shows the way to the next tier. GetBenefitPages gives the tier on the left of each page;
 * MakeBenefitDots and ShowBenefitPage need that same list, since a dot's place is compared with
 * the page's index. ShowBenefitPage makes the rows at its first call and afterwards refills them
 * from two BenefitColumns. ShowTierProgress stands apart and needs just the player's tier.
 */
#include "shop/vip/VipPages.h"

#include "app/objects/MetaObjectUtils.h"
#include "app/objects/MetaStringDefine.h"
#include "core/text/StringTableUtils.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "state/shop/VipDeal.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using StringTableUtils::GetGlobalText;

namespace {

// Nine rows are the seven that each tier has and up to two for the deals. Rows count from 0, so
// the paid deal is the last.
constexpr int MAX_BENEFIT_COUNT = 9, PAY_DEAL_BENEFIT = 8, NO_TIER = -1;

void ShowTier(const Element& element, int tier) {
    element.SetValue("tierGroup", TierUtils::GetTierGroup(tier));
    element.SetInt(tier);
}

// One side of a page, for a tier that the player may not have yet.
struct BenefitColumn {
    BenefitColumn(int tier, int meTier) : tier(tier), isAhead(meTier < tier) {
        // The values stay empty, so that Has is false for each row and this side of the page is
        // hidden.
        if (tier == NO_TIER) return;
        const std::string colour = isAhead ? GetGlobalText("VIP_BENEFITS_CELL_COLOR_NEXT_TIER") : "";
        const std::string times =
            GetGlobalText("VIP_BENEFITS_CELL_MULTIPLIER", {colour, TierUtils::GetTierMultiplier(tier)});
        // A value's place here is its row and also the number in its title's key, so a new order
        // needs the VIP_BENEFITS_CELL texts moved along with it.
        values = {times,
                  times,
                  GetGlobalText("VIP_BENEFITS_CELL_ADD_COIN",
                                {colour, TierUtils::GetTimeBonusCoins(tier, BlackboardQueryUtils::GetMyLevel())}),
                  GetGlobalText("VIP_BENEFITS_CELL_FIXED_COIN", {colour, TierUtils::GetVipCoins(tier)}),
                  times,
                  times,
                  times};
        const bool hasTwoDeals = VipDealV2::Utils::IsEnabled();
        // From the lowest deal tier up, two deals add rows 7 and 8, and a single one adds row 7.
        // With a minimum of 5, tier 4 keeps seven values and tier 5 has eight or nine.
        if (tier >=
            (hasTwoDeals ? VipDealV2::Utils::GetMinTier() : StateValue<int>{"/values/tier/VIP_DEAL_MIN_TIER"}()))
            values.insert(values.end(), hasTwoDeals ? 2 : 1, GetGlobalText("VIP_BENEFITS_CELL_OPEN", {colour}));
    }

    bool Has(int benefit) const { return benefit < std::ssize(values); }

    void ShowName(const Element& name) const {
        ShowTier(name, tier);
        name.Find("Current Tier Text").SetGlobalText("VIP_BENEFITS_MY_TIER_TEXT", tier);
        name.Find("Cover").SetActive(isAhead);
    }

    void ShowBenefit(const Element& half, int benefit) const {
        half.SetActive(Has(benefit));
        if (!Has(benefit)) return;
        const std::string colour = isAhead ? GetGlobalText("VIP_BENEFITS_CELL_COLOR_PREV_TIER") : "";
        const double most =
            NumberUtils::GetMultiplierFromNumerator(VipDealV2::Defines::DEFAULT_PAY_DEAL_MAX_MULTIPLIER_NUMERATOR);
        const std::string titleKey = fmt::format("VIP_BENEFITS_CELL_{}", benefit);
        // Just the paid deal's title takes the highest multiplier as a second value.
        if (benefit == PAY_DEAL_BENEFIT) half.Find("Text Status").SetGlobalText(titleKey, colour, most);
        else half.Find("Text Status").SetGlobalText(titleKey, colour);
        half.Find("Text Benefits").SetText(values[benefit]);
        half.Find("Cover").SetActive(isAhead);
    }

    int tier;
    bool isAhead;
    std::vector<std::string> values;
};

List<Ref<SceneObject>> MakeBenefitRows(const Element& contents) {
    auto rows = List<Ref<SceneObject>>::Empty();
    for (int i = 0; i < MAX_BENEFIT_COUNT; ++i) {
        rows.push_back(MetaObjectUtils::MakePrefab(MetaStringDefine::LOBBY_BUNDLE_NAME(), "VIP Rewards Tier Chart Cell",
                                                   contents.GetObject(), {}, fmt::format("Benefit {}", i)));
        // The stripes depend on the row alone, so they are set once here and not at each change of
        // page.
        for (const char* const half : {"Current Tier", "Next Tier"}) {
            Element::Of(rows[i]).Find(half).Find("Base Color 01").SetActive(i % 2 == 0);
            Element::Of(rows[i]).Find(half).Find("Base Color 02").SetActive(i % 2 == 1);
        }
    }
    return rows;
}

}

// After page 0 the tiers go up in twos from 1 or 2, whichever is odd or even like the player's, so
// that his own stands on the left of its page. Tier 4 gives 0, 2, 4, 6 and so on; tier 3 gives 0,
// 1, 3, 5.
List<int> GetBenefitPages(int meTier) {
    List<int> pages{0};
    for (int tier = 2 - meTier % 2; tier <= TierUtils::GetMaxTier(); tier += 2) pages.push_back(tier);
    return pages;
}

// Nothing here clears the area, so a second call would add its dots to the first ones and upset
// the match with the pages.
void MakeBenefitDots(const Element& pages, const List<int>& tiers, const std::string& dotAssetName) {
    for (const int tier : tiers)
        MetaObjectUtils::MakePrefab(MetaStringDefine::LOBBY_BUNDLE_NAME(), dotAssetName,
                                    pages.Find("Dots Area").GetObject(), {}, fmt::format("Dot {}", tier));
}

int ShowBenefitPage(const Element& pages, int meTier, int index, const List<int>& tiers, List<Ref<SceneObject>>& rows) {
    if (rows.empty()) rows = MakeBenefitRows(pages.Find("Scroll/Contents"));
    const int last = static_cast<int>(tiers.size()) - 1;
    // An index outside the list is drawn to its nearest end, and the page really shown is returned
    // for the caller to keep. The list must not be empty: the page would still be 0, which then
    // has no tier.
    const int page = std::max(std::min(index, last), 0);
    const int tier = tiers.at(page);
    // A tier stands alone when the next page starts with the tier after it, as page 0 does before
    // page 1, or when it is the highest: with a maximum of 8, a last page of 8 is compared with 9.
    const bool standsAlone = ItemAt(tiers, page + 1, TierUtils::GetMaxTier() + 1) == tier + 1;
    const BenefitColumn current(tier, meTier), next(standsAlone ? NO_TIER : tier + 1, meTier);

    current.ShowName(pages.Find("Current Tier Text Area/Current Tier Text"));
    pages.Find("Next Tier Text Area").SetActive(!standsAlone);
    if (!standsAlone) next.ShowName(pages.Find("Next Tier Text Area/Next Tier Text"));
    pages.Find("Arrow Left").SetBool(page > 0);
    pages.Find("Arrow Right").SetBool(page < last);
    for (int benefit = 0; const Ref<SceneObject>& object : rows) {
        const Element row = Element::Of(object);
        // One side is enough for a row to show. If the deals open at tier 5, the page of 4 and 5
        // shows their rows with the left half empty.
        row.SetActive(current.Has(benefit) || next.Has(benefit));
        row.Find("Empty").SetActive(!current.Has(benefit));
        current.ShowBenefit(row.Find("Current Tier"), benefit);
        // The row number moves on in this last call, so whatever needs the present one has to come
        // before it.
        next.ShowBenefit(row.Find("Next Tier"), benefit++);
    }
    for (int place = 0; const Element& dot : pages.Find("Dots Area").GetChildren())
        dot.SetColor({1, 1, 1, place++ == page ? 1 : 0.3f});
    return page;
}

void ShowTierProgress(const Element& pages, int meTier) {
    const Element progress = pages.Find("Progress Bar Area/Anchor");
    const bool hasNext = !TierUtils::IsMaxTier(meTier);
    ShowTier(pages.Find("Current Tier Area/Icon Current Tier"), meTier);
    pages.Find("Current Tier Area/Text").SetGlobalText("TEXT_TIER_STYLE", meTier);
    pages.Find("Next Tier Area").SetActive(hasNext);
    progress.Find("Text Next").SetActive(hasNext);

    const int64_t points = StateValue<int64_t>{"/me/accRp"}();
    // The highest tier has no next one whose points could be looked up, so the bar is simply full.
    if (!hasNext) {
        progress.Find("Progress Bar").SetFloat(1);
        return progress.Find("Text").SetGlobalText("VIP_REWARDS_PROGRESS_TEXT_MAX", points);
    }
    const int64_t need = TierUtils::GetTotalRP(meTier + 1);
    ShowTier(pages.Find("Next Tier Area/Icon Next Tier"), meTier + 1);
    pages.Find("Next Tier Area/Text").SetGlobalText("TEXT_TIER_STYLE", meTier + 1);
    // The bar counts from zero points, not from the start of the present tier: 1500 of 2000 fills
    // 0.75. The lower bound of 1 avoids a division by zero, and the casts keep the quotient from
    // being cut to a whole number.
    progress.Find("Progress Bar")
        .SetFloat(Clamp01(static_cast<float>(points) / static_cast<float>(std::max<int64_t>(need, 1))));
    progress.Find("Text").SetGlobalText("VIP_REWARDS_PROGRESS_TEXT", points, need);
}

}

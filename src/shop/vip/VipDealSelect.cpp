#include "shop/vip/VipDealSelect.h"

#include "core/text/StringTableUtils.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "state/rules/NumberUtils.h"
#include "state/shop/VipDeal.h"
#include "views/effects/LabelledWheel.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Common.h"

namespace Korvane {

namespace {

int64_t GetDealNumerator(Blackboard* deal) {
    return BlackboardQueryUtils::ReadValue<int64_t>(deal, "multiplierNumerator");
}

void ShowCoinGrade(const Element& cell, int64_t total) {
    for (int grade = 0; const Element& heap : cell.Find("Coin").GetChildren())
        heap.SetActive(grade++ == VipDealV2::Utils::GetCoinGrade(total));
}

void ShowDealMultiplier(const Element& cell, Blackboard* deal, bool isMax, std::string_view key) {
    cell.Find("Multiplier").SetActive(true);
    cell.Find("Multiplier/Max").SetActive(isMax);
    cell.Find("Multiplier/Text").SetGlobalText(key, NumberUtils::GetMultiplierFromNumerator(GetDealNumerator(deal)));
}

}

void ShowVipDealCoins(const Element& cell, Blackboard* deal, bool isPayDeal) {
    const auto [base, total] = VipDealV2::Utils::GetCoins(deal, isPayDeal);
    cell.Find("Base Credit Text").SetGlobalText("VIP_DEAL_SHOP_ITEM_BASE_COIN", base);
    cell.Find("Total Credit Text").SetGlobalText("VIP_DEAL_SHOP_ITEM_TOTAL_COIN", total);
    ShowDealMultiplier(cell, deal, VipDealV2::Utils::IsMax(deal, isPayDeal), "VIP_DEAL_SHOP_ITEM_MULTIPLIER");
    ShowCoinGrade(cell, total);
}

Routine VipDealV2SelectItemControllerBase::OpenCardCoroutine(Ref<Blackboard> deal) {
    dealInfo = deal;
    SetText("Front/Text", GetSelectCellText(deal));
    ShowCoinGrade(Find("Front"), GetDealTotalCredit(deal));
    GetAnimator()->SetTrigger("Open");
    co_await Seconds(0.15f);  // it stands on its edge
    SetActive("Back", false);
    SetActive("Front", true);
    co_await Seconds(0.6f);
}

Routine VipDealV2SelectItemControllerBase::SetMultiplierCoroutine(bool isMax) {
    ShowDealMultiplier(Find("Front"), dealInfo, isMax, "VIP_DEAL_WHEEL_MULTIPLIER_TEXT");
    GSManager::Play(VipDealV2::Defines::SOUND_MULTIPLIER_DECIED);
    co_await Seconds(0.5f);
}

DESCRIBE(VipDealV2SelectItemControllerBase, View)

void VipDealV2SelectMainControllerBase::SetUp() {
    SendEnterAE();
    dealCount = std::min<int>(DEAL_COUNT, std::ssize(VipDealV2::Utils::GetDealList(IsPayDeal())));
    if (dealCount == 0) return CloseWith(true);
    for (int index = 0; index < CELL_COUNT; ++index) {
        const Element card = Find(fmt::format("VIP Deal Item Area/Item {:02}", index + 1));
        cards.push_back(card.Get<VipDealV2SelectItemControllerBase>());
        card.OnClick(Act<>([this, index] { OnSelectCoroutine(index); }));
    }
    InitWheels();
    ReadyPick(true);
}

void VipDealV2SelectMainControllerBase::InitWheels() {
    std::vector<std::string> labels;
    for (const int64_t numerator : VipDealV2::Utils::GetWheelMultiplierNumeratorList(IsPayDeal()))
        labels.push_back(StringTableUtils::GetGlobalText("VIP_DEAL_WHEEL_MULTIPLIER_TEXT",
                                                         {NumberUtils::GetMultiplierFromNumerator(numerator)}));
    Find("Wheel").Get<LabelledWheel>()->SetLabels(labels);
}

void VipDealV2SelectMainControllerBase::ReadyPick(bool isReady) {
    for (VipDealV2SelectItemControllerBase* const card : cards) card->Root().SetBool(isReady && !card->dealInfo);
    if (isReady) SetGlobalText("Text Hint", "VIP_DEAL_V2_PICK_TEXT", dealCount - dealSelectCount);
    else SetText("Text Hint", "");
}

Task<bool> VipDealV2SelectMainControllerBase::RequestSelectItemCoroutine() {
    const bool isPayDeal = IsPayDeal();
    if (VipDealV2::Utils::GetIsViewed(isPayDeal)) co_return true;
    const auto note = [isPayDeal](const ClientModels::SimpleResponse&) {
        VipDealV2::Utils::SetIsViewed(true, isPayDeal);
    };
    co_return bool(co_await Ask(
        isPayDeal ? KorvaneClientAPI::VipPayDealSelectComplete : KorvaneClientAPI::VipFreeDealSelectComplete,
        {.vipDealInfoId = VipDealV2::Utils::GetInfoID()}, {.apply = note}));
}

Routine VipDealV2SelectMainControllerBase::OnSelectCoroutine(int index) {
    ReadyPick(false);
    if (!co_await RequestSelectItemCoroutine()) co_return ReadyPick(true);
    Optional("Button Close").SetActive(false);  // what is begun is played to its end

    const Ref<Blackboard> deal =
        BlackboardQueryUtils::ItemAt(VipDealV2::Utils::GetDealList(IsPayDeal()), dealSelectCount++);
    co_await cards[index]->OpenCardCoroutine(deal);
    co_await SpinWheelCoroutine(deal);
    co_await cards[index]->SetMultiplierCoroutine(VipDealV2::Utils::IsMax(deal, IsPayDeal()));
    if (dealSelectCount < dealCount) ReadyPick(true);
    else co_await Finish();
}

// It stands still for a multiplier that it doesn't have.
Routine VipDealV2SelectMainControllerBase::SpinWheelCoroutine(Ref<Blackboard> deal) {
    const int segment = VipDealV2::Utils::GetWheelMultiplierNumeratorList(IsPayDeal()).IndexOf(GetDealNumerator(deal));
    if (segment < 0) co_return;
    co_await Find("Wheel").Get<LabelledWheel>()->Turn(segment);
    GSManager::Play("UI_Coin_Booster_Stop");
    co_await Seconds(0.7f);
}

DESCRIBE(VipDealV2SelectMainControllerBase, PopupView)

}

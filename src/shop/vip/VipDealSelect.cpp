/*
 * Runs the picking of cards that the kinds of VIP deal share, from the title to the last turned
 * card. A click locks all cards, tells the server if need be, then opens the card, turns the wheel
 * and shows the multiplier, each step awaited before the next. dealSelectCount carries the place
 * in the server's list from one pick to the next, and a card's dealInfo marks it as turned. After
 * dealCount picks the derived class takes over in Finish, where it can single out the free card
 * with RevealFreeDeal.
 */
#include "shop/vip/VipDealSelect.h"

#include "core/text/StringTableUtils.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "state/rules/NumberUtils.h"
#include "views/effects/LabelledWheel.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Common.h"

namespace Korvane {

namespace {

int64_t GetDealNumerator(Blackboard* deal) {
    return BlackboardQueryUtils::ReadValue<int64_t>(deal, "multiplierNumerator");
}

// Shows just the heap whose place among the children of "Coin" equals the grade, so their order
// matters: grade 2 shows the third child. A grade past the last child leaves them all hidden.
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

void ShowVipDealCoins(const Element& cell, Blackboard* deal, VipDealKind kind) {
    const auto [base, total] = VipDealV2::Utils::GetCoins(deal, kind);
    cell.Find("Base Credit Text").SetGlobalText("VIP_DEAL_SHOP_ITEM_BASE_COIN", base);
    cell.Find("Total Credit Text").SetGlobalText("VIP_DEAL_SHOP_ITEM_TOTAL_COIN", total);
    ShowDealMultiplier(cell, deal, VipDealV2::Utils::IsMax(deal, kind), "VIP_DEAL_SHOP_ITEM_MULTIPLIER");
    ShowCoinGrade(cell, total);
}

// For a free deal the price goes into the detail text and the points aren't used; for a paid one
// the price stands on the button and the points take the detail.
void ShowVipDealPrice(const Element& cell, std::string_view detail, bool isFree, double price, int64_t points) {
    cell.Find("Button Buy").SetActive(!isFree);
    cell.Find("Button Free").SetActive(isFree);
    if (isFree) {
        cell.Find("Button Free/Text").SetGlobalText("VIP_DEAL_SHOP_ITEM_BUY_FREE");
        cell.Find(detail).SetGlobalText("VIP_DEAL_SHOP_ITEM_FREE_DESC", price);
    } else {
        cell.Find("Button Buy/Text").SetGlobalText("VIP_DEAL_SHOP_ITEM_BUY_PRICE", price);
        cell.Find(detail).SetGlobalText("VIP_DEAL_SHOP_ITEM_RP", points);
    }
}

Routine VipDealV2SelectItemControllerBase::OpenCardCoroutine(Ref<Blackboard> deal) {
    // Set before anything else, as the rest builds on it: ReadyPick keeps a card with a deal
    // locked, RevealFreeDeal counts it as open, and SetMultiplierCoroutine reads the multiplier
    // from it.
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

Routine VipDealV2SelectItemControllerBase::PlayFreeEffectCoroutine() {
    GetAnimator()->SetTrigger("FreeChange");
    SetGlobalText("Front/Text", "VIP_DEAL_ITEM_FREE");
    GSManager::Play(VipDealV2::Defines::SOUND_FREE_ITEM_DECIDED);
    co_await Seconds(1.5f);
}

DESCRIBE(VipDealV2SelectItemControllerBase, View)

void VipDealV2SelectMainControllerBase::SetUp() {
    SendEnterAE();
    // A short list shortens the round: with two deals the player turns two of the six cards.
    dealCount = std::min<int>(DEAL_COUNT, std::ssize(VipDealV2::Utils::GetDealList(GetKind())));
    // With nothing to turn, the screen closes as if it had been played, so that what follows still
    // comes.
    if (dealCount == 0) return CloseWith(true);
    for (int index = 0; index < CELL_COUNT; ++index) {
        const Element card = Find(fmt::format("VIP Deal Item Area/Item {:02}", index + 1));
        cards.push_back(card.Get<VipDealV2SelectItemControllerBase>());
        // The index is captured by value, because the loop has moved on by the time of a click.
        card.OnClick(Act<>([this, index] { OnSelectCoroutine(index); }));
    }
    InitWheels();
    AppearCoroutine();
}

// The title makes room for the cards after a while, or when it is tapped.
Routine VipDealV2SelectMainControllerBase::AppearCoroutine() {
    const Element title = Find("VIP Deal Icon"), area = Find("VIP Deal Item Area");
    area.SetActive(false);
    // The tap is turned into an event on the screen itself, so that a single wait below can cover
    // both it and the timer of three seconds.
    OnClick("VIP Deal Icon/Full Cover Button", [this] { Root().Send({"OnReady"}); });
    EventTrigger ready(this, "OnReady");
    TimerTrigger late(3);
    co_await WaitUntilTrigger(&ready, &late);
    title.SetActive(false);
    area.SetActive(true);
    ReadyPick(true);
}

void VipDealV2SelectMainControllerBase::InitWheels() {
    std::vector<std::string> labels;
    // The labels keep the order of this list. SpinWheelCoroutine relies on that when it takes a
    // place in the list as the segment to stop at.
    for (const int64_t numerator : VipDealV2::Utils::GetWheelMultiplierNumeratorList(GetKind()))
        labels.push_back(StringTableUtils::GetGlobalText("VIP_DEAL_WHEEL_MULTIPLIER_TEXT",
                                                         {NumberUtils::GetMultiplierFromNumerator(numerator)}));
    Find("Wheel").Get<LabelledWheel>()->SetLabels(labels);
}

void VipDealV2SelectMainControllerBase::ReadyPick(bool isReady) {
    // A turned card stays locked even when picking is allowed, so it can't take a second deal.
    for (VipDealV2SelectItemControllerBase* const card : cards) card->Root().SetBool(isReady && !card->dealInfo);
    if (!isReady) return SetText("Text Hint", "");
    // With three deals and one card turned, the text gets 2 and 3.
    SetGlobalText("Text Hint", GetKind() == VipDealKind::PAID ? "VIP_DEAL_V2_PICK_TEXT" : "VIP_DEAL_PICK_FOR_FREE_TEXT",
                  dealCount - dealSelectCount, dealCount);
}

Task<bool> VipDealV2SelectMainControllerBase::RequestSelectItemCoroutine() {
    const VipDealKind kind = GetKind();
    // The server is asked once for a kind; when that is noted, later picks go straight on.
    if (VipDealV2::Utils::GetIsViewed(kind)) co_return true;
    const int id = VipDealV2::Utils::GetInfoID(kind);
    // The mark isn't set ahead of the request but handed over with it, to be set on the server's
    // response. A pick that fails can thus be tried again.
    const auto note = [kind](const ClientModels::SimpleResponse&) { VipDealV2::Utils::SetIsViewed(true, kind); };
    if (kind == VipDealKind::FIRST_FORM)
        co_return bool(co_await Ask(KorvaneClientAPI::VipDealSelectComplete, {.vipDealInfoId = id}, {.apply = note}));
    co_return bool(co_await Ask(kind == VipDealKind::PAID ? KorvaneClientAPI::VipPayDealSelectComplete
                                                          : KorvaneClientAPI::VipFreeDealSelectComplete,
                                {.vipDealInfoId = id}, {.apply = note}));
}

Routine VipDealV2SelectMainControllerBase::OnSelectCoroutine(int index) {
    // Locks the cards before the first wait, so that a second click can't start another pick while
    // this one runs. If the request fails they are unlocked, and no deal is used up, as
    // dealSelectCount moves on only afterwards.
    ReadyPick(false);
    if (!co_await RequestSelectItemCoroutine()) co_return ReadyPick(true);
    Optional("Button Close").SetActive(false);  // what is begun is played to its end

    // The deal depends on how many cards were turned before, not on the index: picking the fifth
    // card and then the second gives them deals 0 and 1.
    const Ref<Blackboard> deal =
        BlackboardQueryUtils::ItemAt(VipDealV2::Utils::GetDealList(GetKind()), dealSelectCount++);
    co_await cards[index]->OpenCardCoroutine(deal);
    co_await SpinWheelCoroutine(deal);
    co_await cards[index]->SetMultiplierCoroutine(VipDealV2::Utils::IsMax(deal, GetKind()));
    if (dealSelectCount < dealCount) ReadyPick(true);
    else co_await Finish();
}

// It stands still for a multiplier that it doesn't have.
Routine VipDealV2SelectMainControllerBase::SpinWheelCoroutine(Ref<Blackboard> deal) {
    const int segment = VipDealV2::Utils::GetWheelMultiplierNumeratorList(GetKind()).IndexOf(GetDealNumerator(deal));
    if (segment < 0) co_return;
    co_await Find("Wheel").Get<LabelledWheel>()->Turn(segment);
    GSManager::Play("UI_Coin_Booster_Stop");
    co_await Seconds(0.7f);
}

Task<Ref<Blackboard>> VipDealV2SelectMainControllerBase::RevealFreeDeal() {
    std::vector<Card> open;
    std::ranges::copy_if(cards, std::back_inserter(open), [](const Card& card) { return bool(card->dealInfo); });
    const auto free = std::ranges::find_if(
        open, [](const Card& card) { return BlackboardQueryUtils::ReadValue<bool>(card->dealInfo, "isFree"); });
    // Without a free deal among the open cards the result is null, and neither the intro nor the
    // light is played.
    if (free == open.end()) co_return nullptr;
    const Card card = *free;
    const PopupValues intro{{"title", StringTableUtils::GetGlobalText("POPUP_VIP_DEAL_BONUS_INTRO")}};
    co_await ShowPopup("Popup Bonus Transition Events Scene", intro);
    co_await FreeEffectDirectionCoroutine(open, card);
    co_await card->PlayFreeEffectCoroutine();
    co_return card->dealInfo;
}

// A light runs over the open cards, ever more slowly, and rests on the free one.
Routine VipDealV2SelectMainControllerBase::FreeEffectDirectionCoroutine(std::vector<Card> open, Card free) {
    constexpr float TOTAL_SEC = 4, FIX_DELAY_SEC = 1, MIN_DELAY = 0.05f, MAX_DELAY = 0.7f;
    size_t position = 0;
    // After four seconds the light still runs on until the free card is next, which with three
    // cards takes at most two more steps. The free card must be among the open ones, or the loop
    // would never end.
    for (float elapsed = 0; elapsed < TOTAL_SEC || open[position] != free; position = (position + 1) % open.size()) {
        // Steps last 0.05 seconds during the first second and lengthen from there: at 2.5 seconds
        // slowed is 0.5 and the step 0.375. From four seconds on the clamp holds them at 0.7.
        const float slowed = Clamp01((elapsed - FIX_DELAY_SEC) / (TOTAL_SEC - FIX_DELAY_SEC));
        const float step = std::lerp(MIN_DELAY, MAX_DELAY, slowed);
        open[position]->Light(true);
        GSManager::Play("UI_Coin_Booster_Wheel_Loop");
        co_await Seconds(step);
        open[position]->Light(false);
        elapsed += step;
    }
    free->Light(true);
    co_await Seconds(1);
}

DESCRIBE(VipDealV2SelectMainControllerBase, PopupView)

}

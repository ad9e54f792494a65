#pragma once

#include "state/shop/VipDeal.h"
#include "views/PopupView.h"

// All kinds of VIP deal begin alike: three of six cards are turned, and a wheel tells the multiplier of each.
// Whichever cards the player takes, they show the server's deals in their order.
namespace Korvane {

class VipDealV2SelectItemControllerBase : public View {
    OBJECT(VipDealV2SelectItemControllerBase)

    Routine OpenCardCoroutine(Ref<Blackboard> deal);
    Routine SetMultiplierCoroutine(bool isMax);
    Routine PlayFreeEffectCoroutine();
    void Light(bool isOn) const { SetActive("Light", isOn); }

    Ref<Blackboard> dealInfo;  // once it is turned

protected:
    virtual std::string GetSelectCellText(Blackboard* deal) const = 0;
    virtual int64_t GetDealTotalCredit(Blackboard* deal) const = 0;
};

// Closed with true when the player is to go on to what follows.
class VipDealV2SelectMainControllerBase : public PopupView {
    OBJECT(VipDealV2SelectMainControllerBase)

    static constexpr int CELL_COUNT = 6, DEAL_COUNT = 3;

protected:
    void SetUp() override;
    virtual VipDealKind GetKind() const = 0;
    virtual void SendEnterAE() const = 0;
    // When all deals show.
    virtual Routine Finish() = 0;

    // Turns over all but the free card, if there is one. Returns its deal.
    Task<Ref<Blackboard>> RevealFreeDeal();
    // Tells the server, unless it knows, that the player has seen this deal.
    Task<bool> RequestSelectItemCoroutine();
    // Whether the cards that are still closed can be picked.
    void ReadyPick(bool isReady);

private:
    using Card = Ref<VipDealV2SelectItemControllerBase>;

    void InitWheels();
    Routine AppearCoroutine();
    Routine OnSelectCoroutine(int index);
    Routine SpinWheelCoroutine(Ref<Blackboard> deal);
    Routine FreeEffectDirectionCoroutine(std::vector<Card> open, Card free);

    std::vector<Card> cards;
    int dealSelectCount = 0, dealCount = 0;
};

// A deal's coins in an element with "Base Credit Text", "Total Credit Text", "Multiplier" and "Coin".
void ShowVipDealCoins(const Element& cell, Blackboard* deal, VipDealKind kind);
// What it costs, on "Button Buy" or "Button Free", and what it is worth or brings besides.
void ShowVipDealPrice(const Element& cell, std::string_view detail, bool isFree, double price, int64_t points);

}

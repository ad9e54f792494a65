/*
 * Runs the lock over a machine in one of two ways, chosen by InitUnlock. Without a button, a click
 * reveals a balloon with the reason. With one, a click reveals an offer whose button depends on
 * the player's gems, and a change of the gems swaps that button while the offer is open. The
 * values for the purchase are written to the blackboard beforehand, and the button merely sends
 * the request.
 */
#include "lobby/slots/LobbySlotControllerUnlock.h"

#include "app/objects/MetaObjectUtils.h"
#include "core/host/Analytics.h"
#include "engine/files/Preferences.h"
#include "state/PlayerRecord.h"
#include "state/shop/ProductUtils.h"

namespace Korvane {

void LobbySlotControllerUnlock::SetUp() {
    // While the offer is closed nothing needs to follow the gems, since OnClickArea calls
    // ShowOffer anyway.
    Watch(BlackboardQueryUtils::GetMyGem, [this] {
        if (Optional("Slot Unlock").IsActive()) ShowOffer();
    });
}

void LobbySlotControllerUnlock::InitUnlock(int gameId, int levelRestriction, bool withoutButton) {
    SetNumber("Text", levelRestriction);
    if (withoutButton) SetUnlockWithoutButton();
    else SetUnlock(gameId);
}

void LobbySlotControllerUnlock::SetUnlockWithoutButton() {
    // The lock is reused, so a balloon that was opened for the last game has to close.
    SetActive("Speech Balloon Common", false);
    SetGlobalText("Speech Balloon Common/Text", "POPUP_LOBBY_LEVEL_RESTRICTION_BALLOON_TEXT");
    OnClick("", &LobbySlotControllerUnlock::OnClickWithout);
}

void LobbySlotControllerUnlock::SetUnlock(int gameId) {
    SetActive("Slot Unlock", false);
    SetGlobalText("Slot Unlock/Text Gem", "SLOT_UNLOCK_GEM_COST_TEXT", GemPrice());
    OnClick("", &LobbySlotControllerUnlock::OnClickArea);
    Write("gameID", gameId);
    Write("_gemPrice", GemPrice());
    // Made from this same blackboard, after the game and the price have been written to it.
    Write("_product", ProductUtils::MakeSlotUnlockProduct(&Board(), GemPrice()));
}

void LobbySlotControllerUnlock::OnClickArea() {
    Analytics::CustomEvent("client_slot_unlock_popup", {{"game_id", Read<int>("gameID")}});
    Reveal("Slot Unlock");
    ShowOffer();
}

// Leaves one button in the area. At a price of 50, a player with 30 gems gets "Button Get More";
// once there are 60, that one is destroyed and "Button Unlock" is made.
void LobbySlotControllerUnlock::ShowOffer() {
    const Element area = Find("Slot Unlock/Button Area");
    const bool canPay = BlackboardQueryUtils::IsMyGemEnough(GemPrice());
    const char* const name = canPay ? "Button Unlock" : "Button Get More";
    Destroy(area.Optional(canPay ? "Button Get More" : "Button Unlock").GetObject());
    // The button is created under this name, so a repeated call finds it and doesn't add a second
    // one.
    if (area.Optional(name)) return;

    const Element button = Element::Of(MetaObjectUtils::MakePrefab(MetaStringDefine::LOBBY_BUNDLE_NAME(),
                                                                   canPay ? "Button Purchase" : "Button Primary",
                                                                   area.GetObject(), "", name));
    button.Find("Text").SetGlobalText(canPay ? "SLOT_UNLOCK_NOW_TEXT" : "SLOT_UNLOCK_GEM_GET_MORE_TEXT");
    if (canPay) button.OnClick(Act<>([this] { Root().Send({"OnRequestUnlock"}); }));
    else button.OnClick(Bind(this, &LobbySlotControllerUnlock::AskForGems));
}

void LobbySlotControllerUnlock::Reveal(std::string_view name) {
    SetActive(name, true);
    if (const auto animator = Find(name).Get<Animator>()) animator->SetTrigger("Appear");
}

void LobbySlotControllerUnlock::AskForGems() {
    // Stored before the event goes out, so that it is already there when the shop opens.
    Preferences::Current().SetText("SHOP_OPENED_FROM_TYPE", "slot_unlock");
    EventSender::SendGlobalEvent(
        {"OpenGemShop", 0, Ref<ContextElement>(Optional("Slot Unlock/Button Area/Button Get More"))});
}

DESCRIBE(LobbySlotControllerUnlock, BarView, OPERATIONS(AskForGems))

}

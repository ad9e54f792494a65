/*
 * Shows how many speakers the player has and sells him more. The counter listens to the shared
 * speaker count and switches between the number and a countdown to the next local midnight. Its
 * plus button opens the popup, which picks an amount in whole steps and buys it with gems. The
 * popup never touches the counter: the answer is handed to TakeUserSync, and the counter redraws
 * when the shared count changes.
 */
#include "analytics/BiEventUtils.h"
#include "app/popup/ShopScene.h"
#include "club/chat/screen/ChattingController.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "state/PlayerRecord.h"
#include "state/UserSync.h"
#include "state/rules/TimeUtils.h"
#include "state/shop/ProductUtils.h"
#include "views/timers/RemainingTimerController.h"
#include "wire/messages/Play.h"

// Each line in a global channel costs a speaker.
namespace Korvane::Chat {

using namespace BlackboardQueryUtils;

// How many the player has; without any, how long it is until he gets those of the next day.
class ChatSpeakerContext : public View {
    OBJECT(ChatSpeakerContext)

    void OnDestroy() override {
        View::OnDestroy();
        // Has to name the same object and method as the Listen in SetUp, or the variable would
        // keep calling a view that is gone.
        if (speakerCount) speakerCount.Get()->Unlisten(Bind(this, &ChatSpeakerContext::OnCountChanged));
    }

protected:
    void SetUp() override {
        speakerCount = BlackboardUtils::FindVariable<int>(GetGlobalChatSpeakerCount.path);
        if (speakerCount) speakerCount.Get()->Listen(Bind(this, &ChatSpeakerContext::OnCountChanged));
        OnClick("Button Plus", [this] { OpenPopup("Popup Buy Global Chat Scene"); });
        // The timer is set up before UpdateSpeaker, which starts it at once when the count is 0.
        Find("Text Timer")
            .Get<RemainingTimerController>()
            ->Init({.textElement = Ref<ContextElement>(Find("Text Timer")),
                    .timeFormatKey = "TIME_FORMAT_HHMMSS_TOTALHOUR",
                    .outputFormatKey = "CHAT_GLOBAL_SPEAKER_TEXT",
                    .expireText = "Ended",
                    .callback = Act<>(&ChatSpeakerContext::TakeNewOnes)});
        UpdateSpeaker();
    }

private:
    void OnCountChanged(Variable&) {
        // A changed count is taken as exact, so the plus sign goes.
        isAtLeast = false;
        UpdateSpeaker();
    }
    // The answer to his next line says how many they are.
    void TakeNewOnes() {
        // Setting the count can call OnCountChanged, which clears isAtLeast. That is why the flag
        // is set afterwards and the text is written once more.
        GetGlobalChatSpeakerCount.Set(1);
        isAtLeast = true;
        UpdateSpeaker();
    }

    // Text and timer share one place, so exactly one of them is on. A count of 3 reads "3", and
    // the assumed 1 after the countdown reads "1+".
    void UpdateSpeaker() {
        const int count = GetGlobalChatSpeakerCount();
        SetActive("Text", count > 0);
        SetActive("Text Timer", count <= 0);
        if (count > 0)
            SetGlobalText("Text", "CHAT_GLOBAL_SPEAKER_TEXT", std::to_string(count) + (isAtLeast ? "+" : ""));
        else Find("Text Timer").Get<RemainingTimerController>()->StartTimer(GetNextTimestamp());
    }

    // Midnight, where the player is.
    static int64_t GetNextTimestamp() {
        using namespace TimeUtils;
        // The remainder is the time since local midnight. At 22:00 that is 79,200,000 ms of
        // 86,400,000, so the result lies 7,200,000 ms, or two hours, ahead. Local time gives only
        // the distance; the result stays on the clock of GetTimeStamp. At midnight sharp it is a
        // full day.
        return GetTimeStamp() + ONE_DAY_MS - GetCurrentLocalTime() % ONE_DAY_MS;
    }

    VariableOf<int> speakerCount;
    // True from the end of the countdown until the count next changes.
    bool isAtLeast = false;
};
DESCRIBE(ChatSpeakerContext, View)

// Sells them for gems, in steps.
class PopupBuyGlobalChatController : public PopupView {
    OBJECT(PopupBuyGlobalChatController)

    void PlusBet() { Select(selectIndex + 1); }
    void MinusBet() { Select(selectIndex - 1); }

protected:
    void SetUp() override {
        OnClick("Button Plus", &PopupBuyGlobalChatController::PlusBet);
        OnClick("Button Minus", &PopupBuyGlobalChatController::MinusBet);
        OnClick("Button Buy", &PopupBuyGlobalChatController::Buy);
        // At least 1, so that a missing or zero setting doesn't divide by zero below.
        const int interval = std::max(GetAmount(1), 1);
        // Rounds up to the first step that reaches the minimum: with a minimum of 12 and steps of
        // 5, (12 + 4) / 5 is 3, which sells 15. A minimum of 0 still starts at one step.
        selectIndex = std::max((GetSetting("MIN_SALES_COUNT") + interval - 1) / interval, 1);
        UpdateAmount();
    }

private:
    int GetSetting(std::string_view name) const { return Read<int>(fmt::format("/values/misc/SPEAKER/{}", name)); }
    int GetAmount(int steps) const { return steps * GetSetting("SALES_COUNT_INTERVAL"); }
    // The setting is the price of one step, not of one speaker. Widening comes first, so the
    // product is computed in 64 bits.
    int64_t GetPrice() const { return int64_t{selectIndex} * GetSetting("GEM_VALUE_FOR_SALES_COUNT_INTERVAL"); }
    bool IsForSale(int steps) const {
        return steps > 0 && GetAmount(steps) >= GetSetting("MIN_SALES_COUNT") &&
               GetAmount(steps) <= GetSetting("MAX_SALES_COUNT");
    }

    void Select(int steps) {
        // A step outside the limits leaves the selection as it was.
        if (IsForSale(steps)) selectIndex = steps;
        UpdateAmount();
    }

    void UpdateAmount() {
        SetGlobalText("Text Bet", "POPUP_BUY_GLOBAL_CHAT_AMOUNT_TEXT", GetAmount(selectIndex));
        SetGlobalText("Button Buy/Text", "POPUP_BUY_GLOBAL_CHAT_BUY_BUTTON", GetPrice());
        // Each button is on only if the step it leads to is for sale. With steps of 5, a minimum
        // of 10 and a maximum of 20, minus is off at 10 and plus is off at 20.
        Find("Button Minus").SetBool(IsForSale(selectIndex - 1));
        Find("Button Plus").SetBool(IsForSale(selectIndex + 1));
    }

    Routine Buy() {
        // Too few gems lead to the gem shop and end the purchase here. The popup stays open, so
        // the player presses buy again when he is back.
        if (!IsMyGemEnough(GetPrice())) {
            const MetaPopupUtils::ShopScene gemShop{.caller = sceneObject, .isCoinShop = false};
            co_await MetaPopupUtils::OpenYieldingShopSceneCoroutine(gemShop, {}, true, "");
            co_return;
        }
        const ClientModels::GemBuySpeakerRequest request{.speaker = GetAmount(selectIndex),
                                                         .contextId = BiEventUtils::GetChatEnterContextID()};
        const std::string channelID = ChatMetaManager::Instance()->GetChannelID(ChannelType::Global);
        const Ref product = ProductUtils::MakeSpeakerProduct(&Board(), channelID, request.speaker, GetPrice());
        const auto answer = co_await Ask(KorvaneClientAPI::BuySpeakerWithGem, request,
                                         {.unlisted = Unlisted::Tell, .apply = TakeUserSync});
        // Reported for a failed purchase too, with its outcome, while the acquired item and the
        // sound need an answer. The popup closes either way.
        BiEventUtils::GemTransaction(product, request.contextId, bool(answer), false);
        if (answer) {
            BiEventUtils::ItemAcquired(product, request.contextId, false);
            GSManager::Play("UI_Gift_Item");
        }
        Close();
    }

    int selectIndex = 1;
};
DESCRIBE(PopupBuyGlobalChatController, PopupView, OPERATIONS(PlusBet, MinusBet))

}

#include "app/loading/MetaBundleUtils.h"
#include "meta/mini_slot/MiniSlot.h"
#include "net/KorvaneClientAPI.h"
#include "state/games/GameEntry.h"
#include "state/metagames/LuckySpin.h"
#include "views/PopupView.h"
#include "views/effects/CoinShower.h"
#include "wire/messages/Play.h"

namespace Korvane {

// The lucky spin: its reels decide on a game, a number of free spins there, and their bet. The player goes to play
// them, or takes coins in their place. Who leaves without either keeps the spins.
class LuckySpinPopup : public PopupView {
    OBJECT(LuckySpinPopup)

    Ref<MiniSlot> slot;

protected:
    void SetUp() override {
        OnClick("Button Spin", &LuckySpinPopup::Spin);
        OnClick("Button Play", &LuckySpinPopup::Play);
        OnClick("Button Coin", &LuckySpinPopup::TakeCoins);
        MiniSlot::PublishReelSets({LuckySpin::GetReels()});
        slot->Build({0, 0, 0});
    }

private:
    Routine Spin() {
        SetActive("Button Spin", false);
        SetActive("Button Close", false);
        slot->Spin();
        const auto answer =
            co_await Ask(KorvaneClientAPI::LuckySpinBonus, {},
                         {.refusals = {{ClientModels::Error::COOLTIME_NOT_YET_ERROR, "ERROR_COOLTIME_NOT_YET"}},
                          .showsLoading = false,
                          .apply = LuckySpin::Take});
        if (!answer || !answer->gameSpinResult) co_return Close();
        result = *answer->gameSpinResult;
        co_await slot->StopAt({result.gameIdReelIndex, result.spinCountReelIndex, result.betScaleReelIndex});
        SetGlobalText("Text Result", "LUCKY_SPIN_RESULT", result.addedSpinCount, result.bet);
        SetGlobalText("Button Coin/Text", "COMMA_STYLE_COIN", result.collectCoinCredit);
        SetActive("Button Coin", answer->collectCreditEnabled);
        SetActive("Button Play", true);
        SetActive("Button Close", true);
    }

    void Play() {
        BlackboardQueryUtils::SetEnterGameInfo({.gameId = result.gameId, .fromType = "lucky_spin"});
        Close();
        EventSender::SendGlobalEvent({"OnEnterGame"});
    }

    Routine TakeCoins() {
        const auto answer = co_await Ask(
            KorvaneClientAPI::LuckySpinCollectCoin, {},
            {.refusals = {{ClientModels::Error::INVALID_COLLECTING_COIN_ERROR, "ERROR_INVALID_COLLECTING_COIN"}},
             .apply = [result = result](const auto&) { LuckySpin::TakeCoins(result); }});
        if (answer) CoinShower::Start(*Find("Button Coin").GetObject());
        Close();
    }

    ClientModels::GameSpinResult result;
};
DESCRIBE(LuckySpinPopup, PopupView, FIELDS(slot))

}

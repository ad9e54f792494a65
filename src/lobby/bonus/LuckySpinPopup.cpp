/*
 * Runs the lucky spin from the first click to the choice between free spins and coins. Spin starts
 * the reels, asks the server while they turn, and stops them at the numbers from the answer. It
 * keeps that answer in `result` and only then offers the buttons, because Play, TakeCoins and
 * Leave all work from it.
 */
#include "app/loading/MetaBundleUtils.h"
#include "app/requests/GameEntry.h"
#include "core/text/StringTableUtils.h"
#include "engine/motion/animator/Animator.h"
#include "meta/mini_slot/MiniSlot.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "state/games/Games.h"
#include "state/metagames/LuckySpin.h"
#include "views/PopupView.h"
#include "views/effects/CoinShower.h"
#include "wire/messages/Common.h"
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
        // The strips are published before the slot is built, which starts with each reel at stop
        // 0.
        MiniSlot::PublishReelSets({LuckySpin::GetReels()});
        slot->Build({0, 0, 0});
    }

    void ShowReelStop(int reel) {
        slot->PlayReelStop(reel);
        slot->LightUp(reel, ROW);
    }

private:
    static constexpr int ROW = 1;  // in the middle

    // Where a reel is to stop so that its number of that place shows there.
    static int GetStop(const List<int>& strip, int place) {
        const int length = std::max(1, static_cast<int>(strip.size()));
        // One step back from the place, around the end of the strip: with 10 entries place 4 gives
        // stop 3, and place 0 gives 9. Adding the length keeps the sum from going negative, and an
        // empty strip counts as 1, so nothing is divided by zero.
        return (place + length - ROW) % length;
    }

    Routine Spin() {
        SetActive("Button Spin", false);
        // Hidden until there is a result, so the player can't close the popup by it while the
        // answer is under way.
        SetActive("Button Close", false);
        slot->Spin();
        const Ref bulbs = Find("Bulbs").Get<Animator>();
        bulbs->SetBool("isSpin", true);
        const auto answer =
            co_await Ask(KorvaneClientAPI::LuckySpinBonus, {}, {.showsLoading = false, .apply = LuckySpin::Take});
        // Without a result there is nothing to stop the reels at, so the popup closes.
        if (!answer || !answer->gameSpinResult) co_return Close();
        result = *answer->gameSpinResult;
        const auto reels = LuckySpin::GetReels();
        // The order is fixed: reel 0 is the game, reel 1 the number of spins, reel 2 the bet.
        co_await slot->StopAt({GetStop(reels[0], result.gameIdReelIndex), GetStop(reels[1], result.spinCountReelIndex),
                               GetStop(reels[2], result.betScaleReelIndex)});
        bulbs->SetBool("isSpin", false);
        bulbs->SetBool("isWin", true);
        GSManager::Play("Win_3");
        SetActive("Text Info", false);
        SetGlobalText("Text Result", "LUCKY_SPIN_RESULT", result.addedSpinCount, result.bet);
        SetGlobalText("Button Coin/Text", "COMMA_STYLE_COIN", result.collectCoinCredit);
        SetActive("Button Coin", answer->collectCreditEnabled);
        SetActive("Button Play", true);
        SetActive("Button Close", true);
        // From here on closing goes through Leave, which first tells the player that the spins are
        // kept.
        OnClick("Button Close", &LuckySpinPopup::Leave);
        co_await Seconds(2);
        bulbs->SetBool("isWin", false);
    }

    // The spins stay where they are.
    Routine Leave() {
        co_await ShowMessage(StringTableUtils::GetGlobalText(
            "LUCKY_SPIN_KEPT", {result.addedSpinCount, BlackboardQueryUtils::GetMetaGameTitle(result.gameId)}));
        Close();
    }

    void Play() {
        Close();
        GoToPlay({.gameId = result.gameId, .fromType = "lucky_spin"});
    }

    Routine TakeCoins() {
        // The callback holds its own copy of the result. After a failed request the coins don't
        // fly, but the popup closes all the same.
        const auto answer = co_await Ask(
            KorvaneClientAPI::LuckySpinCollectCoin, {},
            {.refusals = {{ClientModels::Error::INVALID_COLLECTING_COIN_ERROR, "ERROR_INVALID_COLLECTING_COIN"}},
             .apply = [result = result](const auto&) { LuckySpin::TakeCoins(result); }});
        if (answer) CoinShower::Start(*Find("Button Coin").GetObject());
        Close();
    }

    ClientModels::GameSpinResult result;
};
DESCRIBE(LuckySpinPopup, PopupView, FIELDS(slot), OPERATIONS(ShowReelStop))

}

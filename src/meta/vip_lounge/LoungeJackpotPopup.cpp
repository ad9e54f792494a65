/*
 * Plays a spin of the lounge's wheel in three popups: one announces it, one turns the wheel, and
 * one counts up what was won. The outcome is in the data before the wheel opens, so the turning
 * merely presents it. The wheel popup first raises its prizes with the button off, then spins on a
 * tap, asks the server to collect, and opens the result popup with the credit and the type from
 * there.
 */
#include <algorithm>

#include "engine/motion/curve/Curve.h"
#include "engine/object/World.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/sound/SoundScene.h"
#include "state/Lists.h"
#include "state/UserSync.h"
#include "state/metagames/LoungeJackpot.h"
#include "views/PopupView.h"
#include "views/effects/CoinShower.h"
#include "views/effects/MetaIncreaseNumber.h"
#include "views/list/RecyclingList.h"
#include "wire/messages/Common.h"
#include "wire/messages/Lounge.h"

namespace Korvane {

using BlackboardQueryUtils::TakeUserSync;
using ClientModels::Error;
using ClientModels::LoungeJackpotWinType;

// Both badges are there, so the wheel opens. It goes by itself, or when it is tapped.
class LoungeBadgeReadyPopup : public PopupView {
    OBJECT(LoungeBadgeReadyPopup)

    float seconds = 3;

protected:
    void SetUp() override {
        OnClick("Tap Area", &LoungeBadgeReadyPopup::Close);
        GSManager::Play("LoungeJackpot_Enter");
        Show();
    }
    void OnBack() override { Close(); }

private:
    // The wait and the tap end in the same Close, so whoever awaits this popup goes on either way.
    Routine Show() {
        co_await RealSeconds(seconds);
        Close();
    }
};
DESCRIBE(LoungeBadgeReadyPopup, PopupView, FIELDS(seconds))

// A spin of the lounge's wheel that the server has decided, as its answer stands in "mainBB". First the player's points
// go into the prizes. What isn't collected, the server pays later.
class LoungeJackpotPopup : public PopupView {
    OBJECT(LoungeJackpotPopup)

    float seconds = 10;
    int rounds = 5;
    // The speed over the time of a spin.
    Curve curve{{0, 0, 0, 0},
                {0.06f, 0.7f, 4.778541f, 4.778541f},
                {0.2f, 1, 0, 0},
                {0.3f, 1, -0.02080777f, -0.02080777f},
                {0.8f, 0.1f, -0.3684081f, -0.3684081f},
                {1, 0.1f, -1.041666f, -1.041666f}};

protected:
    void SetUp() override {
        // The prizes keep the order of the wheel's fields, so an index from the server, a row of
        // the list and an entry here all mean the same field. They must be filled before SetItems,
        // because drawing a row and choosing its kind both read them.
        const LoungeJackpot jackpot(Read<Ref<Blackboard>>("mainBB/loungeJackpotInfo"));
        for (Blackboard* const item : jackpot.GetWheel()) prizes.push_back(jackpot.GetPrize(item));
        for (Blackboard* const item : jackpot.GetJackpots()) jackpots.push_back(jackpot.GetPrize(item));
        wheel = Find("Wheel").Get<RecyclingList>();
        // The type's number less one is the kind of row: type 1 uses kind 0.
        const auto kindOf = [this](int index) { return static_cast<int>(prizes[index].type) - 1; };
        wheel->SetItems(prizes.size(), Act<SceneObject&, int>(&LoungeJackpotPopup::DrawField), kindOf);
        // The wheel starts at the first GRAND field, or at field 0 if there is none.
        const auto grand = std::ranges::find(prizes, LoungeJackpotWinType::GRAND, &LoungeJackpot::Prize::type);
        wheel->ScrollTo(grand == prizes.end() ? 0 : static_cast<int>(grand - prizes.begin()), 0.5f, 0.5f);
        // The grand prize is written once here; RaisePrizes leaves it out.
        SetNumber("Jackpots/GRAND/Text", jackpot.GetGrand());
        OnClick("Button Spin", &LoungeJackpotPopup::Spin);
        RaisePrizes();
    }

private:
    // Goes in a straight line from the plain prize to the raised one: from 1000 to 1500, halfway
    // shows 1250. At the end the exact value is returned, without the detour through floating
    // point.
    int64_t GetShown(const LoungeJackpot::Prize& prize) const {
        if (raised >= 1) return prize.raised;
        return prize.plain + static_cast<int64_t>(static_cast<double>(prize.raised - prize.plain) * raised);
    }
    void DrawField(SceneObject& row, int index) {
        const Element field = Element::Of(&row);
        // The light waits for the end of the spin, when Spin sets isOver and has the rows drawn
        // again.
        field.Find("Light").SetActive(isOver && index == wheel->GetMiddleIndex());
        if (prizes[index].type == LoungeJackpotWinType::CREDIT)
            field.Find("Text").SetGlobalText("VIP_LOUNGE_WHEEL_COINS", GetShown(prizes[index]));
    }

    Routine RaisePrizes() {
        constexpr float SECONDS = 1;
        // The button stays off while the amounts move, also when there are no points to put in.
        Find("Button Spin").SetBool(false);
        const auto points = Read<int64_t>("mainBB/usedExcessLoungePoint", 0);
        if (points > 0) GSManager::Play("UI_Coin_Riser_Start");
        // The pass that brings the share to 1 still draws, so the last frame has the final prizes
        // and 0 points. Before that, 800 points at a share of 0.25 show as 600.
        for (float passed = 0; raised < 1; passed += World::Current().clock.realDelta) {
            raised = std::min(passed / SECONDS, 1.0f);
            SetGlobalText("Text Points", "VIP_LOUNGE_POPUP_JACKPOT_DESC",
                          raised < 1 ? static_cast<int64_t>(static_cast<double>(points) * (1 - raised)) : 0);
            for (const LoungeJackpot::Prize& prize : jackpots)
                if (prize.type != LoungeJackpotWinType::GRAND)
                    SetNumber(fmt::format("Jackpots/{}/Text", Value(prize.type).Text()), GetShown(prize));
            wheel->Redraw();
            co_await NextFrame();
        }
        SetActive("Text Points", false);
        Find("Button Spin").SetBool(true);
    }

    Routine Spin() {
        Find("Button Spin").SetBool(false);
        // Held as an optional so that the expectation can end with the wheel, before the routine
        // does.
        std::optional<SoundScene> scene("Content_Expectation");
        GSManager::Play("LoungeJackpot_Wheel");
        // The server's choice, which decides both where the wheel stops and which prize is
        // collected.
        const int index = Read<int>("mainBB/wheelIndex", 0);
        wheel->TurnTo(index, seconds, curve, -rounds);
        int under = wheel->GetMiddleIndex();
        // Runs a little longer than the turn itself, so that the wheel has come to rest before the
        // middle field lights up.
        for (float passed = 0; passed < seconds + 0.2f; passed += World::Current().clock.realDelta) {
            co_await NextFrame();
            // A tick sounds when another field has reached the middle since the last frame;
            // several fields passed within one frame make a single tick.
            const int before = std::exchange(under, wheel->GetMiddleIndex());
            if (under != before) GSManager::Play("LoungeJackpot_Wheel_Tick");
        }
        isOver = true;
        wheel->Redraw();
        scene.reset();
        GSManager::Play("LoungeJackpot_Wheel_Stop");
        co_await RealSeconds(1.5f);
        co_await Collect(prizes.at(index).type);
        Close();
    }

    // A refusal for an invalid parameter tells the player that the prize is paid later. Without an
    // answer no result is shown, and Spin closes the wheel all the same.
    Routine Collect(LoungeJackpotWinType type) {
        const auto answer =
            co_await Ask(KorvaneClientAPI::RequestVipLoungeJackpotCollect, {},
                         {.refusals = {{Error::INVALID_PARAM_FORMAT_ERROR, "VIP_LOUNGE_JACKPOT_PAID_LATER"}},
                          .apply = TakeUserSync});
        // The type picks the scene: CREDIT leads to "Popup VIP Lounge Jackpot Reward Scene", while
        // the others put their own name before "Jackpot".
        const std::string won =
            type == LoungeJackpotWinType::CREDIT ? "Jackpot Reward" : Value(type).Text() + " Jackpot";
        const SoundScene scene("Content_Popup");
        if (answer)
            co_await ShowPopup({"mgviploungecontents", fmt::format("Popup VIP Lounge {} Scene", won)},
                               {{"winCredit", answer->winCredit}, {"winType", type}});
    }

    std::vector<LoungeJackpot::Prize> prizes, jackpots;  // of the wheel's fields, and beside it
    Ref<RecyclingList> wheel;
    float raised = 0;  // how much of the points has gone into the prizes
    bool isOver = false;
};
DESCRIBE(LoungeJackpotPopup, PopupView, FIELDS(seconds, rounds, curve))

// What the wheel has won. The first tap ends the count, the next one closes.
class LoungeJackpotResultPopup : public PopupView {
    OBJECT(LoungeJackpotResultPopup)

protected:
    void SetUp() override {
        OnClick("Button Collect", &LoungeJackpotResultPopup::Collect);
        GSManager::Play("LoungeJackpot_Result_" + Value(Read<LoungeJackpotWinType>("winType")).Text());
        GSManager::Play("UI_Coin_Riser_Loop");
        // The count covers about the last tenth: 1005 coins start at 900, as the division comes
        // first and drops the rest. Fewer than 10 coins start at 0.
        const auto coins = Read<int64_t>("winCredit");
        const Element text = Find("Text Coin");
        text.Get<MetaIncreaseNumber>()->Reset(
            text, {.from = coins / 10 * 9, .to = coins, .seconds = 2, .endCallback = Act<>([] {
                                                                          GSManager::Stop("UI_Coin_Riser_Loop");
                                                                          GSManager::Play("UI_Coin_Riser_End");
                                                                      })});
    }
    // The popup may close before the count has ended, and the loop would then play on.
    void OnClose() override { GSManager::Stop("UI_Coin_Riser_Loop"); }
    void OnBack() override { Collect(); }

private:
    void Collect() {
        // While there was a count to end, the call stops here; the coins and the closing wait for
        // the next one.
        if (MetaIncreaseNumber::EndAll(*sceneObject)) return;
        CoinShower::Start(*Find("Text Coin").GetObject());
        Close();
    }
};
DESCRIBE(LoungeJackpotResultPopup, PopupView)

}

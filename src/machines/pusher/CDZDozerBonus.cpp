/*
 * Runs the coin pusher bonus and the coins that gather on the table between bonuses. The dozer
 * controller reads the offered prizes, shows the symbols changing, lets coins drop until the
 * pusher is over and claims what was caught; the credit that it counts up is for show. The claim
 * controller then adds the credit, or consoles the player, and turns the symbols back. In the main
 * game the drop controller lets won coins fall one by one and keeps the plate in step, standing
 * still while the pusher plays.
 */
#include "blackboard/ContentBlackboard.h"
#include "blackboard/ContentBlackboardUtils.h"
#include "core/text/FormatUtility.h"
#include "engine/ui/graphic/Image.h"
#include "machines/pusher/CDZTableView.h"
#include "machines/pusher/CDZTopDisplay.h"
#include "machines/pusher/CoinPusherController.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/MachinePopups.h"
#include "slot/machine/show/Meter.h"

namespace ZaruDovido::Slot::CDZ {  // pusher

namespace {

// The player drops the coins himself: the prizes that they push over the edge are his.
class CDZDozerBonusController : public MachineFeature {
    OBJECT(CDZDozerBonusController)

    Ref<CoinPusherController> pusher;
    Ref<CDZTableView> view;
    Ref<CDZTopDisplay> display;
    Ref<ObjectPool> effects, sparks;  // where a prize falls, and a coin
    Ref<Animator> shaken;
    Ref<Meter> coins;
    std::vector<Ref<Meter>> prizes;  // by item type
    Ref<Label> credit;
    Ref<Animator> creditPanel;  // glows while "Counts"
    Ref<SceneObject> panel, lastPushes, hint;

    void OnCreate() override {
        // The pusher reports through these callbacks, which all work on this controller's meters,
        // pools and credit.
        pusher->onCount = [this] { ShowCounts(); };
        pusher->onCoin = [this](float place) {
            GSManager::Play("Coin Collect");
            ShowAtEdge(*sparks, place).WaitAndReturnToPool(0.6f);
        };
        pusher->onWon = [this](const ICPSItemData& prize, float place) { ShowWon(prize, place); };
        pusher->onShake = [this] {
            GSManager::Play("Table Shake");
            shaken->SetTrigger("Shake");
        };
        // The view learns from the result whether the tap has dropped a coin.
        view->onTap = [this](float at) { return DropCoin(at); };
    }

    Routine PlayBonus() override {
        // Read before anything is shown, so a bad response throws before the show has begun.
        std::vector<ICPSItemData> offered = ReadPrizes();
        const auto winners = flow().reels().FindShown(SymbolAttribute::Scatter1);
        GSManager::Play("Coin Win Item");
        // At most 15 steps of 0.1 seconds, so 1.5 seconds; a press ends them early. "EndChange"
        // follows either way and settles the symbols on the prize from the bonus data.
        for (int i = 0; i < 15 && !co_await PauseUnlessPressed(this, 0.1f); ++i)
            for (const auto& symbol : winners) symbol->Play("Change");
        for (const auto& symbol : winners) symbol->Play("EndChange");
        co_await display->Collect(view->pictures.at(BonusValue<int>("randomItemIndex")), view->sceneObject);
        MachineEvents::SendContentEvent("OnBGMSoundMute");
        GSManager::Play("Scatter Win");
        pusher->bar->PushFully();
        // The bar has to finish its full push before the coins are announced and the player gets
        // the table.
        co_await Sweep();
        MachineEvents::SendContentEvent("OnBGMSoundUnMute");
        MachineEvents::SendSoundEvent("StartBonusBGM");

        const int coinCount = BonusValue<int>("initialCoinCount");
        co_await flow().popups->Announce(std::to_string(coinCount), MachineText("COINS"), MachineText("COINS_DETAIL"));
        // Clears both the sum and the shown credit of an earlier bonus, before Begin can lead to
        // new wins.
        ShowCredit(earned = 0);
        pusher->Begin(std::move(offered), coinCount);
        panel->SetActive(true);
        co_await DropCoins();
        MachineEvents::SendContentEvent("OnBGMSoundMute");  // for the closing sweep
        // A count that still ran would write a smaller credit over the final one on its next
        // frame.
        StopCounting();
        ShowCredit(earned);

        // The claim is one flat list: the tokens of the caught prizes, then the pusher's coin
        // count as the last entry. Tokens 7 and 9 with a count of 3 give 7, 9, 3.
        auto decision = List<int>::Empty();
        for (const ICPSItemData& prize : pusher->GetCaught()) decision.push_back(prize.tokenId);
        decision.push_back(pusher->GetCoinCount());
        // Without the server's consent the bonus stops here, so the closing sweep isn't played.
        if (!co_await BonusUtils::ClaimBonus(bonusId, decision))
            throw std::runtime_error("the prizes of the coin pusher were not accepted");
        co_await Sweep();
    }

    // PlayBonus leaves the panel open and the pusher running; both are closed here, as is a count
    // that is still under way.
    void OnTurnEnd() override {
        StopCounting();
        for (const auto& shown : {panel, lastPushes, hint}) shown->SetActive(false);
        if (pusher->IsPlaying()) pusher->End();
    }

private:
    static constexpr float EFFECT_REACH = 150;  // so that its text isn't cut

    static std::vector<ICPSItemData> ReadPrizes() {
        std::vector<ICPSItemData> read;
        for (const Ref<Blackboard>& each : BonusValue<BlackboardList>("addedItemList")) {
            const Ref<Blackboard> event = each->GetValue<Ref<Blackboard>>("eventData");
            read.push_back({each->GetValue<int>("tokenId"), each->GetValue<int>("itemId"),
                            event->GetValue<int>("betMultiplier"), event->GetValue<int>("chargeCoinCount"),
                            event->GetValue<bool>("triggerShake"), event->GetValue<bool>("bigCoinSpawn")});
            // The type serves as an index into the pictures and the prize meters, so it is checked
            // once here, for all later uses.
            if (read.back().itemId < 0 || read.back().itemId >= PRIZES) throw std::out_of_range("no such prize");
        }
        if (read.empty()) throw std::out_of_range("a coin pusher without prizes");
        return read;
    }

    Routine Sweep() {
        const SpinButtonRest rest;
        while (pusher->bar->IsPushingFully()) co_await NextFrame();
    }

    // The player taps the table. The machine drops them when it spins by itself.
    Routine DropCoins() {
        const SpinButtonRest rest;
        while (!pusher->CanDrop() && !pusher->IsOver()) co_await NextFrame();
        // If the pusher is over before a coin could be dropped, the hint stays hidden.
        hint->SetActive(pusher->CanDrop());
        // Taps come in through onTap beside this loop, which drops coins just for auto spin. That
        // is read anew each frame, so it can be switched during the bonus. The first coin falls at
        // once, the others at least 0.2 seconds apart. The continue still waits for the next
        // frame, in the loop's header.
        for (double next = 0; !pusher->IsOver(); co_await NextFrame()) {
            const double now = World::Current().clock.time;
            if (now < next || !BlackboardUtils::FindValue<bool>("./autoSpin")) continue;
            DropCoin(pusher->spawner->RandomPlace());
            next = now + 0.2;
        }
        lastPushes->SetActive(false);
    }

    // Both taps and auto spin pass here, so neither can drop a coin while the pusher doesn't allow
    // it. The first coin takes the hint away.
    bool DropCoin(float at) {
        if (!pusher->CanDrop()) return false;
        pusher->DropCoin(at);
        hint->SetActive(false);
        return true;
    }

    void ShowCounts() {
        coins->Show(std::to_string(pusher->GetCoinCount()));
        for (int kind = 0; kind < PRIZES; ++kind) prizes.at(kind)->Show(std::to_string(pusher->GetRest(kind)));
        const int pushes = pusher->GetLastPushes();
        // With no last pushes to announce, the label is hidden and its text left as it was.
        lastPushes->SetActive(pushes > 0);
        if (pushes > 0)
            Ref(lastPushes->GetBelow<Label>())
                ->SetText(pusher->HasCaughtAll() ? MachineText("ALL_CAUGHT") : MachineText("LAST_PUSHES", {pushes}));
    }

    // The effect comes from the pool, and the caller has to send it back with WaitAndReturnToPool.
    PooledObject& ShowAtEdge(ObjectPool& pool, float place, float height = 0) const {
        PooledObject& effect = *pool.GetObject(true);
        effect.sceneObject->SetParent(view->sceneObject, false);
        Ref(effect.sceneObject->Get<Rectangle>())
            ->SetAnchoredPosition(view->GetPlaceAtEdge(place) + Vector2{0, height});
        return effect;
    }

    void ShowWon(const ICPSItemData& prize, float place) {
        GSManager::Play("Coin Collect");
        // A multiplier of 5 at a total bet of 200 wins 1000. A prize with multiplier 0 pays no
        // credit and works by its other fields.
        const int64_t win = prize.betMultiplier * BlackboardUtils::FindValue<int64_t>("./totalBetCredit");
        // In turn on several lines, so that they can be read side by side.
        const float line = static_cast<float>(wonCount++ % 4) * 40;
        // A prize that falls at 200 is shown at 150. The heights run 0, 40, 80, 120 and then begin
        // again at 0.
        PooledObject& effect = ShowAtEdge(*effects, std::clamp(place, -EFFECT_REACH, EFFECT_REACH), line);
        Ref(effect.sceneObject->GetBelow<Image>())->SetPicture(view->pictures.at(prize.itemId));
        // One text for each prize, the first that applies: a prize that shakes the table and also
        // pays shows "SHAKE", though its credit is still counted below.
        Ref(effect.sceneObject->GetBelow<Label>())
            ->SetText(prize.triggerShake          ? MachineText("SHAKE")
                      : prize.bigCoinSpawn        ? MachineText("BIG_COIN")
                      : prize.chargeCoinCount > 0 ? MachineText("ADD_COIN", {prize.chargeCoinCount})
                                                  : FormatUtility::SimpleNumberFormat(win));
        if (prize.triggerShake) Ref(effect.Get<Animator>())->SetTrigger("Shake");
        effect.WaitAndReturnToPool(1.2f);
        if (win == 0) return;
        // The sum grows at once and the shown credit follows. A win during a count starts a new
        // one from the number on display, so the credit doesn't jump.
        earned += win;
        StopCounting();
        counting = CountUp();
    }

    Routine CountUp() {
        GSManager::Play("Credit Count");
        creditPanel->SetBool("Counts", true);
        // From 300 to 1000, half the way shows 650. The product is taken in double, since a float
        // can't hold every whole number above 16,777,216.
        const int64_t from = shownCredit;
        co_await Glide(this, 0.5f, [this, from](float way) {
            ShowCredit(from + static_cast<int64_t>(static_cast<double>(earned - from) * way));
        });
        creditPanel->SetBool("Counts", false);
    }
    void StopCounting() {
        // A stopped CountUp doesn't reach its own last line, so the glow is put out here.
        counting.Stop();
        creditPanel->SetBool("Counts", false);
    }

    // Also stores what is shown, which is where the next CountUp begins.
    void ShowCredit(int64_t value) { credit->SetText(FormatUtility::CommaNumberFormat(shownCredit = value)); }

    int64_t earned = 0, shownCredit = 0;
    int wonCount = 0;
    SoleRoutine counting;
};
DESCRIBE(CDZDozerBonusController, MachineFeature,
         FIELDS(pusher, view, display, effects, sparks, shaken, coins, prizes, credit, creditPanel, panel, lastPushes,
                hint))

// Pays for the prizes that the server has accepted.
class CDZClaimCoinBonusController : public MachineFeature {
    OBJECT(CDZClaimCoinBonusController)

    Ref<MachinePopup> consolation;

    Routine PlayBonus() override {
        // Nothing earned brings the consolation; otherwise the credit is added before the total is
        // shown.
        if (BonusValue<int64_t>("earnCredit") == 0) {
            GSManager::Play("Droop");
            co_await flow().popups->Tell("🍀", MachineText("BETTER_LUCK"), MachineText("BETTER_LUCK_DETAIL"),
                                         consolation);
        } else {
            BonusUtils::AddRestOfBonusCredit();
            co_await flow().popups->ShowTotal();
        }
        MachineEvents::SendSoundEvent("StopBgm");
        // Lifts the mute that the dozer bonus set before its closing sweep.
        MachineEvents::SendContentEvent("OnBGMSoundUnMute");
        // The symbols still show the prize that they became; "Revert" brings back their coin
        // count.
        for (const auto& symbol : flow().reels().FindShown(SymbolAttribute::Scatter1)) symbol->Play("Revert");
    }
};
DESCRIBE(CDZClaimCoinBonusController, MachineFeature, FIELDS(consolation))

// Coins that the reels show fall onto the table, and are kept for the next bonus at that bet.
class CDZBaseCoinDropController : public BetFeature {
    OBJECT(CDZBaseCoinDropController)

    Ref<CoinPusherController> pusher;
    Ref<Meter> coins;

    // The bonus takes them all, and shows that as it begins.
    Routine AfterStop() override {
        // With a bonus still to come, the new coins are neither counted nor dropped.
        if (ContentBlackboardUtils::GetNextUnusedBonusResponse(ContentBlackboard::Spin())) co_return;
        // Added, because coins of an earlier spin may still be falling.
        coinCount += SpinValue<int>("wonCoinTotalValueCount");
        const int before = std::exchange(countOfBet, BetValue<int>("coinCount"));
        // The part of the rise that the plate holds back: from 40 to 45 it is 5, so the plate
        // starts at 40 and gains one with each of the next 5 coins. A count that has dropped holds
        // back nothing.
        coinForCount = std::max(0, countOfBet - before);
        ShowCount();
        co_return;
    }

    void OnUpdate() override {
        const double now = World::Current().clock.time;
        // Coins wait while the pusher plays and fall afterwards, one every 0.16 seconds at most.
        if (coinCount == 0 || now < nextFall || pusher->IsPlaying()) return;
        nextFall = now + 0.16;
        --coinCount;
        pusher->spawner->SpawnCoin(pusher->spawner->RandomPlace());
        if (coinForCount > 0) --coinForCount;
        coins->Update(GetCount());
    }

    void OnTurnEnd() override {
        countOfBet = BetValue<int>("coinCount");
        ShowCount();
    }

protected:
    void OnBetChanged() override {
        // What was held back belonged to the former bet's count. The coins themselves go on
        // falling, but the plate shows the new bet's full count at once.
        coinForCount = 0;
        countOfBet = BetValue<int>("coinCount");
        ShowCount();
    }

private:
    std::string GetCount() const {
        // While coins fall, the plate gives the count reached so far and how many are still to
        // come.
        if (coinCount > 0) return MachineText("FALLING", {countOfBet - coinForCount, coinCount});
        return BetValue<bool>("isFull") ? MachineText("FULL", {countOfBet}) : std::to_string(countOfBet);
    }
    void ShowCount() const { coins->Show(GetCount()); }

    int coinCount = 0;     // that are still to fall
    int coinForCount = 0;  // of these, that the plate doesn't show yet
    int countOfBet = 0;
    double nextFall = 0;
};
DESCRIBE(CDZBaseCoinDropController, BetFeature, FIELDS(pusher, coins))

}

}

/*
 * Runs a coin pusher next to the reels. Outside the bonus, won coins fall onto the table by
 * themselves. In the bonus the player drops them, the detect area hands over what falls off, and
 * each caught prize is booked at once while its effect and the credit follow later in OnUpdate.
 * PlayBonus leads through it: read the prizes, sweep the table, lay it out, let the player drop,
 * then claim the caught prizes. A second controller pays the claimed credit, and OnTurnEnd puts
 * the table back.
 */
#include "core/text/FormatUtility.h"
#include "machines/CDZ/CDZTableView.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Meter.h"
#include "slot/machine/symbols/TableSymbolBehaviour.h"

namespace ZaruDovido::Slot::CDZ {

namespace {

// Shows how many coins it drops, and in the bonus the prize that it has become.
class CDZCoinSymbol : public TableSymbolBehaviour {
    OBJECT(CDZCoinSymbol)

protected:
    void OnEntry() override {
        ShowCoins();
        TableSymbolBehaviour::OnEntry();
    }
    bool PlayOtherState(const std::string& name) override {
        if (name == "EndChange") {
            // Sprite 0 is the coin itself, so item 0 has sprite 1.
            SetSprite(1 + BonusValue<int>("randomItemIndex"));
            look().text->SetText("");
            return true;
        }
        if (name != "Revert") return TableSymbolBehaviour::PlayOtherState(name);
        ShowCoins();
        return true;
    }

private:
    void ShowCoins() const {
        SetSprite(0);
        // The index counts from 0: an index of 2 shows +3.
        look().text->SetText(fmt::format("+{}", 1 + CustomNumber("index")));
    }
};
DESCRIBE(CDZCoinSymbol, TableSymbolBehaviour)

// What falls off the table comes here.
class CoinDetectArea : public Component {
    OBJECT(CoinDetectArea)

    std::function<void(CDZItem&)> onCaught;

    void OnZoneEnter(Collider& other) override {
        // Colliders without an item are ignored, and an item is handed on only if its Catch
        // returns true.
        if (CDZItem* const item = other.Get<CDZItem>(); item && item->Catch() && onCaught) onCaught(*item);
    }
};
DESCRIBE(CoinDetectArea, Component)

// Coins that the reels show fall onto the table, and are kept for the next bonus at that bet. There the player drops
// them himself: the prizes that they push over the edge are his.
class CDZDozerBonusController : public BetFeature {
    OBJECT(CDZDozerBonusController)

    Ref<CDZTableView> view;
    Ref<CoinDetectArea> area;
    Ref<ObjectPool> effects;
    Ref<Meter> coins;
    std::vector<Ref<Meter>> prizes;  // by item type
    Ref<Label> credit;
    Ref<SceneObject> panel, lastPushes;

    void OnCreate() override {
        area->onCaught = [this](CDZItem& item) { Take(item); };
        view->onTap = [this](float at) {
            // Taps count only while the player may drop, so they do nothing during the sweep, the
            // layout and the last pushes.
            if (canDrop) DropCoin(at);
        };
        bar().onEndPush = [this] { OnEndPush(); };
    }

    Routine AfterStop() override {
        const int won = SpinValue<int>("wonCoinTotalValueCount");
        coinCount += won;
        // The bet's own count has these coins already. The plate holds them back and adds each one
        // as it falls: with 12 stored and 3 won it shows 9, then 10, 11 and 12.
        coinForCount = won;
        ShowCoinsOfBet();
        co_return;
    }

    void OnUpdate() override {
        const double now = World::Current().clock.time;
        // In the bonus the same count belongs to the player, so nothing may fall by itself.
        if (!isPlaying && coinCount > 0 && now >= nextFall) {
            spawner().SpawnCoinRandomPos();
            --coinCount;
            nextFall = now + 0.16;
            if (coinForCount > 0) --coinForCount, ShowCoinsOfBet();
        }
        // One effect at a time, 0.3 seconds apart. Each brings the next offered prize onto the
        // table, in place of the one that was caught.
        if (!caught.empty() && now >= nextEffect) {
            nextEffect = now + 0.3;
            const Caught next = caught.front();
            caught.erase(caught.begin());
            ShowCaught(next);
            DropOneItem();
        }
        // Shakes that come together are played one after another, a second each.
        if (shakeCount > 0 && now >= shakeEnd) {
            --shakeCount;
            shakeEnd = now + 1;
            Shake();
        }
        if (shownCredit < earned) {
            GSManager::Play("Credit Count");
            // A twentieth of the whole in each update, but at least 1 and never beyond it: 1000
            // are counted up in steps of 50.
            ShowCredit(std::min(earned, shownCredit + std::max<int64_t>(1, earned / 20)));
        }
    }

    Routine PlayBonus() override {
        // Before anything else, as it throws on prizes that can't be played, and the table is then
        // still as it was.
        ReadPrizes();
        isPlaying = true;
        // Replaces the number of coins that were still to fall from earlier stops.
        coinCount = BonusValue<int>("initialCoinCount");
        const auto winners = flow().reels().FindShown(SymbolAttribute::Scatter1);
        for (const auto& symbol : winners) symbol->Play("Win");
        GSManager::Play("Coin Win Item");
        co_await PauseUnlessPressed(this, 1.5f);
        for (const auto& symbol : winners) symbol->Play("EndChange");
        // Clears the table while the announcement is shown. Sweep then waits only for what remains
        // of that push.
        bar().PushFully();
        MachineEvents::SendSoundEvent("StartBonusBGM");
        co_await flow().popups->Announce(std::to_string(coinCount), MachineText("COINS"), MachineText("COINS_DETAIL"));
        co_await Sweep();
        co_await LayOut();
        // Whatever falls before this is just returned and wins nothing.
        isCounting = canDrop = true;
        co_await DropCoins();
        // What the last full push sweeps down must not add to the prizes that are about to be
        // claimed.
        isCounting = false;
        ShowCredit(earned);

        // The claim lists the caught prizes in their order, and the coins left over as its last
        // entry: prizes 4 and 7 with 3 coins make 4, 7, 3. It is a copy, since IsEmptied goes by
        // the length of tokens.
        List<int> decision = tokens.Copy();
        decision.push_back(coinCount);
        if (!co_await BonusUtils::ClaimBonus(bonusId, decision))
            throw std::runtime_error("the prizes of the coin pusher were not accepted");
        // Waits for the full push that OnEndPush began after the last of the small ones.
        co_await Sweep();
    }

    void OnTurnEnd() override {
        // Other turns end here, so that coins won by a spin can go on falling.
        if (!std::exchange(isPlaying, false)) return;
        isCounting = canDrop = false;
        coinCount = coinForCount = shakeCount = pushCount = 0;
        // Stops the counting in OnUpdate.
        shownCredit = earned;
        caught.clear();
        bar().CancelFullPush();
        panel->SetActive(false);
        lastPushes->SetActive(false);
        for (const CDZItem* const item : spawner().GetItems()) item->Return();
        spawner().SpawnInitialCoin();
        // Needs isPlaying to be false already, as it shows nothing during the bonus.
        ShowCoinsOfBet();
    }

protected:
    void OnBetChanged() override {
        // The coins held back on the plate belonged to the former bet.
        coinForCount = 0;
        ShowCoinsOfBet();
    }

private:
    static constexpr size_t MOST_AT_ONCE = 10;
    static constexpr int LAST_PUSHES = 3;  // the first only tells of the others

    struct Caught {
        ICPSItemData prize;
        Vector2 place;
    };

    CDZPushBar& bar() const { return *view->bar; }
    CDZCoinSpawner& spawner() const { return *view->spawner; }
    // Each caught prize adds one token, so equal numbers mean that none is left to win.
    bool IsEmptied() const { return tokens.size() >= offered.size(); }
    // Also true for the second after the last shake began, while things may still slide over the
    // edge.
    bool IsShaking() const { return shakeCount > 0 || World::Current().clock.time < shakeEnd; }

    void ReadPrizes() {
        // Filled and tested apart from the fields, so that a bad entry leaves the former prizes
        // untouched.
        std::vector<ICPSItemData> read;
        for (const Ref<Blackboard>& each : BonusValue<BlackboardList>("addedItemList")) {
            const Ref<Blackboard> event = each->GetValue<Ref<Blackboard>>("eventData");
            read.push_back({each->GetValue<int>("tokenId"), each->GetValue<int>("itemId"),
                            event->GetValue<int>("betMultiplier"), event->GetValue<int>("chargeCoinCount"),
                            event->GetValue<bool>("triggerShake"), event->GetValue<bool>("bigCoinSpawn")});
            // ShowCounts uses this number as an index without a test of its own.
            if (read.back().itemId < 0 || read.back().itemId >= PRIZES) throw std::out_of_range("no such prize");
        }
        if (read.empty()) throw std::out_of_range("a coin pusher without prizes");
        offered = std::move(read);
        tokens = List<int>::Empty();
        dropCount = 0;
        earned = shownCredit = 0;
    }

    Routine Sweep() {
        while (bar().IsPushingFully()) co_await NextFrame();
    }

    Routine LayOut() {
        panel->SetActive(true);
        ShowCredit(0);
        ShowCounts();
        spawner().SpawnInitialCoin();
        co_await Seconds(0.6f);
        // At most ten lie there at first. The others follow as prizes are caught.
        while (dropCount < std::min(offered.size(), MOST_AT_ONCE)) {
            DropOneItem();
            co_await Seconds(0.2f);
        }
        co_await Seconds(0.5f);
    }

    // A prize that brings coins or shakes the table during the last pushes lets the player go on.
    Routine DropCoins() {
        EventWatch press(MachineEvents::SPIN_BUTTON, MachineEvents::SPIN_BUTTON);
        // The player goes on while there is a prize to win and either a coin to drop or a shake
        // under way.
        const auto canGoOn = [this] { return !IsEmptied() && (coinCount > 0 || IsShaking()); };
        while (canGoOn()) {
            canDrop = true;
            for (double next = 0; canGoOn(); co_await NextFrame()) {
                const double now = World::Current().clock.time;
                // The press is taken even if it comes too early, so presses within 0.2 seconds of
                // a drop are lost rather than saved up. Automatic spinning counts as a press that
                // never ends.
                const bool isAsked = std::exchange(press.heard, std::nullopt).has_value() ||
                                     BlackboardUtils::FindValue<bool>("./autoSpin");
                if (!isAsked || now < next) continue;
                DropCoin(spawner().RandomPlace());
                next = now + 0.2;
            }
            canDrop = false;
            pushCount = LAST_PUSHES;
            while (pushCount > 0 && !canGoOn()) co_await NextFrame();
            pushCount = 0;
            lastPushes->SetActive(false);
        }
    }

    void OnEndPush() {
        // Pushes end all the time, and outside the last ones this is 0.
        if (pushCount == 0) return;
        // From 3, the first push to end announces 2, the second 1, and the third starts the full
        // push instead.
        if (--pushCount == 0) return bar().PushFully();
        lastPushes->SetActive(true);
        Ref(lastPushes->GetBelow<Label>())->SetText(MachineText("LAST_PUSHES", {pushCount}));
        GSManager::Play("Last Push");
    }

    void DropCoin(float at) {
        if (coinCount <= 0) return;
        --coinCount;
        spawner().SpawnCoin(at);
        ShowCounts();
    }

    void DropOneItem() {
        if (!isPlaying || dropCount >= offered.size()) return;
        spawner().SpawnItem(offered[dropCount++]);
        ShowCounts();
    }

    void Take(const CDZItem& item) {
        // Coins that fall off are worth nothing, but go back like everything else.
        if (item.type != ItemType::COIN && isCounting) {
            OnItemDrop(item.itemData);
            const Vector2 room = view->GetRectangle().GetSize() * 0.42f, place = view->GetPlace(*item.sceneObject);
            // The effect appears at the lower edge, under the place of the fall, and stays within
            // 42 percent of the size on each side of the middle. With a width of 800, x is kept
            // from -336 to 336.
            caught.push_back({item.itemData, {std::clamp(place.x, -room.x, room.x), -room.y}});
        }
        item.Return();
    }

    void OnItemDrop(const ICPSItemData& prize) {
        tokens.push_back(prize.tokenId);
        // Coins and shakes count from this moment, not from the effect, as canGoOn must see them
        // before the last pushes are over.
        coinCount += prize.chargeCoinCount;
        shakeCount += prize.triggerShake;
        if (prize.bigCoinSpawn) spawner().SpawnBigCoin();
        // A multiplier of 5 at a total bet of 200 earns 1000. OnUpdate lets the shown credit catch
        // up.
        earned += prize.betMultiplier * BlackboardUtils::FindValue<int64_t>("./totalBetCredit");
        ShowCounts();
    }

    void ShowCaught(const Caught& what) const {
        GSManager::Play("Coin Collect");
        const ICPSItemData& prize = what.prize;
        // One text for each prize, even if it does several things: a shake goes before a big coin,
        // that before coins, and the credit is shown only if there is none of these.
        const std::string text =
            prize.triggerShake   ? MachineText("SHAKE")
            : prize.bigCoinSpawn ? MachineText("BIG_COIN")
            : prize.chargeCoinCount > 0
                ? MachineText("ADD_COIN")
                : FormatUtility::SimpleNumberFormat(prize.betMultiplier *
                                                    BlackboardUtils::FindValue<int64_t>("./totalBetCredit"));
        PooledObject& effect = *effects->GetObject(true);
        effect.sceneObject->SetParent(view->sceneObject, false);
        Ref(effect.sceneObject->Get<Rectangle>())->SetAnchoredPosition(what.place);
        Ref(effect.sceneObject->GetBelow<Label>())->SetText(text);
        effect.WaitAndReturnToPool(2);
    }

    // Everything hops, and a little towards the edge.
    void Shake() const {
        GSManager::Play("Table Shake");
        for (const CDZItem* const item : spawner().GetItems())
            Ref(item->Get<Body>())->AddForce({0, 0.8f, -0.7f}, ForceMode::VelocityChange);
    }

    // Sets shownCredit in the same step, so the label and the counter can't differ.
    void ShowCredit(int64_t value) { credit->SetText(FormatUtility::CommaNumberFormat(shownCredit = value)); }

    void ShowCounts() const {
        coins->Show(std::to_string(coinCount));
        std::array<int, PRIZES> left{};
        // Counts the prizes that are still to come onto the table, not those that lie on it. There
        // must be a meter for each kind.
        for (size_t i = dropCount; i < offered.size(); ++i) ++left[offered[i].itemId];
        for (int kind = 0; kind < PRIZES; ++kind) prizes.at(kind)->Show(std::to_string(left[kind]));
    }

    void ShowCoinsOfBet() const {
        if (!isPlaying) coins->Show(std::to_string(std::max(0, BetValue<int>("coinCount") - coinForCount)));
    }

    std::vector<ICPSItemData> offered;
    size_t dropCount = 0;  // of them, so far
    List<int> tokens;      // of those that are caught
    std::vector<Caught> caught;
    int coinCount = 0;     // that are still to fall, by themselves or by the player's hand
    int coinForCount = 0;  // of these, that the plate doesn't show yet
    int shakeCount = 0, pushCount = 0;
    double nextFall = 0, nextEffect = 0, shakeEnd = 0;
    int64_t earned = 0, shownCredit = 0;
    bool isPlaying = false, isCounting = false, canDrop = false;
};
DESCRIBE(CDZDozerBonusController, BetFeature, FIELDS(view, area, effects, coins, prizes, credit, panel, lastPushes))

// Pays for the prizes that the server has accepted.
class CDZClaimCoinBonusController : public MachineFeature {
    OBJECT(CDZClaimCoinBonusController)

    Routine PlayBonus() override {
        // Turns the symbols back from prizes into coins, before either popup is shown.
        for (const auto& symbol : flow().reels().FindShown(SymbolAttribute::Scatter1)) symbol->Play("Revert");
        if (BonusValue<int64_t>("earnCredit") == 0)
            co_return co_await flow().popups->Announce("0", MachineText("BETTER_LUCK"),
                                                       MachineText("BETTER_LUCK_DETAIL"));
        BonusUtils::AddRestOfBonusCredit();
        co_await flow().popups->ShowTotal();
    }
};
DESCRIBE(CDZClaimCoinBonusController, MachineFeature)

}

}

/*
 * Runs the tower's screen, from building its floors to paying out, and the popup that asks before
 * leaving. SetUp builds lamps and floors from the prize list, draws the state and wires the
 * buttons. A tap on spin enters Play, which repeats PlayOnce under auto play; Spin asks the
 * server, stops the reels at its answer, lets the coins climb and, on a jackpot, plays the extra
 * reel and takes the prize. GemJackpotUtils holds progress and prizes, and the Show methods draw
 * from it. While busy is set no second spin starts; turning marks the part in which a tap hurries
 * the reels.
 */
#include "analytics/AEUtils.h"
#include "analytics/GameEvents.h"
#include "app/ads/AdsUtils.h"
#include "app/objects/MetaObjectUtils.h"
#include "app/popup/CommonPopups.h"
#include "core/files/PlayerPrefsUtils.h"
#include "core/math/TweenUtils.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Temporarily.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/layout/Rectangle.h"
#include "events/AsyncActionUtils.h"
#include "events/Trigger.h"
#include "meta/gem_jackpot/GemPacks.h"
#include "meta/gem_jackpot/GoldTower.h"
#include "meta/mini_slot/MiniSlot.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "state/PlayerRecord.h"
#include "state/rules/NumberUtils.h"
#include "views/MetaContextElementUtils.h"
#include "views/effects/Busy.h"
#include "views/effects/ChaseTypeLong.h"
#include "views/icons/ProfilePicture.h"
#include "views/metagames/CommonMetaGamePlayButton.h"
#include "views/metagames/MetaGameScreen.h"
#include "wire/enums/Inbox.h"
#include "wire/messages/Event.h"
#include "wire/messages/Game.h"
#include "wire/messages/Session.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;
using TowerJackpot = GemJackpotJackpotSymbolType;

namespace {

constexpr struct {
    TowerJackpot type;
    const char *plate, *popup;
} JACKPOTS[] = {{TowerJackpot::MINI, "Jackpot Mini/Text", "Popup Gem Jackpot Win Mini Jackpot Scene"},
                {TowerJackpot::MINOR, "Jackpot Minor/Text", "Popup Gem Jackpot Win Minor Jackpot Scene"},
                {TowerJackpot::MAJOR, "Jackpot Major/Text", "Popup Gem Jackpot Win Major Jackpot Scene"},
                {TowerJackpot::GRAND, "Jackpot Grand/Text", "Popup Gem Jackpot Win Grand Jackpot Scene"}};

constexpr GlobalErrorHandler::Refusal IS_OVER{Error::INVALID_GEM_JACKPOT_REQUEST_ERROR};  // which the screen tells

}

// A tower that is climbed for gems. Each coin on the reels lights a lamp; three of them are a floor with its prize,
// which the player takes when he leaves. The jackpots are beyond the last one.
class GemJackpotSceneController : public MetaGameScreen {
    OBJECT(GemJackpotSceneController)

protected:
    void SetUp() override {
        MetaGameScreen::SetUp();
        BiEventUtils::SendGemJackpotIcon(GoldTower::IsFreeSpinReady(), GetContextId());
        SetActive("User Gem", StateValue<bool>{"/gemJackpotEnterInfo/enabledGemJackpotGemDisplay"}());
        // Must come before ShowState, which lights the lamps and divides by their number.
        MakeSteps();
        Find("Lift").Get<ProfilePicture>()->Show(Read<Ref<Blackboard>>("/me"));
        ShowState();
        Find("Button Spin").Get<CommonMetaGamePlayButton>()->Init(sceneObject, "OnClickStartSpin");
        // The button stays live while the reels turn, since a tap then hurries them, and is dead
        // while the climb, a prize or an offer follows. The flags may still change once the screen
        // is closed, hence the check.
        busy.onChanged = turning.onChanged = Act<>([this] {
            if (!IsClosed()) Find("Button Spin").Get<CommonMetaGamePlayButton>()->SetReady(!busy || turning);
        });
        OnEvent("OnClickStartSpin", &GemJackpotSceneController::Play);
        OnClick("Button Free Spin", &GemJackpotSceneController::ClaimFreeSpin);
        OnClick("Button Close", [this] {
            // A further tap does nothing while the first one still waits for a spin or an answer.
            if (!leaving.IsRunning()) leaving = Leave();
        });
        OnClick("Button Info", &GemJackpotSceneController::Explain);
        OnEvent("OnFreeSpinReady", &GemJackpotSceneController::ShowFreeSpin);
        GoldTower::ShowOffers(Find("Event Badge"), "GEM_JACKPOT_REWARD_MULTIPLY_MAIN_TEXT_1",
                              "GEM_JACKPOT_SPIN_GEM_SALE_MAIN_TEXT");
        ShowFreeSpin();
        // It runs on by itself; busy holds off a spin until the reels are built.
        PrepareReels();
        ShowEventPrizes();
        if (PlayerPrefsUtils::IsFirstTime("GEM_JACKPOT_FIRST_VISIT")) Explain();
    }

private:
    static constexpr int STEPS_OF_A_FLOOR = 3;
    static constexpr float STEP_SECONDS = 0.12f, FLIGHT_SECONDS = 0.4f;

    void Explain() {
        MetaPopupUtils::OpenCommonInformationPopupCoroutine(sceneObject,
                                                            {.pageCount = 2,
                                                             .infoTemplateFormat = "Gem Jackpot Information {0}",
                                                             .infoTextFormat = "GEM_JACKPOT_INFO_{0}",
                                                             .bundle = "mggemjackpotcontents"})
            .Start(this);
    }

    void OnEventOver() override { EndVisit(); }
    void EndVisit() {
        End(StringTableUtils::GetGlobalText(GemJackpotUtils::GetRewardCredit() > 0 ? "GEM_JACKPOT_OVER_WITH_PRIZE"
                                                                                   : "GEM_JACKPOT_CLOSED"));
    }
    bool IsCalm() const override { return !busy; }
    Routine TakeWhatIsLeft() override {
        if (GemJackpotUtils::GetRewardCredit() > 0) co_await TakePrize();
    }

    MiniSlot& Slot(const char* path) const { return *Find(path).Get<MiniSlot>(); }

    void MakeSteps() {
        const auto prizes = GemJackpotUtils::SlotReelRewardList();
        // From the ground up, each floor from the left.
        const auto make = [this](const char* asset, const char* area, std::vector<Element>& all, int ofAFloor) {
            SceneObject* const made = MetaObjectUtils::MakePrefab("mggemjackpotcontents", asset, Find(area).GetObject(),
                                                                  {}, fmt::format("{} {:02}", asset, all.size() + 1));
            // Each new floor goes in front of the older ones: lamps 1 to 3 take places 0 to 2, and
            // so do lamps 4 to 6, which push them back. With one to a floor the place is 0 each
            // time.
            made->SetIndex(static_cast<int>(all.size()) % ofAFloor);
            all.push_back(Element::Of(made));
        };
        // Entry 0 of the prizes gets no lamp. A list of 10 makes 9 lamps, and floors at steps 1, 4
        // and 7.
        for (int step = 1; step < std::ssize(prizes); ++step) {
            make("Win Gold", "Win Base Area", lamps, STEPS_OF_A_FLOOR);
            if (step % STEPS_OF_A_FLOOR != 1) continue;
            make("Win Reward", "Win Reward Area", floors, 1);
            ShowFloorPrize(std::ssize(floors) - 1);
        }
    }

    // What an event makes of a prize, once that is told.
    int64_t GetNumerator() const { return areEventsTold ? GemJackpotUtils::EventRewardMultiply() : 100; }
    void ShowFloorPrize(int64_t floor) const {
        // The first step of a floor gives its prize: floor 2 reads entry 7.
        const int64_t prize = GemJackpotUtils::SlotReelRewardList()[floor * STEPS_OF_A_FLOOR + 1];
        floors[floor].Find("Text").SetGlobalText("SHORT_NUMBER",
                                                 NumberUtils::GetMultiplierNumeratorValue(prize, GetNumerator()));
    }

    // They change one after the other, from the ground up.
    Routine ShowEventPrizes() {
        constexpr float DELAY = 0.8f, NEXT = 0.1f;
        const bool isMore = GemJackpotUtils::EventRewardMultiply() > 100,
                   isLess = GemJackpotUtils::EventSpinGemSale() < 100;
        if (isMore || isLess) co_await Seconds(DELAY);
        // From here GetNumerator and ShowPrice give the event's values, so a redraw that comes
        // from a spin shows them too. Setting it before the wait would spoil the change that the
        // player is to see.
        areEventsTold = true;
        if (isMore) {
            GSManager::Play("Meta_Gemjackpot_Multiply");
            for (int64_t floor = 0; floor < std::ssize(floors); ++floor) {
                ShowFloorPrize(floor);
                floors[floor].Get<Animator>()->SetTrigger("Change");
                co_await Seconds(NEXT);
            }
            ShowJackpots();
            for (const auto& jackpot : JACKPOTS) Find(jackpot.plate).Get<Animator>()->SetTrigger("Change");
            co_await Seconds(DELAY);
        }
        if (!isLess) co_return;
        GSManager::Play("Meta_Gemjackpot_Multiply");
        ShowPrice();
        Find("Button Spin/Text").Get<Animator>()->SetTrigger("Change");
    }

    void ShowState() {
        ShowProgress(GemJackpotUtils::NextProgress());
        ShowJackpots();
        ShowPrice();
    }
    void ShowJackpots() const {
        for (const auto& jackpot : JACKPOTS)
            if (jackpot.type != TowerJackpot::GRAND)
                SetNumber(jackpot.plate, GemJackpotUtils::GetJackpotCredit(jackpot.type, GetNumerator()));
        // The grand one has a call of its own, since it keeps growing; HoldGrand stops that for
        // the time of a spin's outcome.
        GoldTower::ShowGrandJackpot(Find("Jackpot Grand/Text"), GetNumerator());
    }
    // At what it pays, until the spin is told.
    void HoldGrand() const {
        Find("Jackpot Grand/Text").Get<ChaseTypeLong>()->Stand();
        SetNumber("Jackpot Grand/Text", GemJackpotUtils::GetJackpotCredit(TowerJackpot::GRAND, GetNumerator()));
    }
    void ShowProgress(int steps) {
        for (int i = 0; i < std::ssize(lamps); ++i) lamps[i].Find("Light").SetActive(i < steps);
        // Only the floor being climbed is lit: step 4 is above 3 and not above 6, so it lights
        // floor 1, while step 3 still belongs to floor 0. At 0 none is lit.
        for (int i = 0; i < std::ssize(floors); ++i)
            floors[i].Find("Light").SetActive(steps > i * STEPS_OF_A_FLOOR && steps <= (i + 1) * STEPS_OF_A_FLOOR);
        height = static_cast<float>(steps) / static_cast<float>(lamps.size());
        // The first call places the lift without a ride. A ride under way is left alone, since
        // RideLift reads the height anew in each frame.
        if (!liftHeight) PlaceLift(height);
        else if (!ride.IsRunning()) ride = RideLift();
    }
    // It is the slower the nearer it comes.
    Routine RideLift() {
        constexpr float SPEED = 6, NEAR = 0.002f;
        while (std::abs(height - *liftHeight) > NEAR) {
            // At 60 frames a second it covers a tenth of what is left in each frame; the cap of 1
            // keeps a long frame from carrying it past the goal.
            PlaceLift(*liftHeight + (height - *liftHeight) * std::min(1.0f, SPEED * World::Current().clock.delta));
            co_await NextFrame();
        }
        PlaceLift(height);
    }
    void PlaceLift(float share) {
        liftHeight = share;
        Find("Gold").Get<CanvasGroup>()->alpha = share;
        const Ref lift = Find("Lift").Get<Rectangle>();
        // Anchor and pivot share one value, so the lift stays within its parent: at 0 its lower
        // edge rests on the bottom, at 1 its upper edge meets the top.
        lift->SetAnchors({0.5f, share}, {0.5f, share});
        lift->SetPivot({0.5f, share});
        lift->SetAnchoredPosition({});
    }
    void ShowPrice() const {
        SetNumber("User Gem/Text", GetMyGem());
        // While there are free spins, their number takes the place of the price.
        if (const int count = GemJackpotUtils::FreeSpinCount())
            return SetGlobalText("Button Spin/Text", "GEM_JACKPOT_USE_FREE_BUTTON_TEXT", count);
        SetGlobalText("Button Spin/Text", "GEM_JACKPOT_USE_GEM_BUTTON_TEXT",
                      areEventsTold ? GemJackpotUtils::GemForSpinSale() : GemJackpotUtils::GemForSpin());
    }
    void ShowFreeSpin() const {
        const bool isReady = GoldTower::IsFreeSpinReady();
        // Until the spin is ready the button carries the timer; after that it stays only if IsFree
        // agrees to its ad.
        SetActive("Button Free Spin", !isReady || AdsUtils::IsFree(GetAd()));
        Find("Button Free Spin").SetBool(isReady);
        SetActive("Button Free Spin/Text", isReady);
        SetActive("Button Free Spin/Remaining Timer", !isReady);
        if (isReady) return;
        // At its end the timer sends OnFreeSpinReady, which SetUp has tied to this method, so the
        // button changes by itself.
        MetaContextElementUtils::SetCommonRemainingTimer(Find("Button Free Spin/Remaining Timer"),
                                                         {.targetTimestamp = GoldTower::GetNextFreeSpin(),
                                                          .textFormatKey = "TIME_FORMAT_HHMMSS_TOTALHOUR",
                                                          .outputFormatKey = "GEM_JACKPOT_FREE_SPIN_IN",
                                                          .useCommonTimer = true,
                                                          .caller = sceneObject,
                                                          .endEvent = "OnFreeSpinReady"});
    }

    Routine PrepareReels() {
        List<int> stops;
        // Places count from 1 on the blackboard and from 0 on the reels: 1 and 5 become 0 and 4.
        for (const int place : Read<List<int>>("initialSlotReelSetIndexList")) stops.push_back(place - 1);
        // Kept at once, since a spin that fails goes back to these stops.
        lastStops = stops;
        const Busy::With building(busy);
        co_await Slot("Slot Area").Build(stops);
    }

    // What fails ends the spin, and lets the player leave.
    Routine Play() {
        // A tap on turning reels hurries them; busy is set then as well, so the next line ends the
        // call and no second spin starts.
        if (turning) Slot("Slot Area").Hurry();
        if (busy || IsEnding()) co_return;
        const Busy::With playing(busy);
        const Ref button = Find("Button Spin").Get<CommonMetaGamePlayButton>();
        while (co_await PlayOnce() && button->PlaysOn() && !IsEnding()) continue;
        // Reached after a failure as well, so that auto play doesn't stay switched on with no spin
        // under way.
        button->SetAutoPlay(false);
    }

    // Whether auto play goes on: with the last free spin it ends, as it costs gems from then on.
    Task<bool> PlayOnce() {
        if (GemJackpotUtils::CheckGemJackpotTrySpin()) co_return co_await Spin();
        // There isn't enough for a spin. The offer may change the gems, so the price is drawn
        // anew, and the player has to tap again himself.
        co_await GemPacks::Offer(sceneObject);
        ShowPrice();
        co_return false;
    }

    // No answer tells how many free spins are left, so each request waits for the one before.
    Routine AwaitAnswer() {
        while (isAsking) co_await NextFrame();
    }
    Task<ServerAnswer<GemJackpotSpinResponse>> AskForSpin() {
        // Goes back to false on every way out, a failure included; otherwise AwaitAnswer would
        // wait for good.
        const Temporarily asks(isAsking, true);
        co_return co_await Ask(KorvaneClientAPI::RequestGemJackpotSpin,
                               {.slotEnterContextId = GemJackpotUtils::slotEnterContextID},
                               {.refusals = {IS_OVER, {Error::NOT_ENOUGH_GEM_ERROR, "GEM_JACKPOT_NO_GEMS"}},
                                .showsLoading = false,
                                .apply = GemJackpotUtils::TakeSpin});
    }

    Task<bool> Spin() {
        // StartSpin may take a free spin, so a claim under way must be answered first.
        co_await AwaitAnswer();
        // An optional, so that turning can end before this method does: when the reels have
        // stopped, while busy stays set for the climb.
        std::optional<Busy::With> turn(turning);
        const bool isFree = GemJackpotUtils::StartSpin();
        ShowPrice();
        const Ref bulbs = Find("Bulbs").Get<Animator>();
        bulbs->SetBool("isSpin", true);
        // The reels start before the request, so the wait for the server passes while they turn.
        Slot("Slot Area").Spin();
        const auto answer = co_await AskForSpin();
        // Without an answer lastStops still holds the old stops, so the reels go back to where
        // they stood, and a free spin that was taken is given back.
        if (answer) {
            lastStops = answer->slotReelSetResultIndexList;
            HoldGrand();
        } else if (isFree) GemJackpotUtils::FreeSpinCount.Set(GemJackpotUtils::FreeSpinCount() + 1);
        ShowPrice();
        co_await Slot("Slot Area").StopAt(lastStops);
        turn.reset();
        bulbs->SetBool("isSpin", false);
        // Waits until here so that the visit doesn't end while the reels still turn.
        if (answer.error.errorCode == IS_OVER.error) EndVisit();
        if (!answer) co_return false;
        bulbs->SetBool("isWin", GemJackpotUtils::NextProgress() > GemJackpotUtils::PrevProgress());
        co_await Climb();
        bulbs->SetBool("isWin", false);
        if (GemJackpotUtils::CheckGemJackpotBonus()) co_await PlayJackpot();
        else ShowJackpots();
        // A paid spin lets auto play go on. A free one does so while others are left: with 1 left
        // it goes on, with 0 it stops.
        co_return !isFree || GemJackpotUtils::FreeSpinCount() > 0;
    }

    // Coins light up and ring as they land, and towers that follow each other from the left do so higher and higher.
    void PlayReelStop(int reel) {
        const auto shows = [&](int column, GemJackpotSlotSymbolType wanted) {
            return Slot("Slot Area").GetSymbol(column, 0) == static_cast<int>(wanted);
        };
        // Counts jackpots from reel 0 without a gap. At reel 2, jackpots on 0, 1 and 2 give 3,
        // which is above 2 and rings as a chain; with a coin on reel 1 the count stays at 1, and
        // the jackpot on reel 2 stops like a plain symbol.
        int towers = 0;
        while (towers <= reel && shows(towers, GemJackpotSlotSymbolType::JACKPOT)) ++towers;
        if (towers > reel || shows(reel, GemJackpotSlotSymbolType::COIN)) Slot("Slot Area").LightUp(reel, 0);
        if (towers > reel) GSManager::Play("Meta_Gemjackpot_Bonusstop" + std::to_string(reel));
        else if (shows(reel, GemJackpotSlotSymbolType::COIN)) GSManager::Play("Meta_Gemjackpot_Coinstop");
        else GSManager::Play("Meta_Gemjackpot_Reelstop");
    }

    // The coins fly to the windows that they light up.
    Routine Climb() {
        const int before = GemJackpotUtils::PrevProgress(),
                  after =
                      std::min<int>(GemJackpotUtils::NextProgress(), std::ssize(lamps));  // a jackpot is beyond them
        // Five jackpots in the row make a tower; the coins are marked only without one.
        const bool isTower = Slot("Slot Area").ShowWin(static_cast<int>(GemJackpotSlotSymbolType::JACKPOT), 0) == 5;
        if (!isTower && after > before) Slot("Slot Area").ShowWin(static_cast<int>(GemJackpotSlotSymbolType::COIN), 0);
        if (isTower) GSManager::Play("Meta_Gemjackpot_Bonussymbol");
        std::vector<int> coins;
        for (int reel = 0; reel < std::ssize(lastStops); ++reel)
            if (Slot("Slot Area").GetSymbol(reel, 0) == static_cast<int>(GemJackpotSlotSymbolType::COIN))
                coins.push_back(reel);
        std::vector<Routine> flights;
        for (int step = before + 1; step <= after; ++step) {
            // Coins take turns: going from 2 to 4 with coins on reels 1 and 3, step 3 flies from
            // reel 1 and step 4 from reel 3. More steps than coins start over at the first coin,
            // and without a coin they leave from reel 0.
            flights.push_back(LightUp(step, coins.empty() ? 0 : coins[(step - before - 1) % coins.size()]));
            // Flights start 0.12 seconds apart and last 0.4, so several are in the air at once;
            // the routines are kept so that Climb can wait for them all.
            co_await Seconds(STEP_SECONDS);
        }
        while (std::ranges::any_of(flights, &Routine::IsRunning)) co_await NextFrame();
    }
    Routine LightUp(int step, int reel) {
        GSManager::Play("Meta_Gemjackpot_Gagefly");
        const Ref coin = MetaObjectUtils::MakePrefab("mggemjackpotcontents", "Flying Coin", sceneObject);
        // Steps count from 1 and lamps from 0; Climb has capped the step, so there is a lamp for
        // it.
        const Ref window = lamps.at(step - 1).GetObject();
        co_await AsyncActionUtils::ApplyMovement(this, coin, Slot("Slot Area").GetReelPosition(reel),
                                                 window->WorldPosition(), FLIGHT_SECONDS,
                                                 TweenUtils::VectorTweenInOutSine);
        Destroy(coin);
        // The lamp waits for the landing, and as the flights last equally long the steps arrive in
        // order.
        ShowProgress(step);
        const bool isNewFloor = step % STEPS_OF_A_FLOOR == 1;
        GSManager::Play(isNewFloor ? "Meta_Gemjackpot_Wingage" : "Meta_Gemjackpot_Gageup");
    }

    Routine PlayJackpot() {
        const int place = GemJackpotUtils::JackpotInfoIndex();
        const auto strip = Read<List<int>>("jackpotReelSetList");
        const int length = static_cast<int>(strip.size());
        if (place >= length) co_return co_await TakePrize();  // it is won all the same
        SetActive("Bonus Area", true);
        SetActive("Button Close", false);  // the reel waits for its spin
        MiniSlot& reel = Slot("Bonus Area/Jackpot Reel");
        // The extra reel is built at the first jackpot of a visit and used again at later ones.
        if (!std::exchange(hasJackpotReel, true)) co_await reel.Build({0});
        Find("Bonus Area/Button Bonus Spin").SetBool(true);
        // The trigger stands before the button is tied to it, so that no tap goes by unheard.
        EventTrigger pressed(this, "OnBonusSpin");
        OnClick("Bonus Area/Button Bonus Spin", [this] { Root().Send({"OnBonusSpin"}); });
        // Under auto play the reel starts by itself after a second; otherwise the time is so long
        // that only the tap counts.
        TimerTrigger patience(Find("Button Spin").Get<CommonMetaGamePlayButton>()->IsAutoPlay() ? 1.0f : 1e9f);
        co_await WaitUntilTrigger(&pressed, &patience);
        Find("Bonus Area/Button Bonus Spin").SetBool(false);
        GSManager::Play("Meta_Gemjackpot_Jackpotspinclick");
        SendAE("client_click_gem_jackpot_bonus_spin", {{"slot_enter_context_id", GemJackpotUtils::slotEnterContextID}});
        const Ref bulbs = Find("Bonus Area/Reel Bulbs").Get<Animator>();
        bulbs->SetBool("isSpin", true);
        reel.Spin();
        Routine ticking = Tick();
        co_await Seconds(1.2f);
        // The winning place belongs in row 1, so the reel stops one before it: place 4 of 10 gives
        // 3, and place 0 wraps to 9.
        co_await reel.StopAt({(place + length - 1) % length});
        ticking.Stop();
        bulbs->SetBool("isSpin", false);
        bulbs->SetBool("isWin", true);
        reel.ShowWin(strip[place], 1);
        co_await Seconds(1);
        co_await TakePrize(static_cast<TowerJackpot>(strip[place]));
        bulbs->SetBool("isWin", false);
        SetActive("Bonus Area", false);
        SetActive("Button Close", true);
    }

    // As the jackpots pass by.
    Routine Tick() {
        while (true) {
            GSManager::Play("Meta_Gemjackpot_JackpotReel");
            co_await Seconds(0.1f);
        }
    }

    // The coins are the player's when the answer comes; the popup shows them. What can't be taken now, the server sends
    // to the inbox.
    Routine TakePrize(TowerJackpot type = TowerJackpot::NONE) {
        // Read before the request, since TakeReward handles the answer before the popup needs the
        // amount.
        const int64_t coins = GemJackpotUtils::GetRewardCredit();
        const auto answer =
            co_await Ask(KorvaneClientAPI::RequestGemJackpotCollectReward, {},
                         {.refusals = {{Error::INVALID_GEM_JACKPOT_COLLECT_REWARD_ERROR, "GEM_JACKPOT_NO_PRIZE"}},
                          .apply = GemJackpotUtils::TakeReward});
        if (!answer) co_return;
        // Stays for NONE, which has no entry in the table: the prize of a floor.
        const char* popup = "Popup Gem Jackpot Win Scene";
        for (const auto& jackpot : JACKPOTS)
            if (jackpot.type == type) popup = jackpot.popup;
        co_await ShowPopup({"mggemjackpotcontents", popup}, {{"credit", coins}});
        GSManager::Play("Meta_Gemjackpot_change");
        ShowState();
    }

    AdsUtils::Offer GetAd() const {
        return {.placementVariableName = "gemJackpot",
                .triggerType = InAppMessageTriggerType::INHOUSE_ADS_FOR_GEM_JACKPOT,
                .rewardType = "gem_jackpot_spin",
                .rewardAmount = 1,
                .contextId = GetContextId()};
    }

    Routine ClaimFreeSpin() {
        if (!co_await AdsUtils::PayWithAd(this, GetAd())) co_return;
        // The wait comes after the ad, as a spin may have been asked for in the meantime.
        co_await AwaitAnswer();
        const Temporarily asks(isAsking, true);
        const auto answer = co_await Ask(KorvaneClientAPI::RequestGemJackpotVideoAdsClaim, {.eventId = eventId},
                                         {.refusals = {IS_OVER}, .apply = GemJackpotUtils::TakeFreeSpin});
        if (answer.error.errorCode == IS_OVER.error) EndVisit();
        // Drawn after a refusal too, so that button and price follow the stored state.
        ShowFreeSpin();
        ShowPrice();
    }

    // Once the spin under way is over. Free spins are kept for the next visit.
    Routine Leave() {
        // Otherwise the loop in Play could go on with spin after spin, and the wait for busy would
        // last as long.
        Find("Button Spin").Get<CommonMetaGamePlayButton>()->SetAutoPlay(false);
        while (busy) co_await NextFrame();
        const int64_t coins = GemJackpotUtils::GetRewardCredit();
        GemJackpotUtils::IsClickedNoDealButton.Set(coins > 0);
        if (coins > 0) {
            const Busy::With asking(busy);
            const Value answer =
                co_await ShowPopup({"mggemjackpotcontents", "Popup Gem Jackpot No Deal Scene"}, {{"credit", coins}});
            BlackboardQueryUtils::KeepNoDealAnswer(answer == Value(true));
            if (answer == Value(true)) co_await TakePrize();
            // Only the collect button answers true. Any other answer ends the leaving here, and
            // the player stays in the tower with his prize.
            if (answer != Value(true)) co_return;
        }
        // Reached without a prize or after the request for one; the amount is the one read before
        // the popup.
        AEUtils::SendAE("client_click_gem_jackpot_close",
                        {{"slot_enter_context_id", GemJackpotUtils::slotEnterContextID},
                         {"type", coins > 0 ? "NoDeal" : "X"},
                         {"remain_freespin_count", GemJackpotUtils::FreeSpinCount()},
                         {"amount_of_reward", coins}});
        Close();
    }

    const int eventId = GoldTower::GetEventId();  // which may end while the screen is open
    std::vector<Element> lamps, floors;
    List<int> lastStops;
    bool areEventsTold = false;  // until then it shows what there is without them
    Busy busy, turning;          // the reels, which a tap stops
    // Set while a spin or a claim waits for its answer.
    bool isAsking = false;
    bool hasJackpotReel = false;
    float height = 0;                 // of the player in the tower, from 0 to 1
    std::optional<float> liftHeight;  // which follows him
    SoleRoutine leaving, ride;
};
DESCRIBE(GemJackpotSceneController, MetaGameScreen, OPERATIONS(PlayReelStop))

// Asks who leaves on his way up whether to take the prize of his floor.
class GemJackpotClosePopupController : public PopupView {
    OBJECT(GemJackpotClosePopupController)

protected:
    void SetUp() override {
        SetGlobalText("Text Info", "GEM_JACKPOT_NO_DEAL_TEXT", Read<int64_t>("credit"));
        // Closes without the answer true, which Leave takes as a wish to stay.
        OnClick("Button Spin", &PopupView::Close);
        OnClick("Button Collect", [this] { CloseWith(true); });
    }
};
DESCRIBE(GemJackpotClosePopupController, PopupView)

}

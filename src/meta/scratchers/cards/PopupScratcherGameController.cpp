/*
 * Runs one scratch card from opening to payout, and leads on to the next. OpenScratcher loads the
 * popup, redeems the card into its blackboard and opens it; SetUp then builds the card, its plan
 * and its cells, and starts Play. Play goes through the plan's steps with a wait after each, which
 * a press cuts short, and ends in ShowResult. From there the buttons or automatic play reach
 * Finish, which opens a further card or closes the run. The blackboard carries the automatic
 * switch, the remaining count and the prizes from card to card.
 */
#include "analytics/BiEventUtils.h"
#include "app/objects/MetaObjectUtils.h"
#include "core/text/StringTableUtils.h"
#include "events/Trigger.h"
#include "meta/scratchers/ScratcherRedeem.h"
#include "meta/scratchers/cards/ScratcherLadder.h"
#include "meta/scratchers/cards/ScratcherRun.h"
#include "slot/engine/sound/GSManager.h"
#include "state/UserSync.h"
#include "state/metagames/CollectingGame.h"
#include "state/metagames/PrizeLists.h"
#include "state/metagames/Scratchers.h"
#include "views/PopupView.h"
#include "views/effects/CoinShower.h"
#include "views/effects/MetaIncreaseNumber.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::ScratcherBigWinType;
using StringTableUtils::GetGlobalText;

namespace {

// Buttons send this to the popup's own root and Wait listens for it, so a press does no more than
// end the current wait.
constexpr const char* NEXT_STEP = "OnScratcherNextStep";

// Indexed by the big win type less 2, so the order has to follow that enum. The name also goes
// into a text key: MEGA gives COLLECTING_GAME_RESULT_MEGA_WIN.
constexpr struct {
    const char *name, *sound;
} BIG_WINS[] = {{"BIG", "Collecting_Game_Scratcher_Mini_Win"},
                {"SUPER_BIG", "Collecting_Game_Scratcher_Mini_Win"},
                {"MEGA", "Collecting_Game_Scratcher_Major_Win"},
                {"SUPER_MEGA", "Collecting_Game_Scratcher_Major_Win"},
                {"EPIC", "Collecting_Game_Scratcher_Mega_Win"}};

}

// Plays a scratch card: it begins by itself or when the player scratches it, and each press brings the next step at
// once. What the card has won is his already. Several of a kind follow each other, and end with the sum of them all.
class PopupScratcherGameController : public PopupView {
    OBJECT(PopupScratcherGameController)

    static constexpr float AUTO_DELAY = 0.5f, BINGO_DELAY = 0.35f, RESULT_DELAY = 2.5f, FIRST_DELAY = 5;
    static constexpr float OPEN_DELAY_EACH = 0.1f, FLASH_DELAY = 0.1f;

    Ref<ScratcherCellAssets> assets;

protected:
    void SetUp() override {
        isReward = Read<bool>("_isReward", false);
        remaining = Read<int>("_remainingCount", 0);
        // The card comes first, since the plan is built from it, and reporting, the face and the
        // cells read one or both. Play is started last, when everything that it touches exists.
        card = std::make_unique<ScratchCard>(Read<Ref<Blackboard>>("_scratcherRewardResult"), *assets, isReward);
        plan = std::make_unique<CardPlan>(*card);
        Report();
        ShowFace();
        MakeCells();
        SetActive("Remaining Area", remaining > 0 || IsAuto());  // the last one of a run can still be kept open
        ShowRemaining();
        // Off until Play has got past its first wait, which turns it on again.
        Find("Remaining Area/Button Auto Scratch").SetBool(false);
        OnClick("Scratcher/Full Cover Button", &PopupScratcherGameController::GoOn);
        OnClick("Button Scratch", &PopupScratcherGameController::GoOn);
        OnClick("Remaining Area/Button Auto Scratch", [this] {
            // Written before anything else, because ShowRemaining and the test below read the
            // switch back from the blackboard. On a finished card switching it on moves to the
            // next one; otherwise it ends the current wait, so the change is felt at once.
            Write("_isAuto", !IsAuto());
            ShowRemaining();
            if (isPlayed && IsAuto()) Finish(remaining > 0);
            else GoOn();
        });
        OnClick("Collect Board/Collect", [this] { Collect(false); });
        OnClick("Collect Board/Continue", [this] { Collect(true); });
        Play();
    }
    // Scratches on instead of closing it.
    void OnBack() override {
        if (isPlayed) Collect(false);
        else GoOn();
    }

private:
    // A graph may switch it too.
    bool IsAuto() const { return Read<bool>("_isAuto", false); }
    void GoOn() { Root().Send({NEXT_STEP}); }
    // Until the player wants to go on, or for so long.
    Routine Wait(float seconds) {
        // Both triggers are kept in the coroutine's frame, so their pointers hold until one of
        // them has fired.
        EventTrigger pressed(this, NEXT_STEP);
        TimerTrigger patience(seconds);
        co_await WaitUntilTrigger(&pressed, &patience);
    }

    void Report() const {
        const auto result = Read<Ref<Blackboard>>("_scratcherRewardResult");
        BiEventUtils::Columns columns{{"scratcher_preset_id", ReadValue<int>(result, "scratcherPresetId")},
                                      {"scratcher_id", Read<int>("_scratcherId", 0)},
                                      {"scratcher_type", Value(card->rule).Text()},
                                      {"image_url", ReadValue<std::string>(result, "backgroundImageUrl")}};
        BiEventUtils::AppendCollectingGameIds(columns);
        SendAE("client_scratcher_enter", columns);
    }

    void ShowFace() const {
        const ScratcherLook& look = ScratcherLook::Of(card->name);
        Find("Scratcher/Paper").SetSprite(look.paper);
        Find("Scratcher/Ribbon").SetSprite(look.ribbon);
        Find("Scratcher/Border").SetColor(look.dark);
        for (const char* const emoji : {"Scratcher/Emoji Left", "Scratcher/Emoji Right", "Hero"})
            SetText(emoji, look.emoji);
        SetText("Scratcher/Text Name", GetScratcherName(card->name));
        SetText("Scratcher/Text Rule", GetRuleText());
        // The base is turned on by the callback, once its picture has come, so until then the
        // paper drawn above is what shows.
        Find("Scratcher/Base")
            .SetWebImage(ReadValue<std::string>(Read<Ref<Blackboard>>("_scratcherRewardResult"), "backgroundImageUrl"),
                         [base = Find("Scratcher/Base")] { base.SetActive(true); });

        // Goes through the card's scaling, so that a reward's top prize agrees with the amounts in
        // its cells. Zero hides the area.
        const auto prize = card->GetAmount(Read<int64_t>("_scratcherRewardResult/rewardInfo/maxWinCredit", 0));
        SetActive("Scratcher Top Prize Area", prize > 0);
        SetGlobalText("Scratcher Top Prize Area/Scratcher Text Top Prize", "COLLECTING_GAME_SIMPLE_IMAGE_PRIZE_TEXT",
                      prize);
    }
    // With the symbols and sums that it is about.
    std::string GetRuleText() const {
        if (card->rule == ScratcherRule::UNKNOWN) return "";
        const auto sign = [this](const char* key) {
            return assets->GetScratcherSymbolAsset(card->Read<int>(key)).text;
        };
        // The values go in this order for every rule: hit symbol, win-all symbol, instant symbol,
        // then the two dice sums. Moving one would shift the arguments in the texts of all rules.
        return GetGlobalText("SCRATCHER_RULE_" + Value(card->rule).Text(),
                             {sign("hitSymbol"), sign("winItAllSymbol"), sign("instantWinSymbol"),
                              card->Count("diceHitSum"), card->Count("diceTwiceSum")});
    }

    ScratcherLadder& Ladder() const { return *Find("Scratcher/Ladder").Get<ScratcherLadder>(); }
    SceneObject* MakeIn(const char* area, const char* asset) const {
        return MetaObjectUtils::MakePrefab(asset, Find(area).GetObject());
    }

    // Makes one cell for each place, in order, so that an index means the same in places, the
    // card's cells and this list. Steps, lights and captions address cells by that index.
    void MakeCells() {
        const ScratcherLook& look = ScratcherLook::Of(card->name);
        const Ref crumbs = Find("Scratcher").GetObject()->FindChild("Crumbs")->Get<Particles>();
        for (size_t i = 0; i < plan->places.size(); ++i) {
            const Ref cell = MakeIn("Scratcher/Cells", "Scratcher Cell")->Get<ScratcherCell>();
            // Placed before it is filled, because Fill derives the size of its letters from the
            // width of the cell.
            PlaceOnCard(cell->Root(), plan->places[i]);
            cell->crumbs = crumbs;
            cell->Fill(card->cells[i], *assets, look.dark);
            // Comes after Fill, which sets the cover's text and letter size that a print replaces.
            if (const auto print = plan->prints.find(static_cast<int>(i)); print != plan->prints.end())
                cell->Print(print->second);
            cells.push_back(cell);
        }
        for (const CardCaption& caption : plan->captions) {
            const Element text = Element::Of(MakeIn("Scratcher/Captions", "Scratcher Caption"));
            PlaceOnCard(text, caption.place);
            text.Find("Text").SetText(caption.text);
            // A ribbon colour without alpha means a caption with no ribbon.
            text.Find("Ribbon").SetActive(caption.ribbon.a > 0);
            text.Find("Ribbon").SetColor(caption.ribbon);
            // A negative index shows the caption from the start; otherwise it stays hidden until
            // Open reaches that cell. The list keeps the order of the plan's captions, which Open
            // relies on.
            text.SetActive(caption.after < 0);
            captions.push_back(text);
        }
        if (plan->ladder) Ladder().Draw(*plan, look.light, cells);
    }

    void ShowRemaining() const {
        SetGlobalText("Remaining Area/Text Remaining", "SCRATCHER_REMAINING", remaining);
        SetActive("Remaining Area/Button Auto Scratch/Auto", IsAuto());
    }

    Routine Play() {
        const bool isBingo =
            card->rule == ScratcherRule::BINGO_DEFAULT || card->rule == ScratcherRule::BINGO_MULTIPLIER;
        const float delay = isBingo ? BINGO_DELAY : AUTO_DELAY;
        // By hand the card waits 5 seconds or for a press; in automatic play it starts after the
        // usual short delay.
        co_await Wait(IsAuto() ? delay : FIRST_DELAY);
        Find("Button Scratch").SetBool(false);
        Find("Remaining Area/Button Auto Scratch").SetBool(true);
        Find("Scratcher").Get<Animator>()->SetTrigger("Straighten");
        for (const CardStep& step : plan->steps) {
            co_await ShowStep(step);
            // A negative pause stands for the usual delay, while 0 is taken as it is.
            co_await Wait(step.pause >= 0 ? step.pause : delay);
        }
        co_await ShowResult();
    }

    // The step is passed by value, so the coroutine has its own copy while it is suspended.
    Routine ShowStep(CardStep step) {
        if (step.show == CardStep::WALK) co_return co_await Ladder().Walk();
        // Three questions settle a step: LIGHT and FLASH leave covers alone, the two plain kinds
        // open without lighting, and the two EACH kinds go cell by cell. Five cells shown by EACH
        // take 5 x 0.1 = 0.5 seconds; otherwise they open together.
        const bool opens = step.show != CardStep::LIGHT && step.show != CardStep::FLASH,
                   lights = step.show != CardStep::EACH_PLAIN && step.show != CardStep::ALL_PLAIN,
                   isOneByOne = step.show == CardStep::EACH || step.show == CardStep::EACH_PLAIN;
        // Puts the cells out for a tenth of a second; the loop below then lights them again, which
        // makes the flash.
        if (step.show == CardStep::FLASH) {
            for (const int cell : step.cells) cells.at(cell)->Light(false);
            co_await Seconds(FLASH_DELAY);
        }
        for (bool isFirst = true; const int cell : step.cells) {
            // Cells that open together make one sound, with the first of them.
            if (opens && (isOneByOne || isFirst)) GSManager::Play("Collecting_Game_Scratcher_Scratch");
            if (lights) LightUp(cell, isOneByOne || isFirst);
            if (opens) Open(cell);
            isFirst = false;
            if (isOneByOne) co_await Seconds(OPEN_DELAY_EACH);
        }
    }

    void Open(int cell) const {
        cells.at(cell)->Open();
        for (size_t i = 0; i < captions.size(); ++i)
            if (plan->captions[i].after == cell) captions[i].SetActive(true);
    }
    // Lights what the plan ties to this cell, which may be other cells than itself. A cell with no
    // entry does nothing and makes no sound.
    void LightUp(int cell, bool isHeard) {
        const auto lit = plan->lights.find(cell);
        if (lit == plan->lights.end()) return;
        if (isHeard) GSManager::Play("Collecting_Game_Scratcher_Highlight");
        for (const int each : lit->second) cells.at(each)->Light(true);
        // The entry goes with the first opening, so the second, for the prize, does not light and
        // sound again. It is erased after the loop because that ends the iterator.
        if (card->cells[cell].HasSymbol() && card->cells[cell].HasPrize()) plan->lights.erase(lit);  // opens twice
    }

    Routine ShowResult() {
        // From here on the back key and the automatic switch finish the card where before they
        // hurried it.
        isPlayed = true;
        ForgetUnfinishedScratcher();
        // Takes off what the plan has left covered, before the result is shown.
        for (const auto& cell : cells) cell->Reveal();
        const auto size = Read<ScratcherBigWinType>("_scratcherRewardResult/bigWinType", ScratcherBigWinType::DEFAULT);
        // A great win is to be seen: automatic play rests once.
        if (size == ScratcherBigWinType::SUPER_MEGA || size == ScratcherBigWinType::EPIC) Write("_isAuto", false);
        ShowRemaining();
        // Value 2 is the first entry, BIG, and 6 the last, EPIC; other values fall outside and
        // show no win area.
        if (const int win = static_cast<int>(size) - 2; win >= 0 && win < std::ssize(BIG_WINS)) {
            for (const char* const text : {"Win Area/Text", "Win Area/Show/Text Win"})
                SetGlobalText(text, fmt::format("COLLECTING_GAME_RESULT_{}_WIN", BIG_WINS[win].name));
            SetActive("Win Area", true);
            GSManager::Play(BIG_WINS[win].sound);
        }
        const bool hasWon = card->credit > 0;
        SetGlobalText("Collect Board/Collect/Text",
                      hasWon ? "COLLECTING_GAME_COLLECT_BUTTON_TEXT" : "COLLECTING_GAME_OKAY_BUTTON_TEXT");
        // Read after a great win may have switched automatic play off, so such a win does get its
        // buttons.
        SetActive("Collect Board/Collect", !IsAuto());
        SetActive("Collect Board/Continue", !IsAuto() && remaining > 0);
        for (const char* const played : {"Button Scratch", "Hero"}) SetActive(played, false);
        SetActive("Collect Board", true);
        const Element sum = Find("Collect Board/Text");
        SetActive("Collect Board/Sign", hasWon);
        if (!hasWon) sum.SetGlobalText("COLLECTING_GAME_LOSE_TEXT");
        else
            sum.Get<MetaIncreaseNumber>()->Reset(
                sum, {.formatText = "COLLECTING_GAME_WON_TEXT", .to = card->credit, .seconds = 1});
        if (!IsAuto()) co_return;
        co_await Wait(RESULT_DELAY);
        // Asked again, since the switch may have been turned off during the wait. In that case the
        // buttons appear and the card stays open.
        if (IsAuto()) co_return co_await Finish(remaining > 0);
        SetActive("Collect Board/Collect", true);
        SetActive("Collect Board/Continue", remaining > 0);
    }

    // While the sum is still counting up, a press brings it to its end; the next press finishes
    // the card.
    void Collect(bool goesOn) {
        if (!MetaIncreaseNumber::EndAll(*sceneObject)) Finish(goesOn);
    }
    Routine Finish(bool goesOn) {
        // Buttons, the automatic switch and ShowResult can all arrive here, so the first call wins
        // and later ones do nothing. Otherwise the coins would fly twice or two further cards be
        // opened.
        if (std::exchange(isFinished, true)) co_return;
        if (card->credit > 0) {
            GSManager::Play("UI_Coin_Add");
            CoinShower::Start(*Find("Collect Board/Text").GetObject());
        }
        ApplyUserSyncInfo(true);
        // A reward's next card comes from the caller, which is told whether to go on
        // automatically; this popup does not open it itself.
        if (goesOn && isReward) {
            EventSender::SendEvent(GetCaller(), {"AcceptNextInboxItem", 0, IsAuto()});
            co_return Close();
        }
        if (goesOn) {
            // Lowered before the call, because this blackboard is what the next card is set up
            // from. With 3 remaining the next card is given 2. If it can't be opened, the run ends
            // below with its total.
            Write("_remainingCount", remaining - 1);
            if (co_await OpenScratcher(&Board(), GetCaller())) co_return Close();
        }
        // The list of a reward's run has this card too.
        if (std::ssize(Read<List<int64_t>>("_prizeList", {})) > (isReward ? 1 : 0)) ShowTotal();
        if (!isReward) EventSender::SendEvent(GetCaller(), {"OnFinishPopupScratcher"});
        Close();
    }

    void ShowTotal() const {
        const Ref total = MetaPopupUtils::LoadPopup("Popup Contents Total Result Scene");
        // Without the popup the total is skipped, and Finish still closes the card.
        if (!total) return;
        SetScratcherTotalResultPopupInfo(Blackboard::Of(*total), &Board(), GetCaller(), isReward);
        MetaPopupUtils::OpenPopup(total);
    }

    // Declared before the plan that is built on it, so it is destroyed after the plan.
    std::unique_ptr<ScratchCard> card;
    std::unique_ptr<CardPlan> plan;
    std::vector<Ref<ScratcherCell>> cells;
    std::vector<Element> captions;
    bool isReward = false, isPlayed = false, isFinished = false;
    int remaining = 0;
};
DESCRIBE(PopupScratcherGameController, PopupView, FIELDS(assets))

Task<bool> OpenScratcher(Ref<Blackboard> info, Ref<SceneObject> caller) {
    // Covers the screen for as long as this coroutine runs, whichever way it returns.
    const MetaPopupUtils::LoadingCover loading;
    const Ref popup = MetaPopupUtils::LoadPopup(SCRATCHER_SCENE);
    if (!popup) co_return false;
    Blackboard* const board = Blackboard::Of(*popup);
    SetScratcherPopupInfo(board, info, caller);
    // Starts as false and is shared with the callback, so the flag stays alive even if the
    // callback outlasts this coroutine.
    const auto isRedeemed = std::make_shared<bool>();
    co_await RedeemCollectingGameScratcherCoroutine(board, ReadValue<int>(info, "_scratcherId"),
                                                    [isRedeemed] { *isRedeemed = true; }, {});
    // The popup may have gone away while the redeeming was awaited, so it is tested again before
    // use.
    if (!popup) co_return false;
    // A card that was not redeemed is closed unopened, and the caller learns from false that its
    // run can't go on.
    if (!*isRedeemed) {
        MetaPopupUtils::ClosePopup(popup);
        co_return false;
    }
    SetScratcherPrizeInfo(Blackboard::Of(*popup), info, false);  // from here on the new card has the lists
    MetaPopupUtils::OpenPopup(popup);
    co_return true;
}

}

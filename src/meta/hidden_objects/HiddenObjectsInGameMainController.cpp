/*
 * Runs one search through a picture, from the tap on the cover to the settlement with the server.
 * SetUp lays the picture and fills the Search with its terms; then OnUpdate feeds it time, taps
 * and boosters feed it finds, and the bars and marks draw what comes of it. The switch shared by
 * all of this is isRunning: penalties, breaks and boosters turn it off, and give it back through
 * GoOn, which keeps it off once isOver is set. What differs between a stage and a deal is taken
 * from the Kind that isDeal selects.
 */
#include <cmath>

#include "analytics/AEUtils.h"
#include "app/input/GestureManager.h"
#include "app/input/ZoomInOutController.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/math/TweenUtils.h"
#include "core/text/StringTableUtils.h"
#include "engine/draw/Camera.h"
#include "engine/object/World.h"
#include "engine/ui/canvas/Canvas.h"
#include "events/AsyncActionUtils.h"
#include "meta/hidden_objects/HiddenPicture.h"
#include "meta/hidden_objects/SearchBars.h"
#include "meta/hidden_objects/SearchMarks.h"
#include "meta/hidden_objects/SearchMessages.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/UserSync.h"
#include "state/metagames/HiddenChapters.h"
#include "state/metagames/HiddenObjects.h"
#include "state/metagames/PrizeLists.h"
#include "state/rules/NumberUtils.h"
#include "views/PopupView.h"
#include "wire/messages/Common.h"
#include "wire/messages/Game.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace HiddenObjects::Utils;
using ClientModels::HiddenUniverseBoosterType;
using ClientModels::HogDealPrizeType;
using StringTableUtils::GetGlobalText;

namespace {

constexpr int MOST_COMBO_SOUNDS = 5;
// Counted from the moment when the last name has got its picture.
constexpr float BRUSH_SECONDS = 5;

}

// A search for hidden objects: in a stage against the clock, for a score and stars, or without one, where each find
// pays. It ends with whether the player goes on: with the same stage, or with the next deal.
class HiddenObjectsInGameMainController : public PopupView {
    OBJECT(HiddenObjectsInGameMainController)

    bool isDeal = false;

    void OnUpdate() override {
        const float passed = World::Current().clock.delta;
        // While a booster works the clock waits, but the hint goes on recovering. UseBooster never
        // lets isHelping and isRunning be true together, so no frame passes through both parts.
        if (isHelping) {
            search.RestHint(passed);
            bars->Show(search);
        }
        if (!isRunning) return;
        search.Pass(passed);
        // The brush's time runs with the clock, so a break or a penalty doesn't use it up.
        if (brushLeft > 0) ShowBrush(brushLeft - passed);
        bars->Show(search);
        if (search.IsTimeUp()) End();
    }
    void OnPause(bool isAway) override {
        // Coming back doesn't start the clock by itself: the break's popup is still there to be
        // answered.
        if (isAway) TakeBreak();
    }

protected:
    // What differs between the two games.
    struct Kind {
        const char* name;                  // for the reports
        const char *invitation, *warning;  // the keys of what the player reads before he begins, and before he leaves
        bool hasBoosters;
        // Turns the popup's variables into the targets and limits of a search.
        Search::Terms (*read)(Blackboard* bb);
        // Its result becomes the answer of the whole popup.
        Task<Value> (HiddenObjectsInGameMainController::*settle)();
        // Called when the player gives up; TakeBreak closes right after it, without waiting.
        void (HiddenObjectsInGameMainController::*leave)();
        const char* flightGoal;  // of what a find brings: empty for the object's slot
    };

    void SetUp() override {
        // The flag is the index: false gives the stage's entry, and true the deal's.
        kind = &KINDS[isDeal];
        symbol = Read<std::string>("symbol");
        stageNumber = Read<int>("stage");
        stage =
            AssetBundleManager::LoadAsset<HiddenStage>(HIDDEN_OBJECTS_BUNDLE, GetStageAssetName(symbol, stageNumber));
        if (!stage) {
            Log::Error("There is no stage {} of \"{}\".", stageNumber, symbol);
            // Nothing is set up at this point, and bars is still null, which is why OnClose asks
            // for it first.
            return Close();
        }
        picture = Find("Stage Area").Get<HiddenPicture>();
        picture->Lay(*stage);
        SetActive("Drift", stage->drifting);
        for (const Element& each : Find("Drift").GetChildren()) each.SetSprite(stage->drifting);
        picture->onTapped.Add(Act<Vector2>(&HiddenObjectsInGameMainController::OnTap));
        picture->onMoved.Add(Act<>(&HiddenObjectsInGameMainController::FadeNames));
        OnMetaEvent("OnChangeScreenSize", &HiddenObjectsInGameMainController::FadeNames);
        // The picture has to be laid before this, as ReadTerms asks it which things exist. The
        // search in turn has to be filled before the names are shown further down.
        const Search::Terms terms = ReadTerms();
        ClearAway(terms.targets);
        search = Search(terms);
        marks = Find("Effects").Get<SearchMarks>();
        bars = Get<SearchBars>();
        bars->InitProperty();

        OnEvent(GestureManager::ON_GESTURE_EVENT, "ZOOM_IN", &HiddenObjectsInGameMainController::Zoom);
        OnEvent(GestureManager::ON_GESTURE_EVENT, "ZOOM_OUT", &HiddenObjectsInGameMainController::Zoom);
        // OnClose turns the gesture off again; the two belong together.
        if (const auto& gestures = GestureManager::Instance())
            gestures->EnableGestureHandler(GestureHandlerType::ZOOM_IN_OUT, true);
        OnClick("Pause", &HiddenObjectsInGameMainController::TakeBreak);
        OnClick("Hint Area", &HiddenObjectsInGameMainController::UseHint);
        SetActive("Item Area", kind->hasBoosters && IsBoosterAvailable());
        // The lambda keeps the address of the table's entry, so the table has to outlive the
        // popup. UseBooster takes a copy for its own waits.
        for (const BoosterButton& button : BOOSTER_BUTTONS)
            OnClick(fmt::format("Item Area/{}", button.name), [this, &button] { return UseBooster(button); });
        // The names are listed while the cover is still up, so the player can read them before the
        // clock starts.
        for (int slot = 0; slot < Search::SLOTS; ++slot) ShowName(slot);
        bars->Show(search);
        EventSender::SendGlobalMetaEvent({"OnBeginSearch"});
        GSManager::Play("Meta_HOG_Stage_Ready");
        SetGlobalText("Cover/Text", kind->invitation);
        SetActive("Cover", true);
        OnClick("Cover", &HiddenObjectsInGameMainController::Begin);
    }
    void OnBack() override { TakeBreak(); }
    void OnClose() override {
        // Whatever still waits for a later frame finds the clock off.
        isRunning = false;
        if (bars) bars->StopHurrying();
        if (const auto& gestures = GestureManager::Instance())
            gestures->DisableGestureHandler(GestureHandlerType::ZOOM_IN_OUT);
        EventSender::SendGlobalMetaEvent({"OnEndSearch"});
    }

private:
    // Objects that the picture doesn't have can't be found, and aren't asked for.
    Search::Terms ReadTerms() const {
        Search::Terms terms = kind->read(&Board());
        // Later code uses GetThing of a listed target without asking whether it is there, for
        // flights, hints and boosters. A target without its thing would break them.
        std::erase_if(terms.targets, [&](const Search::Target& target) { return !picture->GetThing(target.index); });
        return terms;
    }
    // A server that names what else is in the picture leaves out what isn't.
    void ClearAway(const std::vector<Search::Target>& targets) const {
        const auto others = Read<List<int>>("wrongObjectIndexList", {});
        // An empty list doesn't mean that nothing else is there, but that nothing is named, and
        // then the picture stays whole.
        if (others.empty()) return;
        // Objects count from 1, as 0 stands for none. Of five objects, with 1 and 3 as targets and
        // 4 in the list, 2 and 5 are removed.
        for (int index = 1; index <= std::ssize(stage->objects); ++index)
            if (!others.Contains(index) && std::ranges::find(targets, index, &Search::Target::index) == targets.end())
                Destroy(picture->GetThing(index));
    }
    // ---- The course

    // When the player has looked around, and taps the cover.
    void Begin() {
        // A second tap on the cover would otherwise start the clock again, even in the middle of a
        // penalty.
        if (std::exchange(hasBegun, true)) return;
        SetActive("Cover", false);
        FadeNames();
        isRunning = true;
        // With nothing left to find no tap could end the search, so this is asked here once.
        if (search.IsDone()) End();
    }

    // The clock stands still behind the cover, and taps don't count.
    Routine Punish() {
        isRunning = false;
        GSManager::Play("Meta_HOG_Stage_Penalty");
        SetActive("Cover", true);
        // The time left is rounded up to whole seconds, and the last wait takes just the rest:
        // 2500 shows 3 and 2 for a second each, and then 1 for half a second.
        for (int64_t left = Read<int64_t>("penaltyDuration"); left > 0; left -= 1000) {
            SetGlobalText("Cover/Text", "HIDDEN_OBJECTS_IN_GAME_WARNING", (left + 999) / 1000);
            co_await Seconds(static_cast<float>(std::min<int64_t>(left, 1000)) / 1000);
        }
        SetActive("Cover", false);
        GoOn();
    }

    Routine TakeBreak() {
        // After the beginning a break is possible only while the clock runs, so not during a
        // penalty, a booster or another break. Before it the clock is off anyway, and isLeaving
        // keeps a second popup from opening over the first.
        if (hasBegun ? !isRunning : std::exchange(isLeaving, true)) co_return;
        isRunning = false;
        // The server gets this number as pauseCount, in which a break before the beginning counts
        // too.
        ++breaks;
        bars->StopHurrying();
        SetActive("Curtain", true);  // nobody searches while the clock stands still
        // A stage without a single entry in its log can be left for free; a deal can't.
        const bool costs = isDeal || !search.GetLog().empty();
        const Value answer =
            co_await ShowPopup({HIDDEN_OBJECTS_BUNDLE, "Popup Hidden Objects Stop Scene"},
                               {{"warning", GetGlobalText(costs ? kind->warning : "HIDDEN_OBJECTS_POPUP_PAUSE_FREE")}});
        isLeaving = false;
        SetActive("Curtain", false);
        // No answer means that the player stays.
        if (answer.IsNone()) co_return GoOn();
        // Set before the popup closes, so that no GoOn can start the clock again.
        isOver = true;
        (this->*kind->leave)();
        Close();
    }
    // After a break that was taken before the beginning the clock stays off, and the cover still
    // waits for its tap.
    void GoOn() { isRunning = hasBegun && !isOver; }

    Routine End() {
        // The clock, a find and Begin can all lead here. The first one settles the search, and the
        // others change nothing.
        if (std::exchange(isOver, true)) co_return;
        isRunning = false;
        bars->StopHurrying();
        SetGlobalText("Cover/Text", search.IsDone() ? "HIDDEN_OBJECTS_IN_GAME_CLEAR_CLEARED"
                                                    : "HIDDEN_OBJECTS_IN_GAME_CLEAR_TIME_UP");
        co_await Seconds(search.IsDone() ? 1.6f : 0);  // the last one is still on its way
        SetActive("Cover", true);
        co_await Seconds(0.8f);
        BackUpMe();
        // The popup stays open until the settlement is through, as the result's own popups are
        // shown from within it.
        CloseWith(co_await (this->*kind->settle)());
    }

    // ---- What the server makes of it: whether the player wants another one, or none where it has refused. It is told
    // once; what it refuses, it settles at the next login.

    Task<Value> SettleStage() {
        using namespace ClientModels;
        auto log = SearchMessages::TellStage(search.GetLog());
        const bool isDone = search.IsDone();
        // The log ends with how the search ended. A stage that ran out of time reports the limit
        // itself, and not what the last frame brought.
        log.push_back({.type = isDone ? HiddenUniversePlayTypes::CLEAR : HiddenUniversePlayTypes::TIME_UP,
                       .time = isDone ? search.GetTime() : search.GetTerms().timeLimit});
        // It writes only to the state that is shared with the lobby, and stageInfo only when the
        // server has sent one.
        const auto take = [](const HiddenUniversePlayClearResponse& answer) {
            UpdateFinderCount(answer.finder, answer.maxFinder);
            TakeUserSync(answer);
            if (answer.stageInfo) TakeStage(*answer.stageInfo);
        };
        const auto answer = co_await Ask(KorvaneClientAPI::RequestHiddenObjectsClear,
                                         {.chapter = Read<int>("chapter"),
                                          .stage = stageNumber,
                                          .token = Read<std::string>("token"),
                                          .playLog = log,
                                          .pauseCount = breaks,
                                          .contextId = GetContextId()},
                                         {.refusals = {{ClientModels::Error::INVALID_HIDDEN_UNIVERSE_PLAY_TOKEN_ERROR}},
                                          .unlisted = Unlisted::GoOn,
                                          .apply = take});
        if (!answer) {
            co_await ShowMessage(GetGlobalText("HIDDEN_OBJECTS_IN_GAME_LOST"));
            co_return Value();
        }
        // The answer is put on this popup's board first, so that the next popup can be given it as
        // a tree of variables.
        ClientAPI2Blackboard::SerializeChild(&Board(), "clearResponse", *answer);
        const Value again = co_await ShowPopup({HIDDEN_OBJECTS_BUNDLE, "Popup Hidden Objects Stage Clear Scene"},
                                               {{"clearResponse", Read<Ref<Blackboard>>("clearResponse")},
                                                {"isTimeUp", !isDone},
                                                {"progressBefore", Read<int>("progressBefore")},
                                                {"needFinderCount", Read<int>("needFinderCount")}});
        // Compared with true, so that a popup closed without an answer gives false. An empty value
        // is kept for the refusal above.
        co_return again == Value(true);
    }
    Task<Value> SettleDeal() {
        using namespace ClientModels;
        auto log = SearchMessages::TellDeal(search.GetLog());
        // A deal has no clock to run out, so its closing entry is the same each time.
        log.push_back({.type = HogDealPlayTypes::CLEAR, .time = search.GetTime()});
        const auto answer = co_await Ask(KorvaneClientAPI::RequestHogDealCollect, {.playLog = log},
                                         {.refusals = {{ClientModels::Error::INVALID_HOG_DEAL_PLAY_LOG_ERROR}},
                                          .unlisted = Unlisted::GoOn,
                                          .apply = TakeUserSync});
        if (!answer) {
            co_await ShowMessage(GetGlobalText("POPUP_HOG_DEAL_IN_GAME_LOST"));
            co_return false;
        }
        // The prize goes to the board of the object that opened this popup, which keeps the sum
        // over several deals.
        AddHogDealTotalPrizeInfo(Blackboard::Of(*GetCaller()), answer->earnCredit, answer->jackpotType);
        // This relies on the order of the enum: BIG and whatever follows it get a popup of their
        // own, which has to be closed before the final one opens.
        if (answer->jackpotType >= HogDealJackpotType::BIG)
            co_await ShowPopup({"mghogdealcontents", "Popup Hog Deal Big Win Scene"},
                               {{"jackpotType", answer->jackpotType}, {"totalPrize", answer->earnCredit}});
        co_return co_await ShowPopup(
            {"mghogdealcontents", "Popup Hog Deal Game Clear Scene"},
            {{"totalPrize", answer->earnCredit}, {"remainingCount", Read<int>("remainingCount")}});
    }

    void LeaveStage() {
        using namespace ClientModels;
        const auto take = [](const HiddenUniversePlayLeaveResponse& answer) {
            UpdateFinderCount(answer.finder, answer.maxFinder);
        };
        // Started and not waited for, since the popup closes right away. The function for the
        // answer captures nothing of the popup, so it can still run when that is gone.
        Ask(KorvaneClientAPI::RequestHiddenObjectsLeaveGame,
            {.chapter = Read<int>("chapter"),
             .stage = stageNumber,
             .playLog = SearchMessages::TellStage(search.GetLog()),
             .contextId = GetContextId()},
            {.unlisted = Unlisted::GoOn, .showsLoading = false, .apply = take})
            .Start();
    }
    void LeaveDeal() {}

    // ---- Taps

    void Zoom(const EventData& event) {
        // The value is null when the event carries something else, and then nothing is enlarged.
        const auto* const zoom = event.value.As<GestureZoomInOutData>();
        if (zoom && isRunning && Camera::Main())
            picture->Enlarge(Camera::Main()->WorldToScreen({zoom->zoomPoint.x, zoom->zoomPoint.y, 0}),
                             zoom->zoomScale * ZoomInOutController::ZOOM_SENSITIVITY);
    }

    void OnTap(Vector2 place) {
        if (!isRunning) return;
        // FindAt is told which objects are being asked for right now.
        std::vector<int> wanted;
        for (int slot = 0; slot < Search::SLOTS; ++slot)
            if (const auto* const target = search.GetListed(slot)) wanted.push_back(target->index);
        const int index = picture->FindAt(place, wanted);
        // Collect reports a hit itself, so what follows is for misses only, and each tap is
        // reported once.
        if (Collect(index)) return;
        Report(index);
        GSManager::Play("Meta_HOG_Object_Wrong");
        marks->Make("Wrong", place);
        // The search counts the misses, and says when it is time for a penalty.
        if (search.Miss()) Punish();
    }

    bool Collect(int index) {
        // This changes the search, combo included, so it may run just once for a tap. A miss
        // returns before anything is shown or reported.
        const auto found = search.Find(index);
        if (!found) return false;
        const int64_t worth = GetWorth(*found);
        Report(index, found, worth);
        // Combos of 2 to 5 have their own sounds, and longer ones repeat the fifth: 1 plays the
        // plain sound, 3 the third, and 8 the fifth.
        GSManager::Play(found->combo < 2
                            ? "Meta_HOG_Object_Nocombo"
                            : fmt::format("Meta_HOG_Object_Combo{}", std::min(found->combo, MOST_COMBO_SOUNDS)));
        bars->Show(search);
        // The flight isn't waited for, so the player can go on tapping. When this was the last
        // find, End begins while it is still in the air.
        TakeOut(*found, worth);
        if (search.IsDone()) End();
        return true;
    }
    int64_t GetWorth(const Search::Found& found) const {
        // In a stage an object with a score of 200 and a multiplier of 3 brings 600. In a deal the
        // object itself doesn't matter: the prize is the one in the list at the place of this
        // find.
        if (!isDeal) return found.target.score * found.multiplier;
        const auto prizes = Read<BlackboardList>("prizeList");
        return NumberUtils::GetMultiplierNumeratorValue(ReadValue<int64_t>(ItemAt(prizes, found.order), "credit"),
                                                        found.multiplier);
    }

    // Which one a deal pays for it.
    HogDealPrizeType GetJackpot(const Search::Found& found) const {
        if (!isDeal) return HogDealPrizeType::DEFAULT;
        return ReadValue(ItemAt(Read<BlackboardList>("prizeList"), found.order), "type", HogDealPrizeType::DEFAULT);
    }

    // It flies to its name, or as coins to their sum.
    Routine TakeOut(Search::Found found, int64_t worth) {
        // The find comes as a copy, because this goes on long after Collect has returned.
        const Ref thing = picture->GetThing(found.target.index);
        const Element score = Element::Of(marks->Make("Score", Canvas::LocalToScreen(*thing, {0, 50})));
        score.SetNumber(worth);
        // Only a deal gets in here, as GetJackpot gives DEFAULT for a stage. The plain number set
        // above is then replaced by a text that names the jackpot.
        if (const auto jackpot = GetJackpot(found); jackpot > HogDealPrizeType::DEFAULT) {
            const std::string won = Value(jackpot).Text();
            GSManager::Play(fmt::format("Meta_HOG_Object_{}_Win", won));
            marks->Make("Burst " + won, PlaceOf(found.target.index));
            score.SetGlobalText("POPUP_HOG_DEAL_IN_GAME_JACKPOT", won, worth);
        }
        // Done when the text is final, since the jackpot's text may be wider than the number.
        marks->KeepInside(*score.GetObject());
        // In a stage the object flies to its own name, so the slot has to keep that name until the
        // object is there and ticked off.
        if (isDeal) ListNext(found.slot);  // as nothing flies there
        co_await marks->TakeOut(
            thing, Find(*kind->flightGoal ? kind->flightGoal : SearchBars::SlotName(found.slot)).GetObject());
        GSManager::Play("Meta_HOG_Object_Disappear");
        // Added on arrival, so the sum grows with what the player sees. Flights may overlap, and
        // each adds only its own worth.
        total += worth;
        SetNumber("Bonus Area/Text Total", total);
        if (isDeal) co_return;
        bars->Tick(found.slot, true);
        co_await Seconds(0.25f);
        bars->Tick(found.slot, false);
        ListNext(found.slot);
    }
    void ListNext(int slot) {
        // When no target is left the slot stays empty, and ShowName clears it.
        search.Fill(slot);
        ShowName(slot);
    }
    Vector2 PlaceOf(int index) const { return Canvas::LocalToScreen(*picture->GetThing(index), {}); }
    Vector2 PlaceOf(const std::string& element) const { return Canvas::LocalToScreen(*Find(element).GetObject(), {}); }

    // Each tap, on an object or on none.
    void Report(int index, const std::optional<Search::Found>& found = {}, int64_t worth = 0) const {
        const auto& terms = search.GetTerms();
        // Looked for among all targets and not just the listed ones, so a tap on something that
        // isn't asked for yet is still reported by its name.
        const auto target = std::ranges::find(terms.targets, index, &Search::Target::index);
        const bool isKnown = target != terms.targets.end();
        const auto jackpot = found ? GetJackpot(*found) : HogDealPrizeType::DEFAULT;
        const int64_t none = 0, base = isKnown ? target->score : 0;
        // An index of 0 is a tap on no object, and leaves the object and both scores empty. In a
        // stage, an object worth 200 found with a multiplier of 2 reports 200 as its base and 400
        // as its score; tapped at the wrong time, it reports 200 for both.
        AEUtils::SendAE("client_click_hog_object",
                        {{"chapter", Read<int>("chapter", 0)},
                         {"stage", stageNumber},
                         {"chapter_star_count", Read<int>("chapterTotalStarCount", 0)},
                         {"star", Read<int>("stageStarCount", 0)},
                         {"time_limit", static_cast<int>(terms.timeLimit)},
                         {"object", index ? Value(isKnown ? target->name : std::string()) : Value()},
                         {"is_correct_answer", found.has_value()},
                         {"base_score", index ? Value(base) : Value()},
                         {"score", !index ? Value()
                                          : Value(isDeal  ? none
                                                  : found ? worth
                                                          : base)},
                         {"type", std::string(!index                                ? "blank"
                                              : jackpot > HogDealPrizeType::DEFAULT ? "jackpot_object"
                                                                                    : "object")},
                         {"bonus_multiplier", found ? found->multiplier : none},
                         {"hog_type", std::string(kind->name)},
                         {"earn_coin", isDeal ? worth : none},
                         {"jackpot_index", static_cast<int>(jackpot)},
                         {"symbol", symbol}});
    }

    // ---- Help

    Routine UseHint() {
        // The search is asked only while the clock runs, so a tap at another time doesn't use up
        // the hint.
        const int index = isRunning ? search.UseHint() : Search::NONE;
        if (index == Search::NONE) co_return;
        GSManager::Play("Meta_HOG_Hint");
        // The hinted object may lie outside the enlarged part, where the halo couldn't point at
        // it.
        picture->ShowWhole();
        const Ref halo = marks->Make("Halo", PlaceOf("Hint Area"), true);
        const Ref thing = picture->GetThing(index);
        co_await AsyncActionUtils::ApplyMovement(this, halo, halo->WorldPosition(), thing->WorldPosition(), 0.6f,
                                                 TweenUtils::VectorTweenCollectMove);
        // The halo is set anew in each frame, as the player may move or enlarge the picture
        // meanwhile. It goes when the search no longer gives this object as the hinted one.
        while (search.GetHinted() == index) {
            halo->SetWorldPosition(thing->WorldPosition());
            co_await NextFrame();
        }
        Destroy(halo);
    }

    // While it works, the clock stands still; only the brush leaves the player his time.
    Routine UseBooster(BoosterButton button) {
        // These cases leave before the clock is stopped, so they need no GoOn. A second booster
        // has to wait until the brush is done.
        if (!isRunning || brushLeft > 0 || search.GetLongestListed() == Search::NONE) co_return;
        // The clock stands still for the shop and the request too. From here on, each way out has
        // to pass through GoOn.
        isRunning = false;
        // A booster bought here isn't used at once: the player has to tap it again.
        if (GetBoosterItemCount(button.type) < 1) {
            if (IsBoosterShopEnabled())
                co_await ShowPopup({HIDDEN_OBJECTS_BUNDLE, "Popup Hidden Objects Booster Shop Scene"});
            co_return GoOn();
        }
        // The event makes the other views of the boosters, such as FinderSupplies, draw the new
        // counts.
        const auto take = [](const ClientModels::HiddenUniverseUseBoosterResponse& answer) {
            ClientAPI2Blackboard::SerializeChild(HiddenObjectsInfo(), "booster", answer.booster);
            EventSender::SendGlobalMetaEvent({"OnUpdateItemCount"});
        };
        const auto answer = co_await Ask(KorvaneClientAPI::RequestHiddenObjectsUseItem,
                                         {.chapter = Read<int>("chapter"),
                                          .stage = stageNumber,
                                          .token = Read<std::string>("token"),
                                          .boosterType = button.type,
                                          .contextId = GetContextId()},
                                         {.refusals = {{ClientModels::Error::INVALID_HIDDEN_UNIVERSE_PLAY_TOKEN_ERROR}},
                                          .unlisted = Unlisted::GoOn,
                                          .apply = take});
        if (!answer) {
            co_await ShowMessage(GetGlobalText("HIDDEN_OBJECTS_POPUP_TRY_AGAIN_MESSAGE"));
            co_return GoOn();
        }
        // Noted only after the server has agreed, so a refused booster leaves no trace in the
        // search.
        search.NoteBooster(static_cast<int>(button.type));
        GSManager::Play(button.sound);
        SetHelping(true);
        // What the booster points at could otherwise lie outside the enlarged part.
        picture->ShowWhole();
        if (button.type == HiddenUniverseBoosterType::SPYGLASS) {
            GSManager::Play("Meta_HOG_Use_Spyglass_In_Progress");
            co_await marks->LookCloser(picture, PlaceOf(search.GetListed(search.GetLongestListed())->index));
        } else if (button.type == HiddenUniverseBoosterType::SNIPER) {
            co_await Shoot();
        } else {
            co_await Paint();
        }
        SetHelping(false);
        // If the sniper has found the last object, End has already set isOver, and the clock stays
        // off.
        GoOn();
        // SetHelping has just uncovered the boosters. After the brush they are covered once more,
        // until ShowBrush has counted down.
        bars->CoverBoosters(brushLeft > 0);
    }
    void SetHelping(bool helps) {
        isHelping = helps;
        bars->CoverBoosters(helps);
        Find("Hint Area").SetBool(!helps);
    }

    // Finds two objects by itself.
    Routine Shoot() {
        const Ref sight = marks->Make("Sight", PlaceOf("Item Area/Item Sniper"), true);
        // The search may be done after the first shot. If it isn't, the list can still be empty
        // for a while, as a stage fills a slot only when the object has landed, so the second shot
        // waits for a name.
        for (int shot = 0; shot < 2 && !search.IsDone(); ++shot) {
            while (search.GetLongestListed() == Search::NONE) co_await NextFrame();
            const int index = search.GetListed(search.GetLongestListed())->index;
            co_await AsyncActionUtils::ApplyMovement(this, sight, sight->WorldPosition(),
                                                     picture->GetThing(index)->WorldPosition(), 0.5f,
                                                     TweenUtils::VectorTweenInOutSine);
            co_await Seconds(0.2f);
            GSManager::Play("Meta_HOG_Use_Sniper_Shot");
            marks->Make("Flash", PlaceOf(index));
            // It counts like a tap, with its worth, combo and report, and may end the search.
            // Collect doesn't ask for isRunning, which is off while the sniper works.
            Collect(index);
            co_await Seconds(0.35f);
        }
        Destroy(sight);
    }

    // Over the names, which get their pictures one after the other, and keep them for some seconds.
    Routine Paint() {
        GSManager::Play("Meta_HOG_Use_Brush_Sweep");
        const auto placeOf = [this](int slot) { return Find(SearchBars::SlotName(slot)).GetObject()->WorldPosition(); };
        const Ref brush = marks->Make("Brush", PlaceOf(SearchBars::SlotName(0)), true);
        // The loop counts with the member itself, because ShowName gives a picture to the slots
        // below painted.
        for (painted = 0; painted < Search::SLOTS;) {
            co_await AsyncActionUtils::ApplyMovement(this, brush, brush->WorldPosition(), placeOf(painted), 0.25f,
                                                     TweenUtils::VectorTweenInOutSine);
            // Raised before the name is drawn: for slot 0 it has to be 1 already, or the name
            // would come without its picture.
            ++painted;
            ShowName(painted - 1);
        }
        Destroy(brush);
        // This only sets the time. It begins to run when UseBooster has started the clock again.
        ShowBrush(BRUSH_SECONDS);
    }
    void ShowBrush(float left) {
        brushLeft = std::max(left, 0.0f);
        // Rounded up, so 4.2 seconds show as 5, and the figure is gone only when the time is.
        SetText("Item Area/Item Brush/Text Time", left > 0 ? std::to_string(static_cast<int>(std::ceil(left))) : "");
        if (left > 0) return;
        GSManager::Play("Meta_HOG_Use_Brush_Finish");
        bars->CoverBoosters(false);
        // Set back before the names are drawn again, or they would keep their pictures.
        painted = 0;
        for (int slot = 0; slot < Search::SLOTS; ++slot) ShowName(slot);
    }

    void ShowName(int slot) {
        const Search::Target* const target = search.GetListed(slot);
        // Targets count from 1 and the stage's objects from 0, so target 7 has its picture at 6.
        // An empty slot gets null for both.
        bars->ShowName(slot, target, target && slot < painted ? stage->objects[target->index - 1].picture : nullptr);
        FadeNames();
    }
    // Those of things that the enlarged picture doesn't show right now.
    void FadeNames() {
        // Until the cover is tapped all names stay clear, as the player reads them then.
        if (!hasBegun) return;
        for (int slot = 0; slot < Search::SLOTS; ++slot) {
            const Search::Target* const target = search.GetListed(slot);
            // An empty slot has nothing to fade, and counts as in view.
            bars->FadeName(slot, target && !picture->IsInView(target->index));
        }
    }

    static const Kind KINDS[2];

    const Kind* kind = nullptr;
    std::string symbol;
    int stageNumber = 0;
    Ref<HiddenStage> stage;
    Ref<HiddenPicture> picture;
    Ref<SearchMarks> marks;
    Ref<SearchBars> bars;
    // Empty until SetUp has read the terms.
    Search search;
    bool isRunning = false;  // the clock, and what the player can do
    bool hasBegun = false, isOver = false;
    bool isLeaving = false;  // he is asked before he has begun
    int breaks = 0;
    // Only for the text on the screen; the final popups show what the server has answered.
    int64_t total = 0;
    bool isHelping = false;  // a booster works, and the clock waits for it
    // Above 0 it keeps the other boosters back, and OnUpdate lowers it.
    float brushLeft = 0;
    int painted = 0;  // how many names come with their pictures
};

// The order has to fit isDeal, which is used as the index. The stage's empty flightGoal sends a
// find to its name, while a deal sends it to the sum.
const HiddenObjectsInGameMainController::Kind HiddenObjectsInGameMainController::KINDS[] = {
    {"default", "HIDDEN_OBJECTS_IN_GAME_STARTING", "HIDDEN_OBJECTS_POPUP_PAUSE_TEXT", true, SearchMessages::ReadStage,
     &Self::SettleStage, &Self::LeaveStage, ""},
    {"hog_deal", "POPUP_HOG_DEAL_IN_GAME_TAP_TO_CONTINUE", "POPUP_HOG_DEAL_IN_GAME_PAUSE", false,
     SearchMessages::ReadDeal, &Self::SettleDeal, &Self::LeaveDeal, "Bonus Area/Text Total"},
};

DESCRIBE(HiddenObjectsInGameMainController, PopupView, FIELDS(isDeal))

}

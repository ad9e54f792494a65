#include <cmath>

#include "analytics/AEUtils.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/math/TweenUtils.h"
#include "core/text/StringTableUtils.h"
#include "engine/object/World.h"
#include "engine/ui/canvas/Canvas.h"
#include "events/AsyncActionUtils.h"
#include "meta/hidden_objects/HiddenPicture.h"
#include "meta/hidden_objects/Search.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Lists.h"
#include "state/UserSync.h"
#include "state/metagames/HiddenChapters.h"
#include "state/metagames/HiddenObjects.h"
#include "state/metagames/PrizeLists.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "views/PopupView.h"
#include "wire/messages/Common.h"
#include "wire/messages/Game.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace HiddenObjects::Utils;
using ClientModels::HiddenUniverseBoosterType;
using StringTableUtils::GetGlobalText;

namespace {

constexpr int MOST_COMBO_SOUNDS = 5;
constexpr float BRUSH_SECONDS = 5;

struct BoosterButton {
    HiddenUniverseBoosterType type;
    const char* name;
    const char* sound;
};
constexpr BoosterButton BOOSTER_BUTTONS[] = {
    {HiddenUniverseBoosterType::SPYGLASS, "Item Spyglass", "Meta_HOG_Use_Spyglass"},
    {HiddenUniverseBoosterType::SNIPER, "Item Sniper", "Meta_HOG_Use_Sniper"},
    {HiddenUniverseBoosterType::BRUSH, "Item Brush", "Meta_HOG_Use_Brush"},
};

// What the player did, in the words of either game.
template <class Log, class Content, class Finding>
ClientModels::MessageList<Log> Tell(const std::vector<Search::Event>& events) {
    using Types = decltype(Log::type);
    ClientModels::MessageList<Log> log;
    for (const Search::Event& event : events) {
        if (event.kind == Search::Event::FIND)
            log.push_back({.type = Types::FIND,
                           .time = event.time,
                           .content = Finding{.objectIndex = event.value, .score = event.score}});
        else if (event.kind != Search::Event::BOOSTER)
            log.push_back(
                {.type = event.kind == Search::Event::WRONG ? Types::WRONG : Types::HINT, .time = event.time});
        else if constexpr (requires { Types::USE_BOOSTER; })
            log.push_back(
                {.type = Types::USE_BOOSTER, .time = event.time, .content = Content{.boosterType = event.value}});
    }
    return log;
}

}

// A search for hidden objects: in a stage against the clock, for a score and stars, or without one, where each find
// pays. It ends with whether the player goes on: with the same stage, or with the next deal.
class HiddenObjectsInGameMainController : public PopupView {
    OBJECT(HiddenObjectsInGameMainController)

    bool isDeal = false;

    void OnUpdate() override {
        if (!isRunning) return;
        const float passed = World::Current().clock.delta;
        search.Pass(passed);
        if (brushLeft > 0) ShowBrush(brushLeft - passed);
        ShowGauges();
        ShowClock();
        if (search.IsTimeUp()) End();
    }
    void OnPause(bool isAway) override {
        if (isAway) TakeBreak();
    }

protected:
    // What differs between the two games.
    struct Kind {
        const char* name;  // for the reports
        bool isTimed, hasBoosters;
        Search::Terms (HiddenObjectsInGameMainController::*read)() const;
        Task<Value> (HiddenObjectsInGameMainController::*settle)();
        void (HiddenObjectsInGameMainController::*leave)();
        const char* flightGoal;  // of what a find brings: empty for the object's slot
    };

    void SetUp() override {
        kind = &KINDS[isDeal];
        symbol = Read<std::string>("symbol");
        stageNumber = Read<int>("stage");
        stage =
            AssetBundleManager::LoadAsset<HiddenStage>(HIDDEN_OBJECTS_BUNDLE, GetStageAssetName(symbol, stageNumber));
        if (!stage) {
            Log::Error("There is no stage {} of \"{}\".", stageNumber, symbol);
            return Close();
        }
        picture = Find("Stage Area").Get<HiddenPicture>();
        picture->Lay(*stage);
        picture->onTapped.Add(Act<Vector2>(&HiddenObjectsInGameMainController::OnTap));
        search = Search(ReadTerms());

        OnClick("Pause", &HiddenObjectsInGameMainController::TakeBreak);
        OnClick("Hint Area", &HiddenObjectsInGameMainController::UseHint);
        SetActive("Timer Area", kind->isTimed && search.GetTerms().timeLimit > 0);
        SetActive("Item Area", kind->hasBoosters && IsBoosterAvailable());
        for (const BoosterButton& button : BOOSTER_BUTTONS)
            OnClick(fmt::format("Item Area/{}", button.name), [this, &button] { return UseBooster(button); });
        OnMetaEvent("OnUpdateItemCount", &HiddenObjectsInGameMainController::ShowBoosters);
        ShowBoosters();
        for (int slot = 0; slot < Search::SLOTS; ++slot) ShowName(slot);
        ShowGauges();
        ShowClock();
        EventSender::SendGlobalMetaEvent({"OnBeginSearch"});
        Begin();
    }
    void OnBack() override { TakeBreak(); }
    void OnClose() override {
        isRunning = false;
        GSManager::Stop("Meta_HOG_Hurry_Up");
        EventSender::SendGlobalMetaEvent({"OnEndSearch"});
    }

private:
    // Objects that the picture doesn't have can't be found, and aren't asked for.
    Search::Terms ReadTerms() const {
        Search::Terms terms = (this->*kind->read)();
        std::erase_if(terms.targets, [&](const Search::Target& target) { return !picture->GetThing(target.index); });
        return terms;
    }
    Search::Terms ReadStage() const {
        Search::Terms terms{.comboDuration = Read<int64_t>("comboDuration"),
                            .hintCooltime = Read<int64_t>("hintCooltime"),
                            .timeLimit = Read<int64_t>("timeLimit"),
                            .penaltyTriggerCount = Read<int>("penaltyTriggerCount"),
                            .penaltyTriggerDuration = Read<int64_t>("penaltyTriggerDuration")};
        for (Blackboard* const object : Read<BlackboardList>("objectToFindList"))
            terms.targets.push_back({ReadValue<int>(object, "index"), ReadValue<std::string>(object, "name"),
                                     ReadValue<int64_t>(object, "score")});
        for (const int multiplier : Read<List<int>>("comboMultiplierList")) terms.multipliers.push_back(multiplier);
        return terms;
    }
    Search::Terms ReadDeal() const {
        Search::Terms terms{.comboDuration = Read<int64_t>("comboDuration"),
                            .hintCooltime = Read<int64_t>("hintCooltime")};
        for (Blackboard* const object : Read<BlackboardList>("objectList"))
            terms.targets.push_back({ReadValue<int>(object, "index"), ReadValue<std::string>(object, "name")});
        for (Blackboard* const step : Read<BlackboardList>("comboMultiplier"))
            while (std::ssize(terms.multipliers) < ReadValue<int>(step, "comboCount"))
                terms.multipliers.push_back(ReadValue<int64_t>(step, "multiplierNumerator"));
        return terms;
    }

    // ---- The course

    Routine Begin() {
        GSManager::Play("Meta_HOG_Stage_Ready");
        SetGlobalText("Cover/Text",
                      isDeal ? "POPUP_HOG_DEAL_IN_GAME_TAP_TO_CONTINUE" : "HIDDEN_OBJECTS_IN_GAME_STARTING");
        SetActive("Cover", true);
        OnClick("Cover", [this] {
            SetActive("Cover", false);
            OnClick("Cover", [] {});
            isRunning = true;
        });
        co_return;
    }

    // The clock stands still behind the cover, and taps don't count.
    Routine Punish() {
        isRunning = false;
        GSManager::Play("Meta_HOG_Stage_Penalty");
        SetActive("Cover", true);
        for (int64_t left = Read<int64_t>("penaltyDuration"); left > 0; left -= 1000) {
            SetGlobalText("Cover/Text", "HIDDEN_OBJECTS_IN_GAME_WARNING", (left + 999) / 1000);
            co_await Seconds(static_cast<float>(std::min<int64_t>(left, 1000)) / 1000);
        }
        SetActive("Cover", false);
        GoOn();
    }

    Routine TakeBreak() {
        if (!isRunning) co_return;
        isRunning = false;
        ++breaks;
        const Value answer = co_await ShowPopup({HIDDEN_OBJECTS_BUNDLE, "Popup Hidden Objects Stop Scene"});
        if (answer.IsNone()) co_return GoOn();
        isOver = true;
        (this->*kind->leave)();
        Close();
    }
    void GoOn() { isRunning = !isOver; }

    Routine End() {
        if (std::exchange(isOver, true)) co_return;
        isRunning = false;
        GSManager::Stop("Meta_HOG_Hurry_Up");
        SetGlobalText("Cover/Text", search.IsDone() ? "HIDDEN_OBJECTS_IN_GAME_CLEAR_CLEARED"
                                                    : "HIDDEN_OBJECTS_IN_GAME_CLEAR_TIME_UP");
        co_await Seconds(search.IsDone() ? 1.6f : 0);  // the last one is still on its way
        SetActive("Cover", true);
        co_await Seconds(0.8f);
        CloseWith(co_await (this->*kind->settle)());
    }

    // ---- What the server makes of it. It is told once; what it refuses, it settles at the next login.

    Task<Value> SettleStage() {
        using namespace ClientModels;
        auto log = TellStage();
        const bool isDone = search.IsDone();
        log.push_back({.type = isDone ? HiddenUniversePlayTypes::CLEAR : HiddenUniversePlayTypes::TIME_UP,
                       .time = isDone ? search.GetTime() : search.GetTerms().timeLimit});
        const auto take = [](const HiddenUniversePlayClearResponse& answer) {
            UpdateFinderCount(answer.finder, answer.maxFinder);
            TakeUserSync(answer);
        };
        const auto answer = co_await Ask(KorvaneClientAPI::RequestHiddenObjectsClear,
                                         {.chapter = Read<int>("chapter"),
                                          .stage = stageNumber,
                                          .token = Read<std::string>("token"),
                                          .playLog = log,
                                          .pauseCount = breaks,
                                          .contextId = GetContextId()},
                                         {.explainsErrors = true, .apply = take});
        if (!answer) {
            co_await ShowMessage(GetGlobalText("HIDDEN_OBJECTS_IN_GAME_LOST"));
            co_return false;
        }
        ClientAPI2Blackboard::SerializeChild(&Board(), "clearResponse", *answer);
        co_return co_await ShowPopup({HIDDEN_OBJECTS_BUNDLE, "Popup Hidden Objects Stage Clear Scene"},
                                     {{"clearResponse", Read<Ref<Blackboard>>("clearResponse")},
                                      {"isTimeUp", !isDone},
                                      {"progressBefore", Read<int>("progressBefore")},
                                      {"needFinderCount", Read<int>("needFinderCount")}});
    }
    ClientModels::MessageList<ClientModels::HiddenUniversePlayLog> TellStage() const {
        using namespace ClientModels;
        return Tell<HiddenUniversePlayLog, HiddenUniverseUseBoosterContent, HiddenUniverseFindContent>(search.GetLog());
    }

    Task<Value> SettleDeal() {
        using namespace ClientModels;
        auto log = Tell<HogDealPlayLog, HogDealClearContent, HogDealFindContent>(search.GetLog());
        log.push_back({.type = HogDealPlayTypes::CLEAR, .time = search.GetTime()});
        const auto answer = co_await Ask(KorvaneClientAPI::RequestHogDealCollect, {.playLog = log},
                                         {.explainsErrors = true, .apply = TakeUserSync});
        if (!answer) {
            co_await ShowMessage(GetGlobalText("POPUP_HOG_DEAL_IN_GAME_LOST"));
            co_return false;
        }
        AddHogDealTotalPrizeInfo(Blackboard::Of(*GetCaller()), answer->earnCredit, answer->jackpotType);
        co_return co_await ShowPopup({"mghogdealcontents", "Popup Hog Deal Game Clear Scene"},
                                     {{"jackpotType", answer->jackpotType},
                                      {"totalPrize", answer->earnCredit},
                                      {"remainingCount", Read<int>("remainingCount")}});
    }

    void LeaveStage() {
        using namespace ClientModels;
        const auto take = [](const HiddenUniversePlayLeaveResponse& answer) {
            UpdateFinderCount(answer.finder, answer.maxFinder);
        };
        Ask(KorvaneClientAPI::RequestHiddenObjectsLeaveGame,
            {.chapter = Read<int>("chapter"),
             .stage = stageNumber,
             .playLog = TellStage(),
             .contextId = GetContextId()},
            {.explainsErrors = true, .showsLoading = false, .apply = take})
            .Start();
    }
    void LeaveDeal() {}

    // ---- Taps

    void OnTap(Vector2 place) {
        if (!isRunning) return;
        std::vector<int> wanted;
        for (int slot = 0; slot < Search::SLOTS; ++slot)
            if (const auto* const target = search.GetListed(slot)) wanted.push_back(target->index);
        const int index = picture->FindAt(place, wanted);
        if (Collect(index)) return;
        Report(index ? "object" : "blank", {}, 0, 0);
        GSManager::Play("Meta_HOG_Object_Wrong");
        MakeMark("Wrong", place);
        if (search.Miss()) Punish();
    }

    bool Collect(int index) {
        const auto found = search.Find(index);
        if (!found) return false;
        const int64_t worth = GetWorth(*found);
        Report("object", found->target.name, worth, found->multiplier);
        GSManager::Play(found->combo < 2
                            ? "Meta_HOG_Object_Nocombo"
                            : fmt::format("Meta_HOG_Object_Combo{}", std::min(found->combo, MOST_COMBO_SOUNDS)));
        Find(SlotName(found->slot)).Get<Animator>()->SetBool("Active", false);
        TakeOut(*found, worth);
        if (search.IsDone()) End();
        return true;
    }
    int64_t GetWorth(const Search::Found& found) const {
        if (!isDeal) return found.target.score * found.multiplier;
        const auto prizes = Read<BlackboardList>("prizeList");
        return NumberUtils::GetMultiplierNumeratorValue(ReadValue<int64_t>(ItemAt(prizes, found.order), "credit"),
                                                        found.multiplier);
    }

    // The name of the one that a deal pays for it, if any.
    std::string GetJackpot(const Search::Found& found) const {
        using enum ClientModels::HogDealPrizeType;
        if (!isDeal) return "";
        const auto type = ReadValue(ItemAt(Read<BlackboardList>("prizeList"), found.order), "type", DEFAULT);
        return type > DEFAULT ? Value(type).Text() : "";
    }

    // Lifts it out of the picture, and lets it fly to its name, or as coins to their sum.
    Routine TakeOut(Search::Found found, int64_t worth) {
        const Ref thing = picture->GetThing(found.target.index);
        thing->SetParent(Find("Effects").GetObject());
        const Element mark = Element::Of(MakeMark("Score", Canvas::LocalToScreen(*thing, {0, 50})));
        mark.SetNumber(worth);
        if (const auto jackpot = GetJackpot(found); !jackpot.empty()) {
            GSManager::Play("Meta_HOG_Object_Jackpot");
            mark.SetGlobalText("POPUP_HOG_DEAL_IN_GAME_JACKPOT", jackpot, worth);
        }
        co_await Seconds(0.45f);
        const std::string goal = *kind->flightGoal ? kind->flightGoal : SlotName(found.slot);
        co_await AsyncActionUtils::ApplyMovement(this, thing, thing->WorldPosition(),
                                                 Find(goal).GetObject()->WorldPosition(), 0.5f,
                                                 TweenUtils::VectorTweenCollectMove);
        GSManager::Play("Meta_HOG_Object_Disappear");
        Destroy(thing);
        total += worth;
        SetNumber("Bonus Area/Text Total", total);
        search.Fill(found.slot);
        ShowName(found.slot);
    }

    // A copy of one of the marks, which goes by itself unless it is a lasting one.
    Ref<SceneObject> MakeMark(std::string_view name, Vector2 screen, bool lasts = false) {
        const SceneObject& effects = *Find("Effects").GetObject();
        const auto place = Canvas::ScreenToLocal(effects, screen).value_or(Vector2());
        SceneObject& mark =
            Clone(*effects.FindChild(name), effects.FindChild(name)->GetParent(), [&](SceneObject& made) {
                made.transform.position = place;
                made.SetActive(true);
            });
        if (!lasts) AsyncActionUtils::DelayedDestroy(this, 0.9f, &mark);
        return &mark;
    }
    Vector2 PlaceOf(int index) const { return Canvas::LocalToScreen(*picture->GetThing(index), {}); }

    void Report(const char* type, const std::string& name, int64_t worth, int64_t multiplier) const {
        const int64_t none = 0;
        AEUtils::SendAE("client_click_hog_object", {{"stage", stageNumber},
                                                    {"symbol", symbol},
                                                    {"object", name},
                                                    {"is_correct_answer", !name.empty()},
                                                    {"score", isDeal ? none : worth},
                                                    {"earn_coin", isDeal ? worth : none},
                                                    {"type", std::string(type)},
                                                    {"bonus_multiplier", multiplier},
                                                    {"hog_type", std::string(kind->name)}});
    }

    // ---- Help

    Routine UseHint() {
        const int index = isRunning ? search.UseHint() : Search::NONE;
        if (index == Search::NONE) co_return;
        GSManager::Play("Meta_HOG_Hint");
        const Ref halo = MakeMark("Halo", Canvas::LocalToScreen(*Find("Hint Area").GetObject(), {}), true);
        const Ref thing = picture->GetThing(index);
        co_await AsyncActionUtils::ApplyMovement(this, halo, halo->WorldPosition(), thing->WorldPosition(), 0.6f,
                                                 TweenUtils::VectorTweenCollectMove);
        while (search.GetHinted() == index) co_await NextFrame();
        Destroy(halo);
    }

    // While it works, the clock stands still; only the brush leaves the player his time.
    Routine UseBooster(BoosterButton button) {
        if (!isRunning || brushLeft > 0 || search.GetLongestListed() == Search::NONE) co_return;
        isRunning = false;
        if (GetBoosterItemCount(button.type) < 1) {
            if (IsBoosterShopEnabled())
                co_await ShowPopup({HIDDEN_OBJECTS_BUNDLE, "Popup Hidden Objects Booster Shop Scene"});
            co_return GoOn();
        }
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
                                         {.explainsErrors = true, .apply = take});
        if (!answer) {
            co_await ShowMessage(GetGlobalText("HIDDEN_OBJECTS_POPUP_TRY_AGAIN_MESSAGE"));
            co_return GoOn();
        }
        search.NoteBooster(static_cast<int>(button.type));
        GSManager::Play(button.sound);
        if (button.type == HiddenUniverseBoosterType::SPYGLASS) co_await LookCloser();
        else if (button.type == HiddenUniverseBoosterType::SNIPER) co_await Shoot();
        else ShowBrush(BRUSH_SECONDS);
        GoOn();
    }

    Routine LookCloser() {
        const Ref lens = MakeMark("Lens", PlaceOf(search.GetListed(search.GetLongestListed())->index), true);
        co_await Seconds(1.6f);
        Destroy(lens);
    }

    // Finds two objects by itself.
    Routine Shoot() {
        const Ref sight =
            MakeMark("Sight", Canvas::LocalToScreen(*Find("Item Area/Item Sniper").GetObject(), {}), true);
        for (int shot = 0; shot < 2 && !search.IsDone(); ++shot) {
            while (search.GetLongestListed() == Search::NONE) co_await NextFrame();
            const int index = search.GetListed(search.GetLongestListed())->index;
            co_await AsyncActionUtils::ApplyMovement(this, sight, sight->WorldPosition(),
                                                     picture->GetThing(index)->WorldPosition(), 0.5f,
                                                     TweenUtils::VectorTweenInOutSine);
            co_await Seconds(0.2f);
            GSManager::Play("Meta_HOG_Use_Sniper_Shot");
            Collect(index);
            co_await Seconds(0.35f);
        }
        Destroy(sight);
    }

    // For some seconds, the names come with their pictures.
    void ShowBrush(float left) {
        const bool changes = (left > 0) != (brushLeft > 0);
        brushLeft = left;
        SetText("Item Area/Item Brush/Text Time", left > 0 ? std::to_string(static_cast<int>(std::ceil(left))) : "");
        if (changes)
            for (int slot = 0; slot < Search::SLOTS; ++slot) ShowName(slot);
    }

    // ---- The bars

    static std::string SlotName(int slot) { return fmt::format("Find Object Area/Find Object Base 0{}", slot + 1); }

    void ShowName(int slot) {
        const Search::Target* const target = search.GetListed(slot);
        const Element base = Find(SlotName(slot));
        base.Get<Animator>()->SetBool("Active", target);
        if (!target) return;
        base.Find("Text").SetText(target->name);
        base.Find("Original").SetActive(brushLeft > 0);
        if (brushLeft > 0) base.Find("Original").SetSprite(stage->objects[target->index - 1].picture);
    }

    void ShowBoosters() {
        for (const BoosterButton& button : BOOSTER_BUTTONS) {
            const int count = GetBoosterItemCount(button.type);
            const Element badge = Find(fmt::format("Item Area/{}/Badge", button.name));
            if (count > 0 || !IsBoosterShopEnabled())
                badge.Find("Text").SetGlobalText("HIDDEN_OBJECTS_MAIN_SCENE_BOOSTER_COUNT", count);
            else badge.Find("Text").SetGlobalText("HIDDEN_OBJECTS_MAIN_SCENE_BOOSTER_COUNT_ZERO");
        }
    }

    // Only what has changed: a gauge that is set is drawn again.
    void ShowGauges() {
        const float combo = search.GetComboLeft(), hint = search.GetHintLoad();
        if (std::exchange(shownCombo, combo) != combo) {
            Find("Bonus Area/Gauge").SetFloat(combo);
            const int count = search.GetCombo();
            SetText("Bonus Area/Text", count < 2 ? "" : GetGlobalText("HIDDEN_OBJECTS_IN_GAME_COMBO", {count}));
        }
        if (std::exchange(shownHint, hint) != hint) Find("Hint Area/Gauge").SetFloat(hint);
    }

    void ShowClock() {
        const int64_t seconds = (search.GetTimeLeft() + 999) / 1000;
        if (!kind->isTimed || std::exchange(shownSeconds, seconds) == seconds) return;
        SetText("Timer Area/Timer Text", fmt::format("{}:{:02}", seconds / 60, seconds % 60));
        Find("Timer Area/Timer Text").SetColor(seconds <= 10 ? Color{1, 0.42f, 0.35f} : Color());
        if (seconds == 10) GSManager::Play("Meta_HOG_Hurry_Up");
    }

    static const Kind KINDS[2];

    const Kind* kind = nullptr;
    std::string symbol;
    int stageNumber = 0;
    Ref<HiddenStage> stage;
    Ref<HiddenPicture> picture;
    Search search;
    bool isRunning = false;  // the clock, and what the player can do
    bool isOver = false;
    int breaks = 0;
    int64_t total = 0, shownSeconds = -1;
    float brushLeft = 0, shownCombo = -1, shownHint = -1;
};

const HiddenObjectsInGameMainController::Kind HiddenObjectsInGameMainController::KINDS[] = {
    {"default", true, true, &Self::ReadStage, &Self::SettleStage, &Self::LeaveStage, ""},
    {"hog_deal", false, false, &Self::ReadDeal, &Self::SettleDeal, &Self::LeaveDeal, "Bonus Area"},
};

DESCRIBE(HiddenObjectsInGameMainController, PopupView, FIELDS(isDeal))

}

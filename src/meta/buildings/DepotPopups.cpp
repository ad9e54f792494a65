/*
 * Shows what opened depots bring. One popup raises the buildings in turn, another lists all
 * results as cards, and both read them from the state through GetDepotResults; two smaller ones
 * show the final prize and the free depot. The levels, experience and coins are settled before any
 * of this starts, so the animations only replay them and may be cut short at any point. The
 * routines run on real time and close their popup, or reveal its total, at the end.
 */
#include "app/objects/MetaObjectUtils.h"
#include "core/math/TweenUtils.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Saturating.h"
#include "engine/object/World.h"
#include "events/AsyncActionUtils.h"
#include "meta/buildings/Buildings.h"
#include "slot/engine/sound/GSManager.h"
#include "state/metagames/DreamBuilding.h"
#include "views/PopupView.h"
#include "views/effects/CoinShower.h"
#include "views/effects/MetaIncreaseNumber.h"

namespace Korvane {

using namespace DorodOvuzuz::Utils;
using BlackboardQueryUtils::ReadValue;

namespace {

// What has come of a building by the last opening.
struct DepotResult {
    explicit DepotResult(Blackboard* result)
        : index(ReadValue<int>(result, "updatedBuilding/buildingIndex") - 1),
          before(ReadValue<int>(result, "levelBefore")),
          after(ReadValue<int>(result, "updatedBuilding/level")),
          expBefore(ReadValue<int64_t>(result, "expBefore")),
          exp(ReadValue<int64_t>(result, "updatedBuilding/exp")),
          earnedExp(ReadValue<int64_t>(result, "earnedExp")),
          coins(ReadValue<int64_t>(result, "earnedCredit")) {}

    bool IsRivod() const { return index + 1 == RivodBuildingIndex(); }

    int index, before, after;
    int64_t expBefore, exp, earnedExp, coins;
};

std::vector<DepotResult> GetDepotResults() {
    std::vector<DepotResult> results;
    for (Blackboard* const result : DepotOpenResultList()) results.emplace_back(result);
    return results;
}

}

// Opened depots raise one building after the other. The player may skip that.
class DorodOvuzuzDepotOpenController : public PopupView {
    OBJECT(DorodOvuzuzDepotOpenController)

    float fillTime = 0.8f;

protected:
    void SetUp() override {
        OnClick("Button Skip", &DorodOvuzuzDepotOpenController::Close);
        const bool isPuzzle = Read<bool>("fromWildPuzzle", false);
        for (const char* const kind : DEPOT_KINDS) {
            // A wild puzzle uses no depots, so nothing is counted, and neither boxes nor their
            // sound appear.
            const int count = isPuzzle ? 0 : CountDepots(UsedDepot(), kind);
            const Element depot = Find("Depots").Find(kind);
            depot.SetActive(count > 0);
            depot.Find("Text").SetText(fmt::format("x{}", count));
            Find("Boxes").Find(kind).SetActive(count > 0);
        }
        // ShowOne asks whether this is active to know if the boxes still have to burst.
        SetActive("Boxes", !isPuzzle);
        if (!isPuzzle) GSManager::Play("Meta_DorodOvuzuz_Open_Depot");
        SetNumber("Text Total Reward", 0);
        ShowAll();
    }
    void OnBack() override { Close(); }

private:
    static constexpr float OPENING_TIME = 0.8f;

    Routine ShowAll() {
        // The results are copied out of the state first, so changes to it don't disturb the show.
        for (const DepotResult& result : GetDepotResults()) co_await ShowOne(result);
        Close();
    }

    Routine ShowOne(DepotResult result) {
        // Built at the level before the opening, so that Grow can raise it step by step. May be
        // null if there is no template for it.
        const Ref building =
            DorodOvuzuzBuildingController::Make(Find("Building"), SeasonThemeId(), result.index + 1, result.before);
        SetText("Text Building Name", GetBuildingName(result.index));
        SetGlobalText("Text Building Exp", "DOROD_OVUZUZ_EARNED_EXP", result.earnedExp);
        SetActive("Stars", !result.IsRivod());
        ShowLevel(result, result.before);
        if (Find("Boxes").IsActive()) {  // they burst before the first building
            co_await RealSeconds(OPENING_TIME);
            SetActive("Boxes", false);
        }
        GSManager::Play("Meta_DorodOvuzuz_Exp_Up");
        // Only the first fill starts at the old experience; each later one starts at 0, by the
        // exchange below. A building at 30 that needs 100 and then 150, and ends at 20, fills from
        // 30 to 100, from 0 to 150 and at last from 0 to 20.
        int64_t from = result.expBefore;
        // The rivod may rise by many levels at once.
        for (int level = std::max(result.before, result.after - 5) + 1; level <= result.after; ++level) {
            // What the rivod's passed levels needed isn't looked up, so -1 makes Fill show no
            // numbers.
            const int64_t needed = result.IsRivod() ? -1 : GetBuildingPresetData(result.index, level, "exp");
            co_await Fill(std::exchange(from, 0), needed, needed);
            GSManager::Play("Meta_DorodOvuzuz_Hammer_Effect");
            if (building) building->Grow(level);
            ShowLevel(result, level);
            GSManager::Play(result.IsRivod() ? "Meta_DorodOvuzuz_Full_Exp" : "Meta_DorodOvuzuz_Get_Star");
            GSManager::Play("Meta_DorodOvuzuz_Level_Up_Effect");
            co_await RealSeconds(0.7f);
        }
        // The state is already that after the opening, so this tells the need of the next level.
        const BuildingProgress now =
            result.IsRivod() ? BuildingProgress::OfRivod() : BuildingProgress::Of(result.index);
        if (now.needed > 0) co_await Fill(from, result.exp, now.needed);  // after the last level it is full already
        now.ShowIn(Find("Gauge"));
        if (result.coins > 0) {
            const Element text = Find("Text Total Reward");
            CoinShower::Start(*Find("Building").GetObject(), text.GetObject());
            GSManager::Play("Meta_DorodOvuzuz_Get_Total_Reward");
            // The counter runs on from the sum of the buildings before, and the sum stops at the
            // greatest number instead of overflowing.
            const int64_t before = std::exchange(total, Engine::Saturating::Sum(total, result.coins));
            text.Get<MetaIncreaseNumber>()->Reset(text, {.from = before, .to = total, .seconds = 1});
        }
        co_await RealSeconds(0.8f);
    }

    void ShowLevel(const DepotResult& result, int level) const {
        // The stars are set for the rivod too, but ShowOne has hidden their row.
        ShowStars(Find("Stars"), level);
        SetActive("Text Rivod", result.IsRivod());
        SetGlobalText("Text Rivod", "DOROD_OVUZUZ_RIVOD_LEVEL", level);
    }

    // Without a need that is known, the gauge fills and says nothing.
    Routine Fill(int64_t from, int64_t to, int64_t needed) {
        const Element gauge = Find("Gauge");
        for (float part = 0; part < 1;) {
            co_await NextFrame();
            // Capped, so that the last step lands on 1 and shows the goal itself. At 0.8 s and 60
            // frames a second, it takes about 48 steps.
            part = std::min(part + World::Current().clock.realDelta / fillTime, 1.0f);
            if (needed > 0) {
                // Counted in double, as a float would round large amounts visibly. From 30 to 100,
                // half the time shows 65.
                const auto shown = from + static_cast<int64_t>(static_cast<double>(to - from) * part);
                BuildingProgress{.exp = shown, .needed = needed}.ShowIn(gauge);
            } else {
                gauge.SetFloat(part);
                gauge.Find("Text").SetText("");
            }
        }
    }

    int64_t total = 0;
};
DESCRIBE(DorodOvuzuzDepotOpenController, PopupView, FIELDS(fillTime))

// All that the opened depots have brought. The coins are the player's already.
class DorodOvuzuzDepotOpenResultController : public PopupView {
    OBJECT(DorodOvuzuzDepotOpenResultController)

protected:
    void SetUp() override {
        PutThemed(Find("Background"), SeasonThemeId(), "Background");
        const std::vector<DepotResult> results = GetDepotResults();
        const float size = results.size() <= 3 ? 1.55f : results.size() == 4 ? 1.3f : 0.84f;  // they share the room
        Find("Cards").GetObject()->transform.scale = {size, size, 1};
        for (const DepotResult& result : results) {
            SceneObject* const made = MetaObjectUtils::MakePrefab(DorodOvuzuzBuildingController::BUNDLE,
                                                                  "Dream Result Card", Find("Cards").GetObject());
            const Element card = Element::Of(made);
            // The card shows the building as it is now, which includes all that the opening
            // brought.
            card.Get<BuildingCard>()->Show(result.index);
            card.Find("Stars").SetActive(!result.IsRivod());
            card.Find("Text Rivod").SetActive(result.IsRivod());
            card.Find("Text Rivod").SetGlobalText("DOROD_OVUZUZ_RIVOD_LEVEL", result.after);
            card.Find("Text Exp").SetGlobalText("DOROD_OVUZUZ_EARNED_EXP", result.earnedExp);
            card.Find("Text Coin").SetActive(result.coins > 0);
            card.Find("Text Coin").SetGlobalText("COMMA_STYLE_COIN", result.coins);
            total = Engine::Saturating::Sum(total, result.coins);
            // Kept in the order of the results, in which ShowAll reveals them.
            cards.push_back(card.Get<Animator>());
        }
        // The text is set now but stays hidden until the last card has come.
        SetActive("Text Total Reward", false);
        SetGlobalText("Text Total Reward", "COMMA_STYLE_COIN", total);
        // Works before all cards are shown, since the total is complete by the end of SetUp.
        // Without coins the popup just closes.
        OnClick("Button Collect", [this] {
            if (total > 0) CoinShower::Start(*Find("Text Total Reward").GetObject());
            Close();
        });
        ShowAll();
    }

private:
    // One after the other, and then what they bring together.
    Routine ShowAll() {
        // Three cards take 1 s until the total appears: 0.25 s before each, and 0.25 s after the
        // last.
        for (const auto& card : cards) {
            co_await RealSeconds(0.25f);
            card->SetBool("Active", true);
            GSManager::Play("Meta_DorodOvuzuz_Exp_Up");
        }
        co_await RealSeconds(0.25f);
        SetActive("Text Total Reward", total > 0);
    }

    std::vector<Ref<Animator>> cards;
    int64_t total = 0;
};
DESCRIBE(DorodOvuzuzDepotOpenResultController, PopupView)

// What a full season has won.
class DorodOvuzuzFinalPrizeController : public PopupView {
    OBJECT(DorodOvuzuzFinalPrizeController)

protected:
    void SetUp() override {
        const auto coins = Read<int64_t>("credit"), gems = Read<int64_t>("gem");
        SetActive("Text Coin", coins > 0);
        SetActive("Text Gem", gems > 0);
        SetGlobalText("Text Coin", "COMMA_STYLE_COIN", coins);
        SetGlobalText("Text Gem", "COMMA_STYLE_GEM", gems);
        // The amount is captured by value, as it is a local of SetUp and the click comes later.
        OnClick("Button Collect", [this, coins] {
            if (coins > 0) CoinShower::Start(*Find("Text Coin").GetObject());
            Close();
        });
    }
};
DESCRIBE(DorodOvuzuzFinalPrizeController, PopupView)

// The free depot, which flies into the list beside the building. The opener names the places there by their kinds.
class DorodOvuzuzFreeDepotController : public PopupView {
    OBJECT(DorodOvuzuzFreeDepotController)

    float shownTime = 2, flyingTime = 0.67f;

protected:
    void SetUp() override {
        std::string text;
        for (const char* const kind : DEPOT_KINDS) {
            const int count = CountDepots(EarnedDepot(), kind);
            Find("Depots").Find(kind).SetActive(count > 0);
            if (count == 0) continue;
            const std::string name = StringTableUtils::GetGlobalText(fmt::format("DOROD_OVUZUZ_DEPOT_{}", kind));
            // The break goes between kinds only, not before the first.
            if (!text.empty()) text += "<br>";
            text += StringTableUtils::GetGlobalText("DOROD_OVUZUZ_FREE_DEPOT_TEXT", {count, name});
        }
        SetText("Text Depot Info", text);
        // A tap doesn't close the popup but ends the wait in FlyAway, so that the depots still
        // fly. Going back does the same.
        OnClick("Tap Area", [this] { shownTime = 0; });
        GSManager::Play("Meta_DorodOvuzuz_Get_Free_Depot");
        FlyAway();
    }
    void OnBack() override { shownTime = 0; }

private:
    Routine FlyAway() {
        // Looks at shownTime anew each frame, so setting it to 0 ends the wait by the next one.
        for (float passed = 0; passed < shownTime; passed += World::Current().clock.realDelta) co_await NextFrame();
        SetText("Text Depot Info", "");
        for (const char* const kind : DEPOT_KINDS) {
            SceneObject* const depot = Find("Depots").Find(kind).GetObject();
            const auto place = Read<Ref<SceneObject>>(kind, nullptr);
            // A depot without a place given by the opener stays where it is. The flights aren't
            // awaited one by one, so all depots fly together.
            if (depot->IsActive() && place)
                AsyncActionUtils::ApplyMovement(this, depot, depot->WorldPosition(), place->WorldPosition(), flyingTime,
                                                TweenUtils::VectorTweenCollectMove);
        }
        // A little longer than the flight, so that the popup doesn't close before the depots have
        // arrived.
        co_await RealSeconds(flyingTime + 0.1f);
        Close();
    }
};
DESCRIBE(DorodOvuzuzFreeDepotController, PopupView, FIELDS(shownTime, flyingTime))

}

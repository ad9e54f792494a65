/*
 * Runs a pick bonus in which crystals drift down the screen and a prize wheel follows. PlayBonus
 * takes the server's prizes in order, one for a pick, so which crystal is taken has no bearing on
 * the credit. The zone moves and recycles the crystals; a picked one reports through the
 * "CrystalPicked" event, and the zone stands still until its prize is collected. The noted flag
 * "isPickAllowed" joins both sides: the bonus sets it before a pick and the crystal clears it. The
 * panel must be active before the first pick, because enabling the zone fills it.
 */
#include "core/pools/PooledObject.h"
#include "core/text/FormatUtility.h"
#include "engine/base/Random.h"
#include "engine/object/World.h"
#include "engine/ui/control/Control.h"
#include "engine/ui/graphic/Label.h"
#include "engine/ui/layout/Rectangle.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/MachinePopups.h"
#include "slot/machine/show/Meter.h"
#include "slot/machine/show/PrizeWheel.h"

namespace ZaruDovido::Slot::DTW {  // drift

using namespace MachineEvents;

namespace {

// A crystal to pick, once.
class DTWPickObject : public Component {
    OBJECT(DTWPickObject)

    Ref<Control> selectable;
    Ref<Image> stone;
    Ref<Animator> animator;
    Ref<Label> prize;

    // A pooled crystal comes back as its last use left it, so these are set anew. The point is not
    // among them: SpawnNewOne writes that.
    void OnEnable() override {
        selectable->SetInteractable(true);
        prize->SetText("");
        progress = 0;
    }
    // The flag is common to all crystals, so two touched in the same frame give one pick: the
    // first clears it and the second returns. It is cleared before the event goes out, so that no
    // listener can bring about a second pick.
    void OnObjectPicked() {
        auto isPickAllowed = Noted<bool>("isPickAllowed");
        if (!selectable->IsInteractable() || !*isPickAllowed) return;
        isPickAllowed.Set(false);
        selectable->SetInteractable(false);
        SendContentEvent("CrystalPicked", Ref(sceneObject));
    }

    int point = 0;       // from which it started
    float progress = 0;  // of its way, from 0 to 1
};
DESCRIBE(DTWPickObject, Component, FIELDS(selectable, stone, animator, prize), OPERATIONS(OnObjectPicked))

// Lets crystals drift down from a row of points. Some are under way already when it appears.
class DTWSpawnZone : public Component {
    OBJECT(DTWSpawnZone)

    Ref<ObjectPool> spawnObjectPool;
    int positionCount = 5;
    float moveSpeed = 0.2f;  // ways in a second
    float delay = 0.55f;     // from one to the next
    std::vector<Ref<Picture>> colors;

    void OnEnable() override {
        isPaused = false;
        spawnCristalColor = 0;
        // With the defaults a step is 0.2 * 0.55 = 0.11, so seven crystals start at 0.7, 0.59 and
        // so on down to 0.04, as far apart as if they had come one by one. Both factors must be
        // above 0, or the loop does not end.
        for (float progress = 0.7f; progress > 0; progress -= moveSpeed * delay) SpawnNewOne(progress);
    }
    void OnDisable() override { ReturnToPoolAll(); }

    void OnUpdate() override {
        if (isPaused) return;
        const float delta = World::Current().clock.delta;
        // SpawnNewOne sets sinceLast back to 0, so a frame brings one crystal at most, however
        // long it was.
        if ((sinceLast += delta) >= delay) SpawnNewOne();
        // This walks over a copy, because Remove erases from spawned. At 0.2 ways a second a
        // crystal needs 5 seconds from top to bottom.
        for (const auto& crystal : std::vector(spawned)) {
            if ((crystal->progress += moveSpeed * delta) < 1) Place(*crystal);
            else Remove(crystal);
        }
    }

    // Nothing for one that has gone already.
    void Remove(Ref<DTWPickObject> crystal) {
        // The parameter has to be a copy, since ReturnToPoolAll passes spawned.back(), an element
        // that is erased here. The count keeps a crystal from going back to the pool twice.
        if (std::erase(spawned, crystal) > 0) crystal->Get<PooledObject>()->ReturnToPool();
    }
    // Opens one that is well in sight; false while none is.
    bool PickAny() const {
        // In sight means a progress between 0.2 and 0.8. New crystals join at the end of the list,
        // so the first match is the one farthest down.
        const auto isInSight = [](const auto& crystal) { return std::abs(crystal->progress - 0.5f) < 0.3f; };
        const auto found = std::ranges::find_if(spawned, isInSight);
        if (found != spawned.end()) Ref(*found)->OnObjectPicked();
        return found != spawned.end();
    }

    void PauseAll() { isPaused = true; }
    void StartAll() { isPaused = false; }
    // Of those that drift, and of those to come.
    void UpdateCristalColor(int color) {
        // The colors go round: with three of them, the fourth pick gives 4 % 3 = 1. The list must
        // not be empty.
        spawnCristalColor = color % static_cast<int>(colors.size());
        for (const auto& crystal : spawned) crystal->stone->SetPicture(colors[spawnCristalColor]);
    }
    // This starts the animation alone. The crystals stay in spawned until the zone is disabled.
    void DimOutObjects() const {
        for (const auto& crystal : spawned) crystal->animator->SetTrigger("Disappear");
    }

private:
    void SpawnNewOne(float progress = 0) {
        sinceLast = 0;
        const Ref<DTWPickObject> crystal = spawnObjectPool->GetObject(true)->Get<DTWPickObject>();
        crystal->stone->SetPicture(colors.at(spawnCristalColor));
        crystal->progress = progress;
        // It draws from one point fewer and steps over the last one. With five points and
        // lastPoint 2, a draw of 0 or 1 stays, while 2 or 3 becomes 3 or 4. There must be at least
        // two points.
        const int next = Random::Range(0, positionCount - 1);
        lastPoint = crystal->point = next < lastPoint ? next : next + 1;  // never the same twice
        Place(*crystal);
        spawned.push_back(crystal);
    }

    void Place(const DTWPickObject& crystal) const {
        // Measured from the middle of the zone: of five points the first is at 0.5 / 5 - 0.5 =
        // -0.4 of the width and the last at 0.4. The height goes from 0.6 to -0.6, so the way
        // begins and ends a tenth of the height beyond the edges.
        const Vector2 size = Ref(Get<Rectangle>())->GetSize();
        crystal.sceneObject->transform.position = {
            size.x * ((static_cast<float>(crystal.point) + 0.5f) / static_cast<float>(positionCount) - 0.5f),
            size.y * (0.6f - 1.2f * crystal.progress), 0};
    }

    void ReturnToPoolAll() {
        while (!spawned.empty()) Remove(spawned.back());
    }

    std::vector<Ref<DTWPickObject>> spawned;
    float sinceLast = 0;
    int lastPoint = 0, spawnCristalColor = 0;
    bool isPaused = false;
};
DESCRIBE(DTWSpawnZone, Component, FIELDS(spawnObjectPool, positionCount, moveSpeed, delay, colors))

// The player picks crystals, each of which shows the server's next prize. Then a wheel multiplies them all.
class DTWCrystalBonus : public MachineFeature {
    OBJECT(DTWCrystalBonus)

    Ref<SceneObject> panel, wheelStage;
    Ref<Meter> picks;
    Ref<PrizeWheel> wheel;

    Routine PlayBonus() override {
        const auto prizes = BonusValue<List<int>>("prizeList");
        co_await flow().Announce(SymbolAttribute::Scatter1, static_cast<int>(prizes.size()), MachineText("CRYSTALS"),
                                 MachineText("CRYSTALS_DETAIL"));
        SendContentUIEvent("PlayBonusBGM");
        panel->SetActive(true);
        pickedCount = 0;
        const int64_t bet = BlackboardUtils::FindValue<int64_t>("./betCredit");
        // Prizes are in bets. The meter counts the current pick as still to come, so three prizes
        // show 3, 2, 1 and, after the loop, 0.
        for (size_t i = 0; i < prizes.size(); ++i) {
            picks->Update(std::to_string(prizes.size() - i));
            co_await PlayPick(prizes[i] * bet);
        }
        picks->Update("0");
        co_await SpinWheel();
        // The picks were collected without the wheel's factor, so the rest is added once the wheel
        // has stopped and before the total is shown.
        BonusUtils::AddRestOfBonusCredit();
        co_await PauseUnlessPressed(this, 1.2f);
        co_await flow().popups->ShowTotal();
        SendContentUIEvent("StopBonusBGM");
        OnTurnEnd();
    }

    void OnTurnEnd() override {
        panel->SetActive(false);
        wheelStage->SetActive(false);
    }

private:
    Routine PlayPick(int64_t credit) {
        const Ref<DTWSpawnZone> zone = panel->GetBelow<DTWSpawnZone>();
        Noted<bool>("isPickAllowed").Set(true);
        // The watch exists before the first co_await, so no pick can fall between allowing it and
        // listening for it.
        const EventWatch picked(SendContentEvent.name, "CrystalPicked");
        // If AwaitPlayer ends without a pick, the zone opens a crystal itself, trying again every
        // frame while none is in sight. The event has to be heard during PickAny, as its value is
        // read right afterwards.
        if (!co_await AwaitPlayer(this, [&] { return picked.heard.has_value(); }))
            while (!picked.heard && !zone->PickAny()) co_await NextFrame();
        zone->PauseAll();
        const Ref<DTWPickObject> crystal = picked.heard->value.To<Ref<SceneObject>>()->Get<DTWPickObject>();
        GSManager::Play("Crystal Pick");
        crystal->prize->SetText(FormatUtility::SimpleNumberFormat(credit));
        crystal->animator->SetTrigger("Open");
        co_await PauseUnlessPressed(this, 0.4f);
        co_await flow().Collect(crystal->sceneObject, credit);
        // The opened crystal leaves first, so it does not change color with the others.
        zone->Remove(crystal);
        zone->UpdateCristalColor(++pickedCount);
        zone->StartAll();
    }

    Routine SpinWheel() {
        const Ref<DTWSpawnZone> zone = panel->GetBelow<DTWSpawnZone>();
        // The pause stops new crystals from appearing while the others fade. Switching off the
        // panel then disables the zone, which gives them back to the pool.
        zone->PauseAll();
        zone->DimOutObjects();
        co_await PauseUnlessPressed(this, 0.6f);
        panel->SetActive(false);
        wheelStage->SetActive(true);
        std::vector<std::string> texts;
        // The texts keep the order of wheelFactors, because wheelIndex is a place in that order.
        for (const int factor : BlackboardUtils::FindValue<List<int>>("./game/wheelFactors"))
            texts.push_back(MachineText("TIMES", {factor}));
        wheel->SetPrizes(texts);
        co_await PauseUnlessPressed(this, 0.8f);
        co_await wheel->SpinTo(BonusValue<int>("wheelIndex"));
        GSManager::Play("Win_Medium");
        co_await PauseUnlessPressed(this, 1);
    }

    int pickedCount = 0;
};
DESCRIBE(DTWCrystalBonus, MachineFeature, FIELDS(panel, wheelStage, picks, wheel))

}

}

#include "blackboard/BlackboardUtils.h"
#include "engine/ui/graphic/Image.h"
#include "machines/common/Cascades.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/show/Meter.h"

namespace ZaruDovido::Slot {

namespace {

void TurnTo(SceneObject& object, float part) { object.transform.rotation = Quaternion::Angles({0, 0, -360 * part}); }

// An orb to which each win flies. Its rim fills up to the next multiplier, and each of these has a colour. It cheers
// for what it multiplies.
class CascadeOrb : public CascadeShow {
    OBJECT(CascadeOrb)

    Ref<FlightPool> flights;
    Ref<Meter> meter;
    Ref<Image> ball, rim;
    Ref<SceneObject> tip;    // of the rim; it turns
    Ref<SceneObject> marks;  // one below it for each win that the level takes
    std::vector<Color> colors;

    CascadeOrb() {
        ListenToSlot("OnWinEvent", {{"TotalWin", [this](const EventData&) {
                                         if (shown > 1) meter->Win();
                                     }}});
    }

    void Show(int count, int64_t multiplier) override {
        const Level level = LevelAt(count);
        ball->color = colors.at(std::min(level.index, colors.size() - 1));
        const auto& all = marks->GetChildren();
        for (int i = 0; i < std::ssize(all); ++i) {
            all[i]->SetActive(i < level.size);
            if (i < level.size) TurnTo(*all[i], static_cast<float>(i) / static_cast<float>(level.size));
        }
        Fill(level.part);
        shown = multiplier;
        meter->Show(MachineText("TIMES", {multiplier}));
    }

    Routine OnWin(std::vector<Ref<BaseSymbol>> winners, int count, int64_t multiplier) override {
        const float from = rim->fillAmount, to = multiplier != shown ? 1 : LevelAt(count).part;
        const bool fills = from < to;  // up to the last level
        std::vector<Routine> arrivals;
        for (const auto& winner : winners)
            arrivals.push_back(Take(winner->sceneObject, fills ? "Multiplier Gage Up" : "Pop"));
        co_await AwaitAll(this, arrivals);
        if (!fills) co_return;
        co_await Glide(this, 0.35f, [=, this](float part) { Fill(std::lerp(from, to, part)); });
        if (multiplier == shown) co_return;
        meter->Win();
        GSManager::Play("Multiplier Up");
        Show(count, multiplier);
        co_await PauseUnlessPressed(this, 0.6f);
    }

private:
    struct Level {
        size_t index;
        int size;    // in wins; 0 for the last one, which stays full
        float part;  // of it that has been won
    };
    static Level LevelAt(int count) {
        const auto levels = BlackboardUtils::FindValue<List<int>>("./game/cascadeLevels");
        for (size_t i = 0, from = 0; i < levels.size(); from = levels[i++]) {
            const int size = levels[i] - static_cast<int>(from), won = count - static_cast<int>(from);
            if (won < size) return {i, size, static_cast<float>(won) / static_cast<float>(size)};
        }
        return {levels.size(), 0, 1};
    }

    Routine Take(Ref<SceneObject> from, std::string sound) {
        co_await flights->Fly(from, sceneObject, {}, nullptr, {}, sound);
        meter->animator->SetTrigger("Update");
    }
    void Fill(float part) const {
        rim->fillAmount = part;
        TurnTo(*tip, part);
    }

    int64_t shown = 0;
};
DESCRIBE(CascadeOrb, CascadeShow, FIELDS(flights, meter, ball, rim, tip, marks, colors))

}

}

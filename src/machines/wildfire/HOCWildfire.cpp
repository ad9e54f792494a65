/*
 * Plays the wild fires of a spin around the stop of its reels. BeforeStop reads what the server
 * told into fires, stops the windows in turn and lets the wilds burn as flames laid over the
 * reels. AfterStop takes those flames away, puts the same wilds into the windows as symbols and
 * lets the infected trees catch fire; OnTurnEnd clears what is left. These routines share fires
 * and flames, so ReadFires has to run before the rest. The flames are only show: if the player
 * hurries and some are skipped, AfterStop still places the wilds from the same fires.
 */
#include "blackboard/ContentBlackboard.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "machines/wildfire/HOCFlames.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/machine/SlotMachineMovement.h"
#include "slot/engine/reels/movement/ReelMovement.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/SpinKind.h"
#include "slot/machine/show/Flights.h"

namespace ZaruDovido::Slot::HOC {  // wildfire

namespace {

// What the server tells of one reel: its wild burns down, one has leapt there, or trees have caught fire.
struct Fire {
    // The server tells these as the numbers 0 to 2, so their order has to stay.
    enum Kind { EXPANDED, LEAPT, INFECTED };

    explicit Fire(const Blackboard& told)
        : kind(told.GetValue<int>("kind")),
          place(told.GetValue<int>("window")),
          column(told.GetValue<int>("column")),
          multiplier(told.GetValue<int>("multiplier")) {
        for (const int row : told.GetValue<List<int>>("rows")) rows.push_back(row);
    }

    // Those that follow each other burn as one.
    int CountFrom(size_t first) const {
        // Rows 0, 1 and 3 give 2 from the first and 1 from the third. A row joins only if it is
        // one more than the row before it, so a run has to be told in rising order.
        size_t next = first + 1;
        while (next < rows.size() && rows[next] == rows[next - 1] + 1) ++next;
        return static_cast<int>(next - first);
    }

    // The place counts windows from 0, in the order of spunReels().
    int kind, place, column, multiplier;
    std::vector<int> rows;
};

// The trees crackle as long as any burns, however that ends.
struct Crackle {
    Crackle() { GSManager::Play("Wild Blink"); }
    ~Crackle() { GSManager::Stop("Wild Blink"); }
    // A copy would stop the sound at its own end, while the first one still lived.
    Crackle(const Crackle&) = delete;
};

// The windows stop one after the other. Then their wilds burn down, and set fire to the trees beside them. Where wilds
// leap, they burn as soon as their reel has stopped, and leap to windows that still spin.
class HOCWildfire : public MachineFeature {
    OBJECT(HOCWildfire)

    int wild = 0;
    Ref<FlightPool> flights;
    Ref<SceneObject> flame;     // the template of what covers the rows that burn down, or reels that still spin
    Ref<SceneObject> factor;    // tells by what all wins are multiplied
    std::vector<float> runUps;  // before the first window stops, by the kind of spin: all reels are at full speed then

    Routine BeforeSpin() override {
        const auto multiplier = BonusValue<int64_t>("multiplier");
        // A multiplier of 1 changes no win, so nothing is shown for it.
        factor->SetActive(multiplier > 1);
        Ref(factor->GetBelow<Label>(true))->SetText(MachineText("TIMES", {multiplier}));
        co_return;
    }

    Routine BeforeStop() override {
        ReadFires();
        // One leap is enough to change the whole show: wilds then burn while the windows stop,
        // since they have to reach windows that still spin. Without any, they all burn together
        // after the last stop.
        const bool leaps = std::ranges::any_of(fires, [](const Fire& fire) { return fire.kind == Fire::LEAPT; });
        const Patience patience;
        std::vector<Routine> burning;
        TellStop(0);  // from now on the player can stop them
        // Throws if runUps has no entry for this kind of spin.
        co_await patience.Pause(this, runUps.at(KindOfSpin()));
        int place = 0;
        // The loop ends early once patience is over, and place then names the first window that
        // hasn't been stopped. With four windows, if that happens while window 1 stops, windows 2
        // and 3 are left for the hurried stop below.
        for (; place < std::ssize(flow().spunReels()) && !patience.IsOver(); ++place) {
            // The spots are entered before the window is told to stop. Windows that are hurried
            // below get none.
            for (const Fire& fire : fires)
                if (fire.kind == Fire::EXPANDED && fire.place == place)
                    WindowOf(fire)
                        .data()
                        .expectation.expectationSpots.at(fire.column)
                        .push_back({fire.column, fire.rows[0]});
            co_await (leaps ? StopBurning(place, &burning, patience) : flow().spunReels()[place]->Stop());
        }
        std::vector<Routine> hurried;
        // The remaining windows are forced to a stop together, not in turn.
        for (; place < std::ssize(flow().spunReels()); ++place) hurried.push_back(Settle(place, true));
        co_await AwaitAll(this, hurried);
        // With leaps, StopBurning has already begun these, and a second BurnDown would lay another
        // flame over the first.
        if (!leaps)
            for (const Fire& fire : fires)
                if (fire.kind == Fire::EXPANDED) burning.push_back(BurnDown(fire, {}, patience));
        co_await AwaitAll(this, burning);
    }

    Routine AfterStop() override {
        // The flames go right before their symbols come. Nothing waits between this and the first
        // infected fire, so the wilds told before that one are replaced within a single step.
        PutOut();
        const Patience patience;
        std::vector<Routine> burning;
        std::optional<Crackle> crackle;
        for (const Fire& fire : fires) {
            if (fire.kind != Fire::INFECTED) {
                Put(fire);
                continue;
            }
            // Begins with the first infected fire and ends with this routine, so a spin without
            // any stays silent.
            if (!crackle) crackle.emplace();
            burning.push_back(CatchFire(fire, patience));
            // Two fires begin 0.25 s apart while each row of a fire takes 0.5 s, so they overlap.
            co_await patience.Pause(this, 0.25f);
        }
        co_await AwaitAll(this, burning);
        if (!burning.empty()) co_await patience.Pause(this, 0.6f);
    }

    void OnTurnEnd() override {
        factor->SetActive(false);
        // Finds nothing to do if AfterStop has put the flames out already.
        PutOut();
    }

private:
    ReelWindow& WindowOf(const Fire& fire) const { return *flow().spunReels().at(fire.place); }

    // Throws std::out_of_range where they aren't in the windows.
    void ReadFires() {
        fires.clear();
        for (const Ref<Blackboard>& told : SpinValue<BlackboardList>("fires")) {
            const Fire& fire = fires.emplace_back(*told);
            // ReelAt is called for its check alone, so that a wrong place shows before any window
            // has stopped.
            for (const int row : fire.rows) WindowOf(fire).ReelAt({fire.column, row});
            // Leaps go to windows that still spin, and no window stops before the first one.
            if (fire.kind == Fire::LEAPT && fire.place == 0)
                throw std::out_of_range("no wild leaps to the first window");
        }
    }

    Shared<SymbolInfo> MakeWild(const Fire& fire, int row) const {
        const Shared<SymbolInfo> made = WindowOf(fire).MakeSymbol(wild);
        // Only the symbol in the first row bears the multiplier, even if the rows burn as several
        // runs.
        if (row == fire.rows[0]) made->multiplier = fire.multiplier;
        return made;
    }

    // As symbols, which the reels take along.
    void Put(const Fire& fire) const {
        // A single wild that didn't leap stays a plain symbol; a leapt one is a flame even in one
        // row.
        const bool isFlame = fire.kind == Fire::LEAPT || fire.rows.size() > 1;
        // Each pass takes one run, and the inner loop moves first on. Rows 1, 2, 3 and 5 become a
        // run of three with the offsets 2, 1 and 0, and then a run of one with the offset 0. The
        // offset thus tells how many rows of the run lie after this one.
        for (size_t first = 0; first < fire.rows.size();) {
            const bool multiplies = first == 0 && fire.multiplier > 1;
            const int count = fire.CountFrom(first);
            for (int above = count - 1; above >= 0; --above, ++first) {
                const Shared<SymbolInfo> made = MakeWild(fire, fire.rows[first]);
                *made->link = {.rowCount = count, .rowOffset = above};
                if (isFlame) made->customData["isFlame"] = true;
                // Unlike the symbol's own multiplier, this goes to each symbol of the first run.
                if (multiplies) made->customData["multiplier"] = fire.multiplier;
                WindowOf(fire).Put({fire.column, fire.rows[first]}, made);
            }
        }
    }
    void PutOut() {
        for (const auto& each : flames) Destroy(*each);
        flames.clear();
    }

    void TellStop(int place) const {
        MachineEvents::SendSlotEvent("StopSlotMachine", {}, flow().spunReels()[place]->machine().slotIndex);
    }
    Routine Settle(int place, bool isHurried) {
        const Ref<ReelWindow> window = flow().spunReels()[place];
        const BaseSlotMachine& machine = window->machine();
        // Needed also for reels that were never told to stop, as when StopBurning breaks off; the
        // wait below would otherwise not end.
        if (isHurried)
            for (const auto& reel : machine.reels) reel->movement->ForceStop();
        while (!std::ranges::all_of(machine.reels, [](const auto& reel) { return reel->movement->IsStopped(); }))
            co_await NextFrame();
        // The machine is told only once all its reels stand still.
        machine.movement->OnStoppedSlotMachine();
    }

    // The reels after one that burns leave it time.
    Routine StopBurning(int place, std::vector<Routine>* burning, Patience patience) {
        const Ref<ReelWindow> window = flow().spunReels()[place];
        TellStop(place);
        // A pause comes before each reel. Once it reports that patience is over, the remaining
        // reels are left to Settle, which forces them.
        for (int column = 0; column < window->data().column && !co_await patience.Pause(this, 0.15f); ++column) {
            window->machine().GetReel(column).movement->Stop();
            for (size_t i = 0; i < fires.size(); ++i) {
                if (fires[i].kind != Fire::EXPANDED || fires[i].place != place || fires[i].column != column) continue;
                // Isn't awaited here: the next reels stop while this one burns, and BeforeStop
                // waits for all that are in the list.
                burning->push_back(BurnDown(fires[i], LeapsAfter(i), patience));
                co_await patience.Pause(this, fires[i].rows.size() > 1 ? 1.5f : 0.5f);
            }
        }
        co_await Settle(place, patience.IsOver());
    }

    // Those of one wild are told after it, and before any that burns in a later window.
    std::vector<Fire> LeapsAfter(size_t index) const {
        std::vector<Fire> leaps;
        // Leaps are matched to their wild by column. If window 0 has wilds in columns 1 and 3, the
        // search for column 1 passes over the wild in column 3 and its leaps, and ends at the
        // first wild of window 1 or the first infected fire.
        for (size_t i = index + 1; i < fires.size() && fires[i].kind != Fire::INFECTED; ++i) {
            if (fires[i].kind == Fire::EXPANDED && fires[i].place != fires[index].place) break;
            if (fires[i].kind == Fire::LEAPT && fires[i].column == fires[index].column && !fires[i].rows.empty())
                leaps.push_back(fires[i]);
        }
        return leaps;
    }

    // The fires are taken by value, since this runs on after the caller's temporary list is gone.
    Routine BurnDown(Fire fire, std::vector<Fire> leaps, Patience patience) {
        const Ref<BaseReel> reel = &WindowOf(fire).machine().GetReel(fire.column);
        while (!reel->movement->IsStopped()) co_await NextFrame();
        // A single wild gets no flame of its own, so its leaps start from the symbol, which is
        // there only after the reel has stopped.
        Ref<SceneObject> from = reel->GetSymbol(fire.column, fire.rows.at(0))->sceneObject;
        if (fire.rows.size() > 1) {
            co_await patience.Pause(this, leaps.empty() ? 0.3f : 0.8f);
            from = Light(fire);
            GSManager::Play(ContentBlackboard::Bonus() ? "Wild Expand FG" : "Wild Expand");
            co_await Grow(from, fire, patience);
            if (fire.multiplier > 1) co_await patience.Pause(this, 1.2f);  // before it leaps on
        }
        for (const Fire& leap : leaps) {
            const Ref<SceneObject> to = Light(leap);
            GSManager::Play("Wild Leap");
            co_await flights->Fly(from, to, leap.multiplier > 1 ? MachineText("TIMES", {leap.multiplier}) : "", {},
                                  patience);
            GSManager::Play("Wild Land");
            WindowOf(leap).Shake(0.3f);
            co_await Grow(to, leap, patience);
            // The next leap starts where this one landed, so the leaps form a chain.
            from = to;
        }
    }

    // One flame over all rows down to the first that doesn't burn.
    Ref<SceneObject> Light(const Fire& fire) {
        const ReelWindow& window = WindowOf(fire);
        const Vector2 pitch = PitchOf(window);
        SceneObject& made = Clone(*flame, window.sceneObject);
        Rectangle& area = *Ref(made.Get<Rectangle>());
        // Has no height until Grow gives it some, but it stands in its place already, as the goal
        // of a flight.
        area.SetSize({window.machine().cellSize().x, 0});
        // Counted from the middle of the window: with 5 columns and 3 rows, column 0 lies at -2
        // pitches and row 0 at 1.5, its edge rather than its middle, so that the flame can grow
        // from there.
        area.SetAnchoredPosition({pitch.x * (fire.column - (window.data().column - 1) / 2.0f),
                                  pitch.y * (window.data().row / 2.0f - fire.rows.at(0))});
        Ref(made.Get<Image>())->SetPicture(FindFlame(wild, fire.CountFrom(0), fire.multiplier));
        made.SetActive(true);
        // PutOut destroys what is in this list, so each flame has to be entered.
        return flames.emplace_back(&made);
    }

    Routine Grow(Ref<SceneObject> lit, Fire fire, Patience patience) {
        const auto count = static_cast<float>(fire.CountFrom(0));
        const float height = PitchOf(WindowOf(fire)).y * count;
        const Ref<Rectangle> area = lit->Get<Rectangle>();
        // Three rows take 0.36 s. Without patience the flame has its full height at once.
        if (!patience.IsOver())
            co_await Glide(this, 0.12f * count, [&](float part) { area->SetLength(Axis::Vertical, height * part); });
        area->SetLength(Axis::Vertical, height);
        if (fire.multiplier > 1) Ref(lit->GetBelow<Label>(true))->SetText(MachineText("TIMES", {fire.multiplier}));
    }

    static Vector2 PitchOf(const ReelWindow& window) {
        const Vector4 gap = window.machine().spacing();
        return window.machine().cellSize() + Vector2{gap.x, gap.y};
    }

    // They win as wilds, and stay trees.
    Routine CatchFire(Fire fire, Patience patience) {
        for (const int row : fire.rows) {
            // The deck is changed before the animation plays, and the symbol on the reel isn't
            // replaced. AfterStop waits for this routine, so all rows are in the deck when it
            // ends.
            WindowOf(fire).data().deck->deck.at(fire.column).at(row) = MakeWild(fire, row);
            WindowOf(fire).SymbolAt({fire.column, row}).Play("TurnToWild");
            co_await patience.Pause(this, 0.5f);
        }
    }

    std::vector<Fire> fires;
    std::vector<Ref<SceneObject>> flames;
};
DESCRIBE(HOCWildfire, MachineFeature, FIELDS(wild, flights, flame, factor, runUps))

}

}

// What the slot machines cost: their frames, the objects that they keep, and the count of wins.
#include <fmt/format.h>

#include <map>

#include "Allocations.h"
#include "Figures.h"
#include "TestFolders.h"
#include "WholeFrame.h"
#include "blackboard/BlackboardTree.h"
#include "engine/app/App.h"
#include "engine/content/Content.h"
#include "engine/ui/canvas/Canvas.h"
#include "local/Catalogue.h"
#include "machines/MachineTour.h"
#include "machines/orbit/ORBWins.h"
#include "slot/engines2/Stage.h"
#include "slot/engines2/cards/PokerPayTable.h"
#include "slot/engines2/keno/KenoInstance.h"
#include "slot/machine/MachineEvents.h"

using namespace ZaruDovido;
using namespace ZaruDovido::Slot;

namespace {

// The busiest feature of a machine, where that isn't its first one, and the spins after which its objects are counted:
// all of them alike.
struct Wishes {
    // Both feature and rest are handed to Begin as JSON text. CountObjectsAfter copies the stops
    // of rest to the other windows, so rest must always have them.
    std::string title, feature, rest = R"({"stops": [0, 0, 0, 0, 0, 0]})";
};
// An entry of two strings keeps the default for rest. A third is given where zeros alone wouldn't
// do, as for reels whose heights have to be fixed too.
const Wishes WISHES[] = {
    {"lotus", R"({"feature": 0, "twists": {"respins": 2, "lands": 50}})"},
    {"cat", R"({"feature": 0, "twists": {"row_symbols": [[11, 1]]}})"},
    {"panda", R"({"feature": 0})", R"({"stops": [0, 1, 1, 1, 0]})"},
    {"dragon", R"({"feature": 0, "round": 2})"},
    {"fireball", R"({"feature": 0, "round": 3})"},
    {"express", R"({"feature": 0, "round": 2})"},
    {"feathers", R"({"feature": 0, "round": 3})"},
    {"prairie", R"({"feature": 0, "round": 1})"},
    {"cobra", R"({"feature": 0, "round": 2})"},
    {"gala", R"({"feature": 1, "round": 5})"},
    {"gorilla", R"({"feature": 0})"},
    {"pearls", R"({"feature": 0})"},
    {"mine", R"({"feature": 0, "twists": {"carts": [[10, 1]]}})"},
    {"ladder", R"({"feature": 0, "twists": {"spins": 5}})"},
    {"cloud", R"({"feature": 0, "twists": {"segments": [[3, 1]]}})"},
    {"elephant", R"({"heights": [4, 7, 7, 7, 4], "twists": {"expands": 100, "top_reel": [1, 1, 1]}})",
     R"({"stops": [0, 0, 0, 0, 0], "heights": [4, 4, 4, 4, 4], "twists": {"expands": 0}})"},
    {"piggy", R"({"stops": [22, 31, 14, 20, 5], "twists": {"opens": 100}})"},
    {"heist", R"({"feature": 0, "twists": {"goes_on": 100}})"},
    {"koi", R"({"feature": 0, "twists": {"lands": 22}})"},
    {"dynamite", R"({"twists": {"scatters": 0}})"},
    {"ember", R"({"feature": 0, "twists": {"one_in": 1}})"},
    {"wildfire", R"({"feature": 0, "round": 0})"},
    {"storm", R"({"feature": 0})", R"({"stops": [0, 0, 0, 0, 0, 0], "heights": [4, 4, 4, 4, 4, 4]})"},
};

// Those of any machine with reels. What its file has for testers is more than its first feature.
Wishes FindWishes(const std::string& title, const Json& machine) {
    // This table goes before the machine's own file. Otherwise the first member of its wishes is
    // written back to text, and a file without any gets the plain first feature.
    const auto* const found = std::ranges::find(WISHES, title, &Wishes::title);
    if (found != std::end(WISHES)) return *found;
    const auto& own = machine["wishes"].Members();
    return {.feature = own.empty() ? R"({"feature": 0})" : own.front().second.Write()};
}

std::string PlaceOf(const Component& component) {
    // Cuts the path before its fifth separator, so "Game Canvas/A/B/C/D/E" counts as "Game
    // Canvas/A/B/C/D". Grouping this way keeps the census short. A shorter path ends the loop with
    // npos and is kept whole; without that check, npos + 1 would be 0 and the search would begin
    // anew.
    constexpr int NAMES = 5;
    const std::string path = component.Path();
    size_t end = 0;
    for (int name = 0; name < NAMES && end != path.npos; ++name) end = path.find_first_of("/:", end + 1);
    return path.substr(0, end);
}

// Driven from main, one method after the other, so TestBody stays empty. A Machine keeps its state
// between the methods, and some of them rely on what the one before has left.
struct Machine : MachineTour {
    explicit Machine(std::string title) : MachineTour(std::move(title)) {}
    void TestBody() override {}
    // Takes one of what only the player can choose, and drops the pusher's coins.
    void PlayAlong() override {
        // Acts in every twentieth call only, which gives the screen time to answer one tap before
        // the next.
        if (++frames % 20 != 0) return;
        // The factor spreads the coins: call 20 taps at 140 from the middle, call 40 at 80, call
        // 60 at 20. They stay between -200 and 199, and since nothing is random, each run is the
        // same.
        if (SceneObject* const plate = Find("Pusher/Window/View"); plate && Find("Stage/Prizes"))
            TapAt(Canvas::LocalToScreen(*plate, {static_cast<float>(frames * 37 % 400 - 200), 0}));
        // Takes the first that can be tapped and leaves the others for a later call, as one choice
        // may remove the rest.
        for (const char* const choice :
             {"Popup Manager/Choice/Button Respins", "Button Notice", "Button Wheel", "Choices/3", "Offers/3"})
            if (TryTap(choice)) return;
    }

    void MeasureFeature(std::string_view wish, Figures& figures);
    void MeasureGrowth(const std::string& rest, Figures& figures);
    void MeasureTurn(Figures& figures);
    void MeasureWins(Figures& figures);
    void MeasureHands(Figures& figures);
    void MeasureTickets(Figures& figures);
    void MeasureSecondStackWins(Figures& figures);

private:
    int frames = 0;

    using Census = std::map<std::string, int>;  // of components, by the first names of their object's path

    // After some more spins that are always the same in all windows, so that the same is shown and remembered.
    Census CountObjectsAfter(int spins, const std::string& rest) {
        constexpr int MOST_WINDOWS = 8;
        Json same = Json::Parse(rest);
        // The first window takes its stops from the outer object, so the list needs only seven
        // more. Without it, the other windows would show something different at each count.
        same.Set("windows", Json::List(MOST_WINDOWS - 1, Json::Object{{"stops", same["stops"]}}));
        // First the spins that are left to the server, then four that are all alike, so that 100
        // means 104 in fact. The count then compares equal screens, and not what the last random
        // spin happened to show.
        for (int i = 0; i < spins + 4; ++i) {
            Begin(i < spins ? "{}" : same.Write());
            Finish([&] { Hurry(); });
        }
        Census census;
        for (const char* const root : {"Game Canvas", "Content"})
            for (const Component* const component : Find(root)->GetAllBelow<Component>(true))
                ++census[PlaceOf(*component)];
        // The tournament has its own rounds, players come and go, and coins by chance make an answer longer.
        std::erase_if(census, [](const auto& each) {
            // Looks at paths that PlaceOf has already cut, so a part is found only within the
            // first five names.
            return std::ranges::any_of(std::array{"/tournamentInfo", "room/players", "history/turn"},
                                       [&](const char* part) { return each.first.find(part) != std::string::npos; });
        });
        return census;
    }
};

void Machine::MeasureFeature(std::string_view wish, Figures& figures) {
    Sit();
    Begin(wish);
    // Hurries only while the game is busy, on the way to the feature. The variable named bonus is
    // the sign that the feature runs, here and in the loop below.
    WaitUntil("the feature", [&] {
        if (!game().IsReady()) Hurry();
        return BlackboardUtils::FindVariable(nullptr, "./bonus") != nullptr;
    });
    const auto timed = [](auto work) {
        const auto begin = std::chrono::steady_clock::now();
        work();
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
    };
    // Painting the whole frame is the yardstick: both times grow on a slower computer, so the
    // bound on their ratio can stay the same.
    WholeFrame whole;
    double moving = 0, painting = 0;
    // At most 900 frames, fifteen seconds of the game, or less if the feature ends. As long as the
    // wait above found the variable, at least one frame is measured and the division below has
    // something to divide by.
    for (int frame = 0; frame < 900 && BlackboardUtils::FindVariable(nullptr, "./bonus"); ++frame) {
        moving += timed([&] { app->Frame(1.0 / 60); });
        painting += timed([&] { whole.Paint(); });
    }
    figures.AtMost((title + ": moving its feature for a frame, times painting it whole").c_str(), moving / painting,
                   0.2);
    // The feature has to be over before it can be asked for again, and the second one before
    // MeasureGrowth, which main calls on the same Machine, begins to count.
    Finish([&] { Hurry(); });
    // What some show first, and keep, comes with the second one alone.
    Begin(wish);
    Finish([&] { Hurry(); });
}

// Where it has more, it says what has grown.
void Machine::MeasureGrowth(const std::string& rest, Figures& figures) {
    const auto total = [](const Census& census) {
        double sum = 0;
        for (const auto& [path, count] : census) sum += count;
        return sum;
    };
    // Not const, because looking up a place that only the later census has adds it here with 0.
    // That is also how a wholly new place gets reported below.
    Census early = CountObjectsAfter(100, rest);
    // Goes on from where the first census ended, so these 900 spins come on top of the first
    // hundred.
    const Census late = CountObjectsAfter(900, rest);
    const double growth = total(late) / total(early);
    // No growth at all is allowed: one object more after 900 further spins already breaks the
    // bound.
    figures.AtMost((title + ": objects after a thousand spins, times those after a hundred").c_str(), growth, 1);
    if (growth <= 1) return;
    // Only places that have grown are printed, though others may have shrunk: 12 now and 10 before
    // reads "12 after 10".
    for (const auto& [path, count] : late)
        if (count > early[path]) fmt::print("    {}: {} after {}\n", path, count, early[path]);
}

// From the press until the next one counts, with the answer of the server. Each spin is the same and wins nothing. What
// else the program does at its times comes into some turns, so the least counts.
void Machine::MeasureTurn(Figures& figures) {
    Sit();
    size_t least = SIZE_MAX;
    for (int turn = 0; turn < 25; ++turn) {
        NextRound(R"({"stops": [2, 19, 1, 17, 30]})");
        // Read after the next round is set, so that preparing the test isn't counted, only what
        // follows the press.
        const size_t before = allocations;
        MachineEvents::Channel{MachineEvents::SPIN_BUTTON}(MachineEvents::SPIN_BUTTON);
        // A frame comes before the first question, as the game may still call itself ready right
        // after the press, which would end the turn at once.
        do Frame();
        while (!game().IsReady());
        least = std::min(least, allocations - before);
    }
    figures.AtMost((title + ": allocations of a turn without a feature").c_str(), static_cast<double>(least), 1400);
}

void Machine::MeasureWins(Figures& figures) {
    Sit();
    // A spin has to be played first, so that the reels and their blackboard hold what the tasks
    // below work on.
    Play(R"({"stops": [2, 19, 1, 17, 30]})");
    ReelWindow& reels = flow().reels();
    Blackboard* const board = Blackboard::Of(*reels.sceneObject);
    Content content("bench");
    // Makes a task from text in the way that content does, so that the calculators are measured as
    // a machine would have them.
    const auto read = [&](const std::string& text) {
        Owned<ActionTask> task;
        TypeOf<Owned<ActionTask>>().Read(&task, Json::Parse(text), content);
        return task;
    };
    const auto run = [&](const Owned<ActionTask>& task) {
        // A task that fails may have stopped early, and its few allocations would look like a good
        // figure.
        if (task->Execute(&reels, board) != Status::Success) throw std::runtime_error("the task failed");
    };
    // Puts the deck into the state in which a calculator finds it in a real turn, with the same
    // stops as the spin above.
    run(read(R"({"type": "ActionList", "actions": [
        {"type": "Korvane.Tasks.Actions.Contents.BeginTurn"},
        {"type": "Korvane.Tasks.Actions.Contents.BeginSpin"},
        {"type": "Korvane.Tasks.Actions.Contents.UpdateDeck", "indices": [2, 19, 1, 17, 30]},
        {"type": "Korvane.Tasks.Actions.Contents.ClearDeckMask"}]})"));
    // Twelve symbols with fifteen pays each, all 0: the outer list passes its 0 on to the inner
    // ones. Whatever the deck shows, no combination pays, so each calculator searches to the end
    // and finds nothing.
    BlackboardUtils::SetOrCreateList<int64_t>(
        board, "noPays", List(std::vector<int64_t>(12)), [](Blackboard& symbol, int64_t pay) {
            BlackboardUtils::SetOrCreateValue(&symbol, "value", List(std::vector<int64_t>(15, pay)));
        });
    // Begins with a comma because it is put behind the last field of the JSON below. A calculator
    // that needs nothing more has an empty string.
    const std::string lines = R"(, "payLine": {"$": "payLines"})";
    const std::pair<const char*, std::string> calculators[] = {
        {"CalcLineWin", lines + R"(, "ignoreSymbolAttribute": "Scatter1")"},
        {"CalcMixedLineWin", lines},
        {"CalcClassicLineWin", lines},
        {"CalcAdjacentLineWin", lines},
        {"CalcDiscontinuousLineWin", lines},
        {"CalcWayWin", ""},
        {"CalcSpotWin", R"(, "reelCount": 15, "symbolIndices": [0, 1, 2, 3, 4, 5, 6, 7, 8])"},
    };
    for (const auto& [type, fields] : calculators) {
        // In this format, doubled braces come out as single ones. The two single pairs take the
        // name of the calculator and its extra fields.
        const auto count = read(fmt::format(R"({{"type": "Korvane.Tasks.Actions.Contents.{}", "column": 5, "row": 3,
            "betCredit": 20, "baseWager": 20, "payTable": {{"$": "noPays"}}, "saveAs": {{"$": "wins"}}{}}})",
                                            type, fields));
        for (int i = 0; i < 10; ++i) run(count);  // what is kept for the next time is made now
        const size_t before = allocations;
        for (int i = 0; i < 1000; ++i) run(count);
        const double each = static_cast<double>(allocations - before) / 1000;
        // One allocation for each call is the list that it saves, which is allowed. If a thousand
        // calls made 3000, each would be 3, and 2 would be reported against the bound of 0.
        figures.AtMost(fmt::format("allocations but for the list when {} finds nothing", type).c_str(), each - 1, 0);
    }
}

void Machine::MeasureSecondStackWins(Figures& figures) {
    Sit();
    Play(R"({"wins": false})");
    // There are no rounds to warm up here: whatever the calculators keep for later must have been
    // made by the spin just played, or the single call of each shows up in the count.
    const auto& wins = *Ref(game().Get<ORB::ORBWins>());
    const size_t before = allocations;
    wins.lineWins->CalcLineWins(Zerad::CombinationRule::LeftToRight, Zerad::CombinationMask::Combination1, false);
    wins.scatterWin->CalcScatterWin();
    figures.AtMost("allocations when the second stack finds no win", static_cast<double>(allocations - before), 0);
}

// Each of them has run once. One call that does nothing would take several times the bound.
void MeasureIdleCommandsAndTweens(Figures& figures) {
    constexpr int COUNT = 1000;
    // The object below refers to these two by name, so they must be added before it is built.
    WrittenAssets assets;
    assets.Add("Commands", R"({"type": "CommandSet", "commandSet": [
        {"name": "Spin", "commandList": [{"overridenValue": [{"type": "Wait", "time": 0.1}]}]}]})");
    assets.Add("Level", R"({"type": "VariableInt"})");
    // One object carries every kind of component in question, so the figure is the sum of them
    // all. Their wait and tween last 0.1 seconds, which lets them come to rest soon.
    const Json idler = Json::Parse(R"({"name": "Idler", "size": [10, 10],
        "Slot2D": {"mediator": {}, "commandAsset": "Commands"},
        "Reel2D": {"mediator": {}, "commandAsset": "Commands"},
        "TweenVector3": {"target": ".", "propertyInjector": {"type": "ScalePropertyStrategy"},
                         "sequence": [{"value": [1, 1, 1], "duration": 0.1, "tween": {"type": "TweenEase"}}, {"value": [2, 2, 2]}]},
        "TweenManualStepController": {"mediator": ".", "step": "Level"},
        "EventListener": {"listeners": [{"value": "Level"}]}, "AnimatorMediator": {}, "TextMediator": {"args": ["Level"]}})");
    World world;
    const auto frames = [&] {
        // A hundred frames of 0.02 are two seconds of the world. The first batch outlasts the wait
        // and the tween, so the quickest of all is one in which they are idle.
        for (int i = 0; i < 100; ++i) world.Frame(0.02);
    };
    // Has to be measured before the objects are built, as the same world serves for both.
    const double without = Quickest(50, frames);
    Content content("bench", &assets);
    // Spin sets off the command, so that the components have really worked once and aren't merely
    // new.
    for (int i = 0; i < COUNT; ++i) Send(BuildSceneObject(idler, nullptr, content), "Spin");
    const double with = Quickest(50, frames);
    // From seconds for a hundred frames of a thousand objects to nanoseconds for one of each: the
    // bound of 0.5 lets a whole batch take 50 microseconds longer. Noise can make the second time
    // the shorter one, hence the 0.
    figures.AtMost("nanoseconds of a frame for an idle slot, reel, tween and mediators",
                   std::max(with - without, 0.0) * 1e9 / 100 / COUNT, 0.5);
}

void Machine::MeasureHands(Figures& figures) {
    Sit();
    const PokerPayTable& table = PokerPayTable::Current();
    const std::span cards(CustomCardData::Instance()->cardAssets->cards);
    const size_t before = allocations;
    // Takes every five neighbours: 52 cards would give 48 hands. Adding 5 on the left avoids
    // size() - 5, which would wrap to a huge number with fewer than five cards.
    for (size_t first = 0; first + 5 <= cards.size(); ++first) table.Evaluate(cards.subspan(first, 5));
    figures.AtMost("allocations to evaluate hands of cards", allocations - before, 0);
}

void Machine::MeasureTickets(Figures& figures) {
    Sit();
    const auto& keno = *game().Get<Keno::KenoInstance>();
    // Spots 0 to 9 are picked and 5 to 24 are caught, so the ticket has five hits, 5 to 9, and
    // there is a list of them to make.
    for (int index = 0; index < 10; ++index) keno.ticket->spots[index]->Pick();
    for (int index = 5; index < 25; ++index) keno.ticket->spots[index]->Catch();
    // Made before the count is read, so that building the table isn't taken for a cost of the
    // evaluation.
    const Keno::KenoPaytable table;
    const size_t before = allocations;
    table.FindWin(*keno.mediator, 100, 1);
    figures.AtMost("allocations but for the list of hits to evaluate a keno ticket", allocations - before - 1, 0);
}

}

// With a title, of the machines only that one.
int main(int count, char** arguments) {
    Figures figures;
    const Korvane::Local::Catalogue catalogue(InProject("content/server"));
    for (const auto& [id, file] : catalogue.GetMachines()) {
        const std::string& title = (*file)["game"]["gameTitle"].Text();
        // Files without strips are passed over, as the measurements in this loop are meant for
        // machines with reels.
        if (!file->Find("strips") || (count > 1 && arguments[1] != title)) continue;
        const Wishes wishes = FindWishes(title, *file);
        Machine machine(title);
        // The feature must come first: it sits down at the machine, which MeasureGrowth doesn't do
        // by itself, and leaves behind what the feature keeps.
        machine.MeasureFeature(wishes.feature, figures);
        machine.MeasureGrowth(wishes.rest, figures);
    }
    // These run whatever title was given. Each has a Machine of its own and sits down anew.
    Machine("golden").MeasureTurn(figures);
    Machine("golden").MeasureWins(figures);
    Machine("orbit").MeasureSecondStackWins(figures);
    MeasureIdleCommandsAndTweens(figures);
    Machine("poker").MeasureHands(figures);
    Machine("keno").MeasureTickets(figures);
    return figures.GetExitCode() || testing::UnitTest::GetInstance()->Failed();
}

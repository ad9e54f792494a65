/*
 * Explores the game as a graph of screens. Walk starts at a Place, where PressAll presses one lit
 * control of each kind; a press that opens a screen not yet in known queues a Place whose way is
 * one button longer, until depth runs out. After a press that changed the screens, ComeBack has to
 * restore them. Whether a press did anything is judged by the screens, a spin event, or two
 * Sights, hashes of what shows, without the places in restless. Walk sets home, PressAll learns
 * restless anew for its place, and known lasts for the whole test.
 */
#include <deque>
#include <set>
#include <unordered_map>
#include <unordered_set>

#include "club/ClubTour.h"
#include "engine/app/App.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/control/InputField.h"
#include "engine/ui/control/Toggle.h"
#include "engine/ui/graphic/Label.h"
#include "engine/ui/layout/Rectangle.h"
#include "events/Trigger.h"
#include "local/features/Levels.h"
#include "local/features/Missions.h"
#include "local/features/Rewards.h"
#include "local/features/games/Slots.h"
#include "state/Screens.h"
#include "ui/popup/PopupManager.h"
#include "wire/messages/Season.h"

namespace Korvane {

// Presses all that is lit, screen by screen, and names each button after which nothing happens, the same screen is open
// twice, or nobody gets out again.
struct PressesTour : ClubTour {
    struct Place {
        std::vector<std::string> way;  // the buttons that lead there
        int depth = 0;                 // how many screens further it goes
        Callback<void()> meanwhile;    // before each button, so that something turns
        double later = 0;              // seconds from then to the press: it may meet the result
        double patience = 1.5;         // seconds until a press has to show
    };

    // What shows, by where it stands among the scene objects.
    using Sight = std::unordered_map<size_t, size_t>;
    // The order of the arguments matters, so a chain of these along the parents gives an object an
    // identity of its own. Overflow just wraps, as the numbers are unsigned.
    static size_t Mix(size_t a, size_t b) { return (a ^ (b + (a << 6) + (a >> 2))) * 0xbf58476d1ce4e5b9 + 0x9e3779b9; }
    // Rounds to steps of 1/64, so that tiny jitter rarely counts as a change: 10 and 10.005 both
    // give 640.
    static size_t Mix(size_t a, float b) { return Mix(a, static_cast<size_t>(std::lround(b * 64))); }
    static size_t Mix(size_t a, const std::string& b) { return Mix(a, std::hash<std::string>()(b)); }

    // That a button springs tells only that it was pressed.
    void Look(const SceneObject& object, size_t place, const SceneObject* pressed, Sight& sight) const {
        // What is hidden or destroyed gets no entry, so coming and going shows as a place that
        // only one of two sights has.
        if (!object.IsActive() || object.IsDestroyed()) return;
        size_t look = 1;
        if (const auto* const label = object.Get<Label>()) look = Mix(look, label->GetText());
        // Made a size_t by hand, since a bool would fit the overloads for size_t and float equally
        // well and not compile.
        if (const auto* const toggle = object.Get<Toggle>()) look = Mix(look, size_t{toggle->IsOn()});
        // For the pressed object and its direct children only position, scale and size are left
        // out. A new text, another toggle state or another alpha still counts as an answer.
        if (!pressed || (&object != pressed && object.GetParent() != pressed)) {
            const Transform& at = object.transform;
            for (const float each : {at.position.x, at.position.y, at.scale.x, at.scale.y}) look = Mix(look, each);
            if (const auto* const rectangle = object.Get<Rectangle>())
                look = Mix(Mix(look, rectangle->GetRect().width), rectangle->GetRect().height);
        }
        if (const auto* const group = object.Get<CanvasGroup>()) look = Mix(look, group->alpha);
        // Two sorts of entries share the map: a place with the hash of its look, and a kind with
        // the count of its siblings. Three active children named Row leave 3 under their kind and
        // are looked at as numbers 1 to 3 of it. Once that count is restless they are skipped, as
        // one more or less would shift the numbers of the others.
        sight[place] = look;
        // Of those of one name it matters how many there are, and if that changes by itself, nothing else.
        for (const auto& each : object.GetChildren())
            if (const size_t kind = Mix(place, each->name); each->IsActive() && !each->IsDestroyed())
                if (const size_t number = ++sight[kind]; !restless.contains(kind))
                    Look(*each, Mix(kind, number), pressed, sight);
    }
    Sight LookAround(const SceneObject* pressed) const {
        Sight sight;
        // Numbers the roots that are looked at, to tell those of one name apart. When the first
        // popup opens, the canvases drop out of the sight, which by itself is a change.
        size_t index = 0;
        for (const auto& scene : app->world.GetScenes())
            for (const auto& root : scene->GetRoots())
                if (!PopupManager::IsAnyOpen() || !root->name.ends_with("Canvas"))  // what lies below lives on
                    Look(*root, Mix(++index, root->name), pressed, sight);
        return sight;
    }
    // But for what changes by itself.
    std::vector<size_t> FindChanges(const Sight& before, const Sight& now) const {
        std::vector<size_t> changed;
        // Compared both ways: the first finds what has vanished or looks different, the second
        // what has appeared. A place with a new look is listed twice, which doesn't matter to
        // callers that fill a set or ask whether the list is empty.
        for (const auto& [from, to] : {std::pair(&before, &now), {&now, &before}})
            for (const auto& [place, look] : *from)
                if (const auto found = to->find(place); found == to->end() || found->second != look)
                    if (!restless.contains(place)) changed.push_back(place);
        return changed;
    }
    void LearnWhatMoves(const SceneObject* pressed, double seconds) {
        // Each look is compared with this first one and not with the last, so that a slow drift
        // adds up until it is noticed.
        const Sight before = LookAround(pressed);
        for (double passed = 0; passed < seconds; passed += 0.1) {
            Run(0.1);
            for (const size_t place : FindChanges(before, LookAround(pressed))) restless.insert(place);
        }
    }

    // The screens and popups that are open, each over those before it.
    std::vector<std::string> Screens() const {
        std::vector<std::string> screens;
        if (const SceneObject* const area = app->world.Find("Main Canvas/Area"))
            for (const auto& child : area->GetChildren())
                if (child->IsActive() && !child->IsDestroyed()) screens.push_back(child->name);
        // Popups go behind the screens of the area, so back() names a popup as soon as one is
        // open.
        for (const Popup* const popup : app->world.FindAll<Popup>())
            if (PopupManager::Instance()->Holds(*popup)) screens.push_back(popup->sceneObject->name);
        return screens;
    }
    // But for what is chosen already.
    std::vector<Control*> FindLit() const {
        std::vector<Control*> lit;
        for (Control* const each : app->world.FindAll<Control>()) {
            // A toggle that is on counts as chosen only within a group; one that stands alone can
            // still be switched off and is pressed.
            const auto* const choice = each->Cast<Toggle>();
            const bool isChosen = choice && choice->IsOn() && choice->sceneObject->GetAbove<ToggleGroup>();
            // As each control listed has a place to press, callers may dereference FindPressable
            // for it, as long as no frame runs in between.
            if (each->Takes(InputComponent::Click) && !each->Cast<InputField>() && !isChosen &&
                FindPressable(*each->sceneObject))
                lit.push_back(each);
        }
        return lit;
    }

    // Rows of one kind are alike.
    static std::string KindOf(const Control& button) {
        // Without its digits, "Casino Cell 01/Button Play" is the same as that of cell 02, so only
        // the first of the two gets pressed.
        std::string path = button.sceneObject->Path();
        std::erase_if(path, [](char letter) { return letter >= '0' && letter <= '9'; });
        return path;
    }

    // The way counts from home, so the caller has to be there. Each button gets about ten seconds
    // to become tappable; if one doesn't, the result is false and the walk may stand halfway. An
    // empty way succeeds at once.
    bool GoTo(const Place& place) {
        for (const std::string& step : place.way) {
            for (int tries = 0; tries < 100 && !CanTap(step); ++tries) Run(0.1);
            if (!TryTap(step)) return false;
            Run(1);
            WaitUntil("the screen", [&] { return Screens().back().find("Loading") == std::string::npos; });
            Run(1);  // until it takes a press
        }
        return true;
    }
    // By the ways that a player has: the back key, its answer, and at last whatever button there is.
    bool ComeBack(const std::vector<std::string>& to) {
        std::set<std::string> tried;
        for (int tries = 0; tries < 24; ++tries) {
            const auto now = Screens();
            // Home is good enough too, so a true result doesn't promise the screens asked for.
            // PressAll therefore looks at Screens() again and, if need be, goes the way once more.
            if (now == to || now == home) return true;
            // Back in the lobby although the walk is at a machine: entering it again is the only
            // way home.
            if (!machine.empty() && now == std::vector<std::string>{"Lobby"}) return Enter(machine), true;
            if (BlackboardQueryUtils::IsIngame() && BlackboardQueryUtils::IsSpin()) {
                TryTap("In Game/Button Spin");  // also what waits for him goes on then
                Rest();
            }
            // A question is answered first. Without one, the first six tries use only the back
            // key; from then on each odd try taps a button that this call hasn't tapped yet.
            if (!Answer()) tries < 6 || tries % 2 == 0 ? Back() : TapAny(tried);
            Run(1);
        }
        return false;
    }
    // He stays in his club, whose pages are for members.
    bool Answer() {
        const bool leavesClub = Text("Popup Common Yes No").find("Do you want to leave Lucky") != std::string::npos;
        // False if there is no such button to tap, by which ComeBack knows that it has to try
        // something else.
        return TryTap(leavesClub ? "Popup Common Yes No/Button No" : "Popup Common Yes No/Button Yes");
    }
    void TapAny(std::set<std::string>& tried) {
        // Goes by the full path and not by the kind, so that each row gets its turn. It taps one
        // button per call, and none once all have been tried.
        for (Control* const each : FindLit())
            if (tried.insert(each->sceneObject->Path()).second) return TapAt(*FindPressable(*each->sceneObject));
    }

    // Adds a failure that doesn't end the test, so the walk goes on and can name several buttons.
    // An entry of ALLOWED excuses any path that contains it, and from every fault, not only from
    // doing nothing.
    void Blame(std::string button, const std::string& fault) {
        button = machine + " " + button;
        for (const auto& [allowed, reason] : ALLOWED)
            if (button.find(allowed) != std::string::npos) return;
        ADD_FAILURE() << button << ": " << fault;
    }
    static std::string Join(const std::vector<std::string>& names) {
        std::string all;
        for (const std::string& name : names) all += (all.empty() ? "" : " > ") + name;
        return all;
    }

    // Of the screens to which the start leads it may take each second one alone, so that two tests share them.
    void Walk(const Place& start, std::optional<size_t> half = {}) {
        // Taken from what is open now, so Walk has to be called where its ways begin.
        home = Screens();
        std::deque<Place> found, places;
        PressAll(start, found);
        // Half 0 takes found[0], found[2] and so on, half 1 those between; without a half the step
        // is 1. An optional that holds 0 still counts as true here.
        for (size_t i = half.value_or(0); i < found.size(); i += half ? 2 : 1) places.push_back(found[i]);
        // PressAll appends to the same deque while it holds a reference to its front. That works
        // because push_back on a deque leaves references valid, and the front is removed only
        // afterwards.
        for (; !places.empty(); places.pop_front()) PressAll(places.front(), places);
        ComeBack(home);
    }
    void WalkFromTheLobby(size_t half) {
        Prepare([](Local::Call& call) { Local::SetLevel(call, 30); });
        Start();
        Walk({.depth = 2}, half);
    }
    // Of each a button that leads there, and its name. The first visit begins with what explains it.
    void WalkThrough(const std::vector<std::pair<const char*, const char*>>& screens) {
        for (const auto& [button, screen] : screens) {
            GoTo({.way = {button}});
            // Taps whatever is lit and goes back by turns, until the screen is on top. Only then
            // does the real walk start from the lobby, with the explanations out of its way.
            for (int tries = 0; tries < 20 && Screens().back() != screen; ++tries) {
                std::set<std::string> none;
                tries % 2 ? Back() : TapAny(none);
                Run(1);
            }
            EXPECT_EQ(Screens().back(), screen);
            ComeBack({"Lobby"});
            Walk({.way = {button}, .depth = 1});
        }
    }
    void WalkAt(std::string title, int depth) {
        // The name is set along with entering, because ComeBack needs it to return here and Blame
        // puts it before the button.
        Enter(machine = title);
        Walk({.depth = depth});
        const auto spin = [this] { TryTap("In Game/Button Spin"); };
        // The same controls again, now during a spin and after that during automatic spins. Depth
        // stays 0, so no further screens are visited, and the longer patience leaves time for a
        // press that shows only after the spin.
        Walk({.meanwhile = spin, .patience = 8});
        const auto keepSpinning = [this] {
            if (!Get<bool>("./autoSpin") && CanTap("In Game/Button Spin")) Hold("In Game/Button Spin", 1.5);
        };
        Walk({.meanwhile = keepSpinning, .patience = 8});
        // Cleared before the restart, or ComeBack would leave the lobby for this machine again.
        machine = "";
        Start();
    }
    void Rest() {
        // Waits about a minute at most, and outside of a machine not at all.
        for (int tries = 0; tries < 600 && BlackboardQueryUtils::IsIngame() && BlackboardQueryUtils::IsSpin(); ++tries)
            PassTotal(), Run(0.1);
    }
    void PressAll(const Place& place, std::deque<Place>& further) {
        if (!ComeBack(home) || !GoTo(place)) return;
        const std::vector<std::string> open = Screens();
        // Places learned on another screen say nothing about this one.
        restless.clear();
        // Set going before the learning, so that what turns because of it is learned as restless
        // and not taken for the answer to a press.
        place.meanwhile();
        LearnWhatMoves(nullptr, place.meanwhile ? 5 : 2);
        std::set<std::string> pressed;
        const auto findNext = [&]() -> Control* {
            for (Control* const each : FindLit())
                if (pressed.insert(KindOf(*each)).second) return each;
            return nullptr;
        };
        while (true) {
            Control* next = findNext();
            // With nothing left to press, the place is opened afresh once more, and the walk ends
            // here only if that shows no new kind either.
            if (!next && ComeBack(home) && GoTo(place)) Run(3), next = findNext();  // what something has covered
            if (!next) return;
            const std::string button = next->sceneObject->Path();
            Press(place, *next->sceneObject, open);
            const std::vector<std::string> now = Screens();
            if (now == open) continue;
            // The name enters known only if the stack has grown; closing a screen or swapping it
            // for another is not a discovery.
            const bool isNew = now.size() > open.size() && known.insert(now.back()).second;
            if (isNew && place.depth > 0) {
                // The new place inherits the way and one depth less, but no meanwhile, so there
                // the presses wait for rest.
                further.push_back({place.way, place.depth - 1});
                further.back().way.push_back(button);
            }
            // After a dead end the game starts anew, so that one trap doesn't spoil the remaining
            // buttons.
            if (!ComeBack(open)) {
                Blame(button, "nobody gets out of " + Join(Screens()));
                Start();
                if (!machine.empty()) Enter(machine);
            }
            // Only for a button that has just opened something new, and only if its screen is
            // back, as ComeBack may also have ended at home.
            if (isNew && Screens() == open) PressTwice(button, open);
            if (Screens() != open && !GoTo(place)) return;
        }
    }
    // A double click, within a slow frame.
    void PressTwice(const std::string& button, const std::vector<std::string>& open) {
        // Looked up again by its path, since the object may have been replaced while the other
        // screen was open.
        SceneObject* const object = Find(button);
        const auto place = object ? FindPressable(*object) : std::nullopt;
        if (!place) return;
        // All four events are queued before any frame runs, so the second click arrives before the
        // first could cover the button.
        for (int press = 0; press < 2; ++press)
            for (const auto kind : {InputEvent::Kind::PointerDown, InputEvent::Kind::PointerUp})
                Input::Push({.kind = kind, .place = *place});
        Run(1.5);
        const std::vector<std::string> now = Screens();
        // The set drops repeated names: Lobby, Shop, Shop leaves two of three, and so the button
        // is blamed.
        if (std::set(now.begin(), now.end()).size() < now.size()) Blame(button, "opens twice: " + Join(now));
        ComeBack(open);
    }
    // With whatever else is lit, as long as both are there. An error in the log tells by the trace what was pressed.
    void PressInAHurry(const Place& place, SceneObject& button, const std::vector<std::string>& open) {
        const Ref pressed = &button;
        if (place.meanwhile) place.meanwhile();
        else Rest();
        // The reference is asked before the button is touched again, as the last press may have
        // destroyed it.
        for (int turn = 0; turn < 4 && pressed && Screens() == open; ++turn) {
            const auto first = FindPressable(button);
            const std::vector<Control*> lit = FindLit();
            if (!first || lit.empty()) return;
            SceneObject& other = *lit[chance() % lit.size()]->sceneObject;
            SCOPED_TRACE(button.Path() + " and " + other.Path());
            Hurry(*first, *FindPressable(other), chance());
            Run(0.3);
        }
    }
    void Press(const Place& place, SceneObject& button, const std::vector<std::string>& open) {
        if (isHasty) return PressInAHurry(place, button, open);
        // Kept for the blame, when the button itself may be gone.
        const std::string name = button.Path();
        const Ref pressed = &button;
        if (place.meanwhile) place.meanwhile(), Run(place.later);
        else Rest();
        if (!pressed || !FindPressable(button)) return;
        // The pointer comes to rest on the button first, so that what this alone sets moving is
        // learned as restless and not taken for the answer to the press.
        Input::Push({.kind = InputEvent::Kind::PointerMove, .place = *FindPressable(button)});
        LearnWhatMoves(&button, 0.3);
        // Asked again, because frames have run since and the button may have vanished or been
        // covered.
        if (!pressed || !FindPressable(button)) return;
        const Sight before = LookAround(&button);
        // Has to listen before the tap, or it would miss an event that the tap raises at once.
        const EventTrigger spins(&button, "OnSpinButtonEvent", "OnSpinButtonEvent");
        TapAt(*FindPressable(button));
        bool isHeard = spins.IsTrigger();  // what that hastens moves anyway
        // The screens are checked before each frame, the whole sight after every three, until
        // something differs or patience runs out.
        for (double passed = 0; passed < place.patience && !isHeard; passed += 0.1) {
            for (int frame = 0; frame < 3 && !isHeard; ++frame, Frame()) isHeard = Screens() != open;
            isHeard |= !FindChanges(before, LookAround(&button)).empty();
        }
        if (!isHeard) Blame(name, "nothing happens");
        Run(0.7);
    }

    // What is lit and may do nothing, and why.
    static constexpr std::pair<const char*, const char*> ALLOWED[] = {
        {"Club League Button", "it shows that league already"},
        {"Chapter Area/Chapter 01", "it shows that chapter already"},
        {"Words/Emoticon", "it is held, to report a line"},
        {"News Feed/Button Area/Button Collect All", "its balloon says already what it needs"},
        {"Top 3/Refresh Button", "the three are still the same"},
    };

    // Whether tools/nothing-lost looks for what ends the program, and not for dead buttons.
    const bool isHasty = std::getenv("NOTHING_LOST_SHARES");
    // The same seed gives the same choices, so that a run can be repeated.
    std::mt19937 chance{static_cast<unsigned>(GTEST_FLAG_GET(random_seed))};
    std::string machine;  // at which it is
    std::vector<std::string> home;
    std::set<std::string> known{"Popup Common Yes No"};  // the screens that it has been to, or needn't
    std::unordered_set<size_t> restless;
};

TEST_F(PressesTour, InTheLobby) { WalkFromTheLobby(0); }
TEST_F(PressesTour, InTheOtherHalfOfTheLobby) { WalkFromTheLobby(1); }

TEST_F(PressesTour, InAClub) {
    BeMember(ClientModels::ClubAuthority::LEADER);
    Start();
    // Both walks share known, so a screen found from the first button isn't explored again from
    // the second.
    for (const char* const button : {"Button Club", "Button Lobby Chat"}) Walk({.way = {button}, .depth = 1});
}

TEST_F(PressesTour, InGamesOfTheClub) {
    Amend("club_arena", R"({"events": [{"hours": 24, "info": {"id": 303, "type": "CLUB_ARENA", "constraints": {}}}]})");
    Amend("poker_masters",
          R"({"events": [{"hours": 168, "info": {"id": 284, "type": "POKER_MASTERS", "constraints": {}}}]})");
    BeMember();
    Prepare([](Local::Call& call) {
        for (const char* const supply : {"poker/tickets", "club_arena/energy"}) call.player.Number(supply) = 10'000;
    });
    Start();
    const char *const arena = "Event Button/Lobby Button Scene", *const poker = "Vuzer Ozuzevi Event Button";
    WalkThrough({{arena, "Club Arena"}, {poker, "Poker Masters"}});
    // Each button is pressed once right after the spin has begun and once five seconds into it.
    for (const double later : {0, 5})
        Walk(
            {.way = {arena}, .meanwhile = [this] { TryTap("Club Arena/Button Spin"); }, .later = later, .patience = 8});
    Walk({.way = {poker, "Casino Cell 01/Button Play"},
          .meanwhile = [this] { TryTap("Poker Table/Button Play"); },
          .patience = 8});
    // The same table once more without tickets, where the buttons still have to do something.
    Prepare([](Local::Call& call) { call.player.Number("poker/tickets") = 0; });
    Start();
    Walk({.way = {poker, "Casino Cell 01/Button Play"}});
}

TEST_F(PressesTour, AmongCardsAndTasks) {
    Amend("mission_deals", R"({"events": [{"info": {"id": 311, "type": "SEASON_SYMBOL"}}]})");
    Prepare([](Local::Call& call) {
        auto& album = call.player.Kept<ClientModels::MergeCardAlbumInfo>("cardAlbum");
        album.inventoryCardList = {0, 0, 0, 0, 1, 3, 4, 4, 6, 7};
        album.collectedCardList = {2, 5};
    });
    Start();
    Prepare([](Local::Call& call) { Tell(call, {Local::Deed::GEMS_SPENT, 40}); });
    WalkThrough(
        {{"Merge Card Album Event Button", "Card Album"}, {"Payment Challenge Season Lobby Button", "Season Symbols"}});
}

TEST_F(PressesTour, InOtherGames) {
    Amend("vip_lounge", R"({"isOn": true})");
    Amend("hidden_objects", R"({"isOn": true})");
    Amend("dream_building", R"({"events": [
        {"hours": 336, "info": {"id": 321, "type": "BUILD_DREAM_SEASON", "constraints": {"seasonThemeId": 1}}}]})");
    Prepare([](Local::Call& call) {
        Local::SetLevel(call, 30);
        Local::Grant(call, Json::Parse(R"({"VIP_LOUNGE_OPEN_TICKET": {"openDays": 2}})"));
    });
    Start();
    WalkThrough({{"VIP Lounge Event Button", "VIP Lounge"},
                 {"Hidden Objects Event Button", "Hidden Objects Main"},
                 {"Dorod Ovuzuz Event Button", "Dorod Ovuzuz"}});
}

TEST_F(PressesTour, AtAMachine) {
    Start();
    WalkAt("golden", 1);
}

TEST_F(PressesTour, AtOtherMachines) {
    Prepare([](Local::Call& call) {
        call.player.me.level = 500;
        for (const int64_t bet : {200, 400, 1000, 2000, 4000, 10'000, 20'000})
            FreeSpinsLeft(call, Local::FreeSpin::Game, 32, bet) = 100;
    });
    Start();
    // Depth 0 presses only what these machines show themselves; the screens behind are visited
    // from golden.
    for (const char* const title : {"keno", "poker", "orbit"}) WalkAt(title, 0);
}

}

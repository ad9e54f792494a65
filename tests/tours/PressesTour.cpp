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
#include "local/features/Rewards.h"
#include "state/Screens.h"
#include "ui/popup/PopupManager.h"

namespace Korvane {

// Presses all that is lit, screen by screen, and names each button after which nothing happens, the same screen is open
// twice, or nobody gets out again.
struct PressesTour : ClubTour {
    struct Place {
        std::vector<std::string> way;  // the buttons that lead there
        int depth = 0;                 // how many screens further it goes
        Callback<void()> meanwhile;    // before each button, so that something turns
        double patience = 1.5;         // seconds until a press has to show
    };

    // What shows, by where it stands among the scene objects.
    using Sight = std::unordered_map<size_t, size_t>;
    static size_t Mix(size_t a, size_t b) { return (a ^ (b + (a << 6) + (a >> 2))) * 0xbf58476d1ce4e5b9 + 0x9e3779b9; }
    static size_t Mix(size_t a, float b) { return Mix(a, static_cast<size_t>(std::lround(b * 64))); }
    static size_t Mix(size_t a, const std::string& b) { return Mix(a, std::hash<std::string>()(b)); }

    // How a button itself looks tells only that it was pressed: of it count the words alone.
    void Look(const SceneObject& object, size_t place, const SceneObject* pressed, bool isPressed, Sight& sight) const {
        if (!object.IsActive() || object.IsDestroyed()) return;
        isPressed |= &object == pressed;
        size_t look = 1;
        if (const auto* const label = object.Get<Label>()) look = Mix(look, label->GetText());
        if (const auto* const toggle = object.Get<Toggle>()) look = Mix(look, size_t{toggle->IsOn()});
        if (!isPressed) {
            const Transform& at = object.transform;
            for (const float each : {at.position.x, at.position.y, at.scale.x, at.scale.y}) look = Mix(look, each);
            if (const auto* const rectangle = object.Get<Rectangle>())
                look = Mix(Mix(look, rectangle->GetRect().width), rectangle->GetRect().height);
            if (const auto* const group = object.Get<CanvasGroup>()) look = Mix(look, group->alpha);
        }
        sight[place] = look;
        const size_t below = Mix(place, size_t{1});
        size_t children = 0;
        for (const auto& each : object.GetChildren())
            if (each->IsActive() && !each->IsDestroyed()) children = Mix(children, each->name);
        sight[below] = children;
        if (restless.contains(below)) return;
        size_t index = 1;
        for (const auto& each : object.GetChildren())
            Look(*each, Mix(Mix(place, ++index), each->name), pressed, isPressed, sight);
    }
    Sight LookAround(const SceneObject* pressed) const {
        Sight sight;
        size_t index = 0;
        for (const auto& scene : app->world.GetScenes())
            for (const auto& root : scene->GetRoots()) Look(*root, Mix(++index, root->name), pressed, false, sight);
        return sight;
    }
    // But for what changes by itself.
    std::vector<size_t> FindChanges(const Sight& before, const Sight& now) const {
        std::vector<size_t> changed;
        for (const auto& [from, to] : {std::pair(&before, &now), {&now, &before}})
            for (const auto& [place, look] : *from)
                if (const auto found = to->find(place); found == to->end() || found->second != look)
                    if (!restless.contains(place)) changed.push_back(place);
        return changed;
    }
    void LearnWhatMoves(const SceneObject* pressed, double seconds) {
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
        for (const Popup* const popup : app->world.FindAll<Popup>())
            if (PopupManager::Instance()->Holds(*popup)) screens.push_back(popup->sceneObject->name);
        return screens;
    }
    // But for what is chosen already.
    std::vector<Control*> FindLit() const {
        std::vector<Control*> lit;
        for (Control* const each : app->world.FindAll<Control>()) {
            const auto* const choice = each->Cast<Toggle>();
            const bool isChosen = choice && choice->IsOn() && choice->sceneObject->GetAbove<ToggleGroup>();
            if (each->Takes(InputComponent::Click) && !each->Cast<InputField>() && !isChosen &&
                FindPressable(*each->sceneObject))
                lit.push_back(each);
        }
        return lit;
    }

    // Rows of one kind are alike.
    static std::string KindOf(const Control& button) {
        std::string path = button.sceneObject->Path();
        std::erase_if(path, [](char letter) { return letter >= '0' && letter <= '9'; });
        return path;
    }

    bool GoTo(const Place& place) {
        for (const std::string& step : place.way) {
            for (int tries = 0; tries < 100 && !CanTap(step); ++tries) Run(0.1);
            if (!TryTap(step)) return false;
            Run(1);
        }
        WaitUntil("the screen", [&] { return Screens().back().find("Loading") == std::string::npos; });
        return true;
    }
    // By the ways that a player has: the back key, its answer, and at last whatever button there is.
    bool ComeBack(const std::vector<std::string>& to) {
        std::set<std::string> tried;
        for (int tries = 0; tries < 24; ++tries) {
            const auto now = Screens();
            if (now == to || now == home) return true;
            if (!machine.empty() && now == std::vector<std::string>{"Lobby"}) return Enter(machine), true;
            if (!TryTap("Popup Common Yes No/Button Yes")) tries < 6 || tries % 2 == 0 ? Back() : TapAny(tried);
            Run(1);
        }
        return false;
    }
    void TapAny(std::set<std::string>& tried) {
        for (Control* const each : FindLit())
            if (tried.insert(each->sceneObject->Path()).second) return TapAt(*FindPressable(*each->sceneObject));
    }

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

    void Walk(Place start) {
        home = Screens();
        std::deque places{std::move(start)};
        for (; !places.empty(); places.pop_front()) PressAll(places.front(), places);
        ComeBack(home);
    }
    // Of each a button that leads there, and its name. The first visit begins with what explains it.
    void WalkThrough(const std::vector<std::pair<const char*, const char*>>& screens) {
        for (const auto& [button, screen] : screens) {
            GoTo({.way = {button}});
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
        Enter(machine = title);
        Walk({.depth = depth});
        const auto spin = [this] { TryTap("In Game/Button Spin"); };
        Walk({.meanwhile = spin, .patience = 8});
        const auto keepSpinning = [this] {
            if (!Get<bool>("./autoSpin") && CanTap("In Game/Button Spin")) Hold("In Game/Button Spin", 1.5);
        };
        Walk({.meanwhile = keepSpinning, .patience = 8});
        machine = "";
        Start();
    }
    void Rest() {
        for (int tries = 0; tries < 600 && BlackboardQueryUtils::IsIngame() && BlackboardQueryUtils::IsSpin(); ++tries)
            PassTotal(), Run(0.1);
    }
    void PressAll(const Place& place, std::deque<Place>& further) {
        if (!ComeBack(home) || !GoTo(place)) return;
        const std::vector<std::string> open = Screens();
        restless.clear();
        place.meanwhile();
        LearnWhatMoves(nullptr, place.meanwhile ? 5 : 2);
        for (std::set<std::string> pressed;;) {
            const std::vector<Control*> lit = FindLit();
            const auto next =
                std::ranges::find_if(lit, [&](Control* each) { return pressed.insert(KindOf(*each)).second; });
            if (next == lit.end()) return;
            const std::string button = (*next)->sceneObject->Path();
            Press(place, *(*next)->sceneObject, open);
            const std::vector<std::string> now = Screens();
            if (now == open) continue;
            const bool isNew = now.size() > open.size() && known.insert(now.back()).second;
            if (isNew && place.depth > 0) {
                further.push_back({place.way, place.depth - 1});
                further.back().way.push_back(button);
            }
            if (!ComeBack(open)) {
                Blame(button, "nobody gets out of " + Join(Screens()));
                Start();
                if (!machine.empty()) Enter(machine);
            }
            if (isNew && Screens() == open) PressTwice(button, open);
            if (Screens() != open && !GoTo(place)) return;
        }
    }
    // A double click, within a slow frame.
    void PressTwice(const std::string& button, const std::vector<std::string>& open) {
        SceneObject* const object = Find(button);
        const auto place = object ? FindPressable(*object) : std::nullopt;
        if (!place) return;
        for (int press = 0; press < 2; ++press)
            for (const auto kind : {InputEvent::Kind::PointerDown, InputEvent::Kind::PointerUp})
                Input::Push({.kind = kind, .place = *place});
        Run(1.5);
        const std::vector<std::string> now = Screens();
        if (std::set(now.begin(), now.end()).size() < now.size()) Blame(button, "opens twice: " + Join(now));
        ComeBack(open);
    }
    void Press(const Place& place, SceneObject& button, const std::vector<std::string>& open) {
        const std::string name = button.Path();
        const Ref pressed = &button;
        if (place.meanwhile) place.meanwhile();
        else Rest();
        if (!pressed || !FindPressable(button)) return;
        Input::Push({.kind = InputEvent::Kind::PointerMove, .place = *FindPressable(button)});
        LearnWhatMoves(&button, 0.3);
        if (!pressed || !FindPressable(button)) return;
        const Sight before = LookAround(&button);
        const EventTrigger spins(&button, "OnSpinButtonEvent", "OnSpinButtonEvent");
        TapAt(*FindPressable(button));
        bool isHeard = spins.IsTrigger();  // what that hastens moves anyway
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
        {"Three Hands/Master", "nothing is dealt yet"},
    };

    std::string machine;  // at which it is
    std::vector<std::string> home;
    std::set<std::string> known;  // the screens that it has been to
    std::unordered_set<size_t> restless;
};

TEST_F(PressesTour, InTheLobby) {
    Prepare([](Local::Call& call) { Local::SetLevel(call, 30); });
    Start();
    Walk({.depth = 2});
}

TEST_F(PressesTour, InAClub) {
    BeMember(ClientModels::ClubAuthority::LEADER);
    Start();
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
    Walk({.way = {arena}, .meanwhile = [this] { TryTap("Club Arena/Button Spin"); }, .patience = 8});
    Walk({.way = {poker, "Casino Cell 01/Button Play"},
          .meanwhile = [this] { TryTap("Poker Table/Button Play"); },
          .patience = 8});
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
    Start();
    for (const char* const title : {"keno", "poker", "orbit"}) WalkAt(title, 0);
}

}

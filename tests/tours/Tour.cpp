/*
 * Runs the program and a local server in one process and plays it as a person would. Paths are
 * resolved to scene objects, these to pixels, and pixels to input events. Waits and gestures all
 * go through Frame, which moves the shared clock, runs one frame and then finishes pending jobs
 * and transfers. Waits look again after each frame and throw when their time is up. The server has
 * to stand before the program is launched, because its address and keys are handed over then.
 */
#include "tours/Tour.h"

#include "core/host/MetaSystem.h"
#include "engine/app/App.h"
#include "engine/app/Screen.h"
#include "engine/content/Content.h"
#include "engine/draw/Drawing.h"
#include "engine/time/Background.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/control/Control.h"
#include "engine/ui/graphic/Label.h"
#include "engine/ui/layout/Rectangle.h"
#include "engine/ui/pointer/InputRouter.h"
#include "engine/web/WebTransfer.h"
#include "events/Trigger.h"
#include "local/TestHouse.h"
#include "local/features/account/Pictures.h"
#include "local/features/games/Slots.h"
#include "panels/TestSuite.h"
#include "slot/machine/show/MachinePopups.h"

namespace Korvane {

namespace {

// Walks depth first and drops the first name of the path once an object bears it, so everything
// below looks only for the rest. With "In Game/Button Spin", objects under In Game are compared
// with "Button Spin", at whatever depth. The last name is not dropped, so a namesake further down
// is found too. An inactive or destroyed object hides its whole branch.
void CollectAt(SceneObject& object, std::string_view path, std::vector<SceneObject*>& found) {
    if (!object.IsActive() || object.IsDestroyed()) return;
    if (const size_t slash = path.find('/'); path.substr(0, slash) == object.name) {
        if (slash == path.npos) found.push_back(&object);
        else path.remove_prefix(slash + 1);
    }
    for (const auto& child : object.GetChildren()) CollectAt(*child, path, found);
}

}

Tour::Tour() {
    Files::SetFolders({InProject("content"), folders.root / "data", folders.root / "cache"});
    // Redirected before the server starts, so that an error during its start fails the tour as
    // well.
    writerBefore = Log::Redirect([this](LogLevel level, std::string_view line) { OnLog(level, line); });
    Device::Use(&device);
    StartServer();
}

Tour::~Tour() {
    // The program goes before the server it talks to. The device and the log writer are taken back
    // here because both lead to members of this object, which are destroyed right after this body.
    app.reset();
    server.reset();
    Device::Use(nullptr);
    Log::Redirect(writerBefore);
    AssetSource::builtIn = nullptr;
}

void Tour::OnLog(LogLevel level, std::string_view line) {
    // The server may report errors from a thread of its own, hence the lock. A tolerated error is
    // swallowed, neither failing the tour nor reaching the earlier writer.
    const std::lock_guard lock(logMutex);
    if (level != LogLevel::Error) return writerBefore(level, line);
    if (std::ranges::any_of(tolerated, [&](const std::string& part) { return line.find(part) != line.npos; })) return;
    ADD_FAILURE() << line;
    tolerated.emplace_back(line);  // once is enough
}

void Tour::StartServer() {
    // The old server has to let go of player.db before the next one opens the same file.
    server.reset();
    Local::paintDrawing = Drawing::ToPng;
    // The seed and the clock both come from the tour's time and not from the real one, so a first
    // start gets the same seed in every run.
    server = std::make_unique<Local::Server>(
        Local::Server::Options{.catalogue = InProject("content/server"),
                               .saveFile = Files::GetFolders().data / "player.db",
                               .seed = static_cast<uint64_t>(now),
                               .clock = [this] { return now.load(); },
                               .reportError = [this](std::string text) { OnLog(LogLevel::Error, text); },
                               .longestPoll = {},
                               .isForDevelopers = isForDevelopers});
    url = server->GetUrl();
    RouteToSocket(url, server->GetSocket());
    // Amendments are made to the server object that is running, so each start has to repeat those
    // below. As shipped, none of them is made, nor are the doors opened.
    if (isAsShipped) return;
    Local::FurnishForTests(*server);
    Amend("tutorial", R"({"answers": {"LoginResponse": {"values": {"misc": {"TUTORIAL_ENABLED": false}}}}})");
    Amend("bonuses", R"({"welcomeBack": {"days": 10000}})");
    Amend("event_offers", R"({"isOn": false, "level": 0})");
    Amend("mystery_gifts", R"({"everyLevels": 0})");
    Amend("promotions", R"({"isOn": false})");
    Amend("campaigns", R"({"isOn": false})");
    Amend("vip_lounge", R"({"isOn": false})");
    Amend("hidden_objects", R"({"isOn": false})");
    Amend("hog_deals", R"({"isOn": false})");
    Amend("season_pass", R"({"answers": {"LoginResponse": {"values": {"misc": {"ENABLE_SEASON_PASS_V2": false}}}}})");
    Amend("account", R"({"answers": {"LoginResponse": {"values": {"misc": {"ENABLE_TERMS_OF_USE": false},
        "reward": {"RATE": {"credit": 0}}}}}})");
}

void Tour::ServeAsShipped() {
    isAsShipped = true;
    StartServer();
}

void Tour::ServeDevelopers(bool serves) {
    // The flag counts in two places: the server's options here, and Launch, which opens the test
    // suite instead of installing the access. A program that is already running has to be launched
    // again to notice.
    isForDevelopers = serves;
    StartServer();
}

ClientModels::UserInfoMe Tour::Me() {
    ClientModels::UserInfoMe me;
    // The player is copied during the visit, so the result is a snapshot. It can be kept and
    // compared with a later one, as tours do with a balance before and after.
    Prepare([&](Local::Call& call) { me = call.player.me; });
    return me;
}

void Tour::NextRound(std::string_view json) {
    Prepare([&](Local::Call& call) { Local::WishRound(call, Json::Parse(json)); });
}

void Tour::Launch() {
    app.reset();
    Screen& screen = Screen::Current() = {};
    // TOUR_SIZE=800x600 gives a width of 800 and a height of 600. Unset, it leaves the default
    // size that was just restored.
    if (const char* const size = std::getenv("TOUR_SIZE")) std::sscanf(size, "%dx%d", &screen.width, &screen.height);
    app = std::make_unique<App>(1);
    const Local::Keys& keys = server->GetKeys();
    const ServerAccess access{
        url, "", keys.appCodeName, keys.apiSecretKey, keys.firstContentKey, keys.secondContentKey};
    isForDevelopers ? OpenTestSuite(access) : access.Install();
    app->OpenScene("app");
}

void Tour::Start() {
    Launch();
    // The lobby is awaited first, because a curtain that has not come down yet would count as
    // gone.
    WaitFor("Main Canvas/Lobby");
    WaitUntilGone("Curtain");
}

void Tour::Enter(std::string_view gameTitle) {
    int gameId = 0;
    // The id is looked up in the catalogue, so "golden" leads to the gameId in machines/golden.
    // The game is unlocked on the server before the client asks to enter it.
    Prepare([&](Local::Call& call) {
        gameId =
            static_cast<int>(Local::Whole(call.catalogue[fmt::format("machines/{}", gameTitle)]["game"]["gameId"]));
        Local::UnlockGame(call, gameId);
    });
    MetaSystem::SelectGame(gameId);
    MetaSystem::EnterGame();
    WaitFor("Main Canvas/In Game");
    WaitUntilGone("Game Loading");
}

void Tour::Spin() {
    Tap("In Game/Button Spin");
    FinishTurn();
}

void Tour::FinishTurn() {
    // Listens only from here on. A turn that ended before this call would go unheard, and the wait
    // would run to its limit of 600 seconds.
    const EventTrigger ended(Find("In Game"), "OnContentEvent", "EndTurn");
    WaitUntil("the end of the turn", [&] { return PassTotal(), ended.IsTrigger(); }, 600);
}

void Tour::PassTotal() {
    const SceneObject* const total = Find("Popup Manager/Total");
    // This is called from inside a wait, so it uses TryTap, which gives up at once, where Tap
    // would start a wait of its own. A total that is still counting is left for the next look.
    if (total && !Ref(total->Get<ZaruDovido::Slot::MachinePopup>())->IsCounting()) TryTap("Popup Manager/Total/Shade");
}

void Tour::Leave() {
    Tap("In Game/Button Home");
    WaitFor("Main Canvas/Lobby");
    WaitUntilGone("Curtain");
}

void Tour::Frame() {
    // A thirtieth of a second is cut to 33 whole milliseconds, so 30 frames move the calendar by
    // 990. Jobs and transfers are finished after the frame that began them, and their results are
    // there for the next one.
    Skip(static_cast<int64_t>(FRAME * 1000));
    app->Frame(FRAME);
    FinishBackgroundJobs();
    if (waitsForServer) FinishTransfers();
}

void Tour::Skip(int64_t milliseconds) {
    // The server's clock reads this value, so it has to change before the calendar takes over the
    // server's time.
    now += milliseconds;
    calendar.Set(server->GetTime());
}

void Tour::Run(double seconds) {
    // Whole frames only, rounded up: 0.05 seconds make two frames, and zero makes none.
    for (double passed = 0; passed < seconds; passed += FRAME) Frame();
}

void Tour::WaitUntil(std::string_view what, const std::function<bool()>& holds, double seconds) {
    // The condition is tested before the first frame, so what holds already costs no time. The
    // default of 60 seconds is about 1800 frames. The exception ends the test at once, after a
    // picture has been kept where they are asked for.
    for (double passed = 0; !holds(); passed += FRAME) {
        if (passed > seconds) {
            KeepPicture("stuck");
            throw std::runtime_error(fmt::format("Waited in vain for {}. The screen reads:\n{}", what, Text()));
        }
        Frame();
    }
}

SceneObject& Tour::WaitFor(std::string_view path) {
    WaitUntil(path, [&] { return Find(path) != nullptr; });
    return *Find(path);
}

void Tour::WaitUntilGone(std::string_view path) {
    WaitUntil(fmt::format("the end of {}", path), [&] { return !Find(path); });
}

void Tour::WaitForText(std::string_view part) {
    WaitUntil(fmt::format("the text \"{}\"", part), [&] { return Text().find(part) != std::string::npos; });
}

std::vector<SceneObject*> Tour::FindAll(std::string_view path) const {
    std::vector<SceneObject*> found;
    // An empty path is replaced by each root's own name, so that Text() without a path reads
    // everything that shows.
    for (const auto& scene : app->world.GetScenes())
        for (const auto& root : scene->GetRoots()) CollectAt(*root, path.empty() ? root->name : path, found);
    return found;
}

SceneObject* Tour::Find(std::string_view path) const {
    const std::vector<SceneObject*> found = FindAll(path);
    return found.empty() ? nullptr : found.back();
}

std::string Tour::Text(std::string_view path) const {
    std::string text;
    for (const SceneObject* const object : FindAll(path))
        for (const Label* const label : object->GetAllBelow<Label>())
            if (!label->GetText().empty()) text += (text.empty() ? "" : "\n") + label->GetText();
    return text;
}

// A player lets a button come to rest before he presses it.
Vector2 Tour::WaitForTarget(std::string_view path) {
    // Holds the place seen at the last look. A press is allowed when two looks in a row, one frame
    // apart, find a place less than 2 pixels away from the other: 100 then 101 will do, 100 then
    // 105 waits on. Losing the place in between starts this over, and the first look alone never
    // suffices.
    std::optional<Vector2> place;
    WaitUntil(fmt::format("{} to take a press", path), [&] {
        const std::optional<Vector2> before = std::exchange(place, std::nullopt);
        for (SceneObject* const object : FindAll(path))
            if (!place) place = FindPressable(*object);
        return before && place && std::hypot(before->x - place->x, before->y - place->y) < 2;
    });
    return *place;
}

void Tour::Pointer(InputEvent::Kind kind, Vector2 pixel) {
    Input::Push({.kind = kind, .place = pixel});
    Frame();
}

void Tour::TapAt(Vector2 pixel) {
    Pointer(InputEvent::Kind::PointerDown, pixel);
    Pointer(InputEvent::Kind::PointerUp, pixel);
}

void Tour::Tap(std::string_view path) { TapAt(WaitForTarget(path)); }

void Tour::TapTogether(std::initializer_list<std::string_view> paths) {
    std::vector<Vector2> places;
    // All places are found before anything is pressed, because each search lets frames pass. The
    // events themselves then share a single frame.
    for (const std::string_view path : paths) places.push_back(WaitForTarget(path));
    for (const Vector2 place : places)
        for (const auto kind : {InputEvent::Kind::PointerDown, InputEvent::Kind::PointerUp})
            Input::Push({.kind = kind, .place = place});
    Frame();
}

void Tour::Hurry(Vector2 first, Vector2 second, unsigned chance) {
    using enum InputEvent::Kind;
    // The order matters: the last two gestures both add a second click and are caught by one
    // comparison below. GESTURES is their number, 5, so a chance of 7 gives 7 % 5 = 2, a Movement.
    enum { TwoFingers, BackKey, Movement, AnotherClick, SameClick, GESTURES };
    const unsigned gesture = chance % GESTURES;
    const auto push = [](InputEvent::Kind kind, Vector2 place, int finger = 0) {
        Input::Push({.kind = kind, .pointer = finger, .place = place});
    };
    const bool hasTwo = gesture == TwoFingers;
    for (const auto half : {PointerDown, PointerUp}) {
        push(half, first);
        if (hasTwo) push(half, second, 1);
    }
    if (gesture == BackKey) Input::Push({.kind = KeyDown, .key = Key::Back});
    if (gesture == Movement) push(PointerMove, second);
    if (gesture >= AnotherClick)
        for (const auto half : {PointerDown, PointerUp}) push(half, gesture == SameClick ? first : second);
    Frame();
}

std::optional<Vector2> Tour::FindPressable(SceneObject& object) {
    const auto* const rectangle = object.Get<Rectangle>();
    // An object without a rectangle is judged by its origin.
    const Vector2 middle = Canvas::LocalToScreen(object, rectangle ? rectangle->GetRect().Center() : Vector2());
    const Vector2 screen = Screen::Current().GetSize();
    if (middle.x < 0 || middle.y < 0 || middle.x >= screen.x || middle.y >= screen.y) return {};
    const std::vector<Hit> hits = HitSource::FindAll(middle);
    if (hits.empty()) return {};
    SceneObject* const top = hits.front().object;
    const auto* const control = top->GetAbove<Control>();
    if (!CanvasGroup::AllowsInput(*top) || !InputRouter::IsMeant(top, middle) ||
        (control && !control->IsInteractable()))
        return {};
    // What was hit may be a label or picture inside the object, so its parents are searched too.
    // If something else covers the middle, the climb never meets the object and no place is
    // returned.
    for (const SceneObject* at = top; at; at = at->GetParent())
        if (at == &object) return middle;
    return {};
}

bool Tour::CanTap(std::string_view path) const {
    return std::ranges::any_of(FindAll(path), [](SceneObject* object) { return FindPressable(*object).has_value(); });
}

bool Tour::TryTap(std::string_view path) {
    // Unlike Tap, this doesn't ask whether the object has come to rest. It presses the first one
    // that can be reached.
    for (SceneObject* const object : FindAll(path))
        if (const auto place = FindPressable(*object)) return TapAt(*place), true;
    return false;
}

void Tour::Hold(std::string_view path, double seconds) {
    const Vector2 place = WaitForTarget(path);
    Pointer(InputEvent::Kind::PointerDown, place);
    Run(seconds);
    Pointer(InputEvent::Kind::PointerUp, place);
}

void Tour::Drag(std::string_view path, Vector2 pixels) {
    constexpr float STEPS = 10;
    const Vector2 from = WaitForTarget(path);
    Pointer(InputEvent::Kind::PointerDown, from);
    // Ten moves of one frame each, so 200 pixels go in steps of 20. STEPS is a float to keep the
    // division from being cut to zero.
    for (float step = 1; step <= STEPS; ++step) Pointer(InputEvent::Kind::PointerMove, from + pixels * (step / STEPS));
    Pointer(InputEvent::Kind::PointerUp, from + pixels);
}

void Tour::Press(Key key) {
    for (const auto kind : {InputEvent::Kind::KeyDown, InputEvent::Kind::KeyUp}) {
        Input::Push({.kind = kind, .key = key});
        Frame();
    }
}

void Tour::Back() {
    Run(0.6);
    Press(Key::Back);
}

void Tour::BackOut() {
    Back();
    Tap("Button Yes");
}

void Tour::Type(std::string text) {
    // The whole text arrives as one event without a target, so an input field has to be tapped
    // first.
    Input::Push({.kind = InputEvent::Kind::Text, .text = std::move(text)});
    Frame();
}

void Tour::Stop(std::string_view name) {
    Run(0.5);
    app->Paint();  // also where nobody wants the picture: what can't be drawn fails the tour
    KeepPicture(name);
}

void Tour::KeepPicture(std::string_view name) {
    const char* const pictures = std::getenv("TOUR_PICTURES");
    // Returns before the counter moves, so numbers belong to pictures that are kept. A tour named
    // RedeemsACoupon gets a folder Tour.RedeemsACoupon with "01 coupon.png", "02 refused.png" and
    // so on.
    if (!pictures) return;
    const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
    const std::filesystem::path folder =
        std::filesystem::path(pictures) / fmt::format("{}.{}", test.test_suite_name(), test.name());
    create_directories(folder);
    app->SavePicture(folder / fmt::format("{:02} {}.png", ++stops, name));
}

}

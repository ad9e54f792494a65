/*
 * Leads the player into a feature's screen and back. Doors register by type; Lead waits for calm,
 * checks the lock and opens the loading view, which loads the bundles, gets the answer of the
 * door's enter, fills the screen's blackboard with it, dismisses other features and opens the
 * screen. The door's shown points to the loading view and then to the screen, so that a second
 * request finds the way taken. By IsInAnother the first feature saves the game's orientation and
 * the last one to close restores it.
 */
#include "views/metagames/MetaGameDoor.h"

#include <map>

#include "app/errors/GlobalErrorHandler.h"
#include "app/objects/MetaObjectUtils.h"
#include "app/screen/Orientation.h"
#include "app/session/MetaGameSceneManager.h"
#include "app/sound/MetaStreamingSoundController.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/text/StringTableUtils.h"
#include "events/Trigger.h"
#include "state/Screens.h"
#include "state/metagames/MetaGameNames.h"
#include "state/text/TextDecoUtils.h"
#include "ui/popup/PopupManager.h"
#include "views/loading/MetaGameSceneLoadingControllerBase.h"
#include "views/metagames/CommonMetaGamePlayButton.h"
#include "views/metagames/MetaGameScreen.h"
#include "wire/messages/Common.h"

namespace Korvane {

using ClientModels::Orientation;

namespace {

// Made on first use, so that a door can register while static objects are still being set up, in
// whatever order that happens.
std::map<MetaGameType, const MetaGameDoor*>& AllDoors() {
    static std::map<MetaGameType, const MetaGameDoor*> doors;
    return doors;
}

constexpr BlackboardQueryUtils::StateValue<Orientation> ORIENTATION_BEFORE{"/prevOrientation", Orientation::LANDSCAPE};

// The feature from whose screen that was called.
MetaGameScreen* GetScreenOf(const SceneObject* caller) { return caller ? caller->GetAbove<MetaGameScreen>() : nullptr; }

// The screen on top, if it is a feature's.
Ref<MetaGameScreen> GetShownScreen() {
    const Popup* const top = PopupManager::Instance()->Peek();
    return top ? top->Get<MetaGameScreen>() : nullptr;
}

}

// Whether the player is in another feature too, or on the way there.
static bool IsInAnother(const View& feature);

// Between the game and a feature's screen, which lies even where the game stands.
class MetaGameLoadingController : public MetaGameSceneLoadingControllerBase {
    OBJECT(MetaGameLoadingController)

protected:
    void SetUp() override {
        // SendStep needs the door through SetPassiveEventData, so it has to be found first.
        door = MetaGameDoor::Find(Read<MetaGameType>("metaGameType"));
        before = BlackboardQueryUtils::GetOrientation();
        if (!IsPopup()) ShowFace();
        MetaGameSceneManager::OnLoadingScene(door->type, true, 0, 0);
        SendStep("ui_click");
        loading = Load();
    }
    // The back button gives up.
    void OnBack() override { Close(); }
    void OnClose() override {
        // A load that was given up must not go on to open its screen. After a successful one,
        // before holds the orientation of that moment, so nothing turns back.
        loading.Stop();
        MetaGameUtils::SetOrientation(before);
    }

    List<std::string> InitializeBundleList() override {
        if (IsPopup()) return {MetaStringDefine::LOBBY_BUNDLE_NAME()};
        if (door->common.empty()) return {door->screen.bundle};
        return {door->common, door->screen.bundle};
    }
    Element FindProgressBarElement() override { return face.Optional("Progress Bar"); }
    // Long enough to see its face; poker's takes its time.
    float MinSceneLoadingTime() const override { return door->type == MetaGameType::POKER_MASTERS ? 1.5f : 0.8f; }
    void SetPassiveEventData() override {
        metaType = door->type == MetaGameType::POKER_MASTERS
                       ? BlackboardQueryUtils::GetMetaGameEventName(door->type)
                       : TextDecoUtils::EnumTypeToText(door->type, TextDecoUtils::TextFormat::LOWER);
        if (const EventRef event = PassiveEventManager::GetActiveEventInfo(
                BlackboardQueryUtils::MetaGameTypeToEventInfoType(door->type), true))
            passiveEventId = event->id;
    }

private:
    bool IsPopup() const { return door->screen.bundle.empty(); }

    // All collecting games share one.
    void ShowFace() {
        const std::string game =
            BlackboardQueryUtils::IsCollectingGame(door->type) ? "COLLECTING_GAME" : Value(door->type).Text();
        face = Element::Of(MetaObjectUtils::MakePrefab("Loading Face " + game, sceneObject->FindChild("Anchor")));
        face.Find("Text Name").SetText(BlackboardQueryUtils::GetMetaGameEventName(door->type));
    }

    Routine Load() {
        // With the bundles' weight of 1 the sum is 2: the bundles count for half of it, the answer
        // and the scene for a quarter each.
        AddProgress(KEY_WEIGHT_PROGRESS_INFO, 0.5f);
        AddProgress(KEY_WEIGHT_PROGRESS_SCENE, 0.5f);
        if (!co_await LoadBundleCoroutine()) co_return Close();
        // Not awaited: the bar creeps on for up to 1.5 seconds while the answer is fetched. It is
        // stopped before the jump to 1, or it could write a smaller value afterwards.
        const auto filling = UpdateLoadingProgressCoroutine(KEY_WEIGHT_PROGRESS_INFO, DummyLoadingTime());
        const EventRef event = PassiveEventManager::GetActiveEventInfo(
            BlackboardQueryUtils::MetaGameTypeToEventInfoType(door->type));  // the next one may begin on the way
        const ClientModels::AnyMessage answer = co_await door->enter(GetContextId());
        if (!answer) co_return Close();
        filling.Stop();
        UpdateProgress(KEY_WEIGHT_PROGRESS_INFO, 1);
        if (!IsPopup()) co_await LieDown();
        const Ref screen = MetaPopupUtils::LoadPopup(door->screen);
        if (!screen) co_return Close();
        // The screen's SetUp reads these values, so they are set before it opens.
        Blackboard::Of(*screen)->SetValue("eventEnd", EndOf(event));
        Fill(*screen, answer);
        if (!IsPopup()) co_await UpdateLoadingProgressCoroutine(KEY_WEIGHT_PROGRESS_SCENE, MinSceneLoadingTime());
        SendStep("finish");
        // The loading view is still open here, so the features that close find it by IsInAnother
        // and don't announce a return to the game.
        LeaveOthers();
        before = BlackboardQueryUtils::GetOrientation();
        MetaPopupUtils::OpenPopup(screen);
        // From now on LeadsThere asks for the screen, as the loading view is about to go.
        door->shown = screen;
        Close();
    }

    // With all that lies over them.
    void LeaveOthers() const {
        // The caller's own feature isn't what the search stops at. In a stack of a popup, another
        // feature and its dialog, the popup stays, and the dialog goes before the feature. With no
        // other feature the whole list is erased and nothing closes.
        const MetaGameScreen* const own = GetScreenOf(GetCaller());
        std::vector<Ref<Popup>> open = PopupManager::Instance()->GetOpen();
        open.erase(open.begin(), std::ranges::find_if(open, [own](const Ref<Popup>& popup) {
                       const auto* const screen = popup ? popup->Get<MetaGameScreen>() : nullptr;
                       return screen && screen != own;
                   }));
        for (const Ref<Popup>& popup : open | std::views::reverse) {
            if (!popup || popup->sceneObject == sceneObject) continue;
            if (auto* const screen = popup->Get<MetaGameScreen>()) screen->Close();
            popup->Dismiss();
        }
    }

    Task<bool> LieDown() {
        // Kept only when coming from the game. From another feature it would store that one's
        // landscape, and the game's own orientation would be lost.
        if (!IsInAnother(*this)) ORIENTATION_BEFORE.Set(before);
        if (before == Orientation::LANDSCAPE) co_return false;
        // Made before the turn is asked for, so that a quick end of it isn't missed.
        EventTrigger turned(this, MetaGameUtils::ON_FINISHED_CHANGE_ORIENTATION);
        if (MetaGameUtils::SetOrientation(Orientation::LANDSCAPE, {.caller = sceneObject}))
            co_await WaitUntilTrigger(&turned);
        co_return true;
    }

    void Fill(SceneObject& screen, const ClientModels::AnyMessage& answer) {
        Blackboard& board = *Blackboard::Of(screen);
        board.SetValue("metaGameType", door->type);
        board.SetValue("_biContextID", GetContextId());
        board.SetValue("enterType", Read<std::string>("enterType", ""));
        ClientAPI2Blackboard::Serialize(&board, *answer.GetTable(), answer.Get());
        // Not this view, which is about to close: through its caller the new screen finds the
        // feature that it was opened from.
        MetaObjectUtils::SetCalleeCaller(screen, GetCaller());
    }

    const MetaGameDoor* door = nullptr;
    Orientation before = Orientation::LANDSCAPE;  // of who gives up
    Element face;
    SoleRoutine loading;
};
DESCRIBE(MetaGameLoadingController, MetaGameSceneLoadingControllerBase)

static bool IsInAnother(const View& feature) {
    // A loading view counts as well, so that a change from one feature to the next isn't taken for
    // a return to the game.
    return std::ranges::any_of(PopupManager::Instance()->GetOpen(), [&](const Ref<Popup>& popup) {
        return popup && popup->sceneObject != feature.sceneObject &&
               (popup->Get<MetaGameScreen>() || popup->Get<MetaGameLoadingController>());
    });
}

MetaGameDoor::MetaGameDoor(MetaGameType type, PopupScene screen, MetaGameSign (*describe)(), Enter enter,
                           std::string common, MetaGameReport (*identify)())
    : type(type),
      screen(std::move(screen)),
      describe(describe),
      identify(identify),
      enter(std::move(enter)),
      common(std::move(common)) {
    // The map keeps the address, so the door must stay where it is. A later one for the same type
    // takes its place.
    AllDoors()[type] = this;
}

// Gives the screen no bundle and passes no enter, so Lead has to branch off to openElsewhere
// before it would open a loading view.
MetaGameDoor::MetaGameDoor(MetaGameType type, MetaGameSign (*describe)(),
                           void (*openElsewhere)(SceneObject* caller, const PopupValues& values))
    : type(type), screen(""), describe(describe), openElsewhere(openElsewhere) {
    AllDoors()[type] = this;
}

const MetaGameDoor* MetaGameDoor::Find(MetaGameType type) {
    const auto found = AllDoors().find(type);
    return found == AllDoors().end() ? nullptr : found->second;
}

std::string MetaGameDoor::WhyClosed() const {
    const MetaGameSign sign = describe();
    // An empty text means open. A level goes before any other reason.
    if (sign.lockedLevel == 0) return sign.lockText;
    return StringTableUtils::GetGlobalText("OPENS_AT_LEVEL",
                                           {BlackboardQueryUtils::GetMetaGameEventName(type), sign.lockedLevel});
}

bool MetaGameDoor::IsOpenTo(MetaGameType type) {
    const MetaGameDoor* const door = Find(type);
    return door && door->WhyClosed().empty();
}

bool MetaGameDoor::LeadsThere() const {
    const auto* const popup = shown ? shown->Get<Popup>() : nullptr;
    return popup && PopupManager::Instance()->Holds(*popup);
}

void MetaGameDoor::Open(SceneObject* caller, PopupValues values) const { Lead(caller, std::move(values)).Start(); }

Routine MetaGameDoor::Lead(Ref<SceneObject> caller, PopupValues values) const {
    using namespace BlackboardQueryUtils;
    const Ref<MetaGameScreen> first = GetShownScreen();
    // Automatic play is ended in each frame of the wait, or the feature might start its next play
    // and never come to rest. A spin of the machine is just waited for.
    while ((IsIngame() && IsSpin()) || (first && !first->IsCalm())) {
        if (first)
            for (auto* const button : first->sceneObject->GetAllBelow<CommonMetaGamePlayButton>())
                button->SetAutoPlay(false);
        co_await NextFrame();
    }
    // Checked after the wait: of two taps during a spin the first opens the way and the second
    // ends here.
    if (CurrentSceneState() == SceneState::LOADING || LeadsThere()) co_return;
    if (const std::string why = WhyClosed(); !why.empty())
        co_return GlobalErrorHandler::OpenErrorOKPopup(why, StringTableUtils::GetGlobalText("BUTTON_OK"), {});
    if (openElsewhere) co_return openElsewhere(caller, values);
    values.emplace_back("metaGameType", type);
    // A popup of the lobby's own bundle is there at once.
    shown = MetaPopupUtils::OpenPopup(screen.bundle.empty() ? "Meta Popup Loading Scene" : "Meta Game Loading Scene",
                                      caller, values);
}

void MetaGameScreen::SetUp() {
    type = Read<MetaGameType>("metaGameType");
    MetaGameSceneManager::OnEnterScene(type);
    BlackboardQueryUtils::MetaGameCrashReport(BlackboardQueryUtils::GetMetaGameEventName(type));
    // Changed before the event goes out, so that its listeners find the new state.
    BlackboardQueryUtils::SetMetaGameSceneState(SceneState::EVENT_META_GAME);
    EventSender::SendGlobalMetaEvent({"OnEnterMetaGame"});
    if (BlackboardQueryUtils::IsIngame()) Ref(MetaStreamingSoundController::Instance())->OnEnterMetaGameInSlot();
    const Element end = Optional("Event End");
    const auto eventEnd = Read<int64_t>("eventEnd", 0);
    end.SetActive(eventEnd > 0);
    // The clock runs even where there is no element to show it, as OnEventOver hangs on it.
    if (eventEnd > 0)
        untilOver.Start(*this, eventEnd, end ? ShowTimeIn(end, "META_GAME_ENDS_IN") : Callback<void(int64_t left)>(),
                        Act<>(&MetaGameScreen::OnEventOver));
}

void MetaGameScreen::OnClose() {
    const bool isIngame = BlackboardQueryUtils::IsIngame();
    MetaGameSceneManager::OnLeaveScene(type);
    if (MetaGameScreen* const own = GetScreenOf(GetCaller())) own->OnReturn();
    // Another feature is open or loading, so state and orientation are left for the last one to
    // bring back.
    if (IsInAnother(*this)) return;
    BlackboardQueryUtils::SetMetaGameSceneState(isIngame ? SceneState::INGAME : SceneState::LOBBY);
    MetaGameUtils::SetOrientation(ORIENTATION_BEFORE());
    EventSender::SendGlobalMetaEvent({"OnLeaveMetaGame"});
    if (!isIngame) return;
    Ref(MetaStreamingSoundController::Instance())->OnLeaveMetaGameInSlot();
    EventSender::SendGlobalMetaEvent({"ReturnToInGame"});
}

bool MetaGameScreen::IsAway() const { return IsInAnother(*this); }

// Without a question it leaves as PopupView does; pressing again while the question is open
// doesn't ask twice.
void MetaGameScreen::OnBack() {
    if (leaveQuestion.empty()) PopupView::OnBack();
    else if (!leaving.IsRunning()) leaving = AskToLeave();
}

Routine MetaGameScreen::AskToLeave() {
    if (co_await Confirm(StringTableUtils::GetGlobalText(leaveQuestion))) Close();
}

void MetaGameScreen::End(std::string text) {
    if (!ending.IsRunning() && !IsClosed()) ending = TellEnd(std::move(text));
}

// Waits until play has settled and no popup lies over the screen. The player may have left by
// then, so closing is checked once more before anything is shown.
Routine MetaGameScreen::TellEnd(std::string text) {
    while (!IsCalm() || PopupManager::Instance()->Peek() != Get<Popup>()) co_await NextFrame();
    if (IsClosed()) co_return;
    co_await ShowMessage(text);
    co_await TakeWhatIsLeft();
    EventSender::SendGlobalMetaEvent({"OnMetaGameOver"});
    Close();
}

DESCRIBE(MetaGameScreen, PopupView, FIELDS(leaveQuestion))

}

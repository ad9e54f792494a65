/*
 * Graph tasks that open, fill and close popups through the PopupManager. Those with a popup at
 * hand act at once, ClearPopup waits for the late update, and two others load a popup scene in a
 * routine and stay running meanwhile. The loading tasks store the popup in a variable of the
 * graph, where later tasks can find it.
 */
#include <fmt/format.h>

#include "blackboard/BlackboardUtils.h"
#include "core/scenes/SceneUtils.h"
#include "core/settings/ApplicationSettings.h"
#include "graph/tasks/ActionTask.h"
#include "graph/tasks/InstantTask.h"
#include "ui/popup/CommonPopup.h"
#include "ui/popup/PopupManager.h"

namespace RedoDoror::Tasks::Actions {

namespace {

class OpenPopup : public InstantTask {
    OBJECT(OpenPopup)

    Parameter<Ref<SceneObject>> popup;

    std::string info() const override { return "Open " + popup.Text(); }

protected:
    void Perform() override { PopupManager::Instance()->Open(*popup.Get()); }
};
DESCRIBE(OpenPopup, InstantTask, FIELDS(popup))

// Asks a question, whose buttons send their events to the agent. Without a popup the task goes on for ever.
class OpenCommonPopup : public ActionOn<SceneObject> {
    OBJECT(OpenCommonPopup)

    Parameter<Ref<SceneObject>> popup;
    Parameter<std::string> yesButtonEvent, noButtonEvent, xButtonEvent, BackButtonEvent;
    Parameter<std::string> title, text, yesButtonText, noButtonText;
    Parameter<bool> autoCloseYes, autoCloseNo, autoCloseX, useXButton, useBackButton;

    std::string info() const override { return "Open " + popup.Text() + " Popup"; }

protected:
    void OnExecute() override {
        SceneObject* const opened = popup.Get();
        if (!opened) return;
        // The parameters are read now, so the popup gets the values they have at this moment. The
        // agent becomes the owner.
        CommonPopup{.owner = agent,
                    .title = title,
                    .text = text,
                    .eventButtonYes = yesButtonEvent,
                    .buttonYesText = yesButtonText,
                    .eventButtonNo = noButtonEvent,
                    .buttonNoText = noButtonText,
                    .eventButtonX = xButtonEvent,
                    .eventButtonBack = BackButtonEvent,
                    .autoCloseYes = autoCloseYes,
                    .autoCloseNo = autoCloseNo,
                    .autoCloseX = autoCloseX,
                    .useCloseButton = useXButton,
                    .useBackButton = useBackButton}
            .Open(*opened);
        // Ends as soon as the popup is open, without waiting for an answer. The graph has to react
        // to the button events to learn it.
        EndAction();
    }
};
DESCRIBE(OpenCommonPopup, ActionTask,
         FIELDS(popup, yesButtonEvent, noButtonEvent, xButtonEvent, BackButtonEvent, title, text, yesButtonText,
                noButtonText, autoCloseYes, autoCloseNo, autoCloseX, useXButton, useBackButton))

// Closes its agent, or the popup on top when there is no agent.
class ClosePopup : public InstantTask {
    OBJECT(ClosePopup)

protected:
    // Accepts a null agent as well, because Perform then closes the popup on top.
    bool FindAgent(SceneObject* object) override {
        popup = object;
        return true;
    }
    void Perform() override {
        PopupManager& manager = *PopupManager::Instance();
        if (popup) manager.Close(*popup);
        else manager.Close();
    }

private:
    Ref<SceneObject> popup;
};
DESCRIBE(ClosePopup, InstantTask)

class ClosePopupAgent : public ClosePopup {
    OBJECT(ClosePopupAgent)
};
DESCRIBE(ClosePopupAgent, ClosePopup)

// Closes all popups after the updates of the frame, which may still open some.
class ClearPopup : public ActionTask {
    OBJECT(ClearPopup)

    std::string info() const override { return "Clear Popups"; }

protected:
    void OnExecute() override { AtLateUpdate(&ClearPopup::Clear); }

private:
    void Clear() {
        // The task may have been stopped between OnExecute and the late update. The popups then
        // stay open.
        if (!IsRunning()) return;
        // Ends before the popups go, so that the task is already finished if clearing them also
        // takes away the graph it runs in.
        EndAction();
        PopupManager::Instance()->Clear();
    }
};
DESCRIBE(ClearPopup, ActionTask)

enum class AreYouSurePopupCheckSceneType { NONE, TIER_UP, BOOST, VIP_DEAL };
ENUM_NAMES(AreYouSurePopupCheckSceneType, NONE, TIER_UP, BOOST, VIP_DEAL)

// Asks whether the player wants to go without an offer. The popup's own graph tells the answer to the agent.
class OpenAreYouSurePopup : public ActionOn<Blackboard> {
    OBJECT(OpenAreYouSurePopup)

    Parameter<AreYouSurePopupCheckSceneType> type;
    Parameter<Ref<SceneObject>> saveAsPopup;

    std::string info() const override { return "Open Are You Sure Popup: " + type.Text() + ", " + saveAsPopup.Text(); }

protected:
    void OnExecute() override {
        // Must be emptied before the load starts. A popup left from an earlier run would make
        // OnUpdate end the task before the new one is there.
        saveAsPopup = nullptr;
        Load();
    }
    void OnUpdate() override {
        // Open stores the popup in saveAsPopup, and the next update takes that as the sign to end.
        // When no variable is bound there is nothing to wait on, so the first update ends the
        // task.
        if (!saveAsPopup.IsBound() || saveAsPopup.Get()) EndAction();
    }

private:
    Routine Load() {
        // VIP_DEAL has a scene of its own; NONE, TIER_UP and BOOST share the other one, so the
        // type makes no further difference here.
        const bool isDeal = type.Get() == AreYouSurePopupCheckSceneType::VIP_DEAL;
        const auto popup = co_await SceneUtils::LoadSceneAsync(
            ApplicationSettings::MakeApplicationBundleName("lobby"),
            isDeal ? "Popup Sure Close V2 Scene" : "Popup Sure Close Scene", PopupManager::Instance()->contents, true);
        // A failed load leaves saveAsPopup empty, which OnUpdate would wait on without end, so the
        // failure has to end the task here.
        if (popup) Open(*popup);
        else EndAction(false);
    }
    void Open(SceneObject& popup) {
        saveAsPopup = &popup;
        // Set before the popup is activated, so that its graph finds the "caller" to answer when
        // it starts.
        BlackboardUtils::SetOrCreateValue(Blackboard::Of(popup), "caller", agent->sceneObject);
        PopupManager::Instance()->Open(popup);
        popup.SetActive(true);
    }
};
DESCRIBE(OpenAreYouSurePopup, ActionTask, FIELDS(type, saveAsPopup))

// Opens the popup that a scene description out of a bundle makes.
class OpenPopupSceneAsync : public ActionTask {
    OBJECT(OpenPopupSceneAsync)

    Parameter<std::string> bundleName, assetName;
    Parameter<bool> combineApplicationType;  // the bundle is that of this variant of the app
    Parameter<Ref<SceneObject>> parent;
    Parameter<std::string> parentName;  // below the parent; without one, of any object
    Parameter<bool> setActive;
    Parameter<Ref<SceneObject>> saveAs;

    std::string info() const override {
        return fmt::format("{0} = LoadSceneAsync({1}), OpenPopup and SetActive {2}", saveAs.Text(), assetName.Text(),
                           setActive.Text());
    }

protected:
    // The routine is kept in a member so that OnStop can reach it.
    void OnExecute() override { loading = Load(); }
    void OnStop(bool interrupted) override {
        // An interruption stops the load, or the popup would open after the graph had moved on. A
        // normal end comes from EndAction inside Load itself, so there the routine is left to run
        // out.
        if (interrupted) loading.Stop();
    }

private:
    Routine Load() {
        const std::string name = parentName;
        SceneObject* const root = SceneManager::FindParent(parent.Get(), name);
        // A missing root is a failure only if a name was asked for. With neither parent nor name,
        // the scene is loaded with a null root.
        if (!root && !name.empty()) co_return EndAction(false);
        // The last argument is the opposite of setActive. OpenAreYouSurePopup passes true in that
        // place and activates its popup later by itself, whereas this task doesn't activate it
        // afterwards.
        const auto popup = co_await SceneUtils::LoadSceneAsync(
            ApplicationSettings::MakeApplicationBundleName(bundleName.Get(), combineApplicationType), assetName, root,
            !setActive);
        if (!popup) co_return EndAction(false);
        PopupManager::Instance()->Open(*popup);
        // Stored before EndAction, so that whatever the graph runs next can already read it. On
        // both failures above, saveAs keeps its former value.
        saveAs = popup;
        EndAction();
    }

    SoleRoutine loading;
};
DESCRIBE(OpenPopupSceneAsync, ActionTask,
         FIELDS(bundleName, assetName, combineApplicationType, parent, parentName, setActive, saveAs))

}

}

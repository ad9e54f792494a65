/*
 * Runs a graph action that loads a popup with a bonus credit and lasts until that popup is closed.
 * OnExecute starts the loading, Open fills the popup's blackboard, and the callback stored there
 * ends the action.
 */
#include <fmt/format.h>

#include "blackboard/BlackboardUtils.h"
#include "core/scenes/SceneUtils.h"
#include "core/settings/ApplicationSettings.h"
#include "graph/tasks/ActionTask.h"
#include "ui/popup/PopupManager.h"

namespace Korvane::Tasks::Actions::Contents {

using namespace BlackboardUtils;

namespace {

// Shows the bonus that came at once with a claimed ticket, if there is one, until the player closes it.
class InstantBBB : public ActionOn<Blackboard> {
    OBJECT(InstantBBB)

    Parameter<std::string> bbbCredit = std::string("./ticketClaim/insBbbCredit");

    std::string info() const override { return fmt::format("Add Instant bonus BBB credit {0}", bbbCredit.Text()); }

protected:
    void OnExecute() override {
        // A missing variable reads as 0, so without a bonus the action ends at once and loads
        // nothing.
        if (GetCredit() < 1) EndAction();
        else loading = Load(this).Start();
    }
    void OnStop(bool) override { loading.Stop(); }

private:
    // Static, with a reference of its own, because the action may be gone when the scene arrives;
    // hence self is checked again after the wait.
    static Routine Load(Ref<InstantBBB> self) {
        const auto popup =
            co_await SceneUtils::LoadSceneAsync(ApplicationSettings::MakeApplicationBundleName("lobby"),
                                                "Popup INS BBB Scene", World::Current().Find("Popup Manager"), true);
        if (self && popup) self->Open(*popup);
        else if (self) self->EndAction(false);
    }

    int64_t GetCredit() const { return FindVariable<int64_t>(agent, bbbCredit.Get()).Or(0); }

    void Open(SceneObject& popup) {
        PopupManager::Instance()->Open(popup);
        Blackboard* const board = Blackboard::Of(popup);
        SetOrCreateValue(board, "userName", FindVariable<std::string>("/me/name").Or(""));
        SetOrCreateValue(board, "insBbbCredit", GetCredit());
        SetOrCreateValue(board, "endAction", Callback<void()>(Bind(this, &InstantBBB::OnClosed)));
        // Comes last, so that the values are on the board when the popup becomes active.
        popup.SetActive(true);
    }
    void OnClosed() { EndAction(); }

    SoleRoutine loading;
};
DESCRIBE(InstantBBB, ActionTask, FIELDS(bbbCredit))

}

}

/*
 * Loads a popup scene over several updates, opens it and stays running until the popup calls back.
 * OnExecute starts the load of the scene's description, OnUpdate polls that load and then the
 * scene load made from it, and Open gives the popup its values and a callback to OnClosed, which
 * ends the task. The members scene and isOpen carry the progress from one update to the next.
 */
#include <fmt/format.h>

#include "blackboard/BlackboardUtils.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/scenes/SceneManager.h"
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
        // Left over from an earlier run, isOpen would make OnUpdate return at once for good.
        scene = nullptr;
        isOpen = false;
        if (GetCredit() < 1) return EndAction();
        asset = AssetBundleManager::LoadAssetAsync<SceneInfoObject>(
            ApplicationSettings::MakeApplicationBundleName("lobby"), "Popup INS BBB Scene");
    }
    void OnUpdate() override {
        if (isOpen || !asset->IsDone()) return;
        // Null until the description has arrived, so the scene load starts just once.
        if (!scene) {
            const auto* const found = asset->GetAsset<SceneInfoObject>();
            if (!found) return EndAction(false);
            scene = SceneManager::LoadSceneAsync(World::Current().Find("Popup Manager"), found->GetSceneInfo(), true);
        }
        if (!scene->IsDone()) return;
        if (!scene->GetScene()) return EndAction(false);
        Open(*scene->GetScene());
    }

private:
    int64_t GetCredit() const { return FindVariable<int64_t>(agent, bbbCredit.Get()).Or(0); }

    void Open(SceneObject& popup) {
        isOpen = true;
        PopupManager::Instance()->Open(popup);
        Blackboard* const board = Blackboard::Of(popup);
        SetOrCreateValue(board, "userName", FindVariable<std::string>("/me/name").Or(""));
        SetOrCreateValue(board, "insBbbCredit", GetCredit());
        SetOrCreateValue(board, "endAction", Callback<void()>(Bind(this, &InstantBBB::OnClosed)));
        // Comes last so that the values and endAction are on the blackboard before the popup
        // becomes active.
        popup.SetActive(true);
    }
    void OnClosed() { EndAction(); }

    AssetBundleManager::AssetOperation asset;
    std::shared_ptr<const SceneLoad> scene;
    bool isOpen = false;
};
DESCRIBE(InstantBBB, ActionTask, FIELDS(bbbCredit))

}

}

/*
 * Loads the common popup, fills it from the handler's blackboard and waits for its buttons. A
 * press runs the handler's callback, and if that button closes, the error leaves the queue.
 * Afterwards the handler is asked for the next one, which leads back to Show through the graph.
 */
#include "app/errors/ErrorPopupHandler.h"
#include "app/popup/MetaPopupUtils.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/events/MessageDispatcher.h"
#include "core/settings/ApplicationSettings.h"
#include "events/Trigger.h"
#include "ui/popup/CommonPopup.h"

namespace Korvane {

// Shows the error that the handler beside it has put into the blackboard, until a button closes it; then the next.
class ErrorPopupPresenter : public Component {
    OBJECT(ErrorPopupPresenter)

    Routine Show(bool resetsSystem) {
        // The handler sends its event for each new error, even while a popup is open; such calls
        // end here and the error waits in the queue.
        if (std::exchange(isShowing, true)) co_return;
        const std::string bundle = ApplicationSettings::MakeApplicationBundleName("system");
        for (const auto loading = AssetBundleManager::LoadAssetBundleInternal(bundle); !loading->IsDone();)
            co_await NextFrame();
        const Ref popup = MetaPopupUtils::LoadPopup({bundle, "Popup Common Ok Scene"});
        if (!popup) {
            isShowing = false;  // the next error tries again
            co_return;
        }
        // Read after the loading, so the texts are those in the blackboard by then. They are not
        // read again while the popup is open.
        const CommonPopup words = GetWords();
        words.SetData(*popup);
        MetaPopupUtils::OpenPopup(popup);

        ErrorPopupHandler& handler = *Get<ErrorPopupHandler>();
        // In the order of BUTTONS. The X has no setting and always closes.
        const bool closes[] = {words.autoCloseYes, words.autoCloseNo, true};
        EventsTrigger pressed(sceneObject, BUTTONS);
        WaitWhileConditionTrigger sweptAway([&] { return bool(popup); });  // with a screen: then it comes again
        for (;; pressed.Reset()) {
            co_await WaitUntilTrigger(&pressed, &sweptAway);
            // The popup went without a press, so its error is still first in the queue and
            // ShowPopup below offers it again.
            if (!pressed.IsTrigger()) break;
            // The place in BUTTONS is the number that ExecuteCallback expects: "OnErrorButton2"
            // gives 1.
            const auto button = static_cast<int>(std::ranges::find(BUTTONS, pressed.triggerEvent) - BUTTONS.begin());
            handler.ExecuteCallback(button);
            if (!closes[button]) continue;
            handler.CloseErrorPopup();
            if (resetsSystem) {
                // A reset makes the waiting errors pointless, so none is left for ShowPopup to
                // offer.
                handler.ClearErrorList();
                MessageDispatcher::Dispatch("OnSystemEvent", {"SystemReset"});
            }
            break;
        }
        // Cleared before ShowPopup, or a Show started by its event would be turned away.
        isShowing = false;
        handler.ShowPopup();
    }

private:
    inline static const std::vector<std::string> BUTTONS{"OnErrorButton1", "OnErrorButton2", "OnErrorButtonX"};

    // Needs the handler's blackboard, which ShowPopup sets before it sends the event. The back
    // button sends the same event as the X, and both depend on one flag.
    CommonPopup GetWords() const {
        const Blackboard& board = *Get<ErrorPopupHandler>()->handlerBB;
        const bool mayClose = board.GetValue<bool>("useXButton");
        return {.owner = sceneObject,
                .title = board.GetValue<std::string>("popupTitle"),
                .text = board.GetValue<std::string>("popupText"),
                .eventButtonYes = BUTTONS[0],
                .buttonYesText = board.GetValue<std::string>("popupButtonText1"),
                .eventButtonNo = BUTTONS[1],
                .buttonNoText = board.GetValue<std::string>("popupButtonText2"),
                .eventButtonX = BUTTONS[2],
                .eventButtonBack = BUTTONS[2],
                .autoCloseYes = board.GetValue<bool>("buttonAutoClose1"),
                .autoCloseNo = board.GetValue<bool>("buttonAutoClose2"),
                .useCloseButton = mayClose,
                .useBackButton = mayClose};
    }

    bool isShowing = false;
};

DESCRIBE(ErrorPopupPresenter, Component, OPERATIONS(Show))

}

/*
 * Sends a request and turns its two callbacks into one answer that a routine can await. Callbacks
 * and routine share a PendingAnswer: a callback fills it, ends the loading popup and then applies
 * the response or deals with the error, while the routine looks once a frame whether it is over.
 */
#include "app/popup/Ask.h"

#include "app/popup/MetaPopupUtils.h"

namespace Korvane {

using ClientModels::AnyMessage;

namespace {

// Shared by the call and the routine that waits for it: either may go first.
struct PendingAnswer {
    // Runs again when the routine resumes; the exchange makes sure that the popup is handed over
    // for closing only once.
    void End() {
        isOver = true;
        MetaPopupUtils::ClosePopup(std::exchange(loading, nullptr));
    }

    ServerAnswer<AnyMessage> answer;
    Ref<SceneObject> loading;
    bool isOver = false;
};

}

Task<ServerAnswer<AnyMessage>> Detail::Ask(ServerPath path, AnyMessage request,
                                           const ClientModels::MessageTable* response, Asking<AnyMessage> how) {
    const auto pending = std::make_shared<PendingAnswer>();
    if (how.showsLoading) pending->loading = MetaPopupUtils::OpenLoadingPopup();
    path.Send(
        std::move(request), *response,
        [pending, apply = how.apply](const AnyMessage& message) {
            pending->answer.message = message;
            pending->End();
            apply(message);
        },
        [pending, how](const KorvaneHTTPError& error) {
            pending->answer.error = error;
            pending->End();
            // Listed refusals go first, so a listed error never reaches the session check below.
            if (GlobalErrorHandler::TellRefusal(error, how.refusals)) return;
            const bool isTold = how.unlisted == Unlisted::Tell && GlobalErrorHandler::IsRefusal(error);
            if (how.unlisted == Unlisted::BeginAnew || isTold || GlobalErrorHandler::IsOfSession(error.errorCode))
                return GlobalErrorHandler::GlobalError(error);
            GlobalErrorHandler::LogUnlisted(error);
            if (how.unlisted == Unlisted::Tell) GlobalErrorHandler::OpenAlertPopup("ERROR_SOMETHING_WRONG");
        });
    // A call that is dropped with its session lets go of its share without a word.
    while (!pending->isOver && pending.use_count() > 1) co_await NextFrame();
    // For a dropped call neither callback has run, so the popup is closed here, and the answer
    // converts to false.
    pending->End();
    co_return pending->answer;
}

}

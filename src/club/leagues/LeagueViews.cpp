#include "club/leagues/LeagueViews.h"

#include "state/PlayerRecord.h"
#include "views/icons/MetaIconUtils.h"
#include "wire/messages/Session.h"

namespace Korvane {

void ShowClubSymbol(const Element& area, const std::string& symbol) {
    const auto& shown = area.GetObject()->GetChildren();
    if (!shown.empty() && shown.back()->name == symbol) return;
    for (const auto& before : shown) Destroy(*before);
    MetaIconUtils::MakeClubSymbolIconObject(symbol, area.GetObject());
}

void OnListEnd(RecyclingList& list, Callback<void()> action) {
    const Callback<void()> check = [list = Ref(&list), action] {
        if (list->GetRemaining() <= 0) action();
    };
    list.onScrolled.listeners.Add(check);
    list.onDragEnd.listeners.Add(check);
}

void TellClubError(const KorvaneHTTPError& error, int64_t clubId) {
    using namespace BlackboardQueryUtils;
    using enum ClientModels::Error;
    if (GlobalErrorHandler::IsOfSession(error.errorCode)) return;
    const GlobalErrorHandler::Refusal refusals[] = {
        {CLUB_NOT_EXIST_ERROR, "ERROR_CLUB_NOT_EXIST"},
        {NOT_IN_CLUB_ERROR, GetMyClubId() > 0 ? "POPUP_CLUB_REMOVED_ALERT" : ""},
        {SOMEONE_UPDATING_CLUB_ERROR, "ERROR_SOMETHING_WRONG"}};
    if (!GlobalErrorHandler::TellRefusal(error, refusals)) return GlobalErrorHandler::GlobalError(error);
    if (error.errorCode == SOMEONE_UPDATING_CLUB_ERROR) return;
    if (error.errorCode == NOT_IN_CLUB_ERROR || clubId == GetMyClubId()) SetMyClubId(0);
    EventSender::SendGlobalMetaEvent({"OnRemovedClub"});
}

}

/*
 * Turns changes of the variable "/me/clubId" into club events, from the end of the login on, and
 * passes on the creation of a club.
 */
#include "club/ClubManager.h"

#include "blackboard/BlackboardUtils.h"
#include "core/events/MessageDispatcher.h"

namespace Korvane {

void ClubManager::OnEnable() {
    MessageDispatcher::Register("OnSystemEvent", Bind(this, &ClubManager::OnSystemEvent));
    MessageDispatcher::Register("OnMetaUIEvent", Bind(this, &ClubManager::OnMetaUIEvent));
}

void ClubManager::OnDisable() {
    MessageDispatcher::UnRegister("OnSystemEvent", Bind(this, &ClubManager::OnSystemEvent));
    MessageDispatcher::UnRegister("OnMetaUIEvent", Bind(this, &ClubManager::OnMetaUIEvent));
}

void ClubManager::OnSystemEvent(const EventData& event) {
    if (event.name != "FinishedLogin") return;
    const auto clubId = BlackboardUtils::FindVariable<int64_t>("/me/clubId");
    if (!clubId) return;
    // Taken as the starting point, so that the club a player already has at login isn't announced
    // as joined.
    curClubId = *clubId;
    clubId.Get()->Listen(Bind(this, &ClubManager::Follow));
}

void ClubManager::OnMetaUIEvent(const EventData& event) {
    if (event.name == "OnCreateClubSuccess") OnClubCreated(curClubId = event.value.To<int64_t>());
}

void ClubManager::Follow(Variable& variable) {
    // Stored before any callback runs, so listeners already see the new id. From 0 to 7 raises
    // joined(7); from 7 to 9, changed(7, 9) and then joined(9); from 9 to 0, leaved(9).
    const int64_t clubId = variable.Get<int64_t>(), before = std::exchange(curClubId, clubId);
    if (clubId == before) return;
    if (clubId == 0) return OnClubLeaved(before);
    if (before != 0) OnClubChanged(before, clubId);
    OnClubJoined(clubId);
}

DESCRIBE(ClubManager, Component)

}

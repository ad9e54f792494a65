/*
 * Fills one cell from the mission it is handed and decides what its button does. UpdateView draws
 * texts, icon and leaders and stores an Action, a pair of button text and method; the click
 * handler from SetUp runs whatever Action is stored at that moment. The helpers rely on isPersonal
 * and gameId, so these are read first. The methods behind the button go to a game, open another
 * screen, or hand over to the popup above the cell.
 */
#include "meta/challenges/ChallengeMissionCell.h"

#include "analytics/BICustomEvents.h"
#include "app/requests/GameEntry.h"
#include "core/text/StringTableUtils.h"
#include "meta/challenges/PopupChallengeController.h"
#include "state/PlayerRecord.h"
#include "state/Screens.h"
#include "state/challenges/ChallengeResponses.h"
#include "state/challenges/ChallengeTexts.h"
#include "state/challenges/MissionTitles.h"
#include "state/games/Games.h"
#include "state/social/ClubRows.h"
#include "state/social/SuggestedUsers.h"
#include "views/PopupView.h"
#include "views/icons/MetaIconUtils.h"
#include "views/icons/ProfilePicture.h"
#include "wire/messages/Club.h"
#include "wire/messages/Event.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Notice.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::ChallengeMissionType;

void ChallengeMissionCellController::UpdateView(Ref<Blackboard> newMission) {
    InitProperty();
    mission = newMission;
    SetActive("Mission", bool(mission));
    // A null mission hides the content and stops here; the fields below keep the values of the
    // mission before.
    if (!mission) return;
    isPersonal = Read<bool>("isPersonal", true);
    // -1 stands for a mission that isn't bound to one game.
    gameId = ReadValue(mission, "gameId", -1);
    ShowTexts();
    ShowIcon();
    const bool isDone = ReadValue<bool>(mission, "done"), inOrder = Read<bool>("isCompleteToUnlock", false);
    // Locks count only where missions are done in order. There, a mission that is neither done nor
    // marked isUnlock is locked; a done one never is, even without isUnlock.
    const bool isLocked = !isDone && inOrder && !ReadValue<bool>(mission, "isUnlock");
    SetActive("Mission/Complete", isDone);
    SetActive("Mission/Lock", isLocked);
    Optional("Mission/Arrow").SetActive(inOrder && ReadValue<bool>(mission, "isArrowEnable"));
    // An empty Action has a null text, which hides the button on the next line, so a click doesn't
    // reach its null run.
    action = isDone || isLocked ? Action() : GetAction();
    SetActive("Mission/Button Play", action.text);
    if (action.text) SetGlobalText("Mission/Button Play/Text", action.text);
    ShowLeaders();
}

void ChallengeMissionCellController::SetUp() {
    OnClick("Mission/Button Play", [this] { (this->*action.run)(); });
    Optional("Mission/Button Leaders").OnClick(Act<>(&ChallengeMissionCellController::OpenLeadersPopup));
}

void ChallengeMissionCellController::ShowTexts() const {
    float progress = 0;
    std::string title, progressText;
    if (isPersonal) {
        bool isComplete = false;
        title = ChallengeUtils::GetChallengeMissionTitle(mission);
        progressText = GetChallengeProgressText(mission, progress, isComplete);
    } else {
        const ClubMissionInfo info = ClubMissionInfo::Of(nullptr, mission);
        title = info.title;
        progress = info.progress;
        progressText = info.progressText;
    }
    SetText("Mission/Text Title", title);
    SetText("Mission/Gauge/Text", progressText);
    Find("Mission/Gauge").SetFloat(progress);
    SetText("Mission/Text Reward", GetReward());
}

std::string ChallengeMissionCellController::GetReward() const {
    std::string all;
    // Amounts of zero or less are left out. Credit 500, gem 0 and leaguePoint 20 give two parts
    // joined by " + "; with nothing to give, the text is empty.
    for (const auto& [key, text] :
         {std::pair("reward/credit", "SIMPLE_COIN"), {"reward/gem", "SIMPLE_GEM"}, {"leaguePoint", "SIMPLE_LP"}}) {
        const auto amount = ReadValue<int64_t>(mission, key);
        if (amount > 0) all += (all.empty() ? "" : " + ") + StringTableUtils::GetGlobalText(text, {amount});
    }
    return all;
}

void ChallengeMissionCellController::ShowIcon() {
    const MetaIconUtils::Place place{sceneObject, "Mission/Icon Area"};
    // A cell can be filled more than once, so the old icon goes before a new one is made;
    // otherwise they would pile up in the same area.
    Destroy(icon);
    icon = isPersonal ? MetaIconUtils::MakeChallengeMissionIconObject(mission, gameId, place)
                      : MetaIconUtils::MakeClubChallengeMissionIconObject(mission, gameId, place);
    // Where no icon could be made for the mission itself, the game's thumbnail stands in.
    if (!icon) icon = MetaIconUtils::MakeSlotThumbnailIconObject(gameId, place);
}

// The three who have done most of a mission of the club.
void ChallengeMissionCellController::ShowLeaders() const {
    const Element leaders = Optional("Mission/Button Leaders");
    leaders.SetActive(!isPersonal);
    if (isPersonal || !leaders) return;
    // The club's answer lies on the blackboard of the popup, reached through caller, and not on
    // the cell's own.
    Blackboard* const popup = Blackboard::Of(*Read<Ref<SceneObject>>("caller"));
    const BlackboardList contributions =
        GetClubChallengeContributionInfo(ReadValue<Ref<Blackboard>>(popup, "challengeInfoResponse"), mission, true);
    // Walks the pictures, not the contributions: with three pictures and two contributions, ItemAt
    // gives null for the third and it is hidden.
    for (int rank = 0; const Element& picture : leaders.Find("Pictures").GetChildren()) {
        Blackboard* const leader = ItemAt(contributions, rank++);
        picture.SetActive(leader);
        picture.Get<ProfilePicture>()->Show(leader);
    }
    leaders.Find("Text").SetActive(contributions.empty());
}

void ChallengeMissionCellController::OpenLeadersPopup() const {
    Blackboard* const popup = Blackboard::Of(*Read<Ref<SceneObject>>("caller"));
    OpenPopup("Popup Club Challenge Leaders Scene",
              {{"date", ReadValue<int>(popup, "challengeInfoResponse/clubEventChallengeInfo/date")},
               {"missionId", ReadValue<std::string>(mission, "missionId")},
               {"title", Text("Mission/Text Title")}});
}

ChallengeMissionCellController::Action ChallengeMissionCellController::GetAction() const {
    using Cell = ChallengeMissionCellController;
    // A club's mission is treated as UNKNOWN, so it takes the default branch and gets the play
    // button or none.
    const auto type =
        isPersonal ? ReadValue(mission, "missionType", ChallengeMissionType::UNKNOWN) : ChallengeMissionType::UNKNOWN;
    switch (type) {
        using enum ChallengeMissionType;
    case COLLECT_TIMEBONUS:
    case COLLECT_LUCKY_SPINS: return {};
    case WATCH_VIDEO_ADS:
        if (!PopupChallengeController::HasVideo()) return {};
        return {"POPUP_CHALLENGE_MISSION_ADS_BUTTON", &Cell::WatchVideo};
    case VIP_CLUB: return {"POPUP_CHALLENGE_MISSION_JOIN_BUTTON", &Cell::JoinAccount};
    case PURCHASE_ANY:
    case PURCHASE_PRICE_MORE_THAN:
    case ACHIEVE_TOTAL_PURCHASE_PRICE:
    case USE_GEM_MORE_THAN: return {"POPUP_CHALLENGE_MISSION_SHOP_BUTTON", &Cell::OpenShop};
    case CONNECT_FACEBOOK:
    case CONNECT_EMAIL: return {"POPUP_CHALLENGE_MISSION_CONNTEXT_BUTTON", &Cell::JoinAccount};
    case ADD_FRIENDS:
        if (GetChallengeFriendRecommendationList().empty()) return {};
        return {"POPUP_CHALLENGE_MISSION_ADD_FRIENDS_BUTTON", &Cell::AddFriends};
    case JOIN_CLUB:
        if (IsIngame()) return {};
        return {"POPUP_CHALLENGE_MISSION_JOIN_CLUB_BUTTON", &Cell::JoinClub};
    default:
        if (gameId >= 0 && IsPlayableSlot(gameId) && !IsGameOpen(gameId)) return {};  // the club's may be beyond him
        return {"POPUP_CHALLENGE_MISSION_PLAY_BUTTON", &Cell::EnterGame};
    }
}

void ChallengeMissionCellController::ClosePopup() const { sceneObject->GetAbove<PopupView>()->Close(); }

void ChallengeMissionCellController::ReportGame(int target) const {
    const int recent = StateValue<int>{"/recentClientNumberVersion"}(),
              least = ReadValue<int>(GetGameInfo(target), "minClientVersion");
    if (isPersonal)
        BICustomEvents::SendUpdateAppRecommandAEChallenge(recent, least, target, ReadValue<int64_t>(mission, "id"));
    else
        BICustomEvents::SendUpdateAppRecommandAEClubChallenge(recent, least, target,
                                                              ReadValue<std::string>(mission, "missionId"));
}
void ChallengeMissionCellController::EnterGame() {
    // In a game already, a mission for no particular game needs nothing but the popup gone. From
    // the lobby it leads into a random game for the player's level.
    if (gameId < 0 && IsIngame()) return ClosePopup();
    const int target = gameId >= 0 ? gameId : GetRandomGameID(-1, GetMyLevel());
    bool isEarlyAccess = false;
    Blackboard* const slot = GetSlotInfoBB(target, isEarlyAccess);
    // Reported before the check below, so that a game which needs an update is counted too.
    ReportGame(target);
    using ClientModels::SlotFlagStatusType;
    // A missing slot is treated like one that needs an update: the app update is offered and the
    // popup isn't closed here.
    if (!slot || ReadValue(slot, "flags/status", SlotFlagStatusType::NONE) == SlotFlagStatusType::NEED_UPDATE)
        return OfferAppUpdate();
    // The popup closes only if entering went ahead; otherwise the player stays in it.
    if (GoIntoGame({.gameId = target, .enterType = "EnterGame", .fromType = "challenge"})) ClosePopup();
}
void ChallengeMissionCellController::WatchVideo() { sceneObject->GetAbove<PopupChallengeController>()->WatchVideo(); }
// Unlike the shop and the club, this doesn't close the popup from here; the controller above the
// cell takes over.
void ChallengeMissionCellController::JoinAccount() {
    sceneObject->GetAbove<PopupChallengeController>()->DoMission("Popup Account Join Scene");
}
void ChallengeMissionCellController::AddFriends() {
    sceneObject->GetAbove<PopupChallengeController>()->DoMission("Popup Challenge CTA Friend Suggest Choose Scene");
}
void ChallengeMissionCellController::OpenShop() {
    ClosePopup();
    EventSender::SendGlobalEvent({"OpenShop"});
}
void ChallengeMissionCellController::JoinClub() {
    ClosePopup();
    MetaPopupUtils::OpenPopup("Club Scene", nullptr);
}

DESCRIBE(ChallengeMissionCellController, View, OPERATIONS(UpdateView))

}

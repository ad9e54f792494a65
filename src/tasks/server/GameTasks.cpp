/*
 * Fetches the lobby, rooms and games from the server, along with smaller requests around them, and
 * spreads the answers over the state that the client reads. Plain requests are table rows that
 * pair an endpoint with steps; the steps share one answer, so an early one can take parts out
 * before a later one copies the rest to a blackboard. Entering a game is a class with callbacks,
 * as it can end in several ways. The maintenance notice makes no request and keeps its countdown
 * between runs.
 */
#include "analytics/BiEventUtils.h"
#include "app/errors/GlobalErrorHandler.h"
#include "app/messages/IAMRouter.h"
#include "app/requests/BonusRequests.h"
#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboard.h"
#include "blackboard/MainBlackboard.h"
#include "blackboard/contents/ContentsSerializer.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Log.h"
#include "engine/object/Guard.h"
#include "events/EventSender.h"
#include "graph/tasks/ActionTask.h"
#include "graph/tasks/InstantTask.h"
#include "net/KorvaneClientAPI.h"
#include "state/Lists.h"
#include "state/UserSync.h"
#include "state/games/Games.h"
#include "state/games/Jackpots.h"
#include "state/games/Tournament.h"
#include "state/inbox/Inbox.h"
#include "state/metagames/MetaGameInfo.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/MetaActionUtils.h"
#include "state/rules/MetaFeedUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/social/Club.h"
#include "state/social/IgnoredUsers.h"
#include "state/social/InvitedUsers.h"
#include "state/social/Seats.h"
#include "state/social/SuggestedUsers.h"
#include "tasks/server/Serve.h"
#include "wire/messages/Account.h"
#include "wire/messages/Common.h"
#include "wire/messages/Event.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"
#include "wire/messages/Social.h"

// The ways into the lobby and into a game, and what keeps both up to date.
namespace Korvane::Tasks::Actions::ClientAPI {

using namespace ClientModels;
using namespace BlackboardQueryUtils;
using namespace BlackboardUtils;

namespace {

// Moves the list out and leaves an empty one behind, so that the general copy has no blocked users
// to write. The table therefore puts this step before CopyLobby.
void TakeBlockedUsers(LobbyResponseV8& answer) { UpdateBlockedUserList(std::exchange(answer.blockedUserIdList, {})); }

void CopyLobby(LobbyResponseV8& answer) {
    // These three parts have update functions of their own. Exchanging them for empty values keeps
    // Serialize from copying them as well, and they are handed over only when the rest of the new
    // lobby is in place.
    const auto items = std::exchange(answer.inboxList, {});
    const auto metaGame = std::exchange(answer.metaGameEnterInfo, {});
    const auto seasonPass = std::exchange(answer.seasonPassEnterInfoV2, {});
    ClientAPI2Blackboard::Serialize(MainBlackboard::Get(), answer);
    UpdateMetaGameEnterInfo(metaGame);
    UpdateSeasonPassEnterInfo(seasonPass);
    SetInboxItems(items);
}

// Has to follow CopyLobby: apart from the club's id, the calls take nothing from the answer and
// rely on the state that is already there.
void UpdateLobby(const LobbyResponseV8& answer) {
    SetMyClubId(answer.clubId);
    GetOrCreateBlackboard(MainBlackboard::Get(), "shortcut");
    UpdateOnlineClubIDList();  // whom the celebrities aren't to name again
    UpdateCelebInfo();
    UpdateGameAndSlotInfoFromLobby();
    if (const auto& router = IAMRouter::Instance()) router->UpdateIAMInfo();
}

void UpdateRoom(const RoomMetaInfoResponse& answer) {
    // Without a room in the content blackboard there is nothing to refresh, and the seat and the
    // tournament are left as they are too.
    Blackboard* const room = ReadValue<Ref<Blackboard>>(ContentBlackboard::Get(), "room");
    if (!room) return;
    ClientAPI2Blackboard::Serialize(room, answer.room);
    UpdateSeat(answer.room);
    UpdateTournament(answer.tournamentInfo);
}

// clang-format off
const ServerTask GAME_TASKS[] = {
    {"Lobby", "Request Lobby", KorvaneClientAPI::Lobby, {},
        {TakeBlockedUsers, CopyLobby, UpdateLobby, SyncUser, ApplyUser, CreateVIPLoungePrevBadgeCount,
         BiEventUtils::SetLobbyStatusData}, BeginAnew},
    {"RoomMetaInfo", "Request Room Meta Info", KorvaneClientAPI::RoomMetaInfo,
        {{"roomId", "./room/roomId"}}, {CheckAgent, UpdateRoom}, Succeed},
    {"RequestTournamentInfo", "Request Tournament Info", KorvaneClientAPI::TournamentInfo, {},
        {Into("/responseTournamentInfo", "info")}},
};
// clang-format on
const ServerTasks<GAME_TASKS> GAME_CLASSES;

// Enters a game: the room that is asked for, or one that the server picks. The game then finds in the content
// blackboard what it begins with.
class EnterGame : public ActionOn<Blackboard> {
    OBJECT(EnterGame)

    Parameter<int> gameID;
    Parameter<std::string> targetRoomID;
    Parameter<bool> enterSuccess;

    std::string info() const override { return "Request Enter Game " + gameID.Text(); }

protected:
    void OnExecute() override {
        if (!gameID.IsBound() && gameID == 0) {
            Log::Error("No Game ID found. {}", Path());
            return EndAction(false);
        }
        const std::string context = StateValue<std::string>{"/enterGameInfo/contextID"}();
        const bool isEarlyAccess = GetOrCreateVariable<bool>("/enterGameInfo/isEarlyAccessSlot").Or(false);
        const std::string contents = ContentsSerializer::SerializeEnter(gameID);
        const auto done = Bind(this, &EnterGame::OnAnswer);
        const auto failed = Bind(this, &EnterGame::OnError);
        // The request for a given room carries no gameId field; without a room, gameId tells the
        // server what to pick a room for. Both use the same callbacks.
        if (const std::string room = targetRoomID; !room.empty())
            KorvaneClientAPI::GameEnterRoom({.contents = contents,
                                             .targetRoomId = room,
                                             .isEarlyAccess = isEarlyAccess,
                                             .slotEnterContextId = context},
                                            done, failed);
        else
            KorvaneClientAPI::GameEnter(
                {.contents = contents, .isEarlyAccess = isEarlyAccess, .gameId = gameID, .slotEnterContextId = context},
                done, failed);
    }

private:
    void OnAnswer(const RoomEnterResponseV4& answer) {
        // Turns true only after OpenRoom has returned, so an exception halfway through leads to
        // the error popup and not into a half-filled game. That popup gets no callback, because
        // the task fails at once without waiting for the button.
        bool isOpen = false;
        Guarded(*this, [&] {
            OpenRoom(answer);
            isOpen = true;
        });
        if (isOpen) return Finish(true);
        Tell("ERROR_GAME_LOADING", nullptr);
        EndAction(false);
    }
    // The answer and the request type have to be in the content blackboard before Deserialize
    // works on it. Likewise, UpdateUserSyncInfo comes before ApplyUserSyncInfo, so that this
    // answer's data is applied, and the in-app message trigger comes last, when the state is
    // complete.
    void OpenRoom(const RoomEnterResponseV4& answer) {
        Blackboard* const content = ContentBlackboard::Get();
        ClientAPI2Blackboard::Serialize(content, answer);
        SetOrCreateValue(content, "requestType", static_cast<int>(ContentsRequestType::Enter));
        ContentsSerializer::Deserialize(content, true);
        UpdateSeat(answer.room);
        UpdateUserSyncInfo(answer.userSyncInfo, answer.serverTime);
        UpdateTournament(answer.tournamentInfo);
        UpdateMetaGameEnterInfo(answer.metaGameEnterInfo);
        UpdateSeasonPassEnterInfo(answer.seasonPassEnterInfo);
        ApplyUserSyncInfo(true);
        if (const auto& router = IAMRouter::Instance())
            router->SortTrigger(InAppMessageTriggerType::COIN_ALL_IN, gameID);
    }
    // A full room gives up once the player has closed the popup. Other errors go to the global
    // handler; a refusal then ends the task, while after anything else this method leaves it
    // running.
    void OnError(const KorvaneHTTPError& error) {
        if (error.errorCode == Error::ROOM_FULL_ERROR) return Tell("ERROR_ROOM_FULL", Bind(this, &EnterGame::GiveUp));
        GlobalErrorHandler::GlobalError(error);
        if (GlobalErrorHandler::IsRefusal(error)) GiveUp();
    }
    static void Tell(const char* why, Callback<void()> then) {
        GlobalErrorHandler::OpenErrorOKPopup(StringTableUtils::GetGlobalText(why),
                                             StringTableUtils::GetGlobalText("BUTTON_OKAY"), std::move(then));
    }
    // Doesn't pass false to EndAction as a failed run does: the graph learns from enterSuccess
    // that no game was entered.
    void GiveUp() { Finish(false); }
    void Finish(bool success) {
        enterSuccess = success;
        EndAction();
    }
};
DESCRIBE(EnterGame, ActionTask, FIELDS(gameID, targetRoomID, enterSuccess))

ACTION(MetaJackpotInfo, "Request Meta Jackpot Info", MetaJackpotType jackpotType = MetaJackpotType::UNKNOWN) {
    return jackpotType == MetaJackpotType::UNKNOWN ? EndNow(false) : BonusRequests::LearnJackpot(jackpotType);
};

// Opens a game for gems.
ACTION(RequestGameUnlock, "Request Game Unlock(Gem)", int gameID, Text contextId, Board productBB,
       Out<bool> isSuccess) {
    // Cleared first and set by the last step, so that an error leaves it false.
    isSuccess = false;
    BiEventUtils::FillContextID(contextId);
    const auto unlock = [=](const GemUnlockGameResponse& answer) {
        BiEventUtils::ItemAcquired(productBB, contextId, false);
        // Both parts are optional. If either is missing, the game's status stays as it was, though
        // the acquisition has been reported.
        if (answer.unlockedGameInfo && answer.unlockedSlot)
            UpdateUnlockGameStatus(*answer.unlockedGameInfo, *answer.unlockedSlot);
    };
    return Serve(self, KorvaneClientAPI::RequestUnlockGameByGem, {.gameId = gameID, .contextId = contextId},
                 {unlock, SyncUser, ApplyUser, Assign(isSuccess, true)}, {.known = {{Error::NOT_ENOUGH_GEM_ERROR}}});
};

// Asks for the slot that the player has come for, by the advertisement that has brought him here. Only once.
ACTION(RequestUAFeaturedSlotV1, "") {
    // Read before the next line removes the keys. They go before the request is sent, so even a
    // failed request uses them up.
    const auto advertisement = MetaActionUtils::GetAdvertisement();
    MetaActionUtils::RemoveAdjustFTUEKeys();
    const auto receive = [](const UaFeaturedSlotResponse& answer) {
        if (answer.slot) SetReceiveUAFeaturedSlot(answer.slot);
    };
    return Serve(self, KorvaneClientAPI::RequestUAFeaturedSlotV1, advertisement, {receive}, Succeed);
};

// Tells the player of a maintenance that the server has planned: once in each band of time before it, at its lower end.
class MOG : public InstantOn<Blackboard> {
    OBJECT(MOG)

    std::string info() const override { return "MOG"; }

protected:
    void Perform() override { Update(StateValue<int64_t>{"/common/MOG"}()); }

private:
    // With 400,000 ms left, ChooseNotice sets intervalTime to 300,000, and runs return early until
    // no more than that remains. At 299,000 the notice goes out and currentMog is cleared, so the
    // next run chooses 180,000. After the 30-second notice currentMog is kept and intervalTime
    // becomes 0, which silences the runs that follow.
    void Update(int64_t mog) {
        if (mog == 0) return;
        const int64_t remaining = mog - TimeUtils::GetTimeStamp();
        if (mog != currentMog) {
            currentMog = mog;
            ChooseNotice(remaining);
        }
        if (intervalTime == 0 || intervalTime < remaining) return;
        MetaFeedUtils::SendMaintenanceFeed(text);
        if (intervalTime <= LAST_BAND) intervalTime = 0;  // that was the last one
        else currentMog = 0;
    }
    // Takes the first band whose end is still below the remaining time, so the bands have to run
    // from long to short. A notice sent at exactly 300,000 ms is followed by the one for 180,000,
    // not by itself.
    void ChooseNotice(int64_t remaining) {
        struct Band {
            int64_t end;
            const char* text;
        };
        constexpr Band BANDS[] = {
            {300'000, "5 minutes"}, {180'000, "3 minutes"}, {60'000, "1 minute"}, {LAST_BAND, "30 seconds"}};
        intervalTime = 0;
        if (remaining < 1) return;
        for (const Band& band : BANDS) {
            if (remaining <= band.end) continue;
            intervalTime = band.end;
            text = band.text;
            return;
        }
        // With 20,900 ms left no band fits, so the notice is due in this same run and says 20
        // seconds, as the division drops the fraction. Update then treats it as the last.
        intervalTime = remaining;  // at once, for who has just come
        text = std::to_string(remaining / 1000) + " seconds";
    }

    static constexpr int64_t LAST_BAND = 30'000;

    int64_t currentMog = 0;    // the maintenance that it counts down to; 0 when it has to choose again
    int64_t intervalTime = 0;  // before the maintenance, when the next notice is due; 0 for none
    std::string text;          // of that notice
};
DESCRIBE(MOG, InstantTask)

// Reminds a friend or a member of the club to play, unless it's night there.
ACTION(Nudge, "Nudge User", Board userInfo, bool isFriend) {
    const auto tell = [object = self.sceneObject](const char* event) { EventSender::SendEvent(object, {event}); };
    // This refusal and the next end with true, so only the event tells the graph why nobody was
    // nudged.
    if (!CanBeNudged(userInfo, isFriend)) return tell("OnNudgeNotFriendEvent"), EndNow(true);
    if (IsNightAt(userInfo)) return tell("OnNudgeInNightEvent"), EndNow(true);
    return Serve(self, KorvaneClientAPI::Nudge, {.targetUserId = ReadValue<Text>(self.board, "_userId")},
                 {Into("/"), [=] { tell("OnSuccessNudgeEvent"); }});
};

}

}

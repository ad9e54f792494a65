/*
 * Keeps a table from event type to a function that describes the game for the player. CommonGame's
 * constructor fills it, and TellCommonGame reads it to put one game into the lobby, room and
 * enter-info answers. Of the running events the first with a row is told.
 */
#include "local/features/metagames/CommonGame.h"

#include "wire/messages/Event.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"

namespace Korvane::Local {

namespace {

// A function's static is made on first use, so rows built in other files' static initialisation
// find the map ready.
std::map<EventInfoType, std::function<AnyMessage(Call&)>>& AllCommonGames() {
    static std::map<EventInfoType, std::function<AnyMessage(Call&)>> games;
    return games;
}

template <class Answer>
void TellCommonGame(Call& call, Answer& answer) {
    for (const EventInfo& event : GetRunningEvents(call))
        if (const auto game = AllCommonGames().find(event.type); game != AllCommonGames().end()) {
            answer.metaGameEnterInfo = MetaGameEnterInfo{.type = event.type, .info = game->second(call)};
            return;
        }
}

const Feature COMMON_GAMES{
    {"/v3/main/meta_game/enter_info", Accept<MetaGameEnterInfoRequest, MetaGameEnterInfoResponseV3>},
    {TellCommonGame<MetaGameEnterInfoResponseV3>},
    {TellCommonGame<LobbyResponseV8>},
    {TellCommonGame<RoomEnterResponseV4>},
};

}

CommonGame::CommonGame(EventInfoType type, std::function<AnyMessage(Call&)> describe) {
    AllCommonGames().emplace(type, std::move(describe));
}

EventInfo NeedEvent(Call& call, EventInfoType type, int eventId) {
    const auto event = FindEvent(call, type);
    if (!event || event->id != eventId) throw Refusal{Error::INVALID_META_GAME_ERROR};
    return *event;
}

}

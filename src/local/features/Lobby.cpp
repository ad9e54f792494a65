#include "local/features/Lobby.h"

#include <algorithm>

#include "local/features/Doors.h"
#include "local/features/Turns.h"
#include "local/features/Wallet.h"
#include "local/features/games/Slots.h"
#include "wire/messages/Account.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"
#include "wire/messages/Shop.h"

// What stands around the machines in the lobby: favourites, notices, the bottom bar, and the locks that gems open.
namespace Korvane::Local {

namespace {

int64_t& SpinsAt(Call& call, int gameId) { return call.player.Number("lobby/spins/" + std::to_string(gameId)); }

void CountSpin(Call& call) {
    if (call.turn.bet > 0) ++SpinsAt(call, call.turn.gameId);
}

// The two that were played most of those that can't be seen at a glance.
void TellFavorites(Call& call, LobbyResponseV8& lobby) {
    std::vector<std::pair<int64_t, int>> played;
    for (int64_t place = 0; const Json* const machine : GetMachinesInOrder(call)) {
        const int gameId = static_cast<int>(Whole((*machine)["game"]["gameId"]));
        const int64_t spins = SpinsAt(call, gameId);
        if (++place > Whole(call.catalogue["lobby"]["machinesAtAGlance"]) && spins > 0)
            played.emplace_back(-spins, gameId);
    }
    if (played.size() < 2) return;
    std::ranges::sort(played);
    lobby.favoriteSlotIdList = {played[0].second, played[1].second};
    lobby.favoriteSlotUiIndex = 0;
}

constexpr int64_t WEEK = 7 * DAY;

// Of those that are open to him the one that the player has played least when the week begins.
int64_t GetMachineOfTheWeek(Call& call) {
    int64_t& gameId = call.player.Number("lobby/machineOfTheWeek");
    if (!BeginsAnew(call.player.Number("lobby/week"), call.now / WEEK)) return gameId;
    int64_t fewest = std::numeric_limits<int64_t>::max();
    for (const Json* const machine : GetMachinesInOrder(call)) {
        const int64_t id = Whole((*machine)["game"]["gameId"]);
        if (!IsOpen(call, *machine) || SpinsAt(call, static_cast<int>(id)) >= fewest) continue;
        fewest = SpinsAt(call, static_cast<int>(id));
        gameId = id;
    }
    return gameId;
}

void TellNotices(Call& call, LobbyResponseV8& lobby) {
    const int64_t days = (call.now - call.player.me.registerTimestamp) / DAY;
    for (const Json& entry : call.catalogue["lobby"]["notices"].Items())
        if (days >= Whole(entry["fromDay"]) && days <= Whole(entry["toDay"]))
            lobby.noticeList.push_back(DescribeNotice(call, entry["notice"]));
}

// Each feature lists its own button.
void OrderBottomBar(Call&, LobbyResponseV8& lobby) {
    std::multimap<int, BottomIconInfo> icons;
    for (const BottomIconInfo& icon : std::exchange(lobby.bottomIconList, {})) icons.emplace(icon.priority, icon);
    for (const auto& [priority, icon] : icons) lobby.bottomIconList.push_back(icon);
}

const Json& RequestedMachine(Call& call, int gameId) {
    const auto machine = call.catalogue.GetMachines().find(gameId);
    if (machine == call.catalogue.GetMachines().end()) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    return *machine->second;
}

void UnlockForGems(Call& call, const GemUnlockGameRequest& request, GemUnlockGameResponse& answer) {
    const Json& machine = RequestedMachine(call, request.gameId);
    if (DescribeGame(call, machine).unlockStatus == GameUnlockStatus::LOCKED)
        SpendGems(call, Whole(call.catalogue.GetAnswer("LoginResponse")["values"]["misc"]["UNLOCK_GAME_GEM_COST"]));
    UnlockGame(call, request.gameId);
    answer.unlockedGameInfo = DescribeGame(call, machine);
    answer.unlockedSlot = DescribeSlot(machine);
}

// An advertisement has promised it, whatever the player's level.
void UnlockAdvertised(Call& call, const UaFeaturedSlotRequest& request, UaFeaturedSlotResponse& answer) {
    answer.slot = DescribeSlot(RequestedMachine(call, request.gameId));
    UnlockGame(call, request.gameId);
}

const Feature LOBBY{{"/v0/deeplink_action/ua_featured_slot", UnlockAdvertised},
                    {"/v0/deeplink_action/ua_hog_ftue", Accept<>},
                    {"/v0/gem/unlock/game", UnlockForGems},
                    {TellFavorites},
                    {TellNotices},
                    {OrderBottomBar}};
const TurnRule SPINS_PLAYED{CountSpin};

}

Notice DescribeNotice(Call& call, const Json& notice) {
    std::string text = notice.Write();
    for (const auto& [place, value] : {std::pair(R"("{machine}")", GetMachineOfTheWeek(call)),
                                       std::pair(R"("{weekEnd}")", (call.now / WEEK + 1) * WEEK)})
        for (size_t at; (at = text.find(place)) != text.npos;)
            text.replace(at, std::string_view(place).size(), std::to_string(value));
    return FromJson<Notice>(Json::Parse(text));
}

}

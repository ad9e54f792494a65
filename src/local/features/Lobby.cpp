#include "local/features/Lobby.h"

#include <algorithm>

#include "local/features/Doors.h"
#include "local/features/Levels.h"
#include "local/features/Turns.h"
#include "local/features/Wallet.h"
#include "local/features/games/Slots.h"
#include "wire/messages/Account.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Notice.h"
#include "wire/messages/Play.h"
#include "wire/messages/Shop.h"

// What stands around the machines in the lobby: favourites, notices, the bottom bar, and the locks that gems open.
namespace Korvane::Local {

namespace {

int GetId(const Json& machine) { return static_cast<int>(Whole(machine["game"]["gameId"])); }

int64_t& SpinsAt(Call& call, int gameId) { return call.player.Number("lobby/spins/" + std::to_string(gameId)); }

void CountSpin(Call& call) {
    if (call.turn.bet > 0) ++SpinsAt(call, call.turn.gameId);
}

// The two that were played most of those that can't be seen at a glance.
void TellFavorites(Call& call, LobbyResponseV8& lobby) {
    std::vector<std::pair<int64_t, int>> played;
    for (int64_t place = 0; const Json* const machine : GetMachinesInOrder(call)) {
        const int gameId = GetId(*machine);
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

// Those that are open to the player take turns. The next is the one that he has played least when the week begins,
// and of several the one that opened last.
int64_t GetMachineOfTheWeek(Call& call) {
    int64_t& gameId = call.player.Number("lobby/machineOfTheWeek");
    if (!BeginsAnew(call.player.Number("lobby/week"), call.now / WEEK)) return gameId;
    Json& before = call.player.Document("lobby/machinesOfWeeks");
    std::vector<std::tuple<bool, int64_t, int, int>> next;
    for (const Json* const machine : GetMachinesInOrder(call))
        if (const int id = GetId(*machine); IsOpen(call, *machine) && id != gameId)
            next.emplace_back(std::ranges::count(before.Items(), Json(id)) > 0, SpinsAt(call, id),
                              -GetDoor(call, *machine), id);
    if (next.empty()) return gameId;
    const auto [hadItsWeek, spins, door, id] = std::ranges::min(next);
    if (hadItsWeek) before = Json::List();
    Merge(before, Json::List{gameId = id});
    return gameId;
}

// Whether an entry of the catalogue is for who has played for so many days. One that "invites" speaks of the machine of
// the week to who hasn't met it yet, and one "towardsLevels" speaks of those.
bool IsForPlayer(Call& call, const Json& entry) {
    const int64_t days = (call.now - call.player.me.registerTimestamp) / DAY;
    const Json* const last = entry.Find("toDay");
    return days >= Whole(entry["fromDay"]) && (!last || days <= Whole(*last)) &&
           (!entry.Find("invites") || SpinsAt(call, static_cast<int>(GetMachineOfTheWeek(call))) == 0) &&
           (!entry.Find("towardsLevels") || call.player.me.level < GetLastLevel(call));
}

void TellNotices(Call& call, LobbyResponseV8& lobby) {
    for (const Json& entry : call.catalogue["lobby"]["notices"].Items())
        if (IsForPlayer(call, entry)) lobby.noticeList.push_back(FromJson<Notice>(FillNotice(call, entry["notice"])));
}

template <class Response>
void TellBanners(Call& call, Response& answer) {
    SlotBanner banner{.slotBannerType = SlotBannerType::PORTRAIT};
    for (const Json& entry : call.catalogue["lobby"]["banners"].Items())
        if (IsForPlayer(call, entry))
            banner.noticeList.push_back(FromJson<SlotBannerNotice>(FillNotice(call, entry["banner"])));
    SlotBannerGroup group{.id = 1, .slotBannerGroupType = SlotBannerGroupType::PORTRAIT};
    group.slotBannerList.push_back(banner);
    answer.slotBannerGroupList.push_back(group);
}

// A machine is new to the player from the level that opens it until he has played there, or some levels more.
void TellNewMachines(Call& call, LobbyResponseV8& lobby) {
    const int64_t levels = Whole(call.catalogue["lobby"]["levelsAsNew"]);
    for (const auto& [gameId, machine] : call.catalogue.GetMachines()) {
        const int door = GetDoor(call, *machine), level = call.player.me.level;
        if (door <= 1 || level < door || level >= door + levels || SpinsAt(call, gameId) > 0) continue;
        for (Slot& slot : lobby.slotList)
            if (slot.gameId == gameId && slot.flags->tag == SlotFlagTagType::NONE)
                slot.flags->tag = SlotFlagTagType::NEW;
    }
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
                    {TellBanners<LobbyResponseV8>},
                    {TellBanners<CampaignListResponse>},
                    {TellNewMachines},
                    {OrderBottomBar}};
const TurnRule SPINS_PLAYED{CountSpin};

}

Json FillNotice(Call& call, const Json& notice) {
    std::string text = notice.Write();
    for (const auto& [place, value] : {std::pair(R"("{machine}")", GetMachineOfTheWeek(call)),
                                       std::pair(R"("{weekEnd}")", (call.now / WEEK + 1) * WEEK)})
        for (size_t at; (at = text.find(place)) != text.npos;)
            text.replace(at, std::string_view(place).size(), std::to_string(value));
    return Json::Parse(text);
}

}

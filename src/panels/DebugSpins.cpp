#include "panels/DebugSpins.h"

#include "app/popup/Ask.h"
#include "core/host/MetaSystem.h"
#include "machines/pusher/CDZTable.h"
#include "net/KorvaneClientAPI.h"
#include "panels/PopupDevButtonScroller.h"
#include "panels/TestSuiteRunner.h"
#include "state/Screens.h"
#include "state/games/Games.h"
#include "wire/messages/Play.h"
#include "wire/messages/Session.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

namespace {

Blackboard* FindGame(const std::string& title) { return FindElement(GameInfoList(), "gameTitle", title); }

// On the table of the coin pusher, where that is open.
std::vector<PopupDevButtonScroller::Cell> GetPushes() {
    namespace Pusher = ZaruDovido::Slot::CDZ;
    const auto machine = BlackboardUtils::FindVariable<Ref<SceneObject>>("./ContentFSM").Or(nullptr);
    const Ref<Pusher::CDZCoinSpawner> spawner = machine ? machine->GetBelow<Pusher::CDZCoinSpawner>() : nullptr;
    if (!spawner) return {};
    return {{"All prizes to the edge", [=] { spawner->MoveToEdge(); }},
            {"Gems to the edge", [=] { spawner->MoveToEdge(Pusher::ItemType::GEM); }},
            {"Stars to the edge", [=] { spawner->MoveToEdge(Pusher::ItemType::STAR); }},
            {"Piggies to the edge", [=] { spawner->MoveToEdge(Pusher::ItemType::PIGGY); }}};
}

// At a table of poker masters. What the last flip brought plays once more, without a stake.
void OfferLastFlip(std::vector<PopupDevButtonScroller::Cell>& cells) {
    const Ref table = World::Current().Find("Popup Manager/Area/Poker Table");
    if (table && BlackboardUtils::FindVariable(Blackboard::Of(*table), "flipResult"))
        cells.push_back({"Play Last Flip", [table] { EventSender::SendEvent(table, {"PlayLastFlip"}); }});
}

Routine Choose(std::string tag, std::vector<int> codes) {
    if (!co_await SetMetaGameDebugSpin(tag, codes)) co_return;
    Blackboard* const game = FindGame(tag);
    if (!game || GetIngameID() != 0) co_return;
    MetaSystem::SelectGame(ReadValue<int>(game, "gameId"));
    MetaSystem::EnterGame();
}

}

Task<std::vector<DebugSpin>> GetMetaGameDebugSpin(std::string tag) {
    const auto answer =
        co_await Ask(KorvaneClientAPI::RequestDebugSpinList, {.contents = Json(Json::Object{{"tag", tag}}).Write()},
                     {.unlisted = Unlisted::GoOn});
    std::vector<DebugSpin> spins;
    if (answer)
        for (const auto& each : answer->componentList) spins.push_back({each.id, each.name, each.type});
    co_return spins;
}

Task<bool> SetMetaGameDebugSpin(std::string tag, std::vector<int> codes) {
    const Json contents = Json::Object{{"tag", tag}, {"codes", Json::List(codes.begin(), codes.end())}};
    const auto answer =
        co_await Ask(KorvaneClientAPI::ChooseDebugSpin, {.contents = contents.Write()}, {.unlisted = Unlisted::GoOn});
    if (!answer) PopupDevButtonScroller::Open(tag, {{"The server refuses."}});
    co_return bool(answer);
}

Routine ShowDebugSpins(std::string tag) {
    std::vector<PopupDevButtonScroller::Cell> cells, spins;
    std::vector<int> all;
    for (const DebugSpin& spin : co_await GetMetaGameDebugSpin(tag)) {
        all.push_back(spin.code);
        const std::string text = spin.description.empty() ? spin.title : spin.title + ": " + spin.description;
        spins.push_back({text, [tag, code = spin.code] { Choose(tag, {code}).Start(); }});
    }
    if (FindGame(tag)) {
        if (GetIngameID() == 0) {
            cells.push_back({"Enter", [tag] { Choose(tag, {}).Start(); }});
            cells.push_back({"Test it all, by itself", [tag] { TestMachines({tag}).Start(); }});
        }
        cells.push_back({"All of these, one after the other", [tag, all] { Choose(tag, all).Start(); }});
        for (const auto& push : GetPushes()) cells.push_back(push);
    } else if (spins.empty()) {
        cells.push_back({"The server has none."});
    }
    cells.insert(cells.end(), spins.begin(), spins.end());
    if (tag == "POKER_MASTERS") OfferLastFlip(cells);
    PopupDevButtonScroller::Open(tag, std::move(cells));
}

void ShowMachines() {
    if (Blackboard* const open = GetGameInfo(GetIngameID())) {
        ShowDebugSpins(ReadValue<std::string>(open, "gameTitle")).Start();
        return;
    }
    std::vector<std::string> titles;
    for (Blackboard* const game : GameInfoList()) titles.push_back(ReadValue<std::string>(game, "gameTitle"));
    std::vector<PopupDevButtonScroller::Cell> cells{
        {"Test them all, by themselves", [titles] { TestMachines(titles).Start(); }}};
    for (const std::string& title : titles) cells.push_back({title, [title] { ShowDebugSpins(title).Start(); }});
    PopupDevButtonScroller::Open("MACHINES", std::move(cells));
}

void ShowMetaGames() {
    std::vector<PopupDevButtonScroller::Cell> cells;
    for (const char* const tag :
         {"BOSS_RAIDERS", "BOSS_RAIDERS_DEAL", "CLUB_ARENA", "GEM_JACKPOT", "POKER_MASTERS", "VIP_LOUNGE"})
        cells.push_back({tag, [tag = std::string(tag)] { ShowDebugSpins(tag).Start(); }});
    PopupDevButtonScroller::Open("META-GAMES", std::move(cells));
}

}

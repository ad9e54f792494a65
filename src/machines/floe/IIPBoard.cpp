/*
 * Shows the board of a rescue game: a sea of dark, icy and open tiles, five players, chests, and a
 * gauge of penguins brought home. Open has to come first, as it builds the views and resets the
 * state, and ShowGoals before any penguin is counted, as the gauge is measured by the last goal.
 * Lay then uncovers tiles, Freeze turns one to ice, and Walk leads a penguin over the tiles to the
 * gauge. The fields home and total hold the numbers on show, and arriving flights raise them.
 */
#include "machines/floe/IIPBoard.h"

#include "core/objects/RedoDororSceneObject.h"
#include "core/text/FormatUtility.h"
#include "engine/motion/animator/Animator.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot::IIP {  // floe

using RedoDororSceneObject::ShowCopy;

namespace {

void Trigger(const Ref<SceneObject>& object, const char* state) { Ref(object->Get<Animator>())->SetTrigger(state); }

}

// Makes only what is still lacking, so a second Open reuses the views. Tiles are stored in the
// order that Index computes.
void IIPBoard::Build() {
    using Korvane::Element;
    while (std::ssize(tiles) < COLUMNS * ROWS) tiles.push_back(Element::Of(&ShowCopy(*tileTemplate)));
    while (std::ssize(players) < PLAYERS) players.push_back(Element::Of(&ShowCopy(*playerTemplate)));
}

// Row after row: with 5 columns, x 2 and y 1 would be tile 7. The bounds are checked because x
// beyond the last column would otherwise hit a tile of the next row.
int IIPBoard::Index(Place at) const {
    if (at.x < 0 || at.x >= COLUMNS || at.y < 0 || at.y >= ROWS) throw std::out_of_range("the sea has no such tile");
    return at.y * COLUMNS + at.x;
}

void IIPBoard::Open(const std::vector<std::string>& userIds, std::string worth) {
    if (userIds.size() != PLAYERS) throw std::out_of_range("the game needs five players");
    Build();
    sceneObject->SetActive(true);
    RoomProfiles::Shown pictures;
    for (int i = 0; i < PLAYERS; ++i)
        pictures.emplace_back(players[i].Find("Profile").Get<Korvane::ProfilePicture>(), userIds[i]);
    profiles->Show(pictures);
    players[0].Find("Reel/Worth").SetText(std::move(worth));
    // Unlike tiles and players, chests are not reused: Lay adds one for each treasure it uncovers.
    for (const Korvane::Element& chest : std::exchange(chests, {})) Destroy(chest.GetObject());
    openChests = 0;
    gauge->SetValue(0);
    seen.assign(COLUMNS * ROWS, DARK);
    glows.assign(COLUMNS * ROWS, 0);
    for (int x = 0; x < COLUMNS; ++x)
        for (int y = 0; y < ROWS; ++y) {
            Set({x, y}, DARK);
            // A change of 0 leaves the count alone and only brings the view in line with it.
            Glow({x, y}, 0);
        }
}

Routine IIPBoard::Lay(List<Ref<Blackboard>> columns) {
    const Patience patience;
    std::vector<Place> penguins;
    for (int x = 0; x < COLUMNS; ++x)
        for (int y = 0; y < ROWS; ++y) {
            const int code = columns.at(x)->GetValue<List<int>>("value").at(y), index = Index({x, y});
            // Skips what is still unknown and what an earlier call has uncovered, so the whole sea
            // can be passed each time without adding chests or penguins twice.
            if (code == DARK || seen[index] != DARK) continue;
            seen[index] = code;
            // Penguin and treasure tiles look like water at first. The penguins follow after the
            // pause, one by one, and a treasure shows only as one more shut chest.
            Set({x, y}, code == ICE ? ICE : WATER);
            if (code == PENGUIN) penguins.push_back({x, y});
            if (code == TREASURE) chests.push_back(Korvane::Element::Of(&ShowCopy(*chestTemplate)));
        }
    co_await patience.Pause(this, 0.8f, 0.3f);
    for (const Place place : penguins) {
        tiles[Index(place)].Find("Penguin").SetActive(true);
        GSManager::Play("Penguin Appear 1");
        co_await patience.Pause(this, 0.15f);
    }
}

void IIPBoard::Set(Place at, int tile) {
    const Korvane::Element& view = tiles[Index(at)];
    Ref(view.Find("Dark").GetObject()->Get<Animator>())->SetBool("Dark", tile == DARK);
    view.Find("Ice").SetActive(tile == ICE);
    // Whatever stood on the tile goes, so a penguin has to be switched on after Set.
    view.Find("Penguin").SetActive(false);
    view.Find("Treasure").SetActive(false);
}

void IIPBoard::OpenChest(bool isOwn) {
    // Chests open in the order they were added, whichever tile the treasure was on; once none is
    // shut, nothing happens.
    if (openChests == chests.size()) return;
    const Korvane::Element& chest = chests[openChests++];
    chest.Find("Shut").SetActive(false);
    chest.Find(isOwn ? "Own" : "Others").SetActive(true);
}

void IIPBoard::ShowGoals(std::vector<Goal> shown) {
    // The last goal is a divisor here and in ShowStanding, so it must exist and be above 0.
    if (shown.empty() || shown.back().penguins <= 0) throw std::out_of_range("the rescue has no goal");
    goals = std::move(shown);
    const int last = goals.back().penguins;
    const float width = gauge->GetRectangle().GetSize().x;
    for (size_t i = 0; i < goals.size(); ++i) {
        if (i == marks.size()) marks.emplace_back(ShowCopy(*mark->sceneObject).Get<Label>());
        // On a gauge 300 wide with a last goal of 10, the mark for 4 penguins stands at 120.
        marks[i]->GetRectangle().SetAnchoredPosition({width * goals[i].penguins / last, 0});
        marks[i]->SetText(MachineText("TIMES", {goals[i].multiplier}));
    }
    ShowStanding(0);
}

void IIPBoard::ShowStanding(int saved) {
    // Stays 1 until the first goal. With goals of 3 for 2 times and 6 for 5 times, 4 saved
    // penguins give 2, as the last goal reached decides.
    int64_t multiplier = 1;
    for (size_t i = 0; i < goals.size(); ++i) {
        const bool isReached = saved >= goals[i].penguins;
        if (isReached) multiplier = goals[i].multiplier;
        marks[i]->color = isReached ? reached : awaited;
    }
    home = saved;
    penguinText->SetText(std::to_string(saved));
    multiplierText->SetText(MachineText("TIMES", {multiplier}));
    // Starts from what the gauge shows now, which may be midway in an earlier glide. More penguins
    // than the last goal leave it full.
    const float from = gauge->GetValue(),
                to = std::min(1.0f, static_cast<float>(saved) / static_cast<float>(goals.back().penguins));
    gliding = Glide(this, 0.4f, [=, this](float part) { gauge->SetValue(std::lerp(from, to, part)); });
}

void IIPBoard::CountPenguin() {
    GSManager::Play("Penguin Collect");
    ShowStanding(home + 1);
    // ShowStanding has already raised home. Only an exact match counts, so a goal is celebrated by
    // the penguin that reaches it and not by those after it.
    const auto passed = std::ranges::find(goals, home, &Goal::penguins);
    if (passed == goals.end()) return;
    GSManager::Play(fmt::format("Community Game Multiplier Up {}", passed - goals.begin() + 1));
    Trigger(multiplierText->sceneObject, "Bump");
}

void IIPBoard::ShowTotal(int64_t credit) {
    total = credit;
    totalText->SetText(FormatUtility::CommaNumberFormat(credit));
}

void IIPBoard::Glow(Place at, int change) {
    const int index = Index(at);
    // Counts the ways that cross a tile. Where two do, the first to leave lowers the count from 2
    // to 1 and the tile stays lit.
    tiles[index].Find("Glow").SetActive((glows.at(index) += change) > 0);
}

void IIPBoard::SpinPlayers() const {
    GSManager::Play("Spin_Start");
    for (const Korvane::Element& player : players) Trigger(player.GetObject(), "Spin");
}

// Needs an entry in haveIce for each player; at throws if there are fewer.
Routine IIPBoard::StopPlayers(std::vector<bool> haveIce, Patience patience) {
    for (size_t i = 0; i < players.size(); ++i) {
        Trigger(players[i].GetObject(), haveIce.at(i) ? "Ice" : "Water");
        GSManager::Play("Reel_Stop_1");
        co_await patience.Pause(this, 0.12f, 0.03f);
    }
}

Routine IIPBoard::Freeze(int player, Place at, std::string worth, int treasure, Patience patience) {
    const Korvane::Element from = players.at(player);
    const Routine flight =
        iceFlights->Fly(from.Find("Reel").GetObject(), TileAt(at), std::move(worth), nullptr, patience);
    // The reel comes to rest while its ice is under way; the tile changes only after the landing.
    Trigger(from.GetObject(), "Rest");
    co_await flight;
    Set(at, ICE);
    GSManager::Play(treasure > 0 ? "Treasure" : "Ice Appear");
    if (treasure == 0) co_return;
    // The first player is the one here: the chest opens as his own, and only his treasure shows
    // its multiplier.
    OpenChest(player == 0);
    const Korvane::Element found = tiles[Index(at)].Find("Treasure");
    found.Find("Times").SetText(player == 0 ? MachineText("TIMES", {treasure}) : "");
    found.SetActive(true);
    co_await patience.Pause(this, 1.2f, 0.4f);
    found.SetActive(false);
}

Routine IIPBoard::BringPiece(Place from, int64_t worth, Patience patience) {
    co_await valueFlights->Fly(TileAt(from), totalText->sceneObject, FormatUtility::SimpleNumberFormat(worth), nullptr,
                               patience);
    // Added on arrival to the total of that moment, so flights that overlap do not overwrite each
    // other's share.
    ShowTotal(total + worth);
    Trigger(totalText->sceneObject, "Bump");
}

// Brings the piece as many times as told: 100 with 3 times raises the total by 300. The flights
// overlap, and the method ends when the last has landed.
Routine IIPBoard::BringWorth(Place from, int64_t piece, int times, Patience patience) {
    std::vector<Routine> flights;
    for (int i = 0; i < times; ++i) {
        flights.push_back(BringPiece(from, piece, patience));
        co_await patience.Pause(this, 0.125f);
    }
    co_await AwaitAll(this, flights);
}

// The way lights up first, and goes dark behind the penguin.
Routine IIPBoard::Walk(std::vector<Place> way, Patience patience) {
    for (const Place place : way) {
        Glow(place, 1);
        co_await patience.Pause(this, 0.07f);
    }
    co_await patience.Pause(this, 0.2f);
    // The standing penguin vanishes with this, just before the hopping one sets off from the same
    // tile.
    Set(way.at(0), ICE);
    size_t at = 0;
    // Ends at the last tile, or sooner when patience is over. The tile at the current index is
    // still lit then.
    for (; at + 1 < way.size() && !patience.IsOver(); ++at) {
        Glow(way[at], -1);
        co_await penguinHops->Fly(TileAt(way[at]), TileAt(way[at + 1]), {});
    }
    // Takes back the light of the tiles not yet left, so each loses exactly the 1 it was given.
    // After two hops on a way of 4, tiles 0 and 1 are done and 2 and 3 follow here.
    for (; at < way.size(); ++at) Glow(way[at], -1);
    GSManager::Play("Penguin Return");
    co_await penguinFlights->Fly(TileAt(way.back()), gauge->sceneObject, {}, nullptr, patience);
    CountPenguin();
}

DESCRIBE(IIPBoard, Component,
         FIELDS(tileTemplate, playerTemplate, chestTemplate, iceFlights, penguinFlights, valueFlights, penguinHops,
                gauge, mark, penguinText, totalText, multiplierText, profiles, awaited, reached))

}

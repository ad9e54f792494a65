/*
 * Shows the shared board of a game for five players: a grid of tiles, the players and the progress
 * towards a goal. Open must come first, since it makes the tiles and players that Lay, Freeze and
 * Walk reach by index. Set gives a tile its whole look, and both Freeze and Walk turn a tile to
 * ice through it.
 */
#include "machines/IIP/IIPBoard.h"

#include "engine/motion/animator/Animator.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot::IIP {

// Clones only what is lacking, so a second Open reuses the copies of the first.
void IIPBoard::Build() {
    const auto copy = [](const Ref<SceneObject>& original) {
        SceneObject& made = Clone(*original, original->GetParent());
        made.SetActive(true);
        return Korvane::Element::Of(&made);
    };
    while (std::ssize(tiles) < COLUMNS * ROWS) tiles.push_back(copy(tileTemplate));
    while (std::ssize(players) < PLAYERS) players.push_back(copy(playerTemplate));
}

// Tiles are stored row by row: {2, 3} is 3 * 9 + 2 = 29. Both coordinates are checked, because {9,
// 0} would otherwise give 9, which is the tile {0, 1}.
int IIPBoard::Index(Place at) const {
    if (at.x < 0 || at.x >= COLUMNS || at.y < 0 || at.y >= ROWS) throw std::out_of_range("the sea has no such tile");
    return at.y * COLUMNS + at.x;
}

void IIPBoard::Open(const std::vector<std::string>& userIds) {
    if (userIds.size() != PLAYERS) throw std::out_of_range("the game needs five players");
    Build();
    sceneObject->SetActive(true);
    RoomProfiles::Shown pictures;
    for (int i = 0; i < PLAYERS; ++i) {
        pictures.emplace_back(players[i].Find("Profile").Get<Korvane::ProfilePicture>(), userIds[i]);
        players[i].Find("Ice").SetActive(false);
    }
    profiles->Show(pictures);
}

// The data comes column by column while the tiles are stored row by row, so x picks the list and y
// the entry in it.
void IIPBoard::Lay(const List<Ref<Blackboard>>& columns) {
    for (int x = 0; x < COLUMNS; ++x)
        for (int y = 0; y < ROWS; ++y) Set({x, y}, columns.at(x)->GetValue<List<int>>("value").at(y));
}

void IIPBoard::Set(Place at, int tile) {
    const Korvane::Element& view = tiles[Index(at)];
    // Any code but these two gets a floor of water, that of a penguin too.
    view.Find("Floor").SetColor(tile == DARK ? dark : tile == ICE ? ice : water);
    view.Find("Penguin").SetActive(tile == PENGUIN);
    view.Find("Treasure").SetActive(tile == TREASURE);
}

void IIPBoard::ShowStanding(int saved, int goal, int64_t multiplier) {
    // A goal of 0 counts as reached, which also avoids a division by zero. 3 of 4 fill the gauge
    // to 0.75; 12 of 10 fill it to 1, and the text is given 10 and 10.
    gauge->SetValue(goal > 0 ? std::min(1.0f, static_cast<float>(saved) / static_cast<float>(goal)) : 1);
    penguinText->SetText(MachineText("PROGRESS", {std::min(saved, goal), goal}));
    multiplierText->SetText(MachineText("TIMES", {multiplier}));
}

void IIPBoard::SpinPlayers() const {
    for (const Korvane::Element& player : players) {
        player.Find("Ice").SetActive(false);
        Ref(player.GetObject()->Get<Animator>())->SetTrigger("Spin");
    }
}

Routine IIPBoard::Freeze(int player, Place at, std::string text) {
    const Korvane::Element from = players.at(player).Find("Ice");
    from.SetActive(true);
    const Ref<SceneObject> target = tiles[Index(at)].GetObject();
    co_await iceFlights->Fly(from.GetObject(), target, std::move(text));
    // Set only now, so that the tile keeps its old look until the ice has landed.
    Set(at, ICE);
    Ref(target->Get<Animator>())->SetTrigger("Freeze");
    GSManager::Play("Ice Appear");
}

Routine IIPBoard::Walk(std::vector<Place> way) {
    for (size_t i = 0; i < way.size(); ++i) {
        const int index = Index(way[i]);
        ShowPenguin(index, true);
        const bool isHurried = co_await PauseUnlessPressed(this, 0.17f);
        ShowPenguin(index, false);
        // A press ends the walk early, but only after the penguin is hidden again, so none is left
        // on the way.
        if (isHurried) break;
    }
    // The tile where the walk began becomes ice, whether the walk was cut short or not. The way
    // needs at least one place, or this throws.
    Set(way.at(0), ICE);
    GSManager::Play("Penguin Return");
}

// Leaves the floor as it is, unlike Set, so a walk doesn't recolour the tiles that it passes.
void IIPBoard::ShowPenguin(int index, bool isShown) const { tiles[index].Find("Penguin").SetActive(isShown); }

DESCRIBE(IIPBoard, Component,
         FIELDS(tileTemplate, playerTemplate, iceFlights, gauge, penguinText, totalText, multiplierText, profiles, dark,
                water, ice))

}

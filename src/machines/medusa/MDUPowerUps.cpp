/*
 * Plays three of the board's power-ups as routines, which the respin controller awaits one at a
 * time. They work on that controller's state: the level-up replays its medusas with a new look,
 * while the other two add medusas through AddMedusa, which keeps the board and its records
 * together. Pauses can be cut short by a press, but the changes to the board are made either way.
 */
#include "machines/medusa/MDUPowerUps.h"

#include "engine/base/Random.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/symbols/SymbolLook.h"

namespace ZaruDovido::Slot::MDU {  // medusa

Ref<Picture> MDUPowerUpController::medusaPicture() const {
    // Read from the merged symbol's present look, so the level-up asks for it only after
    // "ChangeMergeLevel" has been played.
    return Ref(respinController().mergeSymbol().Get<SymbolLook>())->picture->sprite;
}

Routine MDURespinLevelUpController::RespinLevelUp() {
    MachineEvents::SendWinEvent("LevelUp");
    const auto level = Noted<int>("medusaLevel");
    level.Set(*level + 1);
    const std::string times = MachineText("TIMES", {*level + 1});
    meter->Update(times);
    GSManager::Play("Free_Spins");
    co_await PauseUnlessPressed(this, 0.5f);
    for (const Cell cell : respinController().FindCells(MEDUSA))
        respinController().board->SymbolAt(cell).Play("ChangeLevel");
    respinController().mergeSymbol().Play("ChangeMergeLevel");
    popup->number->SetText(times);
    figure->SetPicture(medusaPicture());
    co_await flow().popups->Show(popup);
    co_await PauseUnlessPressed(this, 0.5f);
}

Routine MDURespinExpandingController::RespinExpanding() {
    MDURespinController& respins = respinController();
    // Checked before anything is changed, because the records hold no more than MOST_ROWS rows.
    if (respins.activeRowCount == MOST_ROWS) throw std::out_of_range("the board can't grow any more");
    MachineEvents::SendWinEvent("Expand");
    GSManager::Play("Reel Expand");
    if (Random::Range(0, 2) == 0) GSManager::Play("Expanding Vox");
    // Kept from before the growth: this one is made to disappear below, while mergeSymbol() is
    // asked afresh for the one that takes over.
    const Ref<BaseSymbol> mergedBefore = &respins.mergeSymbol();
    // The old count is the index of the new row. From six rows, row 6 is filled, the count becomes
    // 7 and the meter shows 70 lines.
    const int row = respins.activeRowCount++;
    co_await Ref(respins.board->Get<WindowZoom>())->GrowTo(0, respins.activeRowCount);
    bool isHurried = co_await PauseUnlessPressed(this, 0.9f);
    for (int column = 0; column < COLUMNS; ++column) {
        respins.AddMedusa({column, row});
        // After one press the pause is no longer awaited, so the remaining columns fill at once.
        isHurried = isHurried || co_await PauseUnlessPressed(this, 0.5f);
    }
    mergedBefore->Play("DisappearMergeCache");
    respins.mergeSymbol().Play("MergeInitMedusa");
    MachineEvents::SendContentUIDetailEvent("UpdateLineInfo");
    meter->Update(MachineText("LINES", {LINES_PER_ROW * respins.activeRowCount}));
    co_await PauseUnlessPressed(this, 1);
    for (int column = 0; column < COLUMNS; ++column) respins.board->SymbolAt({column, row}).Skip();
}

Routine MDURespinRandomPositionController::RespinRandomPosition(Ref<BaseSymbol> powerUp) {
    MachineEvents::SendWinEvent("RandomPosition");
    const auto all = MDURespinController::GetPowerUps().GetValue<BlackboardList>("respinRandomPositionList");
    std::vector<Cell> cells;
    // Each power-up of this kind takes the next list, the first one list 0 and the second list 1.
    // RespinPowerUp sets the index back for every respin.
    for (const auto& position : InnerList<Ref<Blackboard>>(all.at(randomPositionSymbolIndex++)))
        cells.push_back({position->GetValue<int>("col"), position->GetValue<int>("row")});

    const ReelWindow& board = *respinController().board;
    std::vector<Routine> flights;
    GSManager::Play("Whoosh");
    for (const Cell cell : cells)
        flights.push_back(flow().flights->Fly(powerUp->sceneObject, board.SymbolAt(cell).sceneObject, {},
                                              medusaPicture(), {}, ""));  // the medusas sound
    // The cells change only once all flights are over, so no medusa appears before the one flying
    // to it has arrived.
    co_await AwaitAll(this, flights);
    for (const Cell cell : cells) respinController().AddMedusa(cell);
    co_await PauseUnlessPressed(this, 0.5f);
}

namespace {

// Shows where a meter begins, whenever the respins do.
class MDUMeterStart : public Component {
    OBJECT(MDUMeterStart)

    std::string key;
    int number = 0;

    // Runs whenever the object is enabled, which puts the meter back to its starting number.
    void OnEnable() override { Ref(Get<Meter>())->Show(MachineText(key, {number})); }
};
DESCRIBE(MDUMeterStart, Component, FIELDS(key, number))

}

DESCRIBE(MDUPowerUpController, Component)
DESCRIBE(MDURespinLevelUpController, MDUPowerUpController, FIELDS(meter, popup, figure))
DESCRIBE(MDURespinExpandingController, MDUPowerUpController, FIELDS(meter))
DESCRIBE(MDURespinRandomPositionController, MDUPowerUpController)

}

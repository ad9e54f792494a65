#pragma once

#include "slot/engine/reels/movement/ReelMovement.h"

namespace RedoDoror {

class SymbolMovement;

// Lets the symbols of its reel fall one by one. Those that are left close the gaps below them, and as many new ones as
// are missing follow from above, the lowest first.
//
// What was taken from the reel is missing at its top: its first row is no longer row 0. Where all symbols are new with
// each spin the reel has no top buffer, as the symbol in there would come first.
class CascadeReelMovement : public ReelMovement {
    OBJECT(CascadeReelMovement)

    std::vector<float> stopDelays;       // after each new symbol, in seconds
    std::vector<float> boostStopDelays;  // the same while spins are sped up
    bool enableForceSkip = false;        // a forced stop lands all symbols at once; else it saves the delays
    SceneEvent<int> onStoppedSymbol;     // with its row

    int spinningCount() const { return spinning; }

    float GetVelocity() const override { return 0; }
    void Spin() override;
    void Stop() override;
    void ForceStop() override;
    void Play(int) override {}
    void Play(const std::string&) override {}

    void OnSpinSymbol() override { ++spinning; }
    void OnPrepareStoppedSymbol(int row) override;
    void OnStoppedSymbol(int row) override;

private:
    SymbolMovement& MovementOf(int row) const;
    Routine StopSymbols();
    void Finish();

    int spinning = 0;      // symbols that haven't landed yet
    int lastBeginRow = 0;  // as many are new
    int floor = 0;         // below the lowest row that moves
    bool skip = false;
    SoleRoutine stopping;
};

}

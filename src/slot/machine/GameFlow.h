#pragma once

#include "core/events/ChannelBehaviour.h"
#include "core/host/IMetaSystem.h"
#include "core/pools/ObjectPool.h"
#include "slot/machine/show/WinShow.h"

namespace ZaruDovido::Slot {

// Takes a game of any kind from its entry through one turn after the other: the press, the stake, and at the end the
// credit, which is always the server's. What lies between is the subclass's. Graphs know its scene object as
// "./ContentFSM".
class GameFlow : public ChannelBehaviour {
    OBJECT(GameFlow)

    Dictionary<std::string, std::string> texts;  // of the table Content
    Ref<WinShow> winShow;
    Ref<Label> title;
    std::string music = "Music";

    using Request = std::function<void(IMetaSystem::Done success, IMetaSystem::Done failure)>;

    GameFlow();
    void OnCreate() override;
    void OnFirstFrame() override { Play(); }
    void OnDisable() override;

    // Whether it waits for the player.
    bool IsReady() const { return isReady; }
    // In place of the one that plays, at the end of the frame: what comes back by then goes on.
    void ChangeMusic(const std::string& handlerId);

protected:
    // On entry: before the bar sets the first bet, and after that.
    virtual Routine Prepare() { co_return; }
    virtual Routine Build() = 0;
    // The key of a text that says why no turn can begin; empty when one can.
    virtual std::string_view FindObstacle() const;
    // Opens the turn's spin with BeginSpin, and plays it. False when the server has failed it. An answer that doesn't
    // fit makes it throw. Either way Recover follows, and the turn ends.
    virtual Task<bool> PlayRound() = 0;
    virtual Routine Recover() = 0;
    // Before a big win is celebrated, and after that. The spin is still open.
    virtual void OnTurnEnd() {}
    virtual Routine CloseRound() { co_return; }
    virtual void ReportTurnEnd();

    void BeginSpin();
    // Whether the host has succeeded with what that function asks of it.
    Task<bool> AskHost(Request request);
    // The same for the request that stakes the bet, which a failure gives back.
    Task<bool> Stake(Request request);
    void ReportSpin(int64_t earnCredit) const;
    // Tells the player, and ends auto spin.
    void Refuse(std::string_view why);
    // Until the player presses, or under auto spin for a moment.
    Routine WaitForPress();
    static bool IsAutoSpin();

private:
    Routine Play();
    Routine Open();
    Routine PlayTurn();
    Routine EndTurn();
    void Leave();

    void PlayMusic();
    void StopMusic();
    // It fades out when nobody plays, and begins again with the next turn.
    void RestMusic(float waited);
    void WakeMusic();

    std::vector<Ref<ObjectPool>> pools;
    bool isOpen = false, isReady = false;
    std::optional<std::string> musicLeft;  // that still plays in this frame
    enum class MusicState { Plays, Fades, Rests } musicState = MusicState::Plays;
};

// A text of the open game.
std::string MachineText(std::string_view key, std::initializer_list<Value> arguments = {});

}

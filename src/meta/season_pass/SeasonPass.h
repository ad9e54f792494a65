#pragma once

#include "engine/time/Routine.h"
#include "state/metagames/MetaGames.h"
#include "state/metagames/SeasonPass.h"
#include "wire/codec/AnyMessage.h"
#include "wire/messages/Forward.h"

namespace Korvane {

// What a request has given, and what buying the pass would add.
struct SeasonPassRewards {
    ClientModels::MessageList<ClientModels::RewardResult> free, paid;
    ClientModels::MessageList<ClientModels::RewardInfo> offered;

    // As lists of these names.
    void CopyTo(Blackboard* bb) const;
};

// One of the two season passes for the views that they share: where it stands, and what the server is asked. What an
// answer changes or gives is done when it comes, and the views only show it. Each request is false or none when the
// server refuses it, as it does once the event is over.
class SeasonPass {
public:
    static const SeasonPass& Of(MetaGameType game);
    virtual ~SeasonPass() = default;

    virtual Task<bool> Load() const = 0;
    virtual Task<bool> ReportVideo() const = 0;
    virtual Task<bool> ClaimFreePoints() const = 0;
    virtual Task<std::optional<SeasonPassRewards>> Claim(int level, bool isPaid) const = 0;
    virtual Task<std::optional<SeasonPassRewards>> ClaimAll() const = 0;
    virtual Task<std::optional<SeasonPassRewards>> Restart() const = 0;

    SeasonPassInfo GetInfo() const { return SeasonPassInfo(getBoard()); }
    EventRef GetEvent() const;
    // Whether that info is of the season that runs now. One that has begun since the last lobby is learnt of first.
    bool IsKnown() const;
    Routine Learn() const;

    const MetaGameType game;
    const char* const betListKey;  // of the bets that earn points
    Blackboard* (*const getBoard)();

protected:
    SeasonPass(MetaGameType game, const char* betListKey, Blackboard* (*getBoard)())
        : game(game), betListKey(betListKey), getBoard(getBoard) {}
};

}

/*
 * Ties the names of credit events to scene events that carry an index, an amount or nothing. The
 * constructor hands the channel and the table of names to the base class, so this class has no
 * dispatch code of its own.
 */
#include "core/events/ChannelBehaviour.h"

namespace RedoDoror {

// Calls what content has bound to changes of the bet.
class InGameCreditBehaviour : public ChannelBehaviour {
    OBJECT(InGameCreditBehaviour)

    SceneEvent<int> onUpdateBetIndex, onUpdateExtraBetRatioIndex;
    SceneEvent<int64_t> onUpdateBetCredit, onUpdatedTotalBetCredit, onBuyABonus;
    SceneEvent<> onBetMax, onBetDown, onBetUp;

    // The base class is constructed before the events below it, so no handler may run until this
    // constructor is done.
    InGameCreditBehaviour()
        : ChannelBehaviour("OnCreditEvent", {{"UpdateBetIndex", Raise(onUpdateBetIndex)},
                                             {"UpdateExtraBetRatioIndex", Raise(onUpdateExtraBetRatioIndex)},
                                             {"UpdateBetCredit", Raise(onUpdateBetCredit)},
                                             {"UpdatedTotalBetCredit", Raise(onUpdatedTotalBetCredit)},
                                             {"BuyABonus", Raise(onBuyABonus)},
                                             {"BetMax", Raise(onBetMax)},
                                             {"BetDown", Raise(onBetDown)},
                                             {"BetUp", Raise(onBetUp)}}) {}
};

// Another event takes a field, a pair in the constructor and an entry here.
DESCRIBE(InGameCreditBehaviour, ChannelBehaviour,
         FIELDS(onUpdateBetIndex, onUpdateExtraBetRatioIndex, onUpdateBetCredit, onUpdatedTotalBetCredit, onBuyABonus,
                onBetMax, onBetDown, onBetUp))

}

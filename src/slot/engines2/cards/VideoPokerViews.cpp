/*
 * Connects a game of video poker to what content shows and plays. One component raises scene
 * events for what arrives on two named channels, two fill a text from a row of the pay table, and
 * one plays a win sound for a sum of credits. The text fields share one path: Refresh works out a
 * value and Show puts it into a text of a string table. The first Refresh comes with the first
 * frame, and the pay field repeats it when the bet changes.
 */
#include "blackboard/BlackboardUtils.h"
#include "core/events/ChannelBehaviour.h"
#include "core/text/StringTableUtils.h"
#include "slot/engine/sound/views/WinSoundView.h"
#include "slot/engines2/cards/PokerPayTable.h"
#include "slot/engines2/cards/PokerWin.h"
#include "ui/context/ContextUtils.h"

namespace RedoDoror {

namespace {

// Calls what content has bound to the course of a game of video poker.
class VideoPokerBehaviour : public ChannelBehaviour {
    OBJECT(VideoPokerBehaviour)

    bool enableSystemEvent = true, enableContentEvent = true;
    SceneEvent<> onSystemReset, onEnterGame, onInitGame, onReadyGame, onLeaveGame, onExitGame;
    SceneEvent<> onReady, onDeal, onHolding, onDrawing, onDraw;
    SceneEvent<int> onUpdateHandsCount;

    // The two flags are read only here, so a change after creation has no effect on what is
    // listened to.
    void OnCreate() override {
        if (enableSystemEvent) Listen("OnSystemEvent", {{"SystemReset", Raise(onSystemReset)}});
        if (!enableContentEvent) return;
        // Two messages raise an event of another name: BeginGame raises onEnterGame and EndGame
        // raises onExitGame. UpdateHandsCount is the one whose event takes an int.
        Listen("OnContentEvent", {{"Ready", Raise(onReady)},
                                  {"Deal", Raise(onDeal)},
                                  {"Holding", Raise(onHolding)},
                                  {"Drawing", Raise(onDrawing)},
                                  {"Draw", Raise(onDraw)},
                                  {"UpdateHandsCount", Raise(onUpdateHandsCount)},
                                  {"BeginGame", Raise(onEnterGame)},
                                  {"EndGame", Raise(onExitGame)},
                                  {"LeaveGame", Raise(onLeaveGame)},
                                  {"InitGame", Raise(onInitGame)},
                                  {"ReadyGame", Raise(onReadyGame)}});
    }
};
DESCRIBE(VideoPokerBehaviour, ChannelBehaviour,
         FIELDS(enableSystemEvent, enableContentEvent, onSystemReset, onEnterGame, onInitGame, onReadyGame, onLeaveGame,
                onExitGame, onReady, onDeal, onHolding, onDrawing, onDraw, onUpdateHandsCount))

// The name of a rank, in a text that takes it.
class PokerPaysTitleField : public Component {
    OBJECT(PokerPaysTitleField)

    StringTableType tableType = StringTableType::Content;
    std::string key;
    int paytableIndex = 0;
    Ref<ContextElement> staticField;

    void OnFirstFrame() override { Refresh(); }
    // Virtual, so that the first frame and the operation both reach the version of a subclass.
    virtual void Refresh() { Show(PokerPayTable::Current().ranks.at(paytableIndex).name); }

protected:
    void Show(const Value& value) const {
        ContextUtils::SetText(staticField, StringTableUtils::GetString(tableType, key, {value}));
    }
};
DESCRIBE(PokerPaysTitleField, Component, FIELDS(tableType, key, paytableIndex, staticField), OPERATIONS(Refresh))

// What the rank pays at the bet that is set.
class PokerPaysStaticField : public PokerPaysTitleField {
    OBJECT(PokerPaysStaticField)

    std::string payTablePath;

    void OnCreate() override {
        // Created if it is missing, so that there is a variable to listen to even before a bet has
        // been set.
        betPerHand = BlackboardUtils::GetOrCreateVariable<int64_t>("./betPerHand");
        betPerHand.Get()->Listen(Bind(this, &PokerPaysStaticField::OnChangedBetPerHand));
    }
    void OnDestroy() override {
        // Must name the same object and method as OnCreate, or the listener would stay. The check
        // covers a component that never got its variable.
        if (betPerHand) betPerHand.Get()->Unlisten(Bind(this, &PokerPaysStaticField::OnChangedBetPerHand));
    }
    // Payouts are listed for the base wager and scale with the bet: 250 at a base wager of 5 shows
    // 500 for a bet of 10. It multiplies before it divides, because integer division drops the
    // remainder: 3 * 5 / 2 gives 7, but 3 / 2 * 5 gives 5. A base wager of 0 shows 0, as there is
    // nothing to divide by.
    void Refresh() override {
        const int64_t payout = BlackboardUtils::FindValue<List<int64_t>>(payTablePath).at(paytableIndex);
        const auto baseWager = BlackboardUtils::FindValue<int64_t>("./game/baseWagerPerHand");
        Show(baseWager == 0 ? 0 : payout * *betPerHand / baseWager);
    }

private:
    void OnChangedBetPerHand(Variable&) { Refresh(); }

    VariableOf<int64_t> betPerHand;
};
DESCRIBE(PokerPaysStaticField, PokerPaysTitleField, FIELDS(payTablePath))

class VideoPokerCommonWinSoundView : public CommonWinSoundView {
    OBJECT(VideoPokerCommonWinSoundView)

    void OnWinEvent(const EventData& eventData) override {
        // Leaves before the conversion below, which expects the list of wins that these two events
        // carry.
        if (eventData.name != ON_TOTAL_WIN_EVENT && eventData.name != ON_TOTAL_WIN_LINE_EVENT) return;
        int64_t total = 0;
        for (const PokerWin& win : eventData.value.To<List<PokerWin>>()) total += win.earnCredit;
        // Also called for an empty list, with a total of 0.
        PlayFor(total);
    }
};
DESCRIBE(VideoPokerCommonWinSoundView, CommonWinSoundView)

}

}

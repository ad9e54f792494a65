/*
 * Keeps the marks and catches of a ticket's spots. Pick, Catch and Release store the new state
 * first and then tell it, to the spot's own events and on to the mediator. Save and Load copy the
 * SpotInfo records past that path. KenoHelper fills and numbers the grid when it is created.
 */
#include "slot/engines2/keno/Ticket.h"

#include "ui/context/ContextUtils.h"

namespace RedoDoror::Keno {

void SpotInstance::Pick() {
    // With maxPickCount at 10 and 10 spots marked, an idle spot fails here, while a marked one
    // goes through and can be unmarked.
    if (!CanPick()) return Tell(*this, onPickFail, &KenoMediator::onPickFail);
    // IsMarked gives the old mark here and the new one on the next line, which is why the event
    // fits the change.
    spotInfo.markState = IsMarked() ? MarkState::Idle : MarkState::Mark;
    if (IsMarked()) Tell(*this, onPick, &KenoMediator::onPick);
    else Tell(*this, onUnpick, &KenoMediator::onUnpick);
}

void SpotInstance::SetCatchState(CatchState state) {
    // Without a change nothing is told, so Release can be called on a whole board and only the
    // caught spots give news.
    if (std::exchange(spotInfo.catchState, state) == state) return;
    if (IsCaught()) Tell(*this, onCatch, &KenoMediator::onCatch);
    else Tell(*this, onRelease, &KenoMediator::onRelease);
}

void TicketInstance::BroadCastSpotEvent(std::string eventName) {
    for (const auto& spot : spots) spot->SendEvent(eventName);
}

TicketInstance& TicketInstance::Save() const {
    auto& snapshot = SceneObject::Create("Ticket Board").Add<TicketInstance>();
    // The records go to ticketInfo and spots stays empty, so pickCount and hitCount of a snapshot
    // are 0.
    for (const auto& spot : spots) snapshot.ticketInfo.push_back(spot->spotInfo);
    return snapshot;
}

void TicketInstance::Load(const TicketInstance& snapshot) {
    // The shorter list sets the end: a snapshot of 40 spots loaded into 80 leaves the last 40 as
    // they were.
    for (size_t i = 0; i < std::min(spots.size(), snapshot.ticketInfo.size()); ++i)
        spots[i]->spotInfo = snapshot.ticketInfo[i];
}

DESCRIBE_RECORD(SpotInfo, FIELDS(index, number, multiplier, mask, markState, catchState))
DESCRIBE(SpotInstance, Component,
         FIELDS(spotInfo, mediator, customEvents, onPick, onUnpick, onPickFail, onCatch, onRelease),
         OPERATIONS(Pick, Catch, Release, SendEvent))
DESCRIBE(TicketInstance, Component, FIELDS(column, row, minPickCount, maxPickCount, spots),
         OPERATIONS(BroadCastSpotEvent, SendSpotEvent, SkipWin, Refresh))

namespace {

// Builds a board: content would have to list each spot.
class KenoHelper : public Component {
    OBJECT(KenoHelper)

    Ref<TicketInstance> ticket;
    Ref<SceneObject> spotTemplate;  // with one, the ticket's grid is filled with copies, and numbered
    int startNum = 1, textStartNum = 1;
    std::vector<Ref<ContextElement>> texts;

    void OnCreate() override {
        if (!spotTemplate) return;
        for (int index = 0; index < ticket->row * ticket->column; ++index) {
            SceneObject& spot = Clone(*spotTemplate, ticket->sceneObject);
            spot.name = fmt::format("Spot {}", startNum + index);
            ticket->spots.emplace_back(spot.Get<SpotInstance>())->spotInfo.index = index;
            texts.emplace_back(spot.Find("Anchor/Text")->Get<ContextElement>());
        }
        // Comes after the loop, which names the spots from startNum, because numbering moves
        // startNum on.
        SpotNumberHelper();
        SpotTextHelper();
    }

    void SpotNumberHelper() {
        // After 80 spots from 1, startNum stands at 81, and a second call would number the same
        // spots from there.
        for (const auto& spot : ticket->spots) spot->spotInfo.number = startNum++;
    }
    void SpotTextHelper() {
        for (const auto& text : texts) ContextUtils::SetText(text, std::to_string(textStartNum++));
    }
};
DESCRIBE(KenoHelper, Component, FIELDS(ticket, spotTemplate, startNum, textStartNum, texts),
         OPERATIONS(SpotNumberHelper, SpotTextHelper))

}

}

/*
 * Picks one note at a time to show over the reels. Begin waits for the room's content, then
 * collects the notes that Init accepts; until then the list is empty and events have no effect.
 * Each change of the bet or level goes through OnChangeBet, which lets the notes judge the bet and
 * starts a timed display of the first that asks for it. Opening the icons or beginning a turn
 * clears everything.
 */
#include "app/objects/MetaObjectUtils.h"
#include "lobby/ingame/BarView.h"
#include "lobby/ingame/eligible/EligibleBetItem.h"
#include "state/games/Bets.h"
#include "state/metagames/MetaGames.h"

namespace Korvane {

namespace {

// After each change of the bet, shows for a moment the first of its notes that has something to tell. That lies over
// the lower reels, so it goes before they spin, or before the row of icons opens there.
class EligibleBetTextController : public BarView {
    OBJECT(EligibleBetTextController)

    static constexpr float FIRST_DISPLAY_TIME = 6, DISPLAY_TIME = 1.8f;

protected:
    void SetUp() override {
        OnCreditEvent("UpdatedTotalBetCredit", &EligibleBetTextController::OnChangeBet);
        OnMetaEvent("OnLevelUp", &EligibleBetTextController::OnChangeBet);
        OnMetaEvent("OnOpenMetaEventGroup", &EligibleBetTextController::Clear);
        OnGameEvent("BeginTurn", &EligibleBetTextController::Clear);
        Begin();
    }

private:
    Element GetArea() const { return Find("Eligible Bet Balloon Area"); }

    Routine Begin() {
        const std::vector<Element> notes = GetArea().GetChildren();
        while (!Read<bool>("./initializedContent", false)) co_await NextFrame();
        for (const Element& note : notes) Add(note.GetObject());
        OnChangeBet();
    }

    void Add(const SceneObject* note) {
        if (auto* const item = note ? note->Get<EligibleBetItem>() : nullptr; item && item->Init())
            itemList.push_back(item);
    }

    void OnChangeBet() {
        EligibleBetItem* first = nullptr;
        // UpdateBet has to run for each item even after the first is found, as it also stores the
        // state that its next call compares with. The order of the area's children decides which
        // note wins.
        for (EligibleBetItem* const item : itemList)
            if (item->UpdateBet(BlackboardQueryUtils::GetTotalBet()) && !first) first = item;
        // During auto spin the notes have still been updated, but none is shown.
        if (!first || BlackboardQueryUtils::AutoSpin()) return;
        display = Display(first);
    }

    void Clear() {
        // A stopped display doesn't get to its own Disappear, so all notes are hidden here.
        display.Stop();
        for (EligibleBetItem* const item : itemList) item->Disappear();
    }

    Routine Display(Ref<EligibleBetItem> shown) {
        // An earlier display may have been cut short with its note still up. The one to be shown
        // is left out, so it isn't switched off and on again.
        for (EligibleBetItem* const item : itemList)
            if (item != shown) item->Disappear();
        shown->Appear();
        // The longer time is used up by the first display, even if that is cut short.
        co_await Seconds(std::exchange(isFirst, false) ? FIRST_DISPLAY_TIME : DISPLAY_TIME);
        shown->Disappear();
    }

    std::vector<Ref<EligibleBetItem>> itemList;
    SoleRoutine display;
    bool isFirst = true;
};
DESCRIBE(EligibleBetTextController, BarView)

}

}

/*
 * Adds a super variant to the coin respins, with one more row and one more respin, when the server
 * grants more than three. Introduce announces it and holds the number at three; Begin then
 * presents both extras, opens the row and lets the respin fly to its lamp. Without the variant,
 * Introduce falls back on Respins and Begin just forgets the old magnets.
 */
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/Respins.h"
#include "slot/machine/show/Flights.h"

namespace ZaruDovido::Slot::EDM {  // dynamite

namespace {

// Four scatters and more begin with one more row and one more respin, which the player sees coming.
class EDMRespinAdmin : public Respins {
    OBJECT(EDMRespinAdmin)

    Ref<MachinePopup> superBanner;
    Ref<SceneObject> moreRows, moreSpins;

    void OnTurnEnd() override {
        Respins::OnTurnEnd();
        // Hides both items at whatever point Begin has stopped.
        HideItems();
    }

protected:
    Routine Introduce() override {
        if (!IsSuper()) co_return co_await Respins::Introduce();
        co_await flow().ShowTrigger(trigger);
        co_await flow().popups->Announce(MachineText("SUPER"), MachineText(caption), MachineText("SUPER_DETAIL"),
                                         superBanner);
        SetMost(USUAL_RESPINS);  // until the other one has arrived
    }

    // The shining magnet calls only at its first act.
    Routine PlayAct(Ref<Blackboard> act) override {
        // A cell in magnets has had its sound, so a magnet that collects at every respin is heard
        // once. Begin empties the list.
        const Cell cell{act->GetValue<int>("column"), act->GetValue<int>("row")};
        if (act->GetValue<int>("effect") == COLLECT_EACH && std::ranges::count(magnets, cell) == 0) {
            magnets.push_back(cell);
            GSManager::Play("Collect Every Spin");
        }
        return Respins::PlayAct(act);
    }

    Routine Begin() override {
        magnets.clear();
        if (!IsSuper()) co_return;
        const Patience patience;
        for (const Coin& coin : ReadCoins(InnerList<Ref<Blackboard>>(BonusValue<BlackboardList>("respins").at(0))))
            board->Replace(coin.cell, board->MakeCoin(coin.symbol, 0));
        // The locks start one row too far, so that the extra row can be seen opening: with
        // FirstRow() at 2 they stand at 3, and Open moves them to 2.
        locks->Show(FirstRow() + 1);
        for (const auto& item : {moreRows, moreSpins}) {
            item->SetActive(true);
            GSManager::Play("Add Spin");
            co_await patience.Pause(this, 0.7f);
        }
        moreRows->SetActive(false);
        co_await locks->Open(FirstRow());
        moreSpins->SetActive(false);
        co_await flow().flights->Fly(moreSpins, &lamps->PlaceOf(USUAL_RESPINS), "", effects.at(MORE_SPINS).picture,
                                     patience, "");  // the lamp sounds
        // This lifts the limit that Introduce set, now that the picture has reached the lamp.
        SetMost(USUAL_RESPINS + 1);
        ShowLeft();
        co_await patience.Pause(this, 0.5f);
    }

private:
    static constexpr int USUAL_RESPINS = 3, COLLECT_EACH = 1, MORE_SPINS = 4;

    // A spinCount of 3 is the usual feature, 4 is the super one.
    static bool IsSuper() { return BonusValue<int>("spinCount") > USUAL_RESPINS; }
    void HideItems() const {
        moreRows->SetActive(false);
        moreSpins->SetActive(false);
    }

    std::vector<Cell> magnets;  // that have acted
};
DESCRIBE(EDMRespinAdmin, Respins, FIELDS(superBanner, moreRows, moreSpins))

}

}

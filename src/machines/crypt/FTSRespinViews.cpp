/*
 * Three views of the respins that keep themselves up to date without being called by the feature.
 * The big icons and the wild counter listen to the content events that the respin feature sends,
 * and the icons pick out those meant for their side. The layout works apart from these and places
 * the reels within one row of the board.
 */
#include "machines/crypt/FTSCrypts.h"
#include "slot/engine/reels/layout/ReelLayoutGroup.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot::FTS {  // crypt

namespace {

// Shows whether its side takes part in the respin.
class FTSBigIconBehaviour : public ChannelBehaviour {
    OBJECT(FTSBigIconBehaviour)

    int iconIndex = 0;
    Ref<Animator> animator, characterAnimator;
    std::string appearSound, boostSound;

    FTSBigIconBehaviour()
        : ChannelBehaviour(MachineEvents::SendContentUIEvent.name,
                           {{"OnRespinRetrigger", ForItsSide(&FTSBigIconBehaviour::Unlock)},
                            {"OnRespinBoost", ForItsSide(&FTSBigIconBehaviour::Boost)},
                            {"RespinBonusFinish", ForItsSide(&FTSBigIconBehaviour::Win)},
                            {"RespinBonusOutro", [this](const EventData&) { animator->SetTrigger("Disappear"); }}}) {}

    void OnEnable() override {
        ChannelBehaviour::OnEnable();
        // The side that starts the respins gets no retrigger event, so its icon unlocks as it
        // appears. The other one waits for OnRespinRetrigger.
        if (IsSideOpened(BonusValue<int>("initialType"), iconIndex)) Unlock();
    }

private:
    // Wraps a reaction so that it runs only if the number sent covers this icon. A 1 reaches the
    // icon of side 1 alone, while a 2, for both features, reaches either.
    MessageDispatcher::EventDelegate ForItsSide(void (FTSBigIconBehaviour::*react)() const) {
        return [=, this](const EventData& event) {
            if (IsSideOpened(event.value.To<int>(), iconIndex)) (this->*react)();
        };
    }

    void Unlock() const {
        animator->SetTrigger("Unlock");
        GSManager::Play(appearSound);
    }
    void Boost() const {
        Cheer();
        GSManager::Play(boostSound);
    }
    void Cheer() const { characterAnimator->SetTrigger("Win"); }
    void Win() const {
        animator->SetTrigger("Win");
        Cheer();
    }
};
DESCRIBE(FTSBigIconBehaviour, ChannelBehaviour, FIELDS(iconIndex, animator, characterAnimator, appearSound, boostSound))

// Counts the wilds of the respin on the meter beside it.
class FTSRespinPanel : public ChannelBehaviour {
    OBJECT(FTSRespinPanel)

    FTSRespinPanel()
        : ChannelBehaviour(MachineEvents::SendContentUIEvent.name,
                           {{"AddWildsToPanel", [this](const EventData& event) { Add(event.value.To<int>()); }}}) {}

    void OnEnable() override {
        ChannelBehaviour::OnEnable();
        // Adding the negative total brings the count to 0 and rewrites the meter as well: after 7
        // wilds it adds -7.
        Add(-totalWildCount);
    }

private:
    // Changes the total and shows it in the same expression, so the two can't differ.
    void Add(int count) { Ref(Get<Meter>())->Update(MachineText("CASH_VALUE", {totalWildCount += count})); }

    int totalWildCount = 0;
};
DESCRIBE(FTSRespinPanel, ChannelBehaviour)

// For a row of the board: all reels hang from its upper edge, each nearer than the one before.
class FTSRespinReelLayout : public ReelLayoutGroup {
    OBJECT(FTSRespinReelLayout)

    void SetLayout() override {
        // Has to come first, since the places read below are those that the base layout has set,
        // and x is kept from it.
        ReelLayoutGroup::SetLayout();
        for (const BaseReel* const reel : sceneObject->GetAllBelow<BaseReel>()) {
            Rectangle& rectangle = *reel->rectTransform;
            const Vector3 place = rectangle.GetAnchoredPosition3D();
            // The height of the upper edge above the reel's anchor. In a row 300 high with the
            // anchor at 0.5 this is 150, and a reel 100 high then gets y = 100, half its height
            // below the edge.
            const float top = rectTransform().GetSize().y * (1 - rectangle.GetAnchorMin().y);
            // The index is taken off z, so reel 2 lies two units before where it was and
            // neighbours don't share a depth.
            rectangle.SetAnchoredPosition3D({place.x, top - rectangle.GetSize().y / 2, place.z - reel->reelIndex});
        }
    }
};
DESCRIBE(FTSRespinReelLayout, ReelLayoutGroup)

}

}

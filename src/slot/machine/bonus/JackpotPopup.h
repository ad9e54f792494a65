#pragma once

#include "engine/ui/graphic/Image.h"
#include "slot/engine/features/GamePopup.h"
#include "slot/machine/show/Celebration.h"
#include "slot/machine/show/JackpotBoard.h"

namespace ZaruDovido::Slot {

class PopupAdmin;

enum class JackpotRank { Mini, Minor, Major, Mega, Grand };
ENUM_NAMES(JackpotRank, Mini, Minor, Major, Mega, Grand)

// A jackpot that is won: its plate leaves the board for the middle of a dark screen, and counts it up.
class JackpotPopup : public GamePopup {
    OBJECT(JackpotPopup)

    std::vector<JackpotRank> ranks;  // of the machine's jackpots, from the smallest
    Ref<Celebration> celebration;    // with a grade for each rank
    Ref<Image> plate;
    std::vector<Ref<Picture>> plates;  // by rank

    // What it shows when it opens next. Throws std::out_of_range for a jackpot that the machine lacks.
    void Prepare(int jackpotIndex, int64_t credit, Ref<JackpotBoard> board);
    // On which a jackpot shows, also on its board, and the colour in which it is written wherever it shows.
    Ref<Picture> PlateOf(int jackpotIndex) const { return plates.at(GradeOf(jackpotIndex)); }
    Color ColorOf(int jackpotIndex) const { return celebration->grades.at(GradeOf(jackpotIndex)).color; }

protected:
    Routine OnPlayCoroutine() override;
    void OnPress() override { celebration->Press(); }

private:
    int GradeOf(int jackpotIndex) const { return static_cast<int>(ranks.at(jackpotIndex)); }
    Routine FlyFrom(Ref<SceneObject> place);

    int jackpotIndex = 0;
    int64_t credit = 0;
    Ref<JackpotUpdater> won;  // on the board, where the machine has one
};

// Shows and reports a jackpot that is won, for who books it: its board blinks, then the popup counts it up. Throws
// std::out_of_range for one that the machine lacks. What it brings later is only reported.
Routine PresentJackpot(Ref<Component> owner, Ref<PopupAdmin> popups, Ref<JackpotPopup> popup, int jackpotIndex,
                       int64_t credit, int64_t later = 0);

}

/*
 * Presents a won jackpot, from the mark on its board to the sum that counts up. PresentJackpot
 * prepares the popup, reports the win, marks the board and, after a pause that a press cuts short,
 * has the popup shown. OnPlayCoroutine reads what Prepare has stored, so that has to come first.
 */
#include "slot/machine/bonus/JackpotPopup.h"

#include "engine/ui/canvas/Canvas.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/sound/SoundScene.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/GameFlow.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/show/MachinePopups.h"

namespace ZaruDovido::Slot {

void JackpotPopup::Prepare(int index, int64_t newCredit, Ref<JackpotBoard> board) {
    (void)ranks.at(index);
    jackpotIndex = index;
    credit = newCredit;
    // Without a board, or with one that has too few updaters, this is null, and the plate appears
    // without a flight.
    won = board && index < std::ssize(board->jackpotUpdaters) ? board->jackpotUpdaters[index] : nullptr;
}

Routine JackpotPopup::OnPlayCoroutine() {
    plate->SetPicture(PlateOf(jackpotIndex));
    // Not awaited, so the headline and the count begin while the plate is on its way.
    if (won) FlyFrom(won->sceneObject);
    const std::string name = MachineText(fmt::format("JACKPOT_{}", jackpotIndex));
    co_await celebration->Show(GradeOf(jackpotIndex), MachineText("JACKPOT_WON", {name}), credit);
    Ref(Get<Animator>())->SetBool("Active", false);
    co_await Seconds(0.16f);
}

Routine JackpotPopup::FlyFrom(Ref<SceneObject> place) {
    Rectangle& flying = *plate->sceneObject->Get<Rectangle>();
    const Vector2 end = flying.GetAnchoredPosition();
    const auto start = Canvas::ScreenToLocal(*plate->sceneObject->GetParent(), Canvas::LocalToScreen(*place, {}));
    // From the widths: a place 300 wide and a plate 600 wide give 0.5, so the plate starts as wide
    // as the place and grows to 1.
    const float scale = Ref(place->Get<Rectangle>())->GetSize().x / flying.GetSize().x;
    return Glide(this, 0.55f, [=, this](float part) {
        const float size = std::lerp(scale, 1.0f, part);
        plate->sceneObject->transform.scale = {size, size, 1};
        Ref(plate->Get<Rectangle>())->SetAnchoredPosition(Lerp(start.value_or(end), end, part));
    });
}

Routine PresentJackpot(Ref<Component> owner, Ref<PopupAdmin> popups, Ref<JackpotPopup> popup, int jackpotIndex,
                       int64_t credit, int64_t later) {
    const Ref game = popups->sceneObject->GetAbove<GameFlow>();
    popup->Prepare(jackpotIndex, credit, game->sceneObject->GetBelow<JackpotBoard>());
    // With a credit of 1000 and 500 later, 1500 is reported, but the popup counts 1000, and only
    // that is noted as counted.
    BonusUtils::ReportJackpot(jackpotIndex, credit + later);
    MachineEvents::SendContentUIEvent("WinJP", jackpotIndex);
    MachineEvents::WinJackpotSignboard(jackpotIndex);
    GSManager::Play("Jackpot_Won");
    co_await PauseUnlessPressed(owner, 1.5f);
    const SoundScene scene("Content_Win");
    co_await popups->Show(popup);
    game->winShow->NoteCounted(credit);
    MachineEvents::SendContentUIEvent("ResetJackpot", jackpotIndex);
}

DESCRIBE(JackpotPopup, GamePopup, FIELDS(ranks, celebration, plate, plates))

}

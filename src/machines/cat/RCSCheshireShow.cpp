/*
 * Shows the cat around the reels: PopUp scatters small pictures over them and takes them back
 * before it ends, and Expect puts a frame round a reel. Cheer and AwaitWalker go together, the
 * first setting off an animation and the second waiting for the walker.
 */
#include "machines/cat/RCSCheshireShow.h"

#include "engine/base/Random.h"
#include "engine/ui/graphic/Image.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"

namespace ZaruDovido::Slot::RCS {  // cat

Routine RCSCheshireShow::PopUp(Ref<ReelWindow> window) {
    constexpr int COUNT = 30;
    GSManager::Play("Cheshire Add Feature");
    grin->sceneObject->SetActive(true);
    std::vector<Ref<PooledObject>> shown;
    bool isHurried = co_await PauseUnlessPressed(this, 0.5f);
    const int columns = window->data().column;
    // Adding 1 to 4 on 5 columns, round the end, never gives the same column twice running: 3 plus
    // 4 leads to 2. A press ends the loop before all 30 are shown.
    for (int column = Random::Range(0, columns); !isHurried && shown.size() < COUNT;) {
        shown.push_back(PopUpOne(window->machine().GetReel(column)));
        column = (column + Random::Range(1, columns)) % columns;
        isHurried = co_await PauseUnlessPressed(this, 0.09f);
    }
    for (const auto& popUp : shown) popUp->ReturnToPool();
    grin->SetTrigger("Disappear");
    if (!isHurried) co_await PauseUnlessPressed(this, 1);
    grin->sceneObject->SetActive(false);
    GSManager::Stop("Cheshire Add Feature");
}

Ref<PooledObject> RCSCheshireShow::PopUpOne(const BaseReel& reel) const {
    constexpr int FIRST_GOLD_COLUMN = 2;
    // Columns 0 and 1 get pink ones only; from column 2 on about half are gold.
    const bool isGold = reel.beginColumn >= FIRST_GOLD_COLUMN && Random::Range(0, 2) == 1;
    const Vector3 place =
        reel.CalcSymbolPosition(reel.beginColumn, 0, reel.beginColumn, Random::Range(0, reel.RowCount()));
    const Ref<PooledObject> popUp = popUps->GetObject(true);
    // Moves only along the reel's own y axis, so the picture isn't shifted sideways.
    popUp->sceneObject->SetWorldPosition(reel.sceneObject->WorldPosition() +
                                         reel.sceneObject->WorldMatrix().y * place.y);
    popUp->Get<Image>()->color = isGold ? gold : pink;
    GSManager::Play(isGold ? "Gold Cheshire Add" : "Cheshire Add");
    return popUp;
}

void RCSCheshireShow::Expect(const ReelWindow& window, const BaseReel& reel) const {
    constexpr float GLOW = 30;
    const Vector2 size = reel.rectTransform->GetSize(), zoom = window.sceneObject->transform.scale;
    frame->SetActive(true);
    frame->Get<Rectangle>()->SetSize({size.x * zoom.x + GLOW, size.y * zoom.y + GLOW});
    frame->SetWorldPosition(reel.sceneObject->WorldPosition());
}

Routine RCSCheshireShow::Cheer(int level, bool leadsOn) {
    if (level == 2) sitter->SetTrigger("Win");
    else walker->SetTrigger(Random::Range(0, 2) == 0 ? "Jump" : "Win");
    if (leadsOn) co_await PauseUnlessPressed(this, 1);
}

Routine RCSCheshireShow::AwaitWalker() {
    // Waits a frame before the first look, so that a trigger just set can take effect in the
    // state.
    do co_await NextFrame();
    while (walker->GetState().time <= 0.8);
}

DESCRIBE(RCSCheshireShow, Component, FIELDS(grin, popUps, pink, gold, walker, sitter, frame))

}

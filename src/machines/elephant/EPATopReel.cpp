/*
 * Shows what is kept for the current bet: the number of rows on each reel and the features on the
 * tiles above. KeptOr reads both afresh whenever they are shown, while topReel remembers the tiles
 * last put on, to tell which have changed. Entering the machine or changing the bet refreshes
 * both. Around a turn they part: OnTurnEnd already brings the new tiles, but the heights wait for
 * BeforeSpin, and a spin within a bonus leaves them alone.
 */
#include "machines/elephant/EPATopReel.h"

#include <numeric>

#include "blackboard/ContentBlackboard.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/graphic/Image.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"

namespace ZaruDovido::Slot::EPA {  // elephant

namespace {

// Of a bet that nobody has played yet.
const List<int> DEFAULT_HEIGHTS{4, 4, 4, 4, 4};
const List<int> DEFAULT_TOP_REEL{2, 3, 1};

// An empty list counts as nothing kept, so the fallback also replaces a list that was stored
// empty.
List<int> KeptOr(std::string_view name, const List<int>& otherwise) {
    const auto kept = BetValue<List<int>>(name);
    return kept.empty() ? otherwise : kept;
}

}

Routine EPATopReelController::OnEnter() {
    ShowState();
    co_return;
}

// While the base machine has no reels there is nothing to compare or resize, so the change is
// passed over.
void EPATopReelController::OnBetChanged() {
    if (!flow().baseReels->machine().reels.empty()) ShowState();
}

Routine EPATopReelController::BeforeSpin() {
    if (!ContentBlackboard::Bonus()) ShowHeights();
    co_return;
}

void EPATopReelController::ShowState() {
    ShowHeights();
    ShowTiles();
}

void EPATopReelController::ShowHeights() {
    const List<int> heights = KeptOr("rowCountPerReel", DEFAULT_HEIGHTS);
    const ReelWindow& window = *flow().baseReels;
    if (!std::ranges::equal(heights, window.data().visibleCounts)) {
        flow().winShow->Clear();  // it may speak of cells that go
        flow().baseReels->SetHeights(heights);
    }
    constexpr float FAR_OFF = 0.8f, NEARER_BY_ROW = 0.08f;
    // Rows beyond the default 20. Heights of 4, 5, 6, 4 and 4 make 23, so won is 3 and the herd is
    // scaled to 0.8 + 3 * 0.08 = 1.04.
    const int won =
        std::reduce(heights.begin(), heights.end()) - std::reduce(DEFAULT_HEIGHTS.begin(), DEFAULT_HEIGHTS.end());
    const float size = FAR_OFF + NEARER_BY_ROW * static_cast<float>(won);
    herd->transform.scale = {size, size, 1};
    UpdateSideLineTexts();
}

void EPATopReelController::ShowTiles() {
    std::vector<EPAFeature> features;
    for (const int feature : KeptOr("topReel", DEFAULT_TOP_REEL)) features.push_back(EPAFeature(feature));
    SetTopReel(features);
}

void EPATopReelController::SetTopReel(const std::vector<EPAFeature>& features) {
    // There must be a feature for each tile, or at() throws. topReel still holds the previous list
    // here and is empty at first, so the first pass goes through Show and later ones use Update
    // for a changed tile.
    for (size_t i = 0; i < itemControllers.size(); ++i) {
        Dress(*itemControllers[i], features.at(i));
        const std::string name = MachineText(fmt::format("TILE_{}", static_cast<int>(features.at(i))));
        if (i < topReel.size() && topReel[i] != features[i]) itemControllers[i]->Update(name);
        else itemControllers[i]->Show(name);
    }
    topReel = features;
}

void EPATopReelController::Dress(const Meter& tile, EPAFeature feature) const {
    Ref(tile.Get<Image>())->SetPicture(plates.at(static_cast<int>(feature)));
    Ref(tile.sceneObject->Find("Icon")->Get<Image>())->SetPicture(pictures.at(static_cast<int>(feature)));
}

// Takes indices of tiles. The first one alone decides the sound, so the list must not be empty.
Routine EPATopReelController::ShowFeatureTriggered(std::vector<int> won) {
    const EPAFeature feature = GetTopReelFeature(won.at(0));
    const bool isSuper = feature == EPAFeature::SuperFreeGame || feature == EPAFeature::PowerRush;
    for (int tile = 0; tile < std::ssize(itemControllers); ++tile) {
        const bool isLit = std::ranges::count(won, tile) > 0;
        Ref(itemControllers[tile]->Get<CanvasGroup>())->alpha = isLit ? 1 : 0.35f;
        if (isLit) itemControllers[tile]->Win();
    }
    GSManager::Play(isSuper ? "Super Feature Win" : "Normal Feature Win");
    co_await PauseUnlessPressed(this, 1);
}

void EPATopReelController::Undim() const {
    for (const auto& tile : itemControllers) Ref(tile->Get<CanvasGroup>())->alpha = 1;
}

void EPATopReelController::UpdateSideLineTexts() const {
    for (const auto& text : sideLineTexts) text->SetText(MachineText("WAYS", {flow().baseReels->CountWays()}));
}

DESCRIBE(EPATopReelController, BetFeature, FIELDS(itemControllers, pictures, plates, sideLineTexts, herd))

}

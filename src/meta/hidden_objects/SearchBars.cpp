/*
 * Draws the state of a Search on named child elements. Show is meant for each frame: it compares
 * the combo, the gauges and the seconds with what it drew last, and writes only those that differ.
 * The boosters don't depend on the frames but follow an event about item counts. The sound of the
 * last seconds is tied to the clock through Hurry, which remembers the level that is playing.
 */
#include "meta/hidden_objects/SearchBars.h"

#include "core/text/StringTableUtils.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "slot/engine/sound/GSManager.h"
#include "state/metagames/HiddenObjects.h"

namespace Korvane {

std::string SearchBars::SlotName(int slot) { return fmt::format("Find Object Area/Find Object Base 0{}", slot + 1); }

void SearchBars::SetUp() {
    OnMetaEvent("OnUpdateItemCount", &SearchBars::ShowBoosters);
    // Called once by hand, because the event only tells of later changes.
    ShowBoosters();
}

void SearchBars::ShowName(int slot, const Search::Target* target, Picture* picture) {
    const Element base = Find(SlotName(slot));
    base.Get<Animator>()->SetBool("Active", target);
    if (!target) return;
    base.Find("Text").SetText(target->name);
    base.Find("Original").SetActive(picture);
    // Without a picture the element is hidden above and its old sprite stays untouched.
    if (picture) base.Find("Original").SetSprite(picture);
}

void SearchBars::FadeName(int slot, bool isFaint) const {
    const Ref group = Find(SlotName(slot)).Get<CanvasGroup>();
    if (std::exchange(group->alpha, isFaint ? 0.45f : 1) != group->alpha) group->OnFieldsWritten();
}

void SearchBars::Tick(int slot, bool isFound) const { Find(SlotName(slot)).Find("Check").SetActive(isFound); }

void SearchBars::CoverBoosters(bool isCovered) const {
    for (const BoosterButton& button : BOOSTER_BUTTONS)
        Find(fmt::format("Item Area/{}", button.name)).SetBool(!isCovered);
}

void SearchBars::Show(const Search& search) {
    const int length = search.GetCombo();
    const float comboLeft = search.GetComboLeft(), hint = search.GetHintLoad();
    if (std::exchange(shownCombo, length) != length) {
        const Element text = Find("Bonus Area/Text");
        const int steps = static_cast<int>(search.GetTerms().multipliers.size());  // behind them it counts no more
        const int64_t multiplier = search.GetMultiplier(length);
        // A single find shows no text. With three multipliers, a fifth find in a row is still
        // written as 3, though the text bumps again.
        text.SetText(length < 2 ? "" : StringTableUtils::GetGlobalText(combo, {multiplier, std::min(length, steps)}));
        if (length > 1) text.Get<Animator>()->SetTrigger("Bump");
    }
    if (std::exchange(shownComboLeft, comboLeft) != comboLeft) Find("Bonus Area/Gauge").SetFloat(comboLeft);
    if (std::exchange(shownHint, hint) != hint) Find("Hint Area/Gauge").SetFloat(hint);

    // Rounded up, so that 0:00 comes only when nothing is left: 1 millisecond still gives 1, and
    // 61500 gives 62, shown as 1:02.
    const int64_t seconds = (search.GetTimeLeft() + 999) / 1000;
    if (std::exchange(shownSeconds, seconds) == seconds) return;
    SetActive("Timer Area", search.GetTerms().timeLimit > 0);
    SetText("Timer Area/Timer Text", fmt::format("{}:{:02}", seconds / 60, seconds % 60));
    Find("Timer Area/Timer Text").SetColor(seconds <= 10 ? Color{1, 0.42f, 0.35f} : Color());
    Find("Timer Area/Timer Text").Get<Animator>()->SetBool("IsHurried", seconds <= 30);
    // A search without a limit has 0 seconds left from the start, which would otherwise bring the
    // sound of the last ten.
    if (search.GetTerms().timeLimit > 0) Hurry(seconds <= 10 ? 2 : seconds <= 30 ? 1 : 0);
}

void SearchBars::Hurry(int newHaste) {
    const int before = std::exchange(haste, newHaste);
    // An unchanged level returns here, so the sound isn't started anew with each second. On a
    // change the old one is stopped first, as its level is part of its name.
    if (before == haste) return;
    if (before > 0) GSManager::Stop(fmt::format("Meta_HOG_Hurry_Up{}", before));
    if (haste > 0) GSManager::Play(fmt::format("Meta_HOG_Hurry_Up{}", haste));
}

void SearchBars::ShowBoosters() {
    for (const BoosterButton& button : BOOSTER_BUTTONS)
        SetText(fmt::format("Item Area/{}/Badge/Text", button.name),
                DescribeBoosterCount(button.type, BlackboardQueryUtils::IsBoosterShopEnabled()));
}

DESCRIBE(SearchBars, View, FIELDS(combo))

std::string DescribeBoosterCount(ClientModels::HiddenUniverseBoosterType type, bool isForSale) {
    using StringTableUtils::GetGlobalText;
    const int count = BlackboardQueryUtils::GetBoosterItemCount(type);
    if (count == 0 && isForSale) return GetGlobalText("HIDDEN_OBJECTS_MAIN_SCENE_BOOSTER_COUNT_ZERO");
    return GetGlobalText("HIDDEN_OBJECTS_MAIN_SCENE_BOOSTER_COUNT", {count});
}

}

/*
 * Shows a fighter's points as a number, as gold and as one of three chests, and counts from the
 * old amounts to new ones. Show sets the amounts at once; CountTo keeps the old ones until the
 * number has run, then redraws through ShowAmounts. The chest's level follows from the points and
 * isn't stored, so CountTo notes it beforehand to see a rise.
 */
#include "meta/competitions/ArenaChest.h"

#include "core/text/FormatUtility.h"
#include "core/text/PlayerText.h"
#include "slot/engine/sound/GSManager.h"
#include "state/metagames/Competitions.h"
#include "state/rules/NumberUtils.h"
#include "views/effects/MetaIncreaseNumber.h"
#include "views/icons/ProfilePicture.h"

namespace Korvane {

using BlackboardQueryUtils::ReadValue;

void ArenaChest::Show(Blackboard* fighter, Blackboard* profile) {
    InitProperty();
    points = ReadValue<int64_t>(fighter, "point");
    shields = ReadValue<int64_t>(fighter, "shield");
    Find("Profile").Get<ProfilePicture>()->Show(profile);
    SetText("Text Name", AsLetters(ReadValue<std::string>(profile, "name")));
    ShowAmounts();
}

// Fuller chests look richer.
int ArenaChest::GetLevel() const {
    const Competition& arena = Competition::ARENA;
    return (points >= arena.Get("chestImageChangePoint/middle")) + (points >= arena.Get("chestImageChangePoint/high"));
}

void ArenaChest::ShowAmounts() const {
    SetNumber("Text Point", points);
    for (int level = 0; level < 3; ++level)
        for (const char* const part : {"Back", "Front"})
            SetActive(fmt::format("Chest/{} {}", part, level), level == GetLevel());
    Fill(points);
    // With two shields, the first two icons are on and the third is off.
    for (int shield = 1; shield <= 3; ++shield) SetActive(fmt::format("Shields/Shield {}", shield), shields >= shield);
    SetActive("Shields", showsShields);
    SetActive("Shields/Text", shields > 0);
    SetGlobalText("Shields/Text", "CLUB_ARENA_SHIELDS", shields, Competition::ARENA.Get("maximumShield"));
}

// The gold rises until the chest is one of the richest.
void ArenaChest::Fill(int64_t amount) const {
    const float share = NumberUtils::GetShare(amount, Competition::ARENA.Get("chestImageChangePoint/high"));
    // A share of 0.5 gives 0.15 + 0.425 = 0.575. A single point already shows a little gold, while
    // 0 leaves the chest empty.
    Find("Chest/Gold").SetFloat(amount > 0 ? std::clamp(0.15f + 0.85f * share, 0.0f, 1.0f) : 0);
}

Routine ArenaChest::CountTo(int64_t newPoints, int64_t newShields) {
    constexpr float COUNTING_TIME = 0.7f;
    // Points go before shields: from 100 points and 1 shield to 150 and 2, the text says +50 and
    // the new shield appears without one. If the points stay, it says +1 with the shield's sprite.
    // A loss brings its own minus sign.
    const int64_t change = newPoints != points ? newPoints - points : newShields - shields;
    if (change == 0) co_return;
    const Element appearing = Find("Text Appear");
    appearing.SetText((change > 0 ? "+" : "") + FormatUtility::CommaNumberFormat(change) +
                      (newPoints != points ? "" : " <sprite name=Shield>"));
    appearing.SetActive(true);
    // Taken before points changes, as GetLevel reads that field.
    const int before = GetLevel();
    const Element text = Find("Text Point");
    text.Get<MetaIncreaseNumber>()->Reset(text, {.from = points, .to = newPoints, .seconds = COUNTING_TIME});
    co_await Seconds(COUNTING_TIME);
    Fill(newPoints);
    points = newPoints;
    shields = newShields;
    // Only a rise is celebrated. The chest's picture changes in ShowAmounts, between the burst and
    // the bump, so the order of these steps matters.
    if (GetLevel() > before) {
        GSManager::Play("Meta_ClubArena_Upgrade_Start");
        Play("Burst");
        co_await Seconds(0.4f);
    }
    ShowAmounts();
    if (GetLevel() > before) {
        GSManager::Play("Meta_ClubArena_Upgrade_End");
        Play("Bump");
    }
    co_await Seconds(0.4f);
    appearing.SetActive(false);
}

void ArenaChest::Play(const char* trigger) const { GetAnimator()->SetTrigger(trigger); }

DESCRIBE(ArenaChest, View, FIELDS(showsShields))

}

/*
 * Runs one celebration from its first motion to "Hide". Show dresses the headline by grade, may
 * have Spell write it letter by letter beside the count, and then rests. The count and the rest
 * share takePress, which uses up the press that it sees, so one press can't end both.
 */
#include "slot/machine/show/Celebration.h"

#include "core/text/FormatUtility.h"
#include "engine/object/World.h"
#include "slot/engine/sound/LoopedSound.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/show/WinShow.h"

namespace ZaruDovido::Slot {

Routine Celebration::Show(int grade, std::string text, int64_t sum, int64_t counted) {
    const bool isCounted = counted == sum;
    const CelebrationGrade& look = grades.at(grade);
    // A part that several grades name gets the same answer each time, so the order of the grades
    // doesn't matter.
    for (const CelebrationGrade& each : grades)
        for (const auto& part : each.parts) part->SetActive(std::ranges::count(look.parts, part) > 0);
    headline->color = look.color;
    TextStyle style = headline->GetStyle();
    style.size = style.bestFitMax = look.size;
    style.footColor = look.footColor;
    headline->SetStyle(style);
    headline->SetText(text);
    animator->SetTrigger(look.motion);
    const Routine letters = look.letterSeconds > 0 ? Spell(text, look.letterSeconds) : Routine();
    const LoopedSound sound(isCounted ? "Applause" : look.sound);

    const Clock& clock = World::Current().clock;
    const double deafUntil = clock.time + deafSeconds;
    EventWatch button(MachineEvents::SPIN_BUTTON, MachineEvents::SPIN_BUTTON);
    // A press in the deaf time is used up too, not kept for later: with 0.5 seconds, one at 0.3 is
    // lost and one at 0.6 counts.
    const auto takePress = [&] {
        const bool isPressed = std::exchange(isTapped, false) || button.heard;
        button.heard.reset();
        if (!isPressed || clock.time < deafUntil) return false;
        letters.Stop();
        headline->SetText(text);  // whole, for who is in a hurry
        return true;
    };
    if (isCounted) credit->SetText(FormatUtility::CommaNumberFormat(sum));
    else co_await CountCredit(credit, sum, look.seconds, counted, takePress);
    if (!look.endSound.empty()) GSManager::Play(look.endSound);
    // A sum that was counted before skips the count and stands longer instead: 2 seconds of count
    // and 1.5 of rest give 2.5.
    const float rest = restSeconds + (isCounted ? look.seconds / 2 : 0);
    for (float time = 0; time < rest && !takePress(); time += clock.delta) co_await NextFrame();
    animator->SetTrigger("Hide");
}

Routine Celebration::Spell(std::string text, float letterSeconds) {
    for (size_t shown = 1; shown < text.size(); ++shown) {
        // The letters to come stay in the text, transparent, so the headline keeps its layout
        // while it fills.
        headline->SetText(text.substr(0, shown) + "<alpha=#00>" + text.substr(shown));
        co_await Seconds(letterSeconds);
    }
    headline->SetText(text);
}

DESCRIBE_RECORD(CelebrationGrade,
                FIELDS(sound, endSound, seconds, color, footColor, size, letterSeconds, motion, parts))
DESCRIBE(Celebration, Component, FIELDS(headline, credit, animator, grades, deafSeconds, restSeconds),
         OPERATIONS(Press))

}

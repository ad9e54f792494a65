/*
 * Builds a wheel from copies of one template segment, turns it and lights the segment on which it
 * stops. SetPrizes has to come first, as the angles, the letters and the light all go by the
 * segments that it makes. While the wheel waits, each update adds to `angle`, and SpinTo starts
 * from where that has got to; both spins therefore stop the waiting before they turn the disc. A
 * spin ends with Light, and the next spin, new prizes or disabling the wheel take that back
 * through Dim.
 */
#include "slot/machine/show/PrizeWheel.h"

#include "engine/base/Random.h"
#include "engine/object/World.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "slot/engine/sound/SoundScene.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "ui/wheels/BigWheelSegments.h"
#include "ui/wheels/PBBigWheel.h"

namespace ZaruDovido::Slot {

namespace {

constexpr float SHADE = 0.45f;
constexpr int HASTE = 4;  // times as fast

void TurnTo(SceneObject& object, float degrees) { object.transform.rotation = Quaternion::Angles({0, 0, degrees}); }

// A word a line, unless it has tags of its own.
std::string Broken(std::string text) {
    if (text.find('<') == std::string::npos) std::ranges::replace(text, ' ', '\n');
    return text;
}

// Which of its lines that is, from the top.
int FindLongestLine(const std::string& text) {
    int longest = 0, line = 0;
    size_t most = 0;
    for (size_t start = 0, end = 0; end != std::string::npos; start = end + 1, ++line) {
        end = text.find('\n', start);
        // The last line has no break after it, so the end of the text stands in for `npos`. Of
        // lines equally long the upper one counts.
        if (const size_t length = std::min(end, text.size()) - start; length > most) most = length, longest = line;
    }
    return longest;
}

// No text reaches into the segments beside its own. It hangs from the rim, where they are widest.
void Narrow(Label& label, float segmentAngle) {
    // `foot` is the height of the lower edge of the longest line, where the segment is narrower
    // than at any line above. A wedge is 2 * foot * tan(half its angle) wide there, and 1.9 leaves
    // a margin: with 8 segments and a foot at 100 that is 1.9 * 100 * 0.414, or about 79. The
    // limit of 120 degrees keeps the tangent usable for one or two segments, whose halves would be
    // 180 and 90 degrees.
    Rectangle& text = *Ref(label.Get<Rectangle>());
    const auto lines = static_cast<float>(1 + FindLongestLine(label.GetText()));
    const float foot = text.GetAnchoredPosition().y + text.GetSize().y / 2 -
                       std::min(text.GetSize().y * 0.83f, lines * label.GetStyle().size),
                room = 1.9f * foot * std::tan(std::min(segmentAngle, 120.0f) / 2 * DEGREES);
    if (text.GetSize().x > room) text.SetLength(Axis::Horizontal, room);
}

// While a wheel turns, however that ends, its pointer ticks and the music steps back.
class Turning {
public:
    explicit Turning(SceneObject& disc) : pointer(disc.Get<BigWheelSegments>()) { pointer->OnSpinBigWheel(); }
    ~Turning() {
        if (pointer) pointer->OnStoppedBigWheel();
    }
    // A copy would report the stop a second time.
    Turning(const Turning&) = delete;

private:
    const Ref<BigWheelSegments> pointer;
    const SoundScene scene{"Content_Expectation"};
};

struct Ending {
    float seconds;            // in those of one that glides
    float turningPart, miss;  // how long it turns, and where that leads, in segments beside the right one
};
// In the order of WheelEnding, which SpinTo casts to an index here. A miss of more than half a
// segment puts the pointer on the neighbour first: before the right one if negative, after it if
// positive.
constexpr Ending ENDINGS[] = {{1, 1, 0}, {1.6f, 0.66f, -0.72f}, {1.4f, 0.72f, 0.62f}};

// From 0 to 1: fast at first, and then slower and slower; or gently at both ends.
float Brake(float part) { return 1 - (1 - part) * (1 - part) * (1 - part); }
// Its speed is 0 at both ends, as that of Brake is at its end, so the second part of a spin
// follows the first without a jerk.
float Slide(float part) { return part * part * (3 - 2 * part); }

}

void PrizeWheel::SetPrizes(const std::vector<std::string>& texts) {
    // Before the old segments go, as the light is a child of one of them.
    Dim();
    for (const auto& old : segments) Destroy(old.Get());
    // The full size is needed before the loop, as AngleOf divides by it.
    segments.assign(texts.size(), nullptr);
    Ref(disc().Get<BigWheelSegments>())->segmentCount = static_cast<int>(texts.size());
    TurnTo(disc(), angle = 0);
    for (int i = 0; i < std::ssize(texts); ++i) {
        SceneObject& made = *(segments[i] = &Clone(*segment->sceneObject, &disc()));
        Image& slice = *made.Get<Image>();
        // With 8 segments a slice fills an eighth and spans 45 degrees. Segment 0 is turned by
        // 22.5 and segment 1 by -22.5, so that segment 0 has its middle under the pointer when the
        // disc is at 0.
        slice.fillAmount = AngleOf(1) / 360;
        slice.color = colors.at(i % colors.size());
        // A slice fills from the top on, and its text belongs in its middle.
        TurnTo(made, AngleOf(1) / 2 - AngleOf(i));
        Label& label = *Ref(made.GetBelow<Label>(true));
        TurnTo(*label.sceneObject->GetParent(), -AngleOf(1) / 2);
        label.SetText(Broken(texts[i]));
        Narrow(label, AngleOf(1));
        made.SetActive(true);
    }
    EvenLetters();
    Wait(waitingSpeed != 0);
}

// Takes the text as it is, without breaking it into lines, and keeps the width that SetPrizes gave
// the label. The letters of the other segments may change with it.
void PrizeWheel::SetPrize(int index, const std::string& text) {
    SegmentAt(index).GetBelow<Label>()->SetText(text);
    EvenLetters();
}

// The greatest prize has the longest number or name, and no smaller letters than the others.
void PrizeWheel::EvenLetters() {
    // Two passes, as the smallest size is known only when all have been measured.
    const float most = Ref(segment->sceneObject->GetBelow<Label>(true))->GetStyle().size;
    float size = most;
    std::vector<Label*> prizes;
    for (const auto& each : segments) {
        Label& label = *Ref(each->GetBelow<Label>(true));
        const std::string& text = label.GetText();
        // Left out are texts that begin with a tag or another sign, empty ones, and those whose
        // longest line isn't the first.
        if (!std::isalnum(static_cast<unsigned char>(text[0])) || FindLongestLine(text) > 0) continue;
        // Back to the full size before measuring, or letters that were once made small could never
        // grow again.
        label.SetFontSize(most);
        size = std::min(size, label.GetLines().GetFontSize());
        prizes.push_back(&label);
    }
    for (Label* const label : prizes) label->SetFontSize(size);
}

void PrizeWheel::Wait(bool waits) {
    // Remembered for OnEnable, which asks for the updates again.
    isWaiting = waits;
    SetCalled(Moment::Update, waits);
}

void PrizeWheel::OnUpdate() { TurnTo(disc(), angle += waitingSpeed * World::Current().clock.delta); }

Routine PrizeWheel::SpinTo(int index) {
    // Looked up before anything changes, so that a wrong index leaves the wheel waiting as it was.
    SceneObject& disc = *segments.at(index)->GetParent();
    Wait(false);
    Dim();
    const Turning turning(disc);
    EventWatch press(MachineEvents::SPIN_BUTTON, MachineEvents::SPIN_BUTTON);
    const Ending ending = ENDINGS[static_cast<int>(endings.at(Random::Range(0, static_cast<int>(endings.size()))))];
    // Whole turns made while waiting are dropped, so 725 degrees start as 5. With 8 segments, 4
    // turns and index 2, `to` is 1440 + 90 = 1530; Creep first heads for 1530 - 0.72 * 45 =
    // 1497.6.
    const float from = std::fmod(angle, 360.0f), to = 360.0f * turns + AngleOf(index),
                miss = to + ending.miss * AngleOf(1);
    for (float part = 0; part < 1;) {
        co_await NextFrame();
        part += World::Current().clock.delta / (seconds * ending.seconds) * (press.heard ? HASTE : 1);
        angle = part < ending.turningPart
                    ? std::lerp(from, miss, Brake(part / ending.turningPart))
                    : std::lerp(miss, to, Slide((part - ending.turningPart) / (1 - ending.turningPart)));
        // The last step mostly goes past 1, and for Glide the second branch would then divide by
        // 0. The exact angle replaces whatever came of it.
        if (part >= 1) angle = to;
        TurnTo(disc, angle);
    }
    Light(index);
}

Routine PrizeWheel::PushTo(int target) {
    const Ref<PBBigWheel> wheel = disc().Get<PBBigWheel>();
    // By the count of the PBBigWheel, which need not be that of `segments`.
    if (target < 0 || target >= wheel->segmentCount) throw std::out_of_range("the wheel has no such segment");
    Wait(false);
    Dim();
    const Turning turning(disc());
    EventWatch press(MachineEvents::SPIN_BUTTON, MachineEvents::SPIN_BUTTON);
    wheel->target = target;
    wheel->Spin();
    while (!wheel->IsAsleep()) {
        co_await NextFrame();
        // After a press up to three more steps a frame, each only if the wheel hasn't come to rest
        // in the one before.
        for (int i = 1; press.heard && i < HASTE && !wheel->IsAsleep(); ++i) wheel->OnFixedStep();
    }
    // The target counts in the other wheel's segments, so the one to light is found by where the
    // disc has stopped.
    Light(FindUpright());
}

void PrizeWheel::Light(int index) {
    // First, so that a winner dimmed by an earlier call is bright again.
    Dim();
    SceneObject& won = SegmentAt(index);
    for (const auto& other : segments)
        if (other != &won) Ref(other->Get<CanvasGroup>())->alpha = SHADE;
    lit = &Clone(*light->sceneObject, &won);
    lit->SetIndex(0);
    // The light covers as much of the circle as the slice.
    Ref(lit->Get<Image>())->fillAmount = Ref(won.Get<Image>())->fillAmount;
    lit->SetActive(true);
}

void PrizeWheel::Dim() {
    // Only Light shades the segments, and it sets `lit` too, so without that there is nothing to
    // restore.
    if (!lit) return;
    Destroy(*std::exchange(lit, nullptr));
    for (const auto& each : segments) Ref(each->Get<CanvasGroup>())->alpha = 1;
}

// The one whose text stands highest.
int PrizeWheel::FindUpright() const {
    const auto height = [](const Ref<SceneObject>& each) {
        return Ref(each->GetBelow<Label>())->sceneObject->WorldPosition().y;
    };
    return static_cast<int>(std::ranges::max_element(segments, {}, height) - segments.begin());
}

DESCRIBE(PrizeWheel, Component, FIELDS(segment, light, colors, endings, seconds, turns, waitingSpeed),
         OPERATIONS(SpinTo))

}

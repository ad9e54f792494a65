#include "core/Namespaces.h"
#include "engine/object/World.h"
#include "engine/ui/graphic/Label.h"

namespace RedoDoror {

namespace {

// Slides a text that is wider than its frame to and fro, so that all of it can be read.
class TextSlider : public Component {
    OBJECT(TextSlider)

    Ref<Rectangle> parentRect;  // the frame
    Ref<Label> text;
    float interval = 0.5f;  // units for a frame
    float waitDelay = 1;    // seconds at each end

    void OnEnable() override {
        if (!text) return SetCalled(Moment::Update, false);
        text->onLayoutChanged.Add(Bind(this, &TextSlider::OnLayoutChanged));
        OnLayoutChanged();
    }
    void OnDisable() override {
        if (text) text->onLayoutChanged.Remove(Bind(this, &TextSlider::OnLayoutChanged));
    }

    void OnUpdate() override {
        if (!text) return SetCalled(Moment::Update, false);
        if (waitDelta > 0) {
            waitDelta -= World::Current().clock.delta;
            return;
        }
        Rectangle& textRect = text->GetRectangle();
        const Vector2 place = textRect.GetAnchoredPosition();
        const int back = place.x > 0 ? -1 : 1;
        if (std::abs(place.x) > range && std::exchange(direction, back) != back) waitDelta = waitDelay;
        textRect.SetAnchoredPosition({place.x + interval * static_cast<float>(direction), place.y});
    }

private:
    void OnLayoutChanged() {
        constexpr float LEAST = 5;
        const float overflow = text->GetLengths(Axis::Horizontal).preferred - parentRect->GetSize().x;
        const float before = std::exchange(range, overflow / 2 < LEAST ? 0 : overflow / 2);
        SetCalled(Moment::Update, range > 0);
        // The text that fits now may come after one that had slid away.
        Rectangle& textRect = text->GetRectangle();
        if (before > 0 && range == 0) textRect.SetAnchoredPosition({0, textRect.GetAnchoredPosition().y});
    }

    float range = 0;  // how far it goes to both sides; 0 when it fits
    int direction = 1;
    float waitDelta = 0;
};
DESCRIBE(TextSlider, Component, FIELDS(parentRect, text, interval, waitDelay))

}

}

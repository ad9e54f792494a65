#include "engine/base/Log.h"
#include "ui/scroll/DynamicScrollRect.h"

namespace RedoDoror {

namespace {

// Keeps a scrollbar and a list in step. Content binds the operations to what both tell.
class DynamicScrollbar : public Component {
    OBJECT(DynamicScrollbar)

    Ref<Scrollbar> scrollbar;
    Ref<DynamicScrollRect> scrollRect;

    void OnEnable() override { SetLeads(false); }
    // The list moves only so far at once, and may not get all the way.
    void OnUpdate() override {
        constexpr float NEAR = 1e-3f;
        const float wanted = scrollbar->GetValue(), now = scrollRect->GetNormalizedDisplacement();
        if (std::exchange(scrollRectValue, now) == now || std::abs(wanted - now) < NEAR) return SetLeads(false);
        scrollRect->SetNormalizedDisplacement(wanted);
        Log::Info("Normal: {}", scrollRect->GetNormalizedDisplacement());
    }

    void OnValueChanged(float) {
        if (!follows) SetLeads(true);
    }
    void OnDisplacementChanged(float value) {
        if (leads) return;
        follows = true;
        scrollbar->SetValue(value);
        follows = false;
    }

    void PrevPage() { Turn(-1); }
    void NextPage() { Turn(1); }

private:
    void SetLeads(bool value) {
        leads = value;
        scrollRectValue = -1;
        SetCalled(Moment::Update, leads);
    }
    void Turn(float pages) {
        if (scrollbar->steps != 0)
            scrollbar->SetValue(scrollbar->GetValue() + pages / static_cast<float>(scrollbar->steps));
    }

    bool leads = false;         // the player has moved the bar, and the list is on its way
    bool follows = false;       // the bar is being moved by the list
    float scrollRectValue = 0;  // where the list was in the last frame
};
DESCRIBE(DynamicScrollbar, Component, FIELDS(scrollbar, scrollRect),
         OPERATIONS(OnValueChanged, OnDisplacementChanged, PrevPage, NextPage))

}

}

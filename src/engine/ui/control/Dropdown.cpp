/*
 * Shows the chosen text, and opens a copy of the list over the canvas to choose another. Open
 * makes two objects that last until Close: an invisible cover whose button closes the list, and
 * one order above it the copy, with a toggle for each text. A press on a toggle closes the list
 * and then sets the value. SetValue and SetQuietly both go through Choose, which keeps the value
 * in range and shows it.
 */
#include "engine/ui/control/Dropdown.h"

#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/control/Button.h"
#include "engine/ui/control/ScrollView.h"
#include "engine/ui/control/Toggle.h"
#include "engine/ui/graphic/Label.h"

namespace Engine {

namespace {

constexpr int LIST_ORDER = 30000;  // over popups

void PutOnTop(SceneObject& object, const Canvas& below, int order) {
    object.Add<Canvas>([&](Canvas& canvas) {
        canvas.ownOrder = true;
        canvas.sortingLayer = below.sortingLayer;
        canvas.sortingOrder = order;
    });
}

}

void Dropdown::SetOptions(std::vector<std::string> wanted) {
    options = std::move(wanted);
    // Brings the value into the new range without telling: 4 becomes 2 when three texts are left.
    // Choose returns early when the number stays, though its text may now be another, so Show has
    // to follow.
    Choose(value, false);
    Show();
}

void Dropdown::Choose(int wanted, bool tell) {
    // Without options the upper bound is 0, not -1, so the value becomes 0 and Show writes an
    // empty text.
    wanted = std::clamp(wanted, 0, std::max(static_cast<int>(options.size()) - 1, 0));
    if (wanted == value) return;
    value = wanted;
    Show();
    if (tell) onChanged(value);
}

void Dropdown::Show() {
    if (label) label->SetText(static_cast<size_t>(value) < options.size() ? options[value] : "");
}

void Dropdown::OnEnable() {
    Control::OnEnable();
    Show();
}

void Dropdown::OnDisable() {
    Close();
    Control::OnDisable();
}

bool Dropdown::OnBack() {
    // Asked before closing, so that the back key counts as used only when there was a list to
    // close.
    const bool wasOpen = IsOpen();
    Close();
    return wasOpen;
}

void Dropdown::Open() {
    const Canvas* canvas = Canvas::Of(*sceneObject);
    if (!IsInteractable() || IsOpen() || !list || !canvas) return;
    cover = &SceneObject::Create("Cover", canvas->GetTop().sceneObject);
    cover->Add<Rectangle>().SetAnchors({0, 0}, {1, 1});
    cover->Get<Rectangle>()->SetSizeDelta({});
    cover->Add<Image>([](Image& image) { image.color.a = 0; });
    cover->Add<Button>().onClick.listeners.Add(Bind(this, &Dropdown::Close));
    PutOnTop(*cover, *canvas, LIST_ORDER);

    opened = &Clone(*list, list->GetParent());
    PutOnTop(*opened, *canvas, LIST_ORDER + 1);
    AddItems();
    opened->SetActive(true);
    // The sizes that FitToItems reads exist only after the layout has run over the new items.
    // KeepOnScreen comes last, as fitting moves the lower edge that it tests.
    Layout::Run();
    FitToItems();
    KeepOnScreen();
}

void Dropdown::AddItems() {
    Toggle* first = opened->GetBelow<Toggle>(true);
    if (!first) return;
    for (size_t i = 0; i < options.size(); ++i) {
        // The first toggle serves both as the item for option 0 and as the model for the others.
        Toggle& item = i == 0 ? *first : *Clone(*first->sceneObject, first->sceneObject->GetParent()).Get<Toggle>();
        item.sceneObject->name = options[i];
        if (Label* text = item.sceneObject->GetBelow<Label>(true)) text->SetText(options[i]);
        item.SetQuietly(static_cast<int>(i) == value);
        item.onChanged.listeners.Add([self = Ref(this), chosen = static_cast<int>(i)](bool) {
            if (!self) return;
            // Closed first, so that listeners of onChanged find the dropdown closed. Choosing the
            // current option again only closes it, as Choose tells nothing for an equal value.
            self->Close();
            self->SetValue(chosen);
        });
    }
    // The model remains in the copy even without options, and would show as an item that stands
    // for nothing.
    first->sceneObject->SetActive(!options.empty());
}

// A list that needs no scrolling ends below its last item.
void Dropdown::FitToItems() {
    const ScrollView* const scroll = opened->GetBelow<ScrollView>();
    if (!scroll || !scroll->content) return;
    const float spare = scroll->Get<Rectangle>()->GetSize().y - scroll->content->GetSize().y;
    Rectangle& rectangle = *opened->Get<Rectangle>();
    // A view 200 high with 120 of content has 80 to spare, so the lower edge rises by 80 and the
    // upper one stays.
    if (spare > 0) rectangle.SetOffsets(rectangle.GetOffsetMin() + Vector2{0, spare}, rectangle.GetOffsetMax());
}

// Turns the list to the other side of the dropdown where it would leave the screen, and shows the chosen one in it.
void Dropdown::KeepOnScreen() {
    Rectangle& rectangle = *opened->GetOrAdd<Rectangle>();
    const Rect rect = rectangle.GetRect();
    if (Canvas::LocalToScreen(*opened, {rect.x, rect.y}).y < 0) {
        // Mirrors a height within 0 to 1. Anchors at 0 with pivot 1 and position -5 hang below the
        // dropdown; they become 1, 0 and 5, which stands above it. Lower and upper anchor change
        // places too, so that the lower one stays the smaller: 0.2 and 0.4 become 0.6 and 0.8.
        const auto turned = [](Vector2 v) { return Vector2{v.x, 1 - v.y}; };
        const Vector2 place = rectangle.GetAnchoredPosition(), min = rectangle.GetAnchorMin();
        rectangle.SetAnchors(turned({min.x, rectangle.GetAnchorMax().y}), turned({rectangle.GetAnchorMax().x, min.y}));
        rectangle.SetPivot(turned(rectangle.GetPivot()));
        rectangle.SetAnchoredPosition({place.x, -place.y});
    }
    if (ScrollView* scroll = opened->GetBelow<ScrollView>(); scroll && options.size() > 1)
        scroll->SetPosition(Axis::Vertical, 1 - static_cast<float>(value) / static_cast<float>(options.size() - 1));
}

void Dropdown::Close() {
    Destroy(opened);
    Destroy(cover);
}

DESCRIBE(Dropdown, Control, FIELDS(label, list, onChanged, options, value),
         OPERATIONS(SetValue, SetQuietly, Open, Close))

}

/*
 * Turns keys, typed text, drafts of an input method and presses into edits of one text, and shows
 * it in a label. Editing begins in OnSelect and ends in EndEditing, whether by deselection or by
 * disabling. The edit object works on the field's own text, so OnKey finds changes by comparing it
 * with a copy. Places in the text are bytes; as the label may show dots instead, ToShown and
 * FromShown translate between the two. Whatever changes text, draft or caret must call Show
 * afterwards.
 */
#include "engine/ui/control/InputField.h"

#include "engine/draw/Quads.h"
#include "engine/object/World.h"
#include "engine/text/Utf8.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/pointer/InputRouter.h"

namespace Engine {

namespace {

constexpr std::string_view DOT = "\u2022";  // in place of each letter of a password

}

void InputField::OnEnable() {
    Control::OnEnable();
    if (label) {
        TextStyle style = label->GetStyle();
        style.richText = false;
        style.wrapping = multiLine;
        label->SetStyle(style);
    }
    Show();
}

void InputField::OnDisable() {
    EndEditing();
    Control::OnDisable();
}

// While a popup covers it, it keeps its caret, but the keys are for others.
void InputField::OnGroupsChanged() {
    Control::OnGroupsChanged();
    if (isEditing) IsInteractable() ? AskForText() : Input::StopText();
}

void InputField::OnFieldsWritten() {
    Control::OnFieldsWritten();
    edit.SetText(text);
    Show();
}

void InputField::SetText(const std::string& value) {
    // Stops a listener of onChanged that sets the same text again from calling itself without end.
    if (value == text) return;
    edit.SetText(value);
    Show();
    onChanged(text);
}

void InputField::SetContentType(ContentType type) {
    contentType = type;
    Show();
}

void InputField::Select() { InputRouter::Select(sceneObject); }
void InputField::Deselect() {
    // Only while editing, or it would take the selection away from another control.
    if (isEditing) InputRouter::Select(nullptr);
}

void InputField::OnSelect() {
    Control::OnSelect();
    if (!IsInteractable() || isEditing) return;
    isEditing = true;
    wasCancelled = false;
    // OnBack puts this text back.
    textBefore = text;
    edit.MoveTo(text.size(), false);
    if (label) {
        caret = &SceneObject::Create("Caret", label->sceneObject);
        caret->Add<Rectangle>().SetAnchors({0, 0}, {1, 1});
        caret->Get<Rectangle>()->SetSizeDelta({});
        caret->Add<InputCaret>([&](InputCaret& added) {
            added.field = this;
            // The caret's rectangle covers the whole label and must not catch the presses meant
            // for the field.
            added.pointerTarget = false;
        });
    }
    AskForText();
    Show();
    onSelected();
}

void InputField::AskForText() const {
    const Rect rect = GetRectangle().GetRect();
    const Vector2 from = Canvas::LocalToScreen(*sceneObject, {rect.x, rect.y}),
                  to = Canvas::LocalToScreen(*sceneObject, {rect.Right(), rect.Top()});
    // The field's place on the screen, from two opposite corners, goes along with the request for
    // text.
    Input::StartText({from.x, from.y, to.x - from.x, to.y - from.y});
}

void InputField::OnDeselect() {
    Control::OnDeselect();
    EndEditing();
}

void InputField::EndEditing() {
    if (!isEditing) return;
    // Cleared before all else, so that a second call, as when disabling also deselects, returns
    // above and the listeners hear of the end once. Show also needs it false to move the line
    // back.
    isEditing = false;
    draft.clear();
    Destroy(caret);
    Input::StopText();
    Show();
    onEndEdit(text);
    onDeselected();
}

void InputField::OnPress(PointerEvent& event) {
    constexpr double DOUBLE = 0.4;  // seconds between the presses of a double click
    Control::OnPress(event);
    MoveCaret(event, false);
    const double now = World::Current().clock.realTime;
    // Stores this press and measures from the one before: presses at 5.0 and 5.3 make a double
    // click. The initial -1 keeps a first press at time 0 from counting as a second.
    if (now - std::exchange(pressTime, now) > DOUBLE) return;
    if (IsHidden(contentType)) MarkAll();
    else edit.MarkWord();
    Show();
}

bool InputField::OnBack() {
    if (!isEditing) return false;
    wasCancelled = true;
    // The flag and the old text are set before Deselect, so that listeners of onEndEdit get the
    // restored text and can ask WasCancelled.
    SetText(textBefore);
    Deselect();
    return true;
}

void InputField::OnKey(const InputEvent& event) {
    if (!isEditing) return;
    // Compared after the event, so a paste of many letters tells listeners once, and a mere move
    // of the caret not at all.
    const std::string before = text;
    if (event.kind == InputEvent::Kind::KeyDown) {
        PressKey(event);
    } else {
        const bool isTyped = event.kind == InputEvent::Kind::Text;
        // Typed text ends the draft, and a hidden field never shows one, as it would reveal
        // letters.
        draft = isTyped || IsHidden(contentType) ? "" : event.text;
        if (isTyped) Type(event.text);
    }
    Show();
    if (text != before) onChanged(text);
}

void InputField::Type(std::string_view letters) {
    // In a single line a line break is a blank, or nothing at its end: who copies a line often has that too.
    if (!multiLine) letters = letters.substr(0, letters.find_last_not_of("\r\n") + 1);
    // Counts letters, not bytes, and leaves out the marked ones, as typing replaces them: with a
    // limit of 5 and two of five letters marked, two more fit.
    size_t count = CountLetters(text) - CountLetters(edit.GetMarked());
    for (size_t at = 0; at < letters.size();) {
        char32_t letter = ReadUtf8(letters, at);
        if (letter == '\t' || (letter == '\n' && !multiLine)) letter = ' ';
        // Drops control letters but the line break. A carriage return goes here, so a Windows line
        // break within a pasted single line becomes one blank, not two.
        if (letter < ' ' && letter != '\n') continue;
        if (characterLimit > 0 && count >= static_cast<size_t>(characterLimit)) break;
        // Read anew for each letter, as every insertion moves it on.
        const size_t place = edit.GetFrom();
        // The content type decides first, then each validator gets what the one before it
        // returned. A 0 from any of them skips the letter, and it doesn't count towards the limit.
        letter = AcceptLetter(contentType, text, place, letter);
        for (const Validator& validator : validators)
            if (letter && validator) letter = validator(text, place, letter);
        if (!letter) continue;
        edit.Insert(letter);
        ++count;
    }
}

void InputField::PressKey(const InputEvent& event) {
    // What leaves the field does so once.
    if (event.repeated && (event.key == Key::Tab || (event.key == Key::Enter && !multiLine))) return;
    switch (event.key) {
    case Key::Backspace: return edit.Erase(-1);
    case Key::Delete: return edit.Erase(1);
    case Key::Left:
    case Key::Right: {
        const int direction = event.key == Key::Left ? -1 : 1;
        return event.control ? edit.MoveWord(direction, event.shift) : edit.Move(direction, event.shift);
    }
    // Up is positive, as y grows upwards here.
    case Key::Up: return MoveLine(1, event.shift);
    case Key::Down: return MoveLine(-1, event.shift);
    case Key::Home: return edit.MoveTo(0, event.shift);
    case Key::End: return edit.MoveTo(text.size(), event.shift);
    case Key::Enter:
        // Goes through Type, so that the limit and the validators hold for line breaks too.
        if (multiLine) return Type("\n");
        onSubmit(text);
        return Deselect();
    case Key::Tab: return SelectNeighbour(event.shift ? -1 : 1);
    default: break;
    }
    // Plain letters do nothing here: they arrive as text events and go to Type.
    if (!event.control) return;
    if (event.text == "a") {
        MarkAll();
    } else if (event.text == "v") {
        Type(Input::GetClipboard());
    } else if ((event.text == "c" || event.text == "x") && !IsHidden(contentType) && !edit.GetMarked().empty()) {
        Input::SetClipboard(std::string(edit.GetMarked()));
        if (event.text == "x") edit.EraseMarked();
    }
}

void InputField::MarkAll() {
    // The first move sets where the mark begins, the second extends it to the end, where the caret
    // stays.
    edit.MoveTo(0, false);
    edit.MoveTo(text.size(), true);
}

void InputField::SelectNeighbour(int direction) {
    std::vector<InputField*> fields = Canvas::Of(*sceneObject)->sceneObject->GetAllBelow<InputField>();
    std::erase_if(fields, [](const InputField* field) { return !field->IsInteractable(); });
    const auto count = std::ssize(fields), self = std::ranges::find(fields, this) - fields.begin();
    // Adding count keeps the remainder from going negative: of three fields, going back from 0
    // gives (0 + 3 - 1) % 3 = 2. When this field isn't among those that react, self equals count
    // and nothing happens.
    if (self < count) fields[(self + count + direction) % count]->Select();
}

void InputField::MoveLine(int direction, bool marks) {
    // With a draft in it, the label has bytes that the text lacks, so its places can't be
    // translated.
    if (!label || !draft.empty()) return;
    const Rect from = label->GetLines().GetCaret(ToShown(edit.GetCaret()));
    // Aims from the middle of the caret one caret height up or down: from y 30 with height 20, up
    // looks at 50.
    const Vector2 to = from.Center() + Vector2{0, from.height * static_cast<float>(direction)};
    edit.MoveTo(FromShown(label->GetLines().FindByte(to)), marks);
}

void InputField::MoveCaret(const PointerEvent& event, bool marks) {
    if (!isEditing || !label || !draft.empty()) return;
    const auto place = Canvas::ScreenToLocal(*label->sceneObject, event.place);
    if (!place) return;
    // The lines begin at their own origin within the label, so that is taken off first.
    edit.MoveTo(FromShown(label->GetLines().FindByte(*place - label->GetLinesOrigin())), marks);
    Show();
}

std::string InputField::GetShown() const {
    // The draft stands in for the marked part, which remains in the text until something is typed.
    if (!draft.empty()) return text.substr(0, edit.GetFrom()) + draft + text.substr(edit.GetTo());
    if (!IsHidden(contentType)) return text;
    std::string dots;
    for (size_t i = CountLetters(text); i > 0; --i) dots += DOT;
    return dots;
}

int InputField::ToShown(size_t place) const {
    // A dot takes 3 bytes in UTF-8, whatever its letter takes. After one letter of 2 bytes, place
    // 2 becomes 3, and FromShown turns 3 back into 2.
    if (IsHidden(contentType)) place = CountLetters(std::string_view(text).substr(0, place)) * DOT.size();
    return static_cast<int>(place);
}

size_t InputField::FromShown(int place) const {
    const auto at = static_cast<size_t>(std::max(place, 0));
    return IsHidden(contentType) ? FirstLetters(text, at / DOT.size()).size() : at;
}

std::pair<int, int> InputField::GetShownMark() const {
    const int from = ToShown(edit.GetFrom());
    // A draft of 3 bytes at place 4 gives 4 to 7. Its size needs no translation, as hidden fields
    // have no draft.
    return {from, draft.empty() ? ToShown(edit.GetTo()) : from + static_cast<int>(draft.size())};
}

void InputField::Show() {
    if (placeholder) placeholder->SetEnabled(text.empty() && draft.empty());
    if (!label) return;
    label->SetText(GetShown());
    if (multiLine) return;
    // A line that is longer than its room moves so that the caret stays in it.
    Rectangle& line = label->GetRectangle();
    const int caretPlace = draft.empty() ? ToShown(edit.GetCaret()) : GetShownMark().second;
    const float at = label->GetLines().GetCaret(caretPlace).x, room = line.GetSize().x;
    // Keeps the scroll between at - room and at, and so changes it only when the caret would
    // leave. With room 100 and the caret at 130, 0 becomes 30; back at 20, 30 becomes 20. Without
    // editing it returns to 0.
    const float before =
        std::exchange(scrolled, isEditing ? std::clamp(scrolled, std::max(at - room, 0.0f), std::max(at, 0.0f)) : 0);
    // Moves by the difference only, so that the position the label was given stays the base.
    line.SetAnchoredPosition(line.GetAnchoredPosition() - Vector2{scrolled - before, 0});
}

void InputCaret::Draw(const View& view, const Matrix& toWorld, Color shade) {
    Label* label = field ? field->label.Get() : nullptr;
    if (!label) return;
    const TextLayout& lines = label->GetLines();
    const Matrix toPixels = view.toPixels * toWorld * Matrix{.origin = label->GetLinesOrigin()};
    const auto add = [&](const Rect& rect, Color color) {
        Quads(view.painter).Add(nullptr, toPixels, rect, {}, color * shade);
    };
    const auto [begin, end] = field->GetShownMark();
    // Both ends are caret rectangles of the same lines; equal places mean that nothing is marked,
    // and a blinking caret is drawn instead.
    const Rect from = lines.GetCaret(begin), to = lines.GetCaret(end);
    if (begin == end) {
        // On and off, half a second each.
        if (std::fmod(World::Current().clock.realTime, 1.0) < 0.5) add({from.x, from.y, 2, from.height}, label->color);
    } else if (from.y == to.y) {
        add({from.x, from.y, to.x - from.x, from.height}, field->markColor);
    } else {
        const float width = GetRectangle().GetSize().x;
        add({from.x, from.y, width - from.x, from.height}, field->markColor);
        add({0, to.Top(), width, from.y - to.Top()}, field->markColor);
        add({0, to.y, to.x, to.height}, field->markColor);
    }
}

DESCRIBE(InputField, Control,
         FIELDS(label, placeholder, text, characterLimit, contentType, multiLine, markColor, onSelected, onDeselected,
                onChanged, onSubmit, onEndEdit),
         OPERATIONS(SetText, Select, Deselect))
DESCRIBE(InputCaret, Graphic, FIELDS(field))

}

#pragma once

#include "engine/object/SceneEvent.h"
#include "engine/ui/control/Control.h"
#include "engine/ui/control/TextEdit.h"
#include "engine/ui/graphic/Label.h"

namespace Engine {

// A line or more that the player types. Tab leads on to the next field of the same canvas.
class InputField : public Control {
    OBJECT(InputField)

    Ref<Label> label;          // shows the text, as it stands and without tags
    Ref<Graphic> placeholder;  // seen while there is none
    int characterLimit = 0;    // none when 0
    bool multiLine = false;
    Color markColor{0.35f, 0.6f, 1, 0.45f};

    SceneEvent<> onSelected;
    SceneEvent<> onDeselected;
    SceneEvent<std::string> onChanged;
    SceneEvent<std::string> onSubmit;   // Enter, before the end of the editing
    SceneEvent<std::string> onEndEdit;  // however it ended

    // Each may replace the letter that is to be put at a place of the text, or refuse it with 0.
    using Validator = Callback<char32_t(std::string_view text, size_t place, char32_t letter)>;
    std::vector<Validator> validators;

    const std::string& GetText() const { return text; }
    void SetText(const std::string& text);
    ContentType GetContentType() const { return contentType; }
    void SetContentType(ContentType type);

    bool IsEditing() const { return isEditing; }
    // The player left it with the back key the last time, and the text is what it was before.
    bool WasCancelled() const { return wasCancelled; }
    void Select();
    void Deselect();

    void OnEnable() override;
    void OnDisable() override;
    void OnGroupsChanged() override;
    void OnFieldsWritten() override;
    void OnSelect() override;
    void OnDeselect() override;
    void OnPress(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override { MoveCaret(event, true); }
    void OnKey(const InputEvent& event) override;
    bool OnBack() override;

private:
    friend class InputCaret;

    void AskForText() const;
    void EndEditing();
    void Type(std::string_view letters);
    void PressKey(const InputEvent& event);
    void MoveLine(int direction, bool marks);
    void MoveCaret(const PointerEvent& event, bool marks);
    void MarkAll();
    void SelectNeighbour(int direction);
    void Show();
    // The text as its label has it, and places in one as they are in the other.
    std::string GetShown() const;
    int ToShown(size_t place) const;
    size_t FromShown(int place) const;
    // What is marked there, or the draft that stands in its place.
    std::pair<int, int> GetShownMark() const;

    std::string text;
    TextEdit edit{text};
    ContentType contentType = ContentType::Standard;
    std::string draft;  // what an input method composes, and hasn't typed yet
    std::string textBefore;
    bool isEditing = false;
    bool wasCancelled = false;
    Ref<SceneObject> caret;
    double pressTime = -1;
    float scrolled = 0;  // how far the label is moved to the left to show the caret
};

// Shows over the label of a field what is marked, and where typing goes.
class InputCaret : public Graphic {
    OBJECT(InputCaret)

    Ref<InputField> field;

    void Draw(const View& view, const Matrix& toWorld, Color shade) override;
};

}

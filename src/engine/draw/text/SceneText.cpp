/*
 * Lays the text out in Draw, once after however many changes, and draws it through the object's
 * matrix.
 */
#include "engine/draw/text/SceneText.h"

#include "engine/object/SceneObject.h"

namespace Engine {

void SceneText::SetText(const std::string& value) {
    changed = changed || value != text;
    text = value;
}

void SceneText::SetStyle(const TextStyle& value) {
    changed = true;
    style = value;
}

void SceneText::Draw(const View& view) {
    if (changed) lines.Set(text, style, size);
    changed = false;
    // The layout starts at its box's top left corner; a 10 by 2 box moves by (-5, 1).
    const Matrix fromBox{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, {-size.x / 2, size.y / 2}};
    lines.Draw(view.painter, view.toPixels * sceneObject->WorldMatrix() * fromBox, color);
}

DESCRIBE(SceneText, Renderer, FIELDS(text, style, size, color), OPERATIONS(SetText, SetColor))

}

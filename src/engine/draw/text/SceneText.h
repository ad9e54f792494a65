#pragma once

#include "engine/draw/Renderer.h"
#include "engine/draw/text/TextLayout.h"

namespace Engine {

// A text that stands in the world, with the middle of its box at the scene object.
class SceneText : public Renderer {
    OBJECT(SceneText)

    Color color;

    const std::string& GetText() const { return text; }
    void SetText(const std::string& value);
    const TextStyle& GetStyle() const { return style; }
    void SetStyle(const TextStyle& value);  // sizes are in units of the world
    void SetColor(Color value) { color = value; }

    void OnFieldsWritten() override { changed = true; }
    void Draw(const View& view) override;

private:
    std::string text;
    TextStyle style;
    Vector2 size{10, 2};

    TextLayout lines;
    bool changed = true;
};

}

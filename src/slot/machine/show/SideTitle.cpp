#include "core/Namespaces.h"
#include "engine/ui/graphic/Label.h"

namespace ZaruDovido::Slot {

namespace {

// A title on a plate beside the reels: a name lies on its side, but what counts, such as "RESPINS: 3", stands upright.
class SideTitle : public Label {
    OBJECT(SideTitle)

    Ref<Rectangle> plate;
    Vector2 nameSize{430, 66}, countSize{108, 118};

    void SetText(std::string text) override {
        constexpr std::string_view DIVIDER = ": ";
        const size_t divider = text.find(DIVIDER);
        const bool counts = divider != std::string::npos;
        sceneObject->transform.rotation = Quaternion::Angles({0, 0, counts ? 0.0f : 90.0f});
        GetRectangle().SetSize(counts ? countSize : nameSize);
        plate->SetSize(counts ? Vector2{countSize.x + 8, countSize.y + 32} : Vector2{nameSize.y + 14, nameSize.x + 34});
        if (counts) {
            std::string name = text.substr(0, divider);
            std::ranges::replace(name, ' ', '\n');
            text = fmt::format("<size=17>{}</size>\n<size=52>{}</size>", name, text.substr(divider + DIVIDER.size()));
        }
        Label::SetText(std::move(text));
    }
};
DESCRIBE(SideTitle, Label, FIELDS(plate, nameSize, countSize))

}

}

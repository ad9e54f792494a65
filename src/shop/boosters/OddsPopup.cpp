#include "shop/ShopTask.h"

namespace Korvane::Shopping {

// How likely each prize of a wheel is, as its graph has heard from the server.
class OddsPopup : public PopupView {
    OBJECT(OddsPopup)

    Ref<SceneObject> row;  // inactive

    void Show(std::string title) {
        SetText("Title Area/Text", title);
        for (Blackboard* const outcome : Read<BlackboardList>("probsInfo/probList", {})) {
            const Element made = Element::Of(&Clone(*row, row->GetParent()));
            made.Find("Text Prize").SetText(ReadValue<std::string>(outcome, "value"));
            made.Find("Text Chance").SetGlobalText("POPUP_LOOT_BOX_CHANCE", ReadValue<double>(outcome, "prob"));
            made.SetActive(true);
        }
    }
};
DESCRIBE(OddsPopup, PopupView, FIELDS(row), OPERATIONS(Show))

}

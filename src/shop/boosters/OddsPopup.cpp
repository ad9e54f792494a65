#include "shop/ShopWords.h"
#include "views/list/RecyclingList.h"

namespace Korvane::Shopping {

// Prizes, each with its chance in percent.
class DynamicScrollLootBoxInfoCreator : public RecyclingList {
    OBJECT(DynamicScrollLootBoxInfoCreator)

    void SetUpList(const BlackboardList& probList) {
        SetItems(probList.size(), [outcomes = probList.Copy()](SceneObject& object, int index) {
            const Element row = Element::Of(&object);
            row.Find("Text Prize").SetText(ReadValue<std::string>(outcomes[index], "value"));
            row.Find("Text Chance").SetGlobalText("POPUP_LOOT_BOX_CHANCE", ReadValue<double>(outcomes[index], "prob"));
        });
    }
};
DESCRIBE(DynamicScrollLootBoxInfoCreator, RecyclingList)

// How likely each prize of a wheel is, as its graph has heard from the server.
class OddsPopup : public PopupView {
    OBJECT(OddsPopup)

    Ref<DynamicScrollLootBoxInfoCreator> list;

    void Show(std::string title) {
        SetText("Title Area/Text", title);
        list->SetUpList(Read<BlackboardList>("probsInfo/probList", {}));
    }
};
DESCRIBE(OddsPopup, PopupView, FIELDS(list), OPERATIONS(Show))

}

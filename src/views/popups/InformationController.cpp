/*
 * Leafs through numbered pages in a popup, where each page has a text, a template and optional
 * data taken from the popup's values. SetUp makes the dots and shows the first page; the arrows go
 * through Turn, which checks the range, moves the index and shows the page anew. The two free
 * functions for dots and arrows work on a given popup and keep no state. A routine closes the
 * popup once the object that opened it is gone.
 */
#include "app/objects/MetaObjectUtils.h"
#include "core/text/StringTableUtils.h"
#include "engine/text/Format.h"
#include "views/PopupView.h"
#include "views/popups/InformationPage.h"

namespace Korvane {

// With one page or none, the dots' area and both arrows are hidden and no dot is made. Three pages
// give "Dot 0" to "Dot 2".
void MakePageDots(const Element& popup, const std::string& dotAsset, int pageCount) {
    for (const char* const name : {"Dots Area", "Arrow Left", "Arrow Right"}) popup.Find(name).SetActive(pageCount > 1);
    for (int page = 0; page < pageCount && pageCount > 1; ++page)
        MetaObjectUtils::MakePrefab(MetaStringDefine::LOBBY_BUNDLE_NAME(), dotAsset,
                                    popup.Find("Dots Area").GetObject(), {}, fmt::format("Dot {}", page));
}

// Dots are matched to pages by their order below "Dots Area", so nothing else may stand there. On
// page 0 of 3 the left arrow is off, the right one on, and the first dot is opaque.
void ShowPlaceAmongPages(const Element& popup, int page, int pageCount) {
    popup.Find("Arrow Left").SetBool(page > 0);
    popup.Find("Arrow Right").SetBool(page < pageCount - 1);
    for (int dot = 0; const Element& each : popup.Find("Dots Area").GetChildren())
        each.SetColor({1, 1, 1, dot++ == page ? 1 : 0.3f});
}

// Pages to leaf through, each a template and a text, as an InformationPopup names them.
class InformationController : public PopupView {
    OBJECT(InformationController)

    void OnSelectLeftInfo() { Turn(idx - 1, "PageChangeLeft"); }
    void OnSelectRightInfo() { Turn(idx + 1, "PageChangeRight"); }

protected:
    void SetUp() override {
        pageCount = Read<int>("pageCount");
        idx = Read<int>("index", 0);
        // Has to come before UpdateInformation, which colours the dots made here.
        MakePageDots(Root(), Read<std::string>("dotPrefabFormat"), pageCount);
        OnClick("Arrow Left", &InformationController::OnSelectLeftInfo);
        OnClick("Arrow Right", &InformationController::OnSelectRightInfo);
        UpdateInformation();
        CloseWithCaller();
    }

private:
    // Of a screen that it explains, which may close by itself.
    Routine CloseWithCaller() {
        const Ref caller = GetCaller();
        // A popup opened without a caller stays until it is closed otherwise; the loop below would
        // end at once and close it.
        if (!caller) co_return;
        while (caller) co_await NextFrame();
        Close();
    }

    void Turn(int page, const char* trigger) {
        // A press on the first or last page that leads outside changes nothing and sets no
        // trigger.
        if (page < 0 || page >= pageCount) return;
        idx = page;
        GetAnimator()->SetTrigger(trigger);
        UpdateInformation();
    }

    void UpdateInformation() {
        ShowPlaceAmongPages(Root(), idx, pageCount);
        if (const std::string title = GetNameOfPage("infoTitleFormat"); !title.empty())
            SetGlobalText("Title Area/Text", title);
        const List<Value> arguments = GetOfPage("argsList");
        SetText("Text", StringTableUtils::GetGlobalText(GetNameOfPage("infoTextFormat"),
                                                        std::vector<Value>(arguments.begin(), arguments.end())));
        MakePage();
    }

    void MakePage() {
        // Goes before the new page is made, since the assignment below drops the reference to the
        // old one.
        Destroy(pageObject);
        pageObject = MetaObjectUtils::MakePrefab(Read<std::string>("bundle"), GetNameOfPage("infoPrefabFormat"),
                                                 Find("Image Area").GetObject(), {}, fmt::format("Page {:02}", idx));
        // Title, text and dots are set by now, so a page whose template gives no object still has
        // these.
        if (!pageObject) return;
        if (auto* const data = pageObject->Get<InformationDataBase>()) data->SetInformationData(GetOfPage("datasList"));
        if (auto* const setter = pageObject->Get<IInformationPageSetter>()) setter->SetInformationPage();
    }

    // The index of the page, from 0, is the format's only argument. A format that uses it gives
    // every page its own name, one that does not gives them all the same. A missing format gives
    // an empty name.
    std::string GetNameOfPage(std::string_view formatKey) const {
        const Value page = idx;
        return FormatText(Read<std::string>(formatKey, ""), {&page, 1}, FormatValue);
    }
    List<Value> GetOfPage(std::string_view listKey) const {
        const auto lists = Read<List<List<Value>>>(listKey, {});
        // A list shorter than the page count is allowed: the pages past its end get an empty one.
        return idx < std::ssize(lists) ? lists[idx] : List<Value>();
    }

    // Counts from 0. Turn keeps it below pageCount, but SetUp takes "index" as it comes, so the
    // opener has to pass a page that exists.
    int idx = 0;
    int pageCount = 0;
    Ref<SceneObject> pageObject;
};

DESCRIBE(InformationController, PopupView, OPERATIONS(OnSelectLeftInfo, OnSelectRightInfo))
DESCRIBE(InformationDataBase, Component)

}

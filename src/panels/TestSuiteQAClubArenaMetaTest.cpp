/*
 * Lets a tester keep a list of arena opponents by id and alias and choose the next one. The list
 * lives in targets and is stored as JSON text in the debug preferences with each addition or
 * removal. The two input fields are the selection: a click on a row fills them, and the buttons
 * read them.
 */
#include "core/settings/DebugPreferences.h"
#include "state/metagames/Competitions.h"
#include "views/PopupView.h"
#include "views/list/RecyclingList.h"

namespace Korvane {

// Whom the player meets in the arena next, by his id. Those that a tester needs again are kept with a name.
class TestSuiteQAClubArenaMetaTest : public PopupView {
    OBJECT(TestSuiteQAClubArenaMetaTest)

    void OnClickAdd() {
        targets.Set(Text("Input Id"), Text("Input Alias"));
        Save();
    }
    void OnClickRemove() {
        // Builds a new object from all entries but the one in the input field. An id that isn't
        // listed leaves the list as it was, but the fields are emptied all the same.
        Json left = Json::Object();
        for (const auto& [id, alias] : targets.Members())
            if (id != Text("Input Id")) left.Set(id, alias);
        targets = left;
        Fill("", "");
        Save();
    }
    void OnClickApply() {
        // With an empty id the popup just closes, and a target set before stays.
        if (!Text("Input Id").empty())
            BlackboardUtils::SetOrCreateValue(ClubArenaUtils::ClubArenaInfo(), "targetUserId", Text("Input Id"));
        Close();
    }

protected:
    void SetUp() override {
        SetText("Title Area/Text", "ARENA TARGETS");
        OnClick("Buttons/Button Add", &TestSuiteQAClubArenaMetaTest::OnClickAdd);
        OnClick("Buttons/Button Remove", &TestSuiteQAClubArenaMetaTest::OnClickRemove);
        OnClick("Buttons/Button Apply", &TestSuiteQAClubArenaMetaTest::OnClickApply);
        // Before anything has been saved, targets stays an empty object. The reading must come
        // before ShowTargets, which draws from it.
        if (const std::string saved = DebugPreferences::GetText(SAVED); !saved.empty()) targets = Json::Parse(saved);
        ShowTargets();
    }

private:
    static constexpr const char* SAVED = "ClubArenaDebugData";

    void Save() {
        // Stored first, then drawn again, as the number of rows may have changed.
        DebugPreferences::Get()->SetText(SAVED, targets.Write());
        ShowTargets();
    }
    void ShowTargets() {
        Find("List").Get<RecyclingList>()->SetItems(targets.Members().size(),
                                                    Bind(this, &TestSuiteQAClubArenaMetaTest::Draw));
    }
    void Draw(SceneObject& row, int index) {
        const auto& [id, alias] = targets.Members()[index];
        const Element button = Element::Of(&row);
        button.Find("Text").SetText(std::to_string(index + 1) + ". " + alias.Text());
        // Id and alias are copied, since the entries they refer to may be replaced while the row
        // is shown.
        button.OnClick(Act<>([this, id, alias = alias.Text()] { Fill(id, alias); }));
    }
    void Fill(const std::string& id, const std::string& alias) const {
        SetText("Input Id", id);
        SetText("Input Alias", alias);
    }

    Json targets = Json::Object();
};
DESCRIBE(TestSuiteQAClubArenaMetaTest, PopupView, OPERATIONS(OnClickAdd, OnClickRemove, OnClickApply))

}

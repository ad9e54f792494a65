#include "core/text/PlayerText.h"
#include "state/Lists.h"
#include "views/View.h"
#include "views/icons/ProfilePicture.h"

namespace Korvane {

// One of the greatest wins in a machine, by the "rank" of its blackboard, which a task writes before it shows the row.
class MachineWinRow : public View {
    OBJECT(MachineWinRow)

protected:
    void SetUp() override {
        const auto win = Read<Ref<Blackboard>>("rank", nullptr);
        if (!win) return sceneObject->SetActive(false);
        SetNumber("Text Rank", Read<int>("index"));
        // Who has no photo gets a face by his id. The server doesn't tell it here, and his name does as well.
        const auto name = BlackboardQueryUtils::ReadValue<std::string>(win, "name");
        BlackboardUtils::SetOrCreateValue(win.Get(), "userId", name);
        Find("Profile").Get<ProfilePicture>()->Show(win);
        SetText("Text Name", AsLetters(name));
        SetGlobalText("Text Win", "LEADERBOARD_VALUE", BlackboardQueryUtils::ReadValue<int64_t>(win, "bigwinCredit"));
    }
};
DESCRIBE(MachineWinRow, View)

}

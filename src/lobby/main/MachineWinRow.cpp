#include "core/text/PlayerText.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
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
        // The server doesn't tell here who it is, but the player knows himself.
        const auto name = BlackboardQueryUtils::ReadValue<std::string>(win, "name");
        if (name == Read<std::string>("/me/name", ""))
            BlackboardUtils::SetOrCreateValue(win.Get(), "userId", BlackboardQueryUtils::GetMyUserId());
        Find("Profile").Get<ProfilePicture>()->Show(win);
        SetText("Text Name", AsLetters(name));
        SetGlobalText("Text Win", "LEADERBOARD_VALUE", BlackboardQueryUtils::ReadValue<int64_t>(win, "bigwinCredit"));
    }
};
DESCRIBE(MachineWinRow, View)

}

#include "app/objects/MetaObjectUtils.h"
#include "blackboard/MainBlackboard.h"
#include "lobby/notices/NoticeList.h"

namespace Korvane {

// What waits for who comes into the lobby: the daily bonus that the login has brought, then the notices.
class LobbyGreeting : public View {
    OBJECT(LobbyGreeting)

protected:
    void SetUp() override { Greet(); }

private:
    Routine Greet() {
        if (Read<Ref<Blackboard>>("/dailyBonusResult", nullptr)) {
            co_await ShowPopup("Daily Bonus Scene");
            BlackboardUtils::DestroyBlackboard(MainBlackboard::Get(), "dailyBonusResult");
        }
        if (Read<BlackboardList>("/noticeList", {}).empty()) co_return;
        if (auto* const notices = MetaObjectUtils::MakeScene<NoticeList>("Notice List Scene",
                                                                         MetaPopupUtils::PopupManagerAreaTransform()))
            notices->Initialize();
    }
};
DESCRIBE(LobbyGreeting, View)

}

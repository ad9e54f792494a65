#include "analytics/BiEventUtils.h"
#include "app/objects/MetaObjectUtils.h"
#include "core/host/Analytics.h"
#include "lobby/bar/BottomRow.h"
#include "state/Lists.h"
#include "state/metagames/VipLounge.h"
#include "views/View.h"
#include "wire/enums/Lobby.h"

namespace Korvane {

using ClientModels::BottomIconType;

// Makes the badge of a button in the bar's extension count for the badge on "more".
class LobbyBottomBadgeListener : public Component {
    OBJECT(LobbyBottomBadgeListener)

    bool IsBadgeAvailable() const {
        const auto* const animator = Get<Animator>();
        return animator ? animator->GetInt("value") != 0 : sceneObject->IsActive();
    }
};
DESCRIBE(LobbyBottomBadgeListener, Component)

// The lobby's bottom bar: a row of the features that the server has chosen, a second one that opens on demand, and at
// its sides the club and the daily spin.
class LobbyBottomController : public View {
    OBJECT(LobbyBottomController)

    // Once, as soon as there is a list.
    void Init() {
        if (!types.empty()) return;
        for (Blackboard* const icon : Read<BlackboardList>("/bottomIconList", {}))
            types.push_back(BlackboardQueryUtils::ReadValue(icon, "type", BottomIconType::UNKNOWN));
        if (types.empty()) return;

        Write("contextID", BiEventUtils::GenerateContextID());
        OnClick("Button Area/Button More", [this] { Extend(true); });
        OnClick("Button Area/Button Close", [this] { Extend(false); });
        MetaObjectUtils::MakePrefab("Button Club", Find("Button Club Area").GetObject());
        MetaObjectUtils::MakePrefab("Button Daily Spin", Find("Button Daily Spin Area").GetObject());
        ShowButtons();
        SetActive("Button Area", IsFull());
        FollowBadges();
    }

    void OnEnable() override {
        View::OnEnable();
        if (!types.empty()) FollowBadges();
    }

    void UpdateBadge() {
        const auto listeners = Find("Horizontal Group 2").GetObject()->GetAllBelow<LobbyBottomBadgeListener>(true);
        SetActive("Badge", IsFull() && std::ranges::any_of(listeners, &LobbyBottomBadgeListener::IsBadgeAvailable));
    }

    void BIClientClickButtonLobbyBottom(std::string buttonName, std::string contextId) {
        Analytics::CustomEvent("client_click_button",
                               BiEventUtils::Columns{{"button_name", buttonName}, {"context_id", contextId}});
    }

protected:
    void SetUp() override {
        Init();
        FollowChanges(&LobbyBottomController::ShowButtons);
    }

private:
    // Of the features that are on now.
    void ShowButtons() {
        const std::vector<BottomButton> wanted = ArrangeBottomButtons(types);
        if (std::exchange(buttons, wanted) == wanted) return;
        for (const Ref<SceneObject>& button : std::exchange(made, {})) Destroy(button);
        for (const BottomButton& button : wanted) CreateBottomLobbyIcon(button);
    }

    bool IsFull() const { return types.size() > BOTTOM_ROW_LENGTH; }

    // The buttons may learn at any time that something waits behind them.
    Routine FollowBadges() {
        for (; IsFull(); co_await Seconds(1)) UpdateBadge();
    }

    void Extend(bool opens) {
        GetAnimator()->SetBool("Appear", opens);
        BIClientClickButtonLobbyBottom(opens ? "lobby_bottom_area_opened" : "lobby_bottom_area_closed",
                                       Read<std::string>("contextID"));
        if (!opens) UpdateBadge();
    }

    void CreateBottomLobbyIcon(const BottomButton& button) {
        SceneObject* const row = Find(button.isInExtension ? "Horizontal Group 2" : "Horizontal Group 1").GetObject();
        made.push_back(MetaObjectUtils::MakePrefab(std::string(button.asset), row));
        Blackboard* const board = made.back() ? Blackboard::Of(*made.back()) : nullptr;
        const auto tell = [board](std::string_view key, auto value) {
            BlackboardUtils::SetOrCreateValue(board, key, value);
        };
        switch (button.type) {
            using enum BottomIconType;
        case CHALLENGE: return tell("ignoreEventChallenge", !HasOneChallengeButton(types));
        case BOSS_RAIDERS:
        case CLUB_ARENA:
        case HOG:
        case LUCKY_FIVE:
        case COLLECTING_GAME:
        case GOLD_TOWER:
        case EPIC_PASS:
        case EPIC_PASS_V2: tell("targetType", button.type); break;
        case VIP_LOUNGE: tell("targetType", VipLounge::Utils::IsEnded() ? VIP_LOUNGE : BUILD_DREAM); break;
        case POKER_MASTERS: break;
        default: return;
        }
        tell("ignoreSpeechBalloon", true);
    }

    std::vector<BottomIconType> types;
    std::vector<BottomButton> buttons;
    std::vector<Ref<SceneObject>> made;
};
DESCRIBE(LobbyBottomController, View, OPERATIONS(Init, UpdateBadge, BIClientClickButtonLobbyBottom))

}

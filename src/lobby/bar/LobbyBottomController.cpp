/*
 * Builds the lobby's bottom bar from the server's icon list and keeps its buttons in step with
 * later changes. Init fills `types` once. ShowButtons then has ArrangeBottomButtons work out the
 * wanted buttons, and `made` remembers which object stands for each, so that later runs can reuse
 * them. When more types are listed than the first row holds, a routine looks every second whether
 * a badge in the extension has to show on "more" as well.
 */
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
        // With an animator its "value" decides, so 3 counts and 0 doesn't. Without one the
        // object's own active state does.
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
        // A filled `types` also means that the bar is built. A second run would make the club and
        // daily spin buttons again.
        if (!types.empty()) return;
        for (Blackboard* const icon : Read<BlackboardList>("/bottomIconList", {}))
            types.push_back(BlackboardQueryUtils::ReadValue(icon, "type", BottomIconType::UNKNOWN));
        // Nothing has been built yet, so a later call can still do all of it once the list is
        // there.
        if (types.empty()) return;

        // Extend sends this ID with each opening and closing, so it's written before the buttons
        // can be clicked.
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
        // Init starts the routine itself when the list arrives; from then on each enabling starts
        // it again.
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
    struct MadeButton {
        BottomButton kind;
        Ref<SceneObject> object;
    };

    SceneObject& GetRow(const BottomButton& button) const {
        return *Find(button.isInExtension ? "Horizontal Group 2" : "Horizontal Group 1").GetObject();
    }

    // Of the features that are on now. What stays is only moved: it knows what it has opened, and others point to it.
    void ShowButtons() {
        const std::vector<BottomButton> wanted = ArrangeBottomButtons(types);
        // The whole kind is compared, with its row, so a button that only changes rows gets past
        // this too.
        if (std::ranges::equal(made, wanted, {}, &MadeButton::kind)) return;
        std::vector<MadeButton> before = std::exchange(made, {});
        for (const BottomButton& button : wanted) {
            // The row is left out of this comparison: a button that moves to the extension keeps
            // its object.
            const auto same = std::ranges::find_if(before, [&](const MadeButton& each) {
                return each.object && each.kind.type == button.type && each.kind.asset == button.asset;
            });
            SceneObject* const object = same == before.end() ? CreateBottomLobbyIcon(button) : same->object.Get();
            // Each old object can be taken only once, and what remains in `before` at the end is
            // destroyed.
            if (same != before.end()) before.erase(same);
            // Also without an object, so that `made` stays equal to `wanted` and a missing prefab
            // isn't tried again at every change, only when the arrangement differs.
            made.push_back({button, object});
            if (!object) continue;
            SceneObject& row = GetRow(button);
            object->SetParent(&row, false);
            // Each button goes to the end of its row, so the rows take on the order of `wanted`.
            object->SetIndex(static_cast<int>(row.GetChildren().size()));
        }
        for (const MadeButton& gone : before)
            if (gone.object) Destroy(gone.object);
    }

    // Counts what the server lists, whether it's on or not: 7 types aren't full, 8 are.
    bool IsFull() const { return types.size() > BOTTOM_ROW_LENGTH; }

    // The buttons may learn at any time that something waits behind them.
    Routine FollowBadges() {
        // Updates at once and then every second. With 7 types or fewer the loop doesn't run at
        // all.
        for (; IsFull(); co_await Seconds(1)) UpdateBadge();
    }

    void Extend(bool opens) {
        GetAnimator()->SetBool("Appear", opens);
        BIClientClickButtonLobbyBottom(opens ? "lobby_bottom_area_opened" : "lobby_bottom_area_closed",
                                       Read<std::string>("contextID"));
        // The extension has just closed, so the badge on "more" shouldn't wait for the next
        // second.
        if (!opens) UpdateBadge();
    }

    SceneObject* CreateBottomLobbyIcon(const BottomButton& button) const {
        SceneObject* const created = MetaObjectUtils::MakePrefab(std::string(button.asset), &GetRow(button));
        Blackboard* const board = created ? Blackboard::Of(*created) : nullptr;
        const auto tell = [board](std::string_view key, auto value) {
            BlackboardUtils::SetOrCreateValue(board, key, value);
        };
        switch (button.type) {
            using enum BottomIconType;
        case CHALLENGE: tell("ignoreEventChallenge", !HasOneChallengeButton(types)); return created;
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
        default: return created;
        }
        // Only the cases that break get here; a challenge button and those of the default case
        // keep their speech balloon setting.
        tell("ignoreSpeechBalloon", true);
        return created;
    }

    std::vector<BottomIconType> types;
    std::vector<MadeButton> made;
};
DESCRIBE(LobbyBottomController, View, OPERATIONS(Init, UpdateBadge, BIClientClickButtonLobbyBottom))

}

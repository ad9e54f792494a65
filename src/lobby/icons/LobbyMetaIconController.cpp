/*
 * Runs the lobby's column of feature buttons: it builds one icon per table row, passes news to
 * them and fits the surroundings to the number of visible buttons. Each path ends in
 * CheckListActive, which orders the buttons and, when their number has changed, moves the
 * neighbours and resets the scrolling. Icons that depend on the lounge are held back while its
 * state is being requested, and look again once the request has ended.
 */
#include "core/settings/ApplicationSettings.h"
#include "engine/base/Log.h"
#include "lobby/icons/LobbyMetaIcon.h"
#include "net/KorvaneClientAPI.h"
#include "state/metagames/DreamBuilding.h"
#include "ui/scroll/DynamicScrollRect.h"
#include "views/View.h"
#include "views/list/RecyclingList.h"
#include "wire/enums/Event.h"
#include "wire/messages/Common.h"
#include "wire/messages/Lounge.h"

namespace Korvane {

// The column of the features that are on, beside the slot list. It scrolls when they are more than it has room for.
class LobbyMetaIconController : public View {
    OBJECT(LobbyMetaIconController)

    static constexpr int MAX_SCROLL_COUNT = 3;

    Ref<DynamicScrollRect> dynamicScrollRect;
    Ref<SceneObject> scrollUpObject, scrollDownObject;
    std::vector<Ref<Rectangle>> neighbours;  // they make room for it while it has a button

    void OnEnable() override {
        View::OnEnable();
        // Left at true, the flag would keep OnEventRecv from asking again and from passing news to
        // the lounge icons.
        isAskingLounge = false;
        if (!lobbyIconList.empty()) OnStart();
    }

    void ClickScrollUp() { Scroll(1); }
    void ClickScrollDown() { Scroll(-1); }

protected:
    void SetUp() override {
        for (const auto& feature : LobbyMetaIcon::GetFeatures())
            lobbyIconList.emplace_back(feature, Find("Event Button Area").GetObject());
        Forward("OnPassiveEvent", "StartPassive", MetaNews::Kind::Started);
        Forward("OnPassiveEvent", "RefreshPassive", MetaNews::Kind::Ended);
        Forward("OnMetaUIEvent", "OnRefreshMetaGame", MetaNews::Kind::Refreshed);
        OnMetaEvent("OnRefreshVipDeal", &LobbyMetaIconController::OnStart);
        FollowChanges(&LobbyMetaIconController::OnStart);  // a tier may open some
        OnMetaEvent("OnRefreshIconCheck", &LobbyMetaIconController::CheckListActive);
        OnStart();
    }

private:
    void Forward(std::string_view channel, std::string_view name, MetaNews::Kind kind) {
        OnEvent(channel, name, [this, kind](const EventData& event) { OnEventRecv({kind, event}); });
    }

    void OnStart() {
        for (LobbyMetaIcon& icon : lobbyIconList) icon.OnStart();
        CheckListActive();
    }

    void OnEventRecv(const MetaNews& news) {
        using enum ClientModels::EventInfoType;
        // News that comes during a request starts no second one. The icons skipped below are
        // looked at when the running request ends.
        if ((news.type == VIP_LOUNGE || news.type == BUILD_DREAM_SEASON) && !isAskingLounge) RequestVizadDreamInfo();
        for (LobbyMetaIcon& icon : lobbyIconList)
            if (!isAskingLounge || !icon.WaitsForLounge()) icon.OnEventRecv(news);
        CheckListActive();
    }

    Routine RequestVizadDreamInfo() {
        isAskingLounge = true;
        const auto apply = [](const ClientModels::BuildDreamInfoResponse& answer) {
            BlackboardQueryUtils::UpdateRequestVizadDreamInfo(answer);
        };
        co_await Ask(KorvaneClientAPI::RequestVizadDreamInfo, {},
                     {.unlisted = Unlisted::GoOn, .showsLoading = false, .apply = apply});
        // The outcome of the request is not checked: the flag falls and the icons look again after
        // a refusal too.
        isAskingLounge = false;
        for (LobbyMetaIcon& icon : lobbyIconList)
            if (icon.WaitsForLounge()) icon.OnStart();
        CheckListActive();
    }

    void CheckListActive() {
        ArrangeButtons();
        // The buttons are ordered before this count, because a lock can change while the number
        // stays the same.
        const int count = static_cast<int>(std::ranges::count_if(lobbyIconList, &LobbyMetaIcon::IsActive));
        if (ApplicationSettings::LogTest()) Log::Info("CheckListActive count : {}", count);
        if (count == iconCount) return;
        // Gives 1 when the first button appears, -1 when the last one goes and 0 otherwise: from 0
        // to 3 buttons is 1, from 3 to 5 is 0. The initial -1 counts as no buttons, yet differs
        // from 0, so the first call always sets the arrows.
        MoveNeighbours(static_cast<float>((count > 0) - (iconCount > 0)));
        iconCount = count;
        const bool scrolls = count > MAX_SCROLL_COUNT;
        for (SceneObject* const arrow : {scrollUpObject, scrollDownObject})
            if (arrow) arrow->SetActive(scrolls);
        if (!dynamicScrollRect) return;
        dynamicScrollRect->draggable = scrolls;
        ScrollInitPosition();
    }

    // What the player can use stands first, whenever its button was made.
    void ArrangeButtons() const {
        // Two passes, each moving its buttons to the end in table order. With A locked and B and C
        // open, the first pass leaves A, B, C and the second B, C, A.
        for (const bool isLocked : {false, true})
            for (const LobbyMetaIcon& icon : lobbyIconList)
                if (icon.IsActive() && icon.IsLocked() == isLocked) icon.MoveToEnd();
    }

    // A list only begins farther to the right, and scrolls behind it.
    void MoveNeighbours(float widths) const {
        // Relative to the current place, so each move to the right must be matched by one back,
        // which the count in CheckListActive provides.
        const float shift = widths * Get<Rectangle>()->GetSize().x;
        for (Rectangle* const neighbour : neighbours) {
            if (auto* const list = neighbour->Get<RecyclingList>()) {
                Padding room = list->padding;
                room.left += shift;
                list->SetPadding(room);
            } else {
                neighbour->SetAnchoredPosition(neighbour->GetAnchoredPosition() + Vector2(shift, 0));
            }
        }
    }

    Routine ScrollInitPosition() {
        // The position is set after the frame in which the buttons have changed. 1 is the upper
        // end, towards which ClickScrollUp moves.
        co_await EndOfFrame();
        dynamicScrollRect->SetVerticalNormalizedPosition(1);
    }

    // The longer the column, the smaller the share of it that a click moves.
    void Scroll(float direction) {
        // More than three buttons are needed below: the divisor 2 * iconCount - 7 is then at least
        // 1, and hidden is not zero.
        if (!dynamicScrollRect || iconCount <= MAX_SCROLL_COUNT) return;
        // Five buttons give 10 / 3, rounded to 3, and a step of 0.6. From 1 downwards that is 0.4,
        // which snaps to 0.5, one of two hidden buttons. The minimum of 1 matters from 14 buttons
        // on, where rounding would give 0 and a click would move nothing.
        const float tenths = std::max(1.0f, std::nearbyint(10.0f / static_cast<float>(2 * iconCount - 7)));
        const float step = direction * tenths / 5;
        const float hidden = static_cast<float>(iconCount - MAX_SCROLL_COUNT);  // whole buttons
        const float wanted = Clamp01(dynamicScrollRect->GetVerticalNormalizedPosition() + step);
        dynamicScrollRect->SetVerticalNormalizedPosition(std::nearbyint(wanted * hidden) / hidden);
    }

    std::vector<LobbyMetaIcon> lobbyIconList;
    int iconCount = -1;
    bool isAskingLounge = false;
};
DESCRIBE(LobbyMetaIconController, View, FIELDS(dynamicScrollRect, scrollUpObject, scrollDownObject, neighbours),
         OPERATIONS(ClickScrollUp, ClickScrollDown))

}

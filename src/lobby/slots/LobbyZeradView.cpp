/*
 * Shows the lobby's columns in a recycling list and lets the player page through them.
 * CreateSlotList takes the arranged columns into data, and the list then asks by index for a
 * template and for the filling of each column it shows. Banners that run out are removed by a
 * countdown that always waits for the nearest end. Scrolling tells listeners whether more columns
 * follow, and writes a state value that the back button's component polls.
 */
#include "app/objects/MetaObjectUtils.h"
#include "core/host/Analytics.h"
#include "lobby/notices/LobbyBannerGroupController.h"
#include "lobby/slots/LobbySlotController.h"
#include "lobby/slots/LobbyZeradModel.h"
#include "state/StateValue.h"
#include "state/rules/TimeUtils.h"
#include "ui/popup/PopupManager.h"
#include "views/list/RecyclingList.h"
#include "views/timers/Countdown.h"

namespace Korvane {

namespace {

// The link between the two classes below: OnScrolled writes it, and the back button reads it
// without knowing the list.
constexpr BlackboardQueryUtils::StateValue<bool> IsShowLobbyBackButton{"/isShowLobbyBackButton"};

}

// Fills the RecyclingList beside it with the lobby's machines. Its templates are those of the kinds of columns:
// banners, favourites, a long tile, two short ones.
class LobbyZeradView : public View {
    OBJECT(LobbyZeradView)

    SceneEvent<bool> onHasMore;  // whether there are columns beyond those that show

    void Refresh() { CreateSlotList(); }
    void CreateSlotList() {
        // Has to be replaced before SetItems, as both callbacks look up their index in it.
        data = ArrangeSlotList();
        list->SetItems(data.size(), Bind(this, &LobbyZeradView::UpdateViews), Bind(this, &LobbyZeradView::GetTemplate));
        // A new set of columns can change what remains to scroll, even if the player doesn't move
        // the list.
        OnScrolled();
        FollowBanners();
    }

    void ScrollToNextPage() { TurnPage(1); }
    void ScrollToPrevPage() { TurnPage(-1); }
    void ScrollToFirstPage() {
        if (!data.empty()) list->SmoothScrollTo(0, SCROLL_SECONDS, 0.5f);
        Analytics::CustomEvent("client_click_lobby_reset", Dictionary<std::string, Value>());
    }

    void OnChangeMetaPopupCount() {
        list->dragEnabled = list->scrollEnabled = !PopupManager::IsAnyOpen();
        // Turning off drag and scroll doesn't end a movement that has already begun, so that is
        // stopped too.
        if (!list->dragEnabled) list->Stop();
    }

    void OnEnable() override {
        View::OnEnable();
        // The list is null until SetUp has run. Later on, this catches up with popups that opened
        // or closed while the view was disabled.
        if (list) OnChangeMetaPopupCount();
    }

protected:
    void SetUp() override {
        list = Root().Get<RecyclingList>();
        list->onScrolled.listeners.Add(Bind(this, &LobbyZeradView::OnScrolled));
        OnMetaEvent("ChangedPopupCount", &LobbyZeradView::OnChangeMetaPopupCount);
        OnMetaEvent("OnRefreshSlotList", &LobbyZeradView::Refresh);
        OnChangeMetaPopupCount();
        CreateSlotList();
    }

private:
    static constexpr float SCROLL_SECONDS = 0.3f;

    // The templates have to stand in the order of the enum from Banner_LL on. The kinds up to
    // Banner_LL give 0, FavoriteDouble 1, SlotSingle 2 and SlotDouble 3.
    int GetTemplate(int index) {
        return std::max(0, static_cast<int>(data[index].itemType) - static_cast<int>(LobbyZeradItemType::Banner_LL));
    }

    void UpdateViews(SceneObject& column, int index) {
        const auto& [itemType, cells, noticeList] = data[index];
        if (itemType == LobbyZeradItemType::Banner_Portrait) return ShowBanners(column, noticeList);
        // In a single column the column itself is the tile; in a double one the tiles are its
        // first two children, from the top.
        for (size_t i = 0; i < (itemType == LobbyZeradItemType::SlotSingle ? 1 : cells.size()); ++i) {
            const SceneObject& tile = itemType == LobbyZeradItemType::SlotSingle ? column : *column.GetChildren()[i];
            const auto& [slot, game, bonusMessage] = cells[i];
            // The controller on the tile tells favourites from machines. False lets a column that
            // scrolls back in reuse its kept thumbnail.
            if (auto* const favorite = tile.Get<LobbySlotFavoriteController>()) favorite->UpdateSlotInfo(slot, game);
            else Ref(tile.Get<LobbySlotController>())->UpdateSlotInfo(slot, game, bonusMessage, false);
        }
    }

    // A group is filled once, so other banners get a new one.
    static void ShowBanners(SceneObject& column, const BlackboardList& notices) {
        Blackboard* const shown = Blackboard::Of(column);
        // The column's own blackboard remembers which notices it shows, so scrolling the same
        // banners back in doesn't rebuild them.
        if (std::ranges::equal(shown->GetValue<BlackboardList>("noticeList"), notices)) return;
        BlackboardUtils::SetOrCreateValue(shown, "noticeList", notices);
        Destroy(column.FindChild("Banner Group"));
        if (auto* const group = MetaObjectUtils::MakePrefab<LobbyBannerGroupController>("Banner Group", &column))
            group->UpdateBannerInfo(notices);
    }

    // They go when their time is over, and the last one takes its column along.
    void FollowBanners() {
        // Drops the ended notices and then waits for the next end. At time 100, with ends of 90,
        // 150 and 0, the first goes, the one with 0 has no end and stays, and the next call comes
        // at 150.
        constexpr int64_t NEVER = std::numeric_limits<int64_t>::max();
        int64_t next = NEVER;
        bool hasEnded = false;
        for (LobbyZeradModel& column : data) {
            auto running = BlackboardList::Empty();
            for (Blackboard* const notice : column.noticeList) {
                const auto end = BlackboardQueryUtils::ReadValue<int64_t>(notice, "clientTimestamp");
                // An end equal to the present counts as over, so the call that was set for that
                // moment does remove its notice.
                if (end != 0 && end <= TimeUtils::GetTimeStamp()) continue;
                running.push_back(notice);
                if (end != 0) next = std::min(next, end);
            }
            if (running.size() == column.noticeList.size()) continue;
            column.noticeList = running;
            hasEnded = true;
        }
        if (hasEnded) {
            // The type is tested as well, because the columns of machines have an empty noticeList
            // from the start.
            std::erase_if(data, [](const LobbyZeradModel& column) {
                return column.itemType == LobbyZeradItemType::Banner_Portrait && column.noticeList.empty();
            });
            // Follows the removal at once, as the indexes of the later columns have moved.
            list->ResetItems(data.size());
        }
        untilBannerEnds.Stop();
        if (next != NEVER) untilBannerEnds.Start(*this, next, {}, Act<>(&LobbyZeradView::FollowBanners));
    }

    // The last column that showed is the first one then.
    void TurnPage(int direction) {
        const auto& shown = list->GetVisibleRows();
        if (shown.empty()) return;
        // With columns 4 to 8 in view, a page forward aims at 8 and a page back at 0. The minimum
        // of 1 keeps the list moving when a single column fills the view.
        const int target = shown.front().index + direction * std::max(1, static_cast<int>(shown.size()) - 1);
        // The left padding as a share of the list's width: 48 of 960 is 0.05.
        const float start = list->padding.left / Ref(list->Get<Rectangle>())->GetSize().x;
        list->SmoothScrollTo(std::clamp(target, 0, list->GetItemCount() - 1), SCROLL_SECONDS,
                             target < 0 ? 0.5f : start);
    }

    void OnScrolled() {
        // The two distances add up to less than 1 when there is nothing to scroll, or when one of
        // them is far enough below zero. Neither hint is given then.
        const bool hasMore = list->GetRemaining() > 1, isPulled = list->GetScrolled() + list->GetRemaining() < 1;
        IsShowLobbyBackButton.Set(list->GetScrolled() > 1 && !isPulled);
        // Listeners hear of changes only. As toldMore begins as false, a list that fits from the
        // start tells nothing.
        if (const bool more = hasMore && !isPulled; std::exchange(toldMore, more) != more) onHasMore(more);
    }

    Ref<RecyclingList> list;
    // Its indexes are those of the list's items, so a change of its size has to reach the list as
    // well.
    std::vector<LobbyZeradModel> data;
    bool toldMore = false;
    Countdown untilBannerEnds;
};
DESCRIBE(LobbyZeradView, View, FIELDS(onHasMore),
         OPERATIONS(CreateSlotList, Refresh, ScrollToNextPage, ScrollToPrevPage, ScrollToFirstPage,
                    OnChangeMetaPopupCount))

// A button that is there while the slot list isn't at its start.
class LobbySlotListBackButtonController : public Component {
    OBJECT(LobbySlotListBackButtonController)

    std::string parameter = "IsOn";  // of its animator

    void OnEnable() override { checking = Check(); }

private:
    // Looks at the state about three times a second, and ends once there is no animator beside it.
    Routine Check() {
        while (auto* const animator = Get<Animator>()) {
            animator->SetBool(parameter, IsShowLobbyBackButton());
            co_await Seconds(0.33f);
        }
    }

    SoleRoutine checking;
};
DESCRIBE(LobbySlotListBackButtonController, Component, FIELDS(parameter))

}

/*
 * Fills a member's row from the board and carries out the leader's orders on him: promote, demote
 * and remove. An order takes the member's data at the tap and goes on in a static routine that
 * holds the list and not the row, since the row may show another member by the time the server
 * answers. The outcome isn't drawn here but sent as global events, which tell others to update the
 * members or to fetch the club again.
 */
#include "app/popup/CommonPopups.h"
#include "app/requests/ClubRequests.h"
#include "club/ClubRowList.h"
#include "club/screen/ClubContentsController.h"
#include "core/text/PlayerText.h"
#include "core/text/StringTableUtils.h"
#include "net/KorvaneClientAPI.h"
#include "state/social/ClubRows.h"
#include "views/PopupView.h"
#include "views/Profiles.h"
#include "wire/messages/Club.h"

namespace Korvane {

using ClientModels::ClubAuthority;
using ClientModels::Error;

// A member. Who leads him gets a menu; the leader's own row has his call to the members.
class ClubMemberCellController : public ClubRow {
    OBJECT(ClubMemberCellController)

    void UpdateCellData() override {
        const bool shares = Read<bool>("enableShareItem");
        const auto myAuthority = Read<ClubAuthority>("myAuthority");
        const ClubMemberInfo info =
            ClubMemberInfo::Of(GetRecord("memberInfo"), Read<int>("cellIndex"), myAuthority, shares);
        // The pairs refer to the texts inside info and don't copy them, so info has to live until
        // the loop is done.
        const std::pair<const char*, const std::string&> texts[] = {
            {"Text Rank", info.rank},           {"Text Name", info.name},
            {"Text Authority", info.authority}, {"Text Offline", info.lastOnline},
            {"Text Donation", info.donation},   {"Text Contribution", info.contribution},
            {"Text Points", info.leaguePoint},  {"Text Gifts", info.gifts}};
        for (const auto& [path, text] : texts) SetText(path, text);
        SetActive("Text Online", info.isOnline);
        SetActive("Text Offline", !info.isOnline);
        SetActive("Icon Friend", info.isFriend);
        SetActive("Button Leader Only Area", info.hasMenu);
        ShowBackground(info.isMe);
        ShowPicture("memberInfo");
        SetActive("Text Gifts", shares);
        // Shut with each update, so that a menu opened for one member doesn't stay open when the
        // row gets another.
        SetActive(MENU, false);
        const bool leads = myAuthority == ClubAuthority::LEADER;
        // Only the leader sees either button, and just one of them: promote for a plain member,
        // demote for one of any other rank. A co-leader who opens the menu finds neither.
        const bool isPlain = Read<ClubAuthority>("memberInfo/authority") == ClubAuthority::MEMBER;
        Find(MENU).Find("Button Promote Area").SetActive(leads && isPlain);
        Find(MENU).Find("Button Demote Area").SetActive(leads && !isPlain);
        // Whoever called the row must be on the object with the club's screen. The screen is asked
        // only for the player's own row, as the test for that comes first.
        const auto* const screen = GetCaller()->Get<ClubContentsController>();
        SetActive("Leader Push", info.isMe && !screen->IsPopup() && screen->LeaderPushExist());
    }

protected:
    void SetUp() override {
        OnClick("", [this] { OpenProfile(Read<std::string>("memberInfo/userId"), sceneObject, "club"); });
        OnClick("Button Leader Only Area/Button Leader Only", [this] { SetActive(MENU, !Find(MENU).IsActive()); });
        const Element menu = Find(MENU);
        menu.Find("Button Promote Area").OnClick(Act<>([this] {
            // What a refused promotion says depends on the club's level, which is read at the tap.
            ChangeRank(KorvaneClientAPI::ClubMemberPromote, ClubAuthority::COLEADER,
                       ClubRequests::PromotingAt(Read<int>("clubLevel")));
        }));
        menu.Find("Button Demote Area").OnClick(Act<>([this] {
            ChangeRank(KorvaneClientAPI::ClubMemberDemote, ClubAuthority::MEMBER, ClubRequests::DEMOTING);
        }));
        menu.Find("Button Remove").OnClick(Act<>([this] {
            // Request and name are taken now and passed by value, because the question stays open
            // for as long as the player likes.
            Remove(GetList(), AboutHim(), AsLetters(Read<std::string>("memberInfo/name")));
        }));
    }

private:
    static constexpr const char* MENU = "Club Info Speech Bubble";

    ClientModels::ClubMemberRequest AboutHim() const {
        return {.clubId = Read<int64_t>("clubID"), .targetUserId = Read<std::string>("memberInfo/userId")};
    }

    void ChangeRank(auto endpoint, ClubAuthority rank, ClubRequests::Refusals refusals) {
        // Holds the member's record from the time of the tap. Reading "memberInfo" only when the
        // change is applied could give the new rank to whoever is in the row by then.
        const auto change = [rank, member = GetRecord("memberInfo")](const auto&) {
            BlackboardUtils::SetOrCreateValue(member, "authority", rank);
        };
        AskForRank(GetList(), Ask(endpoint, AboutHim(), {.refusals = refusals, .apply = change}));
    }
    static Routine AskForRank(Ref<View> list, auto asking) {
        const auto [answer, error] = co_await asking;
        // Drawn again whether the order was carried out or refused, so the rows show what the
        // records hold now.
        list->Get<RecyclingList>()->Redraw();
        // These two errors mean that the player's view of the club is out of date: his own rank
        // has changed or the member has left. Then the whole club is fetched anew. Any other
        // outcome, success included, only announces a change among the members.
        const bool isListStale = error.errorCode == Error::WRONG_MEMBER_PERMISSION_ERROR ||
                                 error.errorCode == Error::TARGET_NOT_IN_CLUB_ERROR;
        EventSender::SendGlobalMetaEvent({isListStale ? "OnRefreshClubInfo" : "OnClubMembersChanged"});
    }

    static Routine Remove([[maybe_unused]] Ref<View> list, ClientModels::ClubMemberRequest him, std::string name) {
        const auto question = StringTableUtils::GetGlobalText("POPUP_CLUB_REMOVE_MEMBER_TEXT", {name});
        // Any answer but yes ends it here, before the server is asked.
        if (!(co_await PopupView::AnswerOf(MetaPopupUtils::OpenYesNo(question, nullptr))).To<bool>()) co_return;
        // After a refusal nobody is taken out of the list; the club's data is asked for again
        // instead.
        if (!co_await Ask(KorvaneClientAPI::ClubMemberRemove, him, {.refusals = ClubRequests::REMOVING}))
            co_return EventSender::SendGlobalMetaEvent({"OnRefreshClubInfo"});
        // The id goes out first, so that the member can be dropped before the general event has
        // the others look at the list.
        EventSender::SendGlobalMetaEvent({"OnRemoveClubMember", 0, him.targetUserId});
        EventSender::SendGlobalMetaEvent({"OnClubMembersChanged"});
    }
};
DESCRIBE(ClubMemberCellController, ClubRow)

}

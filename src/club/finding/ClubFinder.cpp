// How a player without a club finds one.

#include "analytics/AEUtils.h"
#include "analytics/SocialEvents.h"
#include "app/objects/MetaObjectUtils.h"
#include "app/requests/ClubRequests.h"
#include "club/finding/Choices.h"
#include "club/finding/DynamicScrollClubListCreator.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "engine/text/Trim.h"
#include "net/KorvaneClientAPI.h"
#include "state/Features.h"
#include "state/social/ClubForms.h"
#include "views/PopupView.h"
#include "wire/messages/Club.h"
#include "wire/messages/Common.h"

namespace Korvane {

using namespace ClientModels;

// The clubs that the server suggests or that a search finds, and those that have invited him.
class ClubFinderController : public View {
    // Suggestions, searches by name and searches by filter all land in the board's "response",
    // each replacing the one before, and ShowClubs draws whatever is there. Invitations are kept
    // apart in "invitedClubList", so a search doesn't lose them.
    OBJECT(ClubFinderController)

    // An empty name brings the suggestions back.
    Routine Search() {
        // Trimmed first, so a field with nothing but spaces counts as empty and brings the
        // suggestions back.
        const std::string name = Trim(Text("Search/Input Field"));
        if (name.empty()) co_return co_await Suggest();
        // A name that is too short isn't sent to the server. The answer then stays as it was
        // constructed and goes through the same steps below as one that came back.
        ServerAnswer<ClubSearchListResponse> answer;
        if (ClubForms::IsLongEnoughForSearch(name))
            answer = co_await Ask(KorvaneClientAPI::ClubSearchFromName, {.searchName = name},
                                  {.refusals = {{Error::INVALID_NAME_FORMAT_ERROR}}});
        // Without an answer an empty one takes its place. The report then counts 0 results, and
        // the clubs of the search before are replaced instead of staying on screen under a new
        // name.
        const ClubSearchListResponse found = answer ? *answer : ClubSearchListResponse();
        BiEventUtils::SendClubSearch({.contextId = found.analyticContextId,
                                      .sourceContextId = GetContextId(),
                                      .searchType = "name",
                                      .openType = "search",
                                      .resultCount = static_cast<int>(found.clubList.size()),
                                      .text = name});
        ClientAPI2Blackboard::ReplaceChild(&Board(), "response", found);
        // The two texts tell a search that found nothing from one that gave no answer.
        ShowClubs(answer ? "CLUB_EMPTY_SEARCH" : "CLUB_SEARCH_ERROR_TWO_CHARACTERS", "search");
    }

protected:
    void SetUp() override {
        // The list reads its clubs from its caller's board, so the caller has to be set before
        // Suggest or a tab fills it.
        Clubs().caller = sceneObject;
        OnClick("Tabs/Tab Join", [this] { ChooseTab("join_club"); });
        OnClick("Tabs/Tab Invites", [this] { ChooseTab("invites"); });
        OnClick("Search/Button Search", &ClubFinderController::Search);
        OnClick("Search/Button Filter", &ClubFinderController::Filter);
        OnClick("Button Ranking",
                [this] { OpenPopup("Popup Club League Calculate Scene", {{"enterType", "club_list"}}); });
        OnClick("Button FAQ", [this] { OpenPopup("Popup Club FAQ Scene"); });
        OnClick("Button Create", [this] { OpenPopup("Popup Club Create Scene"); });
        // One check drives both the button and its lock, so they can't disagree: a locked feature
        // disables the button and shows the lock with the level that is needed.
        const bool isLocked = BlackboardQueryUtils::IsLockedFeature(LockedFeatureType::CLUB);
        Find("Button Create").SetBool(!isLocked);
        SetActive("Button Create/Lock", isLocked);
        SetGlobalText("Button Create/Lock/Text", "BUTTON_CLUB_CREATE_LOCKED",
                      BlackboardQueryUtils::GetFeatureMinLevel(LockedFeatureType::CLUB));
        Suggest();
    }

private:
    DynamicScrollClubListCreator& Clubs() const { return *Find("List").Get<DynamicScrollClubListCreator>(); }

    Routine Suggest() {
        const auto answer = co_await Ask(KorvaneClientAPI::ClubListRequest, {}, {.apply = ClubRequests::TellDecline});
        // On a failure the board and the list stay as they are.
        if (!answer) co_return;
        ClientAPI2Blackboard::ReplaceChild(&Board(), "response", *answer);
        // Stored beside "response" and not just within it, because SetInviteList reads it from
        // there and a later search replaces "response".
        ClientAPI2Blackboard::SerializeList(&Board(), "invitedClubList", answer->invitedClubList);
        MetaObjectUtils::UpdateBadge(Find("Tabs/Tab Invites/Badge Area"), false,
                                     static_cast<int>(answer->invitedClubList.size()));
        ShowClubs("CLUB_EMPTY_SEARCH", "default");
    }

    Routine Filter() {
        // The popup is given this board and writes its answer there as "response" before it
        // closes. All that has to come back is whether there is something new to draw; after a
        // failed search the list is left alone.
        const Value hasSearched = co_await ShowPopup("Popup Club Search Scene", {{"callerBB", Ref(&Board())}});
        if (hasSearched.To<bool>()) ShowClubs("CLUB_EMPTY_SEARCH", "search");
    }

    void ChooseTab(const std::string& listType) {
        const bool showsInvites = listType == "invites";
        AEUtils::SendAE("client_click_club_list_tab", {{"list_type", listType}});
        SetActive("Search", !showsInvites);
        // A change of tab sends no request for clubs. Both lists are drawn from what the last
        // answers left on the board.
        if (!showsInvites) return ShowClubs("CLUB_EMPTY_SEARCH", "default");
        SetGlobalText("Text Empty", "CLUB_EMPTY_INVITES");
        Clubs().SetInviteList();
    }

    void ShowClubs(const std::string& emptyKey, const std::string& openType) const {
        SetGlobalText("Text Empty", emptyKey);
        // The answer's context id goes along to the rows, so that a tap on a club can be reported
        // together with the answer that offered it.
        Clubs().SetJoinClubList(Read<std::string>("response/analyticContextId", ""), openType);
    }
};
DESCRIBE(ClubFinderController, View, OPERATIONS(Search))

// Searches by what a club is like. Its "callerBB" gets the answer as "response", and it closes with true.
class PopupClubSearchController : public PopupView {
    OBJECT(PopupClubSearchController)

protected:
    void SetUp() override {
        // A dropdown gives back a position and not a value. Search looks the level and the join
        // type up by that position, so the lists offered here and those used there must keep the
        // same order.
        OfferChoices(Find("Club Level"), ClubForms::GetClubLevels(), "POPUP_CLUB_LEVEL_CHOICE");
        OfferChoices(Find("Restriction/Level"), ClubForms::MIN_PLAYER_LEVELS(), "POPUP_CLUB_LEVEL_CHOICE");
        OfferChoices(Find("Restriction/Join Type"), ClubForms::GetSearchedJoinTypeNames());
        SetActive("Restriction", ClubForms::ALLOWS_RESTRICTION());
        OnClick("Button OK", &PopupClubSearchController::Search);
    }

private:
    Routine Search() {
        using BlackboardQueryUtils::ItemAt;
        // Positions count from 0 and club levels from 1, so position 4 asks for level 5. This
        // holds as long as GetClubLevels lists the levels from 1 without gaps. The restrictions
        // are read even while "Restriction" is hidden; their dropdowns then still stand at the
        // first choice, where SetUp put them.
        const ClubSearchFilterRequest request{
            .minClubLevel = Find("Club Level").GetInt() + 1,
            .minPlayerLevel = ItemAt(ClubForms::MIN_PLAYER_LEVELS(), Find("Restriction/Level").GetInt(), 1),
            .clubJoinSearchType = ClubForms::GetSearchedJoinType(Find("Restriction/Join Type").GetInt()),
            .availableForMe = Find("Toggle Available").GetBool(),
            .friendsInside = Find("Toggle Friends").GetBool()};
        const auto answer = co_await Ask(KorvaneClientAPI::ClubSearchFromFilter, request);
        if (answer) {
            // Must come before CloseWith, since the caller redraws from its "response" as soon as
            // it gets true.
            ClientAPI2Blackboard::ReplaceChild(Read<Ref<Blackboard>>("callerBB"), "response", *answer);
            Report(request, *answer);
        }
        CloseWith(bool(answer));
    }

    void Report(const ClubSearchFilterRequest& request, const ClubSearchListResponse& answer) const {
        // The same event as for a search by name, but with the filters in place of the text. They
        // are taken from the request that was sent and not from the form, which could have been
        // changed while the answer was awaited.
        BiEventUtils::SendClubSearch({.contextId = answer.analyticContextId,
                                      .sourceContextId = GetContextId(),
                                      .searchType = "filter",
                                      .openType = "search",
                                      .resultCount = static_cast<int>(answer.clubList.size()),
                                      .minClubLevel = request.minClubLevel,
                                      .minPlayerLevel = request.minPlayerLevel,
                                      .clubType = BiEventUtils::LowerName(request.clubJoinSearchType),
                                      .isAvailableForMe = request.availableForMe,
                                      .isFriendsInside = request.friendsInside});
    }
};
DESCRIBE(PopupClubSearchController, PopupView)

}

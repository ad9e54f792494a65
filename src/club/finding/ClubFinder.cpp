// How a player without a club finds one.

#include "app/objects/MetaObjectUtils.h"
#include "club/finding/Choices.h"
#include "club/finding/DynamicScrollClubListCreator.h"
#include "engine/text/Trim.h"
#include "state/Features.h"
#include "state/Lists.h"
#include "views/Performing.h"
#include "views/PopupView.h"

namespace Korvane {

// The clubs that the server suggests or that a search finds, and those that have invited him.
class ClubFinderController : public View {
    OBJECT(ClubFinderController)

    // An empty name brings the suggestions back.
    Routine Search() {
        const std::string name = Trim(Text("Search/Input Field"));
        if (name.empty()) co_return co_await Suggest();
        co_await Request(this, "RequestClubSearchFromName", {{"searchName", name}});
        ReportSearch("name", name);
        ShowClubs(Read<std::string>("emptyStringKey", "CLUB_EMPTY_SEARCH"), "search");
    }

protected:
    void SetUp() override {
        Clubs().caller = sceneObject;
        OnClick("Tabs/Tab Join", [this] { ChooseTab("join_club"); });
        OnClick("Tabs/Tab Invites", [this] { ChooseTab("invites"); });
        OnClick("Search/Button Search", &ClubFinderController::Search);
        OnClick("Search/Button Filter", &ClubFinderController::Filter);
        OnClick("Button Ranking", [this] {
            OpenPopup("Popup Club League Calculate Scene", {{"enterType", "club_list"}});
        });
        OnClick("Button FAQ", [this] { OpenPopup("Popup Club FAQ Scene"); });
        OnClick("Button Create", [this] { OpenPopup("Popup Club Create Scene"); });
        Find("Button Create").SetBool(!BlackboardQueryUtils::IsLockedFeature(ClientModels::LockedFeatureType::CLUB));
        Suggest();
    }

private:
    DynamicScrollClubListCreator& Clubs() const { return *Find("List").Get<DynamicScrollClubListCreator>(); }

    Routine Suggest() {
        co_await Request(this, "RequestClubList");
        Perform(*this, "GetClubJoinListInfoBB");
        MetaObjectUtils::UpdateBadge(Find("Tabs/Tab Invites/Badge Area"), false, Read<int>("invitedClubCount"));
        ShowClubs("CLUB_EMPTY_SEARCH", "default");
    }

    Routine Filter() {
        const Value hasSearched = co_await ShowPopup("Popup Club Search Scene", {{"callerBB", Ref(&Board())}});
        if (!hasSearched.To<bool>()) co_return;
        ReportSearch("filter", "");
        ShowClubs("CLUB_EMPTY_SEARCH", "search");
    }

    void ChooseTab(const std::string& listType) {
        const bool showsInvites = listType == "invites";
        Perform(*this, "BI_client_click_club_list_tab", {{"listType", listType}});
        SetActive("Search", !showsInvites);
        if (!showsInvites) return ShowClubs("CLUB_EMPTY_SEARCH", "default");
        SetGlobalText("Text Empty", "CLUB_EMPTY_INVITES");
        Clubs().SetInviteList();
    }

    void ShowClubs(const std::string& emptyKey, const std::string& openType) const {
        SetGlobalText("Text Empty", emptyKey);
        Clubs().SetJoinClubList(Read<std::string>("biContextID", ""), openType);
    }

    void ReportSearch(const char* searchType, const std::string& name) {
        Perform(*this, "BI_client_club_search",
                {{"contextID", Read<std::string>("biContextID", "")},
                 {"searchType", searchType},
                 {"searchText", name},
                 {"openType", "search"},
                 {"minClubLevelValue", "biClubLevel"},
                 {"minPlayerLevelValue", "biPlayerLevel"},
                 {"joinSearchTypeValue", "biJoinSearchType"},
                 {"isAvailableForMeValue", "biIsAvailable"},
                 {"isFriendsInsideValue", "biIsFriendsInside"}});
    }
};
DESCRIBE(ClubFinderController, View, OPERATIONS(Search))

// Searches by what a club is like. What it finds goes to its "callerBB", and it closes with true.
class PopupClubSearchController : public PopupView {
    OBJECT(PopupClubSearchController)

protected:
    void SetUp() override {
        Perform(*this, "GetClubSearchPopupInfoBB");
        OfferChoices(Find("Club Level"), Read<List<int>>("clubLevelList"), "POPUP_CLUB_LEVEL_CHOICE");
        OfferChoices(Find("Restriction/Level"), Read<List<int>>("clubRestrictionLevelList"), "POPUP_CLUB_LEVEL_CHOICE");
        OfferChoices(Find("Restriction/Join Type"), Read<List<std::string>>("clubJoinTypeList"));
        SetActive("Restriction", Read<bool>("enableClubRestriction"));
        OnClick("Button OK", &PopupClubSearchController::Search);
    }

private:
    Routine Search() {
        co_await Request(this, "RequestClubSearchFromFilter",
                         {{"clubLevel", Find("Club Level").GetInt() + 1},
                          {"playerLevelRestrictionIndex", Find("Restriction/Level").GetInt()},
                          {"searchTypeIndex", Find("Restriction/Join Type").GetInt()},
                          {"isAvailable", Find("Toggle Available").GetBool()},
                          {"isFriendsInside", Find("Toggle Friends").GetBool()}});
        CloseWith(Read<bool>("isSuccess"));
    }
};
DESCRIBE(PopupClubSearchController, PopupView)

}

// The forms by which a club is founded and edited.

#include "app/requests/ClubRequests.h"
#include "club/finding/Choices.h"
#include "club/screen/ClubJoinButton.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/text/PlayerText.h"
#include "engine/text/Trim.h"
#include "engine/ui/control/InputField.h"
#include "net/KorvaneClientAPI.h"
#include "state/Lists.h"
#include "state/social/ClubForms.h"
#include "state/social/ClubMembership.h"
#include "views/PopupView.h"
#include "views/icons/MetaIconUtils.h"
#include "views/list/RecyclingList.h"
#include "wire/messages/Club.h"
#include "wire/messages/Common.h"

namespace Korvane {

// The symbols to choose from, in the recycling list beside it.
class DynamicScrollClubSymbolListCreator : public Component {
    OBJECT(DynamicScrollClubSymbolListCreator)

    std::string symbolFormat;  // of a symbol's name, with its number from 1
    // Set in the scene, like the format. The numbers run from 1 to this count without gaps, so a
    // symbol must exist for each.
    int symbolCount = 0;
    // The choice is kept as a name and not as a position, since that is what the club stores and
    // what TakeForm sends.
    std::string selectSymbolName;

    // Begins at the symbol that is chosen.
    void OnInitialize() {
        // May run more than once: ShowForm calls it again after it has set the chosen name, and
        // the items are then set anew.
        RecyclingList& list = *Get<RecyclingList>();
        list.SetItems(symbolCount, Bind(this, &DynamicScrollClubSymbolListCreator::InitSymbol));
        // The name is searched for by building each symbol's name in turn. If none matches, the
        // list isn't scrolled.
        for (int index = 0; index < symbolCount; ++index)
            if (GetSymbolName(index) == selectSymbolName) list.ScrollTo(index, 0.5f, 0.5f);
    }

private:
    // With the format "symbol_{}" index 0 gives "symbol_1". The format is known only at run time,
    // so fmt can't check it when compiling and throws if it is malformed.
    std::string GetSymbolName(int index) const { return fmt::format(fmt::runtime(symbolFormat), index + 1); }

    void InitSymbol(SceneObject& row, int index) {
        const Element cell = Element::Of(&row);
        const std::string name = GetSymbolName(index);
        SceneObject* const area = cell.Find("Symbol Area").GetObject();
        // The row may have shown another symbol before. Its icon has to go first, or the new one
        // would be added to it.
        for (const auto& before : area->GetChildren()) Destroy(*before);
        MetaIconUtils::MakeClubSymbolIconObject(name, area);
        cell.Find("Mark").SetActive(name == selectSymbolName);
        // The name is copied into the handler, because the local one is gone by the time of a tap.
        cell.OnClick([self = Ref(this), name] { self->Choose(name); });
    }

    void Choose(const std::string& name) {
        selectSymbolName = name;
        // Only rows in view have a mark to correct. The others get theirs from InitSymbol, which
        // compares with the new name when they are drawn.
        for (const RecyclingList::Row& row : Get<RecyclingList>()->GetVisibleRows())
            Element::Of(row.rectangle->sceneObject).Find("Mark").SetActive(GetSymbolName(row.index) == name);
    }
};
DESCRIBE(DynamicScrollClubSymbolListCreator, Component, FIELDS(symbolFormat, symbolCount), OPERATIONS(OnInitialize))

// What both forms have.
class PopupClubFormController : public PopupView {
    OBJECT(PopupClubFormController)

protected:
    void ShowForm(const std::string& symbol, int joinTypeIndex, int levelIndex, int watcherIndex) {
        // The name has to be set before OnInitialize, which scrolls to it and marks it.
        Symbols().selectSymbolName = symbol;
        Symbols().OnInitialize();
        LimitLetters("Input Message", ClubForms::LONGEST_MESSAGE());
        // The indices may be below 0 for a value that isn't on offer. OfferChoices raises them to
        // 0, so the first choice is shown.
        OfferChoices(Find("Restriction/Join Type"), ClubForms::GetJoinTypeNames(), joinTypeIndex);
        OfferChoices(Find("Restriction/Level"), ClubForms::MIN_PLAYER_LEVELS(), "POPUP_CLUB_LEVEL_CHOICE", levelIndex);
        OfferChoices(Find("Watcher"), ClubForms::WATCHER_DAYS(), "POPUP_CLUB_WATCHER_CHOICE", watcherIndex);
        // This just hides the two dropdowns. They are filled all the same, because TakeForm reads
        // them in either case.
        SetActive("Restriction", ClubForms::ALLOWS_RESTRICTION());
    }

    void LimitLetters(const char* field, int most) const {
        MetaContextElementUtils::SetInputFieldAttrribute(Find(field), most, ContentType::Standard);
    }

    // What was entered, for founding or editing. False, and the player has been told, when something lacks.
    template <class Request>
    bool TakeForm(const std::string& clubName, Request& request) const {
        using BlackboardQueryUtils::ItemAt;
        // The request is filled in before it is checked, so after false it holds refused values
        // and must not be sent. The message is trimmed first, and the trimmed text is both checked
        // and sent.
        request.motd = Trim(Text("Input Message"));
        request.symbol = Symbols().selectSymbolName;
        request.joinType = BlackboardQueryUtils::GetClubJoinType(Find("Restriction/Join Type").GetInt());
        request.minPlayerLevel = ItemAt(ClubForms::MIN_PLAYER_LEVELS(), Find("Restriction/Level").GetInt(), 1);
        request.watcher = ItemAt(ClubForms::WATCHER_DAYS(), Find("Watcher").GetInt());
        // The fault is the text to show, and an empty one means that there is none. The name comes
        // as a parameter of its own because the request for editing doesn't carry it.
        const std::string fault = ClubForms::FindFault(clubName, request.motd, request.symbol);
        if (!fault.empty()) GlobalErrorHandler::OpenAlertPopup(fault);
        return fault.empty();
    }

private:
    DynamicScrollClubSymbolListCreator& Symbols() const {
        return *Find("Symbols").Get<DynamicScrollClubSymbolListCreator>();
    }
};
DESCRIBE(PopupClubFormController, PopupView)

class PopupClubCreateController : public PopupClubFormController {
    OBJECT(PopupClubCreateController)

protected:
    void SetUp() override {
        ShowForm("", 0, 0, ClubForms::DEFAULT_WATCHER());
        LimitLetters("Input Name", ClubForms::LONGEST_NAME());
        SetGlobalText("Button OK/Text", "BUTTON_CLUB_CREATE_COST", ClubForms::CREATION_COST());
        OnClick("Button OK", &PopupClubCreateController::Create);
        // Create doesn't close the window itself. It stays open until this event tells that the
        // player has entered his club.
        OnMetaEvent("OnEnterMyClub", &PopupClubCreateController::Close);
    }

private:
    Routine Create() {
        using namespace BlackboardQueryUtils;
        // Trimmed once here, so the name that is checked is the one that is sent.
        ClientModels::ClubCreateRequest request{.name = Trim(Text("Input Name"))};
        if (!TakeForm(request.name, request)) co_return;
        const auto answer = co_await Ask(KorvaneClientAPI::CreateClub, request,
                                         {.refusals = ClubRequests::FOUNDING, .apply = EnterFoundedClub});
        // This refusal means that the server already counts the player as a member of a club. It
        // is handled like a success: his status is fetched, and he is welcomed to the club that he
        // has.
        const bool hasOne = answer.error.errorCode == ClientModels::Error::ALREADY_IN_CLUB_ERROR;
        if (answer) ClientAPI2Blackboard::SerializeChild(&Board(), "response", *answer);
        // Awaited before the welcome, so that the club status has been asked for by then.
        if (hasOne) co_await Ask(KorvaneClientAPI::UserClubStatusRequest, {}, {.apply = UpdateClubStatus});
        if (answer || hasOne) co_await WelcomeToClub(this);
    }
};
DESCRIBE(PopupClubCreateController, PopupClubFormController)

// All of its "clubInfo" but the name. Closes with true when that has changed.
class PopupClubEditController : public PopupClubFormController {
    OBJECT(PopupClubEditController)

protected:
    void SetUp() override {
        using ClientModels::ClubJoinType;
        // The stored values are turned into positions in the dropdowns. A join type other than
        // PUBLIC, UNKNOWN included, gives 1. With levels of 1, 10 and 20 on offer a stored 10
        // gives 1, while a stored 15 isn't found and ends at the first choice.
        ShowForm(Read<std::string>("clubInfo/symbol"),
                 Read<ClubJoinType>("clubInfo/joinType", ClubJoinType::UNKNOWN) == ClubJoinType::PUBLIC ? 0 : 1,
                 ClubForms::MIN_PLAYER_LEVELS().IndexOf(Read<int>("clubInfo/minPlayerLevel", 0)),
                 ClubForms::WATCHER_DAYS().IndexOf(Read<int>("clubInfo/watcher", 0)));
        SetText("Text Name", AsLetters(Read<std::string>("clubInfo/name")));
        // Put in as it is stored, without the AsLetters that the name gets, because TakeForm reads
        // this field back and its text is saved.
        SetText("Input Message", Read<std::string>("clubInfo/motd"));
        OnClick("Button OK", &PopupClubEditController::Save);
    }

private:
    Routine Save() {
        ClientModels::ClubUpdateRequest request{.clubId = Read<int64_t>("clubInfo/id")};
        // The name can't be edited here. It is passed just because the check asks for one.
        if (!TakeForm(Trim(Read<std::string>("clubInfo/name")), request)) co_return;
        // The club's record is taken before the request is sent, so the answer is applied to the
        // club that the form was opened for.
        const auto update = [club = Read<Ref<Blackboard>>("clubInfo")](const auto& answer) {
            BlackboardQueryUtils::UpdateEditedClub(club, answer);
        };
        // After a failure the form stays open with what was entered, and the player can try again.
        if (co_await Ask(KorvaneClientAPI::EditClub, request, {.refusals = ClubRequests::EDITING, .apply = update}))
            CloseWith(true);
    }
};
DESCRIBE(PopupClubEditController, PopupClubFormController)

}

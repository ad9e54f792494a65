// The forms by which a club is founded and edited.

#include "club/finding/Choices.h"
#include "club/screen/ClubJoinButton.h"
#include "core/text/PlayerText.h"
#include "engine/text/Trim.h"
#include "engine/ui/control/InputField.h"
#include "state/Lists.h"
#include "views/Performing.h"
#include "views/PopupView.h"
#include "views/icons/MetaIconUtils.h"
#include "views/list/RecyclingList.h"

namespace Korvane {

// The symbols to choose from, in the recycling list beside it.
class DynamicScrollClubSymbolListCreator : public Component {
    OBJECT(DynamicScrollClubSymbolListCreator)

    std::string symbolFormat;  // of a symbol's name, with its number from 1
    int symbolCount = 0;
    std::string selectSymbolName;

    // Begins at the symbol that is chosen.
    void OnInitialize() {
        RecyclingList& list = *Get<RecyclingList>();
        list.SetItems(symbolCount, Bind(this, &DynamicScrollClubSymbolListCreator::InitSymbol));
        for (int index = 0; index < symbolCount; ++index)
            if (GetSymbolName(index) == selectSymbolName) list.ScrollTo(index, 0.5f, 0.5f);
    }

private:
    std::string GetSymbolName(int index) const { return fmt::format(fmt::runtime(symbolFormat), index + 1); }

    void InitSymbol(SceneObject& row, int index) {
        const Element cell = Element::Of(&row);
        const std::string name = GetSymbolName(index);
        SceneObject* const area = cell.Find("Symbol Area").GetObject();
        for (const auto& before : area->GetChildren()) Destroy(*before);
        MetaIconUtils::MakeClubSymbolIconObject(name, area);
        cell.Find("Mark").SetActive(name == selectSymbolName);
        cell.OnClick([self = Ref(this), name] { self->Choose(name); });
    }

    void Choose(const std::string& name) {
        selectSymbolName = name;
        for (const RecyclingList::Row& row : Get<RecyclingList>()->GetVisibleRows())
            Element::Of(row.rectangle->sceneObject).Find("Mark").SetActive(GetSymbolName(row.index) == name);
    }
};
DESCRIBE(DynamicScrollClubSymbolListCreator, Component, FIELDS(symbolFormat, symbolCount), OPERATIONS(OnInitialize))

// What both forms have. A subclass lets its task leave the choices in the blackboard.
class PopupClubFormController : public PopupView {
    OBJECT(PopupClubFormController)

protected:
    void ShowForm(const std::string& symbol, int joinTypeIndex, int levelIndex, int watcherIndex) {
        Symbols().selectSymbolName = symbol;
        Symbols().OnInitialize();
        LimitLetters("Input Message", Read<int>("clubMessageMaxLegnth"));
        OfferChoices(Find("Restriction/Join Type"), Read<List<std::string>>("clubJoinTypeList"), joinTypeIndex);
        OfferChoices(Find("Restriction/Level"), Read<List<int>>("requiredLevelList"), "POPUP_CLUB_LEVEL_CHOICE",
                     levelIndex);
        OfferChoices(Find("Watcher"), Read<List<int>>("watcherDayList"), "POPUP_CLUB_WATCHER_CHOICE", watcherIndex);
        SetActive("Restriction", Read<bool>("enableClubRestriction"));
    }

    void LimitLetters(const char* field, int most) const {
        MetaContextElementUtils::SetInputFieldAttrribute(Find(field), most, ContentType::Standard);
    }

    // Leaves what was entered where the tasks look for it. False, and the player has been told, when something lacks.
    bool TakeForm(const std::string& clubName) {
        using BlackboardQueryUtils::ItemAt;
        Write("clubName", Trim(clubName));
        Write("message", Trim(Text("Input Message")));
        Write("symbol", Symbols().selectSymbolName);
        Write("joinTypeIndex", Find("Restriction/Join Type").GetInt());
        Write("minLevel", ItemAt(Read<List<int>>("requiredLevelList"), Find("Restriction/Level").GetInt(), 1));
        Write("watcher", ItemAt(Read<List<int>>("watcherDayList"), Find("Watcher").GetInt()));
        return Perform(*this, "CheckCreateClubException");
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
        Perform(*this, "GetClubCreatePopupInfoInfo");
        ShowForm("", 0, 0, Read<int>("defaultWatcherIndex"));
        LimitLetters("Input Name", Read<int>("clubNameMaxLength"));
        SetGlobalText("Button OK/Text", "BUTTON_CLUB_CREATE_COST", Read<int64_t>("/values/club/CREATION_COST"));
        OnClick("Button OK", &PopupClubCreateController::Create);
        OnMetaEvent("OnEnterMyClub", &PopupClubCreateController::Close);
    }

private:
    Routine Create() {
        if (!TakeForm(Text("Input Name"))) co_return;
        co_await Request(this, "CreateClub");
        if (Read<bool>("isClosePopup")) co_await Request(this, "RequestUserClubStatus");
        if (Read<bool>("isSuccess") || Read<bool>("isClosePopup")) co_await WelcomeToClub(this);
    }
};
DESCRIBE(PopupClubCreateController, PopupClubFormController)

// All of its "clubInfo" but the name. Closes with true when that has changed.
class PopupClubEditController : public PopupClubFormController {
    OBJECT(PopupClubEditController)

protected:
    void SetUp() override {
        Perform(*this, "GetClubEditPopupInfoBB", {{"clubInfoValue", "clubInfo"}});
        ShowForm(Read<std::string>("clubInfo/symbol"), Read<int>("joinTypeIndex"), Read<int>("requiredLevelIndex"),
                 Read<int>("watcherIndex"));
        SetText("Text Name", AsLetters(Read<std::string>("clubInfo/name")));
        SetText("Input Message", Read<std::string>("clubInfo/motd"));
        OnClick("Button OK", &PopupClubEditController::Save);
    }

private:
    Routine Save() {
        if (!TakeForm(Read<std::string>("clubInfo/name"))) co_return;
        co_await Request(this, "EditClub", {{"clubBB", Read<Ref<Blackboard>>("clubInfo")}});
        if (Read<bool>("isSuccess")) CloseWith(true);
    }
};
DESCRIBE(PopupClubEditController, PopupClubFormController)

}

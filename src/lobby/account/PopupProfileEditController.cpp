#include "analytics/AEUtils.h"
#include "core/files/PlayerPrefsUtils.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Integer.h"
#include "engine/device/NativeSide.h"
#include "engine/ui/control/TextEdit.h"
#include "state/rules/CountryUtils.h"
#include "views/MetaContextElementUtils.h"
#include "views/PopupView.h"
#include "views/icons/ProfilePicture.h"
#include "views/list/RecyclingList.h"

namespace Korvane {

namespace {

// The form of the player's own profile. Its graph sends what UpdateEditInfo has written, and the photo.
class PopupProfileEditController : public PopupView {
    OBJECT(PopupProfileEditController)

    std::vector<std::string> genderDropDownOptions;  // in the order of Gender

    void UpdateProfileValues() {
        prevName = StringTable::BadWordFilter(Read<std::string>("/me/name"));
        prevAge = Read<int>("/me/age");
        SetText("Name/Input Field", prevName);
        SetText("Comment/Input Field", StringTable::BadWordFilter(Read<std::string>("/me/message")));
        SetText("Age/Input Field", std::to_string(prevAge));
        Find("Gender/Dropdown").SetInt(static_cast<int>(Read<ClientModels::Gender>("/me/gender")));
        UpdatePhoto();
        UpdateCountry(Read<std::string>("/me/countrySelected"));
        UpdateNudgeCooltime();
    }

    void UpdatePhoto() const { Find("Profile Picture").Get<ProfilePicture>()->Show(Read<Ref<Blackboard>>("/me")); }

    void UpdateCountry(std::string countryCode) const {
        Write("countryCode", countryCode);
        const Element button = Find("Country/Button Country");
        const bool isKnown = CountryUtils::ExistCountryCode(countryCode);
        button.Find("Icon").SetActive(isKnown);
        if (!isKnown) return button.Find("Text").SetText("-");
        button.Find("Text").SetGlobalText("POPUP_PROFILE_EDIT_COUNTRY_TEXT", CountryUtils::GetCountryName(countryCode));
        MetaContextElementUtils::SetContextCountryImage(button.Find("Icon"), countryCode);
    }

    // Who has been here isn't urged to come for a while.
    void UpdateNudgeCooltime() const {
        PlayerPrefsUtils::SetInt64("FTUE_NUDGE_CLICK_CLOSE_ENABLE", TimeUtils::GetTimeStamp());
    }

    void UpdateEditInfo() const {
        const std::string name = Text("Name/Input Field");
        Write("name", name.empty() ? prevName : name);
        Write("age", ParseInteger<int>(Text("Age/Input Field")).value_or(prevAge));
        Write("comment", Text("Comment/Input Field"));
        Write("gender", static_cast<ClientModels::Gender>(Find("Gender/Dropdown").GetInt()));
    }

    void OnSaved(bool isSuccess) {
        Find("Button Save").SetBool(true);
        if (isSuccess) Close();
        else ShowMessage(StringTableUtils::GetGlobalText("POPUP_PROFILE_EDIT_REFUSED"));
    }
    // The server may reward the first one.
    void OnPhotoChanged(int64_t reward) const {
        UpdatePhoto();
        if (reward > 0) AEUtils::SendAE("client_change_photo_reward", {{"earn_coin", reward}});
    }
    void OnNoPhoto() const { ShowMessage(StringTableUtils::GetGlobalText("POPUP_PROFILE_EDIT_NO_PHOTO")); }

protected:
    void SetUp() override {
        using namespace MetaContextElementUtils;
        SetInputFieldAttrribute(Find("Name/Input Field"), 20, ContentType::Standard);
        SetInputFieldAttrribute(Find("Comment/Input Field"), 30, ContentType::Standard);
        SetInputFieldAttrribute(Find("Age/Input Field"), 3, ContentType::IntegerNumber);
        SetDropdownStringOptions(Find("Gender/Dropdown"), genderDropDownOptions);
        OnClick("Button Save", [this] {
            Find("Button Save").SetBool(false);  // until the answer
            Root().Send({"OnSave"});
        });
        SetActive("Button Change Photo", NativeSide::Current());  // only a phone gives one
        OnClick("Button Change Photo", [this] { Root().Send({"OnChangePhoto"}); });
        OnClick("Country/Button Country", [this] {
            OpenPopup("Popup Select Country Scene", {{"countryCode", Read<std::string>("countryCode")}});
        });
        OnMetaEvent("OnSelectCountry",
                    [this](const EventData& event) { UpdateCountry(event.value.To<std::string>()); });
        UpdateProfileValues();
    }

private:
    std::string prevName;
    int prevAge = 0;
};
DESCRIBE(PopupProfileEditController, PopupView, FIELDS(genderDropDownOptions),
         OPERATIONS(UpdateProfileValues, UpdatePhoto, UpdateCountry, UpdateNudgeCooltime, UpdateEditInfo, OnSaved,
                    OnPhotoChanged, OnNoPhoto))

class PopupSelectCountryCellController : public View {
    OBJECT(PopupSelectCountryCellController)

    void Refresh(std::string code, int index, int selectIndex) {
        countryCode = std::move(code);
        SetGlobalText("Text Country", "POPUP_SELECT_COUNTRY_CELL_TEXT", CountryUtils::GetCountryName(countryCode));
        MetaContextElementUtils::SetContextCountryImage(Find("Icon"), countryCode);
        const bool isSelect = index == selectIndex;
        SetActive("Base Cell Select", isSelect);
        SetActive("Base Cell 1", !isSelect && index % 2 == 0);
        SetActive("Base Cell 2", !isSelect && index % 2 == 1);
    }
    void OnSelect() const { EventSender::SendGlobalMetaEvent({"OnSelectCountry", 0, countryCode}); }

protected:
    void SetUp() override { OnClick("", &PopupSelectCountryCellController::OnSelect); }

private:
    std::string countryCode;
};
DESCRIBE(PopupSelectCountryCellController, View, OPERATIONS(Refresh, OnSelect))

// All countries, beginning at "countryCode". It closes when one is chosen.
class PopupSelectCountryController : public PopupView {
    OBJECT(PopupSelectCountryController)

    void InitCountryList(std::string initCountryCode) const {
        const std::vector<std::string>& codes = CountryUtils::GetCountryCodeList();
        const auto found = std::ranges::find(codes, initCountryCode);
        const int selected = found == codes.end() ? -1 : static_cast<int>(found - codes.begin());
        const Ref list = Find("Select Country Contents Area").Get<RecyclingList>();
        list->SetItems<PopupSelectCountryCellController>(
            codes.size(), [&codes, selected](auto& cell, int index) { cell.Refresh(codes[index], index, selected); });
        if (selected >= 0) list->ScrollTo(selected, 0.5f, 0.5f);
    }

protected:
    void SetUp() override {
        InitCountryList(Read<std::string>("countryCode", ""));
        OnMetaEvent("OnSelectCountry", &PopupView::Close);
    }
};
DESCRIBE(PopupSelectCountryController, PopupView, OPERATIONS(InitCountryList))

}

}

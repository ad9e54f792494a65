#include "app/objects/MetaObjectUtils.h"
#include "core/text/StringTableUtils.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Lists.h"
#include "views/PopupView.h"

// The prizes of several plays in a row, and their sum. One scene serves the features that have such.
namespace Korvane {

using BlackboardQueryUtils::ItemAt;
using StringTableUtils::GetGlobalText;

class TotalResultPopupController : public PopupView {
    OBJECT(TotalResultPopupController)

protected:
    // Its keys begin with the prefix, but for those of its buttons.
    struct Feature {
        const char *prizeList, *prefix, *collectKey, *okayKey;
    };
    virtual Feature GetFeature() const = 0;
    virtual std::string GetTypeText(int index) const = 0;
    virtual std::string GetWinText(int index) const = 0;
    virtual std::string GetPrizeText(int index) const { return GetGlobalText("COMMA_STYLE_COIN", {prizeList[index]}); }

    void SetUp() override {
        const Feature feature = GetFeature();
        const std::string prefix = feature.prefix;
        prizeList = Read<List<int64_t>>(feature.prizeList);
        SetGlobalText("Title Area Full/Text", prefix + "TITLE");
        SetGlobalText("Text Result", prefix + "INFO", static_cast<int>(prizeList.size()));
        int64_t sum = 0;
        for (int index = 0; index < std::ssize(prizeList); ++index) {
            AddRow(index);
            sum += prizeList[index];
        }
        SetGlobalText("Total Result/Text", prefix + "TOTAL");
        SetGlobalText("Total Result/Text Coin", "COMMA_STYLE_COIN", sum);
        SetActive("Total Result/Text", sum != 0);
        SetActive("Total Result/Text Coin", sum != 0);
        SetActive("Total Result/Text Better Luck", sum == 0);
        SetGlobalText("Button Yellow/Text", sum > 0 ? feature.collectKey : feature.okayKey);
        OnClick("Button Yellow", &PopupView::Close);
        GSManager::Play("Collecting_Game_Scratcher_Result_Appear");
    }
    void OnBack() override { Close(); }

    // The name of a win from 1, the least that has one, to 5; empty for any other.
    static std::string GetSizeText(std::string_view keyFormat, int size) {
        static constexpr const char* SIZES[] = {"BIG", "SUPER_BIG", "MEGA", "SUPER_MEGA", "EPIC"};
        if (size < 1 || size > std::ssize(SIZES)) return "";
        return GetGlobalText(fmt::format(fmt::runtime(keyFormat), SIZES[size - 1]));
    }
    // A list of numbers, or of the values of any enumeration. 0 where it has none.
    int GetNumberAt(std::string_view listKey, int index) const {
        const Variable* const list = Board().GetVariable(listKey);
        return list ? ItemAt(list->GetValue().To<List<int>>(), index) : 0;
    }

    List<int64_t> prizeList;

private:
    void AddRow(int index) const {
        const Element row = Element::Of(
            MetaObjectUtils::MakePrefab("Popup Contents Total Result Cell", Find("Scroll Rect/Contents").GetObject()));
        row.Find("Text Name").SetText(GetTypeText(index));
        row.Find("Text Win").SetText(GetWinText(index));
        row.Find("Text Result").SetText(GetPrizeText(index));
    }
};
DESCRIBE(TotalResultPopupController, PopupView)

class TotalResultPopupControllerDailySpin : public TotalResultPopupController {
    OBJECT(TotalResultPopupControllerDailySpin)

protected:
    Feature GetFeature() const override {
        return {"_prizeList", "POPUP_DAILY_SPINS_TOTAL_RESULT_", "POPUP_DAILY_SPINS_TOTAL_RESULT_COLLECT",
                "POPUP_DAILY_SPINS_TOTAL_RESULT_OKAY"};
    }
    std::string GetTypeText(int) const override { return GetGlobalText("POPUP_DAILY_SPINS_TOTAL_RESULT_TYPE"); }
    std::string GetWinText(int index) const override {
        const bool isJackpot = ItemAt(Read<List<bool>>("_isJackpotList", {}), index);
        return isJackpot ? GetGlobalText("POPUP_DAILY_SPINS_TOTAL_RESULT_JACKPOT_WIN") : "";
    }
};
DESCRIBE(TotalResultPopupControllerDailySpin, TotalResultPopupController)

class TotalResultPopupControllerHogDeal : public TotalResultPopupController {
    OBJECT(TotalResultPopupControllerHogDeal)

protected:
    Feature GetFeature() const override {
        return {"prizeList", "POPUP_HOG_DEAL_TOTAL_RESULT_", "POPUP_HOG_DEAL_TOTAL_RESULT_COLLECT",
                "POPUP_HOG_DEAL_TOTAL_RESULT_OKAY"};
    }
    std::string GetTypeText(int index) const override {
        return GetGlobalText("POPUP_HOG_DEAL_TOTAL_RESULT_ROUND", {index + 1});
    }
    std::string GetWinText(int index) const override {
        return GetSizeText("POPUP_HOG_DEAL_TOTAL_RESULT_{0}_WIN", GetNumberAt("jackpotTypeList", index));
    }
};
DESCRIBE(TotalResultPopupControllerHogDeal, TotalResultPopupController)

class TotalResultPopupControllerScratcher : public TotalResultPopupController {
    OBJECT(TotalResultPopupControllerScratcher)

protected:
    Feature GetFeature() const override {
        return {"_prizeList", "COLLECTING_GAME_TOTAL_RESULT_", "COLLECTING_GAME_COLLECT_BUTTON_TEXT",
                "COLLECTING_GAME_OKAY_BUTTON_TEXT"};
    }
    std::string GetTypeText(int index) const override {
        return GetGlobalText("COLLECTING_GAME_TOTAL_RESULT_NAME",
                             {ItemAt(Read<List<std::string>>("_scratcherNameList", {}), index)});
    }
    std::string GetWinText(int index) const override {
        return GetSizeText("COLLECTING_GAME_RESULT_{0}_WIN", GetNumberAt("_winTypeList", index) - 1);
    }
    std::string GetPrizeText(int index) const override {
        return prizeList[index] == 0 ? GetGlobalText("COLLECTING_GAME_LOSE_TEXT")
                                     : TotalResultPopupController::GetPrizeText(index);
    }
    void OnClose() override { EventSender::SendEvent(GetCaller(), {"OnRefresh"}); }
};
DESCRIBE(TotalResultPopupControllerScratcher, TotalResultPopupController)

// Adds the controller of the feature that has opened the scene.
class TotalResultControllerSetter : public View {
    OBJECT(TotalResultControllerSetter)

protected:
    void SetUp() override {
        if (Read<bool>("_isFromDailySpin", false))
            sceneObject->Add<TotalResultPopupControllerDailySpin>().InitProperty();
        else if (Read<bool>("_isFromHogDeal", false))
            sceneObject->Add<TotalResultPopupControllerHogDeal>().InitProperty();
        else sceneObject->Add<TotalResultPopupControllerScratcher>().InitProperty();
    }
};
DESCRIBE(TotalResultControllerSetter, View)

}

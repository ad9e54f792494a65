/*
 * Lists the prizes of several plays in a row, with their sum below. The base controller builds the
 * popup from a Feature, which names the list of prizes and the texts, and from GetPlay, which a
 * subclass answers for one play. The list of prizes decides how many rows there are, and the lists
 * of names or wins are read beside it by the same index. TotalResultControllerSetter chooses the
 * subclass by flags on the blackboard. The free functions that fill rows and the total need only
 * an Element, not a controller.
 */
#include "app/objects/MetaObjectUtils.h"
#include "core/text/StringTableUtils.h"
#include "engine/ui/control/ScrollView.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Lists.h"
#include "views/PopupView.h"
#include "views/rewards/popups/TotalResult.h"

// One scene serves all features that have such.
namespace Korvane {

using BlackboardQueryUtils::ItemAt;
using StringTableUtils::GetGlobalText, StringTableUtils::GetString;

namespace {

// The name of a win from 1, the least that has one, to 5; empty for any other.
std::string GetSizeText(std::string_view keyFormat, int size, StringTableType table = StringTableType::Global) {
    static constexpr const char* SIZES[] = {"BIG", "SUPER_BIG", "MEGA", "SUPER_MEGA", "EPIC"};
    // Checked before the index is taken, as a play without a named win comes here with 0 or less.
    if (size < 1 || size > std::ssize(SIZES)) return "";
    // Size 3 with "POPUP_HOG_DEAL_TOTAL_RESULT_{0}_WIN" gives the key
    // "POPUP_HOG_DEAL_TOTAL_RESULT_MEGA_WIN". The format is known only when the program runs,
    // hence fmt::runtime.
    return GetString(table, fmt::format(fmt::runtime(keyFormat), SIZES[size - 1]));
}
std::string GetCoinText(int64_t coins, StringTableType table = StringTableType::Global) {
    return GetString(table, "COMMA_STYLE_COIN", {coins});
}

}

// winType lies one above the sizes of GetSizeText: 2 is "BIG", 6 is "EPIC", and 0 and 1 leave the
// win empty. A prize of 0 or less shows the text for a loss instead of coins.
PlayResult PlayResult::OfScratcher(const std::string& name, int64_t prize, int winType, StringTableType table) {
    return {GetString(table, "COLLECTING_GAME_TOTAL_RESULT_NAME", {name}),
            GetSizeText("COLLECTING_GAME_RESULT_{0}_WIN", winType - 1, table),
            prize > 0 ? GetCoinText(prize, table) : GetString(table, "COLLECTING_GAME_LOSE_TEXT")};
}

void AddPlayResult(const Element& popup, const PlayResult& play) {
    // Each call adds a row and none is removed, so a popup must be filled once.
    const Element row = Element::Of(MetaObjectUtils::MakePrefab("Popup Contents Total Result Cell",
                                                                popup.Find("Scroll Rect/Contents").GetObject()));
    row.Find("Text Name").SetText(play.name);
    row.Find("Text Win").SetText(play.win);
    row.Find("Text Result").SetText(play.prize);
}

void ShowTotalPrize(const Element& popup, int64_t sum, StringTableType table) {
    const Element total = popup.Find("Total Result");
    total.Find("Text Coin").SetText(GetCoinText(sum, table));
    // The sum and its label give way to the wish for better luck at exactly 0.
    for (const char* const name : {"Text", "Text Coin"}) total.Find(name).SetActive(sum != 0);
    total.Find("Text Better Luck").SetActive(sum == 0);
}

class TotalResultPopupController : public PopupView {
    OBJECT(TotalResultPopupController)

protected:
    // Its keys begin with the prefix, but for those of its buttons.
    struct Feature {
        // prizeList is a key of the blackboard, the others belong to texts. The button takes
        // collectKey when the sum is above 0, and okayKey otherwise.
        const char *prizeList, *prefix, *collectKey, *okayKey;
    };
    virtual Feature GetFeature() const = 0;
    // Called by SetUp for each index of prizeList, so an override may use prizeList[index] without
    // a check. Other lists may be shorter.
    virtual PlayResult GetPlay(int index) const = 0;

    void SetUp() override {
        const Feature feature = GetFeature();
        const std::string prefix = feature.prefix;
        // Has to be filled before the loop, as the overrides of GetPlay read their prize from this
        // member.
        prizeList = Read<List<int64_t>>(feature.prizeList);
        SetGlobalText("Title Area Full/Text", prefix + "TITLE");
        SetGlobalText("Text Result", prefix + "INFO", static_cast<int>(prizeList.size()));
        int64_t sum = 0;
        for (int index = 0; index < std::ssize(prizeList); ++index) {
            AddPlayResult(Root(), GetPlay(index));
            sum += prizeList[index];
        }
        SetGlobalText("Total Result/Text", prefix + "TOTAL");
        ShowTotalPrize(Root(), sum);
        SetGlobalText("Button Yellow/Text", sum > 0 ? feature.collectKey : feature.okayKey);
        OnClick("Button Yellow", &PopupView::Close);
        GSManager::Play("Collecting_Game_Scratcher_Result_Appear");
        // Started and not awaited, so SetUp ends at once while the list stays locked for a second.
        EnableRect(1).Start();
    }
    void OnBack() override { Close(); }

    // A list of numbers, or of the values of any enumeration. 0 where it has none.
    int GetNumberAt(std::string_view listKey, int index) const {
        const Variable* const list = Board().GetVariable(listKey);
        return list ? ItemAt(list->GetValue().To<List<int>>(), index) : 0;
    }

    // The list stands still until its sum has been seen.
    Routine EnableRect(float delay) {
        const Ref list = Find("Scroll Rect").Get<ScrollView>();
        list->SetEnabled(false);
        co_await Seconds(delay);
        list->SetEnabled(true);
    }

    List<int64_t> prizeList;
};
DESCRIBE(TotalResultPopupController, PopupView)

class TotalResultPopupControllerDailySpin : public TotalResultPopupController {
    OBJECT(TotalResultPopupControllerDailySpin)

protected:
    Feature GetFeature() const override {
        return {"_prizeList", "POPUP_DAILY_SPINS_TOTAL_RESULT_", "POPUP_DAILY_SPINS_TOTAL_RESULT_COLLECT",
                "POPUP_DAILY_SPINS_TOTAL_RESULT_OKAY"};
    }
    PlayResult GetPlay(int index) const override {
        const bool isJackpot = ItemAt(Read<List<bool>>("_isJackpotList", {}), index);
        // All rows bear the same name. A prize of 0 is written as coins here, unlike in
        // OfScratcher, which has a text for a loss.
        return {GetGlobalText("POPUP_DAILY_SPINS_TOTAL_RESULT_TYPE"),
                isJackpot ? GetGlobalText("POPUP_DAILY_SPINS_TOTAL_RESULT_JACKPOT_WIN") : "",
                GetCoinText(prizeList[index])};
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
    PlayResult GetPlay(int index) const override {
        // The index begins at 0 and the rounds at 1. The numbers of "jackpotTypeList" go to
        // GetSizeText as they are, so 1 is already "BIG".
        return {GetGlobalText("POPUP_HOG_DEAL_TOTAL_RESULT_ROUND", {index + 1}),
                GetSizeText("POPUP_HOG_DEAL_TOTAL_RESULT_{0}_WIN", GetNumberAt("jackpotTypeList", index)),
                GetCoinText(prizeList[index])};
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
    PlayResult GetPlay(int index) const override {
        // The type of win is passed on unchanged, because OfScratcher itself takes the one off.
        return PlayResult::OfScratcher(ItemAt(Read<List<std::string>>("_scratcherNameList", {}), index),
                                       prizeList[index], GetNumberAt("_winTypeList", index));
    }
    // Of the three features, this one alone has its caller refresh when the popup closes.
    void OnClose() override { EventSender::SendEvent(GetCaller(), {"OnRefresh"}); }
};
DESCRIBE(TotalResultPopupControllerScratcher, TotalResultPopupController)

// Adds the controller of the feature that has opened the scene.
class TotalResultControllerSetter : public View {
    OBJECT(TotalResultControllerSetter)

protected:
    void SetUp() override {
        // The first flag that is set wins. With neither, the plays are taken for scratchers.
        if (Read<bool>("_isFromDailySpin", false))
            sceneObject->Add<TotalResultPopupControllerDailySpin>().InitProperty();
        else if (Read<bool>("_isFromHogDeal", false))
            sceneObject->Add<TotalResultPopupControllerHogDeal>().InitProperty();
        else sceneObject->Add<TotalResultPopupControllerScratcher>().InitProperty();
    }
};
DESCRIBE(TotalResultControllerSetter, View)

}

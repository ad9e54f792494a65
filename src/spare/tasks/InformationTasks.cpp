/*
 * Runs popups that explain something in numbered pages, and works out the booster figures for
 * coins and gems. SetInformationPopupData writes the formats and the arguments of the pages to the
 * popup's blackboard. InitInformationPopup, on the popup's side, reads the arguments back from
 * there, so they have to be set first; it makes the dots and the texts and turns clicks into graph
 * events. UpdateInformationPopup shows the page at the current index and has to run again whenever
 * the index changes.
 */
#include "engine/motion/animator/Animator.h"
#include "engine/text/Format.h"
#include "state/PassiveEventManager.h"
#include "state/rules/NumberUtils.h"
#include "state/shop/Shops.h"
#include "tasks/ViewTask.h"
#include "views/popups/InformationPage.h"
#include "wire/enums/Event.h"
#include "wire/enums/Shop.h"

// Popups that explain something page by page, and what boosters promise there.
namespace Korvane::MetaGame::Tasks::Actions {

using namespace MetaTasks;

namespace {

constexpr std::string_view TASK_NAMESPACE = "Korvane.MetaGame.Tasks.Actions";

using Arguments = List<List<Value>>;

// Callers count pages from 0 and the number goes in unchanged, so prefabs and texts have to be
// numbered from 0 as well.
Text Fill(const Text& format, int page) {
    const Value number = page;
    return FormatText(format, {&number, 1}, FormatValue);
}

// Of a booster's first segment.
int64_t GetBoosterNumerator(Blackboard* booster, ItemType item) {
    const auto settings = ReadValue<BlackboardList>(GetItemFromProduct(booster, item), "setting");
    return ReadValue<int64_t>(ItemAt(settings, 0), "multiplierNumerator");
}

// Each active event works on the result of the one before, so events worth two and three times
// give six times together. An event that isn't active leaves the number alone.
int64_t RaiseByEvents(int64_t numerator, std::initializer_list<EventInfoType> events) {
    for (const EventInfoType type : events)
        if (const EventRef event = PassiveEventManager::GetActiveEventInfo(type))
            numerator = NumberUtils::GetMultiplierNumeratorValue(
                numerator, PassiveEventManager::GetEventInfoMultiplierNumerator(event));
    return numerator;
}

// Names of variables become what these hold now.
void SetArguments(Blackboard& popup, const char* key, const List<List<Text>>& names, const Blackboard& board) {
    // Without names the key isn't touched, so the popup keeps whatever was set there earlier.
    if (names.empty()) return;
    auto arguments = Arguments::Empty();
    for (const List<Text>& page : names) {
        List<Value> values;
        for (const Text& name : page) {
            const Variable* const variable = board.GetVariable(name);
            // An unknown name still adds an empty value, which keeps the places of the others: if
            // the second of three variables is absent, the third remains the third argument.
            values.push_back(variable ? variable->GetValue() : Value());
        }
        arguments.push_back(values);
    }
    BlackboardUtils::SetOrCreateValue(&popup, key, arguments);
}

ACTION(GetCoinBoosterInformation, "Get Coin Booster Information", Board coinProduct, Board coinBoosterProduct,
       Out<int64_t> maxCoin, Out<int64_t> totalCoins, Out<int64_t> maxMultiplier) {
    const int64_t coins = totalCoins = GetCoinProductPredictCoin(coinProduct).totalItemCoins;
    // The graph gets the booster's own multiplier here, before any event. Events raise only
    // maxCoin below, so the two outputs differ while one is on.
    const int64_t numerator = maxMultiplier =
        GetBoosterNumerator(coinBoosterProduct, ItemType::CREDIT_MULTIPLIER_WHEEL);
    maxCoin = NumberUtils::GetMultiplierNumeratorValue(
        coins, RaiseByEvents(numerator, {EventInfoType::CREDIT_MULTIPLIER_WHEEL_MULTIPLY,
                                         EventInfoType::COIN_SHOP_EVENT_MULTIPLY}));
};

// Works as for coins, except that the graph supplies the base amount and it isn't worked out from
// the product.
ACTION(GetGemBoosterInformation, "Get Gem Booster Information", [[maybe_unused]] Board gemProduct,
       Board gemBoosterProduct, int64_t totalBaseGem, Out<int64_t> maxGem, Out<int64_t> maxMultiplier) {
    const int64_t numerator = maxMultiplier = GetBoosterNumerator(gemBoosterProduct, ItemType::GEM_BOOSTER);
    maxGem = NumberUtils::GetMultiplierNumeratorValue(
        totalBaseGem,
        RaiseByEvents(numerator, {EventInfoType::GEM_BOOSTER_MULTIPLY, EventInfoType::GEM_SHOP_EVENT_MULTIPLY}));
};

ACTION(SetInformationPopupData, "Set Information Popup Data", ObjectRef targetPopupObj, Text bundle,
       bool combineApplicationType, int pageCount, Text dotPrefabFormat, Text infoPrefabFormat, Text infoTextFormat,
       List<List<Text>> argsValue, List<List<Text>> datasValue) {
    Blackboard* const popup = targetPopupObj ? Blackboard::Of(*targetPopupObj) : nullptr;
    // Without a target, or with one that has no blackboard, nothing is set and the graph isn't
    // told.
    if (!popup) return;
    const auto set = [popup](const char* key, const auto& value) {
        BlackboardUtils::SetOrCreateValue(popup, key, value);
    };
    set("pageCount", pageCount);
    set("bundle", MetaObjectUtils::GetBundleName(combineApplicationType, bundle));
    set("dotPrefabFormat", dotPrefabFormat);
    set("infoPrefabFormat", infoPrefabFormat);
    set("infoTextFormat", infoTextFormat);
    // Names are looked up on the caller's board and the values found are stored on the popup's.
    // They are a snapshot: a variable that changes later doesn't change the popup.
    SetArguments(*popup, "argsList", argsValue, *self.board);
    SetArguments(*popup, "datasList", datasValue, *self.board);
};

ACTION(InitInformationPopup, "Init Information Popup", Text dotPrefabFormat, Text infoTextFormat, int pageCount,
       StringTableType tableType, [[maybe_unused]] Text bundle, Out<int> index, Out<List<Text>> saveAsInfoTextList) {
    index = 0;
    const Element root = RootOf(self);
    MakePageDots(root, dotPrefabFormat, pageCount);
    // Read from the task's own board, under the key that SetInformationPopupData fills on the
    // popup.
    const auto arguments = ReadValue<Arguments>(self.board, "argsList");
    auto texts = List<Text>::Empty();
    // The texts of all pages are made now, so turning a page only picks one from the list.
    // Arguments are matched to pages by position.
    for (int page = 0; page < pageCount; ++page) {
        const List<Value> ofPage = ItemAt(arguments, page);
        texts.push_back(
            GetString(tableType, Fill(infoTextFormat, page), std::vector<Value>(ofPage.begin(), ofPage.end())));
    }
    saveAsInfoTextList = texts;
    const std::pair<const char*, const char*> BUTTONS[] = {
        {"Arrow Right", "OnSelectRightInfo"}, {"Arrow Left", "OnSelectLeftInfo"}, {"Close", "OnClose"}};
    // Clicks come after this action has ended, so the task and the event name are captured by
    // value; references to the loop's variables would no longer be valid then.
    for (const auto& [name, event] : BUTTONS)
        root.Find(name).OnClick([call = self, event = event] { call.SendEvent(event); });
    root.Get<Animator>()->SetBool("Active", true);
};

ACTION(UpdateInformationPopup, "Update Information Popup", Text bundle, Text infoPrefabFormat, List<Text> infoTextList,
       int pageCount, int index, Out<ObjectRef> prevPageObj) {
    // The former page goes before the new one is made, so that the image area holds one page at a
    // time.
    Discard(prevPageObj);
    const Element root = RootOf(self);
    ShowPlaceAmongPages(root, index, pageCount);
    // The object's name gets two digits, so index 3 gives "Page 03"; the asset's name follows the
    // prefab format instead.
    prevPageObj = ObjectRef(MetaObjectUtils::MakePrefab(bundle, Fill(infoPrefabFormat, index),
                                                        root.Find("Image Area").GetObject(), {},
                                                        fmt::format("Page {:02}", index)));
    // Uses the list that InitInformationPopup has handed out, by the same index as the image.
    root.Find("Text").SetText(ItemAt(infoTextList, index));
};

}

}

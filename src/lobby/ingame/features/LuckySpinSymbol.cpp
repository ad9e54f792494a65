#include <map>

#include "core/bundles/AssetBundleManager.h"
#include "core/singleton/WeakComponentSingleton.h"
#include "core/text/StringTableUtils.h"
#include "engine/draw/Picture.h"
#include "slot/engine/symbols/BaseSymbol.h"
#include "state/games/Games.h"
#include "state/metagames/LuckySpin.h"
#include "views/Element.h"
#include "views/icons/MetaIconUtils.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

namespace {

// The square pictures of the games that the lucky spin's reel can show.
class LuckySpinSlotThumbnailLoader : public WeakComponentSingleton<LuckySpinSlotThumbnailLoader> {
    OBJECT(LuckySpinSlotThumbnailLoader)

    std::string bundleName;
    OrderedMap<int, Ref<Picture>> symbols;  // by game

    void OnCreate() override {
        WeakComponentSingleton::OnCreate();
        for (const int gameId : StateValue<List<int>>{"/gameSpinReel/gameIdReel"}())
            if (GetGameInfo(gameId) && !symbols.Contains(gameId))
                symbols[gameId] = AssetBundleManager::LoadAsset<Picture>(
                    bundleName, StringTableUtils::GetGlobalText("SLOT_THUMBNAIL_SQUARE", {GetGameTitle(gameId)}));
    }
};
DESCRIBE(LuckySpinSlotThumbnailLoader, Component, FIELDS(bundleName))

// The face of a symbol on that reel. The symbol's mask tells what its number is: a game, a count of spins or a
// multiplier of the bet.
class LuckySpinSymbol : public Component {
    OBJECT(LuckySpinSymbol)

    using Objects = std::vector<Ref<SceneObject>>;
    using Texts = std::vector<Ref<ContextElement>>;

    Objects customObjects;  // by kind
    Ref<ContextElement> slotThumbnail;
    Objects spinCountObjList;  // plain and highlighted
    Texts spinCountTextList, betTextList;
    Objects betList;                 // by grade
    std::vector<int> betGradeRange;  // where each grade begins

    void Apply(BaseSymbol* symbol) {
        if (symbol && symbol->symbolInfo) Show(GetCustomType(symbol->symbolInfo->mask), symbol->symbolInfo->symbol);
    }
    // Without masks: the first reel has the games, the second the spins, the third the bets.
    void ApplyByReel(Ref<BaseSymbol> symbol) { Show(symbol->column, symbol->symbolIndex()); }
    void Show(int kind, int number) {
        ToggleCustomObject(kind);
        if (kind == GAME) ShowGame(number);
        else if (kind == BET_SCALE) SetBetScale(number);
        else if (kind == SPIN_COUNT) {
            ShowOnly(spinCountObjList, number >= GetHighlightSpinCountThreshold());
            for (ContextElement* const text : spinCountTextList) Element(text).SetText(std::to_string(number));
        }
    }
    int GetCustomType(SymbolAttribute mask) const {
        using enum SymbolAttribute;
        return mask == Scatter2 ? SPIN_COUNT : mask == Scatter3 ? BET_SCALE : mask == Scatter4 ? SPECIAL : GAME;
    }
    void ToggleCustomObject(int kind) { ShowOnly(customObjects, kind); }
    void SetBetScale(int bet) {
        for (ContextElement* const text : betTextList) Element(text).SetText("x" + std::to_string(bet));
        ShowOnly(
            betList,
            std::max(0, static_cast<int>(std::ranges::upper_bound(betGradeRange, bet) - betGradeRange.begin()) - 1));
    }

private:
    enum { GAME, SPIN_COUNT, BET_SCALE, SPECIAL };

    static void ShowOnly(const Objects& objects, int index) {
        for (int i = 0; const auto& object : objects) object->SetActive(i++ == index);
    }
    // A game without a square picture shows that of its tile.
    void ShowGame(int gameId) {
        const Ref loader = LuckySpinSlotThumbnailLoader::Instance();
        if (const auto* const picture = loader ? loader->symbols.Find(gameId) : nullptr; picture && *picture)
            return Element(slotThumbnail).SetSprite(*picture);
        Ref<SceneObject>& tile = tiles[gameId];
        if (!tile) tile = MetaIconUtils::MakeSlotThumbnailIconObject(gameId, customObjects.at(GAME));
        for (const auto& [id, each] : tiles)
            if (each) each->SetActive(id == gameId);
    }

    std::map<int, Ref<SceneObject>> tiles;  // by game
};
DESCRIBE(LuckySpinSymbol, Component,
         FIELDS(customObjects, slotThumbnail, spinCountObjList, spinCountTextList, betTextList, betList, betGradeRange),
         OPERATIONS(Apply, ApplyByReel, GetCustomType, ToggleCustomObject, SetBetScale))

}

}

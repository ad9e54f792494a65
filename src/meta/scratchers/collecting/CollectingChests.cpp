#include "app/objects/MetaObjectUtils.h"
#include "engine/base/Log.h"
#include "meta/scratchers/collecting/CollectingPieces.h"
#include "slot/engine/sound/GSManager.h"
#include "state/metagames/CollectingGame.h"
#include "state/metagames/CollectingGameAssets.h"
#include "views/PopupView.h"
#include "wire/messages/Reward.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

Element MakePiece(const Element& area, Blackboard* piece, int count) {
    const Element item =
        Element::Of(MetaObjectUtils::MakePrefab(COLLECTING_BUNDLE, "Scratcher Item", area.GetObject()));
    const auto rarity = ReadValue(piece, "rarity", ClientModels::ScratcherPieceRarity::ONE);
    const auto& stars = CollectingGameCustomData::Instance()->collectingGameAssets->starAssets;
    const int star = static_cast<int>(rarity) - 1;
    item.Find("Star").SetActive(star >= 0 && star < std::ssize(stars));
    if (star >= 0 && star < std::ssize(stars)) item.Find("Star").SetSprite(stars[star]);
    Picture* const picture = GetAssetOfItem(ReadValue<int>(piece, "pieceId"));
    item.Find("Image").SetActive(picture);
    item.Find("Image").SetSprite(picture);
    item.Find("Effect Result Light").SetActive(rarity > ClientModels::ScratcherPieceRarity::THREE);
    item.Find("Badge").SetActive(count > 0);
    item.Find("Badge/Text").SetText(fmt::format("×{}", count));
    return item;
}

void ShowChest(const Element& picture, int packId) {
    const auto& chests = CollectingGameChestData::Instance()->chestAssets->assets;
    if (const int chest = GetChestIndex(packId); chest >= 0 && chest < std::ssize(chests))
        picture.SetSprite(chests[chest]);
    else Log::Warning("The chest {} has no picture.", packId);
}

// A chest that the player has just been given. Closes with true when he opens it.
class CollectingGameChestFreeController : public PopupView {
    OBJECT(CollectingGameChestFreeController)

protected:
    void SetUp() override {
        const int chest = Read<int>("packId");
        ShowChest(Find("Chest"), chest);
        SetText("Text", GetChestName(chest));
        OnClick("Button Open", [this] { CloseWith(true); });
        OnClick("Button Collect", &PopupView::Close);
    }
};
DESCRIBE(CollectingGameChestFreeController, PopupView)

// The pieces of the chest "packId", or without one those that members of the club have given.
class CollectingGameChestResultController : public PopupView {
    OBJECT(CollectingGameChestResultController)

protected:
    void SetUp() override {
        const int chest = Read<int>("packId", 0);
        SetActive("Chest", chest > 0);
        if (chest > 0) ShowChest(Find("Chest"), chest);
        if (chest > 0) SetText("Title Area/Text", GetChestName(chest));
        else SetGlobalText("Title Area/Text", "COLLECTING_GAME_ITEM_RECEIVE_TITLE");
        SetActive("Text", chest == 0);
        SetGlobalText("Text", "COLLECTING_GAME_ITEM_RECEIVE_CONTENT");
        OnClick("Button Okay", &PopupView::Close);
        ShowPieces(chest > 0 ? GetResultPieceList() : GetSharePieceList());
    }
    void OnBack() override { Close(); }

private:
    static constexpr float OPENING = 0.5f, NEXT_PIECE = 0.12f;

    Routine ShowPieces(BlackboardList pieces) {
        if (Find("Chest").IsActive()) co_await Seconds(OPENING);
        SetActive("Chest", false);
        for (Blackboard* const piece : pieces) {
            MakePiece(Find("Scratcher Item Area"), piece, ReadValue<int>(piece, "count"));
            GSManager::Play("Collecting_Game_Item_Move");
            co_await Seconds(NEXT_PIECE);
        }
    }
};
DESCRIBE(CollectingGameChestResultController, PopupView)

}

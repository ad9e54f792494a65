/*
 * Fills the parts that the collecting game's screens share: a piece with its stars and badge, a
 * chest picture, a card's badge, the top prize and the free chest's timing. Each function reads a
 * blackboard or the game's state when it is called and keeps nothing, so a caller calls again
 * after a change. The pictures come from asset singletons that may be absent, and then the star is
 * hidden or the chest stays as it was. FreeChest::Get works out when the next free chest is due,
 * and ShowWait can count down to such a time.
 */
#include "meta/scratchers/collecting/CollectingPieces.h"

#include <limits>

#include "app/objects/MetaObjectUtils.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Log.h"
#include "state/metagames/CollectingGame.h"
#include "state/metagames/CollectingGameAssets.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "views/MetaContextElementUtils.h"
#include "wire/enums/Inbox.h"
#include "wire/messages/Reward.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::InAppMessageTriggerType;

Element MakePiece(const Element& area, Blackboard* piece, int count, const std::string& bundle) {
    const Element item = Element::Of(MetaObjectUtils::MakePrefab(bundle, "Scratcher Item", area.GetObject()));
    const auto rarity = ReadValue(piece, "rarity", ClientModels::ScratcherPieceRarity::ONE);
    const auto* const data = CollectingGameCustomData::Instance();
    const auto stars = data ? data->collectingGameAssets->starAssets : std::vector<Ref<Picture>>();
    // The list of stars counts from 0, so a rarity with the number 3 takes stars[2]. Without the
    // asset data the list is empty, and the checks below then hide the star.
    const int star = static_cast<int>(rarity) - 1;
    item.Find("Star").SetActive(star >= 0 && star < std::ssize(stars));
    if (star >= 0 && star < std::ssize(stars)) item.Find("Star").SetSprite(stars[star]);
    // An id without a picture gives null, which hides the image and also clears its sprite.
    Picture* const picture = GetAssetOfItem(ReadValue<int>(piece, "pieceId"));
    item.Find("Image").SetActive(picture);
    item.Find("Image").SetSprite(picture);
    item.Find("Effect Result Light").SetActive(rarity > ClientModels::ScratcherPieceRarity::THREE);
    // A count of 0, the default, hides the badge, though its text is still written.
    item.Find("Badge").SetActive(count > 0);
    item.Find("Badge/Text").SetText(fmt::format("x{}", count));
    return item;
}

std::string DescribePieces(int held, int needed, StringTableType table) {
    // Having just enough is already green: 3 of 3 is green, 2 of 3 is gray.
    return StringTableUtils::GetString(
        table, held < needed ? "COLLECTING_GAME_PIECE_AMOUNT_GRAY_TEXT" : "COLLECTING_GAME_PIECE_AMOUNT_GREEN_TEXT",
        {held, needed});
}

void ShowChest(const Element& picture, int packId) {
    const auto* const data = CollectingGameChestData::Instance();
    const auto chests = data ? data->chestAssets->assets : std::vector<Ref<Picture>>();
    // An index outside the list leaves the sprite that the picture already has.
    if (const int chest = GetChestIndex(packId); chest >= 0 && chest < std::ssize(chests))
        picture.SetSprite(chests[chest]);
    else Log::Warning("The chest {} has no picture.", packId);
}

void ShowCardBadge(const Element& area, int scratcherId, bool isNew) {
    const int count = GetMakableScratcherCount(scratcherId);
    // The largest int is no real count here: it shows as 0, as does a negative one.
    const bool hasPieces = count < std::numeric_limits<int>::max();
    MetaObjectUtils::UpdateBadge(area, isNew, hasPieces ? std::max(count, 0) : 0);
}

int64_t GetTopPrize(Blackboard* scratcher) {
    const auto reward = ReadValue<Ref<Blackboard>>(scratcher, "reward");
    // A reward whose version is 0 counts as none, so the prize is 0 and nothing is multiplied.
    if (ReadValue<int>(reward, "version") == 0) return 0;
    return NumberUtils::GetMultiplierNumeratorValue(ReadValue<int64_t>(reward, "maxWinCredit"),
                                                    ReadValue<int64_t>(reward, "tierMultiplierNumerator"));
}

AdsUtils::Offer FreeChest::GetAd(std::string contextId) {
    return {.placementVariableName = "collectingGame",
            .triggerType = AdsUtils::ChooseTrigger(InAppMessageTriggerType::INHOUSE_ADS_FOR_COLLECTING_GAME),
            .rewardType = "collecting_game_pack",
            .rewardAmount = 1,
            .contextId = std::move(contextId)};
}

FreeChest FreeChest::Get() {
    const int64_t last = GetLastFreePackCollectTimestamp(), due = last + GetFreePackCollectCoolTime();
    const bool isDue = TimeUtils::GetTimeStamp() >= due;
    // The second chest needs a wait that still runs and no video chest since the last free one.
    // With last = 1000 and a cool time of 600 the next is due at 1600; at 1200 a video chest taken
    // at 900 allows another, one taken at 1100 doesn't. The advertisement is asked about only when
    // the rest holds.
    return {due, isDue, !isDue && GetLastFreePackVideoAdsCollectingTimestamp() < last && AdsUtils::IsFree(GetAd())};
}

void ShowWait(const Element& timer, int64_t end, SceneObject* caller) {
    MetaContextElementUtils::SetCommonRemainingTimer(timer, {.targetTimestamp = end,
                                                             .textFormatKey = "TIME_FORMAT_HHMMSS_TOTALHOUR",
                                                             .useCommonTimer = true,
                                                             .caller = caller,
                                                             .endEvent = "OnEndTimer"});
}

}

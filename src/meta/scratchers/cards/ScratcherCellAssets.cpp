/*
 * Looks up what the cells and the face of a scratch card are drawn with. Cells ask the shared
 * tables by number, and a number outside a table gets a substitute instead of an error. The face
 * goes by name: SetUp reads the kind from the blackboard, Show loads the look of that kind and
 * fills the elements with it, and a picture from the web may come to lie over them later.
 */
#include "meta/scratchers/cards/ScratcherCellAssets.h"

#include <algorithm>

#include "app/objects/MetaStringDefine.h"
#include "core/bundles/AssetBundleManager.h"
#include "engine/base/Log.h"
#include "state/Lists.h"
#include "state/metagames/CollectingGame.h"
#include "wire/messages/Reward.h"

namespace Korvane {

using ClientModels::ScratcherName;

const ScratcherSymbolAsset& ScratcherCellAssets::GetScratcherSymbolAsset(int id) const {
    // Static, as the caller gets a reference that has to outlive this call.
    static const ScratcherSymbolAsset BLANK;
    if (id >= 0 && id < std::ssize(symbolAssets)) return symbolAssets[id];
    Log::Warning("The symbol {} of a scratch card is unknown.", id);
    return BLANK;
}

const ScratcherCoverAsset& ScratcherCellAssets::GetCover(int id) const {
    // With 3 covers, both 3 and -1 give cover 0. The table needs at least that one, or at()
    // throws.
    return customCoverAssets.at(id >= 0 && id < std::ssize(customCoverAssets) ? id : 0);
}

Picture* ScratcherCellAssets::FindHighlight(int cover) const {
    const auto found = std::ranges::find(customHighlightAssets, cover, &CustomHighlightAsset::coverId);
    return found == customHighlightAssets.end() ? nullptr : found->sprite.Get();
}

const ScratcherLook& ScratcherLook::Of(ScratcherName name) {
    const auto load = [](const std::string& asset) {
        return AssetBundleManager::LoadAsset<ScratcherLook>(MetaStringDefine::LOBBY_BUNDLE_NAME(), asset);
    };
    if (const ScratcherLook* const look = load("Scratcher " + Value(name).Text())) return *look;
    Log::Warning("The scratch card {} has no face.", Value(name).Text());
    // The plain look must be in the bundle, as it is used without a check.
    return *load("Scratcher Look");
}

void ScratcherFace::SetUp() {
    // Without a reward the face stays undrawn until somebody calls Show. A name directly in the
    // reward wins over one nested in it.
    if (const auto reward = Read<Ref<Blackboard>>("rewardInfo", nullptr))
        Show(BlackboardQueryUtils::ReadValue(
            reward, "scratcherName",
            BlackboardQueryUtils::ReadValue(reward, "rewardInfo/scratcherName", ScratcherName::UNKNOWN)));
}

void ScratcherFace::Show(ScratcherName name, const std::string& pictureUrl) const {
    const ScratcherLook& look = ScratcherLook::Of(name);
    Find("Paper").SetSprite(look.paper);
    Find("Border").SetColor(look.dark);
    SetText("Emoji", look.emoji);
    SetText("Name", BlackboardQueryUtils::GetScratcherName(name));
    const Element picture = Optional("Picture");
    // Hidden until the callback runs, so the drawn face shows in the meantime, and stays where
    // there is no picture.
    picture.SetActive(false);
    if (!pictureUrl.empty()) picture.SetWebImage(pictureUrl, [picture] { picture.SetActive(true); });
}

DESCRIBE_RECORD(ScratcherSymbolAsset, FIELDS(text, value, sprite, color))
DESCRIBE_RECORD(ScratcherCoverAsset, FIELDS(sprite, color, textColor))
DESCRIBE_RECORD(CustomHighlightAsset, FIELDS(coverId, sprite))
DESCRIBE(ScratcherLook, Asset, FIELDS(emoji, light, dark, paper, ribbon))
DESCRIBE(ScratcherCellAssets, Asset, FIELDS(symbolAssets, customCoverAssets, customHighlightAssets, scratchAssets))
DESCRIBE(ScratcherFace, View)

}

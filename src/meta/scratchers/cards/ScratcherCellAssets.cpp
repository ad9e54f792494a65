#include "meta/scratchers/cards/ScratcherCellAssets.h"

#include "engine/base/Log.h"
#include "state/Lists.h"
#include "state/metagames/CollectingGame.h"
#include "wire/messages/Reward.h"

namespace Korvane {

using ClientModels::ScratcherName;

const ScratcherSymbolAsset& ScratcherCellAssets::GetScratcherSymbolAsset(int id) const {
    static const ScratcherSymbolAsset BLANK;
    if (id >= 0 && id < std::ssize(symbolAssets)) return symbolAssets[id];
    Log::Warning("The symbol {} of a scratch card is unknown.", id);
    return BLANK;
}

const ScratcherLook& ScratcherCellAssets::GetLook(ScratcherName name) const {
    static const ScratcherLook PLAIN{.emoji = "🎟️", .light = {0.6f, 0.4f, 0.9f, 1}, .dark = {0.2f, 0.1f, 0.4f, 1}};
    const auto found = std::ranges::find(looks, name, &ScratcherLook::name);
    if (found != looks.end()) return *found;
    Log::Warning("The scratch card {} has no face.", Value(name).Text());
    return PLAIN;
}

void ScratcherFace::SetUp() {
    if (const auto reward = Read<Ref<Blackboard>>("rewardInfo", nullptr))
        Show(BlackboardQueryUtils::ReadValue(
            reward, "scratcherName",
            BlackboardQueryUtils::ReadValue(reward, "rewardInfo/scratcherName", ScratcherName::UNKNOWN)));
}

void ScratcherFace::Show(ScratcherName name, const std::string& pictureUrl) const {
    const ScratcherLook& look = assets->GetLook(name);
    Find("Paper").SetColor(look.light);
    Find("Border").SetColor(look.dark);
    SetText("Emoji", look.emoji);
    SetText("Name", BlackboardQueryUtils::GetScratcherName(name));
    const Element picture = Optional("Picture");
    picture.SetActive(false);
    if (!pictureUrl.empty()) picture.SetWebImage(pictureUrl, [picture] { picture.SetActive(true); });
}

DESCRIBE_RECORD(ScratcherSymbolAsset, FIELDS(text, value, color))
DESCRIBE_RECORD(ScratcherLook, FIELDS(name, emoji, light, dark))
DESCRIBE(ScratcherCellAssets, Asset, FIELDS(symbolAssets, coverAssets, looks))
DESCRIBE(ScratcherFace, View, FIELDS(assets))

}

/*
 * Collects image addresses from nested blackboards, so that they can be fetched ahead.
 * GetVisibleImages picks the components that show now, the functions above it read their
 * addresses, and GetLobbyImageUrlList joins the lists of the others with those of shops, notices
 * and the bingo board. Empty addresses are dropped, but duplicates stay. The result depends on the
 * level multiplier flag at the time of the call.
 */
#include "state/LayoutImages.h"

#include "blackboard/MainBlackboard.h"
#include "state/games/SlotBanners.h"
#include "state/inbox/InAppMessages.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

namespace {

void AddUrl(List<std::string>& urls, Blackboard* viewerInfo) {
    if (std::string url = IAMUtils::GetImageUrlFromComponentViewer(viewerInfo); !url.empty())
        urls.push_back(std::move(url));
}

}

std::vector<Blackboard*> IAMUtils::GetVisibleImages(const BlackboardList& components) {
    using enum ClientModels::InAppMessageComponentType;
    std::vector<Blackboard*> plain, multiplied;
    for (Blackboard* const component : components) {
        const auto type = ReadValue<ClientModels::InAppMessageComponentType>(component, "type");
        if (type == WEB_IMAGE) plain.push_back(component);
        if (type == WEB_IMAGE_LM_ON) multiplied.push_back(component);
    }
    // The flag matters only when both kinds are there. When both are empty, the list returned is
    // empty too.
    if (plain.empty() || multiplied.empty()) return plain.empty() ? multiplied : plain;
    return IsLevelMultiplierShown() ? multiplied : plain;
}

std::string IAMUtils::GetImageUrlFromComponentViewer(Blackboard* viewerInfo) {
    const auto common = ReadValue<BlackboardList>(viewerInfo, "commonComponentList");
    // The common components stand in only where componentList is missing; one that is there but
    // empty still wins and gives no image.
    const auto images = GetVisibleImages(ReadValue<BlackboardList>(viewerInfo, "componentList", common));
    return images.empty() ? "" : ReadValue<std::string>(images[0], "imageUrl");
}

std::vector<std::string> IAMUtils::GetImageUrlList(Blackboard* iamInfo) {
    std::vector<std::string> urls;
    // Unlike GetImageUrlFromComponentViewer, this doesn't turn to commonComponentList.
    for (Blackboard* const image : GetVisibleImages(ReadValue<BlackboardList>(iamInfo, "componentList")))
        if (auto url = ReadValue<std::string>(image, "imageUrl"); !url.empty()) urls.push_back(std::move(url));
    return urls;
}

List<std::string> BlackboardQueryUtils::GetSlotBannerImageList() {
    List<std::string> urls;
    for (Blackboard* const group : GetSlotBannerGroupList())
        for (Blackboard* const banner : ReadValue<BlackboardList>(group, "slotBannerList"))
            for (Blackboard* const notice : ReadValue<BlackboardList>(banner, "noticeList")) AddUrl(urls, notice);
    return urls;
}

List<std::string> BlackboardQueryUtils::GetInAppMessageWebImageUrlList() {
    List<std::string> urls;
    // Each message gives at most one address, that of its first visible image. Popups for buying a
    // bonus are passed over.
    for (Blackboard* const message : GetInAppMessageList())
        if (ReadValue<ClientModels::InAppMessageType>(message, "type") !=
            ClientModels::InAppMessageType::BUY_A_BONUS_PURCHASE_POPUP)
            AddUrl(urls, message);
    return urls;
}

List<std::string> BlackboardQueryUtils::GetLobbyImageUrlList() {
    auto urls = List<std::string>::Empty();
    // Shops and the bingo board can lack an address, which reads as an empty string and must not
    // get into the list.
    const auto add = [&](const std::string& url) {
        if (!url.empty()) urls.push_back(url);
    };
    Blackboard* const main = MainBlackboard::Get();
    for (Blackboard* const shop : ReadValue<BlackboardList>(main, "shopList"))
        add(ReadValue<std::string>(shop, "imageUrl"));
    for (Blackboard* const notice : ReadValue<BlackboardList>(main, "noticeList")) AddUrl(urls, notice);
    for (const std::string& url : GetSlotBannerImageList()) add(url);
    for (const std::string& url : GetInAppMessageWebImageUrlList()) add(url);
    add(ReadValue<std::string>(main, "dailyBingoInfo/board/backgroundUrl"));
    return urls;
}

}

#pragma once

#include "analytics/BiEventUtils.h"
#include "state/PassiveEventManager.h"
#include "state/metagames/SeasonPass.h"

// Reports of the games around the machines, and of what is bought for them, that graphs and screens both send.
namespace Korvane::BiEventUtils {

// The player can't pay his bet.
void SendAllIn(const std::string& contextId);
// What a purchase without a price has given.
void SendFreeBonuses();

// A purchase counts for the game that the player enters next.
void RememberBuyin(const std::string& productId);
void SendBuyins(int gameId);

void SendLoungeEnter(const std::string& contextId);
void SendLoungeInformation(const std::string& contextId, int page);

// With the season's own number and name. While there is no season nothing is sent.
void SendOfSeasonPass(const std::string& eventName, const EventRef& season, Columns dict);
void SendSeasonPassFreePoint(const EventRef& season, const std::string& action);
void SendSeasonPassUpgrade(const EventRef& season, const SeasonPassInfo::Level& level, const std::string& contextId);

void SendGemJackpotIcon(bool isFreeSpin, const std::string& contextId);

// A step through the album: "category_click", "click_arrow" or "click_album". Only what belongs to that is told.
struct AlbumStep {
    std::string type;
    int category = 0, gameId = 0;
    std::string badge;
};
void SendAlbumStep(const AlbumStep& step);
void SendAlbumReward(int category, int stage, Blackboard* reward);

}

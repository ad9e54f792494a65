/*
 * Keeps, in the player's own document, what a prize posted in the club news was worth, so that one
 * taken back before he liked it counts as unpaid.
 */
#include "local/features/club/ClubPrize.h"

namespace Korvane::Local {

void ClubPrize::Post(const ClubRecord& club, ClubFeedType type, AnyMessage content, int64_t amount) const {
    kept = Json::Object{{"paid", Whole(kept["paid"]) + amount},
                        {"club", club.clubInfo->id},
                        {"entry", PostToClub(call, club, type, std::move(content))},
                        {"amount", amount}};
}

// What has left the news waits in his inbox, or is his.
void ClubPrize::TakeBack() const {
    const int64_t entry = Whole(kept["entry"]);
    const ClubRecord* const club = FindClub(call, Whole(kept["club"]));
    int64_t paid = Whole(kept["paid"]);
    if (entry == 0) return;
    if (club) {
        MessageList<ClubFeed>& feed = GetClubFeed(call, *club);
        // An unliked entry of 500 lowers paid by 500 and leaves the feed; a liked one stays and
        // remains counted.
        const auto waits = [entry](const ClubFeed& each) { return each.id == entry && !each.userLiked; };
        if (!Those(feed, waits).empty()) paid -= Whole(kept["amount"]);
        feed = Those(feed, std::not_fn(waits));
    }
    kept = Json::Object{{"paid", paid}};
}

}

/*
 * Fills the message lists of three answers from the catalogue, with coin amounts worked out for
 * the player who asks, and grants a random reward once a day. DescribeMessage and FillCoins
 * prepare a message before TellOffers adds it. The one value saved is the time of the next reward,
 * which ListOffers and the lobby report and CollectOffersReward checks and moves on.
 */
#include "engine/text/Format.h"
#include "local/features/Growth.h"
#include "local/features/Levels.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "wire/messages/Event.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Notice.h"

// The messages and notices of the hub, and a reward each day for who has viewed them. Only his client knows that.
namespace Korvane::Local {

namespace {

// Who is still learning to play is sold nothing.
bool AreOffersOn(const Call& call) {
    const Json& offers = call.catalogue["event_offers"];
    // Anything but a plain true counts as off.
    return offers["isOn"] == Json(true) && call.player.me.level >= Whole(offers["level"]);
}

int64_t& NextOffersReward(Call& call) {
    int64_t& next = call.player.Number("eventOffers/next");
    // A time beyond the start of tomorrow is cut back to it, so that a clock once set ahead can't
    // lock the reward for longer than today. With 0 saved he can collect at once.
    return next = std::min(next, (Today(call) + 1) * DAY);
}

// The places for the coins that a product brings, in the texts around it.
std::string FillCoins(const Call& call, std::string text, const Json& product) {
    const Json &sold = product["itemList"].Items().at(0), &item = sold["itemDetailInfo"];
    // The kind has to be the one that the sale in Packs uses for its level growth, or the text
    // would promise another sum.
    const char* const kind = sold["itemType"].Text() == "CREDIT_POT_OF_GOLD" ? "pog" : "coin";
    // A plain pack has one amount, which serves as both least and most. Where there are segments
    // they replace it: 500, 2000 and 1000 give 500 and 2000.
    std::vector<int64_t> coins{Whole(item["baseCredit"])};
    if (const Json::List& segments = item["setting"].Items(); !segments.empty()) {
        coins.clear();
        for (const Json& segment : segments) coins.push_back(Whole(segment["credit"]));
    }
    const auto [least, most] = std::ranges::minmax(coins);
    for (const auto& [place, amount] : {std::pair("{least}", least), std::pair("{most}", most)})
        if (const size_t at = text.find(place); at != text.npos)
            text.replace(at, std::string_view(place).size(),
                         Engine::FormatValue(WithLevel(call, WithTier(call, amount), kind), "N0"));
    return text;
}

Json DescribeMessage(const Call& call, const Json& message) {
    // As one text, the message can be filled wherever the places stand, also outside the component
    // with the product. With several products the first takes the first places and the next takes
    // those left, so their order matters. The amounts go in before parsing, so they mustn't hold
    // quotes or backslashes.
    std::string text = message.Write();
    for (const Json& component : message["componentList"].Items())
        if (const Json& product = component["data"]["product"]; !product.IsNull())
            text = FillCoins(call, std::move(text), product);
    return Json::Parse(text);
}

template <class Response>
void TellOffers(Call& call, Response& answer) {
    if (!AreOffersOn(call)) return;
    for (const Json& message : call.catalogue["event_offers"]["messages"].Items())
        answer.inAppMessageList.push_back(FromJson<InAppMessageInfo>(DescribeMessage(call, message)));
    // Decided when compiling: an answer type without a noticeList gets the messages alone.
    if constexpr (requires { answer.noticeList; })
        for (const Json& notice : call.catalogue["event_offers"]["notices"].Items())
            answer.noticeList.push_back(FromJson<Notice>(notice));
}

void ListOffers(Call& call, const SimpleRequest&, EventCollectionListResponse& answer) {
    TellOffers(call, answer);
    answer.collectAvailableTimestamp = NextOffersReward(call);
}

void CollectOffersReward(Call& call, const SimpleRequest&, EventCollectionCollectResponse& answer) {
    if (call.now < NextOffersReward(call)) throw Refusal{Error::COOLTIME_NOT_YET_ERROR};
    const Json::List& rewards = call.catalogue["event_offers"]["rewards"].Items();
    // The list mustn't be empty, as a remainder by 0 is undefined. An entry listed twice comes up
    // about twice as often.
    answer.rewardResult = Grant(call, Grow(call, rewards.at(call.chance() % rewards.size()), Growth::STAKES))[0];
    // The wait lasts until the next day begins, not for 24 hours. Who collects an hour before that
    // can collect again an hour later.
    answer.collectAvailableTimestamp = NextOffersReward(call) = (Today(call) + 1) * DAY;
}

void TellOffersOn(Call& call, LoginResponse& login) { login.isEventCollectionEnabled = AreOffersOn(call); }
void TellOffersReward(Call& call, LobbyResponseV8& lobby) {
    lobby.eventCollectionRefreshTimestamp = NextOffersReward(call);
}

const Feature EVENT_OFFERS{{"/v0/event_collection/list", ListOffers},
                           {"/v0/event_collection/collect", CollectOffersReward},
                           {TellOffersOn},
                           {TellOffersReward},
                           {TellOffers<LobbyResponseV8>},
                           {TellOffers<CampaignListResponse>}};

}

}

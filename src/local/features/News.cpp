/*
 * Keeps announcements in the player's record until a poll shows, by the last id that it names,
 * that the client has them.
 */
#include "local/features/News.h"

namespace Korvane::Local {

namespace {

MessageList<PollV1>& Undelivered(Call& call) { return call.player.Kept<PollResponseV1>("news").data; }

void PollNews(Call& call, const PollRequest& request, PollResponseV1& answer) {
    for (const PollV1& news : Undelivered(call))
        if (news.id > request.lastReceivedId) answer.data.push_back(news);
    // What the client has acknowledged is dropped only now, so an answer that got lost is sent
    // again.
    Undelivered(call) = answer.data;
    call.waitsForNews = answer.data.empty();
}

const Feature NEWS{{"/v1/system/poll", PollNews}};

}

void Announce(Call& call, PollType type, AnyMessage data) {
    Undelivered(call).push_back({.__event__ = type, .data = std::move(data), .id = ++call.player.Number("news/count")});
}

}

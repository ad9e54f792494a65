#include "local/features/Residents.h"

#include "local/features/News.h"
#include "wire/messages/Play.h"

// Three of them sit in each room, and a fourth comes and goes. Each time that the player looks around, one of them
// takes the next step of a script. They return every like.
namespace Korvane::Local {

namespace {

const Json::List& GetPeople(const Call& call) { return call.catalogue["residents"]["people"].Items(); }

// Each room begins at another one. Returns who they are.
std::vector<std::string> SeatResidents(Call& call, Room& room, int64_t looks) {
    const Json::List& people = GetPeople(call);
    const size_t first = std::hash<std::string>()(room.roomId) % people.size();
    std::vector<std::string> seated;
    for (size_t i = 0; i < (looks / 5 % 2 == 0 ? 3u : 4u); ++i) {
        const auto person = FromJson<UserInfoRoom>(people[(first + i) % people.size()]);
        room.players.push_back(person);
        seated.push_back(person.userId);
    }
    return seated;
}

void AwaitInRoom(Call& call, RoomEnterResponseV4& answer) {
    SeatResidents(call, Made(answer.room), call.player.Number("residents/looks") = 0);
}

void FollowScript(Call& call, RoomMetaInfoResponse& answer) {
    const int64_t looks = ++call.player.Number("residents/looks");
    const auto seated = SeatResidents(call, Made(answer.room), looks);
    const Json::List& script = call.catalogue["residents"]["script"].Items();
    if (script.empty()) return;
    Json step = script[(looks - 1) % script.size()];
    Merge(step, Json::Object{{"data", Json::Object{{"userId", seated[looks % seated.size()]}}}});
    const auto news = FromJson<PollV1>(step);
    Announce(call, news.__event__, news.data);
}

void ReturnLike(Call& call, const UserInfoSimpleRequest& request, SimpleResponse&) {
    Announce(call, PollType::LIKE, PollDataLike{.userId = request.targetUserId, .targetUserId = call.player.me.userId});
}

const Feature RESIDENTS{{AwaitInRoom}, {FollowScript}, {"/v0/user/like", ReturnLike}};

}

MessageList<UserProfile> GetResidents(const Call& call) {
    MessageList<UserProfile> residents;
    for (const Json& each : GetPeople(call)) {
        const auto person = FromJson<UserInfoRoom>(each);
        residents.push_back({.userId = person.userId, .name = person.name, .tier = person.tier});
    }
    return residents;
}

}

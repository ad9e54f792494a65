#pragma once

#include "local/Feature.h"
#include "wire/messages/Social.h"

// The other players: a few that the catalogue names. Its "people" sit at the machines and take turns in being online;
// its "others" only stand in lists.
namespace Korvane::Local {

// The people, and they with the others.
MessageList<UserProfile> GetResidents(const Call& call);
MessageList<UserProfile> GetEveryone(const Call& call);

// Null for whom the catalogue doesn't name.
const Json* FindResident(const Call& call, std::string_view userId);
// What it says of one, as far as a message has fields for that.
Json GetResidentFields(const Call& call, std::string_view userId, const MessageTable& table);
template <class M>
M DescribeResident(const Call& call, std::string_view userId) {
    return FromJson<M>(GetResidentFields(call, userId, M::TABLE));
}

// Copies what players see of each other, as far as both messages have fields for that.
template <class From, class To>
void CopyProfile(const From& from, To& to) {
    if constexpr (requires { to.userId; }) to.userId = from.userId;
    if constexpr (requires { to.name; }) to.name = from.name;
    if constexpr (requires { to.profileUrl; }) to.profileUrl = from.profileUrl;
    if constexpr (requires { to.tier; }) to.tier = from.tier;
    if constexpr (requires { to.level; }) to.level = from.level;
    if constexpr (requires { to.clubId; }) to.clubId = from.clubId;
    if constexpr (requires { to.countrySelected; }) to.countrySelected = from.countrySelected;
}
// The player himself, as the others see him.
template <class M>
M DescribePlayer(const UserInfoMe& me) {
    M message;
    CopyProfile(me, message);
    return message;
}

int64_t GetLastOnline(const Call& call, std::string_view userId);
inline bool IsOnline(const Call& call, std::string_view userId) { return GetLastOnline(call, userId) == call.now; }

// One of them likes what the player has given or won.
void Thank(Call& call, std::string_view userId, KudoLikeType what);

}

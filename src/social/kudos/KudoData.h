#pragma once

#include "social/kudos/KudoController.h"
#include "state/Lists.h"
#include "state/metagames/MetaGames.h"
#include "wire/enums/Social.h"
#include "wire/messages/Forward.h"

namespace Korvane {

class KudoData;

// One kind of toast. It shows a feed, waits for the player or for its time, and leaves; a kind with a type of like has
// a button that sends one.
struct KudoKind {
    // Null for what has no toast.
    static const KudoKind* OfFeed(Blackboard& feed);
    static const KudoKind* OfLocalFeed(Blackboard& feed);

    // Whether it is about others' wins and likes, and so lets all others go first.
    bool IsGossip() const { return likeType != ClientModels::KudoLikeType::UNKNOWN || tellsOfLikes; }
    // In the lobby an invitation is a popup.
    bool MayCome() const;

    const char* sceneName;
    const char* kudoType = nullptr;  // for the analytics, if they hear of it
    const char* textKey = nullptr;   // where its line is always the same
    // Says what the feed tells. False for one that isn't to show.
    bool (*fill)(KudoController& toast, Blackboard& feed) = nullptr;
    ClientModels::KudoLikeType likeType = ClientModels::KudoLikeType::UNKNOWN;
    // What the feed changes, or has to keep of what it tells, as soon as it comes.
    void (*apply)(Blackboard& feed) = nullptr;
    // What its button, or its time running out, lets all hear.
    const char *channel = nullptr, *acceptEvent = nullptr, *timeoutEvent = nullptr;
    MetaGameType leadsTo = MetaGameType::NONE;  // whose screen hears that; its button opens it for who has left it
    // In place of all that.
    Routine (*play)(Ref<KudoData> kudo) = nullptr;
    float delay = 0;             // before the first of those that wait
    bool takesAllFeeds = false;  // one toast tells of all that wait
    bool tellsOfLikes = false;
    const char* sound = nullptr;  // in place of that of its kind of news
};

// The feeds that wait for one kind of toast. It stands beside its toast, and goes with it.
class KudoData : public Component {
    OBJECT(KudoData)

    const KudoKind* kind = nullptr;
    SoleRoutine following;  // leads the player where he has pressed to go, once his turn is over

    KudoController& Toast() const { return *Get<KudoController>(); }
    BlackboardList GetFeeds() const { return BlackboardQueryUtils::ReadValue<BlackboardList>(&Toast().Board(), FEEDS); }
    // A copy of it.
    void AddFeedToList(const Blackboard& feed);
    bool IsWaiting() const { return !GetFeeds().empty(); }
    bool MayCome() const;
    // The next feed, or all of them.
    Routine DisplayKudoCoroutine();

    // Without a feed it names nobody.
    void SendBiKudo(const char* type, Blackboard* feed = nullptr, bool isProgrammedKudo = false) const;

private:
    static constexpr std::string_view FEEDS = "feedInfoList";

    Routine UpdateKudoData(Ref<Blackboard> feed);
    void SendLike(Blackboard* feed) const;

    double readyTime = 0;
};

// Of a player or a club, cut short enough to leave room for what is said of them.
std::string NameInFeed(Blackboard& feed, std::string_view key = "name");

// The kinds that play in their own way.
Routine PlayLikes(Ref<KudoData> kudo), PlayProgrammedLikes(Ref<KudoData> kudo), PlayFriendInvite(Ref<KudoData> kudo),
    PlayArenaReward(Ref<KudoData> kudo);
void KeepArenaReward(Blackboard& feed);

}

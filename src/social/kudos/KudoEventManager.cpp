/*
 * Turns feeds into toasts that play one at a time. A feed from the poll or from the game itself is
 * matched with a kind, has its effect applied, and is added to the one KudoData of that kind,
 * which is made at the first feed. EnableKudo then starts the playing routine unless it runs, and
 * the routine ends by itself once no feed waits. What plays next depends on the order of
 * kudoDataList, which AddFeedToKudoData keeps.
 */
#include "social/kudos/KudoEventManager.h"

#include "app/objects/MetaObjectUtils.h"
#include "core/host/Analytics.h"
#include "core/settings/ApplicationSettings.h"
#include "social/kudos/KudoData.h"
#include "state/social/IgnoredUsers.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::PollType;

void KudoEventManager::SetUp() {
    OnEvent("OnLongPollEvent", ANY_EVENT_NAME,
            [this](const EventData& event) { ParseFeed(event.value.To<Ref<Blackboard>>()); });
    OnEvent("OnLocalFeedEvent", ANY_EVENT_NAME,
            [this](const EventData& event) { ParseLocalFeed(event.value.To<Ref<Blackboard>>()); });
    OnEvent("OnSystemEvent", "SystemReset", &KudoEventManager::OnSystemReset);
    OnMetaEvent("OnBeginSearch", &KudoEventManager::DisableKudo);  // the toasts would hide what is looked for
    OnMetaEvent("OnEndSearch", &KudoEventManager::EnableKudo);
}

void KudoEventManager::EnableKudo() {
    isOn = true;
    if (!playing.IsRunning()) playing = PlayAllKudoCoroutine();
}

void KudoEventManager::ParseFeed(Blackboard* feed) {
    if (!feed) return;
    const auto type = ReadValue(feed, "__event__", PollType::UNKNOWN);
    const KudoKind* const kind = KudoKind::OfFeed(*feed);
    // Comes before the tests below, since its effect, such as joining a club, must hold even when
    // no toast is shown.
    if (kind && kind->apply) kind->apply(*feed);
    if (!isOn || !Read<bool>("/isKudoActive", true)) return;
    // A multiset: with two KudoSilence of one type alive, the end of one takes out one entry and
    // the type stays silent.
    if (ignoreKudoSet.contains(type)) {
        if (ApplicationSettings::LogTest())
            Log::Info("Kudo event {} occurred but was ignored. It is included in the 'ignoreKudoSet'",
                      Value(type).Text());
        return;
    }
    // Has no kind, and so no toast; it is only reported.
    if (type == PollType::TOURNAMENT_END) return BI_tournament_break(feed);
    if (kind && !IsBlockedUserId(ReadValue<std::string>(feed, "userId"))) AddFeedToKudoData(*kind, *feed);
}

void KudoEventManager::BI_tournament_break(Blackboard* info) {
    Analytics::CustomEvent("client_tournament", {{"type", "break"},
                                                 {"tournament_id", ReadValue<std::string>(info, "tournamentId")},
                                                 {"round", ReadValue<int>(info, "serialWinCount") + 1},
                                                 {"rank", ReadValue<int>(info, "rank")},
                                                 {"earn_coin", ReadValue<int64_t>(info, "winCredit")},
                                                 {"prize_multiplier", ReadValue<double>(info, "serialWinBonus")}});
}

void KudoEventManager::ParseLocalFeed(Blackboard* feed) {
    const KudoKind* const kind = feed ? KudoKind::OfLocalFeed(*feed) : nullptr;
    if (!kind) return;
    if (kind->apply) kind->apply(*feed);
    if (isOn) AddFeedToKudoData(*kind, *feed);
    // Where it got a toast, the list holds a copy by now, so the feed's own object can go.
    Destroy(feed->sceneObject);
}

void KudoEventManager::AddFeedToKudoData(const KudoKind& kind, const Blackboard& feed) {
    auto kudo = std::ranges::find(kudoDataList, &kind, [](const Ref<KudoData>& each) { return each->kind; });
    if (kudo == kudoDataList.end()) {
        // The lobby's bundle may still be on its way.
        if (!MetaObjectUtils::ExistPrefab(MetaStringDefine::LOBBY_BUNDLE_NAME(), kind.sceneName))
            return Log::Warning("There is no {} for a feed.", kind.sceneName);
        const auto isGossip = [](const Ref<KudoData>& each) { return each->kind->IsGossip(); };
        // Other news goes in before the first gossip: with A and gossip G in the list, B makes it
        // A, B, G.
        kudo = kind.IsGossip() ? kudoDataList.end() : std::ranges::find_if(kudoDataList, isGossip);
        kudo = kudoDataList.insert(kudo, MetaObjectUtils::MakePrefab<KudoData>(kind.sceneName, kudoArea));
        (*kudo)->kind = &kind;
        (*kudo)->Toast().InitProperty();
    }
    (*kudo)->AddFeedToList(feed);
    EnableKudo();
}

Routine KudoEventManager::PlayAllKudoCoroutine() {
    constexpr float FEED_PLAY_INTERVAL = 0.5f;
    const auto isWaiting = [](const Ref<KudoData>& kudo) { return kudo->IsWaiting(); };
    const auto mayCome = [](const Ref<KudoData>& kudo) { return kudo->MayCome(); };
    while (true) {
        co_await Seconds(FEED_PLAY_INTERVAL);
        // Switched off, it ends between two toasts and not within one; EnableKudo starts it again.
        if (!isOn || std::ranges::none_of(kudoDataList, isWaiting)) co_return;
        // Searched from the front each time. If some wait but none may come yet, it looks again in
        // half a second.
        if (const auto next = std::ranges::find_if(kudoDataList, mayCome); next != kudoDataList.end())
            co_await (*next)->DisplayKudoCoroutine();
    }
}

// The next to log in may be another player.
void KudoEventManager::OnSystemReset() {
    // Stopped first, since it may be in the middle of a toast that is destroyed below.
    playing.Stop();
    for (const Ref<KudoData>& kudo : std::exchange(kudoDataList, {})) {
        kudo->sceneObject->SetActive(false);
        Destroy(kudo->sceneObject);
    }
    ignoreKudoSet.clear();
    isOn = true;
}

DESCRIBE(KudoEventManager, View, FIELDS(kudoArea), OPERATIONS(EnableKudo, DisableKudo))

}

#include "social/kudos/KudoEventManager.h"

#include "app/objects/MetaObjectUtils.h"
#include "core/host/Analytics.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/ui/canvas/Canvas.h"
#include "social/kudos/KudoData.h"
#include "state/social/IgnoredUsers.h"
#include "views/metagames/MetaGameScreen.h"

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
    OnMetaEvent("OnEnterMetaGame", &KudoEventManager::RiseOverMetaGame);
    OnMetaEvent("OnLeaveMetaGame", [this] { kudoArea->Get<Canvas>()->ownOrder = false; });
}

// The toasts lie below popups, but over a screen that tells by them what happens there.
Routine KudoEventManager::RiseOverMetaGame() {
    co_await NextFrame();  // until it has its order
    const auto& screens = World::Current().FindAll<MetaGameScreen>();
    if (screens.empty()) co_return;
    const Ref screen = screens.back()->Get<Canvas>(), area = kudoArea->Get<Canvas>();
    area->ownOrder = true;
    area->sortingLayer = screen->sortingLayer;
    area->sortingOrder = screen->sortingOrder + 1;
}

void KudoEventManager::EnableKudo() {
    isOn = true;
    if (!playing.IsRunning()) playing = PlayAllKudoCoroutine();
}

void KudoEventManager::ParseFeed(Blackboard* feed) {
    const auto type = ReadValue(feed, "__event__", PollType::UNKNOWN);
    if (!feed || !isOn || !Read<bool>("/isKudoActive", true)) return;
    if (ignoreKudoSet.contains(type)) {
        if (ApplicationSettings::LogTest())
            Log::Info("Kudo event {} occurred but was ignored. It is included in the 'ignoreKudoSet'",
                      Value(type).Text());
        return;
    }
    if (type == PollType::TOURNAMENT_END) return BI_tournament_break(feed);
    const KudoKind* const kind = KudoKind::OfFeed(*feed);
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
    if (isOn) AddFeedToKudoData(*kind, *feed);
    Destroy(feed->sceneObject);
}

void KudoEventManager::AddFeedToKudoData(const KudoKind& kind, const Blackboard& feed) {
    auto kudo = std::ranges::find(kudoDataList, &kind, [](const Ref<KudoData>& each) { return each->kind; });
    if (kudo == kudoDataList.end()) {
        // The lobby's bundle may still be on its way.
        if (!MetaObjectUtils::ExistPrefab(MetaStringDefine::LOBBY_BUNDLE_NAME(), kind.sceneName))
            return Log::Warning("There is no {} for a feed.", kind.sceneName);
        kudo = kudoDataList.insert(kudo, MetaObjectUtils::MakePrefab<KudoData>(kind.sceneName, kudoArea));
        (*kudo)->kind = &kind;
        (*kudo)->Toast().InitProperty();
    }
    (*kudo)->AddFeedToList(feed);
    EnableKudo();
}

Routine KudoEventManager::PlayAllKudoCoroutine() {
    constexpr float FEED_PLAY_INTERVAL = 0.5f;
    const auto isWaiting = [](const Ref<KudoData>& kudo) { return !kudo->GetFeeds().empty(); };
    while (true) {
        co_await Seconds(FEED_PLAY_INTERVAL);
        if (!isOn || std::ranges::none_of(kudoDataList, isWaiting)) co_return;
        for (size_t i = 0; i < kudoDataList.size(); ++i) co_await kudoDataList[i]->DisplayKudoCoroutine();
    }
}

// The next to log in may be another player.
void KudoEventManager::OnSystemReset() {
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

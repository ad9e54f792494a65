#pragma once

#include <set>

#include "core/singleton/WeakComponentSingleton.h"
#include "views/View.h"
#include "wire/messages/Forward.h"

namespace Korvane {

class KudoData;
struct KudoKind;

// Makes toasts of the news that the poll brings, and of those of MetaFeedUtils, and shows them one after the other:
// kind by kind, in the order in which each first came, but gossip last. The server's are dropped while "/isKudoActive"
// is false.
class KudoEventManager : public WeakComponentSingleton<KudoEventManager, View> {
    OBJECT(KudoEventManager)

    Ref<SceneObject> kudoArea;

    // What comes while it is off has no toast. What has come before waits.
    void EnableKudo();
    void DisableKudo() { isOn = false; }
    void ActiveTargetKudo(ClientModels::PollType type) { ignoreKudoSet.extract(type); }
    void InactiveTargetKudo(ClientModels::PollType type) { ignoreKudoSet.insert(type); }

    static void BI_tournament_break(Blackboard* info);

protected:
    void SetUp() override;

private:
    void ParseFeed(Blackboard* feed);
    void ParseLocalFeed(Blackboard* feed);
    void AddFeedToKudoData(const KudoKind& kind, const Blackboard& feed);
    Routine PlayAllKudoCoroutine();
    void OnSystemReset();

    std::vector<Ref<KudoData>> kudoDataList;  // the first goes first
    std::multiset<ClientModels::PollType> ignoreKudoSet;
    bool isOn = true;
    SoleRoutine playing;
};

// Keeps one type of news from the toasts for as long as it lives: a screen has one for what it tells by itself.
class KudoSilence {
public:
    explicit KudoSilence(ClientModels::PollType type) : type(type) {
        if (const auto& toasts = KudoEventManager::Instance()) toasts->InactiveTargetKudo(type);
    }
    KudoSilence(const KudoSilence&) = delete;
    ~KudoSilence() {
        if (const auto& toasts = KudoEventManager::Instance()) toasts->ActiveTargetKudo(type);
    }

private:
    const ClientModels::PollType type;
};

}

/*
 * Queues feeds for one kind of toast and plays them on the shared controller. A feed is copied
 * into a list on the toast's board, becomes due after the kind's delay, is filled in and shown,
 * and leaves the list when its display has ended, failed or been refused. The kind supplies texts,
 * sounds, events and its own steps, so the course here is common to all. A like is sent to the
 * server without the toast waiting for it.
 */
#include "social/kudos/KudoData.h"

#include "analytics/BiEventUtils.h"
#include "core/text/PlayerText.h"
#include "engine/object/World.h"
#include "engine/text/Utf8.h"
#include "net/KorvaneClientAPI.h"
#include "state/UserSync.h"
#include "views/metagames/MetaGameDoor.h"
#include "wire/messages/Common.h"
#include "wire/messages/Social.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

std::string NameInFeed(Blackboard& feed, std::string_view key) {
    constexpr size_t MOST_LETTERS = 20;
    const auto name = ReadValue<std::string>(&feed, key);
    // Cut by letters, while the sizes are compared in bytes. That works because both are of the
    // same text: a name of 25 letters is cut to 20 and gets the ellipsis, one of 20 stays as it
    // is.
    const std::string_view beginning = FirstLetters(name, MOST_LETTERS);
    return AsLetters(beginning) + (beginning.size() < name.size() ? "…" : "");
}

void KudoData::AddFeedToList(const Blackboard& feed) {
    constexpr size_t MOST_FEEDS = 200;  // of a flood, the rest is dropped
    if (GetFeeds().size() >= MOST_FEEDS) return;
    // Asked before the feed is added, so only the first of a waiting list sets the time: at 100
    // with a delay of 3 it is 103, and later feeds don't push it back.
    if (!IsWaiting()) readyTime = World::Current().clock.time + kind->delay;
    // The list gets a copy of its own, because the feed belongs to the caller and the entry is
    // destroyed after its display.
    Blackboard* const copy = BlackboardUtils::CreateBlackboard("feed");
    BlackboardUtils::CopyBlackboard(&feed, copy);
    BlackboardUtils::AddToBlackboardList(&Toast().Board(), FEEDS, copy);
}

bool KudoData::MayCome() const { return IsWaiting() && World::Current().clock.time >= readyTime && kind->MayCome(); }

Routine KudoData::DisplayKudoCoroutine() {
    // A feed that fails must not end the routine here: the clearing below has to run, or the same
    // feed would stay first in the list and fail again.
    try {
        co_await (kind->play ? kind->play(this) : UpdateKudoData(GetFeeds()[0]));
    } catch (const std::exception& error) {
        Log::Error("{} can't show a feed: {}", Path(), error.what());
    }
    Toast().OnDisappearKudo();
    // A kind that takes all feeds loses the whole list, with those that arrived while it played.
    // Otherwise only the first goes, the one that was shown.
    if (kind->takesAllFeeds) BlackboardUtils::DestroyBlackboardList(&Toast().Board(), FEEDS);
    else BlackboardUtils::RemoveAtBlackboardList(&Toast().Board(), FEEDS, 0);
}

Routine KudoData::UpdateKudoData(Ref<Blackboard> feed) {
    using enum KudoController::Answer;
    KudoController& toast = Toast();
    const bool asksForLike = kind->likeType != ClientModels::KudoLikeType::UNKNOWN;
    if (asksForLike) {
        // A feed without a profile of its own is used as the profile itself.
        toast.SetProfile(0, ReadValue(feed, "profile", feed));
        toast.SetButtonTextReceiveRp();
    }
    if (kind->textKey) toast.SetFlexibleText(kind->textKey);
    // The kind may refuse a feed. It does so before the toast appears and before anything is
    // reported, and the caller clears the parts already filled.
    if (kind->fill && !kind->fill(toast, *feed)) co_return;
    if (ReadValue<bool>(feed, "isHighlighted")) co_await Seconds(1);
    SendBiKudo("trigger", asksForLike ? feed : nullptr);
    using enum ClientModels::KudoLikeType;
    const bool isJackpot = kind->likeType == JACKPOT_WIN || kind->likeType == META_JACKPOT_WIN;
    // The kind's own sound goes first, then that of a jackpot, then the usual one.
    toast.ActiveAnimator(kind->sound ? kind->sound : isJackpot ? "UI_JackpotTrigger" : "UI_Kudo_Appear");

    const auto answer = co_await toast.WaitForAnswer();
    // A Skip sends neither event: only a press on the button and a timeout have one, and a kind
    // may leave out either.
    if (const char* const event = answer == Accept ? kind->acceptEvent : answer == None ? kind->timeoutEvent : nullptr)
        EventSender::SendGlobalEvent(kind->channel, {event});
    if (const MetaGameDoor* const door = answer == Accept ? MetaGameDoor::Find(kind->leadsTo) : nullptr)
        door->Open(nullptr, {{"enterType", std::string("toast")}});
    // The like goes out before the thanks are shown, so their two seconds don't delay it.
    if (answer == Accept && asksForLike) {
        SendLike(feed);
        co_await toast.ShowAccepted();
    }
    co_await toast.DisappearCoroutine();
}

void KudoData::SendLike(Blackboard* feed) const {
    SendBiKudo("click", feed);
    // The click is reported even for a feed without a user, but there is nobody to send the like
    // to.
    const auto userId = ReadValue<std::string>(feed, "userId");
    if (userId.empty()) return;
    // Started and not awaited, and without a loading screen, so the toast goes on whatever the
    // server does.
    Ask(KorvaneClientAPI::Kudo,
        {.targetUserId = userId,
         .kudoId = ReadValue<int>(feed, "kudoId"),
         .kudoLikeType = kind->likeType,
         .kudoType = kind->kudoType},
        {.unlisted = Unlisted::GoOn, .showsLoading = false, .apply = TakeUserSync})
        .Start();
}

void KudoData::SendBiKudo(const char* type, Blackboard* feed, bool isProgrammedKudo) const {
    // A kind whose type is 0 isn't reported, neither when it appears nor when it is clicked.
    if (!kind->kudoType) return;
    AEUtils::SendAE("client_kudo", {{"type", type},
                                    {"target_user_id", feed ? Value(ReadValue<std::string>(feed, "userId")) : Value()},
                                    {"kudo_id", ReadValue<int>(feed, "kudoId")},
                                    {"kudo_type", kind->kudoType},
                                    {"slot_enter_context_id", BiEventUtils::GetSlotEnterContextID()},
                                    {"is_programmed_kudo", isProgrammedKudo}});
}

DESCRIBE(KudoData, Component)

}

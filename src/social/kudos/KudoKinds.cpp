/*
 * Decides which toast a feed gets, and what that toast tells. OfFeed and OfLocalFeed turn the type
 * in a feed into a pointer to one of the constant kinds, or null where it gets no toast. A kind's
 * fill writes the feed into the toast and returns false to keep it from showing, which is how news
 * of a club game stays away from a player without a club. A kind with play runs its own show
 * instead. Kinds are told apart by address, in the event manager's list and in MayCome, so the
 * constant itself must be passed on and not a copy.
 */
#include "app/popup/MetaInterruptionManager.h"
#include "app/requests/ClubRequests.h"
#include "engine/files/Preferences.h"
#include "social/kudos/KudoData.h"
#include "state/Screens.h"
#include "state/metagames/MetaGameNames.h"
#include "state/metagames/MetaGameUtils.h"
#include "state/metagames/MetaGames.h"
#include "state/rules/FreebieLevelUtils.h"
#include "state/rules/MetaFeedUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/social/Club.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

namespace {

constexpr StateValue<Ref<Blackboard>> MY_CLUB{"/clubInfo"};

int64_t WinOf(Blackboard& feed) { return ReadValue<int64_t>(&feed, "winCredit"); }
// What the toast tells is the credit after the level rule for this type of gift, not the bare
// "earnCredit".
int64_t GiftOf(Blackboard& feed, FreebieLevelUtils::FreebieType type) {
    return FreebieLevelUtils::GetLevelMultiplierNumeratorValue(ReadValue<int64_t>(&feed, "earnCredit"), type);
}

// The club here is the one the feed names, not the player's own. It can't refuse, so several Tell
// methods end with it, and it also serves alone as the fill of an accepted request.
bool ShowClubOfFeed(KudoController& toast, Blackboard& feed) {
    toast.MakeClubIcon(ReadValue<std::string>(&feed, "clubSymbol"));
    toast.MakeTierIcon(ReadValue<int>(&feed, "clubLeagueTier"));
    return true;
}

// The games of his club mean nothing to who has none, or can't play them yet.
bool PlaysForClub() { return MY_CLUB() && !MetaGameUtils::IsMetaGameLevelLocked(); }

// Shows the player's own club, and refuses the toast where PlaysForClub is false. The feed isn't
// read; the parameter is there to fit fill.
bool ShowMyClub(KudoController& toast, Blackboard&) {
    if (PlaysForClub()) toast.MakeClubIcon(ReadValue<std::string>(MY_CLUB(), "symbol"));
    return PlaysForClub();
}

// A club without a symbol gets none in its place.
bool ShowMyClubSymbol(KudoController& toast, Blackboard& feed) {
    // PlaysForClub stands first, so that the symbol is read only where there is a club. An empty
    // symbol then ends the test with true before ShowMyClub could set an icon.
    return PlaysForClub() && (ReadValue<std::string>(MY_CLUB(), "symbol").empty() || ShowMyClub(toast, feed));
}

bool TellColeaderChange(KudoController& toast, Blackboard& feed) {
    toast.SetFlexibleText(ReadValue<bool>(&feed, "promote") ? "FEED_CLUB_PROMOTE_TEXT" : "FEED_CLUB_DEMOTE_TEXT");
    return ShowClubOfFeed(toast, feed);
}

bool TellClubDeal(KudoController& toast, Blackboard& feed) {
    toast.SetFlexibleText("FEED_RECEIVE_SOCIAL_CLUB_DEAL_COIN_TEXT", NameInFeed(feed),
                          GiftOf(feed, FreebieLevelUtils::FreebieType::CLUB_DEAL_BONUS));
    return ShowClubOfFeed(toast, feed);
}

bool TellClubShare(KudoController& toast, Blackboard& feed) {
    toast.SetFlexibleText(
        "FEED_RECEIVE_CLUB_SHARE_ITEM_TEXT", NameInFeed(feed),
        GetMetaGameEventName(ReadValue<EventInfoType>(&feed, "eventType"), ReadValue<int>(&feed, "eventPresetId")));
    return ShowClubOfFeed(toast, feed);
}

bool TellClubInvite(KudoController& toast, Blackboard& feed) {
    toast.SetFlexibleText("FEED_RECEIVE_CLUB_INVITE_TEXT", NameInFeed(feed), NameInFeed(feed, "clubName"));
    return ShowClubOfFeed(toast, feed);
}

bool ShowApplicant(KudoController& toast, Blackboard& feed) {
    toast.SetProfile(0, &feed);
    return true;
}

// Runs as apply, when the feed arrives, so the club is taken up even while toasts are off. The
// events go out last, so that who hears them comes after both calls.
void JoinClub(Blackboard& feed) {
    ClubRequests::JoinAccepted(ReadValue<int64_t>(&feed, "clubId"));
    SetEnabledClubTrophies(ReadValue<bool>(&feed, "isClubTrophiesTabEnabled"));
    for (const char* const event : {"OnClubRequestAccepted", "OnClubSceneRefresh"})
        EventSender::SendGlobalMetaEvent({event});
}

bool TellRevenge(KudoController& toast, Blackboard& feed) {
    toast.SetFlexibleText("TEXT_NORMAL", ReadValue<std::string>(&feed, "message"));
    toast.SetButtonText("CLUB_ARENA_KUDO_REVENGE_BUTTON");
    return true;
}

// Shared by the three kinds of jackpot, which differ in the key of their line. The title names the
// type only for a feed with a "gameId" and a type from MINI upwards, so the order of
// JackpotKudoType matters: MINI with a game gives the key FEED_TEXT_MINI_JACKPOT, and without one
// FEED_TEXT_JACKPOT.
bool TellJackpot(KudoController& toast, Blackboard& feed, const char* key) {
    const auto type = ReadValue(&feed, "jackpotKudoType", JackpotKudoType::UNKNOWN);
    const bool isNamed = feed.GetVariable("gameId") && type >= JackpotKudoType::MINI;
    toast.SetJackpotText(isNamed ? fmt::format("FEED_TEXT_{}_JACKPOT", Value(type).Text()) : "FEED_TEXT_JACKPOT");
    toast.SetFlexibleText(key, WinOf(feed), NameInFeed(feed));
    return true;
}

bool TellGameJackpot(KudoController& toast, Blackboard& feed) {
    toast.MakeSlotThumbnailIcon(ReadValue<int>(&feed, "gameId"));
    return TellJackpot(toast, feed, "FEED_GAME_JACKPOT_TEXT");
}

bool TellWheelJackpot(KudoController& toast, Blackboard& feed) {
    // Only the mega wheel has a line of its own; the other type that GetMetaJackpotKind sends here
    // gets the daily one.
    const bool isMega = ReadValue<MetaJackpotType>(&feed, "type") == MetaJackpotType::DAILY_MEGA_WHEEL;
    return TellJackpot(toast, feed, isMega ? "FEED_PURCHASE_JACKPOT_TEXT" : "FEED_DAILY_JACKPOT_TEXT");
}

bool TellGemJackpot(KudoController& toast, Blackboard& feed) {
    return TellJackpot(toast, feed, "FEED_GEM_JACKPOT_TEXT");
}

bool TellTopRanker(KudoController& toast, Blackboard& feed) {
    const bool isMe = ReadValue<std::string>(&feed, "userId") == GetMyUserId();
    // The feed may tell of his own win, and then there is no button to like it. Set both ways and
    // not only hidden: the toast stays for later feeds, and one of them may tell of another
    // player.
    toast.SetActive("Button Accept", !isMe);
    toast.SetJackpotText("FEED_TOURNAMENT_RANK_TEXT", 1);
    toast.SetFlexibleText(isMe ? "FEED_TOURNAMENT_YOU_WIN_TEXT" : "FEED_TOURNAMENT_WIN_TEXT", WinOf(feed),
                          NameInFeed(feed, "profile/name"));
    return true;
}

bool TellSocialCredit(KudoController& toast, Blackboard& feed) {
    toast.SetFlexibleText("FEED_RECEIVE_SOCIAL_PURCHASE_COIN_TEXT", NameInFeed(feed),
                          GiftOf(feed, FreebieLevelUtils::FreebieType::FRIENDS_DEAL_BONUS));
    return true;
}

// One that is held back begins the rest anew too.
bool HasWelcomeRested(KudoController&, Blackboard&) {
    constexpr std::string_view LAST_WELCOME_FEED_VIEW_TIME = "LAST_WELCOME_FEED_VIEW_TIME";
    const int64_t rest = StateValue<int64_t>{"/values/misc/WELCOME_KUDO_COOLTIME_MS"}();
    // Without a rest no welcome is held back here, and no time is kept.
    if (rest <= 0) return true;
    const int64_t last = std::atoll(Preferences::Current().GetText(LAST_WELCOME_FEED_VIEW_TIME).c_str());
    // Written after the last time is read, and whatever the answer. With a rest of 60000, nothing
    // kept yet and feeds at 100000, 150000 and 215000, the first shows, the second is held back
    // after 50000, and the third shows, as 65000 have passed since the second.
    Preferences::Current().SetText(LAST_WELCOME_FEED_VIEW_TIME, std::to_string(TimeUtils::GetTimeStamp()));
    return TimeUtils::HasPassed(rest, last);
}

bool TellFinderGift(KudoController& toast, Blackboard& feed) {
    toast.SetFlexibleText("HIDDEN_OBJECTS_KUDO_FINDER_RECEIVED", NameInFeed(feed));
    return ShowClubOfFeed(toast, feed);
}

// A boss whose picture this client doesn't have goes without.
bool ShowBoss(KudoController& toast, Blackboard& feed) {
    if (!ShowMyClub(toast, feed)) return false;
    // A feed without a theme reads as -1, and then the raid that is known now gives it. With
    // neither, the toast comes without a picture but still comes. Theme 4 asks for "Kudo Boss
    // Raiders Kudo Icon_4".
    int themeId = ReadValue(&feed, "themeId", -1);
    if (const EventRef raid = GetMetaGameEventInfo(EventInfoType::BOSS_RAIDERS, true); raid && themeId < 0)
        themeId = GetMetaGameId(raid);
    if (themeId >= 0) toast.MakeKudoIcon(fmt::format("Kudo Boss Raiders Kudo Icon_{}", themeId));
    return true;
}

bool ShowBossOutsideOfRaid(KudoController& toast, Blackboard& feed) {
    // In the scene of a meta game event the toast is refused before ShowBoss puts anything on it.
    return CurrentSceneState() != SceneState::EVENT_META_GAME && ShowBoss(toast, feed);
}

// Serves both poker alarms, which come with different poll types and so are told apart by
// "__event__". The last line decides: without a club to play for the toast is refused, though its
// texts are set.
bool TellPokerPhase(KudoController& toast, Blackboard& feed) {
    const bool isMatch = ReadValue<PollType>(&feed, "__event__") == PollType::POKER_MASTERS_POINT_MULTIPLY_PHASE;
    toast.SetFlexibleText(
        isMatch ? "POKER_MASTERS_KUDO_MATCH_ONE_HOUR_REMAINING" : "POKER_MASTERS_KUDO_EVENT_ONE_HOUR_REMAINING", 2.f);
    toast.SetButtonText("BUTTON_PLAY");
    toast.MakeKudoIcon("Kudo Poker Masters 2X Icon");
    return ShowMyClub(toast, feed);
}

bool TellMessage(KudoController& toast, Blackboard& feed) {
    toast.SetFlexibleText("TEXT_NORMAL", ReadValue<std::string>(&feed, "message"));
    // Set for each message, since one toast tells of many in turn and must not keep the highlight
    // of the one before.
    toast.SetActive("Highlight", ReadValue<bool>(&feed, "isHighlighted"));
    return true;
}

// Builds the kinds that tell the player of likes he has got. It is tellsOfLikes that makes them
// gossip, as they have no type of like to send back, and takesAllFeeds lets one toast gather all
// that waits. With one like, PlayLikes makes FEED_RECEIVE_TEXT_0 of the key FEED_RECEIVE_TEXT_,
// while PlayProgrammedLikes adds the type of the win.
constexpr KudoKind Likes(const char* scene, const char* likeTextKey, Routine (*play)(Ref<KudoData>), float delay = 0) {
    return {.sceneName = scene,
            .kudoType = "kudo_receive",
            .textKey = likeTextKey,
            .play = play,
            .delay = delay,
            .takesAllFeeds = true,
            .tellsOfLikes = true};
}

// clang-format off
constexpr KudoKind
    KudoDataGiftLike = Likes("Kudo Gift Like Scene", "FEED_RECEIVE_GIFT_LIKE_TEXT_", PlayLikes),
    KudoDataJackpotLike = Likes("Kudo Jackpot Like Scene", "FEED_RECEIVE_TEXT_", PlayLikes),
    KudoDataProgrammedWin = Likes("Kudo Jackpot Like Scene", "FEED_RECEIVE_PROGRAMMED_", PlayProgrammedLikes, 4),
    KudoDataFriendInvite{.sceneName = "Kudo Friend Invite Scene", .kudoType = "kudo_invite", .play = PlayFriendInvite},

    KudoDataJackpotWin{"Kudo Jackpot Win Scene", "kudo_jackpot", nullptr, TellGameJackpot, KudoLikeType::JACKPOT_WIN},
    KudoDataMetaJackpotWin{"Kudo Meta Jackpot Win Scene", "kudo_jackpot", nullptr, TellWheelJackpot, KudoLikeType::META_JACKPOT_WIN},
    KudoDataGemJackpotWin{"Kudo Gold Tower Jackpot Win Scene", "kudo_jackpot", nullptr, TellGemJackpot, KudoLikeType::META_JACKPOT_WIN},
    KudoDataTournamentTopRanker{"Kudo Tournament Top Ranker Scene", "kudo_tournament", nullptr, TellTopRanker, KudoLikeType::TOURNAMENT_TOP_RANKER},
    KudoDataSocialCredit{"Kudo Social Credit Scene", "kudo_social_credit", nullptr, TellSocialCredit, KudoLikeType::SOCIAL_CREDIT},
    KudoDataFirstGlobalChat{"Kudo First Global Chat Scene", "kudo_first_global_chat", "FEED_FIRST_GLOBAL_CHAT_TEXT", HasWelcomeRested, KudoLikeType::FIRST_GLOBAL_CHAT},
    KudoDataFinderReceived{"Kudo Hidden Objects Finder Received Scene", "kudo_meta_game_requests", nullptr, TellFinderGift, KudoLikeType::HIDDEN_UNIVERSE},

    KudoDataClubDeal{"Kudo Club Deal Scene", "kudo_club_deal", nullptr, TellClubDeal, KudoLikeType::CLUB_DEAL},
    KudoDataClubShare{"Kudo Club Share Scene", "kudo_meta_game_requests", nullptr, TellClubShare, KudoLikeType::META_GAME_SHARE},
    KudoDataClubColeaderChange{"Kudo Club Coleader Change Scene", "kudo_club_authority_change", nullptr, TellColeaderChange},
    KudoDataClubInvite{"Kudo Club Invite Scene", "kudo_club_invite", nullptr, TellClubInvite},
    KudoDataClubRequest{"Kudo Club Request Scene", "kudo_club_join_request", "FEED_CLUB_JOIN_REQUEST_TEXT", ShowApplicant},
    KudoDataClubRequestAccepted{.sceneName = "Kudo Club Request Accepted Scene", .kudoType = "kudo_club_join_accept",
        .textKey = "FEED_CLUB_JOIN_ACCEPT_TEXT", .fill = ShowClubOfFeed, .apply = JoinClub},

    KudoDataClubArenaMaintenance{"Kudo Club Arena Maintenance Scene", "kudo_club_arena_start_alarm", "CLUB_ARENA_KUDO_START", ShowMyClubSymbol},
    KudoDataClubArenaRankingUp{"Kudo Club Arena Ranking Up Scene", "kudo_club_arena_rank_up", "CLUB_ARENA_KUDO_RANKING_UP", ShowMyClub},
    KudoDataClubArenaOneDayLeft{"Kudo Club Arena One Day Left Scene", "kudo_club_arena_last_day_alarm", "CLUB_ARENA_KUDO_ONE_DAY_LEFT", ShowMyClub},
    KudoDataClubArenaEnd{"Kudo Club Arena End Scene", "kudo_club_arena_end_alarm", "CLUB_ARENA_KUDO_END", ShowMyClub},
    KudoDataClubArenaRevenge{.sceneName = "Kudo Club Arena In Game Scene", .kudoType = "kudo_club_arena_revenge", .fill = TellRevenge,
        .channel = "OnCustomEvent", .acceptEvent = "OnClubArenaTargetRevenge", .timeoutEvent = "OnClubArenaTargetOpponent",
        .leadsTo = MetaGameType::CLUB_ARENA, .sound = "Meta_ClubArena_RevengeKudo"},
    KudoDataClubArenaReward{.sceneName = "Kudo Club Arena In Game Scene", .apply = KeepArenaReward, .play = PlayArenaReward},

    KudoDataDidaRuvevozRoundComplete{"Kudo Boss Raiders Round Complete Scene", "kudo_boss_raiders_round_complete", "BOSS_RAIDERS_KUDO_ROUND", ShowBossOutsideOfRaid},
    KudoDataDidaRuvevozEnd{"Kudo Boss Raiders End Scene", "kudo_boss_raiders_end", "BOSS_RAIDERS_KUDO_META_GAME_END", ShowBoss},
    KudoDataVuzerOzuzeviMatchAnnoying{.sceneName = "Vuzer Ozuzevi Kudo Scene", .fill = TellPokerPhase,
        .channel = "OnMetaUIEvent", .acceptEvent = "EnterVuzerOzuzevi"},
    KudoDataVuzerOzuzeviEventAnnoying = KudoDataVuzerOzuzeviMatchAnnoying,
    KudoDataVuzerOzuzeviEventEnded{"Vuzer Ozuzevi Kudo Scene", nullptr, "POKER_MASTERS_KUDO_EVENT_ENDED", ShowMyClub},
    KudoDataMessage{.sceneName = "Kudo Maintenance Scene", .fill = TellMessage};
// clang-format on

constexpr std::pair<PollType, const KudoKind*> POLL_KINDS[] = {
    {PollType::NOTICE, &KudoDataMessage},
    {PollType::JACKPOT_WIN, &KudoDataJackpotWin},
    {PollType::FRIEND_INVITE, &KudoDataFriendInvite},
    {PollType::TOURNAMENT_TOP_RANKER, &KudoDataTournamentTopRanker},
    {PollType::CLUB_COLEADER_CHANGE, &KudoDataClubColeaderChange},
    {PollType::CLUB_REQUEST, &KudoDataClubRequest},
    {PollType::CLUB_REQUEST_ACCEPTED, &KudoDataClubRequestAccepted},
    {PollType::SOCIAL_CREDIT, &KudoDataSocialCredit},
    {PollType::CLUB_DEAL, &KudoDataClubDeal},
    {PollType::CLUB_SHARE, &KudoDataClubShare},
    {PollType::CLUB_INVITE, &KudoDataClubInvite},
    {PollType::FIRST_GLOBAL_CHAT, &KudoDataFirstGlobalChat},
    {PollType::BOSS_RAIDERS_ROUND_COMPLETE, &KudoDataDidaRuvevozRoundComplete},
    {PollType::BOSS_RAIDERS_END, &KudoDataDidaRuvevozEnd},
    {PollType::CLUB_ARENA_RANKING_UP, &KudoDataClubArenaRankingUp},
    {PollType::CLUB_ARENA_ONE_DAY_LEFT, &KudoDataClubArenaOneDayLeft},
    {PollType::CLUB_ARENA_END, &KudoDataClubArenaEnd},
    {PollType::HIDDEN_UNIVERSE_FINDER_GIFT, &KudoDataFinderReceived},
    {PollType::PROGRAMMED_KUDO, &KudoDataProgrammedWin},
    {PollType::POKER_MASTERS_POINT_MULTIPLY_PHASE, &KudoDataVuzerOzuzeviMatchAnnoying},
    {PollType::POKER_MASTERS_POINT_MULTIPLY_PHASE_NEAR_END, &KudoDataVuzerOzuzeviEventAnnoying},
    {PollType::POKER_MASTERS_END, &KudoDataVuzerOzuzeviEventEnded},
};

// The toast for a like depends on what was liked. The four gifts share one; whatever else comes,
// UNKNOWN included, falls to the jackpot's.
const KudoKind* GetLikeKind(KudoLikeType like) {
    using enum KudoLikeType;
    const bool isForGift =
        like == SOCIAL_CREDIT || like == CLUB_DEAL || like == META_GAME_SHARE || like == HIDDEN_UNIVERSE;
    return isForGift ? &KudoDataGiftLike : &KudoDataJackpotLike;
}

// Gem jackpots and both wheels have kinds; another type gives null, and so no toast.
// TellWheelJackpot tells the wheels apart.
const KudoKind* GetMetaJackpotKind(MetaJackpotType type) {
    if (type == MetaJackpotType::GEM_JACKPOT) return &KudoDataGemJackpotWin;
    const bool isWheel = type == MetaJackpotType::DAILY_BONUS || type == MetaJackpotType::DAILY_MEGA_WHEEL;
    return isWheel ? &KudoDataMetaJackpotWin : nullptr;
}

}

bool KudoKind::MayCome() const {
    // Compares addresses, so it holds for the constant itself and not for a copy. The invitation
    // is the one kind that changes its class with the place: a toast within a game, a popup
    // outside.
    const bool isPopup = this == &KudoDataFriendInvite && !IsIngame();
    return MetaInterruptionManager::MayCome(IsGossip() ? Unasked::Gossip : isPopup ? Unasked::Popup : Unasked::Toast);
}

// Two poll types don't settle the kind by themselves and need a second field, "kudoLikeType" or
// "type", so they are dealt with ahead of the table and don't stand in it. A type found nowhere
// gives null, which ParseFeed takes as no toast.
const KudoKind* KudoKind::OfFeed(Blackboard& feed) {
    const auto type = ReadValue(&feed, "__event__", PollType::UNKNOWN);
    if (type == PollType::KUDO_RECEIVE) return GetLikeKind(ReadValue<KudoLikeType>(&feed, "kudoLikeType"));
    if (type == PollType::META_JACKPOT_WIN) return GetMetaJackpotKind(ReadValue<MetaJackpotType>(&feed, "type"));
    for (const auto& [each, kind] : POLL_KINDS)
        if (each == type) return kind;
    return nullptr;
}

const KudoKind* KudoKind::OfLocalFeed(Blackboard& feed) {
    using enum MetaFeedUtils::LocalFeedEventType;
    // A feed without a type reads as NONE and ends in the default, with no toast. Revenge and
    // reward share a scene but are separate kinds, and so get a toast each.
    switch (ReadValue(&feed, "localFeedEventType", NONE)) {
    case MAINTENANCE:
    case DIDARUVEVOZ: return &KudoDataMessage;
    case CLUBARENA_REVENGE: return &KudoDataClubArenaRevenge;
    case CLUBARENA_REWARD: return &KudoDataClubArenaReward;
    case CLUBARENA_START: return &KudoDataClubArenaMaintenance;
    default: return nullptr;
    }
}

}

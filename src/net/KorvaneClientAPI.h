/*
 * Gives each server path a constant that is called like a function: it takes the request, then
 * optionally a callback for the answer and one for the error, and passes them through `Endpoint`
 * to `ServerPath::Send`. The constants hold just a path and a way of sending, no state of a call,
 * so they can be used again and again and for several requests at once. Calling one returns the
 * request's number, or 0 where it has none. The three functions at the end return nothing and
 * build their requests from other arguments.
 */
#pragma once

#include "net/Endpoint.h"

// All that the client asks of the servers: a line each with path, request and answer, and how it is sent if that's not
// Reliable. To make a request, include the header of its messages too. Paths are the servers' own, misspelt ones
// included; those under "/vd/" and "/vd1/" are for developers.
namespace Korvane::KorvaneClientAPI {

// `ENDPOINT(Ping, "/v0/main/ping", SimpleRequest, SimpleResponse, Once)` becomes a constant `Ping`
// made from the path and `ServerPath::Way::Once`. Without a fifth argument `__VA_OPT__` drops the
// comma and the prefix, and the constructor's default `Reliable` applies. The messages are
// qualified because some constants bear their request's name: after `ClubInfoRequest` is declared,
// that name alone would mean the constant. Two constants may share a path and differ in way, as
// `ClubInfoRequest` and `SilenceClubInfoRequest` do. The constants need only declared messages;
// calling one needs the full types, as the answer's `TABLE` is read then.
#define ENDPOINT(name_, path_, request_, response_, ...)                              \
    inline constexpr Endpoint<ClientModels::request_, ClientModels::response_> name_{ \
        path_ __VA_OPT__(, ServerPath::Way::) __VA_ARGS__};
// Login, lobby, profiles and friends.
ENDPOINT(ChallengeRestart, "/v0/challenge/restart_challenge", ChallengeRestartRequest, ChallengeRestartResponse)
ENDPOINT(Login, "/v1/main/login", LoginRequest, LoginResponse)
ENDPOINT(LoginFacebook, "/v0/main/login/facebook", LoginFacebookRequest, LoginResponse)
ENDPOINT(Logout, "/v0/main/logout", SimpleRequest, SimpleResponse)
ENDPOINT(Lobby, "/v8/main/lobby", LobbyRequest, LobbyResponseV8)
ENDPOINT(Rate, "/v0/main/rate", RateRequest, RateResponse)
ENDPOINT(Leaderboard, "/v1/main/leaderboard", LeaderboardRequest, LeaderboardResponse)
ENDPOINT(GetUserProfile, "/v0/user/info/profile", UserInfoSimpleRequest, UserInfoProfileResponse)
ENDPOINT(GetUserProfileList, "/v0/user/profile_list", UserProfileListRequest, UserProfileListResponse)
ENDPOINT(EditUserProfile, "/v1/user/edit/me", UserEditMeRequestV1, UserEditMeResponse)
ENDPOINT(UploadProfile, "/v3/user/profile_upload", UserProfileUploadRequest, UserProfileUploadResponse)
ENDPOINT(UserLike, "/v0/user/like", UserInfoSimpleRequest, SimpleResponse)
ENDPOINT(Kudo, "/v0/user/kudo", UserKudoRequest, UserKudoResponse)
ENDPOINT(UserBlock, "/v0/user/block", UserBlockRequest, SimpleResponse)
ENDPOINT(UserUnblock, "/v0/user/unblock", UserUnblockRequest, SimpleResponse)
ENDPOINT(FriendAdd, "/v0/friend/add", FriendAddRequest, FriendAddResponse)
ENDPOINT(FriendCodeAdd, "/v0/friend/add_by_code", FriendAddByCodeRequest, FriendAddByCodeResponse)
ENDPOINT(FriendAddEncourage, "/v0/friend/add_encourage_list", FriendAddEncourageListRequest,
         FriendAddEncourageListResponse)
ENDPOINT(FriendAddList, "/v0/friend/add_list", FriendAddListRequest, FriendAddListResponse)
ENDPOINT(FriendAccept, "/v0/friend/accept", FriendAcceptRequest, FriendAcceptResponse)
ENDPOINT(FriendAcceptAll, "/v0/friend/accept/all", SimpleRequest, FriendAcceptAllResponse)
ENDPOINT(FriendRejectAll, "/v0/friend/reject/all", SimpleRequest, SimpleResponse)
ENDPOINT(FriendReject, "/v0/friend/reject", FriendRejectRequest, SimpleResponse)
ENDPOINT(FriendRemove, "/v0/friend/remove", FriendRemoveRequest, SimpleResponse)
ENDPOINT(FriendGiftCollect, "/v0/friend/gift/collect", SimpleRequest, FriendGiftCollectResponse)
ENDPOINT(FriendGiftSend, "/v0/friend/gift/send", SimpleRequest, FriendGiftSendResponse)
ENDPOINT(FriendOnlineList, "/v0/friend/online_list", SimpleRequest, FriendOnlineListResponse)
ENDPOINT(InvitableUserList, "/v0/user/invitable_list", SimpleRequest, UserInvitableListResponse)
ENDPOINT(Invite, "/v0/user/invite", UserInviteRequest, SimpleResponse)
ENDPOINT(TimeBonusCollect, "/v0/main/time_bonus/collect", TimeBonusCollectRequest, TimeBonusCollectResponse)
ENDPOINT(LuckySpinBonus, "/v0/main/game_spin/collect_free", SimpleRequest, GameSpinCollectFreeResponse)
ENDPOINT(LuckySpinCollectCoin, "/v0/main/game_spin/collect_coin", SimpleRequest, GameSpinCollectCoinResponse)
ENDPOINT(VideoAdsCliam, "/v0/main/video_acls/claim", SimpleRequest, VideoAdsClaimResponse)

// Games. Their own part of a request, `contents`, comes from ContentsSerializer.
ENDPOINT(GameEnter, "/v4/room/enter/random", RoomEnterRandomRequestV4, RoomEnterResponseV4)
ENDPOINT(GameEnterRoom, "/v4/room/enter/target", RoomEnterTargetRequestV4, RoomEnterResponseV4)
ENDPOINT(SlotSpin, "/v3/slot/spin", SlotSpinRequestV2, SlotSpinResponseV3)
ENDPOINT(SlotClaimBonus, "/v3/slot/claim/bonus", SlotClaimBonusRequestV3, SlotClaimBonusResponseV3)
ENDPOINT(RoomBigWin, "/v0/room/boast/bigwin", RoomBoastBigwinRequest, SimpleResponse, Once)
ENDPOINT(RequestContentsStore, "/v0/room/store_info", RoomStoreInfoRequest, RoomStoreInfoResponse)
ENDPOINT(SlotEndTurn, "/v3/report/turn_end", ReportTurnEndRequestV3, ReportTurnEndResponseV3, Once)
ENDPOINT(RoomMetaInfo, "/v0/room/meta_info", RoomMetaInfoRequest, RoomMetaInfoResponse, Once)
ENDPOINT(VideoPokerDeal, "/v3/video_poker/deal", VideoPokerDealRequestV2, VideoPokerDealResponseV3)
ENDPOINT(VideoPokerDraw, "/v2/video_poker/draw", VideoPokerDrawRequestV2, VideoPokerDrawResponseV2)
ENDPOINT(VideoPokerClaimBonus, "/v2/video_poker/claim/bonus", VideoPokerClaimBonusRequestV2,
         VideoPokerClaimBonusResponseV2)
ENDPOINT(VideoPokerEndDeal, "/v3/video_poker/report/deal_end", VideoPokerReportDealEndRequestV3,
         ReportDealEndResponseV3, Once)
ENDPOINT(KenoPlay, "/v1/keno/play", KenoPlayRequest, KenoPlayResponseV1)
ENDPOINT(KenoClaimBonus, "/v0/keno/claim/bonus", KenoClaimBonusRequest, KenoClaimBonusResponse)
ENDPOINT(GambleStart, "/v2/gamble/start", GambleStartRequestV2, GambleStartResponseV2)
ENDPOINT(GambleDeal, "/v2/gamble/deal", GambleDealRequestV2, GambleDealResponseV2)
ENDPOINT(GambleTake, "/v2/gamble/take", GambleTakeRequest, GambleTakeResponseV2)
ENDPOINT(TicketedBonusUse, "/v1/ticketed_bonus/use", TicketedBonusUseRequest, TicketedBonusUseResponseV1)
ENDPOINT(TicketedBonusUseWithGem, "/v0/gem/use/bonus", GemUseBonusRequest, GemUseBonusResponse)
ENDPOINT(TicketedBonusBoosterUseWithGem, "/v0/gem/use/bonus_booster", GemUseBonusBoosterRequest,
         GemUseBonusBoosterResponse)
ENDPOINT(TicketedBonusUseWithCoin, "/v0/coin/use/bonus", CoinUseBonusRequest, CoinUseBonusResponse)
ENDPOINT(TicketedBonusClaim, "/v0/ticketed_bonus/claim", TicketedBonusClaimRequest, TicketedBonusClaimResponse)

// Purchases, coupons and the inbox.
ENDPOINT(Purchase_CreateProgress, "/v0/purchase/create_progress", PurchaseCreateProgressRequest,
         PurchaseCreateProgressResponse)
ENDPOINT(Purchase_Complete, "/v2/purchase/complete", PurchaseCompleteRequestV2, PurchaseCompleteResponseV2)
ENDPOINT(Purchase_Failed, "/v0/purchase/update_progress", PurchaseUpdateProgressRequest, PurchaseUpdateProgressResponse)
ENDPOINT(Purchase_Recover, "/v4/purchase/recover", PurchaseRecoverRequestV3, PurchaseRecoverResponseV4)
ENDPOINT(BuyItemWithGem, "/v0/purchase/gem_payment", PurchaseGemPaymentRequest, PurchaseGemPaymentResponse)
ENDPOINT(RedeemBonus, "/v0/purchase/redeem_bonus", PurchaseRedeemBonusRequest, PurchaseRedeemBonusResponse)
ENDPOINT(CouponRedeem, "/v0/main/coupon", CouponRequest, CouponResponse)
ENDPOINT(LootBoxInfo, "/v0/main/probs", ProbsRequest, ProbsResponse)
ENDPOINT(InboxList, "/v1/inbox/list", SimpleRequest, InboxListResponseV1)
ENDPOINT(InboxAccept, "/v1/inbox/accept", InboxAcceptRequestV1, InboxAcceptResponse)
ENDPOINT(InboxAdBannerClaim, "/v1/inbox/acls/claim", InboxAdBannerClaimRequestV1, InboxAdBannerClaimResponse)
ENDPOINT(IAMVideoAdsCliam, "/v0/in_app_message/claim_video_acls", InAppMessageClaimVideoAdsRequest,
         InAppMessageClaimVideoAdsResponse)

// Accounts, device and reports.
ENDPOINT(OnesignalRegister, "/v1/main/push/register", PushRegisterRequestV1, SimpleResponse, Once)
ENDPOINT(Ping, "/v0/main/ping", SimpleRequest, SimpleResponse, Once)
ENDPOINT(SsoValidateEmail, "/v1/sso/validate_email", SsoValidateEmailRequestV1, SimpleResponse)
ENDPOINT(SsoConnectEmail, "/v1/sso/connect/email", SsoConnectEmailRequestV1, SsoConnectResponse)
ENDPOINT(SsoSwitchAccountEmail, "/v0/sso/switch_account/email", SsoSwitchAccountEmailRequest, SimpleResponse)
ENDPOINT(SsoConnectFacebook, "/v2/sso/connect/facebook", SsoConnectFacebookRequestV2, SsoConnectResponse)
ENDPOINT(SsoSwitchAccountFacebook, "/v0/sso/switch_account/facebook", SsoSwitchAccountFacebookRequest, SimpleResponse)
ENDPOINT(ShareFacebook, "/v0/sso/boast/facebook", SimpleRequest, SimpleResponse)
ENDPOINT(SsoConnectApple, "/v0/sso/connect/apple", SsoConnectAppleRequest, SsoConnectResponse)
ENDPOINT(SsoSwitchAccountApple, "/v0/sso/switch_account/apple", SsoSwitchAccountAppleRequest, SimpleResponse)
ENDPOINT(SsoLogout, "/v0/sso/logout", SimpleRequest, SimpleResponse)
ENDPOINT(Nudge, "/v0/user/nudge", UserInfoSimpleRequest, SimpleResponse)
ENDPOINT(RegisterUserGroup, "/v0/user/register_user_group", RegisterUserGroupRequest, SimpleResponse)
ENDPOINT(Poll, "/v1/system/poll", PollRequest, PollResponseV1, LongPoll)

// Daily bonuses, events, tournaments, jackpots and challenges.
ENDPOINT(DailyBoostCollect, "/v0/main/daily_boost/collect", DailyBoostCollectRequest, DailyBoostCollectResponse)
ENDPOINT(VipDailyBonusCollect, "/v0/main/vip_daily_bonus/collect", VipDailyBonusCollectRequest,
         VipDailyBonusCollectResponse)
ENDPOINT(VideoAdsVipDailyBonusCollect, "/v0/main/vip_daily_bonus/video_acls_free", VipDailyBonusVideoAdsFreeRequest,
         VipDailyBonusVideoAdsFreeResponse)
ENDPOINT(DailySpin, "/v0/main/daily_bonus_wheel/spin", DailyBonusWheelSpinRequest, DailyBonusWheelSpinResponse)
ENDPOINT(DailyMegaSpin, "/v0/main/mega_wheel/spin", DailyMegaWheelSpinRequest, DailyMegaWheelSpinResponse)
ENDPOINT(PassiveEventInfo, "/v0/main/event", EventRequest, EventResponse, Once)
ENDPOINT(TournamentInfo, "/v0/tournament/info", TournamentInfoRequest, TournamentInfoResponse)
ENDPOINT(WallOfEpicRegister, "/v1/wall_of_epic/register", WallOfEpicRegisterRequestV1, WallOfEpicRegisterResponseV1)
ENDPOINT(WallOfEpicUploadImage, "/v0/wall_of_epic/upload_image", WallOfEpicUploadImageRequest,
         WallOfEpicUploadImageResponse)
ENDPOINT(WallOfEpicList, "/v0/wall_of_epic/recent_list", SimpleRequest, WallOfEpicRecentListResponse)
ENDPOINT(WallOfEpicLike, "/v0/wall_of_epic/like", WallOfEpicLikeRequest, SimpleResponse)
ENDPOINT(ChallengeInfo, "/v1/challenge/info", ChallengeInfoRequest, ChallengeInfoResponseV1)
ENDPOINT(ChallengeClaim, "/v1/challenge/claim_all_done", ChallengeClaimAllDoneRequest, ChallengeClaimAllDoneResponseV1)
ENDPOINT(ChallengeClaimVideoAds, "/v0/challenge/claim_video_acls", ChallengeClaimVideoAdsRequest, SimpleResponse)
ENDPOINT(DebugChallengeRestart, "/vd/challenge/debug/restart_challenge", ChallengeRestartRequest,
         ChallengeRestartResponse)
ENDPOINT(PreBBBClaime, "/v0/pre_bbb/claim", SimpleRequest, PreBbbClaimResponse)

// Clubs.
ENDPOINT(UserClubStatusRequest, "/v0/club/status", SimpleRequest, ClubStatusResponse)
ENDPOINT(ClubListRequest, "/v0/club/list", ClubListRequest, ClubListResponse)
ENDPOINT(ClubInfoRequest, "/v0/club/info", ClubInfoRequest, ClubInfoResponse)
ENDPOINT(SilenceClubInfoRequest, "/v0/club/info", ClubInfoRequest, ClubInfoResponse, Once)
ENDPOINT(CreateClub, "/v0/club/create", ClubCreateRequest, ClubCreateResponse)
ENDPOINT(JoinClub, "/v0/club/join", ClubJoinRequest, ClubJoinResponse)
ENDPOINT(LeaveClub, "/v0/club/leave", ClubLeaveRequest, ClubLeaveResponse)
ENDPOINT(UpdateClubNotice, "/v0/club/update/notice", ClubUpdateNoticeRequest, ClubUpdateResponse)
ENDPOINT(EditClub, "/v0/club/update", ClubUpdateRequest, ClubUpdateResponse)
ENDPOINT(DonateClub, "/v0/club/donate", ClubDonateRequest, ClubDonateResponse)
ENDPOINT(ClubMemberPromote, "/v0/club/member/promote", ClubMemberRequest, ClubMemberPromoteResponse)
ENDPOINT(ClubMemberDemote, "/v0/club/member/demote", ClubMemberRequest, ClubMemberDemoteResponse)
ENDPOINT(ClubMemberRemove, "/v0/club/member/remove", ClubMemberRequest, ClubMemberRemoveResponse)
ENDPOINT(ClubMemberInvite, "/v0/club/member/invite", ClubMemberRequest, SimpleResponse)
ENDPOINT(ClubJoinRequestList, "/v0/club/member/requests", ClubMemberRequestsRequest, ClubMemberRequestsResponse)
ENDPOINT(ClubJoinRequestAccept, "/v0/club/member/accept", ClubMemberRequest, SimpleResponse)
ENDPOINT(ClubJoinRequestDecline, "/v0/club/member/decline", ClubMemberRequest, SimpleResponse)
ENDPOINT(ClubJoinRequestAcceptAll, "/v0/club/member/accept/all", ClubMemberAllRequest, ClubMemberAcceptAllResponse)
ENDPOINT(ClubJoinRequestDeclineAll, "/v0/club/member/decline/all", ClubMemberAllRequest, SimpleResponse)
ENDPOINT(ClubSearchFromName, "/v0/club/search/name", ClubSearchNameRequest, ClubSearchListResponse)
ENDPOINT(ClubSearchFromFilter, "/v0/club/search/filter", ClubSearchFilterRequest, ClubSearchListResponse)
ENDPOINT(RequestClubNewsFeedList, "/v0/club/feed/list", ClubFeedListRequest, ClubFeedListResponse)
ENDPOINT(SendNewsFeedClaim, "/v0/club/feed/like", ClubFeedClaimRequest, ClubFeedClaimResponse)
ENDPOINT(SendNewsFeedMessage, "/v0/club/feed/message", ClubFeedMessageRequest, ClubFeedMessageResponse)
ENDPOINT(ClubFeedCollectAllRequest, "/v0/club/feed/like/all", ClubFeedClaimAllRequest, ClubFeedClaimAllResponse)
ENDPOINT(GiftClubFeed, "/v0/club/feed/gift", ClubFeedGiftRequest, ClubFeedGiftResponse)
ENDPOINT(RequestClubChallengeInfo, "/v0/club/challenge/info", SimpleRequest, ClubChallengeInfoResponse)
ENDPOINT(RequestClubMissionInfo, "/v0/club/challenge/info/mission", ClubChallengeInfoMissionRequest,
         ClubChallengeInfoMissionResponse)
ENDPOINT(RequestClubLeague, "/v0/club/league", SimpleRequest, ClubLeagueResponse)
ENDPOINT(RequestClubAllTiers, "/v0/club/league/tiers", SimpleRequest, ClubLeagueTiersResponse)
ENDPOINT(RequestClubTopList, "/v0/club/league/top", SimpleRequest, ClubLeagueTopResponse)
ENDPOINT(RequestClubLeagueRankingListPrefetch, "/v0/club/league/list/prefetch", SimpleRequest,
         ClubLeagueRankingListPrefetchResponse)
ENDPOINT(RequestClubLeagueRankingList, "/v0/club/league/list", ClubLeagueRankingListRequest,
         ClubLeagueRankingListResponse)
ENDPOINT(RequestClubShareItemList, "/v0/club/share/info", ClubShareInfoRequest, ClubShareInfoResponse)
ENDPOINT(RequestClubShareItem, "/v0/club/share/request", ClubShareRequestRequest, ClubShareRequestResponse)
ENDPOINT(RequestClubLeaderPush, "/v0/club/leader_push/send", ClubLeaderPushRequest, SimpleResponse)

// Settings, consent and messages.
ENDPOINT(Consent, "/v0/main/consent", ConsentRequest, SimpleResponse)
ENDPOINT(TermsOfUse, "/v0/main/terms_of_use", TermsOfUseRequest, SimpleResponse)
ENDPOINT(SurveyRequest, "/v0/main/survey", SurveyRequest, SurveyResponse)
ENDPOINT(SystemOptionsUpdateRequest, "/v0/system/options/update", SystemOptionsUpdateRequest, SimpleResponse)
ENDPOINT(RequestTutorialUpdate, "/v0/tutorial/update", TutorialUpdateRequest, TutorialUpdateResponse)
ENDPOINT(UploadImage, "/v0/main/upload_image", UploadImageRequest, UploadImageResponse)
ENDPOINT(StatusMatchEnable, "/v0/status_match/enable", StatusMatchEnableRequest, StatusMatchEnableResponse)
ENDPOINT(StatusMatchRequest, "/v0/status_match/request", StatusMatchRequestRequest, SimpleResponse)
ENDPOINT(TierMatchOfferClaimRequest, "/v1/tier_match_offer/claim", TierMatchOfferClaimRequest,
         TierMatchOfferClaimResponseV1)
ENDPOINT(RequestInviterUser, "/v0/invite_install/add", InviteInstallRequest, SimpleResponse)
ENDPOINT(RequestVIPInviteInstallUser, "/v0/invite_install/add_with_tier", InviteInstallWithTierRequest,
         InviteInstallWithTierResponse)
ENDPOINT(InboxCollectAllRequest, "/v1/inbox/accept/all", InboxAcceptAllRequestV1, InboxAcceptAllResponse)
ENDPOINT(InAppMessageInfoRequest, "/v0/in_app_message/info", InAppMessageInfoRequest, InAppMessageInfoResponse)
ENDPOINT(RequestCampaignList, "/v0/main/campaign/list", SimpleRequest, CampaignListResponse)
ENDPOINT(RequestBehaviorEventTrigger, "/v0/behavior_event/trigger", BehaviorEventTriggerRequest,
         BehaviorEventTriggerResponse)

// Offers and collections.
ENDPOINT(RedeemFreeCoinBooster, "/v0/purchase/redeem_free_coin_booster", PurchaseRedeemFreeCoinBoosterRequest,
         PurchaseRedeemFreeCoinBoosterResponse)
ENDPOINT(RedeemFreeDailySpin, "/v0/purchase/redeem_free_daily_bonus", PurchaseRedeemFreeDailyBonusRequest,
         PurchaseRedeemFreeDailyBonusResponse)
ENDPOINT(RedeemFreeGemBooster, "/v0/purchase/redeem_free_gem_booster", PurchaseRedeemFreeGemBoosterRequest,
         PurchaseRedeemFreeGemBoosterResponse)
ENDPOINT(POGBRedeem, "/v0/purchase/redeem_free_pog_booster", PurchaseRedeemFreePogBoosterRequest,
         PurchaseRedeemFreePogBoosterResponse)
ENDPOINT(VipDealSelectComplete, "/v0/vip_deal/enter", VipDealEnterRequest, SimpleResponse)
ENDPOINT(VipDealRedeem, "/v0/purchase/redeem_vip_deal", PurchaseRedeemVipDealRequest, PurchaseRedeemVipDealResponse)
ENDPOINT(VipFreeDealSelectComplete, "/v2/vip_deal/enter", VipDealCommonRequestV2, SimpleResponse)
ENDPOINT(VipPayDealSelectComplete, "/v2/vip_deal/update_paid_viewed", VipDealCommonRequestV2, SimpleResponse)
ENDPOINT(VipDealV2FreebieRedeem, "/v2/vip_deal/redeem_freebie", VipDealCommonRequestV2, VipDealFreebieRedeemResponse)
ENDPOINT(GetAzureADCollectionsToken, "/v0/purchase/get_azure_acl_collections_token", SimpleRequest,
         PurchaseGetAzureAdCollectionsTokenResponse)
ENDPOINT(AddFCFSTicket, "/v0/fcfs_ticket/add", SimpleRequest, FcfsTicketAddResponse)
ENDPOINT(UseFCFSTicket, "/v0/fcfs_ticket/use", FcfsTicketUseRequest, FcfsTicketUseResponse)
ENDPOINT(RedeemActionRewardRequest, "/v0/action_reward/redeem", ActionRewardRedeemRequest, ActionRewardRedeemResponse)
ENDPOINT(RequestUnlockGameByGem, "/v0/gem/unlock/game", GemUnlockGameRequest, GemUnlockGameResponse)
ENDPOINT(LuckyFiveResult, "/v0/lucky_five/info", LuckyFiveInfoRequest, LuckyFiveInfoResponse)
ENDPOINT(LuckyFiveWinList, "/v0/lucky_five/win_list", LuckyFiveWinListRequest, LuckyFiveWinListResponse)
ENDPOINT(LuckyFiveClaim, "/v0/lucky_five/claim", LuckyFiveClaimRequest, LuckyFiveClaimResponse)
ENDPOINT(CollectingGameInfoRequest, "/v1/collecting_game/info", CollectingGameInfoRequest, CollectingGameInfoResponseV1)
ENDPOINT(CollectingGamePackFreeRequest, "/v1/collecting_game/pack/free", CollectingGamePackFreeRequest,
         CollectingGamePackFreeResponseV1)
ENDPOINT(CollectingGamePackVideoAdsFreeRequest, "/v1/collecting_game/pack/video_acls_free",
         CollectingGamePackFreeVideoAdsRequest, CollectingGamePackFreeVideoAdsResponse)
ENDPOINT(CollectingGamePackOpenRequest, "/v0/collecting_game/pack/open", CollectingGamePackOpenRequest,
         CollectingGamePackOpenResponse)
ENDPOINT(CollectingGamePackOpenAllRequest, "/vd/collecting_game/pack/open/all", CollectingGameInfoRequest,
         SimpleResponse)
ENDPOINT(CollectingGameScratcherRedeemRequest, "/v0/collecting_game/scratcher/redeem",
         CollectingGameScratcherRedeemRequest, CollectingGameScratcherRedeemResponse)
ENDPOINT(RequestEpicAlbumEnter, "/v0/epic_album/enter", SimpleRequest, EpicAlbumEnterResponse)
ENDPOINT(RequestEpicAlbumCollectReward, "/v0/epic_album/collect_reward", EpicAlbumCollectRewardRequest,
         EpicAlbumCollectRewardResponse)

// Chat.
ENDPOINT(RequestSubscribeChat, "/v0/chat/subscribe", ChatSubscribeRequest, ChatSimpleResponse, ChatServer)
ENDPOINT(RequestUnsubscribeChat, "/v0/chat/unsubscribe", ChatUnsubscribeRequest, ChatSimpleResponse, ChatServer)
ENDPOINT(PostChatMessageForChatServer, "/v1/chat/post_message", ChatPostMessageRequestV1, ChatPostMessageResponse,
         ChatServer)
ENDPOINT(GetRecentChatMessages, "/v0/chat/recent", ChatRecentRequest, ChatPollResponse, ChatServer)
ENDPOINT(ChatPollRequest, "/v0/system/poll", ChatPollRequest, ChatPollResponse, ChatPoll)
ENDPOINT(GetChatSubsribers, "/v0/chat/subscriber/list", ChatSubscriberListRequest, ChatSubscriberListResponse,
         ChatServer)
ENDPOINT(PostChatMessageForLogicServer, "/v1/chat/global/post_message", GlobalChatPostMessageRequestV1,
         GlobalChatPostMessageResponse, ChatAction)
ENDPOINT(BuySpeakerWithGem, "/v0/gem/buy/speaker", GemBuySpeakerRequest, GemBuySpeakerResponse, ChatAction)
ENDPOINT(RequestChatMute, "/v0/chat/mute", ChatMuteRequest, ChatMuteResponse, ChatAction)
ENDPOINT(ReportChatMessage, "/v1/chat/report", ChatReportRequestV1, ChatReportResponse, ChatAction)

// Season pass and gem jackpot.
ENDPOINT(SeasonPassInfoRequest, "/v0/season_pass/info", SeasonPassInfoRequest, SeasonPassInfoResponse)
ENDPOINT(SeasonPassInfoRequestV2, "/v2/season_pass/info", SeasonPassInfoRequest, SeasonPassInfoResponseV2)
ENDPOINT(CollectSeasonPassReward, "/v0/season_pass/reward/claim", SeasonPassRewardClaimRequest,
         SeasonPassRewardClaimResponse)
ENDPOINT(CollectSeasonPassRewardV2, "/v2/season_pass/reward/claim", SeasonPassRewardClaimRequest,
         SeasonPassRewardClaimResponseV2)
ENDPOINT(CollectAllSeasonPassReward, "/v0/season_pass/reward/collect/all", SeasonPassRewardCollectAllRequest,
         SeasonPassRewardCollectAllResponse)
ENDPOINT(CollectAllSeasonPassRewardV2, "/v2/season_pass/reward/collect/all", SeasonPassRewardCollectAllRequest,
         SeasonPassRewardCollectAllResponseV2)
ENDPOINT(RequestSeasonPassAdsView, "/v0/season_pass/acls/view", SeasonPassAdsViewRequest, SeasonPassAdsViewResponse)
ENDPOINT(RequestSeasonPassAdsViewV2, "/v2/season_pass/acls/view", SeasonPassAdsViewRequest, SeasonPassAdsViewResponse)
ENDPOINT(RequestSeasonPassAdsClaim, "/v0/season_pass/acls/claim", SeasonPassAdsClaimRequest, SeasonPassAdsClaimResponse)
ENDPOINT(RequestSeasonPassAdsClaimV2, "/v2/season_pass/acls/claim", SeasonPassAdsClaimRequest,
         SeasonPassAdsClaimResponseV2)
ENDPOINT(RequestSeasonPassReset, "/v0/season_pass/reset", SeasonPassResetRequest, SeasonPassResetResponse)
ENDPOINT(RequestSeasonPassResetV2, "/v2/season_pass/reset", SeasonPassResetRequest, SeasonPassResetResponseV2)
ENDPOINT(RequestSeasonPassEnterInfoV2, "/v2/season_pass/enter_info", SeasonPassEnterInfoRequestV2,
         SeasonPassEnterInfoResponseV2)
ENDPOINT(RequestMetaEnterGameInfo, "/v3/main/meta_game/enter_info", MetaGameEnterInfoRequest,
         MetaGameEnterInfoResponseV3)
ENDPOINT(RequestGemJackpotInfo, "/v0/gem_jackpot/info", GemJackpotInfoRequest, GemJackpotInfoResponse)
ENDPOINT(RequestGemJackpotEnter, "/v0/gem_jackpot/enter", GemJackpotEnterRequest, GemJackpotEnterResponse)
ENDPOINT(RequestGemJackpotVideoAdsClaim, "/v0/gem_jackpot/video_acls/claim", GemJackpotVideoAdsClaimRequest,
         GemJackpotVideoAdsClaimResponse)
ENDPOINT(RequestGemJackpotSpin, "/v0/gem_jackpot/spin", GemJackpotSpinRequest, GemJackpotSpinResponse)
ENDPOINT(RequestGemJackpotDebugSpin, "/vd/gem_jackpot/spin", GemJackpotDebugSpinRequest, GemJackpotSpinResponse)
ENDPOINT(RequestGemJackpotCollectReward, "/v0/gem_jackpot/collect_reward", SimpleRequest,
         GemJackpotCollectRewardResponse)

// Boss raid, club arena, spin deals and hidden objects.
ENDPOINT(RequestDidaRuvevozEnter, "/v1/boss_raiders/enter", DidaRuvevozEnterRequest, DidaRuvevozEnterResponseV1)
ENDPOINT(RequestDidaRuvevozSpin, "/v1/boss_raiders/spin", DidaRuvevozSpinRequest, DidaRuvevozSpinResponseV1)
ENDPOINT(RequestDidaRuvevozDebugSpin, "/vd1/boss_raiders/debug/spin", DidaRuvevozDebugSpinRequest,
         DidaRuvevozSpinResponseV1)
ENDPOINT(RequestDidaRuvevozVideoAdsClaim, "/v1/boss_raiders/video_acls/claim", DidaRuvevozAdsClaimRequest,
         DidaRuvevozAdsClaimResponseV1)
ENDPOINT(RequestDidaRuvevozInfo, "/v0/boss_raiders/info", DidaRuvevozInfoRequest, DidaRuvevozInfoResponse)
ENDPOINT(RequestClubArenaEnter, "/v0/club_arena/enter", ClubArenaEnterRequest, ClubArenaEnterResponse)
ENDPOINT(RequestClubArenaSpin, "/v0/club_arena/spin", ClubArenaSpinRequest, ClubArenaSpinResponse)
ENDPOINT(RequestClubArenaDebugSpin, "/vd/club_arena/debug/spin", ClubArenaDebugSpinRequest, ClubArenaSpinResponse)
ENDPOINT(RequestClubArenaVideoAdsClaim, "/v0/club_arena/claim_video_acls", ClubArenaAdsClaimRequest,
         ClubArenaAdsClaimResponse)
ENDPOINT(RequestClubArenaRevenge, "/v0/club_arena/revenge", ClubArenaRevengeRequest, ClubArenaRevengeResponse)
ENDPOINT(RequestClubArenaAttack, "/v0/club_arena/attack", ClubArenaAttackRequest, ClubArenaAttackResponse)
ENDPOINT(RequestClubArenaHelp, "/v0/club_arena/help", ClubArenaHelpRequest, SimpleResponse)
ENDPOINT(RequestControlSpinDeal, "/v0/spin_deal/use", SpinDealUseRequest, SpinDealUseResponse)
ENDPOINT(RequestControlSpinDeal2, "/v1/spin_deal/use", SpinDealUseV2Request, SpinDealUseV2Response)
ENDPOINT(RequestSpinDealLegacyRedeem, "/v0/spin_deal_legacy/redeem", SpinDealLegacyRedeemRequest, SimpleResponse)
ENDPOINT(RequestHiddenObjectsEnter, "/v0/hidden_universe/enter", SimpleRequest, HiddenUniverseEnterResponse)
ENDPOINT(RequestHiddenObjectsPlay, "/v0/hidden_universe/play/enter", HiddenUniversePlayEnterRequest,
         HiddenUniversePlayEnterResponse)
ENDPOINT(RequestHiddenObjectsClear, "/v0/hidden_universe/play/clear", HiddenUniversePlayClearRequest,
         HiddenUniversePlayClearResponse)
ENDPOINT(RequestHiddenObjectsVideoAdsClaim, "/v0/hidden_universe/video_acls/claim", HiddenUniverseVideoAdsClaimRequest,
         HiddenUniverseVideoAdsClaimResponse)
ENDPOINT(RequestHiddenObjectsFinderRequest, "/v0/hidden_universe/request_finder", HiddenUniverseRequestFinderRequest,
         HiddenUniverseRequestFinderResponse)
ENDPOINT(RequestHiddenObjectsFinderGift, "/v0/hidden_universe/gift_finder", HiddenUniverseGiftFinderRequest,
         HiddenUniverseGiftFinderResponse)
ENDPOINT(RequestHiddenObjectsLeaveGame, "/v0/hidden_universe/play/leave", HiddenUniversePlayLeaveRequest,
         HiddenUniversePlayLeaveResponse)
ENDPOINT(RequestHiddenObjectsCollectChapterReward, "/v0/hidden_universe/claim_chapter_reward",
         HiddenUniverseClaimChapterRewardRequest, HiddenUniverseClaimChapterRewardResponse)
ENDPOINT(RequestHiddenObjectsUseItem, "/v0/hidden_universe/use_booster", HiddenUniverseUseBoosterRequest,
         HiddenUniverseUseBoosterResponse)

// VIP lounge and buildings.
ENDPOINT(RequestHogDealCollect, "/v0/hog_deal/collect", HogDealCollectRequest, HogDealCollectResponse)
ENDPOINT(RequestVipLoungeEnter, "/v0/vip_lounge/enter", SimpleRequest, VipLoungeEnterResponse)
ENDPOINT(RequestVipLoungeJackpotSpin, "/v0/vip_lounge/lounge_jackpot/spin", LoungeJackpotSpinRequest,
         LoungeJackpotSpinResponse)
ENDPOINT(RequestVipLoungeJackpotDebugSpin, "/vd/vip_lounge/lounge_jackpot/debug/spin", LoungeJackpotDebugSpinRequest,
         LoungeJackpotSpinResponse)
ENDPOINT(RequestVipLoungeJackpotCollect, "/v0/vip_lounge/lounge_jackpot/collect", SimpleRequest,
         LoungeJackpotCollectResponse)
ENDPOINT(RequestVipLoungeJackpotInfo, "/v0/vip_lounge/lounge_jackpot/info", SimpleRequest, LoungeJackpotInfoResponse)
ENDPOINT(RequestVizadDreamInfo, "/v0/build_dream/info", SimpleRequest, BuildDreamInfoResponse, Once)
ENDPOINT(RequestVizadDreamEnter, "/v0/build_dream/enter", SimpleRequest, BuildDreamEnterResponse)
ENDPOINT(RequestVizadDreamCollectFreeDepot, "/v0/build_dream/collect_free_depot", SimpleRequest,
         BuildDreamCollectFreeDepotResponse)
ENDPOINT(RequestVizadDreamOpenDepot, "/v0/build_dream/open_depot", BuildDreamOpenDepotRequest,
         BuildDreamOpenDepotResponse)
ENDPOINT(RequestVizadDreamOpenDepotAll, "/v0/build_dream/open_depot/all", SimpleRequest, BuildDreamOpenDepotResponse)
ENDPOINT(RequestVizadDreamCollectWildPuzzle, "/v0/build_dream/collect_wild_puzzle", BuildDreamCollectWildPuzzleRequest,
         BuildDreamCollectWildPuzzleResponse)
ENDPOINT(RequestVizadDreamCollectDailyChest, "/v0/build_dream/collect_daily_chest", BuildDreamCollectDailyChestRequest,
         BuildDreamCollectDailyChestResponse)
ENDPOINT(RequestVizadDreamCollectAllDailyChest, "/v0/build_dream/collect_daily_chest/all", SimpleRequest,
         BuildDreamCollectDailyChestResponse)
ENDPOINT(RequestVizadDreamExhibition, "/v0/build_dream/exhibition", BuildDreamExhibitionRequest,
         BuildDreamExhibitionResponse)
ENDPOINT(RequestDidaRuvevozDealEnter, "/v0/boss_raiders_deal/enter", DidaRuvevozDealEnterRequest,
         DidaRuvevozDealEnterResponse)
ENDPOINT(RequestDidaRuvevozDealSpin, "/v0/boss_raiders_deal/spin", DidaRuvevozDealSpinRequest,
         DidaRuvevozDealSpinResponse)
ENDPOINT(RequestDidaRuvevozDealDebugSpin, "/vd/boss_raiders_deal/debug/spin", DidaRuvevozDealDebugSpinRequest,
         DidaRuvevozDealSpinResponse)

// Account removal, trophies, event offers and deep links.
ENDPOINT(RequestDeleteAccountSendVerificationCode, "/v0/account_removal/send_verification_code",
         AccountRemovalSendVerificationCodeRequest, AccountRemovalSendVerificationCodeResponse)
ENDPOINT(RequestDeleteAccountRequest, "/v0/account_removal/request", SimpleRequest, SimpleResponse)
ENDPOINT(RequestDeleteAccountWithdraw, "/v0/account_removal/withdraw", AccountRemovalWithdrawRequest, SimpleResponse)
ENDPOINT(RequestBucksRedeemGift, "/v0/bucks/redeem_gift", BucksRedeemGiftRequest, SimpleResponse)
ENDPOINT(RequestBucksAmount, "/v0/bucks/amount", SimpleRequest, BucksAmountResponse, Once)
ENDPOINT(RequestClubTrophyEnter, "/v0/club/trophy/enter", SimpleRequest, ClubTrophyEnterResponse, Once)
ENDPOINT(RequestClubTrophyList, "/v0/club/trophy/list", ClubTrophyCommonRequest, ClubTrophyCommonResponse, Once)
ENDPOINT(RequestClubTrophyLeagueHistory, "/v0/club/trophy/league_trophy_history", ClubTrophyCommonRequest,
         ClubTrophyCommonResponse, Once)
ENDPOINT(RequestClubTrophyChallengeHistory, "/v0/club/trophy/challenge_cup_history", ClubTrophyCommonRequest,
         ClubTrophyCommonResponse, Once)
ENDPOINT(RequestClubTrophyVuzerOzuzeviHistory, "/v0/club/trophy/poker_masters_trophy_history",
         VuzerOzuzeviTrophyHistoryRequest, VuzerOzuzeviTrophyHistoryResponse, Once)
ENDPOINT(RequestClubTrophyRewardClaim, "/v0/club/trophy/reward/claim", ClubTrophyRewardClaimRequest,
         ClubTrophyRewardClaimResponse, Once)
ENDPOINT(RequestClubTrophyHistoryAll, "/v0/club/trophy/history/all", ClubTrophyHistoryAllRequest,
         ClubTrophyHistoryAllResponse, Once)
ENDPOINT(RequestSimulatorList, "/v0/super_simulator/list", SimpleRequest, SuperSimulatorListResponse)
ENDPOINT(RequestSimulatorInfo, "/v0/super_simulator/info", SuperSimulatorInfoRequest, SuperSimulatorInfoResponse)
// Their contents are {"tag": a machine's title or the name of a meta-game, "codes": what its next rounds are to bring}.
ENDPOINT(RequestDebugSpinList, "/vd/debug_spin/list", SlotSpinRequestV2, SuperSimulatorListResponse)
ENDPOINT(ChooseDebugSpin, "/vd/debug_spin/choose", SlotSpinRequestV2, SimpleResponse)
ENDPOINT(RequestEventOffersList, "/v0/event_collection/list", SimpleRequest, EventCollectionListResponse)
ENDPOINT(RequestEventOffersViewCollectReward, "/v0/event_collection/collect", SimpleRequest,
         EventCollectionCollectResponse)
ENDPOINT(RequestUAFeaturedSlot, "/v0/deeplink_action/ua_featured_slot", UaFeaturedSlotRequest, UaFeaturedSlotResponse,
         Once)
ENDPOINT(RequestUAFeaturedSlotV1, "/v1/deeplink_action/ua_featured_slot", UaFeaturedSlotRequestV1,
         UaFeaturedSlotResponse, Once)
ENDPOINT(RequestUAHiddenObjectFTUE, "/v0/deeplink_action/ua_hog_ftue", SimpleRequest, SimpleResponse)
ENDPOINT(RequestAclClaim, "/v0/main/on_acl_claim", SimpleRequest, SimpleResponse)

// Card album, mission deals and poker.
ENDPOINT(RequestMergeCardAlbumEnter, "/v0/merge_card_album/enter", MergeCardAlbumEnterRequest,
         MergeCardAlbumEnterResponse)
ENDPOINT(RequestMergeCardAlbumInfo, "/v0/merge_card_album/info", MergeCardAlbumSimpleRequest,
         MergeCardAlbumInfoResponse)
ENDPOINT(RequestMergeCardAlbumInventoryExpand, "/v0/merge_card_album/inventory/expand", MergeCardAlbumSimpleRequest,
         MergeCardAlbumExpandInventoryResponse)
ENDPOINT(RequestMergeCardAlbumCardMergeAll, "/v0/merge_card_album/card/merge/all", MergeCardAlbumSimpleRequest,
         MergeCardAlbumMergeAllCardsResponse)
ENDPOINT(RequestMergeCardAlbumCardDelete, "/v0/merge_card_album/card/delete", MergeCardAlbumDeleteCardsRequest,
         MergeCardAlbumDeleteCardsResponse)
ENDPOINT(RequestMergeCardAlbumCardCollect, "/v0/merge_card_album/card/collect", MergeCardAlbumCollectCardRequest,
         MergeCardAlbumCollectCardResponse)
ENDPOINT(RequestMergeCardAlbumCardCollectAll, "/v0/merge_card_album/card/collect/all", MergeCardAlbumSimpleRequest,
         MergeCardAlbumCollectAllCardsResponse)
ENDPOINT(RequestMergeCardAlbumVideoAdsClaim, "/v0/merge_card_album/claim_video_acls", MergeCardAlbumSimpleRequest,
         MergeCardAlbumClaimVideoAdsResponse)
ENDPOINT(RequestMergeCardAlbumRewardCollect, "/v0/merge_card_album/reward/collect", MergeCardAlbumCollectRewardRequest,
         MergeCardAlbumCollectRewardResponse)
ENDPOINT(RequestMergeCardAlbumSelectCardPackCardList, "/v0/merge_card_album/select_card_pack/card_list",
         MergeCardAlbumSelectCardPackCardListRequest, MergeCardAlbumSelectCardPackCardListResponse)
ENDPOINT(RequestMergeCardAlbumSelectCardPackSelect, "/v0/merge_card_album/select_card_pack/select",
         MergeCardAlbumSelectSelectCardPackRequest, MergeCardAlbumSelectSelectCardPackResponse)
ENDPOINT(RequestMergeCardAlbumSelectCardPackCancel, "/v0/merge_card_album/select_card_pack/cancel",
         MergeCardAlbumCancelSelectCardPackRequest, SimpleResponse)
ENDPOINT(RequestMissionDealList, "/v0/mission_deal/list", MissionDealChallengeListRequest,
         MissionDealChallengeListResponse)
ENDPOINT(RequestMissionCollect, "/v0/mission_deal/collect", MissionDealMissionCollectRequest,
         MissionDealMissionCollectResponse)
ENDPOINT(RequestSeasonMissionDealList, "/v0/season_symbol/info", SeasonSymbolInfoRequest, SeasonSymbolInfoResponse)
ENDPOINT(RequestSeasonMissionDealClaim, "/v0/season_symbol/mission/claim", SeasonSymbolMissionClaimRequest,
         SeasonSymbolMissionClaimResponse)
ENDPOINT(RequestSeasonMissionDealExchange, "/v0/season_symbol/exchange", SeasonSymbolExchangeRequest,
         SeasonSymbolExchangeResponse)
ENDPOINT(RequestVuzerOzuzeviEnter, "/v0/poker_masters/enter", SimpleRequest, VuzerOzuzeviEnterResponse)
ENDPOINT(RequestVuzerOzuzeviInfo, "/v0/poker_masters/info", SimpleRequest, VuzerOzuzeviInfoResponse)
ENDPOINT(RequestVuzerOzuzeviRecord, "/v0/poker_masters/record", VuzerOzuzeviRecordRequest, VuzerOzuzeviRecordResponse)
ENDPOINT(RequestVuzerOzuzeviRanking, "/v0/poker_masters/ranking", SimpleRequest, VuzerOzuzeviRankingResponse)
ENDPOINT(RequestVuzerOzuzeviEnterCasino, "/v0/poker_masters/enter_casino", VuzerOzuzeviEnterCasinoRequest,
         VuzerOzuzeviEnterCasinoResponse)
ENDPOINT(RequestVuzerOzuzeviFlip, "/v0/poker_masters/flip", VuzerOzuzeviFlipRequest, VuzerOzuzeviFlipResponse)
ENDPOINT(RequestVuzerOzuzeviDebugFlip, "/vd/poker_masters/flip", VuzerOzuzeviDebugFlipRequest, VuzerOzuzeviFlipResponse)
ENDPOINT(RequestVuzerOzuzeviFreeTicketClaim, "/v0/poker_masters/claim_free_tickets", SimpleRequest,
         VuzerOzuzeviClaimFreeTicketsResponse)
#undef ENDPOINT

// These fill their requests themselves.
void Adjust(const Json& attribution, Callback<void(const ClientModels::SimpleResponse&)> responseCallback,
            HTTPErrorCallback errorCallback);
// Takes the enum value and sends its text as the request's only field set here. It goes out once
// and isn't repeated after a failure, so a caller that depends on the answer should pass an
// `errorCallback` and decide there whether to ask again. Neither callback has a default, unlike
// with the constants above, so both have to be written out at each call. No request number is
// returned, so the answer can be recognised only through its callback.
void MetaJackpotInfo(ClientModels::MetaJackpotType type,
                     Callback<void(const ClientModels::MetaJackpotResponseV1&)> responseCallback,
                     HTTPErrorCallback errorCallback);
// Needs no request from the caller: the user id comes from the blackboard entry "/me/userId", read
// during the call, and the range of ranks is fixed in the function. Unlike `Adjust` and
// `MetaJackpotInfo` it is sent as `Reliable`, so an answer may come after several attempts, and
// the receiver bound to `responseCallback` should be ready for a late one. As with those two, both
// callbacks have to be given and no request number is returned.
void RequestVizadDreamRivodRankingList(
    Callback<void(const ClientModels::BuildDreamRivodRankListResponse&)> responseCallback,
    HTTPErrorCallback errorCallback);

}

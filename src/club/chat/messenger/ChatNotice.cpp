/*
 * Turns the payload of a chat line into the title, text and icon that the view shows. Of tries the
 * known payload types in turn and hands the first match to one of two builders, for news about the
 * whole club or about one member.
 */
#include "club/chat/messenger/ChatNotice.h"

#include "core/text/StringTableUtils.h"

namespace Korvane::Chat {

using namespace ClientModels;
using StringTableUtils::GetGlobalText;

namespace {

ChatNotice OfClub(std::string_view titleKey, std::string_view textKey, int number, std::string icon) {
    return {
        .title = GetGlobalText(titleKey), .text = GetGlobalText(textKey, {number, number}), .icon = std::move(icon)};
}

std::string BossOf(int themeId) { return fmt::format("Icon Meta Boss Raiders_{}", themeId); }

// Filled by position: no title, the text, then the rank. The icon is left out and so stays empty,
// which tells the view to show the member's picture.
ChatNotice OfMember(std::string_view gameKey, int rank) {
    return {"", GetGlobalText("CHAT_META_GAME_LEADING_ATTACKER_TEXT", {rank, rank, GetGlobalText(gameKey)}), rank};
}

}

std::optional<ChatNotice> ChatNotice::Of(const ChatPoll& chatPoll) {
    const AnyMessage& data = chatPoll.data;
    if (const auto* const kill = data.As<ChatDataDidaRuvevozBossKill>())
        return OfClub("CHAT_BOSS_RAIDERS_NOTICE_TITLE", "CHAT_BOSS_RAIDERS_KILL_TEXT", kill->round,
                      BossOf(kill->themeId));
    if (const auto* const rise = data.As<ChatDataDidaRuvevozRankingUp>())
        return OfClub("CHAT_BOSS_RAIDERS_NOTICE_TITLE", "CHAT_BOSS_RAIDERS_CLUB_RANKING_UP_TEXT", rise->clubRank,
                      BossOf(rise->themeId));
    if (const auto* const rise = data.As<ChatDataClubArenaClubRankingUp>())
        return OfClub("CHAT_CLUB_ARENA_NOTICE_TITLE", "CHAT_CLUB_ARENA_CLUB_RANKING_UP_TEXT", rise->clubRank,
                      "Icon Meta Club Arena");
    if (const auto* const lead = data.As<ChatDataDidaRuvevozLeadingAttacker>())
        return OfMember("BOSS_RAIDERS_NAME", lead->clubMemberRank);
    if (const auto* const lead = data.As<ChatDataClubArenaLeadingClubMember>())
        return OfMember("CLUB_ARENA_NAME", lead->clubMemberRank);
    // An ordinary message, emoticon or picture ends up here, so callers have to test the result
    // before they read it.
    return std::nullopt;
}

}

/*
 * Holds the small kinds of balloons, each of which adds its own content to what TextBalloonBase
 * shows. The base calls RefreshContent whenever a row is given a line, so a kind has to set both
 * what it shows and what it hides, or the row would keep traces of the line before. Kinds that
 * react to taps connect them in SetUp, after the base has done its own.
 */
#include "club/Club.h"
#include "club/chat/balloons/TextBalloonBase.h"
#include "club/chat/messenger/ChatNotice.h"
#include "club/leagues/LeagueViews.h"
#include "core/text/PlayerText.h"
#include "state/PlayerRecord.h"

// The kinds of balloons that only fill in a few things.
namespace Korvane::Chat {

// An emoticon, which jumps when it comes and when it is tapped.
class TextBalloonEmoji : public TextBalloonBase {
    // Shows either the emoticon or, if this client doesn't know it, a balloon with a text in its
    // place.
    OBJECT(TextBalloonEmoji)

protected:
    void SetUp() override {
        TextBalloonBase::SetUp();
        OnClick("Emoticon", &TextBalloonEmoji::Play);
    }

    void RefreshContent() override {
        const auto& emoticons = ChatMetaManager::Instance()->emoticonList;
        // Emoji count from 1 and the list from 0, so emoji 1 is index 0. As the type is unsigned,
        // an emoji of 0 wraps to a huge index and fails the size check below like other unknown
        // ones.
        const auto index = static_cast<size_t>(chatData->chatPoll.data.As<ClientModels::ChatDataEmoji>()->emoji) - 1;
        const bool isKnown = index < emoticons.size();
        SetActive("Emoticon", isKnown);
        SetActive("Text Balloon", !isKnown);
        if (!isKnown) {
            // Picked by the id and not by chance, so a line keeps its text however often it is
            // refreshed. Id 7 leaves 1 and takes CHAT_EMOTICON_TEXT_1.
            const auto excuse = static_cast<uint64_t>(chatData->chatPoll.id) % EXCUSES;
            return SetGlobalText("Text Balloon/Chatting Text", fmt::format("CHAT_EMOTICON_TEXT_{}", excuse));
        }
        SetText("Emoticon/Text", emoticons[index]);
        // The base clears isNew after this call, so a later refresh of the same line doesn't play
        // it again.
        if (chatData->isNew) Play();
    }

private:
    static constexpr uint64_t EXCUSES = 3;

    void Play() { Find("Emoticon/Text").Get<Animator>()->SetTrigger("Play"); }
};
DESCRIBE(TextBalloonEmoji, TextBalloonBase)

// A club that looks for members.
class TextBalloonClubPr : public TextBalloonBase {
    OBJECT(TextBalloonClubPr)

protected:
    void SetUp() override {
        TextBalloonBase::SetUp();
        // Looks the club up at the click, since the row may have been given another line since
        // SetUp.
        OnClick("Text Balloon/Button View", [this] { OpenClub(GetClub().clubId); });
    }

    void RefreshContent() override {
        const auto& club = GetClub();
        // The player who posted it gets no button to view the club.
        SetActive("Text Balloon/Button View", !chatData->isMe);
        SetText("Text Balloon/Club Name Text", AsLetters(club.clubName));
        SetGlobalText("Text Balloon/Chatting Text", "CHAT_GLOBAL_CLUB_PR_CONTENT_TEXT", AsLetters(club.clubName));
        SetActive("Text Balloon/Symbol Area", !club.clubSymbol.empty());
        ShowClubSymbol(Find("Text Balloon/Symbol Area"), club.clubSymbol);
    }

private:
    // Needs a line whose data is ChatDataClubPr. GetAssetName picks the "Club" template by that
    // same data.
    const ClientModels::ChatDataClubPr& GetClub() const {
        return *chatData->chatPoll.data.As<ClientModels::ChatDataClubPr>();
    }
};
DESCRIBE(TextBalloonClubPr, TextBalloonBase)

// News of a club's competition; its template has the colour and the icons of that.
class TextBalloonMetaGame : public TextBalloonBase {
    OBJECT(TextBalloonMetaGame)

protected:
    void RefreshContent() override {
        // Meant for lines that ChatNotice can describe; value() has no fallback for others.
        const ChatNotice notice = ChatNotice::Of(chatData->chatPoll).value();
        // Without a title the name set by the base, if it uses the profile, stays.
        if (!notice.title.empty()) SetUserName(notice.title);
        SetText("Text Balloon/Chatting Text", notice.text);
        SetActive("Meta Icon", !notice.icon.empty());
        if (!notice.icon.empty()) ShowOnly(Find("Meta Icon"), notice.icon);
        // Rank 0 stands for no member's rank and shows the sign. Rank 2 shows just the second
        // icon, and rank 5 shows neither sign nor icon.
        Find("Text Balloon/Sign").SetActive(notice.memberRank == 0);
        int rank = 0;
        for (const char* const icon : {"Icon Rank 1st", "Icon Rank 2nd", "Icon Rank 3rd"})
            Find("Text Balloon").Optional(icon).SetActive(++rank == notice.memberRank);
    }
};
DESCRIBE(TextBalloonMetaGame, TextBalloonBase)

// Parts the lines of one day from those of another.
class TextBalloonDateLine : public TextBalloonBase {
    OBJECT(TextBalloonDateLine)

protected:
    // Takes the time from the line itself, not from its poll as the base does for the start date.
    void RefreshContent() override { SetGlobalText("Text", "TIME_FORMAT_PERIOD", chatData->timestamp); }
};
DESCRIBE(TextBalloonDateLine, TextBalloonBase)

// A member's request to the club. Whoever shows it fills the gauge with what the others have given.
class TextBalloonRequest : public TextBalloonBase {
    OBJECT(TextBalloonRequest)

protected:
    void SetUp() override {
        TextBalloonBase::SetUp();
        SetGlobalText("Text Balloon/Title Text", "CHAT_CLUB_SHARE_TEXT_BALLOON_TITLE");
        SetGlobalText("Text Balloon/Sub Text", "CHAT_CLUB_SHARE_TEXT_BALLOON_SUB");
    }
    // The row may have served another line before, so routines still running on it are stopped
    // before it is filled anew.
    void RefreshContent() override { StopRoutines(); }
};
DESCRIBE(TextBalloonRequest, TextBalloonBase)

// Welcomes the player.
class TextBalloonSystem : public TextBalloonBase {
    OBJECT(TextBalloonSystem)

protected:
    // Uses nothing of the line: the sender's name is a fixed text and the welcome carries the
    // player's own name.
    void RefreshContent() override {
        SetGlobalText("User Name Text", "CHAT_GLOBAL_SYSTEM_WELCOME_NAME_TEXT");
        SetGlobalText("Text Balloon/Chatting Text", "CHAT_GLOBAL_SYSTEM_WELCOME_NAME_CONTENT",
                      AsLetters(BlackboardQueryUtils::GetMyProfile()->name));
    }
};
DESCRIBE(TextBalloonSystem, TextBalloonBase)

}

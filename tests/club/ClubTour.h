/*
 * Gives club tests a way to put the player into a club before the start, and shortcuts for steps
 * that recur on its screens. BeMember works on the server's records, while the others act on or
 * look at the running client. ExpectCoinsOfServer compares the two sides.
 */
#pragma once

#include "local/features/club/Clubs.h"
#include "slot/engine/sound/GSHandler.h"
#include "slot/engine/sound/GSSource.h"
#include "tours/Tour.h"

namespace Korvane {

class ClubTour : public Tour {
protected:
    static constexpr int64_t LUCKY_STARS = 1;

    // Before the start.
    void BeMember(ClientModels::ClubAuthority authority = ClientModels::ClubAuthority::MEMBER) {
        Prepare([authority](Local::Call& call) {
            // The assignment inside the call puts the player into the club and finds that club by
            // the same id.
            Local::ClubRecord& club = *Local::FindClub(call, call.player.me.clubId = LUCKY_STARS);
            const auto& me = call.player.me;
            // The club gets a single leader: the first in its list steps down before the player
            // takes the place.
            if (authority == ClientModels::ClubAuthority::LEADER)
                club.clubMemberList[0].authority = ClientModels::ClubAuthority::COLEADER;
            Local::AddMember(club, {.userId = me.userId, .name = me.name}, authority);
            club.myClubInfo = ClientModels::ClubMember{
                .userId = me.userId, .clubId = me.clubId, .authority = authority, .joinedTimestamp = call.now};
        });
    }

    static bool Plays(std::string_view sound) {
        const auto& sources = World::Current().FindAll<GSSource>();
        return std::ranges::any_of(sources, [sound](GSSource* each) {
            return each->handler && each->handler->handlerId == sound && each->IsPlaying();
        });
    }

    void Fill(std::string_view field, std::string text) {
        Tap(field);
        // End moves the cursor behind the existing text, so Fill adds and never replaces: "Ours"
        // and " alone" give "Ours alone".
        Press(Engine::Key::End);
        Type(std::move(text));
    }

    // A button of the row of a list that shows this text.
    void TapInRow(std::string_view row, std::string_view text, std::string_view button) {
        SceneObject* found = nullptr;
        std::string name;
        WaitUntil(text, [&] {
            for (SceneObject* const each : FindAll(row)) {
                // Rows share one name, so each is renamed for a moment to be searched and tapped
                // by path. One that doesn't match gets its name back at once.
                name = std::exchange(each->name, "Wanted Row");
                if (Text("Wanted Row").find(text) != std::string::npos) return found = each, true;
                each->name = name;
            }
            return false;
        });
        const Ref kept = found;
        Tap("Wanted Row/" + std::string(button));
        // The tap may have removed the row, so the name is restored only if the row is still
        // there.
        if (kept) kept->name = name;
    }

    void ExpectCoinsOfServer(int64_t coins) {
        // The server must have booked the coins already, while the client is given time to show
        // them.
        EXPECT_EQ(Me().credit, coins);
        WaitUntil("the coins", [&] { return Get("/me/credit") == coins; });
    }
};

}

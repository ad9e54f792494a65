#pragma once

#include "app/popup/Ask.h"
#include "app/popup/MetaPopupUtils.h"
#include "state/metagames/MetaGames.h"

namespace Korvane {

// What a feature's button shows.
struct MetaGameSign {
    int64_t end = 0;       // of its event, for the countdown; 0 has none
    int badge = 0;         // what waits for the player there
    float gauge = -1;      // from 0 to 1; below 0 it has none
    int fills = 0;         // how often the gauge has been full: what a spin has earned may run through some of these
    int64_t count = 0;     // over the gauge, if there is a text for it; runs along
    std::string countKey;  // that text's
    std::string fillKey;   // of a text for how full it is, in percent, in place of a count
    std::string caption;   // over the gauge in place of a count
    std::string imageUrl;  // of the event's own picture, in place of the button's emoji
    int lockedLevel = 0;   // at which it opens, while the player hasn't reached that
    std::string lockText;  // or what else keeps it closed
};

// What the reports call a feature.
struct MetaGameReport {
    std::string type;
    int eventId = 0;
    std::string ids;  // by which the server knows it, as JSON
};

// The way into a feature, from the lobby and from beside a machine: its buttons are MetaGameButtons, and lead through
// one loading view to its screen, a MetaGameScreen. The feature's folder has one row:
//
//     const MetaGameDoor ALBUM{MetaGameType::MERGE_CARD, {"mgmergecardcontents", "Merge Card Scene"}, DescribeAlbum, []
//     {
//         return Ask(KorvaneClientAPI::MergeCardAlbumEnter, {}, {.showsLoading = false, .apply = UpdateAlbum});
//     }};
//
// What the server answers stands in the screen's blackboard when that is set up. Who asks may take the context id of
// the visit's reports.
//
// Whoever else leads there opens it too, such as a toast, a link or the club's news, and invites nobody who may not
// enter. The player leaves the feature in which he is for it as soon as the new screen is there, so who gives up on the
// way is where he was. Only who goes there from the screen of a feature comes back to that.
class MetaGameDoor {
public:
    // The screen may open popups of the common bundle too, if it names one.
    template <class AskServer>
    MetaGameDoor(MetaGameType type, PopupScene screen, MetaGameSign (*describe)(), AskServer ask,
                 std::string common = "", MetaGameReport (*identify)() = nullptr)
        : MetaGameDoor(type, std::move(screen), describe,
                       Enter([ask](std::string contextId) -> Task<ClientModels::AnyMessage> {
                           if constexpr (std::is_invocable_v<AskServer, std::string>)
                               co_return (co_await ask(contextId)).message;
                           else co_return (co_await ask()).message;
                       }),
                       std::move(common), identify) {}

    // Of a feature that is a part of another one's popup, which this opens.
    MetaGameDoor(MetaGameType type, MetaGameSign (*describe)(),
                 void (*openElsewhere)(SceneObject* caller, const PopupValues& values));

    // Null for a feature without one.
    static const MetaGameDoor* Find(MetaGameType type);

    // What the player reads who may not enter yet. Empty for who may.
    std::string WhyClosed() const;
    // Whether there is a door to that feature, and the player may enter.
    static bool IsOpenTo(MetaGameType type);

    // Loads the screen once what plays is over, unless it is open or on its way. Who may not enter is told
    // why. The values are for the reports; the screen reads the "enterType" too.
    void Open(SceneObject* caller, PopupValues values = {}) const;

    const MetaGameType type;
    const PopupScene screen;
    MetaGameSign (*const describe)();
    MetaGameReport (*const identify)() = nullptr;  // null where its type says it all

private:
    friend class MetaGameLoadingController;
    using Enter = std::function<Task<ClientModels::AnyMessage>(std::string contextId)>;
    MetaGameDoor(MetaGameType type, PopupScene screen, MetaGameSign (*describe)(), Enter enter, std::string common,
                 MetaGameReport (*identify)());

    bool LeadsThere() const;
    Routine Lead(Ref<SceneObject> caller, PopupValues values) const;

    mutable Ref<SceneObject> shown;  // the loading view, then the screen
    const Enter enter;
    const std::string common;
    void (*const openElsewhere)(SceneObject* caller, const PopupValues& values) = nullptr;
};

}

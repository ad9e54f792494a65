/*
 * Gathers messages, banners and notices from the catalogue into one list of descriptions and
 * contents. Both requests build that list anew: one returns the descriptions, the other finds a
 * single entry by its id and returns its content. The player's data remembers a hash of what was
 * last shown for an id, from which the revision follows.
 */
#include "local/features/Lobby.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Notice.h"

// Shows designers the messages, banners and notices of the catalogue, whoever they are for. The revision of one grows
// when it has changed.
namespace Korvane::Local {

namespace {

struct Designed {
    SimulatorComponentInfo info;
    SuperSimulatorInfoResponse shown;
};

std::vector<Designed> ListDesigned(Call& call) {
    // The ranges keep the three kinds apart in one space of ids, as the client asks by id alone.
    // The first notice range starts at 200000, so notice 7 becomes 200007, while message ids are
    // used as they are and have to stay below 100000.
    constexpr int FIRST_BANNER = 100'000, FIRST_NOTICE = 200'000;  // messages have ids below
    std::vector<Designed> all;
    const auto lobby = FromJson<LobbyResponseV8>(call.catalogue.GetAnswer("LobbyResponseV8"));
    MessageList<InAppMessageInfo> messages = lobby.inAppMessageList;
    for (const Json& campaign : call.catalogue["campaigns"]["messages"].Items())
        messages.push_back(FromJson<InAppMessageInfo>(campaign["message"]));
    for (const InAppMessageInfo& message : messages) {
        std::string name = message.name.empty() ? "message " + std::to_string(message.id) : message.name;
        if (message.type == InAppMessageType::BUY_A_BONUS_PURCHASE_POPUP) name += " (at its machine)";
        all.push_back({{.id = message.id, .name = name, .type = "IN_APP_MESSAGE"}, {.iamComponent = message}});
    }
    // Banners are numbered by their place in the catalogue, so the third is 100002, and one put in
    // before it moves it to 100003.
    int id = FIRST_BANNER;
    for (const Json& entry : call.catalogue["lobby"]["banners"].Items()) {
        const auto banner = FromJson<SlotBannerNotice>(FillNotice(call, entry["banner"]));
        all.push_back(
            {{.id = id++, .name = "banner " + banner.id, .type = "SLOT_LIST_BANNER"}, {.slbComponent = banner}});
    }
    for (const Json& entry : call.catalogue["lobby"]["notices"].Items()) {
        const auto notice = FromJson<Notice>(FillNotice(call, entry["notice"]));
        const std::string name = notice.title.empty() ? std::to_string(notice.id) : notice.title;
        all.push_back({{.id = FIRST_NOTICE + notice.id, .name = "notice " + name, .type = "NOTICE"},
                       {.noticeComponent = notice}});
    }
    return all;
}

void ListComponents(Call& call, const SimpleRequest&, SuperSimulatorListResponse& answer) {
    for (const Designed& each : ListDesigned(call)) answer.componentList.push_back(each.info);
}

void ShowComponent(Call& call, const SuperSimulatorInfoRequest& request, SuperSimulatorInfoResponse& answer) {
    const std::vector<Designed> all = ListDesigned(call);
    const auto found = std::ranges::find(all, request.componentId, [](const Designed& each) { return each.info.id; });
    if (found == all.end()) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    answer = found->shown;
    // The hash is taken before the revision is filled in, so it depends on the content alone. If
    // it matches the remembered one, the old revision stands; if it differs, or the component is
    // new to this player, the ordinal of this call becomes the revision.
    const Json look = std::to_string(std::hash<std::string>()(answer.Serialize()));
    Json& known = call.player.Document("simulator/" + std::to_string(request.componentId));
    if (known["look"] != look) known = Json::Object{{"look", look}, {"revision", call.ordinal}};
    answer.revision = Whole(known["revision"]);
}

const Feature SIMULATOR{{"/v0/super_simulator/list", ListComponents}, {"/v0/super_simulator/info", ShowComponent}};

}

}

#pragma once

#include <fmt/format.h>

#include "core/text/StringTableUtils.h"
#include "state/Lists.h"
#include "state/inbox/InboxIconType.h"
#include "wire/enums/Play.h"
#include "wire/messages/Forward.h"

namespace Korvane {

struct InboxCellKind;

// The colours of a cell's button, in the order of the server's CtaColorType.
enum class InboxButtonType { REDEEM, ACCEPT, PURPLE, RED };

// An entry of the inbox as its cell shows it: an item, a gift of bucks, or a banner. Its kind fills it in.
class InboxCellData {
public:
    using IconType = InboxIconType;
    // What flies out of it when it is accepted.
    enum DisappearType { NOTHING, COINS, POINTS };

    InboxCellData() = default;
    InboxCellData(Blackboard& entry, int groupCount, StringTableType table);

    Ref<Blackboard> inboxInfo;
    const InboxCellKind* kind = nullptr;
    int groupCount = 1;  // the entries in its row, of which it is the first

    std::string text, buttonText;
    InboxButtonType buttonType = InboxButtonType::ACCEPT;
    IconType iconType = IconType::EMPTY;
    std::string iconText, iconUrl;
    std::string backgroundUrl;  // a picture in place of the text
    int gameId = -1;
    ClientModels::BonusTag bonusTag = ClientModels::BonusTag::UNKNOWN;
    DisappearType disappearType = NOTHING;
    int64_t expireTimestamp = 0;  // below 1 there is none to tell
    const char* expireKey = "INBOX_ITEM_EXPIRE_DATE";
    // An event that makes a coupon worth more.
    int eventId = 0;
    int64_t eventNumerator = 0;

    std::string GetInboxExpireText() const;

    // The entry's variables.
    template <class T>
    T Get(std::string_view path, T other = T()) const {
        return BlackboardQueryUtils::ReadValue<T>(inboxInfo, path, std::move(other));
    }
    std::string String(std::string_view path) const { return Get<std::string>(path); }
    int Count(std::string_view path) const { return Get<int>(path); }
    int64_t Amount(std::string_view path) const { return Get<int64_t>(path); }

    // The rest is for its kind.
    std::string Words(std::string_view key, const auto&... arguments) const {
        return StringTableUtils::GetString(table, key, {Value(arguments)...});
    }
    // The server's own title and message are the first two arguments.
    void Say(std::string_view key, const auto&... arguments) {
        text = Words(key, String("title"), String("message"), arguments...);
    }
    // The server's texts have places such as "{game_name}".
    void Fill(std::string_view place, const auto& with) { Replace(place, fmt::format("{}", with)); }
    void FillCoins(std::string_view place, int64_t coins);
    void FillGame(int id);
    // What any text may have a place for. One that is left then is a fault: the server's text counts on it.
    void FillTheRest();

private:
    void Replace(std::string_view place, const std::string& with);

    StringTableType table = StringTableType::Global;
};

}

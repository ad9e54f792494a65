/*
 * Keeps the rows of the features in two tables shared by the whole process, one by path and one by
 * the message that is answered. Feature objects fill them as they are constructed; serving only
 * reads them. Answer builds a message in layers, each over the one before: the catalogue's values,
 * the row's own function, the shares in that message, then the common fields.
 */
#include "local/Feature.h"

#include "local/features/Ends.h"
#include "local/features/Events.h"
#include "local/features/Wallet.h"

namespace Korvane::Local {

namespace {

struct Rows {
    // The key is a view into the path that the row was given, so that text has to outlive the
    // table.
    std::map<std::string_view, Row> paths;
    std::multimap<const MessageTable*, Row> shares;
};

// Made at first use, since Feature objects in other files may be constructed before this file's
// own statics.
Rows& AllRows() {
    static Rows rows;
    return rows;
}

template <class T>
void SetField(const AnyMessage& answer, std::string_view name, T value) {
    // A message without a field of that name is left as it is, so Answer can try the same names on
    // any response.
    if (const FieldTable* const field = answer.GetTable()->Find(name))
        As<T>(field->In(answer.Get())) = std::move(value);
}

}

Feature::Feature(std::initializer_list<Row> rows) {
    for (const Row& row : rows) {
        // Only the constructor for shares leaves the path empty. Many shares may name one message,
        // and they run in the order they were added.
        if (row.path.empty()) AllRows().shares.emplace(row.response, row);
        else if (!AllRows().paths.emplace(row.path, row).second)
            throw std::logic_error("two features serve " + std::string(row.path));
    }
}

const Row* Feature::Find(std::string_view path) {
    const auto found = AllRows().paths.find(path);
    return found == AllRows().paths.end() ? nullptr : &found->second;
}

void Feature::RunShares(Call& call, const MessageTable& table, void* answer) {
    for (auto [share, end] = AllRows().shares.equal_range(&table); share != end; ++share)
        share->second.run(call, nullptr, answer);
}

AnyMessage Feature::Answer(const Row& row, Call& call, const AnyMessage& request) {
    SettleEnds(call);
    const MessageTable& table = *row.response;
    const AnyMessage answer(table);
    DeserializeMessage(table, answer.Get(), Encode(table, call.catalogue.GetAnswer(table.name)));
    row.run(call, request.Get(), answer.Get());
    RunShares(call, table, answer.Get());

    CommonResponse common{.ongoingEventTimestamp = call.ordinal, .MOG = Whole(call.catalogue["login"]["maintenance"])};
    if (const auto* const sequence = FindField<uint32_t>(request, "blockseq")) common.blockseq = *sequence;
    for (const EventInfo& event : GetRunningEvents(call)) common.ongoingEventIdList.push_back(event.id);
    SetField(answer, "error", Error::OK);
    SetField<AnyMessage>(answer, "common", common);
    SetField(answer, "serverTime", call.ordinal);
    SetField<AnyMessage>(answer, "userSyncInfo", GetBalances(call));
    // Copied after the row and the shares have run, so it has what they changed in the player.
    if (auto* const login = answer.As<LoginResponse>()) login->me = call.player.me;
    return answer;
}

}

#pragma once

#include <algorithm>
#include <functional>
#include <map>
#include <memory>

#include "local/Messages.h"
#include "wire/messages/Social.h"

namespace Korvane::Local {

class Store;

// What is kept of a player, as a request sees it. Each feature keeps its own records, under names that begin with its
// own; one that was never written is 0, null or empty, and one that can't be read throws DamagedSaveFile. What a
// request has changed is saved with its answer, or not at all.
//
// Whoever has an account on this machine has a number, from 0 on, and records that no other one's requests touch.
class Player {
public:
    explicit Player(Store& store, int number = 0);

    const int number;
    // Only to be read.
    Player Other(int other) const { return Player(store, other); }
    // Whose the next login is. Until then all requests are for the player of the last one.
    int64_t& NextLogin() { return Number("@login"); }

    int64_t& Number(const std::string& name);
    // One that counts or numbers things, of which no play brings more: a damaged save would keep the server counting.
    int64_t& Count(const std::string& name, int64_t most = 10'000) {
        int64_t& count = Number(name);
        return count = std::clamp<int64_t>(count, 0, most);
    }
    Json& Document(const std::string& name);
    template <class M>
    M& Kept(const std::string& name) {
        return Open<M>(name, M::Deserialize, [](const M& message) { return message.Serialize(); });
    }

    // Empties all his records in the store, at once. What this has read of them is stale then.
    void Forget();

    // What has to be written to the store.
    std::map<std::string, std::string> ListChanges() const;

private:
    struct Record {
        std::string saved;
        std::shared_ptr<void> value;
        std::function<std::string()> write;
    };

    template <class T>
    T& Open(const std::string& name, T (*read)(std::string_view), std::string (*write)(const T&)) {
        Record& record = records[name];
        if (!record.value) {
            const auto value = std::make_shared<T>();
            Load(name, [&](std::string_view saved) { *value = read(saved); });
            record = {write(*value), value, [=] { return write(*value); }};
        }
        return *static_cast<T*>(record.value.get());
    }
    void Load(const std::string& name, const std::function<void(std::string_view)>& read) const;
    // Its name in the store.
    std::string KeyOf(const std::string& name) const;

    Store& store;
    std::map<std::string, Record> records;

public:
    UserInfoMe& me = Kept<UserInfoMe>("me");
};

}

/*
 * Reads a player's records from the store when they are first asked for, and finds out later which
 * have changed. Number and Document give Open a reader and a writer for their type, and the caller
 * changes the value through the reference. ListChanges only collects the new texts; the caller has
 * to store them.
 */
#include "local/Player.h"

#include "engine/base/Integer.h"
#include "local/Store.h"

namespace Korvane::Local {

Player::Player(Store& store, int number) : number(number), store(store) {}

// For player 3 "me" is "@3/me", while player 0 has the plain name. Names that begin with "@" are
// shared by all players.
std::string Player::KeyOf(const std::string& name) const {
    return number == 0 || name.starts_with('@') ? name : fmt::format("@{}/{}", number, name);
}

int64_t& Player::Number(const std::string& name) {
    return Open<int64_t>(
        name, [](std::string_view text) { return text.empty() ? 0 : Engine::ParseInteger<int64_t>(text).value(); },
        [](const int64_t& number) { return std::to_string(number); });
}

Json& Player::Document(const std::string& name) {
    return Open<Json>(
        name, [](std::string_view text) { return text.empty() ? Json() : Json::Parse(text); },
        [](const Json& json) { return json.Write(); });
}

void Player::Load(const std::string& name, const std::function<void(std::string_view)>& read) const {
    const std::string saved = store.Read(KeyOf(name)).value_or("");
    try {
        read(saved);
    } catch (const std::exception& failure) {
        throw DamagedSaveFile(fmt::format("{}: {}", name, failure.what()));
    }
}

void Player::Forget() {
    std::map<std::string, std::string> emptied;
    const std::string own = KeyOf("");
    // Player 0 has no prefix, so his are the names that are neither keys nor begin with "@". The
    // slash in "@3/" keeps player 30 out.
    for (const std::string& name : store.ListNames())
        if (own.empty() ? !name.starts_with("keys/") && !name.starts_with('@') : name.starts_with(own))
            emptied[name] = "";
    store.Write(emptied);
}

std::map<std::string, std::string> Player::ListChanges() const {
    std::map<std::string, std::string> changed;
    // Compared with the text written right after reading, so a record that was only looked at
    // isn't a change.
    for (const auto& [name, record] : records)
        if (std::string now = record.write(); now != record.saved) changed[KeyOf(name)] = std::move(now);
    return changed;
}

}

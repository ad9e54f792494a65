#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "local/Keys.h"

namespace Korvane::Local {

// What lasts from a login to the next: the cookie, and the answers that the client may not have got.
class Session {
public:
    Session(std::string login, int player) : login(std::move(login)), player(player) {}

    const std::string login;  // the body of the request that has opened it
    const int player;         // his number
    const std::string cookie = "connect.sid=" + MakeSecret() + ";";

    // The first answer to a request of that number, null for a new one.
    const std::string* FindAnswer(uint32_t sequence) const {
        const auto found = answers.find(sequence);
        return found == answers.end() ? nullptr : &found->second;
    }
    // Too old to tell whether it has been served.
    bool HasForgotten(uint32_t sequence) const { return sequence <= forgotten; }
    void Remember(uint32_t sequence, std::string answer) {
        answers[sequence] = std::move(answer);
        if (answers.size() > REMEMBERED) forgotten = answers.extract(answers.begin()).key();
    }

private:
    static constexpr size_t REMEMBERED = 256;

    std::map<uint32_t, std::string> answers;
    uint32_t forgotten = 0;
};

}

/*
 * Takes parts out of the local server's answers, so tours can show how the client copes. The first
 * object made adds a last share, once per process, to the answers whose paths stand in the
 * client's API source. These shares act while current points to an object: they rebuild an answer
 * from its bytes, then Tear walks its fields. Keep one object at a time, since a second takes over
 * and the end of either stops the tearing.
 */
#pragma once

#include <fstream>
#include <random>
#include <regex>
#include <sstream>

#include "TestFolders.h"
#include "local/Feature.h"
#include "wire/codec/Table.h"

namespace Korvane {

// While one lives, the local server's answers lack a share of the messages within them, at any depth, or all at a path
// such as "values/misc".
class Holes {
public:
    Holes(double share, unsigned seed) : Holes(share, seed, "") {}
    explicit Holes(std::string path) : Holes(0, 0, std::move(path)) {}
    ~Holes() { current = nullptr; }
    Holes(const Holes&) = delete;

    // Parts taken out so far, over all answers; a test for one path can thus tell that it was met.
    int count = 0;

private:
    Holes(double share, unsigned seed, std::string path) : share(share), path(std::move(path)), chance(seed) {
        static const bool isReady = (AddShares(), true);
        static_cast<void>(isReady);
        current = this;
    }

    using MessageTable = ClientModels::MessageTable;
    using AnyMessage = ClientModels::AnyMessage;

    // The last share in whatever the client can ask for.
    static void AddShares() {
        std::stringstream source;
        source << std::ifstream(InProject("src/net/KorvaneClientAPI.h")).rdbuf();
        const std::string text = source.str();
        const std::regex path(R"re("(/v\d/[^"]+)")re");
        // Several paths may share an answer type. The set gives each type one share, so no answer
        // is torn twice.
        std::set<const MessageTable*> answers;
        for (std::sregex_iterator found(text.begin(), text.end(), path), end; found != end; ++found) {
            static std::set<std::string> paths;  // rows are found by views of theirs
            if (const auto* const row = Local::Feature::Find(*paths.insert((*found)[1]).first))
                answers.insert(row->response);
        }
        for (const MessageTable* const answer : answers) {
            Local::Row last(+[](Local::Call&, ClientModels::SimpleResponse&) {});
            last.response = answer;
            last.run = [answer](Local::Call&, const void*, void* message) {
                // The share stays registered after the object's end and must then leave answers
                // alone.
                if (!current) return;
                // Its parts may be those that the player's records hold.
                const std::string bytes = SerializeMessage(*answer, message);
                // Hence the message is emptied and refilled with copies, and tearing them leaves
                // the records whole.
                answer->destroy(message);
                answer->construct(message);
                DeserializeMessage(*answer, message, bytes);
                current->Tear(*answer, message);
            };
            Local::Feature{last};
        }
    }

    // A list adds its name but no index to the place, so "a/b" means b in each item of a. Items
    // are searched but not removed themselves.
    void Tear(const MessageTable& table, void* message, const std::string& above = "") {
        for (const ClientModels::FieldTable& field : table.fields) {
            if (field.kind != ClientModels::FieldKind::Message && field.kind != ClientModels::FieldKind::Union)
                continue;
            const std::string place = above + std::string(field.name);
            if (field.isRepeated) {
                for (const AnyMessage& item : ClientModels::As<Engine::List<AnyMessage>>(field.In(message)))
                    Tear(item, place);
                continue;
            }
            auto& part = ClientModels::As<AnyMessage>(field.In(message));
            if (!part) continue;
            // With a path the share is 0, so the draw never strikes. A removed part isn't searched
            // further.
            if (place == path || std::bernoulli_distribution(share)(chance)) part = {}, ++count;
            else Tear(part, place);
        }
    }
    void Tear(const AnyMessage& message, const std::string& place) {
        if (message) Tear(*message.GetTable(), message.Get(), place + "/");
    }

    static inline Holes* current = nullptr;
    const double share;
    const std::string path;
    std::mt19937 chance;
};

}

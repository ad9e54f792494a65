#pragma once

#include <fstream>
#include <random>
#include <regex>
#include <sstream>

#include "TestFolders.h"
#include "local/Feature.h"
#include "wire/codec/Table.h"

namespace Korvane {

// While one lives, the local server's answers lack a share of the messages within them, at any depth.
class Holes {
public:
    Holes(double share, unsigned seed) : share(share), chance(seed) {
        static const bool isReady = (AddShares(), true);
        static_cast<void>(isReady);
        current = this;
    }
    ~Holes() { current = nullptr; }
    Holes(const Holes&) = delete;

    int count = 0;

private:
    using MessageTable = ClientModels::MessageTable;
    using AnyMessage = ClientModels::AnyMessage;

    // The last share in whatever the client can ask for.
    static void AddShares() {
        std::stringstream source;
        source << std::ifstream(InProject("src/net/KorvaneClientAPI.h")).rdbuf();
        const std::string text = source.str();
        const std::regex path(R"re("(/v\d/[^"]+)")re");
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
                if (!current) return;
                // Its parts may be those that the player's records hold.
                const std::string bytes = SerializeMessage(*answer, message);
                answer->destroy(message);
                answer->construct(message);
                DeserializeMessage(*answer, message, bytes);
                current->Tear(*answer, message);
            };
            Local::Feature{last};
        }
    }

    void Tear(const MessageTable& table, void* message) {
        for (const ClientModels::FieldTable& field : table.fields) {
            if (field.kind != ClientModels::FieldKind::Message && field.kind != ClientModels::FieldKind::Union)
                continue;
            if (field.isRepeated) {
                for (const AnyMessage& item : ClientModels::As<Engine::List<AnyMessage>>(field.In(message))) Tear(item);
                continue;
            }
            auto& part = ClientModels::As<AnyMessage>(field.In(message));
            if (!part) continue;
            if (std::bernoulli_distribution(share)(chance)) part = {}, ++count;
            else Tear(part);
        }
    }
    void Tear(const AnyMessage& message) {
        if (message) Tear(*message.GetTable(), message.Get());
    }

    static inline Holes* current = nullptr;
    const double share;
    std::mt19937 chance;
};

}

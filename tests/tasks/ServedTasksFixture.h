/*
 * Joins the runner of named tasks with a test server, texts, analytics and error popups. Grant and
 * Refuse set what the server will answer, Do runs a task and lets the answers come in, and GoOn
 * carries on with a task that was waiting for something else. Afterwards LastRequest and Told give
 * what was sent and what the player read.
 */
#pragma once

#include "TestFolders.h"
#include "app/errors/ErrorPopupHandler.h"
#include "core/NotingAnalytics.h"
#include "core/text/StringTableUtils.h"
#include "engine/web/WebTransfer.h"
#include "graph/GraphOwner.h"
#include "net/ServerFixture.h"
#include "state/ServerValues.h"
#include "tasks/RunByName.h"
#include "wire/messages/Session.h"

namespace Test {

// The order of the bases matters: the folders are set up before the server part and outlive it.
struct ServerAndFolders : TestFolders, ServerTest {};

// Server tasks by their names, against a server that answers as the test says. The player reads keys for texts.
struct ServedTasksFixture : RunByNameIn<ServerAndFolders> {
    using Error = Korvane::ClientModels::Error;

    explicit ServedTasksFixture(std::initializer_list<const char*> keys) {
        settings.clientVersion = "1.0.0";
        auto& table = SceneObject::Create("Texts").Add<BlackboardHolder>();
        table.sceneObject->Add<StringTable>([&](auto& tables) { tables.globalBlackboard = &table; });
        // Each key is its own text, so a test can compare what a popup says with the key.
        for (const auto& list : {keys, {"BUTTON_OK", "BUTTON_OKAY", "ERROR_UNEXPECTED"}})
            for (const char* const key : list) StringTableUtils::UpdateString(StringTableType::Global, {{key, key}});
        Analytics::InitializeAnalytics(std::make_unique<NotingAnalytics>(reports));
    }
    // The analytics write into reports, so they have to go before the members do.
    ~ServedTasksFixture() override { Analytics::InitializeAnalytics(nullptr); }

    template <class Response>
    void Grant(const std::string& path, Response response) {
        response.error = Error::OK;
        Answer("/api" + path, {200, response.Serialize()});
    }
    void Refuse(const std::string& path, Error error) {
        // A refusal still has the status 200; the error is in the body.
        Answer("/api" + path, {200, Korvane::ClientModels::ErrorResponse{.error = error}.Serialize()});
    }

    // Like Run, once the answers have come.
    std::string Do(std::string_view name, std::string_view fields = "",
                   std::initializer_list<const char*> outputs = {}) {
        const std::string atOnce = Run(name, fields, outputs);
        // A task that ended at once keeps its outcome, but its requests still get time to arrive.
        return atOnce == "running" ? GoOn(outputs) : (Settle(), atOnce);
    }
    std::string GoOn(std::initializer_list<const char*> outputs = {}) {
        Settle();
        return RunAgain(outputs);
    }
    void Settle() {
        // Several rounds, because an answer may set off another request.
        for (int i = 0; i < 10; ++i) {
            FinishTransfers();
            world.Frame(0.02);
        }
    }

    template <class Request>
    Request LastRequest() {
        // Needs at least one request, and the type has to be that of the last one, as the path
        // isn't checked.
        return Request::Deserialize(server.GetRequests().back().body);
    }
    // The first popup that is open, which is closed with that.
    std::string Told() {
        errors.ClearErrorList();
        const std::string text = popup.GetValue<std::string>("popupText");
        popup.Clear();
        return text;
    }

    std::string reports;
    Blackboard& popup = SceneObject::Create("Popup").Add<BlackboardHolder>().GetBlackboard();
    Korvane::ErrorPopupHandler& errors =
        SceneObject::Create("Errors").Add<Korvane::ErrorPopupHandler>([&](auto& added) {
            added.handlerBB = &popup;
            added.handlerOwner = &SceneObject::Create("Graph").Add<GraphOwner>();
        });
};

}

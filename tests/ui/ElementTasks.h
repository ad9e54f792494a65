#pragma once

#include <gtest/gtest.h>

#include "LogText.h"
#include "blackboard/RunTask.h"
#include "engine/content/SceneFile.h"
#include "engine/motion/TestAssets.h"
#include "ui/context/ContextCompositor.h"

// Runs tasks on a panel, which is the element "Main" and has the main blackboard, and on the elements below it.
struct ElementTasks : testing::Test, RunTask {
    using Json = Engine::Json;
    using SceneObject = Engine::SceneObject;
    using Status = Engine::Status;

    // Adds elements to the panel, each with a variable of its name, and returns the first one.
    SceneObject& Build(std::string_view json) {
        const size_t before = panel.GetChildren().size();
        Engine::Content content("panel", &assets);
        const Json list = Json::Parse(json);
        for (const Json& object : *list.As<Json::List>()) BuildSceneObject(object, &panel, content);
        EXPECT_EQ(content.GetFaults(), 0);
        root.UpdateContext(true);
        for (auto* const element : panel.GetAllBelow<RedoDoror::ContextElement>(true))
            main.SetValue(element->ContextName(), Engine::Ref(element->sceneObject));
        boards.log.lines.clear();
        return *panel.GetChildren()[before];
    }
    // The same on an element, as a task that works on its agent does.
    Status DoOn(std::string_view element, std::string_view task, const std::string& fields = R"("//": "")") {
        return Do(task, fmt::format(R"("on": {{"$": "{}"}}, {})", element, fields));
    }
    // The warnings and errors since the last call, without the names of faults.
    std::string Logged() {
        std::string text;
        for (const auto& line : std::exchange(boards.log.lines, {}))
            if (line.level != Engine::LogLevel::Info) text += TextOf(line) + "\n";
        return text;
    }

    ::Test::TestAssets assets;
    SceneObject& panel = *main.sceneObject;
    RedoDoror::ContextCompositor& root = panel.Add<RedoDoror::ContextCompositor>();
};

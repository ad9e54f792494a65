/*
 * Reads context tasks from JSON, runs them on the elements of a small lamp and looks at what
 * became of its animator. An element stands for one animator parameter, so a task goes from its
 * agent or an element name to the element and from there to the animator, where the tests read the
 * value back. Tasks that can't do their work show it in their status or in the log. The lamp's
 * state lasts for a whole test, so later checks build on earlier ones.
 */
#include "engine/motion/animator/Animator.h"
#include "engine/ui/control/Slider.h"
#include "engine/ui/control/Toggle.h"
#include "ui/ElementTasks.h"
#include "ui/context/ContextProperties.h"

using namespace RedoDoror;

namespace {

// A lamp whose animator has a parameter of each kind, and an element for each.
struct PropertyTasksTest : ElementTasks {
    // The graph must be there before the lamp below is built, since the animator asks for it by
    // name. Its values are where the tests start: 0 10 3. Flash has no element and is set on the
    // animator.
    MotionGraph& graph = assets.Add<MotionGraph>("lamp", R"({"parameters": [{"name": "Lit", "kind": "Bool"},
            {"name": "Level", "kind": "Int", "value": 10}, {"name": "Glow", "kind": "Float", "value": 3},
            {"name": "Flash", "kind": "Trigger"}], "layers": [{"states": [{"name": "Idle"}]}]})");
    Animator& animator = *Build(R"([{"name": "Lamp", "components": [{"type": "RedoDoror.ContextCompositor"},
            {"type": "Animator", "graph": "lamp"}], "children": [
        {"name": "Lit", "components": [{"type": "RedoDoror.ContextAnimator", "animator": "..",
            "propertyName": "Lit", "isPreserve": true}]},
        {"name": "Level", "components": [{"type": "RedoDoror.ContextAnimator", "animator": "..",
            "propertyName": "Level", "isPreserve": true}]},
        {"name": "Glow", "components": [{"type": "RedoDoror.ContextAnimator", "animator": "..",
            "propertyName": "Glow"}]}]}])")
                              .Get<Animator>();
};

}

TEST_F(PropertyTasksTest, ReadAndChangeWhatElementsHave) {
    main.SetValue("step", 4);
    // The rows run in order on one lamp, so each starts where the last ended; lamp holds Lit,
    // Level and Glow. Level goes 10 - 3 = 7, then 0 for a division by 0, is set to 5 and gets
    // step, which is 4, for 9. Glow goes 3 * 0.5 = 1.5, then + 1 = 2.5.
    const struct {
        const char *agent, *task, *fields;
        std::string lamp;  // afterwards
        const char* info;
    } cases[] = {
        {"Lit", "SetContextBooleanProperty", R"("//": "")", "1 10 3", "Set {} to True"},
        {"Lit", "SetContextBooleanProperty", R"("setTo": "Toggle")", "0 10 3", "Toggle {}"},
        {"Lit", "SetContextBooleanProperty1", R"("arg": true)", "1 10 3", "Set {} to true"},
        {"Lamp", "SimpleSetContextBoolProperty", R"("elementName": "Lit", "setTo": "False")", "0 10 3",
         "Set Lit to False"},
        {"Lamp", "SimpleSetContextBoolProperty1", R"("elementName": "Lit", "arg": true)", "1 10 3", "Set Lit to true"},
        {"Level", "SetContextIntProperty", R"("Operation": "Subtract", "valueB": 3)", "1 7 3", "$Level.value -= 3"},
        {"Level", "SetContextIntProperty", R"("Operation": "Divide", "valueB": 0)", "1 0 3", "$Level.value /= 0"},
        {"Lamp", "SimpleSetContextIntProperty", R"("elementName": "Level", "valueB": 5)", "1 5 3",
         "Level.intProperty  =  5"},
        {"Main", "SimpleSetContextIntProperty0",
         R"("elementName": "Lamp/Level", "searchingType": "FullNameSearch", "Operation": "Add", "arg": "/step")",
         "1 9 3", "Lamp/Level.intProperty  +=  /step"},
        {"Glow", "SetContextFloatProperty", R"("Operation": "Multiply", "valueB": 0.5)", "1 9 1.5", "$Glow *= 0.5"},
        {"Lamp", "SimpleSetContextFloatProperty", R"("elementName": "Glow", "Operation": "Add", "valueB": 1)",
         "1 9 2.5", "Glow.floatProperty  +=  1)"},
    };
    // For the row whose agent is Main: from the panel, the full name Lamp/Level leads to the
    // element.
    main.SetValue("Main", Ref(&panel));
    for (const auto& [agent, name, fields, lamp, info] : cases) {
        // A row with nothing to set gives the key "//", because empty fields would leave a comma
        // before the closing brace.
        const auto task = Read<ActionTask>(name, fmt::format(R"("on": {{"$": "{}"}}, {})", agent, fields));
        EXPECT_EQ(task->Execute(&owner, &main), Status::Success) << name;
        EXPECT_EQ(
            fmt::format("{:d} {} {}", animator.GetBool("Lit"), animator.GetInt("Level"), animator.GetFloat("Glow")),
            lamp)
            << name << fields;
        // The braces in the expected texts aren't filled in; info is compared as it stands.
        EXPECT_EQ(task->info(), info);
    }
    EXPECT_EQ(DoOn("Lit", "GetContextBooleanProperty", R"("saveAs": {"$": "bool"})"), Status::Success);
    EXPECT_EQ(DoOn("Level", "GetContextIntProperty", R"("saveAs": {"$": "int"})"), Status::Success);
    EXPECT_EQ(DoOn("Glow", "GetContextFloatProperty", R"("saveAs": {"$": "float"})"), Status::Success);
    EXPECT_EQ(At("bool") + At("int") + At("float"), "true92.5");
    EXPECT_EQ(Logged(), "");
}

TEST_F(PropertyTasksTest, TellWhichElementCannot) {
    // Here fields begin with a comma, because the key "//" is put before them. The log names the
    // agent in some tasks and the element that was looked for in others.
    const struct {
        const char *agent, *task, *fields, *log;
    } cases[] = {
        {"Lamp", "GetContextIntProperty", "", "Lamp is not IContextIntProperty"},
        {"Lamp", "SetContextFloatProperty", "", "Lamp is not IContextFloatProperty"},
        {"Lamp", "SimpleSetContextBoolProperty", R"(, "elementName": "Gone")", "Lamp is not IContextBooleanProperty"},
        {"Lamp", "SimpleSetContextIntProperty", R"(, "elementName": "Gone")", "Gone is not IContextIntProperty"},
        {"Lamp", "SimpleSetContextFloatProperty", R"(, "searchingType": "SelfContext", "elementName": "Gone")",
         "Lamp is not IContextFloatProperty"},
        {"Lamp", "SimpleSetContextIntProperty0", R"(, "elementName": "Gone", "arg": "/Lamp")",
         "Lamp is not IContextIntProperty"},
        {"Lamp", "LerpContextFloatProperty", "", "Lamp is not IContextFloatProperty"},
        {"Glow", "SetContextSlider", "", "Glow is not IContextFloatProperty"},
        {"Glow", "SimpleSetContextSliderParameter", "", "Glow is not IContextIntsliderElement"},
        {"Lamp", "SetContextActionListPlayerPlay", "", "Lamp is not IContextPlayer"},
        {"Lamp", "SimpleSetContextActionListPlayerPlay", R"(, "elementName": "Gone")", "Gone is not IContextPlayer"},
    };
    for (const auto& [agent, task, fields, log] : cases) {
        EXPECT_EQ(DoOn(agent, task, fmt::format(R"("//": ""{})", fields)), Status::Failure) << task;
        // Logged hands over what came since it was last asked, so a row sees its own line alone.
        EXPECT_EQ(Logged(), fmt::format("[Context] {}\n", log)) << task;
    }
}

TEST_F(PropertyTasksTest, NumbersMoveUntilTheyAreThere) {
    // Runs a task to its end with frames of 0.25 seconds between the calls and lists Glow after
    // each call, the last included. A list that ends in "..." was still running after 20 calls.
    const auto run = [&](const char* task, const std::string& fields) {
        const auto action = Read<ActionTask>(task, fields);
        std::string steps;
        for (int i = 0; i < 20; ++i) {
            const Status status = action->Execute(&owner, &main);
            steps += fmt::format("{:.4g} ", animator.GetFloat("Glow"));
            if (status != Status::Running) return steps;
            boards.world.Frame(0.25);
        }
        return steps + "...";
    };
    // elapsedSpeed works as a time in seconds: with 1, the way from 0 to 10 takes four frames of
    // 2.5 each; with 0.5, the way from 0.1 to 0.7 takes two; with 0 it is there at once. The task
    // ends one call after the value has arrived, hence the repeated last number.
    EXPECT_EQ(run("LerpContextFloatProperty",
                  R"("on": {"$": "Glow"}, "valueA": {"float": 0}, "valueB": 10, "elapsedSpeed": 1)"),
              "0 2.5 5 7.5 10 10 ");
    EXPECT_EQ(run("LerpContextFloatProperty", R"("on": {"$": "Glow"}, "valueB": 8, "elapsedSpeed": 0)"), "8 8 ");
    // Without valueA it starts from Glow, which is 8 already, so the first call ends it.
    EXPECT_EQ(run("LerpContextFloatProperty", R"("on": {"$": "Glow"}, "valueB": 8, "elapsedSpeed": 1)"), "8 ");
    EXPECT_EQ(run("LerpContextFloatProperty",
                  R"("on": {"$": "Glow"}, "valueA": {"float": 0.1}, "valueB": 0.7, "elapsedSpeed": 0.5)"),
              "0.1 0.4 0.7 0.7 ");
    animator.SetFloat("Glow", 0);
    // A tween speeds up: a step is speed times the time since the start, so 4 * 0.25 = 1, then 2,
    // 3 and 4. It is cut at the target: on the way down from 9, the step of 2 stops at 8.
    EXPECT_EQ(run("TweenContextFloatProperty", R"("on": {"$": "Glow"}, "valueB": 10, "speed": 4)"), "0 1 3 6 10 10 ");
    EXPECT_EQ(run("TweenContextFloatProperty", R"("on": {"$": "Glow"}, "valueB": 8, "speed": 4)"), "10 9 8 8 ");
}

TEST_F(PropertyTasksTest, AnAnimatorGoesOnWhereItWas) {
    Build(R"([{"name": "Tab", "components": [{"type": "RedoDoror.AnimatorStatePreserver"},
        {"type": "Animator", "graph": "lamp"}]}, {"name": "Bare", "components":
        [{"type": "RedoDoror.AnimatorStatePreserver"}]}])");
    boards.world.Frame(0.1);
    Animator& tab = *panel.Find("Tab")->Get<Animator>();
    animator.Get<ContextElement>()->Find("Level", false)->Cast<IContextIntProperty>()->SetIntProperty(2);
    tab.SetInt("Level", 3);
    tab.SetTrigger("Flash");
    panel.SetActive(false);
    // Inactive, the animator is back at the graph's 10. A write now succeeds but doesn't last, and
    // a read gives 0; once the panel is active again, Level has the 2 from before.
    EXPECT_EQ(animator.GetInt("Level"), 10);
    EXPECT_EQ(DoOn("Level", "SetContextIntProperty", R"("valueB": 5)"), Status::Success);
    DoOn("Level", "GetContextIntProperty", R"("saveAs": {"$": "inactive"})");
    EXPECT_EQ(At("inactive"), "0");
    panel.SetActive(true);
    EXPECT_EQ(animator.GetInt("Level"), 2);
    EXPECT_EQ(tab.GetInt("Level"), 3);
    // Numbers come back, but a trigger that was still pending doesn't.
    EXPECT_FALSE(tab.GetBool("Flash"));
    EXPECT_EQ(Logged(), "");
}

TEST_F(PropertyTasksTest, ParametersGoByNameOrNumber) {
    const auto set = [&](const char* task, const std::string& fields) {
        EXPECT_EQ(Do(task, R"("elementName": "Lamp", )" + fields), Status::Success);
    };
    set("SimpleSetAnimatorParameterBool", R"("parameter": "Lit", "setTo": true)");
    set("SimpleSetAnimatorParameterInt", fmt::format(R"("parameterHashID": {}, "setTo": 4)", NameHash("Level").value));
    set("SimpleSetAnimatorParameterTrigger", R"("parameter": "Flash")");
    EXPECT_TRUE(animator.GetBool("Lit") && animator.GetBool("Flash"));
    EXPECT_EQ(animator.GetInt("Level"), 4);
    // A missing element or animator is logged, yet the task succeeds, unlike the property tasks
    // above, which fail.
    EXPECT_EQ(Do("SimpleSetAnimatorParameterTrigger", R"("elementName": "Gone")"), Status::Success);
    EXPECT_EQ(
        Do("SimpleSetAnimatorParameterTrigger", R"("searchingType": "FullNameSearch", "elementName": "Lamp/Lit")"),
        Status::Success);
    EXPECT_EQ(Logged(), "[Context] Gone is not exist\nLamp/Lit Doesn't have animator\n");
}

/*
 * Keeps a graph in one state at a time. Each update tries the transitions that lead from every
 * state, then those of the current state, and updates the state itself only when neither was
 * followed. A state reports its end by changing its status through Finish; the machine reads that
 * status afterwards and decides where to go. Every change of state passes through EnterState,
 * which leaves the old state before it begins the new one.
 */
#include "graph/machines/StateMachine.h"

#include "engine/base/Log.h"
#include "engine/object/Guard.h"
#include "graph/machines/StateReceiver.h"

namespace Engine {

namespace {

StateReceiver* FindReceiver(Component* agent) { return agent ? agent->Get<StateReceiver>() : nullptr; }

}

// The status is Running before OnEnter is called, because Finish has no effect otherwise. A state
// may therefore end while it is being entered.
void State::Enter(Component* runner, Blackboard* with) {
    agent = runner;
    blackboard = with;
    status = Status::Running;
    Guarded(*this, [&] { OnEnter(); });
}

void State::Update() {
    if (status == Status::Running) Guarded(*this, [&] { OnUpdate(); });
}

void State::Exit() {
    if (status == Status::Resting) return;
    // Set before OnExit, so that a Finish or a second Exit from inside it does nothing.
    status = Status::Resting;
    Guarded(*this, [&] { OnExit(); });
}

void State::Pause() {
    Guarded(*this, [&] { OnPause(); });
}

void State::Finish(bool success) {
    // The first result stands: Finish(true) followed by Finish(false) leaves Success.
    if (status == Status::Running) status = success ? Status::Success : Status::Failure;
}

void ActionState::OnUpdate() {
    if (!actions) return Finish(true);
    const Status result = actions->Execute(GetAgent(), GetBlackboard());
    // With repeat the state stays Running whatever the list returns, so of the transitions only
    // those with a condition and without onFinish can leave it.
    if (result != Status::Running && !repeat) Finish(result == Status::Success);
}

void ActionState::OnExit() {
    if (actions) actions->Stop();
}

void ActionState::OnPause() {
    if (actions) actions->Pause();
}

void SubGraphState::OnEnter() {
    Graph* const wanted = graph.Get();
    if (!wanted) return Finish(false);
    // The copy is kept between visits and made again only when the parameter yields another graph.
    if (source != wanted) {
        running = wanted->Copy();
        source = wanted;
    }
    Prepare(*running);
    running->Start(GetAgent(), GetBlackboard(), Bind(this, &SubGraphState::OnFinish));
    OnUpdate();
}

void SubGraphState::OnUpdate() {
    running->Resume();  // after a pause of the graph around it
    running->Update();
}

void SubGraphState::OnExit() {
    // There is no copy yet when the state was entered without a graph.
    if (running) running->Stop();
}

void SubGraphState::OnPause() {
    if (running) running->Pause();
}

// Rewrites the states before the fields are read. For example, {"name": "a", "then": {"to": "b"}}
// gets the type ActionState and the transitions [{"to": "b"}].
void StateMachine::Load(std::string_view data, Content& content) {
    Json json = Json::Parse(data);
    Json::List written = json["states"].Items();
    for (Json& state : written) {
        if (!state.Find("type")) state.Set("type", "ActionState");
        if (!state.Find("then")) continue;
        Json::List transitions = state["transitions"].Items();
        // Put last because Follow takes the first transition that fits.
        transitions.push_back(state["then"]);
        state.Set("transitions", std::move(transitions));
        std::erase_if(*state.As<Json::Object>(), [](const auto& member) { return member.first == "then"; });
    }
    json.Set("states", std::move(written));
    ReadFields(*this, json, content);

    // Checked after all states are read, as a transition may name a state further down the list.
    const auto check = [&](const std::vector<Transition>& transitions) {
        for (const Transition& transition : transitions)
            if (!FindState(transition.to)) content.Fault("there is no state \"" + transition.to + "\" to go to");
    };
    check(fromAny);
    for (const Owned<State>& state : states) {
        const Place place(content, state->name);
        check(state->transitions);
    }
}

State* StateMachine::FindState(std::string_view wanted) const {
    const auto found =
        std::find_if(states.begin(), states.end(), [&](const auto& state) { return state->name == wanted; });
    return found == states.end() ? nullptr : found->get();
}

// The conditions of fromAny stay enabled from here until OnStop, whereas those of a state last
// only as long as the state.
void StateMachine::OnStart() {
    EnableAll(fromAny);
    if (states.empty()) return Stop(false);
    EnterState(states.front()->name);
}

void StateMachine::EnableAll(std::vector<Transition>& transitions) {
    for (const Transition& transition : transitions)
        if (transition.when) transition.when->Enable(GetAgent(), GetBlackboard());
}

void StateMachine::Leave() {
    if (!current) return;
    // Cleared before Exit, so that a nested Leave can't exit the same state twice.
    State& left = *std::exchange(current, nullptr);
    left.Exit();
    if (StateReceiver* const receiver = FindReceiver(GetAgent())) receiver->OnStateExit(left.name);
    for (const Transition& transition : left.transitions)
        if (transition.when) transition.when->Disable();
}

bool StateMachine::EnterState(std::string_view wanted) {
    // Looked up before anything is left: with an unknown name the current state simply goes on.
    State* const next = FindState(wanted);
    if (!next) {
        Log::Error("{}: there is no state \"{}\"", Path(), wanted);
        return false;
    }
    Leave();
    current = next;
    // Enabled first: an event that the state itself raises when it begins counts.
    EnableAll(next->transitions);
    if (StateReceiver* const receiver = FindReceiver(GetAgent())) receiver->OnStateEnter(next->name);
    next->Enter(GetAgent(), GetBlackboard());
    return true;
}

bool StateMachine::Follow(std::vector<Transition>& transitions) {
    const bool finished = current && current->GetStatus() != Status::Running;
    for (const Transition& transition : transitions) {
        // Before the state has finished, only a condition without onFinish counts. Afterwards all
        // are considered, and one without a condition is taken at once.
        if (!finished && (!transition.when || transition.onFinish)) continue;
        if (transition.when && !transition.when->Check(GetAgent(), GetBlackboard())) continue;
        // An unknown target ends the search with false; later transitions aren't tried.
        return EnterState(transition.to);
    }
    return false;
}

void StateMachine::OnUpdate() {
    if (Follow(fromAny)) return;
    if (!current) return Stop(false);
    if (Follow(current->transitions)) return;
    // Remembered because the update may itself move the machine on, and the new state must not be
    // judged in its place.
    State* const updated = current;
    updated->Update();
    // A state without a way out ends the machine when it has finished.
    if (updated == current && current->GetStatus() != Status::Running && current->transitions.empty())
        Stop(current->GetStatus() == Status::Success);
}

void StateMachine::OnPause() {
    if (current) current->Pause();
}

// Stopping also exits the current state, so its OnExit and the receiver's OnStateExit are called
// here too.
void StateMachine::OnStop() {
    Leave();
    for (const Transition& transition : fromAny)
        if (transition.when) transition.when->Disable();
}

DESCRIBE_RECORD(Transition, FIELDS(to, when, onFinish))
DESCRIBE(StateReceiver, Component)
DESCRIBE(State, GraphElement, FIELDS(name, transitions))
DESCRIBE(ActionState, State, FIELDS(actions, repeat))
DESCRIBE(SubGraphState, State, FIELDS(graph))
DESCRIBE(StateMachine, Graph, FIELDS(states, fromAny))

}

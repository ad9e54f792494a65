/*
 * Starts a video or sets its address, where starting may first wait until the video reports that
 * it is prepared.
 */
#include "core/Namespaces.h"
#include "engine/motion/video/Video.h"
#include "graph/tasks/ActionTask.h"
#include "graph/tasks/InstantTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

class VideoPlay : public ActionOn<Video> {
    OBJECT(VideoPlay)

    bool waitPrepared = true;  // plays, and ends, once the first picture can be seen

protected:
    void OnExecute() override {
        if (!waitPrepared) return Play();
        // Listens before preparing, so that the report can't come too early to be heard.
        agent->onPrepared.listeners.Add(Bind(this, &VideoPlay::Play));
        agent->Prepare();
    }
    void OnStop(bool) override {
        // Otherwise a stopped task would still play the video once it is prepared. The agent may
        // be gone by then.
        if (agent) agent->onPrepared.listeners.Remove(Bind(this, &VideoPlay::Play));
    }

private:
    void Play() {
        agent->Play();
        EndAction();
    }
};
DESCRIBE(VideoPlay, ActionTask, FIELDS(waitPrepared))

class VideoSetUrl : public InstantOn<Video> {
    OBJECT(VideoSetUrl)

    Parameter<std::string> url;

protected:
    void Perform() override { agent->url = url; }
};
DESCRIBE(VideoSetUrl, InstantTask, FIELDS(url))

}

}

// Events whose names and columns the graph gives, and what opens the streams and the trackers.

#include "analytics/streams/BiEventSender.h"
#include "analytics/streams/YelnEventSender.h"
#include "analytics/trackers/AdjustManager.h"
#include "analytics/trackers/FIREventManager.h"
#include "analytics/trackers/ThridPartyTimeTrackingAdjust.h"
#include "core/settings/ApplicationSettings.h"
#include "core/settings/ProductSettings.h"
#include "device/NativeHelper.h"
#include "graph/tasks/InstantTask.h"
#include "tasks/analytics/EventTask.h"

namespace Korvane::Tasks::Actions::BI {

namespace {

// Sends an event that is put together in the graph. The two lists run side by side: key number i
// names value number i. Derived tasks add columns through AppendMore, which runs after the graph's
// columns, so where both name the same column the derived task sets it last.
class BI_common : public InstantTask {
    OBJECT(BI_common)

    Parameter<std::string> eventName;
    Parameter<List<std::string>> dataKeyList;
    std::vector<FreeParameter> dataObjectList;  // texts; null for a variable that is missing

    std::string info() const override { return "BI Common " + Describe(); }

protected:
    virtual void AppendMore(Columns&) const {}

    void Perform() override {
        Columns dict;
        for (size_t i = 0; i < CountColumns(); ++i) dict[dataKeyList.Get()[i]] = dataObjectList[i].Get();
        AppendMore(dict);
        AEUtils::SendAE(eventName.Get(), dict);
    }

    std::string Describe() const {
        std::string data;
        // Two columns come out as "a = 1, b = 2", with the comma only from the second on. Where
        // there are none, the whole Data part is left out of the label.
        for (size_t i = 0; i < CountColumns(); ++i)
            data += fmt::format("{}{} = {}", i > 0 ? ", " : "", dataKeyList.Get()[i], dataObjectList[i].Text());
        return eventName.Text() + "(string only)" + (data.empty() ? "" : "\nData {" + data + "}");
    }

private:
    size_t CountColumns() const {
        // Lists of different lengths count as having no columns: 3 keys with 2 values give 0, and
        // the event goes out without them rather than with values under the wrong names. The loops
        // above index both lists by this count, so it must never exceed either size.
        return dataKeyList.Get().size() == dataObjectList.size() ? dataObjectList.size() : 0;
    }
};
DESCRIBE(BI_common, ActionTask, FIELDS(eventName, dataKeyList, dataObjectList))

class BI_collecting_game_common : public BI_common {
    OBJECT(BI_collecting_game_common)

    std::string info() const override { return "BI Collecting Game Common " + Describe(); }
    void AppendMore(Columns& dict) const override { BiEventUtils::AppendCollectingGameEventData(dict); }
};
DESCRIBE(BI_collecting_game_common, BI_common)

class BI_common_energy : public BI_common {
    OBJECT(BI_common_energy)

    Parameter<int64_t> energy;

    // This label leaves out the graph's own columns, but Perform still sends them along with the
    // energy.
    std::string info() const override { return eventName.Text() + "(string only) + energy(long) = " + energy.Text(); }
    // The energy stays a whole number in the event, while the columns from the lists are texts.
    void AppendMore(Columns& dict) const override { dict["energy"] = energy.Get(); }
};
DESCRIBE(BI_common_energy, BI_common, FIELDS(energy))

}

}

namespace Korvane::MetaTasks::BI {

namespace {

// The event is the same as that of BI_common_enter, a bare name without columns; only the label in
// the graph differs.
ACTION(BI_common_click, "BI Common Click {0}", Text eventName) { SendAE(eventName); };
ACTION(BI_common_enter, "BI Common Enter {0}", Text eventName) { SendAE(eventName); };
ACTION(BI_common_click_toggle, "BI Common Click Toggle {0}", Text eventName, Text toggleTypeName, bool toggle) {
    // The graph names the column as well: "sound" with true sends a column "sound" that holds
    // "on".
    SendAE(eventName, {{toggleTypeName, toggle ? "on" : "off"}});
};
ACTION(BI_event_enter, "BI Event Enter {0} {1} {2}", Text enterType, Text type, Text contextId) {
    SendBiEventEnter(enterType, type, contextId);
};

// This makes a new id even where the variable already has one, and so begins a new chain of
// events. Filled, by contrast, keeps an id that is there.
ACTION(GenerateBIContextID, "", Out<Text> saveAsContextID) { saveAsContextID = GenerateContextID(); };

// The server's values of those names; none, with an error, unless it has told them all.
std::vector<Text> GetStreamSettings(std::string_view prefix, std::initializer_list<const char*> names) {
    std::vector<Text> values;
    for (const char* const name : names)
        if (const Value value = STATE.Text(fmt::format("/values/misc/{}{}", prefix, name)); !value.IsNone())
            values.push_back(value.To<Text>());
    // A missing value is skipped above and shows only in the count: 4 found for 5 names gives an
    // empty result. A full result keeps the order of the names, and the callers rely on that when
    // they pick values by position.
    if (values.size() == names.size()) return values;
    Log::Error("[Blackboard] Null variable founded in InitializeKey in misc");
    return {};
}

ACTION(InitializeBiEventSender, "") {
    const auto values = GetStreamSettings("CLIENT_ANALYTIC_EVENT_SENDER_",
                                          {"AWS_ACCESS_KEY", "AWS_SECRET_KEY", "AWS_HOST", "APP_NAME", "ENV"});
    // The positions are those of the names above, so reordering that list means reordering these
    // arguments.
    if (!values.empty()) BiEventSender::Instance()->Initialize(values[0], values[1], values[2], values[3], values[4]);
};

ACTION(InitializeYelnEventSender, "") {
    const auto values = GetStreamSettings("YELN_NOTIFICATION_", {"SECRET_KEY", "HOST", "APP_ID", "ENV"});
    // Without its settings the sender stays uninitialized, and the device isn't asked for a push
    // token either.
    if (values.empty()) return;
    YelnEventSender::Instance()->Initialize(values[0], values[1], values[2], values[3]);
    // values[0] is the secret key. It isn't among the logged values and has to stay out of them.
    if (ApplicationSettings::LogAnalytics()) {
        Log::Error("[YelnEventSender] host {}", values[1]);
        Log::Error("[YelnEventSender] appID {}", values[2]);
        Log::Error("[YelnEventSender] env {}", values[3]);
    }
    // The token may arrive after the task has ended, so the callback captures nothing and looks up
    // the user's id when it runs. An empty token, or one that arrives while there is no user id,
    // isn't registered.
    NativeHelper::GetNotificationToken([](const Text& token) {
        if (ApplicationSettings::LogAnalytics()) Log::Error("Received firebase token ");
        if (!token.empty() && STATE.Has("/me/userId"))
            YelnEventSender::RegiestPushTokenEvent(STATE.TextOrEmpty("/me/userId"), token);
    });
};

}

}

namespace Korvane::MetaTasks {

namespace {

ACTION(InitializeAdjustManager, "Initialize AdjustManager") {
    if (ApplicationSettings::LogTest()) Log::Info("Init AdjustManager");
    // Two of the managers get the same table of event tokens, so the product's settings have to be
    // ready before this task runs.
    AdjustManager::Instance()->Initialize(ProductSettings::Instance()->eventTokenDict);
    ThridPartyTimeTrackingAdjust::Instance()->Initialize();
    FIREventManager::Instance()->Initialize(ProductSettings::Instance()->eventTokenDict);
};

}

}

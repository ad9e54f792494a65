#include "panels/BugReports.h"

#include <fmt/core.h>

#include "core/settings/ApplicationSettings.h"
#include "engine/app/Screen.h"
#include "engine/device/Device.h"
#include "engine/draw/DrawPass.h"
#include "engine/draw/ImageFile.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/web/WebTransfer.h"
#include "panels/TestSuite.h"
#include "state/Screens.h"
#include "views/PopupView.h"

namespace Korvane {

namespace {

bool MayHaveToken(std::string_view url) { return url.starts_with("https://") || url.starts_with("http://127.0.0.1:"); }

// The answer's body. Throws std::runtime_error with what is wrong.
Task<std::string> Post(Json tracker, std::string path, WebRequest request) {
    request.url = tracker["url"].Text() + path;
    request.method = "POST";
    request.headers.emplace_back("Authorization", "Bearer " + tracker["token"].Text());
    request.timeout = 30;
    request.atMostOnce = true;  // it follows no redirect, which would get the token too
    const auto transfer = Send(std::move(request));
    co_await transfer->WhenDone();
    if (!transfer->IsSuccess() || transfer->GetStatus() >= 300)
        throw std::runtime_error(transfer->GetStatus() == 0
                                     ? "The tracker can't be reached."
                                     : fmt::format("The tracker refuses it: status {}.", transfer->GetStatus()));
    co_return transfer->GetBody();
}

// Numbers and texts are both in use for ids.
std::string ReadTaskId(const std::string& answer) {
    try {
        const Json id = Json::Parse(answer)["data"]["id"];
        if (const std::string text = id.Is<std::string>() ? id.Text()
                                     : id.IsNumber()      ? id.Write()
                                                          : "";
            !text.empty() && text.find_first_not_of("0123456789") == text.npos && text != "0")
            return text;
    } catch (const Json::ParseError&) {}
    throw std::runtime_error("The tracker's answer names no task.");
}

}

Task<std::string> CreateTask(Json tracker, BugReport report) {
    if (tracker["token"].Text().empty() || !MayHaveToken(tracker["url"].Text()))
        co_return "developer.json names no tracker with a token and an address under HTTPS.";
    const Json data = Json::Object{{"name", report.name},
                                   {"notes", report.notes},
                                   {"workspace", tracker["workspace"]},
                                   {"projects", Json::List{tracker["projects"][report.project]}},
                                   {"custom_fields", tracker["types"][report.type]}};
    try {
        const std::string answer = co_await Post(
            tracker, "/tasks",
            {.headers = {{"Content-Type", "application/json"}}, .body = Json(Json::Object{{"data", data}}).Write()});
        const std::string files = fmt::format("/tasks/{}/attachments", ReadTaskId(answer));
        if (!report.details.IsNull())
            co_await Post(tracker, files, {.form = {{"file", report.details.Write(), "details.json", "text/plain"}}});
        if (!report.screenshot.empty())
            co_await Post(tracker, files, {.form = {{"file", report.screenshot, "screenshot.png", "image/png"}}});
    } catch (const std::exception& failure) {
        co_return failure.what();
    }
    co_return "";
}

// The form of a report. The picture shows the game as it was before the form.
class TestSuiteCustomReport : public PopupView {
    OBJECT(TestSuiteCustomReport)

protected:
    void SetUp() override {
        SetText("Title Area/Text", "REPORT A BUG");
        OnClick("Button Submit", &TestSuiteCustomReport::Submit);
        Offer("Button Project", tracker["projects"]);
        Offer("Button Type", tracker["types"]);
    }

private:
    // The first of these names, and the next with each click.
    void Offer(const char* button, const Json& choices) {
        std::vector<std::string> names;
        for (const auto& [name, meaning] : choices.Members()) names.push_back(name);
        const Element element = Find(button), text = element.Find("Text");
        element.SetActive(!names.empty());
        if (names.empty()) return;
        text.SetText(names.front());
        element.OnClick(Act<>([text, names] {
            const auto shown = std::ranges::find(names, text.GetText());
            text.SetText(names[(shown - names.begin() + 1) % names.size()]);
        }));
    }

    Routine Submit() {
        if (Text("Input Title").empty()) {
            ShowMessage("A report needs a title.");
            co_return;
        }
        Find("Button Submit").SetBool(false);
        const Device::Info device = Device::Current().GetInfo();
        const Json details = Json::Object{{"version", ApplicationSettings::Instance()->clientVersion},
                                          {"player", Read<std::string>("/me/userId", "")},
                                          {"gameId", BlackboardQueryUtils::GetIngameID()},
                                          {"device", device.model},
                                          {"system", device.operatingSystem}};
        const BugReport report{.name = Text("Input Title"),
                               .notes = Text("Input Notes"),
                               .details = details,
                               .screenshot = co_await TakePicture(),
                               .project = Text("Button Project/Text"),
                               .type = Text("Button Type/Text")};
        const std::string problem = co_await CreateTask(tracker, report);
        Find("Button Submit").SetBool(true);
        if (problem.empty()) Close();
        ShowMessage(problem.empty() ? "The report is filed." : problem).Start();
    }
    void SetAlpha(float alpha) const {
        const Ref group = Get<CanvasGroup>();
        group->alpha = alpha;
        group->OnFieldsWritten();
    }
    Task<std::string> TakePicture() {
        SetAlpha(0);
        co_await EndOfFrame();
        Texture picture(Screen::Current().width, Screen::Current().height);
        DrawPass().DrawFrame(picture);
        SetAlpha(1);
        co_return EncodePng(picture);
    }

    const Json tracker = ReadDeveloperSettings()["tracker"];
};
DESCRIBE(TestSuiteCustomReport, PopupView)

}

/*
 * Decides by two times kept in each record, when it was last told and when it last changed,
 * whether an answer still counts. The overloads without a time take it from AnswerTime, where 0
 * means that no answer is being applied.
 */
#include "state/Recency.h"

#include "blackboard/BlackboardTree.h"
#include "net/AnswerTime.h"
#include "state/Lists.h"

namespace Korvane {

using namespace BlackboardUtils;

namespace {

constexpr const char *TOLD = "serverTime", *CHANGED = "changeTime";

int64_t GetTime(Blackboard* record, const char* of) { return FindVariable<int64_t>(record, of).Or(0); }

}

// An equal time is outdated against "serverTime" but not against "changeTime": told at 100 and
// changed at 120, a record refuses 110 and takes 120.
bool Recency::IsOutdated(Blackboard* record, int64_t serverTime) {
    const auto told = FindVariable<int64_t>(record, TOLD);
    return (told && *told >= serverTime) || GetTime(record, CHANGED) > serverTime;
}

bool Recency::IsNews(Blackboard* record, int64_t serverTime) {
    if (IsOutdated(record, serverTime)) return false;
    SetOrCreateValue(record, TOLD, serverTime);
    return true;
}

bool Recency::IsNews(Blackboard* record) {
    const int64_t now = AnswerTime::Get();
    // The middle test lets one answer ask again, since its first question has already noted its
    // time.
    return now == 0 || now == GetTime(record, TOLD) || IsNews(record, now);
}

bool Recency::IsAddition(Blackboard* record) {
    // A sum told at 100 already holds what was added at 90 or at 100.
    if (AnswerTime::Get() != 0 && AnswerTime::Get() <= GetTime(record, TOLD)) return false;
    NoteChange(record);
    return true;
}

void Recency::NoteChange(Blackboard* record) {
    if (AnswerTime::Get() > GetTime(record, CHANGED)) SetOrCreateValue(record, CHANGED, AnswerTime::Get());
}

}

#pragma once

#include "blackboard/BlackboardTree.h"
#include "views/View.h"
#include "views/list/RecyclingList.h"

namespace Korvane {

// A row of one of the club's lists. Its blackboard has what the list has given it, "caller" and "cellIndex" among that.
class ClubRow : public View {
    OBJECT(ClubRow)

    // Shows what it has been given.
    virtual void UpdateCellData() = 0;
    // Two that take turns, then that of the player's own row.
    List<Ref<SceneObject>> GetBackgrounds() const;

protected:
    // For what takes a while: a row may be given another record at any time, and then its own routines end.
    Ref<View> GetList() const;
    Ref<Blackboard> GetRecord(std::string_view key) const { return Read<Ref<Blackboard>>(key, nullptr); }
    void ShowBackground(bool isMine = false) const;
    void ShowPicture(std::string_view recordKey) const;
};

// Fills the recycling list beside it with a ClubRow for each of some records.
class ClubRowList : public View {
    OBJECT(ClubRowList)

    Ref<SceneObject> caller;       // the screen or popup that has the server's answer in its blackboard
    Ref<SceneObject> emptyObject;  // shows while there are no records

    void RemoveAll() { Fill({}); }

protected:
    // A list of blackboards of the caller.
    BlackboardList GetSource(std::string_view path) const;
    Blackboard* Agent() const { return Blackboard::Of(*caller); }
    RecyclingList& Rows() const { return *Ref(Get<RecyclingList>()); }

    void Fill(const BlackboardList& source);
    // That of the first record with this value. Returns where it was, or -1.
    int RemoveRowWith(std::string_view key, const Value& value);

    // Gives a row its record, and what else it needs to know.
    virtual void InitSlotItem(Blackboard* record, Blackboard* row) const = 0;
    virtual int GetKind(int) const { return 0; }
    virtual void OnCountChanged() {}

    std::vector<Ref<Blackboard>> records;

private:
    void Draw(SceneObject& row, int index) const;
    void ShowCount();
};

}

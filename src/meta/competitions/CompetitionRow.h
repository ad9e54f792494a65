#pragma once

#include "state/metagames/Competitions.h"
#include "views/View.h"

namespace Korvane {

// How a club or a member stands in a competition. A click opens it.
class CompetitionRow : public View {
    OBJECT(CompetitionRow)

    bool isRaid = false;

    void Show(const Competition::Place& newPlace, Blackboard* profile = nullptr);
    // For the lists of members, which tell who opens what is clicked.
    void UpdateVariables(Ref<Blackboard> member, int index, Ref<SceneObject> caller);

protected:
    void SetUp() override;

private:
    void ShowName() const;

    Competition::Place place;
    std::string shownSymbol;
    Ref<SceneObject> symbol;
};

}

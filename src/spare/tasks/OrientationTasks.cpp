/*
 * Lets a graph choose between the landscape and portrait forms of a scene asset or popup area, or
 * branch on the orientation. The three tasks share one test, so they agree when given the same
 * type name and variable.
 */
#include "app/popup/MetaPopupUtils.h"
#include "state/Switches.h"
#include "tasks/MetaTask.h"

// Which of a screen's two layouts is in force.
namespace Korvane::MetaTasks::TaskAction {

namespace {

bool IsPortraitInForce(const TaskCall& task, const Text& abTypeName, const Text& path) {
    // Portrait needs both the vertical UI for this type and a variable that says so. A variable
    // that isn't there counts as landscape.
    return IsAvailableVerticalUI(abTypeName) &&
           BlackboardUtils::FindVariable<Orientation>(task.board, path).Or(Orientation::LANDSCAPE) ==
               Orientation::PORTRAIT;
}

}

ACTION(GetOrientedAssetName, "{0} = Oriented scene asset name with {1}/{2}", Out<Text> saveAs, Text assetName,
       Text verticalAssetName, Text abTypeName, Text orientationVariableName = "/currentOrientation") {
    saveAs = IsPortraitInForce(self, abTypeName, orientationVariableName) ? verticalAssetName : assetName;
};

ACTION(GetOrientedPopupAreaName, "{0} = Popup area name", Out<Text> saveAs, Text abTypeName,
       Text orientationVariableName = "/currentOrientation") {
    saveAs = IsPortraitInForce(self, abTypeName, orientationVariableName)
                 ? Ref(MetaPopupUtils::PopupManagerVerticalAreaTransform())->name
                 : "Popup Manager/Area";
};

CONDITION(CheckOrientation, "Check Orientation", Text abTypeName,
          Text orientationVariableName = "/currentOrientation") {
    return IsPortraitInForce(self, abTypeName, orientationVariableName);
};

}

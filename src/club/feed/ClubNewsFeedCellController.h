#pragma once

#include "club/ClubRowList.h"

namespace Korvane {

// An entry of the news feed, its "feedInfo": when it was made, and by whom if it has a "Profile".
class ClubNewsFeedCellController : public ClubRow {
    OBJECT(ClubNewsFeedCellController)

    void UpdateCellData() override;

protected:
    Ref<Blackboard> GetEntry() const { return GetRecord("feedInfo"); }
};

// An entry that the player can like once, which gives him its reward.
class ClubNewsFeedLikableCellController : public ClubNewsFeedCellController {
    OBJECT(ClubNewsFeedLikableCellController)

    void UpdateCellData() override;

protected:
    void SetUp() override;

    virtual bool IsLikable() const { return true; }
    virtual Routine OnLikeCoroutine();
    virtual std::string GetLikeText() const;
    virtual std::string GetContextText() const = 0;

    // Also after a claim that has failed, which a second one wouldn't mend.
    static void OnLiked(View& list, Blackboard* entry);
};

}

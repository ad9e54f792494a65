#pragma once

#include "club/ClubRowList.h"
#include "wire/messages/Forward.h"

namespace Korvane {

// The club's notice, then the entries of the caller's "clubNewsFeedResponse", then a last row. That one asks for the
// next page when it comes into view, or says that there is none. The templates of its list are known by their names.
class DynamicScrollClubNewsFeedCreator : public ClubRowList {
    OBJECT(DynamicScrollClubNewsFeedCreator)

    static constexpr int REQUEST_FEED_COUNT = 10;

    void SetClubInfo(Ref<Blackboard> clubInfo, ClientModels::ClubAuthority authority, std::string bundleName,
                     ClientModels::EventInfoType eventType, int eventID);
    void RefreshList(std::string contextID, ClientModels::ClubFeedFilterType filterType);
    // Nothing while a page is on its way, or when there are no more. After a failure, the next pull or the next
    // arrival at the last row asks again.
    void RequestAdditionalFeedList();
    bool IsLast() const { return lastFeedID == 0; }

protected:
    void SetUp() override;
    void InitSlotItem(Blackboard* record, Blackboard* row) const override;
    int GetKind(int index) const override;
    // A page that is on its way belongs to the entries that were there before.
    void OnCountChanged() override {
        if (records.empty()) appending.Stop();
    }

private:
    // Those that have a kind of row. The next page begins behind the last of all.
    std::vector<Ref<Blackboard>> TakePage(const BlackboardList& entries, bool nextExists);
    Routine AppendNextPage();

    Ref<Blackboard> clubInfoBB;
    ClientModels::ClubAuthority myAuthority{};
    ClientModels::ClubFeedFilterType feedFilterType{};
    std::string feedTabContextID, mgBundleName;
    ClientModels::EventInfoType mgEventType{};
    int mgEventID = 0;
    int64_t lastFeedID = 0;
    SoleRoutine appending;
};

}

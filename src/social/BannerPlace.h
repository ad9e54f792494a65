#pragma once

#include "views/View.h"
#include "wire/messages/Forward.h"

namespace Korvane {

// Where a list has a notice above it: chooses one for each visit, or stays away. Its "Notice Banner" shows the notice,
// reports it, and does what it asks for.
class BannerPlace : public View {
    OBJECT(BannerPlace)

protected:
    void SetUp() override;
    // Those that may show here now, the most urgent first.
    virtual std::vector<ClientModels::NoticeTypes> GetNoticeTypes() const = 0;

private:
    bool isCounted = false;
};

}

/*
 * Checks that fixed byte strings decode into the expected request and response fields, a zero list
 * entry included.
 */
#include <gtest/gtest.h>

#include "wire/messages/Common.h"
#include "wire/messages/SlotSpin.h"

using namespace Korvane::ClientModels;

TEST(SlotSpinMessages, DecodeAsTheServerWritesThem) {
    // The explicit length matters: built from the literal alone, the string would end at its first
    // zero byte.
    const auto request = SlotSpinRequestV2::Deserialize(std::string("\x80\x01\x07\x68\x00\x68\x0c", 7));
    EXPECT_EQ(request.seasonPassEventId, 7);
    EXPECT_EQ(*request.expEventIdList, (std::vector<int32_t>{0, 12}));
    const auto response = SimpleResponse::Deserialize(std::string("\x08\x01\x12\x00", 4));
    EXPECT_EQ(response.error, Error::OK);
    EXPECT_TRUE(response.common);
    EXPECT_EQ(SimpleResponse::Deserialize("").error, Error::UNKNOWN);
}

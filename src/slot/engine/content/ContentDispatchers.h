/*
 * Defines five bridges that differ only in the channel name they hand to ChannelBridge, where
 * their behaviour lies. A name must match letter for letter what senders use: ContentCountAnimator
 * reports on "OnContentUIEvent", ContentTurnCredit on "OnCreditEvent".
 */
#pragma once

#include "core/events/ChannelBridges.h"

namespace RedoDoror {

class ContentEventDispatcher : public ChannelBridge {
    OBJECT(ContentEventDispatcher)
    static constexpr std::string_view ON_CONTENT_EVENT = "OnContentEvent";
    /* The name can be passed to the base because it is static; an ordinary member would not be
       constructed yet at this point. */
    ContentEventDispatcher() : ChannelBridge(ON_CONTENT_EVENT) {}
};

class ContentUIDetailEventDispatcher : public ChannelBridge {
    OBJECT(ContentUIDetailEventDispatcher)
    static constexpr std::string_view ON_CONTENT_UI_DETAIL_EVENT = "OnContentUIDetailEvent";
    ContentUIDetailEventDispatcher() : ChannelBridge(ON_CONTENT_UI_DETAIL_EVENT) {}
};

class ContentUIEventDispatcher : public ChannelBridge {
    OBJECT(ContentUIEventDispatcher)
    static constexpr std::string_view ON_CONTENT_UI_EVENT = "OnContentUIEvent";
    ContentUIEventDispatcher() : ChannelBridge(ON_CONTENT_UI_EVENT) {}
};

class CreditEventDispatcher : public ChannelBridge {
    OBJECT(CreditEventDispatcher)
    static constexpr std::string_view ON_CREDIT_EVENT = "OnCreditEvent";
    CreditEventDispatcher() : ChannelBridge(ON_CREDIT_EVENT) {}
};

class MetaUIEventDispatcher : public ChannelBridge {
    OBJECT(MetaUIEventDispatcher)
    static constexpr std::string_view ON_META_UI_EVENT = "OnMetaUIEvent";
    MetaUIEventDispatcher() : ChannelBridge(ON_META_UI_EVENT) {}
};

}

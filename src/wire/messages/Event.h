/*
 * Gives the messages of the event family, on top of the common ones.
 */
#pragma once

#include "wire/enums/Event.h"
#include "wire/messages/Common.h"

#define FAMILY "wire/messages/event/All.def"
#include "wire/codec/Structs.h"

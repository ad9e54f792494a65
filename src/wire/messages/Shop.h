/*
 * Gives the messages of the shop family, complete, with its enumerations.
 */
#pragma once

#include "wire/enums/Shop.h"

#define FAMILY "wire/messages/shop/All.def"
#include "wire/codec/Structs.h"

// Defines the table of each message in the shop family.
#define TABLES_OF "wire/messages/shop/All.def"
#include "wire/codec/Tables.h"

// Defines the table of each message in the season family.
#define TABLES_OF "wire/messages/season/All.def"
#include "wire/codec/Tables.h"

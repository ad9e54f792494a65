// Defines the table of each message in the social family.
#define TABLES_OF "wire/messages/social/All.def"
#include "wire/codec/Tables.h"

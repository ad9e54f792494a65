// Defines the table of each message in the reward family.
#define TABLES_OF "wire/messages/reward/All.def"
#include "wire/codec/Tables.h"

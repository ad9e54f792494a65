#pragma once

#include <gtest/gtest.h>

#include "Precompiled.h"

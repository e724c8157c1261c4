#pragma once

// Precompiled for every test: the test kit and the messages, which take longest to read, and how
// failed expectations tell of our own values.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <unordered_map>
#include <vector>

#include "proto/default_data.pb.h"
#include "proto/game_data.pb.h"
#include "proto/proto_data.pb.h"
#include "support/print.h"

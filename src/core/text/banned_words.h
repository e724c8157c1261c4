#pragma once

#include <string_view>

#include "base/singletons.h"
#include "core/text/text_tables.h"

namespace game {

// Says whether a text that a player typed is fit to be seen by others.
class MinUtils : public SingletonComponent<MinUtils> {
 public:
  bool IsOk(std::string_view text) const { return minTemplate_.IsTextAllowed(text); }

 protected:
  void InitSingleton() override { minTemplate_ = MinTemplate::Load(); }

 private:
  MinTemplate minTemplate_;
};

}  // namespace game

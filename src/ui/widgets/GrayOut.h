#pragma once

// Told when a panel around it turns grey.
struct IGrayOutSetter {
  virtual ~IGrayOutSetter() = default;
  virtual void SetGrayOut(bool isGray) = 0;
};

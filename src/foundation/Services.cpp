/*
 * Holds the one Services object, made on first use and shared by all callers.
 */
#include "Services.h"

Services& Services::Get() {
  static Services services;
  return services;
}

// Enciphered files as they are, and packed bodies inside a sound envelope.
#include "Fuzz.h"
#include "storage/crypt/Manager.h"
#include "tests/support/TestKeys.h"

using namespace Orrery::Crypt;

void Try(ByteView data) {
  static const bool ready = (UseTestKeys(), true);
  if (!ready || data.empty()) return;
  // The first byte steers: bit 0 picks the version, bit 1 the flag for Decrypt, and the rest is
  // the body. A leading 1 means Ver1 with the flag off.
  auto version = data[0] & 1 ? EncVersion::Ver1 : EncVersion::Ver2;
  auto body = data.subspan(1);
  Manager::Decrypt(body, data[0] & 2, version);
  // Encrypting first gets the arbitrary body past the envelope checks.
  Manager::Decrypt(Manager::Encrypt(body, false, version).value(), true, version);
  Manager::ConvertFileName(AsText(body), Manager::IdentifyEncVersion(AsText(body)), EncVersion::NoEnc);
}
std::vector<Bytes> Seeds() {
  return {{1, 5, 0, 0, 0, 0x50, 'a', 'b', 'c', 'd', 'e'}, {0, 20, 0, 0, 0, 0x1f, 'a', 1, 0, 0, 0x50, 'a', 'a', 'a', 'a', 'a'}};
}

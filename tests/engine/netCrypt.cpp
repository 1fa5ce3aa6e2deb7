// Vectors made with the openssl and lz4 command-line tools.
#include "engine/crypt/Cipher.h"
#include "engine/crypt/Digest.h"
#include "engine/crypt/Encoding.h"
#include <gtest/gtest.h>

using namespace Engine;

// 26 bytes in UTF-8, most of its characters three bytes long, so neither cuts nor blocks fall on
// whole characters by themselves.
static const std::string text = "ポモロ: 歌おう! (*1)";
static Bytes Hex(std::string_view digits) { return FromHex(digits).value(); }

TEST(Crypt, DigestsAgreeWithAnotherTool) {
  EXPECT_EQ(ToHex(Md5(AsBytes(text))), "6bd7771d83f1d9d7223563eee6b2d9bc");
  EXPECT_EQ(ToHex(Sha1(AsBytes(text))), "1681a65b16b326eeb9feab73176a9000e11ff17a");
  EXPECT_EQ(ToHex(HmacSha256(AsBytes("key&鍵"), AsBytes(text))), "97166c46563bb5cb38f7dbb1909bf38d01d9319e197aeed66966d61eed09a5f4");

  Hmac hmac(DigestKind::Sha1, "key&鍵");
  for (int round = 0; round < 2; ++round) {   // a kept key signs again, in pieces
    // The cut after 5 bytes goes through the second character. Finish must leave the object ready
    // with the same key for the next round.
    hmac.Add(text.substr(0, 5));
    hmac.Add(text.substr(5));
    EXPECT_EQ(ToHex(hmac.Finish()), "a0373e8fbf27f97c5d5599d3de7b4df8d10543d8");
  }
  Digest digest(DigestKind::Md5);
  // Finish also begins a new digest, so nothing of this may show in the second result.
  digest.Add("something else");
  digest.Finish();
  for (char c : text) digest.Add(std::string_view(&c, 1));
  EXPECT_EQ(ToHex(digest.Finish()), "6bd7771d83f1d9d7223563eee6b2d9bc");
}

TEST(Crypt, CiphersAgreeWithAnotherTool) {
  auto key = Hex("00112233445566778899aabbccddeeff"), iv = Hex("0f0e0d0c0b0a09080706050403020100");
  // Two blocks: the 26 bytes of text and 6 of padding.
  auto cipher = Hex("ac35930da134f4db82133fbe1cb92c59dfedfc2ab422197f410cbfc950445f94");
  EXPECT_EQ(Encrypt(CipherKind::Aes128, key, iv, AsBytes(text)), cipher);
  EXPECT_EQ(Decrypt(CipherKind::Aes128, key, iv, cipher), CopyBytes(AsBytes(text)));

  auto plain = Decrypt(CipherKind::TripleDes, AsBytes("0123456789abcdefghijklmn"), Hex("0102030405060708"),
    Hex("3b50fbb7479228e877aa8e0a52aee63296813c21ed10fa12c3d026129506239c6fd30963a192ea59"), Padding::None);
  ASSERT_TRUE(plain);
  // The zero after the 36 characters ends the string; without padding removed, 4 zeros remain to
  // make up 40 bytes.
  EXPECT_EQ(std::string(AsText(*plain).data()), "8f14e45f-ceea-467a-9d2f-b2c1a0e7d9aa");   // the rest is zeros
  EXPECT_EQ(plain->size(), 40u);

  auto damaged = cipher;
  // A changed last block decrypts to other bytes, whose padding no longer holds. The next two fail
  // by length: 17 is not a multiple of 16, and the key is a byte short.
  damaged.back() ^= 1;
  EXPECT_FALSE(Decrypt(CipherKind::Aes128, key, iv, damaged));
  EXPECT_FALSE(Decrypt(CipherKind::Aes128, key, iv, ByteView(cipher).first(17)));
  EXPECT_FALSE(Decrypt(CipherKind::Aes128, ByteView(key).first(15), iv, cipher));
}

TEST(Crypt, TextFormsAndPackedBlocks) {
  EXPECT_EQ(ToBase64(AsBytes(text)), "44Od44Oi44OtOiDmrYzjgYrjgYYhICgqMSk=");
  EXPECT_EQ(FromBase64("44Od44Oi44Ot\nOiDmrYzjgYrjgYYhICgqMSk="), CopyBytes(AsBytes(text)));
  for (auto wrong : {"A", "AB=", "AB==CD==", "A===", "AB*=", "===="}) EXPECT_FALSE(FromBase64(wrong)) << wrong;
  for (auto wrong : {"abc", "0g"}) EXPECT_FALSE(FromHex(wrong)) << wrong;
  EXPECT_EQ(EscapeUrl("a-Z_0.~ !*'()/+&=%ポ"), "a-Z_0.~%20%21%2A%27%28%29%2F%2B%26%3D%25%E3%83%9D");
  // With true a plus becomes a space, while %2B stays a plus; the unfinished %2 at the end is kept
  // as it is.
  EXPECT_EQ(UnescapeUrl("a+b%2B%E3%83%9D%2", true), "a b+ポ%2");

  std::string song;
  for (int i = 0; i < 40; ++i) song += "ラララ、";
  // Unpacks to 480 bytes: 3 literals and 7 copied from 3 back, 2 literals and 463 copied from 12
  // back, then 5 literals.
  auto block = Hex("33e383a903002f80810c00ffbd5083a9e38081");
  EXPECT_EQ(UnpackLz4(block, song.size()), CopyBytes(AsBytes(song)));
  EXPECT_EQ(UnpackLz4(PackLz4(AsBytes(song)), song.size()), CopyBytes(AsBytes(song)));
  // The size has to be met exactly, neither 479 nor 481 will do.
  for (size_t size : {song.size() - 1, song.size() + 1, size_t{0}, size_t{1} << 30}) EXPECT_FALSE(UnpackLz4(block, size)) << size;
}

/*
 * Turns the error code of a failed file operation into a Japanese message, with the path beneath.
 */
#include "FileProblem.h"
#include <cerrno>
#include <system_error>

std::string FileProblem::Describe(const Engine::FileError& error) {
  // A full disk concerns no single file, so the path is left out.
  if (error.IsFull()) return "ディスクの空き容量がありません。";
  auto path = "\n" + error.path;
  switch (error.code) {
    case EBADMSG: return "ファイルがこわれています。" + path;
    case EACCES:
    case EPERM: return "このユーザーでは使えないファイルです。" + path;
    case EROFS: return "書きこめないディスクです。" + path;
    // Other codes get the system's own wording.
    default: return std::system_category().message(error.code) + path;
  }
}

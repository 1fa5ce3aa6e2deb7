/*
 * Reads an answer as text from localAnswers and the path, joined with no slash between them.
 */
#include "ApiLocalTest.h"
#include "engine/files/Files.h"

std::optional<std::string> Orrery::Network::ReadLocalAnswer(const std::string& relativePath) {
  return Engine::Files::ReadText(localAnswers + relativePath);
}

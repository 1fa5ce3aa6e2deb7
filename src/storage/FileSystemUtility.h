#pragma once
// Slow work on files, done on a worker thread. Each task goes on in the frame loop, or fails with a FileError.
#include "engine/core/Task.h"
#include <string>
#include <vector>

namespace OvoSystem::FileSystem::FileSystemUtility {

Engine::Task<> DeleteFileAsync(std::string path, bool ifExists = true);
Engine::Task<> DeleteFilesAsync(std::string directory, std::vector<std::string> fileNames);   // missing ones are passed over
Engine::Task<> DeleteAllFilesInDirectoryAsync(std::string directory);                         // its directories stay
Engine::Task<> DeleteDirectoryAsync(std::string directory, bool recursive = true, bool ifExists = true);
Engine::Task<> MakeDirectoryEmptyAsync(std::string directory);
Engine::Task<> RenameFileAsync(std::string source, std::string destination);                  // both in the download directory
Engine::Task<> DeleteResourceDataAsync();                                                     // everything that was downloaded

}

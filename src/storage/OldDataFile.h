#pragma once
// The settings file of the game's former edition. What still means something is taken over once; then it goes.
#include <functional>
#include <map>
#include <optional>
#include <string>

class OldDataFile : public std::map<std::string, std::string> {
public:
  explicit OldDataFile(std::string filePath);   // empty when there is no such file, or a damaged one
  void Save() const;
  void Delete() const;

  // What the player's options take over. `keepOptions` stores them and saves the settings, which brings the rest to the
  // disk too; the file is deleted after that.
  struct Options {
    std::optional<float> BgmVolume, SEVolume, VoiceVolume, LiveVolume;
    float TapSeVolume = 1;                      // was not there
    std::optional<int> TextSpeed;
  };
  static void TransferFromOldApp(const std::function<void(const Options& options)>& keepOptions);

private:
  std::string filePath;
};

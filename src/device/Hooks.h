#pragma once
// What the device's folders ask of the machine and of the folders below them.
#include "foundation/Hook.h"
#include "sound/SoundManager.h"

ENUMERATION(ScreenOrientation, int32_t, LandscapeLeft = 3, LandscapeRight = 4, AutoRotation = 5)
ENUMERATION(LocationPermission, int32_t, Permitted = 0, Denied = 1, NeverShowAgain = 2)
ENUMERATION(LocationStatus, int32_t, Stopped = 0, Initializing = 1, Running = 2, Failed = 3)

namespace Hooks {

// The machine
struct DeviceFacts {
  std::string os, osVersion, version, buildVersion, deviceName, deviceModel, deviceId;
  int64_t memoryMegabytes = 0;                          // in all
};
inline Hook<DeviceFacts()> deviceFacts;                 // asked once
inline Hook<void(ScreenOrientation orientation)> orientScreen;
inline Hook<void(bool on)> keepScreenOn;
// True once the player has shared it. The picture is a file or an address, or empty.
inline Hook<Task<bool>(std::string message, std::string image)> share;

// Where it is. A desktop knows its time zone.
inline Hook<bool()> isLocationPermitted = [] { return true; };
inline Hook<Task<LocationPermission>()> requestLocationPermission;
inline Hook<bool()> isLocationEnabled;
inline Hook<void()> startLocating;
inline Hook<void()> stopLocating;
inline Hook<LocationStatus()> locationStatus;
struct Place {
  float latitude = 0, longitude = 0;
};
inline Hook<Place()> lastPlace;

// Messages that the server sends to the device itself. None reach a desktop: there they come with the server's answers.
inline Hook<void(std::function<void(std::string advertisingId)> answer)> requestAdvertisingId;
inline Hook<std::string()> attributionId;
// `onState`: this device has another id with the service.
inline Hook<void(std::function<void(std::string playerId)> onState, std::function<void(std::string text)> onReceived)> startPush;
inline Hook<void(std::string_view key, std::string value)> tagPush;

// The player's settings
inline Hook<SoundVolumes()> storedVolumes;

// The idol on the home screen, who is quiet during a movie
inline Hook<void()> stopHomeVoice;
inline Hook<void()> playHomeVoice;

}

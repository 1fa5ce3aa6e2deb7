#pragma once
// The next live, as the player chooses it on the way there: a song, somebody who comes along, a unit.
//
//   LiveChoice{.Chart = chart.ToChart(), .Price = price}.Keep();     // the song list. No guest is named: an old one is forgotten
//   auto choice = LiveChoice::WithSong();                            // the next screen
//   choice.Guest = guest;
//   choice.Keep();
//
// Once the live has begun, LiveStagePlayStatus tells all about it.
#include "Chart.h"
#include "LiveResourceInfo.h"
#include "net/messages/LiveStart.h"
#include "net/messages/Unit.h"

struct LiveChoice {
  NetworkModel::Chart Chart;
  LiveResourceInfoModel Price;
  std::optional<NetworkModel::GuestProfileNetworkModel> Guest;
  NetworkModel::UserUnitNetworkModel Unit;      // not named: whoever was chosen last stays chosen
  int32_t BoostItems = 0;                       // that raise what it brings
  std::string PointName = "ポイント";           // what was paid with

  void Keep() const;
  static LiveChoice Now();
  static LiveChoice WithSong();                 // throws when none was chosen
};

#pragma once
// What the dress shop sells for costume tickets.
#include "storage/MasterBase.h"

struct ShopDressMaster : MasterBase<ShopDressMaster> {
  MEMBER_ENUMERATION(Kind, int32_t, Normal = 1, Set = 2)

  RECORD(ShopDressMaster, Engine::NoBase)
  FIELD(ShopDressId, int32_t) = 0;
  FIELD(Name, std::string);                     // empty: that of the dress
  FIELD(Description, std::string);
  FIELD(Price, int32_t) = 0;
  FIELD(MenuCategory, int32_t) = 0;             // the tab
  FIELD(ShopType, int32_t) = 0;                 // Kind
  FIELD(DetailId, int32_t) = 0;                 // the dress, or the set's rows in ShopDressDetailMaster
  FIELD(BannerPath, std::string);
  FIELD(StartTime, int32_t) = 0;                // on sale from then on
  FIELD(EndTime, int32_t) = 0;                  // until then, included
  RECORD_END

  static constexpr auto PrimaryKey = &ShopDressMaster::ShopDressId;
  bool IsSet() const { return ShopType == static_cast<int32_t>(Kind::Set); }
};

struct ShopDressDetailMaster : MasterBase<ShopDressDetailMaster> {
  RECORD(ShopDressDetailMaster, Engine::NoBase)
  FIELD(DetailId, int32_t) = 0;                 // shared by all rows of a set
  FIELD(DressId, int32_t) = 0;
  FIELD(Num, int32_t) = 0;
  RECORD_END

  static constexpr auto PrimaryKey = &ShopDressDetailMaster::DetailId;
};

struct ShopDressTickerMaster : MasterBase<ShopDressTickerMaster> {
  RECORD(ShopDressTickerMaster, Engine::NoBase)
  FIELD(MenuCategory, int32_t) = 0;
  FIELD(Order, int32_t) = 0;
  FIELD(MenuName, std::string);
  FIELD(TickerText, std::string);               // what the message bar says of the tab
  RECORD_END

  static constexpr auto PrimaryKey = &ShopDressTickerMaster::MenuCategory;
};

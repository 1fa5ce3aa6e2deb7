/*
 * Fills a row that shows an amount before and after an action, and two sale panels that use it.
 * The numeric SetData turns its amounts into text and passes them to the SetData for strings,
 * which places label, optional icon, first amount, arrow and second amount from left to right.
 * That layout also finds the two text fields, so UpdateData has an effect only after it. The sale
 * panels get their second amount from GoldAfterSale.
 */
#include "PopupPartBeforeAfter.h"
#include "foundation/RectTransformExtensions.h"
#include "foundation/Hooks.h"
#include "foundation/text/Format.h"
#include "foundation/text/NumberExtension.h"
#include "foundation/text/StringExtension.h"

namespace {

struct Config {
  std::string_view Label;
  float LabelPos, FrameSize;
};

// LabelPos is where the row starts and FrameSize the width of both amounts, so the two belong
// together: Ticket starts at -33 with frames of 90, Coin at -181 with frames of 176.
Config ConfigOf(PopupPartBeforeAfterType type) {
  using enum PopupPartBeforeAfterType;
  switch (type) {
    case Coin: return {"所持", -181, 176};
    case Ticket: return {"所持チケット", -33, 90};
    // The placeholder takes itemName in SetData. The other labels have none, so a name given with
    // them doesn't show.
    case EventTicket: return {"所持{0}", 72, 69};
    case FriendPoint: return {"所持フレンドP", -93, 160};
    case Gold: return {"所持G", -161, 180};
    case Num: return {"所持数", -161, 180};
    case CP: return {"CP", -161, 180};
    case PMEnergy: return {"P-ENERGY", -150, 123};
    case EpKey: return {"エピソードキー", -33, 90};
    case PaidCoin: return {"所持有償", -181, 176};
    case Medal: return {"所持メダル", -33, 90};
    case PlatinumMedal: return {"所持プラチナメダル", -33, 90};
    case GoldOrPointIcon: return {"所持", -168, 176};
    case DreamMedal: return {"所持ドリームメダル", -33, 90};
    case LegendPlayCount: return {"挑戦回数", -161, 180};
    // No word of their own: they share the result below with values outside the enumeration.
    case Icon:
    case EventPoint:
    case RaidPoint: break;
  }
  return {"", -206, 180};
}

// The colour is judged by the amount before it is cut. With limitNum 999, 1,200 shows as a red
// 999, and so does 999 itself; with initNum 0, -5 is red too.
std::string AfterText(int64_t afterNum, int64_t initNum, int64_t limitNum) {
  return StringExtension::ToRed(NumberExtension::ToCommaString(std::min(afterNum, limitNum)), afterNum >= limitNum || afterNum < initNum);
}

// With the most that a player can hold. Without such a limit everything is kept.
int64_t GoldAfterSale(int64_t gold, int64_t price) {
  int64_t most = Hooks::maxGold();
  // Compares with NoLimit - price because gold + price itself could overflow. With most at 1,000,
  // gold 900 and price 200 make 1,100 and give 1,000; with most at 0 they give 1,100.
  int64_t sum = price > 0 && gold > PopupPartBeforeAfter::NoLimit - price ? PopupPartBeforeAfter::NoLimit : gold + price;
  return most > 0 ? std::min(sum, most) : sum;
}

}

void PopupPartBeforeAfter::SetData(
  Type type, int64_t beforeNum, int64_t afterNum, std::string_view itemName, SpriteRef iconSprite, int64_t initNum, int64_t limitNum) {
  SetData(type, NumberExtension::ToCommaString(beforeNum), AfterText(afterNum, initNum, limitNum), itemName, std::move(iconSprite));
}

void PopupPartBeforeAfter::SetData(
  Type type, std::string_view beforeStr, std::string_view afterStr, std::string_view itemName, SpriteRef iconSprite) {
  auto config = ConfigOf(type);
  label->SetText(Format(config.Label, itemName));
  float x = config.LabelPos;
  label->Host().SetAnchoredPosition(Vec2{x, 0});
  // Each piece ends where it is placed.
  auto place = [&x](Object& piece, float width) {
    x += width;
    piece.SetAnchoredPosition(Vec2{x, 0});
  };
  // For Gold x starts at -161, so without an icon the first frame ends at -161 + 180 + 3 = 22, and
  // the margin lies on its left.
  auto placeFrame = [&](Object& frame) {
    place(frame, config.FrameSize + Margin);
    frame.SetWidth(config.FrameSize);
    return frame.GetBelow<Text>(InactiveToo);
  };
  // An icon moves x on by its own width. Without one the first frame follows the label's position
  // directly.
  if (type == Type::Coin || type == Type::PaidCoin || type == Type::GoldOrPointIcon || iconSprite) {
    if (iconSprite) {
      iconImage->SetSprite(iconSprite);
      for (auto child : icon->Children()) child->SetActive(child == &iconImage->Host());      // in place of the template's own sign
    }
    icon->SetActive(true);
    place(*icon, icon->Size().x);
  }
  // The order of these calls is the order on the screen, since each one moves x further right.
  beforeText = placeFrame(*before);
  place(*arrow, arrow->Size().x);
  afterText = placeFrame(*after);
  UpdateData(beforeStr, afterStr);
}

void PopupPartBeforeAfter::UpdateData(int64_t beforeNum, int64_t afterNum, int64_t initNum, int64_t limitNum) {
  UpdateData(NumberExtension::ToCommaString(beforeNum), AfterText(afterNum, initNum, limitNum));
}

void PopupPartBeforeAfter::UpdateData(std::string_view beforeStr, std::string_view afterStr) {
  if (!beforeText || !afterText) return;
  beforeText->SetText(beforeStr);
  afterText->SetText(afterStr);
}

void PopupPartSell::SetData(int64_t achieveGold) {
  totalGoldText->SetText(NumberExtension::ToCommaString(achieveGold));
  int64_t gold = Hooks::playerGold();
  goldPart->SetData(PopupPartBeforeAfter::Type::GoldOrPointIcon, gold, GoldAfterSale(gold, achieveGold), "", goldIcon);
}

// The owned gold comes from the caller here, while PopupPartSell reads it from Hooks.
void PopupSingleSellConfirm::SetData(int64_t sellPrice, int64_t playerGold) {
  sellPriceText->SetText(NumberExtension::ToCommaString(sellPrice));
  beforeAfter->SetData(PopupPartBeforeAfter::Type::Gold, playerGold, GoldAfterSale(playerGold, sellPrice));
}

DEFINE_COMPONENT(PopupPartBeforeAfter)
DEFINE_COMPONENT(PopupPartSell)
DEFINE_COMPONENT(PopupSingleSellConfirm)

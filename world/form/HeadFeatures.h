#pragma once
// What is painted on a face: eyes, brows, nose, mouth, the glow of her cheeks. Seen from the front, in the units of the head.
#include "Mesh.h"
#include "world/art/Look.h"
#include <memory>
#include <tuple>

namespace World::Form::Features {

using Engine::Color;
using Engine::Lerp;
using Engine::Vec2;
using Art::Brush;
using Art::Canvas;
using Art::Points;
using Art::Rgb;
using Art::Tone;

// The part of a face that is painted.
constexpr float left = -96, top = -56, width = 192, height = 184;
constexpr float lower = 11;                    // by so much with little figures
constexpr Vec2 eyeAt{37.4f, 38}, mouthAt{0, 79.5f};

// What her mood makes of her features.
struct Expression {
  float open = 1;                              // upper lids: 0 closed
  float squint = 0;                            // lower lids pushed up
  float smiling = -1;                          // closed eyes: 1 arched up, −1 hanging
  float frown = 0;                             // above 0 the inner halves of the lids are pressed down, below the outer ones
  float droop = 0;                             // above 0 the outer corners hang
  float browLift = 0, browTilt = 0;            // above 0 the inner ends go up: worry
  float blush = 0.5f, iris = 1, wet = 0;       // of her eyes: tears that do not fall
  Vec2 gaze;                                   // how far she looks away
  float mouth = 11, gape = 0, corners = 2;     // half its width, how far it opens, how far its corners go up
  float teeth = 0;
  enum class Lips { Plain, Wavy, Round } lips = Lips::Plain;
};
Expression ExpressionOf(const Art::Look& look, Art::Mood mood);

struct Painter {
  Canvas& c;
  const Art::Look& look;
  const Art::HeadPose& pose;
  Expression mood;
  Vec2 gaze;
  Vec3 viewer;                                 // the way from her head to whoever looks at her, as the head has it
  float bold;                                  // small pictures take stronger features: 1 for large ones
  Color line, shade, dark, lash, brow;                // `dark`: what her lashes would be if they did not take the tone of her hair

  Painter(Canvas& canvas, const Art::Look& look, const Art::HeadPose& pose, Vec3 viewer);
  Vec2 EyeAt(float side) const { return {side * (eyeAt.x + look.eyeApart), eyeAt.y + look.eyeLow * 3.2f}; }
  float OpenAt(float side) const { return pose.mood == Art::Mood::Wink && side > 0 ? 0 : mood.open * look.lids; }
  void PaintSkin();                            // cheeks, nose, freckles, age
  void PaintAge();                             // the lines of somebody who has laughed and frowned for seventy years
  void PaintEye(int side, bool throughHair);    // HeadEyes.cpp; there only its lines and lights are clear
  void PaintBrow(int side, bool throughHair);
  void PaintMouth();                           // HeadMouth.cpp
};
// `viewer`: the way from her head to whoever looks at her, as the head has it.
std::shared_ptr<const Canvas> Paint(const Art::Look& look, const Art::HeadPose& pose, Vec3 viewer, float dots, bool throughHair);

}

#pragma once

#include <cmath>

namespace engine {

// Points, directions and sizes in single precision, computed in the written order. x goes to the
// right and y up.
struct Vec2 {
  float x = 0;
  float y = 0;

  constexpr Vec2& operator+=(Vec2 other) { return *this = {x + other.x, y + other.y}; }
  constexpr Vec2& operator-=(Vec2 other) { return *this = {x - other.x, y - other.y}; }
  constexpr Vec2& operator*=(float factor) { return *this = {x * factor, y * factor}; }
  friend constexpr bool operator==(Vec2, Vec2) = default;
};

struct Vec3 {
  float x = 0;
  float y = 0;
  float z = 0;

  constexpr Vec3& operator+=(Vec3 other) { return *this = {x + other.x, y + other.y, z + other.z}; }
  constexpr Vec3& operator-=(Vec3 other) { return *this = {x - other.x, y - other.y, z - other.z}; }
  constexpr Vec3& operator*=(float factor) { return *this = {x * factor, y * factor, z * factor}; }
  friend constexpr bool operator==(Vec3, Vec3) = default;
};

constexpr Vec2 operator+(Vec2 a, Vec2 b) {
  return a += b;
}
constexpr Vec2 operator-(Vec2 a, Vec2 b) {
  return a -= b;
}
constexpr Vec2 operator-(Vec2 a) {
  return {-a.x, -a.y};
}
constexpr Vec2 operator*(Vec2 a, float factor) {
  return a *= factor;
}
constexpr Vec2 operator*(float factor, Vec2 a) {
  return a *= factor;
}
constexpr Vec2 operator/(Vec2 a, float divisor) {
  return {a.x / divisor, a.y / divisor};
}

constexpr Vec3 operator+(Vec3 a, Vec3 b) {
  return a += b;
}
constexpr Vec3 operator-(Vec3 a, Vec3 b) {
  return a -= b;
}
constexpr Vec3 operator-(Vec3 a) {
  return {-a.x, -a.y, -a.z};
}
constexpr Vec3 operator*(Vec3 a, float factor) {
  return a *= factor;
}
constexpr Vec3 operator*(float factor, Vec3 a) {
  return a *= factor;
}
constexpr Vec3 operator/(Vec3 a, float divisor) {
  return {a.x / divisor, a.y / divisor, a.z / divisor};
}

constexpr float LengthSquared(Vec2 a) {
  return a.x * a.x + a.y * a.y;
}
constexpr float LengthSquared(Vec3 a) {
  return a.x * a.x + a.y * a.y + a.z * a.z;
}
inline float Length(Vec2 a) {
  return std::sqrt(LengthSquared(a));
}
inline float Length(Vec3 a) {
  return std::sqrt(LengthSquared(a));
}

constexpr float DistanceSquared(Vec2 a, Vec2 b) {
  return LengthSquared(a - b);
}
constexpr float DistanceSquared(Vec3 a, Vec3 b) {
  return LengthSquared(a - b);
}
inline float Distance(Vec2 a, Vec2 b) {
  return Length(a - b);
}
inline float Distance(Vec3 a, Vec3 b) {
  return Length(a - b);
}

// The direction with length 1; zero for what is too short to have one.
inline Vec3 Normalized(Vec3 a) {
  const float length = Length(a);
  return length > 0.00001f ? a / length : Vec3{};
}

// a at 0, b at 1, and on along the line beyond them.
constexpr float Lerp(float a, float b, float t) {
  return a + (b - a) * t;
}
constexpr Vec2 Lerp(Vec2 a, Vec2 b, float t) {
  return a + (b - a) * t;
}
constexpr Vec3 Lerp(Vec3 a, Vec3 b, float t) {
  return a + (b - a) * t;
}

// x and y are the lower left corner. The right and the upper edge lie outside, so that rectangles
// side by side share no point.
struct Rect {
  float x = 0;
  float y = 0;
  float width = 0;
  float height = 0;

  constexpr bool Contains(Vec2 point) const {
    return point.x >= x && point.x < x + width && point.y >= y && point.y < y + height;
  }
  friend constexpr bool operator==(const Rect&, const Rect&) = default;
};

}  // namespace engine

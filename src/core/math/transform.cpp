/*
 * Implements affine matrices and the transforms that add an opacity and a neutral flag to them.
 * Changes are appended, so their order matters: a later scale also scales an earlier translation.
 * The flag lets concat() skip neutral operands, so each change of the matrix or the opacity must
 * keep it from being true wrongly.
 */
#include "core/math/transform.h"

#include <cmath>

namespace quintfell {

void Matrix::translate(double dx, double dy) {
    tx += dx;
    ty += dy;
}

// Multiplies all parts of the x result by sx and those of y by sy, including the offset. After a
// move by 10, a scale of 2 leaves tx at 20.
void Matrix::scale(double sx, double sy) {
    a *= sx;
    c *= sx;
    tx *= sx;
    b *= sy;
    d *= sy;
    ty *= sy;
}

void Matrix::rotate(double radians) {
    const double cosine = std::cos(radians);
    const double sine = std::sin(radians);
    concat({cosine, sine, -sine, cosine, 0, 0});
}

// The new matrix is complete before it is assigned, so every term reads the old values, even if
// next is this same matrix.
void Matrix::concat(const Matrix& next) {
    *this = {a * next.a + b * next.c,
             a * next.b + b * next.d,
             c * next.a + d * next.c,
             c * next.b + d * next.d,
             tx * next.a + ty * next.c + next.tx,
             tx * next.b + ty * next.d + next.ty};
}

Matrix Matrix::inverted() const {
    // The determinant of a flat matrix is 0 and can't be a divisor.
    if (isFlat())
        return {};
    const double determinant = a * d - b * c;
    return {d / determinant,
            -b / determinant,
            -c / determinant,
            a / determinant,
            (c * ty - d * tx) / determinant,
            (b * tx - a * ty) / determinant};
}

const Transform Transform::EMPTY;

Transform::Transform(const Matrix& matrix, double alpha)
    : m_matrix(matrix), m_alpha(alpha), m_identity(matrix == Matrix() && alpha == 1) {}

// Scales first, then rotates, then moves to x and y. The product is written out, which saves the
// separate steps.
Transform Transform::compose(double x, double y, double radians, double scaleX, double scaleY, double alpha) {
    const double cosine = std::cos(radians);
    const double sine = std::sin(radians);
    return Transform({scaleX * cosine, scaleX * sine, -scaleY * sine, scaleY * cosine, x, y}, alpha);
}

Transform Transform::fromRaw(std::span<const double, RAW_LENGTH> raw) {
    return Transform({raw[1], raw[2], raw[3], raw[4], raw[5], raw[6]}, raw[0]);
}

// The constructor compares the result anew, so the flag can become true again, which concat()
// alone doesn't do. Moves by 5 and by -5 combine to a neutral transform.
Transform Transform::combine(const Transform& next) const {
    Transform combined = *this;
    combined.concat(next);
    return Transform(combined.m_matrix, combined.m_alpha);
}

// Moves the pivot to the origin, applies this transform and moves back. Scaling by 2 around x = 10
// takes 15 to 5, then 10, then 20.
Transform Transform::around(Point pivot) const {
    return moving(-pivot.x, -pivot.y).concat(*this).translate(pivot.x, pivot.y);
}

Transform& Transform::concat(const Transform& next) {
    // Returning here also keeps this transform's own flag, which the lines below would clear.
    if (next.m_identity)
        return *this;
    m_matrix.concat(next.m_matrix);
    m_alpha *= next.m_alpha;
    m_identity = false;
    return *this;
}

Transform& Transform::translate(double dx, double dy) {
    m_matrix.translate(dx, dy);
    m_identity = m_identity && dx == 0 && dy == 0;
    return *this;
}

Transform& Transform::scale(double sx, double sy) {
    m_matrix.scale(sx, sy);
    m_identity = m_identity && sx == 1 && sy == 1;
    return *this;
}

Transform& Transform::rotate(double radians) {
    if (radians == 0)
        return *this;
    m_matrix.rotate(radians);
    m_identity = false;
    return *this;
}

Transform& Transform::disalpha(double factor) {
    return setAlpha(m_alpha * factor);
}

Transform& Transform::setAlpha(double alpha) {
    m_identity = m_identity && alpha == 1;
    m_alpha = alpha;
    return *this;
}

// After a rotation any corner can be the outermost, so all four are mapped. A quarter turn of a 4
// by 2 rectangle at the origin gives x from -2 to 0 and y from 0 to 4, apart from rounding.
Rectangle Transform::calculateBound(const Rectangle& rectangle) const {
    const Point corners[] = {
        transformPoint({rectangle.x, rectangle.y}), transformPoint({rectangle.x, rectangle.bottom()}),
        transformPoint({rectangle.right(), rectangle.bottom()}), transformPoint({rectangle.right(), rectangle.y})};
    const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
    const auto [top, bottom] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
    return {left, top, right - left, bottom - top};
}

} // namespace quintfell

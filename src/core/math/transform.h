#pragma once

#include "core/math/geometry.h"

#include <span>

namespace quintfell {

// Maps a point (x, y) to (a x + c y + tx, b x + d y + ty). Each operation adds a step after those that the matrix
// already contains.
struct Matrix {
    double a = 1;
    double b = 0;
    double c = 0;
    double d = 1;
    double tx = 0;
    double ty = 0;

    Point apply(Point point) const { return {a * point.x + c * point.y + tx, b * point.x + d * point.y + ty}; }

    void translate(double dx, double dy);
    void scale(double sx, double sy);
    void rotate(double radians);
    void concat(const Matrix& next);

    // True if the matrix maps everything onto a line or a point.
    bool isFlat() const { return a * d == b * c; }

    // Returns the inverse. A flat matrix has none; then the result is the identity.
    Matrix inverted() const;

    friend bool operator==(const Matrix&, const Matrix&) = default;
};

// A placement with an opacity. Descriptions, animations and layouts produce transforms, and nodes accept them. A
// transform remembers that it is neutral, which saves the matrix calculation for most of them.
class Transform {
public:
    // The form in which animations store their placements: alpha, a, b, c, d, tx, ty.
    static constexpr std::size_t RAW_LENGTH = 7;

    static const Transform EMPTY;

    Transform() = default;
    explicit Transform(const Matrix& matrix, double alpha = 1);

    static Transform compose(double x, double y, double radians, double scaleX, double scaleY, double alpha);
    static Transform fromRaw(std::span<const double, RAW_LENGTH> raw);
    static Transform moving(double x, double y) { return compose(x, y, 0, 1, 1, 1); }
    static Transform scaling(double x, double y) { return compose(0, 0, 0, x, y, 1); }
    static Transform rotating(double radians) { return compose(0, 0, radians, 1, 1, 1); }
    static Transform mirroring() { return scaling(-1, 1); }

    const Matrix& matrix() const { return m_matrix; }
    double alpha() const { return m_alpha; }
    double extractX() const { return m_matrix.tx; }
    double extractY() const { return m_matrix.ty; }

    // True only for a neutral transform. May also be false for one, for example after a change was taken back.
    bool identity() const { return m_identity; }

    // Returns a transform that applies this one first and then the other.
    Transform combine(const Transform& next) const;

    // Returns a transform that turns and scales around the pivot in place of the origin.
    Transform around(Point pivot) const;

    Transform& concat(const Transform& next);
    Transform& translate(double dx, double dy);
    Transform& scale(double sx, double sy);
    Transform& rotate(double radians);
    Transform& disalpha(double factor);
    Transform& setAlpha(double alpha);

    Point transformPoint(Point point) const { return m_matrix.apply(point); }

    // Returns the upright rectangle around the transformed rectangle.
    Rectangle calculateBound(const Rectangle& rectangle) const;

    friend bool operator==(const Transform& left, const Transform& right) {
        return left.m_matrix == right.m_matrix && left.m_alpha == right.m_alpha;
    }

private:
    Matrix m_matrix;
    double m_alpha = 1;
    bool m_identity = true;
};

} // namespace quintfell

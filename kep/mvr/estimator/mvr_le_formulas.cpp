/*
 * Computes costs from closed formulas fitted per pipeline length, each a roughly linear term in
 * the width plus corrections. The arccot terms act as smooth steps around certain widths, and the
 * floor(k / w) terms matter only for the smallest ones. The functions keep no state and check no
 * arguments. Most of them divide by the width or a power of it, so the width has to be at least 1.
 */
#include "mvr_le_formulas.h"

#include <cmath>
#include <cstdlib>

namespace {

double arccot(double x) {
    // Falls from nearly pi for very negative x through pi / 2 at 0 to nearly 0, so arccot(w - 40)
    // switches a term off as w passes 40.
    return 1.5707963267948966 - std::atan(x);
}

// The distance as an integer first: the fits depend on it.
double get_distance(int a, int b) {
    return static_cast<double>(std::llabs(static_cast<long long>(a) - b));
}

} // namespace

long long mvr_le_compare_order(int p, int width) {
    using std::ceil, std::floor, std::pow;
    const double w = width;
    double cost = 0;
    switch (p) {
    case 0:
        return width;
    case 1:
        cost = ceil(1.9 * w);
        break;
    case 2:
        // Goes below 0 for small widths: width 1 gives 11 * -9 + 2 = -97. A caller that stores the
        // result unsigned has to avoid them.
        cost = 11 * ceil(arccot(get_distance(100, width) - 25) - ceil(3.2 * arccot(w - 10))) + ceil(1.9 * w);
        break;
    case 3:
        cost = ceil(0.2 * w * arccot(get_distance(50, width) - 40)) + ceil(1.9 * w) -
               ceil(8 * arccot(4 * get_distance(10, width))) + floor(2.9 / w);
        break;
    case 4:
        cost = ceil(2.65 * w) - ceil(5 * arccot(get_distance(30, width) - 15)) + floor(4.9 / w) -
               ceil(4 * arccot(get_distance(10, width)));
        break;
    case 5:
        // The division by 4 is an integer one that drops the remainder, so the correction moves in
        // steps: widths 32 to 38 all give 0. Dividing as double would change the fit.
        cost = ceil(2.65 * w) - ceil(0.2 * w * arccot(std::abs((35 - width) / 4) - 10.0)) + floor(3 / w) +
               ceil(3 * arccot(get_distance(90, width) - 20));
        break;
    case 6:
        cost = ceil(2.65 * w) - ceil(0.2 * w * arccot(w - 130)) + floor(5 / w);
        break;
    case 7:
        cost = floor(6.9 / pow(w, 0.5)) + ceil(2 * w);
        break;
    case 8:
        cost = floor(7.9 / pow(w, 0.3)) + ceil(2 * w);
        break;
    case 9:
        cost = floor(8.9 / pow(w, 0.25)) + ceil(2 * w);
        break;
    case 10:
        cost = floor(9.9 / pow(w, 0.2)) + ceil(2 * w);
        break;
    default:
        // Continues case 10 with one more element for each further stage.
        cost = floor(9.9 / pow(w, 0.2)) + ceil(2 * w) + p - 10;
        break;
    }
    return static_cast<long long>(cost);
}

long long mvr_le_compare_equality(int p, int width) {
    using std::ceil, std::floor, std::pow;
    const double w = width;
    double cost = 0;
    switch (p) {
    case 0:
        cost = ceil(2 / pow(w, 0.2) + 0.72 * w - floor(1 / w));
        // floor(1 / w) is 1 at width 1 only, where the cost becomes ceil(2 + 0.72 - 1) = 2.
        break;
    case 1:
        cost = ceil(0.6 * arccot(w - 20)) + ceil(0.85 * w) -
               ceil(arccot(get_distance(90, width) - 35) * (0.05 * w));
        break;
    case 2:
        cost = floor(2 / w) + ceil(0.87 * w);
        break;
    case 3:
        cost = ceil(8 * arccot(130 - w)) + ceil(0.72 * w) + floor(2 / w);
        break;
    case 4:
        // Not rounded up like its neighbours; the cast below cuts the fraction off, so width 2
        // gives 5.48 and then 5.
        cost = 4 / pow(w, 0.2) + ceil(0.67 * w);
        break;
    case 5:
        cost = ceil(5 / pow(w, 0.2) + 0.67 * w);
        break;
    default:
        cost = ceil(5 / pow(w, 0.2) + 0.67 * w) + p - 5;
        break;
    }
    return static_cast<long long>(cost);
}

long long mvr_le_compare_variable_width(int p, int width) {
    using std::ceil;
    const double w = width;
    // A part that shrinks as the width grows: g(6) is 6 at width 1 and 3 at width 10.
    auto g = [w](double k) { return std::floor(k / std::pow(w, 0.2)); };
    double cost = 0;
    switch (p) {
    case 0:
    case 1:
        cost = g(6) + ceil(2.05 * w);
        break;
    case 2:
        cost = g(6) + ceil(2.35 * w);
        break;
    case 3:
        cost = ceil(arccot(get_distance(60, width) - 40) * 8) + (g(9) + ceil(2.0 * w));
        break;
    case 4:
        cost = g(9) + ceil(2.7 * w);
        break;
    case 5:
        cost = g(11) + ceil(2.7 * w) - ceil(arccot(get_distance(50, width) - 30) * 4);
        break;
    case 6:
        cost = g(15) + ceil(2.1 * w);
        break;
    case 7:
        cost = g(17) + ceil(2.1 * w);
        break;
    default:
        // Two elements for each stage beyond 7, so pipeline 9 costs 4 more than case 7.
        cost = g(17) + ceil(2.1 * w) + (2.0 * p - 14);
        break;
    }
    return static_cast<long long>(cost);
}

long long mvr_le_pattern_size(int p, int size) {
    const double n = size;
    if (p == 0 || p == 1) return static_cast<long long>(std::ceil(n * 6.43));
    if (p == 2) return static_cast<long long>(std::ceil(n * 7.4));
    return static_cast<long long>(std::ceil(n * 7.4) + p - 2.0);
}

long long mvr_le_shift_width(int operation, int width) {
    using std::ceil;
    const double w = width;
    const double twice = 2.0 * width;
    if (operation == 0)
        return static_cast<long long>(ceil(14 * w) - ceil(arccot(w - 40) * twice) -
                                      ceil(arccot(w - 7) * twice));
    // The operations 1 and 2 share this fit.
    return static_cast<long long>(ceil(13 * w) - ceil(twice * arccot(w - 35)) -
                                  ceil(arccot(w - 7) * (1.5 * w)));
}

long long mvr_le_event_counter_width(int width) {
    return static_cast<long long>(std::floor(width * 2.6) + 10.0);
}

"""What two fighters stand before while they are fetched: stripes of either side over a lawn."""

from kit import INK, Grid, save_picture

WIDTH, HEIGHT, LAWN = 340, 150, 106


def backdrop():
    result = Grid(WIDTH, HEIGHT)
    for x, y in result.places():
        slant = x + y // 2
        border = slant - 194  # of the two sides, a diagonal through the middle
        if y >= LAWN:
            result[x, y] = "l" if y < LAWN + 2 or (x + 2 * y) % 8 == 0 and y % 2 else "m"
        elif abs(border) < 2:
            result[x, y] = "Ya"[border >= 0]
        elif abs(border) == 2:
            result[x, y] = INK
        else:
            light, dark = "bd" if border < 0 else "Rv"
            result[x, y] = light if slant % 32 < 16 else dark
    for middle in (78, 262):  # where their shadows fall
        for x, y in result.places():
            if ((x - middle) / 40) ** 2 + ((y - 133) / 11) ** 2 < 1:
                result[x, y] = "f"
    return result


def main():
    save_picture("ui", "duel_backdrop", backdrop())


if __name__ == "__main__":
    main()

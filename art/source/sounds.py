"""The short sounds of fights, skills and panels, each with its loudness."""

from tones import GLASS, STEEL, WOOD, bell, breath, glide, mixed


def effects():
    thud = glide(190, 62, 0.16)
    slap = breath(0.09, 0.55, 0.05)
    sparkle = [
        (bell(pitch, 0.5, GLASS), 0.6, 0.07 * step)
        for step, pitch in enumerate((784, 988, 1175, 1568))
    ]
    return {
        "hit": (mixed((thud, 1, 0), (slap, 0.8, 0)), 0.55),
        "critical": (
            mixed(
                (thud, 1, 0),
                (slap, 1, 0),
                (glide(240, 55, 0.3), 0.8, 0.03),
                (bell(1320, 0.35, GLASS), 0.35, 0.02),
            ),
            0.7,
        ),
        "blocked": (mixed((bell(830, 0.32, STEEL), 1, 0), (slap, 0.5, 0)), 0.45),
        "miss": (breath(0.2, 0.35, 0.4, 0.75), 0.35),
        "deadly": (
            mixed((breath(0.9, 0.9, 0.35, 0.6), 1.4, 0), (glide(130, 49, 0.8, 4), 0.6, 0.05)),
            0.6,
        ),
        "open": (mixed((bell(587, 0.2, WOOD), 0.8, 0), (bell(880, 0.3, WOOD), 1, 0.06)), 0.4),
        "box": (
            mixed(
                (bell(294, 0.15, WOOD), 1, 0),
                *[(sound, size, start + 0.08) for sound, size, start in sparkle],
            ),
            0.5,
        ),
        "item": (bell(740, 0.14, WOOD), 0.4),
        "tap": (mixed((bell(1047, 0.05, WOOD), 1, 0), (breath(0.02, 0.2, 0.1), 0.4, 0)), 0.2),
        "close": (mixed((bell(880, 0.15, WOOD), 0.8, 0), (bell(587, 0.25, WOOD), 1, 0.06)), 0.35),
        "attack_blade": (
            mixed((breath(0.22, 0.3, 0.35, 0.7), 1, 0), (bell(1900, 0.25, STEEL), 0.07, 0.06)),
            0.4,
        ),
        "attack_monster": (mixed((breath(0.2, 0.8, 0.35), 1, 0), (thud, 0.25, 0.04)), 0.35),
        "attack_magic": (
            mixed(
                (breath(0.45, 0.85, 0.25, 0.6), 1.3, 0),
                (glide(280, 840, 0.35, 3, 0.3), 0.5, 0),
                (bell(1175, 0.3, GLASS), 0.2, 0.15),
            ),
            0.45,
        ),
        "skill_strike": (
            mixed(
                (breath(0.34, 0.25, 0.45, 0.8), 1, 0),
                (glide(150, 420, 0.2, 2, 0.4), 0.35, 0),
                (bell(1480, 0.4, STEEL), 0.2, 0.16),
                (thud, 0.9, 0.2),
            ),
            0.5,
        ),
        "skill_ember": (
            mixed(
                (breath(0.6, 0.9, 0.5, 0.5), 1.6, 0),
                (glide(180, 620, 0.5, 2, 0.3), 0.5, 0),
                (glide(620, 240, 0.25, 4, 0.3), 0.4, 0.45),
            ),
            0.45,
        ),
        "hit_ember": (
            mixed(
                (glide(210, 48, 0.4, 5, 0.3), 1, 0),
                (breath(0.5, 0.6, 0.06, 0.93), 1.6, 0),
                (breath(0.12, 0.2, 0.1), 0.35, 0.16),
            ),
            0.55,
        ),
        "heal": (
            mixed(
                *[
                    (bell(pitch, 0.7, GLASS, 4), 0.6, 0.09 * step)
                    for step, pitch in enumerate((523, 659, 784, 1047))
                ],
                (glide(262, 523, 0.7, 3), 0.25, 0),
            ),
            0.4,
        ),
        "buff": (
            mixed(
                (glide(220, 440, 0.4, 2, 0.4), 0.5, 0),
                (bell(440, 0.5, WOOD), 0.6, 0.1),
                (bell(660, 0.6, GLASS), 0.8, 0.2),
            ),
            0.4,
        ),
        "area": (
            mixed(
                (breath(1.2, 0.92, 0.2, 0.85), 1.8, 0),
                (glide(90, 50, 1, 3), 0.7, 0),
                *[
                    (breath(0.05, 0.1, 0.1), 0.3, start)
                    for start in (0.15, 0.31, 0.38, 0.57, 0.7, 0.76, 0.95)
                ],
            ),
            0.5,
        ),
    }

/** A crane truck on its road, for the vector player: 40 frames that end where they begin. */

type Numbers = number | number[]
/**
 * The value s that a property has at frame t; a single number is wrapped in a list too.
 */
interface Key {
  t: number
  s: number[]
}

/**
 * At 30 frames a second one round takes 4/3 seconds. Each motion must look the same at frame 40 as
 * at 0, or the loop jumps.
 */
const frames = 40
const size = 500
const colours = {
  dark: '#242E42',
  blue: '#007AF5',
  pale: '#B3D7FC',
  yellow: '#FFBF1C',
  grey: '#8D8E8E',
  white: '#FFFFFF',
}

/**
 * A property with a: 0 keeps its value k; moving() sets a: 1 and gives keyframes instead.
 */
const still = (k: Numbers) => ({ a: 0, k })

/** Goes evenly from one value to the next; "soft" rests at each. */
function moving(keys: Key[], soft = false) {
  const ease = soft
    ? { i: { x: [0.6], y: [1] }, o: { x: [0.4], y: [0] } }
    : { i: { x: [1], y: [1] }, o: { x: [0], y: [0] } }
  return { a: 1, k: keys.map((key) => ({ ...key, ...ease })) }
}

/**
 * Turns two hex digits into 0 to 1: in '#007AF5', position 3 reads '7A', 122 / 255 or about 0.48.
 * Position 0 is the "#".
 */
const channel = (colour: string, at: number) => parseInt(colour.slice(at, at + 2), 16) / 255
const fill = (colour: string) => ({
  ty: 'fl',
  c: still([channel(colour, 1), channel(colour, 3), channel(colour, 5), 1]),
  o: still(100),
  r: 1,
})

/**
 * Changes nothing: scale and opacity are percentages, so 100 is the neutral value. Layers override
 * single fields of it.
 */
const place = { a: still([0, 0]), p: still([0, 0]), s: still([100, 100]), r: still(0), o: still(100) }

const drawn = (shape: object, colour: string) => ({
  ty: 'gr',
  it: [shape, fill(colour), { ty: 'tr', ...place, sk: still(0), sa: still(0) }],
})

/**
 * Takes the top left corner, but the format wants the centre: box(76, 300, 256, 34) is placed at
 * 204, 317.
 */
const box = (x: number, y: number, width: number, height: number, colour: string, corner = 4) =>
  drawn(
    {
      ty: 'rc',
      d: 1,
      p: still([x + width / 2, y + height / 2]),
      s: still([width, height]),
      r: still(corner),
    },
    colour,
  )

const disc = (x: number, y: number, radius: number, colour: string) =>
  drawn({ ty: 'el', d: 1, p: still([x, y]), s: still([radius * 2, radius * 2]) }, colour)

/**
 * Numbers the layers in the order they are created, from 1. It does not decide what lies in front.
 */
let layers = 0
/** The shapes are named from the front to the back. */
const layer = (shapes: object[], motion: object = {}, parent?: number) => ({
  ddd: 0,
  ind: ++layers,
  parent,
  ty: 4,
  sr: 1,
  ks: { ...place, ...motion },
  ao: 0,
  shapes,
  ip: 0,
  op: frames,
  st: 0,
  bm: 0,
})

/** The truck rolls half a turn while the road passes by one dash. */
const wheel = (x: number) =>
  layer(
    [
      box(-4, -18, 8, 36, colours.pale, 2),
      box(-18, -4, 36, 8, colours.pale, 2),
      disc(0, 0, 20, colours.grey),
      disc(0, 0, 34, colours.dark),
    ],
    {
      p: still([x, 356]),
      r: moving([
        { t: 0, s: [0] },
        { t: frames, s: [180] },
      ]),
    },
  )

/**
 * The distance from one dash to the next: 60 drawn and 47 empty.
 */
const dash = 107
/**
 * Moving by exactly one distance hides the restart. The sixth dash starts at 535, out of view, and
 * ends at 428, where the fifth one began. The line reaches from -50 to 650, so after the shift it
 * still ends at 543, past the picture's edge at 500.
 */
const road = layer(
  [
    ...Array.from({ length: 6 }, (_, index) => box(index * dash, 408, 60, 8, colours.grey)),
    box(-50, 390, 700, 6, colours.dark, 0),
  ],
  {
    p: moving([
      { t: 0, s: [0, 0] },
      { t: frames, s: [-dash, 0] },
    ]),
  },
)

/**
 * Two small lifts of 3 a round, at frames 10 and 30.
 */
const rocking = moving(
  [
    { t: 0, s: [0, 0] },
    { t: frames / 4, s: [0, -3] },
    { t: frames / 2, s: [0, 0] },
    { t: (frames * 3) / 4, s: [0, -3] },
    { t: frames, s: [0, 0] },
  ],
  true,
)

const body = layer(
  [
    box(352, 236, 44, 42, colours.pale, 6),
    box(324, 216, 88, 124, colours.blue, 14),
    box(404, 306, 18, 16, colours.yellow, 4),
    box(76, 300, 256, 34, colours.dark, 6),
    box(128, 250, 64, 54, colours.yellow, 8),
  ],
  { p: rocking },
)

/**
 * The arm takes sign -1 and the hook 1. The hook inherits the arm's turn as its child, so -38 and
 * 38 cancel out, as do -30 and 30. Both need the same frames and easing to cancel in between.
 */
const swing = (sign: number) =>
  moving(
    [
      { t: 0, s: [38 * sign] },
      { t: frames / 2, s: [30 * sign] },
      { t: frames, s: [38 * sign] },
    ],
    true,
  )

/** Turns about its foot on the truck. */
const arm = layer([box(120, -8, 124, 16, colours.yellow, 6), box(-14, -14, 160, 28, colours.yellow, 10)], {
  p: still([160, 262]),
  r: swing(-1),
})

/** Hangs straight down from the arm's end. */
const hook = layer(
  [box(-2, 0, 5, 56, colours.dark, 0), box(-12, 52, 24, 16, colours.dark, 6)],
  { p: still([234, 0]), r: swing(1) },
  arm.ind,
)

/**
 * The outer layer plays the 'truck' asset by its id. Within that, the list runs from front to
 * back: wheels before the body, the road last.
 */
export const loaderAnimation = {
  v: '5.7.0',
  fr: 30,
  ip: 0,
  op: frames,
  w: size,
  h: size,
  ddd: 0,
  assets: [{ id: 'truck', layers: [wheel(128), wheel(212), wheel(364), body, arm, hook, road] }],
  layers: [
    {
      ddd: 0,
      ind: 1,
      ty: 0,
      refId: 'truck',
      sr: 1,
      ks: place,
      ao: 0,
      w: size,
      h: size,
      ip: 0,
      op: frames,
      st: 0,
      bm: 0,
    },
  ],
  markers: [],
}

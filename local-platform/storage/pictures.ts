import { createHash } from 'node:crypto'
import { png, type Colour } from './png'

/** Hills under a sky, in colours of its own for each name. */
export function demoPicture(name: string): Buffer {
  const seed = createHash('sha256').update(name).digest()
  const sky: Colour = [150 + (seed[0] % 60), 190 + (seed[1] % 40), 235]
  const hills = [0, 1, 2].map((i) => ({
    base: 120 + i * 45,
    height: 20 + (seed[2 + i] % 30),
    width: 40 + (seed[5 + i] % 40),
    colour: [90 + (seed[8 + i] % 90), 110 - i * 20 + (seed[11 + i] % 50), 60 + (seed[14 + i] % 40)] as Colour,
  }))
  return png(320, 240, (x, y) => {
    const hill = hills.findLast(({ base, height, width }) => y > base + height * Math.sin(x / width + base))
    return hill ? hill.colour : [sky[0] + y / 8, sky[1] + y / 16, sky[2]]
  })
}

let tile: Buffer | undefined

/** Blocks between streets; it joins with itself on all sides. */
export function mapTile(): Buffer {
  return (tile ??= png(256, 256, (x, y) => {
    if (Math.abs(x - 128) < 7 || Math.abs(y - 64) < 7) return [255, 255, 255]
    if (x % 64 < 3 || y % 64 < 3) return [250, 248, 243]
    return x > 135 && y > 71 && x < 192 && y < 192 ? [200, 226, 190] : [236, 233, 226]
  }))
}

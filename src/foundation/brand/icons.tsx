/*
 * Holds the pictograms as SVG fragments and turns each into a component of its own. Small helpers
 * draw filled shapes, strokes and dots, and `drawings` combines them under a name. The list of
 * names, their type and the components are all derived from that one table, so a new entry there
 * is enough to add an icon.
 */
import type { ComponentType, ReactNode } from 'react'
import { SvgIcon, type SvgIconProps } from '../theme/olderKit'

/**
 * With the even-odd rule an outline inside another becomes a hole, whichever way it is drawn. The
 * bars of `archive` and the mark in `warning` are cut out like that.
 */
const fill = (d: string) => <path d={d} fillRule="evenodd" />
/**
 * The fill is switched off because an open path would otherwise be filled as if it were closed.
 */
const line = (d: string) => <path d={d} fill="none" stroke="currentColor" strokeWidth="1.4" />
/**
 * The key is for dots listed in an array, as in `moreVert`. It is made of the centre alone, so two
 * dots in one array must not share a centre.
 */
const dot = (x: number, y: number, radius = 1.2) => <circle key={`${x} ${y}`} cx={x} cy={y} r={radius} />
/** Keeps its colours whatever the current one is. */
const disc = (mark: ReactNode) => (
  <>
    <circle cx="8" cy="8" r="8" fill="#FAFAFA" />
    <g fill="#9E9E9E" stroke="#9E9E9E">
      {mark}
    </g>
  </>
)

/**
 * Spans 1.5 to 14.5 around the centre 8,8, where `show` and `hide` put the pupil.
 */
const eye = line('M1.5 8S4 4 8 4s6.5 4 6.5 4-2.5 4-6.5 4-6.5-4-6.5-4z')
/**
 * Two half circles of radius 5.8 around 8,8. With the stroke of 1.4 the ring reaches from 1.5 to
 * 14.5, which leaves a margin within the grid.
 */
const ring = line('M8 2.2a5.8 5.8 0 1 0 0 11.6A5.8 5.8 0 0 0 8 2.2z')
/**
 * The body with its keyhole, common to `lock` and `unlock`. Their shackles start at 7.2, just
 * below its upper edge at 7, so no gap shows between the two.
 */
const padlock = fill('M3.5 7h9v7h-9zM7.3 9.4v2.4h1.4V9.4z')

/** Pictograms on a grid of 16 × 16, in the current colour. */
const drawings = {
  add: line('M8 3.3v9.4M3.3 8h9.4'),
  archive: fill('M3 9h10v5H3zM6 10.8V12h4v-1.2zM7.3 2h1.4v3.2h2L8 8.2 5.3 5.2h2z'),
  archived: fill('M2 3h12v2H2zM3 6h10v7H3zM6 7.8V9h4V7.8z'),
  arrowdown: line('M4 6l4 4 4-4'),
  arrowdropdown: fill('M5 6.5h6l-3 3z'),
  arrowleft: line('M10 4L6 8l4 4'),
  arrowright: line('M6 4l4 4-4 4'),
  arrowup: line('M4 10l4-4 4 4'),
  asset: (
    <>
      {fill('M1 4h8.3v6H1zM10.3 6h2.5L15 8.4V10h-4.7z')}
      {[dot(4, 11.8, 1.5), dot(12, 11.8, 1.5)]}
    </>
  ),
  attachment: line(
    'M11.5 6.5l-4.6 4.6a1.6 1.6 0 0 1-2.3-2.3l5.5-5.5a2.6 2.6 0 0 1 3.7 3.7l-5.7 5.7a3.7 3.7 0 0 1-5.2-5.2l4.6-4.6',
  ),
  check: line('M3 8.5l3.3 3.3L13 5'),
  close: line('M4 4l8 8M12 4l-8 8'),
  collapse: line('M5 2.5l3 3 3-3M5 13.5l3-3 3 3M3 8h10'),
  columnwidth: line('M2.5 3v10M13.5 3v10M4.5 8h7M6.5 6l-2 2 2 2M9.5 6l2 2-2 2'),
  dateRange: (
    <>
      {line('M2.7 3.7h10.6v9.6H2.7zM2.7 6.7h10.6M5.3 2v3M10.7 2v3')}
      {fill('M4.8 8.6h1.5v1.5H4.8zM7.3 8.6h1.5v1.5H7.3zM9.7 8.6h1.5v1.5H9.7z')}
    </>
  ),
  docket: line('M3.7 2.5h8.6v11l-1.5-1-1.4 1-1.4-1-1.4 1-1.4-1-1.5 1zM6 5.5h4M6 8.2h4'),
  edit: fill('M11.3 2.2l2.5 2.5-1.4 1.4-2.5-2.5zM9.1 4.4l2.5 2.5-6.4 6.4-3 .5.5-3z'),
  expand: line('M5 5.5l3-3 3 3M5 10.5l3 3 3-3'),
  export: line('M8 10V2.5M5 5.3l3-3 3 3M3 8v5.3h10V8'),
  filter: fill('M2 3h12L9.3 8.6V13l-2.6-1.4v-3z'),
  hide: (
    <>
      {eye}
      {dot(8, 8, 1.9)}
      {line('M3 13L13 3')}
    </>
  ),
  image: fill(
    'M3.5 2h9A1.5 1.5 0 0 1 14 3.5v9a1.5 1.5 0 0 1-1.5 1.5h-9A1.5 1.5 0 0 1 2 12.5v-9A1.5 1.5 0 0 1 3.5 2zM3.5 12h9L9.8 8l-1.9 2.4-1.5-1.8z',
  ),
  import: fill('M8 2l4 4.3H9.3V10H6.7V6.3H4zM3 12h10v1.6H3z'),
  inputDelete: disc(<path d="M5 5l6 6M11 5l-6 6" strokeWidth="1.4" />),
  journal: fill(
    'M4 1.5h8A1.5 1.5 0 0 1 13.5 3v10a1.5 1.5 0 0 1-1.5 1.5H4A1.5 1.5 0 0 1 2.5 13V3A1.5 1.5 0 0 1 4 1.5zM4.5 1.5v5.4l1.7-1.2 1.7 1.2V1.5z',
  ),
  link: line(
    'M6.7 9.3a2.6 2.6 0 0 0 3.7 0l2.1-2.1a2.6 2.6 0 0 0-3.7-3.7l-.8.8M9.3 6.7a2.6 2.6 0 0 0-3.7 0L3.5 8.8a2.6 2.6 0 0 0 3.7 3.7l.8-.8',
  ),
  listMenu: line('M3 4h10M3 8h10M3 12h10'),
  lock: (
    <>
      {padlock}
      {line('M5.5 7.2V5a2.5 2.5 0 0 1 5 0v2.2')}
    </>
  ),
  message: fill('M2 3h12v8H7.5l-3 3v-3H2z'),
  money: (
    <>
      {ring}
      {line(
        'M10 6.3c-.4-.7-1.1-1-2-1-1.1 0-2 .5-2 1.4 0 1.9 4 .8 4 2.7 0 .8-.9 1.3-2 1.3-1 0-1.8-.4-2.1-1M8 4.2v7.6',
      )}
    </>
  ),
  moreVert: [dot(8, 3.5), dot(8, 8), dot(8, 12.5)],
  pinLeft: line('M3 3v10M13 8H5.5M8.5 5l-3 3 3 3'),
  pinRight: line('M13 3v10M3 8h7.5M7.5 5l3 3-3 3'),
  preferences: (
    <>
      {line('M2.5 5h11M2.5 11h11')}
      {[dot(6, 5, 2), dot(10, 11, 2)]}
    </>
  ),
  print: line('M4.5 6V2.7h7V6M4.5 11H2.7V6h10.6v5h-1.8M4.5 9.3h7v4h-7z'),
  search: line('M7 2.7a4.3 4.3 0 1 0 0 8.6 4.3 4.3 0 0 0 0-8.6zM10.2 10.2l3.3 3.3'),
  selectCircle: ring,
  selectedCircle: (
    <>
      {ring}
      {dot(8, 8, 3)}
    </>
  ),
  show: (
    <>
      {eye}
      {dot(8, 8, 1.9)}
    </>
  ),
  slideOut: line('M2.7 3h10.6v10H2.7zM10 3v10M4.5 8h3.2M6.2 6.2L8 8 6.2 9.8'),
  sortAlpha: line('M2.3 7l2-4.5 2 4.5M3 5.6h2.6M2.5 9.5h3.6l-3.6 4h3.6M11.3 3v9.5M9.1 10.3l2.2 2.2 2.2-2.2'),
  sortDown: line('M2.5 4h6M2.5 8H7M2.5 12h3M11.5 3v9.5M9.3 10.3l2.2 2.2 2.2-2.2'),
  sortUp: line('M2.5 4h3M2.5 8H7M2.5 12h6M11.5 13V3.5M9.3 5.7l2.2-2.2 2.2 2.2'),
  swap: line('M3 5.5h9.5M10 3l2.5 2.5L10 8M13 10.5H3.5M6 8l-2.5 2.5L6 13'),
  timesheet: (
    <>
      {ring}
      {line('M8 4.6V8l2.4 1.6')}
    </>
  ),
  uncheck: line('M3 3h10v10H3z'),
  unlock: (
    <>
      {padlock}
      {line('M5.5 7.2V4.4a2.5 2.5 0 0 1 4.8-.9')}
    </>
  ),
  unpin: line('M8 3v10M6.2 8H2M3.8 6l-2 2 2 2M9.8 8H14M12.2 6l2 2-2 2'),
  viewMore: disc([dot(4.4, 8, 0.9), dot(8, 8, 0.9), dot(11.6, 8, 0.9)]),
  warning: fill('M8 1.5L15 14H1zM7.3 6v4h1.4V6zM7.3 11.2v1.4h1.4v-1.4z'),
  workers: (
    <>
      {[dot(5.5, 5.2, 2.2), dot(11.2, 5.8, 1.8)]}
      {fill(
        'M1.5 13c0-2.6 1.8-4.3 4-4.3s4 1.7 4 4.3zM10.6 13c0-1.6-.4-2.9-1.2-3.9.5-.3 1.1-.4 1.8-.4 2 0 3.4 1.6 3.4 4.3z',
      )}
    </>
  ),
} satisfies Record<string, ReactNode>

/**
 * `satisfies` checks the table without widening its type, so this is the union of the actual names
 * and a misspelt one fails to compile.
 */
export type IconName = keyof typeof drawings

/**
 * In the order of the table. The cast is needed because Object.keys is typed as plain strings.
 */
export const availableIcons = Object.keys(drawings) as IconName[]

/**
 * The components are made once, when the module loads. Made during a render they would be new
 * types each time, and React would mount the icons anew.
 */
export const icons = Object.fromEntries(
  availableIcons.map((name) => {
    // The viewBox comes after the props, so a caller can't replace it: the paths fit only a grid
    // of 16. Size, class and handlers still pass through. Children given by a caller give way to
    // the drawing.
    const Icon = (props: SvgIconProps) => (
      <SvgIcon {...props} viewBox="0 0 16 16">
        {drawings[name]}
      </SvgIcon>
    )
    // Without it every one would appear as "Icon" in React's developer tools; now it reads, for
    // example, "icons.add".
    Icon.displayName = `icons.${name}`
    return [name, Icon]
  }),
) as Record<IconName, ComponentType<SvgIconProps>>

/**
 * The same object as the named export, so either import gives identical components.
 */
export default icons

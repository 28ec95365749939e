import { useLayoutEffect, useRef, useState, type ReactNode } from 'react'
import { tss } from '#/foundation/theme'

export interface VirtualRowsProps {
  count: number
  /** In pixels. */
  rowHeight: number
  /** Rows drawn beyond the visible ones, on each side. */
  overscan: number
  /** The row to scroll to: at first, and whenever a new one is given, the same row again too. */
  shown: { readonly index: number }
  renderRow: (index: number) => ReactNode
}

/** A long list of rows of one height, of which only those in view are drawn. */
export function VirtualRows({ count, rowHeight, overscan, shown, renderRow }: VirtualRowsProps) {
  const list = useRef<HTMLDivElement>(null)
  const [first, setFirst] = useState(shown.index)
  const { classes } = useStyles()

  useLayoutEffect(() => {
    list.current!.scrollTop = shown.index * rowHeight
  }, [shown, rowHeight])

  const from = Math.max(first - overscan, 0)
  const to = Math.min(first + Math.ceil(window.innerHeight / rowHeight) + overscan, count - 1)
  return (
    <div
      ref={list}
      className={classes.list}
      onScroll={({ currentTarget }) => setFirst(Math.floor(currentTarget.scrollTop / rowHeight))}
    >
      <div className={classes.rows} style={{ height: count * rowHeight }}>
        {Array.from({ length: to - from + 1 }, (_, place) => {
          const index = from + place
          return (
            <div key={index} className={classes.row} style={{ top: index * rowHeight, height: rowHeight }}>
              {renderRow(index)}
            </div>
          )
        })}
      </div>
    </div>
  )
}

const useStyles = tss.withName('VirtualRows').create(() => ({
  list: { height: '100%', overflow: 'hidden auto', overscrollBehavior: 'contain' },
  rows: { position: 'relative' },
  row: { position: 'absolute', right: 0, left: 0 },
}))
